using System.Collections.Concurrent;

namespace Duskhollow.Engine;

/// <summary>Hot reload: notices when somebody saves a file of the content and shows the change at once.</summary>
public sealed class ContentWatcher : IDisposable
{
    private readonly Content content;
    private readonly FileSystemWatcher watcher;
    private readonly ConcurrentDictionary<string, DateTime> changed = [];

    /// <summary>Watches while the game runs from its source. A system that allows no more watchers only costs this comfort.</summary>
    public static ContentWatcher? Begin(Content content)
    {
        if (!ContentFolder.IsSource)
            return null;
        try
        {
            return new ContentWatcher(content);
        }
        catch (IOException)
        {
            return null;
        }
    }

    public ContentWatcher(Content content)
    {
        this.content = content;
        watcher = new FileSystemWatcher(content.Folder) { IncludeSubdirectories = true };
        watcher.Changed += (_, change) => changed[change.FullPath] = DateTime.UtcNow;
        watcher.Created += (_, change) => changed[change.FullPath] = DateTime.UtcNow;
        watcher.Renamed += (_, change) => changed[change.FullPath] = DateTime.UtcNow;
        watcher.EnableRaisingEvents = true;
    }

    /// <summary>Told what is wrong in a file that was just saved.</summary>
    public event Action<Mistake>? Mistaken;

    /// <summary>Takes over what was saved since the last call. Call it once a frame.</summary>
    public void Look()
    {
        if (changed.IsEmpty)
            return;
        foreach (var (file, when) in changed)
        {
            // editors write a file in several steps
            if (DateTime.UtcNow - when < TimeSpan.FromMilliseconds(80) || !changed.TryRemove(file, out _))
                continue;
            var known = content.Mistakes.All.Count;
            content.Reload(file);
            foreach (var mistake in content.Mistakes.All.Skip(known))
                Mistaken?.Invoke(mistake);
        }
    }

    public void Dispose() => watcher.Dispose();
}
