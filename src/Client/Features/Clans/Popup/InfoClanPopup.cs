/*
 * Frames a clan's pages and decides which of them are shown, for the player's own clan or for
 * another one. SetData picks the loader: LoadMyClan refreshes the shared clan world, while
 * LoadOtherClan fetches a clan just for this popup. With tabs, OnTabClicked is the one path by
 * which pages change, and code that wants a page refilled taps the current tab again. Loading
 * takes time, so the loaders check afterwards that the popup still exists or that the tab is still
 * the same. Joining, leaving, donating and levelling up arrive as events from the pages and are
 * passed on to the opener's callbacks.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>
/// The numbers are used as indexes into _views, _lsTabButton and labels, so a new page or a change
/// of order has to be made in all of them alike.
/// </summary>
public enum InfoClanPopupTab
{
    GeneralInfo = 0,
    Members = 1,
    DailyQuest = 2,
    Ledger = 3,
    Inventory = 4,
    Spin = 5,
    Shop = 6,
    LevelInfo = 7,
}

/// <summary>A clan's page. The player's own clan has eight of them, any other one only the first.</summary>
public sealed class InfoClanPopup : BasePopup
{
    /// <summary>The words on the tabs.</summary>
    private static readonly string[] labels = ["General", "Members", "Quests", "Ledger", "Bag", "Wheel", "Shop", "Levels"];

    [FromTemplate] private ClanGeneralInfoViewController _generalInfoViewController = null!;
    [FromTemplate] private ClanMembersViewController _memberViewController = null!;
    [FromTemplate] private ClanDailyQuestViewController _dailyQuestViewController = null!;
    [FromTemplate] private LedgerClanPopup _ledgerViewController = null!;
    [FromTemplate] private ClanInventoryViewController _clanInventoryViewController = null!;
    [FromTemplate] private ClanSpinViewController _spinViewController = null!;
    [FromTemplate] private ClanShopPopup _shopClanPopup = null!;
    [FromTemplate] private ClanLevelInfoPopup _clanLevelInfoPopup = null!;
    [FromTemplate] private ClanCreateViewController _clanCreateViewController = null!;
    [FromTemplate] private Button _btnShowClanAditionalInfo = null!;
    [FromTemplate] private Button _btnHideClanAditionalInfo = null!;
    [FromTemplate] private SceneObject _goClanAditionalInfo = null!;
    [FromTemplate] private Box _rtPopupContent = null!;
    [FromTemplate] private Box panel = null!;
    [FromTemplate] private SceneObject _goBlockedTitle = null!;
    [FromTemplate] private SceneObject _goBlockedTabs = null!;
    [FromTemplate] private SceneObject _goTabs = null!;
    [FromTemplate] private Scroll _tabScrollRect = null!;
    [FromTemplate] private Button _btnMoreTabs = null!;
    [FromTemplate] private List<TabButton> _lsTabButton = [];

    private ClanWorld _clanWorld = null!;
    private Component[] _views = [];
    /// <summary>
    /// Starts as GeneralInfo, the value 0, so the first page counts as open before any tab is
    /// tapped.
    /// </summary>
    private InfoClanPopupTab _currentTab;
    private bool _isLoadMyClan;
    /// <summary>
    /// The page length for which the height was last set; Tick resizes only when the length differs
    /// from it.
    /// </summary>
    private float lengthOfPage;
    /// <summary>
    /// The tab and bar width last scrolled to. Keeping both makes Tick reveal the tab again after a
    /// change of tab or window size, yet leaves the player free to scroll in between.
    /// </summary>
    private (InfoClanPopupTab Tab, float Width) revealed;
    private Action? _cbRefreshClanAfterJoined;
    private Action? _cbLeaveAndDisconnectVivox;
    private Action? _cbClearAllChatWhenLeaveClan;
    private Action? _cbGetServerMyClanAndRefreshUI;
    private Action<Clan>? _callbackWhenClosePopup;

    /// <summary>Shows a clan.</summary>
    /// <param name="callbackWhenClosePopup">Gets the player's clan when the popup closes.</param>
    /// <param name="isShowInfoOnly">Shows the own clan as others see it.</param>
    public void SetData(
        string clanId, Action? cbRefreshMyClanAfterCreate, Action? cbLeaveAndDisconnectVivox, Action? cbClearAllChatWhenLeaveClan, Action? cbGetServerMyClanAndRefreshUI,
        Action<Clan>? callbackWhenClosePopup, bool isShowInfoOnly)
    {
        _cbRefreshClanAfterJoined = cbRefreshMyClanAfterCreate;
        _cbLeaveAndDisconnectVivox = cbLeaveAndDisconnectVivox;
        _cbClearAllChatWhenLeaveClan = cbClearAllChatWhenLeaveClan;
        _cbGetServerMyClanAndRefreshUI = cbGetServerMyClanAndRefreshUI;
        _callbackWhenClosePopup = callbackWhenClosePopup;
        // Needs the world that OnCreate stores, so the popup must be created before SetData is
        // called.
        _isLoadMyClan = clanId == _clanWorld.MyClanId;
        if (!_isLoadMyClan || isShowInfoOnly)
            HideTabs();
        (_isLoadMyClan ? LoadMyClan(isShowInfoOnly) : LoadOtherClan(clanId)).Forget();
    }

    /// <summary>Turns to a page, as a tap on its tab does.</summary>
    public void ShowPage(InfoClanPopupTab page) => _lsTabButton[(int)page].TabClicked();

    protected override void OnCreate()
    {
        base.OnCreate();
        _clanWorld = ClanScreens.World;
        _views =
        [
            _generalInfoViewController, _memberViewController, _dailyQuestViewController, _ledgerViewController,
            _clanInventoryViewController, _spinViewController, _shopClanPopup, _clanLevelInfoPopup,
        ];
        // Each button gets the enum's name as its id, which OnTabClicked parses back. There can't
        // be more buttons than labels, or the index throws.
        for (var i = 0; i < _lsTabButton.Count; i++)
            _lsTabButton[i].SetData(((InfoClanPopupTab)i).ToString(), labels[i], false, OnTabClicked);
        _btnMoreTabs.Clicked += () => _tabScrollRect.ScrollTo(_tabScrollRect.ScrollSize, 0.3f);
        _btnShowClanAditionalInfo.Clicked += ShowBadgesOfTheWeek;
        _btnHideClanAditionalInfo.Clicked += () => _goClanAditionalInfo.SetActive(false);
        _generalInfoViewController.OnRequestJoinClanSuccess += OnJoinedClanSuccess;
        _generalInfoViewController.OnClanLevelUpSuccess += OnClanLevelUpSuccess;
        _spinViewController.OnSpinStart += () => Block(true);
        _spinViewController.OnSpinComplete += () => Block(false);
        _ledgerViewController.OnDonationSuccessEvent += OnDonationSuccess;
        _memberViewController.OnLeaveClan += OnLeaveClan;
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
        // The popup's Object goes in as the owner, by which OnDestroyed finds the entry and
        // removes it.
        _clanWorld.notifyWhenInfoChange.Add((OnClanInfoChanged, Object));
        _clanWorld.controllerClan.refreshMyClan += CloseWithoutClan;
    }

    protected override void Tick()
    {
        // the bar of a narrow window may end just between two words
        _btnMoreTabs.Object.SetActive(_tabScrollRect.ScrollPosition < _tabScrollRect.ScrollSize - 2);
        if (revealed != (_currentTab, _tabScrollRect.View))
        {
            revealed = (_currentTab, _tabScrollRect.View);
            _tabScrollRect.Reveal(_lsTabButton[(int)_currentTab].Box);
        }

        // the first page alone is as high as what there is to say
        if (_goTabs.ActiveSelf || _generalInfoViewController is not { Object.Active: true, Box: Scroll page } || page.Length == lengthOfPage)
            return;
        lengthOfPage = page.Length;
        // Keeps whatever surrounds the page and swaps the visible part for the full length: a
        // panel of 1000 with a view of 800 and a page of 650 becomes 1000 - 800 + 650 = 850.
        SetHeight(panel.Height - page.View + page.Length);
    }

    protected override void OnDestroyed()
    {
        _clanWorld.notifyWhenInfoChange.RemoveAll(entry => entry.Owner == Object);
        GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;
        if (!_clanWorld.Exists())
            return;
        _clanWorld.controllerClan.refreshMyClan -= CloseWithoutClan;
        // Hands over the player's own clan even if another one was on show; a player without a
        // clan gets no call.
        if (_clanWorld.clanInfo is { } clan)
            _callbackWhenClosePopup?.Invoke(clan);
    }

    private void HideTabs()
    {
        // The inactive tabs also act as a flag: Tick then fits the height to the page, and
        // OnClanInfoChanged leaves the popup alone.
        _goTabs.SetActive(false);
        _rtPopupContent.Write("inset", "0");
        // Only a starting height, until Tick knows how long the page is.
        SetHeight(1000);
    }

    private void SetHeight(float height)
    {
        // The height is written as text, so the invariant culture keeps the decimal sign a point
        // in every language.
        panel.Write("height", height.ToString(CultureInfo.InvariantCulture));
        panel.Write("wideTall", height.ToString(CultureInfo.InvariantCulture));
    }

    private async Task LoadMyClan(bool isShowInfoOnly)
    {
        // Turns the two callbacks into something to await. TrySetResult lets a second callback
        // pass without an exception.
        var done = new TaskCompletionSource<bool>();
        _clanWorld.GetInfoClan(() => done.TrySetResult(true), _ => done.TrySetResult(false), null, isGetMemberData: true);
        var isKnown = await Waiting.For(done.Task);
        if (!this.Exists())
            return;
        if (!isKnown || _clanWorld.clanInfo is not { } clan)
        {
            Hide();
            return;
        }

        // Not awaited, so the first page needn't wait for the shop; views that depend on it follow
        // the ClanShopUpdated event.
        _clanWorld.GetClanShop().Forget();
        // The player may have turned to another tab during the wait, and showing the first page
        // now would put it beside that one.
        if (_currentTab != InfoClanPopupTab.GeneralInfo)
            return;
        _generalInfoViewController.Object.SetActive(true);
        // With isShowInfoOnly the own clan is passed as a foreign one, which hides the weekly
        // milestones. The join button stays hidden too, as the player is in a clan.
        _generalInfoViewController.SetData(_clanWorld.clanMembers, clan, !isShowInfoOnly);
        ShowNotifyForDailyQuestIfNeeded();
    }

    private Task LoadOtherClan(string clanId) => ClanScreens.Wait(async () =>
    {
        var found = await _clanWorld.GetOtherClanInfo(clanId);
        if (!this.Exists())
            return;
        // A clan that can't be found closes the popup, as there is nothing to show.
        if (found.Clan is not { } clan)
        {
            Hide();
            return;
        }

        _generalInfoViewController.Object.SetActive(true);
        _generalInfoViewController.SetData(found.Members, clan, isMyClan: false);
    });

    private void OnTabClicked(string tabId)
    {
        var tab = Enum.Parse<InfoClanPopupTab>(tabId);
        // Tapping the open tab again doesn't hide its page but runs on and refills it.
        // OnClanInfoChanged and the edit form rely on this.
        if (tab != _currentTab)
            _views[(int)_currentTab].Object.SetActive(false);
        _currentTab = tab;
        if (_clanWorld.clanInfo is not { } clan)
        {
            Hide();
            return;
        }

        // These two pages are switched on by their loaders, once the data is there, so they don't
        // appear with old contents.
        if (_currentTab is not (InfoClanPopupTab.GeneralInfo or InfoClanPopupTab.Shop))
            _views[(int)_currentTab].Object.SetActive(true);
        switch (_currentTab)
        {
            case InfoClanPopupTab.GeneralInfo:
                LoadMyClan(false).Forget();
                break;
            case InfoClanPopupTab.Members:
                _memberViewController.SetData(_clanWorld.clanMembers, clan);
                break;
            case InfoClanPopupTab.DailyQuest:
                _dailyQuestViewController.SetData(GlobalData.Get<ClanQuestV2Setting>() ?? new(), clan);
                break;
            case InfoClanPopupTab.Ledger:
                _ledgerViewController.SetData();
                break;
            case InfoClanPopupTab.Inventory:
                _clanInventoryViewController.SetData();
                break;
            case InfoClanPopupTab.Spin:
                _spinViewController.SetData(clan, GlobalData.Get<ClanSpinV2Setting>() ?? new());
                break;
            case InfoClanPopupTab.Shop:
                ClanScreens.Wait(LoadShop).Forget();
                break;
            case InfoClanPopupTab.LevelInfo:
                _clanLevelInfoPopup.SetData();
                break;
        }
    }

    private async Task LoadShop()
    {
        await this.Still(_clanWorld.GetClanShop());
        // As in LoadMyClan, the tab may have changed while the shop was loading.
        if (_currentTab != InfoClanPopupTab.Shop)
            return;
        _shopClanPopup.Object.SetActive(true);
        _shopClanPopup.Init(_clanWorld.lsClanSkin ?? []);
    }

    /// <summary>
    /// The tab is marked when at least one quest has the status COMPLETED; comparing with true
    /// makes a missing daily record count as none.
    /// </summary>
    private void ShowNotifyForDailyQuestIfNeeded() => _lsTabButton[(int)InfoClanPopupTab.DailyQuest].ShowNotify(
        GlobalData.Get<PlayerClanDailyData>()?.lsClanQuestStatus.Exists(static quest => quest.status == ClanDailyQuestStatus.COMPLETED) == true);

    private void OnGlobalDataUpdated(Type type)
    {
        // The event comes for every type of data, and only the daily record can change the mark.
        if (_isLoadMyClan && type == typeof(PlayerClanDailyData))
            ShowNotifyForDailyQuestIfNeeded();
    }

    // a tab that is open shows what is new
    private void OnClanInfoChanged()
    {
        // Skipped while the tabs are hidden, because a tap loads the clan as the player's own and
        // would undo isShowInfoOnly, and while the edit form is open, so that the page beneath
        // isn't refilled during editing.
        if (_isLoadMyClan && _goTabs.ActiveSelf && !_clanCreateViewController.Object.ActiveSelf)
            ClanScreens.Follow(_lsTabButton[(int)_currentTab].TabClicked);
    }

    // somebody has sent the player away, or let them in elsewhere
    private void CloseWithoutClan()
    {
        if (_isLoadMyClan && _clanWorld.MyClanId == "")
            Hide();
    }

    private async void OnJoinedClanSuccess()
    {
        // The chat moves to the new clan before anyone refreshes. The opener's callback comes
        // first in choice, and the controller's refreshMyClan stands in when none was given.
        await _clanWorld.ReconnectChatAfterClanIdUpdate(_generalInfoViewController.clanId);
        (_cbRefreshClanAfterJoined ?? _clanWorld.controllerClan.refreshMyClan)?.Invoke();
        if (this.Exists())
            Hide();
    }

    private void OnClanLevelUpSuccess()
    {
        // The opener is told even if the popup has closed; only the redraw needs the page, and it
        // takes the world's clan instead of the one shown before.
        _cbGetServerMyClanAndRefreshUI?.Invoke();
        if (this.Exists() && _clanWorld.clanInfo is { } clan)
            _generalInfoViewController.SetData(_clanWorld.clanMembers, clan, isMyClan: true);
    }

    private async void OnLeaveClan()
    {
        TrackingService.LogEvent("btn_leave_clan");
        _cbLeaveAndDisconnectVivox?.Invoke();
        // The stored messages go before the chat reconnects without a clan, and LeaveClan and the
        // opener's refresh wait for that. The callbacks run even if the popup closes meanwhile;
        // only Hide asks whether it still exists.
        _clanWorld.clanChatDatabase.DeleteAllClanMessage();
        await _clanWorld.ReconnectChatAfterClanIdUpdate("");
        _cbClearAllChatWhenLeaveClan?.Invoke();
        _clanWorld.LeaveClan();
        _cbGetServerMyClanAndRefreshUI?.Invoke();
        if (this.Exists())
            Hide();
    }

    private void OnDonationSuccess()
    {
        _cbGetServerMyClanAndRefreshUI?.Invoke();
        // The ledger is the open page during a donation, so it is filled again directly and not
        // through its tab.
        _ledgerViewController.SetData();
    }

    private void Block(bool isBlocked)
    {
        // Switched on when a spin starts and off when it completes, so title and tabs are blocked
        // for just that time.
        _goBlockedTitle.SetActive(isBlocked);
        _goBlockedTabs.SetActive(isBlocked);
    }

    internal void OnUserRequestChangeClanInfo()
    {
        // Only the player's own clan can be edited, and only once the world has its data.
        if (!_isLoadMyClan || _clanWorld.clanInfo is not { } clan)
            return;
        _clanCreateViewController.Object.SetActive(true);
        // The callback closes the form and then taps the current tab, so that the page beneath
        // shows the changed clan.
        _clanCreateViewController.FillData(clan, () =>
        {
            Notices.Show("Success");
            _clanCreateViewController.Object.SetActive(false);
            _lsTabButton[(int)_currentTab].TabClicked();
        });
    }

    /// <summary>
    /// The week's points are passed only for the player's own clan; for another clan, or before the
    /// own one is known, the popup gets 0.
    /// </summary>
    private void ShowBadgesOfTheWeek() => Popups.ShowPopup<ClanBadgeRewardInfoPopup>(UtilityUI.canvasOverlayTf!).SetData(
        ClanScreens.Setting.lsClanBadgeWeeklyReward, _isLoadMyClan ? _clanWorld.clanInfo?.clanWeeklyData.activePoint ?? 0 : 0);
}
