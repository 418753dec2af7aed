/*
 * Decides which buttons and marks of home are visible, from the player's level, the settings and
 * data that arrives later. SettingUI gives the first state at once;
 * CheckUnlockedFeatureAndShowButton later goes through the features with ShowFeature, waits for
 * the event and rank tasks, and queues one popup for what has newly opened. The loaders here store
 * their results in GlobalData, where other parts of home look for them. The tutorial methods read
 * and write the player's stored flags to choose the hints for a beginner. Since home can be
 * destroyed during a wait, several methods check Exists before they touch the screen again.
 */
namespace Duskhollow;

// Marks that something new waits, buttons that open with the player's level, and the first hints.
public sealed partial class HomeController
{
    // the third start; each is counted twice
    private const int OpeningsBeforeNotice = 2 * 3;
    /// <summary>
    /// The first VIP level without the button that removes adverts: level 3 can still see it, level
    /// 4 can't.
    /// </summary>
    private const int VipWithoutAdverts = 4;

    [FromTemplate] private SceneObject _goNotifyDailyQuest = null!;
    [FromTemplate] private SceneObject _goShelfNotice = null!;
    [FromTemplate] private Image _clanTabEffect = null!;
    [FromTemplate] private Button removeAdsBtn = null!;
    [FromTemplate] private Button _dragonSpinnerBtn = null!;

    /// <summary>Shows a mark while the reward of one of today's quests waits.</summary>
    public static void CheckClaimableDailyQuest(SceneObject? notiIcon) =>
        Utilities.SetActive(notiIcon, GlobalData.Get<QuestProgress>()?.lsDailyQuest?.Exists(static quest => quest.status == "Completed") == true);

    /// <summary>
    /// The four features at the end have no await in their branches of ShowFeature, so their
    /// buttons are settled before this method returns, and their tasks can be dropped.
    /// </summary>
    private void SettingUI()
    {
        SetUIMenuFollowScreen();
        foreach (var panel in (Box[])[inventoryUIPanel, shopUIPanel, friendUIPanel, clanUIPanel])
            panel.Alpha = 0;
        CheckFriendNoti();
        LoadIconServerMatching();
        _btnCouple.Object.SetActive(Setting.technicalSetting.coupleClientSetting.isEnableCoupleFeature);
        _btnDiscord.Object.SetActive(Setting.isShowDiscordButton);

        // the others wait for what the service says
        foreach (var feature in (Feature[])[Feature.Bag, Feature.Clan, Feature.QBT, Feature.Leaderboard])
            _ = ShowFeature(feature);
    }

    // also tells of what was unread when the game ended the last time
    private void CheckFriendNoti()
    {
        // Without unread messages the news from friends counts as seen, unless a friend request is
        // pending; in that case nothing is touched here, so the request isn't marked as seen.
        if (!_friendChatManager.IsHaveNewFriendMsg())
        {
            if (!_notificationBannerManager.HasFriendRequest)
                _gameInstaller.GetManager<FriendManager>().SeeNews();
            return;
        }

        // The data is updated before the signal goes out, so whoever listens reads the new state.
        _gameManager.redNotiDataCenter.UpdateNotiData(RedDotNotificationKey.FRIEND_UPDATE);
        this.PostEvent(new RedNotiDataHaveUpdatedSignal());
    }

    // videos that pay wait every day: whoever has looked isn't reminded until tomorrow
    private static bool HasLookedToday(Feature at) => DataManager.GetString(SaveTag.LookedDay + at) == Today;

    /// <summary>
    /// Keeps the server's day under a key of its own for each feature. HasLookedToday compares it
    /// with the current day, so it turns false by itself when the day changes.
    /// </summary>
    private static void LookToday(Feature at) => DataManager.SetString(SaveTag.LookedDay + at, Today);

    // news from friends needn't slide in where the friends are in sight
    private void WhenAwayFromFriends(Action show)
    {
        if (menuState != MenuState.Friends && !_popupManager.IsShowPopupChatFriend)
            show();
    }

    private async void GetReportTicketAsync()
    {
        var response = await _playfabManager.ApiService.GetReportTicket();
        // On an error or an empty answer the player keeps the tickets known so far.
        if (!response.HasError && response.result?.data is { } tickets)
            Player.reportTicket = new PlayfabPlayerReportTicket { normalTicket = tickets.remainDailyTicket, vipTicket = (int)tickets.remainVipTicket };
    }

