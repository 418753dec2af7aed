namespace Duskhollow.LocalService;

/// <summary>What a computer player says of his own accord, from the morning to the end of the match.</summary>
internal sealed class Speaker(Situation my, Voter voter, Tongue tongue, Cover cover, Listener listener, Gestures gestures)
{
    /// <summary>In so many seconds before the vote everybody says whom he means to vote for, until somebody else does.</summary>
    private const double LastWords = 20;

    /// <summary>So few feel each silence, and after so many seconds one of them speaks up.</summary>
    private const int FewPlayers = 4;
    private const double LongSilence = 12;

    /// <summary>How many of a village say whom they follow with their votes.</summary>
    private const double Followers = 2.5;

    /// <summary>Whether this player has said his last word before the vote.</summary>
    private bool hasUrged;

    /// <summary>Whether this player has said something that he shouldn't have, on any day.</summary>
    private bool hasSlipped;

    /// <summary>How likely a player says something that he shouldn't have, in a day. It only gives a killer away now and then, and a Fool does it on purpose, but hardly twice.</summary>
    private double Slippery => my.Gang == GangCode.Zazovuda ? 0.08 : my.IsFool && !hasSlipped ? 0.5 : my.IsFool ? 0.1 : 0.05;

    /// <summary>Plans when he says something today. What he says is decided then.</summary>
    public void PlanDay()
    {
        hasUrged = false;
        var vote = my.StageSeconds / my.Match.Tempo.Thinking;
        var dayEnds = Math.Max(10, vote * 0.85);
        (int Seat, DeathCause Cause, RoleCode Role)[] tonight = [.. my.Lost.Skip(my.LostByNightfall).Where(death => !my.Mind.Alive[death.Seat])];

        // nobody wonders who has killed whom he has killed himself, or somebody who has only gone home
        (int Seat, DeathCause Cause, RoleCode Role)[] mourned = [.. tonight.Where(death => death.Seat != my.Struck && !my.Left.Contains(death.Seat)).Where(death => !RoleRule.Exists((int)death.Role) || !RoleRule.Kills(RoleRule.Of(death.Role).Gang))];
        my.LostByMorning = my.Lost.Count;
        var living = my.Mind.Others.Count() + 1.0;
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
        var news = morning == Occasion.DeathAtNight ? new Remark(Topic.SmallTalk, my.Any(mourned).Seat)
            : morning == Occasion.Revived ? new Remark(Topic.SmallTalk, my.Returned) : null;
        var joins = my.Happens((my.Night == 1 ? 2.5 : 1.2) / living);
        Today(0, 3, () =>
        {
            // one opens the day at once, some join in, unless a person has spoken, who would take it for an answer
            if (tongue.IsQuiet)
                tongue.Speak(morning, news);
            else if (joins)
                Today(2, 8, () =>
                {
                    if (!listener.HasCompany)
                        tongue.Speak(morning, news);
                });
        });

        Today(5, dayEnds * 0.5, Report);
        if (my.Happens(voter.IsPushing ? 1 : 0.55))
            Today(10, dayEnds, Opine);
        for (var listens = 0.0; listens < 24; listens += living)
            Today(2, dayEnds, BreakSilence);
        for (var left = LastWords; left > 4; left -= 2)
        {
            var isLate = left < LastWords / 2;
            Today(vote - left, vote - left + 2, () => Urge(isLate));
        }

        for (var at = LongSilence; living <= FewPlayers && at < vote; at += LongSilence / 3)
            Today(at, at + (LongSilence / 3), EndSilence);
        if (my.Happens(Slippery))
        {
            Today(4, dayEnds, () =>
            {
                // who has told his role watches his tongue, and from whom all know it's no slip
                if (tongue.Claimed == RoleCode.Unknown && !my.Mind.Shown.ContainsKey(my.Seat.Index))
                {
                    var slip = my.HasVillageCard || (!my.IsFool && my.Happens(0.7)) ? Occasion.Stumbles : Occasion.Slips;
                    hasSlipped |= tongue.Speak(slip, new Remark(Topic.Slips) { Why = slip });
                }
            });
        }
        else if (my.Happens(my.IsLargeVillage ? 0.2 : 0.6))
        {
            Today(4, dayEnds, () =>
            {
                // who talks with people has less time for jokes
                if (!listener.HasCompany || my.Happens(0.4))
                    tongue.Speak(Occasion.Banter);
            });
        }
    }

