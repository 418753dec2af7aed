namespace Duskhollow;

public sealed class GetCatalogItemsResult
{
    public List<CatalogItem> Catalog { get; set; } = [];
}

/// <summary>Something that can be owned or bought, as the service's catalogue describes it.</summary>
public class CatalogItem
{
    public CatalogItemBundleInfo? Bundle { get; set; }
    public bool CanBecomeCharacter { get; set; }
    public string CatalogVersion { get; set; } = "";
    public CatalogItemConsumableInfo? Consumable { get; set; }
    public CatalogItemContainerInfo? Container { get; set; }

    /// <summary>JSON as text; its keys depend on the item's class.</summary>
    public string CustomData { get; set; } = "";

    public string Description { get; set; } = "";
    public string DisplayName { get; set; } = "";
    public int InitialLimitedEditionCount { get; set; }
    public bool IsLimitedEdition { get; set; }
    public bool IsStackable { get; set; }
    public bool IsTradable { get; set; }
    public string ItemClass { get; set; } = "";
    public string ItemId { get; set; } = "";
    public string ItemImageUrl { get; set; } = "";
    public Dictionary<string, uint>? RealCurrencyPrices { get; set; }
    public List<string>? Tags { get; set; }
    public Dictionary<string, uint>? VirtualCurrencyPrices { get; set; }
}

/// <summary>What a pack holds.</summary>
public sealed class CatalogItemBundleInfo
{
    public List<string>? BundledItems { get; set; }
    public List<string>? BundledResultTables { get; set; }
    public Dictionary<string, uint>? BundledVirtualCurrencies { get; set; }
}

/// <summary>How often or how long an item can be used.</summary>
public sealed class CatalogItemConsumableInfo
{
    public uint? UsageCount { get; set; }
    public uint? UsagePeriod { get; set; }
    public string UsagePeriodGroup { get; set; } = "";
}

/// <summary>What comes out of a box, and which key it needs.</summary>
public sealed class CatalogItemContainerInfo
{
    public List<string>? ItemContents { get; set; }
    public string KeyItemId { get; set; } = "";
    public List<string>? ResultTableContents { get; set; }
    public Dictionary<string, uint>? VirtualCurrencyContents { get; set; }
}
