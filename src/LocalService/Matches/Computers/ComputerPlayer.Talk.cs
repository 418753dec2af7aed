namespace Duskhollow.LocalService;

/// <summary>What a computer player says, and what it makes of what others say.</summary>
internal sealed partial class ComputerPlayer
{
    /// <summary>How likely a player says something that he shouldn't have, in a day. Attentive people can use it.</summary>
    private double Slippery => gang == GangCode.Zazovuda ? 0.08 : 0.05;

    // with few players everybody talks more, or the days get long
    private const int SmallVillage = 10;
    private const int FewPlayers = 5;

    /// <summary>After so many seconds somebody says something.</summary>
    private const double LongestSilence = 4;

    private readonly List<Remark> findings = [];
    private readonly List<(int Seat, DeathCause Cause, RoleCode Role)> lost = [];
    private readonly int[] namedToday;

    /// <summary>The last killer whom this player has found, or says so.</summary>
    private Remark? found;

    /// <summary>What this player has told last about a look at somebody.</summary>
    private Remark? news;
    private int linesToday;

    /// <summary>A person has said something today.</summary>
    private bool hasCompany;
    private int lostByNightfall;
    private int lostByMorning;
    private RoleCode claimed = RoleCode.Unknown;

    private bool IsQuiet => match.Agenda.Now - match.Conversation.QuietSince(CurrentTalk) > TimeSpan.FromSeconds(LongestSilence * match.Tempo.Thinking);

    private int MostLines => (self.Mood == Mood.Shy ? 2 : 3) + (mind.Others.Count() < FewPlayers ? 1 : 0);

    private void PlanTalk()
    {
        linesToday = 0;
        hasCompany = false;
        Array.Clear(namedToday);
        var dayEnds = Math.Max(10, stageSeconds / match.Tempo.Thinking * 0.85);
        (int Seat, DeathCause Cause, RoleCode Role)[] tonight = [.. lost.Skip(lostByNightfall).Where(death => !mind.Alive[death.Seat])];
        lostByMorning = lost.Count;
        var living = mind.Others.Count() + 1.0;
        var morning = night == 1 && match.HasFirstMatch && Happens(0.4) ? Occasion.CheersNewcomer
            : night == 1 && Happens(0.6) ? Occasion.FirstDay
            : living <= 4 && night > 1 ? Occasion.FewLeft
            : tonight.Length > 0 ? Occasion.DeathAtNight
            : Occasion.QuietNight;
        var news = morning == Occasion.DeathAtNight ? new Remark(Topic.SmallTalk, Any(tonight).Seat) : null;
        var joins = Happens((night == 1 ? 2.5 : 1.2) / living);
        After(0, 3, () =>
        {
            // one opens the day at once, some join in
            if (IsQuiet)
                Speak(morning, news);
            else if (joins)
                After(2, 8, () => Speak(morning, news));
        });

        After(5, dayEnds * 0.5, Report);
        if (Happens(0.55))
            After(10, dayEnds, Opine);
        for (var listens = 0.0; listens < 24; listens += living)
            After(2, dayEnds, BreakSilence);
        if (Happens(Slippery))
        {
            After(4, dayEnds, () => Speak(Occasion.Slips, new Remark(Topic.Slips)));
        }
        else if (Happens(match.Seats.Count <= SmallVillage ? 0.8 : 0.25))
        {
            After(4, dayEnds, () =>
            {
                // who talks with people has less time for jokes
                if (!hasCompany || Happens(0.4))
                    Speak(Occasion.Banter);
            });
        }
    }

    /// <summary>What is said behind closed doors, and by the dead.</summary>
    private void TalkAtNight()
    {
        lostByNightfall = lost.Count;
        Occasion? occasion = seat switch
        {
            { Alive: false } => Occasion.Dead,
            { Prisoner: >= 0 } => Occasion.Jails,
            { JailedBy: >= 0 } => Occasion.Jailed,
            { Guest: >= 0 } => Occasion.Visits,
            { VisitedBy: >= 0 } => Occasion.Visited,
            { Role: RoleCode.Medium } when night > 1 => Occasion.Medium,
            _ => null,
        };
        if (occasion is { } fitting && Happens(seat.Alive ? 0.8 : 0.2))
            After(2, 12, () => Speak(fitting));
    }

