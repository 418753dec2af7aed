using Newtonsoft.Json;

namespace Duskhollow;

// What the service keeps for a player as JSON in a text.

/// <summary>What others have given a player.</summary>
public sealed class PlayfabPlayerAttractiveGiftData
{
    [JsonProperty("gift_point")] public int giftPoint { get; set; }
    [JsonProperty("nb_gift_received")] public int nbGiftReceived { get; set; }
}

/// <summary>On which servers a player has played.</summary>
public sealed class PlayfabPlayByServer
{
    [JsonProperty("stats")] public Dictionary<string, int> dictStat { get; set; } = [];
    public PlayfabPlayerPlayStat? main { get; set; }
}

public sealed class PlayfabPlayerPlayStat
{
    public int count { get; set; }
    public string server { get; set; } = "";
}
