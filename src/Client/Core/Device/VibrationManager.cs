using System.Globalization;

namespace Duskhollow;

/// <summary>Shakes the device at certain moments of the game, for as long as the settings say.</summary>
public sealed class VibrationManager : Component
{
    private const string TAG = "VibrationManagerTag";
    private const string AndroidTag = "Android";

    private readonly Dictionary<string, int> _dictSaveVibrateAndroid = [];
    private bool _isVibrationEnable = true;

    public bool IsVibrationEnable() => _isVibrationEnable;

    public void SetVibrationSetting(bool isEnable)
    {
        _isVibrationEnable = isEnable;
        DataManager.SetBool(SaveTag.VibrationSetting, isEnable);
    }

    /// <summary>Shakes for a moment such as "stageNightVibrate". One that the settings don't know takes the device's usual time.</summary>
    public void VibrateWithKey(string key)
    {
        if (_isVibrationEnable)
            Platform.Current.Vibration.Vibrate(TimeOf(key + AndroidTag));
    }

    protected override void OnCreate() => _isVibrationEnable = DataManager.GetBool(SaveTag.VibrationSetting, true);

    private int? TimeOf(string key)
    {
        if (_dictSaveVibrateAndroid.TryGetValue(key, out var known))
            return known;
        var times = Admin.clientSettingSystemData.setting.vibrateSetting?.dictVibration;
        if (times is not { Count: > 0 })
            Log.Error(TAG, "dictVibration in clientSetting null");
        else if (!times.TryGetValue(key, out var text))
            Log.Error(TAG, "dictVibration not found key: " + key);
        else if (!int.TryParse(text, CultureInfo.InvariantCulture, out var time))
            Log.Error(TAG, $"Can not parse to int with value: {text} and key:{key}");
        else
            return _dictSaveVibrateAndroid[key] = time;
        return null;
    }
}
