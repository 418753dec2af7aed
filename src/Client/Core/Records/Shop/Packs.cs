namespace Duskhollow;

/// <summary>A pack of money that is sold for real money.</summary>
public sealed class ItemCurrency
{
    public string name { get; set; } = "";

    /// <summary>The store product, and the one of the usual price.</summary>
    public string id { get; set; } = "";
    public string old_id { get; set; } = "";
    public string? currency { get; set; }
    public float price { get; set; }

    /// <summary>How much of the money there is in it.</summary>
    public int value { get; set; }

    /// <summary>Per cent.</summary>
    public int discount { get; set; }
    public float priceOld { get; set; }
    public long timeExpired { get; set; }

    /// <summary>Tickets on top of it.</summary>
    public int redPacket { get; set; }
}

/// <summary>A pack that opens the whole shop for some days.</summary>
public sealed class PackUnlockShop
{
    public string pack_id { get; set; } = "";
    public string old_id_package { get; set; } = "";
    public string pack_name { get; set; } = "";
    public string nbDay { get; set; } = "";
    public float price_old { get; set; }
    public float price { get; set; }

    /// <summary>Per cent.</summary>
    public int discount_text { get; set; }
    public long time_expire { get; set; }
}

/// <summary>A whole outfit that is sold as one.</summary>
public sealed class PackSetSkin
{
    public string id_package { get; set; } = "";
    public string old_id_package { get; set; } = "";
    public string name { get; set; } = "";
    public float priceOld { get; set; }
    public float price { get; set; }
    public bool isOwner { get; set; }
    public int discountPercent { get; set; }
    public SkinCharacter? skinCharacter { get; set; }
    public long timeExpried { get; set; }
}

/// <summary>Gems for watching adverts.</summary>
public sealed class PackViewVideoAdsGetGem
{
    public int gemRewardTodayCount { get; set; }
    public long resetDayRemain { get; set; }
    public int gemRewardPerDayMaximum { get; set; }
    public int gemRewardValue { get; set; } = 2;
}
