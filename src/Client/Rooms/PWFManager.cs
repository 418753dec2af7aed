namespace Duskhollow;

/// <summary>Holds the room in which friends meet before a match.</summary>
public sealed partial class PWFManager : Component
{
    /// <summary>Whether the player is in a room.</summary>
    public bool IsPWF { get; private set; }

    /// <summary>Whether the player is in a friend's room.</summary>
    public bool IsFriend() => false;

    /// <summary>The match that was found comes to everybody in the room.</summary>
    public void HostFoundMatch(MatchFoundMessage message)
    {
    }

    /// <summary>The room hears that the search is over.</summary>
    public void HostCancelMatch()
    {
    }
}
