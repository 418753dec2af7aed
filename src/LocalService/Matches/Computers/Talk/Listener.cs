namespace Duskhollow.LocalService;

/// <summary>What a computer player makes of what others say. What he answers to people stands in "Listener.Answers.cs".</summary>
internal sealed partial class Listener(Situation my, Voter voter, Tongue tongue, Cover cover, Hunt hunt, Gestures gestures)
{
    private const int FewPlayers = 5;

    /// <summary>How often somebody comes forward in a small village that calls for his card.</summary>
    private const double Candour = 0.8;

    /// <summary>How likely somebody lets go of whoever has only called himself a killer for a joke.</summary>
    private const double Humour = 0.6;

    /// <summary>How often a Fool speaks up for somebody who is accused.</summary>
    private const double Meddling = 0.6;

    /// <summary>How often each player was accused today.</summary>
    public int[] NamedToday { get; } = new int[my.Match.Players.Count];

    /// <summary>Whom he has reminded today of the card that he says he has.</summary>
    private readonly HashSet<int> reminded = [];

    /// <summary>A person has said something today.</summary>
    public bool HasCompany { get; private set; }

    public void BeginDay()
    {
        Array.Clear(NamedToday);
        reminded.Clear();
        HasCompany = false;
    }

    public void Listen(InGameChatMessageData line)
    {
        var remark = line.Meaning ?? new Remark(Topic.SmallTalk);
        (tongue.Speaker, tongue.Asker) = (line.SeatIdx, remark.ByPerson ? line.SeatIdx : -1);
        if (line.Chanel == VoiceChannel.Public && line.IsDead == 0)
            React(line.SeatIdx, remark);
        else if (!(line.Chanel == VoiceChannel.Zazovudas && hunt.Hear(remark)))
            ListenInPrivate(line, remark);
        tongue.Speaker = tongue.Asker = -1;
    }

    /// <summary>In small rooms a person's word always gets an answer.</summary>
    private void ListenInPrivate(InGameChatMessageData line, Remark remark)
    {
        if (remark.To == my.Seat.Index)
            Respond(line.SeatIdx, remark);
        else if (!my.IsAlive && line.IsDead == 0 && (!remark.ByPerson || remark.Topic is Topic.AsksSuspect or Topic.Claims || remark.Chat == "Greets"))
            tongue.AnswerMedium(line.SeatIdx, voter.Suspect());
    }

