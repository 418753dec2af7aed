namespace Duskhollow;

/// <summary>The home screen, to which the player comes back after every match: its start, whom it listens to, and its end.</summary>
public sealed partial class HomeController : Component
{
    private const float NoticeSeconds = 2;

    [FromTemplate] private BannerManager _bannerManager = null!;

    // the player stands in the middle of the square
    [FromTemplate] private Box _tfCharacterHome = null!;

    private readonly GameInstaller _gameInstaller = GameInstaller.Instance;
    [Manager] private AssetsManager _assetsManager = null!;
    [Manager] private DataAdmin _dataAdmin = null!;
    [Manager] private GameManager _gameManager = null!;
    [Manager] private VlmMatchmaking _vlmMatchmaking = null!;
    [Manager] private PlayfabManager _playfabManager = null!;
    [Manager] private SoundManager _soundManager = null!;
    [Manager] private PlayerCountSystem _playerCountSystem = null!;
    [Manager] private PopupManager _popupManager = null!;
    [Manager] private InventoryManager _inventoryManager = null!;
    [Manager] private NewsManager _newsManager = null!;
    [Manager] private NotificationBannerManager _notificationBannerManager = null!;
    [Manager] private PWFManager _pWFManager = null!;
    [Manager] private GlobalChatManager _globalChatManager = null!;
    [Manager] private FriendChatManager _friendChatManager = null!;
    [Manager] private BackgroundTaskController _backgroundTaskController = null!;
    private Task _taskGetRank = Task.CompletedTask;
    private CharacterPrefab? characterPrefab_Home;

    /// <summary>Set by the hub, which is created first.</summary>
    public HomeManager homeManager { get; set; } = null!;

    private ClientSetting Setting => _dataAdmin.clientSettingSystemData.setting;

    private PlayfabPlayerData Player => _dataAdmin.playerData;

    private static Box canvasOverlayTf => UtilityUI.canvasOverlayTf!;

    private static Box canvasMenuTf => UtilityUI.LowPopupContainerTf!;

    protected override void OnCreate()
    {
        _gameManager.SetCurrentScene(ScreenGame.Home);
        TrackEnterMenu();
        _btnGameMode.Clicked += BtnGameMode_OnClicked;
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
        ListenEventInHome();
        GetTutorialCheck();
        Game.Current.Keyboard.Listen(Key.Escape, this, GoBack);
        LoadDataBackground();
        _goBlock.SetActive(false);
    }

    protected override void OnFirstFrame()
    {
        AddActionForButton();
        SettingUI();
        homeManager.clanManager.Init();
        SetUpShopEntries();
        SetUpEventEntries();
        _globalChatMenu.Setup();
        SetUpServerChat();
        ShowFigure();
        _gameInstaller.GetManager<MobileNotificationManager>().EnableNotification(
            _gameInstaller.GetManager<RemoteConfigManager>().GetValue<bool>(RemoteConfigName.ENABLE_LOCAL_PUSH_NOTIFICATION) && GameManager.IsQualifyToEnablePushNotification());
        CheckShowTutorial();
        _playerCountSystem.StartUpdatePlayerOnlineRoutine();
        ShowRateReviewPopup();
        ShowDiscountEventIfNeeded();
        ShowJoinGroupIfNeeded();
        ShowPopupEventSummerIfNeeded();
        SetListenerInfoButtons();
        _bannerManager.Init(this);
        _gameInstaller.GetManager<FeatureRedirectManager>().CheckForRedirect();
        _gameInstaller.GetManager<FxCurrency>().SetTargetPosition(CurrencyInFx.fragcommon, inventoryTabBtn);
        homeManager.controllerHomePlayerInfo.HidePlayerInfo();
    }

    protected override void OnDestroyed()
    {
        this.PostEvent(new OnHomeDestroySignal());
        GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;
        ClearAllPopup();
        RemoveListenEventInHome();
        StopRoutines();
    }

    // nothing here is waited for: home shows at once, and fills up
    private void LoadDataBackground()
    {
        _ = _gameInstaller.GetManager<HubManager>().DisconnectStaleHubIfNeeded();
        _pWFManager.ReconnectRoom();
        GetReportTicketAsync();
        GetMailAsync();
        _taskGetRank = GetPlayerRankAsync();
        Ping();
        GetBattlePassDataIfNeeded();
        CheckReadOnlyDataAsync();
        GetClanLevelSettingsIfNeeded();
        GetTitleNewsIfNeeded();
        LoadEvents();
    }

