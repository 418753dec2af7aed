/*
 * Stands between the game and the recording service: it checks the configuration, remembers
 * callbacks and times, and keeps the history up to date. StartRecord, StopRecord and
 * SaveVideoToLibrary store their callbacks and pass the request on; the service answers through
 * the delegate methods, which call the callbacks and show errors. A finished recording is written
 * to the history with the times noted here. The configuration arrives through GlobalData and can
 * change while the game runs.
 */
namespace Duskhollow;

/// <summary>Records matches, and keeps the latest ones.</summary>
public sealed class ScreenRecordManager : Component, IScreenRecordServiceDelegate
{
    private const string TAG = nameof(ScreenRecordManager);
    private const string SuccessCountKey = "start_record_success_count";
    /// <summary>
    /// Brings the configured megabytes and the device's gigabytes together: a minimum of 2 GB with
    /// a buffer of 512 MB asks for 2.5 GB free.
    /// </summary>
    private const float MegabytesInGigabyte = 1024;

    /// <summary>
    /// The built-in defaults apply until OnGlobalDataUpdated brings a configuration.
    /// </summary>
    private ScreenRecordConfig _screenRecordConfig = new();
    private ScreenRecordService service = null!;
    /// <summary>
    /// Both times are taken when the request is made, not when the service answers. The start time
    /// also helps SaveNewRecord to recognise a recording it already knows.
    /// </summary>
    private DateTime _latestRecordStartTime;
    private DateTime _latestRecordStopTime;
    /// <summary>
    /// Each kind of request has one pair of callbacks, that of the latest call; a new request of
    /// the same kind replaces it.
    /// </summary>
    private (Action? Succeed, Action? Failed) starting;
    private (Action<ScreenRecordHistory.Item>? Succeed, Action? Failed) stopping;
    private (Action? Succeed, Action? Failed) saving;

    public bool IsRecording => service.IsRecording;

    private static NativePluginService Device => GameInstaller.Instance.GetManager<NativePluginService>();

    public bool IsFeatureEnable() => _screenRecordConfig.isFeatureEnable;

    /// <summary>Whether the service knows this machine as one that can record.</summary>
    public bool IsDeviceSupportScreenRecordFeature() =>
        _screenRecordConfig.dictSupportedDeviceModel?.GetValueOrDefault("Android")?.Contains(Device.GetDeviceModel()) == true;

    /// <summary>Whether there is room for another match.</summary>
    public bool HasRoomForMatch() =>
        Device.GetFreeStorageSizeInGb() >= _screenRecordConfig.minFreeSizeInGb + _screenRecordConfig.bufferSizeForSavingInMb / MegabytesInGigabyte;

    public void StartRecord(Action? OnStartSuccess, Action? OnStartFailed)
    {
        // With the feature off the request is dropped: the service isn't asked and neither
        // callback runs. Callers that wait for an answer should check IsFeatureEnable first.
        // Stopping and saving follow the same rule.
        if (!IsFeatureEnable())
        {
            Log.Warning(TAG, "StartRecord: Try to start when feature is disabled");
            return;
        }

        // Callbacks and time are stored before the service is asked, so they are in place even if
        // it answers during the call.
        starting = (OnStartSuccess, OnStartFailed);
        _latestRecordStartTime = DateTime.Now;
        // When the history is full this is the name of the oldest recording, whose file the new
        // one takes over.
        service.StartRecord(ScreenRecordHistoryUtil.GetRecordNameForNewRecord());
    }

    public void StopRecord(Action<ScreenRecordHistory.Item>? OnStopSuccess = null, Action? OnStopFailed = null)
    {
        if (!IsFeatureEnable())
        {
            Log.Warning(TAG, "StopRecord: Try to stop when feature is disabled");
            return;
        }

        stopping = (OnStopSuccess, OnStopFailed);
        _latestRecordStopTime = DateTime.Now;
        service.StopRecord();
    }

    /// <summary>Copies a recording to where the player keeps videos.</summary>
    public void SaveVideoToLibrary(ScreenRecordHistory.Item recordHistoryItem, Action? OnSaveSuccess, Action? OnSaveError)
    {
        if (!IsFeatureEnable())
        {
            Log.Warning(TAG, "SaveVideoToLibrary: Try to save video when feature is disabled");
            return;
        }

        // Must come before the check for space, whose failure already uses these callbacks.
        saving = (OnSaveSuccess, OnSaveError);
        // Compared in megabytes: a file of 300 with a buffer of 100 needs 400. With 0.5 GB free,
        // which is 512, it is copied; with 0.25 GB, which is 256, it is refused.
        if (Device.GetFileSizeInMb(recordHistoryItem.fileUrl) + _screenRecordConfig.bufferSizeForSavingInMb > Device.GetFreeStorageSizeInGb() * MegabytesInGigabyte)
        {
            OnSaveVideoToLibraryFailed("NOT_ENOUGH_DISK_SPACE", "");
            return;
        }

        // Stays up until the service reports success or failure; both handlers take it away.
        UtilityUI.ShowLoadingWaiting(true);
        service.SaveVideoFileToGallery(recordHistoryItem.fileUrl);
    }

