namespace Duskhollow;

/// <summary>What every call tells the game service about this machine and this program.</summary>
public static class DeviceInfo
{
    /// <summary>The service knows no other system.</summary>
    public const string DeviceOS = "ANDROID";

    public static string DeviceId => Platform.Current.Device.Id;

    public static string DeviceName => Platform.Current.Device.Model;

    public static string Version => Platform.Current.Deployment.Version;

    /// <summary>The package id of this edition.</summary>
    public static string BundleId => Platform.Current.Deployment.PackageId;
}
