/*
 * Sets up the recording controls and saves each accepted choice at once. SetUpRecording is called
 * from OnCreate; where the feature is off it hides the whole group and binds nothing, so the
 * handlers below run only with settings that were loaded.
 */
namespace Duskhollow;

// Recordings of matches, for machines that can make them.
public sealed partial class SettingPopup
{
    [FromTemplate] private SceneObject objRecord = null!;
    [FromTemplate] private Toggle toggleAutoRecord = null!;
    [FromTemplate] private List<Tab> toggleRecordQuality = [];
    [FromTemplate] private Button btnRecordInfo = null!;
    [FromTemplate] private Button btnRecordHistory = null!;

    private ScreenRecordSetting _screenRecordSetting = new();

    private void SetUpRecording()
    {
        objRecord.SetActive(_screenRecordManager.IsFeatureEnable());
        if (!_screenRecordManager.IsFeatureEnable())
            return;
        _screenRecordSetting = ScreenRecordSetting.LoadFromPlayerPref();
        btnRecordHistory.Clicked += ShowRecordings;
        btnRecordInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("RECORD_SCREEN_FEATURE_INFO"));
        // The saved state is put in before the handler is bound, so filling in the toggle can't
        // reach OnAutoRecordChanged.
        toggleAutoRecord.Choose(_screenRecordSetting.isEnableAutoRecording);
        toggleAutoRecord.Changed += OnAutoRecordChanged;
        for (var i = 0; i < toggleRecordQuality.Count; i++)
        {
            // A tab's position is its quality: the third tab stands for (ScreenRecordQuality)2, so
            // the template must keep the order of the enum.
            var quality = (ScreenRecordQuality)i;
            toggleRecordQuality[i].Choose(quality == _screenRecordSetting.recordQuality);
            toggleRecordQuality[i].Changed += on =>
            {
                // Changed also tells of a tab being switched off, and that one must not save its
                // own quality over the new one.
                if (on)
                    OnRecordQualityChanged(quality);
            };
        }
    }

    private void OnRecordQualityChanged(ScreenRecordQuality quality)
    {
        Log.Info(nameof(ScreenRecordSetting), $"OnRecordQualityChanged: recordQuality={quality}");
        _screenRecordSetting.recordQuality = quality;
        _screenRecordSetting.SaveToPlayerPref();
    }

    private void OnAutoRecordChanged(bool isOn)
    {
        Log.Info(nameof(ScreenRecordSetting), $"OnAutoRecordChanged: isOn={isOn}");
        // Only switching on is checked; switching off is accepted even where the machine can't
        // record.
        if (isOn && !CanRecord())
        {
            // at once, for the notice can be closed in several ways
            toggleAutoRecord.Choose(false);
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize("SCREEN_RECORD_NOT_SUPPORTED"));
            return;
        }

        _screenRecordSetting.isEnableAutoRecording = isOn;
        _screenRecordSetting.SaveToPlayerPref();
    }

    /// <summary>
    /// Room is asked for only if the device supports recording at all.
    /// </summary>
    private bool CanRecord() => _screenRecordManager.IsDeviceSupportScreenRecordFeature() && _screenRecordManager.HasRoomForMatch();

    private void ShowRecordings() => Assets.LoadSceneObject(Constant.PATH_SCREEN_RECORD_HISTORY_POPUP, UtilityUI.canvasOverlayTf!);
}