    private void React(int speaker, Remark remark)
    {
        Remark[] said = [.. remark.Also.Prepend(remark)];
        HasCompany |= remark.ByPerson;
        var onlyJoked = Array.Exists(said, static said => said.Topic == Topic.Recants) && my.Mind.HasOnlyConfessed(speaker);
        foreach (var heard in said.OrderBy(static said => said.Topic switch { Topic.Recants => 0, Topic.Claims => 1, _ => 2 }))
            Weigh(speaker, heard, remark.ByPerson);
        if (onlyJoked)
        {
            tongue.Pardon(speaker);
            if (my.Happens(Humour))
                voter.Pardon(speaker);
        }

        // when all is over, the dead are asked, too
        if (!my.IsAlive && (my.Stage != Stage.End || remark.To != my.Seat.Index))
            return;
        var living = my.Mind.Others.Count() + 1;
        if (remark.Topic == Topic.Slips)
        {
            gestures.React("EmojiLaughCry", 0.1);
            if (remark.Why == Occasion.Slips && !my.Mind.IsCompanion(speaker) && my.Happens(1.5 / living))
                tongue.Speak(Occasion.CatchesSlip, answers: true);
        }

        var claim = said.Select(static heard => heard.Topic switch { Topic.Claims => heard.Role, Topic.Found => RoleCode.Seer, _ => RoleCode.Unknown }).FirstOrDefault(static role => role != RoleCode.Unknown, RoleCode.Unknown);
        if ((claim == RoleCode.Seer && my.IsKiller && my.Mind.Hunch < 0 && !my.Mind.IsCompanion(speaker) && my.Happens(0.3))
            || (claim != RoleCode.Unknown && claim == tongue.Claimed && my.Deck.Count(card => card == claim) == 1 && !my.Mind.IsCompanion(speaker)))
        {
            // killers would rather see a seer go than anybody else, and of two who claim a card one has to
            my.Mind.Hunch = speaker;
        }

        var wish = remark.ByPerson ? Array.Find(said, static heard => heard.Topic is Topic.AsksGuard or Topic.AsksStrike) : null;
        if (wish is not null)
            HearWish(speaker, wish with { To = remark.To });
        if (claim == my.Role && my.Deck.Count(card => card == my.Role) == 1 && !my.HasDouble)
            HearThief(speaker, remark, living);
        else if (remark is { ByPerson: true, Topic: Topic.CallsForVote, Seat: >= 0 } && remark.To == my.Seat.Index && remark.Seat != my.Seat.Index && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting })
            Join(speaker, remark.Seat);
        else if (remark.ByPerson && remark.To == my.Seat.Index && !(remark.IsAccusation && remark.Seat == my.Seat.Index && my.Stage != Stage.End))
            Respond(speaker, remark);
        else if (remark.Seat == my.Seat.Index && remark.Topic != Topic.SmallTalk)
            Answer(speaker, remark);
        else if (remark.ByPerson && my.Stage is Stage.Day or Stage.Voting && Array.Find(said, heard => heard.IsAccusation && heard.Seat == my.Seat.Index) is { } charge)
            Answer(speaker, charge with { ByPerson = true });
        else if (remark is { ByPerson: true, Topic: Topic.Trusts, Seat: >= 0 } && tongue.HasTold(remark.Seat) && my.Mind.Alive[remark.Seat])
            tongue.Remind(remark.Seat);
        else if (remark is { ByPerson: true, Topic: Topic.AsksHolder or Topic.AsksSeen } && (living <= FewPlayers + 1 || my.HidesKiller) && remark.Role == my.Role && my.HasVillageCard && tongue.Claimed == RoleCode.Unknown && my.Happens(Candour))
            // so few are left that hiding helps nobody, or he has waited for somebody who listens
            cover.Claim(my.Role);
        else if (!HearClaim(speaker, remark, claim, living) && Array.Find(said, static heard => heard.IsAccusation) is { } accusation && my.Mind.Alive[accusation.Seat] && my.Happens(my.IsFool ? Meddling : Attention(accusation.Topic, remark.ByPerson)))
            Comment(speaker, accusation);
    }

    /// <summary>What a word changes in his mind, and in his vote.</summary>
    private void Weigh(int speaker, Remark heard, bool byPerson)
    {
        my.Mind.Hear(speaker, heard with { ByPerson = byPerson }, Looks.Neighbours(speaker, my.Match.Seats.Count));
        if (heard.IsAccusation && ++NamedToday[heard.Seat] >= 2)
            voter.GiveUp(heard.Seat, Voter.Sacrifice);
        if (heard is { Topic: Topic.Found, IsAlarming: true })
            tongue.HearNews(heard.Seat);
        if (heard is { IsQuestion: true, Seat: >= 0 })
            tongue.AskedToday.Add(heard.Seat);
        if (heard.IsAccusation)
            tongue.AskedToday.Add(speaker);
        tongue.IsUnderWay |= heard.IsAccusation || heard.Topic is Topic.Claims or Topic.Found;

        // nobody turns on whoever has just cleared him, or speaks ill of whoever has spoken up for him
        if (heard is { Topic: Topic.Found, IsAlarming: false } && heard.Seat == my.Seat.Index && my.IsVillage && voter.Witnesses.Add(speaker))
            voter.Spared.Add(speaker);
        else if (heard is { Topic: Topic.Found, IsAlarming: false, Seat: >= 0 } && (byPerson || my.Stage == Stage.Voting))
            voter.HearCleared(speaker, heard.Seat);
        else if (heard is { Topic: Topic.Found, IsAlarming: true, Seat: >= 0 } && (byPerson || my.Mind.IsAlly(speaker)))
            voter.HearFound(speaker, heard.Seat);
        else if (heard.Topic is Topic.Doubts or Topic.Trusts && heard.Seat == my.Seat.Index)
            voter.Friends.Add(speaker);

        // "you got me, I'm a wolf", while all vote for others; but it may be a joke
        if (heard is { Topic: Topic.Claims, IsAlarming: true } && byPerson && my is { IsVillage: true, Stage: Stage.Voting } && my.Mind.Unseen(RoleCode.Fool) <= 0 && my.Happens(Candour))
        {
            my.After(3, 3, () =>
            {
                if (my.Mind.HasTold(speaker))
                    voter.TurnOn(speaker);
            });
        }

        if (heard.Topic == Topic.Claims && (my.Stage == Stage.Voting || MayHang(speaker)))
            voter.HearClaim(speaker);
    }

    /// <summary>Whether somebody may be voted out today: several have named him or vote for him already.</summary>
    private bool MayHang(int seat) => NamedToday[seat] * 3 >= my.Mind.Others.Count() || my.Mind.Votes.Contains(seat);

    /// <summary>Somebody claims this player's own card.</summary>
    private void HearThief(int speaker, Remark remark, int living)
    {
        my.Mind.Set(speaker, 95);
        voter.Spared.Remove(speaker);

        // a Cursed who wants to be somebody else has been bitten
        if (my.Mind.Known(speaker) == RoleCode.Cursed)
            my.Mind.Learn(speaker, RoleCode.Zazovuda);

        // who has told it already answers whoever calls him a killer for it; some keep their cover until the morning, unless there may be none, but no Seer
        if (tongue.Claimed == my.Role && remark is { ByPerson: true, IsAccusation: true } && remark.Seat == my.Seat.Index)
        {
            if (my.Mind.Against(speaker) is { Why: Occasion.ReasonRival } rival)
                tongue.Speak(Occasion.ReasonRival, rival, urgent: true);
            else
                Answer(speaker, remark);
        }
        else if (my.Stage != Stage.Voting || my.Role == RoleCode.Seer || living <= FewPlayers || my.Happens(0.6 - (0.3 * my.Match.Whim)))
        {
            cover.Contradict(speaker);
            voter.TurnOn(speaker);
        }
    }

    /// <summary>Somebody says who he is, or denies that another one can be it; false when there is nothing to say to that.</summary>
    private bool HearClaim(int speaker, Remark remark, RoleCode claim, int living)
    {
        var isStranger = !my.Mind.IsCompanion(speaker);
        if (claim != RoleCode.Unknown && RoleRule.Kills(RoleRule.Of(claim).Gang))
        {
            // whose card is known only jokes
            if (my.Mind.Known(speaker) == RoleCode.Unknown && my.Happens((remark.ByPerson ? 1.0 : 2.0) / living))
                HearConfession(speaker, claim);
        }
        else if (claim != RoleCode.Unknown && isStranger && my.Mind.Against(speaker) is { Why: Occasion.ReasonBelated } belated)
        {
            if (my.Happens(3.0 / living))
                tongue.Speak(Occasion.ReasonBelated, belated);
        }
        else if (claim != RoleCode.Unknown && tongue.HasTold(speaker))
        {
            // he has seen the card, or says so: he needs no proof
            tongue.Remind(speaker, urgent: true);
        }
        else if (claim != RoleCode.Unknown && voter.Ballot == speaker && !my.Match.Conversation.IsConvincing(speaker) && my.Happens(1.5 / my.Mind.VotersOf(speaker).Count()))
        {
            // nobody changes his vote, and somebody says why
            tongue.Speak(Occasion.AsksProof, new Remark(Topic.AsksProof, speaker), urgent: true);
        }
        else if (my.Night < 3 && (claim is not (RoleCode.Unknown or RoleCode.Villager) || remark.IsRescue) && isStranger && my.Mind.Known(speaker) == RoleCode.Unknown && my.Happens(1.2 / my.Match.Seats.Count))
        {
            tongue.Speak(Occasion.AsksProof, new Remark(Topic.AsksProof, speaker));
        }
        else if (my.Mind.Rebut(speaker, remark) is { } invention)
        {
            if (isStranger && my.Happens(3.0 / living))
                tongue.Speak(Occasion.ReasonMadeUp, invention);
        }
        else
        {
            return false;
        }

        return true;
    }

    /// <summary>Somebody calls himself a killer: he means it, or he is the Fool.</summary>
    private bool HearConfession(int speaker, RoleCode role, bool asked = false)
    {
        var isFool = my.Mind.Suspicion(speaker) < 50 && my.Mind.Unseen(RoleCode.Fool) > 0;
        return tongue.Speak(isFool ? Occasion.SmellsFool : Occasion.Confession, new Remark(isFool ? Topic.Doubts : Topic.Suspects, speaker, my.Deck.Contains(role) ? role : RoleCode.Zazovuda), urgent: asked);
    }

    /// <summary>How likely somebody takes up an accusation. A person is heard, and a Seer among them even more.</summary>
    private static double Attention(Topic accusation, bool byPerson) => (byPerson, accusation) switch
    {
        (true, Topic.Found) => 0.42,
        (true, _) => 0.25,
        (false, Topic.Found) => 0.04,
        _ => 0.08,
    };

    /// <summary>Takes a side when somebody is accused. Who agrees has found his suspect, and votes for him; that's how words win people over.</summary>
    private void Comment(int speaker, Remark accusation)
    {
        // "nice story" answers only who has told one, and nobody nods at a reproach that he deserves himself
        var accused = accusation.Seat;
        var isSeen = accusation.Topic == Topic.Found;
        var isBare = !isSeen && accusation is { Why: null or Occasion.Guesses or Occasion.JoinsVote or Occasion.ReasonContested };
        if (tongue.StanceOn(speaker) == false || tongue.AccusedToday.Contains(accused) || my.Mind.IsShownKiller(accused) || !my.Mind.IsFair(accusation))
            return;
        if (my.IsFool && my.Happens(Meddling))
        {
            // whoever speaks up for a killer is remembered
            Object();
            return;
        }

        var mine = voter.Favourite();
        var isOpen = my.Mind.Hunch < 0 && (mine < 0 || my.Mind.Suspicion(mine) < Mind.Proof) && my.Mind.Suspicion(accused) > 50;
        var joins = mine == accused || (isOpen && !my.Mind.IsCompanion(accused) && voter.MayAccuse(accused));
        if (tongue.HasTold(accused) || (joins && my.Mind.HasAccused(accused)))
            tongue.Accuse(accused);
        else if (joins && !my.Mind.HasDefended(accused))
            tongue.Speak(Occasion.Agrees, new Remark(Topic.Suspects, accused), named: isBare);
        else if (!joins && my.Mind.Doubt(accused) < 55 && !my.Mind.IsDisputed(accused) && !my.Mind.WasAgainst(accused) && !my.Mind.IsAccusedBy(accused) && (!my.Mind.IsCompanion(accused) || my.Happens(0.5)))
            Object();

        // a feeling is met with doubts, a reason with an excuse, and a look into the night with the question of proof
        void Object() => _ = isSeen && tongue.HasTold(speaker) ? tongue.Remind(speaker)
            : isSeen ? tongue.Speak(Occasion.AsksProof, new Remark(Topic.AsksProof, speaker))
            : tongue.Speak(isBare ? Occasion.Doubts : Occasion.Excuses, new Remark(Topic.Doubts, accused), named: true);
    }

    /// <summary>Somebody talks about this player. A person always hears back.</summary>
    private void Answer(int speaker, Remark remark)
    {
        if (remark.IsAccusation)
        {
            gestures.React("EmojiAngry", 0.2);
            gestures.Toss(speaker, Gestures.Missiles, 0.12);
        }

        if (remark.IsAccusation && remark.Topic == Topic.Found && my.Pack.Contains(my.Seat.Index) && tongue.Claimed == RoleCode.Unknown && my.Happens(0.4))
        {
            my.After(1, 4, () =>
            {
                tongue.Speaker = speaker;
                if (!cover.Lie())
                    tongue.Speak(Occasion.Accused, urgent: true);
                tongue.Speaker = -1;
            });
        }
        else if (remark.IsAccusation && my.Mind.IsShownKiller(my.Seat.Index))
        {
            // everybody has seen his card
            if (remark.ByPerson)
                cover.TellRole();
        }
        else if (remark is { IsAccusation: true, Why: Occasion.ReasonVoted or Occasion.ReasonAccused or Occasion.ReasonDefended, Other: >= 0 })
        {
            // what he did can't be denied, and whoever talks about something else dodges
            tongue.Speak(Occasion.Regrets, new Remark(Topic.SmallTalk, remark.Other), answers: true);
        }
        else if (remark.Why == Occasion.ReasonSilent)
        {
            tongue.Speak(Occasion.AnswersSilence, answers: true);
        }
        else if (remark.IsAccusation && remark.ByPerson)
        {
            Deny(speaker);
        }
        else if (remark.IsAccusation && !tongue.HasDefended && !(remark.Why == Occasion.ReasonSlander && my.Mind.WasAgainst(speaker)) && (remark.Topic == Topic.Found || my.Happens(0.5)))
        {
            // that the accused turns the tables is no news to whoever has accused him
            tongue.Speak(Occasion.Accused, urgent: remark.Topic == Topic.Found, answers: true);
        }
        else if (remark.IsQuestion && my.Mind.Others.Any(my.Mind.HasCalledMeKiller))
        {
            tongue.Speak(Occasion.Accused, urgent: remark.ByPerson, answers: true);
        }
        else if (remark.IsQuestion)
        {
            NameSuspect(speaker, urgent: remark.ByPerson);
        }
        else if (remark is { ByPerson: true, Topic: Topic.Trusts or Topic.Found } && my.Happens(0.5))
        {
            tongue.Speak(Occasion.IsTrusted, urgent: true);
        }
    }
}
