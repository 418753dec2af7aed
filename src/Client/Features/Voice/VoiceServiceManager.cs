/*
 * Stands between the game and one voice service: it forwards calls and passes the service's events
 * on as its own. OnCreate must run first, because the service field is null until then; Initialize
 * and LoginService follow. While the player is logged in, Tick hands Post to the service, and Post
 * raises a signal for microphone blocks if a channel is being captured. Incoming voices sound
 * through one tap per channel, and SetOutput copies the service's mute and volume to these taps.
 */
namespace Duskhollow;

/// <summary>Lets players hear one another. Operations that fail throw, with a text that names the operation and its code.</summary>
public sealed class VoiceServiceManager : Component
{
    private const string TAG = nameof(VoiceServiceManager);

    private readonly VoiceConfigData _voiceConfigData = new();
    private readonly List<ChannelAudioTapController> taps = [];
    /// <summary>
    /// Made once in the constructor, since passing the method itself in Tick would create a new
    /// delegate on every frame.
    /// </summary>
    private readonly Action<float[]> post;
    private IVoiceService _voiceService = null!;
    /// <summary>
    /// Empty while nothing is captured; Post then drops its blocks.
    /// </summary>
    private string captured = "";

    public VoiceServiceManager() => post = Post;

    public event Action<ChannelEventCallbackData>? OnChannelConnectionStateUpdated;
    public event Action<ChannelMemberPropertyEventData>? OnChannelMemberPropertyUpdated;
    public event Action<ChannelMemberUpdatedEventData>? OnChannelMemberAdded;
    public event Action<ChannelMemberUpdatedEventData>? OnChannelMemberRemoved;
    public event Action<LoginStatus>? OnServicePropertyUpdated;
    public event Action? OnConnectionRecovering;
    public event Action? OnConnectionRecovered;
    public event Action? OnConnectionFailedToRecover;

    private VoiceServiceSetting Setting => Admin.clientSettingSystemData.setting.technicalSetting.voiceServiceSetting;

    /// <summary>Makes everything ready for the first match.</summary>
    public async Task Initialize()
    {
        GameInstaller.Instance.GetManager<AndroidPlugin>().SetAudioSettingForVivox();
        if (!await _voiceService.Initialize(_voiceConfigData))
            throw new InvalidOperationException("VOICE_INIT_FAILED");
        Log.Info(TAG, "Voice Initialize Success");
    }

    /// <summary>Whether the player is connected to the voices.</summary>
    public LoginStatus GetServiceStatus() => _voiceService.ServiceStatus;

    /// <summary>
    /// Initialize gave the service this same configuration object, and it is read at each log-in,
    /// so the frequency has to be written before Login is called.
    /// </summary>
    public async Task LoginService(VoiceLoginData loginData)
    {
        // the setting may have changed since the last match
        _voiceConfigData.participantUpdateFrequency = (ParticipantUpdateFrequency)Setting.participantUpdateFrequency;
        Check(await _voiceService.Login(loginData), "LOGIN_SERVICE_FAILED");
    }

    /// <summary>
    /// The taps and the captured channel are dropped only after a successful logout; with any other
    /// code Check throws first and both stay as they were.
    /// </summary>
    public async Task LogoutService()
    {
        Check(await _voiceService.Logout(), "LOGOUT_SERVICE_FAILED");
        CleanUpChannelAudioTap();
        SwitchCaptureAudioTapChannel(null);
    }

    public async Task JoinChannel(VoiceChannel channel) => Check(await _voiceService.JoinChannel(channel), "JOIN_CHANNEL_FAILED");

    public async Task LeaveChannel(VoiceChannel channel) => Check(await _voiceService.LeaveChannel(channel), "LEAVE_CHANNEL_FAILED");

    public void SetTransmissionMode(AudioTransmissionMode mode, VoiceChannel? channel) =>
        Check(_voiceService.SetTransmissionMode(mode, channel), "SET_TRANSMISSION_MODE_FAILED");

    /// <param name="volume">In decibels, from -50 for silence to 25.</param>
    public void SetChannelVolume(VoiceChannel channel, int volume) =>
        Check(_voiceService.SetChannelVolume(channel, Math.Clamp(volume, VoiceVolume.MIN_VOLUME, VoiceVolume.MAX_VOLUME)), "SET_CHANNEL_VOLUME_FAILED");

    public ConnectionStatus GetChannelStatus(VoiceChannel channel) => _voiceService.GetChannelStatus(channel);

    /// <summary>Silences somebody for this player only.</summary>
    public bool SetMuteMemberInChannel(string memberId, bool isMute) => _voiceService.SetMuteMemberInChannel(memberId, isMute) == VoiceCode.Done;

