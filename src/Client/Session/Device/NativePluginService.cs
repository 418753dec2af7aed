namespace Duskhollow;

/// <summary>What the machine says about itself.</summary>
public sealed class NativePluginService : Component
{
    public AndroidPlugin androidPlugin => GameInstaller.Instance.GetManager<AndroidPlugin>();

    public string GetOSVersion() => Platform.Current.Device.System;
}