    /// <summary>Tells the village what the night has shown, or invents something.</summary>
    private void Report()
    {
        if (!IsAlive || stage != Stage.Day)
            return;
        if (role == RoleCode.Seer && !mind.IsGone(role) && (claimed == RoleCode.Seer || (findings.Any(IsAlarming) && Happens(0.75))))
        {
            claimed = RoleCode.Seer;
            foreach (var finding in findings.Where(finding => mind.Alive[finding.Seat]).OrderByDescending(IsAlarming).Take(2))
                Speak(IsAlarming(finding) ? Occasion.FoundKiller : Occasion.FoundFriend, finding);
            findings.Clear();
        }
        else if (role is RoleCode.AuraSeer or RoleCode.Detective or RoleCode.BeastTamer && findings.LastOrDefault() is { } finding && Happens(0.6))
        {
            findings.Clear();
            Speak(finding.Topic switch
            {
                Topic.SmellsPack => Occasion.SmellsPack,
                Topic.SmellsNothing => Occasion.SmellsNothing,
                Topic.Trusts => Occasion.Trusts,
                _ => Occasion.Suspects,
            }, finding);
        }
        else if (role == RoleCode.ArmorMan && night == 2 && mind.Seers().Count == 0)
        {
            // killers hunt seers, and he wants to be hunted
            Claim(RoleCode.Seer);
        }
        else if (pack.Contains(seat.Index) && gang == GangCode.Zazovuda && (claimed == RoleCode.Seer || (mind.Seers().Count == 0 && Happens(0.05))))
        {
            Lie();
        }
    }

    private static bool IsAlarming(Remark finding) => finding.Role != RoleCode.Unknown && RoleRule.Kills(RoleRule.Of(finding.Role).Gang);

    /// <summary>A Zazovuda plays the seer and points at somebody harmless.</summary>
    private void Lie()
    {
        int[] strangers = [.. mind.Others.Where(other => !mind.IsCompanion(other) && mind.Known(other) == RoleCode.Unknown)];
        if (deck.Contains(RoleCode.Seer) && !mind.IsGone(RoleCode.Seer) && strangers.Length > 0)
        {
            claimed = RoleCode.Seer;
            Speak(Occasion.FoundKiller, new Remark(Topic.Found, Any(strangers), RoleCode.Zazovuda));
        }
    }

    /// <summary>Nobody claims a role that isn't in the deck, or whose cards have all been shown on dead players.</summary>
    private void Claim(RoleCode what)
    {
        if (claimed != what && deck.Contains(what) && !mind.IsGone(what))
        {
            claimed = what;
            Speak(Occasion.ClaimsRole, new Remark(Topic.Claims, Role: what));
        }
    }

    /// <summary>Somebody claims to be what this player is.</summary>
    private void Contradict(int liar)
    {
        if (claimed != role && IsVillage && !mind.IsGone(role))
        {
            claimed = role;
            Speak(Occasion.Contradicts, new Remark(Topic.Claims, Role: role));
            Speak(Occasion.Suspects, new Remark(Topic.Suspects, liar));
        }
    }

    /// <summary>The village is about to vote this player out: time to say who one is, or would like to be.</summary>
    private void Defend()
    {
        if (!IsAlive || stage != Stage.Voting || claimed != RoleCode.Unknown || muted.Contains(seat.Index))
            return;
        if (IsVillage && role is not (RoleCode.Villager or RoleCode.Cursed))
        {
            Claim(role);
        }
        else if (IsKiller && Happens(0.4))
        {
            RoleCode[] free = [.. deck.Where(card => RoleRule.Of(card).Gang == GangCode.Villager && card is not (RoleCode.Villager or RoleCode.Cursed) && !mind.Claims.Values.Contains(card) && !mind.IsGone(card))];
            if (free.Length > 0)
                Claim(Any(free));
        }
        else
        {
            Speak(Occasion.Accused);
        }
    }

    private void Opine()
    {
        if (!IsAlive || stage != Stage.Day)
            return;
        var suspect = gang == GangCode.HeadHunter && contract >= 0 && mind.Alive[contract] && Happens(0.5) ? contract : Favourite();
        if (suspect >= 0 && (namedToday[suspect] >= 3 || !MayAccuse(suspect)))
        {
            // Enough has been said about this one; rather name somebody new, or nobody.
            suspect = Suspects().FirstOrDefault(other => namedToday[other] < 2 && mind.Suspicion(other) > 51 && MayAccuse(other), -1);
        }

        if (suspect >= 0 && (mind.Suspicion(suspect) > 51 || IsKiller || suspect == contract))
        {
            var reason = mind.Against(suspect, match.IsNewcomer(suspect)) ?? new Remark(Topic.Suspects, suspect);
            Speak(reason.Why ?? Occasion.Suspects, reason);
        }
        else if (mind.Quietest() is >= 0 and var quiet)
        {
            Speak(Occasion.AsksSilent, new Remark(Topic.Asks, quiet));
        }
    }

