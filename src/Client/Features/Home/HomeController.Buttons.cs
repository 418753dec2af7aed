/*
 * Binds the buttons of home to what they open, and lets other code open the same views by a
 * PopupHomeType. AddActionForButton attaches the handlers, many of them through Lead, which loads
 * a view under a parent box and can report the screen. OpenPopupByType then mostly clicks the
 * matching button instead of opening the view itself, so a link or a signal runs the same handlers
 * as a tap. That path therefore depends on the handlers having been attached first.
 */
namespace Duskhollow;

// Where the buttons of home lead, also when other screens, news and links press them.
public sealed partial class HomeController
{
    [FromTemplate] private Button rolesBtn = null!;
    [FromTemplate] private Button settingBtn = null!;
    [FromTemplate] private Button leaderboardTrophyBtn = null!;
    [FromTemplate] private Button bagBtn = null!;
    [FromTemplate] private Button inboxMailBtn = null!;
    [FromTemplate] private Button reportInfoBtn = null!;
    [FromTemplate] private Button vipInfoBtn = null!;
    [FromTemplate] private Button newsBtn = null!;
    [FromTemplate] private Button buyGoldBtn = null!;
    [FromTemplate] private Button buyGemBtn = null!;
    [FromTemplate] private Button _btnBuyGem = null!;
    [FromTemplate] private Button gemBtnInShop = null!;
    [FromTemplate] private Button _dailyLoginBtn = null!;
    [FromTemplate] private Button _dailyQuestBtn = null!;
    [FromTemplate] private Button _qbtBtn = null!;
    [FromTemplate] private Button _btnDiscord = null!;
    [FromTemplate] private Button _btnCouple = null!;
    [FromTemplate] private Button _btnQuickPlayInfo = null!;
    [FromTemplate] private Button _btnRankedPlayInfo = null!;

    [FromTemplate] private Text _txtName = null!;

    /// <summary>Opens one of home's views, as a tap on its button does.</summary>
    public void OpenPopupByType(PopupHomeType type)
    {
        // ShowNewsPopupIfNeeded sets this field to News while it fills its popup and to None when
        // that closes, so a second request for news in between ends here.
        if (_currentHomeScreen == type)
        {
            Log.Info(nameof(HomeController), $"Home screen {type} already opened");
            return;
        }

        // These four are opened by their methods and return before a button is looked up.
        switch (type)
        {
            case PopupHomeType.ChangeName:
                ChangeName();
                return;
            case PopupHomeType.BattlePass:
                ShowBattlePass();
                return;
            case PopupHomeType.ChangeAvatar:
                ChangeAvatar();
                return;
            case PopupHomeType.DragonSpin:
                ShowDragonSpin();
                return;
        }

        // A type without an arm here, or a season whose button is hidden, gives null, and then the
        // request passes without effect.
        var button = type switch
        {
            PopupHomeType.Rank or PopupHomeType.Quick => _btnGameMode,
            PopupHomeType.Gold => buyGoldBtn,
            PopupHomeType.Gem => buyGemBtn,
            PopupHomeType.Setting => settingBtn,
            PopupHomeType.Leaderboard => leaderboardTrophyBtn,
            PopupHomeType.Bag => bagBtn,
            PopupHomeType.Mail => inboxMailBtn,
            PopupHomeType.Vip => vipInfoBtn,
            PopupHomeType.Server => btn_server_matching,
            PopupHomeType.DailyQuest => _dailyQuestBtn,
            PopupHomeType.QBT => _qbtBtn,
            PopupHomeType.News => newsBtn,
            PopupHomeType.EventResale => _eventBtn,
            PopupHomeType.EventBig => _eventBigBtn,
            PopupHomeType.EventSmall => _eventSmallBtn,
            PopupHomeType.StartPack => startedPackBtn,
            PopupHomeType.RemoveAds => removeAdsBtn,
            PopupHomeType.IapShop => _iapShopBtn,
            PopupHomeType.Zodiac => _zodiacShopBtn,
            PopupHomeType.CoupleRingShop => shopTabBtn,
            // a season that is over has no button any more
            PopupHomeType.Noel when _noel2020EventBtn.Object.ActiveSelf => _noel2020EventBtn,
            PopupHomeType.Summer when _btnSummer2021.Object.ActiveSelf => _btnSummer2021,
            _ => null,
        };
        button?.Click();
        // The click above has to come first: it opens the shop tab, and only then is there a
        // section to jump to.
        if (type == PopupHomeType.CoupleRingShop)
            homeManager.currencyViewController.JumpToSection(ShopSectionType.CoupleRing);
    }

    /// <summary>
    /// The popup receives the name's Text itself along with RefreshToken, the same token that
    /// ChangeAvatar hands over.
    /// </summary>
    private void ChangeName() => _popupManager.ShowPopup<ChangeInfoPopup>(canvasOverlayTf).InitData(_txtName, RefreshToken);