    /// <summary>Fetches something that every later home knows as well, and shows it.</summary>
    private void LoadOnce(string task, Func<bool> isKnown, Func<Task> load, Action show) => Start(async routine =>
    {
        // the home before this one may still be asking
        await routine.Until(() => !_backgroundTaskController.IsTaskRunning(task));
        if (isKnown())
            show();
        else
            _backgroundTaskController.RunTask(task, load, show);
    });

    private void ListenEventInHome()
    {
        this.RegisterListener<SetActiveHomeCharacterPrefabHomeSignal>(SetActiveCharacterHome);
        this.RegisterListener<PlayfabPlayerData>(OnPlayerDataChange);
        this.RegisterListener<GoToSignal>(OnGoToEvent);
        this.RegisterListener<OnChangeLanguageSignal>(OnLanguageChanged);
        this.RegisterListener<BuyZodiacSuccessSignal>(OnStarSignBought);
        _popupManager.OnShowMatchingPopup += MatchingGame;
        _popupManager.OnShowInfoClanPopup += ShowPopupClanInfo;
        _popupManager.OnShowBattlePassPopup += ShowBattlePass;
        _gameInstaller.GetManager<FeatureRedirectManager>().OpenPopupByTypeEvent += OpenPopupByType;
        _playerCountSystem.OnUpdateUserOnline += OnPlayerOnlineUpdated;
        _vlmMatchmaking.RegisterRefreshTokenAction();
        ListenToParty();
        _vlmMatchmaking.OnDisableMatching += DisableMatching;
        _vlmMatchmaking.OnCancelReconnect += StartNewsPopups;
        _friendChatManager.OnNewFriendMsg += CheckFriendNoti;
        _notificationBannerManager.OnFriendChatMessage = WhenAwayFromFriends;
        _notificationBannerManager.OnFriendChatNotiNotInFriendMenu = WhenAwayFromFriends;
        _notificationBannerManager.OnFriendNotiUpdate = static update => update();
        reportMessage.OnReceiveMail += CheckNotificationNewInboxMail;
        BagPopup.OnGotoPopup += OpenPopupByType;
    }

    private void RemoveListenEventInHome()
    {
        _popupManager.OnShowMatchingPopup -= MatchingGame;
        _popupManager.OnShowInfoClanPopup -= ShowPopupClanInfo;
        _popupManager.OnShowBattlePassPopup -= ShowBattlePass;
        _gameInstaller.GetManager<FeatureRedirectManager>().OpenPopupByTypeEvent -= OpenPopupByType;
        _playerCountSystem.OnUpdateUserOnline -= OnPlayerOnlineUpdated;
        _playerCountSystem.StopUpdatePlayerOnlineRoutine();
        _vlmMatchmaking.RemoveRefreshTokenAction();
        StopListeningToParty();
        _vlmMatchmaking.OnDisableMatching -= DisableMatching;
        _vlmMatchmaking.OnCancelReconnect -= StartNewsPopups;
        _friendChatManager.OnNewFriendMsg -= CheckFriendNoti;
        _notificationBannerManager.OnFriendChatMessage = _notificationBannerManager.OnFriendChatNotiNotInFriendMenu = _notificationBannerManager.OnFriendNotiUpdate = null;
        reportMessage.OnReceiveMail -= CheckNotificationNewInboxMail;
        BagPopup.OnGotoPopup -= OpenPopupByType;
        RemoveShopEntries();
        RemoveEventEntries();
        _dataAdmin.StopCheckDiscountEventTime();
        _dataAdmin.StopRankTime();
    }

    // the popups of home go with it, whether they show or wait; dialogs of others stay
    private void ClearAllPopup()
    {
        foreach (var popup in _stackPopup)
            if (popup.Exists())
                popup.Object.DestroyNow();
        _stackPopup.Clear();
        if (UtilityUI.LowPopupContainerTf.Exists())
            UtilityUI.LowPopupContainerTf.Object.DestroyChildren();
    }

