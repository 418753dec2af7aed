using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>What clients can read about one player, put together by all features that know something about him.</summary>
internal sealed class Facts(Player player, bool isOwn)
{
    public Player Player => player;

    /// <summary>Whether he reads it himself; others get only what a profile shows.</summary>
    public bool IsOwn => isOwn;

    /// <summary>The read-only records, each a text by its key.</summary>
    public Dictionary<string, string> Records { get; } = [];

    public Dictionary<string, int> Statistics { get; } = [];

    /// <summary>Members that stand beside the records, such as "ClanInfo".</summary>
    public JsonObject More { get; } = [];

    public void Record<T>(string key, T value) => Records[key] = JsonSerializer.Serialize(value);

    /// <summary>Forgets everything but a few things.</summary>
    public void KeepOnly(IReadOnlySet<string> keys)
    {
        foreach (var key in Records.Keys.Where(key => !keys.Contains(key)))
            Records.Remove(key);
        foreach (var key in Statistics.Keys.Where(key => !keys.Contains(key)))
            Statistics.Remove(key);
        foreach (var (key, _) in More.Where(pair => !keys.Contains(pair.Key)).ToList())
            More.Remove(key);
    }
}

/// <summary>A feature that knows something about players.</summary>
internal interface IFactSource
{
    void Tell(Facts facts);
}
