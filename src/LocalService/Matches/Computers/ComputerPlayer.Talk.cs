namespace Duskhollow.LocalService;

/// <summary>What a computer player says, and what it makes of what others say.</summary>
internal sealed partial class ComputerPlayer
{
    /// <summary>How likely a player says something that he shouldn't have, in a day. Attentive people can use it.</summary>
    private double Slippery => gang == GangCode.Zazovuda ? 0.08 : role == RoleCode.Fool ? 0.1 : 0.05;

    // with few players everybody talks more, or the days get long
    private const int SmallVillage = 10;
    private const int FewPlayers = 5;

    /// <summary>After so many seconds somebody says something.</summary>
    private const double LongestSilence = 4;

    /// <summary>In so many seconds before the vote everybody says whom he means to vote for, until somebody else does.</summary>
    private const double LastWords = 20;

    private readonly List<Remark> findings = [];
    private readonly List<(int Seat, DeathCause Cause, RoleCode Role)> lost = [];

    /// <summary>How often each player was accused today, and whom this one has accused himself.</summary>
    private readonly int[] namedToday;
    private readonly HashSet<int> accusedToday = [];

    /// <summary>Whom somebody has asked for his opinion today.</summary>
    private readonly HashSet<int> askedToday = [];

    /// <summary>The last killer whom this player has found, or says so.</summary>
    private Remark? found;

    /// <summary>What this player has told last about a look at somebody.</summary>
    private Remark? news;
    private int linesToday;

    /// <summary>A person has said something today.</summary>
    private bool hasCompany;
    private int lostByNightfall;

    /// <summary>Who has come back to life last night; else -1.</summary>
    private int returned = -1;
    private int lostByMorning;
    private RoleCode claimed = RoleCode.Unknown;

    /// <summary>Whether this player has said his last word before the vote.</summary>
    private bool hasUrged;

    /// <summary>Whether he has tried to save himself in the vote.</summary>
    private bool hasPleaded;

    private bool IsQuiet => match.Agenda.Now - match.Conversation.QuietSince(CurrentTalk) > TimeSpan.FromSeconds(LongestSilence * match.Tempo.Thinking);

    private int MostLines => (self.Mood == Mood.Shy ? 2 : 3) + (mind.Others.Count() < FewPlayers ? 1 : 0);