    private void ChangeAvatar() => _popupManager.ShowPopup<ChangeAvatarPopup>(canvasOverlayTf).SetData(Player, RefreshToken, AvatarTab.Avatar);

    private void OnGoToEvent(GoToSignal signal) => OpenPopupByType(signal.popupHomeType);

    /// <summary>
    /// Handlers are added and not replaced, so this must run once for each home: a second run would
    /// make one tap open its view twice.
    /// </summary>
    private void AddActionForButton()
    {
        homeTabBtn.Clicked += HomeTabClick;
        shopTabBtn.Clicked += ShopTabClick;
        inventoryTabBtn.Clicked += InventoryTabClick;
        friendTabBtn.Clicked += FriendTabClick;
        clanTabBtn.Clicked += ClanTabClick;
        btn_server_matching.Clicked += ServerMatchingClicked;
        rolesBtn.Clicked += LearnRolesClick;
        newsBtn.Clicked += ShowNewsPopupIfNeeded;

        buyGemBtn.Clicked += BuyGemBtnClick;
        _btnBuyGem.Clicked += BuyGemBtnClick;
        gemBtnInShop.Clicked += BuyGemBtnClick;
        Lead(settingBtn, Constant.PATH_SETTING_POPUP, canvasOverlayTf);
        Lead(leaderboardTrophyBtn, Constant.PATH_LEADERBOARD_POPUP, canvasMenuTf, TrackingEventName.ENTER_LEADBOARD_EVENT);
        // Binds the buttons of the daily gift and the dragon's wheel, and asks for the wheel's
        // data if it is missing.
        SetUpGifts();
        _dailyQuestBtn.Clicked += OpenQuests;
        _btnBattlePass.Clicked += ShowBattlePass;
        Lead(bagBtn, Constant.PATH_BAG_POPUP, canvasMenuTf, TrackingEventName.ENTER_BAG_EVENT);
        // This second handler runs after the one that Lead added, so the bag is loaded before its
        // mark is cleared.
        bagBtn.Clicked += () => SetNotificationForBag(false);
        inboxMailBtn.Clicked += OpenMailbox;
        Lead(reportInfoBtn, Constant.PATH_REPORT_INFO_POPUP, canvasOverlayTf);
        vipInfoBtn.Clicked += () =>
        {
            Ping();
            // The list is read at the tap, so a ShopPack that arrived after the binding is used;
            // without one the popup gets an empty list.
            VipInfoPopup.Open(GlobalData.Get<ShopPack>()?.lsVipModel ?? []);
        };
        Lead(_qbtBtn, Constant.PATH_QBT_MODE_POPUP, canvasMenuTf, TrackingEventName.ENTER_QBT_EVENT);
        _btnCouple.Clicked += () =>
        {
            // With a minimum of 5, level 4 gets the notice and level 5 opens the popup. When the
            // setting or its minimum is absent, the pattern doesn't match and the popup opens.
            if (GlobalData.Get<CoupleSetting>()?.minLevelToUnlockCouple is { } level && Player.levelData.level < level)
                Notice("NOT_ENOUGH_LEVEL_TO_UNLOCK_COUPLE", $"{level}");
            else
                _assetsManager.LoadSceneObject(Constant.PATH_COUPLE_POPUP, canvasMenuTf);
        };
        _btnDiscord.Clicked += () =>
            _popupManager.ShowPopupGenericConfirm(Utilities.GetLocalize("REDIRECT_TO_DISCORD"), () => OutsideLink.Open(Setting.discordUrl), "NOTICE");
    }

    /// <summary>Binds a button to the view that it opens.</summary>
    private void Lead(Button button, string key, Box parent, string? screenEvent = null) => button.Clicked += () =>
    {
        Ping();
        _assetsManager.LoadSceneObject(key, parent);
        // A button bound without a screenEvent opens its view and reports nothing, as the settings
        // do.
        if (screenEvent is not null)
            ScreenTracking.Enter(screenEvent);
    };

    private void OpenQuests()
    {
        Ping();
        var quests = _popupManager.ShowPopup<QuestsMenuController>(Constant.PATH_QUEST_MENU, canvasMenuTf);
        // The quest menu gets its two battle pass callbacks before its data, so they are in place
        // when the daily tab is filled.
        quests.SetAction(ShowFxBattlePass, IncreaseBattlePassExp);
        quests.SetData(QuestsTab.DailyQuest);
    }

    private void LearnRolesClick()
    {
        Ping();
        _popupManager.ShowViewRolePopup();
    }

    private void SetListenerInfoButtons()
    {
        // The text is looked up at the click and not at the binding, so it follows the language in
        // use at that moment.
        _btnQuickPlayInfo.Clicked += () => _popupManager.ShowPopupGenericInfo(Utilities.GetLocalize("QUICK_PLAY_INFORMATION"));
        _btnRankedPlayInfo.Clicked += () => _popupManager.ShowPopupGenericInfo(Utilities.GetLocalize("RANK_PLAY_INFORMATION"));
    }
}
