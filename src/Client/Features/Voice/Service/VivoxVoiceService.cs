/*
 * Keeps the player's channels over a single VoiceLine and turns what arrives there into events.
 * The order is Initialize, Login, then JoinChannel; channel operations called too early answer a
 * code. Microphone packets go from Speak straight to the line, and received ones through Hear into
 * the room's tap, with their events posted to the main thread. Energy decides what is told about
 * who speaks and how loudly. When the line is lost, Recover opens another and joins the same rooms
 * again, while Close empties everything.
 */
using System.Collections.Concurrent;
using Newtonsoft.Json.Linq;

namespace Duskhollow;

/// <summary>Voices over a connection of our own: speech as Opus, one packet every 20 milliseconds.</summary>
public sealed class VivoxVoiceService : IVoiceService
{
    private const string TAG = nameof(VivoxVoiceService);

    /// <summary>
    /// Limits the opening of a line, the retries of a log-in and the wait for a join.
    /// </summary>
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(10);

    private readonly MainThread main = Game.Current.Main;
    private readonly VoiceInput input;
    /// <summary>
    /// Concurrent because Hear looks up rooms on the connection's thread while they are added and
    /// removed elsewhere.
    /// </summary>
    private readonly ConcurrentDictionary<string, Room> rooms = new();
    private readonly HashSet<string> muted = [];
    private VoiceConfigData config = new();
    private VoiceLoginData loginData = new();
    private VoiceLine? line;
    /// <summary>
    /// Replaced as a whole and never changed in place, so Speak, on the microphone's thread, goes
    /// through either the old list or the new one.
    /// </summary>
    private string[] transmitting = [];
    private bool inputMuted;
    private int inputVolume;
    private readonly Latest logins = new();

    // how long the fastest news took, by two clocks that needn't agree
    private double quickest = double.MaxValue;

    // the match is over, or its service knows nothing of it any more
    private bool isRefused;

    public VivoxVoiceService() => input = new VoiceInput(Speak);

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

    public bool Initialized { get; private set; }

    public int InputDeviceVolume
    {
        get => inputVolume;
        set
        {
            inputVolume = value;
            input.Gain = VoiceVolume.ToGain(value);
        }
    }

    public int OutputDeviceVolume { get; set; }

    /// <summary>Whether no voice is heard on this machine.</summary>
    public bool IsOutputMuted { get; private set; }

    private bool IsLoggedIn => ServiceStatus == LoginStatus.LoggedIn;

    /// <summary>Why nothing can be done in a channel before the log-in.</summary>
    private int NotReady => Initialized ? VoiceCode.NotLoggedIn : VoiceCode.NotInitialised;

    public Task<bool> Initialize(VoiceConfigData config)
    {
        this.config = config;
        return Task.FromResult(Initialized = true);
    }

    public async Task<int> Login(VoiceLoginData loginData)
    {
        if (!Initialized)
            return VoiceCode.NotInitialised;
        this.loginData = loginData;
        // The least delay belongs to the former session; kept, it could make the news of this one
        // look late.
        quickest = double.MaxValue;
        isRefused = false;
        // Taking a new turn also makes an earlier log-in that is still trying give up.
        var (mine, giveUp) = (logins.Next(), Environment.TickCount64 + (long)patience.TotalMilliseconds);

        // the player's own line may be down for a moment
        for (var tries = 0; !await Connect(() => !mine.IsOver); tries++)
        {
            // The time is checked only between attempts, so one begun just before the limit may
            // still run its full 10 seconds.
            if (isRefused || mine.IsOver || Environment.TickCount64 >= giveUp)
                return VoiceCode.Failed;
            await main.Delay(WayBack.Pause(tries));
        }

        Change(LoginStatus.LoggedIn);
        return VoiceCode.Done;
    }

    public async Task<int> Logout()
    {
        // Comes before the status check, since a log-in that is still trying counts as logged out
        // and must be stopped too.
        logins.Next();
        if (!IsLoggedIn)
            return VoiceCode.Done;
        await Close();
        Change(LoginStatus.LoggedOut);
        return VoiceCode.Done;
    }

    public async Task<int> JoinChannel(VoiceChannel channel)
    {
        if (!IsLoggedIn || line is null)
            return NotReady;
        // The room has to exist before the wish is sent, because Take accepts "joined" only for a
        // known room. Joining again finds the same room, whose finished task answers at once.
        var room = rooms.GetOrAdd(channel.channelName, static name => new Room(name));
        line.Wish("join", channel.channelName);
        // WhenAny gives the task that ended first, so a timeout means Failed. The room stays, and
        // a later "joined" still connects it.
        return await Task.WhenAny(room.Joined.Task, main.Delay(patience)) == room.Joined.Task ? VoiceCode.Done : VoiceCode.Failed;
    }

