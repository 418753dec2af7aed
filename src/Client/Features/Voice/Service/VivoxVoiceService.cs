using System.Collections.Concurrent;
using Newtonsoft.Json.Linq;

namespace Duskhollow;

/// <summary>Voices over a connection of our own: speech as Opus, one packet every 20 milliseconds.</summary>
public sealed class VivoxVoiceService : IVoiceService
{
    private const string TAG = nameof(VivoxVoiceService);
    private const int Attempts = 8;

    private static readonly TimeSpan patience = TimeSpan.FromSeconds(10);

    // so often others learn how loud somebody is
    private static readonly TimeSpan energyPause = TimeSpan.FromMilliseconds(120);

    private readonly MainThread main = Game.Current.Main;
    private readonly Mixer mixer = Game.Current.Mixer;
    private readonly VoiceInput input = new();
    private readonly ConcurrentDictionary<string, Room> rooms = new();
    private readonly HashSet<string> muted = [];
    private VoiceLoginData loginData = new();
    private VoiceLine? line;
    private string? transmitting;
    private bool inputMuted;
    private bool outputMuted;

    public event Action<ChannelEventCallbackData>? OnChannelConnectionStateUpdated;
    public event Action<ChannelMemberPropertyEventData>? OnChannelMemberPropertyUpdated;
    public event Action<ChannelMemberUpdatedEventData>? OnChannelMemberAdded;
    public event Action<ChannelMemberUpdatedEventData>? OnChannelMemberRemoved;
    public event Action<LoginStatus>? OnServicePropertyUpdated;

    /// <summary>A voice that isn't silent comes out of the loudspeakers.</summary>
    public event Action? OnVoiceHeard;

    public event Action? OnConnectionRecovering;
    public event Action? OnConnectionRecovered;
    public event Action? OnConnectionFailedToRecover;

    public LoginStatus ServiceStatus { get; private set; } = LoginStatus.LoggedOut;

    private bool IsLoggedIn => ServiceStatus == LoginStatus.LoggedIn;

    public async Task<int> Login(VoiceLoginData loginData)
    {
        this.loginData = loginData;
        if (!await Connect())
            return VoiceCode.Failed;
        Change(LoginStatus.LoggedIn);
        return VoiceCode.Done;
    }

    public async Task<int> Logout()
    {
        if (!IsLoggedIn)
            return VoiceCode.Done;
        await Close();
        Change(LoginStatus.LoggedOut);
        return VoiceCode.Done;
    }

    public async Task<int> JoinChannel(VoiceChannel channel)
    {
        if (!IsLoggedIn || line is null)
            return VoiceCode.NotLoggedIn;
        var room = rooms.GetOrAdd(channel.channelName, _ => new Room(mixer));
        line.Wish("join", channel.channelName);
        return await Task.WhenAny(room.Joined.Task, main.Delay(patience)) == room.Joined.Task ? VoiceCode.Done : VoiceCode.Failed;
    }

    public Task<int> LeaveChannel(VoiceChannel channel)
    {
        if (!IsLoggedIn || line is null)
            return Task.FromResult(VoiceCode.NotLoggedIn);
        if (rooms.TryRemove(channel.channelName, out var room))
        {
            line.Wish("leave", channel.channelName);
            room.Dispose();
            OnChannelConnectionStateUpdated?.Invoke(new(ConnectionStatus.Disconnected, channel.channelName));
        }

        return Task.FromResult(VoiceCode.Done);
    }

    public int SetTransmissionMode(AudioTransmissionMode mode, VoiceChannel? channel)
    {
        if (!IsLoggedIn)
            return VoiceCode.NotLoggedIn;
        if (mode == AudioTransmissionMode.Single && (channel is null || !rooms.ContainsKey(channel.channelName)))
            return VoiceCode.NotJoined;
        Silence();
        transmitting = mode == AudioTransmissionMode.Single ? channel!.channelName : null;
        input.Open = transmitting is not null && !inputMuted;
        return VoiceCode.Done;
    }

