namespace Duskhollow.LocalService;

/// <summary>What a computer player makes of what others say. What he answers to people stands in "Listener.Answers.cs".</summary>
internal sealed partial class Listener(Situation my, Voter voter, Turns turns, Tongue tongue, Cover cover, Hunt hunt, Gestures gestures)
{
    private const int FewPlayers = 5;

    /// <summary>How often somebody comes forward in a small village that calls for his card.</summary>
    private const double Candour = 0.8;

    /// <summary>How likely somebody lets go of whoever has only called himself a killer for a joke.</summary>
    private const double Humour = 0.6;

    /// <summary>How often a Fool speaks up for somebody who is accused.</summary>
    private const double Meddling = 0.6;

    /// <summary>How often somebody comes back to a person's charge when others talk of something else by then.</summary>
    private const double Patience = 0.75;

    /// <summary>How often each player was accused today.</summary>
    public int[] NamedToday { get; } = new int[my.Match.Players.Count];

    /// <summary>Whom he has reminded today of the card that he says he has.</summary>
    private readonly HashSet<int> reminded = [];

    /// <summary>The night in which a medium has asked this player, who is dead.</summary>
    private int seance;

    /// <summary>A person has said something today.</summary>
    public bool HasCompany { get; private set; }

    /// <summary>Whether a medium waits for an answer tonight.</summary>
    public bool HearsMedium => seance == my.Night;

    public void BeginDay()
    {
        Array.Clear(NamedToday);
        reminded.Clear();
        HasCompany = false;
    }

    public void Listen(InGameChatMessageData line)
    {
        var remark = line.Meaning ?? new Remark(Topic.SmallTalk);
        if (line.Chanel == VoiceChannel.Public && line.IsDead == 0)
            React(line.SeatIdx, remark);
        else if (!(line.Chanel == VoiceChannel.Zazovudas && hunt.Hear(line.SeatIdx, remark)))
            ListenInPrivate(line, remark);
    }

    /// <summary>In small rooms a person's word always gets an answer, and some of the dead tell a medium whom they suspect.</summary>
    private void ListenInPrivate(InGameChatMessageData line, Remark remark)
    {
        if (remark.To == my.Seat.Index)
        {
            turns.React(Cue.Answer, line.SeatIdx, remark.ByPerson, () => Respond(line.SeatIdx, remark));
        }
        else if (!my.IsAlive && line.IsDead == 0 && (!remark.ByPerson || remark.Topic is Topic.AsksSuspect or Topic.Claims || remark.Chat == "Greets"))
        {
            seance = my.Night;
            if (my.Happens(2.0 / my.Mind.Alive.Count(static lives => !lives)))
            {
                turns.React(Cue.Reply, line.SeatIdx, remark.ByPerson, () =>
                    voter.Suspect() is >= 0 and var suspect
                    && tongue.Speak(suspect == line.SeatIdx ? Occasion.DoubtsAsker : Occasion.Answers, new Remark(Topic.Suspects, suspect)));
            }
        }
    }

