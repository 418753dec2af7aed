/*
 * Draws one skin of the wardrobe and decides what a tap on it does. SetData wires the buttons once
 * through Init, stores the skin with its price and money, and leaves to ShowPrice and ShowFavorite
 * the parts that can change later without new data. ItemClick works on the stored skin and passes
 * it to one of the two callbacks, or shows a notice when buying is switched off. A cell can be
 * filled again and again, so whatever depends on the skin has to be set anew each time.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A skin in the wardrobe. A tap puts it on, buys it, or tells where it is to be had.</summary>
public sealed class CellViewItemSkin : Component
{
    [FromTemplate] private Button tapBtn = null!;
    [FromTemplate] private Image iconImg = null!;
    [FromTemplate] private Image bgImg = null!;
    [FromTemplate] private Image bottomTextBgImg = null!;
    [FromTemplate] private Text quantityTxt = null!;
    [FromTemplate] private SceneObject idTxt = null!;
    [FromTemplate] private SceneObject pricePanel = null!;
    [FromTemplate] private Text priceTxt = null!;
    [FromTemplate] private Image priceIconImg = null!;
    [FromTemplate] private SceneObject oldPriceTxt = null!;
    [FromTemplate] private SceneObject lockDailyDealObj = null!;
    [FromTemplate] private SceneObject selectedObj = null!;
    [FromTemplate] private SceneObject wornFoot = null!;
    [FromTemplate] private SceneObject clanIconImg = null!;
    [FromTemplate] private Text clanLevelTxt = null!;
    [FromTemplate] private SceneObject specialTagObj = null!;
    [FromTemplate] private Text specialTagTxt = null!;
    [FromTemplate] private SceneObject specialLockObj = null!;
    [FromTemplate] private Button favoriteBtn = null!;
    [FromTemplate] private Image favoriteImg = null!;
    [FromTemplate] private SceneObject discountObj = null!;
    [FromTemplate] private SkiaSharp.SKColor ownerBgColor;
    [FromTemplate] private SkiaSharp.SKColor normalBgColor;

    /// <summary>
    /// Price and money are kept from SetData because ShowPrice runs again after a purchase, when no
    /// buy strategy is at hand.
    /// </summary>
    private string price = "";
    private string money = Currency.GEM;
    private SkinPicture? picture;

    /// <summary>The player wants to buy a skin.</summary>
    /// <param name="done">To be called when it is his.</param>
    public delegate void SkinAction(ItemSkin skin, Action? done);

    /// <summary>The player wants to wear it, or to take it off.</summary>
    public Action<ItemSkin>? EquippedItemSkin { get; set; }

    public SkinAction? BuyItemSkinClicked { get; set; }

    public ItemSkin? itemSkin { get; private set; }

    private ClientSetting Setting => Admin.clientSettingSystemData.setting;

    /// <param name="skin">Null leaves the place empty.</param>
    public void SetData(ItemSkin? skin, string selectedId, IBuyStrategy buyStrategy)
    {
        // Has to come first: it creates the picture that is used further down without a null
        // check.
        Init();
        itemSkin = skin;
        tapBtn.Object.SetActive(skin is not null);
        if (skin is null)
            return;
        quantityTxt.Value = skin.quantity.ToString(CultureInfo.CurrentCulture);
        // One copy shows no number; the count appears from two on.
        quantityTxt.Object.SetActive(skin.quantity > 1);
        bgImg.Sprite = Assets.GetIcon(skin.rarity.ToString());
        bottomTextBgImg.Sprite = Assets.GetIcon(skin.rarity + "_txt_bg");
        (price, money) = (buyStrategy.PriceOf(skin).ToString("N0", CultureInfo.CurrentCulture), buyStrategy.MoneyOf(skin));
        ShowPrice(skin);
        clanIconImg.SetActive(skin.shopType == ShopType.Clan);
        clanLevelTxt.Object.SetActive(skin.shopType == ShopType.Clan);
        clanLevelTxt.Value = "Lv. " + skin.levelRequire.ToString(CultureInfo.CurrentCulture);
        idTxt.SetActive(false);
        selectedObj.SetActive(selectedId == skin.item_id);
        ShowFavorite(skin);

        // Show gives back the sprite it put up. When that is the default one, the cell is hidden
        // although itemSkin stays set; the next SetData with a skin turns it on again.
        var shown = picture!.Show(SkinPicture.IconOf(skin.item_id));
        if (shown != Assets.DefaultSpr)
            return;
        Log.Error(nameof(CellViewItemSkin), "SetData: itemId={itemId} can't find icon");
        tapBtn.Object.SetActive(false);
    }

    /// <summary>The mark lies on one skin of the list.</summary>
    public void ItemSkinSelected(string id)
    {
        // Each cell compares the id for itself, so calling this with the same id on every cell
        // moves the mark from the old skin to the new one.
        if (itemSkin is not null)
            selectedObj.SetActive(itemSkin.item_id == id);
    }

    public void ItemClick()
    {
        if (itemSkin is not { } skin)
            return;
        // Ownership is tested before the sale setting, so an owned skin is never offered for sale
        // again and can be worn even while buying is switched off.
        if (InventoryViewController.isViewSkin || skin.is_owned)
        {
            EquippedItemSkin?.Invoke(skin);
            // the next tap takes it off again
            Game.Current.Pointer.Answer();
            Sounds.PlaySound(AUDIOLIST.btn_close);
        }
        else if (Setting.isAllowBuyItemOnShop)
        {
            // BuySuccess goes along as the callback. It only redraws, so is_owned must already be
            // true when it is called, or the price stays on show.
            BuyItemSkinClicked?.Invoke(skin, BuySuccess);
        }
        else
        {
            Notices.Show("NOTICE_SKIN_NOT_OWNER");
            Sounds.PlaySound(AUDIOLIST.not_ready);
        }
    }

    /// <summary>It is the player's from now on.</summary>
    public void BuySuccess()
    {
        if (itemSkin is not null)
            ShowPrice(itemSkin);
    }

    protected override void OnDestroyed() => picture?.Dispose();

    private void Init()
    {
        // The picture doubles as the sign that the wiring is done. Without this check each SetData
        // would add the handlers once more, and a single tap would run ItemClick several times.
        if (picture is not null)
            return;
        picture = new SkinPicture(iconImg);
        tapBtn.Clicked += ItemClick;
        favoriteBtn.Clicked += FavoriteClicked;
        favoriteBtn.Object.SetActive(false);
        discountObj.SetActive(false);
    }

    private void ShowPrice(ItemSkin skin)
    {
        var sold = Setting.isAllowBuyItemOnShop;
        oldPriceTxt.SetActive(false);
        // Only skins of the normal shop show a price. An unowned clan skin gets the tag and the
        // special lock instead; once it is owned, the lock goes and the tag stays.
        pricePanel.SetActive(sold && !skin.is_owned && skin.shopType == ShopType.Normal);
        priceTxt.Value = price;
        priceIconImg.Sprite = Assets.GetIcon(money.ToLowerInvariant());
        wornFoot.SetActive(skin.is_owned); // what is only tried on keeps its price
        bgImg.Tint = skin.is_owned ? ownerBgColor : normalBgColor;
        // With buying switched off there is neither price nor tag, and this lock alone marks what
        // the player doesn't own.
        lockDailyDealObj.SetActive(!sold && !skin.is_owned);
        var special = sold && skin.shopType != ShopType.Normal;
        specialTagObj.SetActive(special);
        specialLockObj.SetActive(special && !skin.is_owned);
        // WhereFrom tests for the clan first, so a clan skin that also has a specialShop is still
        // labelled with its clan level.
        if (special)
            specialTagTxt.Value = WhereFrom(skin);
    }

    /// <summary>Where a skin comes from that isn't for sale.</summary>
    public static string WhereFrom(ItemSkin skin) => skin switch
    {
        { shopType: ShopType.Clan } => Utilities.GetLocalize("inventory_tag_clan") + string.Format(CultureInfo.CurrentCulture, " (Lv. {0})", skin.levelRequire),
        { specialShop: SpecialShopName.Zodiac } => Utilities.GetLocalize("inventory_tag_zodiac"),
        { specialShop: "spin" } => Utilities.GetLocalize("inventory_tag_spin"),
        { specialShop: SpecialShopName.BattlePass } => Utilities.GetLocalize("inventory_tag_battle_pass"),
        _ => Utilities.GetLocalize("inventory_tag_event"),
    };

    private void FavoriteClicked()
    {
        if (itemSkin is null)
            return;
        // The flag is flipped on the ItemSkin object itself, so everything that holds the same
        // object sees the change.
        itemSkin.isFavorite = !itemSkin.isFavorite;
        ShowFavorite(itemSkin);
    }

    private void ShowFavorite(ItemSkin skin) => favoriteImg.Sprite = Assets.GetIcon(skin.isFavorite ? "favorite" : "notFavorite");
}
