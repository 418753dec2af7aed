namespace Duskhollow.LocalService;

/// <summary>
/// What one computer player knows and suspects. It learns only from what its own seat is told, as a person does.
/// Suspicion goes from 0 (trusts) to 100 (is sure).
/// </summary>
internal sealed partial class Mind(int self, int seats, Random chance)
{
    /// <summary>From this suspicion on a thing is as good as proven.</summary>
    public const double Proof = 85;

    /// <summary>Up to this suspicion somebody is as good as cleared.</summary>
    public const double Cleared = 20;

    /// <summary>How suspicious somebody still is whose claim is believed.</summary>
    public const double Believable = 40;

    /// <summary>The cards that keep others alive by night.</summary>
    public static readonly RoleCode[] Guards = [RoleCode.Bodyguard, RoleCode.Protector, RoleCode.Witch];

    /// <summary>
    /// How much more suspicious somebody gets who takes back what he has said about himself. The whole village hears it, so with
    /// a little more all would vote for him.
    /// </summary>
    private const double Retraction = 4;

    /// <summary>The same for somebody who admits that he has called another one a killer without having seen anything.</summary>
    private const double Admission = 20;

    private readonly double[] suspicion = [.. Enumerable.Range(0, seats).Select(_ => 45 + (chance.NextDouble() * 10))];
    private readonly RoleCode[] known = [.. Enumerable.Repeat(RoleCode.Unknown, seats)];
    private readonly bool[] companion = new bool[seats];
    private readonly HashSet<int> party = [];
    private readonly Dictionary<int, RoleCode> claims = [];
    private readonly List<(int Speaker, int Seat, bool Killer, RoleCode Role)> reports = [];
    private readonly HashSet<int> proven = [];
    private readonly HashSet<int> believed = [];
    private readonly List<(int Speaker, int One, int Two, bool Same)> comparisons = [];
    private readonly HashSet<(int Saviour, int Seat)> rescues = [];
    private readonly HashSet<int> thanked = [];

    /// <summary>Who has told whom he keeps alive by night.</summary>
    private readonly HashSet<int> guardians = [];
    private readonly List<Dictionary<int, int>> ballots = [];
    private readonly HashSet<int> slipped = [];

    /// <summary>
    /// Who has lied about this player, whatever he has said since: he has claimed the same card, of which there is only one, or
    /// has called him a killer. The value says which of the two.
    /// </summary>
    private readonly Dictionary<int, Occasion> liars = [];

    /// <summary>How suspicious everybody was before he said who he is.</summary>
    private readonly Dictionary<int, double> unclaimed = [];

    /// <summary>Who has called himself a killer, against whom this player had nothing before.</summary>
    private readonly HashSet<int> confessed = [];
    private int day;

    public bool[] Alive { get; } = [.. Enumerable.Repeat(true, seats)];

    /// <summary>The roles that everybody at the table has been shown.</summary>
    public Dictionary<int, RoleCode> Shown { get; } = [];

    /// <summary>Whether somebody is a killer for all to see.</summary>
    public bool IsShownKiller(int seat) => Shown.TryGetValue(seat, out var role) && RoleRule.Kills(RoleRule.Of(role).Gang);

    /// <summary>The present vote of each seat; -1 for none.</summary>
    public int[] Votes { get; } = [.. Enumerable.Repeat(-1, seats)];

    /// <summary>Seats that this player has already looked at.</summary>
    public HashSet<int> LookedAt { get; } = [];

    public IReadOnlyDictionary<int, RoleCode> Claims => claims;

    /// <summary>What players who claim to be seers have said about others.</summary>
    public IReadOnlyList<(int Speaker, int Seat, bool Killer, RoleCode Role)> Reports => reports;

    public IEnumerable<int> Others => Enumerable.Range(0, seats).Where(seat => seat != self && Alive[seat]);

    /// <summary>Whether nobody has died in some night, so that the pack may have bitten a Cursed, who has joined it.</summary>
    public bool MayHaveTurned { get; set; }

    /// <summary>Whether nobody has died last night, so that somebody may have been protected.</summary>
    public bool WasQuiet { get; set; }

    /// <summary>On whom this player has set his mind, by a feeling or by his own words; -1 for nobody.</summary>
    public int Hunch { get; set; } = -1;

    /// <summary>How likely somebody is dangerous, by all that this player has seen and heard.</summary>
    public double Suspicion(int seat) =>
        companion[seat] ? 0
        : IsLeftOver(seat) ? 99
        : known[seat] == RoleCode.Unknown ? (
            IsCleared(seat) ? Math.Min(5, Reported(seat))
            : IsUntenable(seat) ? Math.Max(Proof + 5, Reported(seat))
            : IsRiddle ? suspicion[seat]
            : Reported(seat))
        : RoleRule.Kills(RoleRule.Of(known[seat]).Gang) ? 100 : 0;

