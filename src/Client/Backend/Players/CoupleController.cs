namespace Duskhollow;

/// <summary>Knows the player's couple, and asks the service for everything about couples.</summary>
public sealed partial class CoupleController : Component
{
    /// <summary>Empty for a player without a partner.</summary>
    public string CoupleId { get; private set; } = "";

    public void SetCoupleId(string? coupleId) => CoupleId = coupleId ?? "";
}