    public int SetChannelVolume(VoiceChannel channel, int volume)
    {
        if (!IsLoggedIn)
            return VoiceCode.NotLoggedIn;
        if (!rooms.TryGetValue(channel.channelName, out var room))
            return VoiceCode.NotJoined;
        room.Volume = volume;
        return VoiceCode.Done;
    }

    public ConnectionStatus GetChannelStatus(VoiceChannel channel) =>
        IsLoggedIn && rooms.TryGetValue(channel.channelName, out var room) && room.Joined.Task.IsCompleted ? ConnectionStatus.Connected : ConnectionStatus.Disconnected;

    public int SetMuteMemberInChannel(string memberId, bool isMute)
    {
        if (!IsLoggedIn)
            return VoiceCode.NotLoggedIn;
        if (isMute)
            muted.Add(memberId);
        else
            muted.Remove(memberId);
        foreach (var (name, room) in rooms)
        {
            room.Mute(outputMuted, muted);
            OnChannelMemberPropertyUpdated?.Invoke(new(name, memberId, ChannelMemberPropertyType.LocalMute, isMute ? 1 : 0));
        }

        return VoiceCode.Done;
    }

    public void SetMuteInputDevice(bool isMute)
    {
        inputMuted = isMute;
        input.Open = transmitting is not null && !inputMuted;
    }

    public void SetMuteOutputDevice(bool isMute)
    {
        outputMuted = isMute;
        foreach (var room in rooms.Values)
            room.Mute(outputMuted, muted);
    }

    public void Listen(Action<float[]> heard) => input.Read(heard, (packet, loudness) =>
    {
        if (transmitting is null)
            return;
        line?.Speak(transmitting, packet);
        Energy(transmitting, loginData.userId, loudness);
    });

    public void Dispose()
    {
        _ = Close();
        input.Dispose();
    }

