namespace Duskhollow;

/// <summary>One row of the shop.</summary>
public sealed class ItemShop
{
    /// <summary>Id in the catalogue and in the store.</summary>
    public string? uid { get; set; }
    public string? des { get; set; }

    /// <summary>The tab, one of <see cref="TypeShop"/>.</summary>
    public string? shop { get; set; }
    public double price { get; set; }

    /// <summary>What it costs in gems, for those that can be had either way.</summary>
    public int priceGem { get; set; }
    public int vipPoint { get; set; }
    public int gem { get; set; }
    public int gold { get; set; }
    public int fragCommon { get; set; }
    public int fragRare { get; set; }
    public int fragEpic { get; set; }
    public int dailyGemAmount { get; set; }
    public int dailyGemDuration { get; set; }
    public int removeAds { get; set; }
    public int unlockAdvancementQuest { get; set; }
    public int bonus { get; set; }
    public int refreshAfter { get; set; }
    public int limit { get; set; }
    public int duration { get; set; }

    /// <summary>What else is in it, with quantities.</summary>
    public Dictionary<string, int> dictItem { get; set; } = [];
    public List<string>? lsGiftBox { get; set; }
    public string? subDes { get; set; }
    public int onlyAvailableInEvent { get; set; }

    /// <summary>Another row with the same values; what is in the pack is shared.</summary>
    public ItemShop Clone() => (ItemShop)MemberwiseClone();
}

/// <summary>The tabs of the shop.</summary>
public static class TypeShop
{
    public const string LimitedOffer = "LimitedOffer";
    public const string MonthlyCard = "MonthlyCard";
    public const string Mics = "Mics";
    public const string Gems = "Gems";
    public const string DailyOffer = "DailyOffer";
    public const string WeeklyOffer = "WeeklyOffer";
    public const string MonthlyOffer = "MonthlyOffer";
    public const string Box = "Box";
    public const string Zodiac = "Zodiac";
    public const string Event = "Event";
}
