namespace Duskhollow.LocalService;

/// <summary>Talk, emoji, thrown things and microphones: who hears whom.</summary>
internal sealed partial class Match
{
    /// <summary>How many can speak at a time in one room.</summary>
    public const int Microphones = 3;

    private const int MicSeconds = 7;
    private const double LettersPerSecond = 12;
    private const int LongestLine = 300;

    /// <summary>A microphone is open for seven seconds, and the last words may still be under way when it closes.</summary>
    private static readonly TimeSpan LongestTurn = TimeSpan.FromSeconds(MicSeconds + 0.5);

    private static readonly TimeSpan PauseBetweenTurns = TimeSpan.FromSeconds(3);

    private readonly Dictionary<int, (VoiceChannel Channel, int Of)> rooms = [];
    private readonly Dictionary<(VoiceChannel Channel, int Of), int[]> microphones = [];
    private readonly Dictionary<int, ((VoiceChannel Channel, int Of) Room, TimeSpan Began, TimeSpan Last)> turns = [];

    /// <summary>
    /// Where a player spends the night. Jail and bed are as many rooms as there are jailers and moon ladies. The last of the pack
    /// has nobody to talk to, nor has a medium before there are spirits.
    /// </summary>
    private (VoiceChannel Channel, int Of) NightRoom(Seat seat) =>
        seat.JailedBy >= 0 ? (VoiceChannel.InJail, seat.JailedBy)
        : seat.Prisoner >= 0 ? (VoiceChannel.InJail, seat.Index)
        : seat.VisitedBy >= 0 ? (VoiceChannel.InBed, seat.VisitedBy)
        : seat.Guest >= 0 ? (VoiceChannel.InBed, seat.Index)
        : !seat.Alive ? (VoiceChannel.Hell, 0)
        : seat.InPack && Referee.Living.Any(other => other != seat && other.InPack) ? (VoiceChannel.Zazovudas, 0)
        : seat.Role == RoleCode.Medium && !seat.IsBlocked && Seats.Any(static other => other is { DeathTold: true, Gone: false }) ? (VoiceChannel.Hell, 0)
        : (VoiceChannel.None, seat.Index);

    private void Move(Seat seat, (VoiceChannel Channel, int Of) room)
    {
        LeaveMicrophones(seat);
        rooms[seat.Index] = room;
        Herald.ShowChannel(seat, room.Channel);
    }

    /// <summary>Whether the others in the room don't learn who speaks. They then hear of seat -1.</summary>
    public bool IsUnnamed(Seat seat) => rooms.GetValueOrDefault(seat.Index) switch
    {
        (VoiceChannel.InJail, var jailer) => seat.Index == jailer,
        (VoiceChannel.InBed, var lady) => seat.Index == lady,
        (VoiceChannel.Hell, _) => !seat.DeathTold,
        _ => false,
    };

    /// <summary>
    /// Everybody who hears the player now, himself included. By day the dead listen, but only the dead hear them. A player whose
    /// death hasn't been told yet is one of the living.
    /// </summary>
    private IEnumerable<Seat> Audience(Seat speaker) => Seats.Where(seat =>
        rooms[seat.Index] == rooms[speaker.Index]
        && (!speaker.DeathTold || seat.DeathTold || Stage == Stage.End || rooms[speaker.Index].Channel == VoiceChannel.Hell));

    private bool CanSpeak(Seat seat) =>
        rooms.TryGetValue(seat.Index, out var room)
        && room.Channel != VoiceChannel.None
        && !(!seat.DeathTold && seat.IsMute && room.Channel == VoiceChannel.Public && Stage != Stage.End);

    /// <summary>A computer player says something: who, which seats hear it, and how many letters it has.</summary>
    public event Action<Seat, IReadOnlySet<int>, int>? Talked;

    /// <summary>The room in which a player is.</summary>
    public VoiceChannel ChannelOf(Seat seat) => rooms.TryGetValue(seat.Index, out var room) ? room.Channel : VoiceChannel.None;

    /// <summary>
    /// Whether a line still reaches those for whom the player wrote it. The dead are among themselves by night and by day, so
    /// that dawn takes nothing from them.
    /// </summary>
    public bool IsStillMeant(Seat seat, VoiceChannel channel) =>
        ChannelOf(seat) == channel
        || (seat.DeathTold
            && Stage != Stage.End
            && channel is VoiceChannel.Hell or VoiceChannel.Public
            && ChannelOf(seat) is VoiceChannel.Hell or VoiceChannel.Public);

