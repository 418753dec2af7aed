namespace Duskhollow.LocalService;

/// <summary>What speaks against whom: things that everybody at the table could have noticed.</summary>
internal sealed partial class Mind
{
    /// <summary>How much a reason counts: half of it when it comes up, half when somebody points it out.</summary>
    private static readonly Dictionary<Occasion, double> Weights = new()
    {
        [Occasion.ReasonShown] = 60,
        [Occasion.ReasonSeer] = 60,
        [Occasion.ReasonRoleGone] = 40,
        [Occasion.ReasonBelated] = 40,
        [Occasion.ReasonNotDealt] = 16,
        [Occasion.ReasonMadeUp] = 24,
        [Occasion.ReasonLied] = 30,
        [Occasion.ReasonChanged] = 30,
        [Occasion.ReasonContested] = 12,
        [Occasion.ReasonRival] = 12,
        [Occasion.ReasonSlander] = 12,
        [Occasion.ReasonImpostor] = 40,
        [Occasion.ReasonDefended] = 10,
        [Occasion.ReasonAccused] = 5,
        [Occasion.ReasonVoted] = 4,
        [Occasion.ReasonFollowed] = 4,
        [Occasion.ReasonSilent] = 3,
    };

    private readonly Dictionary<(Occasion? Why, int Seat, int Other), Remark> reasons = [];
    private readonly HashSet<(Occasion? Why, int Seat, int Other)> pointedOut = [];

    /// <summary>How much each has made another one suspicious by his words.</summary>
    private readonly Dictionary<(int Speaker, int Seat), double> swayed = [];
    private readonly HashSet<(int Speaker, int Seat)> defended = [];
    private readonly HashSet<(int Speaker, int Seat)> accused = [];

    /// <summary>Whom each player has last wanted gone, for no reason but that he was sure.</summary>
    private readonly Dictionary<int, int> charges = [];

    /// <summary>For whom this player has spoken up.</summary>
    private readonly HashSet<int> friends = [];

    /// <summary>The reasons that somebody has given today.</summary>
    private readonly HashSet<(Occasion? Why, int Seat, int Other)> saidToday = [];

    /// <summary>Those that this player has given himself, on any day.</summary>
    private readonly HashSet<(Occasion? Why, int Seat, int Other)> given = [];

    private RoleCode ownClaim = RoleCode.Unknown;
    private readonly HashSet<int> heardToday = [];
    private readonly HashSet<int> askedToday = [];
    private readonly HashSet<int> bitten = [];
    private readonly Dictionary<int, RoleCode> graves = [];
    private readonly int[] words = new int[seats];
    private readonly int[] followed = new int[seats];
    private readonly int[] led = new int[seats];

    /// <summary>The roles that were dealt.</summary>
    public IReadOnlyList<RoleCode> Deck { get; set; } = [];

    /// <summary>How many cards of a role were dealt and lie in no open grave.</summary>
    public int Unburied(RoleCode role) => Deck.Count(card => card == role) - graves.Values.Count(grave => grave == role);

    /// <summary>Whether all cards of a role have been shown on dead players.</summary>
    public bool IsGone(RoleCode role) =>
        Deck.Count(card => card == role) is > 0 and var cards && graves.Values.Count(grave => grave == role) >= cards;

    /// <summary>A dead player's card is shown, the one that he was dealt; Unknown when he is back among the living.</summary>
    public void Bury(int seat, RoleCode card)
    {
        if (card == RoleCode.Unknown)
        {
            graves.Remove(seat, out var grave);
            Forget(reason => reason.Why == Occasion.ReasonRoleGone && reason.Role == grave);
            return;
        }

        graves[seat] = card;

        // what a detective has compared holds, now that his card is shown
        foreach (var look in comparisons.Where(look => card == RoleCode.Detective && look.Speaker == seat).ToArray())
            Weigh(look.One, look.Two, look.Same, 0.5);
        foreach (var (liar, _) in claims
            .Where(claim => claim.Value == card && Alive[claim.Key] && known[claim.Key] != card && IsGone(card))
            .ToArray())
            Note(Reason(Occasion.ReasonRoleGone, liar, role: card));

        // the Seer may have looked at the player whom he wanted gone, even if he never said so
        if (card == RoleCode.Seer
            && charges.TryGetValue(seat, out var charged)
            && charged != self
            && Alive[charged]
            && known[charged] == RoleCode.Unknown
            && !reports.Any(report => report.Speaker == seat && (report.Killer || report.Seat == charged)))
        {
            Note(Reason(Occasion.ReasonSeer, charged, seat));
            suspicion[charged] = Math.Max(Proof, suspicion[charged]);
        }

        foreach (var report in reports
            .Where(report =>
                card == RoleCode.Seer
                && report.Speaker == seat
                && report.Killer
                && Alive[report.Seat]
                && known[report.Seat] == RoleCode.Unknown)
            .ToArray())
            Note(Reason(Occasion.ReasonSeer, report.Seat, seat));
    }

