namespace Duskhollow;

/// <summary>Whether the player is connected to the voices.</summary>
public enum LoginStatus
{
    LoggingIn = 0,
    LoggedIn = 1,
    LoggingOut = 2,
    LoggedOut = 3,
}

/// <summary>Whether the player is in a channel.</summary>
public enum ConnectionStatus
{
    Disconnected = 0,
    Connecting = 1,
    Connected = 2,
    Disconnecting = 3,
}

/// <summary>Where the microphone is heard.</summary>
public enum AudioTransmissionMode
{
    None = 0,
    Single = 1,
    All = 2,
}

/// <summary>What can change on somebody in a channel.</summary>
public enum ChannelMemberPropertyType
{
    LocalMute = 0,
    SpeechDetected = 1,
    AudioEnergy = 2,
}

/// <summary>How often players learn how loud somebody is.</summary>
public enum ParticipantUpdateFrequency
{
    Default = 0,
    OnePerSecond = 1,
    FivePerSecond = 2,
    TenPerSecond = 3,
    Never = 4,
}

/// <summary>How the voices are set up.</summary>
public sealed class VoiceConfigData
{
    /// <summary>Read at each log-in.</summary>
    public ParticipantUpdateFrequency participantUpdateFrequency { get; set; }
}

/// <summary>What one needs to be let in. Never log it.</summary>
public sealed class VoiceLoginData
{
    public string userId { get; set; } = "";
    public string loginToken { get; set; } = "";
    public string issuer { get; set; } = "";
    public string domain { get; set; } = "";
    public string serverUri { get; set; } = "";

    /// <summary>By channel name.</summary>
    public Dictionary<string, string> dictChannelToken { get; set; } = [];
}

/// <summary>A channel was entered or left.</summary>
public sealed record ChannelEventCallbackData(ConnectionStatus status, string channelName);

/// <summary>Somebody came into a channel, or left it.</summary>
public sealed record ChannelMemberUpdatedEventData(string channelName, string memberId);

/// <summary>Something has changed on somebody in a channel.</summary>
/// <param name="value">1 and 0 for yes and no; for the energy how loud, up to 1.</param>
public sealed record ChannelMemberPropertyEventData(string channelName, string memberId, ChannelMemberPropertyType type, double value);

/// <summary>The microphone has heard something. The samples are only good while the signal is being told.</summary>
public sealed record AudioVoiceReadSignal(float[] data, int channels);

/// <summary>Volumes of voices, in decibels.</summary>
public static class VoiceVolume
{
    public const int DEFAULT_VOLUME = 0;
    public const int MIN_VOLUME = -50;
    public const int MAX_VOLUME = 25;

    /// <summary>By how much the samples are multiplied. The very ends of the scale mean silence and the plain sound.</summary>
    public static float ToGain(int volume) => volume <= MIN_VOLUME ? 0 : volume >= MAX_VOLUME ? 1 : MathF.Pow(10, volume / 20f);

    /// <summary>The volume that multiplies the samples by so much.</summary>
    public static int ToVolume(float gain) => gain <= 0 ? MIN_VOLUME : gain >= 1 ? MAX_VOLUME : (int)MathF.Floor(20 * MathF.Log10(gain));
}

/// <summary>How voice operations end.</summary>
public static class VoiceCode
{
    public const int Done = 0;
    public const int Failed = -1;
    public const int NotJoined = 807;
    public const int NotInitialised = 1012;
    public const int NotLoggedIn = 5025;
}