    public void SetMuteInputDevice(bool isMute) => _voiceService.SetMuteInputDevice(isMute);

    public void SetInputDeviceVolume(int volume) => _voiceService.InputDeviceVolume = Math.Min(volume, VoiceVolume.MAX_VOLUME);

    public int GetInputDeviceVolume() => _voiceService.InputDeviceVolume;

    /// <summary>
    /// The service holds the mute state, but the taps keep a copy, so they have to be told after
    /// each change.
    /// </summary>
    public void SetMuteOutputDevice(bool isMute)
    {
        _voiceService.SetMuteOutputDevice(isMute);
        SetOutput();
    }

    /// <summary>
    /// Only the upper end is limited here: 40 becomes 25, while -60 goes through, and ToGain turns
    /// anything from -50 down into 0.
    /// </summary>
    public void SetOutputDeviceVolume(int volume)
    {
        _voiceService.OutputDeviceVolume = Math.Min(volume, VoiceVolume.MAX_VOLUME);
        SetOutput();
    }

    public int GetOutputDeviceVolume() => _voiceService.OutputDeviceVolume;

    /// <summary>What the microphone hears is told on this machine while a channel is named.</summary>
    public void SwitchCaptureAudioTapChannel(VoiceChannel? channel) => captured = channel?.channelName ?? "";

    /// <summary>Gives each channel one place from which all its voices sound.</summary>
    public void SetupChannelAudioTap(IEnumerable<VoiceChannel> channels)
    {
        // Old places go first, so that calling this again doesn't leave two taps sounding for one
        // channel.
        CleanUpChannelAudioTap();
        foreach (var channel in channels)
            if (_voiceService.TapOf(channel) is { } tap)
            {
                var place = new SceneObject(channel.channelName, Object).Add<ChannelAudioTapController>();
                place.Init(tap);
                taps.Add(place);
            }

        // New taps know nothing yet of the mute and volume chosen earlier.
        SetOutput();
    }

    protected override void OnCreate()
    {
        var service = new VivoxVoiceService();
        _voiceService = service;
        // Each lambda looks up the event when it is called, so listeners that subscribe after
        // OnCreate are reached too, and having none does no harm.
        service.OnChannelConnectionStateUpdated += data => OnChannelConnectionStateUpdated?.Invoke(data);
        service.OnChannelMemberPropertyUpdated += data => OnChannelMemberPropertyUpdated?.Invoke(data);
        service.OnChannelMemberAdded += data => OnChannelMemberAdded?.Invoke(data);
        service.OnChannelMemberRemoved += data => OnChannelMemberRemoved?.Invoke(data);
        service.OnServicePropertyUpdated += status => OnServicePropertyUpdated?.Invoke(status);
        service.OnConnectionRecovering += () => OnConnectionRecovering?.Invoke();
        service.OnConnectionRecovered += () => OnConnectionRecovered?.Invoke();
        service.OnConnectionFailedToRecover += () => OnConnectionFailedToRecover?.Invoke();
        service.OnVoiceHeard += Sounds.NoteVoice;
    }

    protected override void Tick()
    {
        // The setting is read anew on each tick, so a changed number counts from the next one.
        if (_voiceService.ServiceStatus == LoginStatus.LoggedIn)
            _voiceService.Listen(Setting.maxAudioFilterActionToExcuteOnMainThreadPerFrame, post);
    }

    protected override void OnDestroyed() => _voiceService.Dispose();

    private void Post(float[] block)
    {
        // The 1 tells listeners that the samples are mono.
        if (captured != "")
            this.PostEvent(new AudioVoiceReadSignal(block, 1));
    }

    private void SetOutput()
    {
        // Decibels become a factor here: 0 gives 1, and -20 gives 0.1.
        foreach (var tap in taps)
            (tap.Mute, tap.Gain) = (_voiceService.IsOutputMuted, VoiceVolume.ToGain(_voiceService.OutputDeviceVolume));
    }

    private void CleanUpChannelAudioTap()
    {
        foreach (var tap in taps)
            tap.Object.Destroy();
        // Without this, SetOutput would go on writing to taps whose objects are destroyed.
        taps.Clear();
    }

    /// <summary>
    /// Turns a result code into an exception, logged first so that a trace remains even if the
    /// caller swallows it. A join that returns 807 ends as "JOIN_CHANNEL_FAILED 807".
    /// </summary>
    private static void Check(int code, string failure)
    {
        if (code == VoiceCode.Done)
            return;
        Log.Error(TAG, $"{failure} {code}");
        throw new InvalidOperationException($"{failure} {code}");
    }
}
