namespace Duskhollow;

/// <summary>Knows the player's clan.</summary>
public sealed class ClanWorld : Component
{
    /// <summary>Empty for a player without a clan.</summary>
    public string MyClanId { get; private set; } = "";

    public void Init()
    {
    }

    public void SetClanId(string? clanId) => MyClanId = clanId ?? "";
}
