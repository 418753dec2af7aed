namespace Duskhollow.Engine;

/// <summary>The folder in which one player's program keeps everything that outlives it.</summary>
public sealed class DataFolder : IDisposable
{
    public DataFolder(string path)
    {
        Path = System.IO.Path.GetFullPath(path);
        SafeFile.MakeFolder(Path);
        Preferences = new Preferences(Under("preferences.json"));
        Secrets = new SecureStore(Under("secrets.dat"), Under("secrets.key"));
    }

    public string Path { get; }

    public Preferences Preferences { get; }

    public SecureStore Secrets { get; }

    /// <summary>The files that were damaged when the program began.</summary>
    public IEnumerable<LostFile> Losses => new[] { Preferences.Loss, Secrets.Loss }.OfType<LostFile>();

    /// <summary>The full path of something in the folder.</summary>
    public string Under(params ReadOnlySpan<string> names) => System.IO.Path.Combine([Path, .. names]);

    public void Dispose()
    {
        Preferences.Dispose();
        Secrets.Flush();
    }
}
