/*
 * Shows three lists of FriendManager in one scroller and carries out what the player does in the
 * rows. Tab presses, list updates and a chat reconnect end in Show, which notes the tab, picks its
 * list and hands it to ReloadUI. Requests, answers, removals and searches go through Wait, which
 * turns the wheel while FriendManager works, and then through Refresh, which draws the tab again.
 * currentTab and isAsking are shared by these steps and decide which hints and wheel are visible,
 * so they have to be set before drawing.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The friends tab of the home screen: friends, requests, and the search for players.</summary>
public sealed class FriendViewController : Component
{
    /// <summary>
    /// Only displayed beside the number of friends; nothing here stops a player from having more.
    /// </summary>
    private const int MostFriends = 300;

    [FromTemplate] private Tab btnAcceptedFriendTab = null!;
    [FromTemplate] private Tab btnFriendRequestTab = null!;
    [FromTemplate] private Tab btnFindFriendTab = null!;
    [FromTemplate] private Button btnSearch = null!;
    [FromTemplate] private Field inputSearch = null!;
    [FromTemplate] private Button btnPlayWithFriend = null!;
    [FromTemplate] private Button btnLeaderboard = null!;
    [FromTemplate] private Text txtFriendsQuantity = null!;
    [FromTemplate] private SceneObject objLoading = null!;
    [FromTemplate] private SceneObject objNoData = null!;
    [FromTemplate] private SceneObject _goNoRequest = null!;
    [FromTemplate] private SceneObject _goSearchHint = null!;
    [FromTemplate] private SceneObject _goAcceptedFriendTop = null!;
    [FromTemplate] private SceneObject _goSearchFriendTop = null!;
    [FromTemplate] private SceneObject _goFriendRequestNotify = null!;
    [FromTemplate] private Text _txtFriendRequestNotify = null!;
    [FromTemplate] private SceneObject _goAcceptedFriendNotify = null!;
    [FromTemplate] private Text _txtAcceptedFriendNotify = null!;
    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<FriendRow> FriendRowPrefab = null!;

    private TabFriend currentTab = TabFriend.YourFriend;
    /// <summary>
    /// True from the start of Wait to its end, failure included. ShowWheel turns it into the wheel
    /// and the locked search button.
    /// </summary>
    private bool isAsking;
    [Manager] private FriendManager _friendManager = null!;
    [Manager] private FriendChatManager _friendChatManager = null!;

    public enum TabFriend
    {
        YourFriend = 0,
        RequestFriend = 1,
        Search = 2,
    }

    /// <summary>Shows the present tab anew.</summary>
    public void TabHandle() => Show(currentTab);

    protected override void OnCreate()
    {
        btnAcceptedFriendTab.Clicked += BtnAcceptedFriendTab_OnClicked;
        btnFriendRequestTab.Clicked += BtnFriendRequestTab_OnClicked;
        btnFindFriendTab.Clicked += BtnFindFriendTab_OnClicked;
        btnSearch.Clicked += BtnSearch_OnClicked;
        btnPlayWithFriend.Clicked += ShowPlayWithFriendScreen;
        btnLeaderboard.Clicked += ShowFriendLeaderboard;
        _friendManager.OnListFriendUpdatedEvent += TabHandle;
        _friendChatManager.OnNewFriendMsg += MarkTabs;
        this.RegisterListener<ChatControllerReconnect>(OnChatReconnected);
        // Typed text is led to the search field only while its tab is open; on the other tabs
        // there is no field for it.
        Game.Current.Keyboard.ListenForText(this, _ => currentTab == TabFriend.Search ? inputSearch : null);
    }

    protected override void OnFirstFrame() => TabHandle();

    protected override void OnDestroyed()
    {
        // The managers hold these handlers, so without the removal they would go on calling a
        // destroyed tab.
        _friendManager.OnListFriendUpdatedEvent -= TabHandle;
        _friendChatManager.OnNewFriendMsg -= MarkTabs;
    }

    private void FillRow(FriendRow row, FriendData friend)
    {
        // The callbacks are assigned, not added, so filling the same row again replaces them and a
        // press still acts once.
        row.AcceptFriendClicked = ActionBtnAcceptFriendRequest;
        row.DenyFriendClicked = ActionBtnRejectFriendRequest;
        row.AddFriendClicked = ActionBtnAddFriendRequest;
        row.RemoveSentFriendRequestClicked = ActionBtnRemoveFriend;
        row.ChatFriendClicked = ActionChatWithFriend;
        row.SetData(friend);
    }

    private void OnChatReconnected(ChatControllerReconnect signal) => TabHandle();

    private void BtnAcceptedFriendTab_OnClicked() => Open(TabFriend.YourFriend);

    private void BtnFriendRequestTab_OnClicked() => Open(TabFriend.RequestFriend);

    private void BtnFindFriendTab_OnClicked()
    {
        // an open chat would lie over the field
        Popups.LeaveChatFriend();
        inputSearch.Value = "";
        Open(TabFriend.Search);
        inputSearch.Focus();
    }

    /// <summary>
    /// For presses on a tab. It also reloads the scroller, which TabHandle leaves out when the
    /// lists change while the player is looking at them.
    /// </summary>
    private void Open(TabFriend tab)
    {
        Show(tab);
        scroller.ReloadData();
    }

    private void Show(TabFriend tab)
    {
        // Set first, since ReloadUI and ShowWheel read the field and not the argument.
        currentTab = tab;
        _goAcceptedFriendTop.SetActive(tab != TabFriend.Search);
        _goSearchFriendTop.SetActive(tab == TabFriend.Search);
        ReloadUI(tab switch
        {
            TabFriend.YourFriend => _friendManager.LsAcceptedFriend,
            TabFriend.RequestFriend => _friendManager.LsFriendRequest,
            _ => _friendManager.LsFriendSearch,
        });
        MarkTabs();
        // TabHandle also runs on events of the manager while another screen may be in front, so
        // the news is passed as seen only when this screen is the current one.
        if (Screens.IsCurrentScreen(ScreenGame.Friend))
            _friendManager.SeeNews();
    }

    private void ReloadUI(IReadOnlyList<FriendData> friends)
    {
        var count = friends.Count.ToString(CultureInfo.InvariantCulture);
        // With 12 friends this reads 12/300. With 305 it reads 305/305, because the larger number
        // is taken and the count can't exceed the limit beside it. The other tabs show the bare
        // count.
        txtFriendsQuantity.Value = currentTab == TabFriend.YourFriend
            ? string.Create(CultureInfo.InvariantCulture, $"<color=#09FB0F>{count}</color>/{Math.Max(friends.Count, MostFriends)}")
            : count;
        // Has to come before the hints below, which read objLoading.Active as ShowWheel leaves it.
        ShowWheel();
        // An empty list means "no friends" only once the manager has read its lists; until then
        // the wheel stands there instead. The search hint doesn't ask for IsRead, as that tab
        // isn't waiting for those lists.
        objNoData.SetActive(friends.Count == 0 && currentTab == TabFriend.YourFriend && _friendManager.IsRead && !objLoading.Active);
        _goNoRequest.SetActive(friends.Count == 0 && currentTab == TabFriend.RequestFriend && _friendManager.IsRead && !objLoading.Active);
        _goSearchHint.SetActive(friends.Count == 0 && currentTab == TabFriend.Search && !objLoading.Active);

        // the manager goes on changing its lists while rows come into sight
        scroller.Show([.. friends], FillRow, FriendRowPrefab, static friend => friend.Info.FriendPlayFabId);
    }

    // whom home's mark has led here sees on which tab the news is
    private void MarkTabs()
    {
        // Counts friends, not messages: two friends who wrote five times each make 2.
        Mark(_goAcceptedFriendNotify, _txtAcceptedFriendNotify, _friendManager.LsAcceptedFriend.Count(friend => _friendChatManager.GetFriendNewMsg(friend.Info.FriendPlayFabId) != ""));
        Mark(_goFriendRequestNotify, _txtFriendRequestNotify, _friendManager.GetFriendsByTag(FriendTag.PENDING_RECEIVED_FRIEND_REQUEST).Count);

        static void Mark(SceneObject mark, Text number, int news)
        {
            mark.SetActive(news > 0);
            number.Value = news.ToString(CultureInfo.InvariantCulture);
        }
    }

    private async void ActionBtnAddFriendRequest(FriendData friendData)
    {
        // the request can be seen and taken back as soon as it is sent
        friendData.Info.Tags = [FriendTag.PENDING_SENT_FRIEND_REQUEST];
        // On failure the tags are emptied again, so that Refresh draws the row with its add
        // button. On success Tell reads the tags as they are after the call: if the sent tag is
        // gone by then, it says that the two are friends now.
        if (!await Wait(_friendManager.SendFriendRequest(friendData)))
            friendData.Info.Tags = [];
        else
            FriendRequest.Tell(friendData, "SENT_FRIEND_REQUEST_SUCCESS");
        Refresh();
    }

    private async void ActionBtnAcceptFriendRequest(FriendData friendData)
    {
        // The result isn't needed here: Refresh draws what the manager's lists hold afterwards,
        // and a request still among them gets its buttons back.
        await Wait(_friendManager.AcceptFriendRequest(friendData.Info.FriendPlayFabId));
        Refresh();
    }

    private async void ActionBtnRejectFriendRequest(FriendData friendData)
    {
        await Wait(_friendManager.DenyFriendRequest(friendData.Info.FriendPlayFabId));
        Refresh();
    }

    /// <summary>
    /// Serves two callers: a row taking back a sent request, and the chat popup removing a friend.
    /// </summary>
    private async void ActionBtnRemoveFriend(FriendData friendData)
    {
        await Wait(_friendManager.RemoveFriend(friendData.Info.FriendPlayFabId));
        Refresh();
    }

    private void ActionChatWithFriend(FriendData friend, Action<string>? lastMessage, Action? close) => Popups.ShowPopupChatFriend(
        friend, null, ActionBtnRemoveFriend,
        message =>
        {
            // An empty message isn't passed on, so the row keeps the line it has.
            if (message != "")
                lastMessage?.Invoke(message);
        },
        close);

    private async void BtnSearch_OnClicked()
    {
        // Blanks alone count as no text, so neither a search nor a tracking event follows.
        if (inputSearch.Value.Trim() is not { Length: > 0 } text)
            return;
        TrackingService.LogEvent("btn_search_friend");
        _goSearchHint.SetActive(false);
        var found = await Wait(_friendManager.SearchFriend(text));
        // Comes before the check of the result, because a failed search must redraw the hint
        // hidden above, too.
        Refresh();
        if (!this.Exists())
            return;
        if (text == Admin.playerData.displayName || text == Admin.playerData.playerId)
            Notices.Show("FOUND_YOURSELF");
        if (!found)
            return;
        // The field is emptied only if it still holds what was searched: whoever looked for "Mara"
        // and typed "Marek" during the wait keeps "Marek".
        if (_friendManager.LsFriendSearch.Count == 0)
            Notices.Show("NO_PLAYER_FOUND");
        else if (inputSearch.Value.Trim() == text)
            inputSearch.Value = "";
    }

    /// <summary>
    /// Runs a deed with the wheel turning and hands on its result. The finally block ends the wheel
    /// after an exception, too, and asks first whether the tab still exists, as it may have been
    /// destroyed during the wait.
    /// </summary>
    private async Task<bool> Wait(Task<bool> deed)
    {
        isAsking = true;
        ShowWheel();
        try
        {
            return await Waiting.Patiently(deed);
        }
        finally
        {
            isAsking = false;
            if (this.Exists())
                ShowWheel();
        }
    }

    private void ShowWheel()
    {
        // On the search tab the wheel turns only for a deed; on the others it also turns until the
        // lists are read.
        objLoading.SetActive(isAsking || (!_friendManager.IsRead && currentTab != TabFriend.Search));
        btnSearch.Interactable = !isAsking;
    }

    // after a failure, too: the row has hidden its buttons
    private void Refresh()
    {
        // The callers come here after an await, during which the tab may have been destroyed.
        if (this.Exists())
            TabHandle();
    }

    private void ShowPlayWithFriendScreen() =>
        Assets.LoadSceneObject(Constant.PATH_CHOOSE_GAME_MODE_POPUP, UtilityUI.canvasOverlayTf!).Get<ChooseGameModePopup>()?.OpenFriend();

    private void ShowFriendLeaderboard() => Assets.LoadSceneObject(Constant.PATH_FRIEND_LEADERBOARD_POPUP, UtilityUI.LowPopupContainerTf!);
}
