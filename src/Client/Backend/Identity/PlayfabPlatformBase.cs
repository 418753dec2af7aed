namespace Duskhollow;

/// <summary>Knows by which device a guest logs in.</summary>
public sealed class PlayfabPlatformBase : Component
{
    public static string PLAYER_PREF_DEVICEID_KEY { get; } = "playfab.deviceid";

    public static string DeviceName { get; private set; } = "";

    /// <summary>The kind of device.</summary>
    public static string DeviceType { get; private set; } = "";

    /// <summary>All that a guest logs in with; never show or log it.</summary>
    public static string DeviceId { get; private set; } = "";

    /// <summary>Logs the next guest in as another device, until the program ends.</summary>
    public static void OverrideDeviceId(string deviceId)
    {
        Log.Info("OverrideDeviceId", "the next guest log-in uses another id");
        DeviceId = deviceId;
    }

    protected override void OnCreate()
    {
        DeviceName = Platform.Current.Device.Name;
        DeviceType = "Desktop";
        Log.Info("DeviceID", "Android --> Just Get Device ID from the System.");
        DeviceId = Platform.Current.Device.Id;
    }
}

/// <summary>A player and the device that stands for them.</summary>
public sealed class KeyChainObject
{
    public string userId { get; set; } = "";
    public string uuid { get; set; } = "";
}
