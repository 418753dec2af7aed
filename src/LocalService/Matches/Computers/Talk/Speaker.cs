namespace Duskhollow.LocalService;

/// <summary>What a computer player says of his own accord, from the morning to the end of the match.</summary>
internal sealed class Speaker(Situation my, Voter voter, Turns turns, Tongue tongue, Cover cover, Listener listener, Gestures gestures)
{
    /// <summary>In so many seconds before the vote everybody says whom he means to vote for, until somebody else does.</summary>
    private const double LastWords = 20;

    /// <summary>After so many seconds without a word the next one speaks up.</summary>
    private const double Silence = 10;

    /// <summary>How many of a village say whom they follow with their votes.</summary>
    private const double Followers = 2.5;

    /// <summary>Whether this player has said something that he shouldn't have, on any day.</summary>
    private bool hasSlipped;

    /// <summary>
    /// How likely a player says something that he shouldn't have, in a day. It only gives a killer away now and then, and a Fool
    /// does it on purpose, but hardly twice.
    /// </summary>
    private double Slippery => my.Gang == GangCode.Zazovuda ? 0.08 : my.IsFool && !hasSlipped ? 0.5 : my.IsFool ? 0.1 : 0.05;

    /// <summary>Whether this player may talk about the weather: he hasn't just spoken, stands accused of nothing, and no person waits for an answer.</summary>
    private bool MayChat => !turns.HasJustSpoken && !my.Match.Conversation.IsAbout(my.Seat.Index) && !my.Match.Conversation.OwesAnswer(my.IsAlive);

    /// <summary>Plans when he says something today. What he says is decided then.</summary>
    public void PlanDay()
    {
        my.LostByMorning = my.Lost.Count;
        var vote = my.StageSeconds / my.Match.Tempo.Thinking;
        var dayEnds = Math.Max(10, vote * 0.85);
        var living = my.Mind.Others.Count() + 1.0;

        // one opens the day at once, some join in, unless a person has spoken, who would take it for an answer
        Today(1, 4, Greet, silence: Silence);
        if (my.Happens((my.Night == 1 ? 2.5 : 1.2) / living))
            Today(2, 11, () => !listener.HasCompany && Greet(), silence: Turns.Courtesy);
        Today(5, dayEnds * 0.5, Report);
        if (my.Happens(voter.IsPushing ? 1 : 0.55))
            Today(10, dayEnds, Opine);
        for (var listens = 0.0; listens < 24; listens += living)
            Today(2, dayEnds, () => my.Happens(0.5) ? Opine() : MayChat && tongue.Speak(Occasion.Banter), silence: Silence);
        for (var left = LastWords; left > 4; left -= 2)
        {
            var isLate = left < LastWords / 2;
            Today(vote - left, vote - left + 2, () => Urge(isLate), Cue.Soon, Turns.Courtesy);
        }

        if (my.Happens(Slippery))
            Today(4, dayEnds, Slip, silence: Turns.Courtesy);
        else if (my.Happens(my.IsLargeVillage ? 0.2 : 0.6))
            Today(4, dayEnds, () => MayChat && (!listener.HasCompany || my.Happens(0.4)) && tongue.Speak(Occasion.Banter), silence: Turns.Courtesy);
    }

    /// <summary>
    /// Says something after a while if it is still day, and if nobody has spoken for some seconds where it has to fill a
    /// <paramref name="silence"/>. The dead have other things to talk about.
    /// </summary>
    private void Today(double least, double most, Func<bool> what, Cue cue = Cue.Own, double silence = 0) => my.After(least, most, () =>
    {
        if (my.IsAlive && my.Stage == Stage.Day && turns.Silence >= silence)
            turns.Take(cue, () => my.Stage == Stage.Day && what());
    });