    private async void CheckReadOnlyDataAsync()
    {
        await LoadReadOnlyData();
        if (!this.Exists())
            return;
        CheckClaimableDailyQuest(_goNotifyDailyQuest);
        CheckReconnectMatchAndShowPopup();
    }

    private async Task LoadReadOnlyData()
    {
        _dictReadOnlyData = await _playfabManager.PlayerService.GetUserReadOnlyData([PlayFabEquipmentKey.DailyQuestKey, PlayFabEquipmentKey.IAPFirstTime], Player.playerId);
        if (!_dictReadOnlyData.TryGetValue(PlayFabEquipmentKey.DailyQuestKey, out var stored) || Utilities.DeserializeObject<DailyQuestRes>(stored) is not { } quests)
            return;
        GlobalData.Set(new QuestProgress
        {
            lsDailyQuest = Utilities.SortQuest(quests.lsQuestRecord ?? []),
            todayBigReward = quests.todayBigReward,
            piggyBankStatus = quests.piggyBank,
        });
    }

    private async void OnPlayerDataChange(PlayfabPlayerData playerData)
    {
        _ = ShowFeature(Feature.RemoveAds);
        if (playerData.vipData.vipLevel > 0)
            await GetPlayerRankAsync();
    }

    // texts that code has written stay in the old language
    private void OnLanguageChanged(OnChangeLanguageSignal signal)
    {
        LoadIconServerMatching();
        UpdateNewsUI();
        if (_btnBattlePass.Object.ActiveSelf)
            UpdateBattlePassButton();
        _taskGetRank = GetPlayerRankAsync();
    }

    private void OnGlobalDataUpdated(Type type)
    {
        if (type == typeof(QuestProgress))
            CheckClaimableDailyQuest(_goNotifyDailyQuest);
        else if (type == typeof(DailyData))
            Utilities.SetActive(_goNotifyDailyLogin, HasNewGift);
        else if (type == typeof(PlayerSpinData))
            ShowDragonSpinNotifyIfNeeded();
        else if (type == typeof(SkinCollection))
            ShowFigure();
    }

    private void ShowFigure()
    {
        if (GlobalData.Get<SkinCollection>() is null)
            return;
        _inventoryManager.GetSkinCollection();
        if (characterPrefab_Home is null)
        {
            var figure = _assetsManager.LoadSceneObject(Constant.PATH_CHARACTER_SKIN, _tfCharacterHome, isAnimationScale: false);
            characterPrefab_Home = figure.Get<CharacterPrefab>()!;
        }

        characterPrefab_Home.SetData(new SkinCharacter(_inventoryManager.GetSkinCharacter(_inventoryManager.gender)), _tfCharacterHome);
    }

    // profiles show the same figure, larger
    private void SetActiveCharacterHome(SetActiveHomeCharacterPrefabHomeSignal signal)
    {
        if (!signal.IsActive || _gameManager.screen is ScreenGame.Home or ScreenGame.Friend or ScreenGame.ChatWithFriend or ScreenGame.PlayWithFriends
                or ScreenGame.Matching or ScreenGame.Clan or ScreenGame.ChooseGameMode)
            SetActiveCharacterHomeAction(signal.IsActive);
    }

    private void SetActiveCharacterHomeAction(bool isActive) => characterPrefab_Home?.Object.SetActive(isActive);

    // the ticket tells the name and the picture
    private async void RefreshToken()
    {
        if (_dataAdmin.playerAccessToken is not { } token)
            return;
        UtilityUI.ShowLoadingWaiting(true);
        try
        {
            await token.RefreshToken();
        }
        finally
        {
            UtilityUI.ShowLoadingWaiting(false);
        }
    }

    private void Ping() => _playfabManager.PlayerService.UpdateUserOnlineLastTime();

    private void Notice(string key, string? value = null) =>
        _popupManager.ShowNotice(canvasOverlayTf, Utilities.GetLocalizeParameter(Utilities.GetLocalize(key), value), NoticeSeconds);

    private void TrackEnterMenu()
    {
        TrackingService.LogEvent(TrackingEventName.ENTER_MENU_EVENT, TrackingService.BuildAllScreenParameter(Player));
        _gameInstaller.GetManager<TrackingNewUser>().TrackNewUserRepeatEvent(TrackingEventName.Z_ENTER_MENU, Player.TotalMatch + 1);
    }
}