    public Task<int> LeaveChannel(VoiceChannel channel)
    {
        if (!IsLoggedIn || line is null)
            return Task.FromResult(NotReady);
        // Removed first, so Hear finds no room for packets still on their way. Leaving a channel
        // twice tells nothing more and also answers Done.
        if (rooms.TryRemove(channel.channelName, out var room))
        {
            line.Wish("leave", channel.channelName);
            room.Tap.Clear();
            OnChannelConnectionStateUpdated?.Invoke(new(ConnectionStatus.Disconnected, channel.channelName));
        }

        return Task.FromResult(VoiceCode.Done);
    }

    public int SetTransmissionMode(AudioTransmissionMode mode, VoiceChannel? channel)
    {
        if (!IsLoggedIn)
            return NotReady;
        // A room counts here from the call of JoinChannel, even before the service has confirmed
        // it.
        if (mode == AudioTransmissionMode.Single && (channel is null || !rooms.ContainsKey(channel.channelName)))
            return VoiceCode.NotJoined;
        // Ends the player's own speech in the old channels at once, instead of after the 400
        // milliseconds that a pause is allowed.
        foreach (var name in transmitting)
            Energy(name, loginData.userId, 0, now: true);
        // All is a copy of the present rooms; a channel joined later is transmitted to only after
        // another call.
        transmitting = mode switch
        {
            AudioTransmissionMode.Single => [channel!.channelName],
            AudioTransmissionMode.All => [.. rooms.Keys],
            _ => [],
        };
        OpenInput();
        return VoiceCode.Done;
    }

    public int SetChannelVolume(VoiceChannel channel, int volume)
    {
        if (!IsLoggedIn)
            return NotReady;
        if (!rooms.TryGetValue(channel.channelName, out var room))
            return VoiceCode.NotJoined;
        room.Tap.Volume = volume;
        return VoiceCode.Done;
    }

    /// <summary>
    /// Joined stays complete while a lost line is being replaced, so a channel reads as Connected
    /// during the recovery.
    /// </summary>
    public ConnectionStatus GetChannelStatus(VoiceChannel channel) =>
        IsLoggedIn && rooms.TryGetValue(channel.channelName, out var room) && room.Joined.Task.IsCompleted ? ConnectionStatus.Connected : ConnectionStatus.Disconnected;

    public int SetMuteMemberInChannel(string memberId, bool isMute)
    {
        if (!IsLoggedIn)
            return NotReady;
        // One set serves all rooms, so a mute holds in every channel, also in those joined later,
        // until Close empties it.
        if (isMute)
            muted.Add(memberId);
        else
            muted.Remove(memberId);
        foreach (var (name, room) in rooms)
        {
            room.Tap.Mute(muted);
            OnChannelMemberPropertyUpdated?.Invoke(new(name, memberId, ChannelMemberPropertyType.LocalMute, isMute ? 1 : 0));
        }

        return VoiceCode.Done;
    }

    public void SetMuteInputDevice(bool isMute)
    {
        inputMuted = isMute;
        OpenInput();
    }

    public void SetMuteOutputDevice(bool isMute) => IsOutputMuted = isMute;

    public ChannelTap? TapOf(VoiceChannel channel) => rooms.GetValueOrDefault(channel.channelName)?.Tap;

    public void Listen(int most, Action<float[]> heard)
    {
        input.LookAfter();
        // The count is checked before Take, so no block is taken beyond the limit. The loop also
        // ends when Take has nothing to give.
        for (; most > 0 && input.Take() is var (block, loudness); most--)
        {
            foreach (var name in transmitting)
                Energy(name, loginData.userId, loudness);
            heard(block);
        }

        // Without packets nothing calls Energy, so the end of such speech has to be looked for
        // here. Energy marks the member as silent, so the next search passes over them and the
        // inner loop ends.
        foreach (var (name, room) in rooms)
            while (room.WhoFellSilent() is { } member)
                Energy(name, member, 0, now: true);
    }

    public void Dispose()
    {
        // Not awaited, but Close empties its state and shuts the input before its first await, so
        // that is done when the input is disposed.
        Close().Forget();
        input.Dispose();
    }

    private void OpenInput() => input.Open = transmitting.Length > 0 && !inputMuted;

