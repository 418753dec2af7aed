/*
 * Runs the clan tab and decides whether the player sees a clan with its chat or the ways to found
 * and find one. Init subscribes to the controller's refreshMyClan and invokes it, which leads to
 * GetClanInfo; the answer goes to OnGetClanInfoSuccess or OnGetClanInfoFailed, and these set the
 * buttons and panels through RefreshUITabClan. A clan just founded takes the same path with
 * isCreate set, which allows a few retries. Changes made by others arrive through FollowChange,
 * which redraws without moving the player where it can. OnCreate has to run before Init, since it
 * fetches the shared ClanWorld that Init uses.
 */
namespace Duskhollow;

public enum ClanTab
{
    Search = 0,
    Chat = 1,
    Create = 2,
    RequestJoin = 3,
    MatchGame = 4,
}

/// <summary>The clan tab of the home screen. A member finds the clan and its chat there, everybody else founds or finds one.</summary>
public sealed class ClanManager : Component
{
    private const string TAG = "ClanManager";
    /// <summary>
    /// Counts the reads after the first one. A founded clan is thus asked for up to four times,
    /// with a second's pause before each retry.
    /// </summary>
    private const int MostRetries = 3;
    private const float SecondsBetweenRetries = 1;

    [FromTemplate] private MyClanViewController myClanViewController = null!;
    [FromTemplate] private ClanSearchViewController _searchClanViewController = null!;
    [FromTemplate] private RequestJoinClanViewController requestJoinClanViewController = null!;
    [FromTemplate] private ClanCreateViewController createPanel = null!;
    [FromTemplate] private SceneObject searchPanel = null!;
    [FromTemplate] private SceneObject chatPanel = null!;
    [FromTemplate] private SceneObject requestJoinPanel = null!;
    [FromTemplate] private Tab createClanBtn = null!;
    [FromTemplate] private Tab createClanTab = null!;
    [FromTemplate] private Tab searchClanBtn = null!;
    [FromTemplate] private Tab chatClanBtn = null!;
    [FromTemplate] private Tab requestJoinClanBtn = null!;
    [FromTemplate] private SceneObject notiRequestObj = null!;
    [FromTemplate] private SceneObject loadingObj = null!;
    [FromTemplate] private SceneObject _goPreviewPopup = null!;
    [FromTemplate] private Image _imgPreviewCover = null!;
    [FromTemplate] private Button _btnClosePreview = null!;

    private ClanWorld _clanWorld = null!;
    private int _nbRetryRefresh;
    /// <summary>
    /// True from a failed read after founding until the retries end in success, in another error or
    /// in giving up. Meanwhile GetClanInfo leaves the counter alone; without this each retry would
    /// set it back to 0 and the retries would never run out.
    /// </summary>
    private bool _isRetry;

    /// <summary>
    /// The view shown last. Show sets it together with the panels; setting it from elsewhere only
    /// changes the value and opens nothing.
    /// </summary>
    public ClanTab clanTab { get; set; } = ClanTab.Chat;

    /// <summary>Begins to load the clan.</summary>
    public void Init()
    {
        createPanel.Init(RefreshMyClanAfterCreate);
        // the player may have gone on to look for other clans
        requestJoinClanViewController.Init(() => _clanWorld.ReadAnew().Forget());
        // Each call adds the handler once more while OnDestroyed removes it once, so Init belongs
        // to a tab's life only once.
        _clanWorld.controllerClan.refreshMyClan += GetServerMyClanAndRefreshUI;
        // Goes through the delegate instead of calling the method, so that other subscribers
        // refresh as well.
        _clanWorld.controllerClan.refreshMyClan?.Invoke();
        Log.Info(TAG, "Init");
    }

    /// <summary>Reads the clan and shows what the player can do.</summary>
    public void GetServerMyClanAndRefreshUI()
    {
        Log.Info(TAG, "GetServerMyClanAndRefreshUI");
        GetClanInfo(false);
    }

    /// <summary>The same for a clan that has just been founded, which the service may not know yet.</summary>
    public void RefreshMyClanAfterCreate()
    {
        Log.Info(TAG, "RefreshMyClanAfterCreate");
        GetClanInfo(true);
    }

    /// <summary>Opens a clan's page.</summary>
    /// <param name="callbackWhenClosePopup">Gets the player's clan when the page closes.</param>
    public void ShowPopupClanInfo(string clanId, Action<Clan>? callbackWhenClosePopup) =>
        Popups.ShowPopup<InfoClanPopup>(Constant.PATH_INFO_CLAN_V2_POPUP, UtilityUI.LowPopupContainerTf!).SetData(
            clanId, RefreshMyClanAfterCreate, LeaveAndDisconnectVivox, ClearAllChatWhenLeaveClan, GetServerMyClanAndRefreshUI, callbackWhenClosePopup, isShowInfoOnly: false);

