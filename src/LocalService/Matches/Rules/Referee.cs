namespace Duskhollow.LocalService;

/// <summary>
/// Knows the rules of a match and nothing of clocks and connections. The match tells it which stage begins and
/// what players do; it decides what comes of it. It leads through nights and days; each subject has a class of its own.
/// </summary>
internal sealed class Referee
{
    private readonly Circle circle;
    private readonly Abilities abilities;
    private readonly Ballot ballot;
    private readonly BlasterBomb bomb;
    private readonly Looks looks;
    private readonly Ties ties;
    private readonly Deaths deaths;
    private readonly Jury jury;
    private readonly Casting casting;
    private readonly Attacks attacks;
    private StageEvent[] spared = [];

    public Referee(IReadOnlyList<Seat> seats, Random chance, bool revealRolesOnDeath = true)
    {
        Seats = seats;
        Herald = new Herald(this);
        circle = new Circle(seats, chance, Herald);
        abilities = new Abilities(circle);
        ballot = new Ballot(circle);
        bomb = new BlasterBomb(circle);
        looks = new Looks(circle);
        ties = new Ties(circle);
        deaths = new Deaths(circle, ballot, bomb, ties, revealRolesOnDeath);
        jury = new Jury(circle, deaths);
        casting = new Casting(circle, abilities, ballot, looks, ties, deaths, jury);
        attacks = new Attacks(circle, ballot, looks, bomb);
    }

    public IReadOnlyList<Seat> Seats { get; }

    public Herald Herald { get; }

    public IEnumerable<Seat> Living => circle.Living;

    /// <summary>The cards that were dealt, one entry each.</summary>
    public IReadOnlyList<RoleCode> Deck => circle.Deck;

    public Random Chance => circle.Chance;

    public Story Story => circle.Story;

    public Stage Stage => circle.Stage;

    /// <summary>Counts the nights from 1; the day after a night has its number.</summary>
    public int Night => circle.Night;

    /// <summary>Set as soon as the match is decided.</summary>
    public Verdict? Verdict => jury.Verdict;

    /// <summary>The seat that holds the blaster's bomb; else -1.</summary>
    public int BombHolder => bomb.Holder;

    public int MinVotesToHang => ballot.MinVotesToHang;

    /// <summary>How many waves of deaths the players haven't been told of.</summary>
    public int WavesToCome => deaths.WavesToCome;

    /// <summary>The deaths since the last call, in the order in which the players are to be told.</summary>
    public IReadOnlyList<IReadOnlyList<Seat>> TakeWaves() => deaths.TakeWaves();

    /// <summary>Tells what else has come of a dawn, a dusk or a deed, after the deaths.</summary>
    public void TellNews() => circle.TellNews();

    /// <summary>What the player can use by day; none when nothing is left.</summary>
    public AbilityCode DayAbility(Seat seat) => abilities.ByDay(seat);

    /// <summary>What the player can use at night; none when nothing is left.</summary>
    public AbilityCode NightAbility(Seat seat) => abilities.AtNight(seat);

    public int VotesFor(int seat) => ballot.VotesFor(seat);

    public int PackVotesFor(int seat) => ballot.PackVotesFor(seat);

    // What players do. Each returns why it was refused; null when it was accepted.

    /// <summary>Uses an ability, changes a choice or takes it back.</summary>
    public string? Cast(Seat seat, Cast cast) => casting.Cast(seat, cast);

    /// <summary>Votes against somebody in the village's vote.</summary>
    public string? Vote(Seat seat, int target) => ballot.Vote(seat, target);

    /// <summary>Names the pack's prey for one of its members; -1 takes it back.</summary>
    public string? PackVote(Seat seat, int target) => ballot.PackVote(seat, target);

    /// <summary>Hands the blaster's bomb on.</summary>
    public string? PassBomb(Seat seat, int target)
    {
        var refusal = bomb.Pass(seat, target, out var victim);
        if (victim is not null)
        {
            deaths.Strike(victim, DeathCause.BlasterBombExploded);
            jury.Judge();
        }

        return refusal;
    }

