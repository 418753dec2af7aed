/*
 * Logs the player in to voice, opens the channels of the match and reacts to what the voice
 * service reports. ConnectVivoxWithTokenData fills _dictChannel and asks for the login; the
 * LoggedIn status then runs EnterChannels, and the connection event of each channel sets its
 * volume or switches to it. The shared mark isReconnectingVivox decides whether a logout is
 * followed by a new attempt and whether a lost channel starts one. Switch commands wait in
 * _latestSwitchVoiceChannelCommand for the loop that OnCreate starts.
 */
namespace Duskhollow;

/// <summary>The voices of one match: the player is in all its channels from the start, hears one, and speaks into that one.</summary>
public sealed partial class GameVoiceController : Component
{
    private const string TAG = "GameVoiceControllerTag";
    /// <summary>
    /// The switching loop takes commands from 0 upwards, so -1 leaves it waiting.
    /// </summary>
    private const int NoCommand = -1;

    // of a name that holds several of these words, the last one counts
    private static readonly (string Word, VoiceChannel.Type Type)[] words =
    [
        ("Hell", VoiceChannel.Type.Hell), ("InBed", VoiceChannel.Type.InBed), ("InJail", VoiceChannel.Type.InJail),
        ("Public", VoiceChannel.Type.Public), ("Zazovudas", VoiceChannel.Type.Zazovudas), ("pwf", VoiceChannel.Type.pwf),
    ];

    /// <summary>
    /// Keyed by type, not by name: of two names with the same type, the one added later replaces
    /// the other.
    /// </summary>
    private readonly Dictionary<VoiceChannel.Type, VoiceChannel> _dictChannel = [];
    private readonly Dictionary<(string Channel, string Player), bool> _dictUserSpeechDetection = [];
    private VoiceLoginData _voiceLoginData = new();
    /// <summary>
    /// A new login doesn't reset this, so the channel in use is switched to again as soon as it
    /// reopens.
    /// </summary>
    private VoiceChannel.Type _transmittingChannel = VoiceChannel.Type.None;
    /// <summary>
    /// Holds a single command, which a newer one overwrites before the loop gets to it.
    /// </summary>
    private int _latestSwitchVoiceChannelCommand = NoCommand;
    private readonly Latest logins = new();
    // a break while the channels opened: the first one that opens late brings all of them
    private bool hasMissedChannels;

    private InGameDataAdmin _ingame = null!;
    private InGameEventManager _events = null!;
    [Manager] private PWFManager _pwfManager = null!;
    [Manager] private VoiceServiceManager _voice = null!;
    [Manager] private VibrationManager _vibrationManager = null!;

    private static DebugVivoxOverlay? Debug => Platform.Current.Deployment.DeveloperTools ? DebugVivoxOverlay.Instance : null;

    private TechnicalSetting Setting => Admin.clientSettingSystemData.setting.technicalSetting;

    /// <summary>Logs in and enters all channels of the match.</summary>
    public async void ConnectVivoxWithTokenData(VivoxConnectInfo? info)
    {
        info ??= new();
        _voiceLoginData = new()
        {
            userId = Admin.playerData.playerId,
            loginToken = info.loginToken,
            issuer = info.issuer,
            domain = info.domain,
            serverUri = info.apiEndPoint,
            dictChannelToken = info.dictChannelToken,
        };
        // Fresh tokens replace the old channels as a whole. A name without a known word lands
        // under None, which JoinChannels leaves out.
        _dictChannel.Clear();
        foreach (var (name, token) in info.dictChannelToken)
            _dictChannel[TypeOf(name)] = new(name, token, VoiceChannelType.NonPositional);
        GameWorld.Instance.matchEffects.OnSetUIConnectingVivox(true);
        // Must be set before Watch starts, because Watch stops waiting as soon as it finds the
        // mark cleared.
        _ingame.isReconnectingVivox = true;
        Watch();
        try
        {
            await _voice.LoginService(_voiceLoginData);
            _ingame.isReconnectingVivox = false;
        }
        catch (Exception error)
        {
            // whoever has left meanwhile misses nothing
            if (!this.Exists() || _ingame.isQuitting)
                return;
            Log.Error(TAG, "Connect Voice Failed " + error.Message);
            _ingame.isReconnectingVivox = false;
            // a match can be played without voices
            _events.OnConnectedVivox();
            ShowVoiceErrorPopup();
        }
    }

