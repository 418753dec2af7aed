namespace Duskhollow.LocalService;

/// <summary>What a match needs to begin. <paramref name="Cards"/> are the roles, seat 0 first.</summary>
internal sealed record MatchPlan(
    string Id, string Mode, IReadOnlyList<Participant> Players, IReadOnlyList<RoleCode> Cards, Tempo Tempo, Phrasebook Phrases, Ear Ear)
{
    public bool RevealRolesOnDeath { get; init; } = true;

    /// <summary>How much the villagers among the computer players go by feelings; below 0 it's their enemies.</summary>
    public double Whim { get; init; } = 0.35;

    /// <summary>Who came together, by their ids: they win together, and know it.</summary>
    public IReadOnlyList<IReadOnlyList<string>> Parties { get; init; } = [];

    /// <summary>Lines that its people have heard lately.</summary>
    public IReadOnlySet<string> Resting { get; init; } = new HashSet<string>();

    /// <summary>When the match began, for the times of its chat lines.</summary>
    public DateTimeOffset Began { get; init; } = DateTimeOffset.UnixEpoch;

    /// <summary>Books what the match brought to a person.</summary>
    public Func<Participant, MatchOutcome, MatchPay> Pay { get; init; } = (_, _) => new MatchPay(0, 0, 0, 0);

    /// <summary>Counts the match in a villager's profile.</summary>
    public Action<Participant, MatchOutcome> Count { get; init; } = (_, _) => { };

    /// <summary>Tells a person who had gone home what it brought.</summary>
    public Action<Participant, LateReward> Write { get; init; } = (_, _) => { };

    /// <summary>Takes what a person throws at somebody out of his things; false when he doesn't have it.</summary>
    public Func<Participant, Participant, string, int, bool> Throw { get; init; } = (_, _, _, _) => true;

    /// <summary>Hears of everything that was refused to a computer player; such a player knows the rules badly.</summary>
    public Action<string> Complain { get; init; } = _ => { };

    /// <summary>Hears for whom each computer player votes, and why; null when nobody wants to know.</summary>
    public Action<string>? Explain { get; init; }
}

/// <summary>Somebody who plays. <paramref name="Regular"/> is the character behind a computer player.</summary>
internal sealed record Participant(PlayerCard Card, Regular? Regular = null)
{
    public bool IsComputer => Regular is not null;
}

/// <summary>
/// One running match: it leads the referee from stage to stage on the clock of its agenda, and takes what people and
/// computer players do through the same door. It isn't safe for several threads; its owner lets in one at a time.
/// </summary>
internal sealed partial class Match
{
    private readonly MatchPlan plan;
    private readonly Participant[] players;
    private readonly HashSet<Seat> passed = [];
    private readonly HashSet<Seat> ready = [];
    private readonly Dictionary<string, ComputerPlayer> computers = [];

    public Match(MatchPlan plan, Random chance)
    {
        this.plan = plan;
        players = [.. plan.Players];
        Seats =
        [
            .. plan.Cards.Select((role, index) =>
                new Seat(index, players[index].Card.PlayerId, players[index].Card.DisplayName, role) { Gender = players[index].Card.Gender }),
        ];
        Referee = new Referee(Seats, chance, plan.RevealRolesOnDeath);
        Conversation = new Conversation(plan.Phrases, Seats, chance, plan.Resting, isAloud: !plan.Tempo.Text);
        foreach (var seat in Seats.Where(seat => !players[seat.Index].IsComputer))
            Conversation.Expect(seat.Index, Phrasebook.LanguageOn(players[seat.Index].Card.Server));
        lastDeed = new int[Seats.Count];
        lastPing = new TimeSpan[Seats.Count];
        foreach (var seat in Seats)
            if (players[seat.Index].IsComputer)
                computers[seat.PlayerId] = new ComputerPlayer(this, seat, players[seat.Index].Regular!, chance);
        foreach (var party in plan.Parties)
            foreach (var member in party.Where(computers.ContainsKey))
                computers[member].ComeWith(Seats.Where(seat => party.Contains(seat.PlayerId)));
    }

    public string Id => plan.Id;

    public string Mode => plan.Mode;

    public Tempo Tempo => plan.Tempo;

    public double Whim => plan.Whim;

    public DateTimeOffset Began => plan.Began;

    public DateTimeOffset Time => plan.Began + Agenda.Now;

    public Agenda Agenda { get; } = new();

    public Referee Referee { get; }

    public IReadOnlyList<Seat> Seats { get; }

    public IReadOnlyList<Participant> Players => players;

    public Conversation Conversation { get; }

    /// <summary>The match is decided, told and paid.</summary>
    public bool IsOver { get; private set; }

    /// <summary>Everybody has had his time to talk about it.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>Whether a seat's player is a person in one of his first three matches. The village is kind to him.</summary>
    public bool IsNewcomer(int seat) => !players[seat].IsComputer && Seating.IsNewcomer(players[seat].Card);

    /// <summary>Whether somebody plays for the very first time.</summary>
    public bool HasFirstMatch => players.Any(player => player is { IsComputer: false, Card.Matches: 0 });

    /// <summary>The team of a person in his first three matches; null when there is none.</summary>
    public GangCode? BeginnersGang => Seats.FirstOrDefault(seat => IsNewcomer(seat.Index))?.Gang;

    private Herald Herald => Referee.Herald;

    private Stage Stage => Referee.Stage;

    public void Complain(string text) => plan.Complain(text);

    public Action<string>? Explain => plan.Explain;

    public Seat? SeatOf(string playerId) => Seats.FirstOrDefault(seat => seat.PlayerId == playerId);

    public PlayerStream StreamOf(Seat seat) => Herald.StreamOf(seat);

    /// <summary>Opens the doors; the match begins when every person has arrived, or after a while without the rest.</summary>
    public void Open()
    {
        stageEnds = Agenda.Now + TimeSpan.FromSeconds(Tempo.Waiting);
        if (players.All(player => player.IsComputer))
        {
            PickRoles();
        }
        else
        {
            stageEnd = Agenda.In(Tempo.Waiting, PickRoles);
            WatchPresence();
        }
    }

    /// <summary>A person's screen is ready.</summary>
    public void Ready(Seat seat)
    {
        ready.Add(seat);
        if (Stage == Stage.Waiting && Seats.All(each => players[each.Index].IsComputer || ready.Contains(each) || each.Gone))
        {
            stageEnd.Cancel();
            PickRoles();
        }
    }

    /// <summary>Whether a fault has ended the match.</summary>
    public bool WasDropped { get; private set; }

    /// <summary>Gives the match up after a fault. The players are paid for a draw and sent home.</summary>
    public void Drop()
    {
        var isPaid = IsOver;
        IsOver = IsClosed = WasDropped = true;
        foreach (var seat in Seats.Where(seat => !isPaid && !players[seat.Index].IsComputer && !seat.Gone))
            plan.Pay(players[seat.Index], Outcome(seat) with { Won = false, Drawn = true, LostUnseen = seat.WentHome });
        foreach (var seat in Seats)
            StreamOf(seat).Send(new MatchDropped(), keep: false);
    }
}