    /// <summary>A player leaves the match or is removed from it. Nobody else suffers from that.</summary>
    public void Remove(Seat seat, DeathCause cause)
    {
        if (seat.Alive)
        {
            deaths.BuryAlone(cause, seat);
            seat.Aims.Clear();
            seat.Result = cause == DeathCause.Root ? WinningStatus.Root : WinningStatus.Suicidal;
            jury.Judge();
        }
    }

    /// <summary>Everybody learns the deck and the own role.</summary>
    public void BeginRolePick() => circle.Stage = Stage.RolePick;

    /// <summary>What must be settled before the clients hear of a night: who sleeps where, and who can do what.</summary>
    public void BeginNight()
    {
        if (Stage != Stage.RolePick)
            circle.Night++;
        circle.Stage = Stage.Night;
        Story.Begin(Stage, Night);
        looks.BeginNight();
        foreach (var seat in Seats)
        {
            seat.Predicted = -1;
            seat.Silenced = seat.Injected = false;
            seat.Vote = seat.PackVote = -1;
            seat.UsedNow.Clear();
        }

        if (Night == 1)
        {
            foreach (var hunter in Living.Where(seat => seat.Role == RoleCode.HeadHunter))
                ties.TakeContract(hunter);
        }

        foreach (var jailer in Living)
        {
            if (jailer.AimOf(AbilityCode.JailerJail) is { } aim && Seats[aim.Target1].Alive && !jailer.IsBlocked)
            {
                jailer.Prisoner = aim.Target1;
                Seats[aim.Target1].JailedBy = jailer.Index;
            }
        }

        foreach (var lady in Living)
        {
            if (lady.AimOf(AbilityCode.MoonLadyInvite) is not { } aim || Seats[aim.Target1] is not { Alive: true } guest || lady.IsBlocked)
                continue;
            if (guest.JailedBy >= 0)
            {
                circle.TellLater(() => Herald.Tell(lady, new StageEvent("SERVER_MESSAGE_GUEST_JAILED", ("targetSeatIndex", guest.Index))));
                continue;
            }

            lady.Guest = guest.Index;
            guest.VisitedBy = lady.Index;
        }

        DropChoices(Times.DayAndVoting, except: AbilityCode.ZazovudaShamanCurse);
    }

    /// <summary>What must be settled before the clients hear of a day.</summary>
    public void BeginDay()
    {
        circle.Stage = Stage.Day;
        Story.Begin(Stage, Night);
        looks.BeginDay();
        foreach (var seat in Seats)
        {
            seat.UsedNow.Clear();
            if (seat.NumbUntilNight <= Night)
                seat.NumbUntilNight = 0;
        }

        bomb.Plant();
        DropChoices(Times.AnyNight);
        foreach (var seat in Seats)
            seat.Aims.Remove(AbilityCode.ZazovudaShamanCurse);
        var robbers = Living.Where(seat => seat.RobsOnDay == Night).ToArray();
        foreach (var robber in robbers)
            ties.Rob(robber);

        // one more on a side may be enough
        if (robbers.Length > 0)
            jury.Judge();
    }

    /// <summary>Once the day has begun, the blaster's bomb turns up in somebody's hands.</summary>
    public void RevealBomb() => bomb.Reveal();

    public void BeginVoting()
    {
        circle.Stage = Stage.Voting;
        Story.Begin(Stage, Night);
    }

    public void BeginEnd() => circle.Stage = Stage.End;

    private void DropChoices(Times times, AbilityCode except = AbilityCode.None)
    {
        foreach (var seat in Seats)
        {
            foreach (var ability in seat.Aims.Keys.ToArray())
            {
                var rule = AbilityRule.Of(ability)!;
                if (rule.Deed != Deed.Stays && (rule.Times & times) != 0 && ability != except)
                    seat.Aims.Remove(ability);
            }
        }
    }

