/*
 * Feeds a scrolling strip whose entry 0 stands for the prizes and whose entries from 1 on are the
 * designs. SetData builds the entries and picks one; the list then asks back through
 * GetNumberOfCells, GetCellViewSize and GetCellView. A click sets _currentSelectedIndex, reloads
 * the cells so that the highlight moves, and raises one of the two events. Subscribe before
 * calling SetData, since it announces the choice before it returns.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>The designs of a star sign side by side, with its prizes in front.</summary>
public sealed class ZodiacVariantController : Component, IListOwner
{
    /// <summary>More of them scroll.</summary>
    private const int MAX_CELL_VIEW = 3;

    private const float _profileTagButtonWidth = 136;
    private const float _variantButtonWidth = 216;
    private const float Edge = 16;

    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<ZodiacVariantButton> _zodiacVariantPrefab = null!;
    [FromTemplate] private Pattern<ZodiacProfileTagButton> _zodiacProfileTabButtonPrefab = null!;
    [FromTemplate] private Box _rtZodiacVariantView = null!;

    [Manager] private InventoryManager _inventoryManager = null!;
    private string _currentZodiacName = "";
    private List<ZodiacBottomTabDataSource> _lsDataSource = [];
    /// <summary>
    /// Index into _lsDataSource, prizes included, so the first design is 1, not 0.
    /// </summary>
    private int _currentSelectedIndex;

    /// <summary>A design was chosen.</summary>
    public event Action<string>? OnVariantClicked;

    /// <summary>The prizes were chosen.</summary>
    public event Action<string>? OnProfileTagClicked;

    private enum CellType
    {
        ProfileTag,
        Variant,
    }

    /// <summary>Shows the designs of a sign and announces the chosen one. There is at least one.</summary>
    public void SetData(string zodiacName, IReadOnlyList<string> lsZodiacVariantName)
    {
        // a sign that is shown again keeps its choice
        if (zodiacName != _currentZodiacName)
            _currentSelectedIndex = 1;
        _currentZodiacName = zodiacName;
        // The prizes are named after the first design, so an empty list throws here.
        _lsDataSource =
        [
            new(_profileTagButtonWidth, lsZodiacVariantName[0] + "_tag", CellType.ProfileTag),
            .. lsZodiacVariantName.Select(static name => new ZodiacBottomTabDataSource(_variantButtonWidth, name, CellType.Variant)),
        ];
        // The same sign may come back with fewer designs: a kept index of 3 with 2 designs, thus 3
        // entries, becomes 2, the last one.
        var chosen = _lsDataSource[Math.Clamp(_currentSelectedIndex, 0, _lsDataSource.Count - 1)].zodiacVariantName;
        // A lone design leaves nothing to choose, so the strip is hidden, but the design is still
        // announced below.
        Object.SetActive(lsZodiacVariantName.Count > 1);
        // Two designs give 136 + 216 * 2 + 16 = 584; five are cut to three and give 136 + 216 * 3
        // + 16 = 800, and the rest scrolls.
        if (lsZodiacVariantName.Count > 1)
            _rtZodiacVariantView.Size = new SKSize(_profileTagButtonWidth + _variantButtonWidth * Math.Min(MAX_CELL_VIEW, lsZodiacVariantName.Count) + Edge, _rtZodiacVariantView.Height);
        OnVariantButtonClicked(chosen);
    }

    public int GetNumberOfCells(List list) => _lsDataSource.Count;

    public float GetCellViewSize(List list, int dataIndex) => _lsDataSource[dataIndex].cellWidth;

    public Component GetCellView(List list, int dataIndex, int cellIndex)
    {
        var (entry, isSelected) = (_lsDataSource[dataIndex], dataIndex == _currentSelectedIndex);
        if (entry.cellType == CellType.ProfileTag)
        {
            var prizes = list.GetCellView(_zodiacProfileTabButtonPrefab);
            prizes.SetData(entry.zodiacVariantName, false, isSelected, OnProfileTagButtonClicked);
            return prizes;
        }

        var variant = list.GetCellView(_zodiacVariantPrefab);
        var boxes = ZodiacCollection.Boxes;
        // A design counts as owned only if the skins of both flags are owned; one of them is not
        // enough.
        var isOwned = _inventoryManager.IsZodiacSkinOwned(entry.zodiacVariantName, false, boxes) && _inventoryManager.IsZodiacSkinOwned(entry.zodiacVariantName, true, boxes);
        variant.SetData(entry.zodiacVariantName, isOwned, isSelected, OnVariantButtonClicked);
        return variant;
    }

    protected override void OnCreate() => _scroller.Owner = this;

    private void OnVariantButtonClicked(string zodiacVariantName)
    {
        // The first entry with the name wins, so names have to differ within a sign for the right
        // cell to light up.
        _currentSelectedIndex = _lsDataSource.FindIndex(entry => entry.zodiacVariantName == zodiacVariantName);
        _scroller.ReloadInPlace();
        OnVariantClicked?.Invoke(zodiacVariantName);
    }

    private void OnProfileTagButtonClicked(string zodiacVariantName)
    {
        _currentSelectedIndex = 0;
        _scroller.ReloadInPlace();
        OnProfileTagClicked?.Invoke(zodiacVariantName);
    }

    private sealed record ZodiacBottomTabDataSource(float cellWidth, string zodiacVariantName, CellType cellType);
}
