namespace Duskhollow.LocalService;

/// <summary>What a computer player says when it's his turn: in his words, and only if it fits. It remembers what he has said.</summary>
internal sealed class Tongue(Situation my, Voter voter, Turns turns)
{
    /// <summary>How often somebody who names a name in the last moments of the day speaks of the late hour.</summary>
    private const double Haste = 0.3;

    /// <summary>What he has said of others, other than small talk.</summary>
    private readonly List<Remark> told = [];

    /// <summary>Whom he has spoken against today, the last one at the end. Whom he trusts, the voter knows.</summary>
    private readonly List<int> accused = [];

    /// <summary>Whether he has called for a vote today.</summary>
    public bool HasCalled { get; private set; }

    /// <summary>Who this player says he is.</summary>
    public RoleCode Claimed => my.Mind.OwnClaim;

    /// <summary>What this player has told last about a look at somebody.</summary>
    public Remark? News => told.FindLast(static word => word.Topic == Topic.Found);

    /// <summary>The last killer whom this player has found, or says so.</summary>
    public Remark? Found => told.FindLast(static word => word is { Topic: Topic.Found, IsAlarming: true });

    /// <summary>Whether the others have heard from this player that somebody is a killer, and may believe it: the Seer's card doesn't lie in a grave.</summary>
    public bool HasTold(int killer) => HasSeen(killer, isKiller: true);

    /// <summary>Whether they have heard from him that a look has shown somebody to be harmless.</summary>
    public bool HasCleared(int seat) => HasSeen(seat, isKiller: false);

    private bool HasSeen(int seat, bool isKiller) =>
        !my.Mind.IsGone(RoleCode.Seer)
        && told.Exists(word => word.Topic == Topic.Found && word.Seat == seat && word.IsAlarming == isKiller);

    /// <summary>What he has said last against somebody, other than that he has a feeling, as long as it still holds; null for nothing.</summary>
    public Remark? ChargeAgainst(int seat) =>
        told.FindLast(word => word.IsAccusation && word.Seat == seat && word.Why is not (null or Occasion.Guesses)) is { } charge
        && my.Mind.IsFair(charge)
            ? charge
            : null;

    /// <summary>Whether he has spoken against somebody today.</summary>
    public bool HasAccused(int seat) => accused.Contains(seat);

    /// <summary>Whom he has accused last today; -1 for nobody.</summary>
    public int JustAccused => accused.LastOrDefault(seat => my.Mind.Alive[seat], -1);

    /// <summary>
    /// Whether he has spoken up for somebody today (true), or is against him (false), as he is against whoever calls him a killer
    /// or claims his card; null for neither.
    /// </summary>
    public bool? StanceOn(int seat) => seat < 0 ? null
        : my.Absolves(seat) ? (voter.Spared.Contains(seat) ? true : null)
        : my.Mind.IsRival(seat) || accused.Contains(seat) || my.Mind.Votes[my.Seat.Index] == seat ? false
        : voter.Spared.Contains(seat) ? true
        : my.Mind.HasCalledMeKiller(seat) ? false : null;

    /// <summary>What somebody was accused of he has never said.</summary>
    public void Pardon(int seat) => accused.Remove(seat);

    public void BeginDay()
    {
        HasCalled = false;
        accused.Clear();
        if (my.Role != RoleCode.Seer)
            voter.Swear(told.FindLast(word => word is { Topic: Topic.Found, IsAlarming: true } && my.Mind.Alive[word.Seat])?.Seat ?? -1);
    }

    /// <summary>Says something now; false when it doesn't fit, or he has no words for it. What is <paramref name="named"/> says whom it is about.</summary>
    public bool Speak(Occasion occasion, Remark? meaning = null, bool named = false)
    {
        (occasion, var about) = Fit(occasion, meaning ?? new Remark(Topic.SmallTalk));
        if (!MaySay(about) || Words(occasion, about, named) is not { } line)
            return false;

        // who calls for a vote or turns to somebody else says why, unless all have heard it; a mere feeling turns nobody
        var turnsVote = occasion is Occasion.ChangesVote or Occasion.FollowsVote or Occasion.ReleasesClaimant;
        var explains = my.IsPublic && (turnsVote || about.Topic == Topic.CallsForVote) && !my.Mind.IsCharged(about.Seat);
        if (explains && ReasonAgainst(about.Seat) is { Why: { } why } reason && !(turnsVote && why == Occasion.Guesses) && Words(why, reason) is { } because)
            (line, about) = ($"{line} {because}", reason with { Topic = about.Topic });
        if (my.Match.Say(my.Seat, Address(line, about), about) is not null)
            return false;
        my.Mind.Say(about);
        StandBy(occasion, about, turnsVote);
        return true;
    }