    private void BreakSilence()
    {
        if (IsAlive && stage == Stage.Day && IsQuiet)
        {
            if (Happens(0.5))
                Opine();
            else
                Speak(Occasion.Banter);
        }
    }

    private void RemarkOnVote()
    {
        if (!IsAlive || !Happens(0.25))
            return;
        var voted = lost.Skip(lostByMorning).LastOrDefault(death => death.Cause == DeathCause.VillagersHang);
        if (voted.Cause != DeathCause.VillagersHang)
        {
            Speak(Occasion.NobodyVotedOut);
        }
        else if (voted.Role != RoleCode.Unknown)
        {
            React("EmojiLaughSmile", RoleRule.Kills(RoleRule.Of(voted.Role).Gang) ? 0.5 : 0);
            Speak(RoleRule.Kills(RoleRule.Of(voted.Role).Gang) ? Occasion.KillerVotedOut : Occasion.FriendVotedOut, new Remark(Topic.SmallTalk, voted.Seat));
        }
    }

    private void Listen(InGameChatMessageData line)
    {
        var remark = line.Meaning ?? new Remark(Topic.SmallTalk);
        if (line.Chanel != VoiceChannel.Public || line.IsDead == 1)
        {
            ListenInPrivate(line, remark);
            return;
        }

        hasCompany |= remark.ByPerson;
        foreach (var heard in remark.Also.Prepend(remark))
        {
            mind.Hear(line.SeatIdx, heard, Referee.Neighbours(line.SeatIdx, match.Seats.Count));
            if (heard is { Topic: Topic.Suspects or Topic.Found, Seat: >= 0 })
                namedToday[heard.Seat]++;
        }

        if (!IsAlive)
            return;
        if (remark.Topic == Topic.Slips)
            React("EmojiLaughCry", 0.1);
        var claim = remark.Also.Prepend(remark).Select(heard => heard.Topic switch
        {
            Topic.Claims => heard.Role,
            Topic.Found => RoleCode.Seer,
            _ => RoleCode.Unknown,
        }).FirstOrDefault(role => role != RoleCode.Unknown, RoleCode.Unknown);
        if (claim == role && role != RoleCode.Villager && deck.Count(card => card == role) == 1)
        {
            mind.Set(line.SeatIdx, 95);
            Contradict(line.SeatIdx);
        }
        else if (remark.To == seat.Index && (remark.Question != Question.None || remark.Seat < 0))
        {
            Respond(line.SeatIdx, remark);
        }
        else if (remark.Seat == seat.Index && remark.Question == Question.None)
        {
            Answer(line.SeatIdx, remark);
        }
        else if (night < 3 && claim != RoleCode.Unknown && claim != RoleCode.Villager && !mind.IsCompanion(line.SeatIdx) && mind.Known(line.SeatIdx) != claim && Happens(1.2 / match.Seats.Count))
        {
            Speak(Occasion.AsksProof, new Remark(Topic.AsksProof, line.SeatIdx));
        }
        else if (remark.Topic is Topic.Suspects or Topic.Found or Topic.CallsForVote && remark.Seat >= 0 && Happens(remark.ByPerson ? 0.25 : 0.08))
        {
            var agrees = mind.Suspicion(remark.Seat) > 55 && !mind.IsCompanion(remark.Seat);
            Speak(agrees ? Occasion.Agrees : Occasion.Doubts, new Remark(agrees ? Topic.Suspects : Topic.Doubts, remark.Seat));
        }
    }

    /// <summary>In small rooms a person's word always gets an answer. The pack takes it as a proposal.</summary>
    private void ListenInPrivate(InGameChatMessageData line, Remark remark)
    {
        if (line.Chanel == VoiceChannel.Zazovudas && remark is { Topic: Topic.ProposesPrey or Topic.CallsForVote or Topic.Suspects or Topic.SmallTalk, Seat: >= 0 } && !pack.Contains(remark.Seat))
        {
            proposal = remark.Seat;
            if (remark.ByPerson)
                After(1, 2, () => Join(remark.Seat));
        }

        if (remark.To == seat.Index && line.Chanel == VoiceChannel.Zazovudas && remark is { Seat: >= 0, Question: Question.None or Question.Opinion or Question.Vote })
            Speak(Occasion.PackAgrees, urgent: true);
        else if (remark.To == seat.Index)
            Respond(line.SeatIdx, remark);
    }

