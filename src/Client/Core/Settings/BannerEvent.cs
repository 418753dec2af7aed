namespace Duskhollow;

/// <summary>What a banner of the home screen leads to.</summary>
public enum BannerTypeEvent
{
    Unknown = 0,
    Vip = 1,
    Iap = 2,
    Link = 3,
    Zodiac = 4,
    Game = 5,
    Facebook = 6,
    Event = 7,
    News = 8,
    BannerEvent = 9,
}

/// <summary>A banner of the home screen.</summary>
public sealed class BannerEvent
{
    public string? Name { get; set; }
    public BannerTypeEvent TypeEvent { get; set; }
    public string? UrlBackground { get; set; }

    /// <summary>A shop, a link or a star sign, as the type wants it.</summary>
    public string? Content { get; set; }
    public Dictionary<string, string>? Data { get; set; }
}

/// <summary>The event of the season. Times are Unix milliseconds.</summary>
public sealed class EventData
{
    public string? name { get; set; }
    public long startTime { get; set; }
    public long endTime { get; set; }
    public bool shouldEnablePromotion { get; set; }
    public float promotionDiscount { get; set; }
}