    // a host that never gets ready mustn't keep the player from the match
    private async void Watch()
    {
        // The wait can end by success, by departure or by running out of time, so the conditions
        // are tested again below, and only a login still pending counts as a timeout.
        await TaskTool.WaitUntil(() => !this.Exists() || !_ingame.isReconnectingVivox || _voice.GetServiceStatus() == LoginStatus.LoggedIn, Setting.vivoxConnectAllChannelAudioTimeOut, Step);
        if (this.Exists() && _ingame.isReconnectingVivox && _voice.GetServiceStatus() != LoginStatus.LoggedIn)
            HandleReconnectTimeout();
    }

    /// <summary>
    /// Takes the same path as a match login, so it replaces the channels in _dictChannel and
    /// doesn't add to them.
    /// </summary>
    public void ConnectVivoxWithTokenDataPWF(VivoxConnectInfo? info) => ConnectVivoxWithTokenData(info);

    /// <summary>The player leaves the match, and its voices if it has any.</summary>
    public async void Leave()
    {
        // Nobody can await an async void method, so a failed logout has to be caught here.
        try
        {
            await DisconnectVivox();
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
        }
    }

    /// <summary>
    /// Doesn't touch isReconnectingVivox. If the caller has set it, as OnReconnectVivox does, the
    /// LoggedOut status leads to a new login; otherwise the logout is final.
    /// </summary>
    public async Task DisconnectVivox()
    {
        await _voice.LogoutService();

        // nobody tells any more that they have stopped
        foreach (var (channel, player) in _dictUserSpeechDetection.Keys)
            this.PostEvent(new AudioEnergyUpdatedSignal(player, channel, 0));
        _dictUserSpeechDetection.Clear();
        Debug?.ClearLogWhenMatchEnd();
    }

    /// <summary>The channel into which the player speaks.</summary>
    public string GetTransmittingChannel() => _transmittingChannel.ToString();

    /// <summary>
    /// The order of the table decides, not the position in the name: "Public_Hell" gives Public,
    /// because Public stands after Hell in the table. Case matters, and a name without a match
    /// gives None.
    /// </summary>
    internal static VoiceChannel.Type TypeOf(string channelName) =>
        words.LastOrDefault(word => channelName.Contains(word.Word, StringComparison.Ordinal), (Word: "", Type: VoiceChannel.Type.None)).Type;

    protected override void OnCreate()
    {
        _ingame = GameWorld.Instance.inGameDataAdmin;
        _events = InGameEventManager.Instance;
        // In a text battle only a spectator listens to the voice service. The pause listener and
        // the switching loop start regardless, but the loop does nothing until there is a login.
        if (GameManager.battleType != BattleType.Text || _pwfManager.IsSpectator())
        {
            _voice.OnServicePropertyUpdated += OnVoiceServicePropertyUpdated;
            _voice.OnChannelConnectionStateUpdated += OnChannelConnectionStateUpdated;
            _voice.OnChannelMemberPropertyUpdated += OnChannelMemberPropertyUpdated;
            _voice.OnConnectionRecovering += OnVoiceServiceAutoRecoveringConnection;
            _voice.OnConnectionRecovered += OnVoiceServiceAutoRecoverConnectionSuccess;
            _voice.OnConnectionFailedToRecover += OnVoiceServiceAutoRecoverConnectionFailed;
        }

        this.RegisterListener<AppPauseSignal>(OnAppPause);
        Start(LoopSwitchToLatestVoiceChannel);
    }

    /// <summary>
    /// Removing a handler that was never added does nothing, so the condition from OnCreate needn't
    /// be repeated.
    /// </summary>
    protected override void OnDestroyed()
    {
        _voice.OnServicePropertyUpdated -= OnVoiceServicePropertyUpdated;
        _voice.OnChannelConnectionStateUpdated -= OnChannelConnectionStateUpdated;
        _voice.OnChannelMemberPropertyUpdated -= OnChannelMemberPropertyUpdated;
        _voice.OnConnectionRecovering -= OnVoiceServiceAutoRecoveringConnection;
        _voice.OnConnectionRecovered -= OnVoiceServiceAutoRecoverConnectionSuccess;
        _voice.OnConnectionFailedToRecover -= OnVoiceServiceAutoRecoverConnectionFailed;
    }

