using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>What a player owns: things and balances.</summary>
public sealed class GetUserInventoryResult
{
    public List<ItemInstance> Inventory { get; set; } = [];

    /// <summary>Balances by currency code.</summary>
    public Dictionary<string, int> VirtualCurrency { get; set; } = [];

    public int total_purchase { get; set; }
    public int total_purchase_count { get; set; }

    /// <inheritdoc cref="PossessionNews.at"/>
    public long at { get; set; }
}

/// <summary>What a call has changed of the player's money and things. It comes with the answer.</summary>
public sealed class PossessionNews
{
    /// <summary>Grows with each time that the service tells of possessions: what is older than something known is out of date.</summary>
    public long at { get; set; }

    public List<ChangedThing> changed { get; set; } = [];
}

/// <summary>A thing or a balance as it is now.</summary>
public sealed class ChangedThing : ItemInstance
{
    /// <summary>How much of it has only come with this call, whatever was paid with it.</summary>
    public int came { get; set; }

    /// <summary>The same with another number of it.</summary>
    public ItemInstance With(int quantity)
    {
        var copy = (ChangedThing)MemberwiseClone();
        copy.RemainingUses = quantity;
        return copy;
    }
}

/// <summary>One owned thing, or a pile of equal ones.</summary>
public class ItemInstance
{
    public string Annotation { get; set; } = "";
    public List<string>? BundleContents { get; set; }
    public string BundleParent { get; set; } = "";
    public string CatalogVersion { get; set; } = "";
    public Dictionary<string, object?>? CustomData { get; set; }
    public string DisplayName { get; set; } = "";
    public DateTime? Expiration { get; set; }
    public string ItemClass { get; set; } = "";
    public string ItemId { get; set; } = "";
    public string ItemInstanceId { get; set; } = "";
    public DateTime? PurchaseDate { get; set; }
    public int? RemainingUses { get; set; }
    public string UnitCurrency { get; set; } = "";
    public uint UnitPrice { get; set; }
    public int? UsesIncrementedBy { get; set; }
    public bool IsStackable { get; set; }
}

/// <summary>One line of a purchase with gems, gold or another currency of the game.</summary>
public sealed record ItemPurchaseRequest(string ItemId, int ItemQuantity, int Price, string VirtualCurrency);

/// <summary>What a purchase, a claim or an opened box has brought.</summary>
public class GrantedItemsResult
{
    [JsonProperty("ListGrantedItem")] public List<GrandedItem> lsGrantedItem { get; set; } = [];
    [JsonProperty("ListGrantedCurrency")] public List<GrantedCurrency> lsGrantedCurrency { get; set; } = [];
}

public sealed class GrandedItem
{
    public string itemId { get; set; } = "";
    public int quantity { get; set; }

    /// <summary>What was inside, when the thing is a box.</summary>
    [JsonProperty("ListContainedItem")] public List<GrandedItem> lsContainedItem { get; set; } = [];
}

public sealed class GrantedCurrency
{
    public string currencyId { get; set; } = "";
    public int quantity { get; set; }
}
