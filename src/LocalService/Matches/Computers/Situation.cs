namespace Duskhollow.LocalService;

/// <summary>
/// What a computer player knows of his match and himself: only what his own seat was told. All sides of him share it,
/// and act through it in their own time.
/// </summary>
internal sealed class Situation(Match match, Seat seat, Regular character, Random chance)
{
    /// <summary>Up to so many players, everybody is heard.</summary>
    private const int SmallVillage = 10;

    public Match Match { get; } = match;

    public Seat Seat { get; } = seat;

    public Regular Character { get; } = character;

    public Random Chance { get; } = chance;

    public Mind Mind { get; } = new(seat.Index, match.Players.Count, chance);

    public Stage Stage { get; set; } = Stage.Waiting;

    public int Night { get; set; } = 1;

    public double StageSeconds { get; set; }

    public RoleCode Role { get; set; } = RoleCode.Unknown;

    public GangCode Gang { get; set; } = GangCode.Unknown;

    public AbilityCode AbilityByDay { get; set; } = AbilityCode.None;

    public AbilityCode AbilityAtNight { get; set; } = AbilityCode.None;

    public IReadOnlyList<RoleCode> Deck { get; set; } = [];

    /// <summary>Whom this clone copies or head hunter hunts; else -1.</summary>
    public int Contract { get; set; } = -1;

    /// <summary>Who has the blaster's bomb; else -1.</summary>
    public int BombHolder { get; set; } = -1;

    /// <summary>Whom this jailer holds tonight; else -1.</summary>
    public int Prisoner { get; set; } = -1;

    /// <summary>Who has had this player with him last night, Jailer or Moon Lady; unknown after a night at home.</summary>
    public RoleCode Host { get; set; } = RoleCode.Unknown;

    /// <summary>Those who can't speak or vote today.</summary>
    public HashSet<int> Muted { get; } = [];

    /// <summary>The pack, as far as this player belongs to it.</summary>
    public HashSet<int> Pack { get; } = [];

    /// <summary>Where this bomber's bombs lie.</summary>
    public HashSet<int> Bombs { get; } = [];

    /// <summary>Those who have gone home, and can't be called back.</summary>
    public HashSet<int> Left { get; } = [];

    /// <summary>What the own looks have shown, and nobody else knows yet.</summary>
    public List<Remark> Findings { get; } = [];

    /// <summary>Whether this Seer has found a killer who is still there, and nobody else knows it yet.</summary>
    public bool HidesKiller => Role == RoleCode.Seer && Findings.Exists(finding => finding.IsAlarming && Mind.Alive[finding.Seat]);

    /// <summary>What the last look has shown, whoever knows it by now.</summary>
    public Remark? LastFinding { get; private set; }

    /// <summary>All deaths so far, in their order.</summary>
    public List<(int Seat, DeathCause Cause, RoleCode Role)> Lost { get; } = [];

    /// <summary>How many of them had come before this night, or the last one.</summary>
    public int LostByNightfall { get; set; }

    /// <summary>How many had died when the day began.</summary>
    public int LostByMorning { get; set; }

    /// <summary>Whom this player has attacked last; else -1.</summary>
    public int Struck { get; set; } = -1;

    /// <summary>On whom this player has used his power, and in which night or on the day after it.</summary>
    public List<(int Night, int Seat)> Choices { get; } = [];

    /// <summary>On whom he has used it last; else -1.</summary>
    public int Chosen => Choices is [.., var last] ? last.Seat : -1;

    /// <summary>Whom this player has kept alive, as he was told; else -1.</summary>
    public int Rescued { get; set; } = -1;

    /// <summary>Whom the pack hunted last night in vain; else -1.</summary>
    public int Escaped { get; set; } = -1;

    /// <summary>On whom this player means to use his power until the next morning, as a person has asked him to, and whether it does harm; else -1.</summary>
    public (int Seat, bool Harms) Wish { get; set; } = (-1, false);

    /// <summary>Who has come back to life last night; else -1.</summary>
    public int Returned { get; set; } = -1;

    /// <summary>A person has taken the seat: this player does nothing more.</summary>
    public bool IsGone { get; set; }

    public bool IsAlive => Mind.Alive[Seat.Index];

    /// <summary>Whether he speaks before the whole village.</summary>
    public bool IsPublic => IsAlive && Stage is Stage.Day or Stage.Voting;

    public bool IsVillage => Gang == GangCode.Villager;

    /// <summary>Whether this villager knows somebody to be harmless: then he neither speaks against him nor votes for him, whatever that one says.</summary>
    public bool Absolves(int seat) => IsVillage && seat >= 0 && seat != Seat.Index && Mind.IsInnocent(seat);

    /// <summary>Whether this player was dealt a card of the village; he may have found other friends since.</summary>
    public bool HasVillageCard => RoleRule.Of(Role).Gang == GangCode.Villager;

    /// <summary>Whether it's night, and only the pack listens.</summary>
    public bool IsAmongPack => Stage == Stage.Night && Pack.Contains(Seat.Index) && Seat is { JailedBy: < 0, VisitedBy: < 0 };

    public bool IsKiller => RoleRule.Kills(Gang);

    /// <summary>Whether somebody else has the same card, because one of them has robbed the other.</summary>
    public bool HasDouble => Seat.Robbed || (Seat.FirstRole == RoleCode.IdentityRobber && Role != RoleCode.IdentityRobber);

    /// <summary>Wants to be voted out, without asking for it too plainly.</summary>
    public bool IsFool => Role == RoleCode.Fool;

    public bool IsLargeVillage => Match.Seats.Count > SmallVillage;

    /// <summary>Leaves much to chance, so that a beginner on another team has a chance, too.</summary>
    public bool IsGentle => Match.BeginnersGang is { } beginners && beginners != Gang;

    /// <summary>
    /// How much of his game a player leaves to chance: an enemy of the village when it would be too weak, a villager when it
    /// would be too strong.
    /// </summary>
    public double Carelessness => IsGentle ? 0.4 : Math.Max(0, IsVillage ? Match.Whim - 1 : -Match.Whim);

    public void Note(Remark finding)
    {
        Findings.Add(finding);
        LastFinding = finding;
    }

    /// <summary>Does something after a while, if the player is still in the match by then. A short stage leaves less time.</summary>
    public void After(double least, double most, Action what)
    {
        var seconds = (least + (Chance.NextDouble() * (most - least))) * Match.Tempo.Thinking;
        Match.Agenda.In(seconds, () =>
        {
            if (!IsGone)
                what();
        });
    }

    public bool Happens(double likelihood) => Chance.NextDouble() < likelihood;

    public T Any<T>(IReadOnlyList<T> of) => of[Chance.Next(of.Count)];

    public IEnumerable<int> Shuffle(IEnumerable<int> seats) => seats.OrderBy(_ => Chance.Next());

    /// <summary>
    /// A refusal means that the player knows the rules badly; whoever runs the match hears of it. Only a death that
    /// nobody has been told of yet is an excuse.
    /// </summary>
    public bool Do(string? refused)
    {
        if (refused is not null and not Match.Over && Match.Seats.All(other => other.Alive != other.DeathTold))
            Match.Complain($"{Seat} was refused at {Stage} {Night}: {refused}");
        return refused is null;
    }
}
