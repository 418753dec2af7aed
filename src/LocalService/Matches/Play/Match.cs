namespace Duskhollow.LocalService;

/// <summary>What a match needs to begin. <paramref name="Cards"/> are the roles, seat 0 first.</summary>
internal sealed record MatchPlan(string Id, string Mode, IReadOnlyList<Participant> Players, IReadOnlyList<RoleCode> Cards, Tempo Tempo, Phrasebook Phrases, Ear Ear)
{
    public bool RevealRolesOnDeath { get; init; } = true;

    /// <summary>When the match began, for the times of its chat lines.</summary>
    public DateTimeOffset Began { get; init; } = DateTimeOffset.UnixEpoch;

    /// <summary>Books what the match brought to a person.</summary>
    public Func<Participant, MatchOutcome, MatchPay> Pay { get; init; } = (_, _) => new MatchPay(0, 0, 0, 0);

    /// <summary>Hears of everything that was refused to a computer player; such a player knows the rules badly.</summary>
    public Action<string> Complain { get; init; } = _ => { };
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
    private Agenda.Appointment stageEnd = new(() => { });
    private TimeSpan stageEnds;
    private TimeSpan stageLimit;
    private bool ending;
    private TimeSpan stageBegan;

    public Match(MatchPlan plan, Random chance)
    {
        this.plan = plan;
        players = [.. plan.Players];
        Seats = [.. plan.Cards.Select((role, index) => new Seat(index, players[index].Card.PlayerId, players[index].Card.DisplayName, role))];
        Referee = new Referee(Seats, chance, plan.RevealRolesOnDeath);
        Conversation = new Conversation(plan.Phrases, Seats, chance);
        lastDeed = new int[Seats.Count];
        lastPing = new TimeSpan[Seats.Count];
        foreach (var seat in Seats)
        {
            var computer = players[seat.Index].IsComputer;
            Herald.Replace(seat, new PlayerStream { Keeps = !computer });
            if (computer)
            {
                computers[seat.PlayerId] = new ComputerPlayer(this, seat, players[seat.Index].Regular!, chance);
            }
        }
    }

    public string Id => plan.Id;

    public string Mode => plan.Mode;

    public Tempo Tempo => plan.Tempo;

    public Agenda Agenda { get; } = new();

    public Referee Referee { get; }

    public IReadOnlyList<Seat> Seats { get; }

    public IReadOnlyList<Participant> Players => players;

    public Conversation Conversation { get; }

    /// <summary>The match is decided, told and paid.</summary>
    public bool IsOver { get; private set; }

    /// <summary>Everybody has had his time to talk about it.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>The team of a person in his first three matches; null when there is none.</summary>
    public GangCode? BeginnersGang => Seats.FirstOrDefault(seat => players[seat.Index] is { IsComputer: false, Card.Matches: < 3 })?.Gang;

    private Herald Herald => Referee.Herald;

    private Stage Stage => Referee.Stage;

