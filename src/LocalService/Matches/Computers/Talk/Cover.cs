namespace Duskhollow.LocalService;

/// <summary>Who a computer player says he is: the truth, a lie, or nothing.</summary>
internal sealed class Cover(Situation my, Voter voter, Turns turns, Tongue tongue)
{
    /// <summary>From so many others on, a role may wait for a better day.</summary>
    private const int FewPlayers = 4;

    /// <summary>Whether he has tried to save himself in the vote.</summary>
    private bool hasPleaded;

    /// <summary>Whether he has invented something today.</summary>
    private bool hasLied;

    private bool IsInCell => my is { Stage: Stage.Night, Seat.JailedBy: >= 0 };

    public void BeginDay() => hasPleaded = hasLied = false;

    /// <summary>Says who he is, or would like to be; false when it's nothing new, or nobody can be it.</summary>
    public bool Claim(RoleCode what)
    {
        if (tongue.Claimed == what || !my.Deck.Contains(what))
            return false;
        if (what == my.Role && my.HasVillageCard && my.Mind.OtherClaimant(what) is >= 0 and var liar)
            return Contradict(liar);
        if (!tongue.Speak(my.Stage == Stage.Voting ? Occasion.ClaimsRole : Occasion.Introduces, new Remark(Topic.Claims, Role: what)))
            return false;
        turns.Take(Cue.Answer, () => (what == my.Role && my.HidesKiller && Reveal()) || TellRescue());
        return true;
    }

    /// <summary>Who says that he guards others also says whom he has kept alive, and a liar makes somebody up; false when nobody was saved.</summary>
    public bool TellRescue()
    {
        if (tongue.Claimed is not (RoleCode.Bodyguard or RoleCode.Protector or RoleCode.Witch) || !my.Mind.WasQuiet)
            return false;
        if (tongue.Claimed != my.Role && my.Rescued < 0)
            my.Rescued = my.Any([.. my.Mind.Others]);
        return my.Rescued >= 0 && my.Mind.Alive[my.Rescued] && tongue.Speak(Occasion.TellsRescue, new Remark(Topic.Trusts, my.Rescued) { IsRescue = true });
    }

    /// <summary>Somebody claims to be what this player is, or <paramref name="hasClaimed"/> it some time ago. A Seer then has no more secrets.</summary>
    public bool Contradict(int liar, bool hasClaimed = false)
    {
        if (!my.HasVillageCard || my.HasDouble)
            return false;

        // the others may know it already
        if (tongue.Claimed == my.Role)
            return !hasClaimed && my.Mind.Against(liar) is { Why: Occasion.ReasonRival } reason && tongue.Speak(reason);
        if (!tongue.Speak(hasClaimed ? Occasion.Unmasks : Occasion.Contradicts, new Remark(Topic.Claims, liar, my.Role) { Why = Occasion.ReasonRival }))
            return false;
        turns.Take(Cue.Answer, () => (my.Role == RoleCode.Seer && Reveal()) || tongue.Speak(Occasion.CallsForVote, new Remark(Topic.CallsForVote, liar)));
        return true;
    }

    /// <summary>The Seer tells what he has seen: the worst first, then what others have said about it; false when it's nothing new.</summary>
    public bool Reveal(bool isMore = false)
    {
        if (my.Findings.Where(finding => my.Mind.Alive[finding.Seat] && my.Mind.Known(finding.Seat) == finding.Role)
                .OrderByDescending(static finding => finding.IsAlarming)
                .ThenByDescending(finding => my.Mind.Reports.Any(report => finding.Seat == (finding.IsAlarming ? report.Speaker : report.Seat)))
                .FirstOrDefault() is not { } first
            || !tongue.Tell(first))
            return false;
        if (isMore)
            my.Findings.Clear();
        else
            turns.Take(Cue.Answer, () => Reveal(isMore: true));
        return true;
    }

    /// <summary>A Zazovuda plays the seer and points at somebody harmless; false when nobody would believe that any more.</summary>
    public bool Lie()
    {
        int[] strangers =
        [
            .. my.Mind.Others.Where(other =>
                !my.Mind.IsCompanion(other)
                && my.Mind.Known(other) == RoleCode.Unknown
                && !tongue.HasTold(other)
                && !voter.Spared.Contains(other)
                && !my.Mind.HasDefended(other)),
        ];
        var isTaken = my.Mind.Claims.Any(claim => claim.Value == RoleCode.Seer && my.Mind.IsCompanion(claim.Key) && my.Mind.Alive[claim.Key]);
        if (hasLied
            || my.Mind.IsShownKiller(my.Seat.Index)
            || tongue.Claimed is not (RoleCode.Unknown or RoleCode.Seer)
            || my.Mind.Unseen(RoleCode.Seer) <= 0
            || isTaken
            || strangers.Length == 0)
            return false;
        hasLied = true;

        // nobody can have seen more killers than are left, and whom he has suspected aloud, he has also seen
        return my.Mind.Others.Where(tongue.HasTold).ToArray() is [var known, ..] all && all.Length >= KillersLeft ? tongue.Remind(known)
            : tongue.Tell(new Remark(Topic.Found, strangers.Contains(my.Mind.Hunch) ? my.Mind.Hunch : my.Any(strangers), RoleCode.Zazovuda));
    }

