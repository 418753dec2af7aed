/*
 * Drives the platform's recorder plugin through a small state machine and reports each outcome to
 * one delegate. Commands leave as named plugin calls; results return later through OnAnswer, which
 * parses the JSON, moves the state and tells the delegate. A plain run goes from AvailableToRecord
 * through RequestForRecording, Recording and RequestForStopRecord back to AvailableToRecord.
 * OnCreate has to run before a command can reach the plugin, and SetDelegate before StartRecord,
 * which otherwise only logs an error.
 */
namespace Duskhollow;

/// <summary>Told what became of the requests to a <see cref="ScreenRecordService"/>.</summary>
public interface IScreenRecordServiceDelegate
{
    void OnStartRecordSucceed(string fileUrl);

    /// <summary>
    /// Also comes straight from StartRecord when the state forbids a start, and when the recorder
    /// reports a corrupted recording.
    /// </summary>
    void OnStartRecordFailed(string localizedErrorKey, string errorDetail);

    void OnStopRecordSucceed(string fileUrl);

    /// <summary>
    /// Also follows OnStartRecordFailed when a stop was already waiting for that start.
    /// </summary>
    void OnStopRecordFailed(string localizedErrorKey, string errorDetail);

    void OnSaveVideoToLibrarySucceed();

    void OnSaveVideoToLibraryFailed(string localizedErrorKey, string errorDetail);
}

/// <summary>Keeps the recorder's state, so that it is only asked for what it can do.</summary>
public sealed class ScreenRecordService : Component
{
    private const string TAG = nameof(ScreenRecordService);

    // what the player says comes with one channel, and everything is recorded like that
    private const int Channels = 1;

    /// <summary>
    /// Null until OnCreate takes it from Platform.Current.
    /// </summary>
    private INativePlugin _plugin = null!;
    /// <summary>
    /// StartRecord insists on it; the other reports are dropped while it is null.
    /// </summary>
    private IScreenRecordServiceDelegate? _delegate;
    /// <summary>
    /// Begins as AvailableToRecord, the enum's zero value, and is written only by
    /// UpdateScreenRecordState.
    /// </summary>
    private ScreenRecordState _screenRecordState;
    /// <summary>
    /// Remembers a StopRecord that came before the start was answered; OnStarted carries it out.
    /// </summary>
    private bool stopsAtOnce;

    public enum ScreenRecordState
    {
        AvailableToRecord = 0,
        /// <summary>
        /// The start was sent and has no answer yet, so a stop can only be noted.
        /// </summary>
        RequestForRecording = 1,
        Recording = 2,
        /// <summary>
        /// The stop was sent; neither a new start nor another stop is accepted until the answer
        /// comes.
        /// </summary>
        RequestForStopRecord = 3,
    }

    /// <summary>Whether a match is recorded, or will be in a moment.</summary>
    public bool IsRecording => _screenRecordState is ScreenRecordState.Recording or ScreenRecordState.RequestForRecording;

    public void SetDelegate(IScreenRecordServiceDelegate theDelegate) => _delegate = theDelegate;

    public void StartRecord(string recordFileName)
    {
        if (_delegate is null)
        {
            Log.Error(TAG, "ScreenRecordService: StartRecord: cannot start when _delegate is not set");
        }
        else if (_screenRecordState != ScreenRecordState.AvailableToRecord)
        {
            Log.Error(TAG, $"{TAG}: StartRecord: called when _screenRecordState={_screenRecordState}, this command will be ignored");
            // The state stays as it is, so a recording that is already running goes on.
            _delegate.OnStartRecordFailed("RECORDER_START_ERROR_INVALID_STATE", $"_screenRecordState={_screenRecordState}");
        }
        else
        {
            // A corrupted start ends without OnStarted and can leave this set; without the reset,
            // the old wish would stop the new recording at once.
            stopsAtOnce = false;
            // Set before the call: if the recorder answers while the call still runs, OnStarted's
            // Recording would otherwise be overwritten with RequestForRecording.
            UpdateScreenRecordState(ScreenRecordState.RequestForRecording, "Calling Plugin.StartRecording");
            _plugin.Call("StartRecord", Channels, recordFileName);
        }
    }

    /// <summary>Ends the recording. One that is only about to begin ends as soon as it has.</summary>
    public void StopRecord()
    {
        if (_screenRecordState == ScreenRecordState.RequestForRecording)
        {
            // Nothing is sent and the delegate hears nothing yet; OnStarted calls StopRecord again
            // once the state is Recording.
            stopsAtOnce = true;
        }
        else if (_screenRecordState == ScreenRecordState.Recording)
        {
            UpdateScreenRecordState(ScreenRecordState.RequestForStopRecord, "Calling Plugin.StopRecording");
            _plugin.Call("StopRecord");
        }
        else
        {
            // Reached when nothing is recorded, and also by a second stop while the first is
            // unanswered.
            Log.Error(TAG, $"{TAG}: StopRecord: called when _screenRecordState={_screenRecordState}, this command will be ignored");
            _delegate?.OnStopRecordFailed("RECORDER_STOP_RECORD_INVALID_STATE", $"StopRecord: called when _screenRecordState={_screenRecordState}");
        }
    }

    /// <summary>Ends the recording while the game ends, too, or waits for its end: nothing could be answered later.</summary>
    /// <returns>The film; null when there is none.</returns>
    public string? KeepRecord() => _screenRecordState != ScreenRecordState.AvailableToRecord ? (string?)_plugin.Call("KeepRecord") : null;

