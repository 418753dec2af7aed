namespace Duskhollow;

/// <summary>What a report costs, and what players hear about reports in passing.</summary>
public static class Report
{
    public const string DailyTicket = "DailyTicket";
    public const string VipTicket = "VipTicket";
}
