using SkiaSharp;

namespace Duskhollow;

/// <summary>What every room of friends has: who is there, what they say, and the way into the match and out.</summary>
public abstract partial class RoomPopup : BasePopup
{
    private const float MostWaitSeconds = 10;
    private const float _timeAnimation = 0.3f;
    private const int Columns = 5;

    [FromTemplate] private List<RoomSlot> _lsPlayerSlot = null!;
    [FromTemplate] private Button _btnInviteFriend = null!;
    [FromTemplate] private protected Button _btnStartGame = null!;
    [FromTemplate] private Box _tfSettingPanel = null!;
    [FromTemplate] private Button _btnViewInfo = null!;
    [FromTemplate] private Button _btnKick = null!;
    [FromTemplate] private Button _btnHideActionPanel = null!;
    [FromTemplate] private PlayWithFriendChatController _playWithFriendChatController = null!;

    private string[] readyBefore = [];
    private NewRoomDataMember? chosen;
    private InviteFriendPWFPopup? invitations;

    [Manager] private protected PWFManager Party { get; private set; } = null!;

    [Manager] private VlmMatchmaking _vlmMatchmaking = null!;

    private protected NewRoomData? Room { get; private set; }

    // those whom the chat has announced, by id; a match doesn't make them strangers
    private Dictionary<string, string> _dictPlayerIdCurrentlyInRoom => Party.Talk.Announced;

    private protected PlayWithFriendChatController Chat => _playWithFriendChatController;

    private protected string? Me => Admin.playerData.playerId;

    private protected bool IsOwner => Party.GetOwnerId() is { Length: > 0 } owner && owner == Me;

    /// <summary>Fills the room with who is there.</summary>
    public void HandleRoomUpdateMessage(NewRoomData data)
    {
        var begun = Room?.search is null ? data.search : null;
        Room = data;
        UtilityUI.ShowLoadingWaiting(false);
        // whoever finds the room anew first meets those who were there before the lines that follow
        if (_dictPlayerIdCurrentlyInRoom.Count == 0)
            UpdatePlayerCells();
        Party.ShowMissed();
        UpdatePlayerCells();
        if (!this.Exists() || IsClosing)
            return;

        // the first word about it was lost with the line, or came before the match had noticed that the player is gone
        if (Me is { } me && data.members.GetValueOrDefault(me)?.is_on_the_way == true)
            Party.SayBack();

        // guests wait for the host
        _btnStartGame.SetState("guest", !IsOwner && !data.waits_for_ready);
        if (!CheckMembersOffline())
            Notices.Hide("pwf_player_not_ready");
        SetSearching(IsOwner ? null : data.search);
        if (begun is not null)
            TellOfSearch(begun.spectators);
        RefreshUI();
    }

    /// <summary>Opens what can be done with a member, beside their place.</summary>
    public void ShowActionPanelAt(RoomSlot slot)
    {
        chosen = slot.RoomDetailPlayerData;
        _btnKick.Interactable = IsOwner && chosen?.player_id is { } id && id != Me && Room?.members.ContainsKey(id) == true;
        // only what is open has a place from which to move
        if (!_tfSettingPanel.Object.ActiveSelf)
            Utilities.FadeInPanel(_tfSettingPanel.Object, _timeAnimation);
        _tfSettingPanel.Pivot = new SKPoint((slot.Index + 1) % Columns == 0 ? 1 : 0, 1);
        _tfSettingPanel.WorldPosition = slot.Box.WorldPosition;
    }

    public void OpenPopupInviteFriend()
    {
        if (!_btnInviteFriend.Usable)
            return;
        TrackingService.LogEvent(TrackingEventName.PWF_BTN_SHOW_INVITE_POPUP);
        invitations = Popups.ShowPopup<InviteFriendPWFPopup>(UtilityUI.LowPopupContainerTf!);
        invitations.Init(Party.InviteFriend, Room ?? new());
    }

    /// <summary>Shows what else depends on who is there.</summary>
    private protected abstract void RefreshUI();

    /// <summary>The host wants to play.</summary>
    private protected abstract void HandleStarGameAction();

    protected override void OnCreate()
    {
        base.OnCreate();
        Screens.Cover(ScreenGame.PlayWithFriends, this, IsOpen);
        _btnInviteFriend.Clicked += OpenPopupInviteFriend;
        _btnStartGame.Clicked += HandleStarGameAction;
        _btnHideActionPanel.Clicked += HideActionPanel;
        Game.Current.Keyboard.ListenForBack(_btnHideActionPanel);
        _btnViewInfo.Clicked += ViewChosen;
        _btnKick.Clicked += KickChosen;
        closeBtn!.ClearClicked();
        closeBtn.Clicked += HandleCheckRoomOwnerQuitAction;
        foreach (var slot in _lsPlayerSlot)
            slot.Offer(this);
    }

