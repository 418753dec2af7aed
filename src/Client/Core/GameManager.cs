namespace Duskhollow;

/// <summary>Knows on which screen the player is, and the results of the last matches.</summary>
public sealed class GameManager : Component;