    /// <summary>Whether what somebody says of himself or others can't be true, or what others have seen leaves him no way out.</summary>
    private bool IsUntenable(int seat) => IsImpostor(seat) || IsThief(seat) || IsLiar(seat) || IsLinked(seat);

    /// <summary>
    /// Whether this player knows somebody for a killer by more than words. What that one says of himself may be a joke; and who
    /// takes this player's card is only certain to be a killer when nobody but the pack has to hide.
    /// </summary>
    public bool IsProven(int seat) => !companion[seat] && (known[seat] != RoleCode.Unknown ? RoleRule.Kills(RoleRule.Of(known[seat]).Gang)
        : !IsCleared(seat)
            && (IsLinked(seat)
                || IsLeftOver(seat)
                || (IsThief(seat) && Deck.All(static card => RoleRule.Of(card).Gang is GangCode.Villager or GangCode.Zazovuda))
                || reports.Any(report => report.Seat == seat && report.Killer && IsKnownSeer(report.Speaker))));

    /// <summary>Whether this player knows somebody for a killer at first hand: he has seen his card, or compared him with others.</summary>
    public bool HasSeenThrough(int seat) => IsProven(seat) && (known[seat] != RoleCode.Unknown || IsLinked(seat, onlyOwn: true));

    /// <summary>
    /// Whether nobody else can be the killer who is still about: without one the match would be over. When all are harmless, the
    /// cursed one has turned.
    /// </summary>
    private bool IsLeftOver(int seat) =>
        (!IsCleared(seat) || known[seat] == RoleCode.Cursed)
        && Array.TrueForAll([self, .. Others], other => other == seat || companion[other] || IsCleared(other));

    /// <summary>Whether a seer has cleared everybody who is left. Then one of them has turned, and his word is out of date.</summary>
    private bool IsRiddle =>
        reports.Count > 0
        && Others.All(other => companion[other] || (known[other] == RoleCode.Unknown ? Reported(other) <= Cleared : IsCleared(other)));

    /// <summary>Whether this player knows somebody to be harmless. When he knows it of all who are left, one of them has turned.</summary>
    public bool IsInnocent(int seat) => IsCleared(seat) && !IsLeftOver(seat) && !Others.All(IsCleared);

    /// <summary>Whether somebody is harmless beyond doubt: his card is known, or a known Seer has looked at it.</summary>
    private bool IsCleared(int seat) =>
        known[seat] != RoleCode.Unknown ? !RoleRule.Kills(RoleRule.Of(known[seat]).Gang)
        : IsAlly(seat)
            || IsWard(seat)
            || IsRuledOut(seat)
            || IsVouchedFor(seat)
            || reports.Any(report => report.Seat == seat && !report.Killer && IsSeer(report.Speaker));

    /// <summary>Whether this player has kept somebody alive whom only the pack can have attacked. It bites none of its own.</summary>
    private bool IsWard(int seat) =>
        rescues.Contains((self, seat))
        && !Deck.Any(static card => RoleRule.Of(card).Gang is not GangCode.Zazovuda and var gang && RoleRule.Kills(gang));

    /// <summary>Whether this player has seen that somebody is on the village's side, by his card or by a comparison.</summary>
    private bool HasSeenFriend(int seat) =>
        known[seat] != RoleCode.Unknown ? RoleRule.Of(known[seat]).Gang == GangCode.Villager
        : comparisons.Any(look =>
            look is { Speaker: < 0, Same: true }
            && (look.One == seat || look.Two == seat)
            && known[look.One == seat ? look.Two : look.One] is not RoleCode.Unknown and var card
            && RoleRule.Of(card).Gang == GangCode.Villager);

    /// <summary>Whether somebody claims this player's own card, and there is only one.</summary>
    public bool IsThief(int seat) => claims.TryGetValue(seat, out var role) && role == known[self] && IsSingle(role);

    /// <summary>Whether somebody claims the only card of a kind, and so does another one who is harmless beyond doubt.</summary>
    private bool IsImpostor(int seat) =>
        claims.TryGetValue(seat, out var role)
        && role != RoleCode.Villager
        && IsSingle(role)
        && !IsCleared(seat)
        && claims.Any(claim => claim.Key != seat && claim.Value == role && known[claim.Key] == RoleCode.Unknown && IsCleared(claim.Key));

    /// <summary>Whether somebody who calls himself the Seer has seen a killer in a villager, who may be this player.</summary>
    private bool IsLiar(int seat) => reports.Any(report => report.Speaker == seat && report.Killer && HasSeenFriend(report.Seat));

    /// <summary>Whether only one player can have a card: it was dealt once, and nobody takes over another one's.</summary>
    private bool IsSingle(RoleCode role) => Deck.Count(card => card == role) == 1 && !Deck.Any(card => card is RoleCode.Clone or RoleCode.IdentityRobber);

