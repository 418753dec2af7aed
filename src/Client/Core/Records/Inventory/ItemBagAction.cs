namespace Duskhollow;

/// <summary>What a thing in the bag asks its list for.</summary>
public enum ItemBagAction
{
    CombineFragment = 0,
    UpgradeFragment = 1,
    UseGiftBox = 2,
    SelectEquipable = 3,
    ViewItemInfo = 4,
    UseClanGiftBox = 5,
    UseAttractiveGiftBox = 6,
    UseCoupleRing = 7,
}

/// <summary>The pages of the bag.</summary>
public enum BagTab
{
    Item = 0,
    Frame = 1,
    Badge = 2,
}

/// <summary>What a thing tells its cell when it was tapped.</summary>
public class ItemBagActionCbParam
{
    public ItemBagAction action { get; set; }
}

/// <summary>Something was used up.</summary>
public sealed class UseItemCbParam : ItemBagActionCbParam
{
    public string itemId { get; set; } = "";
    public string itemType { get; set; } = "";
    public int quantityUse { get; set; }
    public int quantityUpgrade { get; set; }
}

/// <summary>What a cell tells its list: something was chosen, or has changed.</summary>
public class ItemBagCallbackParam
{
    public string id { get; set; } = "";
    public bool isOwned { get; set; }
}

/// <summary>None of it is left.</summary>
public sealed class FragmentCallbackParam : ItemBagCallbackParam
{
    public BagItemUiData? item { get; set; }
}