    public void OnStartRecordSucceed(string fileUrl)
    {
        starting.Succeed?.Invoke();
        this.PostEvent(new ScreenRecordStartedSignal());
        // Counts successful starts in a row. Without a stored value the first one reports 1 and
        // stores 2 for the next; a failed start deletes the key, and the count begins at 1 again.
        var count = DataManager.GetInt(SuccessCountKey, 1);
        TrackStatus("on", count);
        DataManager.SetInt(SuccessCountKey, count + 1);
    }

    public void OnStartRecordFailed(string localizedErrorKey, string errorDetail)
    {
        ShowLocalizedErrorPopup(localizedErrorKey, errorDetail);
        starting.Failed?.Invoke();
        DataManager.DeleteKey(SuccessCountKey);
        TrackStatus("off", 0);
    }

    public void OnStopRecordSucceed(string fileUrl)
    {
        // The history is saved before anybody is told, so a listener that loads it finds the new
        // recording.
        var item = ScreenRecordHistoryUtil.SaveNewRecord(fileUrl, _latestRecordStartTime, _latestRecordStopTime);
        stopping.Succeed?.Invoke(item);
        this.PostEvent(new ScreenRecordStopSignal());
    }

    public void OnStopRecordFailed(string localizedErrorKey, string errorDetail)
    {
        ShowLocalizedErrorPopup(localizedErrorKey, errorDetail);
        stopping.Failed?.Invoke();
    }

    public void OnSaveVideoToLibrarySucceed()
    {
        UtilityUI.ShowLoadingWaiting(false);
        saving.Succeed?.Invoke();
    }

    public void OnSaveVideoToLibraryFailed(string localizedErrorKey, string errorDetail)
    {
        UtilityUI.ShowLoadingWaiting(false);
        ShowLocalizedErrorPopup(localizedErrorKey, errorDetail);
        saving.Failed?.Invoke();
    }

    protected override void OnCreate()
    {
        service = Object.Add<ScreenRecordService>();
        service.SetDelegate(this);
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
        this.RegisterListener<AudioVoiceReadSignal>(OnAudioVoiceRead);
    }

    /// <summary>
    /// The event is static and outlives this component, which would otherwise go on being called
    /// after its end.
    /// </summary>
    protected override void OnDestroyed() => GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;

    protected override void OnAppQuit()
    {
        // A recording still running at the end is kept if the service returns a file for it. No
        // stop was asked for, so the present moment serves as the stop time.
        if (service.KeepRecord() is { } film)
            ScreenRecordHistoryUtil.SaveNewRecord(film, _latestRecordStartTime, DateTime.Now);
    }

    private static void ShowLocalizedErrorPopup(string key, string detail) => Popups.ShowPopupGenericError(Utilities.GetLocalize(key), detail);

    private static void TrackStatus(string status, int times) =>
        TrackingService.LogEvent(TrackingScreenRecordEventName.RECORDING_STATUS, [new("d_status_record", status), new("d_times_used", times)]);

    /// <summary>
    /// Passed on whether or not a recording runs; there is no check of IsRecording here.
    /// </summary>
    private void OnAudioVoiceRead(AudioVoiceReadSignal signal) => service.OnReceivedAudioFilter(signal.data, signal.channels);

    private void OnGlobalDataUpdated(Type type)
    {
        // The event reports each kind of global data, so others are ignored. If the configuration
        // itself is missing, the previous one stays in force.
        if (type != typeof(ScreenRecordConfig) || GlobalData.Get<ScreenRecordConfig>() is not { } config)
            return;
        _screenRecordConfig = config;
        // The history helper keeps its own copy of the limit and must be told of each change; a
        // length below 1 makes it fall back to the default.
        ScreenRecordHistoryUtil.SetMaxRecordHistoryLength(config.maxHistoryLength);
    }
}

/// <summary>A recording has started.</summary>
public sealed record ScreenRecordStartedSignal;

/// <summary>A recording has ended and can be watched.</summary>
public sealed record ScreenRecordStopSignal;

/// <summary>A recording has ended without being asked to.</summary>
public sealed record ScreenRecordStopAutomaticallySignal(ScreenRecordHistory.Item recordHistoryItem);
