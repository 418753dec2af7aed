namespace Duskhollow;

// Buying: one skin from its cell, or all that are tried on. What isn't for sale leads to where it is to be had.
public sealed partial class InventoryViewController
{
    private const float LongNoticeSeconds = 2;

    private IBuyStrategy _buyStrategy = new BuySkinNormal();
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

        Popups.ShowPopup<BuySkinPopup>(UtilityUI.canvasOverlayTf!).SetData(itemSkin, () => Buy([itemSkin], callback).Forget(), _buyStrategy);
        Sounds.PlaySound(AUDIOLIST.popup_show);
    }

    /// <summary>Offers everything that is tried on and for sale.</summary>
    public void BuySkinsTryOnClicked() =>
        Popups.ShowPopup<BuySkinsTryPopup>(UtilityUI.canvasOverlayTf!).SetData(TriedForSale, _buyStrategy, skins => Buy(skins, null));

    // what was bought is put on
    private async Task<bool> Buy(IReadOnlyList<ItemSkin> skins, Action? callback)
    {
        if (!await _buyStrategy.BuySkin(skins))
            return false;
        if (!this.Exists())
            return true;
        foreach (var skin in skins)
            Wear(skin);
        _lsSkinsTryOn.RemoveAll(skins.Contains);
        OfferTried();
        if (_lsSkinsTryOn.Count == 0)
            EndTrying();
        callback?.Invoke();
        OnBuySuccess?.Invoke();
        tableView.RefreshActiveCellViews();
        return true;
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

    private void ShowGoToPopup(string localize, PopupHomeType view) => Popups.ShowPopupGoTo(Utilities.GetLocalize(localize), () => GoTo.View(view));
}