    /// <summary>
    /// The OK button calls OnReconnectVivox, which refuses while isReconnectingVivox is set, so the
    /// mark has to be cleared by the time the player taps.
    /// </summary>
    private void ShowVoiceErrorPopup()
    {
        // a match that can't go on needs no voices
        if (!GameWorld.Instance.matchExit.IsTellingEnd)
            Popups.ShowPopupGenericError(Utilities.GetLocalize("FAILED_TO_CONNECT_VIVOX_1"), cbOK: OnReconnectVivox);
    }

    private async void OnVoiceServicePropertyUpdated(LoginStatus status)
    {
        if (status == LoginStatus.LoggedIn)
            await EnterChannels();
        else if (status == LoginStatus.LoggedOut && _ingame.isReconnectingVivox)
            await StartReconnectVivoxProgress();
    }

    private async Task EnterChannels()
    {
        // the player may leave, or log in anew, while the channels open
        var mine = logins.Next();
        // Evaluated anew at each call, so it also notices a departure or a later login that
        // happens during an await.
        bool IsWanted() => !mine.IsOver && this.Exists() && !_ingame.isQuitting;
        await JoinChannels(IsWanted);
        // JoinChannels catches its own failure, so this is also raised when the channels didn't
        // open, and the match goes on.
        if (IsWanted())
            _events.OnConnectedVivox();
    }

    private async Task JoinChannels(Func<bool> isWanted)
    {
        // Reset before the first await, or a channel that opens during this run would start
        // another one.
        hasMissedChannels = false;
        try
        {
            // Both devices stay muted until all channels are open, since each channel gets its
            // volume only from its own connection event.
            _voice.SetMuteInputDevice(true);
            _voice.SetMuteOutputDevice(true);
            // The village opens first and alone. If it fails, the others aren't tried.
            if (_dictChannel.TryGetValue(VoiceChannel.Type.Public, out var village))
                await _voice.JoinChannel(village);
            // WhenAll waits for all of them even if one fails, and only then throws.
            await Task.WhenAll(_dictChannel.Where(static entry => entry.Key is not (VoiceChannel.Type.None or VoiceChannel.Type.Public)).Select(entry => _voice.JoinChannel(entry.Value)));
            _voice.SetupChannelAudioTap(_dictChannel.Values);
            if (village is not null)
                _voice.SwitchCaptureAudioTapChannel(village);
            _voice.SetMuteOutputDevice(false);
            _voice.SetMuteInputDevice(false);
        }
        catch (Exception error)
        {
            // A run that is no longer wanted must neither show a popup nor set hasMissedChannels
            // for the run that replaced it.
            if (!isWanted())
                return;
            Log.Error(TAG, $"JoinChannels: Failed {error.Message}\n{error.StackTrace}");
            hasMissedChannels = true;
            _voice.SetMuteOutputDevice(true);
            ShowVoiceErrorPopup();
        }
    }

    private void OnChannelConnectionStateUpdated(ChannelEventCallbackData data)
    {
        if (data.status == ConnectionStatus.Disconnected)
        {
            // When several channels break off together, the first sets isReconnectingVivox before
            // it awaits anything, so the others don't start attempts of their own. The same mark
            // covers the channels that a reconnect closes itself.
            if (_ingame is { gameStage: not TimeSystem.Stage.End, isReconnectingVivox: false, isQuitting: false })
                OnReconnectVivox();
            return;
        }

        this.PostEvent(new OnChannelJoinedSignal(data.channelName));
        var type = TypeOf(data.channelName);
        if (type == VoiceChannel.Type.pwf && _pwfManager.IsSpectator())
            _pwfManager.ShowPWFInGame();
        if (!_dictChannel.TryGetValue(type, out var channel))
            return;
        // The channel in use gets its volume back and readies the microphones. The others stay
        // open but silent, except that a spectator hears the pwf channel.
        if (type == _transmittingChannel)
            SwitchToChannel(channel);
        else
            _voice.SetChannelVolume(channel, type == VoiceChannel.Type.pwf && _pwfManager.IsSpectator() ? VoiceVolume.DEFAULT_VOLUME : VoiceVolume.MIN_VOLUME);
        if (!hasMissedChannels || _ingame.isQuitting)
            return;
        // Finds the popup by its text, so the key must stay the same as in ShowVoiceErrorPopup.
        PopupManager.StopTelling(Utilities.GetLocalize("FAILED_TO_CONNECT_VIVOX_1"));
        // EnterChannels clears hasMissedChannels before it first waits, so a second late channel
        // doesn't start it again.
        EnterChannels().Forget();
    }
}