    /// <summary>
    /// The pack has bitten somebody. It bites none of its own, so his claim was true: where his card stays hidden, whoever claims
    /// the same one after him has something to explain.
    /// </summary>
    public void MournBitten(int seat)
    {
        if (bitten.Add(seat) && claims.TryGetValue(seat, out var card))
            foreach (var rival in claims
                .Where(claim =>
                    Alive[claim.Key]
                    && known[claim.Key] == RoleCode.Unknown
                    && claim.Value == card
                    && Forerunner(claim.Key, card) == seat)
                .ToArray())
                Note(Reason(Occasion.ReasonBelated, rival.Key, seat, card));
    }

    /// <summary>Who has claimed the only card of a kind before he was bitten, and was buried with it unseen; -1 for nobody.</summary>
    private int Forerunner(int seat, RoleCode card) => card == RoleCode.Villager || !IsSingle(card) ? -1
        : claims.Where(claim => claim.Key != seat && claim.Value == card && IsLost(claim.Key)).Select(static claim => claim.Key).FirstOrDefault(-1);

    /// <summary>Whether somebody was bitten whose card nobody has seen.</summary>
    private bool IsLost(int seat) => !Alive[seat] && bitten.Contains(seat) && known[seat] == RoleCode.Unknown;

    /// <summary>The dead player on whom a role was shown; -1 for none.</summary>
    public int GraveOf(RoleCode role) => graves.Where(grave => grave.Value == role).Select(grave => grave.Key).FirstOrDefault(-1);

    /// <summary>A vote is cast or changed. It counts who leads, and who only votes for those who have two votes already.</summary>
    public void HearVote(int voter, int target)
    {
        if (target >= 0 && Votes[voter] < 0)
            (Votes.Count(vote => vote == target) >= 2 ? followed : led)[voter]++;
        Votes[voter] = target;
    }

    /// <summary>
    /// The strongest thing that speaks against somebody, rather one that nobody has mentioned today; null when nothing does.
    /// A newcomer may be silent and follow the others. When this player is <paramref name="asked"/> for a reason, he stays with
    /// the one that he has given before.
    /// </summary>
    public Remark? Against(int seat, bool isNew = false, bool asked = false)
    {
        if (IsShownKiller(seat))
            return Reason(Occasion.ReasonShown, seat, role: Shown[seat]);
        var lie = Lies(seat);
        if (lie is not null && !IsWornOut(lie))
            return lie;
        return reasons.Values.Where(reason => reason.Seat == seat && reason.Other != self && IsFair(reason))
            .MaxBy(reason => ((asked ? given.Contains(Gist(reason)) : !IsWornOut(reason)) ? 100 : 0) + Weights[reason.Why!.Value])
            ?? (asked ? lie : null)
            ?? (isNew || IsBelieved(seat) ? null
                : followed[seat] >= 2 && led[seat] == 0 ? Reason(Occasion.ReasonFollowed, seat)
                : day > 1 && !HasSpoken(seat) && seat == ByWords().FirstOrDefault(-1) && words[seat] < day ? Reason(Occasion.ReasonSilent, seat)
                : null);
    }

    /// <summary>Whether something weighty speaks against somebody that all have noticed. Nobody says then that he only has a feeling.</summary>
    public bool HasWeightyReason(int seat) =>
        IsShownKiller(seat)
        || (known[seat] == RoleCode.Unknown && (IsLeftOver(seat) || IsImpostor(seat)))
        || Lies(seat) is not null
        || reports.Any(report => report.Seat == seat && report.Killer && known[report.Speaker] == RoleCode.Seer)
        || reasons.Values.Any(reason =>
            reason.Seat == seat && Weights[reason.Why!.Value] >= Weights[Occasion.ReasonLied] && IsFair(reason));

