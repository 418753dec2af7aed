namespace Duskhollow.LocalService;

/// <summary>
/// What one computer player knows and suspects. It learns only from what its own seat is told, as a person does.
/// Suspicion goes from 0 (trusts) to 100 (is sure).
/// </summary>
internal sealed class Mind(int self, int seats, Random chance)
{
    private readonly double[] suspicion = [.. Enumerable.Range(0, seats).Select(_ => 45 + (chance.NextDouble() * 10))];
    private readonly RoleCode[] known = [.. Enumerable.Repeat(RoleCode.Unknown, seats)];
    private readonly bool[] companion = new bool[seats];
    private readonly Dictionary<int, RoleCode> claims = [];
    private readonly List<(int Speaker, int Seat, bool Killer)> reports = [];
    private readonly List<Dictionary<int, int>> ballots = [];

    public int Self => self;

    public bool[] Alive { get; } = [.. Enumerable.Repeat(true, seats)];

    /// <summary>Whom each seat votes for now.</summary>
    public int[] Votes { get; } = [.. Enumerable.Repeat(-1, seats)];

    /// <summary>Seats that this player has already looked at.</summary>
    public HashSet<int> LookedAt { get; } = [];

    public IReadOnlyDictionary<int, RoleCode> Claims => claims;

    /// <summary>What players who claim to be seers have said about others.</summary>
    public IReadOnlyList<(int Speaker, int Seat, bool Killer)> Reports => reports;

    public IEnumerable<int> Others => Enumerable.Range(0, seats).Where(seat => seat != self && Alive[seat]);

    public double Suspicion(int seat) =>
        companion[seat] ? 0
        : known[seat] == RoleCode.Unknown ? suspicion[seat]
        : RoleRule.Kills(RoleRule.Of(known[seat]).Gang) ? 100 : 0;

    public RoleCode Known(int seat) => known[seat];

    public bool IsCompanion(int seat) => companion[seat];

    /// <summary>Those who win with this player: never suspected, never attacked.</summary>
    public void Befriend(int seat, bool friend = true) => companion[seat] = friend && seat != self;

    /// <summary>A role that the player has seen with his own eyes, or that everybody was shown.</summary>
    public void Learn(int seat, RoleCode role)
    {
        if (known[seat] == role || role == RoleCode.Unknown)
        {
            return;
        }

        known[seat] = role;
        if (claims.TryGetValue(seat, out var claimed))
        {
            suspicion[seat] = claimed == role ? Math.Min(8, suspicion[seat]) : Math.Max(90, suspicion[seat]);
        }

        if (role == RoleCode.Seer)
        {
            Believe(seat);
        }
    }

    /// <summary>The true seer is known: what he said holds, and whoever claimed the same lies.</summary>
    private void Believe(int seer)
    {
        foreach (var (_, seat, killer) in reports.Where(report => report.Speaker == seer))
        {
            suspicion[seat] = killer ? 97 : 5;
        }

        foreach (var rival in claims.Where(claim => claim.Key != seer && claim.Value == RoleCode.Seer))
        {
            suspicion[rival.Key] = 95;
        }
    }

    public void Suspect(int seat, double by) => suspicion[seat] = Math.Clamp(suspicion[seat] + by, 1, 99);

    public void Set(int seat, double value) => suspicion[seat] = value;

    /// <summary>Takes in what another player says.</summary>
    public void Hear(int speaker, Remark remark, IReadOnlyList<int> neighbours)
    {
        var seat = remark.Seat;
        switch (remark.Topic)
        {
            case Topic.Claims:
                HearClaim(speaker, remark.Role);
                break;
            case Topic.Slips:
                Suspect(speaker, 14);
                break;
            case Topic.Found when seat >= 0 && remark.Role != RoleCode.Unknown:
                HearClaim(speaker, RoleCode.Seer);
                if (!reports.Any(report => report.Speaker == speaker && report.Seat == seat))
                {
                    var killer = RoleRule.Kills(RoleRule.Of(remark.Role).Gang);
                    reports.Add((speaker, seat, killer));
                    Suspect(seat, (killer ? 40 : -25) * Trust(speaker));
                }

                break;
            case Topic.Suspects or Topic.CallsForVote when seat >= 0:
                Suspect(seat, 3 * (claims.GetValueOrDefault(speaker) == RoleCode.Seer ? 2 : 1));
                break;
            case Topic.Trusts when seat >= 0:
                Suspect(seat, -3);
                break;
            case Topic.SmellsPack or Topic.SmellsNothing:
                foreach (var neighbour in neighbours)
                {
                    Suspect(neighbour, remark.Topic == Topic.SmellsPack ? 12 : -12);
                }

                break;
        }
    }

    /// <summary>Few killers dare to claim a role that its true owner could claim as well. So a claim that nobody contests counts for something.</summary>
    private void HearClaim(int speaker, RoleCode role)
    {
        if (claims.GetValueOrDefault(speaker) == role)
        {
            return;
        }

        claims[speaker] = role;
        int[] rivals = [.. claims.Where(claim => claim.Key != speaker && claim.Value == role && Alive[claim.Key]).Select(claim => claim.Key)];
        if (known[speaker] != RoleCode.Unknown && known[speaker] != role)
        {
            suspicion[speaker] = Math.Max(90, suspicion[speaker]);
        }
        else if (rivals.Length == 0)
        {
            Suspect(speaker, role == RoleCode.Seer ? -12 : -20);
        }
        else
        {
            foreach (var rival in rivals.Append(speaker))
            {
                Suspect(rival, 18);
            }
        }
    }

    /// <summary>How much another player's word counts: fully when he has been proven right, less the more he is suspected.</summary>
    public double Trust(int speaker) => known[speaker] is not RoleCode.Unknown && Suspicion(speaker) == 0 ? 1 : (100 - Suspicion(speaker)) / 100;

    /// <summary>The votes of a day are over; they count once it is known what the victim was.</summary>
    public void Remember() => ballots.Add(Enumerable.Range(0, seats).Where(seat => Votes[seat] >= 0).ToDictionary(seat => seat, seat => Votes[seat]));

    /// <summary>A dead player's role has been shown: those who voted against him showed good or bad judgement.</summary>
    public void Weigh(int dead, RoleCode role)
    {
        var killer = RoleRule.Kills(RoleRule.Of(role).Gang);
        foreach (var ballot in ballots)
        {
            foreach (var (voter, target) in ballot)
            {
                if (target == dead)
                {
                    Suspect(voter, killer ? -6 : 4);
                }
                else if (killer && ballot == ballots[^1] && ballot.ContainsValue(dead))
                {
                    Suspect(voter, 2);
                }
            }
        }
    }

    /// <summary>The living others, the most suspected first.</summary>
    public IReadOnlyList<int> ByDoubt() => [.. Others.OrderByDescending(Suspicion)];

    /// <summary>Players shown to be the seer, or who claim it without anybody knowing better.</summary>
    public IReadOnlyList<int> Seers() =>
        [.. Others.Where(seat => known[seat] == RoleCode.Seer || (known[seat] == RoleCode.Unknown && claims.GetValueOrDefault(seat) == RoleCode.Seer))];

    /// <summary>Whom to protect: the proven, then a believed seer, then the least suspicious.</summary>
    public IReadOnlyList<int> ByWorth() =>
        [.. Others.Where(seat => !companion[seat] || known[seat] == RoleCode.Unknown).OrderBy(seat => known[seat] != RoleCode.Unknown && Suspicion(seat) == 0 ? 0 : Seers().Contains(seat) && Suspicion(seat) < 60 ? 1 : 2).ThenBy(Suspicion)];
}