    private void PlanTalk()
    {
        linesToday = 0;
        hasCompany = hasUrged = hasPleaded = false;
        Array.Clear(namedToday);
        accusedToday.Clear();
        askedToday.Clear();
        var vote = stageSeconds / match.Tempo.Thinking;
        var dayEnds = Math.Max(10, vote * 0.85);
        (int Seat, DeathCause Cause, RoleCode Role)[] tonight = [.. lost.Skip(lostByNightfall).Where(death => !mind.Alive[death.Seat])];
        lostByMorning = lost.Count;
        var living = mind.Others.Count() + 1.0;
        var morning = night == 1 && match.HasFirstMatch && Happens(0.4) ? Occasion.CheersNewcomer
            : night == 1 && Happens(0.6) ? Occasion.FirstDay
            : living <= 4 && night > 1 ? Occasion.FewLeft
            : returned >= 0 && returned != seat.Index && Happens(0.5) ? Occasion.Revived
            : tonight.Length > 0 ? Occasion.DeathAtNight
            : Occasion.QuietNight;
        var news = morning == Occasion.DeathAtNight ? new Remark(Topic.SmallTalk, Any(tonight).Seat)
            : morning == Occasion.Revived ? new Remark(Topic.SmallTalk, returned) : null;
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
        if (Happens(IsPushing ? 1 : 0.55))
            After(10, dayEnds, Opine);
        for (var listens = 0.0; listens < 24; listens += living)
            After(2, dayEnds, BreakSilence);
        for (var left = LastWords; left > 4; left -= 2)
            After(vote - left, vote - left + 2, Urge);
        if (Happens(Slippery))
        {
            After(4, dayEnds, () =>
            {
                // who has told his role watches his tongue
                if (claimed == RoleCode.Unknown)
                    Speak(Occasion.Slips, new Remark(Topic.Slips));
            });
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
        returned = -1;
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
        if (mind.Claims.Where(claim => claim.Value == role && mind.Alive[claim.Key] && deck.Count(card => card == role) == 1).Select(claim => claim.Key).FirstOrDefault(-1) is >= 0 and var liar)
            Contradict(liar);
        if (role == RoleCode.Seer && !mind.IsGone(role) && (claimed == RoleCode.Seer || (findings.Any(IsAlarming) && Happens(0.75 - (0.35 * match.Whim)))))
        {
            claimed = RoleCode.Seer;
            foreach (var finding in findings.Where(finding => mind.Alive[finding.Seat]).OrderByDescending(IsAlarming).Take(2))
                Speak(NewsOf(finding), finding);
            findings.Clear();
        }
        else if (role is RoleCode.AuraSeer or RoleCode.Detective or RoleCode.BeastTamer && findings.LastOrDefault() is { } finding && Happens(0.6 - (0.2 * match.Whim)))
        {
            findings.Clear();
            Speak(finding.Topic switch
            {
                Topic.SmellsPack => Occasion.SmellsPack,
                Topic.SmellsNothing => Occasion.SmellsNothing,
                Topic.SameSide => Occasion.SameSide,
                Topic.OtherSides => Occasion.OtherSides,
                Topic.Trusts => Occasion.Trusts,
                _ => Occasion.Suspects,
            }, finding);
        }
        else if (role == RoleCode.ArmorMan && night == 2 && mind.Seers().Count == 0)
        {
            // killers hunt seers, and he wants to be hunted
            Claim(RoleCode.Seer);
        }
        else if (pack.Contains(seat.Index) && gang == GangCode.Zazovuda && (claimed == RoleCode.Seer || (mind.Seers().Count == 0 && mind.Unclaimed(RoleCode.Seer) > 0 && Happens(0.05))))
        {
            Lie();
        }
    }

    private static Occasion NewsOf(Remark finding) => IsAlarming(finding) ? Occasion.FoundKiller : RoleRule.Of(finding.Role).Gang == GangCode.Villager ? Occasion.FoundFriend : Occasion.FoundLoner;

    private static bool IsAlarming(Remark finding) => finding.Role != RoleCode.Unknown && RoleRule.Kills(RoleRule.Of(finding.Role).Gang);

    /// <summary>A Zazovuda plays the seer and points at somebody harmless.</summary>
    private void Lie()
    {
        int[] strangers = [.. mind.Others.Where(other => !mind.IsCompanion(other) && mind.Known(other) == RoleCode.Unknown)];
        var isTaken = mind.Claims.Any(claim => claim.Value == RoleCode.Seer && mind.IsCompanion(claim.Key) && mind.Alive[claim.Key]);
        if (mind.Unseen(RoleCode.Seer) > 0 && !isTaken && strangers.Length > 0)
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
        if (!IsAlive || stage != Stage.Voting || hasPleaded || muted.Contains(seat.Index))
            return;
        hasPleaded = true;
        if (role == RoleCode.Fool && Happens(0.5))
        {
            Speak(Occasion.Slips, new Remark(Topic.Slips));
        }
        else if (IsVillage && role is not (RoleCode.Villager or RoleCode.Cursed) && claimed == RoleCode.Unknown)
        {
            Claim(role);
        }
        else if (IsKiller && claimed == RoleCode.Unknown && Happens(0.7) && deck.Where(IsFree).ToArray() is { Length: > 0 } free)
        {
            Claim(Any(free));
        }
        else
        {
            Speak(Occasion.Accused);
        }
    }

    /// <summary>A card of the village that a liar can claim, as far as he knows.</summary>
    private bool IsFree(RoleCode card) => RoleRule.Of(card).Gang == GangCode.Villager && card is not (RoleCode.Villager or RoleCode.Cursed) && mind.Unclaimed(card) > 0;

    private void Opine()
    {
        if (!IsAlive || stage != Stage.Day)
            return;
        var suspect = Favourite();
        if (suspect >= 0 && namedToday[suspect] < 3 && !accusedToday.Contains(suspect) && IsSure(suspect) && MayAccuse(suspect))
            Accuse(suspect);
        else if (mind.Quietest() is >= 0 and var quiet && !askedToday.Contains(quiet))
            Speak(Occasion.AsksSilent, new Remark(Topic.Asks, quiet));
    }

    /// <summary>Names somebody, with the best that can be said against him.</summary>
    private void Accuse(int suspect)
    {
        if (found?.Seat == suspect && claimed == RoleCode.Seer)
        {
            Speak(Occasion.FoundKiller, found);
            return;
        }

        var reason = mind.Against(suspect, match.IsNewcomer(suspect));
        if (reason is null || mind.IsWornOut(reason))
            reason = new Remark(Topic.Suspects, suspect);
        Speak(reason.Why ?? Occasion.Suspects, reason);
    }

    /// <summary>The vote is near, and nobody says anything: time to name a name.</summary>
    private void Urge()
    {
        if (!IsAlive || stage != Stage.Day || hasUrged || match.Conversation.QuietSince(CurrentTalk) > match.Agenda.Now)
            return;
        hasUrged = true;
        if (Choice() is >= 0 and var suspect)
            Speak(Occasion.Urges, new Remark(Topic.CallsForVote, suspect), isLast: true);
        else
            Speak(Occasion.Banter, isLast: true);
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
        else if (voted.Role != RoleCode.Unknown && RoleRule.Kills(RoleRule.Of(voted.Role).Gang))
        {
            React("EmojiLaughSmile", 0.5);
            Speak(Occasion.KillerVotedOut, new Remark(Topic.SmallTalk, voted.Seat));
        }
        else if (voted.Role != RoleCode.Unknown && RoleRule.Of(voted.Role).Gang == GangCode.Villager)
        {
            Speak(Occasion.FriendVotedOut, new Remark(Topic.SmallTalk, voted.Seat));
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
            mind.Hear(line.SeatIdx, heard, Looks.Neighbours(line.SeatIdx, match.Seats.Count));
            if (heard is { Topic: Topic.Suspects or Topic.CallsForVote or Topic.Found, Seat: >= 0 } && ++namedToday[heard.Seat] >= 2)
                GiveUp(heard.Seat, Sacrifice);
            if (heard is { Topic: Topic.Asks, Seat: >= 0 })
                askedToday.Add(heard.Seat);
            if (heard.Topic == Topic.Claims && stage == Stage.Voting)
                After(0.8, 2.5, () => Reconsider(line.SeatIdx));
        }

        if (!IsAlive)
            return;
        var living = mind.Others.Count() + 1;
        if (remark.Topic == Topic.Slips)
            React("EmojiLaughCry", 0.1);
        var claim = remark.Also.Prepend(remark).Select(heard => heard.Topic switch
        {
            Topic.Claims => heard.Role,
            Topic.Found => RoleCode.Seer,
            _ => RoleCode.Unknown,
        }).FirstOrDefault(role => role != RoleCode.Unknown, RoleCode.Unknown);
        if (claim == RoleCode.Seer && IsKiller && mind.Hunch < 0 && !mind.IsCompanion(line.SeatIdx) && Happens(0.3))
        {
            // killers would rather see a seer go than anybody else
            mind.Hunch = line.SeatIdx;
        }

        if (claim == role && deck.Count(card => card == role) == 1)
        {
            mind.Set(line.SeatIdx, 95);

            // some keep their cover until the morning
            if (stage != Stage.Voting || Happens(0.6 - (0.3 * match.Whim)))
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
        else if (claim != RoleCode.Unknown && RoleRule.Kills(RoleRule.Of(claim).Gang))
        {
            if (mind.Suspicion(line.SeatIdx) is var doubt && Happens(2.0 / living))
                Speak(doubt < 50 ? Occasion.SmellsFool : Occasion.Confession, new Remark(doubt < 50 ? Topic.Doubts : Topic.Suspects, line.SeatIdx, claim));
        }
        else if (night < 3 && claim != RoleCode.Unknown && claim != RoleCode.Villager && !mind.IsCompanion(line.SeatIdx) && mind.Known(line.SeatIdx) != claim && Happens(1.2 / match.Seats.Count))
        {
            Speak(Occasion.AsksProof, new Remark(Topic.AsksProof, line.SeatIdx));
        }
        else if (IsAccusation(remark) && Happens(Attention(remark, living)))
        {
            Comment(remark.Seat);
        }
    }

    /// <summary>How likely somebody takes up an accusation. A person is heard; what he says to have seen is weighed longer, above all where few could confirm it.</summary>
    private static double Attention(Remark remark, int living) => (remark.ByPerson, remark.Topic) switch
    {
        (true, Topic.Found) => 0.04 * (living - 4),
        (true, _) => 0.2,
        (false, Topic.Found) => 0.04,
        _ => 0.08,
    };

    /// <summary>Takes a side when somebody is accused. Who agrees has found his suspect, and votes for him; that's how words win people over.</summary>
    private void Comment(int accused)
    {
        if (accusedToday.Contains(accused))
            return;
        var mine = Favourite();
        var isOpen = mind.Hunch < 0 && (mine < 0 || mind.Suspicion(mine) < Mind.Proof) && mind.Suspicion(accused) > 50;
        if (mine == accused || (isOpen && !mind.IsCompanion(accused) && MayAccuse(accused)))
            Speak(Occasion.Agrees, new Remark(Topic.Suspects, accused));
        else if (mind.Doubt(accused) < 55 && (!mind.IsCompanion(accused) || Happens(0.5)))
            Speak(Occasion.Doubts, new Remark(Topic.Doubts, accused));
    }

    /// <summary>In small rooms a person's word always gets an answer. The pack takes it as a proposal.</summary>
    private void ListenInPrivate(InGameChatMessageData line, Remark remark)
    {
        if (line.Chanel == VoiceChannel.Zazovudas && remark is { Topic: Topic.ProposesPrey or Topic.CallsForVote or Topic.Suspects or Topic.SmallTalk, Seat: >= 0 } && !pack.Contains(remark.Seat))
        {
            proposal = spoken = remark.Seat;
            if (remark.ByPerson)
                After(1, 2, () => Join(remark.Seat));
        }

        if (remark.To == seat.Index && line.Chanel == VoiceChannel.Zazovudas && remark is { Seat: >= 0, Question: Question.None or Question.Opinion or Question.Vote })
        {
            // "Let's bite Leander" is agreed to only by who doesn't hunt somebody else
            var prey = packVotes.GetValueOrDefault(seat.Index, -1);
            if (Follows(remark.Seat) || prey < 0 || prey == remark.Seat || !mind.Alive[prey])
                Speak(Occasion.PackAgrees, urgent: true);
            else
                Speak(Occasion.PackProposes, new Remark(Topic.ProposesPrey, prey), urgent: true);
        }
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
            var suspect = Suspect();
            if (suspect < 0)
                Speak(Occasion.Replies, urgent: remark.ByPerson);
            else if (remark.ByPerson || !accusedToday.Contains(suspect))
                Speak(suspect == speaker ? Occasion.DoubtsAsker : Occasion.Answers, new Remark(Topic.Suspects, suspect), urgent: remark.ByPerson);
        }
        else if (remark.ByPerson)
        {
            Speak(remark.Topic is Topic.Trusts ? Occasion.Thanked : PoliteAnswer(remark), urgent: true);
        }
    }

    /// <summary>What belongs together: a word that was begun by day may still be said while the village votes, and the dead have all the time in the world.</summary>
    private (Stage, int) CurrentTalk => IsAlive || stage == Stage.End ? (stage == Stage.Voting ? Stage.Day : stage, night) : (Stage.Waiting, 0);

    /// <summary>
    /// Says something fitting after a moment of thought and the time it takes to type it; false when he has no words.
    /// What is <paramref name="urgent"/> is an answer: it doesn't queue, and doesn't count. The last word before a vote doesn't, either.
    /// </summary>
    private bool Speak(Occasion occasion, Remark? meaning = null, bool urgent = false, bool isLast = false)
    {
        urgent |= meaning?.Topic == Topic.Claims;
        found = occasion == Occasion.FoundKiller ? meaning : found;
        news = meaning?.Topic == Topic.Found ? meaning : news;
        var isPublic = stage is Stage.Day or Stage.Voting;
        if (isPublic && ((IsAlive && muted.Contains(seat.Index)) || (linesToday >= MostLines && !urgent && !isLast)))
            return false;
        var about = meaning ?? new Remark(Topic.SmallTalk);
        var talk = CurrentTalk;
        var pace = match.Tempo.Thinking;

        // "I think so too" is only understood by whoever still has the other words in his ear
        var named = occasion is Occasion.Agrees or Occasion.Doubts or Occasion.AsksProof && match.Conversation.QuietSince(talk) > match.Agenda.Now + TimeSpan.FromSeconds(3.1 * pace);
        if (match.Conversation.Find(occasion, self, about.Role == RoleCode.Unknown ? about with { Role = role } : about, must: urgent || about.Topic == Topic.Found, answersIn, named) is not { } line)
            return false;
        linesToday += urgent || isLast ? 0 : 1;
        var accuses = IsAccusation(about);
        if (accuses && about.Seat != sacrifice)
            mind.Hunch = about.Seat;
        if (accuses)
            accusedToday.Add(about.Seat);

        // who is about to be voted out doesn't choose his words
        var hurries = stage == Stage.Voting && about.Topic == Topic.Claims;
        var ready = match.Agenda.Now + TimeSpan.FromSeconds((hurries ? 0.5 : 1 + (chance.NextDouble() * 3)) * pace);
        var effort = TimeSpan.FromSeconds((hurries ? 0.03 : 0.08) * line.Length * pace);
        var time = match.Conversation.TakeTurn(match.Tempo.Text ? ready + effort : ready, 3 * pace, urgent, talk);
        match.Agenda.In(time - match.Agenda.Now, () =>
        {
            if (hurries && about.Role != role && mind.Unclaimed(about.Role) <= 0)
            {
                // another liar was quicker
                claimed = RoleCode.Unknown;
                return;
            }

            // the card may have been shown while he was thinking
            var isFalse = about.Topic is Topic.Claims or Topic.Found && mind.IsGone(about.Topic == Topic.Found ? RoleCode.Seer : about.Role);
            var hasChanged = accuses && !urgent && about.Topic != Topic.Found && (Favourite() != about.Seat || (mind.Votes[seat.Index] is >= 0 and var vote && vote != about.Seat));
            hasChanged |= about.Topic == Topic.Doubts && mind.Votes[seat.Index] == about.Seat;
            var isAsked = about.Topic == Topic.Asks && !urgent && !askedToday.Add(about.Seat);
            if (!gone && CurrentTalk == talk && !isFalse && !hasChanged && !isAsked)
            {
                // With voices, the line is there to read and the mark of the speaker glows while it is spoken.
                Hold(true);
                mind.Say(about);
                match.Say(seat, line, about);
                match.Agenda.In(effort, () => Hold(false));
            }
        });
        return true;

        void Hold(bool takes)
        {
            for (var slot = 0; slot < Match.Microphones && !gone && !match.Tempo.Text && CurrentTalk == talk; slot++)
                if ((takes ? match.TakeMicrophone(seat, slot) : match.LeaveMicrophone(seat, slot)) is null)
                    return;
        }
    }

    private static bool IsAccusation(Remark remark) => remark.Seat >= 0 && (remark.Topic is Topic.Suspects or Topic.CallsForVote || (remark.Topic == Topic.Found && IsAlarming(remark)));
}
