/*
 * Reads the open rooms page by page into one list that the scroller draws from. The first page
 * comes through FetchListLobby, further ones through OnFetchNextPage when the scroller asks; both
 * rely on GetPlayWithFriendRoomList, which moves the cursor on and appends rooms. ReadAgain starts
 * over, and the token in reading lets answers to an earlier reading be dropped. A cell enters its
 * room itself, and asks the list above it to read again when that fails.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The open rooms with rules of their own, page by page, and the ways to open one or to find one by its number.</summary>
public sealed class LobbyPopup : BasePopup, IPagingScrollerDelegate, IReadsAgain
{
    /// <summary>
    /// Differs from 0, which asks for the first page, so that the end of the list isn't taken for
    /// its start.
    /// </summary>
    private const int NoFurtherPage = -1;
    private const float RestSeconds = 5;
    private const float RedrawSeconds = 1;

    // by then the service knows who has left a room
    private const float SecondsToLeave = 0.5f;

    [FromTemplate] private Button _btnCreateRoom = null!;
    [FromTemplate] private Button _btnRefreshRoomList = null!;
    [FromTemplate] private Button _btnInputRoomId = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Pattern<LobbyCell> _lobbyCell = null!;
    [FromTemplate] private PagingScroller _enhancedScroller = null!;
    [FromTemplate] private SceneObject _goLoading = null!;
    [FromTemplate] private int _pageSize = 50;

    private readonly List<PWFRoomPublicData> lsRoomPlayWithFriend = [];
    /// <summary>
    /// Whoever awaits a page takes the current token first; IsOver then tells whether ReadAgain has
    /// begun a newer reading meanwhile.
    /// </summary>
    private readonly Latest reading = new();
    /// <summary>
    /// When the last page was accepted. Further pages count too, so scrolling down also puts off
    /// the next full refresh.
    /// </summary>
    private double builtAt;
    private int lastPageCursor;

    public int GetNumberOfCells(List list) => lsRoomPlayWithFriend.Count;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component? GetCellView(List list, int dataIndex, int cellIndex)
    {
        var row = list.GetCellView(_lobbyCell);
        row.SetData(lsRoomPlayWithFriend[dataIndex]);
        return row;
    }

    public object GetKey(int dataIndex) => lsRoomPlayWithFriend[dataIndex].custom_mode_data.room_number;

    public async void OnFetchNextPage(int page, Action onSuccess, Action onFailed)
    {
        // Taken before the wait: afterwards Current could already belong to a newer reading.
        var mine = reading.Current;
        if (await GetPlayWithFriendRoomList())
        {
            // The scroller has to know whether yet another page follows before it hears of the
            // success.
            InitScroller();
            onSuccess();
        }
        else if (lastPageCursor != NoFurtherPage && !mine.IsOver)
        {
            onFailed();
        }
    }

    public void ReadAgain()
    {
        // This comes before the fetch, which takes its token as it starts; the other way round,
        // the new fetch would count as outdated. Cursor and list are reset together, or rooms
        // would be listed twice or left out.
        reading.Next();
        lastPageCursor = 0;
        lsRoomPlayWithFriend.Clear();
        FetchListLobby().Forget();
    }

    /// <summary>The player comes back from a room, which may be closed by now.</summary>
    public void ComeBack() => Later(ReadAgain, SecondsToLeave);

    /// <summary>Closes it, and goes back to the choice of modes.</summary>
    public override void Hide(Action? onComplete = null)
    {
        // A second call while it closes would open the choice of modes once more.
        if (IsClosing)
            return;
        base.Hide(onComplete);
        // whoever has gone into a room doesn't choose any more
        if (!_gameInstaller.GetManager<PWFManager>().IsPWF && UtilityUI.LowPopupContainerTf is { } place)
            Popups.ShowPopup<ChooseGameModePopup>(place).OpenSavedTab();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Screens.Cover(ScreenGame.ChooseGameMode, this, IsOpen);
        _enhancedScroller.Delegate = this;
        _btnCreateRoom.Clicked += () => Popups.ShowPopup<CreateRoomCustomPopup>(UtilityUI.canvasOverlayTf!);
        _btnInputRoomId.Clicked += () => Popups.ShowPopup<InputPasswordPopup>(UtilityUI.canvasOverlayTf!);
        _btnInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("CUSTOM_MODE_INFO_DES"));
        _btnRefreshRoomList.Clicked += HandleRefreshRoomListAction;
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroy);
        FetchListLobby().Forget();
    }

    /// <summary>
    /// Goes past the override on purpose, so that the choice of modes isn't opened while home is
    /// going away.
    /// </summary>
    private void OnHomeDestroy(OnHomeDestroySignal signal) => base.Hide();

    private void InitScroller() => _enhancedScroller.InitScroller(1, lastPageCursor != NoFurtherPage);

    private async Task FetchListLobby()
    {
        var mine = reading.Current;
        _goLoading.SetActive(true);
        try
        {
            await this.Still(GetPlayWithFriendRoomList());
            if (mine.IsOver)
                return;
            InitScroller();
            _enhancedScroller.ReloadData();
        }
        finally
        {
            // Runs after errors too. An outdated reading leaves the sign alone, because the newer
            // one has switched it on for itself.
            if (this.Exists() && !mine.IsOver)
                _goLoading.SetActive(false);
        }
    }

    // a room that everybody has left isn't shown, and a page of only such rooms is no page
    private async Task<bool> GetPlayWithFriendRoomList()
    {
        // The loop goes on until the list has grown or the pages end. With 50 rooms known, a page
        // of only empty rooms leaves 50 and the next is asked for; if that one brings 3, the count
        // is 53 and the result true.
        var (mine, known) = (reading.Current, lsRoomPlayWithFriend.Count);
        while (lastPageCursor != NoFurtherPage && lsRoomPlayWithFriend.Count == known)
        {
            var response = await Playfab.ApiService.GetPWFCustomRoomList(lastPageCursor, _pageSize);
            // Leaves before cursor and list are touched, so a failed page can be asked for again
            // from the same place.
            if (response.HasError || response.result?.data is not { } page || mine.IsOver || !this.Exists())
                return false;
            // The service answers 0 after the last page. Kept as 0, it would make the loop begin
            // again with the first.
            lastPageCursor = page.page_cursor == 0 ? NoFurtherPage : page.page_cursor;
            lsRoomPlayWithFriend.AddRange(page.ls_room_data.Where(static room => room.members is { Count: > 0 }));
            builtAt = Game.Current.Real.Time;
        }

        return lsRoomPlayWithFriend.Count > known;
    }

    private async void HandleRefreshRoomListAction()
    {
        // A click 3 seconds after the last page only redraws the rooms in memory; from 5 seconds
        // on the service is asked again.
        if (Game.Current.Real.Time - builtAt >= RestSeconds)
        {
            ReadAgain();
            return;
        }

        _enhancedScroller.ReloadData();
        await Waiting.For(Game.Current.Main.Delay(TimeSpan.FromSeconds(RedrawSeconds)));
    }
}

/// <summary>An open room in the list.</summary>
public sealed class LobbyCell : Component
{
    [FromTemplate] private Text _txtRoomId = null!;
    [FromTemplate] private SceneObject _goIconLock = null!;
    [FromTemplate] private Text _txtRoomName = null!;
    [FromTemplate] private Text _txtNumberOfPlayers = null!;
    [FromTemplate] private Button _btnCellClickAction = null!;

    private PWFRoomPublicData room = new();

    public void SetData(PWFRoomPublicData roomPlayWithFriend)
    {
        // Kept for Enter, whose handler is added once and goes by whichever room was set last.
        room = roomPlayWithFriend;
        var rules = room.custom_mode_data;
        _txtRoomId.Value = rules.room_number;
        _txtRoomName.Value = PlayerText.AsWritten(rules.room_name);
        _goIconLock.SetActive(rules.require_password);
        _txtNumberOfPlayers.Value = string.Create(CultureInfo.InvariantCulture, $"{room.members.Count}/{rules.setting_max_player}");
    }

    protected override void OnCreate() => _btnCellClickAction.Clicked += Enter;

    private async void Enter()
    {
        var rules = room.custom_mode_data;
        // A locked room asks for its password in a popup of its own; an open one is tried at once
        // with an empty password. The cell may be gone when that answer comes, hence the check
        // before it looks for the list above.
        if (rules.require_password)
            Popups.ShowPopup<InputPasswordPrivateRoomPopup>(UtilityUI.canvasOverlayTf!).Init(rules.room_number, rules.room_name);
        else if (!await GameInstaller.Instance.GetManager<PWFManager>().CheckToJoinPWFCustomRoom(rules.room_number, "") && this.Exists())
        {
            // it has been filled or closed since the list was read
            Object.Above<IReadsAgain>()?.ReadAgain();
        }
    }
}
