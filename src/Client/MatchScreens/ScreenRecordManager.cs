namespace Duskhollow;

/// <summary>Records matches.</summary>
public sealed class ScreenRecordManager : Component
{
    private static ScreenRecordConfig Config => GlobalData.Get<ScreenRecordConfig>() ?? new();

    public bool IsFeatureEnable() => Config.isFeatureEnable;

    /// <summary>Whether the service knows this machine as one that can record.</summary>
    public bool IsDeviceSupportScreenRecordFeature() =>
        Config.dictSupportedDeviceModel?.GetValueOrDefault("Android")?.Contains(GameInstaller.Instance.GetManager<NativePluginService>().GetDeviceModel()) == true;
}
