namespace Duskhollow.Engine;

/// <summary>Writes files in such a way that a crash leaves either the old or the new content, never a torn one. Only the owner can read them.</summary>
public static class SafeFile
{
    private const UnixFileMode OwnFile = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Replaces a file: writes beside it, flushes to the disk, renames.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        MakeFolder(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var beside = $"{path}.{Environment.ProcessId}.new";
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = OwnFile;
        using (var file = new FileStream(beside, options))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }

        File.Move(beside, path, overwrite: true);
    }

    /// <summary>Makes a folder that only its owner can enter. One that is there already stays as it is.</summary>
    public static void MakeFolder(string path)
    {
        if (Directory.Exists(path))
            return;
        if (OperatingSystem.IsWindows())
            Directory.CreateDirectory(path);
        else
            Directory.CreateDirectory(path, OwnFile | UnixFileMode.UserExecute);
    }

    /// <summary>Puts a file that can't be read out of the way, so that nothing overwrites what may be left in it.</summary>
    internal static void SetAside(string path, Exception reason)
    {
        EngineLog.Warning($"{Path.GetFileName(path)} can't be read and was set aside: {reason.Message}");
        File.Move(path, path + ".unreadable", overwrite: true);
    }
}
