/*
 * Shows one outfit as a title and a row of cells. SkinSetView picks the parts whose set number
 * matches and passes them on to its SkinCells, which look up picture, rarity and ownership in the
 * managers they are given.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>An outfit of a season, with the parts that the player still lacks.</summary>
public sealed class SkinSetView : Component
{
    /// <summary>So many outfits there are for her, and then as many for him.</summary>
    private const int SetsForHer = 3;

    [FromTemplate] private Text _txtSet = null!;
    [FromTemplate] private SkinCell[] _lsSkinCell = null!;

    public void SetData(int set, IReadOnlyList<Noel2020.SkinRateData> lsSkin, InventoryManager inventoryManager, AssetsManager assetsManager)
    {
        var isMale = set > SetsForHer;
        // His outfits are numbered from 1 again: set 5 is the second for him, as 5 - 3 = 2.
        var name = Utilities.GetLocalize("set") + (isMale ? set - SetsForHer : set).ToString(CultureInfo.CurrentCulture);
        _txtSet.Value = string.Format(CultureInfo.CurrentCulture, "{0} - {1}", name, Utilities.GetLocalize(isMale ? "male" : "female"));
        var skins = lsSkin.Where(skin => skin.set == set).ToList();
        for (var i = 0; i < _lsSkinCell.Length; i++)
        {
            // Cells without a part are hidden, and parts beyond the last cell are left out.
            _lsSkinCell[i].Object.SetActive(i < skins.Count);
            if (i < skins.Count)
                _lsSkinCell[i].SetData(skins[i], inventoryManager, assetsManager);
        }
    }
}

/// <summary>A part of such an outfit.</summary>
public sealed class SkinCell : Component
{
    [FromTemplate] private Image _imgSkin = null!;
    [FromTemplate] private Image _imgBg = null!;
    [FromTemplate] private SceneObject _imgNotOwned = null!;

    public void SetData(Noel2020.SkinRateData skinData, InventoryManager inventoryManager, AssetsManager assetsManager)
    {
        _imgSkin.Sprite = assetsManager.GetIcon(skinData.skinId);
        // A skin that the inventory's list doesn't know keeps the background it had.
        if (inventoryManager.lsItemSkins.Find(skin => skin.item_id == skinData.skinId) is { } known)
            _imgBg.Sprite = assetsManager.GetIcon(known.rarity.ToString());
        _imgNotOwned.SetActive(!inventoryManager.IsSkinOwned(skinData.skinId));
    }
}
