namespace Duskhollow;

/// <summary>Lets players hear one another. Operations that fail throw, with a text that names the operation and its code.</summary>
public sealed class VoiceServiceManager : Component
{
    private const string TAG = nameof(VoiceServiceManager);

    private VivoxVoiceService? _voiceService;

    public event Action<ChannelEventCallbackData>? OnChannelConnectionStateUpdated;
    public event Action<ChannelMemberPropertyEventData>? OnChannelMemberPropertyUpdated;
    public event Action<ChannelMemberUpdatedEventData>? OnChannelMemberAdded;
    public event Action<ChannelMemberUpdatedEventData>? OnChannelMemberRemoved;
    public event Action<LoginStatus>? OnServicePropertyUpdated;
    public event Action? OnConnectionRecovering;
    public event Action? OnConnectionRecovered;
    public event Action? OnConnectionFailedToRecover;

    /// <summary>Makes everything ready for the first match.</summary>
    public Task Initialize()
    {
        if (_voiceService is not null)
            return Task.CompletedTask;
        var service = _voiceService = new VivoxVoiceService();
        service.OnChannelConnectionStateUpdated += data => OnChannelConnectionStateUpdated?.Invoke(data);
        service.OnChannelMemberPropertyUpdated += data => OnChannelMemberPropertyUpdated?.Invoke(data);
        service.OnChannelMemberAdded += data => OnChannelMemberAdded?.Invoke(data);
        service.OnChannelMemberRemoved += data => OnChannelMemberRemoved?.Invoke(data);
        service.OnServicePropertyUpdated += status => OnServicePropertyUpdated?.Invoke(status);
        service.OnVoiceHeard += GameInstaller.Instance.GetManager<SoundManager>().NoteVoice;
        service.OnConnectionRecovering += () => OnConnectionRecovering?.Invoke();
        service.OnConnectionRecovered += () => OnConnectionRecovered?.Invoke();
        service.OnConnectionFailedToRecover += () => OnConnectionFailedToRecover?.Invoke();
        return Task.CompletedTask;
    }

    /// <summary>Whether the player is connected to the voices.</summary>
    public LoginStatus GetServiceStatus() => _voiceService?.ServiceStatus ?? LoginStatus.LoggedOut;

    public async Task LoginService(VoiceLoginData loginData) => Check(await (_voiceService?.Login(loginData) ?? NotReady), "LOGIN_SERVICE_FAILED");

    public async Task LogoutService() => Check(await (_voiceService?.Logout() ?? Task.FromResult(VoiceCode.Done)), "LOGOUT_SERVICE_FAILED");

    public async Task JoinChannel(VoiceChannel channel) => Check(await (_voiceService?.JoinChannel(channel) ?? NotReady), "JOIN_CHANNEL_FAILED");

    public async Task LeaveChannel(VoiceChannel channel) => Check(await (_voiceService?.LeaveChannel(channel) ?? NotReady), "LEAVE_CHANNEL_FAILED");

    public void SetTransmissionMode(AudioTransmissionMode mode, VoiceChannel? channel) =>
        Check(_voiceService?.SetTransmissionMode(mode, channel) ?? VoiceCode.NotInitialised, "SET_TRANSMISSION_MODE_FAILED");

    /// <param name="volume">In decibels, from -50 for silence to 25.</param>
    public void SetChannelVolume(VoiceChannel channel, int volume) =>
        Check(_voiceService?.SetChannelVolume(channel, Math.Clamp(volume, VoiceVolume.MIN_VOLUME, VoiceVolume.MAX_VOLUME)) ?? VoiceCode.NotInitialised, "SET_CHANNEL_VOLUME_FAILED");

    public ConnectionStatus GetChannelStatus(VoiceChannel channel) => _voiceService?.GetChannelStatus(channel) ?? ConnectionStatus.Disconnected;

    /// <summary>Silences somebody for this player only.</summary>
    public bool SetMuteMemberInChannel(string memberId, bool isMute) => _voiceService?.SetMuteMemberInChannel(memberId, isMute) == VoiceCode.Done;

    public void SetMuteInputDevice(bool isMute) => _voiceService?.SetMuteInputDevice(isMute);

    public void SetMuteOutputDevice(bool isMute) => _voiceService?.SetMuteOutputDevice(isMute);

    protected override void Tick() => _voiceService?.Listen(block => this.PostEvent(new AudioVoiceReadSignal(block, 1)));

    protected override void OnDestroyed() => _voiceService?.Dispose();

    private static Task<int> NotReady => Task.FromResult(VoiceCode.NotInitialised);

    private static void Check(int code, string failure)
    {
        if (code == VoiceCode.Done)
            return;
        Log.Error(TAG, $"{failure} {code}");
        throw new InvalidOperationException($"{failure} {code}");
    }
}
