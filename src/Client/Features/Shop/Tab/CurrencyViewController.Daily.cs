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

    private WatchAdsItem Videos => _goWatchAdsButton.Get<WatchAdsItem>()!;

    private void LoadUIOfferSkin()
    {
        var catalogue = GlobalData.Get<List<ItemSkin>>() ?? [];
        foreach (var cell in _dailyDealItem)
            cell.Object.SetActive(false);
        if (GlobalData.Get<DailyData>() is not { } daily)
            return;
        _shownOffer = [.. daily.lsSkinOffer];

        // the video for gems takes the place of the first offer, also while it is locked: no offer may vanish in the middle of its day
        var features = Game.Current.Find<HomeFeatureManager>();
        _goWatchAdsButton.SetActive(features is not null);
        if (features is not null)
            Videos.OpensAt = features.IsFeatureUnlocked(Feature.FreeGemAds, false) ? 0 : features.GetUnlockLevel(Feature.FreeGemAds);
        for (var i = features is null ? 0 : 1; i < Math.Min(daily.lsSkinOffer.Count, _dailyDealItem.Count); i++)
            _dailyDealItem[i].SetData(catalogue.Find(skin => skin.item_id == daily.lsSkinOffer[i]));
    }

    // the level for them may come while the player looks at the shop
    private void OpenVideosIfDue()
    {
        if (Videos.OpensAt > 0 && Game.Current.Find<HomeFeatureManager>()?.IsFeatureUnlocked(Feature.FreeGemAds, false) == true)
            Videos.OpensAt = 0;
    }

    // the next day has other skins, and sells those of the last one no more
    private async Task FollowTheDay(Routine routine)
    {
        while (true)
        {
            if (GlobalData.Get<DailyData>() is { } daily && (daily.skinOfferDay ?? Utilities.GetServerDateTime().Date) < Utilities.GetServerEstimatedDateTime().Date)
            {
                await routine.For(Playfab.PlayerService.GetSkinOffer());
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
            if (!bought)
                return;
            if (this.Exists())
                callback();

            // as in the wardrobe
            var wardrobe = GameInstaller.Instance.GetManager<InventoryManager>();
            wardrobe.EquipSkin(itemSkin);
            wardrobe.EquipSetSkin();
            wardrobe.ReloadEquippedSkin();
            wardrobe.TellWorn([itemSkin]);
        }
    }
}
