namespace Duskhollow.LocalService;

/// <summary>What a computer player makes of what others say, and what he answers.</summary>
internal sealed partial class Listener(Situation my, Voter voter, Tongue tongue, Cover cover, Hunt hunt, Gestures gestures, Powers powers)
{
    private readonly Witness witness = new(my, tongue);
    private readonly Spirit spirit = new(my, tongue, cover);

    private const int FewPlayers = 5;

    /// <summary>How often somebody comes forward in a small village that calls for his card.</summary>
    private const double Candour = 0.8;

    /// <summary>How likely somebody lets go of whoever has only called himself a killer for a joke.</summary>
    private const double Humour = 0.6;

    /// <summary>How often somebody says thank you for a good word about him.</summary>
    private const double Gratitude = 0.2;

    /// <summary>How often a Fool speaks up for somebody who is accused.</summary>
    private const double Meddling = 0.6;

    /// <summary>How often each player was accused today.</summary>
    public int[] NamedToday { get; } = new int[my.Match.Players.Count];

    /// <summary>Who was told today to say who he is, or be voted out.</summary>
    private readonly HashSet<int> threatened = [];

    /// <summary>Whom he has reminded today of the card that he says he has.</summary>
    private readonly HashSet<int> reminded = [];

    /// <summary>A person has said something today.</summary>
    public bool HasCompany { get; private set; }

    public void BeginDay()
    {
        Array.Clear(NamedToday);
        threatened.Clear();
        reminded.Clear();
        HasCompany = false;
    }

    public void Listen(InGameChatMessageData line)
    {
        var remark = line.Meaning ?? new Remark(Topic.SmallTalk);

        // "Petra, Magnus, is one of you the Witch? And who is it?" asks one thing of each
        if (remark.AlsoTo.Count > 0 && remark.To == my.Seat.Index && remark.Question != Question.OwnRole && remark.Also.FirstOrDefault(static also => also.Question == Question.OwnRole) is { } card)
            remark = remark with { Question = card.Question, Seat = my.Seat.Index, Role = card.Role, Also = [] };

        // who is asked together with somebody else answers for himself
        if (remark.AlsoTo.Contains(my.Seat.Index))
            remark = remark with { To = my.Seat.Index, Seat = remark.Seat == remark.To ? my.Seat.Index : remark.Seat };
        for (var own = remark.Next; own is not null && remark.To != my.Seat.Index; own = own.Next)
            remark = own.To == my.Seat.Index ? own with { Also = [.. own.Also, remark with { Next = null, Also = [] }, .. remark.Also] } : remark;

        // "why did you vote for Ada or Ned?" is about the one for whom he did
        if (remark is { Question: Question.Why, Other: >= 0 } && my.Mind.BallotOf(my.Seat.Index) == remark.Other)
            remark = remark with { Seat = remark.Other, Other = remark.Seat };
        (tongue.Speaker, tongue.Asker) = (line.SeatIdx, remark.ByPerson ? line.SeatIdx : -1);
        React(line, remark);
        tongue.Speaker = tongue.Asker = -1;
    }

