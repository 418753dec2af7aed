/*
 * Fills one place in the list of skins being tried on, and hands a tap back to whoever owns that
 * list. SetData stores the skin and the callback, then draws the cell from the skin and the buy
 * strategy; ItemClick later reads the two stored values. The cell removes nothing itself, so it
 * goes on showing the skin until SetData is called again.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A skin that the player tries on and may buy. A tap takes it off the list.</summary>
public sealed class CellViewItemBuySkinTry : Component
{
    [FromTemplate] private Button _btnTap = null!;
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private Image bgImg = null!;
    [FromTemplate] private SceneObject lockDailyDealObj = null!;
    [FromTemplate] private SceneObject _goPrice = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Image _imgPriceIcon = null!;
    [FromTemplate] private SceneObject _imgClan = null!;
    [FromTemplate] private Text _txtClanLevel = null!;

    private SkinPicture? picture;
    private Action<ItemSkin>? delete;

    public ItemSkin? itemSkin { get; private set; }

    /// <param name="skin">Null leaves the place empty.</param>
    /// <param name="delete">Takes it off the list: it shall not be bought after all.</param>
    public void SetData(ItemSkin? skin, IBuyStrategy buyStrategy, Action<ItemSkin> delete)
    {
        (itemSkin, this.delete) = (skin, delete);
        // An empty place turns transparent and takes no taps, while its texts and sprites keep the
        // values of the skin before.
        Box.Alpha = skin is null ? 0 : 1;
        Box.Interactable = skin is not null;
        if (skin is null)
            return;
        var sold = Admin.clientSettingSystemData.setting.isAllowBuyItemOnShop;
        (picture ??= new SkinPicture(_imgIcon)).Show(SkinPicture.IconOf(skin.item_id));
        bgImg.Sprite = Assets.GetIcon(skin.rarity.ToString());
        _goPrice.SetActive(sold);
        // A reward skin shows ??? instead of a number. Other prices have no decimals: 1500 reads
        // 1,500 in an English culture.
        _txtPrice.Value = skin.shopType == ShopType.Reward ? "???" : buyStrategy.PriceOf(skin).ToString("N0", CultureInfo.CurrentCulture);
        _imgPriceIcon.Sprite = Assets.GetIcon(buyStrategy.MoneyOf(skin).ToLowerInvariant());
        lockDailyDealObj.SetActive(!sold && !skin.is_owned);
        _imgClan.SetActive(skin.shopType == ShopType.Clan);
        _txtClanLevel.Object.SetActive(skin.shopType == ShopType.Clan);
        _txtClanLevel.Value = "Lv. " + skin.levelRequire.ToString(CultureInfo.CurrentCulture);
    }

    public void ItemClick()
    {
        if (itemSkin is not null)
            delete?.Invoke(itemSkin);
    }

    protected override void OnCreate() => _btnTap.Clicked += ItemClick;

    /// <summary>
    /// The picture is made for the first skin shown, so a cell that was always empty has none.
    /// </summary>
    protected override void OnDestroyed() => picture?.Dispose();
}
