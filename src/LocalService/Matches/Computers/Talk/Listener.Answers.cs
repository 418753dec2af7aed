namespace Duskhollow.LocalService;

/// <summary>What a computer player answers to people, by what he knows and wants.</summary>
internal sealed partial class Listener
{
    private bool IsOpen => !my.IsAlive || my.Stage == Stage.End;

    /// <summary>A person expects an answer from this player. Whoever is spoken to nods at least, and whoever stands accused denies it.</summary>
    private bool Respond(int asker, Remark remark)
    {
        // a Seer who has found a killer doesn't talk around it
        var isCalled = my.HidesKiller
            && my.IsPublic
            && (remark.Seat < 0
                ? remark.Topic is Topic.AsksSuspect or Topic.AsksSeen or Topic.AsksTrusted
                : my.Findings.Exists(kept => kept.IsAlarming && kept.Seat == remark.Seat));
        return (isCalled && cover.TellFindings())
            || (my.Stage == Stage.End ? LookBack(asker, remark) : Reply(asker, remark))
            || (my.IsPublic && my.Match.Conversation.IsAbout(my.Seat.Index)
                ? Deny(asker)
                : tongue.Speak(remark.IsQuestion ? Occasion.HasNoAnswer : Occasion.Replies));
    }

    /// <summary>Says something that belongs to a kind of small talk; some of it binds him, as a pardon does.</summary>
    private bool Chat(Remark remark) =>
        remark.Chat is { } section
        && (Enum.TryParse<Occasion>(section, out var occasion)
            ? tongue.Speak(occasion)
            : tongue.Speak(Occasion.Chats, new Remark(Topic.SmallTalk, section.Contains(' ') ? remark.Seat : -1) { Chat = section }));

