/*
 * Queues the popups that greet the player, so that one is seen at a time, and holds back offers to
 * one a day. Queue loads a popup, fills it and passes it to PushPopupToStack; when the first one
 * closes, ShowAllPopup brings up the next. Offers that come unasked go to _waitingOffers, from
 * which MakeOffer picks one after the greeting is over. ShowNewsPopupFirstLogin sets the order:
 * gift, news, newly opened features, then an offer. The flags on _gameManager keep the greeting
 * and the offer from being repeated.
 */
using System.Globalization;

namespace Duskhollow;

// What greets the player at home: one popup after the other.
public sealed partial class HomeController
{
    private const string StackTag = "StackPopup";
    private const int MatchesPerRating = 30;
    private const int OpeningsPerSummer = 4;
    private const int MonthlyCardLevel = 5;
    private const int GemOfferLevel = 10;

    [FromTemplate] private SceneObject _goBlock = null!;
    [FromTemplate] private SceneObject _discountEventObj = null!;
    [FromTemplate] private SceneObject notificationNewsObj = null!;

    /// <summary>
    /// Popups with these keys are for sale and pass through Offer, unless the player asked for
    /// them.
    /// </summary>
    private static readonly HashSet<string> offerKeys = [Constant.PATH_PROMO_PIGGY_BANK_POPUP, Constant.PATH_PROMO_MONTHLY_CARD_POPUP, Constant.PATH_PROMO_SHOP_GEM_POPUP, Constant.PATH_PROMO_BATTLE_PASS_POPUP];

    /// <summary>
    /// Works as a queue in spite of its name: the first entry is the one whose turn it is, new ones
    /// go to the end.
    /// </summary>
    private readonly List<BasePopup> _stackPopup = [];
    private readonly Dictionary<string, Action> _waitingOffers = [];
    private readonly HashSet<Feature> _announced = [];
    /// <summary>
    /// Holds every offer back until the gift, the news and the unlocked features have been queued.
    /// </summary>
    private bool _hasGreeted;
    private PopupHomeType _currentHomeScreen;
    private Dictionary<string, string> _dictReadOnlyData = [];

    /// <summary>
    /// Year, month and day in this fixed form sort as text in the same order as in time, which
    /// MakeOffer relies on.
    /// </summary>
    private static string Today => Utilities.GetServerEstimatedDateTime().ToString("yyyy-MM-dd", CultureInfo.InvariantCulture);

    /// <summary>Shows a popup when those before it are closed. The first one shows at once.</summary>
    public void PushPopupToStack(BasePopup popup)
    {
        // some may have gone without saying so
        _stackPopup.RemoveAll(static waiting => !waiting.Exists());
        // Counted before the popup is added and after the vanished ones are removed; a dead entry
        // at the front would otherwise keep this one hidden.
        if (_stackPopup.Count == 0)
            Appear(popup);
        else
            popup.Object.SetActive(false);
        _stackPopup.Add(popup);
        Log.Info(StackTag, $"Add popup {popup.Object.Name}");
        popup.CallbackClosePopup += () =>
        {
            // Asked before the removal, since the next popup would be first afterwards. When a
            // waiting popup closes, the one on show isn't shown anew.
            var head = _stackPopup.FirstOrDefault() == popup;
            _stackPopup.Remove(popup);
            if (head)
                ShowAllPopup();
        };
    }

    /// <summary>Lets the next popup appear, if the player is at home to see it.</summary>
    public void ShowAllPopup()
    {
        _stackPopup.RemoveAll(static waiting => !waiting.Exists());
        // Away from home nothing appears, but the queue is kept, so a later call at home goes on
        // with it.
        var next = _gameManager.IsCurrentScreen(ScreenGame.Home) ? _stackPopup.FirstOrDefault() : null;
        _goBlock.SetActive(next is not null);
        if (next is not null)
            Appear(next);
        else if (_stackPopup.Count == 0)
            Log.Info(StackTag, "STACK EMPTY");
    }

