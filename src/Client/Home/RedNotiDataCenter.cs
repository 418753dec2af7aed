namespace Duskhollow;

/// <summary>Knows where something new waits for the player, for the red dots.</summary>
public sealed class RedNotiDataCenter;