    /// <summary>Says something about the night.</summary>
    private bool Greet()
    {
        var living = my.Mind.Others.Count() + 1;
        if (!MayChat || my.Lost.Count > my.LostByMorning)
            return false;
        (int Seat, DeathCause Cause, RoleCode Role)[] tonight = [.. my.Lost.Skip(my.LostByNightfall).Where(death => !my.Mind.Alive[death.Seat])];

        // nobody wonders who has killed whom he has killed himself, or somebody who has only gone home
        int[] mourned =
        [
            .. tonight.Where(death => death.Seat != my.Struck && !my.Left.Contains(death.Seat) && !IsKiller(death.Role))
                .Select(static death => death.Seat),
        ];
        var morning = my.Night == 1 && my.Match.HasFirstMatch && my.Happens(0.4) ? Occasion.CheersNewcomer
            : my.Night == 1 && my.Happens(0.6) ? Occasion.FirstDay
            : living == 2 ? Occasion.Banter
            : my.Returned == my.Seat.Index ? Occasion.IsBack
            : living <= 4 && my.Night > 1 ? Occasion.FewLeft
            : my.Returned >= 0 && my.Happens(0.5) ? Occasion.Revived
            : mourned.Length > 0 ? Occasion.DeathAtNight
            : tonight.Length > 0 ? Occasion.Banter
            : my.Returned >= 0 ? Occasion.Revived
            : my.Lost.Count == 0 && my.Happens(0.5) ? Occasion.AllAlive
            : Occasion.QuietNight;
        return tongue.Speak(morning, new Remark(Topic.SmallTalk, morning switch
        {
            Occasion.DeathAtNight => my.Any(mourned),
            Occasion.Revived => my.Returned,
            _ => -1,
        }));
    }

    private static bool IsKiller(RoleCode card) => RoleRule.Exists((int)card) && RoleRule.Kills(RoleRule.Of(card).Gang);

    /// <summary>Who has told his role watches his tongue, and from whom all know it, it's no slip.</summary>
    private bool Slip()
    {
        if (!MayChat || tongue.Claimed != RoleCode.Unknown)
            return false;
        var slip = my.HasVillageCard || (!my.IsFool && my.Happens(0.7)) ? Occasion.Stumbles : Occasion.Slips;
        return hasSlipped |= tongue.Speak(slip, new Remark(Topic.Slips) { Why = slip });
    }

    /// <summary>What is said behind closed doors, and by the dead.</summary>
    public void TalkAtNight()
    {
        my.LostByNightfall = my.Lost.Count;
        my.Returned = -1;
        Occasion? occasion = my.Seat switch
        {
            { Alive: false } => Occasion.Dead,
            { Prisoner: >= 0 } => Occasion.Jails,
            { JailedBy: >= 0 } => Occasion.Jailed,
            { Guest: >= 0 } => Occasion.Visits,
            { VisitedBy: >= 0 } => Occasion.Visited,
            { Role: RoleCode.Medium } when my.Mind.Alive.Contains(false) => Occasion.Medium,
            _ => null,
        };

        my.Host = occasion switch { Occasion.Jailed => RoleCode.Jailer, Occasion.Visited => RoleCode.MoonLady, _ => RoleCode.Unknown };

        // the night is short: who has a question asks it at once, and who is a guest lets the host begin
        (double least, double most) = occasion switch
        {
            Occasion.Jails or Occasion.Visits or Occasion.Medium => (1, 3),
            Occasion.Jailed or Occasion.Visited => (7, 9),
            _ => (6, 16),
        };
        if (occasion is { } fitting && my.Happens(fitting is Occasion.Jailed or Occasion.Visited ? 1 : my.Seat.Alive ? 0.8 : 0.2))
            my.After(least, most, () => turns.Take(Cue.Soon, () => !turns.HasJustSpoken && (fitting == Occasion.Dead ? TakeLeave() : tongue.Speak(fitting))));
    }

    /// <summary>Somebody has died before everybody's eyes. Nobody pities a killer.</summary>
    public void Mourn(int dead) => turns.Take(Cue.Soon, () =>
        !IsKiller(my.Mind.Known(dead)) && tongue.Speak(Occasion.DeathByDay, new Remark(Topic.SmallTalk, dead)));

    /// <summary>What the dead say among themselves, unless the match is over or a medium waits for their answer.</summary>
    public bool TakeLeave() => my.Match.Referee.Verdict is null && !listener.HearsMedium && tongue.Speak(Occasion.Dead);

