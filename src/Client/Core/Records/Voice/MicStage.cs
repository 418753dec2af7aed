namespace Duskhollow;

/// <summary>A microphone, as the own player sees it.</summary>
public enum MicStage
{
    /// <summary>It can be taken.</summary>
    ready = 0,

    joined = 1,

    /// <summary>It rests after having been used.</summary>
    waiting = 2,

    /// <summary>Nobody would hear the player.</summary>
    lockMic = 3,
}
