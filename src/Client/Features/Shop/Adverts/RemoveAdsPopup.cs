/*
 * Offers the removal of adverts at a reduced price beside the regular one, and closes itself when
 * the home screen goes away. Buy waits for the store, tells the result either way, and after a
 * success asks for the inventory again.
 */
namespace Duskhollow;

/// <summary>Ends all adverts for less than usual.</summary>
public sealed class RemoveAdsPopup : BasePopup
{

    [FromTemplate] private Text _txtOldPrice = null!;
    [FromTemplate] private Text _txtOfferPrice = null!;
    [FromTemplate] private Text _txtGemPrice = null!;
    [FromTemplate] private Button _btnBuy = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroyed);
        Utilities.SetPriceLocalize(Constant.remove_ads, _txtOldPrice);
        Utilities.SetPriceLocalize(Constant.remove_ads_offer, _txtOfferPrice);
        Utilities.SetPriceLocalize(Constant.pack_currency_2usd, _txtGemPrice);
        _btnBuy.Clicked += Buy;
    }

    protected override void OnDestroyed() => this.RemoveListener<OnHomeDestroySignal>(OnHomeDestroyed);

    private void OnHomeDestroyed(OnHomeDestroySignal signal) => Hide();

    private async void Buy()
    {
        Utilities.FxButtonPress(_gameInstaller.GetManager<SoundManager>(), _btnBuy);
        // Without a store service the purchase counts as failed, so the player still gets a notice
        // instead of a dead button.
        var isBought = IAPManager.Instance.Service is { } store && await store.RequestPaymentThenClaimResult(Constant.remove_ads_offer, null);
        _gameInstaller.GetManager<PopupManager>().ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize(isBought ? "BUY_SUCCESS" : "BUY_FAILED"), 2);
        if (!isBought)
            return;

        // the bag says that there are no adverts any more
        _ = _gameInstaller.GetManager<PlayfabManager>().PlayerService.GetInventoryData();
        // The popup may have been destroyed while the payment was under way, for instance after
        // the home screen's signal, and then there is nothing left to hide.
        if (this.Exists())
            Hide();
    }
}
