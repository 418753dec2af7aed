namespace Duskhollow.LocalService;

/// <summary>Whom a computer player suspects or trusts when somebody asks, and why.</summary>
internal sealed partial class Listener
{
    /// <summary>Says whether he votes as a person asks him to: for somebody, or with him.</summary>
    private void Join(int asker, Remark call)
    {
        // "it's Ezra. Pia, vote with me" is against Ezra, whomever he has accused before
        var target = call.Seat >= 0 ? call.Seat : call.Also.FirstOrDefault(static said => said.IsAccusation) is { } named ? named.Seat : my.Mind.Votes[asker] >= 0 ? my.Mind.Votes[asker] : my.Mind.AccusedBy(asker);

        // "will you vote with us?" isn't against him, though he was accused before
        if (target == my.Seat.Index && call.Seat < 0)
            target = my.Match.Conversation.LastAccused(asker) is var latest && latest != my.Seat.Index ? latest : -1;
        tongue.Language = call.Language;
        if (target < 0 || !my.Mind.Alive[target])
            Reply(asker, new Remark(Topic.Asks) { Question = Question.Vote });
        else if (target == my.Seat.Index)
            tongue.Speak(Occasion.Accused, urgent: true);
        else if (my.Mind.Votes[my.Seat.Index] == target)
            tongue.Speak(Occasion.VotesAlready, new Remark(Topic.SmallTalk, target), urgent: true);
        else if (tongue.HasTold(target))
            tongue.Remind(target, urgent: true);
        else if (tongue.StanceOn(asker) != false && my.Mind.Suspicion(target) < Mind.Proof && voter.Favourite() is >= 0 and var known && my.Mind.Suspicion(known) >= Mind.Proof)
            tongue.Speak(Occasion.CallsForVote, new Remark(Topic.CallsForVote, known), urgent: true);
        else if (my.Stage == Stage.Voting && my.Mind.Votes[my.Seat.Index] is >= 0 and var chosen)
            tongue.Speak(Occasion.KeepsToVote, new Remark(Topic.Suspects, chosen), urgent: true);
        else if (Suspect() == target || (!IsTrusted(target) && voter.MayAccuse(target)))
            tongue.Speak(Occasion.PromisesVote, new Remark(Topic.Suspects, target), urgent: true, named: true);
        else
            tongue.Speak(Occasion.RefusesVote, new Remark(Topic.Doubts, target), urgent: true, named: true);
        tongue.Language = null;
    }

    /// <summary>Whether others are voting for him just now.</summary>
    private bool IsOnTrial => my is { IsAlive: true, Stage: Stage.Voting } && my.Mind.Votes.Contains(my.Seat.Index);

    /// <summary>Whether somebody votes for him just now.</summary>
    private bool IsCondemnedBy(int voter) => voter >= 0 && my is { IsAlive: true, Stage: Stage.Voting } && my.Mind.Votes[voter] == my.Seat.Index;

    /// <summary>Says that he is innocent. While others vote for him, he also reminds of what he has said he is, or names somebody else.</summary>
    private bool Deny(int asker, bool isCardDoubted = false) =>
        // a Seer who knows a killer has something better to say, and may not live to say it later
        my is { HidesKiller: true, IsAlive: true, Stage: Stage.Day or Stage.Voting } && tongue.Claimed == RoleCode.Unknown && cover.TellFindings() ? true

        // of two who say that they are the Seer, each knows what the other one is
        : IsContestedBy(asker) ? tongue.Speak(Occasion.ReasonRival, new Remark(Topic.Suspects, asker, tongue.Claimed) { Why = Occasion.ReasonRival }, urgent: true)

        // "you can't be a Villager, there are already three"
        : isCardDoubted && tongue.Claimed != RoleCode.Unknown && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && !my.Mind.IsUnmasked(my.Seat.Index) ? tongue.Speak(Occasion.StandsByCard, new Remark(Topic.SmallTalk, Role: tongue.Claimed), urgent: true, answers: true)

