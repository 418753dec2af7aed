/*
 * Shows three store prices and buys the reduced remove-ads pack through IAPManager. A purchase
 * that fails leaves the popup open for another try; one that succeeds gives a notice, reloads the
 * inventory and closes it. The popup also closes on OnHomeDestroySignal.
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

    private void OnHomeDestroyed(OnHomeDestroySignal signal) => Hide();

    private async void Buy()
    {
        Utilities.FxButtonPress(Sounds, _btnBuy);
        // Only the offer is bought here; the regular pack serves just for its price.
        var isBought = await IAPManager.Instance.Buy(Constant.remove_ads_offer);
        if (!isBought)
            return;
        Notices.Show("BUY_SUCCESS");

        // the bag says that there are no adverts any more
        Playfab.PlayerService.GetInventoryData().Forget();
        // The signal or the player may have closed the popup during the purchase.
        if (this.Exists())
            Hide();
    }
}
