namespace Duskhollow;

/// <summary>Which skins the wardrobe lists, and in which order. It is kept on this machine.</summary>
public sealed class InventoryFilterSetting
{
    private bool _includeClan = true;
    private bool _includeBattlePass = true;
    private bool _includeEvent = true;
    private bool _includeZodiac = true;
    private bool _includeOwnedSkin = true;
    private bool _includeNotOwnedSkin = true;
    private bool _sortByPriceDescending = true;
    private bool _isDirty = true;

    public bool IncludeClan { get => _includeClan; set => Set(out _includeClan, value); }
    public bool IncludeBattlePass { get => _includeBattlePass; set => Set(out _includeBattlePass, value); }
    public bool IncludeEvent { get => _includeEvent; set => Set(out _includeEvent, value); }
    public bool IncludeZodiac { get => _includeZodiac; set => Set(out _includeZodiac, value); }

    /// <summary>What is always on sale shows only while everything else does.</summary>
    public bool IncludeNormalSkin => IncludeClan && IncludeEvent && IncludeZodiac && IncludeBattlePass;

    public bool IncludeOwnedSkin { get => _includeOwnedSkin; set => Set(out _includeOwnedSkin, value); }
    public bool IncludeNotOwnedSkin { get => _includeNotOwnedSkin; set => Set(out _includeNotOwnedSkin, value); }
    public bool SortByPriceDescending { get => _sortByPriceDescending; set => Set(out _sortByPriceDescending, value); }

    public bool IsDirty() => _isDirty;

    /// <summary>Shows everything.</summary>
    public void Reset() =>
        IncludeClan = IncludeBattlePass = IncludeEvent = IncludeZodiac = IncludeOwnedSkin = IncludeNotOwnedSkin = SortByPriceDescending = true;

    /// <summary>How many wishes are on; 0 when all are, as at first.</summary>
    public int GetFilterCount()
    {
        bool[] wishes = [IncludeClan, IncludeBattlePass, IncludeEvent, IncludeZodiac, IncludeOwnedSkin, IncludeNotOwnedSkin, SortByPriceDescending];
        return wishes.Count(static wish => wish) % wishes.Length;
    }

    private void Set(out bool field, bool value)
    {
        field = value;
        _isDirty = true;
    }
}
