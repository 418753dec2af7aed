/*
 * Carries out the purchase when the cell is tapped. BuyPack sends free packs to TakeFree, money
 * packs to a buy popup and the rest to BuyForGems. The free and the money path both end in
 * OnBuySuccess, which notes the time of purchase and redraws the cell, while the gem path books
 * its goods itself. SetData has to run first, as it sets the pack and the callback used here.
 */
namespace Duskhollow;

public sealed partial class PackCell
{
    /// <summary>Buys what the cell shows, each kind in its own way.</summary>
    public void BuyPack()
    {
        if (IsFree)
        {
            TakeFree();
            return;
        }

        Utilities.FxButtonPress(Sounds, Box, false);
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        if (IsForMoney)
            BuyIAPPackPopup.Open(_item, OnBuySuccess, _goDeal.ActiveSelf, _discountProductId);
        else
            BuyForGems();
    }

    public void OnBuySuccess()
    {
        // Server time is in seconds and the dictionary holds milliseconds, so 1,000 is stored as
        // 1,000,000. It is noted before the check below, so the purchase counts even if the cell
        // is gone by now.
        if (_dailyData is not null)
            _dailyData.dictPurchaseCount[Uid] = _dailyData.estimatedServerTime * 1000;
        if (!this.Exists())
            return;
        _goLoading.SetActive(false);
        // A uid with "_gem" can be bought again, so its button stays on.
        var isAgain = Uid.Contains("_gem");
        _goBlack.SetActive(!isAgain);
        _btnBuy.Interactable = isAgain;
        if (isAgain)
        {
            _buySuccessCB?.Invoke();
            return;
        }

        _goCheck.Object.SetActive(true);
        _goCheck.Scale = new(8, 8);
        _goCheck.ScaleTo(1, 0.5f).Ease(Ease.InOutQuint);
    }

    public void OnBuyFailed()
    {
        _goBlack.SetActive(false);
        _goLoading.SetActive(false);
        _btnBuy.Interactable = true;
        Notices.Show("BUY_GEM_FAILED", 1.5f);
    }

    private async void TakeFree()
    {
        _goNotice.SetActive(false);
        _goBlack.SetActive(true);
        _goLoading.SetActive(true);
        _btnBuy.Interactable = false;
        var store = IAPManager.Instance.Service;
        // Without a store the request counts as failed.
        if (store is not null && await store.RequestFreeReward(Uid))
            OnBuySuccess();
        else if (this.Exists())
            OnBuyFailed();
    }

    private async void BuyForGems()
    {
        var price = (int)_item.price;
        if (!CurrencyManager.Instance.HasEnough(Currency.GEM, price))
        {
            Notices.Show("NOT_ENOUGH_GEM");
            return;
        }

        if (await Waiting.For(Playfab.PlayerService.PurchaseItem(Uid, 1, price, Currency.GEM)) is null)
        {
            Notices.Show("BUY_FAILED", 1.5f);
            return;
        }

        var money = CurrencyManager.Instance;
        // Booked after the service has agreed, so a refused purchase changes no balance.
        money.Consume(Currency.GEM, price, Uid);
        money.Earn(Currency.GOLD, _item.gold);
        money.Earn(Currency.GEM, _item.gem);
        money.Earn(Currency.FRAG_COMMON, _item.fragCommon);
        money.Earn(Currency.FRAG_EPIC, _item.fragEpic);
        money.Earn(Currency.FRAG_RARE, _item.fragRare);
        Notices.Show("BUY_SUCCESS");
        _buySuccessCB?.Invoke();
    }
}