    private int KillersLeft => my.Deck.Count(Kills) - my.Mind.Shown.Count(card => !my.Mind.Alive[card.Key] && Kills(card.Value));

    /// <summary>The village is about to vote out somebody whom this Seer knows to be harmless. When it can't afford that, he says so.</summary>
    public bool Vouch(int accused) =>
        // one is hanged, one is bitten, and then the killers are as many as the others
        my is { IsAlive: true, Stage: Stage.Voting }
        && KillersLeft * 2 >= my.Mind.Others.Count() - 1
        && my.Mind.Alive[accused]
        && my.Mind.LookedAt.Contains(accused)
        && my.Mind.Known(accused) is not RoleCode.Unknown and var card
        && RoleRule.Of(card).Gang == GangCode.Villager
        && !tongue.HasCleared(accused)
        && tongue.Tell(new Remark(Topic.Found, accused, card));

    private static bool Kills(RoleCode role) => RoleRule.Kills(RoleRule.Of(role).Gang);

    /// <summary>The village is about to vote this player out: time to say who one is, or would like to be.</summary>
    public bool Defend()
    {
        if (!my.IsAlive || my.Stage != Stage.Voting || hasPleaded || my.Mind.IsShownKiller(my.Seat.Index) || my.Muted.Contains(my.Seat.Index))
            return false;
        hasPleaded = true;
        return my.IsFool ? ContradictHimself() || tongue.Speak(Occasion.Slips, new Remark(Topic.Slips) { Why = Occasion.Slips })
            : ComeForward() || Appeal() || (!turns.HasJustSpoken && tongue.Speak(Occasion.Accused));
    }

    /// <summary>
    /// Whoever has a card that protects him shows it, and the village's enemies borrow one; false when there is none, or all know
    /// it already.
    /// </summary>
    public bool ComeForward() => tongue.Claimed == RoleCode.Unknown
        && (IsSpecial ? Claim(my.Role) : Hides && my.Happens(0.95) && my.Deck.Where(IsFree).ToArray() is { Length: > 0 } free && Claim(my.Any(free)));

    /// <summary>Reminds the others of what he has said he is, so that they think it over; false when that saves nobody.</summary>
    public bool Appeal() =>
        tongue.Claimed is not (RoleCode.Unknown or RoleCode.Villager)
        && tongue.Speak(Occasion.AppealsToClaim, new Remark(Topic.Claims, Role: tongue.Claimed));

    /// <summary>Whether the village would vote him out if it knew his card, and he minds.</summary>
    private bool Hides => !my.IsVillage && !my.IsFool;

    /// <summary>Whether he has a card of the village that is more than a simple villager's.</summary>
    private bool IsSpecial => my.HasVillageCard && my.Role is not (RoleCode.Villager or RoleCode.Cursed);

    /// <summary>A Fool who has said who he is likes to be somebody else the next time.</summary>
    private bool ContradictHimself() => my.IsFool && tongue.Claimed != RoleCode.Unknown && my.Happens(0.7) && ClaimAnother();

    /// <summary>Claims a card that is still free; false when there is none but the one that he claims already.</summary>
    public bool ClaimAnother() => my.Deck.Where(card => IsFree(card) && card != tongue.Claimed).ToArray() is { Length: > 0 } free && Claim(my.Any(free));

    /// <summary>A card of the village that a liar can claim, as far as he knows.</summary>
    private bool IsFree(RoleCode card) =>
        RoleRule.Of(card).Gang == GangCode.Villager
        && card is not (RoleCode.Villager or RoleCode.Cursed)
        && my.Mind.Unclaimed(card) > (IsInCell && card == RoleCode.Jailer ? 1 : 0);