    /// <summary>The night is over: what was chosen takes effect.</summary>
    public void Dawn()
    {
        if (Night == 1)
            casting.ChooseForTheUndecided();
        circle.Stage = Stage.EndNight;
        foreach (var seat in Seats)
        {
            seat.Predicted = seat.AimOf(AbilityCode.AugurPredict)?.Target1 ?? -1;
            RecordChoices(seat);
        }

        var doomed = new List<(Seat Seat, DeathCause Cause)>();
        var bitten = new List<Seat>();
        foreach (var (target, cause) in attacks.OfNight())
        {
            if (!deaths.IsStopped(target, cause, doomed))
            {
                if (cause == DeathCause.ZazovudasBite && target.Role == RoleCode.Cursed)
                    bitten.Add(target);
                else if (doomed.All(death => death.Seat != target))
                    doomed.Add((target, cause));
            }
        }

        bool Dies(Seat seat) => doomed.Any(death => death.Seat == seat);
        foreach (var cursed in bitten.Distinct().Where(seat => !Dies(seat)))
        {
            cursed.Turned = false;
            ties.TakeOver(cursed, RoleCode.Zazovuda, GangCode.Zazovuda);
            circle.TellLater(() => Herald.Tell(cursed, new StageEvent("SERVER_MESSAGE_CURSED_BITTEN")));
        }

        foreach (var witch in Living.Where(seat => seat.AimOf(AbilityCode.WitchRevival) is not null && seat.TimesUsed(AbilityCode.WitchRevival) == 0 && !Dies(seat)))
            circle.TellLater(() => Herald.Tell(witch, new StageEvent("SERVER_MESSAGE_POTION_KEPT")));
        foreach (var vampire in Living.Where(seat => !Dies(seat)))
        {
            if (vampire.AimOf(AbilityCode.VampireConvert) is not { } aim)
                continue;
            if (Seats[aim.Target1] is { Alive: true, Gang: GangCode.Villager } prey && !Dies(prey) && !deaths.IsSheltered(prey))
            {
                vampire.Use(AbilityCode.VampireConvert);
                ties.Turn(prey);
            }
            else
            {
                circle.TellLater(() => Herald.Tell(vampire, new StageEvent("SERVER_MESSAGE_BITE_KEPT")));
            }
        }

        LeaveMarks();
        deaths.Spread(doomed);
        deaths.CallBack();
        jury.Judge();
        if (Verdict is null && !diedThisNight())
            circle.TellLater(() => Herald.TellAll(new StageEvent("SERVER_MESSAGE_QUIET_NIGHT")));
        foreach (var seat in Seats)
            seat.Prisoner = seat.Guest = seat.JailedBy = seat.VisitedBy = -1;
        bool diedThisNight() => Seats.Any(seat => !seat.Alive && seat.DiedIn == Stage.EndNight && seat.DiedAt == Night);
    }

    private void RecordChoices(Seat seat)
    {
        foreach (var (ability, aim) in seat.Aims)
        {
            if (AbilityRule.Of(ability)!.Deed is Deed.Choice or Deed.Final
                && ability is not (AbilityCode.ZazovudaShamanCurse or AbilityCode.JailerJail or AbilityCode.MoonLadyInvite))
            {
                foreach (var target in new[] { aim.Target1, aim.Target2 }.Where(target => target >= 0))
                    Story.Aim(seat, ability, target);
            }
        }
    }

    /// <summary>Curses, injections and bombs, which show from dawn on; and who must choose somebody else next time.</summary>
    private void LeaveMarks()
    {
        var exploded = Seats.Any(seat => seat.Aims.ContainsKey(AbilityCode.BomberTriggerBomb));
        foreach (var seat in Seats)
        {
            if (seat.AimOf(AbilityCode.SilencerCurse) is { } curse)
                Seats[curse.Target1].Silenced = true;
            if (seat.AimOf(AbilityCode.ZazovudaAnestheticInject) is { } injection)
            {
                Seats[injection.Target1].Injected = true;
                Seats[injection.Target1].NumbUntilNight = Night + 1;
            }

            seat.LastTarget = (seat.AimOf(AbilityCode.SilencerCurse)
                ?? seat.AimOf(AbilityCode.ZazovudaAnestheticInject)
                ?? seat.AimOf(AbilityCode.ProtectorProtect))?.Target1 ?? -1;
            seat.Bombed &= !exploded;
        }

        if (exploded)
            return;
        foreach (var aim in Seats.Select(seat => seat.AimOf(AbilityCode.BomberPlaceBomb)).OfType<Aimed>())
        {
            foreach (var target in new[] { aim.Target1, aim.Target2 }.Where(target => target >= 0))
                Seats[target].Bombed = Seats[target].Alive;
        }
    }

