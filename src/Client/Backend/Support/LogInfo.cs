namespace Duskhollow;

/// <summary>One line of the program's log, as it is kept for a report.</summary>
public readonly record struct Logs(string condition, string stackTrace, LogKind type, string dateTime);

/// <summary>The last lines of the log, the newest one first.</summary>
public sealed class LogInfo
{
    public List<Logs> lsLog { get; set; } = [];
}