    /// <summary>
    /// Whether somebody must be harmless, because the only stranger to the village who is left is one of two others: they claim
    /// the same card, or this player has found them on different sides.
    /// </summary>
    private bool IsRuledOut(int seat) =>
        (comparisons.Exists(look =>
                look is { Speaker: < 0, Same: false } && look.One != seat && look.Two != seat && Alive[look.One] && Alive[look.Two])
            || claims
                .Where(claim =>
                    claim.Key != seat
                    && claim.Value != RoleCode.Villager
                    && Alive[claim.Key]
                    && known[claim.Key] == RoleCode.Unknown
                    && IsSingle(claim.Value))
                .GroupBy(claim => claim.Value)
                .Any(claimants => claimants.Count() > 1))
        && Deck.Distinct()
            .Where(card => (card == RoleCode.Cursed && MayHaveTurned) || RoleRule.Of(card).Gang != GangCode.Villager)
            .Sum(Unseen) == 1;

    /// <summary>Whether somebody plays on the same side as a known villager, by the word of a detective who is beyond doubt.</summary>
    private bool IsVouchedFor(int seat) => comparisons.Any(look =>
        look.Same
        && (look.One == seat || look.Two == seat)
        && IsVillager(look.One == seat ? look.Two : look.One)
        && IsDetective(look.Speaker));

    /// <summary>Whether somebody is on the village's side beyond doubt: his card is known, or a known Seer has told it.</summary>
    private bool IsVillager(int seat) =>
        known[seat] != RoleCode.Unknown ? RoleRule.Of(known[seat]).Gang == GangCode.Villager
        : IsSeer(seat)
            || reports.Any(report => report.Seat == seat && IsSeer(report.Speaker) && RoleRule.Of(report.Role).Gang == GangCode.Villager);

    /// <summary>
    /// Whether such a detective has seen somebody on the side of the pack, or on another side than a known villager, who can't
    /// be a Fool.
    /// </summary>
    /// <param name="onlyOwn">Counts only what this player has seen himself.</param>
    private bool IsLinked(int seat, bool onlyOwn = false) => comparisons.Any(look =>
        (look.One == seat || look.Two == seat)
        && (onlyOwn ? look.Speaker < 0 : IsDetective(look.Speaker))
        && (look.One == seat ? look.Two : look.One) is var other
        && (look.Same ? known[other] != RoleCode.Unknown && RoleRule.Of(known[other]).Gang == GangCode.Zazovuda
            : IsVillager(other) && Unseen(RoleCode.Fool) <= 0));

    /// <summary>Whether somebody's card is known to be the Seer's, or an ally says that it is.</summary>
    public bool IsKnownSeer(int speaker) =>
        known[speaker] == RoleCode.Seer
        || (known[speaker] == RoleCode.Unknown
            && IsAlly(speaker)
            && claims.GetValueOrDefault(speaker) == RoleCode.Seer
            && !IsGone(RoleCode.Seer));

    /// <summary>Whether somebody is the Seer beyond doubt: that, or he has been right about a killer and nobody contests it.</summary>
    private bool IsSeer(int speaker) => IsKnownSeer(speaker) || (proven.Contains(speaker) && IsCredible(speaker));

    /// <summary>Whether this player has seen an Armour Man in somebody, or a known Seer has. Who attacks him only helps him to win.</summary>
    public bool IsArmoured(int seat) =>
        known[seat] == RoleCode.ArmorMan
        || (known[seat] == RoleCode.Unknown
            && reports.Any(report => report.Seat == seat && report.Role == RoleCode.ArmorMan && IsKnownSeer(report.Speaker)));

    private bool IsDetective(int speaker) =>
        speaker < 0
        || known[speaker] == RoleCode.Detective
        || (known[speaker] == RoleCode.Unknown
            && claims.GetValueOrDefault(speaker) == RoleCode.Detective
            && Rivals(speaker, RoleCode.Detective).Length == 0
            && Reported(speaker) <= Cleared);

    /// <summary>How much this player wants somebody gone. A hunch beats everything but proof.</summary>
    public double Doubt(int seat) =>
        Suspicion(seat) is var known && (known >= Proof || known <= Cleared) ? known
        : seat == Hunch || IsRival(seat) ? Proof - 1
        : Math.Min(known, IsBelieved(seat) ? Believable : Proof - 2);

    /// <summary>Whether somebody claims the only card of a kind, and this player says that it is his. Even when that's a lie, he stands by it.</summary>
    public bool IsRival(int seat) =>
        ownClaim is not (RoleCode.Unknown or RoleCode.Villager) && claims.GetValueOrDefault(seat) == ownClaim && IsSingle(ownClaim);