    /// <summary>Whether the whole village knows somebody for a killer: by his card, or by the word of a Seer whose own card was shown.</summary>
    public bool IsKnownToAll(int seat) =>
        IsShownKiller(seat)
        || reports.Any(report => report.Seat == seat && report.Killer && Shown.GetValueOrDefault(report.Speaker) == RoleCode.Seer);

    /// <summary>Whether there is more against somebody than a feeling: that, or somebody else says that he is what this one claims to be.</summary>
    public bool IsDisputed(int seat) =>
        HasWeightyReason(seat)
        || reasons.Values.Any(reason => reason.Seat == seat && reason.Why == Occasion.ReasonContested && IsFair(reason));

    /// <summary>That somebody claims another one's card, or has lied about this player himself.</summary>
    public Remark? Lies(int seat)
    {
        if (Shown.ContainsKey(seat))
            return null;
        var claim = claims.GetValueOrDefault(seat);
        if (claim is not (RoleCode.Unknown or RoleCode.Villager) && Deck.Count(card => card == claim) == 1)
        {
            if (claim == ownClaim)
                return Reason(Occasion.ReasonRival, seat, role: claim);
            if (Shown.FirstOrDefault(shown => shown.Value == claim && Alive[shown.Key], new(-1, claim)).Key is >= 0 and var owner && owner != self)
                return Reason(Occasion.ReasonImpostor, seat, owner, claim);
        }

        return HasCalledMeKiller(seat) ? Reason(Occasion.ReasonSlander, seat) : null;
    }

    /// <summary>Whether somebody has said it today already, or this player ever. What concerns himself he can say every day.</summary>
    public bool IsWornOut(Remark reason) =>
        saidToday.Contains(Gist(reason))
        || (reason.Why is not (Occasion.ReasonRival or Occasion.ReasonSlander or Occasion.Guesses) && given.Contains(Gist(reason)));

    /// <summary>Whether somebody has said today what speaks against a player, other than a feeling.</summary>
    public bool IsCharged(int seat) =>
        saidToday.Any(said =>
            IsWeighty(said.Why) && (said.Seat == seat || (said.Why == Occasion.ReasonContested && said.Other == seat)))
        || reports.Any(report => report.Seat == seat && report.Killer);

    /// <summary>Whether a reason is more than a doubt. A player who is certain gives only such reasons.</summary>
    public static bool IsTelling(Occasion why) => Weights.GetValueOrDefault(why) >= Weights[Occasion.ReasonRival];

    /// <summary>Whether a reason can win others over. That somebody has a feeling, or agrees with another one, can't.</summary>
    private static bool IsWeighty(Occasion? why) => why is { } reason && Weights.ContainsKey(reason);

    /// <summary>
    /// Whether this player can bring a reason forward: he doesn't reproach others with what he has done himself, nor somebody
    /// whom he believes with a small mistake.
    /// </summary>
    public bool IsFair(Remark reason) => reason.Why switch
    {
        // Both must still claim the card. If one of them has called this player a killer, he knows which of the two lies.
        Occasion.ReasonContested =>
            claims.GetValueOrDefault(reason.Seat) == reason.Role
            && claims.GetValueOrDefault(reason.Other) == reason.Role
            && reason.Role != known[self]
            && reason.Role != ownClaim
            && Alive[reason.Other]
            && known[reason.Seat] == RoleCode.Unknown
            && known[reason.Other] == RoleCode.Unknown
            && Suspicion(reason.Seat) < Proof
            && Suspicion(reason.Other) < Proof
            && !HasCalledMeKiller(reason.Seat)
            && !HasCalledMeKiller(reason.Other),
        Occasion.ReasonVoted => !IsBelieved(reason.Seat) && !WasAgainst(reason.Other),
        Occasion.ReasonAccused => !IsBelieved(reason.Seat) && !WasAgainst(reason.Other),
        Occasion.ReasonDefended => !IsBelieved(reason.Seat) && !defended.Contains((self, reason.Other)),

        // a Seer who is back from the dead can say himself whom he has seen
        Occasion.ReasonSeer => !Alive[reason.Other],

        // he may have said something else since
        Occasion.ReasonBelated => claims.GetValueOrDefault(reason.Seat) == reason.Role && IsLost(reason.Other),
        Occasion.ReasonNotDealt or Occasion.ReasonRoleGone => claims.GetValueOrDefault(reason.Seat) == reason.Role,
        _ => true,
    };

