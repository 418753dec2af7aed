using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>A level that received gifts can bring a player to.</summary>
public sealed class PlayerAttractiveLevelSetting
{
    public int level { get; set; }
    [JsonProperty("badge_gift_id")] public string? badgeId { get; set; }
    [JsonProperty("decor_badge_gift_id")] public string? badgeDecorId { get; set; }

    /// <summary>Points up to which the level lasts.</summary>
    [JsonProperty("gift_point")] public int maxGiftPoint { get; set; }
}