    // on the microphone's thread
    private void Speak(ReadOnlySpan<byte> packet)
    {
        foreach (var name in transmitting)
            line?.Speak(name, packet);
    }

    /// <param name="isWanted">Whether the player still waits for it when it stands.</param>
    private async Task<bool> Connect(Func<bool> isWanted)
    {
        // Declared on its own so that the Lost callback can refer to the line it belongs to.
        VoiceLine? opening = null;
        opening = new VoiceLine
        {
            News = news => main.Post(() => Take(news)),
            Voice = Hear,
            Lost = () => main.Post(() =>
            {
                // Only the line in use may start a recovery: one that failed to open was never
                // stored, and Close unsets a line before disposing it.
                if (line == opening && IsLoggedIn)
                    Recover().Forget();
            }),
        };
        try
        {
            await opening.Open(loginData.serverUri, loginData.loginToken, patience);
            // The player may have logged out while the line was opening; it is then thrown away
            // and never stored.
            if (!isWanted())
            {
                await opening.DisposeAsync();
                return false;
            }

            line = opening;
            return true;
        }
        catch (Exception error)
        {
            // Tells the loops in Login and Recover to stop, since trying again wouldn't help.
            isRefused = opening.IsRefused;
            Log.Info(TAG, $"Login ERROR: {error.GetType().Name}");
            await opening.DisposeAsync();
            return false;
        }
    }

    private async Task Close()
    {
        transmitting = [];
        input.Open = false;
        var old = line;
        // Unset before the disposal, so a Lost from the old line no longer matches and can't start
        // a recovery.
        line = null;
        foreach (var room in rooms.Values)
            room.Tap.Clear();
        rooms.Clear();
        muted.Clear();
        if (old is not null)
            await old.DisposeAsync();
    }

    // the channels stay; only the way to them is new
    private async Task Recover()
    {
        OnConnectionRecovering?.Invoke();
        if (line is { } lost)
            await lost.DisposeAsync();
        isRefused = false;
        // Unlike Login this has no time limit: it ends with a new line, a log-out or a refusal.
        for (var tries = 0; IsLoggedIn && !isRefused; tries++)
        {
            await main.Delay(WayBack.Pause(tries));
            if (!IsLoggedIn || !await Connect(() => IsLoggedIn))
                continue;
            // The new line knows of no channels yet. Each is wished for again, and the answer
            // tells Connected and its members once more.
            foreach (var name in rooms.Keys)
                line!.Wish("join", name);
            OnConnectionRecovered?.Invoke();
            return;
        }

        // Whoever logged out meanwhile has had the closing and the news of it from Logout.
        if (!IsLoggedIn)
            return;
        await Close();
        OnConnectionFailedToRecover?.Invoke();
        Change(LoginStatus.LoggedOut);
    }

    private void Change(LoginStatus status)
    {
        // Set before the event, so handlers that read ServiceStatus see the new value.
        ServiceStatus = status;
        OnServicePropertyUpdated?.Invoke(status);
    }

    private void Take(JObject news)
    {
        var member = (string?)news["member"] ?? "";
        if ((string?)news["joined"] is { } joined && rooms.TryGetValue(joined, out var room))
        {
            // After a recovery "joined" comes again for a finished task, where SetResult would
            // throw.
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
                where.Tap.Remove(member);
            OnChannelMemberRemoved?.Invoke(new(left, member));
        }
        else if ((string?)news["talks"] is { } talks)
        {
            // Only the rest of the talk is shown: 3 seconds of talk whose news come 2 seconds late
            // leave 1.
            Pretend(talks, member, ((double?)news["seconds"] ?? 1) - Delay((double?)news["at"] ?? 0));
        }
    }

    // on the connection's thread
    private void Hear(string channel, string speaker, ReadOnlyMemory<byte> packet)
    {
        // The room is looked up first, so a packet for a channel already left creates no member in
        // a tap. One that can't be read goes no further.
        if (!rooms.TryGetValue(channel, out var room) || room.Tap.Hear(speaker, packet.Span) is not { } loudness)
            return;
        main.Post(() =>
        {
            // Repeated for each packet, because this one may have created the speaker's member,
            // which knows of no mute yet.
            room.Tap.Mute(muted);
            if (loudness > 0 && room.Tap.Volume > VoiceVolume.MIN_VOLUME && !IsOutputMuted && !muted.Contains(speaker))
                OnVoiceHeard?.Invoke();
            Energy(channel, speaker, loudness);
        });
    }

