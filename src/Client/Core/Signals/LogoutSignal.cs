namespace Duskhollow;

/// <summary>The player has logged out.</summary>
public sealed record LogoutSignal;
