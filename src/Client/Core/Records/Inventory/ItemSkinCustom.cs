namespace Duskhollow;

/// <summary>What the catalogue says about a skin beside its id and part.</summary>
public sealed class ItemSkinCustom
{
    public string itemId { get; set; } = "";
    public string itemName { get; set; } = "";
    public GenderSkin gender { get; set; }
    public TypeSkin itemType { get; set; }
    public int priceGold { get; set; }
    public int priceGem { get; set; }
    public Rarity rarity { get; set; }
    public ShopType shopType { get; set; }
    public string specialShop { get; set; } = "";
    public string skinSet { get; set; } = "";
    public int levelRequire { get; set; }
    public int activeStage { get; set; }
}
