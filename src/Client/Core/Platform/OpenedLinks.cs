namespace Duskhollow;

/// <summary>Links that open the game: the one with which it was started, and those that other programs hand to the running window.</summary>
public sealed class OpenedLinks : IDisposable
{
    private const string Letter = "link";

    private readonly FileStream? door;
    private readonly FileSystemWatcher? watcher;
    private readonly string folder;
    private string? first;

    private OpenedLinks(string folder, string? first, FileStream? door)
    {
        this.folder = folder;
        this.first = first;
        this.door = door;
        if (door is null)
            return;
        watcher = new FileSystemWatcher(folder, Letter) { EnableRaisingEvents = true };
        watcher.Renamed += (_, _) => Read();
        watcher.Created += (_, _) => Read();
    }

    /// <summary>A link was opened while the game runs. Raised on any thread.</summary>
    public event Action<string>? Opened;

    /// <summary>Hands a link to the window that already plays with this folder; null when it has taken it, and there is nothing left to do here.</summary>
    /// <param name="link">The link with which this program was started, if any.</param>
    public static OpenedLinks? Receive(string folder, string? link)
    {
        SafeFile.MakeFolder(folder);
        FileStream? door = null;
        try
        {
            // the system lets go of it when the window ends, however that comes
            door = new FileStream(Path.Combine(folder, "window"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException) when (link is not null)
        {
            var letter = Path.Combine(folder, Letter);
            File.WriteAllText(letter + ".new", link);
            File.Move(letter + ".new", letter, overwrite: true);
            return null;
        }
        catch (IOException)
        {
            // a second window of the same player gets no links
        }

        return new OpenedLinks(folder, link, door);
    }

    /// <summary>The link with which the game was started; only the first one who asks gets it.</summary>
    public string? TakeFirst()
    {
        var link = first;
        first = null;
        return link;
    }

    public void Dispose()
    {
        watcher?.Dispose();
        door?.Dispose();
    }

    private void Read()
    {
        var letter = Path.Combine(folder, Letter);
        try
        {
            var link = File.ReadAllText(letter);
            File.Delete(letter);
            Opened?.Invoke(link);
        }
        catch (IOException)
        {
            // it was told of twice, and has been read
        }
    }
}