    /// <summary>Tells the village what the night has shown, or invents something.</summary>
    private bool Report()
    {
        if (my.Mind.OtherClaimant(my.Role) is >= 0 and var liar && cover.Contradict(liar, hasClaimed: true))
            return true;
        switch (my.Role)
        {
            case RoleCode.Seer:
                var speaks = tongue.Claimed == RoleCode.Seer || (my.HidesKiller && (my.Mind.Others.Count() < 4 || my.Happens(0.5 - (0.3 * my.Match.Whim))));

                // a killer whom nobody has listened to him about is still there
                return speaks && (cover.Reveal()
                    || (tongue.Found is { } found && my.Mind.Alive[found.Seat] && !tongue.HasAccused(found.Seat) && tongue.Remind(found.Seat)));
            case RoleCode.AuraSeer or RoleCode.Detective or RoleCode.BeastTamer:
                return my.Findings.LastOrDefault() is { } finding && my.Happens(0.6 - (0.2 * my.Match.Whim)) && tongue.Report(finding);
            case RoleCode.Fool:
                return my.Happens(0.03) && cover.ClaimAnother();
            case RoleCode.ArmorMan:
                // killers hunt seers, and he wants to be hunted
                return my.Night == 2 && my.Mind.Seers().Count == 0 && cover.Claim(RoleCode.Seer);
            default:
                var isLiar = tongue.Claimed == RoleCode.Seer || (my.Mind.Seers().Count == 0 && my.Mind.Unclaimed(RoleCode.Seer) > 0 && my.Happens(0.05));
                return isLiar && my.Gang == GangCode.Zazovuda && my.Pack.Contains(my.Seat.Index) && cover.Lie();
        }
    }

    /// <summary>Names his suspect, or asks somebody for his. Who knows a killer, or says so, has nothing to ask.</summary>
    private bool Opine()
    {
        var suspect = voter.Favourite();
        if (suspect >= 0 && listener.NamedToday[suspect] < 3 && !tongue.HasAccused(suspect) && voter.IsSure(suspect) && voter.MayAccuse(suspect))
            return tongue.Accuse(suspect);
        var isCertain = (tongue.Found is { } found && my.Mind.Alive[found.Seat]) || (suspect >= 0 && my.Mind.Suspicion(suspect) >= Mind.Proof);
        return !isCertain && my.Mind.ByWords().FirstOrDefault(other => !my.Mind.IsAsked(other) && !tongue.HasAccused(other), -1) is >= 0 and var quiet
            && tongue.Speak(my.Mind.HasSpoken(quiet) ? Occasion.AsksOpinion : Occasion.AsksSilent, new Remark(Topic.AsksSuspect, quiet));
    }

    /// <summary>The vote is near, and nobody says anything: time to name a name. Who has none fills the last silence.</summary>
    private bool Urge(bool isLate)
    {
        if (tongue.HasCalled || turns.HasJustSpoken)
            return false;
        var suspect = voter.Choice();
        return suspect >= 0 ? tongue.Speak(Occasion.CallsForVote, new Remark(Topic.CallsForVote, suspect)) : isLate && MayChat && tongue.Speak(Occasion.Banter);
    }

    /// <summary>
    /// Says in the vote whom the others should vote for. A Seer who has kept a killer's name to himself tells it while some can
    /// still change their votes, as he may not live to do it tomorrow.
    /// </summary>
    public void CallForVotes()
    {
        if (my.HidesKiller)
            my.After(5, 9, () => turns.Take(Cue.Answer, () => voter.CanVote && my.HidesKiller && cover.Reveal()));
        else if (voter.IsPushing || (!tongue.HasCalled && my.Happens(0.25)))
        {
            my.After(2, 8, () => turns.Take(Cue.Soon, () =>
                voter.CanVote
                && (voter.IsPushing || !turns.HasJustSpoken)
                && voter.Choice() is >= 0 and var target
                && tongue.Speak(Occasion.CallsForVote, new Remark(Topic.CallsForVote, target))));
        }
    }

    /// <summary>A vote that comes out of the blue is explained, and at once if he had named somebody else or turns on a person.</summary>
    public void ExplainVote(int vote, int last)
    {
        if (vote < 0)
            return;
        var named = tongue.JustAccused;
        var turnsFrom = named >= 0 && named != vote ? named : last >= 0 && !my.Match.Players[vote].IsComputer ? last : -1;
        my.After(0.2, 2, () => turns.Take(turnsFrom >= 0 ? Cue.Answer : Cue.Soon, () =>
            my.IsAlive
            && my.Stage == Stage.Voting
            && my.Mind.Votes[my.Seat.Index] == vote
            && (turnsFrom >= 0 && my.Mind.Alive[turnsFrom] ? ExplainTurn(vote, turnsFrom, isPromise: turnsFrom == named) : Explain(vote))));
    }

