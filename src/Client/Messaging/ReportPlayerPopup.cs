namespace Duskhollow;

/// <summary>Lets the player report others of the match.</summary>
public sealed class ReportPlayerPopup : Component;
