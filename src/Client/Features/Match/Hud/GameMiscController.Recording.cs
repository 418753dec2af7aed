/*
 * Records the match from the moment the roles are shown, if the player's setting asks for it.
 * SetupRecording has to run first, as it registers both signals; the recorder then reports success
 * or failure through ShowRecording, which switches the two indicators.
 */
namespace Duskhollow;

// The recording of the match.
public sealed partial class GameMiscController
{
    [FromTemplate] private SceneObject _goScreenRecordIndicator = null!;
    [FromTemplate] private SceneObject _goScreenRecordOffIndicator = null!;

    private static ScreenRecordManager Recorder => GameInstaller.Instance.GetManager<ScreenRecordManager>();

    private void SetupRecording()
    {
        this.RegisterListener<SignalStartShowPlayerRole>(StartRecording);
        this.RegisterListener<AppUnpauseSignal>(OnAppUnpause);
    }

    private void StartRecording(SignalStartShowPlayerRole signal)
    {
        if (ScreenRecordSetting.LoadFromPlayerPref().isEnableAutoRecording)
        {
            Recorder.StartRecord(() => ShowRecording(true, false), () => ShowRecording(false, true));
            return;
        }

        ShowRecording(false, false);
        TrackingService.LogEvent(TrackingScreenRecordEventName.RECORD_DISABLE, [new("d_off_record", Recorder.IsDeviceSupportScreenRecordFeature() ? "no_see_setting" : "no_on_setting")]);
    }

    private void OnAppUnpause(AppUnpauseSignal signal)
    {
        // The recording may have ended while the app was paused; the indicator is only ever taken
        // away here.
        if (!Recorder.IsRecording)
            _goScreenRecordIndicator.SetActive(false);
    }

    private void ShowRecording(bool on, bool failed)
    {
        // The recorder can call back after this component has gone with its match.
        if (!this.Exists())
            return;
        _goScreenRecordIndicator.SetActive(on);
        _goScreenRecordOffIndicator.SetActive(failed);
    }
}