    private bool Reply(int asker, Remark remark)
    {
        var (seat, role) = (remark.Seat, remark.Role);
        switch (remark.Topic)
        {
            case Topic.SmallTalk:
                return Chat(remark);
            case Topic.AsksHelp or Topic.AsksRole:
                return role != RoleCode.Unknown ? tongue.Speak(Occasion.ExplainsRoleByCard, new Remark(Topic.SmallTalk, Role: role))
                    : tongue.Speak(my.IsAlive ? Occasion.Explains : Occasion.ExplainsDeath);
            case Topic.AsksCard when seat < 0 || seat == my.Seat.Index:
            case Topic.AsksGuilt when IsOpen || my.IsAmongPack || (role != RoleCode.Unknown && !remark.IsAlarming):
                return cover.TellRole(my.IsPublic && MayHang(my.Seat.Index));
            case Topic.AsksGuilt:
                return Deny(asker);
            case Topic.AsksHolder when role != RoleCode.Unknown:
                return TellHolder(role);
            case Topic.AsksSeen or Topic.AsksHolder:
                return cover.TellFindings();
            case Topic.AsksDead or Topic.AsksOpinion or Topic.AsksCard or Topic.AsksWhy or Topic.Suspects or Topic.Trusts or Topic.Found
                when seat >= 0 && seat != my.Seat.Index && !my.Mind.Alive[seat]:
                return seat != asker && (HasErred(seat) ? tongue.Speak(Occasion.Regrets, new Remark(Topic.SmallTalk, seat)) : TellCard(seat));
            case Topic.AsksDead when seat < 0:
                return TellVictims(asker);
            case Topic.AsksVoters:
                return TellVoters(seat >= 0 ? seat : asker, asker);
            case Topic.AsksCount:
                // nobody can count them where the dead hide their cards
                return my.Lost.TrueForAll(death => my.Mind.Alive[death.Seat] || my.Mind.Shown.ContainsKey(death.Seat))
                    && tongue.Speak(Occasion.AnswersCount, new Remark(Topic.SmallTalk)
                    {
                        Number = my.Deck.Distinct().Where(static card => RoleRule.Of(card).Gang == GangCode.Zazovuda).Sum(my.Mind.Unburied),
                    });
            case Topic.AsksGuard or Topic.AsksStrike:
                return AnswerWish(remark);
            case Topic.AsksSkip when my.IsAlive:
                return Suspect() is >= 0 and var choice && choice != asker
                    ? tongue.Speak(Occasion.PrefersVote, new Remark(Topic.CallsForVote, choice))
                    : tongue.Speak(Occasion.AgreesToWait);
            case Topic.AsksTrusted:
                return Judge(my.Mind.Others.Where(other => other != asker).DefaultIfEmpty(asker).MinBy(DoubtAloud), asker);
            case Topic.CallsForVote when my.IsPublic && seat >= 0 && seat != my.Seat.Index:
                return Join(asker, seat);
            case Topic.AsksSuspect or Topic.AsksSkip or Topic.CallsForVote:
                return NameSuspect(asker, remark is { Seat: >= 0, Other: >= 0 } ? [seat, remark.Other] : []);

            // "why me?" brings up nothing new against him
            case Topic.AsksWhy when seat == asker && my.IsAlive && !my.Mind.HasAccused(asker) && voter.Ballot != asker:
                return false;
            case Topic.AsksWhy when my.IsAlive:
                return SayWhy(seat >= 0 && seat != my.Seat.Index ? seat : tongue.JustAccused is >= 0 and var accused ? accused : Suspect(), asker);
            case Topic.AsksOpinion or Topic.AsksDead or Topic.AsksCard or Topic.Suspects or Topic.Trusts or Topic.Found when seat >= 0 && seat != my.Seat.Index:
                return Judge(seat, asker);
            case Topic.AsksOpinion:
                return seat == my.Seat.Index && Deny(asker);
            case Topic.Claims:
                return AnswerClaim(asker, role);

            // a doubt that is said aloud binds, and others hear it: "it isn't me" brings up nothing new against him
            case Topic.Denies when asker >= 0 && !IsTrusted(asker):
                return my.Mind.HasAccused(asker) && tongue.Speak(Occasion.StaysFirm, new Remark(Topic.SmallTalk, asker));
            case Topic.Denies or Topic.Recants:
                return Judge(asker, asker);
            default:
                return false;
        }
    }

    /// <summary>After the end all cards lie open. He says what he had thought of somebody, and whether he should have believed him.</summary>
    private bool LookBack(int asker, Remark remark) => remark switch
    {
        { Topic: Topic.SmallTalk } => Chat(remark) || tongue.Part(),
        { Topic: Topic.AsksHelp } => tongue.Speak(Occasion.ExplainsLeaving),
        { Topic: Topic.AsksRole } => Reply(asker, remark),
        { Seat: >= 0 } when remark.Seat != my.Seat.Index && remark.Seat != asker =>
            tongue.Speak(Occasion.AnswersCard, new Remark(Topic.SmallTalk, remark.Seat, my.Match.Seats[remark.Seat].Role)),
        { Topic: Topic.AsksOpinion or Topic.AsksWhy or Topic.Claims or Topic.Denies or Topic.Suspects or Topic.Trusts }
            when asker >= 0 && remark.Seat != my.Seat.Index =>
            my.Mind.CaughtLying(asker) is { } lie ? tongue.Speak(lie, new Remark(Topic.SmallTalk, Role: my.Role))
            : tongue.Speak(
                !my.Mind.WasAgainst(asker)
                && !(my.Pack.Contains(my.Seat.Index) && my.Match.Seats[asker].Cause == DeathCause.ZazovudasBite) ? Occasion.NeverSuspected
                : IsHarmless(asker) && !my.IsKiller ? Occasion.AdmitsDoubt
                : Occasion.AdmitsSuspicion),
        { Topic: Topic.AsksSeen } => cover.TellFindings(),

        // "who was the Mayor?" asks what somebody was
        { Topic: Topic.AsksHolder or Topic.AsksSuspect }
            when my.Match.Seats.FirstOrDefault(seat => seat.Role == remark.Role && seat.Index != asker) is { } holder =>
            LookBack(asker, new Remark(Topic.AsksCard, holder.Index)),
        { Topic: Topic.AsksHolder, Role: not RoleCode.Unknown } when !my.Deck.Contains(remark.Role) => TellHolder(remark.Role),
        { IsQuestion: false } or { Topic: Topic.AsksCard or Topic.AsksGuilt } => cover.TellRole(),
        _ => tongue.Part(),
    };