    /// <summary>Who has to go if the vote ends now; null for nobody.</summary>
    public Seat? Condemned => ballot.Condemned();

    /// <summary>Tells how the vote has ended if nobody has to go; a death tells it by itself.</summary>
    public void TellVote()
    {
        foreach (var news in spared)
            Herald.TellAll(news);
    }

    /// <summary>The voting is over: somebody may have to go, and what was chosen by day takes effect.</summary>
    public void Dusk()
    {
        circle.Stage = Stage.EndVoting;
        Story.Begin(Stage, Night);
        foreach (var seat in Living)
            RecordChoices(seat);
        var condemned = ballot.Condemned();
        var saved = false;
        spared = [];
        var doomed = new List<(Seat Seat, DeathCause Cause)>();
        if (condemned is not null)
        {
            foreach (var lawyer in Living.Where(seat => seat.AimOf(AbilityCode.LawyerDefend)?.At(condemned.Index) == true))
            {
                lawyer.Use(AbilityCode.LawyerDefend);
                if (condemned.Gang == GangCode.Villager)
                    saved = true;
                else
                    doomed.Add((lawyer, DeathCause.LawyerDefendFailed));
            }
        }

        if (condemned is not null && !saved && jury.LosesOnPurpose(condemned) is { } verdict)
        {
            deaths.BuryAlone(DeathCause.VillagersHang, condemned);
            if (Deaths.LastShots.Any(shot => condemned.AimOf(shot.Ability) is { } aim && Seats[aim.Target1].Alive))
                circle.TellLater(() => Herald.Tell(condemned, new StageEvent("SERVER_MESSAGE_LAST_SHOT_LATE")));
            jury.End(verdict);
            return;
        }

        if (condemned is null)
        {
            spared =
            [
                new StageEvent("SERVER_MESSAGE_NOBODY_VOTED_OUT"),
                .. ballot.IsTied ? [new StageEvent("SERVER_MESSAGE_VOTE_TIED")] : Array.Empty<StageEvent>(),
            ];
        }
        else if (saved)
        {
            spared = [new StageEvent("SERVER_MESSAGE_LAWYER_SAVED", ("targetSeatIndex", condemned.Index))];
            Story.Add("SERVER_MESSAGE_LAWYER_SAVED", ("targetSeatIndex", condemned.Index));
        }
        else
        {
            doomed.Insert(0, (condemned, DeathCause.VillagersHang));
            foreach (var voter in Living.Where(voter => voter.Vote == condemned.Index && voter.Gang != condemned.Gang))
                voter.Count("GoodVote");
        }

        foreach (var (target, cause) in attacks.OfDay(saved ? null : condemned))
            if (!deaths.IsStopped(target, cause, doomed))
                doomed.Add((target, cause));
        deaths.Spread(doomed);
        jury.Judge();
        jury.EndRound();
        RecordNightAhead();
    }

    /// <summary>Who spends the night with whom, and who is cursed for it. Nobody comes who has died by day, and after the match there is no night.</summary>
    private void RecordNightAhead()
    {
        if (Verdict is not null)
            return;
        foreach (var host in Living)
        {
            foreach (var ability in new[] { AbilityCode.JailerJail, AbilityCode.MoonLadyInvite, AbilityCode.ZazovudaShamanCurse })
            {
                if (host.AimOf(ability) is { } aim && Seats[aim.Target1].Alive)
                    Story.Aim(host, ability, aim.Target1);
            }
        }
    }
}
