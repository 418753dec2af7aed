namespace Duskhollow;

/// <summary>Lets players hear one another.</summary>
public sealed class VoiceServiceManager : Component;
