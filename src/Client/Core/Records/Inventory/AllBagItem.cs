namespace Duskhollow;

/// <summary>Every frame, badge, tag and charm that there is.</summary>
public sealed class AllBagItem
{
    public List<BagItemUiData> allFrames { get; set; } = [];
    public List<BagItemUiData> allBadges { get; set; } = [];
    public List<BagItemUiData> lsAllProfileTag { get; set; } = [];
    public List<BagItemUiData> lsAllCharm { get; set; } = [];
}

/// <summary>One item as the lists show it.</summary>
public sealed class BagItemUiData
{
    public string itemId { get; set; } = "";
    public int quantity { get; set; }

    /// <summary>When it ends, in Unix milliseconds; 0 when the list doesn't say.</summary>
    public long remainingTime { get; set; }
    public string type { get; set; } = "";
    public int rare { get; set; }
    public bool isClanInventory { get; set; }

    /// <summary>Whether a template of its own draws it.</summary>
    public bool isHasAnimPrefab { get; set; }
}
