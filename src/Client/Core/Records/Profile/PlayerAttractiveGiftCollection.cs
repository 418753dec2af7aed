using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Duskhollow;

/// <summary>The attractive gifts that a player or a couple has received.</summary>
public sealed class PlayerAttractiveGiftCollection
{
    [JsonProperty("user_id")] public string playerId { get; set; } = "";
    [JsonProperty("ls_gift")] public List<PlayerAttractiveGiftData> lsGift { get; set; } = [];

    /// <summary>Newest first.</summary>
    [JsonProperty("latest_gift_receive")] public List<LatestAttractiveGifterData> lsLatestGifter { get; set; } = [];
}

/// <summary>One kind of gift in a collection.</summary>
public sealed class PlayerAttractiveGiftData
{
    private AttractiveGifterData? _topGifterData;

    [JsonProperty("gift_id")] public string giftId { get; set; } = "";
    [JsonProperty("quantity")] public int quantity { get; set; }
    [JsonProperty("gifter_history")] public List<AttractiveGifterData> lsGifterHistory { get; set; } = [];

    /// <summary>Who has sent most of it. The first answer stays, also when somebody else passes them meanwhile.</summary>
    public AttractiveGifterData? GetTopGifterData() => _topGifterData ??= lsGifterHistory?.MaxBy(static gifter => gifter.nbGiftSent);
}

/// <summary>Who has sent a kind of gift, and how often.</summary>
public sealed class AttractiveGifterData
{
    [JsonProperty("user_id")] public string playerId { get; set; } = "";
    [JsonProperty("nb_gift_sent")] public int nbGiftSent { get; set; }
    [JsonProperty("display_name")] public string displayName { get; set; } = "";
    [JsonProperty("current_avatar")] public string avatar { get; set; } = "";
}

/// <summary>One of the latest gifts.</summary>
public sealed class LatestAttractiveGifterData
{
    [JsonProperty("user_id")] public string playerId { get; set; } = "";
    [JsonProperty("dt_sent")] public DateTime dtSent { get; set; }
    [JsonProperty("gift_id")] public string giftId { get; set; } = "";

    /// <summary>"anonymous" for somebody who doesn't want to be known.</summary>
    [JsonProperty("display_name")] public string displayName { get; set; } = "";

    [JsonProperty("current_avatar")] public string avatar { get; set; } = "";
    [JsonProperty("quantity")] public int quantity { get; set; }
}

/// <summary>A gift as a notice tells of it.</summary>
public sealed class AttractiveGiftInNotificationData
{
    [JsonProperty("gift_id")] public string giftId { get; set; } = "";
    [JsonProperty("quantity")] public int quantity { get; set; }

    /// <summary>Gems that the receiver gets by luck; 0 for none.</summary>
    [JsonProperty("random_gem_cashback")] public int randomCashback { get; set; }

    [JsonProperty("total_multiplier")] public float totalMultiplier { get; set; }
}

/// <summary>To whom gifts can go.</summary>
public static class SendAttractiveGiftTargetType
{
    public const string Player = "player";
    public const string Couple = "couple";
}

/// <summary>What the sender of a gift gets back by luck.</summary>
[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class SendAttractiveGiftResponse
{
    /// <summary>Gems; 0 for none.</summary>
    [JsonProperty("random_gem_cashback")] public int randomCashback { get; set; }

    public float totalMultiplier { get; set; }
}
