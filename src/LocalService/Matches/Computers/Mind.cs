namespace Duskhollow.LocalService;

/// <summary>
/// What one computer player knows and suspects. It learns only from what its own seat is told, as a person does.
/// Suspicion goes from 0 (trusts) to 100 (is sure).
/// </summary>
internal sealed partial class Mind(int self, int seats, Random chance)
{
    /// <summary>How much a seer's first word counts, of all that it can count for.</summary>
    private const double LoneWord = 0.2;

    private readonly double[] suspicion = [.. Enumerable.Range(0, seats).Select(_ => 45 + (chance.NextDouble() * 10))];
    private readonly RoleCode[] known = [.. Enumerable.Repeat(RoleCode.Unknown, seats)];
    private readonly bool[] companion = new bool[seats];
    private readonly Dictionary<int, RoleCode> claims = [];
    private readonly List<(int Speaker, int Seat, bool Killer)> reports = [];
    private readonly HashSet<int> proven = [];
    private readonly HashSet<int> settled = [];
    private readonly List<Dictionary<int, int>> ballots = [];
    private int day;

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
            return;
        known[seat] = role;
        if (claims.TryGetValue(seat, out var claimed))
            suspicion[seat] = claimed == role ? Math.Min(8, suspicion[seat]) : Math.Max(90, suspicion[seat]);
        if (role == RoleCode.Seer)
            Believe(seat);
    }

    /// <summary>The true seer is known: what he said holds, and whoever claimed the same lies.</summary>
    private void Believe(int seer)
    {
        foreach (var (_, seat, killer) in reports.Where(report => report.Speaker == seer))
            suspicion[seat] = killer ? 97 : 5;
        foreach (var rival in claims.Where(claim => claim.Key != seer && claim.Value == RoleCode.Seer))
            suspicion[rival.Key] = 95;
    }

    public void Suspect(int seat, double by) => suspicion[seat] = Math.Clamp(suspicion[seat] + by, 1, 99);

    public void Set(int seat, double value) => suspicion[seat] = value;

    /// <summary>Takes in what another player says.</summary>
    public void Hear(int speaker, Remark remark, IReadOnlyList<int> neighbours)
    {
        words[speaker]++;
        var seat = remark.Seat;
        switch (remark.Topic)
        {
            case Topic.Claims:
                HearClaim(speaker, remark.Role);
                break;
            case Topic.Slips:
                Suspect(speaker, 6);
                break;
            case Topic.Found when seat >= 0 && remark.Role != RoleCode.Unknown:
                HearClaim(speaker, RoleCode.Seer);
                if (!reports.Any(report => report.Speaker == speaker && report.Seat == seat))
                {
                    var killer = RoleRule.Kills(RoleRule.Of(remark.Role).Gang);
                    reports.Add((speaker, seat, killer));
                    Suspect(seat, (killer ? 40 : -25) * Trust(speaker) * Proof(speaker));
                }

                break;
            case Topic.Suspects or Topic.CallsForVote when seat >= 0:
                Consider(seat);
                break;
            case Topic.Trusts or Topic.Doubts when seat >= 0:
                Suspect(seat, remark.Topic == Topic.Trusts ? -2 : -0.5);
                defended.Add((speaker, seat));
                break;
            case Topic.SmellsPack or Topic.SmellsNothing:
                foreach (var neighbour in neighbours)
                    Suspect(neighbour, remark.Topic == Topic.SmellsPack ? 12 : -12);
                break;
        }
    }

    /// <summary>A claim costs nothing, so at first it counts for little. It gains when its true owner had a night to contradict and didn't.</summary>
    private void HearClaim(int speaker, RoleCode role)
    {
        if (claims.GetValueOrDefault(speaker) == role)
            return;
        claims[speaker] = role;
        if (known[speaker] == role || role == RoleCode.Villager)
            return;
        if (IsGone(role))
        {
            Note(Reason(Occasion.ReasonRoleGone, speaker, role: role));
        }
        else if (!Deck.Contains(role))
        {
            Note(Reason(Occasion.ReasonNotDealt, speaker, role: role));
            suspicion[speaker] = Math.Max(90, suspicion[speaker]);
        }
        else if (known[speaker] != RoleCode.Unknown)
        {
            suspicion[speaker] = Math.Max(90, suspicion[speaker]);
        }
        else if (Rivals(speaker, role) is { Length: > 0 } rivals)
        {
            foreach (var rival in rivals)
            {
                Note(Reason(Occasion.ReasonContested, speaker, rival, role));
                Note(Reason(Occasion.ReasonContested, rival, speaker, role));
            }
        }
        else
        {
            Suspect(speaker, role == RoleCode.Seer ? -4 : -12);
        }
    }

    /// <summary>Living players who claim the same card.</summary>
    private int[] Rivals(int speaker, RoleCode role) =>
        Deck.Count(card => card == role) > 1 ? [] : [.. claims.Where(claim => claim.Key != speaker && claim.Value == role && Alive[claim.Key]).Select(claim => claim.Key)];

    /// <summary>What stands behind a seer's word: nothing on the first day, more when a night has passed without a rival, all when he has been right.</summary>
    private double Proof(int speaker) =>
        proven.Contains(speaker) || known[speaker] == RoleCode.Seer ? 1
        : IsGone(RoleCode.Seer) || Rivals(speaker, RoleCode.Seer).Length > 0 ? 0.15
        : settled.Contains(speaker) ? 0.9 : LoneWord;

    /// <summary>A new day: claims that nobody has contested overnight, and what was said with them, count for more.</summary>
    public void Wake()
    {
        day++;
        foreach (var (speaker, role) in claims.Where(claim => Alive[claim.Key] && claim.Value != RoleCode.Villager && !IsGone(claim.Value) && Rivals(claim.Key, claim.Value).Length == 0))
        {
            if (settled.Add(speaker))
            {
                Suspect(speaker, -8);
                foreach (var report in reports.Where(report => report.Speaker == speaker && known[report.Seat] == RoleCode.Unknown))
                    Suspect(report.Seat, (report.Killer ? 40 : -25) * Trust(speaker) * (0.9 - LoneWord));
            }
        }
    }

    /// <summary>How much another player's word counts: fully when he has been proven right, less the more he is suspected.</summary>
    public double Trust(int speaker) => known[speaker] is not RoleCode.Unknown && Suspicion(speaker) == 0 ? 1 : (100 - Suspicion(speaker)) / 100;

    /// <summary>The votes of a day are over; they count once it is known what the victim was.</summary>
    public void Remember() => ballots.Add(Enumerable.Range(0, seats).Where(seat => Votes[seat] >= 0).ToDictionary(seat => seat, seat => Votes[seat]));

    /// <summary>The living others, the most suspected first.</summary>
    public IReadOnlyList<int> ByDoubt() => [.. Others.OrderByDescending(Suspicion)];

    /// <summary>Players shown to be the seer, or who claim it without anybody knowing better.</summary>
    public IReadOnlyList<int> Seers() =>
        [.. Others.Where(seat => known[seat] == RoleCode.Seer || (known[seat] == RoleCode.Unknown && claims.GetValueOrDefault(seat) == RoleCode.Seer))];

    /// <summary>Whom to protect: the proven, then a believed seer, then the least suspicious.</summary>
    public IReadOnlyList<int> ByWorth() =>
        [.. Others.Where(seat => !companion[seat] || known[seat] == RoleCode.Unknown).OrderBy(seat => known[seat] != RoleCode.Unknown && Suspicion(seat) == 0 ? 0 : Seers().Contains(seat) && Suspicion(seat) < 60 ? 1 : 2).ThenBy(Suspicion)];
}
