namespace Duskhollow;

/// <summary>Plays sounds and music.</summary>
public sealed class SoundManager : Component;
