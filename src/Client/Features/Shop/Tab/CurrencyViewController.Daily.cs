using System.Globalization;

namespace Duskhollow;

// the skins that are sold for gold today
public sealed partial class CurrencyViewController
{
    /// <summary>The striped cloth hangs over the top of the page.</summary>
    private const float AwningHeight = 116;

    /// <summary>The service's midnight may come a little after the game's.</summary>
    private const int SecondsAfterMidnight = 2;

    [FromTemplate] private SceneObject _goWatchAdsButton = null!;
    [FromTemplate] private List<DailyDealItem> _dailyDealItem = [];
    [FromTemplate] private Text _timeLeftTxt = null!;

    private readonly IBuyStrategy _buyStrategy = new BuySkinWithGold();
    private List<string> _shownOffer = [];

    private void LoadUIOfferSkin()
    {
        var catalogue = GlobalData.Get<List<ItemSkin>>() ?? [];
        foreach (var cell in _dailyDealItem)
            cell.Object.SetActive(false);
        if (GlobalData.Get<DailyData>() is not { } daily)
            return;
        _shownOffer = [.. daily.lsSkinOffer];

        // the video for gems takes the place of the first offer
        var hasVideos = Game.Current.Find<HomeFeatureManager>()?.IsFeatureUnlocked(Feature.FreeGemAds, false) == true;
        _goWatchAdsButton.SetActive(hasVideos);
        for (var i = hasVideos ? 1 : 0; i < Math.Min(daily.lsSkinOffer.Count, _dailyDealItem.Count); i++)
            _dailyDealItem[i].SetData(catalogue.Find(skin => skin.item_id == daily.lsSkinOffer[i]));
    }

    // the level for them may come while the player looks at the shop
    private void OpenVideosIfDue()
    {
        if (!_goWatchAdsButton.ActiveSelf)
            LoadUIOfferSkin();
    }

    // the next day has other skins, and sells those of the last one no more
    private async Task FollowTheDay(Routine routine)
    {
        while (true)
        {
            if (Utilities.GetServerDateTime().Date < Utilities.GetServerEstimatedDateTime().Date)
            {
                await routine.For(ApiCaller.Unasked(Playfab.PlayerService.ReadDay));
                LoadUIOfferSkin();
            }

            await routine.Seconds(60 - Utilities.GetServerEstimatedDateTime().Second + SecondsAfterMidnight);
        }
    }

    private async Task CountDown(Routine routine)
    {
        while (true)
        {
            LoadTimeLeft();
            await routine.Seconds(1);
        }
    }

    private void LoadTimeLeft()
    {
        var now = Utilities.GetServerEstimatedDateTime();
        var left = now.Date.AddDays(1) - now;
        _timeLeftTxt.Value = Utilities.NewIn("time_sale", (long)left.TotalSeconds);
    }

    private void BuyItemSkin(ItemSkin itemSkin, Action callback)
    {
        var dialog = Assets.LoadSceneObject(Constant.PATH_BUY_SKIN_POPUP, UtilityUI.canvasOverlayTf!);
        dialog.Get<BuySkinPopup>()!.SetData(itemSkin, Buy, _buyStrategy);
        Sounds.PlaySound("popup_show");

        async void Buy()
        {
            var bought = await _buyStrategy.BuySkin([itemSkin]);
            Sounds.PlaySound(bought ? "buy_item_success" : "not_ready");
            if (bought && this.Exists())
                callback();
        }
    }
}
