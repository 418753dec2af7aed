/*
 * Shows one place of a room and passes its clicks to the room popup: one button opens the action
 * panel for this slot, the other the invitation of a friend. SetData fills the place and ClearData
 * empties it, while Offer only hands over the popup. Until SetData or Offer has run, room is null
 * and clicks do nothing.
 */
namespace Duskhollow;

/// <summary>One place in a room.</summary>
public abstract class RoomSlot : MemberView
{
    [FromTemplate] private SceneObject _goInfoHolder = null!;
    [FromTemplate] private Button _btnSlot = null!;
    [FromTemplate] private Button _btnEmpty = null!;
    [FromTemplate] private int _nbIndex;

    [FromTemplate] private string _watches = "";
    [FromTemplate] private string _backSoon = "";
    [FromTemplate] private string _isReady = "";

    private RoomPopup? room;

    public int Index => _nbIndex;

    public void SetData(NewRoomDataMember member, RoomPopup popup, string roomOwnerId)
    {
        room = popup;
        Show(member, roomOwnerId, StateOf(member));
        _goInfoHolder.SetActive(true);
    }

    /// <summary>A free place invites somebody.</summary>
    public void Offer(RoomPopup popup) => room = popup;

    public override void ClearData()
    {
        // The popup is kept, so an emptied place can still invite.
        base.ClearData();
        _goInfoHolder.SetActive(false);
    }

    /// <summary>
    /// The first flag that is set wins: somebody both in a match and ready shows _inMatch. Without
    /// any flag there is no state to show.
    /// </summary>
    private string? StateOf(NewRoomDataMember member) =>
        member.is_watching ? _watches
        : member.is_in_match ? _inMatch
        : member.is_on_the_way ? _backSoon
        : member.is_ready ? _isReady
        : null;

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnSlot.Clicked += () => room?.ShowActionPanelAt(this);
        _btnEmpty.Clicked += () => room?.OpenPopupInviteFriend();
    }
}

/// <summary>A place in the room of a party.</summary>
public sealed class PlayerSlotPWF : RoomSlot;

/// <summary>A place in a room with rules of its own.</summary>
public sealed class PlayerSlot : RoomSlot;
