/*
 * Starts a recording on SignalStartShowPlayerRole if the player's saved setting asks for it. The
 * recorder's callbacks and the signals registered in OnCreate then switch two indicators, one for
 * a running recording and one for a failed start.
 */
namespace Duskhollow;

/// <summary>Records the match if the player wants it, and shows whether it does. It ends with the result, or with <see cref="MatchExit"/>.</summary>
public sealed class MatchRecording : Component
{
    [FromTemplate] private SceneObject _goScreenRecordIndicator = null!;
    [FromTemplate] private SceneObject _goScreenRecordOffIndicator = null!;

    [Manager] private ScreenRecordManager recorder = null!;

    protected override void OnCreate()
    {
        this.RegisterListener<SignalStartShowPlayerRole>(StartRecording);
        this.RegisterListener<AppUnpauseSignal>(OnAppUnpause);
        this.RegisterListener<ScreenRecordStopSignal>(_ => ShowRecording(false, false));
    }

    private void StartRecording(SignalStartShowPlayerRole signal)
    {
        if (ScreenRecordSetting.LoadFromPlayerPref().isEnableAutoRecording)
        {
            recorder.StartRecord(() => ShowRecording(true, false), () => ShowRecording(false, true));
            return;
        }

        ShowRecording(false, false);
        // Tells apart in tracking whether the device could have recorded or lacks the feature.
        TrackingService.LogEvent(TrackingScreenRecordEventName.RECORD_DISABLE, [new("d_off_record", recorder.IsDeviceSupportScreenRecordFeature() ? "no_see_setting" : "no_on_setting")]);
    }

    private void OnAppUnpause(AppUnpauseSignal signal)
    {
        // Only ever switches the sign off; the one for failure stays as it was.
        if (!recorder.IsRecording)
            _goScreenRecordIndicator.SetActive(false);
    }

    private void ShowRecording(bool on, bool failed)
    {
        // The recorder may call back after this component is gone, when its indicators must not be
        // touched.
        if (!this.Exists())
            return;
        _goScreenRecordIndicator.SetActive(on);
        _goScreenRecordOffIndicator.SetActive(failed);
    }
}
