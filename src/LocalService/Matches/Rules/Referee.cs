namespace Duskhollow.LocalService;

/// <summary>How a match ended: with a winning team, or with none.</summary>
internal sealed record Verdict(GangCode Winner, WinReason? Reason, DrawReason? Draw = null);

/// <summary>
/// Knows the rules of a match and nothing of clocks and connections. The match tells it which stage begins and
/// what players do; it decides what comes of it.
/// <para>
/// Deaths come in waves: what follows from one wave makes the next. The truth is settled at once; the players are
/// told wave by wave, so <see cref="TakeWaves"/> hands them over for that.
/// </para>
/// </summary>
internal sealed partial class Referee
{
    private readonly List<IReadOnlyList<Seat>> waves = [];
    private readonly List<Action> news = [];
    private (Seat? Blaster, int Target) planted;
    private Seat? bombOwner;
    private int order;
    private int roundsWithoutDeath;
    private bool diedThisRound;

    public Referee(IReadOnlyList<Seat> seats, Random chance, bool revealRolesOnDeath = true)
    {
        Seats = seats;
        Chance = chance;
        RevealRolesOnDeath = revealRolesOnDeath;
        Deck = [.. seats.Select(seat => seat.Role)];
        Herald = new Herald(this);
    }

    public IReadOnlyList<Seat> Seats { get; }

    /// <summary>The cards that were dealt, one entry each.</summary>
    public IReadOnlyList<RoleCode> Deck { get; }

    public Random Chance { get; }

    public bool RevealRolesOnDeath { get; }

    public Herald Herald { get; }

    public Story Story { get; } = new();

    public Stage Stage { get; private set; } = Stage.Waiting;

    /// <summary>Counts the nights from 1; the day after a night has its number.</summary>
    public int Night { get; private set; } = 1;

    /// <summary>Set as soon as the match is decided.</summary>
    public Verdict? Verdict { get; private set; }

    /// <summary>Tonight all looks from outside the pack are wrong.</summary>
    public bool Illusion { get; private set; }

    /// <summary>The seat that holds the blaster's bomb; else -1.</summary>
    public int BombHolder { get; private set; } = -1;

    public IEnumerable<Seat> Living => Seats.Where(seat => seat.Alive);

    public int MinVotesToHang => (Living.Count() + 1) / 2;

    /// <summary>How many waves of deaths the players haven't been told of.</summary>
    public int WavesToCome => waves.Count;

    /// <summary>The deaths since the last call, in the order in which the players are to be told.</summary>
    public IReadOnlyList<IReadOnlyList<Seat>> TakeWaves()
    {
        IReadOnlyList<Seat>[] taken = [.. waves];
        waves.Clear();
        return taken;
    }

    /// <summary>Tells what else has come of a dawn, a dusk or a deed, after the deaths.</summary>
    public void TellNews()
    {
        Action[] taken = [.. news];
        news.Clear();
        foreach (var tell in taken)
            tell();
    }

    /// <summary>Everybody learns the deck and the own role.</summary>
    public void BeginRolePick() => Stage = Stage.RolePick;

    /// <summary>What must be settled before the clients hear of a night: who sleeps where, and who can do what.</summary>
    public void BeginNight()
    {
        if (Stage != Stage.RolePick)
            Night++;
        Stage = Stage.Night;
        Story.Begin(Stage, Night);
        (Illusion, illusionComes) = (illusionComes, false);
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
                TakeContract(hunter);
        }

        foreach (var jailer in Living)
        {
            if (jailer.AimOf(AbilityCode.JailerJail) is { } aim && Seats[aim.Target1].Alive && !Blocked(jailer))
            {
                jailer.Prisoner = aim.Target1;
                Seats[aim.Target1].JailedBy = jailer.Index;
            }
        }

        foreach (var lady in Living)
        {
            if (lady.AimOf(AbilityCode.MoonLadyInvite) is { } aim && Seats[aim.Target1] is { Alive: true, JailedBy: < 0 } && lady.JailedBy < 0 && !Blocked(lady))
            {
                lady.Guest = aim.Target1;
                Seats[aim.Target1].VisitedBy = lady.Index;
            }
        }

        DropChoices(Times.DayAndVoting, except: AbilityCode.ZazovudaShamanCurse);
    }

    /// <summary>What must be settled before the clients hear of a day.</summary>
    public void BeginDay()
    {
        Stage = Stage.Day;
        Story.Begin(Stage, Night);
        Illusion = false;
        foreach (var seat in Seats)
        {
            seat.UsedNow.Clear();
            if (seat.NumbUntilNight <= Night)
                seat.NumbUntilNight = 0;
        }

        planted = Seats.Where(seat => seat.Aims.ContainsKey(AbilityCode.BlasterPlantBomb))
            .Select(seat => (seat, seat.Aims[AbilityCode.BlasterPlantBomb].Target1)).FirstOrDefault();
        DropChoices(Times.AnyNight);
        foreach (var seat in Seats)
            seat.Aims.Remove(AbilityCode.ZazovudaShamanCurse);
        foreach (var robber in Living.Where(seat => seat.RobsOnDay == Night).ToArray())
            Rob(robber);
    }

    /// <summary>Once the day has begun, the blaster's bomb turns up in somebody's hands.</summary>
    public void RevealBomb()
    {
        if (planted is ({ } blaster, var target) && Seats[target].Alive)
        {
            blaster.Use(AbilityCode.BlasterPlantBomb);
            blaster.BombTurns = 5;
            (bombOwner, BombHolder) = (blaster, target);
            Herald.ShowPublic();
            Herald.ShowPrivate(blaster);
        }

        planted = default;
    }

    public void BeginVoting()
    {
        Stage = Stage.Voting;
        Story.Begin(Stage, Night);
    }

    public void BeginEnd() => Stage = Stage.End;

    /// <summary>Whether something keeps the player from every ability just now.</summary>
    public static bool Blocked(Seat seat) => seat.Robbed || seat.JailedBy >= 0 || seat.VisitedBy >= 0 || seat.Guest >= 0 || seat.NumbUntilNight > 0;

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

    private T Any<T>(IReadOnlyList<T> of) => of[Chance.Next(of.Count)];
}
