using System.Globalization;

namespace Duskhollow;

/// <summary>The half of the game that is written for one system. It is asked by the names of its methods, and throws when it has no answer.</summary>
public interface INativePlugin
{
    object? Call(string method, params object?[] arguments);
}

/// <summary>Answers for a desktop: no headset that would need a permission, no settings page, and the disk on which the game keeps its data.</summary>
public sealed class DesktopPlugin(DataFolder data) : INativePlugin
{
    private const float Gigabyte = 1 << 30;
    private const float Megabyte = 1 << 20;

    /// <summary>The level whose rules fit a desktop: everything that matters may be done without asking.</summary>
    private const int SdkLevel = 30;

    private DriveInfo Disk => new(OperatingSystem.IsWindows() ? Path.GetPathRoot(data.Path)! : data.Path);

    public object? Call(string method, params object?[] arguments) => method switch
    {
        "Init" or "UnInitialize" or "SetupAudio" or "OpenAppSetting" => null,
        "GetSDKVersion" => SdkLevel,
        "GetOSVersion" => Platform.Current.Device.System,
        "GetDeviceModel" => Platform.Current.Device.Model,
        "IsHeadsetConnected" => false,
        "GetPrimaryTotalSizeInGb" => Disk.TotalSize / Gigabyte,
        "GetPrimaryFreeSizeInGb" => Disk.AvailableFreeSpace / Gigabyte,
        "GetListExternalTotalSizeInGb" or "GetListExternalFreeSizeInGb" => new List<float>(),
        "GetFileSizeInMb" => new FileInfo(Convert.ToString(arguments[0], CultureInfo.InvariantCulture)!).Length / Megabyte,
        _ => throw new MissingMethodException(nameof(DesktopPlugin), method),
    };
}
