namespace Duskhollow;

/// <summary>Knows the player's couple.</summary>
public sealed class CoupleController : Component;
