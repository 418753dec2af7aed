/*
 * Runs the home screen from its creation to its end and sends the player on to popups, views and
 * tabs. OnCreate subscribes to events and starts loading the clan settings; OnFirstFrame then
 * wires the buttons, sets up the panels and shows the figure; OnDestroyed undoes the subscriptions
 * to the longer-lived sources. Requests to open a view, from a GoToSignal or a direct call, meet
 * in OpenPopupByType, which calls another part of home or clicks the button that a tap would. The
 * figure and the couple lock are worked out again when the data behind them changes.
 */
namespace Duskhollow;

/// <summary>The home screen, to which the player comes back after every match: its life, its figure, and where its buttons lead.</summary>
public sealed partial class HomeController : HomePart
{
    [FromTemplate] private BannerManager _bannerManager = null!;

    // the player stands in the middle of the square
    [FromTemplate] private Box _tfCharacterHome = null!;

    [FromTemplate] private Button settingBtn = null!;
    [FromTemplate] private Button leaderboardTrophyBtn = null!;
    [FromTemplate] private Button bagBtn = null!;
    [FromTemplate] private Button reportInfoBtn = null!;
    [FromTemplate] private Button vipInfoBtn = null!;
    [FromTemplate] private Button _qbtBtn = null!;
    [FromTemplate] private Button _btnDiscord = null!;
    [FromTemplate] private Button _btnCouple = null!;
    [FromTemplate] private Image _imgCoupleLock = null!;
    [FromTemplate] private Button _btnQuickPlayInfo = null!;
    [FromTemplate] private Button _btnRankedPlayInfo = null!;
    [FromTemplate] private Text _txtName = null!;

    [FromTemplate] private Box serverChatPanel = null!;
    [FromTemplate] private Button openServerChatPanelBtn = null!;
    [FromTemplate] private Button closeServerChatPanelBtn = null!;
    [FromTemplate] private ChatServerViewController chatServerViewController = null!;

    // the ways into home's views
    [FromTemplate] private Dictionary<PopupHomeType, Button> _views = null!;

    private readonly GameInstaller _gameInstaller = GameInstaller.Instance;
    [Manager] private InventoryManager _inventoryManager = null!;
    [Manager] private NotificationBannerManager _notificationBannerManager = null!;
    [Manager] private FriendChatManager _friendChatManager = null!;
    [Manager] private FriendManager _friendManager = null!;
    [Manager] private CoupleController _coupleController = null!;
    /// <summary>
    /// Null until ShowFigure first finds a SkinCollection; from then on the same figure is dressed
    /// anew.
    /// </summary>
    private CharacterPrefab? characterPrefab_Home;

    /// <summary>Which view is open, if it can be told.</summary>
    internal PopupHomeType OpenView { get; set; }

    /// <summary>Opens one of home's views, as a tap on its button does.</summary>
    public void OpenPopupByType(PopupHomeType type)
    {
        // Stops a second copy of the view that OpenView names. This method doesn't set OpenView
        // itself, so the check is only as good as what was stored there.
        if (OpenView == type)
        {
            Log.Info(nameof(HomeController), $"Home screen {type} already opened");
            return;
        }

        switch (type)
        {
            // Nothing is opened here, yet the types need their own case: in the default one they
            // could end in the notice that the view isn't open yet.
            case PopupHomeType.None or PopupHomeType.DailyLogin or PopupHomeType.SingleOffer or PopupHomeType.MultipleOffer:
                // the popup queue of home opens these
                break;
            case PopupHomeType.ChangeName:
                ChangeName();
                break;
            case PopupHomeType.BattlePass:
                Part<HomePass>().ShowBattlePass();
                break;
            case PopupHomeType.ChangeAvatar:
                ChangeAvatar();
                break;
            case PopupHomeType.DragonSpin:
                ShowDragonSpin();
                break;
            // With the setting off, the guard fails and the type falls to the default case, where
            // a visible button in _views, or else the notice, decides.
            case PopupHomeType.Zodiac when Setting.toggleSetting.isEnableZodiacShop:
                // home has no button for them while they can't be given as gifts, but the shop sells them all the same
                Part<HomeShop>().ZodiacBtnClick();
                break;
            case PopupHomeType.CoupleRingShop:
                // The shop has to become the open tab first; the jump only picks the section
                // within it.
                shopTabBtn.Click();
                homeManager.currencyViewController.JumpToSection(ShopSectionType.CoupleRing);
                break;
            default:
                // what isn't open to the player, or is over, has no button
                if (_views.GetValueOrDefault(type) is { Object.ActiveSelf: true } button)
                    button.Click();
                else
                    Notices.Show("NOT_OPEN_YET");
                break;
        }
    }

