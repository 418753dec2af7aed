namespace Duskhollow;

/// <summary>Fetches pictures from the web.</summary>
public sealed class DownloadManager : Component;
