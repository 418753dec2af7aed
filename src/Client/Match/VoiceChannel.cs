namespace Duskhollow;

/// <summary>Who hears whom.</summary>
public static class VoiceChannel
{
    /// <summary>A channel for voice and chat; its name is part of the name that voice knows it by.</summary>
    public enum Type
    {
        None = 1,
        Public = 2,
        Zazovudas = 3,
        InJail = 4,
        InBed = 5,
        Hell = 6,
        pwf = 7,
    }
}