    /// <summary>The same for a reason that speaks against somebody.</summary>
    public bool Speak(Remark reason) => Speak(reason.Why!.Value, reason);

    private string? Words(Occasion occasion, Remark about, bool named = false)
    {
        var talk = my.Match.Conversation;
        var told = about.Role == RoleCode.Unknown ? about with { Role = my.Role } : about;
        return talk.Find(
            occasion,
            my.Character,
            told,
            must: turns.Cue == Cue.Answer || about.Topic == Topic.Found,
            talk.SpokenBy(turns.Asker),
            named,
            turns.Asker);
    }

    /// <summary>
    /// After somebody else's words it has to be said who is meant by "you", and a person who waits for an answer would take any
    /// line for his.
    /// </summary>
    private string Address(string line, Remark about)
    {
        var talk = my.Match.Conversation;
        var isForAll = about.IsQuestion || about.Topic == Topic.Found || about is { Topic: Topic.Claims, Seat: < 0 };
        var hearer = isForAll ? -1 : turns.Speaker;
        var last = my is { IsAlive: true, Stage: Stage.Night } ? talk.LastWhisperer : talk.LastSpeaker(my.IsAlive);
        var isMeant = (turns.Asker >= 0 && turns.Cue == Cue.Answer) || talk.IsAwaited || talk.SaysYou(line);
        return hearer < 0 || hearer == last || !isMeant ? line : talk.Address(hearer, line, talk.SpokenBy(turns.Asker));
    }

    /// <summary>What fits the moment, and whoever is spoken to.</summary>
    public (Occasion Occasion, Remark About) Fit(Occasion occasion, Remark about)
    {
        // whoever wants somebody gone neither nods to him nor thanks him, and who is certain doesn't hesitate
        if (my.IsPublic && IsKind(occasion) && StanceOn(turns.Asker) == false)
            (occasion, about) = (Occasion.StaysFirm, new Remark(Topic.Suspects, turns.Asker));
        var isCertain = about.Seat >= 0 && (HasTold(about.Seat) || my.Mind.Suspicion(about.Seat) >= Mind.Proof);
        if (occasion == Occasion.Answers && my.IsPublic && isCertain)
            (occasion, about) = (Occasion.CallsForVote, about with { Topic = Topic.CallsForVote });
        var isAmongDead = !my.IsAlive && my.Stage != Stage.End && turns.Asker >= 0 && !my.Mind.Alive[turns.Asker];
        return (occasion switch
        {
            Occasion.CallsForVote when isCertain => Occasion.CallsFirmly,
            Occasion.CallsForVote when my.Stage == Stage.Day => turns.Cue == Cue.Soon && my.Happens(Haste) ? Occasion.Hastens : Occasion.Urges,
            Occasion.AnswersWho or Occasion.AnswersSeen when !my.IsAlive || my.Stage == Stage.End => Occasion.HasNoAnswer,
            Occasion.TrustsAsker when isAmongDead => Occasion.NeverSuspected,
            Occasion.DoubtsAsker or Occasion.AnswersWhy when isAmongDead => Occasion.AdmitsSuspicion,

            // several cards of a kind lie in the graveyard, more than two claim the same one, or the Seer has only wanted somebody gone
            Occasion.ReasonRoleGone when my.Deck.Count(card => card == about.Role) > 1 => Occasion.ReasonRolesGone,
            Occasion.ReasonContested when about.Seat != turns.Asker
                && my.Mind.Claims.Count(claim => claim.Value == about.Role && my.Mind.Alive[claim.Key]) > 2 => Occasion.ReasonCrowded,
            Occasion.ReasonSeer when !my.Mind.Reports.Any(report => report.Speaker == about.Other && report.Seat == about.Seat) => Occasion.ReasonSeerMeant,
            _ => occasion,
        }, about);
    }

