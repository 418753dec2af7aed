namespace Duskhollow.LocalService;

/// <summary>Whom a computer player wants gone, and how he votes in the village.</summary>
internal sealed class Voter(Situation my)
{
    /// <summary>How often the others of a pack give up a fellow who can't be saved.</summary>
    public const double Sacrifice = 0.3;

    /// <summary>How often a day begins with a feeling about somebody.</summary>
    private const double Feeling = 0.35;

    /// <summary>How many of those who hear a convincing claim believe it.</summary>
    private const double Belief = 0.95;

    /// <summary>How many of those who have changed their vote already do it once more for such a claim.</summary>
    private const double Patience = 0.4;

    /// <summary>How many of a village take a person's word for it when he has cleared somebody.</summary>
    private const double Courtesy = 0.85;

    /// <summary>Fellows whom this player has thought of giving up today, each once by day and once in the vote.</summary>
    private readonly HashSet<(int Fellow, Stage When)> weighed = [];

    /// <summary>Without a real suspicion this player waits for others today.</summary>
    private bool hesitates;

    /// <summary>Whether this player has changed his vote today. From then on only proof moves him.</summary>
    private bool hasTurned;

    /// <summary>One of the own pack whom this player gives up, to be trusted for it; -1 for none.</summary>
    public int Sacrificed { get; private set; } = -1;

    /// <summary>For whose end this player has called while the village votes; -1 for nobody. He stands by it.</summary>
    public int Called { get; private set; } = -1;

    /// <summary>Against whom this player has promised a person his vote today; -1 for nobody.</summary>
    private int promised = -1;

    /// <summary>In whom this player says he has seen a killer, though he can't have looked; -1 for nobody.</summary>
    private int sworn = -1;

    /// <summary>Who has just said who he is to save himself, while this player still thinks about it; else -1.</summary>
    public int Weighs { get; private set; } = -1;

    /// <summary>For whom this player has spoken up today. He doesn't vote against them.</summary>
    public HashSet<int> Spared { get; } = [];

    /// <summary>Who has looked at this player by night and found him harmless. He told the truth, so this player never forgets it.</summary>
    public HashSet<int> Witnesses { get; } = [];

    /// <summary>Whom people have cleared by a look, and who has done it.</summary>
    private readonly Dictionary<int, int> cleared = [];

    /// <summary>In whom a person says he has found a killer, and who says so, as far as this player takes his word for it.</summary>
    private readonly Dictionary<int, int> found = [];

    /// <summary>Who has spoken up for this player today. Until the vote, he names somebody else.</summary>
    public HashSet<int> Friends { get; } = [];

    /// <summary>On whom this player will use his own power: a vote against them would be wasted.</summary>
    private readonly HashSet<int> doomed = [];

    /// <summary>Whose death this augur has foretold, and would like to see; else -1.</summary>
    public int Foretold { get; set; } = -1;

    /// <summary>Each day begins with a feeling, or without one. Errors are made here, and then spoken of and voted by.</summary>
    public void FeelOut()
    {
        Sacrificed = Called = Weighs = promised = sworn = -1;
        hasTurned = false;
        weighed.Clear();
        doomed.Clear();
        Spared.Clear();
        Spared.UnionWith(Witnesses);

        // a word that nobody has contested overnight holds
        foreach (var (seat, seer) in cleared.Where(word => my.IsVillage && IsTrue(word.Value)))
            Spare(seat, seer);
        Friends.Clear();
        hesitates = my.Happens(0.5 + (0.5 * my.Match.Whim));
        if (my.IsFool && my.Happens(0.3))
            my.Mind.FeelOddly();
        else if (my.Happens(Math.Max(my.Carelessness, Feeling)))
            my.Mind.FeelOut();
    }

    /// <summary>Whom this player may want gone, the most doubted first. Proof counts also against those whom he spares.</summary>
    public IEnumerable<int> Suspects() => my.Mind.ByDoubt().Where(other =>
        !my.Mind.IsCompanion(other)
        && !doomed.Contains(other)
        && (!(Spared.Contains(other) || (my.Stage == Stage.Day && Friends.Contains(other))) || my.Mind.Suspicion(other) >= Mind.Proof));

    /// <summary>Whom this player would like to see go, by what he knows, has said and feels. He names him, answers with him and votes for him.</summary>
    public int Favourite() =>
        Sacrificed >= 0 && my.Mind.Alive[Sacrificed] ? Sacrificed
        : Denounced >= 0 ? Denounced
        : my.Gang == GangCode.HeadHunter && !IsPatient && my.Contract >= 0 && my.Mind.Alive[my.Contract] ? my.Contract
        : Foretold >= 0 && my.Mind.Alive[Foretold] && !hesitates ? Foretold

