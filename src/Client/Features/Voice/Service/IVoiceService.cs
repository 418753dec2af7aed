namespace Duskhollow;

/// <summary>Carries voices between players. All events come on the game's thread; operations answer a <see cref="VoiceCode"/>.</summary>
public interface IVoiceService : IDisposable
{
    event Action<ChannelEventCallbackData>? OnChannelConnectionStateUpdated;
    event Action<ChannelMemberPropertyEventData>? OnChannelMemberPropertyUpdated;
    event Action<ChannelMemberUpdatedEventData>? OnChannelMemberAdded;
    event Action<ChannelMemberUpdatedEventData>? OnChannelMemberRemoved;
    event Action<LoginStatus>? OnServicePropertyUpdated;
    event Action? OnConnectionRecovering;
    event Action? OnConnectionRecovered;
    event Action? OnConnectionFailedToRecover;

    LoginStatus ServiceStatus { get; }

    /// <summary>Whether it is ready for a log-in.</summary>
    bool Initialized { get; }

    /// <summary>Makes it ready; true when it is, also when it was.</summary>
    Task<bool> Initialize(VoiceConfigData config);

    Task<int> Login(VoiceLoginData loginData);

    Task<int> Logout();

    Task<int> JoinChannel(VoiceChannel channel);

    Task<int> LeaveChannel(VoiceChannel channel);

    int SetTransmissionMode(AudioTransmissionMode mode, VoiceChannel? channel);

    int SetChannelVolume(VoiceChannel channel, int volume);

    ConnectionStatus GetChannelStatus(VoiceChannel channel);

    /// <summary>Silences somebody for this player only.</summary>
    int SetMuteMemberInChannel(string memberId, bool isMute);

    void SetMuteInputDevice(bool isMute);

    void SetMuteOutputDevice(bool isMute);

    /// <summary>Whether no voice is heard on this machine.</summary>
    bool IsOutputMuted { get; }

    /// <summary>The microphone, in decibels.</summary>
    int InputDeviceVolume { get; set; }

    /// <summary>All voices together, in decibels.</summary>
    int OutputDeviceVolume { get; set; }

    /// <summary>All voices of a channel as one sound; null for one that was never entered.</summary>
    ChannelTap? TapOf(VoiceChannel channel);

    /// <summary>Takes what the microphone has heard. Called every frame.</summary>
    /// <param name="most">So many blocks at most.</param>
    /// <param name="heard">Gets each block, also when nobody else hears it.</param>
    void Listen(int most, Action<float[]> heard);
}
