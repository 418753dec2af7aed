namespace Duskhollow;

/// <summary>Knows how many players are online.</summary>
public sealed class PlayerCountSystem : Component;
