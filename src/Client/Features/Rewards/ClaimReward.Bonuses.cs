/*
 * Offers one bonus for a finished match: double experience, more gold or a turn of the wheel.
 * ShowBonuses works out from the current state which buttons appear, so it is called again after
 * each change to isDoubled or Spin. Every bonus goes through Watch, which runs the reward at once
 * for card holders and otherwise hands it to the video. Double then waits for the service to agree
 * before any number on the page moves.
 */
namespace Duskhollow;

// What a short video adds to the rewards. Without videos nobody is asked to watch one.
public sealed partial class ClaimReward
{
    [FromTemplate] private Button btn_exp_x2 = null!;
    [FromTemplate] private Button btn_gold_x2 = null!;
    [FromTemplate] private Button viewVideoSpinBtn = null!;
    [FromTemplate] private SceneObject txtVideoDoubles = null!;
    [FromTemplate] private SceneObject txtCardDoubles = null!;
    [FromTemplate] private SceneObject txtSpinCosts = null!;
    [FromTemplate] private SceneObject txtSpinWaits = null!;

    /// <summary>
    /// Set before the service has answered and taken back if it refuses.
    /// </summary>
    private bool isDoubled;

    // a newcomer's first clothes would come up over the video
    private bool isGiftToCome;

    /// <summary>The turn of the wheel that this match gives.</summary>
    internal SpinTurn Spin { get; } = new();

    // a page gives one bonus, so the card skips one video on it
    private bool CanSkipVideo => Screens.IsHaveActiveMonthlyCardPremium();

    /// <summary>
    /// One bonus uses up the page: doubling or a watched spin video turns this false for all the
    /// buttons.
    /// </summary>
    private bool CanWatch => !isGiftToCome && !isDoubled && !Spin.isHasWatchSpinAds && (CanSkipVideo || Platform.Current.Adverts.IsAvailable(AdvertKind.RewardedVideo));

    /// <summary>What a video adds to the gold: at most what is left of the day's limit.</summary>
    private int MoreGold => Admin.playerData.goldBattleToday is { max: > 0 } today ? Math.Clamp(today.max - today.received - result.gold, 0, result.gold) : result.gold;

    private void SetupBonuses()
    {
        btn_exp_x2.Clicked += () => Double(Constant.MATCH_AD_REWARD_EXP, () =>
        {
            Start(routine => RunScore(routine, result.exp, result.exp * 2, txt_exp));
            // RaiseLevel changes the shared level step by step, so this run waits for rising; two
            // at once would overwrite each other's progress.
            Start(async routine =>
            {
                await routine.For(rising!);
                await RaiseLevel(routine, result.exp);
            });
        });
        btn_gold_x2.Clicked += () => Double(Constant.MATCH_AD_REWARD_GOLD, () =>
        {
            // Read before received grows, because MoreGold depends on it. With a limit of 1000,
            // 900 received and 60 won, it is 1000 - 900 - 60 = 40; after adding 40 it would be 0,
            // and the numbers wouldn't move.
            var (more, owned) = (MoreGold, goldBefore + result.gold);
            Admin.playerData.goldBattleToday.received += more;
            Start(routine => RunScore(routine, result.gold, result.gold + more, txt_gold));
            Start(routine => RunScore(routine, owned, owned + more, txtOwnedGold));
        });
        viewVideoSpinBtn.Clicked += OpenSpin;
        if (GameInstaller.Instance.GetManager<RemoteConfigManager>().GetValue<bool>(RemoteConfigName.ENABLE_SCALE_BTN_ADS))
            Utilities.SpringyButton(viewVideoSpinBtn, Ease.Linear);
        ShowBonuses();
    }

    private void ShowBonuses()
    {
        var (exp, gold) = (CanWatch && result.exp > 0, CanWatch && MoreGold > 0);
        txtVideoDoubles.SetActive((exp || gold) && !CanSkipVideo);
        txtCardDoubles.SetActive((exp || gold) && CanSkipVideo);
        btn_exp_x2.Icon = btn_gold_x2.Icon = CanSkipVideo ? "" : "video";
        btn_exp_x2.Object.SetActive(exp);
        btn_gold_x2.Object.SetActive(gold);
        // When the day's limit cuts the bonus, the button names the real amount, such as +40 on 60
        // won. A limit of 0 doesn't cut anything, and the button says x2.
        btn_gold_x2.Caption = MoreGold < result.gold ? $"+{MoreGold}" : "x2";

        // the wheel belongs to those who have played to the end
        var spinWaits = Spin is { isHasWatchSpinAds: true, isHasClaimedReward: false };
        cg_rewardAds.Object.SetActive((CanWatch && !_pwfManager.IsFriend() && StayedToTheEnd()) || spinWaits);
        var asksForVideo = !spinWaits && !CanSkipVideo;
        txtSpinCosts.SetActive(asksForVideo);
        txtSpinWaits.SetActive(!asksForVideo);
        viewVideoSpinBtn.Icon = asksForVideo ? "video" : "";
    }

    private void Double(string rewardType, Action show) => Watch(async () =>
    {
        // Comes before the await so that the buttons are gone while the answer is on its way, and
        // a second tap can't ask again.
        isDoubled = true;
        ShowBonuses();

        // over a weak line the answer takes a while
        var isRefused = (await Waiting.For(Playfab.ApiService.GetAdRewardMatch(rewardType))).HasError;
        if (isRefused)
        {
            isDoubled = false;
            ShowBonuses();
            return;
        }

        // Reached only when the service has agreed; a refusal has brought the buttons back and
        // left the numbers alone.
        show();
        TrackingService.LogEvent("reward_ad");
    });

    private void OpenSpin()
    {
        TrackingService.LogEvent("event_btn_ads_clicked");
        TrackingService.LogEvent(TrackingEndgameEventName.OPEN_SPIN_POPUP);
        var popup = Popups.ShowPopup<SpinPopup>(UtilityUI.canvasOverlayTf!);
        popup.SetData(Spin, Watch, asksForVideo: !CanSkipVideo);
        // The buttons are refreshed however the popup closes, since a spin may be waiting now. The
        // purse is read again only if a prize was claimed.
        popup.CallbackClosePopup = () =>
        {
            ShowBonuses();
            if (!Spin.isHasClaimedReward)
                return;
            txtOwnedGold.Value = Number(CurrencyManager.Instance.Shown(Currency.GOLD));
            txtOwnedGem.Value = Number(CurrencyManager.Instance.Shown(Currency.GEM));
        };
    }

    /// <summary>
    /// Without a card and without a video ready, the reward doesn't run and the player gets a
    /// notice.
    /// </summary>
    private void Watch(Action reward)
    {
        if (CanSkipVideo)
        {
            reward();
        }
        else if (Platform.Current.Adverts.IsAvailable(AdvertKind.RewardedVideo))
        {
            GameInstaller.Instance.GetManager<ShowRewardedVideoScript>().ShowRewardedVideoButtonClicked(reward);
        }
        else
        {
            Notices.Show("ADS_NOT_AVAILABLE");
        }
    }
}