    private void GetClanLevelSettingsIfNeeded()
    {
        // Settings that are already there aren't asked for again. A failed answer stores nothing,
        // so a later call makes another attempt.
        if (GlobalData.Get<ClanLevelSettingsResponse>() is null)
            _backgroundTaskController.RunTask("GetClanLevelSetting", async () =>
            {
                var response = await _playfabManager.ApiService.GetClanLevelSettings();
                if (!response.HasError)
                    GlobalData.Set(response.result?.data);
            });
    }

    private void GetTitleNewsIfNeeded() => LoadOnce("GetTitleNews", static () => GlobalData.Get<List<TitleNews>>() is not null, GetTitleNewsAsync, UpdateNewsUI);

    private async Task GetTitleNewsAsync()
    {
        var response = await _playfabManager.ApiService.GetTitleNews();
        // A failed answer leaves GlobalData as it was. While the list is missing,
        // ShowNewsPopupIfNeeded shows a loading notice and the greeting at the first login keeps
        // waiting.
        if (!response.HasError && response.result?.data?.news is { } news)
            GlobalData.Set(news.ToList());
    }

    private void UpdateNewsUI()
    {
        // The news may arrive after home is gone, and then there is no mark left to set.
        if (!this.Exists())
            return;
        // The manager needs the list first, because the next line asks it whether something in
        // there is new.
        _newsManager.SetListNews(GlobalData.Get<List<TitleNews>>());
        MarkShelf(notificationNewsObj, _newsManager.IsNotifyNewsMenuButton());
    }

    // the three dots tell of what is new behind them
    private void MarkShelf(SceneObject mark, bool isNew)
    {
        // The mark has to be set first, as the shelf is worked out from both marks: when the news
        // is read but the bag still has something new, the dots stay lit.
        mark.SetActive(isNew);
        _goShelfNotice.SetActive(notificationNewsObj.Active || notificationBagObj.Active);
    }

    /// <summary>Shows or hides the button of a feature that opens with the player's level.</summary>
    private async Task ShowFeature(Feature feature)
    {
        var unlocked = homeManager.featureManager.IsFeatureUnlocked(feature, false);
        switch (feature)
        {
            case Feature.Event:
                _eventBtn.Object.SetActive(unlocked);
                break;
            case Feature.EventBig:
                // The button depends on the event's data, so the task that fetches it must end
                // first. The small event and the rank wait for their own tasks in the same way.
                await _taskGetEventBig;
                ShowEventBigButton(false);
                break;
            case Feature.EventSmall:
                await _taskGetEventSmall;
                ShowEventSmallButton();
                break;
            case Feature.LuckySpin:
                _dragonSpinnerBtn.Object.SetActive(unlocked && Setting.toggleSetting.isEnableDragonSpinner);
                break;
            case Feature.RemoveAds:
                // Three conditions have to hold together: the level has unlocked it, banners are
                // allowed at all, and the VIP level is below 4.
                removeAdsBtn.Object.SetActive(unlocked && Setting.isAllowShowBannerAds && Player.vipData.vipLevel < VipWithoutAdverts);
                break;
            case Feature.Bag:
                bagBtn.Object.SetActive(unlocked);
                // The mark was saved, so a new item that wasn't looked at is still marked after a
                // restart.
                SetNotificationForBag(DataManager.GetBool(SaveTag.NOTI_BAG));
                break;
            case Feature.Clan:
                // Turned round compared with the other features: the effect lies on the tab while
                // the clan is locked, and the tab itself stays.
                _clanTabEffect.Object.SetActive(!unlocked);
                break;
            case Feature.QBT:
                _qbtBtn.Object.SetActive(unlocked);
                break;
            case Feature.Leaderboard:
                leaderboardTrophyBtn.Object.SetActive(unlocked);
                break;
            case Feature.Rank:
                await _taskGetRank;
                // The rank menu needs the level and also a server on which the mode isn't locked.
                // Home may have been destroyed during the wait above.
                if (this.Exists())
                    _rankMenu.Object.SetActive(unlocked && !_dataAdmin.IsGameModeLocked(BattleType.Rank, DataAdmin.ServerCode));
                break;
        }
    }