    /// <summary>
    /// Takes a piece of a player's voice, and returns the seats that hear it; none when the player isn't in the room, may not
    /// speak or has talked too long.
    /// </summary>
    public IReadOnlySet<int> Speak(Seat speaker, VoiceChannel channel) =>
        ChannelOf(speaker) == channel && HasTurn(speaker) ? Audience(speaker).Select(seat => seat.Index).ToHashSet() : [];

    /// <summary>
    /// Nobody asks before he talks: a turn begins with the first sound. It is measured here, or a changed client could
    /// talk all day. After the match everybody talks as long as he likes.
    /// </summary>
    private bool HasTurn(Seat speaker)
    {
        if (Stage == Stage.End)
            return CanSpeak(speaker);
        var (now, room) = (Agenda.Now, rooms[speaker.Index]);
        if (!turns.TryGetValue(speaker.Index, out var turn) || turn.Room != room || now - turn.Last >= PauseBetweenTurns)
        {
            if (!CanOpenMicrophone(speaker))
                return false;
            turn = (room, now, now);
            lastDeed[speaker.Index] = Referee.Night;
            speaker.Count("UseMic");
        }

        turns[speaker.Index] = turn with { Last = now };
        return CanSpeak(speaker) && now - turn.Began < LongestTurn;
    }

    /// <summary>Between day and night the microphones are closed, and by day the dead only listen.</summary>
    private bool CanOpenMicrophone(Seat seat) =>
        CanSpeak(seat) && Stage is not (Stage.EndNight or Stage.EndVoting) && (!seat.DeathTold || ChannelOf(seat) != VoiceChannel.Public || Stage == Stage.End);

    /// <summary>Says something to whoever hears the player now.</summary>
    public string? Say(Seat seat, string text, Remark? meaning = null)
    {
        text = text.Trim();
        if (text.Length == 0 || text.Length > LongestLine)
            return "too long, or nothing";
        if (!CanSpeak(seat))
            return "nobody hears that";
        meaning ??= Understand(seat, text);
        Conversation.Note(seat.Index, meaning, isOpen: Stage is Stage.Day or Stage.Voting, text);
        if (meaning.Language is { } language)
            Conversation.Follow(language);
        lastDeed[seat.Index] = Referee.Night;
        seat.Count("ChatInMatch");
        var time = Time.ToUnixTimeSeconds();
        var line = new InGameChatMessageData(
            text, seat.Index, seat.DeathTold ? 1 : 0, IsUnnamed(seat) ? 1 : 0, Stage, rooms[seat.Index].Channel, time) { Meaning = meaning };
        foreach (var listener in Audience(seat).ToArray())
            Herald.Tell(listener, line.IsHideSeat == 0 || listener == seat ? line : line with { SeatIdx = -1 });
        if (Players[seat.Index].IsComputer)
        {
            Talked?.Invoke(seat, Audience(seat).Select(listener => listener.Index).ToHashSet(), text.Length);

            // with voices, one sees at which microphone he speaks
            if (!Tempo.Text && Enumerable.Range(0, Microphones).Any(slot => TakeMicrophone(seat, slot) is null))
                Agenda.In(Tempo.Thinking * text.Length / LettersPerSecond, () => LeaveMicrophones(seat));

            // a prisoner or a guest who is spoken to needs time to type
            if (Stage == Stage.Night
                && rooms[seat.Index].Channel is VoiceChannel.InJail or VoiceChannel.InBed
                && Audience(seat).Any(listener => !Players[listener.Index].IsComputer))
            {
                answerDue = Agenda.Now + TimeSpan.FromSeconds(Tempo.TypedAnswer);
                Follow();
            }
        }
        else if (Stage == Stage.Night && seat.Alive && Audience(seat).Count() > 1)
        {
            lastWord = Agenda.Now;
            Follow();
        }

        return null;
    }

