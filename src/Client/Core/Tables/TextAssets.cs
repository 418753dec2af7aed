namespace Duskhollow;

/// <summary>Texts that came with the game. A profile may have its own in their place.</summary>
public static class TextAssets
{
    /// <summary>The text at a path below the data folder, without the file's ending; null when there is none.</summary>
    public static string? Load(string path) =>
        new[] { Platform.Current.Data.Under(path + ".txt"), Path.Combine(Content.Current.Folder, "data", path + ".txt") }.FirstOrDefault(File.Exists) is { } file
            ? File.ReadAllText(file)
            : null;
}
