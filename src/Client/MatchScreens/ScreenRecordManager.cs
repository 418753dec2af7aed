namespace Duskhollow;

/// <summary>Records matches.</summary>
public sealed class ScreenRecordManager : Component;