    /// <summary>The suspicion with what seers have said, each as far as he can be believed now.</summary>
    private double Reported(int seat)
    {
        var sum = Math.Clamp(suspicion[seat] - Slander(seat), 1, 99);
        foreach (var (speaker, about, killer, _) in reports)
            if (about == seat)
                sum += ((killer ? 97 : 5) - sum) * Credit(speaker);

        // what a known Seer has seen is certain; that a night was quiet proves no rescue
        if (reports.Any(report => report.Seat == seat && report.Killer && IsKnownSeer(report.Speaker)))
            return sum;

        // The pack bites none of its own, so a ward is harmless. Who was saved himself also knows that his saviour means well.
        foreach (var (saviour, ward) in rescues)
            if (ward == seat || saviour == seat)
                sum -= Math.Max(0, sum - (ward == seat || ward == self ? 5 : 30))
                    * (saviour == seat && ward == self && IsIndebted(saviour) ? 0.8 : CreditOfGuard(saviour));
        return sum;
    }

    /// <summary>Whether this player still trusts who has saved him. He does also when another one claims the same card later.</summary>
    private bool IsIndebted(int saviour) =>
        CreditOfGuard(saviour) > 0 || (known[saviour] == RoleCode.Unknown && claims.ContainsKey(saviour) && thanked.Contains(saviour));

    /// <summary>
    /// How far somebody is believed who says that he has kept another one alive: while nobody contests it, and all the more when
    /// a Seer has cleared him.
    /// </summary>
    private double CreditOfGuard(int saviour) =>
        saviour == self ? 0.9
        : known[saviour] != RoleCode.Unknown ? (Guards.Contains(known[saviour]) ? 0.9 : 0)
        : !IsCredible(saviour) || !Guards.Contains(claims[saviour]) ? 0
        : reports.Any(report => report.Seat == saviour && !report.Killer && Credit(report.Speaker) > 0.5) ? 0.9
        : believed.Contains(saviour) ? 0.7
        : 0.5;

    /// <summary>Who says that he guards others by night and is believed so far; -1 for nobody.</summary>
    public int Guard => claims.Keys
        .Where(seat => Alive[seat] && CreditOfGuard(seat) > 0)
        .OrderBy(seat => rescues.Any(rescue => rescue.Saviour == seat))
        .LastOrDefault(-1);

    /// <summary>Whether somebody may still be about who keeps others alive by night.</summary>
    public bool MayGuard => Guards.Any(guard => Deck.Count(card => card == guard) > graves.Values.Count(grave => grave == guard));

    /// <summary>Somebody says that he has kept another one alive, or this player knows it of himself.</summary>
    public void HearRescue(int saviour, int seat)
    {
        if (seat >= 0 && seat != saviour)
            rescues.Add((saviour, seat));
    }

    /// <summary>What stands behind a seer's word: little on the first day, more when a night has passed without a rival, all when he has been right.</summary>
    private double Credit(int speaker) =>
        IsKnownSeer(speaker) ? 1
        : known[speaker] != RoleCode.Unknown || IsGone(RoleCode.Seer) ? 0
        : (proven.Contains(speaker) ? 1
            : Rivals(speaker, RoleCode.Seer).Length > 0 ? 0.05
            : believed.Contains(speaker) ? 0.8
            : 0.05)
        * Math.Clamp((100 - suspicion[speaker]) / 50, 0, 1);

    public RoleCode Known(int seat) => known[seat];

    /// <summary>Whether somebody has said that he is more than a simple villager, or has seen something, and hasn't taken it back.</summary>
    public bool HasTold(int seat) => (claims.TryGetValue(seat, out var card) && card != RoleCode.Villager) || reports.Any(report => report.Speaker == seat);

    /// <summary>The lie about this player by which he has found somebody out; null for none.</summary>
    public Occasion? CaughtLying(int seat) => liars.TryGetValue(seat, out var lie) ? lie : null;

    /// <summary>Whether somebody has only called himself a killer: if he takes that back, nothing is left against him.</summary>
    public bool HasOnlyConfessed(int seat) => confessed.Contains(seat);

    public bool IsCompanion(int seat) => companion[seat];

    /// <summary>Those who win with this player: never suspected, never attacked.</summary>
    public void Befriend(int seat, bool friend = true) => companion[seat] = friend && seat != self;

    /// <summary>Somebody has come with this player, to be on his side.</summary>
    public void ComeWith(int seat)
    {
        Befriend(seat);
        party.Add(seat);
    }

    /// <summary>Whether somebody has come with this player and plays for the village with him. He tells him no lies.</summary>
    public bool IsAlly(int seat) =>
        companion[seat] && party.Contains(seat) && known[self] != RoleCode.Unknown && RoleRule.Of(known[self]).Gang == GangCode.Villager;

