namespace Duskhollow;

/// <summary>Holds the connection to the match.</summary>
public sealed class HubManager : Component;
