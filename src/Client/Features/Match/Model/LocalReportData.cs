namespace Duskhollow;

/// <summary>Whom the player has reported in a match with a daily ticket.</summary>
public sealed class LocalReportData
{
    public string matchId { get; set; } = "";
    public List<string> lsReportedPlayerWithNormalTicket { get; set; } = [];
}