    /// <summary>A role that the player has seen with his own eyes, or that everybody was shown.</summary>
    public void Learn(int seat, RoleCode role)
    {
        if (known[seat] == role || role == RoleCode.Unknown)
            return;
        known[seat] = role;
        if (claims.TryGetValue(seat, out var claimed))
            suspicion[seat] = claimed == role ? Math.Min(8, suspicion[seat]) : Math.Max(90, suspicion[seat]);

        // others who claim this card, of which there is only one, have lied
        foreach (var rival in claims.Where(claim => claim.Key != seat && claim.Value == role && IsSingle(role)))
            suspicion[rival.Key] = 95;
        foreach (var (speaker, one, two, same) in comparisons.Where(look =>
            (look.One == seat && known[look.Two] == RoleCode.Unknown) || (look.Two == seat && known[look.One] == RoleCode.Unknown)))
            Conclude(one, two, same, WeightOf(speaker));
    }

    public void Suspect(int seat, double by) => suspicion[seat] = Math.Clamp(suspicion[seat] + by, 1, 99);

    public void Set(int seat, double value) => suspicion[seat] = value;

    /// <summary>Takes in what another player says.</summary>
    public void Hear(int speaker, Remark remark, IReadOnlyList<int> neighbours)
    {
        words[speaker]++;
        heardToday.Add(speaker);
        var seat = remark.Seat;
        if (remark.IsRescue && WasQuiet)
            HearRescue(speaker, seat);
        if (remark.IsRescue && seat >= 0 && Alive[seat])
            guardians.Add(speaker);
        switch (remark.Topic)
        {
            case Topic.Claims:
                HearClaim(speaker, remark.Role);
                break;
            case Topic.Recants:
                if (unclaimed.Remove(speaker, out var before))
                    suspicion[speaker] = before + (reports.Any(report => report.Speaker == speaker && report.Killer) ? Admission : Retraction);
                if (HasCalledMeKiller(speaker))
                    accused.Add((speaker, self));

                // if this player wanted him gone only because of that claim, he thinks anew
                if (Hunch == speaker
                    && (confessed.Contains(speaker)
                        || reasons.Values.Any(reason =>
                            reason.Seat == speaker
                            && reason.Why is Occasion.ReasonRoleGone or Occasion.ReasonBelated or Occasion.ReasonNotDealt)))
                    Hunch = -1;
                confessed.Remove(speaker);
                claims.Remove(speaker);
                believed.Remove(speaker);
                reports.RemoveAll(report => report.Speaker == speaker);
                Forget(reason =>
                    reason.Why is Occasion.ReasonContested or Occasion.ReasonRival or Occasion.ReasonChanged
                        or Occasion.ReasonRoleGone or Occasion.ReasonBelated or Occasion.ReasonNotDealt
                    && (reason.Seat == speaker || reason.Other == speaker));
                break;
            case Topic.Slips:
                Suspect(speaker, Unseen(RoleCode.Fool) <= 0 ? 6 : slipped.Add(speaker) ? FirstSlip : -3);
                break;
            case Topic.Found when seat >= 0 && remark.Role != RoleCode.Unknown:
                HearClaim(speaker, RoleCode.Seer);

                // the last word about somebody holds
                reports.RemoveAll(report => report.Speaker == speaker && report.Seat == seat);
                reports.Add((speaker, seat, RoleRule.Kills(RoleRule.Of(remark.Role).Gang), remark.Role));

                // this player knows whether he is a killer: who says the opposite of him lies
                if (seat == self
                    && known[self] != RoleCode.Unknown
                    && RoleRule.Kills(RoleRule.Of(remark.Role).Gang) != RoleRule.Kills(RoleRule.Of(known[self]).Gang))
                {
                    suspicion[speaker] = Math.Max(95, suspicion[speaker]);
                    if (RoleRule.Kills(RoleRule.Of(remark.Role).Gang))
                        liars.TryAdd(speaker, Occasion.KnewSlander);
                }

                break;
            case Topic.SameSide or Topic.OtherSides when seat >= 0 && remark.Other >= 0:
                HearClaim(speaker, RoleCode.Detective);
                Compare(seat, remark.Other, remark.Topic == Topic.SameSide, speaker);
                break;
            case Topic.Suspects or Topic.CallsForVote when seat >= 0:
                if (Rebut(speaker, remark) is { } invention)
                {
                    Note(invention);
                    break;
                }

                if (remark.Topic == Topic.CallsForVote || remark.Why is null || IsWeighty(remark.Why))
                    Consider(speaker, seat);

                // computer players only call for a vote without a reason when they are certain
                if (remark.Why is null && (remark.ByPerson || remark.Topic == Topic.CallsForVote))
                    charges[speaker] = seat;

                // "one of the two is lying" accuses neither of them
                if (remark.Why != Occasion.ReasonContested)
                    accused.Add((speaker, seat));
                defended.Remove((speaker, seat));

                // a known villager is believed about graves that he alone can read
                if (remark.Why == Occasion.ReasonRoleGone && IsVillager(speaker) && claims.GetValueOrDefault(seat) == remark.Role)
                    Note(Reason(Occasion.ReasonRoleGone, seat, role: remark.Role));
                break;
            case Topic.Trusts when seat >= 0:
                Suspect(seat, -2);
                defended.Add((speaker, seat));
                accused.Remove((speaker, seat));
                if (charges.GetValueOrDefault(speaker, -1) == seat)
                    charges.Remove(speaker);
                break;
            case Topic.Doubts when seat >= 0:
                Suspect(seat, -0.5);
                break;
            case Topic.SmellsPack or Topic.SmellsNothing:
                HearClaim(speaker, RoleCode.BeastTamer);
                foreach (var neighbour in neighbours)
                    Suspect(neighbour, remark.Topic == Topic.SmellsPack ? 12 : -12);
                break;
        }

        Count(speaker, remark);
    }