    /// <summary>What a person's line means to the computer players who hear it. One that makes no sense to them is said all the same.</summary>
    private Remark Understand(Seat speaker, string text)
    {
        int[] computers =
        [
            .. Audience(speaker)
                .Where(other => other != speaker && Players[other.Index].IsComputer && CanSpeak(other) && Audience(other).Contains(speaker))
                .Select(static other => other.Index),
        ];
        try
        {
            return Conversation.Understand(text, speaker.Index, plan.Ear, computers, isOpen: Stage is Stage.Day or Stage.Voting);
        }
        catch (Exception error)
        {
            Complain($"A line wasn't understood at {Stage} {Referee.Night}: {error}");
            return new Remark(Topic.SmallTalk) { ByPerson = true };
        }
    }

    public string? ShowEmoji(Seat seat, string name)
    {
        if (name.Length is 0 or > 64 || name.Any(letter => !char.IsAsciiLetterOrDigit(letter) && letter is not ('_' or '-')))
            return "no emoji";
        if (!CanSpeak(seat) || IsUnnamed(seat))
            return "nobody sees that";
        foreach (var viewer in Audience(seat).ToArray())
            Herald.Tell(viewer, new EmojiData(seat.Index, name, seat.DeathTold ? 1 : 0));
        return null;
    }

    /// <summary>
    /// Throws something at another player. Everybody sees it fly, unless the dead throw: of that the living only notice
    /// what they are given themselves, until the match is over.
    /// </summary>
    public string? Throw(Seat seat, int target, string item, int quantity)
    {
        if (target < 0 || target >= Seats.Count || target == seat.Index || quantity < 1)
            return "not this throw";
        if (!players[seat.Index].IsComputer && !plan.Throw(players[seat.Index], players[target], item, quantity))
            return "nothing to throw";
        foreach (var viewer in Seats
            .Where(viewer =>
                seat.Alive
                || Stage == Stage.End
                || viewer == seat
                || viewer.Index == target
                || (!viewer.Alive && !Seats[target].Alive))
            .ToArray())
            Herald.Tell(viewer, new ThrowItemData(seat.Index, target, item, quantity));
        return null;
    }

    /// <summary>
    /// Takes one of the room's microphones for a few seconds: everybody there sees whose word it is. A voice is heard
    /// without one, too; the game's own microphone asks for none.
    /// </summary>
    public string? TakeMicrophone(Seat seat, int slot)
    {
        if (slot is < 0 or >= Microphones || !CanOpenMicrophone(seat))
            return "no microphone";
        var room = rooms[seat.Index];
        if (!microphones.TryGetValue(room, out var slots))
            microphones[room] = slots = [-1, -1, -1];
        if (slots[slot] >= 0 || slots.Contains(seat.Index))
            return "taken";
        slots[slot] = seat.Index;
        ShowMicrophones(room);
        Agenda.In(MicSeconds, () => FreeMicrophone(seat, room, slot));
        return null;
    }

    public string? LeaveMicrophone(Seat seat, int slot) =>
        slot is >= 0 and < Microphones && rooms.TryGetValue(seat.Index, out var room) && FreeMicrophone(seat, room, slot) ? null : "not at this microphone";

    private void LeaveMicrophones(Seat seat)
    {
        if (rooms.TryGetValue(seat.Index, out var room))
        {
            for (var slot = 0; slot < Microphones; slot++)
                FreeMicrophone(seat, room, slot);
        }
    }

    private bool FreeMicrophone(Seat seat, (VoiceChannel Channel, int Of) room, int slot)
    {
        if (!microphones.TryGetValue(room, out var slots) || slots[slot] != seat.Index)
            return false;
        slots[slot] = -1;
        ShowMicrophones(room);
        return true;
    }

    private void ShowMicrophones((VoiceChannel Channel, int Of) room)
    {
        foreach (var viewer in Seats.Where(seat => rooms[seat.Index] == room))
        {
            var data = new MicData(
            [
                .. microphones[room].Select(speaker =>
                    speaker < 0 || speaker == viewer.Index || !IsUnnamed(Seats[speaker]) ? speaker : -1),
            ]);
            Herald.Tell(viewer, room.Channel switch
            {
                VoiceChannel.Zazovudas => new ZazovudaData { MicData = data },
                VoiceChannel.InJail => new InJailData(data),
                VoiceChannel.InBed => new InBedData(data),
                VoiceChannel.Hell => new HellData(data),
                _ => new PublicData { MicData = data },
            });
        }
    }
}