    /// <summary>
    /// The own role, as it serves the speaker: among friends and after the match the truth; in the village simple people
    /// say it, those whom the pack would like to find hardly do, and killers are simple people while a card is free. Whoever
    /// <paramref name="mayHang">may be voted out</paramref> for his silence has nothing to lose.
    /// </summary>
    public bool TellRole(bool mayHang = false)
    {
        var isHost = my.Stage == Stage.Night && my.Seat is { Prisoner: >= 0 } or { Guest: >= 0 };
        if (my.Stage == Stage.End || my.IsAmongPack || isHost || !my.IsAlive || my.Mind.Shown.ContainsKey(my.Seat.Index))
            return tongue.Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.SmallTalk, Role: my.Role));

        if (ContradictHimself())
            return true;
        // only the Jailer hears him, who may shoot
        if (IsInCell && IsSpecial && my.Happens(0.85))
            return tongue.Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.SmallTalk, Role: my.Role));

        if (mayHang && ComeForward())
            return true;

        // a Seer has no secret to keep when he can name a killer, or somebody else claims his card
        if (tongue.Claimed == RoleCode.Unknown && my.Role == RoleCode.Seer && (my.HidesKiller || my.Mind.OtherClaimant(my.Role) >= 0))
            return Claim(my.Role);

        // with so few left there may be no other time to tell it
        var isLate = mayHang || my.Mind.Others.Count() < FewPlayers;
        var told = tongue.Claimed != RoleCode.Unknown && !(IsInCell && tongue.Claimed == RoleCode.Jailer) ? tongue.Claimed
            : IsSpecial ? (isLate || my.Happens(my.Character.Mood == Mood.Cheeky ? 0.25 : 0.1) ? my.Role : RoleCode.Unknown)
            : !isLate && !my.Happens(0.6) ? RoleCode.Unknown
            : my.Role == RoleCode.Villager || my.Mind.Unclaimed(RoleCode.Villager) > 0 ? RoleCode.Villager
            : !my.IsVillage && my.Happens(0.3) && my.Deck.Where(IsFree).ToArray() is { Length: > 0 } free ? my.Any(free)
            : RoleCode.Unknown;

        // whose claim lies in somebody else's grave can only deny
        return tongue.Claimed != RoleCode.Unknown && my.Mind.IsGone(tongue.Claimed) ? tongue.Speak(Occasion.Accused)
            : told == RoleCode.Unknown || !my.Deck.Contains(told) || my.Mind.IsGone(told) ? tongue.Speak(Occasion.AnswersRoleShyly)
            : tongue.Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.Claims, Role: told));
    }

    /// <summary>Who has seen something worth a risk tells it, and who calls himself the Seer has always seen something; the others have slept.</summary>
    public bool TellFindings()
    {
        var (isOpen, isPublic) = ((my.IsAlive ? tongue.Claimed : my.Role) == RoleCode.Seer, my.Stage is Stage.Day or Stage.Voting);
        int? last = my.Role == RoleCode.Seer ? my.Mind.LookedAt.Select(static seat => (int?)seat).LastOrDefault() : null;
        if (last is { } told
            && my.Mind.Known(told) is not RoleCode.Unknown and var card
            && (my.IsAmongPack || IsInCell || !my.IsAlive || my.Stage == Stage.End))
            return tongue.Speak(Occasion.TellsSight, new Remark(Topic.SmallTalk, told, card));

        // whoever has noticed something in another way than the Seer hasn't slept, either
        if (my is { IsAlive: true, Role: RoleCode.AuraSeer or RoleCode.Detective or RoleCode.BeastTamer, LastFinding: { } noticed }
            && isPublic
            && (tongue.Claimed == RoleCode.Unknown || tongue.Claimed == my.Role))
            return tongue.Report(noticed) || tongue.Speak(Occasion.AnswersPower);

        // who has found a killer says that first, unless he has done so today
        var finding = !isPublic || my.Mind.IsGone(RoleCode.Seer) ? null
            : my.Role == RoleCode.Seer ? my.Mind.LookedAt
                .Where(seat => my.Mind.Alive[seat])
                .Select(seat => new Remark(Topic.Found, seat, my.Mind.Known(seat)))
                .Where(look => isOpen || (look.IsAlarming && my.HidesKiller))
                .OrderBy(look => look.IsAlarming && !(tongue.HasTold(look.Seat) && tongue.HasAccused(look.Seat)))
                .LastOrDefault()
            : isOpen && tongue.News is { } news && my.Mind.Alive[news.Seat] ? news : null;
        return finding is not null ? tongue.Tell(finding)
            : my.Returned == my.Seat.Index && my.Stage != Stage.Night ? tongue.Speak(Occasion.TellsBeyond)
            : isOpen && isPublic ? (tongue.News is null && my.Role != RoleCode.Seer ? Invent()
                : tongue.Speak(my.Role == RoleCode.Seer && my.Mind.LookedAt.Count == 0 ? Occasion.HasChosenNobody : Occasion.HasSeenNobodyElse))
            : my.Host != RoleCode.Unknown && my.Stage != Stage.Night
                ? tongue.Speak(my.Host == RoleCode.Jailer ? Occasion.WasJailed : Occasion.WasVisited, new Remark(Topic.SmallTalk, Role: my.Host))
            // whoever has shown a card that works at night hasn't slept
            : tongue.Speak(isPublic && my.IsAlive && tongue.Claimed != RoleCode.Unknown && RoleRule.Of(tongue.Claimed) is { Gang: GangCode.Villager, Night: not AbilityCode.None }
                ? Occasion.AnswersPower : Occasion.AnswersSeen);
    }

    /// <summary>Who only says that he is the Seer names somebody when he is asked: a killer a victim, if he can, and the others a friend.</summary>
    private bool Invent() => (my.IsKiller && Lie()) || tongue.Tell(new Remark(Topic.Found, my.Any([.. my.Mind.Others]), RoleCode.Villager));
}