    /// <inheritdoc cref="HomeQueue.PushPopupToStack"/>
    public void PushPopupToStack(BasePopup popup) => Part<HomeQueue>().PushPopupToStack(popup);

    /// <inheritdoc cref="HomeDay.ShowDragonSpin"/>
    public void ShowDragonSpin() => Part<HomeDay>().ShowDragonSpin();

    /// <summary>
    /// Subscribing comes before the figure is first tried in OnFirstFrame. Skins that arrive in
    /// between reach OnGlobalDataUpdated, and those that were there earlier are found by
    /// OnFirstFrame itself.
    /// </summary>
    protected override void OnCreate()
    {
        Screens.SetCurrentScene(ScreenGame.Home);
        TrackEnterMenu();
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
        ListenEventInHome();
        Game.Current.Keyboard.Listen(Key.Escape, this, GoBack);
        // Not awaited: home goes on being built while an old connection is closed.
        _gameInstaller.GetManager<HubManager>().DisconnectStaleHubIfNeeded().Forget();
        Ping();
        GetClanLevelSettingsIfNeeded();
    }

    protected override void OnFirstFrame()
    {
        AddActionForButton();
        SettingUI();
        homeManager.clanManager.Init();
        SetUpServerChat();
        ShowFigure();
        // Both the remote switch and the check of the player must say yes; when the switch is off,
        // the second isn't asked.
        _gameInstaller.GetManager<MobileNotificationManager>().EnableNotification(
            _gameInstaller.GetManager<RemoteConfigManager>().GetValue<bool>(RemoteConfigName.ENABLE_LOCAL_PUSH_NOTIFICATION) && GameManager.IsQualifyToEnablePushNotification());
        _bannerManager.Init();
        _gameInstaller.GetManager<FxCurrency>().SetTargetPosition(CurrencyInFx.fragcommon, inventoryTabBtn);
        // The tabs hide this only on a change of tab, and the first showing of home is none.
        homeManager.controllerHomePlayerInfo.HidePlayerInfo();
    }

    /// <summary>
    /// GlobalData and the managers can outlive this screen. A handler left with them would keep the
    /// old home in memory and call into it after its end.
    /// </summary>
    protected override void OnDestroyed()
    {
        this.PostEvent(new OnHomeDestroySignal());
        GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;
        RemoveListenEventInHome();
        StopRoutines();
    }

    private void ListenEventInHome()
    {
        this.RegisterListener<SetActiveHomeCharacterPrefabHomeSignal>(SetActiveCharacterHome);
        this.RegisterListener<GoToSignal>(OnGoToEvent);
        this.RegisterListener<PlayfabPlayerData>(_ => ShowCoupleLock());
        this.RegisterListener<CoupleDataUpdateSignal>(_ => ShowCoupleLock());
        _friendChatManager.OnNewFriendMsg += CheckFriendNoti;
        // These two are assigned and not added, so each holds one receiver, and a later assignment
        // replaces it. The events with += have to be taken off by the same method.
        _notificationBannerManager.OnFriendChatMessage = WhenAwayFromFriends;
        _notificationBannerManager.OnFriendChatNotiNotInFriendMenu = WhenAwayFromFriends;
    }

    private void RemoveListenEventInHome()
    {
        _friendChatManager.OnNewFriendMsg -= CheckFriendNoti;
        _notificationBannerManager.OnFriendChatMessage = _notificationBannerManager.OnFriendChatNotiNotInFriendMenu = null;
    }

    /// <summary>The level that the player still needs to find somebody for life; null when it is reached. Whoever was found or asked by somebody needs none.</summary>
    private int? CoupleLevel => _coupleController is { CoupleId: "", lsCoupleRequest.Count: 0 }
        && GlobalData.Get<CoupleSetting>()?.minLevelToUnlockCouple is { } level && Player.levelData.level < level ? level : null;