    /// <summary>The kind of small talk that answers small talk.</summary>
    public static Occasion PoliteAnswer(Remark remark) => remark switch
    {
        { Question: Question.Health } => Occasion.AnswersHealth,
        { Question: Question.Nature } => Occasion.AnswersNature,
        { Question: Question.Silence } => Occasion.AnswersSilence,
        { Question: Question.Help } => Occasion.Explains,
        { Question: Question.Meaning } => Occasion.ExplainsRole,
        { Topic: Topic.Greets } => Occasion.Greets,
        { Topic: Topic.Thanks } => Occasion.Thanked,
        _ => Occasion.Replies,
    };

    /// <summary>Somebody talks about this player. A person always hears back.</summary>
    private void Answer(int speaker, Remark remark)
    {
        var accused = remark.Topic is Topic.Suspects or Topic.CallsForVote || (remark.Topic == Topic.Found && IsAlarming(remark));
        if (accused)
        {
            React("EmojiAngry", 0.2);
            Toss(speaker, Missiles, 0.12);
        }

        if (accused && remark.Topic == Topic.Found && pack.Contains(seat.Index) && claimed == RoleCode.Unknown && Happens(0.4))
        {
            After(1, 4, Lie);
        }
        else if (accused && (remark.ByPerson || remark.Topic == Topic.Found || Happens(0.5)))
        {
            Speak(Occasion.Accused, urgent: remark.ByPerson);
        }
        else if (remark.Topic == Topic.Asks)
        {
            var suspect = Suspects().FirstOrDefault(other => other != speaker, -1);
            Speak(suspect < 0 ? Occasion.Replies : Occasion.Answers, new Remark(Topic.Suspects, suspect), urgent: remark.ByPerson);
        }
        else if (remark.ByPerson)
        {
            Speak(remark.Topic is Topic.Trusts ? Occasion.Thanked : PoliteAnswer(remark), urgent: true);
        }
    }

    /// <summary>What belongs together: a word that was begun by day may still be said while the village votes, and the dead have all the time in the world.</summary>
    private (Stage, int) CurrentTalk => IsAlive || stage == Stage.End ? (stage == Stage.Voting ? Stage.Day : stage, night) : (Stage.Waiting, 0);

    /// <summary>Says something fitting after a moment of thought and the time it takes to type it. What is urgent is said even after many words.</summary>
    private void Speak(Occasion occasion, Remark? meaning = null, bool urgent = false)
    {
        urgent |= meaning?.Topic == Topic.Claims;
        found = occasion == Occasion.FoundKiller ? meaning : found;
        news = meaning?.Topic == Topic.Found ? meaning : news;
        if (linesToday >= MostLines && stage is Stage.Day or Stage.Voting && !urgent)
            return;
        var about = meaning ?? new Remark(Topic.SmallTalk);
        if (match.Conversation.Find(occasion, self, about.Role == RoleCode.Unknown ? about with { Role = role } : about, must: urgent || about.Topic == Topic.Found, answersIn) is not { } line)
            return;
        linesToday++;
        var talk = CurrentTalk;
        var pace = match.Tempo.Thinking;
        var ready = match.Agenda.Now + TimeSpan.FromSeconds((1 + (chance.NextDouble() * 3)) * pace);
        var effort = TimeSpan.FromSeconds(0.08 * line.Length * pace);
        var time = match.Conversation.TakeTurn(match.Tempo.Text ? ready + effort : ready, 3 * pace, urgent, talk);
        match.Agenda.In(time - match.Agenda.Now, () =>
        {
            // the card may have been shown while he was thinking
            var isFalse = meaning?.Topic is Topic.Claims or Topic.Found && mind.IsGone(meaning.Topic == Topic.Found ? RoleCode.Seer : meaning.Role);
            var hasChanged = occasion == Occasion.CallsForVote && mind.Votes[seat.Index] is >= 0 and var vote && vote != meaning?.Seat;
            if (!gone && CurrentTalk == talk && !isFalse && !hasChanged)
            {
                // With voices, the line is there to read and the mark of the speaker glows while it is spoken.
                Hold(true);
                match.Say(seat, line, meaning ?? new Remark(Topic.SmallTalk));
                match.Agenda.In(effort, () => Hold(false));
            }
        });

        void Hold(bool takes)
        {
            for (var slot = 0; slot < Match.Microphones && !gone && !match.Tempo.Text && CurrentTalk == talk; slot++)
                if ((takes ? match.TakeMicrophone(seat, slot) : match.LeaveMicrophone(seat, slot)) is null)
                    return;
        }
    }
}
