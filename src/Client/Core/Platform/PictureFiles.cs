namespace Duskhollow;

/// <summary>The player's own pictures on this machine, as a folder that can be walked through.</summary>
public sealed class PictureFiles
{
    /// <summary>Largest file that is read.</summary>
    public const int LargestFile = 30_000_000;

    private const int MostEntries = 2000;

    private static readonly string[] endings = [".jpg", ".jpeg", ".png", ".webp", ".bmp", ".gif"];

    private static readonly EnumerationOptions visible = new() { IgnoreInaccessible = true, AttributesToSkip = FileAttributes.Hidden | FileAttributes.System };

    /// <summary>Where the player looks first: where they were the last time, as long as that is there.</summary>
    public string Start { get => Directory.Exists(field) ? field : Home; set; } = Home;

    private static string Home =>
        Environment.GetFolderPath(Environment.SpecialFolder.MyPictures) is { Length: > 0 } pictures && Directory.Exists(pictures)
            ? pictures : Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);

    /// <summary>The folders in a folder by name, then its pictures, the newest first. What can't be looked into is empty.</summary>
    public IReadOnlyList<FileSystemInfo> List(string folder)
    {
        try
        {
            var place = new DirectoryInfo(folder);
            return
            [
                .. place.EnumerateDirectories("*", visible)
                    .Where(static inner => !inner.Name.StartsWith('.'))
                    .OrderBy(static inner => inner.Name, StringComparer.CurrentCultureIgnoreCase)
                    .Take(MostEntries),
                .. place.EnumerateFiles("*", visible)
                    .Where(static file => endings.Contains(file.Extension.ToLowerInvariant()))
                    .OrderByDescending(static file => file.LastWriteTimeUtc)
                    .Take(MostEntries),
            ];
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }

    /// <summary>The content of a picture; null when it can't be read or is far too large.</summary>
    public byte[]? Read(string path)
    {
        try
        {
            return new FileInfo(path).Length <= LargestFile ? File.ReadAllBytes(path) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
