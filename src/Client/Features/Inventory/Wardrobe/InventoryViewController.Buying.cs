namespace Duskhollow;

// Buying: one skin from its cell, or all that are tried on. What isn't for sale leads to where it is to be had.
public sealed partial class InventoryViewController
{
    private const float LongNoticeSeconds = 2;

    private IBuyStrategy _buyStrategy = new BuySkinNormal();
    private Action? _itemCellCb;
    private bool _isShowNotice;

    /// <summary>Something was bought; the screens of events show their money anew.</summary>
    public event Action? OnBuySuccess;

    /// <summary>Makes it the skin shop of an event; an empty word is the wardrobe.</summary>
    public void SetShopType(string shopType)
    {
        _shopType = shopType;
        GameInstaller.Instance.GetManager<InventoryManager>().SetShopType(shopType);
        _buyStrategy = shopType switch
        {
            "LunarNewYear" => new BuySkinTet2021(),
            "halloween" => new BuySkinHalloween(),
            "noel" => new BuySkinNoel(),
            "summer" => new BuySkinSummer(),
            _ => new BuySkinNormal(),
        };
    }

    /// <summary>Buys a skin, after asking.</summary>
    /// <param name="callback">Lets the cell show that it is owned now.</param>
    public void BuyItemSkin(ItemSkin itemSkin, Action? callback)
    {
        if (itemSkin.shopType != ShopType.Normal)
        {
            ShowWayTo(itemSkin);
            return;
        }

        _itemCellCb = callback;
        var popup = _popupManager.ShowPopup<BuySkinPopup>(UtilityUI.canvasOverlayTf!);
        popup.SetData(itemSkin, () => _buyStrategy.BuySkin([itemSkin], BuySkinSuccessCb, BuySkinFailedCb, IBuyStrategy.RequireManagerData.Find()), _buyStrategy);
        _soundManager.PlaySound(AUDIOLIST.popup_show);
    }

    /// <summary>Offers everything that is tried on.</summary>
    public void BuySkinsTryOnClicked()
    {
        var popup = _popupManager.ShowPopup<BuySkinsTryPopup>(UtilityUI.canvasOverlayTf!);
        popup.SetData(_lsSkinsTryOn, _buyStrategy, BuySkinSuccessCb, BuySkinFailedCb);
    }

    private void BuySkinSuccessCb(IReadOnlyList<ItemSkin> skins)
    {
        foreach (var skin in skins)
            OnEquippedItemSkin(skin, null);
        _itemCellCb?.Invoke();
        _itemCellCb = null;
        OnBuySuccess?.Invoke();
        tableView.RefreshActiveCellViews();
    }

    private void BuySkinFailedCb(IReadOnlyList<ItemSkin> skins)
    {
        foreach (var skin in skins)
            Log.Error("BuySkinFailed", skin.item_id);
        _itemCellCb = null;
    }

    private void ShowWayTo(ItemSkin skin)
    {
        if (skin.specialShop == SpecialShopName.Zodiac)
            ShowGoToPopup("ItemInZodiacInfo", PopupHomeType.Zodiac);
        else if (skin.specialShop == "spin")
            ShowGoToPopup("ItemInSpinInfo", PopupHomeType.DragonSpin);
        else if (skin.shopType == ShopType.Clan)
            ShowGoToPopup("ItemInClanInfo", PopupHomeType.Clan);
        else if (skin.specialShop == SpecialShopName.BattlePass)
            ShowGoToPopup("ItemInBattlePassInfo", PopupHomeType.BattlePass);
        else if (!_isShowNotice)
        {
            _isShowNotice = true;
            Later(CheckShowNotice, LongNoticeSeconds);
            Notices.Show("ONLY_GET_BY_REDPACKET");
        }
    }

    private void CheckShowNotice() => _isShowNotice = false;

    private void ShowGoToPopup(string localize, PopupHomeType view) => _popupManager.ShowPopupGoTo(Utilities.GetLocalize(localize), () => GoTo.View(view));
}