    /// <summary>Whether somebody is told that he is believed, or that nothing is held against him.</summary>
    private static bool IsPardon(Occasion occasion) => occasion is Occasion.TrustsAsker or Occasion.HearsClaim or Occasion.Forgives or Occasion.HasNoGrudge;

    private static bool IsKind(Occasion occasion) =>
        IsPardon(occasion)
        || occasion is Occasion.Agrees or Occasion.PromisesVote or Occasion.Praised or Occasion.IsTrusted or Occasion.Thanked;

    /// <summary>
    /// Before the village nobody claims a card that lies in a grave, asks whoever can't answer, speaks against whom he knows to be
    /// harmless or has spoken up for, or calls for a vote that all have given.
    /// </summary>
    private bool MaySay(Remark about)
    {
        if (!my.IsPublic)
            return true;
        if (my.Muted.Contains(my.Seat.Index) || my.Mind.IsGone(about.Claim))
            return false;
        var isAsked = turns.Cue == Cue.Answer;

        // everybody sees who has no voice today, and whose connection is lost
        if (!isAsked && (about.IsQuestion || about.Why == Occasion.ReasonSilent) && (my.Muted.Contains(about.Seat) || !my.Match.Seats[about.Seat].Online))
            return false;
        if (about.IsQuestion)
            return isAsked || !my.Mind.IsAsked(about.Seat);
        if (about.Topic is Topic.Doubts or Topic.Trusts)
            return StanceOn(about.Seat) != false;
        if (!about.IsAccusation)
            return true;
        var isDone = about.Topic == Topic.CallsForVote
            && my.Stage == Stage.Voting
            && my.Mind.Others.All(other => other == about.Seat || my.Mind.Votes[other] == about.Seat);
        return !isDone && !my.Absolves(about.Seat) && (isAsked || about.Topic == Topic.Found || !voter.Spared.Contains(about.Seat));
    }

    /// <summary>What he has said binds him, and his vote.</summary>
    private void StandBy(Occasion occasion, Remark about, bool turnsVote)
    {
        if (about.Seat >= 0 && about.Topic != Topic.SmallTalk)
            told.Add(about);
        if (about.Topic == Topic.Found)
            my.Findings.RemoveAll(finding => finding.Seat == about.Seat);
        HasCalled |= about.Topic == Topic.CallsForVote;
        var trusted = IsPardon(occasion) ? turns.Asker
            : about.Topic is Topic.Doubts or Topic.Trusts || about is { Topic: Topic.Found, IsAlarming: false } ? about.Seat
            : -1;
        if (trusted >= 0)
        {
            accused.Remove(trusted);
            voter.Trust(trusted);
        }

        if (!about.IsAccusation)
            return;
        accused.Remove(about.Seat);
        accused.Add(about.Seat);
        if (about.Seat != voter.Sacrificed)
            my.Mind.Hunch = about.Seat;
        var swears = about.Topic == Topic.Found && my.Role != RoleCode.Seer;
        var promises = turns.Asker >= 0 && occasion is Occasion.Agrees or Occasion.PromisesVote;
        if (swears)
            voter.Swear(about.Seat);
        if (my.Stage == Stage.Voting && (swears || promises || turnsVote || about.Topic == Topic.CallsForVote))
            voter.Call(about.Seat);
        else if (my.Stage == Stage.Day && turns.Asker >= 0 && (promises || about.Topic == Topic.CallsForVote))
            voter.Promise(about.Seat);
    }

