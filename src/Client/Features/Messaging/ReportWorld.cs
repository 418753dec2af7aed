namespace Duskhollow;

/// <summary>Sends reports about players.</summary>
public sealed class ReportWorld : Component;