    private bool TellCard(int dead) =>
        my.Mind.Shown.TryGetValue(dead, out var card)
            ? tongue.Speak(Occasion.AnswersCard, new Remark(Topic.SmallTalk, dead, card))
            : tongue.Speak(Occasion.AnswersBuriedCard, new Remark(Topic.SmallTalk, dead));

    /// <summary>Who has a card: it lies in a grave, somebody claims it, or it's better kept quiet.</summary>
    private bool TellHolder(RoleCode role) =>
        !my.Deck.Contains(role) ? tongue.Speak(Occasion.AnswersNotDealt, new Remark(Topic.SmallTalk, Role: role))
        : role == tongue.Claimed || (role == my.Role && (my.IsAmongPack || IsOpen)) ? cover.TellRole()

        // somebody alive whose card all have seen
        : my.Mind.Shown.FirstOrDefault(card => card.Value == role && my.Mind.Alive[card.Key], new(-1, role)).Key is >= 0 and var owner
            ? tongue.Speak(Occasion.TellsSight, new Remark(Topic.SmallTalk, owner, role))
        : my.Mind.GraveOf(role) is >= 0 and var grave && grave != turns.Asker
            ? tongue.Speak(Occasion.AnswersGrave, new Remark(Topic.SmallTalk, grave, role))
        : my.Mind.Claims.Where(claim => claim.Value == role && my.Mind.Alive[claim.Key] && claim.Key != turns.Asker)
            .Select(static claim => claim.Key).FirstOrDefault(-1) is >= 0 and var holder
            ? tongue.Speak(Occasion.TellsClaim, new Remark(Topic.SmallTalk, holder, role))
        : RoleRule.Kills(RoleRule.Of(role).Gang) ? NameSuspect(turns.Asker)
        : tongue.Speak(
            role == RoleCode.Seer && my.Stage == Stage.Day && my.Night > 1 && !my.Match.Conversation.Coming.Contains(role)
                ? Occasion.AwaitsSeer
                : Occasion.AnswersWho,
            new Remark(Topic.SmallTalk, Role: role));

    private bool TellVictims(int asker)
    {
        int[] victims =
        [
            .. my.Lost.Skip(my.LostByNightfall)
                .Where(death =>
                    !my.Mind.Alive[death.Seat]
                    && death.Seat != asker
                    && death.Seat != my.Seat.Index
                    && death.Cause is not (DeathCause.VillagersHang or DeathCause.Suicidal or DeathCause.Root))
                .Select(static death => death.Seat),
        ];
        return victims is [var one, var other, ..] ? tongue.Speak(Occasion.AnswersVictims, new Remark(Topic.SmallTalk, one) { Other = other })
            : victims is [var only] ? tongue.Speak(Occasion.AnswersVictim, new Remark(Topic.SmallTalk, only))
            : my.Stage is Stage.Day or Stage.Voting && my.Lost.Count == my.LostByNightfall && tongue.Speak(Occasion.AnswersNoVictim);
    }