    /// <summary>
    /// What a first slip of the tongue counts while a Fool is about. Where there is only one killer, it sounds like him; where
    /// there are many, and many who listen, somebody thinks of the Fool at once. Who slips again can only be him.
    /// </summary>
    private double FirstSlip => Deck.Count(card => RoleRule.Kills(RoleRule.Of(card).Gang)) switch
    {
        <= 1 => 4.5,
        2 => 1.3,
        _ => -0.5,
    };

    /// <summary>A claim costs nothing, so at first it counts for little. It gains when its true owner had a night to contradict and didn't.</summary>
    private void HearClaim(int speaker, RoleCode role)
    {
        if (claims.GetValueOrDefault(speaker) == role)
            return;
        unclaimed.TryAdd(speaker, suspicion[speaker]);
        thanked.UnionWith(rescues
            .Where(rescue => rescue.Seat == self && CreditOfGuard(rescue.Saviour) > 0)
            .Select(static rescue => rescue.Saviour));
        if (role == known[self] && role != RoleCode.Villager && RoleRule.Of(role).Gang == GangCode.Villager && IsSingle(role))
            liars[speaker] = Occasion.KnewRival;
        var isNew = claims.TryGetValue(speaker, out var earlier)
            && earlier != RoleCode.Villager
            && Deck.Contains(earlier)
            && known[speaker] != role;

        // He has claimed a card that was dealt before. If he names one now that wasn't, he only talks about it.
        if (!Deck.Contains(role) && claims.TryGetValue(speaker, out var dealt) && Deck.Contains(dealt))
            return;
        claims[speaker] = role;
        believed.Remove(speaker);
        if (isNew)
            Note(Reason(Occasion.ReasonChanged, speaker, role: role));
        if (known[speaker] == role)
            return;
        if (RoleRule.Kills(RoleRule.Of(role).Gang))
        {
            // only a killer or a Fool calls himself a killer
            if (Hunch != speaker && Votes[self] != speaker)
                confessed.Add(speaker);
            Suspect(speaker, Unseen(RoleCode.Fool) <= 0 ? 35 : chance.NextDouble() < 0.4 ? 20 : -30);
        }
        else if (IsGone(role))
        {
            Note(Reason(Occasion.ReasonRoleGone, speaker, role: role));
        }
        else if (Forerunner(speaker, role) is >= 0 and var forerunner)
        {
            Note(Reason(Occasion.ReasonBelated, speaker, forerunner, role));
        }
        else if (!Deck.Contains(role))
        {
            // all can read the deck, so it is rather a mistake than a lie
            Note(Reason(Occasion.ReasonNotDealt, speaker, role: role));
        }
        else if (known[speaker] != RoleCode.Unknown || Unseen(role) <= 0)
        {
            suspicion[speaker] = Math.Max(90, suspicion[speaker]);
        }
        else if (Rivals(speaker, role) is { Length: > 0 } rivals)
        {
            // "both of them claim it" is said only of a single card
            foreach (var rival in rivals)
            {
                if (Deck.Count(card => card == role) > 1)
                {
                    Suspect(rival, 4);
                    Suspect(speaker, 4.0 / rivals.Length);
                    continue;
                }

                Note(Reason(Occasion.ReasonContested, speaker, rival, role));
                Note(Reason(Occasion.ReasonContested, rival, speaker, role));
            }
        }
        else if (role != RoleCode.Villager)
        {
            Suspect(speaker, role == RoleCode.Seer ? -4 : -12 * Room(speaker));
            if (Hunch == speaker && known[self] != RoleCode.Unknown && RoleRule.Of(known[self]).Gang == GangCode.Villager && chance.NextDouble() < 0.5)
                Hunch = -1;
        }
    }

    /// <summary>
    /// How likely it is that somebody who claims a guard's card can have it. Others may hold it: those who have said whom they
    /// keep alive by night, but not yet what they are.
    /// </summary>
    public double Room(int seat) =>
        believed.Contains(seat) || !claims.TryGetValue(seat, out var role) || !Guards.Contains(role) ? 1
        : Math.Max(0, 1 - (
            guardians.Count(other =>
                other != seat && Alive[other] && known[other] == RoleCode.Unknown && !claims.ContainsKey(other))
            / (1.0 + Guards.Sum(guard => Math.Max(0, Unclaimed(guard))))));

