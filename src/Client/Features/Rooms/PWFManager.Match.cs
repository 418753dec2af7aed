namespace Duskhollow;

// What a match asks of the party.
public sealed partial class PWFManager
{
    /// <summary>Whether the party only watches the one who has opened it.</summary>
    public bool IsSpectator() => false;

    /// <summary>Whether the party plays on one side.</summary>
    public bool IsPlaySameGang() => IsPWF;

    public string GetOwnerId() => "";

    /// <summary>The ids of all others in the party.</summary>
    public IReadOnlyList<string> GetLsFriend() => [];

    public void MemberLeaveMatch()
    {
    }
}
