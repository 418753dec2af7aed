using SkiaSharp;

namespace Duskhollow;

/// <summary>Lets the player choose friends and people of the clan for a room, any number at once. Everybody else can be sent a link.</summary>
public sealed class InviteFriendPWFPopup : BasePopup
{
    [FromTemplate] private List _enhancedScroller = null!;
    [FromTemplate] private Pattern<FriendRowPWF> _friendRow = null!;
    [FromTemplate] private Field _ifSearch = null!;
    [FromTemplate] private Button _inviteBtn = null!;
    [FromTemplate] private Button _btnLink = null!;

    private readonly List<FriendData> _lsInviteFriend = [];
    private FriendData[] clan = [];
    private IReadOnlyCollection<string> inMatch = [];
    private Action<string, string>? _inviteFriend;
    private NewRoomData _roomData = new();
    [Manager] private FriendManager _friendManager = null!;

    // a party of friends has none
    private string RoomNumber => _roomData.custom_mode_data?.room_number ?? "";

    /// <param name="inviteAction">Gets the id and the name of each chosen friend.</param>
    /// <param name="roomData">Who is in there already can't be chosen.</param>
    public void Init(Action<string, string> inviteAction, NewRoomData roomData)
    {
        (_inviteFriend, _roomData) = (inviteAction, roomData);
        _friendManager.RequestFriendsOnlineStatus();
        _btnLink.Object.SetActive(RoomNumber.Length > 0);
        ReloadData();
        MarkWhoPlays();
        ShowChoice();
        var world = _gameInstaller.GetManager<ClanWorld>();
        if (world.MyClanId != "")
            world.GetInfoClan(() => AddClan(world.clanMembers), null, null, true);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _friendManager.OnListFriendUpdatedEvent += RefreshRows;
        this.RegisterListener<PlayerOnlineStatus>(_ => ReloadData());
        this.RegisterListener<PlayerStatusUpdatedSignal>(OnPlayerStatusUpdated);
        _ifSearch.Changed += _ => ReloadData();
        _inviteBtn.Clicked += InviteFriend;
        _btnLink.Clicked += () => CreateRoomPopup.Copy(FeatureRedirectManager.LinkToRoom(RoomNumber));
    }

    protected override void OnDestroyed()
    {
        _friendManager.OnListFriendUpdatedEvent -= RefreshRows;
        base.OnDestroyed();
    }

    private void RefreshRows() => ReloadData();

    private async void MarkWhoPlays()
    {
        var ids = _friendManager.LsAcceptedFriend.Concat(clan).Select(static friend => friend.Info.FriendPlayFabId);
        inMatch = await _gameInstaller.GetManager<PWFManager>().WhoPlays(ids);
        if (this.Exists())
            ReloadData();
    }

    private void AddClan(IEnumerable<ClanMember> members)
    {
        if (!this.Exists())
            return;
        var me = Admin.playerData.playerId;
        clan =
        [
            .. members.Where(member => member.playerId != me)
                .Select(static member => new FriendData { Info = new() { FriendPlayFabId = member.playerId, TitleDisplayName = member.playerName, Avatar = member.avatar.currentAvatar }, IsOnline = member.IsOnline }),
        ];
        _gameInstaller.GetManager<ChatController>().RequestPlayersOnlineStatus(clan.Select(static member => member.Info.FriendPlayFabId));
        ReloadData();
        MarkWhoPlays();
    }

    // the friends' manager knows about the friends
    private void OnPlayerStatusUpdated(PlayerStatusUpdatedSignal signal)
    {
        foreach (var member in clan)
            member.IsOnline = signal.dictPlayerStatus.GetValueOrDefault(member.Info.FriendPlayFabId, member.IsOnline);
        ReloadData();
    }