    /// <summary>Living players who claim the same card, when more claim it than there are cards left.</summary>
    private int[] Rivals(int speaker, RoleCode role) =>
        Deck.Count(card => card == role) > 1 && Unclaimed(role) >= 0 ? []
        :
        [
            .. claims
                .Where(claim => claim.Key != speaker && claim.Value == role && Alive[claim.Key] && !IsLiar(claim.Key))
                .Select(claim => claim.Key),
        ];

    /// <summary>Cards of a role that neither lie in the graveyard nor have been seen in somebody's hand.</summary>
    public int Unseen(RoleCode role) =>
        Deck.Count(card => card == role)
        - graves.Values.Count(grave => grave == role)
        - Enumerable.Range(0, seats).Count(seat => Alive[seat] && known[seat] == role);

    /// <summary>Cards of a role that somebody could still claim without being contradicted; less than none when too many do already.</summary>
    public int Unclaimed(RoleCode role) =>
        Unseen(role)
        - claims.Count(claim => claim.Value == role && (Alive[claim.Key] || IsLost(claim.Key)) && known[claim.Key] != role);

    /// <summary>Who else claims a card that there is only once; -1 for nobody.</summary>
    public int OtherClaimant(RoleCode role) => Deck.Count(card => card == role) > 1 ? -1
        : claims.Where(claim => claim.Value == role && Alive[claim.Key]).Select(claim => claim.Key).FirstOrDefault(-1);

    /// <summary>Whether a claim holds so far: nobody contests it, its owner has told no other story, and nothing is known to the contrary.</summary>
    public bool IsCredible(int seat) =>
        known[seat] == RoleCode.Unknown
        && claims.TryGetValue(seat, out var role)
        && role is not (RoleCode.Villager or RoleCode.Fool)
        && !RoleRule.Kills(RoleRule.Of(role).Gang)
        && Deck.Contains(role)
        && !IsGone(role)
        && Forerunner(seat, role) < 0
        && !reasons.ContainsKey((Occasion.ReasonChanged, seat, -1))
        && Rivals(seat, role).Length == 0
        && suspicion[seat] < Proof;

    /// <summary>Whether a seer whom nobody contests has cleared somebody, is that himself, or has found another one who is still there.</summary>
    public bool IsOverruled(int seat) => reports.Any(report =>
        Alive[report.Speaker]
        && IsCredible(report.Speaker)
        && report.Killer == (report.Seat != seat)
        && report.Seat != self
        && Alive[report.Seat]);

    /// <summary>Which seer whom nobody contests has found a killer in somebody; -1 for none. That weighs more than what the accused says himself.</summary>
    public int AccuserOf(int seat) => reports
        .Where(report => report.Seat == seat && report.Killer && Alive[report.Speaker] && IsCredible(report.Speaker) && !IsInnocent(seat))
        .Select(static report => report.Speaker)
        .FirstOrDefault(-1);

    /// <summary>In whom such a seer has found a killer; -1 for nobody.</summary>
    public int Found => reports
        .Where(report =>
            report.Killer
            && report.Seat != self
            && Alive[report.Seat]
            && Alive[report.Speaker]
            && IsCredible(report.Speaker)
            && !IsInnocent(report.Seat))
        .Select(report => report.Seat)
        .LastOrDefault(-1);

    /// <summary>Takes somebody's claim for true, until somebody else contests it.</summary>
    public void Believe(int seat)
    {
        believed.Add(seat);
        if (Hunch == seat)
            Hunch = -1;
    }

    /// <summary>Whether this player believes what somebody says he is.</summary>
    public bool IsBelieved(int seat) => believed.Contains(seat) && IsCredible(seat) && AccuserOf(seat) < 0;

    /// <summary>A new day: claims that nobody has contested overnight, and what was said with them, count for more.</summary>
    public void Wake()
    {
        day++;
        Hunch = -1;
        saidToday.Clear();
        heardToday.Clear();
        askedToday.Clear();
        foreach (var (speaker, _) in claims.Where(claim => Alive[claim.Key] && IsCredible(claim.Key) && Room(claim.Key) > 0))
            if (believed.Add(speaker))
                Suspect(speaker, -8);
    }

    /// <summary>Sets his mind on somebody by a feeling, but on nobody for whom he has spoken up. What speaks against somebody draws the eye.</summary>
    public void FeelOut() => Hunch = Others
        .Where(seat => Suspicion(seat) is > Cleared and < Proof && !IsBelieved(seat) && !IsKindred(seat) && !friends.Contains(seat))
        .OrderBy(seat => chance.NextDouble() * (Against(seat) is null ? 1 : 0.7))
        .FirstOrDefault(-1);

