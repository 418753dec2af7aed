using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>An item, skin or currency and how much of it. Nearly every screen with rewards uses it.</summary>
public sealed class EventProgressRewardData
{
    [JsonProperty("item_id")] public string itemId { get; set; } = "";
    public int quantity { get; set; }
}