    private void React(InGameChatMessageData line, Remark remark)
    {
        if (line.Chanel != VoiceChannel.Public || line.IsDead == 1)
        {
            ListenInPrivate(line, remark);
            return;
        }

        HasCompany |= remark.ByPerson;
        if (remark is { IsThreat: true, To: >= 0 })
            threatened.Add(remark.To);
        var admitsLie = remark is { ByPerson: true, Question: Question.None } or { Question: Question.Opinion, IsAboutAsker: true } && remark.Also.Any(static said => said is { Topic: Topic.Recants, IsMisheard: false }) && my.Mind.HasTold(line.SeatIdx);
        var wasMisheard = remark.Also.Any(static said => said.IsMisheard) && my.Mind.HasTold(line.SeatIdx);
        var wasAccused = my.Mind.HasReported(line.SeatIdx);
        var onlyJoked = remark.Also.Prepend(remark).Any(static said => said.Topic == Topic.Recants) && my.Mind.HasOnlyConfessed(line.SeatIdx);
        foreach (var heard in remark.Also.Prepend(remark).OrderBy(static said => said.Topic switch { Topic.Recants => 0, Topic.Claims => 1, _ => 2 }))
        {
            my.Mind.Hear(line.SeatIdx, heard, Looks.Neighbours(line.SeatIdx, my.Match.Seats.Count));
            if (heard is { Topic: Topic.Suspects or Topic.CallsForVote or Topic.Found, Seat: >= 0 } && ++NamedToday[heard.Seat] >= 2)
                voter.GiveUp(heard.Seat, Voter.Sacrifice);
            if (heard is { Topic: Topic.Found, IsAlarming: true })
                tongue.HearNews(heard.Seat);
            if (heard is { Topic: Topic.Asks, Seat: >= 0 })
                tongue.AskedToday.Add(heard.Seat);
            if (heard.IsAccusation)
                tongue.AskedToday.Add(line.SeatIdx);
            tongue.IsUnderWay |= heard.IsAccusation || heard.Topic is Topic.Claims or Topic.Found;

            // "I'll poison Bram tonight, so vote for Ada"
            if (heard is { Topic: Topic.Threatens, Seat: >= 0 } && remark is { ByPerson: true, IsAccusation: true } && remark.Seat != heard.Seat && !my.Mind.IsCompanion(heard.Seat))
                voter.HearPlan(line.SeatIdx, heard.Seat);

            // nobody turns on whoever has just cleared him, or speaks ill of whoever has spoken up for him
            if (heard is { Topic: Topic.Found, IsAlarming: false } && heard.Seat == my.Seat.Index && my.IsVillage && voter.Witnesses.Add(line.SeatIdx))
                voter.Spared.Add(line.SeatIdx);
            else if (heard is { Topic: Topic.Found, IsAlarming: false, Seat: >= 0 } or { Topic: Topic.Trusts, IsAura: true } && (remark.ByPerson || my.Stage == Stage.Voting))
                voter.HearCleared(line.SeatIdx, heard.Seat);
            else if (heard is { Topic: Topic.Found, IsAlarming: true, Seat: >= 0 } && (remark.ByPerson || my.Mind.IsAlly(line.SeatIdx)))
                voter.HearFound(line.SeatIdx, heard.Seat);
            else if (heard.Topic is Topic.Doubts or Topic.Trusts && heard.Seat == my.Seat.Index)
                voter.Friends.Add(line.SeatIdx);
            if (heard.Topic == Topic.Claims && (my.Stage == Stage.Voting || MayHang(line.SeatIdx)))
                voter.HearClaim(line.SeatIdx);
        }

        if (onlyJoked)
        {
            tongue.Pardon(line.SeatIdx);
            if (my.Happens(Humour))
                voter.Pardon(line.SeatIdx);
        }

        if (remark.ByPerson && LastOneLeft(line.SeatIdx, [remark, .. remark.Also]) is >= 0 and var left)
            voter.Follow(line.SeatIdx, left);

        // when all is over, the dead are asked, too
        if (!my.IsAlive && (my.Stage != Stage.End || remark.To != my.Seat.Index))
            return;
        var living = my.Mind.Others.Count() + 1;
        if (remark is { ByPerson: true, Seat: < 0, Question: Question.WhoHasRole or Question.Finding or Question.Suspect or Question.Vote or Question.Seen })
            tongue.HearCall();
        if (remark.Topic == Topic.Slips)
        {
            gestures.React("EmojiLaughCry", 0.1);
            if (remark.Why == Occasion.Slips && !my.Mind.IsCompanion(line.SeatIdx) && my.Happens(1.5 / living))
                tongue.Speak(Occasion.CatchesSlip, answers: true);
        }

        var claim = remark.Also.Prepend(remark).Select(heard => heard.Topic switch
        {
            Topic.Claims => heard.Role,
            Topic.Found => RoleCode.Seer,
            _ => RoleCode.Unknown,
        }).FirstOrDefault(role => role != RoleCode.Unknown, RoleCode.Unknown);
        if (claim == RoleCode.Seer && my.IsKiller && my.Mind.Hunch < 0 && !my.Mind.IsCompanion(line.SeatIdx) && my.Happens(0.3))
        {
            // killers would rather see a seer go than anybody else
            my.Mind.Hunch = line.SeatIdx;
        }

        // "you got me, I'm a wolf", while all vote for others; but it may be a joke
        if (claim != RoleCode.Unknown && RoleRule.Kills(RoleRule.Of(claim).Gang) && remark.ByPerson && my is { IsVillage: true, Stage: Stage.Voting } && my.Mind.Unseen(RoleCode.Fool) <= 0 && my.Happens(Candour))
        {
            my.After(3, 3, () =>
            {
                if (my.Mind.HasTold(line.SeatIdx))
                    voter.TurnOn(line.SeatIdx);
            });
        }

        if (claim != RoleCode.Unknown && claim == tongue.Claimed && my.Deck.Count(card => card == claim) == 1 && !my.Mind.IsCompanion(line.SeatIdx))
        {
            // one of the two has to go
            my.Mind.Hunch = line.SeatIdx;
        }

        if (claim == my.Role && my.Deck.Count(card => card == my.Role) == 1 && !my.HasDouble)
        {
            my.Mind.Set(line.SeatIdx, 95);
            voter.Spared.Remove(line.SeatIdx);

            // a Cursed who wants to be somebody else has been bitten
            if (my.Mind.Known(line.SeatIdx) == RoleCode.Cursed)
                my.Mind.Learn(line.SeatIdx, RoleCode.Zazovuda);

            // who has told it already answers whoever calls him a killer for it; some keep their cover until the morning, unless there may be none, but no Seer
            if (tongue.Claimed == my.Role && remark is { ByPerson: true, IsAccusation: true } && remark.Seat == my.Seat.Index)
            {
                if (my.Mind.Against(line.SeatIdx) is { Why: Occasion.ReasonRival } rival)
                    tongue.Speak(Occasion.ReasonRival, rival, urgent: true);
                else
                    Answer(line.SeatIdx, remark);
            }
            else if (my.Stage != Stage.Voting || my.Role == RoleCode.Seer || living <= FewPlayers || my.Happens(0.6 - (0.3 * my.Match.Whim)))
            {
                cover.Contradict(line.SeatIdx);
                voter.TurnOn(line.SeatIdx);
            }
        }
        else if (wasMisheard && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting })
        {
            tongue.Pardon(line.SeatIdx);
            voter.Pardon(line.SeatIdx);
            if (remark.To == my.Seat.Index)
                tongue.Speak(Occasion.Misheard, urgent: true);
        }
        else if (admitsLie && claim is RoleCode.Unknown or RoleCode.Villager && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && my.Mind.IsCompanion(line.SeatIdx))
        {
            // "I only joked, I'm a villager": his own don't hold that against him
            if (remark.To == my.Seat.Index)
                tongue.Speak(Occasion.TrustsAsker, urgent: true);
        }
        else if (admitsLie && claim is RoleCode.Unknown or RoleCode.Villager && my.IsAlive && my.Stage != Stage.End && (remark.To == my.Seat.Index || wasAccused || my.Happens(1.0 / living)))
        {
            tongue.Language = remark.Language;
            if (!Resent(line.SeatIdx, wasAccused))
                tongue.Speak(Occasion.WondersAtLie, urgent: true);
            tongue.Language = null;
        }
        else if (IsPoisoned(line.SeatIdx, remark) && (cover.ComeForward() || cover.Appeal()))
        {
            // a good card is worth more than a secret that dies with him
        }
        else if (remark is { ByPerson: true, Question: Question.Guilt } && remark.To == my.Seat.Index && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && JoinDefence(line.SeatIdx, remark))
        {
            // "Juno, Bram called you a wolf, so he's no Seer!"
        }
        else if (remark is { Topic: Topic.CallsForVote, ByPerson: true } && remark.To == my.Seat.Index && my.Stage is Stage.EndVoting or Stage.End)
        {
            Respond(line.SeatIdx, remark);
        }
        else if (remark is { Topic: Topic.CallsForVote, ByPerson: true } && remark.To == my.Seat.Index && remark.Seat != my.Seat.Index && my.IsAlive)
        {
            Join(line.SeatIdx, remark);
        }
        else if (remark is { ByPerson: true, Topic: Topic.Claims, Role: RoleCode.Seer } && remark.To == my.Seat.Index && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && remark.Also.FirstOrDefault(said => said is { Topic: Topic.Found, IsAlarming: false } && said.Seat == my.Seat.Index) is { } cleared)
        {
            // "I am the Seer! Momo is a villager": Momo himself asks for no proof
            Answer(line.SeatIdx, cleared with { ByPerson = true, Language = remark.Language });
        }
        else if (remark.To == my.Seat.Index && (remark.Question != Question.None || remark.Seat < 0 || (remark.ByPerson && (remark.Topic is Topic.Asks or Topic.SmallTalk or Topic.Announces or Topic.Offers or Topic.Leaves or Topic.Slips || !my.Mind.Alive[remark.Seat] || (my.Stage == Stage.End && remark.Seat != my.Seat.Index)))))
        {
            Respond(line.SeatIdx, remark);

            // "Bram, are you the Witch? And whom do you trust?"
            if (remark.Next is { } second && second.To == my.Seat.Index)
                Respond(line.SeatIdx, second);
        }
        else if (remark is { ByPerson: true, Topic: Topic.Suspects or Topic.Trusts or Topic.Found } && remark.To == my.Seat.Index && remark.Seat != my.Seat.Index)
        {
            // "no way it's Bram, Ada" wants to hear from her what she thinks of him, and "me too" repeats her own words
            tongue.Language = remark.Language;
            if (remark.Answer is not { } answer || !tongue.Speak(answer, urgent: true))
                Judge(remark.Seat, line.SeatIdx);
            tongue.Language = null;
        }
        else if (remark.Seat == my.Seat.Index && remark.Question == Question.None && !(remark is { Topic: Topic.SmallTalk, To: >= 0 }))
        {
            Answer(line.SeatIdx, remark);
        }
        else if (remark is { ByPerson: true, Topic: Topic.Asks } && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && remark.Also.FirstOrDefault(said => said.IsAccusation && said.Seat == my.Seat.Index) is { } charge)
        {
            // "it must be you, Olive! Kit, are you with me?" is for Kit, but Olive has a word to say
            Answer(line.SeatIdx, charge with { ByPerson = true, Language = remark.Language });
        }
        else if (remark is { ByPerson: true, Topic: Topic.Trusts, Seat: >= 0 } && tongue.HasTold(remark.Seat) && my.Mind.Alive[remark.Seat])
        {
            // "I trust Tansy", in whom he has found a killer
            tongue.Remind(remark.Seat);
        }
        else if ((living <= FewPlayers + 1 || my.HidesKiller) && remark is { ByPerson: true, Seat: < 0, Question: Question.WhoHasRole or Question.Finding } && remark.Role == my.Role && my.HasVillageCard && tongue.Claimed == RoleCode.Unknown && my.Happens(Candour))
        {
            // so few are left that hiding helps nobody, or he has waited for somebody who listens
            cover.Claim(my.Role);
        }
        else if (claim != RoleCode.Unknown && RoleRule.Kills(RoleRule.Of(claim).Gang))
        {
            // whose card is known only jokes
            if (my.Mind.Known(line.SeatIdx) == RoleCode.Unknown && my.Happens((remark.ByPerson ? 1.0 : 2.0) / living))
                HearConfession(line.SeatIdx, claim);
        }
        else if (claim != RoleCode.Unknown && !my.Mind.IsCompanion(line.SeatIdx) && my.Mind.Against(line.SeatIdx) is { Why: Occasion.ReasonBelated } belated)
        {
            if (my.Happens(3.0 / living))
                tongue.Speak(Occasion.ReasonBelated, belated);
        }
        else if (claim != RoleCode.Unknown && tongue.HasTold(line.SeatIdx) && my.IsAlive)
        {
            // he has seen the card, or says so: he needs no proof
            tongue.Remind(line.SeatIdx, urgent: true);
        }
        else if (claim != RoleCode.Unknown && voter.Ballot == line.SeatIdx && !my.Match.Conversation.IsConvincing(line.SeatIdx) && my.Happens(1.5 / my.Mind.VotersOf(line.SeatIdx).Count()))
        {
            // nobody changes his vote, and somebody says why
            tongue.Speak(Occasion.AsksProof, new Remark(Topic.AsksProof, line.SeatIdx), urgent: true);
        }
        else if (my.Night < 3 && (claim is not (RoleCode.Unknown or RoleCode.Villager) || remark.IsRescue) && !my.Mind.IsCompanion(line.SeatIdx) && my.Mind.Known(line.SeatIdx) == RoleCode.Unknown && my.Happens(1.2 / my.Match.Seats.Count))
        {
            tongue.Speak(Occasion.AsksProof, new Remark(Topic.AsksProof, line.SeatIdx));
        }
        else if (my.Mind.Rebut(line.SeatIdx, remark) is { } invention)
        {
            if (!my.Mind.IsCompanion(line.SeatIdx) && my.Happens(3.0 / living))
                tongue.Speak(Occasion.ReasonMadeUp, invention);
        }
        else if (remark.IsAccusation && my.Mind.Alive[remark.Seat] && my.Happens(my.IsFool ? Meddling : Attention(remark)))
        {
            Comment(line.SeatIdx, remark);
        }
    }

    /// <summary>
    /// Whom somebody accuses who knows the cards of all others, as "Bram is the Bodyguard, Ada the Witch, so it's Tib" does: each
    /// of the two knows that he is right about him. -1 for nobody, or when he is wrong.
    /// </summary>
    private int LastOneLeft(int speaker, Remark[] said)
    {
        var told = said.Where(static word => word is { Topic: Topic.Trusts or Topic.Found, Seat: >= 0, IsAlarming: false, Role: not RoleCode.Unknown }).ToLookup(static word => word.Seat, static word => word.Role);
        return my.IsVillage && my.Role != RoleCode.Villager && told[my.Seat.Index].Contains(my.Role) && my.Mind.Suspicion(speaker) < Mind.Proof
            && my.Mind.Others.Where(other => other != speaker && !told.Contains(other)).ToArray() is [var left] && my.Mind.Suspicion(left) > Mind.Cleared && Array.Exists(said, word => word.IsAccusation && word.Seat == left) ? left : -1;
    }

    /// <summary>Whether somebody may be voted out today: several have named him or vote for him already, or somebody says so.</summary>
    private bool MayHang(int seat) => threatened.Contains(seat) || NamedToday[seat] * 3 >= my.Mind.Others.Count() || my.Mind.Votes.Contains(seat);

    /// <summary>Whether somebody who may be the Witch says that this player gets her poison.</summary>
    private bool IsPoisoned(int speaker, Remark remark) => my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && !my.Mind.IsGone(RoleCode.Witch) && my.Mind.Suspicion(speaker) < Mind.Proof
        && remark.Also.Prepend(remark).Any(said => said is { Topic: Topic.Threatens, Role: RoleCode.Witch } && said.Seat == my.Seat.Index);

    /// <summary>A person speaks up for this player against whoever has called him a killer, who knows best that it's a lie; false when nobody has.</summary>
    private bool JoinDefence(int speaker, Remark remark)
    {
        int[] others = [.. remark.Also.Where(static said => said.IsAccusation).Select(static said => said.Seat).Append(remark.Other).Append(remark.Seat).Where(seat => seat >= 0 && seat != my.Seat.Index && seat != speaker && my.Mind.Alive[seat])];
        if (others.FirstOrDefault(my.Mind.HasReported, -1) is >= 0 and var liar)
            return tongue.Speak(Occasion.ReasonSlander, new Remark(Topic.Suspects, liar) { Why = Occasion.ReasonSlander }, urgent: true);
        return remark.Other >= 0 && remark.Also.Any(said => said.IsAccusation && others.Contains(said.Seat)) && tongue.Speak(Occasion.Praised, urgent: true);
    }

    private bool SayTrust(int friend, int asker) => friend == asker ? tongue.Speak(Occasion.TrustsAsker, urgent: true) : tongue.Speak(Occasion.Trusts, new Remark(Topic.Trusts, friend), urgent: true);

    /// <summary>Somebody calls himself a killer: he means it, or he is the Fool.</summary>
    private bool HearConfession(int speaker, RoleCode role, bool asked = false)
    {
        if (my.IsVillage && IsHarmless(speaker))
            return tongue.Speak(Occasion.LaughsOffConfession, new Remark(Topic.Doubts, speaker), urgent: asked);
        var isFool = my.Mind.Suspicion(speaker) < 50 && my.Mind.Unseen(RoleCode.Fool) > 0;
        return tongue.Speak(isFool ? Occasion.SmellsFool : Occasion.Confession, new Remark(isFool ? Topic.Doubts : Topic.Suspects, speaker, my.Deck.Contains(role) ? role : RoleCode.Zazovuda), urgent: asked);
    }

    /// <summary>How likely somebody takes up an accusation. A person is heard, and a Seer among them even more.</summary>
    private static double Attention(Remark remark) => (remark.ByPerson, remark.Topic) switch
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
        // and "I'm the Beast Tamer, it's Fitz or Ada" has its reason in the claim
        var isSeen = accusation.Topic == Topic.Found || accusation.Also.Any(static said => said is { Topic: Topic.Claims, IsAlarming: false, Role: not RoleCode.Villager });
        var isBare = !isSeen && accusation is { Why: null or Occasion.Guesses or Occasion.JoinsVote or Occasion.ReasonContested };
        if (tongue.StanceOn(speaker) == false || tongue.AccusedToday.Contains(accused) || my.Mind.IsUnmasked(accused) || !my.Mind.IsFair(accusation))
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

    /// <summary>In small rooms a person's word always gets an answer. The pack takes it as a proposal.</summary>
    private void ListenInPrivate(InGameChatMessageData line, Remark remark)
    {
        foreach (var told in remark.Also.Prepend(remark).Where(static told => told.Topic == Topic.Reveals))
        {
            my.Mind.Learn(told.Seat, told.Role);
            spirit.HearBetrayal(told.Seat);
        }

        if (line.IsDead == 1 && remark.ByPerson && spirit.Hear(line.SeatIdx, remark) && remark.To == my.Seat.Index && !my.Pack.Contains(my.Seat.Index) && my.Stage != Stage.End)
        {
            tongue.Speak(Occasion.TakesWord, urgent: true);
            return;
        }

        if (line.Chanel == VoiceChannel.Zazovudas && hunt.Hear(line.SeatIdx, remark))
            return;

        // "I don't believe you", says a jailer, or his prisoner
        if (remark is { ByPerson: true, IsAccusation: true } && remark.Seat == my.Seat.Index && remark.To == my.Seat.Index && line.Chanel is VoiceChannel.InJail or VoiceChannel.InBed)
            tongue.Speak(Occasion.Accused, urgent: true);
        else if (remark.To == my.Seat.Index)
            Respond(line.SeatIdx, remark);
        else if (!my.IsAlive && line.IsDead == 0 && (!remark.ByPerson || remark is { Seat: < 0, Question: Question.Suspect or Question.Killers or Question.SuspectAndWhy or Question.Vote } or { Topic: Topic.Greets or Topic.Claims }))
            tongue.AnswerMedium(line.SeatIdx, voter.Suspect());
    }

    /// <summary>Somebody talks about this player. A person always hears back.</summary>
    private void Answer(int speaker, Remark remark)
    {
        var accused = remark.Topic is Topic.Suspects or Topic.CallsForVote || (remark.Topic == Topic.Found && remark.IsAlarming);
        if (accused && my.Stage == Stage.End)
        {
            // "you lied to me, Percy": all cards lie open, and nobody bears a grudge
            if (remark.ByPerson)
                tongue.Speak(Occasion.MakesPeace, urgent: true);
            return;
        }

        // "so you were innocent", who wasn't, and "you were the Witch"
        if (remark is { Topic: Topic.Trusts or Topic.Found, ByPerson: true } && my.Stage == Stage.End && (my.IsKiller || remark.Role != RoleCode.Unknown))
        {
            cover.TellRole();
            return;
        }

        if (accused)
        {
            gestures.React("EmojiAngry", 0.2);
            gestures.Toss(speaker, Gestures.Missiles, 0.12);
        }

        if (accused && remark.Topic == Topic.Found && my.Pack.Contains(my.Seat.Index) && tongue.Claimed == RoleCode.Unknown && my.Happens(0.4))
        {
            my.After(1, 4, () =>
            {
                tongue.Speaker = speaker;
                if (!cover.Lie())
                    tongue.Speak(Occasion.Accused, urgent: true);
                tongue.Speaker = -1;
            });
        }
        else if (accused && my.Mind.IsUnmasked(my.Seat.Index))
        {
            // everybody has seen his card
            if (remark.ByPerson)
                cover.TellRole();
        }
        else if (accused && remark is { Why: Occasion.ReasonVoted or Occasion.ReasonAccused or Occasion.ReasonDefended, Other: >= 0 })
        {
            // what he did can't be denied, and whoever talks about something else dodges; but not every reproach is fair
            var victim = remark.Other;
            if (!remark.ByPerson || HasErred(victim))
                tongue.Speak(Occasion.Regrets, new Remark(Topic.SmallTalk, victim), urgent: remark.ByPerson, answers: true);
            else if (my.Mind.WasAgainst(victim))
                _ = my.Mind.Alive[victim] ? IsTrusted(victim) ? tongue.Speak(Occasion.Regrets, new Remark(Topic.SmallTalk, victim), urgent: true) : SayWhy(victim, speaker, Occasion.Guesses) : tongue.Speak(Occasion.ExplainsVerdict, urgent: true);
            else if (remark.Why == Occasion.ReasonVoted)
                witness.DenyBallot();
            else
                tongue.Speak(my.Mind.Alive[victim] ? Occasion.Accused : Occasion.NeverAccused, new Remark(Topic.SmallTalk, victim), urgent: true);
        }
        else if (remark.Why == Occasion.ReasonNotDealt && my.Deck.Contains(tongue.Claimed))
        {
            tongue.Speak(Occasion.AnswersDealt, new Remark(Topic.SmallTalk, Role: tongue.Claimed), urgent: remark.ByPerson, answers: true);
        }
        else if (remark.Why == Occasion.ReasonSilent)
        {
            tongue.Speak(Occasion.AnswersSilence, answers: true);
        }
        else if (accused && (remark.ByPerson || (!tongue.HasDefended && !(remark.Why == Occasion.ReasonSlander && my.Mind.WasAgainst(speaker)) && (remark.Topic == Topic.Found || my.Happens(0.5)))))
        {
            // that the accused turns the tables is no news to whoever has accused him
            _ = remark.ByPerson ? Deny(speaker, remark.IsAboutWord) : tongue.Speak(Occasion.Accused, urgent: remark.Topic == Topic.Found, answers: true);
        }
        else if (remark.Topic == Topic.Asks && my.Mind.IsFoundOut)
        {
            tongue.Speak(Occasion.Accused, urgent: remark.ByPerson, answers: true);
        }
        else if (remark.Topic == Topic.Asks)
        {
            var suspect = Suspect();
            if (suspect < 0)
                tongue.Speak(Occasion.AnswersNobody, urgent: remark.ByPerson);
            else if (tongue.HasTold(suspect))
                tongue.Remind(suspect, urgent: remark.ByPerson);
            else if (my.Mind.IsExposed(suspect) && my.Mind.Against(suspect) is { Why: { } why } reason && !my.Mind.IsWornOut(reason))
                tongue.Speak(why, reason, urgent: remark.ByPerson, answers: true);
            else
                tongue.Speak(suspect == speaker ? Occasion.DoubtsAsker : Occasion.Answers, new Remark(Topic.Suspects, suspect), urgent: remark.ByPerson);
        }
        else if (remark is { ByPerson: true, IsRescue: false, Topic: Topic.Trusts or Topic.Found, Role: not (RoleCode.Unknown or RoleCode.Villager) } && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting })
        {
            cover.HearOwnCard(remark.Role, isSeen: remark.Topic == Topic.Found);
        }
        else if (remark is { ByPerson: true, Topic: Topic.Apologises } && IsCondemnedBy(speaker))
        {
            Deny(speaker);
        }
        else if (remark.ByPerson)
        {
            // "Bram is innocent, I protected him"
            var isRescue = remark.Also.Prepend(remark).Any(said => said.IsRescue && said.Seat == my.Seat.Index);
            tongue.Speak(isRescue && my.Mind.WasQuiet ? Occasion.ThanksForRescue : remark.Topic is Topic.Trusts or Topic.Found ? isRescue || remark.IsAboutWord || remark.IsGuard || my.Happens(Gratitude) ? Occasion.Praised : Occasion.IsTrusted : remark.PoliteAnswer, urgent: true);
        }
    }

    /// <summary>A person expects an answer from this player, and gets it in his own language.</summary>
    private void Respond(int asker, Remark remark)
    {
        tongue.Language = remark.Language;
        if (!Reply(asker, remark))
        {
            // "bye Isolde" was for Isolde, who can't hear the dead
            var polite = remark.Seat >= 0 && remark.Seat != my.Seat.Index && remark.Topic is Topic.Greets or Topic.Leaves or Topic.Wishes or Topic.Thanks or Topic.Apologises or Topic.Praises or Topic.Insults or Topic.Moans ? Occasion.Replies
                // "great match, thank you, Bram!" is more than thanks
                : remark.Topic == Topic.Insults && my.Stage == Stage.End ? Occasion.MakesPeace
                : remark.Topic == Topic.Thanks && my.Stage == Stage.End ? my.FateOf(my.Seat.Index) == DeathCause.VillagersHang && !my.Pack.Contains(asker) ? Occasion.MakesPeace : Occasion.Praised : remark.PoliteAnswer;
            if (my.Stage == Stage.End && polite == (tongue.IsAside ? Occasion.SharesJoy : Occasion.Replies))
                tongue.Part(urgent: true);
            // "you always follow the others", said to whoever has votes against him, is no small talk
            else if (IsOnTrial && remark is { ByPerson: true, Topic: Topic.SmallTalk, PoliteAnswer: Occasion.Replies } && remark.Seat == my.Seat.Index)
                Deny(asker);
            else if (remark is { ByPerson: true, Topic: Topic.SmallTalk, PoliteAnswer: Occasion.Replies } && remark.Seat == my.Seat.Index && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting })
                tongue.Speak(my.Match.Conversation.IsAbout(my.Seat.Index, strictly: true) ? Occasion.Accused : Occasion.Wonders, urgent: true);
            else if (!tongue.IsAside)
                tongue.Speak(polite, urgent: true);
        }

        tongue.Language = null;
    }

    /// <summary>Whether somebody wants to hear a killer's name, whomever it may be, or anything at all.</summary>
    private bool AsksForKillers(Remark remark) => remark is { Topic: Topic.Asks, Question: Question.Suspect or Question.OtherSuspect or Question.Killers or Question.SuspectAndWhy or Question.Vote or Question.Silence, IsAboutVerdict: false, Role: RoleCode.Unknown or RoleCode.Zazovuda or RoleCode.Killer } && (remark.Seat < 0 || remark.Seat == my.Seat.Index || !my.Mind.Alive[remark.Seat]);

    /// <summary>Why he was against a killer whose card lies open by now.</summary>
    private bool ExplainCatch(int killer) => my.Mind.Claims.TryGetValue(killer, out var claimed) && claimed != my.Mind.Shown[killer] && claimed != RoleCode.Villager
        ? tongue.Speak(Occasion.ExplainsExposure, new Remark(Topic.SmallTalk, killer, claimed), urgent: true) : tongue.Speak(Occasion.ExplainsCatch, new Remark(Topic.SmallTalk, killer), urgent: true);

    /// <summary>Whether a dead player's card was a killer's.</summary>
    private bool WasKiller(int seat) => my.Mind.Shown.TryGetValue(seat, out var card) && RoleRule.Kills(RoleRule.Of(card).Gang);

    /// <summary>What he holds against somebody whose lies have done harm; false when there is nothing.</summary>
    private bool Resent(int liar, bool wasAccused = false) =>
        wasAccused || my.Mind.CaughtLying(liar) == Occasion.KnewSlander ? tongue.Speak(Occasion.ResentsSlander, urgent: true)
        : my.Mind.VictimsOf(liar).LastOrDefault(dead => my.FateOf(dead) == DeathCause.VillagersHang, -1) is >= 0 and var victim && tongue.Speak(Occasion.ResentsDeath, new Remark(Topic.SmallTalk, victim), urgent: true);

    /// <summary>Whom he says he has guarded, night by night, though he can't have.</summary>
    private readonly Dictionary<int, int> invented = [];

    /// <summary>Names somebody whom he has guarded in a night, and the same one when he is asked again.</summary>
    private bool InventDeed(int night, int asker)
    {
        night = Math.Clamp(night > 0 ? night : night == -2 ? my.Night - 1 : my.Night, 1, my.Night);
        if (!invented.TryGetValue(night, out var ward))
            invented[night] = ward = night == my.Night && my.Rescued >= 0 ? my.Rescued : my.Any([.. my.Mind.Others]);
        return night == my.Night && ward == asker ? tongue.Speak(Occasion.AnswersDeedForAsker, urgent: true)
            : tongue.Speak(night < my.Night ? Occasion.AnswersDeedThen : Occasion.AnswersDeed, new Remark(Topic.SmallTalk, ward) { Number = night }, urgent: true);
    }

    /// <summary>Answers a question; false when this player has nothing to say to it.</summary>
    private bool Reply(int asker, Remark remark)
    {
        // a medium's guests don't see who speaks, so they can't judge him
        if (asker < 0 && ((remark.IsAboutAsker && remark.Question is Question.Opinion or Question.Why or Question.Voters or Question.Accusers or Question.Living or Question.Protected or Question.Checked) || remark is { Topic: Topic.Claims } or { Question: Question.Why, Seat: < 0 } || (remark.Question == Question.Why && remark.Seat == my.Seat.Index)))
            return remark is { Question: Question.Opinion, IsAboutTrust: true } && tongue.Speak(Occasion.Replies, urgent: true);

        // "vote for Bram, please", when all have voted
        if (remark is { Topic: Topic.CallsForVote, Question: Question.None } && my.Stage is Stage.EndVoting or Stage.End)
            return tongue.Speak(Occasion.VoteIsOver, urgent: true);
        var isOpen = !my.IsAlive || my.Stage == Stage.End;

        // "two of Sana, Gus and Bodil are Zazovudas" leaves him two, as he knows that he is none
        if (remark is { Question: Question.None, ByPerson: true, Group: { Killers: 2, Seats: [_, _, _] group } } && group.Contains(my.Seat.Index) && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting })
            return group.Where(other => other != my.Seat.Index).ToArray() is var rest && my.IsVillage && rest.All(other => my.Mind.Alive[other] && !my.Absolves(other) && !IsTrusted(other))
                ? tongue.Speak(Occasion.LeavesOthers, new Remark(Topic.SmallTalk, rest[0]) { Other = rest[1] }, urgent: true) : Deny(asker);

        // "Mira is a wolf! Krit, whom do you believe?" lets him choose between the two, and "Mira says it's Wen, Wen says it's Mira" between those
        if (remark is { Question: Question.Trust, IsAdvice: false } && asker >= 0 && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting }
            && remark.Also.Where(said => said.IsAccusation && said.Seat != my.Seat.Index && said.Seat != asker && my.Mind.Alive[said.Seat]).Select(static said => said.Seat).Distinct().ToArray() is [var rival, ..] pair)
            remark = remark with { Question = Question.WhichToTrust, Seat = pair.Length == 2 ? pair[1] : asker, Other = rival };

        // "Bram and Ada work together, believe me!", when all is over
        if (remark is { Question: Question.Opinion, IsAboutAsker: true } && my.Stage == Stage.End && remark.Also.Any(static said => said.IsAccusation))
            return tongue.Speak(Occasion.VoteIsOver, urgent: true);

        // "I hope I'm not a wolf again", before anybody has a card
        if (remark is { Question: Question.Opinion, IsAboutAsker: true } && my.Stage is Stage.Waiting or Stage.RolePick)
            return tongue.Speak(Occasion.TrustsAsker, urgent: true);

        // "you were the Witch? Whom did you save?" only leads up to the second question, as her card lies open
        if (isOpen && (remark.Question == Question.OwnRole ? remark.Role == my.Role : remark.Question == Question.Guilt && my.IsKiller)
            && remark.Also.FirstOrDefault(static also => also.Question is Question.Power or Question.Seen or Question.Finding or Question.Prey or Question.Why or Question.WhyNotSaved or Question.Killers or Question.OtherSuspect or Question.Suspect) is { } deed)
            return Reply(asker, deed with { To = remark.To });

        // "are you really the Medium? Did the dead talk?"
        if (isOpen && remark.Question is Question.Beyond or Question.Afterlife && remark.Also.FirstOrDefault(also => also.Question == Question.OwnRole && also.Role == my.Role) is { } identity)
            return Reply(asker, identity with { To = remark.To });
        if (remark.Question == Question.Beyond && my.Stage == Stage.End)
            return cover.TellRole();

        // "what did the dead tell you?" asks a Medium for a name
        if (remark.Question == Question.Beyond && tongue.Claimed == RoleCode.Medium && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && my.Mind.Alive.Contains(false))
            return Reply(asker, remark with { Question = Question.Suspect, Seat = -1 });
        if (isOpen && asker >= 0 && ((remark.Question == Question.Insight && !my.Pack.Contains(asker)) || remark is { Question: Question.Opinion, IsAboutAsker: true, IsAboutWord: true }) && spirit.TellInsight(asker) is { } insight)
            return insight;
        if (remark is { Question: Question.Killers, IsAboutAsker: true, Role: not (RoleCode.Unknown or RoleCode.Zazovuda) } && asker >= 0 && my.FateOf(asker) is not null)
            return witness.TellSlayer(asker, remark.Role);
        if (my is { IsAlive: false } && my.Stage != Stage.End && spirit.Tell(asker, remark) is { } revealed)
            return revealed;

        // "who is the real Witch?" while somebody else says it's him
        if (remark.Question == Question.WhoHasRole && remark.Role == my.Role && tongue.Claimed != my.Role && my.Stage is Stage.Day or Stage.Voting && my.IsAlive && my.HasVillageCard && my.Mind.OtherClaimant(my.Role) is >= 0 and var liar)
        {
            cover.Contradict(liar, hasClaimed: true);
            return true;
        }

        // "Witch, what have you done?" to whoever says that he is the Witch
        if (remark is { Question: Question.Finding, Seat: < 0, Role: RoleCode.Witch or RoleCode.Bodyguard or RoleCode.Protector } && tongue.Claimed == remark.Role)
            return Reply(asker, remark with { Question = Question.Power });

        // "Bram is a wolf. Who is the other one?"
        if (remark.Question == Question.Killers && my is { IsAlive: true, IsAmongPack: false, Stage: Stage.Day or Stage.Voting } && remark.Also.FirstOrDefault(static said => said.IsAccusation) is { } blamed)
            remark = remark with { Question = Question.OtherSuspect, Seat = blamed.Seat };

        // what he has found himself he tells as such
        if (remark.Question == Question.Finding && remark.Seat == my.Seat.Index)
            remark = remark with { Question = Question.Seen };

        // "if you're the Seer, whom did you look at?", "does the Seer know anything?"
        if (remark is { Question: Question.Finding or Question.Power, Seat: < 0, Role: RoleCode.Unknown or RoleCode.Seer } && (tongue.Claimed == RoleCode.Seer || (remark.Question == Question.Finding && my.HidesKiller)) && my.IsAlive && my.Stage != Stage.End)
            return cover.TellFindings(remark.Number, remark.IsForAnother);

        // the dead Seer has looked for himself
        if (remark is { Question: Question.Finding, Seat: < 0 } && (!my.IsAlive || my.Stage == Stage.End) && my.Role == RoleCode.Seer && my.Mind.LookedAt.Count > 0 && my.Chosen >= 0)
            return spirit.TellDeed(remark.Number);

        // "what did Bram claim?", unless it's the card that he has claimed himself, or he may have seen what is true
        if (remark is { Question: Question.OwnRole, Role: RoleCode.Unknown, Seat: >= 0 } && remark.Seat != asker && remark.To == my.Seat.Index && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && remark.Seat != my.Seat.Index && my.Mind.Alive[remark.Seat]
            && my.Mind.Known(remark.Seat) == RoleCode.Unknown && my.Mind.Claims.TryGetValue(remark.Seat, out var claimedCard) && claimedCard != my.Role && claimedCard != tongue.Claimed && tongue.Claimed != RoleCode.Seer)
            return tongue.Speak(Occasion.TellsClaim, new Remark(Topic.SmallTalk, remark.Seat, claimedCard), urgent: true);

        // "what's Bram's role?"
        if (remark is { Question: Question.OwnRole, Role: RoleCode.Unknown, Seat: >= 0 } && remark.Seat != my.Seat.Index && remark.Seat != asker && remark.To == my.Seat.Index)
            remark = remark with { Question = Question.Checked, IsAboutWord = true };

        // "did you look at Bram?" is for a Seer; whoever is none says what he thinks of Bram
        var isKnownSeer = (isOpen ? my.Role : tongue.Claimed) == RoleCode.Seer;

        // a Seer who has found a killer doesn't talk around it, nor has he a feeling about somebody else
        if (my is { HidesKiller: true, IsAlive: true, Stage: Stage.Day or Stage.Voting } && ((remark is { Question: Question.Why or Question.Opinion, Seat: >= 0 } && my.Findings.Exists(finding => finding.IsAlarming && finding.Seat == remark.Seat))
            || (!isKnownSeer && (remark is { Question: Question.Checked, IsAboutWord: true } || AsksForKillers(remark)))))
            return cover.TellFindings();

        // he may have said who he is, and be about to tell the rest
        if (isKnownSeer && my is { Role: RoleCode.Seer, IsAlive: true, Stage: Stage.Day or Stage.Voting } && AsksForKillers(remark)
            && my.Mind.LookedAt.Any(seat => my.Mind.Alive[seat] && !tongue.HasTold(seat) && my.Mind.Known(seat) is not RoleCode.Unknown and var card && RoleRule.Kills(RoleRule.Of(card).Gang)))
            return cover.TellFindings();

        // "did you look at Bram or Ada?" wants to hear of both
        if (remark is { Question: Question.Checked, IsAboutWord: true, Other: >= 0 })
        {
            var one = remark with { Other = -1 };
            if (isKnownSeer && !new[] { remark.Seat, remark.Other }.Any(seat => tongue.HasTold(seat) || tongue.HasCleared(seat) || (my.Role == RoleCode.Seer && my.Mind.LookedAt.Contains(seat))))
                return tongue.Speak(Occasion.HasLookedAtNeither, new Remark(Topic.SmallTalk, remark.Seat) { Other = remark.Other }, urgent: true);
            return Reply(asker, one) & Reply(asker, one with { Seat = remark.Other });
        }

        if (remark is { Question: Question.Checked, IsAboutWord: true } && remark.Seat != asker && !isKnownSeer)
            return Reply(asker, remark with { Question = Question.Opinion, IsAboutWord = false });

        // "which card did I claim?"
        if (remark is { Question: Question.Self, IsAboutWord: true } && asker >= 0)
            return my.Mind.Claims.TryGetValue(asker, out var claimed) ? tongue.Speak(Occasion.TellsAskersClaim, new Remark(Topic.SmallTalk, Role: claimed), urgent: true) : tongue.Speak(Occasion.HasHeardNoClaim, urgent: true);

        // "so what is my role?" is for somebody who calls himself the Seer, and so is "did you look at me?"
        if ((remark.Question == Question.Self && tongue.Claimed == RoleCode.Seer && my.IsAlive && my.Stage != Stage.End)
            || (remark is { Question: Question.Checked, IsAboutWord: true } && isKnownSeer))
        {
            // who makes it up can only guess
            var seen = remark.Question == Question.Self ? asker : remark.Seat;
            var card = my.Role == RoleCode.Seer ? my.Mind.LookedAt.Contains(seen) ? my.Mind.Known(seen) : RoleCode.Unknown
                : tongue.HasCleared(seen) ? RoleCode.Villager : RoleCode.Unknown;
            return tongue.Found?.Seat == seen && !isOpen ? tongue.Insist(urgent: true)
                : card == RoleCode.Unknown ? tongue.Speak(seen == asker ? Occasion.HasNotLooked : Occasion.HasNotLookedAt, new Remark(Topic.SmallTalk, seen), urgent: true)
                : seen == asker || isOpen || !my.Mind.Alive[seen] ? tongue.Speak(seen == asker ? Occasion.TellsAskersCard : Occasion.TellsSight, new Remark(Topic.SmallTalk, seen, card), urgent: true)
                : tongue.Tell(new Remark(Topic.Found, seen, card), urgent: true);
        }

        if (remark is { Question: Question.SuspectAndWhy, IsAboutVerdict: true } && my.Stage == Stage.End)
            remark = remark with { Question = Question.Ballot };

        // "I'm a wolf, vote for me!", or to somebody who votes for him anyway
        if (remark.Question == Question.WantsVotes && asker >= 0 && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && !my.Mind.IsCompanion(asker))
        {
            if (remark.Also.FirstOrDefault(static also => also is { Topic: Topic.Claims, IsAlarming: true }) is { } confession)
                return HearConfession(asker, confession.Role, asked: true);
            if (tongue.StanceOn(asker) == false || Suspect() == asker)
                return tongue.Speak(Occasion.DoubtsAsker, new Remark(Topic.Suspects, asker), urgent: true);
        }

        if ((spirit.Recall(remark) ?? witness.Tell(asker, remark)) is { } told)
            return told;

        // "Bram was the wolf, as I told you", whose card has shown it
        if (remark is { Topic: Topic.Found, IsAlarming: true, ByPerson: true, Seat: >= 0 } && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && !my.Mind.Alive[remark.Seat] && WasKiller(remark.Seat))
            return tongue.Speak(Occasion.GladOfDeath, new Remark(Topic.SmallTalk, remark.Seat), urgent: true);

        // "I'm the Seer, I looked at Bram" says no more than its first half when Bram is dead
        if (remark is { Topic: Topic.Found, ByPerson: true, Seat: >= 0 } && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && !my.Mind.Alive[remark.Seat])
            remark = remark with { Topic = Topic.Claims, Seat = -1, Role = RoleCode.Seer };
        switch (remark.Question)
        {
            // "how do I start?", while the cards are dealt
            case Question.Help or Question.Home or Question.Time or Question.Buttons when my.Stage is Stage.Waiting or Stage.RolePick:
                return tongue.Speak(Occasion.ExplainsStart, urgent: true);
            // who only says that he has looked says that it was last night
            case Question.WhenChecked:
                var hasLooked = my.Role == RoleCode.Seer && my.Mind.LookedAt.Contains(remark.Seat) && (tongue.Claimed == RoleCode.Seer || !my.IsAlive || my.Stage == Stage.End);
                return hasLooked || tongue.HasTold(remark.Seat) || tongue.HasCleared(remark.Seat)
                    ? tongue.Speak(Occasion.TellsNight, new Remark(Topic.SmallTalk) { Number = hasLooked && my.Choices.FindLast(choice => choice.Seat == remark.Seat) is { Night: > 0 } look ? look.Night : my.Night }, urgent: true)
                    : my.IsAlive && my.Stage != Stage.End ? cover.TellFindings()
                    : my.Role == RoleCode.Seer && my.Chosen >= 0 ? spirit.TellDeed(night: 0) : cover.TellRole();
            case Question.WhyLied:
                var hasLied = tongue.Claimed != RoleCode.Unknown && tongue.Claimed != my.Role;
                return tongue.Speak(hasLied && (my.Stage == Stage.End || my.Mind.IsGone(tongue.Claimed)) ? Occasion.ExcusesLie : my.Stage == Stage.End || !my.IsAlive ? Occasion.MakesPeace : Occasion.Accused, urgent: true);
            case Question.WhyLate:
                return tongue.Speak(Occasion.Abstained, urgent: true);
            case Question.WhySoon or Question.WhyTurned when my.Mind.BallotOf(my.Seat.Index) < 0 || (remark.Question == Question.WhyTurned && !my.Mind.Turncoats.ContainsKey(my.Seat.Index)):
                return witness.DenyBallot();
            case Question.WhySoon or Question.WhyTurned:
                return tongue.Speak(remark.Question == Question.WhySoon ? Occasion.ExplainsHaste : Occasion.ExplainsTurn, urgent: true);
            case Question.WhyClaimed when remark.IsAboutWord && tongue.Claimed == RoleCode.Seer && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting }:
                return tongue.Speak(Occasion.ExplainsSilence, urgent: true);
            case Question.Silence when remark.Seat >= 0 && remark.Seat != my.Seat.Index && my.Muted.Contains(remark.Seat):
                return tongue.Speak(Occasion.TellsMute, new Remark(Topic.SmallTalk, remark.Seat), urgent: true);
            // "you haven't said a word!" to somebody who has
            case Question.Silence or Question.Again when tongue.HasSpokenToday && !remark.IsAboutWord && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting }:
                return Reply(asker, remark with { Question = Question.Suspect, Seat = my.Seat.Index });
            case Question.Silence or Question.Again when my.Stage == Stage.End:
                return tongue.Part(urgent: true);
            case Question.Mates when my.Stage == Stage.End:
                return tongue.Speak(Occasion.WasThere, urgent: true);
            case Question.Past or Question.Mates when asker >= 0:
                return my.Match.RecallEarlier(asker, my.Seat, remark.Question == Question.Mates ? Match.WereYouThere : remark.Words) is { } memory ? tongue.Speak(Occasion.TellsMore, new Remark(Topic.SmallTalk) { Words = memory }, urgent: true) : tongue.Speak(Occasion.ForgetsMatch, urgent: true);
            // "can I see the roles again?", when all cards lie open
            case Question.Cards when my.Stage == Stage.End:
                return Reply(asker, remark with { Question = Question.Killers });
            // "why didn't you say so yesterday?", when it was no card
            case Question.WhyClaimed when tongue.Claimed == RoleCode.Unknown && !tongue.HasReported && tongue.HasSpokenToday && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting }:
                return tongue.Speak(Occasion.ExplainsDelay, urgent: true);
            case Question.WhyClaimed:
                return tongue.Speak(tongue.Claimed == RoleCode.Unknown && !tongue.HasReported ? Occasion.HasNotClaimed : tongue.Claimed != my.Role && (!my.IsAlive || my.Stage == Stage.End) ? Occasion.ExcusesLie : Occasion.ExplainsClaim, urgent: true);
            // "are you still my friend?", after a lie that has cost somebody's life
            case Question.Friendship when asker >= 0 && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && !my.Mind.IsCompanion(asker) && Resent(asker, my.Mind.IsAccusedBy(asker)):
                return true;
            case Question.Friendship or Question.Request when asker >= 0 && my.Match.AreFriends(asker, my.Seat):
                return tongue.Speak(Occasion.IsFriendAlready, urgent: true);
            // "I'm the Witch, I saved you tonight"
            case Question.None when remark is { Topic: Topic.Claims, ByPerson: true } && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && remark.Also.Any(also => also.IsRescue && also.Seat == my.Seat.Index) && IsTrusted(asker):
                return tongue.Speak(my.Mind.WasQuiet ? Occasion.ThanksForRescue : Occasion.Praised, urgent: true);
            // "why didn't you protect yourself?"
            case Question.WhyNotSaved when remark.IsAboutWord:
                return my.Role is not (RoleCode.Bodyguard or RoleCode.Protector or RoleCode.Witch) || (tongue.Claimed != my.Role && my.IsAlive && my.Stage != Stage.End) ? tongue.Speak(Occasion.AnswersPower, urgent: true)
                    : my.Chosen >= 0 && my.Chosen != my.Seat.Index && my.Chosen != asker ? tongue.Speak(Occasion.GuardedOthers, new Remark(Topic.SmallTalk, my.Chosen), urgent: true) : spirit.TellDeed(night: 0);
            case Question.WhyNotSaved:
                return tongue.Speak(Occasion.FailedToSave, new Remark(Topic.SmallTalk, remark.Seat), urgent: true);
            case Question.WhyNot when remark.Seat < 0 || remark.Seat == my.Seat.Index:
                return my.Mind.BallotOf(my.Seat.Index) is >= 0 and var voted ? tongue.Speak(Occasion.AnswersBallot, new Remark(Topic.SmallTalk, voted), urgent: true) : tongue.Speak(Occasion.Abstained, urgent: true);
            case Question.WhyNot when my.Mind.BallotOf(my.Seat.Index) == remark.Seat:
                return tongue.Speak(Occasion.AnswersBallot, new Remark(Topic.SmallTalk, remark.Seat), urgent: true);
            case Question.WhyNot:
                return tongue.Speak(Occasion.Hesitated, new Remark(Topic.SmallTalk, remark.Seat), urgent: true);
            // "explain your vote", whomever it was for
            case Question.Why when remark is { IsAboutVerdict: true, IsAboutAsker: false } && (remark.Seat < 0 || remark.Seat == my.Seat.Index) && my.Stage != Stage.End && my.Mind.BallotOf(my.Seat.Index) is >= 0 and var last && last != asker:
                return Reply(asker, remark with { Seat = last, IsAboutWord = true });
            // "why did you vote for me?", when he didn't
            case Question.Why when remark is { IsAboutAsker: true, IsAboutVerdict: true } && (remark.Seat < 0 || remark.Seat == asker || remark.Seat == my.Seat.Index) && my.Mind.BallotOf(my.Seat.Index) != asker && my.Stage != Stage.End:
                return witness.DenyBallot();
            // "yesterday you voted for me. Why?"
            case Question.Why when remark is { IsAboutAsker: true, IsAboutVerdict: true } && my is { IsAlive: true, Stage: Stage.Day } && my.Mind.BallotOf(my.Seat.Index) == asker && my.Mind.Against(asker, my.Match.IsNewcomer(asker), asked: true) is null:
                return tongue.Speak(IsTrusted(asker) ? Occasion.ReconsidersAsker : Occasion.ExplainsVerdict, urgent: true);
            // the same about somebody else
            case Question.Why when remark is { IsAboutAsker: false, IsAboutWord: true, IsAboutVerdict: true, Seat: >= 0 } && remark.Seat != my.Seat.Index && !my.Mind.WasAgainst(remark.Seat) && my.Stage != Stage.End:
                return witness.DenyBallot();
            // "why did you look at Bram?"
            case Question.Why when remark is { Role: RoleCode.Seer, Seat: >= 0 } && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting }:
                return tongue.Speak(tongue.Claimed == RoleCode.Seer ? Occasion.ChoseByFeeling : Occasion.AnswersSeen, new Remark(Topic.SmallTalk, remark.Seat), urgent: true);
            // "why do you suspect Bram?", against whom he has never said a word
            case Question.Why when remark is { IsAboutAsker: false, IsAboutWord: true, IsAboutTrust: false, Seat: >= 0 } && remark.Seat != my.Seat.Index && my.Mind.Alive[remark.Seat] && my.IsAlive && my.Stage is Stage.Day or Stage.Voting && !my.Mind.WasAgainst(remark.Seat) && !my.Mind.HasDefended(remark.Seat) && tongue.StanceOn(remark.Seat) is null:
                return tongue.Speak(Occasion.NeverAccused, new Remark(Topic.SmallTalk, remark.Seat), urgent: true);
            // "why don't you believe me?", from somebody whom he has asked for a proof
            case Question.Why when remark is { IsAboutAsker: true, IsAboutVerdict: false, IsAboutTrust: false } && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && tongue.ChallengedToday.Contains(asker) && !my.Mind.WasAgainst(asker) && tongue.StanceOn(asker) is null:
                return my.Mind.IsBelieved(asker) ? tongue.Speak(Occasion.TrustsAsker, urgent: true) : tongue.Speak(Occasion.AsksProof, new Remark(Topic.AsksProof, asker), urgent: true);
            // "you accused me yesterday", which somebody else has done
            case Question.Why when remark is { IsAboutAsker: true, IsAboutWord: true, IsAboutTrust: false, IsAboutVerdict: false } && asker >= 0 && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && !my.Mind.WasAgainst(asker) && tongue.StanceOn(asker) is null && Suspect() != asker:
                return tongue.Speak(Occasion.NeverAccused, new Remark(Topic.SmallTalk, asker), urgent: true);
            case Question.Why when (!my.IsAlive || my.Stage == Stage.End) && my.Role == RoleCode.Seer && remark is { IsAboutAsker: false, IsAboutVerdict: false, IsAboutTrust: false, Seat: >= 0 } && my.Mind.LookedAt.Contains(remark.Seat):
                return tongue.Speak(Occasion.Guesses, new Remark(Topic.SmallTalk, remark.Seat), urgent: true);
            // "why did you poison me?", or shoot
            case Question.Why when isOpen && remark is { IsAboutTrust: false, IsAboutVerdict: false } && my.IsVillage && (remark.IsAboutAsker || remark.Seat < 0 || remark.Seat == my.Seat.Index ? asker : remark.Seat) is >= 0 and var struck && struck == my.Struck && my.Lost.Any(death => death.Seat == struck && death.Cause is not (DeathCause.VillagersHang or DeathCause.ZazovudasBite)):
                return spirit.TellStrike(struck, asker);
            // "I told you I was the Seer! Why did you doubt me?"
            case Question.Why when isOpen && asker >= 0 && remark is { IsAboutAsker: true, IsAboutVerdict: false } && (remark.IsAboutTrust || (remark.IsAboutWord && my.Stage != Stage.End) || remark.Also.Any(static said => said.Topic == Topic.Claims)):
                return tongue.Speak(my.Pack.Contains(my.Seat.Index) ? Occasion.MakesPeace : !my.Mind.WasAgainst(asker) ? Occasion.NeverSuspected : IsHarmless(asker) ? Occasion.AdmitsDoubt : Occasion.AdmitsSuspicion, urgent: true);
            // "why did you bite Bram?"
            case Question.Why when (!my.IsAlive || my.Stage == Stage.End) && !remark.IsAboutVerdict && my.Pack.Contains(my.Seat.Index) && (remark.IsAboutAsker || remark.Seat < 0 ? asker : remark.Seat) is >= 0 and var eaten && eaten != my.Seat.Index && my.FateOf(eaten) == DeathCause.ZazovudasBite:
                return tongue.Speak(eaten == asker ? Occasion.MakesPeace : my.Lost.FindIndex(death => death.Seat == my.Seat.Index) is >= 0 and var end && end < my.Lost.FindIndex(death => death.Seat == eaten) ? Occasion.WasDeadByThen : Occasion.ExplainsPrey, new Remark(Topic.SmallTalk, eaten), urgent: true);
            // "why did you defend Bram?", who is dead by now, or whose card lies open in the end
            // but not "you wanted Bram gone, and he was innocent"
            case Question.Why when remark is { IsAboutTrust: true, Seat: >= 0 } && remark.Seat != my.Seat.Index && (!my.Mind.Alive[remark.Seat] || my.Stage == Stage.End) && !(HasErred(remark.Seat) && !my.Mind.HasDefended(remark.Seat)):
                return (my.Stage == Stage.End || !my.IsAlive) && my.Pack.Contains(my.Seat.Index) && my.Pack.Contains(remark.Seat) ? tongue.Speak(Occasion.CheersForPack, urgent: true) : tongue.Speak((my.Stage == Stage.End ? my.Match.Seats[remark.Seat].Role : my.Mind.Shown.GetValueOrDefault(remark.Seat)) is var shown && RoleRule.Exists((int)shown) && RoleRule.Kills(RoleRule.Of(shown).Gang) ? Occasion.WasFooled : Occasion.HadTrusted, new Remark(Topic.SmallTalk, remark.Seat), urgent: true);
            // "why did you save me?", or "why did you vote for me?" from somebody against whom he never was
            case Question.Why when remark is { IsAboutAsker: true, IsAboutVerdict: true } or { IsAboutAsker: true, IsAboutTrust: true } && my.Stage == Stage.End && !my.Mind.WasAgainst(asker):
                return tongue.Speak(Occasion.NeverSuspected, urgent: true);
            // "why did you say it isn't Bram?", for whom he has spoken up
            case Question.Why when remark is { IsAboutWord: true, IsAboutAsker: false, Seat: >= 0 } && remark.Seat != my.Seat.Index && !my.Mind.Alive[remark.Seat] && my.Mind.HasDefended(remark.Seat) && !my.Mind.WasAgainst(remark.Seat):
                return Reply(asker, remark with { IsAboutTrust = true });
            // "why did everybody vote for Bram?", "why me?" among the dead
            case Question.Why when (remark is { Seat: >= 0, IsAboutAsker: false } ? remark.Seat : asker) is var gone && gone != my.Seat.Index && my.Lost.Any(death => death.Seat == gone && death.Cause == DeathCause.VillagersHang) && !my.Mind.Alive[gone]:
                return gone != asker && HasErred(gone) ? tongue.Speak(Occasion.Regrets, new Remark(Topic.SmallTalk, gone), urgent: true)
                    : gone != asker && WasKiller(gone) && my.Mind.WasAgainst(gone) && !(isOpen && my.IsKiller) ? ExplainCatch(gone)
                    // "why did you vote for Bram?" asks for his own reason
                    : tongue.Speak(gone != asker && remark is { IsAboutWord: true, IsAboutVerdict: true } && my.Mind.WasAgainst(gone) ? Occasion.ExplainsBallot : Occasion.ExplainsVerdict, new Remark(Topic.SmallTalk, gone), urgent: true);
            case Question.Side when (!my.IsAlive || my.Stage == Stage.End) && my.Gang != GangCode.Villager:
                return my.Gang == GangCode.Zazovuda ? tongue.Speak(Occasion.CheersForPack, urgent: true) : cover.TellRole();
            // "will you kill me?", asks the prisoner
            case Question.Plan or Question.Power when my.IsAlive && my.Prisoner >= 0 && my.Prisoner == asker && remark.IsAboutAsker:
                return tongue.Speak(Occasion.Jails, urgent: true);
            case Question.Plan when my.IsAlive && my.Stage != Stage.End && tongue.Claimed == RoleCode.Seer:
                return tongue.Speak(Occasion.AnswersPower, urgent: true);
            case Question.Plan when my.IsAlive && my.Stage != Stage.End:
                return Reply(asker, remark with { Question = Question.Power });
            case Question.Plan:
                return spirit.TellPlan(asker);

            // "whom did you choose?"
            case Question.Vote when my.Stage == Stage.End && my.Chosen >= 0 && my.Chosen != my.Seat.Index:
                return spirit.TellDeed(remark.Number);

            // the dead have no secrets, and after the match nobody has
            case Question.Power or Question.Seen or Question.Finding when (!my.IsAlive || my.Stage == Stage.End) && my.Chosen >= 0 && my.Chosen != my.Seat.Index && (remark.Question == Question.Power ? remark.Role == RoleCode.Unknown || remark.Role == my.Role : my.Mind.LookedAt.Count > 0):
                return spirit.TellDeed(remark.Number, remark.IsAboutAsker);

            case Question.None when remark is { Topic: Topic.Apologises, IsAboutVerdict: true } && (remark.Seat < 0 || remark.Seat == my.Seat.Index) && asker >= 0 && !my.Mind.WasAgainst(asker, my.Seat.Index):
                return tongue.Speak(Occasion.NothingToForgive, urgent: true);

            // "thank you, whoever protected Bram!"
            case Question.None when remark is { Topic: Topic.Slips, Seat: >= 0 }:
                return tongue.Speak(Occasion.AsksSource, urgent: true);
            // "sorry, Bram", from somebody who votes for him
            case Question.None when remark is { Topic: Topic.Apologises } && IsCondemnedBy(asker):
                return Deny(asker);
            // "bye, Bram!", who is about to be voted out, or shall be
            case Question.None when remark.Topic == Topic.Leaves && (IsOnTrial || (my is { IsAlive: true, Stage: Stage.Voting } && remark.Seat == my.Seat.Index)):
                return Deny(asker);

            // "are you mad at me?", "sorry, Bram": nobody forgives whom he still wants gone
            case Question.None or Question.Grudge when remark is { Topic: Topic.Apologises } or { Question: Question.Grudge } && (remark.Seat < 0 || remark.Seat == my.Seat.Index) && asker >= 0 && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && Resent(asker, remark.Question == Question.Grudge && my.Mind.IsAccusedBy(asker)):
                return true;
            case Question.Grudge when my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && asker >= 0 && (tongue.StanceOn(asker) == false || Suspect() == asker):
                return tongue.Speak(Occasion.DoubtsAsker, new Remark(Topic.Suspects, asker), urgent: true);

            // whatever name comes next is the news
            case Question.None when remark.Topic == Topic.Offers && (remark.Seat < 0 || my.Mind.Alive[remark.Seat]) && my.IsAlive && my.Stage is Stage.Day or Stage.Voting:
                return tongue.Speak(IsTrusted(asker) ? Occasion.AcceptsDeal : Occasion.RefusesDeal, urgent: true);
            // "Nell, what do you mean?", when others have spoken since
            case Question.Meant when my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && (remark.Seat < 0 || remark.Seat == my.Seat.Index) && (tongue.AccusedToday.Contains(asker) ? asker : tongue.JustAccused) is >= 0 and var meant:
                return SayWhy(meant, asker, Occasion.Guesses);
            case Question.None when remark.Topic == Topic.Announces:
                return tongue.Speak(Occasion.IsCurious, new Remark(Topic.Asks, asker), urgent: true);

            // "I was the Seer :("
            case Question.None when remark is { Topic: Topic.Claims, IsAlarming: false } or { Topic: Topic.Moans, Seat: < 0 } && !my.IsAlive && my.Stage != Stage.End && asker >= 0 && !my.Mind.Alive[asker]:
                return tongue.Speak(my.Happens(0.4) && witness.SharesFate(asker) ? Occasion.SharesFate : Occasion.ConsolesDead, urgent: true);

            // "did you suspect me?", "was I good?", "I was the wolf, lol"
            case Question.None when remark.Topic == Topic.Claims && (my.Stage == Stage.End || !my.IsAlive) && asker >= 0:
            case Question.Opinion when (my.Stage == Stage.End && remark.Seat == asker && !remark.IsAboutTrust) || (!my.IsAlive && remark.Seat == asker && asker >= 0 && !my.Mind.Alive[asker]):
                return tongue.Speak(my.Mind.WasAgainst(asker) || my.Mind.CaughtLying(asker) is not null ? Occasion.AdmitsSuspicion : Occasion.NeverSuspected, urgent: true);

            // "I looked at you, you were good" among the dead
            case Question.None when remark is { Topic: Topic.Trusts or Topic.Found, IsAccusation: false } && remark.Seat == my.Seat.Index && !my.IsAlive && my.Stage != Stage.End && (!my.IsKiller || remark.Topic == Topic.Trusts):
                return tongue.Speak(Occasion.Praised, urgent: true);

            // "I never suspected you"
            case Question.None when remark.Topic == Topic.Trusts && my.Stage == Stage.End && remark.Seat == my.Seat.Index:
                return my.IsKiller || remark.Role != RoleCode.Unknown ? cover.TellRole() : tongue.Speak(Occasion.Praised, urgent: true);

            // "how did you know that it was Ned?", who has looked at him
            case Question.Insight when my.Stage == Stage.End && my.Role == RoleCode.Seer && !remark.IsAboutAsker && my.Mind.LookedAt.Count > 0:
                return cover.TellRole();
            case Question.Insight when my.Stage == Stage.End:
                return tongue.Speak(remark.IsAboutAsker && !my.Mind.WasAgainst(asker) ? Occasion.NeverSuspected : Occasion.TellsInsight, urgent: true);

            // "I knew it was Ned"
            case Question.None when my.Stage == Stage.End && remark is { Topic: Topic.Suspects or Topic.Trusts or Topic.CallsForVote or Topic.Found or Topic.SmallTalk, Seat: >= 0 } && remark.Seat != my.Seat.Index && remark.Seat != asker:
                return tongue.Speak(Occasion.AnswersCard, new Remark(Topic.SmallTalk, remark.Seat, my.Match.Seats[remark.Seat].Role), urgent: true);

            // "and whom did you believe?"
            case Question.Trust when my.Stage == Stage.End && my.IsVillage && my.Match.Seats.Select(static seat => seat.Index).LastOrDefault(seat => seat != my.Seat.Index && seat != asker && my.Mind.HasDefended(seat), -1) is >= 0 and var believed:
                return tongue.Speak(RoleRule.Kills(RoleRule.Of(my.Match.Seats[believed].Role).Gang) ? Occasion.WasFooled : Occasion.HadTrusted, new Remark(Topic.SmallTalk, believed), urgent: true);

            // when all cards lie open, nobody is suspected any more
            case Question.Why when my.Stage == Stage.End:
            case Question.None when my.Stage == Stage.End && remark.IsAccusation && remark.Seat == my.Seat.Index:
                return tongue.Speak(Occasion.MakesPeace, urgent: true);
            case Question.Seen or Question.Finding or Question.Checked when my.Stage == Stage.End:
                return cover.TellRole();
            case Question.Proof or Question.Suspect or Question.Trust or Question.SuspectAndWhy or Question.Vote or Question.Opinion when my.Stage == Stage.End:
                return tongue.Part(urgent: true);

            // "you voted for the real Seer! explain"
            case Question.Why when remark is { IsAboutAsker: false } && remark.Seat == my.Seat.Index && tongue.AccusedToday.Count == 0 && my.Mind.BallotOf(my.Seat.Index) is >= 0 and var judged && HasErred(judged):
                return tongue.Speak(Occasion.Regrets, new Remark(Topic.SmallTalk, judged), urgent: true);

            // "why did they bite Bram?", "why did they bite me?", but not "why did you say Bram yesterday?"
            case Question.Why when !(remark is { IsAboutWord: true, Seat: >= 0 } && my.Mind.WasAgainst(remark.Seat)) && (remark.IsAboutAsker ? asker : remark.Seat) is >= 0 and var bitten && !my.Mind.Alive[bitten] && bitten != my.Seat.Index && my.FateOf(bitten) is DeathCause.ZazovudasBite or DeathCause.HunterShoot:
                // a Hunter answers for his own shot
                return my.FateOf(bitten) == DeathCause.HunterShoot ? my.Role == RoleCode.Hunter ? tongue.Speak(Occasion.Regrets, new Remark(Topic.SmallTalk, bitten), urgent: true) : tongue.Speak(Occasion.BlamesRole, new Remark(Topic.SmallTalk, Role: RoleCode.Hunter), urgent: true)
                    : tongue.Speak(bitten == asker ? Occasion.TellsAskerWhy : Occasion.AnswersWhyDead, new Remark(Topic.SmallTalk, bitten), urgent: true);
            // "you were a wolf all along"
            case Question.None when remark.IsAccusation && remark.Seat == my.Seat.Index && !my.IsAlive && my.Stage != Stage.End:
                return remark.IsAlarming || my.IsKiller ? cover.TellRole() : tongue.Speak(Occasion.MakesPeace, urgent: true);
            // "Bram was a wolf", when the card has said something else
            case Question.None when remark is { Topic: Topic.Suspects, IsAlarming: true } && !my.Mind.Alive[remark.Seat] && my.Mind.Shown.TryGetValue(remark.Seat, out var open):
                return tongue.Speak(WasKiller(remark.Seat) && my.IsAlive && my.Stage != Stage.End ? Occasion.GladOfDeath : Occasion.AnswersCard, new Remark(Topic.SmallTalk, remark.Seat, open), urgent: true);
            case Question.Why or Question.Opinion when remark.Seat >= 0 && !my.Mind.Alive[remark.Seat] && remark.Seat != my.Seat.Index:
            case Question.None when remark.IsAccusation && !my.Mind.Alive[remark.Seat] && remark.Seat != my.Seat.Index:
                // "so Bram lied the whole time!"
                if (remark is { Question: Question.None, ByPerson: true, IsAlarming: false, Why: null } && my.IsAlive && my.Stage != Stage.End && WasKiller(remark.Seat))
                    return tongue.Speak(Occasion.GladOfDeath, new Remark(Topic.SmallTalk, remark.Seat), urgent: true);
                return (remark.Question == Question.None || (remark.Question == Question.Opinion && !my.IsAlive)) && !HasErred(remark.Seat) && my.Mind.Shown.TryGetValue(remark.Seat, out var laid) ? tongue.Speak(Occasion.AnswersCard, new Remark(Topic.SmallTalk, remark.Seat, laid), urgent: true)
                    : tongue.Speak(HasErred(remark.Seat) ? Occasion.Regrets : !my.IsAlive && remark.Question == Question.Opinion ? Occasion.HasNoAnswer : Occasion.AnswersDead, new Remark(Topic.SmallTalk, remark.Seat), urgent: true);
            // "we should have listened to Bram"
            case Question.None when remark is { Topic: Topic.SmallTalk or Topic.Trusts or Topic.Greets or Topic.Leaves or Topic.Thanks or Topic.Apologises or Topic.Praises or Topic.Moans or Topic.Offers, Seat: >= 0 } && my.IsAlive && my.Stage != Stage.End && !my.Mind.Alive[remark.Seat]:
                return HasErred(remark.Seat) ? tongue.Speak(Occasion.Regrets, new Remark(Topic.SmallTalk, remark.Seat), urgent: true)
                    : my.Mind.Shown.TryGetValue(remark.Seat, out var role) && RoleRule.Kills(RoleRule.Of(role).Gang) ? tongue.Speak(remark.Topic == Topic.Leaves && my.FateOf(remark.Seat) == DeathCause.VillagersHang ? Occasion.KillerVotedOut : remark.Role == RoleCode.Unknown ? Occasion.GladOfDeath : Occasion.AnswersCard, new Remark(Topic.SmallTalk, remark.Seat, role), urgent: true)
                    : tongue.Speak(Occasion.MissesDead, new Remark(Topic.SmallTalk, remark.Seat), urgent: true);
            // "oh no, the Seer in the first night!"
            case Question.None when remark is { Topic: Topic.SmallTalk or Topic.Moans, Seat: < 0, Mentions: not RoleCode.Unknown } && my.IsAlive && my.Stage != Stage.End && my.Lost.Select(static death => death.Seat).LastOrDefault(dead => my.Mind.Shown.GetValueOrDefault(dead) == remark.Mentions, -1) is >= 0 and var missed:
                return tongue.Speak(Occasion.MissesDead, new Remark(Topic.SmallTalk, missed), urgent: true);
            // "I know it's Tansy", whom he trusted: the dead have no reason to lie to each other
            case Question.None when remark.IsAccusation && !my.IsAlive && my.IsVillage && asker >= 0 && !my.Mind.Alive[asker] && remark.Seat != my.Seat.Index && IsTrusted(remark.Seat) && !IsHarmless(remark.Seat):
                return tongue.Speak(Occasion.TakesWord, urgent: true);
            case Question.None when remark.IsAccusation && !my.IsAlive && remark.Seat != my.Seat.Index:
                return Judge(remark.Seat, asker);
            case Question.None when remark is { Topic: Topic.Claims, Role: RoleCode.Villager, ByPerson: true } && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting }:
                return Judge(asker, asker);
            // nobody likes to be called the Fool, least of all the Fool
            case Question.None when remark is { Topic: Topic.SmallTalk, Role: RoleCode.Fool } && remark.Seat == my.Seat.Index && my.IsAlive && my.Stage != Stage.End:
                return tongue.Speak(Occasion.Accused, urgent: true);
            // "don't listen to Tib, he's the Fool"
            case Question.None when remark is { Topic: Topic.SmallTalk, Role: RoleCode.Fool, Seat: >= 0 } && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && my.Mind.Alive[remark.Seat] && remark.Seat != asker:
                return my.Deck.Contains(RoleCode.Fool) ? tongue.Speak(Occasion.SmellsFool, new Remark(Topic.Doubts, remark.Seat, RoleCode.Zazovuda), urgent: true) : tongue.Speak(Occasion.AnswersNotDealt, new Remark(Topic.SmallTalk, Role: RoleCode.Fool), urgent: true);
            // "thank you, Bodyguard"
            case Question.None when remark is { Topic: Topic.Thanks or Topic.Praises, Role: not RoleCode.Unknown } && remark.Role != tongue.Claimed && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && my.Deck.Contains(remark.Role):
                return tongue.Speak(Occasion.PassesWish, new Remark(Topic.SmallTalk, Role: remark.Role), urgent: true);
            // "I'm a Villager, I swear on the Mayor"
            case Question.None when remark is { Topic: Topic.Claims, IsAlarming: false } && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && !my.Deck.Contains(remark.Role):
                return tongue.Speak(Occasion.AnswersNotDealt, new Remark(Topic.SmallTalk, Role: remark.Role), urgent: true);
            // "ok, I'm a wolf"
            case Question.None when remark is { Topic: Topic.Claims, IsAlarming: true } && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && !my.Mind.IsCompanion(asker):
                return HearConfession(asker, remark.Role, asked: true);
            case Question.None when remark is { Topic: Topic.Claims, Role: RoleCode.Fool } && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && my.Deck.Contains(RoleCode.Fool):
                return tongue.Speak(Occasion.KeepsVote, urgent: true);
            case Question.None when remark is { Topic: Topic.Claims, Role: not RoleCode.Villager } && my.Stage != Stage.End && (!IsTrusted(asker) || !my.Deck.Contains(remark.Role)):
                return my.Mind.Against(asker) is { Why: Occasion.ReasonNotDealt or Occasion.ReasonRoleGone or Occasion.ReasonBelated or Occasion.ReasonContested or Occasion.ReasonRival or Occasion.ReasonImpostor or Occasion.ReasonChanged } lie
                    ? tongue.Speak(lie.Why.Value, lie, urgent: true) : tongue.Speak(Occasion.AsksProof, new Remark(Topic.AsksProof, asker), urgent: true);
            case Question.None when remark is { Topic: Topic.Claims, ByPerson: true, Role: not RoleCode.Fool } && !RoleRule.Kills(RoleRule.Of(remark.Role).Gang) && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting }:
                return tongue.Speak(Occasion.HearsClaim, new Remark(Topic.SmallTalk, asker, remark.Role), urgent: true);
            // "who is the funniest here?"
            case Question.Favourite when my.Match.Seats.Where(other => other.Index != my.Seat.Index && other.Index != asker && (my.Mind.Alive[other.Index] || my.Stage == Stage.End)).ToArray() is { Length: > 0 } neighbours:
                return tongue.Speak(Occasion.NamesFavourite, new Remark(Topic.SmallTalk, my.Any(neighbours).Index), urgent: true);
            // "lion or king?"
            case Question.Taste when remark.Words.Length > 0:
                return tongue.Speak(Occasion.Prefers, new Remark(Topic.SmallTalk) { Words = remark.Words }, urgent: true);
            // "who's for cards?" "Deal me in!"
            case Question.More:
                return tongue.Speak(Occasion.TellsMore, new Remark(Topic.SmallTalk) { Words = remark.Words }, urgent: true);
            // "I voted for Bram yesterday"
            case Question.None when remark is { Topic: Topic.SmallTalk, IsAboutVerdict: true } && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting }:
                return tongue.Speak(Occasion.HearsBallot, urgent: true);
            // "ask me anything"
            case Question.Invites when asker >= 0 && my is { IsAlive: true, IsAmongPack: false, Stage: Stage.Day or Stage.Voting or Stage.Night }:
                return tongue.Speak(Occasion.AsksOpinion, new Remark(Topic.Asks, asker), urgent: true);
            // "Bram, who was your target?", who is dead
            case Question.None when remark is { Topic: Topic.Asks, Seat: >= 0 } && remark.Seat != my.Seat.Index && my.IsAlive && !my.Mind.Alive[remark.Seat]:
                return tongue.Speak(Occasion.AnswersDead, new Remark(Topic.SmallTalk, remark.Seat), urgent: true);
            // "Bram, why did Ada vote for me?"
            case Question.None or Question.Motive when remark is { Topic: Topic.Asks, Seat: >= 0 } && remark.Seat != my.Seat.Index && remark.Seat != asker && my.Mind.Alive[remark.Seat]:
                return tongue.Speak(Occasion.RefersTo, new Remark(Topic.SmallTalk, remark.Seat), urgent: true);
            // "tell them you're a Villager"
            case Question.OwnRole when remark.Role == RoleCode.Villager && my is { Role: RoleCode.Villager, IsAlive: true, Stage: Stage.Day or Stage.Voting } && tongue.Claimed is RoleCode.Unknown or RoleCode.Villager:
                tongue.Claimed = RoleCode.Villager;
                return tongue.Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.Claims, Role: RoleCode.Villager), urgent: true);
            // "it's Bram, unless he is the Seer": who really is says so now
            case Question.OwnRole when remark.Role == my.Role && my is { IsAlive: true, HasVillageCard: true, Stage: Stage.Day or Stage.Voting } && my.Role != RoleCode.Villager && tongue.Claimed == RoleCode.Unknown && (my.Mind.Votes.Contains(my.Seat.Index) || remark.Also.Any(said => said.IsAccusation && said.Seat == my.Seat.Index)):
                cover.Claim(my.Role);
                return true;
            case Question.OwnRole when my is { IsAlive: true, Stage: Stage.Day or Stage.Voting }:
                return cover.TellRole(MayHang(my.Seat.Index));
            // "you were the Witch?" among the dead
            case Question.OwnRole when remark.Role == my.Role && !my.IsAlive && my.Stage != Stage.End:
                return tongue.Speak(Occasion.ConfirmsCard, new Remark(Topic.SmallTalk, Role: my.Role), urgent: true);
            case Question.OwnRole:
            case Question.Guilt when my.Stage == Stage.End || !my.IsAlive:
            case Question.Opinion when !my.IsAlive && remark.Seat == my.Seat.Index:
            case Question.Guilt or Question.Killers or Question.OtherSuspect when my.IsAmongPack:
                return cover.TellRole();
            case Question.Why when remark is { IsAboutTrust: true, Seat: >= 0 } && remark.Seat != my.Seat.Index && remark.Seat != asker:
                return !IsTrusted(remark.Seat) && !my.Mind.HasDefended(remark.Seat) ? Reply(asker, remark with { Question = Question.Opinion })
                    : my.Mind.IsCredible(remark.Seat) ? tongue.Speak(Occasion.TrustsClaim, new Remark(Topic.Trusts, remark.Seat, my.Mind.Claims[remark.Seat]), urgent: true)
                    : tongue.Speak(Occasion.GuessesFriend, new Remark(Topic.Trusts, remark.Seat), urgent: true);
            // "why did you vote for Ivy yesterday?", whom he believes by now
            case Question.Why when remark is { IsAboutWord: true, Seat: >= 0 } && remark.Seat != my.Seat.Index && remark.Seat != asker && my.Mind.WasAgainst(remark.Seat) && (IsTrusted(remark.Seat) || (remark.To == my.Seat.Index && my.Mind.Votes[my.Seat.Index] is >= 0 and var instead && instead != remark.Seat && !remark.IsAboutVerdict)):
                return tongue.Speak(my.Mind.Alive[remark.Seat] ? Occasion.Reconsiders : Occasion.Regrets, new Remark(Topic.SmallTalk, remark.Seat), urgent: true);
            // what somebody did in the same vote can't have been the reason for it
            case Question.Why when remark is { IsAboutWord: true, Seat: >= 0 } && my.Stage == Stage.Day && my.Mind.BallotOf(my.Seat.Index) == remark.Seat && my.Mind.Against(remark.Seat, my.Match.IsNewcomer(remark.Seat), asked: true) is { Why: Occasion.ReasonVoted }:
                return tongue.Speak(Occasion.ExplainsVerdict, urgent: true);
            // who has said nothing yet that could be proven can only speak for himself
            case Question.Proof when tongue.Found is not null && !my.Mind.IsGone(RoleCode.Seer):
                return tongue.Insist(urgent: true);
            case Question.Proof when (tongue.AccusedToday.Count == 0 || remark.IsAboutTrust) && !IsOnTrial && !my.Match.Conversation.IsAbout(my.Seat.Index) && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting }:
                return tongue.Speak(Occasion.HasNoProof, urgent: true);
            case Question.Proof when tongue.AccusedToday.Count == 0 || asker < 0 || remark.IsAboutTrust || IsOnTrial:
                return Deny(asker);
            // "why me?" to somebody who has just spoken up for him, or has only heard others accuse him
            case Question.Why when remark is { IsAboutAsker: true, IsAboutTrust: false } && my.IsAlive && tongue.StanceOn(asker) == true:
                // "you weren't sure about me a minute ago. What has changed?"
                return my.Mind.WasAgainst(asker) ? tongue.Speak(Occasion.Reconsiders, new Remark(Topic.Trusts, asker), urgent: true) : tongue.Speak(Occasion.TrustsAsker, urgent: true);
            case Question.Why when remark is { IsAboutAsker: true, IsAboutTrust: false, IsAboutWord: false } && my.IsAlive && !my.Mind.HasAccused(asker) && my.Mind.BallotOf(my.Seat.Index) != asker && my.Mind.Others.FirstOrDefault(other => other != asker && (my.Mind.HasAccused(asker, other) || my.Mind.VotersOf(asker).Contains(other)), -1) is >= 0 and var accuser:
                return tongue.Speak(Occasion.RefersTo, new Remark(Topic.SmallTalk, accuser), urgent: true);
            // "why me?" to somebody who votes for another one
            case Question.Why when remark is { IsAboutAsker: true, IsAboutTrust: false } && my is { IsAlive: true, Stage: Stage.Voting } && my.Mind.Votes[my.Seat.Index] >= 0 && !my.Mind.WasAgainst(asker) && tongue.StanceOn(asker) is null:
                return tongue.Speak(Occasion.NeverAccused, new Remark(Topic.SmallTalk, asker), urgent: true);
            // "how did you find out?" to a Seer who has cleared somebody
            case Question.Why or Question.Proof when tongue is { Claimed: RoleCode.Seer, News: not null } && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && remark is { IsAboutAsker: false, IsAboutVerdict: false, IsAboutTrust: false } && (remark.Seat < 0 || remark.Seat == my.Seat.Index || tongue.HasCleared(remark.Seat)):
                return tongue.Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.Claims, Role: RoleCode.Seer), urgent: true);
            case Question.Why or Question.Proof:
                var accused = remark.Seat >= 0 && remark.Seat != my.Seat.Index ? remark.Seat
                    : remark.IsAboutAsker || tongue.AccusedToday.Contains(asker) || my.Mind.Votes[my.Seat.Index] == asker || voter.Suspect() < 0 ? asker : voter.Suspect();

                // "a hunch, no more" is only understood when he has named somebody
                return SayWhy(accused, asker, Occasion.Guesses, named: accused != remark.Seat && !tongue.AccusedToday.Contains(accused));
            case Question.Seen:
                return cover.TellFindings(remark.Number, remark.IsForAnother);
            case Question.Prey when my.IsAlive && my.Stage != Stage.End:
                return tongue.Speak(Occasion.Accused, urgent: true);
            case Question.Prey or Question.Contract:
                int[] bites = [.. my.Lost.TakeWhile(death => death.Seat != my.Seat.Index).Where(static death => death.Cause == DeathCause.ZazovudasBite).Select(static death => death.Seat)];
                var prey = bites.LastOrDefault(-1);
                return my.Pack.Contains(my.Seat.Index) && remark.Number == 1 && bites is [var first, ..] ? tongue.Speak(Occasion.AnswersVictim, new Remark(Topic.SmallTalk, first), urgent: true)
                    : my.Pack.Contains(my.Seat.Index) && prey >= 0 ? tongue.Speak(Occasion.AnswersDeed, new Remark(Topic.SmallTalk, prey), urgent: true) : cover.TellRole();
            // "do you still have your poison?", and of the other potion, too
            case Question.Power when remark.IsAboutRest && tongue.Claimed == RoleCode.Witch && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting }:
                return tongue.Speak(HasSpent(harms: remark.Wish == RoleCode.Witch) ? Occasion.HasSpentPower : remark.IsAboutWord ? Occasion.SavesPotion : Occasion.KeepsPotion, urgent: true);
            // "please look at Bram next", whom he has seen already
            case Question.Power when remark is { Wish: RoleCode.Seer, Seat: >= 0 } && tongue.Claimed == RoleCode.Seer && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && (tongue.HasTold(remark.Seat) || tongue.HasCleared(remark.Seat) || (my.Role == RoleCode.Seer && my.Mind.LookedAt.Contains(remark.Seat))):
                return tongue.HasTold(remark.Seat) ? tongue.Remind(remark.Seat, urgent: true) : Reply(asker, remark with { Question = Question.Checked, Wish = default, IsAboutWord = true });
            // "Petra, will you poison Bram this evening?", when all know that she is the Witch
            case Question.Power when remark.Wish != default && CanGrant(remark.Wish) && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && (remark.IsAboutAsker ? asker : remark.Seat) is >= 0 and var wished && wished != my.Seat.Index && my.Mind.Alive[wished]:
                return AnswerWish(wished, asker, remark.Wish);
            // "shoot Bram!" to whoever has no gun, as far as anybody knows
            case Question.Power when remark.Wish == RoleCode.Gunner && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting }:
                var shooter = my.Deck.Contains(remark.Wish) || !my.Deck.Contains(RoleCode.Hunter) ? remark.Wish : RoleCode.Hunter;
                return tongue.Speak(my.Deck.Contains(shooter) ? Occasion.PassesWish : Occasion.AnswersNotDealt, new Remark(Topic.SmallTalk, Role: shooter), urgent: true);
            // "who is the Vampire?"
            case Question.Killers when remark.Role is not (RoleCode.Unknown or RoleCode.Zazovuda or RoleCode.Killer) && !my.Deck.Contains(remark.Role):
            // "Jailer, jail Bram!"
            case Question.Power when remark.Role != RoleCode.Unknown && !my.Deck.Contains(remark.Role) && my.Stage is Stage.Day or Stage.Voting:
                return tongue.Speak(Occasion.AnswersNotDealt, new Remark(Topic.SmallTalk, Role: remark.Role), urgent: true);
            // "Bodyguard, please protect me" isn't for those who are somebody else, as far as anybody knows
            case Question.Power when remark.Role != RoleCode.Unknown && remark.To == my.Seat.Index && tongue.Claimed != remark.Role && my.IsAlive && my.Stage is Stage.Day or Stage.Voting && my.Deck.Contains(remark.Role):
                return tongue.Speak(remark.IsAboutWord ? Occasion.KeepsPowerSecret : Occasion.PassesWish, new Remark(Topic.SmallTalk, Role: remark.Role), urgent: true);
            // "if you're the Hunter, whom would you take with you?"
            case Question.Power when remark.Answer == Occasion.TakesAlong && tongue.Claimed == RoleCode.Hunter:
                return tongue.Speak(Suspect() is >= 0 and var companion && companion != asker ? Occasion.TakesAlong : Occasion.AnswersNobody, new Remark(Topic.Suspects, Suspect()), urgent: true);
            // who has said what he is has no more secrets; who has made it up can only name somebody
            case Question.Power when tongue.Claimed is RoleCode.Bodyguard or RoleCode.Witch && (remark.Role == RoleCode.Unknown || remark.Role == tongue.Claimed) && my.IsAlive && my.Stage != Stage.End && my.Night > 0 && my.Stage != Stage.Night:
                return remark.Number == 0 && cover.TellRescue(asked: true) ? true
                    : my.Role != tongue.Claimed ? InventDeed(remark.Number, asker)
                    : (my.Chosen >= 0 && my.Chosen != my.Seat.Index) || my.Choices.Exists(choice => choice.Night == remark.Number && choice.Seat != my.Seat.Index) ? spirit.TellDeed(remark.Number)
                    : tongue.Speak(my.Chosen < 0 ? Occasion.HasChosenNobody : Occasion.HasChosenHimself, urgent: true);
            case Question.Power when remark.Role != RoleCode.Unknown && remark.Role != my.Role && (!my.IsAlive || my.Stage == Stage.End):
                return my.Deck.Contains(remark.Role) ? tongue.Speak(Occasion.HasNoAnswer, urgent: true) : tongue.Speak(Occasion.AnswersNotDealt, new Remark(Topic.SmallTalk, Role: remark.Role), urgent: true);
            // "Witch, was that you?" isn't for whoever has said that he is the Seer
            case Question.Power:
                return tongue.Claimed == RoleCode.Villager || (remark.Role != RoleCode.Unknown && tongue.Claimed != RoleCode.Unknown && tongue.Claimed != remark.Role) || !my.IsAlive || my.Stage == Stage.End ? cover.TellRole() : tongue.Speak(Occasion.AnswersPower, urgent: true);
            // "who is the last Zazovuda?", whom a Seer has named already
            case Question.OtherSuspect when remark.Seat < 0 && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && my.Mind.Found is >= 0 and var found && found != asker && my.Deck.Distinct().Where(static card => RoleRule.Kills(RoleRule.Of(card).Gang)).Sum(my.Mind.Unburied) == 1:
                return Reply(asker, remark with { Question = Question.Suspect });
            case Question.OtherSuspect:
                var named = NamedToday.Max() > 0 ? Array.IndexOf(NamedToday, NamedToday.Max()) : -1;
                var next = voter.Suspects().FirstOrDefault(other => other != asker && other != remark.Seat && other != named && !my.Mind.HasAccused(other, asker) && other != my.Mind.Found && !tongue.HasTold(other) && tongue.StanceOn(other) != false && other != spirit.Named && voter.MayAccuse(other), -1);
                if (tongue.JustAccused is >= 0 and var foremost && foremost != asker)
                {
                    // who has no third one stays with his second
                    next = next >= 0 ? next : voter.Suspects().FirstOrDefault(other => other != asker && other != foremost && tongue.StanceOn(other) == false, -1);
                    return next >= 0 ? tongue.Speak(Occasion.AddsSuspect, new Remark(Topic.Suspects, next) { Other = foremost }, urgent: true) : tongue.Speak(Occasion.Answers, new Remark(Topic.Suspects, foremost), urgent: true);
                }

                return next >= 0 ? tongue.Speak(Occasion.Answers, new Remark(Topic.Suspects, next), urgent: true) : tongue.Speak(Occasion.AnswersNobody, urgent: true);
            // "can the others hear us?"
            case Question.Afterlife when my.IsAmongPack && my.IsAlive:
                return tongue.Speak(Occasion.ExplainsWhisper, urgent: true);
            case Question.Afterlife:
                return tongue.Speak(Occasion.ExplainsAfterlife, urgent: true);
            case Question.Microphone:
                return tongue.Speak(Occasion.ExplainsMicrophone, urgent: true);
            case Question.Help or Question.Buttons when my.Stage == Stage.End:
                return tongue.Speak(Occasion.ExplainsLeaving, urgent: true);
            case Question.Help when !my.IsAlive:
                return tongue.Speak(Occasion.ExplainsDeath, urgent: true);
            case Question.Health when !my.IsAlive && my.Stage != Stage.End:
                return tongue.Speak(Occasion.FeelsDead, urgent: true);
            // "can I trust you?"
            case Question.Guilt when remark.IsAboutTrust && !IsOnTrial && !my.Mind.IsUnmasked(my.Seat.Index) && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting }:
                return tongue.Speak(Occasion.OffersTrust, urgent: true);
            case Question.Guilt:
            case Question.Opinion when remark.Seat == my.Seat.Index:
                return Deny(asker);
            case Question.Opinion when remark is { Seat: >= 0, IsAboutTrust: true } && remark.Seat != asker && !tongue.HasTold(remark.Seat) && tongue.StanceOn(remark.Seat) is { } stance:
                return tongue.Speak(stance ? Occasion.Trusts : Occasion.Distrusts, new Remark(stance ? Topic.Trusts : Topic.Suspects, remark.Seat), urgent: true);
            case Question.Opinion when remark.Seat >= 0:
                return Judge(remark.Seat, asker);
            // "3 or 15?" to whoever has just found out 3
            case Question.WhichToDoubt when new[] { remark.Seat, remark.Other }.FirstOrDefault(tongue.HasTold, -1) is >= 0 and var convict && my.Mind.Alive[convict]:
                return tongue.Remind(convict, urgent: true);
            case Question.WhichToTrust or Question.WhichToDoubt:
                int[] two = [remark.Seat, remark.Other];
                if (two.Contains(my.Seat.Index))
                    return tongue.Speak(Occasion.Accused, urgent: true);
                var trusts = remark.Question == Question.WhichToTrust && !two.All(seat => my.Mind.Suspicion(seat) >= Mind.Proof);
                var chosen = trusts ? two.MinBy(DoubtAloud) : two.MaxBy(DoubtAloud);

                // "neither" names somebody else, or nobody
                if (!trusts && DoubtAloud(chosen) <= Mind.Cleared)
                    return voter.Suspect() is >= 0 and var third && !two.Contains(third) ? (tongue.HasTold(third) ? tongue.Remind(third, urgent: true) : tongue.Speak(Occasion.Answers, new Remark(Topic.Suspects, third), urgent: true)) : tongue.Speak(Occasion.AnswersNobody, urgent: true);
                return chosen == asker ? tongue.Speak(trusts ? Occasion.TrustsAsker : Occasion.DoubtsAsker, new Remark(trusts ? Topic.Trusts : Topic.Suspects, asker), urgent: true)
                    : tongue.Speak(trusts ? Occasion.Trusts : Occasion.Answers, new Remark(trusts ? Topic.Trusts : Topic.Suspects, chosen), urgent: true);
            // "I'm the Bodyguard. Whom shall I protect?": those who have shown a good card need it most
            case Question.Trust when remark is { IsAdvice: true, Wish: RoleCode.Bodyguard } && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting }:
                var isNeeded = my.IsVillage && tongue.Claimed is not (RoleCode.Unknown or RoleCode.Villager);
                return tongue.Speak(Occasion.NamesWard, new Remark(Topic.SmallTalk, isNeeded ? my.Seat.Index
                    : my.Mind.Others.Where(other => other != asker).DefaultIfEmpty(my.Seat.Index).OrderByDescending(other => my.Mind.Claims.GetValueOrDefault(other, RoleCode.Villager) != RoleCode.Villager && my.Mind.IsCredible(other)).ThenBy(DoubtAloud).First()), urgent: true);
            // "two Seers... whom do you believe?"
            case Question.Trust when my.Mind.Claims.Where(claim => my.Mind.Alive[claim.Key] && claim.Key != my.Seat.Index && claim.Value != RoleCode.Villager && my.Deck.Count(card => card == claim.Value) == 1)
                .GroupBy(static claim => claim.Value).FirstOrDefault(static rivals => rivals.Count() > 1) is { } rivals:
                return SayTrust(rivals.MinBy(claim => my.Mind.Doubt(claim.Key)).Key, asker);
            case Question.Trust:
                return SayTrust(my.Mind.Others.Where(other => other != asker || !remark.IsAdvice).DefaultIfEmpty(asker).OrderBy(other => (tongue.AccusedToday.Contains(other) || my.Mind.IsAccusedBy(other)) && !IsHarmless(other)).ThenBy(DoubtAloud).First(), asker);
            // "whom shall I look at tonight?" isn't answered with "you"
            case Question.Vote or Question.Suspect when remark.IsAdvice && Suspect() == asker && asker >= 0:
                return voter.Suspects().FirstOrDefault(other => other != asker && voter.MayAccuse(other), -1) is >= 0 and var second ? tongue.Speak(Occasion.Answers, new Remark(Topic.Suspects, second), urgent: true) : tongue.Speak(Occasion.AnswersNobody, urgent: true);
            case Question.Vote or Question.Suspect or Question.Killers or Question.SuspectAndWhy or Question.Skip when Suspect() is >= 0 and var known && tongue.HasTold(known):
                return tongue.Remind(known, urgent: true);
            // "are you in?", while all vote: who says yes votes so
            case Question.Play when my is { IsAlive: true, Stage: Stage.Voting } && asker >= 0 && (remark.Seat >= 0 && remark.Seat != my.Seat.Index ? remark.Seat : my.Mind.Votes[asker]) is >= 0 and var target:
                Join(asker, new Remark(Topic.CallsForVote, target) { Language = remark.Language });
                return true;
            case Question.Play when my.IsAlive && my.Stage is Stage.Waiting or Stage.RolePick or Stage.Day or Stage.Voting:
                return tongue.Speak(Occasion.IsReady, urgent: true);
            case Question.Skip when my.IsAlive && my.Stage is Stage.Day or Stage.Voting:
                return Suspect() is >= 0 and var choice && choice != asker ? tongue.Speak(Occasion.PrefersVote, new Remark(Topic.CallsForVote, choice), urgent: true) : tongue.Speak(Occasion.AgreesToWait, urgent: true);
            // "whom do you vote for?", after he has promised somebody another vote
            case Question.Vote when my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && tongue.Promised is >= 0 and var word && word != asker && my.Mind.Alive[word] && Suspect() is >= 0 and var instead && instead != word && instead != asker:
                return tongue.Speak(Occasion.ChangesVote, new Remark(Topic.CallsForVote, instead) { Other = word }, urgent: true);
            // "whom did you vote for, and why?"
            case Question.SuspectAndWhy when remark.IsAboutVerdict && my.Mind.BallotOf(my.Seat.Index) is >= 0 and var chosenLast && chosenLast != asker:
                return my.Mind.Alive[chosenLast] ? SayWhy(chosenLast, asker) : Reply(asker, remark with { Question = Question.Why, Seat = chosenLast, IsAboutWord = true });
            case Question.SuspectAndWhy when Suspect() is >= 0 and var suspect && suspect != asker:
                return SayWhy(suspect, asker, Occasion.Guesses, named: true);
            case Question.Vote or Question.Suspect or Question.Killers or Question.SuspectAndWhy when Suspect() is >= 0 and var suspect:
                return suspect == asker ? tongue.Speak(Occasion.DoubtsAsker, new Remark(Topic.Suspects, asker), urgent: true)
                    : tongue.Speak(remark.Question == Question.Vote && my.IsAlive ? Occasion.CallsForVote : Occasion.Answers, new Remark(Topic.Suspects, suspect), urgent: true);
            case Question.Vote or Question.Suspect or Question.Killers or Question.SuspectAndWhy:
                return tongue.Speak(Occasion.AnswersNobody, urgent: true);
            default:
                return false;
        }
    }
}
