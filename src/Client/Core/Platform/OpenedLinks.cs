using System.Diagnostics;

namespace Duskhollow;

/// <summary>Links that open the game: the one with which it was started, and those that later starts hand to the running window. One player has one window.</summary>
public sealed class OpenedLinks : IDisposable
{
    private const string Letter = "link";

    /// <summary>A window that draws hears a call within a moment.</summary>
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(10);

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
        try
        {
            watcher = new FileSystemWatcher(folder, Letter) { EnableRaisingEvents = true };
            watcher.Renamed += (_, _) => Read();
            watcher.Created += (_, _) => Read();
        }
        catch (IOException error)
        {
            EngineLog.Warning($"links can't be heard: {error.Message}");
        }
    }

    /// <summary>A link was opened while the game runs. Raised on any thread.</summary>
    public event Action<string>? Opened;

    /// <summary>Somebody has started the game again, with a link or without: he wants to see this window. Raised on any thread.</summary>
    public event Action? Called;

    /// <summary>Calls the window that already plays with this folder, and hands it the link; null when it has heard that, and there is nothing left to do here.</summary>
    /// <param name="link">The link with which this program was started, if any.</param>
    /// <param name="isGuest">Whether this program may stand beside the window, such as one that only takes a picture.</param>
    public static OpenedLinks? Receive(string folder, string? link, bool isGuest = false)
    {
        SafeFile.MakeFolder(folder);
        var letter = Path.Combine(folder, Letter);
        var isPosted = false;
        for (var start = Stopwatch.GetTimestamp(); ; Thread.Sleep(50))
        {
            try
            {
                // the system lets go of it when the window ends, however that comes
                var door = new FileStream(Path.Combine(folder, "window"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
                File.Delete(letter);
                return new OpenedLinks(folder, link, door);
            }
            catch (IOException) when (isGuest && link is null)
            {
                return new OpenedLinks(folder, null, null);
            }
            catch (IOException) when (!isPosted)
            {
                File.WriteAllText(letter + ".new", link ?? "");
                File.Move(letter + ".new", letter, overwrite: true);
                isPosted = true;
            }
            catch (IOException) when (!File.Exists(letter))
            {
                return null;
            }
            catch (IOException) when (Stopwatch.GetElapsedTime(start) > patience)
            {
                // it hears nothing any more
                File.Delete(letter);
                return new OpenedLinks(folder, link, null);
            }
            catch (IOException)
            {
                // it may be closing just now: then this program takes its place
            }
        }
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
            Called?.Invoke();
            if (link == "")
                return;
            if (Opened is null)
                first = link;
            else
                Opened(link);
        }
        catch (IOException)
        {
            // it was told of twice, and has been read
        }
    }
}
