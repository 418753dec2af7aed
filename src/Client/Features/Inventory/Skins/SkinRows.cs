/*
 * Three kinds of row that spread a flat list of skins over the cells found beneath them. Each
 * SetData looks up its cells on the first call, keeps them, and gives cell i the skin at
 * startingIndex + i. The caller therefore has to advance startingIndex by the number of cells from
 * row to row.
 */
namespace Duskhollow;

/// <summary>A line of skins in the wardrobe.</summary>
public sealed class TripleCellSkinCollectionRow : Component
{
    private List<CellViewItemSkin> cells = [];

    public void SetData(
        IReadOnlyList<ItemSkin> skins, int startingIndex, string selectedId, IBuyStrategy buyStrategy, CellViewItemSkin.SkinAction buyAction, Action<ItemSkin> equipAction)
    {
        // Inactive cells are searched too, so a hidden one still counts and the positions don't
        // shift.
        if (cells.Count == 0)
            cells = Object.FindAll<CellViewItemSkin>(inactive: true);
        for (var i = 0; i < cells.Count; i++)
        {
            // Past the end of the list the cell gets null and stays empty: with 8 skins, three
            // cells and startingIndex 6, the third is blank.
            cells[i].SetData(skins.ElementAtOrDefault(startingIndex + i), selectedId, buyStrategy);
            // Assigned, not added, so a refilled row calls back only once per tap.
            cells[i].EquippedItemSkin = equipAction;
            cells[i].BuyItemSkinClicked = buyAction;
        }
    }
}

/// <summary>A line of skins that the player tries on.</summary>
public sealed class TripleCellBuySkinTryCollectionRow : Component
{
    private List<CellViewItemBuySkinTry> cells = [];

    public void SetData(IReadOnlyList<ItemSkin> skins, int startingIndex, IBuyStrategy buyStrategy, Action<ItemSkin> delete)
    {
        if (cells.Count == 0)
            cells = Object.FindAll<CellViewItemBuySkinTry>(inactive: true);
        for (var i = 0; i < cells.Count; i++)
            cells[i].SetData(skins.ElementAtOrDefault(startingIndex + i), buyStrategy, delete);
    }
}

/// <summary>A line of spare copies.</summary>
public sealed class TripleCellSellAllSkinCollectionRow : Component
{
    private List<CellViewSellItemSkin> cells = [];

    public void SetData(IReadOnlyList<ItemSkin> skins, int startingIndex, SkinDetachFragmentSetting skinDetachFragmentSetting, AssetsManager assetsManager)
    {
        if (cells.Count == 0)
            cells = Object.FindAll<CellViewSellItemSkin>(inactive: true);
        for (var i = 0; i < cells.Count; i++)
            cells[i].SetData(skins.ElementAtOrDefault(startingIndex + i), skinDetachFragmentSetting, assetsManager);
    }
}
