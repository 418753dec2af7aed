namespace Duskhollow;

/// <summary>News about a report, as the service sends them: texts by key, with values for their gaps.</summary>
public sealed class MailReportData
{
    public string message { get; set; } = "";
    public string title { get; set; } = "";
    public Dictionary<string, object?>? dictionary { get; set; }

    /// <summary>Unix seconds.</summary>
    public double created_ts { get; set; }
}

/// <summary>How many players can still be reported today.</summary>
public sealed class DailyReportResponse
{
    public int remainDailyTicket { get; set; }
    public double remainVipTicket { get; set; }
}
