namespace Duskhollow;

/// <summary>Knows which messages have come already. Some come on two ways.</summary>
internal sealed class HandledPushes
{
    private const int KEEP_MOST_RECENT_HANDLED_PUSH_COUNT = 10;
    private const int MAX_CACHE_HANDLED_PUSH_COUNT = 100;

    private readonly HashSet<string> handled = [];
    private readonly List<string> recent = [];

    public bool IsFull => handled.Count >= MAX_CACHE_HANDLED_PUSH_COUNT;

    /// <summary>False when it was there before.</summary>
    public bool Add(string id)
    {
        if (!handled.Add(id))
            return false;
        recent.Add(id);
        return true;
    }

    /// <summary>Keeps only the newest ones.</summary>
    public void Trim()
    {
        if (recent.Count < KEEP_MOST_RECENT_HANDLED_PUSH_COUNT)
            return;
        handled.Clear();
        handled.UnionWith(recent.TakeLast(KEEP_MOST_RECENT_HANDLED_PUSH_COUNT));
        recent.Clear();
    }
}