        // the first of the suspects; while nothing is proven against that one, rather somebody whom a look has found out
        : Suspects().OrderByDescending(other => my.IsVillage && my.Mind.HasSeenThrough(other)).ToArray() is var suspects
            && suspects is [var first, ..]
            && !IsKnown(first) ? suspects.FirstOrDefault(IsDenounced, first)
        : suspects.FirstOrDefault(-1);

    /// <summary>Whether somebody has been found out by a look that nobody contests.</summary>
    private bool IsDenounced(int other) => found.TryGetValue(other, out var seer) && my.Mind.Alive[seer] && IsTrue(seer);

    /// <summary>Whom this player names when somebody asks; -1 for nobody.</summary>
    public int Suspect() =>
        Favourite() is var first && MayAccuse(first) ? first
        : Suspects().FirstOrDefault(other => MayAccuse(other) && IsOpen(other), -1);

    /// <summary>A head hunter lets the first day pass. In the smallest villages, where everybody sees who pushes, he often waits longer.</summary>
    private bool IsPatient => my.Night <= 1 || (my.Match.Seats.Count <= 8 && hesitates);

    /// <summary>In a large village a head hunter must be heard to get his way.</summary>
    public bool IsPushing => my.Gang == GangCode.HeadHunter && my.IsLargeVillage;

    /// <summary>Whether this player names somebody and votes for him without waiting for others. Of the last three, a villager can't wait.</summary>
    public bool IsSure(int suspect) =>
        suspect == Sacrificed
        || suspect == Denounced
        || suspect == my.Contract
        || suspect == Foretold
        || IsDenounced(suspect)
        || my.Mind.Doubt(suspect) >= 50 + (15 * my.Match.Whim)
        || (my.IsVillage && my.Mind.Others.Count() <= 2);

    /// <summary>For whom this player votes by now; -1 for nobody.</summary>
    public int Ballot => my.Stage == Stage.Voting ? my.Mind.Votes[my.Seat.Index] : -1;

    /// <summary>For whom this player votes or means to, -1 for nobody yet.</summary>
    public int Choice() =>
        Ballot >= 0 ? Ballot
        : Suspect() is >= 0 and var first && (IsSure(first) || !hesitates) ? first
        : -1;

    /// <summary>Whom this player turns to when he lets somebody go: without proof rather one whom others want gone, too, than a new name.</summary>
    /// <param name="pardoned">To whom he doesn't turn in any case; -1 for nobody.</param>
    private int Next(int pardoned = -1) =>
        Suspect() is var first && first >= 0 && first != pardoned && IsKnown(first) ? first
        : Suspects()
            .Where(other => other != pardoned && VotesFor(other) > 0 && MayAccuse(other) && (my.IsKiller || IsOpen(other)))
            .OrderByDescending(VotesFor)
            .FirstOrDefault(first != pardoned ? first : Suspects().FirstOrDefault(other => other != pardoned && MayAccuse(other), -1));

    /// <summary>
    /// Whether this player doesn't vote for a fellow of his pack. Where a person plays in it, its members stand by each
    /// other until most of the others vote for the fellow, or his card is known.
    /// </summary>
    private bool StandsBy(int fellow) =>
        my.Gang == GangCode.Zazovuda
        && my.Pack.Contains(fellow)
        && my.Pack.Any(member => !my.Match.Players[member].IsComputer)
        && VotesFor(fellow) * 2 <= my.Mind.Others.Count() + 1
        && !my.Mind.IsKnownToAll(fellow);

    /// <summary>Whether somebody has votes enough to be voted out.</summary>
    private bool IsDecided =>
        my.Mind.Votes.Where(static vote => vote >= 0).GroupBy(static vote => vote).Any(votes => votes.Count() * 2 > my.Mind.Others.Count());

    /// <summary>How many others vote for somebody.</summary>
    private int VotesFor(int target) => my.Mind.Votes.Where((vote, seat) => vote == target && seat != my.Seat.Index).Count();

    public void BeginVoting()
    {
        // a head hunter who wants others to follow votes before them
        my.After(IsPushing ? 1 : 3, IsPushing ? 4 : 12, () =>
        {
            if (!CanVote)
                return;
            if (IsBound)
                Call(promised);
            else if (Denounced >= 0 && Sacrificed < 0)
                Call(Denounced);
            else
                Vote(Choice());
        });
        my.Match.Agenda.In(my.StageSeconds * (0.45 + (0.1 * my.Chance.NextDouble())), VoteAgain);
        my.Match.Agenda.In(my.StageSeconds * (0.7 + (0.1 * my.Chance.NextDouble())), () =>
        {
            VoteAgain();
            if (!my.IsGone && my.Stage == Stage.Voting)
                my.Match.Pass(my.Seat);
        });
    }

