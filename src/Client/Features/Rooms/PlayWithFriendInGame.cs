namespace Duskhollow;

/// <summary>The party beside the match that it watches: a bar to drag about, with a button to talk to friends only.</summary>
public sealed class PlayWithFriendInGame : Component
{
    [FromTemplate] private List<PlayerSlotPWFInGame> _lsPlayerSlot = null!;

    /// <summary>Shows who is there.</summary>
    public void HandleRoomUpdateMessage(NewRoomData data)
    {
        NewRoomDataMember[] members = [.. data.members.Values];
        for (var i = 0; i < _lsPlayerSlot.Count; i++)
        {
            if (i >= members.Length)
                _lsPlayerSlot[i].ClearData();
            else if (members[i] is { player_id.Length: > 0, profile.displayName.Length: > 0 } member)
                _lsPlayerSlot[i].SetData(member, "");
        }
    }
}

/// <summary>A friend of the party during a match.</summary>
public sealed class PlayerSlotPWFInGame : MemberView
{
    protected override bool TellsOfMatch => false;

    public void SetData(NewRoomDataMember member, string roomOwnerId)
    {
        Object.SetActive(true);
        Show(member, roomOwnerId);
    }

    public override void ClearData()
    {
        base.ClearData();
        Object.SetActive(false);
    }
}