        // whoever has said who he is has more to say than that he was in bed
        : !IsOnTrial && HasGoodCard && reminded.Add(asker) ? tongue.Speak(Occasion.AppealsToClaim, new Remark(Topic.SmallTalk, Role: tongue.Claimed), urgent: true, answers: true)
        : !IsOnTrial || my.Mind.IsUnmasked(my.Seat.Index) ? tongue.Speak(Occasion.Accused, urgent: true, answers: true)
        : my.Happens(0.5) && cover.Appeal() ? true
        : Suspect() is >= 0 and var other && other != asker && my.Happens(0.4) ? tongue.Speak(Occasion.PointsElsewhere, new Remark(Topic.Suspects, other), urgent: true)
        : tongue.Speak(Occasion.Accused, urgent: true, answers: true);

    /// <summary>Whether all have heard from him that he has a card which the village needs, and may believe it.</summary>
    private bool HasGoodCard => tongue.Claimed is not (RoleCode.Unknown or RoleCode.Villager) && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && my.Mind.HasClaimed(tongue.Claimed) && !my.Mind.IsGone(tongue.Claimed) && !my.Mind.IsUnmasked(my.Seat.Index);

    private bool IsContestedBy(int asker) => tongue.Claimed is not (RoleCode.Unknown or RoleCode.Villager) && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && !my.Mind.IsGone(tongue.Claimed)
        && my.Mind.HasClaimed(tongue.Claimed) && my.Deck.Count(card => card == tongue.Claimed) == 1 && my.Mind.Claims.GetValueOrDefault(asker) == tongue.Claimed;

    /// <summary>Whether he has said that he is somebody who can do such a thing.</summary>
    private bool CanGrant(RoleCode power) => tongue.Claimed == power || (power == RoleCode.Gunner && tongue.Claimed == RoleCode.Hunter) || (power == RoleCode.Gunner && my.Role == power && my.Seat.TimesUsed(AbilityCode.GunnerShoot) > 0) || (power == RoleCode.Bodyguard && tongue.Claimed is RoleCode.Protector or RoleCode.Witch);

    /// <summary>Whether he is the Witch, and one of her potions is used up.</summary>
    private bool HasSpent(bool harms) => my.Role == RoleCode.Witch && my.Seat.TimesUsed(harms ? AbilityCode.WitchKill : AbilityCode.WitchRevival) > 0;

    /// <summary>Says whether he uses his power as a person would like it, and does if he says so: poison isn't for those whom he trusts, nor protection for the others.</summary>
    private bool AnswerWish(int seat, int asker, RoleCode power)
    {
        var harms = power is RoleCode.Witch or RoleCode.Gunner;
        if (my.Role == RoleCode.Gunner && my.Seat.TimesUsed(AbilityCode.GunnerShoot) >= AbilityRule.Of(AbilityCode.GunnerShoot)!.Uses)
            return tongue.Speak(Occasion.HasSpentBullets, urgent: true);
        if (HasSpent(harms))
            return tongue.Speak(Occasion.HasSpentPower, urgent: true);
        var agrees = harms ? seat != asker && !IsTrusted(seat) && (!powers.IsDisgraced(asker) || voter.Favourite() == seat) : seat != my.Seat.LastTarget && (power == RoleCode.Seer ? !my.Mind.LookedAt.Contains(seat) : IsTrusted(seat) || IsOpenSeer(seat));
        if (agrees)
            powers.Promise(seat, harms, asker);
        else if (!harms && power != RoleCode.Seer)
            powers.Refuse(seat);

        // nobody votes against whom he guards, or for whom he kills
        if (agrees && power != RoleCode.Seer && (harms ? asker : seat) is >= 0 and var friend)
            voter.Trust(friend);
        if (agrees && power == RoleCode.Witch)
            voter.Doom(seat);
        return tongue.Speak(agrees ? Occasion.GrantsWish : Occasion.RefusesWish, new Remark(Topic.SmallTalk, seat), urgent: true);
    }