    /// <summary>Whether this player has accused somebody, or voted against him.</summary>
    public bool WasAgainst(int victim) => WasAgainst(self, victim);

    public bool WasAgainst(int speaker, int victim) =>
        accused.Contains((speaker, victim))
        || (victim >= 0 && Votes[speaker] == victim)
        || ballots.Any(ballot => ballot.GetValueOrDefault(speaker, -1) == victim);

    /// <summary>Whether this player, or <paramref name="speaker"/>, has spoken against somebody before, on any day.</summary>
    public bool HasAccused(int seat, int speaker = -1) => accused.Contains((speaker < 0 ? self : speaker, seat));

    /// <summary>Whether somebody has spoken up for a player.</summary>
    public bool HasSpokenUp(int speaker, int seat) => defended.Contains((speaker, seat));

    /// <summary>Who this player says he is, or has shown that he is.</summary>
    public RoleCode OwnClaim => Shown.GetValueOrDefault(self, ownClaim);

    /// <summary>Whether nobody needs to ask for somebody's opinion today: another one has, or he has named a name by himself.</summary>
    public bool IsAsked(int seat) => askedToday.Contains(seat);

    /// <summary>Whether this player has spoken up for somebody before, on any day.</summary>
    public bool HasDefended(int seat) => friends.Contains(seat);

    /// <summary>Whether somebody has spoken against this player.</summary>
    public bool IsAccusedBy(int seat) => accused.Contains((seat, self)) || HasCalledMeKiller(seat);

    /// <summary>Whether somebody says that he has seen a killer in this player.</summary>
    public bool HasCalledMeKiller(int seer) => reports.Any(report => report.Speaker == seer && report.Seat == self && report.Killer);

    /// <summary>Remembers what this player has said himself, so that he stays with it.</summary>
    public void Say(Remark remark)
    {
        if (remark.Topic is Topic.Suspects or Topic.CallsForVote or Topic.Found)
            accused.Add((self, remark.Seat));
        else if (remark.Topic == Topic.Trusts)
            defended.Add((self, remark.Seat));
        if (remark.Topic is Topic.Trusts or Topic.Doubts)
            friends.Add(remark.Seat);
        ownClaim = remark.Claim != RoleCode.Unknown ? remark.Claim : ownClaim;
        if (remark.Why is not null)
            given.Add(Gist(remark));
        Count(self, remark);
    }

    private static (Occasion? Why, int Seat, int Other) Key(Remark reason) => (reason.Why, reason.Seat, reason.Other);

    /// <summary>That two claim the same card is one thing to say, whichever of them is meant.</summary>
    private static (Occasion? Why, int Seat, int Other) Gist(Remark reason) =>
        reason.Why == Occasion.ReasonContested ? (reason.Why, Math.Min(reason.Seat, reason.Other), Math.Max(reason.Seat, reason.Other)) : Key(reason);

    private void Count(int speaker, Remark said)
    {
        if (said.Why is not null)
            saidToday.Add(Gist(said));
        if (said.IsAccusation || said is { IsQuestion: true, Seat: >= 0 })
            askedToday.Add(said.IsAccusation ? speaker : said.Seat);
    }

    private void Forget(Func<Remark, bool> which)
    {
        foreach (var reason in reasons.Values.Where(which).ToArray())
            reasons.Remove(Key(reason));
    }

    /// <summary>Whether somebody has said something today.</summary>
    public bool HasSpoken(int seat) => heardToday.Contains(seat);

    /// <summary>The living others, those who have said least first.</summary>
    public IEnumerable<int> ByWords() => Others.OrderBy(seat => words[seat]);

    private static Remark Reason(Occasion why, int seat, int other = -1, RoleCode role = RoleCode.Unknown) =>
        new(Topic.Suspects, seat, role) { Other = other, Why = why };

    private void Note(Remark reason)
    {
        if (reason.Seat != self && reasons.TryAdd(Key(reason), reason))
            Suspect(reason.Seat, Weights[reason.Why!.Value] / 2);
    }

