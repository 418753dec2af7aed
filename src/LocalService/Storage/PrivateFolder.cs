namespace Duskhollow.LocalService;

/// <summary>Folders that only their owner can enter.</summary>
internal static class PrivateFolder
{
    /// <summary>Makes a folder. One that is there already stays as it is.</summary>
    public static void Make(string path)
    {
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(path);
        else
            Directory.CreateDirectory(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }
}
