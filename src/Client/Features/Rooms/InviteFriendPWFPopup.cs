/*
 * Collects friends in one list that the popup owns and its rows edit, then hands each of them to
 * the callback given to Init. Every reload filters the accepted friends by the search text and
 * gives each row that same list, together with the room. A row's buttons change the list and
 * report through ChoiceChanged, which lets the popup switch its invite button on or off. Init has
 * to come before a click on that button, as it sets the callback.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>Lets the player choose friends for a room, any number at once.</summary>
public sealed class InviteFriendPWFPopup : BasePopup
{
    [FromTemplate] private List _enhancedScroller = null!;
    [FromTemplate] private Pattern<FriendRowPWF> _friendRow = null!;
    [FromTemplate] private Field _ifSearch = null!;
    [FromTemplate] private Button _inviteBtn = null!;

    /// <summary>
    /// The choice is kept here and not in the rows, so it outlasts a reload or a search. Choose one
    /// friend, search for another and choose that one too: both are invited, though only one row
    /// shows.
    /// </summary>
    private readonly List<FriendData> _lsInviteFriend = [];
    private Action<string, string>? _inviteFriend;
    private NewRoomData _roomData = new();
    [Manager] private FriendManager _friendManager = null!;

    /// <param name="inviteAction">Gets the id and the name of each chosen friend.</param>
    /// <param name="roomData">Who is in there already can't be chosen.</param>
    public void Init(Action<string, string> inviteAction, NewRoomData roomData)
    {
        (_inviteFriend, _roomData) = (inviteAction, roomData);
        // The rows are drawn at once with what is known so far; the manager's event and the two
        // signals draw them again later.
        _friendManager.RequestFriendsOnlineStatus();
        ReloadData();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _friendManager.OnListFriendUpdatedEvent += RefreshRows;
        this.RegisterListener<PlayerOnlineStatus>(_ => ReloadData());
        this.RegisterListener<PlayerStatusUpdatedSignal>(_ => ReloadData());
        _ifSearch.Changed += _ => ReloadData();

        // Return ends the search, and only the next one invites
        _ifSearch.Submitted += _ => _ifSearch.Leave();
        _inviteBtn.Clicked += InviteFriend;
        ShowWhetherAny();
    }

    protected override void OnDestroyed()
    {
        // Without this the manager's event would still hold the popup and go on calling it once it
        // is destroyed.
        _friendManager.OnListFriendUpdatedEvent -= RefreshRows;
        base.OnDestroyed();
    }

    /// <summary>
    /// A named method, because the removal in OnDestroyed must name the same handler that OnCreate
    /// has added; a second lambda wouldn't match.
    /// </summary>
    private void RefreshRows() => ReloadData();

    private void ShowWhetherAny() => _inviteBtn.Interactable = _lsInviteFriend.Count > 0;

    private void ReloadData()
    {
        var text = _ifSearch.Value.Trim();
        // An empty search lets all accepted friends through. Otherwise part of the name is enough,
        // in upper or lower case, and a friend without a name is found by no search.
        FriendData[] shown = [.. _friendManager.LsAcceptedFriend.Where(friend => text == "" || friend.Info.TitleDisplayName?.Contains(text, StringComparison.CurrentCultureIgnoreCase) == true)];
        _enhancedScroller.Show(shown, (row, friend) =>
        {
            // Set and not added, so a row that is filled again still reports once.
            row.ChoiceChanged = ShowWhetherAny;
            row.SetData(friend, _lsInviteFriend, _roomData);
        }, _friendRow, static friend => friend.Info.FriendPlayFabId);
    }

    private void InviteFriend()
    {
        // The chosen are taken from the list, not from the rows in view. A missing name goes out
        // as empty text.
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

    public Action? ChoiceChanged { private get; set; }

    /// <summary>
    /// Members are keyed by player id. False as long as the row has no friend.
    /// </summary>
    private bool HasJoined => _friendData is not null && _roomData.members.ContainsKey(_friendData.Info.FriendPlayFabId);

    public void SetData(FriendData friend, List<FriendData> chosen, NewRoomData room)
    {
        (_friendData, _lsInviteFriend, _roomData) = (friend, chosen, room);
        _txtDisplayName.Value = PlayerText.AsWritten(friend.Info.TitleDisplayName);
        avatar.Show(friend.Info.FriendPlayFabId, friend.Info.Avatar);
        Box.Alpha = HasJoined ? 0.5f : 1;
        CheckShowToggle();
        ShowOnline(friend);
    }

    protected override void OnCreate()
    {
        // SetData draws into this view, so the row must have been created before it is filled.
        avatar = new AvatarView(_imgAvatar);
        _addInviteFriend.Clicked += () => Choose(true);
        _removeInviteFriend.Clicked += () => Choose(false);
    }

    protected override void OnDestroyed() => avatar.Dispose();

    private void ShowOnline(FriendData friend)
    {
        _imgStatus.Tint = friend.IsOnline ? _clOnline : _clOffline;
        _statusTxt.Value = Utilities.GetLocalize(friend.IsOnline ? "ONLINE" : "OFFLINE");
    }

    private void Choose(bool invite)
    {
        // Nothing changes without a friend, with an empty id or for somebody who is in the room
        // already. The faded look of such a row doesn't block its buttons; this check does.
        if (_friendData is not { Info.FriendPlayFabId.Length: > 0 } friend || HasJoined)
            return;
        // Taken out by id and not by object, since a reload may bring the same friend as another
        // object. Doing it before adding also keeps a friend from standing in the list twice.
        _lsInviteFriend.RemoveAll(other => other.Info.FriendPlayFabId == friend.Info.FriendPlayFabId);
        if (invite)
            _lsInviteFriend.Add(friend);
        CheckShowToggle();
        ChoiceChanged?.Invoke();
    }

    private void CheckShowToggle()
    {
        // Both callers make sure of a friend first: SetData stores one, and Choose returns early
        // without one.
        var isChosen = _lsInviteFriend.Exists(other => other.Info.FriendPlayFabId == _friendData!.Info.FriendPlayFabId);
        _addInviteFriend.Object.SetActive(!isChosen);
        _removeInviteFriend.Object.SetActive(isChosen);
    }
}