    /// <summary>The player comes to this tab.</summary>
    public void PlayChangeTabEffectForCreateButton()
    {
        // The effect belongs to the founding tab, so it plays only while that one is active. A
        // cover preview left open is closed in both cases.
        if (createClanTab.Object.Active)
            Utilities.FxButtonPressSmall(Sounds, createClanTab, isSoundTap: false);
        ClosePreviewCover();
    }

    public void LeaveAndDisconnectVivox() => myClanViewController.voiceClanViewController.LeaveAndDisconnectVivox();

    public void ClearAllChatWhenLeaveClan() => myClanViewController.ClearChat();

    protected override void OnCreate()
    {
        _clanWorld = ClanScreens.World;
        createClanBtn.Clicked += CreateClanClicked;
        searchClanBtn.Clicked += SearchClanClicked;
        chatClanBtn.Clicked += ChatClanClicked;
        requestJoinClanBtn.Clicked += RequestJoinClanClicked;
        createPanel.OnShowPreviewCover += SetPreviewCover;
        _btnClosePreview.Clicked += ClosePreviewCover;
        _clanWorld.controllerClan.receiverRequestJoinClan += RefreshNotiRequestJoinClan;
        _clanWorld.controllerClan.clanChanged += FollowChange;
        ClosePreviewCover();
    }

    /// <summary>
    /// The controller's delegates would keep calling a tab that is gone, so its handlers are taken
    /// off. Removing refreshMyClan does no harm if Init never added it.
    /// </summary>
    protected override void OnDestroyed()
    {
        if (!_clanWorld.Exists())
            return;
        _clanWorld.controllerClan.receiverRequestJoinClan -= RefreshNotiRequestJoinClan;
        _clanWorld.controllerClan.refreshMyClan -= GetServerMyClanAndRefreshUI;
        _clanWorld.controllerClan.clanChanged -= FollowChange;
    }

    private void GetClanInfo(bool isCreate)
    {
        if (!_isRetry)
            _nbRetryRefresh = 0;
        // Without a clan id there is nothing to ask the service, so the tab turns straight to
        // founding. The role given here has no effect, as the requests button needs a clan, too.
        if (_clanWorld.MyClanId == "")
        {
            RefreshUITabClan(false, ClanRole.Member);
            return;
        }

        // While this is false, FollowChange does nothing; a successful read draws the whole tab
        // anyway.
        _clanWorld.isJoinedClan = false;
        myClanViewController.SetActiveOnlineTxt(false);
        loadingObj.SetActive(true);
        _clanWorld.GetInfoClan(OnGetClanInfoSuccess, error => OnGetClanInfoFailed(isCreate, error), null, isGetMemberData: false);
    }

    private void OnGetClanInfoSuccess()
    {
        // This flag lives in the shared world, so it is set even when the tab has gone during the
        // read. What touches the tab itself comes after the check.
        _clanWorld.isJoinedClan = true;
        _isRetry = false;
        if (!this.Exists())
            return;
        loadingObj.SetActive(false);
        RefreshUITabClan(true, _clanWorld.roleInClan);
        ShowClan();
        myClanViewController.ReloadChat();
    }

    /// <summary>
    /// Three outcomes: another error leaves the tab's view as it is and offers a new try, a clan
    /// just founded is retried after a pause, and otherwise the player is taken to have no clan.
    /// </summary>
    private async void OnGetClanInfoFailed(bool isCreate, string error)
    {
        Log.Error(TAG, "OnGetClanInfoFailed: error=" + error);
        if (!this.Exists())
            return;
        if (error != ClanError.PLAYER_NOT_IN_CLAN)
        {
            // the clan is still the player's, it only can't be read now
            _isRetry = false;
            loadingObj.SetActive(false);
            Popups.ShowPopupGenericError($"{Utilities.GetLocalize("GET_CLAN_INFO_FAILED")}\n{Utilities.GetLocalize(error)}", cbOK: () =>
            {
                // Keeps isCreate, so a clan just founded still has its retries. As _isRetry is
                // false by now, they count from 0 again.
                if (this.Exists())
                    GetClanInfo(isCreate);
            });
            return;
        }

        if (isCreate)
        {
            _isRetry = true;
            Later(RetryGetMyClan, SecondsBetweenRetries);
            return;
        }

        // The chat is reconnected with an empty clan id before the tab turns to founding.
        await this.Still(_clanWorld.ReconnectChatAfterClanIdUpdate(""));
        RefreshUITabClan(false, ClanRole.Member);
        loadingObj.SetActive(false);
    }

