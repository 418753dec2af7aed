namespace Duskhollow;

/// <summary>Fetches content that isn't part of the game as installed.</summary>
public sealed class AddressableDownloadManager : Component;