    /// <summary>Somebody tells a person by day for whom he will vote.</summary>
    public void Promise(int suspect) => promised = suspect;

    /// <summary>A false Seer names a killer.</summary>
    public void Swear(int suspect) => sworn = suspect;

    /// <summary>Whom the false Seer has to want gone after that: another one who claims the card, or else the killer he has named; -1 for nobody.</summary>
    private int Denounced =>
        sworn < 0 || !my.Mind.Alive[sworn] || my.Mind.IsGone(RoleCode.Seer) ? -1
        : my.Mind.OtherClaimant(RoleCode.Seer) is >= 0 and var rival && !my.Mind.IsCompanion(rival) ? rival
        : sworn;

    /// <summary>
    /// Whether he keeps his promise to vote for somebody. He is released when he believes or spares that one or will kill him
    /// himself, or when there is proof against another one.
    /// </summary>
    private bool IsBound =>
        promised >= 0
        && my.Mind.Alive[promised]
        && !my.Mind.IsBelieved(promised)
        && !Spared.Contains(promised)
        && !doomed.Contains(promised)
        && !my.Mind.Others.Any(other => other != promised && IsKnown(other) && !my.Mind.IsCompanion(other));

    /// <summary>Somebody says aloud for whom he votes, and does.</summary>
    public void Call(int suspect)
    {
        Called = suspect;
        if (CanVote)
            Vote(suspect);
    }

    /// <summary>Somebody has taken this player's card for his own. Who tells the village so while it votes can't go on voting for another one.</summary>
    public void TurnOn(int liar) => my.After(1, 3, () =>
    {
        if (!CanVote || Distracts(liar) || my.Absolves(liar))
            return;
        Called = liar;
        Vote(liar);
    });

    public bool CanVote => !my.IsGone && my.IsAlive && my.Stage == Stage.Voting && !my.Muted.Contains(my.Seat.Index);

    /// <summary>
    /// A player whose vote has no chance looks at the two who have most votes, and joins the crowd against the more suspicious
    /// one. Of the last three, a villager stands by his word.
    /// </summary>
    private void VoteAgain()
    {
        if (!CanVote || SaveHimself())
            return;
        var mine = my.Mind.Votes[my.Seat.Index];
        if (mine >= 0 && my.IsVillage && IsKnown(mine) && !my.Mind.IsCompanion(mine))
        {
            Vote(MostWanted());
            return;
        }

        if (mine >= 0 && my.IsVillage && my.Mind.Others.Count() <= 2 && my.Mind.HasAccused(mine))
            return;
        int[] leaders =
        [
            .. my.Mind.Votes.Where(vote => vote >= 0).GroupBy(vote => vote)
                .OrderByDescending(votes => votes.Count()).Take(2).Select(votes => votes.Key),
        ];
        if (my.Gang == GangCode.HeadHunter && leaders.Contains(my.Contract))
        {
            // where others vote for his target, his own vote gives nothing away, not even on the first day
            Vote(my.Contract);
            return;
        }

        // there is nobody to join, it would change nothing, or he has reasons of his own to stay
        if (leaders.Length == 0
            || (mine >= 0 && (hasTurned || IsDecided))
            || leaders.Contains(mine)
            || (mine >= 0 && (mine == Called || IsKnown(mine)))
            || (my.Gang == GangCode.HeadHunter && mine == my.Contract && mine >= 0))
            return;
        int[] open =
        [
            .. leaders.Where(leader =>
                leader != my.Seat.Index
                && (mine < 0 || VotesFor(leader) > VotesFor(mine) + 1)
                && !my.Mind.IsCompanion(leader)
                && !Spared.Contains(leader)
                && !doomed.Contains(leader)
                && (my.IsKiller || IsOpen(leader))),
        ];
        if (open.Length == 0)
            return;
        if (my.Pack.Contains(my.Seat.Index) && my.Happens((0.6 + (0.4 * my.Match.Whim)) * (1 - my.Carelessness)))
        {
            Vote(open[0]);
            return;
        }

        // Without a feeling against one of them, some just join the larger crowd. While a Fool is about, most want a reason first.
        var worst = my.Happens(my.Match.Whim) && !open.Contains(my.Mind.Hunch) ? open[0] : open.MaxBy(my.Mind.Doubt);
        var isWary = my.Mind.Unseen(RoleCode.Fool) > 0 && my.Mind.Against(worst, isNew: true) is null;
        if (my.Happens(isWary ? 0.1 : 0.6))
            Vote(worst);
    }

