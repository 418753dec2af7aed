namespace Duskhollow;

/// <summary>Looks for a match.</summary>
public sealed class VlmMatchmaking : Component;
