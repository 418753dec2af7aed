namespace Duskhollow;

/// <summary>Holds the room in which friends meet before a match.</summary>
public sealed partial class PWFManager : Component
{
    /// <summary>Whether the player is in a room.</summary>
    public bool IsPWF { get; private set; }

    /// <summary>Whether the player is in a friend's room.</summary>
    public bool IsFriend() => false;

    /// <summary>What kind of room it is.</summary>
    public TypePWF GetTypeMatch() => TypePWF.SameGang;

    /// <summary>Brings the party back into its room after a match.</summary>
    public void ReconnectRoom()
    {
    }

    /// <summary>Brings the player back into the room that a restart has interrupted.</summary>
    public void ReconnectPWF()
    {
    }

    /// <summary>The match that was found comes to everybody in the room.</summary>
    public void HostFoundMatch(MatchFoundMessage message)
    {
    }

    /// <summary>The room hears how many have come together.</summary>
    public void HostUpdateMatch(int now, int max)
    {
    }

    /// <summary>The room makes way for other screens, or comes back.</summary>
    public void HideScreen(bool hide)
    {
    }

    /// <summary>The room hears that the search is over.</summary>
    public void HostCancelMatch()
    {
    }

    /// <summary>Goes into the room of an invitation.</summary>
    public void JoinRoom(Dictionary<string, string> headers, TypePWF type) => SayClosed();

    /// <summary>Goes into the room with rules of its own that an invitation names.</summary>
    public void JoinPWFCustomRoom(Dictionary<string, string> headers) => SayClosed();

    private static void SayClosed() => GameInstaller.Instance.GetManager<PopupManager>().ShowPopupGenericInfo(Utilities.GetLocalize("COMING_SOON"));
}

/// <summary>The kinds of rooms in which friends meet.</summary>
public enum TypePWF
{
    Spectator = 0,
    SameGang = 1,
    Custom = 2,
}