    /// <summary>Who votes for somebody, or has done so last.</summary>
    private bool TellVoters(int seat, int asker)
    {
        int[] voters = [.. my.Mind.VotersOf(seat).Where(voter => voter != asker).OrderBy(voter => voter != my.Seat.Index)];
        return voters is [var first, ..] && first == my.Seat.Index ? tongue.Speak(Occasion.AnswersOwnVote)
            : voters is [var one, var other, ..] ? tongue.Speak(Occasion.AnswersVoters, new Remark(Topic.SmallTalk, one) { Other = other })
            : voters is [var only] ? tongue.Speak(Occasion.AnswersVoter, new Remark(Topic.SmallTalk, only))
            : tongue.Speak(Occasion.AnswersNoVoters);
    }

    private bool AnswerClaim(int asker, RoleCode role) =>
        !my.IsAlive ? tongue.Speak(Occasion.ConsolesDead)
        : my.IsAmongPack ? tongue.Speak(Occasion.PackAgrees)
        : !my.Deck.Contains(role) ? tongue.Speak(Occasion.AnswersNotDealt, new Remark(Topic.SmallTalk, Role: role))
        : RoleRule.Kills(RoleRule.Of(role).Gang) && asker >= 0 && !my.Mind.IsCompanion(asker) ? HearConfession(asker, role)
        : role == RoleCode.Villager || asker < 0 ? Judge(asker, asker)
        : IsTrusted(asker) ? tongue.Speak(Occasion.HearsClaim, new Remark(Topic.SmallTalk, asker, role))
        : my.Mind.Lies(asker) is { } lie ? tongue.Speak(lie) : tongue.Speak(Occasion.AsksProof, new Remark(Topic.AsksProof, asker));

    /// <summary>
    /// Takes to heart on whom a person would like a power to be used, if this player thinks so, too. Guards also keep an
    /// uncontested Seer; a killing has to be asked of him by name or card, and by nobody whom he suspects most.
    /// </summary>
    private void HearWish(int speaker, Remark wish)
    {
        var target = wish.Seat >= 0 ? wish.Seat : speaker;
        var (harms, isMeant) = (wish.Topic == Topic.AsksStrike, wish.To == my.Seat.Index || (wish.Role != RoleCode.Unknown && wish.Role == my.Role));
        if (target == my.Seat.Index || !my.Mind.Alive[target] || (wish.Role != RoleCode.Unknown && !isMeant))
            return;
        var agrees = harms ? isMeant && target != speaker && !IsTrusted(target) && speaker != voter.Favourite() && !my.Mind.IsThief(speaker)
            : target != my.Seat.LastTarget && (IsTrusted(target) || (my.IsVillage && my.Mind.Seers().Contains(target) && my.Mind.IsCredible(target)));
        if (agrees)
            my.Wish = (target, harms);
        if (agrees && harms && my.Role == RoleCode.Witch)
            voter.Doom(target);
    }

    /// <summary>Whoever has said that he can do such a thing grants or refuses it, and the others hope that the right one has heard it.</summary>
    private bool AnswerWish(Remark wish)
    {
        var target = wish.Seat >= 0 ? wish.Seat : turns.Asker;
        RoleCode[] able = wish.Topic == Topic.AsksStrike ? [RoleCode.Witch, RoleCode.Gunner, RoleCode.Hunter, RoleCode.Priest] : Mind.Guards;
        if (my.IsAlive && able.Contains(tongue.Claimed) && target >= 0)
            return tongue.Speak(my.Wish.Seat == target ? Occasion.GrantsWish : Occasion.RefusesWish, new Remark(Topic.SmallTalk, target));
        var meant = wish.Role != RoleCode.Unknown ? wish.Role : able.FirstOrDefault(my.Deck.Contains, able[0]);
        return tongue.Speak(my.Deck.Contains(meant) ? Occasion.PassesWish : Occasion.AnswersNotDealt, new Remark(Topic.SmallTalk, Role: meant));
    }

