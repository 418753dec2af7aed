namespace Duskhollow;

/// <summary>Lets the player report others of the match.</summary>
public sealed class ReportPlayerPopup : Component
{
    /// <summary>Shows who can be reported.</summary>
    public void SetData(IReadOnlyList<PlayerData> players)
    {
    }
}
