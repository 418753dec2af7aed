namespace Duskhollow;

/// <summary>The open rooms with rules of their own.</summary>
public sealed class LobbyPopup : BasePopup;