    /// <summary>Says whether he votes for somebody as a person asks him to.</summary>
    private bool Join(int asker, int target) =>
        !my.Mind.Alive[target] ? NameSuspect(asker)
        : my.Mind.Votes[my.Seat.Index] == target ? tongue.Speak(Occasion.VotesAlready, new Remark(Topic.SmallTalk, target))
        : tongue.HasTold(target) ? tongue.Remind(target)
        : my.Stage == Stage.Voting && my.Mind.Votes[my.Seat.Index] is >= 0 and var chosen
            ? tongue.Speak(Occasion.KeepsToVote, new Remark(Topic.Suspects, chosen))

        // he doubts the same one, or has nobody better
        : Suspect() == target
            || (!IsTrusted(target)
                && voter.MayAccuse(target)
                && !(voter.Favourite() is >= 0 and var known && my.Mind.Suspicion(known) >= Mind.Proof))
            ? tongue.Speak(Occasion.PromisesVote, new Remark(Topic.Suspects, target))
        : tongue.Speak(Occasion.RefusesVote, new Remark(Topic.Doubts, target));

    /// <summary>
    /// Says that he is innocent, or reminds of what he has said he is. Whose card lies open, or who has nothing to lose any more,
    /// only says who he is.
    /// </summary>
    private bool Deny(int asker)
    {
        if (IsOpen || my.Mind.IsShownKiller(my.Seat.Index))
            return cover.TellRole();

        // a Seer who knows a killer has something better to say, and may not live to say it later
        var isOnTrial = my.Stage == Stage.Voting && my.Mind.Votes.Contains(my.Seat.Index);
        var hasGoodCard = my.IsPublic && tongue.Claimed is not (RoleCode.Unknown or RoleCode.Villager) && !my.Mind.IsGone(tongue.Claimed);
        return (my.IsPublic && my.HidesKiller && cover.TellFindings())
            || (hasGoodCard
                && asker >= 0
                && my.Mind.IsRival(asker)
                && tongue.Speak(new Remark(Topic.Suspects, asker, tongue.Claimed) { Why = Occasion.ReasonRival }))
            || (hasGoodCard
                && !isOnTrial
                && reminded.Add(asker)
                && tongue.Speak(Occasion.AppealsToClaim, new Remark(Topic.SmallTalk, Role: tongue.Claimed)))
            || (isOnTrial && my.Happens(0.5) && cover.Appeal())
            || tongue.Speak(Occasion.Accused);
    }

    /// <summary>
    /// Whom this player names when he is asked, in the vote the one for whom he votes: a villager prefers whom a Seer has found to
    /// his own feelings.
    /// </summary>
    private int Suspect() =>
        (my.IsAlive && voter.Ballot >= 0 ? voter.Ballot
            : my.IsAlive && tongue.JustAccused is >= 0 and var accused ? accused
            : voter.Suspect()) is var suspect
        && suspect >= 0
        && my.IsVillage
        && my.Mind.IsOverruled(suspect)
        && my.Mind.Found is >= 0 and var found
            ? found
            : suspect;

    /// <summary>Names whom he suspects, with the best reason, or the worse one <paramref name="of"/> some.</summary>
    private bool NameSuspect(int asker, params int[] of)
    {
        var suspect = of.Where(other => other != my.Seat.Index && my.Mind.Alive[other])
            .OrderByDescending(DoubtAloud)
            .Select(static other => (int?)other)
            .FirstOrDefault() ?? Suspect();
        return suspect < 0 ? tongue.Speak(Occasion.AnswersNobody)

            // a dead Seer needn't guess before a medium
            : my is { IsAlive: false, Role: RoleCode.Seer } && my.Mind.LookedAt.Contains(suspect) && !IsHarmless(suspect)
                ? tongue.Speak(Occasion.TellsSight, new Remark(Topic.SmallTalk, suspect, my.Mind.Known(suspect)))
            : tongue.HasTold(suspect) ? tongue.Remind(suspect)
            : my.Mind.HasWeightyReason(suspect) && my.Mind.Against(suspect) is { } reason && !my.Mind.IsWornOut(reason) ? tongue.Speak(reason)
            : tongue.Speak(suspect == asker ? Occasion.DoubtsAsker : Occasion.Answers, new Remark(Topic.Suspects, suspect));
    }