    /// <summary>Does something after a while, if the player lives to do it and it is still day. The dead have other things to talk about.</summary>
    private void Today(double least, double most, Action what) => my.After(least, most, () =>
    {
        if (my.IsAlive && my.Stage == Stage.Day)
            what();
    });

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
            Occasion.Jails or Occasion.Visits or Occasion.Medium => (0, 1.5),
            Occasion.Jailed or Occasion.Visited => (5, 7),
            _ => (2, 12),
        };
        if (occasion is { } fitting && my.Happens(fitting is Occasion.Jailed or Occasion.Visited ? 1 : my.Seat.Alive ? 0.8 : 0.2))
            my.After(least, most, () => tongue.Speak(fitting));
    }

    /// <summary>Somebody has died before everybody's eyes. Nobody pities a killer.</summary>
    public void Mourn(int dead)
    {
        if (my.Mind.Known(dead) is var card && (!RoleRule.Exists((int)card) || !RoleRule.Kills(RoleRule.Of(card).Gang)))
            tongue.Speak(Occasion.DeathByDay, new Remark(Topic.SmallTalk, dead));
    }

    /// <summary>The first word of a dead player, unless the match is over.</summary>
    public void TakeLeave()
    {
        if (my.Stage != Stage.End)
            tongue.Speak(Occasion.Dead);
    }

    /// <summary>Tells the village what the night has shown, or invents something.</summary>
    private void Report()
    {
        if (my.Mind.OtherClaimant(my.Role) is >= 0 and var liar)
            cover.Contradict(liar, hasClaimed: true);
        if (my.Role == RoleCode.Seer && !my.Mind.IsGone(my.Role) && (tongue.Claimed == RoleCode.Seer || (my.HidesKiller && (my.Mind.Others.Count() < 4 || my.Happens(0.5 - (0.3 * my.Match.Whim))))))
        {
            cover.Reveal();

            // a killer whom nobody has listened to him about is still there
            if (tongue.Found is { } found && my.Mind.Alive[found.Seat] && !tongue.AccusedToday.Contains(found.Seat))
                tongue.Insist();
        }
        else if (my.Role is RoleCode.AuraSeer or RoleCode.Detective or RoleCode.BeastTamer && my.Findings.LastOrDefault() is { } finding && my.Happens(0.6 - (0.2 * my.Match.Whim)))
        {
            my.Findings.Clear();
            tongue.Report(finding);
        }
        else if (my.IsFool && my.Happens(0.03))
        {
            cover.ClaimAnother();
        }
        else if (my.Role == RoleCode.ArmorMan && my.Night == 2 && my.Mind.Seers().Count == 0)
        {
            // killers hunt seers, and he wants to be hunted
            cover.Claim(RoleCode.Seer);
        }
        else if (my.Pack.Contains(my.Seat.Index) && my.Gang == GangCode.Zazovuda && (tongue.Claimed == RoleCode.Seer || (my.Mind.Seers().Count == 0 && my.Mind.Unclaimed(RoleCode.Seer) > 0 && my.Happens(0.05))))
        {
            cover.Lie();
        }
    }

    private void Opine()
    {
        var suspect = voter.Favourite();
        if (suspect >= 0 && listener.NamedToday[suspect] < 3 && !tongue.AccusedToday.Contains(suspect) && voter.IsSure(suspect) && voter.MayAccuse(suspect))
            tongue.Accuse(suspect);
        else if (!IsCertain(suspect) && my.Mind.ByWords().FirstOrDefault(other => !tongue.AskedToday.Contains(other) && !tongue.AccusedToday.Contains(other), -1) is >= 0 and var quiet)
            tongue.Speak(my.Mind.HasSpoken(quiet) ? Occasion.AsksOpinion : Occasion.AsksSilent, new Remark(Topic.AsksSuspect, quiet));
    }

    /// <summary>Who knows a killer, or says so, has nothing to ask.</summary>
    private bool IsCertain(int suspect) => (tongue.Found is { } found && my.Mind.Alive[found.Seat]) || (suspect >= 0 && my.Mind.Suspicion(suspect) >= Mind.Proof);

    /// <summary>The vote is near, and nobody says anything: time to name a name. Who has none fills the last silence.</summary>
    private void Urge(bool isLate)
    {
        if (hasUrged || tongue.HasCalled || tongue.HasJustSpoken || tongue.QuietSince > my.Match.Agenda.Now)
            return;
        var suspect = voter.Choice();
        if (suspect < 0 && !isLate)
            return;
        hasUrged = true;
        if (suspect >= 0)
            tongue.Speak(Occasion.Urges, new Remark(Topic.CallsForVote, suspect), isLast: true);
        else
            tongue.Speak(Occasion.Banter, isLast: true);
    }

    private void BreakSilence()
    {
        if (tongue.IsQuiet)
        {
            if (my.Happens(0.5))
                Opine();
            else if (tongue.MayChat)
                tongue.Speak(Occasion.Banter);
        }
    }

    /// <summary>The last killer may be named already, and the few who are left only wait for the vote: the accused speaks up once more, the others ask whoever was silent, or call for the vote.</summary>
    private void EndSilence()
    {
        if (my.Match.Agenda.Now - my.LastWord < TimeSpan.FromSeconds(LongSilence * my.Match.Tempo.Thinking))
            return;
        if (my.Match.Conversation.IsAbout(my.Seat.Index))
            tongue.Speak(Occasion.Accused, isLast: true);
        else if (my.Mind.Others.FirstOrDefault(other => !my.Mind.HasSpoken(other) && !tongue.AskedToday.Contains(other), -1) is >= 0 and var quiet)
            tongue.Speak(Occasion.AsksSilent, new Remark(Topic.AsksSuspect, quiet), isLast: true);
        else
            Urge(isLate: true);
    }

    /// <summary>Says in the vote whom the others should vote for. A Seer who has kept a killer's name to himself tells it while some can still change their votes, as he may not live to do it tomorrow.</summary>
    public void CallForVotes()
    {
        if (my.HidesKiller)
        {
            my.After(5, 9, () =>
            {
                if (voter.CanVote && my.HidesKiller)
                    cover.Reveal();
            });
            return;
        }

        if (voter.IsPushing || (!hasUrged && my.Happens(0.25)))
        {
            my.After(2, 8, () =>
            {
                if (voter.CanVote && (voter.IsPushing || !tongue.HasJustSpoken) && voter.Choice() is >= 0 and var target)
                    tongue.Speak(Occasion.CallsForVote, new Remark(Topic.CallsForVote, target));
            });
        }
    }

    /// <summary>A vote that comes out of the blue is explained, as soon as nobody else is speaking.</summary>
    public void ExplainVote(int vote, int last)
    {
        if (vote >= 0)
            my.After(0.2, 1.2, () => Explain(vote, last));
    }

    /// <summary>
    /// Whoever has named somebody else says that he has changed his mind, and so does one who turns on a person. Else the first
    /// one says what speaks against somebody, and others whom they follow.
    /// </summary>
    private void Explain(int vote, int last, int patience = 2)
    {
        if (!my.IsAlive || my.Stage != Stage.Voting || my.Mind.Votes[my.Seat.Index] != vote)
            return;
        var before = tongue.Announced >= 0 ? tongue.Announced : tongue.AccusedToday.Contains(vote) ? -1 : tongue.JustAccused;
        var breaksWord = before >= 0 && before != vote && my.Mind.Alive[before];
        var turnsOnPerson = last >= 0 && my.Mind.Alive[last] && !my.Match.Players[vote].IsComputer && !tongue.HasJustSpoken;
        if (!breaksWord && patience > 0 && tongue.QuietSince > my.Match.Agenda.Now)
            my.After(0.5, 1.5, () => Explain(vote, last, patience - 1));
        else if ((breaksWord || turnsOnPerson) && (breaksWord ? before : last) is var spared && (tongue.HasTold(spared) || my.Mind.Suspicion(spared) >= Mind.Proof || (breaksWord && my.Mind.Suspicion(vote) >= Mind.Proof)))
            // nobody speaks for a killer whom he knows, or only follows the others against one: he says what he has against him for whom he votes
            _ = my.Mind.Lies(vote) is { Why: { } lie } reason ? tongue.Speak(lie, reason, urgent: true) : tongue.Speak(Occasion.CallsForVote, new Remark(Topic.CallsForVote, vote), urgent: true);
        else if (breaksWord)
            tongue.Speak(my.Mind.IsBelieved(before) && !my.Mind.HasSpokenUp(before, vote) ? Occasion.ReleasesClaimant : my.Mind.Others.Count(other => my.Mind.Votes[other] == vote) is > 1 and var company && company >= my.Mind.Others.Count(other => my.Mind.Votes[other] == my.Seat.Index) ? Occasion.FollowsVote : Occasion.ChangesVote, new Remark(Topic.Suspects, vote) { Other = before }, urgent: true);
        else if (turnsOnPerson)
            tongue.Speak(Occasion.TurnsVote, new Remark(Topic.CallsForVote, vote) { Other = last }, urgent: true);
        else if ((my.Mind.IsCharged(vote) || !tongue.Justify(vote)) && patience > 0 && !tongue.AccusedToday.Contains(vote) && !tongue.HasJustSpoken && my.Happens(Followers / my.Mind.Others.Count())
            && my.Mind.Others.FirstOrDefault(other => my.Mind.Votes[other] == vote && my.Match.Conversation.LastAccused(other) == vote && !my.Mind.IsAccusedBy(other), -1) is >= 0 and var leader)
            tongue.Speak(Occasion.JoinsVote, new Remark(Topic.Suspects, vote) { Other = leader, Why = Occasion.JoinsVote }, urgent: true);
    }

    public void RemarkOnVote()
    {
        if (!my.IsAlive || my.Match.Referee.Verdict is not null || !my.Happens(0.25))
            return;
        var voted = my.Lost.Skip(my.LostByMorning).LastOrDefault(death => death.Cause == DeathCause.VillagersHang);
        if (voted.Cause != DeathCause.VillagersHang)
        {
            // who has barely escaped doesn't complain, and nobody does when the day has taken somebody all the same
            if (my.Mind.Votes.Count(vote => vote == my.Seat.Index) < 2 && my.Lost.Count <= my.LostByMorning)
                tongue.Speak(Occasion.NobodyVotedOut);
        }
        else if (voted.Role != RoleCode.Unknown && RoleRule.Kills(RoleRule.Of(voted.Role).Gang))
        {
            gestures.React("EmojiLaughSmile", 0.5);

            // only those are proud who had a part in it, and after the last one there is nothing left to be careful about
            if (my.Mind.Votes[my.Seat.Index] == voted.Seat && my.Deck.Any(card => RoleRule.Kills(RoleRule.Of(card).Gang) && my.Mind.Unseen(card) > 0))
                tongue.Speak(Occasion.KillerVotedOut, new Remark(Topic.SmallTalk, voted.Seat));
        }
        else if (voted.Role != RoleCode.Unknown && RoleRule.Of(voted.Role).Gang == GangCode.Villager && !tongue.AccusedToday.Contains(voted.Seat))
        {
            tongue.Speak(Occasion.FriendVotedOut, new Remark(Topic.SmallTalk, voted.Seat));
        }
    }

    public void Celebrate()
    {
        var won = my.Seat.Result == WinningStatus.Winner;
        gestures.React(won ? "EmojiCool" : "EmojiLaughCry", 0.3);
        gestures.Toss(my.Chance.Next(my.Match.Seats.Count), Gestures.Bouquets, 0.5);
        tongue.Part();
    }
}