    /// <summary>What is said changes his mind at once. What he says to it is chosen when it's his turn.</summary>
    private void React(int speaker, Remark remark)
    {
        // whoever calls himself a villager means his side, and everybody says that
        Remark[] said =
        [
            .. remark.Also.Prepend(remark).Select(heard =>
                remark.ByPerson && heard is { Topic: Topic.Claims, Role: RoleCode.Villager } ? heard with { Topic = Topic.SmallTalk } : heard),
        ];
        remark = said[0];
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
        var claim = said.Select(static heard => heard.Claim).FirstOrDefault(static role => role != RoleCode.Unknown, RoleCode.Unknown);
        var wish = remark.ByPerson ? Array.Find(said, static heard => heard.Topic is Topic.AsksGuard or Topic.AsksStrike) : null;
        if (remark.Topic == Topic.Slips)
            gestures.React("EmojiLaughCry", 0.1);
        if (wish is not null)
            HearWish(speaker, wish with { To = remark.To });
        if (claim != RoleCode.Unknown && IsUnwelcome(speaker, claim))
            my.Mind.Hunch = speaker;
        if (claim == my.Role && my.Deck.Count(card => card == my.Role) == 1 && !my.HasDouble)
            HearThief(speaker, remark);
        else if (remark.ByPerson && remark.To == my.Seat.Index && !(remark.IsAccusation && remark.Seat == my.Seat.Index && my.Stage != Stage.End))
            turns.React(Cue.Answer, speaker, isPerson: true, () => Respond(speaker, remark));
        else if (Array.Find(said, heard => heard.Seat == my.Seat.Index && heard.Topic != Topic.SmallTalk && !(remark.ByPerson && heard.IsQuestion)) is { } word)
            HearOfHimself(speaker, word with { ByPerson = remark.ByPerson });
        else if (remark is { ByPerson: true, Topic: Topic.AsksHolder or Topic.AsksSeen }
            && remark.Role == my.Role
            && my.HasVillageCard
            && tongue.Claimed == RoleCode.Unknown
            && (my.Mind.Others.Count() <= FewPlayers || my.HidesKiller)
            && my.Happens(Candour))
            ComeForward(speaker);
        else
            turns.React(Cue.Reply, speaker, remark.ByPerson, () => Comment(speaker, remark, said, claim));
    }

    /// <summary>Killers would rather see a seer go than anybody else, and of two who claim a card one has to.</summary>
    private bool IsUnwelcome(int speaker, RoleCode claim) =>
        !my.Mind.IsCompanion(speaker)
        && ((claim == RoleCode.Seer && my.IsKiller && my.Mind.Hunch < 0 && my.Happens(0.3))
            || (claim == tongue.Claimed && my.Deck.Count(card => card == claim) == 1));

    /// <summary>So few are left that hiding helps nobody, or he has waited for somebody who listens. The others needn't wait for him any more.</summary>
    private void ComeForward(int asker)
    {
        my.Match.Conversation.Coming.Add(my.Role);
        turns.React(Cue.Answer, asker, isPerson: true, () => cover.Claim(my.Role));
    }

