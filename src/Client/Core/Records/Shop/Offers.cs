using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>When a player is made an offer of their own.</summary>
public sealed class SpeicalOfferSetting
{
    public SingleOfferSetting? singleOfferSetting { get; set; }
    public UnlockableOfferSetting? unlockableOfferSetting { get; set; }
}

public sealed class SingleOfferSetting
{
    public int durationTime { get; set; }
    public int firstTimeOffer { get; set; }
    public int timeBetweenOffer { get; set; }
    public Dictionary<string, PlayerTypeDefine>? daySetting { get; set; }
}

/// <summary>A value for each of the three kinds of spenders.</summary>
public sealed class PlayerTypeDefine
{
    public float Whale { get; set; }
    public float Dolphin { get; set; }
    public float Minnow { get; set; }
}

public sealed class UnlockableOfferSetting
{
    public int durationTime { get; set; }
    public int timeBetweenOffer { get; set; }
    public Dictionary<string, UnlockableOffer>? dictUnlockableOffer { get; set; }
}

public sealed class UnlockableOffer
{
    public string? offerId { get; set; }
    public int activeDayRequire { get; set; }
    public List<string>? lsPack { get; set; }
}

/// <summary>Some days on which gems cost less.</summary>
public sealed class DiscountEventData
{
    [JsonProperty("event_id")] public string eventId { get; set; } = "";

    [JsonProperty("end_date")] public DateTime endDate { get; set; } = DateTime.UtcNow;

    [JsonProperty("start_date")] public DateTime startDate { get; set; } = DateTime.UtcNow;

    [JsonProperty("dict_discount_product")] public Dictionary<string, DiscountEventItem> products { get; set; } = [];
}

public sealed class DiscountEventItem
{
    /// <summary>The product that is sold in place of the usual one.</summary>
    [JsonProperty("discount_iap_product_id")] public string? discountProductId { get; set; }

    [JsonProperty("discount_percent")] public float discountPercent { get; set; }
}
