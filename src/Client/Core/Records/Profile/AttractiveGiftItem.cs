using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>A gift that makes its receiver more attractive.</summary>
public sealed class AttractiveGiftItem
{
    [JsonProperty("id")] public string giftId { get; set; } = "";
    public Rarity rarity { get; set; }

    /// <summary>In gems; also the points that it gives.</summary>
    public int price { get; set; }

    /// <summary>The event in which it can be had; empty for always.</summary>
    [JsonProperty("event_id")] public string eventId { get; set; } = "";
}