    /// <summary>Somebody is accused. What counts is what speaks against him, not how often he is named.</summary>
    private void Consider(int speaker, int seat)
    {
        var (reason, before) = (Against(seat), suspicion[seat]);
        Suspect(seat, reason is null ? 1.5 : pointedOut.Add(Key(reason)) ? Weights[reason.Why!.Value] / 2 : 0.5);
        swayed[(speaker, seat)] = swayed.GetValueOrDefault((speaker, seat)) + suspicion[seat] - before;
    }

    /// <summary>What killers who are found out have said against somebody. It speaks for him now.</summary>
    private double Slander(int seat) => swayed.Where(word => word.Key.Seat == seat && IsCaught(word.Key.Speaker)).Sum(static word => 2 * word.Value);

    /// <summary>Whether somebody's card gives him away as a killer, or a Seer who is believed.</summary>
    private bool IsCaught(int seat) =>
        known[seat] != RoleCode.Unknown ? RoleRule.Kills(RoleRule.Of(known[seat]).Gang)
        : reports.Any(report => report.Seat == seat && report.Killer && Credit(report.Speaker) > 0.5);

    /// <summary>Whether there is more against somebody than words and feelings: enough to use up a power that can't be used again.</summary>
    public bool IsWorthAShot(int seat) =>
        IsCaught(seat) || IsLeftOver(seat) || IsThief(seat) || IsLiar(seat) || IsLinked(seat) || HasWeightyReason(seat);

    /// <summary>
    /// What speaks against <paramref name="speaker"/> when he denies that somebody can have the card that he claims, though the
    /// open deck and the graves say that he can; else null.
    /// </summary>
    public Remark? Rebut(int speaker, Remark charge) =>
        charge.Why is Occasion.ReasonNotDealt or Occasion.ReasonRoleGone
            && claims.TryGetValue(charge.Seat, out var claimed)
            && Deck.Contains(claimed)
            && (charge.Why == Occasion.ReasonNotDealt
                || (!IsVillager(speaker)
                    && !IsGone(claimed)
                    && Enumerable.Range(0, seats).All(seat => Alive[seat] || graves.ContainsKey(seat))))
            ? Reason(Occasion.ReasonMadeUp, speaker, charge.Seat, claimed) : null;

    /// <summary>A dead player's role has been shown. Whoever voted, spoke or claimed something about him was right or wrong.</summary>
    public void Weigh(int dead, RoleCode role)
    {
        var killer = RoleRule.Kills(RoleRule.Of(role).Gang);
        var harmless = RoleRule.Of(role).Gang == GangCode.Villager;
        foreach (var ballot in ballots)
        {
            foreach (var (voter, target) in ballot)
            {
                if (target == dead && killer)
                    Suspect(voter, -6);
                else if (target == dead && harmless)
                    Note(Reason(Occasion.ReasonVoted, voter, dead));
                else if (killer && ballot == ballots[^1] && ballot.ContainsValue(dead))
                    Suspect(voter, 2);
            }
        }

        // to speak up for a killer counts against a player, unless he has voted against that killer in the end
        foreach (var (speaker, _) in defended.Where(word => killer && word.Seat == dead && BallotOf(word.Speaker) != dead))
            Note(Reason(Occasion.ReasonDefended, speaker, dead, role));
        foreach (var (speaker, _) in accused.Where(word =>
            harmless && word.Seat == dead && !reasons.ContainsKey((Occasion.ReasonVoted, word.Speaker, dead))))
            Note(Reason(Occasion.ReasonAccused, speaker, dead));
        foreach (var report in reports.Where(report => report.Seat == dead && report.Killer))
        {
            if (killer)
            {
                proven.Add(report.Speaker);
                Suspect(report.Speaker, -25);
            }
            else
            {
                Note(Reason(Occasion.ReasonLied, report.Speaker, dead));
            }
        }

        // of two who claimed the same card, the liar is gone
        if (claims.TryGetValue(dead, out var claimed) && claimed != role && Rivals(dead, claimed) is [var honest])
        {
            Forget(reason => reason.Seat == honest && reason.Other == dead);
            Suspect(honest, killer ? -35 : -15);
        }

        // a player whom this killer has called a killer is probably harmless
        foreach (var report in reports.Where(report => killer && report.Speaker == dead))
            Suspect(report.Seat, report.Killer ? -15 : 8);
    }
}