    /// <summary>Names somebody, with the best that can be said against him. When all know it already, only the vote is left to call for.</summary>
    public bool Accuse(int suspect)
    {
        // a Seer who keeps his secret doesn't hint at it
        if (my.Findings.Find(kept => kept.Seat == suspect && kept.IsAlarming) is { } finding)
            return Claimed == RoleCode.Seer && Tell(finding);
        return HasTold(suspect) ? Remind(suspect)
            : my.Mind.Against(suspect, my.Match.IsNewcomer(suspect)) is { } reason && !my.Mind.IsWornOut(reason) ? Speak(reason)
            : my.IsVillage && my.Mind.IsOverruled(suspect) ? my.Mind.Found >= 0 && Speak(Occasion.AsksAccused, new Remark(Topic.AsksGuilt, my.Mind.Found))
            : !my.Mind.HasWeightyReason(suspect) ? Speak(Occasion.Suspects, new Remark(Topic.Suspects, suspect))
            : Speak(Occasion.CallsForVote, new Remark(Topic.CallsForVote, suspect));
    }

    /// <summary>
    /// The best that can be said against somebody for whom he votes, and be it only a feeling; null when he can't or won't say it.
    /// Who is certain gives no doubt for a reason.
    /// </summary>
    public Remark? ReasonAgainst(int suspect)
    {
        if (HasTold(suspect))
            return null;
        var isCertain = my.Mind.Suspicion(suspect) >= Mind.Proof;
        if (my.Mind.Against(suspect, my.Match.IsNewcomer(suspect)) is { Why: { } why } reason
            && !my.Mind.IsWornOut(reason)
            && (Mind.IsTelling(why) || !isCertain))
            return reason;
        var feeling = new Remark(Topic.Suspects, suspect) { Why = Occasion.Guesses };
        return isCertain || my.Mind.IsWornOut(feeling) ? null : feeling;
    }

    /// <summary>Tells what a Detective, an Aura Seer or a Beast Tamer has noticed. Of two whom he has compared, whoever is alive comes first.</summary>
    public bool Report(Remark finding)
    {
        if (finding.Other >= 0 && !my.Mind.Alive[finding.Seat])
            finding = finding with { Seat = finding.Other, Other = finding.Seat };
        return !(my.IsAlive && finding.Seat >= 0 && !my.Mind.Alive[finding.Seat]) && Speak(finding.Topic switch
        {
            Topic.SmellsPack => Occasion.SmellsPack,
            Topic.SmellsNothing => Occasion.SmellsNothing,
            Topic.SameSide => my.Mind.Alive[finding.Other] ? Occasion.SameSide : Occasion.SameSideAsDead,
            Topic.OtherSides => my.Mind.Alive[finding.Other] ? Occasion.OtherSides : Occasion.OtherSideThanDead,
            Topic.Trusts => Occasion.Trusts,
            _ => Occasion.Suspects,
        }, finding);
    }

    /// <summary>Tells what a look has shown, or is said to have shown, in other words if the others know it already.</summary>
    public bool Tell(Remark finding) => Speak(
        finding.IsAlarming ? (HasTold(finding.Seat) ? Occasion.Reminds : Occasion.FoundKiller)
        : RoleRule.Of(finding.Role).Gang != GangCode.Villager ? Occasion.FoundLoner
        : HasCleared(finding.Seat) ? Occasion.RemindsOfFriend

        // the pack would like to know who has a better card
        : finding.Seat != turns.Asker
            && (finding.Role == RoleCode.Villager || my.Mind.Claims.GetValueOrDefault(finding.Seat) == finding.Role) ? Occasion.FoundCard
        : Occasion.FoundFriend, finding);

    /// <summary>Names a killer of whom the others have heard from this player already.</summary>
    public bool Remind(int killer) => Tell(told.FindLast(word => word is { Topic: Topic.Found, IsAlarming: true } && word.Seat == killer)!);

    /// <summary>
    /// The last word of a match. It calls nobody by name: a loser doesn't want to hear how glad others are, nor does one winner tell
    /// another that he nearly had him.
    /// </summary>
    public bool Part()
    {
        turns.Asker = -1;
        return Speak(my.Seat.Result switch
        {
            WinningStatus.Winner => my.Match.Seats.Count(seat => seat.Result == WinningStatus.Winner) == 1 ? Occasion.WonAlone : Occasion.Won,
            WinningStatus.Draw => Occasion.Drawn,
            _ => Occasion.Lost,
        });
    }
}
