namespace Duskhollow;

/// <summary>Knows the player's couple.</summary>
public sealed class CoupleController : Component
{
    /// <summary>Empty for a player without a partner.</summary>
    public string CoupleId { get; private set; } = "";

    public void SetCoupleId(string? coupleId) => CoupleId = coupleId ?? "";
}
