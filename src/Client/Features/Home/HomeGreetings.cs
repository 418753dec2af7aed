/*
 * Decides which popups meet the player on home, and hands most of them to HomeQueue instead of
 * opening them itself. OnCreate takes the tutorial state from stored data and starts reading the
 * player's read-only data; OnFirstFrame then runs the checks that depend on saved counters and
 * settings. Once the read-only data is there, the news sequence starts, unless a reconnect is
 * pending, in which case it waits for OnCancelReconnect. That sequence runs through gift, news and
 * offers, and Screens.IsShowedNewsPopup keeps it from running again when home is reopened.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Who comes home is greeted: by the gift of the day, by news, by what has opened, and by offers.</summary>
public sealed class HomeGreetings : HomePart
{
    // the third start; each is counted twice
    private const int OpeningsBeforeNotice = 2 * 3;

    /// <summary>
    /// Counted in matches played, so the player is asked at 30, 60, 90 and so on.
    /// </summary>
    private const int MatchesPerRating = 30;
    private const int OpeningsPerSummer = 4;
    private const int MonthlyCardLevel = 5;
    private const int GemOfferLevel = 10;

    [FromTemplate] private SceneObject _discountEventObj = null!;

    [Manager] private VlmMatchmaking _vlmMatchmaking = null!;
    [Manager] private NewsManager _newsManager = null!;

    /// <summary>
    /// Features this home has already announced. Add returns false for one that is in the set,
    /// which is how ShowPopupNewUnlockFeature filters out repeats.
    /// </summary>
    private readonly HashSet<Feature> _announced = [];
    private Dictionary<string, string> _dictReadOnlyData = [];
    /// <summary>
    /// Kept so that the news sequence can tell whether the first lesson is still open.
    /// </summary>
    private SceneObject? lesson;

    private HomeQueue Greetings => Part<HomeQueue>();

    /// <summary>
    /// With isShowToggle the offer comes unasked from the news sequence, and its showing is logged.
    /// Without a piggy bank status nothing happens; a closed store or missing discount data gives a
    /// notice instead of the popup.
    /// </summary>
    public void ShowPiggyBankPromoPopup(bool isShowToggle)
    {
        if (GlobalData.Get<QuestProgress>()?.piggyBankStatus is not { } piggy)
            return;
        if (!HomeShop.IsStoreOpen)
            Notices.Show("IAP_INITIALIZING");
        else if (GlobalData.Get<DiscountEventData>() is null)
            Notices.Show("LOADING_DATA");
        else
            Greetings.Queue(Constant.PATH_PROMO_PIGGY_BANK_POPUP, canvasMenuTf, popup =>
            {
                if (isShowToggle)
                    TrackingService.LogEvent(Constant.piggy_bank_full_popup_show);
                ((PiggyBankPromoPopup)popup).SetData(piggy, () => Part<HomeShop>().SetPiggyButton(false), isShowToggle);
            });
    }

    /// <summary>Announces features that have opened.</summary>
    public void ShowPopupNewUnlockFeature(List<Feature> newFeatures)
    {
        // the big event may have told of itself already, and wait in the queue
        if (newFeatures.FindAll(_announced.Add) is { Count: > 0 } news)
            Greetings.Queue(Constant.PATH_FEATURE_UNLOCK_POPUP, canvasMenuTf, popup => ((FeatureUnlockPopup)popup).SetData(
                news.ConvertAll(Part<HomeUnlocking>().GetFeatureUnlockData), homeManager.featureManager.UnlockFeature));
    }

    /// <summary>
    /// The tutorial flags must be read here, because CheckShowTutorial relies on them in the first
    /// frame.
    /// </summary>
    protected override void OnCreate()
    {
        _vlmMatchmaking.OnCancelReconnect += StartNewsPopups;
        GetTutorialCheck();
        CheckReadOnlyDataAsync();
    }

    protected override void OnFirstFrame()
    {
        CheckShowTutorial();
        ShowRateReviewPopup();
        ShowDiscountEventIfNeeded();
        ShowJoinGroupIfNeeded();
        ShowPopupEventSummerIfNeeded();
    }

    protected override void OnDestroyed() => _vlmMatchmaking.OnCancelReconnect -= StartNewsPopups;

    /// <summary>
    /// Nothing waits for this method, so what needs the read-only data has to follow the await in
    /// here: first the quest mark, then the news.
    /// </summary>
    private async void CheckReadOnlyDataAsync()
    {
        await this.Still(LoadReadOnlyData());
        Part<HomeDay>().CheckQuests();
        CheckReconnectMatchAndShowPopup();
    }

    private async Task LoadReadOnlyData()
    {
        var players = Playfab.PlayerService;
        // Kept in a field as well, because CheckAndShowShopGemPromo looks up the first purchase in
        // it much later.
        _dictReadOnlyData = await players.GetUserReadOnlyData([PlayFabEquipmentKey.DailyQuestKey, PlayFabEquipmentKey.IAPFirstTime, PlayFabEquipmentKey.DailyDataKey], Player.playerId);
        players.KeepQuests(_dictReadOnlyData);
        players.KeepDay(_dictReadOnlyData);
    }

    // a player who is asked back into a running match isn't bothered with news
    private void CheckReconnectMatchAndShowPopup()
    {
        // The flag holds the news back once and is then cleared. If the player declines to
        // reconnect, OnCancelReconnect starts the news after all.
        if (!DataManager.GetBool(Constant.IS_RECONNECT))
            StartNewsPopups();
        DataManager.SetBool(Constant.IS_RECONNECT, false);
    }

    private void GetTutorialCheck()
    {
        if (GlobalData.Get<UserPublisherData>()?.dictData is not { } stored)
            return;
        // Text that isn't a boolean leaves the setting untouched. The "True" that
        // CheckShowTutorialChooseServer stores is read back here.
        if (stored.TryGetValue(PlayFabEquipmentKey.Tutorial, out var played) && bool.TryParse(played, out var complete))
            Setting.isTutorialComplete = complete;
        if (stored.TryGetValue(PlayFabEquipmentKey.TutorialChoose, out var chosen) && bool.TryParse(chosen, out var known))
            Setting.isTutorialQuickPlayComplete = known;
    }

    private void CheckShowTutorial()
    {
        CheckNoticePlayGame();
        Later(CheckShowTutorialChooseServer, 1);
    }

    private void CheckNoticePlayGame()
    {
        // The count must be exactly 6; a player who is already at 7 is no longer told. The saved
        // flag stops a repeat when home opens again while the count is still 6.
        if (DataManager.GetBool(SaveTag.OPEN_NOTICE_POPUP) || DataManager.GetInt(SaveTag.COUNT_OPEN_GAME) != OpeningsBeforeNotice)
            return;
        DataManager.SetBool(SaveTag.OPEN_NOTICE_POPUP, true);
        Greetings.Queue(Constant.PATH_NOTICE_PLAY_POPUP, canvasMenuTf, popup => ((NoticePlayGamePopup)popup).InitData(
            false, Utilities.GetLocalize("NOTICE"), Utilities.GetLocalize("NOTICE_PLAY_GAME")));
    }

    private async void CheckShowTutorialChooseServer()
    {
        var level = Player.levelData;
        // Only a player at level 1 with no experience gets the lesson. Missing level data fails
        // the pattern too, and so ends here.
        if (Setting.isTutorialQuickPlayComplete || level is not { level: 1, exp: 0 })
            return;
        TrackingService.LogTutorialBegin();
        lesson = Assets.LoadSceneObject(Constant.PATH_TUTORIAL_FIRST_GAME_POPUP, canvasMenuTf, isAnimationScale: false);
        // Set before the server is awaited, so that reopening home meanwhile doesn't start the
        // lesson again. From here on the flag no longer holds back the news, which is why
        // ShowNewsPopupFirstLogin also checks the lesson itself.
        Setting.isTutorialQuickPlayComplete = true;
        await Playfab.PlayerService.UpdateUserPublishData(new() { [PlayFabEquipmentKey.TutorialChoose] = "True" }, UserDataPermission.Public);
        // GetTutorialCheck reads this copy whenever home is created, so an old "False" left in it
        // would undo the setting.
        if (GlobalData.Get<UserPublisherData>()?.dictData is { } stored && stored.ContainsKey(PlayFabEquipmentKey.TutorialChoose))
            stored[PlayFabEquipmentKey.TutorialChoose] = "True";
    }

    // each time that home opens

    private void ShowRateReviewPopup()
    {
        // Zero is ruled out first, because 0 % 30 is 0 and a player without a match would be
        // asked.
        if (DataManager.GetInt(SaveTag.COUNT_MATCH) is > 0 and var count && count % MatchesPerRating == 0 && !DataManager.GetBool(SaveTag.Rated))
            Greetings.Queue(Constant.PATH_RATEREVIEWGAME_POPUP, canvasOverlayTf);
    }

    private void ShowDiscountEventIfNeeded()
    {
        var sale = Setting.ongoingEvent;
        _discountEventObj.SetActive(sale?.shouldEnablePromotion == true);
        // A discount of 0.2 becomes "-20%" and 0.155 becomes "-15.5%". The invariant culture keeps
        // the decimal point the same on every device.
        if (sale?.shouldEnablePromotion == true && _discountEventObj.Find<Text>() is { } percent)
            percent.Value = string.Create(CultureInfo.InvariantCulture, $"-{sale.promotionDiscount * 100:0.##}%");
    }

    private void ShowJoinGroupIfNeeded()
    {
        var setting = Setting.technicalSetting;
        // Both groups must have been clicked to count as followed; a player who joined just one is
        // still invited.
        var followed = DataManager.GetString(SaveTag.ClickJoinFacebook, "0").Contains('1') && DataManager.GetString(SaveTag.ClickJoinDiscord, "0").Contains('1');
        if (setting.isEnableJoinGroupPopup && !followed && setting.lsMatchToShowJoinGroupPopup.Contains(Player.TotalMatch))
            Greetings.Queue(Constant.PATH_JOIN_GROUP_POPUP, canvasOverlayTf);
    }

    private void ShowPopupEventSummerIfNeeded()
    {
        if (Screens.eventData.eventGame != EventGame.Summer2021 || Player.levelData.level <= 2)
            return;
        // The first time it opens whatever the count is. After that it opens only when the number
        // of starts divides by 4, such as 8 or 12.
        if (DataManager.GetBool(SaveTag.JOINED_EVENT_SUMMER) && DataManager.GetInt(SaveTag.COUNT_OPEN_GAME) % OpeningsPerSummer != 0)
            return;
        DataManager.SetBool(SaveTag.JOINED_EVENT_SUMMER, true);
        Assets.LoadSceneObject(Constant.PATH_EVENT_SUMMER2021_POPUP, canvasOverlayTf);
    }

    // once in a run of the game

    private void StartNewsPopups() => Start(ShowNewsPopupFirstLogin);

    private async Task ShowNewsPopupFirstLogin(Routine routine)
    {
        // Comes before the checks below, so that unlocked buttons appear even when no news is
        // shown.
        Part<HomeUnlocking>().CheckUnlockedFeatureAndShowButton().Forget();
        if (!Setting.isTutorialQuickPlayComplete || Screens.IsShowedNewsPopup)
            return;
        await routine.Until(static () => GlobalData.Get<List<TitleNews>>() is not null);
        // The wait for the news has no limit, so the player may have moved on by now. Returning
        // here leaves IsShowedNewsPopup unset, and a later start can try again.
        if (!Screens.IsInMenu() || Screens.IsCurrentScreen(ScreenGame.ChooseGameMode) || lesson.Exists())
            return;
        Part<HomeDay>().GreetWithGift();
        if (_newsManager.IsNotifyNewsMenuButton())
            Part<HomeMail>().ShowNewsPopupIfNeeded();
        // Set before the wait for the monthly cards, so that a home opened meanwhile doesn't begin
        // the sequence anew.
        Screens.IsShowedNewsPopup = true;
        CheckAndShowPiggyBankPromo();
        // Awaited so that the gem offer is queued after the card offer, not ahead of it.
        await routine.For(CheckAndShowMonthlyCardPromo());
        CheckAndShowShopGemPromo();
        ShowWeeklyRoleNoticeIfNeeded();
    }

    private void CheckAndShowPiggyBankPromo()
    {
        // The popup's path also serves as the key for "don't show again", so changing one changes
        // the other.
        const string key = Constant.PATH_PROMO_PIGGY_BANK_POPUP;
        if (HomeShop.IsPiggyFull && !Utilities.IsEnableDontShowAgain(key))
            ShowPiggyBankPromoPopup(true);
    }

    private async Task CheckAndShowMonthlyCardPromo()
    {
        const string key = Constant.PATH_PROMO_MONTHLY_CARD_POPUP;
        if (Utilities.IsEnableDontShowAgain(key) || Player.levelData.level < MonthlyCardLevel)
            return;
        await TaskTool.WaitUntil(static () => GlobalData.Get<List<MonthlyCardData>>() is { Count: > 0 }, 1000);
        // The list is looked up afresh, as the wait may end without it. A missing list and one
        // where every card is bought both end here.
        if (!this.Exists() || GlobalData.Get<List<MonthlyCardData>>()?.Exists(static card => !card.IsPurchase) != true)
            return;
        Greetings.Queue(key, canvasMenuTf, static _ => TrackingService.LogEvent(Constant.monthly_card_show));
    }

    private void CheckAndShowShopGemPromo()
    {
        if (Utilities.IsEnableDontShowAgain(Constant.PATH_PROMO_SHOP_GEM_POPUP) || Player.levelData.level < GemOfferLevel)
            return;
        // A missing entry or one that reads false brings the offer. "True" doesn't, and neither
        // does text that can't be parsed.
        if (!_dictReadOnlyData.TryGetValue(PlayFabEquipmentKey.IAPFirstTime, out var used) || (bool.TryParse(used, out var bought) && !bought))
            Greetings.Queue(Constant.PATH_PROMO_SHOP_GEM_POPUP, canvasMenuTf);
    }

    // the roles change on Mondays, and some play on no other day
    private void ShowWeeklyRoleNoticeIfNeeded()
    {
        var now = Utilities.GetServerEstimatedDateTime();
        var today = Utilities.ConvertDateToInt(now);
        // The day is saved as a number, so the notice comes once on a given Monday and again on
        // the next. The server's estimated time decides, not the device's clock.
        if (now.DayOfWeek != DayOfWeek.Monday || DataManager.GetInt(SaveTag.HasShowNoticeWeeklyRole) == today)
            return;
        Greetings.Queue(Constant.PATH_WEEKLY_ROLE_NOTICE_POPUP, canvasOverlayTf);
        DataManager.SetInt(SaveTag.HasShowNoticeWeeklyRole, today);
    }
}