    /// <summary>What this player thinks of somebody, who may be the one who asks.</summary>
    private bool Judge(int other, int asker) =>
        other < 0 ? tongue.Speak(Occasion.Replies)
        : other != asker && tongue.HasCleared(other) ? tongue.Tell(new Remark(Topic.Found, other, IsHarmless(other) ? my.Mind.Known(other) : RoleCode.Villager))
        : !IsTrusted(other) ? SayWhy(other, asker)

        // where others wait for what the Seer has seen, his mere feeling would clear somebody
        : other != asker
            && my is { IsAlive: true, Role: RoleCode.Seer }
            && tongue.Claimed == my.Role
            && !my.Mind.LookedAt.Contains(other) ? tongue.Speak(Occasion.HasNoAnswer)
        : other == asker ? tongue.Speak(Occasion.TrustsAsker) : tongue.Speak(Occasion.Trusts, new Remark(Topic.Trusts, other));

    /// <summary>Names what speaks against somebody, and the same once more when he is asked again; without anything special he only has a feeling.</summary>
    private bool SayWhy(int accused, int asker) =>
        accused < 0 ? tongue.Speak(Occasion.AnswersNobody)
        : tongue.HasTold(accused) ? tongue.Remind(accused)
        : IsTrusted(accused) ? my.Mind.HasAccused(accused) ? tongue.Speak(Occasion.Reconsiders, new Remark(Topic.Trusts, accused)) : Judge(accused, asker)
        : tongue.ChargeAgainst(accused) is { } charge && charge.Other != asker ? tongue.Speak(charge)
        : my.Mind.AccuserOf(accused) is >= 0 and var accuser && accuser != asker
            ? tongue.Speak(new Remark(Topic.Suspects, accused) { Other = accuser, Why = Occasion.JoinsVote })
        : my.Mind.Against(accused, my.Match.IsNewcomer(accused), asked: true) is { } reason && reason.Other != asker ? tongue.Speak(reason)
        : accused == asker ? tongue.Speak(my.Mind.HasAccused(asker) ? Occasion.AnswersWhy : Occasion.DoubtsAsker, new Remark(Topic.Suspects, asker))
        : tongue.Speak(Occasion.Guesses, new Remark(Topic.Suspects, accused), named: true);

    /// <summary>Whether this player was against somebody whose open card has turned out to be harmless.</summary>
    private bool HasErred(int seat) =>
        my.Mind.Shown.TryGetValue(seat, out var card)
        && !RoleRule.Kills(RoleRule.Of(card).Gang)
        && my.Mind.WasAgainst(seat)
        && !(IsOpen && my.IsKiller);

    /// <summary>Whether this player has seen the card of somebody, and it is none of a killer.</summary>
    private bool IsHarmless(int other) => my.Mind.Known(other) is var card && RoleRule.Exists((int)card) && !RoleRule.Kills(RoleRule.Of(card).Gang);

    /// <summary>
    /// Nobody trusts whoever has spoken against him, unless he knows that one's card, nor does a villager whom a Seer has found as
    /// long as nobody contests it.
    /// </summary>
    private bool IsTrusted(int other) => tongue.StanceOn(other) ?? (
        other != voter.Favourite()
        && !IsFound(other)
        && (IsHarmless(other) || !my.Mind.IsAccusedBy(other))
        && (my.Mind.IsCompanion(other) || my.Mind.Doubt(other) < 50));

    private bool IsFound(int other) => my.IsVillage && my.Mind.AccuserOf(other) >= 0 && !IsHarmless(other);

    /// <summary>How much this player doubts somebody, as far as he hasn't just said the opposite.</summary>
    private double DoubtAloud(int other) => tongue.StanceOn(other) switch { true => 0, false => 99, null => IsFound(other) ? 99 : my.Mind.Doubt(other) };
}
