namespace Duskhollow;

/// <summary>Something that players throw at one another, or a gift.</summary>
public sealed class ItemThrow
{
    public string item_id { get; set; } = "";
    public string tem_name { get; set; } = "";
    public int quantity { get; set; }
    public int price { get; set; }
    public string currency { get; set; } = "";
    public bool isGift { get; set; }
    public string type { get; set; } = "";
    public string itemInstanceID { get; set; } = "";

    /// <summary>How many come with one purchase.</summary>
    public int purchaseQuantity { get; set; } = 10;

    public int purchaseCost => price * purchaseQuantity;
}