    private static void Appear(BasePopup popup)
    {
        Log.Info(StackTag, $"Show popup {popup.Object.Name}");
        popup.Object.SetActive(true);
        popup.Show();
    }

    /// <summary>Loads a popup and puts it into the queue.</summary>
    /// <param name="fill">Gives it its content.</param>
    /// <param name="isAsked">Whether the player wants to see it. An offer that comes by itself has to wait for its turn.</param>
    private void Queue(string key, Box parent, Action<BasePopup>? fill = null, bool isAsked = false)
    {
        if (!isAsked && offerKeys.Contains(key))
        {
            // The stored action calls Queue again with isAsked set, otherwise it would land here
            // once more and not show.
            Offer(key, () => Queue(key, parent, fill, isAsked: true));
            return;
        }

        var made = _assetsManager.LoadSceneObject(key, parent);
        // Something loaded without a BasePopup can't report that it has closed and would block the
        // queue, so it is removed.
        if (made.Get<BasePopup>() is not { } popup)
        {
            made.Destroy();
            return;
        }

        // Filled before it is pushed, because the push may show it at once.
        fill?.Invoke(popup);
        PushPopupToStack(popup);
    }

    private void Offer(string key, Action show)
    {
        // The same offer made twice takes one place, with the newer action.
        _waitingOffers[key] = show;
        MakeOffer();
    }

    // one a day: of those that wait, the one that stayed away the longest
    private void MakeOffer()
    {
        // An offer that fails here stays in the dictionary and gets its chance at the next call.
        if (!_hasGreeted || _gameManager.HasMadeOffer || !_gameManager.IsCurrentScreen(ScreenGame.Home))
            return;
        // Compares the days on which each waiting offer was last shown: one from Monday wins over
        // one from Thursday. The day saved without a key is that of the latest offer of any kind,
        // and stops a second one today.
        if (_waitingOffers.Keys.MinBy(LastDay, StringComparer.Ordinal) is not { } next || LastDay("") == Today)
            return;
        _gameManager.HasMadeOffer = true;
        DataManager.SetString(SaveTag.OfferDay, Today);
        DataManager.SetString(SaveTag.OfferDay + next, Today);
        _waitingOffers[next]();

        static string LastDay(string key) => DataManager.GetString(SaveTag.OfferDay + key);
    }

    // each time that home opens

    private void ShowRateReviewPopup()
    {
        // Asks after 30, 60, 90 matches and so on. Zero is excluded because it would also divide
        // evenly.
        if (DataManager.GetInt(SaveTag.COUNT_MATCH) is > 0 and var count && count % MatchesPerRating == 0 && !DataManager.GetBool(SaveTag.Rated))
            Queue(Constant.PATH_RATEREVIEWGAME_POPUP, canvasOverlayTf);
    }

    private void ShowDiscountEventIfNeeded()
    {
        var sale = Setting.ongoingEvent;
        _discountEventObj.SetActive(sale?.shouldEnablePromotion == true);
        // The discount is a fraction: 0.25 becomes "-25%" and 0.125 becomes "-12.5%".
        if (sale?.shouldEnablePromotion == true && _discountEventObj.Find<Text>() is { } percent)
            percent.Value = string.Create(CultureInfo.InvariantCulture, $"-{sale.promotionDiscount * 100:0.##}%");
    }

    private void ShowJoinGroupIfNeeded()
    {
        var setting = Setting.technicalSetting;
        // Both links must have been clicked to count; a player who followed only one can still be
        // asked.
        var followed = DataManager.GetString(SaveTag.ClickJoinFacebook, "0").Contains('1') && DataManager.GetString(SaveTag.ClickJoinDiscord, "0").Contains('1');
        if (setting.isEnableJoinGroupPopup && !followed && setting.lsMatchToShowJoinGroupPopup.Contains(Player.TotalMatch))
            Queue(Constant.PATH_JOIN_GROUP_POPUP, canvasOverlayTf);
    }