    protected override void OnActivated()
    {
        base.OnActivated();
        WaitForRoom();
        Chat.onSendChat += Party.SendChat;
        Party.HandleRoomUpdateMessageAction += HandleRoomUpdateMessage;
        Party.HandleHostCancelFindMatchAction += HandleHostCancelFindMatch;
        Party.HandleHostFindingMatchAction += HandleHostFindingMatch;
        Party.HandleHostFoundMatchAction += HandleHostFoundMatch;
        Party.HandleRoomChatMessageAction += HandleRoomChatMessage;
        Party.LineComes += Announce;
        Party.HandleRoomInviteFriendMessage += Chat.ShowInvitedFriend;
        Party.HostChangesSetting += TellOfNewRules;
        Party.HandleHostLeaveAction += HostLeaveMatch;
        Party.SayBack();
        Start(async routine =>
        {
            // the chat isn't there before
            await routine.NextFrame();
            if (Party.TakeWaitingMatch() is { } match)
                Follow(match);
        });
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        Cancel(StopWaiting);
        StopWaiting();
        Chat.onSendChat -= Party.SendChat;
        Party.HandleRoomUpdateMessageAction -= HandleRoomUpdateMessage;
        Party.HandleHostCancelFindMatchAction -= HandleHostCancelFindMatch;
        Party.HandleHostFindingMatchAction -= HandleHostFindingMatch;
        Party.HandleHostFoundMatchAction -= HandleHostFoundMatch;
        Party.HandleRoomChatMessageAction -= HandleRoomChatMessage;
        Party.LineComes -= Announce;
        Party.HandleRoomInviteFriendMessage -= Chat.ShowInvitedFriend;
        Party.HostChangesSetting -= TellOfNewRules;
        Party.HandleHostLeaveAction -= HostLeaveMatch;
    }

    /// <summary>Shows that the room has to answer. One that never does can at least be left.</summary>
    private protected void WaitForRoom()
    {
        UtilityUI.ShowLoadingWaiting(true);
        Cancel(StopWaiting);
        Later(StopWaiting, MostWaitSeconds);
    }

    private static void StopWaiting() => UtilityUI.ShowLoadingWaiting(false);

    /// <summary>Shows as many places as the room has.</summary>
    private protected void ShowPlaces(int count)
    {
        foreach (var slot in _lsPlayerSlot)
            slot.Object.SetActive(slot.Index < count);
    }

    private void UpdatePlayerCells()
    {
        NewRoomDataMember[] members = [.. Room!.members.Values];
        for (var i = 0; i < _lsPlayerSlot.Count; i++)
        {
            if (i >= members.Length)
                _lsPlayerSlot[i].ClearData();
            else if (members[i] is { player_id.Length: > 0, profile.displayName.Length: > 0 } member)
                _lsPlayerSlot[i].SetData(member, this, Party.GetOwnerId());
        }

        // an open menu goes along with its member when the others move up, and ends when the member leaves
        if (_lsPlayerSlot.Find(slot => slot.RoomDetailPlayerData?.player_id == chosen?.player_id) is not { } place)
            HideActionPanel();
        else if (_tfSettingPanel.Object.ActiveSelf)
            ShowActionPanelAt(place);

        // whoever makes room is told before the one who takes it
        KeyValuePair<string, string>[] gone = [.. _dictPlayerIdCurrentlyInRoom.Where(one => !Room.members.ContainsKey(one.Key))];
        foreach (var (id, name) in gone)
        {
            _dictPlayerIdCurrentlyInRoom.Remove(id);
            Chat.ShowChat(name, Utilities.GetLocalize("HAS_LEFT_ROOM"));
        }

        var known = _dictPlayerIdCurrentlyInRoom.Count;

        // the own button has been heard already
        string[] ready = [.. members.Where(member => member.is_ready && member.player_id != Me).Select(static member => member.player_id)];
        var sound = ready.Except(readyBefore).Any() ? "vote_mark" : "";
        readyBefore = ready;
        var told = Math.Max(Party.Talk.Told, Room.members.GetValueOrDefault(Me ?? "")?.came_after ?? 0);
        Announce(told + 1);
        if (gone.Length > 0)
            sound = "footstep";
        else if (_dictPlayerIdCurrentlyInRoom.Count > known)
            sound = "notification";

        // how the room is found makes no sound
        if (known > 0 && sound != "")
            Sounds.PlaySound(sound);
    }

    /// <summary>Tells of those who had come before the line of this number was said.</summary>
    private void Announce(int number)
    {
        foreach (var member in (Room ?? new()).members.Values)
            if (member.came_after < number && member is { player_id.Length: > 0, profile.displayName: { Length: > 0 } name } && _dictPlayerIdCurrentlyInRoom.TryAdd(member.player_id, name))
                Chat.ShowChat(name, Utilities.GetLocalize("HAS_JOINED_ROOM"));
    }

    private void HandleRoomChatMessage(string playerId, string message) =>
        Chat.ShowPlayerChat(Room?.members.GetValueOrDefault(playerId)?.profile?.displayName ?? _dictPlayerIdCurrentlyInRoom.GetValueOrDefault(playerId, "unknown"), message, playerId == Me);

    private void TellOfNewRules() => Chat.ShowChat(Utilities.GetLocalize("THE_HOST"), Utilities.GetLocalize("HAS_CHANGED_ROOM_SETTING"));

    private void HideActionPanel()
    {
        if (_tfSettingPanel.Object.ActiveSelf)
            Utilities.FadeOutPanel(_tfSettingPanel.Object, _timeAnimation);
    }

    private void ViewChosen()
    {
        HideActionPanel();
        if (chosen is { } member)
            ViewInfoPlayerPopup.Open(member.player_id);
    }

    private void KickChosen()
    {
        HideActionPanel();
        if (chosen is { } member)
            Party.Kick(member);
    }
}