    /// <summary>Whether somebody has said that he is the Seer, and nobody contests it: the village guards him, whatever else one thinks of him.</summary>
    private bool IsOpenSeer(int seat) => my.IsVillage && tongue.StanceOn(seat) != false && my.Mind.Seers().Contains(seat) && my.Mind.IsCredible(seat) && my.Mind.Suspicion(seat) < Mind.Proof;

    /// <summary>Whom this player names when he is asked, in the vote the one for whom he votes: a villager prefers whom a Seer has found to his own feelings, and the dead hear more than they have said before.</summary>
    private int Suspect() => my.IsAlive && voter.Ballot >= 0 ? voter.Ballot : (my.IsAlive && tongue.JustAccused is >= 0 and var accused ? accused : voter.Suspect()) is var suspect && suspect >= 0 && my.IsVillage && my.Mind.IsOverruled(suspect) && my.Mind.Found is >= 0 and var found ? found : suspect >= 0 || !my.IsAlive ? suspect : LastChoice;

    /// <summary>Whom he has to suspect of the last two others, as he knows that it isn't himself; else -1.</summary>
    private int LastChoice => my.Mind.Others.Count() == 2 ? my.Mind.ByDoubt().FirstOrDefault(other => !my.Mind.IsCompanion(other), -1) : -1;

    /// <summary>What this player thinks of somebody, who may be the one who asks.</summary>
    private bool Judge(int other, int asker) =>
        other != asker && tongue.Fools.Contains(other) && my.Mind.HasTold(other) && my.Mind.Suspicion(other) < 50 && my.Mind.Alive[other] ? tongue.Speak(Occasion.SmellsFool, new Remark(Topic.Doubts, other, RoleCode.Zazovuda), urgent: true)
        : other != asker || tongue.Found?.Seat == asker ? SayWhy(other, asker, Occasion.Distrusts)
        : IsTrusted(other) ? tongue.Speak(Occasion.TrustsAsker, urgent: true)
        : my.Mind.Against(asker, my.Match.IsNewcomer(asker), asked: true) is { Why: { } why } reason ? tongue.Speak(why, reason, urgent: true)
        : tongue.Speak(Occasion.DistrustsAsker, new Remark(Topic.Suspects, asker), urgent: true);

    /// <summary>Whether this player was against somebody whose open card has turned out to be harmless.</summary>
    private bool HasErred(int seat) => my.Mind.Shown.TryGetValue(seat, out var card) && !RoleRule.Kills(RoleRule.Of(card).Gang) && my.Mind.WasAgainst(seat) && !((my.Stage == Stage.End || !my.IsAlive) && my.IsKiller);

    /// <summary>Whether this player has seen the card of somebody, and it is none of a killer.</summary>
    private bool IsHarmless(int other) => my.Mind.Known(other) is var card && RoleRule.Exists((int)card) && !RoleRule.Kills(RoleRule.Of(card).Gang);

    /// <summary>Nobody trusts whoever has spoken against him, unless he knows that one's card, nor does a villager whom a Seer has found as long as nobody contests it.</summary>
    private bool IsTrusted(int other) => tongue.StanceOn(other) ?? (other != voter.Favourite() && !IsFound(other) && (IsHarmless(other) || !my.Mind.IsAccusedBy(other)) && (my.Mind.IsCompanion(other) || my.Mind.Doubt(other) < 50));

    private bool IsFound(int other) => my.IsVillage && my.Mind.IsDenounced(other) && !IsHarmless(other);

    /// <summary>How much this player doubts somebody, as far as he hasn't just said the opposite.</summary>
    private double DoubtAloud(int other) => tongue.StanceOn(other) switch { true => 0, false => other == tongue.JustAccused ? 100 : 99, null => IsFound(other) ? 99 : my.Mind.Doubt(other) };