    /// <summary>A tie saves everybody. When one more vote for somebody else makes one, this player casts it; returns whether he did.</summary>
    private bool SaveHimself()
    {
        var against = VotesFor(my.Seat.Index);
        var rival = my.Mind.Others.FirstOrDefault(
            other => against * 2 > my.Mind.Others.Count() && VotesFor(other) == against - 1 && !my.Mind.IsCompanion(other), -1);
        if (rival < 0 || my.IsFool)
            return false;
        Vote(rival);
        return Ballot == rival;
    }

    private bool IsKnown(int other) => my.Mind.Suspicion(other) >= Mind.Proof;

    /// <summary>
    /// Whether a vote for <paramref name="target"/> would lead this villager away from another one, whom he knows for a killer
    /// at first hand. Neither a confession nor the others make him do that.
    /// </summary>
    private bool Distracts(int target) =>
        my.IsVillage
        && target != Foretold
        && !my.Mind.IsProven(target)
        && my.Mind.Others.Any(other => other != target && !doomed.Contains(other) && my.Mind.HasSeenThrough(other));

    /// <summary>Of several whom the village knows for killers, it has to agree on one: the one who has most votes already.</summary>
    private int MostWanted() => my.Mind.Others
        .Where(other => IsKnown(other) && !my.Mind.IsCompanion(other) && !doomed.Contains(other) && !Distracts(other))
        .DefaultIfEmpty(Ballot)
        .MaxBy(VotesFor);

    /// <summary>Somebody who may be voted out says who he is.</summary>
    public void HearClaim(int claimant)
    {
        Weighs = claimant;
        my.After(0.8, 2.5, () => Reconsider(claimant));
    }

    /// <summary>A person says that a look has shown somebody harmless. While nobody contests it, most of the village look elsewhere.</summary>
    public void HearCleared(int seer, int seat)
    {
        cleared[seat] = seer;
        if (my.IsVillage && my.Happens(Courtesy))
            Spare(seat, seer);
    }

    /// <summary>
    /// A person or an ally says that a look has shown a killer. While nobody contests it, most of a village who have nothing
    /// better vote with him; allies always do.
    /// </summary>
    public void HearFound(int seer, int seat)
    {
        if (!my.IsVillage || seat == my.Seat.Index || !(my.Mind.IsAlly(seer) || my.Happens(Courtesy)))
            return;
        found[seat] = seer;
        my.After(1, 3, () =>
        {
            if (CanVote && Ballot >= 0 && !IsKnown(Ballot) && IsDenounced(seat))
                Vote(Favourite());
        });
    }

    /// <summary>Takes back his vote against somebody whom his own power will kill: it would be wasted.</summary>
    public void Doom(int seat)
    {
        doomed.Add(seat);
        my.After(1, 3, () =>
        {
            if (CanVote && Ballot == seat)
                Vote(Next());
        });
    }

    /// <summary>This player has said that he believes somebody. So he also believes him about those whom that one has cleared.</summary>
    public void Trust(int other)
    {
        Spared.Add(other);
        foreach (var (seat, seer) in cleared.Where(word => my.IsVillage && word.Value == other))
            Spare(seat, seer);
    }

    private void Spare(int seat, int seer)
    {
        if (seat == my.Seat.Index || !IsTrue(seer) || my.Mind.Suspicion(seat) >= Mind.Proof)
            return;
        Spared.Add(seat);
        my.After(1, 3, () =>
        {
            if (CanVote && my.Mind.Votes[my.Seat.Index] == seat && IsTrue(seer))
                Vote(Next());
        });
    }

    /// <summary>Somebody was accused of words that he has never said. If this player votes for him, he looks for another one.</summary>
    public void Pardon(int accused)
    {
        Called = Called == accused ? -1 : Called;
        my.After(1, 3, () =>
        {
            if (CanVote && my.Mind.Votes[my.Seat.Index] == accused)
                Vote(Next(accused));
        });
    }

    /// <summary>Whether somebody's looks can be believed: nobody contests his claim, or his card has shown it.</summary>
    private bool IsTrue(int seer) => my.Mind.IsCredible(seer) || my.Mind.IsKnownSeer(seer) || my.Mind.Known(seer) == RoleCode.AuraSeer;

