namespace Duskhollow;

/// <summary>The six outfits as the service keeps them: for each gender three sets of skin ids, each id with the value 1.</summary>
public sealed class EquipRes
{
    public List<Dictionary<string, int>> lsMaleSet { get; set; } = [];
    public List<Dictionary<string, int>> lsFemaleSet { get; set; } = [];
    public int maleSetIndex { get; set; }
    public int femaleSetIndex { get; set; }
    public int sex { get; set; }
}

/// <summary>The answer to saved outfits.</summary>
public sealed class EquipSkinResponse
{
    public object? data { get; set; }
}

/// <summary>The answer to a frame, badge, effect, tag, charm or gift.</summary>
public sealed class EquipResponse
{
    public object? data { get; set; }
}
