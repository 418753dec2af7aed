/*
 * Shows one skin with its number of copies and the fragments that all of them bring together.
 * SetData draws everything from the skin and the fragment setting, and the cell handles no taps.
 * The rules for fragment kind and unit price are static and depend only on their arguments, so
 * they can be used without a cell.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Spare copies of a skin, and the fragments that they bring.</summary>
public sealed class CellViewSellItemSkin : Component
{
    [FromTemplate] private Image iconImg = null!;
    [FromTemplate] private Image bgImg = null!;
    [FromTemplate] private Text quantityTxt = null!;
    [FromTemplate] private Image priceIconImg = null!;
    [FromTemplate] private Text priceTxt = null!;

    private SkinPicture? picture;

    public ItemSkin? itemSkin { get; private set; }

    /// <param name="skin">Null leaves the place empty.</param>
    public void SetData(ItemSkin? skin, SkinDetachFragmentSetting skinDetachFragmentSetting, AssetsManager assetsManager)
    {
        itemSkin = skin;
        // Only the first child is switched, so the cell's own object stays active; the template
        // needs at least one child.
        Object.Children[0].SetActive(skin is not null);
        if (skin is null)
            return;
        quantityTxt.Value = skin.quantity.ToString(CultureInfo.CurrentCulture);
        bgImg.Sprite = assetsManager.GetIcon(skin.rarity.ToString());
        (picture ??= new SkinPicture(iconImg)).Show(skin.item_id);
        // The icon follows the capped rarity: everything above Epic shows fragepic.
        priceIconImg.Sprite = assetsManager.GetIcon("frag" + FragmentOf(skin.rarity).ToString().ToLowerInvariant());
        // The price is looked up by the skin's own rarity, not the capped one, and is 0 without an
        // entry. At 20 a copy, three copies read 20x3=60.
        var unit = UnitPrice(skin.rarity, skinDetachFragmentSetting);
        priceTxt.Value = string.Create(CultureInfo.CurrentCulture, $"{unit}x{skin.quantity}={unit * skin.quantity}");
    }

    /// <summary>The best things bring epic fragments, too.</summary>
    public static Rarity FragmentOf(Rarity rarity) => rarity > Rarity.Epic ? Rarity.Epic : rarity;

    /// <summary>How many fragments one copy brings.</summary>
    public static int UnitPrice(Rarity rarity, SkinDetachFragmentSetting setting) => setting.data?.GetValueOrDefault(rarity.ToString()) ?? 0;

    protected override void OnDestroyed() => picture?.Dispose();
}
