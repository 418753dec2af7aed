namespace Duskhollow;

/// <summary>Who waits for the same match, in the order in which they came.</summary>
internal sealed class Gathering
{
    private readonly List<PlayerData> players = [];

    public IReadOnlyList<PlayerData> Players => players;

    /// <summary>Takes over who is there now, and tells who is new and who has left.</summary>
    public (List<PlayerData> Joined, List<PlayerData> Left) Update(IReadOnlyList<PlayerData> now)
    {
        var joined = players.Count == 0
            ? now.Where(static player => !string.IsNullOrEmpty(player.id) || !string.IsNullOrEmpty(player.displayName)).ToList()
            : now.Where(player => players.TrueForAll(known => known.id != player.id)).ToList();
        players.AddRange(joined);
        var left = players.Where(known => !now.Any(player => player.id == known.id)).ToList();
        players.RemoveAll(left.Contains);
        return (joined, left);
    }

    public void Clear() => players.Clear();
}