    // after a break its news come all at once, and most of that talk is over
    private double Delay(double at)
    {
        // The difference between the clocks is in every value and cancels out: if the quickest
        // took 5.1 seconds and this one 7.1, it is 2 seconds late.
        var took = (Environment.TickCount64 / 1000.0) - at;
        quickest = Math.Min(quickest, took);
        return took - quickest;
    }

    // somebody without a voice talks: one sees it all the same
    private async void Pretend(string channel, string member, double seconds)
    {
        if (seconds <= 0)
            return;
        // The steps of 0.3 seconds are shorter than the pause allowed within speech, so the member
        // doesn't fall silent in between. The loudness starts at 0.4 and goes to 0.7.
        for (var time = 0.0; time < seconds; time += 0.3)
        {
            Energy(channel, member, 0.4f + (float)(time % 0.6));
            await main.Delay(TimeSpan.FromSeconds(0.3));
        }

        Energy(channel, member, 0, now: true);
    }

    private void Energy(string channel, string member, float loudness, bool now = false)
    {
        // IsNews also records the loudness, so it must be asked exactly once for each report.
        if (!rooms.TryGetValue(channel, out var room) || !room.IsNews(member, loudness, now, config.participantUpdateFrequency, out var speaks))
            return;
        if (speaks is { } begins)
            OnChannelMemberPropertyUpdated?.Invoke(new(channel, member, ChannelMemberPropertyType.SpeechDetected, begins ? 1 : 0));
        // With Never the loudness is kept back, but the beginning and end of speech above are
        // still told.
        if (config.participantUpdateFrequency != ParticipantUpdateFrequency.Never)
            OnChannelMemberPropertyUpdated?.Invoke(new(channel, member, ChannelMemberPropertyType.AudioEnergy, loudness));
    }

    /// <summary>A channel in which the player is, and who speaks in it.</summary>
    private sealed class Room(string name)
    {
        // between two words nobody has stopped; no packets at all mean a closed microphone
        private const int Breath = 400;

        /// <summary>
        /// When somebody was last told of, whether they counted as speaking then, and when they
        /// were last louder than 0, in milliseconds.
        /// </summary>
        private readonly Dictionary<string, (long Told, bool Speaks, long Loud)> speech = [];

        public ChannelTap Tap { get; } = new(name);

        /// <summary>
        /// Whoever waits for the join runs apart from TrySetResult, and so not in the middle of
        /// Take.
        /// </summary>
        public TaskCompletionSource Joined { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);

        /// <summary>Somebody who still counts as speaking but can't be heard any more; null when there is nobody.</summary>
        public string? WhoFellSilent()
        {
            // Returns one name at a time, which ends the enumeration before the caller changes the
            // dictionary.
            foreach (var (member, (_, speaks, loud)) in speech)
                if (speaks && Environment.TickCount64 - loud >= Breath)
                    return member;
            return null;
        }

        /// <summary>Whether it is time to tell how loud somebody is.</summary>
        /// <param name="speaks">Whether they begin to speak, or stop; null while that stays as it is.</param>
        public bool IsNews(string member, float loudness, bool now, ParticipantUpdateFrequency often, out bool? speaks)
        {
            var time = Environment.TickCount64;
            var (told, spoke, loud) = speech.GetValueOrDefault(member);
            // Silence keeps the old time, so a gap of 300 milliseconds is still speech and one of
            // 400 ends it.
            loud = loudness > 0 ? time : loud;
            var speaking = !now && time - loud < Breath;
            speaks = speaking != spoke ? speaking : null;
            // A beginning, an end or a forced report passes at once; mere loudness waits for the
            // pause.
            if (speaks is null && !now && time - told < PauseOf(often))
            {
                // The time of the last report stays as it was. Moved on here, packets every 20
                // milliseconds would put off the next report for ever.
                speech[member] = (told, spoke, loud);
                return false;
            }

            speech[member] = (time, speaking, loud);
            return true;
        }

        /// <summary>
        /// The least time between two reports in milliseconds: at 200, about one packet in ten is
        /// told.
        /// </summary>
        private static int PauseOf(ParticipantUpdateFrequency often) => often switch
        {
            ParticipantUpdateFrequency.OnePerSecond => 1000,
            ParticipantUpdateFrequency.FivePerSecond => 200,
            ParticipantUpdateFrequency.TenPerSecond => 100,
            ParticipantUpdateFrequency.Never => int.MaxValue,
            _ => 120,
        };
    }
}