    /// <summary>What a word changes in his mind, and in his vote.</summary>
    private void Weigh(int speaker, Remark heard, bool byPerson)
    {
        my.Mind.Hear(speaker, heard with { ByPerson = byPerson }, Looks.Neighbours(speaker, my.Match.Seats.Count));
        if (heard.IsAccusation && ++NamedToday[heard.Seat] >= 2)
            voter.GiveUp(heard.Seat, Voter.Sacrifice);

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
        if (heard is { Topic: Topic.Claims, IsAlarming: true }
            && byPerson
            && my is { IsVillage: true, Stage: Stage.Voting }
            && my.Mind.Unseen(RoleCode.Fool) <= 0
            && my.Happens(Candour))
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
    private void HearThief(int speaker, Remark remark)
    {
        my.Mind.Set(speaker, 95);
        voter.Spared.Remove(speaker);

        // a Cursed who wants to be somebody else has been bitten
        if (my.Mind.Known(speaker) == RoleCode.Cursed)
            my.Mind.Learn(speaker, RoleCode.Zazovuda);

        // who has told it already answers whoever calls him a killer for it; some keep their cover until the morning, unless there may be none, but no Seer
        if (tongue.Claimed == my.Role && remark is { ByPerson: true, IsAccusation: true } && remark.Seat == my.Seat.Index)
        {
            HearOfHimself(speaker, remark);
        }
        else if (my.Stage != Stage.Voting || my.Role == RoleCode.Seer || my.Mind.Others.Count() < FewPlayers || my.Happens(0.6 - (0.3 * my.Match.Whim)))
        {
            turns.React(Cue.Answer, speaker, remark.ByPerson, () => cover.Contradict(speaker));
            voter.TurnOn(speaker);
        }
    }

    /// <summary>Somebody talks about this player. A person always hears back.</summary>
    private void HearOfHimself(int speaker, Remark remark)
    {
        if (remark.IsAccusation)
        {
            gestures.React("EmojiAngry", 0.2);
            gestures.Toss(speaker, Gestures.Missiles, 0.12);
        }

        turns.React(remark.ByPerson || remark.Topic == Topic.Found ? Cue.Answer : Cue.Reply, speaker, remark.ByPerson, () =>
            remark.IsAccusation ? Defend(speaker, remark)
            : remark.IsQuestion ? (remark.Topic == Topic.AsksGuilt ? tongue.Speak(Occasion.Accused) : NameSuspect(speaker))
            : remark is { ByPerson: true, Topic: Topic.Trusts or Topic.Found } && my.Happens(0.5) && tongue.Speak(Occasion.IsTrusted));
    }

    /// <summary>Answers whoever speaks against him, and isn't after somebody else by now.</summary>
    private bool Defend(int accuser, Remark charge) => my.Match.Conversation.LastAccused(accuser) == my.Seat.Index && charge switch
    {
        { Topic: Topic.Found } when my.Pack.Contains(my.Seat.Index) && tongue.Claimed == RoleCode.Unknown && my.Happens(0.4) && cover.Lie() => true,

        // everybody has seen his card
        _ when my.Mind.IsShownKiller(my.Seat.Index) => charge.ByPerson && cover.TellRole(),

        // what he did can't be denied, and whoever talks about something else dodges
        { Why: Occasion.ReasonVoted or Occasion.ReasonAccused or Occasion.ReasonDefended, Other: >= 0 } =>
            tongue.Speak(Occasion.Regrets, new Remark(Topic.SmallTalk, charge.Other)),
        { Why: Occasion.ReasonSilent } => tongue.Speak(Occasion.AnswersSilence),
        { ByPerson: true } => Deny(accuser),
        _ => !turns.HasJustSpoken && (charge.Topic == Topic.Found || my.Happens(0.5)) && tongue.Speak(Occasion.Accused),
    };

    /// <summary>Says something to what others tell of themselves or of each other, if he has anything to add.</summary>
    private bool Comment(int speaker, Remark remark, Remark[] said, RoleCode claim)
    {
        if (remark is { ByPerson: true, Topic: Topic.Trusts, Seat: >= 0 } && tongue.HasTold(remark.Seat) && my.Mind.Alive[remark.Seat])
            return tongue.Remind(remark.Seat);
        if (remark.Why == Occasion.Slips)
            return !my.Mind.IsCompanion(speaker) && my.Happens(1.5 / my.Mind.Alive.Count(static lives => lives)) && tongue.Speak(Occasion.CatchesSlip);
        return JudgeClaim(speaker, remark, claim)
            || (Array.Find(said, static heard => heard.IsAccusation) is { } accusation
                && my.Mind.Alive[accusation.Seat]
                && my.Happens(my.IsFool ? Meddling : Attention(accusation.Topic, remark.ByPerson))
                && TakeSide(speaker, accusation));
    }

    /// <summary>Somebody has said who he is, or denied that another one can be it.</summary>
    private bool JudgeClaim(int speaker, Remark remark, RoleCode claim)
    {
        var (isStranger, living) = (!my.Mind.IsCompanion(speaker), my.Mind.Others.Count() + 1);
        if (claim == RoleCode.Unknown && !remark.IsRescue)
            return my.Mind.Rebut(speaker, remark) is { } invention && isStranger && my.Happens(3.0 / living) && tongue.Speak(invention);

        // whose card is known only jokes, and he may have taken it back by now
        if (claim != RoleCode.Unknown && RoleRule.Kills(RoleRule.Of(claim).Gang))
        {
            return my.Mind.Known(speaker) == RoleCode.Unknown
                && my.Mind.HasTold(speaker)
                && my.Happens((remark.ByPerson ? 1.0 : 2.0) / living)
                && HearConfession(speaker, claim);
        }

        if (isStranger && my.Mind.Against(speaker) is { Why: Occasion.ReasonBelated } belated)
            return my.Happens(3.0 / living) && tongue.Speak(belated);

        // he has seen the card, or says so: he needs no proof
        if (tongue.HasTold(speaker))
            return tongue.Remind(speaker);

        // nobody changes his vote, and somebody says why
        var isInVain = voter.Ballot == speaker && !my.Match.Conversation.IsConvincing(speaker);
        var isNews = my.Night < 3 && claim != RoleCode.Villager && isStranger && my.Mind.Known(speaker) == RoleCode.Unknown;
        return my.Happens(isInVain ? 1.5 / my.Mind.VotersOf(speaker).Count() : isNews ? 1.2 / my.Match.Seats.Count : 0) && AskForProof(speaker);
    }

    /// <summary>Wants to know what stands behind a claim, unless he believes it by now, or knows better.</summary>
    private bool AskForProof(int claimant) =>
        my.Mind.Doubt(claimant) > Mind.Believable
        && my.Mind.IsCredible(claimant)
        && tongue.Speak(Occasion.AsksProof, new Remark(Topic.AsksProof, claimant));

    /// <summary>Somebody calls himself a killer: he means it, or he is the Fool.</summary>
    private bool HearConfession(int speaker, RoleCode role)
    {
        var isFool = my.Mind.Suspicion(speaker) < 50 && my.Mind.Unseen(RoleCode.Fool) > 0;
        return tongue.Speak(
            isFool ? Occasion.SmellsFool : Occasion.Confession,
            new Remark(isFool ? Topic.Doubts : Topic.Suspects, speaker, my.Deck.Contains(role) ? role : RoleCode.Zazovuda));
    }

    /// <summary>How likely somebody takes up an accusation. A person is heard, and a Seer among them even more.</summary>
    private static double Attention(Topic accusation, bool byPerson) => (byPerson, accusation) switch
    {
        (true, Topic.Found) => 0.42,
        (true, _) => 0.25,
        (false, Topic.Found) => 0.04,
        _ => 0.08,
    };

    /// <summary>
    /// Takes a side when somebody is accused, while all still talk about it. Who agrees has found his suspect, and votes for him;
    /// that's how words win people over.
    /// </summary>
    private bool TakeSide(int speaker, Remark accusation)
    {
        // "nice story" answers only who has told one, and nobody nods at a reproach that he deserves himself
        var accused = accusation.Seat;
        var isSeen = accusation.Topic == Topic.Found;
        var isBare = !isSeen && accusation is { Why: null or Occasion.Guesses or Occasion.JoinsVote or Occasion.ReasonContested };
        var isLate = !my.Match.Conversation.IsAbout(accused, strictly: true);
        if ((isLate && (turns.Asker < 0 || !my.Happens(Patience)))
            || tongue.StanceOn(speaker) == false
            || tongue.HasAccused(accused)
            || !my.Mind.IsFair(accusation))
            return false;

        // whoever speaks up for a killer is remembered
        if (my.IsFool && my.Happens(Meddling))
            return Object();
        var mine = voter.Favourite();
        var isOpen = my.Mind.Hunch < 0 && (mine < 0 || my.Mind.Suspicion(mine) < Mind.Proof) && my.Mind.Suspicion(accused) > 50;
        var joins = mine == accused || (isOpen && !my.Mind.IsCompanion(accused) && voter.MayAccuse(accused));
        if (joins && (isLate || my.Mind.HasAccused(accused)))
            return tongue.Accuse(accused);
        if (joins)
            return !my.Mind.HasDefended(accused) && tongue.Speak(Occasion.Agrees, new Remark(Topic.Suspects, accused), named: isBare);

        // killers quarrel for show, but a person would take it to heart
        return (my.Match.Players[speaker].IsComputer || !my.Mind.IsCompanion(speaker))
            && my.Mind.Doubt(accused) < 55
            && !my.Mind.IsDisputed(accused)
            && !my.Mind.WasAgainst(accused)
            && !my.Mind.IsAccusedBy(accused)
            && (!my.Mind.IsCompanion(accused) || my.Happens(0.5))
            && Object();

        // a feeling is met with doubts, a reason with an excuse, and a look into the night with the question of proof
        bool Object() =>
            isSeen ? (tongue.HasTold(speaker) ? tongue.Remind(speaker) : AskForProof(speaker))
            : tongue.Speak(isBare ? Occasion.Doubts : Occasion.Excuses, new Remark(Topic.Doubts, accused));
    }
}
