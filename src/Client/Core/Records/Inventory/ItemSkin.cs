namespace Duskhollow;

/// <summary>How rare a skin is; the names are also those of its frame.</summary>
public enum Rarity
{
    Common = 0,
    Rare = 1,
    Epic = 2,
    Legendary = 3,
    Mythical = 4,
}

/// <summary>Where a skin is sold.</summary>
public enum ShopType
{
    Normal = 0,
    Clan = 1,
    Reward = 2,
}

/// <summary>One skin of the catalogue. All screens share the same records, so a bought skin shows everywhere.</summary>
public sealed class ItemSkin
{
    public string item_id { get; set; } = "";
    public string item_name { get; set; } = "";
    public TypeSkin item_type { get; set; }
    public object? currency { get; set; }
    public GenderSkin gender { get; set; }
    public int price_gold { get; set; }
    public int price_gem { get; set; }
    public int price_old { get; set; }

    /// <summary>Level of the clan that may buy it.</summary>
    public int levelRequire { get; set; }
    public string description { get; set; } = "";
    public bool is_owned { get; set; }
    public bool is_new { get; set; }
    public bool isFavorite { get; set; }
    public Rarity rarity { get; set; }
    public ShopType shopType { get; set; }
    public string specialShop { get; set; } = "";
    public string skinSet { get; set; } = "";
    public int quantity { get; set; }

    /// <summary>The key of what the wardrobe calls a kind of skins.</summary>
    public static string KindOf(TypeSkin type) => $"WARDROBE_{type.ToString().ToUpperInvariant()}";

    /// <summary>What statistics tell of a skin: nothing.</summary>
    public List<TrackingParameter> GetTrackingParameter() => [];

    /// <summary>How far a purchase has come.</summary>
    public List<TrackingParameter> GetTrackingParameterWithStep(string step) => [new("purchase", step), .. GetTrackingParameter()];
}

/// <summary>The special shops to which a skin can belong.</summary>
public static class SpecialShopName
{
    public const string BattlePass = "battlepass";
    public const string Zodiac = "zodiac";
}