    /// <summary>
    /// Says that he has changed his mind. Nobody speaks for a killer whom he knows, or only follows the others against one: he
    /// says what he has against him for whom he votes.
    /// </summary>
    private bool ExplainTurn(int vote, int last, bool isPromise)
    {
        if (tongue.HasTold(last) || my.Mind.Suspicion(last) >= Mind.Proof || (isPromise && my.Mind.Suspicion(vote) >= Mind.Proof))
            return my.Mind.Lies(vote) is { } lie ? tongue.Speak(lie) : tongue.Speak(Occasion.CallsForVote, new Remark(Topic.CallsForVote, vote));
        if (!isPromise)
            return tongue.Speak(Occasion.TurnsVote, new Remark(Topic.CallsForVote, vote) { Other = last });
        var company = my.Mind.Others.Count(other => my.Mind.Votes[other] == vote);
        var occasion = my.Mind.IsBelieved(last) && !my.Mind.HasSpokenUp(last, vote) ? Occasion.ReleasesClaimant
            : company > 1 && company >= my.Mind.Others.Count(other => my.Mind.Votes[other] == my.Seat.Index) ? Occasion.FollowsVote
            : Occasion.ChangesVote;
        return tongue.Speak(occasion, new Remark(Topic.Suspects, vote) { Other = last });
    }

    /// <summary>The first one says what speaks against somebody, and others whom they follow.</summary>
    private bool Explain(int vote)
    {
        if (!my.Mind.IsCharged(vote) && tongue.ReasonAgainst(vote) is { } reason && tongue.Speak(reason))
            return true;
        var leader = my.Mind.Others.FirstOrDefault(
            other => my.Mind.Votes[other] == vote && my.Match.Conversation.LastAccused(other) == vote && !my.Mind.IsAccusedBy(other),
            -1);
        var follows = leader >= 0 && !tongue.HasAccused(vote) && !turns.HasJustSpoken && my.Happens(Followers / my.Mind.Others.Count());
        return follows && tongue.Speak(new Remark(Topic.Suspects, vote) { Other = leader, Why = Occasion.JoinsVote });
    }

    public void RemarkOnVote()
    {
        if (!my.IsAlive || my.Match.Referee.Verdict is not null || !my.Happens(0.25))
            return;
        var voted = my.Lost.Skip(my.LostByMorning).LastOrDefault(death => death.Cause == DeathCause.VillagersHang);
        var hanged = new Remark(Topic.SmallTalk, voted.Seat);
        if (voted.Cause != DeathCause.VillagersHang)
        {
            // who has barely escaped doesn't complain, and nobody does when the day has taken somebody all the same
            if (my.Mind.Votes.Count(vote => vote == my.Seat.Index) < 2 && my.Lost.Count <= my.LostByMorning)
                turns.Take(Cue.Soon, () => tongue.Speak(Occasion.NobodyVotedOut));
        }
        else if (IsKiller(voted.Role))
        {
            gestures.React("EmojiLaughSmile", 0.5);

            // only those are proud who had a part in it, and after the last one there is nothing left to be careful about
            if (my.Mind.BallotOf(my.Seat.Index) == voted.Seat && my.Deck.Any(card => RoleRule.Kills(RoleRule.Of(card).Gang) && my.Mind.Unseen(card) > 0))
                turns.Take(Cue.Soon, () => tongue.Speak(Occasion.KillerVotedOut, hanged));
        }
        else if (voted.Role != RoleCode.Unknown && RoleRule.Of(voted.Role).Gang == GangCode.Villager && !tongue.HasAccused(voted.Seat))
        {
            turns.Take(Cue.Soon, () => tongue.Speak(Occasion.FriendVotedOut, hanged));
        }
    }

    public void Celebrate()
    {
        var won = my.Seat.Result == WinningStatus.Winner;
        gestures.React(won ? "EmojiCool" : "EmojiLaughCry", 0.3);
        gestures.Toss(my.Chance.Next(my.Match.Seats.Count), Gestures.Bouquets, 0.5);

        // first everybody reads who has won
        my.After(4, 7, () => turns.Take(Cue.Soon, tongue.Part));
    }
}