    private void ShowPopupEventSummerIfNeeded()
    {
        if (_gameManager.eventData.eventGame != EventGame.Summer2021 || Player.levelData.level <= 2)
            return;
        // The first time it shows regardless of the count, afterwards only when the saved count is
        // a multiple of 4.
        if (DataManager.GetBool(SaveTag.JOINED_EVENT_SUMMER) && DataManager.GetInt(SaveTag.COUNT_OPEN_GAME) % OpeningsPerSummer != 0)
            return;
        DataManager.SetBool(SaveTag.JOINED_EVENT_SUMMER, true);
        _assetsManager.LoadSceneObject(Constant.PATH_EVENT_SUMMER2021_POPUP, canvasOverlayTf);
    }

    // once in a run of the game

    private void StartNewsPopups() => Start(ShowNewsPopupFirstLogin);

    private async Task ShowNewsPopupFirstLogin(Routine routine)
    {
        // Started without waiting, so the buttons appear even if the method returns early. It is
        // awaited further down, before an offer is made.
        var unlocked = CheckUnlockedFeatureAndShowButton();
        if (!Setting.isTutorialQuickPlayComplete || _gameManager.IsShowedNewsPopup)
            return;
        await routine.Until(static () => GlobalData.Get<List<TitleNews>>() is not null);
        // The player may have moved on while the news was loading. The flag isn't set yet, so the
        // greeting can still happen on another visit.
        if (!_gameManager.IsInMenu() || _gameManager.IsCurrentScreen(ScreenGame.ChooseGameMode))
            return;
        GreetWithGift();
        if (_newsManager.TellNews())
            ShowNewsPopupIfNeeded();
        // From here on the greeting counts as done, and a link that leads to the news is allowed
        // to open it.
        _gameManager.IsShowedNewsPopup = true;
        // Until _hasGreeted is set, these three only put their offers on the waiting list;
        // MakeOffer below chooses among them.
        CheckAndShowPiggyBankPromo();
        await CheckAndShowMonthlyCardPromo();
        CheckAndShowShopGemPromo();

        // what has opened for the player comes before what is for sale
        await unlocked;
        _hasGreeted = true;
        MakeOffer();
        ShowWeeklyRoleNoticeIfNeeded();
    }

    private void ShowNewsPopupIfNeeded()
    {
        if (GlobalData.Get<List<TitleNews>>() is null)
        {
            Notice("LOADING_DATA");
            return;
        }

        Queue(Constant.PATH_NEWS_POPUP, canvasOverlayTf, popup =>
        {
            // Set when the popup is filled, thus even while it still waits in the queue.
            _currentHomeScreen = PopupHomeType.News;
            ((NewsPopup)popup).SetData(this);
            DataManager.SetBool(SaveTag.NOTI_NEWS, false);
            // Added before PushPopupToStack adds its own handler, so mark and screen are reset
            // before the next popup appears.
            popup.CallbackClosePopup += () =>
            {
                MarkShelf(notificationNewsObj, _newsManager.IsNotifyNewsMenuButton());
                _currentHomeScreen = PopupHomeType.None;
            };
        });
    }

    private void CheckAndShowPiggyBankPromo()
    {
        const string key = Constant.PATH_PROMO_PIGGY_BANK_POPUP;
        // Full means not yet claimed and at the limit: with a limit of 500, 499 gems aren't enough
        // and 500 are. Without a known limit the comparison is false.
        var isFull = GlobalData.Get<QuestProgress>()?.piggyBankStatus is { status: not "Claimed" } piggy && piggy.gem >= GlobalData.Get<QuestSetting>()?.piggyBank?.max?.gem;
        // The button follows the bank even if the player has asked not to see the popup again.
        SetPiggyButton(isFull);
        if (!isFull || Utilities.IsEnableDontShowAgain(key))
            return;
        ShowPiggyBankPromoPopup(true);
    }