    /// <summary>Where others wait for what the Seer has seen, his mere feeling would clear somebody.</summary>
    private bool SpeakUpFor(int other) => my is { IsAlive: true, Role: RoleCode.Seer } && tongue.Claimed == my.Role && !my.Mind.LookedAt.Contains(other)
        ? tongue.Speak(Occasion.HasNotLookedAt, new Remark(Topic.SmallTalk, other), urgent: true) : tongue.Speak(Occasion.Trusts, new Remark(Topic.Trusts, other), urgent: true);

    /// <summary>Names what speaks against somebody; without anything special he only has a feeling.</summary>
    private bool SayWhy(int accused, int asker, Occasion feeling = Occasion.Suspects, bool named = false) =>
        feeling == Occasion.Guesses && tongue.HasTold(accused) && RoleCode.Seer is var seer && !my.Mind.IsGone(seer) && (tongue.Claimed == seer || my.Role == seer) ? tongue.Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.Claims, Role: RoleCode.Seer), urgent: true)
        : tongue.Found?.Seat == accused && !my.Mind.IsGone(RoleCode.Seer) ? tongue.Insist(urgent: true)

        // whom he has cleared he has no feeling about
        : accused != asker && tongue.HasCleared(accused) && my is { IsAlive: true, Stage: Stage.Day or Stage.Voting } && my.Mind.Alive[accused] && !my.Mind.IsGone(RoleCode.Seer) ? tongue.Tell(new Remark(Topic.Found, accused, IsHarmless(accused) ? my.Mind.Known(accused) : RoleCode.Villager), urgent: true)
        : tongue.HasTold(accused) && !my.Mind.IsGone(RoleCode.Seer) ? tongue.Remind(accused, urgent: true)
        : accused != asker && feeling == Occasion.Guesses && tongue.StanceOn(accused) == true ? tongue.Speak(Occasion.GuessesFriend, new Remark(Topic.Trusts, accused), urgent: true)
        : IsHarmless(accused) ? accused == asker ? tongue.Speak(Occasion.TrustsAsker, urgent: true) : tongue.Speak(tongue.StanceOn(accused) == false || my.Mind.HasAccused(accused) ? Occasion.Reconsiders : Occasion.Trusts, new Remark(Topic.Trusts, accused), urgent: true)
        : accused != asker && feeling == Occasion.Guesses && IsTrusted(accused) && (my.Mind.BallotOf(my.Seat.Index) == accused || my.Mind.HasAccused(accused)) ? tongue.Speak(Occasion.Reconsiders, new Remark(Topic.Trusts, accused), urgent: true)
        : accused != asker && (tongue.StanceOn(accused) ?? ((IsTrusted(accused) || (voter.Spared.Contains(accused) && !IsFound(accused))) && !my.Mind.IsAccusedBy(accused))) ? SpeakUpFor(accused)
        // who has just given his reason gives the same one again
        : tongue.ChargeAgainst(accused) is { Why: { } charge } said && said.Other != asker ? tongue.Speak(charge, said, urgent: true)

        // whom a Seer has found is no mere feeling
        : my.Mind.AccuserOf(accused) is >= 0 and var accuser ? accuser == asker ? tongue.Speak(Occasion.TrustsAsker, urgent: true) : tongue.Speak(Occasion.JoinsVote, new Remark(Topic.Suspects, accused) { Other = accuser, Why = Occasion.JoinsVote }, urgent: true)

        // "Nell voted against Newt" isn't said to Newt
        : my.Mind.Against(accused, my.Match.IsNewcomer(accused), asked: true) is { Why: { } why } reason && (reason.Other < 0 || reason.Other != asker) ? tongue.Speak(why, reason, urgent: true)
        : accused == asker ? tongue.Speak(Occasion.AnswersWhy, new Remark(Topic.SmallTalk, accused), urgent: true)
        : tongue.Speak(feeling, new Remark(Topic.Suspects, accused), urgent: true, named: named);
}