    private void SettingUI()
    {
        SetUIMenuFollowScreen();
        // Home's panel is left out because it is the tab shown first. The others get their alpha
        // back in AnimationChangeTab when they are chosen.
        foreach (var panel in (Box[])[inventoryUIPanel, shopUIPanel, friendUIPanel, clanUIPanel])
            panel.Alpha = 0;
        CheckFriendNoti();
        _btnCouple.Object.SetActive(Setting.technicalSetting.coupleClientSetting.isEnableCoupleFeature);
        ShowCoupleLock();
        _btnDiscord.Object.SetActive(Setting.isShowDiscordButton);
    }

    /// <summary>
    /// If the setting asks for level 10, a player of level 7 without a partner or request sees the
    /// lock, and at level 10 it goes. While the setting isn't loaded, CoupleLevel is null and no
    /// lock shows.
    /// </summary>
    private void ShowCoupleLock() => _imgCoupleLock.Object.SetActive(CoupleLevel is not null);

    // also tells of what was unread when the game ended the last time
    private void CheckFriendNoti()
    {
        // Without new messages the news counts as seen, unless a friend request is waiting, which
        // must stay marked until the player looks.
        if (!_friendChatManager.IsHaveNewFriendMsg())
        {
            if (!_notificationBannerManager.HasFriendRequest)
                _friendManager.SeeNews();
            return;
        }

        // The data is updated before the signal goes out, so that whoever redraws on the signal
        // finds the new state.
        Screens.redNotiDataCenter.UpdateNotiData(RedDotNotificationKey.FRIEND_UPDATE);
        this.PostEvent(new RedNotiDataHaveUpdatedSignal());
    }

    // news from friends needn't slide in where the friends are in sight
    private void WhenAwayFromFriends(Action show)
    {
        // What is held back here is dropped and not kept for later: show simply isn't called.
        if (!Screens.IsCurrentScreen(ScreenGame.Friend) && !Popups.IsShowPopupChatFriend)
            show();
    }

    private void GetClanLevelSettingsIfNeeded() => LoadOnce("GetClanLevelSetting", static () => GlobalData.Get<ClanLevelSettingsResponse>() is not null, async () =>
    {
        var response = await Playfab.ApiService.GetClanLevelSettings();
        // After an error nothing is stored, so the clan tab goes on answering with its loading
        // notice.
        if (!response.HasError)
            GlobalData.Set(response.result?.data);
    });

    /// <summary>
    /// Called for many kinds of data; only new skins change how the figure looks.
    /// </summary>
    private void OnGlobalDataUpdated(Type type)
    {
        if (type == typeof(SkinCollection))
            ShowFigure();
    }

    /// <summary>
    /// May be called again and again: it does nothing before the skins are loaded, creates the
    /// figure once, and after that only puts the current outfit on it.
    /// </summary>
    private void ShowFigure()
    {
        if (GlobalData.Get<SkinCollection>() is null)
            return;
        if (characterPrefab_Home is null)
        {
            var figure = Assets.LoadSceneObject(Constant.PATH_CHARACTER_SKIN, _tfCharacterHome, isAnimationScale: false);
            characterPrefab_Home = figure.Get<CharacterPrefab>()!;
        }

        // The gender is read at each call, so a change of it shows the next time this runs.
        characterPrefab_Home.SetData(_inventoryManager.GetSkinCharacter(_inventoryManager.gender), _tfCharacterHome);
    }

    // an open profile hides home's figure, which would stand behind the larger one in it. It may be closed over another tab, and the figure has to be back all the same
    private void SetActiveCharacterHome(SetActiveHomeCharacterPrefabHomeSignal signal) => characterPrefab_Home?.Object.SetActive(signal.IsActive);

    /// <summary>
    /// The popup gets the text field of home itself and RefreshToken as its callback, so that a new
    /// name can reach both the screen and the token.
    /// </summary>
    private void ChangeName() => Popups.ShowPopup<ChangeInfoPopup>(canvasOverlayTf).InitData(_txtName, RefreshToken);

    private void ChangeAvatar() => Popups.ShowPopup<ChangeAvatarPopup>(canvasOverlayTf).SetData(Player, RefreshToken, AvatarTab.Avatar);

    // others see the name and the picture that stand in the access token
    private async void RefreshToken()
    {
        // Without a token there is nothing to renew, and the change made in the popup stands all
        // the same.
        if (Admin.playerAccessToken is not { } token)
            return;
        await Waiting.For(token.RefreshToken());
    }

