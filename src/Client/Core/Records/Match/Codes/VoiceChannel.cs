namespace Duskhollow;

/// <summary>A room in which players hear one another.</summary>
/// <param name="channelToken">Lets the player in. Never log it.</param>
public sealed record VoiceChannel(string channelName, string channelToken, VoiceChannelType channelType)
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

/// <summary>Whether one hears where a speaker stands.</summary>
public enum VoiceChannelType
{
    NonPositional = 0,
    Positional = 1,
    Echo = 2,
}
