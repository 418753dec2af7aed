namespace Duskhollow;

/// <summary>Knows the player's clan: its papers, members and fund, and which part the player has in it.</summary>
public sealed partial class ClanWorld : Component
{
    private Action? _clanLost;

    /// <summary>Empty for a player without a clan.</summary>
    public string MyClanId { get; private set; } = "";

    /// <summary>Another clan is the player's now, or none.</summary>
    public void SetClanId(string? clanId)
    {
        MyClanId = clanId ?? "";
        if (MyClanId == "")
            _clanLost?.Invoke();
    }
}