    /// <summary>
    /// Doesn't depend on the recording state; the result comes back as
    /// CallbackSaveVideoToLibraryResult.
    /// </summary>
    public void SaveVideoFileToGallery(string fileUrl)
    {
        Log.Info(TAG, $"ScreenRecordService: SaveVideoFileToGallery: calling native code with fileUrl={fileUrl}");
        _plugin.Call("SaveVideoFileToLibrary", fileUrl);
    }

    /// <summary>Adds what the player says.</summary>
    public void OnReceivedAudioFilter(float[] data, int channels)
    {
        // Sound from before the start is confirmed, or after the stop is requested, is left out.
        if (_screenRecordState != ScreenRecordState.Recording)
            return;
        // Sound with another channel count isn't mixed down: a pack with 2 channels is logged and
        // dropped.
        if (channels == Channels)
            _plugin.Call("ProcessAudioData", data);
        else
            Log.Error(
                "ScreenRecordPlugin",
                $"ProcessAudioData: this audio data has number of channelCount={channels}"
                + $", which is different than number of channels when the record begins = {Channels}. So, this audio pack will be drop.");
    }

    protected override void OnCreate()
    {
        _plugin = Platform.Current.Recorder;
        // Registered once here; the results of all later commands arrive through this callback.
        _plugin.Call("RegisterListener", (Action<string, string>)OnAnswer);
    }

    private void OnAnswer(string name, string json)
    {
        // The recorder still holds the callback when this component is gone, so late answers end
        // here, before they touch the state or the delegate.
        if (!this.Exists())
            return;
        // A null result gets an error key, so it is handled as a failure of the named request.
        var data = Utilities.DeserializeObject<CallbackData>(json) ?? new() { localizeErrorKey = "SCREEN_RECORD_UNEXPECTED_ERROR", detailError = "the answer can't be read" };
        if (data.IsSuccess)
            Log.Info(TAG, $"ScreenRecordService: {name}: Success with json={json}");
        else
            Log.Error(TAG, $"ScreenRecordService: {name} ERROR: localizeErrorKey={data.localizeErrorKey} detailError={data.detailError}");
        // A name without a case is only logged and changes nothing.
        switch (name)
        {
            case "CallbackStartRecordResult":
                OnStarted(data);
                break;
            case "CallbackStopRecordResult":
                OnStopped(data);
                break;
            case "CallbackSaveVideoToLibraryResult" when data.IsSuccess:
                _delegate?.OnSaveVideoToLibrarySucceed();
                break;
            case "CallbackSaveVideoToLibraryResult":
                _delegate?.OnSaveVideoToLibraryFailed(data.localizeErrorKey, data.detailError);
                break;
            // Has to stand before the unguarded case below. The state waits for
            // CallbackStopRecordResult, so the delegate gets one outcome and not two.
            case "CallbackRecordCorruptedWithError" when _screenRecordState == ScreenRecordState.RequestForStopRecord:
                // the request to stop is answered by itself
                break;
            // Frees the recorder for a new start, and reports a failed start even if the recording
            // had already begun.
            case "CallbackRecordCorruptedWithError":
                UpdateScreenRecordState(ScreenRecordState.AvailableToRecord, name);
                _delegate?.OnStartRecordFailed(data.localizeErrorKey, data.detailError);
                break;
        }
    }

    private void OnStarted(CallbackData data)
    {
        // The state moves before the delegate is told, so its handler can already call StopRecord
        // or StartRecord.
        UpdateScreenRecordState(data.IsSuccess ? ScreenRecordState.Recording : ScreenRecordState.AvailableToRecord, "CallbackStartRecordResult " + (data.IsSuccess ? "Succeed" : "Failed"));
        if (data.IsSuccess)
            _delegate?.OnStartRecordSucceed(data.fileUrl);
        else
            _delegate?.OnStartRecordFailed(data.localizeErrorKey, data.detailError);
        if (!stopsAtOnce)
            return;
        // Cleared before it is acted on. After a good start, StopRecord now finds Recording and
        // sends the stop; after a failed one, the waiting stop is answered with the same error.
        stopsAtOnce = false;
        if (data.IsSuccess)
            StopRecord();
        else
            _delegate?.OnStopRecordFailed(data.localizeErrorKey, data.detailError);
    }

    private void OnStopped(CallbackData data)
    {
        // A failed stop frees the recorder too, or no further recording could start.
        UpdateScreenRecordState(ScreenRecordState.AvailableToRecord, "CallbackStopRecordResult");
        if (data.IsSuccess)
            _delegate?.OnStopRecordSucceed(data.fileUrl);
        else
            _delegate?.OnStopRecordFailed(data.localizeErrorKey, data.detailError);
    }

    /// <summary>
    /// Doesn't check whether the step is allowed; callers test the state first.
    /// </summary>
    private void UpdateScreenRecordState(ScreenRecordState newState, string reason)
    {
        Log.Info(TAG, $"UpdateScreenRecordState: screenRecordState={_screenRecordState} -> newState={newState} | reason={reason}");
        _screenRecordState = newState;
    }

    /// <summary>What the recorder answers.</summary>
    public sealed class CallbackData
    {
        /// <summary>Empty when all went well.</summary>
        public string localizeErrorKey { get; set; } = "";
        public string detailError { get; set; } = "";
        /// <summary>
        /// Read only on success, for the reports of a start or a stop.
        /// </summary>
        public string fileUrl { get; set; } = "";

        /// <summary>
        /// The key alone decides: an answer that leaves it out keeps the empty default and counts
        /// as a success, whatever detailError says.
        /// </summary>
        internal bool IsSuccess => localizeErrorKey == "";
    }
}