    private async Task CheckUnlockedFeatureAndShowButton()
    {
        foreach (var feature in Enum.GetValues<Feature>())
        {
            // One feature after the other is awaited, so a slow event or rank task also holds back
            // the popup at the end.
            await ShowFeature(feature);
            if (!this.Exists())
                return;
        }

        // The size is measured after the loop, when the buttons have been shown or hidden.
        homeManager.panelMenu.UpdateContentSize();
        var features = homeManager.featureManager;
        var news = new List<Feature>();
        foreach (var rule in features.GetUnlockedFeature())
        {
            if (!features.IsNewFeatureUnlock(rule.feature))
                continue;
            // A feature that needs no popup is marked as unlocked right here. The others are
            // marked through the callback that the unlock popup receives.
            if (!rule.isShowUnlock)
                features.UnlockFeature(rule.feature);
            // the big event tells of itself when its button comes
            else if (rule.feature != Feature.EventBig || _eventBigBtn.Object.ActiveSelf)
                news.Add(rule.feature);
        }

        if (news.Count == 0)
            return;
        // The panels are opened before the popup is made, because it is given the buttons inside
        // them as destinations.
        homeManager.panelMenu.ExpandAllPanels();
        ShowPopupNewUnlockFeature(news);
    }

    /// <summary>
    /// The icon's key is the feature's name in lower case, so LuckySpin gives "icon_luckyspin". The
    /// big event uses the id of the one that runs, and has an empty key when none does. A feature
    /// without a button has no destination.
    /// </summary>
    private FeatureUnlockData GetFeatureUnlockData(Feature feature) => new()
    {
        feature = feature,
        icon = feature != Feature.EventBig ? "icon_" + feature.ToString().ToLowerInvariant()
            : GlobalData.Get<BigEventData>() is { } running ? "icon_event_big_" + running.eventId
            : "",
        rtfFlyToAnimDest = feature switch
        {
            Feature.Event => _eventBtn,
            Feature.EventBig => _eventBigBtn,
            Feature.LuckySpin => _dragonSpinnerBtn,
            Feature.RemoveAds => removeAdsBtn,
            Feature.FreeGemAds => shopTabBtn,
            Feature.Bag => bagBtn,
            Feature.Clan => clanTabBtn,
            Feature.QBT => _qbtBtn,
            Feature.Leaderboard => leaderboardTrophyBtn,
            Feature.Rank => _rankMenu.Box,
            _ => null,
        },
    };

    private void GetTutorialCheck()
    {
        if (GlobalData.Get<UserPublisherData>()?.dictData is not { } stored)
            return;
        // A value that is missing or can't be parsed leaves the setting as it is.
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

    // somebody who has come back twice without playing gets a hint
    private void CheckNoticePlayGame()
    {
        // The count must be exactly 6, so a player who passes it without seeing the hint isn't
        // asked later. One match played is enough to skip it.
        if (DataManager.GetBool(SaveTag.OPEN_NOTICE_POPUP) || DataManager.GetInt(SaveTag.COUNT_OPEN_GAME) != OpeningsBeforeNotice || Player.TotalMatch > 0)
            return;
        DataManager.SetBool(SaveTag.OPEN_NOTICE_POPUP, true);
        Queue(Constant.PATH_NOTICE_PLAY_POPUP, canvasMenuTf, popup => ((NoticePlayGamePopup)popup).InitData(
            true, Utilities.GetLocalize("NOTICE"), Utilities.GetLocalize("NOTICE_PLAY_GAME"), _btnGameMode.Click));
    }

    private async void CheckShowTutorialChooseServer()
    {
        var level = Player.levelData;
        // Only an untouched account gets the tutorial: level 1 with no experience. Missing level
        // data doesn't match the pattern either, and ends here.
        if (Setting.isTutorialQuickPlayComplete || level is not { level: 1, exp: 0 })
            return;
        TrackingService.LogTutorialBegin();
        _assetsManager.LoadSceneObject(Constant.PATH_TUTORIAL_FIRST_GAME_POPUP, canvasMenuTf, isAnimationScale: false);
        // Set before the save below is awaited, so a second call in the meantime doesn't open the
        // tutorial again.
        Setting.isTutorialQuickPlayComplete = true;

        // the first evening is for playing: news and offers greet from the next one on
        _gameManager.IsShowedNewsPopup = true;
        await _playfabManager.PlayerService.UpdateUserPublishData(new() { [PlayFabEquipmentKey.TutorialChoose] = "True" }, UserDataPermission.Public);
        // The cached copy follows when it holds the key; otherwise a later GetTutorialCheck would
        // read the old value and turn the flag back.
        if (GlobalData.Get<UserPublisherData>()?.dictData is { } stored && stored.ContainsKey(PlayFabEquipmentKey.TutorialChoose))
            stored[PlayFabEquipmentKey.TutorialChoose] = "True";
    }
}
