/*
 * Shows one of two localized advert messages and leaves the player two ways on. Watching runs
 * OnWatchAds and closes the popup, buying looks up the remove-ads pack in the shop data and hands
 * it to BuyIAPPackPopup.
 */
namespace Duskhollow;

/// <summary>Says that there are adverts, and sells the way around them.</summary>
public sealed class AdsAnnouncePopup : BasePopup
{
    [FromTemplate] private Text _txtMessage = null!;
    [FromTemplate] private Button _btnWatch = null!;
    [FromTemplate] private Button _btnBuy = null!;

    /// <summary>Runs when the player would rather watch.</summary>
    public Action? OnWatchAds { get; set; }

    public void SetData(bool isFirstTime) => _txtMessage.Value = Utilities.GetLocalize(isFirstTime ? "first_time_ads_announce" : "remind_ads_announce");

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnBuy.Clicked += BuyRemoveAds;
        _btnWatch.Clicked += () =>
        {
            // Read at the click, so the opener may set OnWatchAds after the popup was created; if
            // it's null, the button only closes.
            OnWatchAds?.Invoke();
            Hide();
        };
    }

    private void BuyRemoveAds()
    {
        // Without loaded shop data, or without a pack of this uid, the click does nothing.
        if (GlobalData.Get<ShopIAP>()?.lsShopPack?.Find(static pack => pack.uid == Constant.pack_iap_remove_ads) is { } pack)
            BuyIAPPackPopup.Open(pack, static () =>
            {
                Notices.Show("BUY_SUCCESS");
                TrackingService.LogEvent("zRemoveAdsSuccess");
            });
    }
}
