using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Duskhollow;

/// <summary>How the packs of an offer belong together.</summary>
public enum EventIAPType
{
    Single = 0,
    BuyOneGetOne = 1,
    BuyOneGetTwo = 2,
    UnlockMadness = 3,
}

/// <summary>A timed offer of packs with the player's state.</summary>
public sealed class PlayerEventIAPData
{
    [JsonProperty("event_id")] public string eventName { get; set; } = "";
    [JsonProperty("event_data")] public EventIAPData eventData { get; set; } = new();

    /// <summary>By pack id.</summary>
    [JsonProperty("dict_pack_status")] public Dictionary<string, PlayerEventIAPPackData> dictPackStatus { get; set; } = [];
}

[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class EventIAPData
{
    public string eventName { get; set; } = "";
    [JsonProperty("event_title_localized")] public string eventNameLocalizedKey { get; set; } = "";
    public long tsStart { get; set; }

    /// <summary>Unix seconds.</summary>
    public long tsEnd { get; set; }

    public EventIAPType eventType { get; set; }

    /// <summary>The name that the offer's pictures begin with.</summary>
    public string eventTheme { get; set; } = "";

    [JsonProperty("rewards")] public List<EventIAPPackData> lsPack { get; set; } = [];
}

public sealed class EventIAPPackData
{
    /// <summary>A whole number as text, where one pack opens the next.</summary>
    [JsonProperty("pack_id")] public string packId { get; set; } = "";

    /// <summary>"free", or the store product.</summary>
    public string price { get; set; } = "";

    [JsonProperty("lsRewards")] public List<EventIAPRewardData> lsReward { get; set; } = [];
}

public sealed class EventIAPRewardData
{
    [JsonProperty("currency")] public string rewardId { get; set; } = "";
    [JsonProperty("quantity")] public int rewardQuantity { get; set; }
}

[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class PlayerEventIAPPackData
{
    public string packId { get; set; } = "";
    public bool isUnlocked { get; set; }
    public bool isClaimed { get; set; }
}
