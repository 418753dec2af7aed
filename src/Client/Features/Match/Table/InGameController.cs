namespace Duskhollow;

/// <summary>Builds the seats of a match and says whose they are.</summary>
public sealed partial class InGameController : Component
{
    private const string TAG = nameof(InGameController);

    [FromTemplate] private Pattern<PlayerController> _goPlayer = null!;
    [FromTemplate] private Grid _rtPlayer = null!;
    [FromTemplate(Optional = true)] private int _nbRow = 5;
    [FromTemplate(Optional = true)] private int _nbColumn = 3;
    [FromTemplate(Optional = true)] private Box? _rtPlayerInfoOverlay;
    [FromTemplate(Optional = true)] private Box? gridSpeakers;
    [FromTemplate] private PlayerHelper _playerHelper = null!;
    [FromTemplate] private Text _txtMatchType = null!;

    private InGameDataAdmin _ingameDataAdmin = null!;
    [Manager] private VlmMatchmaking _vlmMatchmaking = null!;
    [Manager] private TrackingNewUser _trackingNewUser = null!;
    [Manager] private PWFManager _pWFManager = null!;

    private List<PlayerData> Participants => _ingameDataAdmin.matchingData.lsParticipants;

    /// <summary>The seats, and what lies over them place by place.</summary>
    private Box?[] Grids => [_rtPlayer, _rtPlayerInfoOverlay, gridSpeakers];

    private string? OwnId => Admin.playerData.playerId;

    /// <summary>Where the seats begin on the screen, and how far to the right they reach.</summary>
    internal float StartOfSeats => _rtPlayer.ToScreen(default).X;

    internal float EndOfSeats => _rtPlayer.ToScreen(new(_rtPlayer.Width, 0)).X;

    public int GetNbRow() => _nbRow;

    public int GetNbColumn() => _nbColumn;

    /// <summary>Makes room for as many seats as there are players.</summary>
    public void SetLayoutCharacter()
    {
        _txtMatchType.Value = _ingameDataAdmin.matchingData.matchShortCode.ToString();

        // the log needs room below the seats when players write, and the bar of a party that watches above or beside them
        Box.SetState("written", GameManager.battleType == BattleType.Text);
        Box.SetState("watched", _pWFManager.IsSpectator());
        var players = Participants.Count;
        var columns = players <= 6 ? 2 : -1;
        _nbRow = Math.Clamp((players + 2) / 3, 3, 5);
        if (players <= 6)
            _nbColumn = 2;
        for (var slot = 0; slot < _rtPlayer.Object.Children.Count; slot++)
            _rtPlayer.Object.Children[slot].SetActive(players > 6 && slot >= players && slot < _nbRow * 3);
        foreach (var grid in Grids)
            grid?.Object.Get<AutoResizeGridLayout>()?.SetUpUI(columns, _nbRow);
    }

    /// <summary>Makes an empty seat. Whose it is comes with the first news of it.</summary>
    public void InstantiatePlayerController(int seatIdx)
    {
        var slot = _rtPlayer.Object.Children[seatIdx];
        slot.SetActive(true);
        var seat = _ingameDataAdmin.lsPlayerController[seatIdx] = _goPlayer.Copy(slot);

        // small seats need more room for what is said above them
        if (GameManager.battleType == BattleType.Text)
            seat.Box.Write("inset", "26 0 -12");
        seat.Object.Named("btnPlayer")!.Get<Button>()!.Clicked += () => ShowPlayerHelper(seat);
    }

    /// <summary>Gives a seat to the player with this number on the server.</summary>
    public void SetupPlayerController(int seatIdx, int peerId)
    {
        if (Participants.Find(player => player.peerId == peerId) is not { } participant || _ingameDataAdmin.GetSeat(seatIdx) is not { } seat)
        {
            Log.Error(TAG, $"LoadCharacterPrefab: playerData=null match_id={_ingameDataAdmin.matchingData.matchId} seatIndex={seatIdx}");
            return;
        }

        participant.seatIdx = seatIdx;

        // whoever watches a friend sits in the friend's seat
        var isMine = participant.id == (_pWFManager.IsFriend() ? _pWFManager.GetOwnerId() : OwnId);
        if (isMine)
            _ingameDataAdmin.playerControllerMine = seat;
        seat.Init(participant, isMine);
        seat.Gestures.GrantLuckyCharm(participant.isHasLuckyCharm);
    }

    private void ShowPlayerHelper(PlayerController seat)
    {
        if (!seat.playerData.IsInitialized())
            return;
        if (seat.isMine && _ingameDataAdmin.Seats().Any(static other => other.Aiming.IsReady))
        {
            Notices.Show("CANT_CHOOSE_YOURSELF");
            return;
        }

        _playerHelper.Object.SetActive(true);
        _playerHelper.SetData(seat);
    }

    /// <summary>Opens the profile of a player, by their place among the participants.</summary>
    public void SlotPlayerInfoClick(int slot)
    {
        if (slot >= 0 && slot < Participants.Count)
            ViewInfoPlayerPopup.Open(Participants[slot].id);
    }

    protected override void OnCreate()
    {
        _ingameDataAdmin = GameWorld.Instance.inGameDataAdmin;
        this.RegisterListener<OnChannelJoinedSignal>(OnChannelJoined);
    }

    protected override void OnFirstFrame()
    {
        _btnChangeHint.Clicked += ChangeHintClicked;
        GameWorld.Instance.realTimeManagerPortal.OnCaughtUp += OnCaughtUp;
    }

    /// <summary>Makes one slot for each player; whoever watches a friend has no seat.</summary>
    private void CreateSeatTable()
    {
        var seated = _pWFManager.IsFriend() ? Participants.FindAll(player => player.id != OwnId) : Participants;
        Log.Info(TAG, $"ShowLoadingPopup lsParticipants={Utilities.LogJson(seated)}");
        _ingameDataAdmin.lsPlayerController = new PlayerController?[seated.Count];
    }

    // letters of channels tell a player nothing
    private void OnChannelJoined(OnChannelJoinedSignal signal)
    {
        if (Platform.Current.Deployment.DeveloperTools)
            _txtVivoxConnectStatus.Value += " " + GetChannelInitial(signal.channelFullName);
    }

    /// <summary>IJ for the jail's channel.</summary>
    internal static string GetChannelInitial(string channelFullName) => string.Concat(channelFullName.Split('-')[0].Where(char.IsAsciiLetterUpper));
}
