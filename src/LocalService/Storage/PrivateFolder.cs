namespace Duskhollow.LocalService;

/// <summary>Another service keeps its players in this folder.</summary>
internal sealed class FolderInUseException(string folder) : Exception($"Another service has the folder {folder}.");

/// <summary>Folders that only their owner can enter, and the small files in them.</summary>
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

    /// <summary>The file that a service holds open as long as it has the folder.</summary>
    public const string Office = "office";

    /// <summary>Keeps other services out of a folder until the result is disposed of, or the process ends, however that comes.</summary>
    public static IDisposable Lock(string path)
    {
        Make(path);
        var office = Path.Combine(path, Office);
        try
        {
            return new FileStream(office, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException) when (File.Exists(office))
        {
            throw new FolderInUseException(path);
        }
    }

    /// <summary>
    /// Replaces a file that the service can do without. When the disk doesn't take it, the old one stays and the answer is false:
    /// a match goes on all the same.
    /// </summary>
    public static bool Write(string path, string text)
    {
        var beside = path + ".new";
        var folder = Path.GetDirectoryName(Path.GetFullPath(path))!;

        // whoever has thrown the service's folder away doesn't want it back from a match that still goes on
        if (!Directory.Exists(Path.GetDirectoryName(folder)))
            return false;
        try
        {
            Make(folder);
            File.WriteAllText(beside, text);
            File.Move(beside, path, overwrite: true);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Delete(beside);
            return false;
        }
    }

    /// <summary>Deletes a file, if that can be done.</summary>
    public static void Delete(string path)
    {
        try
        {
            File.Delete(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // it lies there a little longer
        }
    }
}