    private async Task<bool> Connect()
    {
        VoiceLine? opening = null;
        opening = new VoiceLine
        {
            News = news => main.Post(() => Take(news)),
            Voice = Hear,
            Lost = () => main.Post(() =>
            {
                if (line == opening && IsLoggedIn)
                    _ = Recover();
            }),
        };
        try
        {
            await opening.Open(loginData.serverUri, loginData.loginToken);
            line = opening;
            return true;
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"Login ERROR: {error.GetType().Name}");
            await opening.DisposeAsync();
            return false;
        }
    }

    private async Task Close()
    {
        transmitting = null;
        input.Open = false;
        var old = line;
        line = null;
        foreach (var room in rooms.Values)
            room.Dispose();
        rooms.Clear();
        muted.Clear();
        if (old is not null)
            await old.DisposeAsync();
    }

    // the channels stay; only the way to them is new
    private async Task Recover()
    {
        OnConnectionRecovering?.Invoke();
        for (var attempt = 1; attempt <= Attempts && IsLoggedIn; attempt++)
        {
            await main.Delay(TimeSpan.FromSeconds(Math.Min(attempt, 3)));
            if (!IsLoggedIn || !await Connect())
                continue;
            foreach (var name in rooms.Keys)
                line!.Wish("join", name);
            OnConnectionRecovered?.Invoke();
            return;
        }

        if (!IsLoggedIn)
            return;
        await Close();
        OnConnectionFailedToRecover?.Invoke();
        Change(LoginStatus.LoggedOut);
    }

    private void Change(LoginStatus status)
    {
        ServiceStatus = status;
        OnServicePropertyUpdated?.Invoke(status);
    }

    private void Take(JObject news)
    {
        var member = (string?)news["member"] ?? "";
        if ((string?)news["joined"] is { } joined && rooms.TryGetValue(joined, out var room))
        {
            room.Joined.TrySetResult();
            OnChannelConnectionStateUpdated?.Invoke(new(ConnectionStatus.Connected, joined));
            foreach (var there in news["members"]?.Values<string>() ?? [])
                OnChannelMemberAdded?.Invoke(new(joined, there ?? ""));
        }
        else if ((string?)news["entered"] is { } entered)
        {
            OnChannelMemberAdded?.Invoke(new(entered, member));
        }
        else if ((string?)news["left"] is { } left)
        {
            if (rooms.TryGetValue(left, out var where))
                where.Remove(member);
            OnChannelMemberRemoved?.Invoke(new(left, member));
        }
        else if ((string?)news["talks"] is { } talks)
        {
            Pretend(talks, member, (double?)news["seconds"] ?? 1);
        }
    }

    // on the connection's thread
    private void Hear(string channel, string speaker, ReadOnlyMemory<byte> packet)
    {
        if (!rooms.TryGetValue(channel, out var room) || room.Hear(speaker, packet.Span) is not { } loudness)
            return;
        main.Post(() =>
        {
            room.Mute(outputMuted, muted);
            if (loudness > 0 && room.IsLoud && !outputMuted && !muted.Contains(speaker))
                OnVoiceHeard?.Invoke();
            Energy(channel, speaker, loudness);
        });
    }

    // somebody without a voice talks: one sees it all the same
    private async void Pretend(string channel, string member, double seconds)
    {
        for (var time = 0.0; time < seconds; time += 0.3)
        {
            Energy(channel, member, 0.4f + (float)(time % 0.6));
            await main.Delay(TimeSpan.FromSeconds(0.3));
        }

        Energy(channel, member, 0, now: true);
    }

    private void Silence()
    {
        if (transmitting is not null)
            Energy(transmitting, loginData.userId, 0, now: true);
    }

    private void Energy(string channel, string member, float loudness, bool now = false)
    {
        if (!rooms.TryGetValue(channel, out var room) || !room.IsNews(member, loudness, now, energyPause, out var speaks))
            return;
        if (speaks is { } begins)
            OnChannelMemberPropertyUpdated?.Invoke(new(channel, member, ChannelMemberPropertyType.SpeechDetected, begins ? 1 : 0));
        OnChannelMemberPropertyUpdated?.Invoke(new(channel, member, ChannelMemberPropertyType.AudioEnergy, loudness));
    }

    /// <summary>A channel in which the player is, with the voices in it.</summary>
    private sealed class Room(Mixer mixer) : IDisposable
    {
        private readonly ConcurrentDictionary<string, VoiceMember> members = new();
        private readonly Dictionary<string, (long Told, bool Speaks, long Loud)> speech = [];
        private int volume = VoiceVolume.MIN_VOLUME;
        private bool disposed;

        public TaskCompletionSource Joined { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);

        /// <summary>Whether the player hears it.</summary>
        public bool IsLoud => volume > VoiceVolume.MIN_VOLUME;

        public int Volume
        {
            set
            {
                volume = value;
                foreach (var member in members.Values)
                    member.Volume = VoiceVolume.ToGain(volume);
            }
        }

        /// <summary>How loud a packet is; null in a room that was left.</summary>
        public float? Hear(string speaker, ReadOnlySpan<byte> packet) =>
            disposed ? null : members.GetOrAdd(speaker, _ => new VoiceMember(mixer) { Volume = VoiceVolume.ToGain(volume) }).Hear(packet);

        public void Mute(bool all, HashSet<string> some)
        {
            foreach (var (id, member) in members)
                member.Mute = all || some.Contains(id);
        }

        public void Remove(string id)
        {
            if (members.TryRemove(id, out var member))
                member.Dispose();
        }

        /// <summary>Whether it is time to tell how loud somebody is.</summary>
        /// <param name="speaks">Whether they begin to speak, or stop; null while that stays as it is.</param>
        public bool IsNews(string member, float loudness, bool now, TimeSpan pause, out bool? speaks)
        {
            const int breath = 400;
            var time = Environment.TickCount64;
            var (told, spoke, loud) = speech.GetValueOrDefault(member);
            loud = loudness > 0 ? time : loud;
            var speaking = !now && time - loud < breath;
            speaks = speaking != spoke ? speaking : null;
            if (speaks is null && !now && time - told < pause.TotalMilliseconds)
            {
                speech[member] = (told, spoke, loud);
                return false;
            }

            speech[member] = (time, speaking, loud);
            return true;
        }

        public void Dispose()
        {
            disposed = true;
            foreach (var id in members.Keys)
                Remove(id);
        }
    }
}
