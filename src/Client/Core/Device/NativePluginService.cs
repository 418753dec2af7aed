namespace Duskhollow;

/// <summary>What the machine says about itself.</summary>
public sealed class NativePluginService : Component
{
    public AndroidPlugin androidPlugin => GameInstaller.Instance.GetManager<AndroidPlugin>();

    /// <summary>-1 when it can't be read, which is too little for everybody who asks.</summary>
    public float GetFreeStorageSizeInGb() => androidPlugin.GetPrimaryFreeSizeInGb();

    public float GetFileSizeInMb(string filePath) => androidPlugin.GetFileSizeInMb(filePath);

    public string GetDeviceModel() => androidPlugin.GetDeviceModel();

    public string GetOSVersion() => androidPlugin.GetAndroidVersion();
}