    /// <summary>Whether a detective who is believed has said that somebody plays on the side of this player, or of a known villager.</summary>
    private bool IsKindred(int seat) => comparisons.Any(look =>
        look.Same
        && (look.One == seat || look.Two == seat)
        && IsBelieved(look.Speaker)
        && (look.One == seat ? look.Two : look.One) is var other
        && (other == self || IsVillager(other)));

    /// <summary>Sets his mind on whom he suspects least, for all to wonder at.</summary>
    public void FeelOddly() => Hunch = ByDoubt().LastOrDefault(seat => Suspicion(seat) > Cleared, -1);

    /// <summary>Two players belong to the same side, or they don't. Who knows one of them then knows more about the other.</summary>
    public void Compare(int one, int two, bool same, int speaker = -1)
    {
        comparisons.Add((speaker, one, two, same));
        Weigh(one, two, same, WeightOf(speaker));

        // whom somebody has just called his like, this player doesn't accuse in the same breath
        if (same
            && (one == self || two == self)
            && known[self] != RoleCode.Unknown
            && RoleRule.Of(known[self]).Gang == GangCode.Villager
            && Hunch == (one == self ? two : one))
            Hunch = -1;
        else if (Hunch >= 0 && IsKindred(Hunch))
            Hunch = -1;
    }

    private void Weigh(int one, int two, bool same, double weight)
    {
        if (known[one] != RoleCode.Unknown || known[two] != RoleCode.Unknown)
        {
            Conclude(one, two, same, weight);
            return;
        }

        Suspect(one, (same ? -12 : 15) * weight);
        Suspect(two, (same ? -12 : 15) * weight);
    }

    /// <summary>How much somebody's comparison counts; -1 is the own one.</summary>
    private double WeightOf(int speaker) => speaker < 0 ? 1 : Trust(speaker) * (IsBelieved(speaker) ? 0.3 : 0.1);

    private void Conclude(int one, int two, bool same, double weight)
    {
        var (seen, other) = known[one] != RoleCode.Unknown ? (one, two) : (two, one);
        Suspect(other, weight * (RoleRule.Of(known[seen]).Gang, same) switch
        {
            (GangCode.Villager, true) => -40,

            // it may be the Fool
            (GangCode.Villager, false) => Unseen(RoleCode.Fool) > 0 ? 18 : 38,
            (GangCode.Zazovuda, true) => 45,
            (GangCode.Zazovuda, false) => -35,
            _ => 0,
        });
    }

    /// <summary>How much another player's word counts: fully when he has been proven right, less the more he is suspected.</summary>
    public double Trust(int speaker) => known[speaker] is not RoleCode.Unknown && Suspicion(speaker) == 0 ? 1 : (100 - Suspicion(speaker)) / 100;

    /// <summary>The votes of a day are over; they count once it is known what the victim was.</summary>
    public void Remember() => ballots.Add(Enumerable.Range(0, seats).Where(seat => Votes[seat] >= 0).ToDictionary(seat => seat, seat => Votes[seat]));

    /// <summary>Who votes for somebody, or has done so when all voted last; for the dead, on their last day with votes.</summary>
    public IEnumerable<int> VotersOf(int seat) =>
        !Alive[seat] && ballots.FindLast(ballot => ballot.ContainsValue(seat)) is { } last
            ? last.Where(vote => vote.Value == seat).Select(static vote => vote.Key)
            : Enumerable.Range(0, seats).Where(voter => BallotOf(voter) == seat);

    /// <summary>For whom somebody votes, or has voted last or on <paramref name="day"/>; -1 for nobody.</summary>
    public int BallotOf(int voter, int day = 0) =>
        day > 0 && day <= ballots.Count ? ballots[day - 1].GetValueOrDefault(voter, -1)
        : !Alive[voter] ? ballots.FindLast(ballot => ballot.ContainsKey(voter))?[voter] ?? -1
        : Votes.Any(static vote => vote >= 0) ? Votes[voter]
        : ballots.LastOrDefault()?.GetValueOrDefault(voter, -1) ?? -1;

    /// <summary>The living others, the most suspected first.</summary>
    public IReadOnlyList<int> ByDoubt() => [.. Others.OrderByDescending(Doubt)];

    /// <summary>Players shown to be the seer, or who claim it without anybody knowing better.</summary>
    public IReadOnlyList<int> Seers() =>
        [.. Others.Where(seat => known[seat] == RoleCode.Seer || (known[seat] == RoleCode.Unknown && claims.GetValueOrDefault(seat) == RoleCode.Seer))];

    /// <summary>Whom to protect: the proven, then a believed seer, then the least suspicious.</summary>
    public IReadOnlyList<int> ByWorth() =>
    [
        .. Others
            .Where(seat => !companion[seat] || known[seat] == RoleCode.Unknown)
            .OrderBy(seat =>
                known[seat] != RoleCode.Unknown && Suspicion(seat) == 0 ? 0
                : Seers().Contains(seat) && Suspicion(seat) < 60 ? 1
                : 2)
            .ThenBy(Suspicion),
    ];
}