    public void Complain(string text) => plan.Complain(text);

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
        if (Stage == Stage.Waiting && Seats.All(each => players[each.Index].IsComputer || ready.Contains(each)))
        {
            stageEnd.Cancel();
            PickRoles();
        }
    }

    /// <summary>Gives the match up after a fault; the players are sent home.</summary>
    public void Drop()
    {
        IsOver = IsClosed = true;
        foreach (var seat in Seats)
        {
            StreamOf(seat).Send(new MatchDropped(), keep: false);
        }
    }

    private void PickRoles()
    {
        Referee.BeginRolePick();
        Herald.ShowPublic();
        foreach (var seat in Seats)
        {
            Herald.ShowRole(seat);
            rooms[seat.Index] = (VoiceChannel.Public, 0);
        }

        foreach (var seat in Seats)
        {
            Herald.Introduce(seat, toOthers: false);
        }

        Begin(Tempo.RolePick, StartNight, new PublicData
        {
            GameDeckData = new GameDeckData(Referee.Deck),
            VotingData = new VotingData(Referee.MinVotesToHang),
            LsStageRecord = [],
        });
    }

    private void StartNight()
    {
        RemoveAbsent();
        if (IsDecided())
        {
            return;
        }

        Referee.BeginNight();
        Referee.TellNews();
        Herald.ShowPublic();
        Herald.ShowPrivateToAll();
        Begin(Tempo.Night(Referee.Night), EndNight);
        foreach (var seat in Seats)
        {
            Move(seat, NightRoom(seat));
            Herald.ShowHold(seat);
            Herald.ShowPrivate(seat, repeatMarks: true);
        }
    }

    private void EndNight()
    {
        Referee.Dawn();
        Begin(Tempo.Aftermath(Referee.WavesToCome), StartDay);
        Unfold(Herald.ShowBombs);
    }

    private void StartDay()
    {
        RemoveAbsent();
        if (IsDecided())
        {
            return;
        }

        Referee.BeginDay();
        Referee.TellNews();
        Herald.ShowPrivateToAll();
        Begin(Tempo.Day(Referee.Living.Count()), StartVoting);
        foreach (var seat in Seats)
        {
            Move(seat, (VoiceChannel.Public, 0));
            Herald.ShowRevenge(seat);
        }

        Referee.RevealBomb();
    }

    private void StartVoting()
    {
        RemoveAbsent();
        if (IsDecided())
        {
            return;
        }

        Referee.BeginVoting();
        WarnIdle();
        Begin(Tempo.Voting, EndVoting, new PublicData { VotingData = new VotingData(Referee.MinVotesToHang) });
    }

    private void EndVoting()
    {
        Referee.Dusk();
        Begin(Tempo.Aftermath(Referee.WavesToCome), StartNight);
        Unfold();
    }

    /// <summary>Lets a stage run for some seconds, and tells everybody.</summary>
    private void Begin(int seconds, Action next, PublicData? more = null)
    {
        passed.Clear();
        stageEnd.Cancel();
        stageEnd = Agenda.In(seconds, next);
        stageBegan = Agenda.Now;
        stageLimit = stageEnds = Agenda.Now + TimeSpan.FromSeconds(seconds);
        Herald.ShowPublic((more ?? new PublicData()) with { TimeData = new TimeData(Stage, seconds * 1000, MicSeconds, Referee.Night) });
    }

    /// <summary>Tells of deaths wave by wave, and then of all that came of them.</summary>
    private void Unfold(Action? afterwards = null)
    {
        var waves = Referee.TakeWaves();
        for (var wave = 0; wave < waves.Count; wave++)
        {
            var dead = waves[wave];
            if (wave == 0)
            {
                Tell(dead);
            }
            else
            {
                Agenda.In(wave * Tempo.Wave, () => Tell(dead));
            }
        }

        if (waves.Count > 1)
        {
            Agenda.In((waves.Count - 1) * Tempo.Wave, Rest);
        }
        else
        {
            Rest();
        }

        void Tell(IReadOnlyList<Seat> dead)
        {
            foreach (var seat in dead)
            {
                seat.DeathTold = true;
            }

            Herald.ShowPublic();
        }

        void Rest()
        {
            Referee.TellNews();
            Herald.ShowPrivateToAll();
            afterwards?.Invoke();
        }
    }

    /// <summary>Somebody has done something that may have killed, or ended the match or the stage.</summary>
    private void Follow()
    {
        var waves = Referee.WavesToCome;
        if (waves > 0)
        {
            Unfold();
        }

        if (Referee.Verdict is not null)
        {
            // At dawn and dusk the next stage finds out by itself.
            if (!ending && Stage is not (Stage.End or Stage.EndNight or Stage.EndVoting))
            {
                ending = true;
                stageEnd.Cancel();
                stageEnd = Agenda.In((waves + 1) * Tempo.Wave, Finish);
            }
        }
        else if (Stage == Stage.Night && Referee.Living.All(IsDone))
        {
            EndStageAt(stageBegan + TimeSpan.FromSeconds(Tempo.ShortestNight), EndNight);
        }
        else if (Stage == Stage.Voting && Referee.Living.All(seat => seat.Vote >= 0 || seat.IsMute || passed.Contains(seat)))
        {
            EndStageAt(Agenda.Now + TimeSpan.FromSeconds(Tempo.LastThoughts), EndVoting);
        }
    }

    /// <summary>Ends the stage early. The clients learn the new time from their next ping.</summary>
    private void EndStageAt(TimeSpan time, Action next)
    {
        time = time > stageLimit ? stageLimit : time < Agenda.Now ? Agenda.Now : time;
        if (time != stageEnds)
        {
            stageEnd.Cancel();
            stageEnd = Agenda.In(time - Agenda.Now, next);
            stageEnds = time;
        }
    }

    /// <summary>Whether the night needn't wait for this player.</summary>
    private bool IsDone(Seat seat)
    {
        if (players[seat.Index].IsComputer)
        {
            return passed.Contains(seat);
        }

        var ability = Referee.NightAbility(seat);
        if (seat.InPack && seat.JailedBy < 0 && seat.VisitedBy < 0)
        {
            // The looks of the pack's seer come on top of the vote, the others' powers in its place.
            var decided = seat.PackVote >= 0 || seat.Aims.ContainsKey(ability);
            return decided && (ability != AbilityCode.SeerTrueSign || seat.Aims.ContainsKey(ability) || seat.Robbed);
        }

        return ability == AbilityCode.None || Referee.Blocked(seat) || !CanUseTonight(ability) || seat.Aims.ContainsKey(ability);
    }

    private bool CanUseTonight(AbilityCode ability) => (AbilityRule.Of(ability)!.Times & AbilityRule.TimeOf(Stage, Referee.Night)) != 0;

    private bool IsDecided()
    {
        if (Referee.Verdict is null)
        {
            return false;
        }

        Finish();
        return true;
    }

    private void Finish()
    {
        Referee.BeginEnd();
        IsOver = true;
        Begin((int)Tempo.End, () => IsClosed = true, new PublicData
        {
            RefereeData = new RefereeData(Referee.Verdict!.Winner),
            LsStageRecord = Referee.Story.Chapters,
        });
        foreach (var seat in Seats)
        {
            Move(seat, (VoiceChannel.Public, 0));
        }

        foreach (var seat in Seats.Where(seat => !players[seat.Index].IsComputer && !seat.Gone))
        {
            Herald.Tell(seat, Reward(seat));
        }
    }

    private PlayerMatchReward Reward(Seat seat)
    {
        var pay = plan.Pay(players[seat.Index], Outcome(seat));
        return new PlayerMatchReward(Id, seat.Result == WinningStatus.Winner, pay.Experience, pay.Gold, Trophy: pay.RankPointChange, RankPoint: pay.Trophy,
            seat.Role, Referee.Verdict?.Winner ?? GangCode.None, seat.Gang, Mode);
    }

    private MatchOutcome Outcome(Seat seat) =>
        new(Id, Mode, seat.Result == WinningStatus.Winner, seat.Result == WinningStatus.Draw, seat.Alive,
            Alone: seat.Result == WinningStatus.Winner && Seats.Count(other => other.Result == WinningStatus.Winner) == 1,
            (int)seat.Role, (int)seat.Gang, plan.Began + Agenda.Now)
        {
            Left = seat.Gone,
        };
}