    private void ReloadData()
    {
        var text = _ifSearch.Value.Trim();
        var friends = _friendManager.LsAcceptedFriend;
        var others = clan.Where(member => !friends.Any(friend => friend.Info.FriendPlayFabId == member.Info.FriendPlayFabId));
        FriendData[] shown = [.. friends.Concat(others).Where(friend => text == "" || friend.Info.TitleDisplayName?.Contains(text, StringComparison.CurrentCultureIgnoreCase) == true)];
        _enhancedScroller.Show(shown, (row, friend) => row.SetData(friend, _lsInviteFriend, _roomData, inMatch.Contains(friend.Info.FriendPlayFabId), ShowChoice), _friendRow);
    }

    // nobody is to believe that an invitation is on its way
    private void ShowChoice() => _inviteBtn.Interactable = _lsInviteFriend.Count > 0;

    private void InviteFriend()
    {
        foreach (var friend in _lsInviteFriend)
            _inviteFriend?.Invoke(friend.Info.FriendPlayFabId, friend.Info.TitleDisplayName ?? "");
        TrackingService.LogEvent(TrackingEventName.PWF_BTN_SEND_INVITE);
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        Hide();
    }
}

/// <summary>A friend who can be chosen for a room.</summary>
public sealed class FriendRowPWF : Component
{
    [FromTemplate] private Text _txtDisplayName = null!;
    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private Image _imgStatus = null!;
    [FromTemplate] private Text _statusTxt = null!;
    [FromTemplate] private SKColor _clOnline;
    [FromTemplate] private SKColor _clOffline;
    [FromTemplate] private Button _addInviteFriend = null!;
    [FromTemplate] private Button _removeInviteFriend = null!;

    private AvatarView avatar = null!;
    private FriendData? _friendData;
    private List<FriendData> _lsInviteFriend = [];
    private NewRoomData _roomData = new();
    private bool isInMatch;
    private Action? choiceChanged;

    private bool HasJoined => _friendData is not null && _roomData.members.ContainsKey(_friendData.Info.FriendPlayFabId);

    public void SetData(FriendData friend, List<FriendData> chosen, NewRoomData room, bool isInMatch = false, Action? choiceChanged = null)
    {
        (_friendData, _lsInviteFriend, _roomData, this.isInMatch, this.choiceChanged) = (friend, chosen, room, isInMatch, choiceChanged);
        _txtDisplayName.Value = PlayerText.AsWritten(friend.Info.TitleDisplayName);
        avatar.Show(friend.Info.FriendPlayFabId, friend.Info.Avatar);
        Box.Alpha = HasJoined ? 0.5f : 1;
        CheckShowToggle();
        ShowOnline(friend);
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(_imgAvatar);
        _addInviteFriend.Clicked += () => Choose(true);
        _removeInviteFriend.Clicked += () => Choose(false);
    }

    protected override void OnDestroyed() => avatar.Dispose();

    private void ShowOnline(FriendData friend)
    {
        _imgStatus.Tint = friend.IsOnline || isInMatch || HasJoined ? _clOnline : _clOffline;
        _statusTxt.Value = Utilities.GetLocalize(isInMatch ? "IN_A_MATCH" : HasJoined ? "IN_THIS_ROOM" : friend.IsOnline ? "ONLINE" : "OFFLINE");
    }

    private void Choose(bool invite)
    {
        if (_friendData is not { Info.FriendPlayFabId.Length: > 0 } friend || HasJoined)
            return;
        _lsInviteFriend.RemoveAll(other => other.Info.FriendPlayFabId == friend.Info.FriendPlayFabId);
        if (invite)
            _lsInviteFriend.Add(friend);
        CheckShowToggle();
        choiceChanged?.Invoke();
    }

    private void CheckShowToggle()
    {
        var isChosen = _lsInviteFriend.Exists(other => other.Info.FriendPlayFabId == _friendData!.Info.FriendPlayFabId);
        _addInviteFriend.Object.SetActive(!isChosen);
        _removeInviteFriend.Object.SetActive(isChosen);
    }
}
