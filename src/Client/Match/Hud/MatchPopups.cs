namespace Duskhollow;

/// <summary>Lists everybody in the match.</summary>
public sealed class InGamePlayerPopup : Component;

/// <summary>Lays a card over each seat.</summary>
public sealed class IngamePlayerOverlayPopup : Component;