    /// <summary>
    /// With isShowToggle the popup comes by itself: it waits as an offer and is logged. Without it
    /// the player asked, and it goes straight into the queue.
    /// </summary>
    private void ShowPiggyBankPromoPopup(bool isShowToggle)
    {
        if (GlobalData.Get<QuestProgress>()?.piggyBankStatus is not { } piggy)
            return;
        if (!IsStoreOpen)
            Notice("IAP_INITIALIZING");
        else if (GlobalData.Get<DiscountEventData>() is null)
            Notice("LOADING_DATA");
        else
            Queue(Constant.PATH_PROMO_PIGGY_BANK_POPUP, canvasMenuTf, popup =>
            {
                if (isShowToggle)
                    TrackingService.LogEvent(Constant.piggy_bank_full_popup_show);
                ((PiggyBankPromoPopup)popup).SetData(piggy, () => SetPiggyButton(false), isShowToggle);
            }, isAsked: !isShowToggle);
    }

    private async Task CheckAndShowMonthlyCardPromo()
    {
        const string key = Constant.PATH_PROMO_MONTHLY_CARD_POPUP;
        if (Utilities.IsEnableDontShowAgain(key) || Player.levelData.level < MonthlyCardLevel)
            return;
        await TaskTool.WaitUntil(static () => GlobalData.Get<List<MonthlyCardData>>() is { Count: > 0 }, 1000);
        // The list may still be missing after the wait; the comparison with true covers that as
        // well. A player who owns all the cards gets no offer.
        if (!this.Exists() || GlobalData.Get<List<MonthlyCardData>>()?.Exists(static card => !card.IsPurchase) != true)
            return;
        Queue(key, canvasMenuTf, static _ => TrackingService.LogEvent(Constant.monthly_card_show));
    }

    private void CheckAndShowShopGemPromo()
    {
        if (Utilities.IsEnableDontShowAgain(Constant.PATH_PROMO_SHOP_GEM_POPUP) || Player.levelData.level < GemOfferLevel)
            return;
        // A missing entry or a clear "false" means that nothing was bought yet. Text that can't be
        // parsed brings no offer.
        if (!_dictReadOnlyData.TryGetValue(PlayFabEquipmentKey.IAPFirstTime, out var used) || (bool.TryParse(used, out var bought) && !bought))
            Queue(Constant.PATH_PROMO_SHOP_GEM_POPUP, canvasMenuTf);
    }

    // the roles change on Mondays
    private void ShowWeeklyRoleNoticeIfNeeded()
    {
        if (Utilities.GetServerEstimatedDateTime().DayOfWeek != DayOfWeek.Monday)
        {
            // Any greeting on another day clears the flag, so the notice can show again on the
            // following Monday.
            DataManager.SetBool(SaveTag.HasShowNoticeWeeklyRole, false);
            return;
        }

        if (DataManager.GetBool(SaveTag.HasShowNoticeWeeklyRole))
            return;
        Queue(Constant.PATH_WEEKLY_ROLE_NOTICE_POPUP, canvasOverlayTf);
        DataManager.SetBool(SaveTag.HasShowNoticeWeeklyRole, true);
    }

    /// <summary>
    /// Add returns false for a feature that was announced before, so only the others remain, and
    /// without any no popup is made. The popup gets UnlockFeature as its callback, which marks them
    /// as known.
    /// </summary>
    private void ShowPopupNewUnlockFeature(List<Feature> newFeatures)
    {
        // the big event may have told of itself already, and wait in the queue
        if (newFeatures.FindAll(_announced.Add) is { Count: > 0 } news)
            Queue(Constant.PATH_FEATURE_UNLOCK_POPUP, canvasMenuTf, popup => ((FeatureUnlockPopup)popup).SetData(news.ConvertAll(GetFeatureUnlockData), homeManager.featureManager.UnlockFeature));
    }
}
