using System.Security.Cryptography;
using System.Text.Json;

namespace Duskhollow.Engine;

/// <summary>A file that couldn't be read. The program went on from the copy of that time, or without one.</summary>
public sealed record LostFile(string Name, DateTime? CopyFrom);

/// <summary>Atomic writes: files are written in such a way that a crash leaves either the old or the new content, never a torn one. Only the owner can read them.</summary>
public static class SafeFile
{
    private const UnixFileMode OwnFile = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Replaces a file: writes beside it, flushes to the disk, renames.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content) => Write(path, content, isSure: true);

    private static void Write(string path, ReadOnlySpan<byte> content, bool isSure)
    {
        MakeFolder(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var beside = $"{path}.{Environment.ProcessId}.new";
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = OwnFile;
        try
        {
            using (var file = new FileStream(beside, options))
            {
                file.Write(content);
                file.Flush(flushToDisk: isSure);
            }

            File.Move(beside, path, overwrite: true);
        }
        catch (IOException)
        {
            // half a file helps nobody, least of all on a full disk
            File.Delete(beside);
            throw;
        }
    }

    /// <summary>Reads a file that matters. A good one is copied for bad times; one that can't be read is set aside, and the last good copy takes its place.</summary>
    /// <param name="read">Throws when the content makes no sense.</param>
    /// <param name="loss">What was lost; null when all is well.</param>
    public static T? Read<T>(string path, Func<byte[], T> read, out LostFile? loss)
        where T : class
    {
        loss = null;
        if (!File.Exists(path))
            return null;
        try
        {
            var content = File.ReadAllBytes(path);
            var value = read(content);
            KeepCopy(path, content);
            return value;
        }
        catch (Exception error) when (IsNonsense(error))
        {
            loss = TakeCopy(path, error);
            try
            {
                return loss.CopyFrom is null ? null : read(File.ReadAllBytes(path));
            }
            catch (Exception again) when (IsNonsense(again))
            {
                SetAside(path, again);
                loss = loss with { CopyFrom = null };
                return null;
            }
        }
    }

    /// <summary>Sets a file aside that can't be read, and puts its last good copy in its place, if there is one.</summary>
    public static LostFile TakeCopy(string path, Exception reason)
    {
        SetAside(path, reason);
        var copy = CopyOf(path);
        if (!File.Exists(copy))
            return new LostFile(Path.GetFileName(path), null);
        var time = File.GetLastWriteTime(copy);
        File.Copy(copy, path, overwrite: true);
        return new LostFile(Path.GetFileName(path), time);
    }

    /// <summary>How many bytes are left on the disk of a folder.</summary>
    public static long RoomAt(string folder) => new DriveInfo(OperatingSystem.IsWindows() ? Path.GetPathRoot(Path.GetFullPath(folder))! : folder).AvailableFreeSpace;

    /// <summary>Where the last good copy of a file lies.</summary>
    public static string CopyOf(string path) => path + ".copy";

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

    private static bool IsNonsense(Exception error) =>
        error is JsonException or FormatException or InvalidOperationException or ArgumentException or CryptographicException;

    /// <summary>Keeps the content of a good file for bad times.</summary>
    internal static void KeepCopy(string path, byte[] content)
    {
        var copy = CopyOf(path);
        try
        {
            if (File.Exists(copy) && File.ReadAllBytes(copy).AsSpan().SequenceEqual(content))
                File.SetLastWriteTime(copy, DateTime.Now);
            else
                Write(copy, content, isSure: false);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"{Path.GetFileName(path)} can't be copied: {error.Message}");
        }
    }

    /// <summary>Puts a file that can't be read out of the way, so that nothing overwrites what may be left in it.</summary>
    internal static void SetAside(string path, Exception reason)
    {
        EngineLog.Warning($"{Path.GetFileName(path)} can't be read and was set aside: {reason.Message}");
        File.Move(path, path + ".unreadable", overwrite: true);
    }
}