    /// <summary>
    /// Thinks again about somebody who has said who he is. If it sounds true and nothing proves the contrary, this player mostly
    /// believes him, and looks for another one to vote for.
    /// </summary>
    private void Reconsider(int claimant)
    {
        Weighs = -1;

        // the claim may have cleared the player for whom he votes
        if (CanVote && Ballot >= 0 && my.Absolves(Ballot))
        {
            Vote(Next(Ballot));
            return;
        }

        // he had let somebody go because of a claim; now others contest it, so he votes for him again
        if (CanVote && Called >= 0 && my.Mind.Votes[my.Seat.Index] != Called && my.Mind.Claims.ContainsKey(Called) && !my.Mind.IsCredible(Called))
        {
            Vote(Called);
            return;
        }

        // A claim rarely changes his vote a second time, and never does it for a player who has spoken against him. Some of these
        // conditions draw lots, so their order matters.
        if (!(CanVote || my is { IsAlive: true, Stage: Stage.Day })
            || my.IsKiller
            || my.Mind.IsAccusedBy(claimant)
            || (hasTurned && Ballot == claimant && !my.Happens(Patience))
            || claimant == my.Contract
            || !my.Mind.IsCredible(claimant)
            || my.Mind.AccuserOf(claimant) >= 0
            || my.Mind.Suspicion(claimant) >= Mind.Proof
            || !(my.Stage == Stage.Day || my.Match.Conversation.IsConvincing(claimant))
            || !my.Happens(Belief * my.Mind.Room(claimant)))
            return;
        my.Mind.Believe(claimant);
        if (Ballot == claimant)
            Vote(Next());
    }

    /// <summary>Whether the pack wins as soon as one more villager is gone: then it needs everybody.</summary>
    private bool IsPackClose => my.Pack.Count(member => my.Mind.Alive[member]) * 2 >= my.Mind.Alive.Count(static lives => lives) - 1;

    /// <summary>
    /// A fellow of the pack is lost. If this player votes against him now, the village trusts him tomorrow; but he doesn't do that
    /// to somebody who has spoken up for him.
    /// </summary>
    public void GiveUp(int fellow, double likelihood)
    {
        if (my.Gang != GangCode.Zazovuda
            || fellow == my.Seat.Index
            || !my.Pack.Contains(fellow)
            || Sacrificed >= 0
            || Called >= 0
            || Denounced >= 0
            || Spared.Contains(fellow)
            || Friends.Contains(fellow)
            || !my.IsAlive
            || IsPackClose
            || StandsBy(fellow)
            || (hasTurned && CanVote)

            // he thinks of it once, and then it is a matter of luck
            || !weighed.Add((fellow, my.Stage))
            || !my.Happens(likelihood))
            return;
        Sacrificed = fellow;
        if (CanVote)
            Vote(fellow);
    }

    /// <summary>Whether it could still be this one, by all that this player believes.</summary>
    private bool IsOpen(int other) => my.Mind.Doubt(other) > Mind.Believable;

    /// <summary>Whether there is something to say against a player. It is enough that nobody else is left to suspect.</summary>
    private bool HasReason(int target) =>
        target == my.Contract
        || !Suspects().Any(other => other != target && IsOpen(other))
        || my.Mind.Against(target, isNew: true) is not null
        || my.Mind.Suspicion(target) >= 70
        || my.Mind.Reports.Any(report => report.Seat == target && report.Killer);

    public bool MayAccuse(int target) => target >= 0 && (!my.Match.IsNewcomer(target) || HasReason(target));

    private void Vote(int target)
    {
        if (!MayAccuse(target)
            || StandsBy(target)
            || Distracts(target)
            || my.Absolves(target)
            || target == my.Seat.Index
            || !my.Mind.Alive[target]
            || my.Mind.Votes[my.Seat.Index] == target)
            return;
        my.Match.Explain?.Invoke($"Day {my.Night}: {my.Seat} votes for {my.Match.Seats[target]}: {WhyAgainst(target)}, doubt {my.Mind.Doubt(target):0}.");
        hasTurned |= my.Mind.Votes[my.Seat.Index] >= 0;
        my.Do(my.Match.Vote(my.Seat, target));
    }

    private string WhyAgainst(int target) =>
        target == Sacrificed ? "gives up a fellow to be trusted"
        : target == my.Contract ? "his contract"
        : target == Foretold ? "has foretold it"
        : my.Mind.Against(target) is { Why: { } reason } ? $"{reason}"
        : my.Mind.Votes.Contains(target) ? "with the others"
        : "by a feeling";
}