    private void OnGoToEvent(GoToSignal signal) => OpenPopupByType(signal.popupHomeType);

    /// <summary>
    /// Must run once for each home: the handlers are added, so a second run would make one tap act
    /// twice.
    /// </summary>
    private void AddActionForButton()
    {
        homeTabBtn.Clicked += HomeTabClick;
        shopTabBtn.Clicked += ShopTabClick;
        inventoryTabBtn.Clicked += InventoryTabClick;
        friendTabBtn.Clicked += FriendTabClick;
        clanTabBtn.Clicked += ClanTabClick;
        Lead(settingBtn, Constant.PATH_SETTING_POPUP, canvasOverlayTf);
        Lead(leaderboardTrophyBtn, Constant.PATH_LEADERBOARD_POPUP, canvasMenuTf, TrackingEventName.ENTER_LEADBOARD_EVENT);
        Lead(bagBtn, Constant.PATH_BAG_POPUP, canvasMenuTf, TrackingEventName.ENTER_BAG_EVENT);
        // Comes on top of the way into the popup: the tap that opens the bag also takes its
        // notification away.
        bagBtn.Clicked += () => Part<HomeMail>().SetNotificationForBag(false);
        Lead(reportInfoBtn, Constant.PATH_REPORT_INFO_POPUP, canvasOverlayTf);
        Lead(_qbtBtn, Constant.PATH_QBT_MODE_POPUP, canvasMenuTf, TrackingEventName.ENTER_QBT_EVENT);
        vipInfoBtn.Clicked += () =>
        {
            Ping();
            // Before the shop's data is loaded, the popup opens with an empty list instead of
            // failing.
            VipInfoPopup.Open(GlobalData.Get<ShopPack>()?.lsVipModel ?? []);
        };
        _btnCouple.Clicked += () =>
        {
            // Worked out at the tap and not when the button is wired, so a level gained or a
            // request received since then counts.
            if (CoupleLevel is { } level)
                Notices.Show(Utilities.GetLocalizeParameter(Utilities.GetLocalize("NOT_ENOUGH_LEVEL_TO_UNLOCK_COUPLE"), $"{level}"));
            else
                Assets.LoadSceneObject(Constant.PATH_COUPLE_POPUP, canvasMenuTf);
        };
        _btnDiscord.Clicked += () =>
            Popups.ShowPopupGenericConfirm(Utilities.GetLocalize("REDIRECT_TO_DISCORD"), () => OutsideLink.Open(Setting.discordUrl), "NOTICE");
        _btnQuickPlayInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("QUICK_PLAY_INFORMATION"));
        _btnRankedPlayInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("RANK_PLAY_INFORMATION"));
    }

    // only developers see it: the service has no such rooms yet
    private void SetUpServerChat()
    {
        var isOffered = Platform.Current.Deployment.DeveloperTools;
        serverChatPanel.Object.SetActive(isOffered);
        openServerChatPanelBtn.Object.SetActive(isOffered);
        if (!isOffered)
            return;
        // The panel stays active while closed, so it has to let taps through to what lies under
        // it.
        serverChatPanel.BlocksPointer = false;
        openServerChatPanelBtn.Clicked += () =>
        {
            // The messages are asked for at every opening, before the panel begins to appear.
            chatServerViewController.GetDataAndLoadScrollChat();
            Show(true);
        };
        closeServerChatPanelBtn.Clicked += () => Show(false);

        // Taps follow the new state at once, while the picture takes 0.2 seconds: a closing panel
        // already lets them through as it fades.
        void Show(bool open)
        {
            serverChatPanel.BlocksPointer = open;
            serverChatPanel.FadeTo(open ? 1 : 0, 0.2f);
        }
    }

    private void TrackEnterMenu()
    {
        TrackingService.LogEvent(TrackingEventName.ENTER_MENU_EVENT, TrackingService.BuildAllScreenParameter(Player));
        // The number sent is one more than the matches played, so a player without any match
        // reports 1.
        _gameInstaller.GetManager<TrackingNewUser>().TrackNewUserRepeatEvent(TrackingEventName.Z_ENTER_MENU, Player.TotalMatch + 1);
    }
}