    private void RetryGetMyClan()
    {
        // With three retries allowed, the counter goes 1, 2, 3, and the call after the third
        // failure lands below with the error message.
        if (_nbRetryRefresh < MostRetries)
        {
            _nbRetryRefresh++;
            Log.Info(TAG, $"RetryGetMyClan {_nbRetryRefresh}");
            GetClanInfo(true);
            return;
        }

        _isRetry = false;
        loadingObj.SetActive(false);
        Popups.ShowPopupGenericError(Utilities.GetLocalize("GET_CLAN_INFO_FAILED"));
    }

    private void RefreshUITabClan(bool isJoinClan, ClanRole clanRole)
    {
        Log.Info(TAG, "RefreshUITabClan");
        createClanBtn.Object.SetActive(!isJoinClan);
        chatClanBtn.Object.SetActive(isJoinClan);
        // Plain members may not answer requests, so only the other roles get this tab.
        requestJoinClanBtn.Object.SetActive(isJoinClan && clanRole != ClanRole.Member);
        (isJoinClan ? chatClanBtn : createClanBtn).Choose(true);
        Show(isJoinClan ? ClanTab.Chat : ClanTab.Create);
        // the tab is read anew also while the player is elsewhere, and then he hasn't seen the clan's news
        if (Screens.IsCurrentScreen(ScreenGame.Clan))
            _clanWorld.controllerClan.SeeNews();
    }

    // somebody else has changed the clan: the tab shows it, but the player stays in the view that he has open
    private void FollowChange()
    {
        if (!_clanWorld.isJoinedClan)
            return;
        var mayAnswer = _clanWorld.roleInClan != ClanRole.Member;
        requestJoinClanBtn.Object.SetActive(mayAnswer);
        // The one case in which the player is moved: somebody made a plain member while the
        // requests are open is sent to the chat, as by a click. Those who may still answer get the
        // list read again instead.
        if (!mayAnswer && requestJoinPanel.ActiveSelf)
            chatClanBtn.Click();
        else if (requestJoinPanel.ActiveSelf)
            requestJoinClanViewController.Load();
        ShowClan();
    }

    private void ShowClan()
    {
        if (_clanWorld.clanInfo is not { } clan)
            return;
        myClanViewController.LoadUIMyClan(clan);
        myClanViewController.RefreshUIMicClan(clan.micInfo);
        _clanWorld.CheckHasRequestClanStatus(_clanWorld.MyClanId);
    }

    private void ChatClanClicked() => Open(ClanTab.Chat);

    private void SearchClanClicked()
    {
        // Each click asks for the service's suggestions again, also when the search is already
        // open.
        Open(ClanTab.Search);
        _searchClanViewController.SeachClansWithEmptySearchBox();
    }

    private void CreateClanClicked() => Open(ClanTab.Create);

    private void RequestJoinClanClicked() => Open(ClanTab.RequestJoin);

    private void Open(ClanTab tab)
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        Show(tab);
    }

    /// <summary>
    /// Switches only the panels and remembers the view. The marked tab button is a separate matter,
    /// which is why RefreshUITabClan calls Choose as well.
    /// </summary>
    private void Show(ClanTab tab)
    {
        clanTab = tab;
        chatPanel.SetActive(tab == ClanTab.Chat);
        searchPanel.SetActive(tab == ClanTab.Search);
        createPanel.Object.SetActive(tab == ClanTab.Create);
        requestJoinPanel.SetActive(tab == ClanTab.RequestJoin);
    }

    private void RefreshNotiRequestJoinClan(bool isHasRequest)
    {
        // False hides the sign but doesn't take back news marked earlier; that is left to SeeNews.
        notiRequestObj.SetActive(isHasRequest);
        if (isHasRequest)
            _clanWorld.controllerClan.MarkNews();
    }

    private void SetPreviewCover(Sprite? picture)
    {
        // A missing picture is replaced by the default cover, so the preview is never opened
        // empty.
        _imgPreviewCover.Show(picture ?? new Sprite("avatar_clan_default"));
        _goPreviewPopup.SetActive(true);
        Game.Current.Keyboard.ListenForBack(_btnClosePreview);
    }

    private void ClosePreviewCover() => _goPreviewPopup.SetActive(false);
}
