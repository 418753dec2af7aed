namespace Duskhollow;

/// <summary>Switches for experiments.</summary>
public sealed class RemoteConfigManager : Component;
