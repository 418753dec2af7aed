namespace Duskhollow.LocalService;

/// <summary>What a computer player answers when somebody asks.</summary>
internal sealed partial class ComputerPlayer
{
    /// <summary>The language in which the one asked who is being answered; null for that of the match.</summary>
    private string? answersIn;

    /// <summary>A person expects an answer from this player, and gets it in his own language.</summary>
    private void Respond(int asker, Remark remark)
    {
        answersIn = remark.Language;
        if (!Reply(asker, remark))
            Speak(PoliteAnswer(remark), urgent: true);
        answersIn = null;
    }

    /// <summary>Answers a question; false when this player has nothing to say to it.</summary>
    private bool Reply(int asker, Remark remark)
    {
        switch (remark.Question)
        {
            case Question.OwnRole:
                return TellRole();
            case Question.WhoHasRole when mind.GraveOf(remark.Role) is >= 0 and var grave:
                return Speak(Occasion.DeathAtNight, new Remark(Topic.SmallTalk, grave), urgent: true);
            case Question.WhoHasRole when claimed == remark.Role:
                return Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.Claims, Role: claimed), urgent: true);
            case Question.WhoHasRole when mind.Claims.Where(claim => claim.Value == remark.Role && mind.Alive[claim.Key]).Select(claim => claim.Key).ToArray() is { Length: > 0 } claimants:
                return claimants is [var one, var other, ..]
                    ? Speak(Occasion.ReasonContested, new Remark(Topic.SmallTalk, one, remark.Role) { Other = other }, urgent: true)
                    : Speak(Occasion.AnswersClaimed, new Remark(Topic.SmallTalk, claimants[0], remark.Role), urgent: true);
            case Question.WhoHasRole:
                return Speak(Occasion.AnswersWho, new Remark(Topic.SmallTalk, Role: remark.Role), urgent: true);
            case Question.Why:
                return SayWhy(remark.Seat >= 0 && remark.Seat != seat.Index ? remark.Seat : asker, asker);
            case Question.Seen:
                return TellFindings();
            case Question.Help when stage == Stage.Night && IsAlive && pack.Contains(seat.Index):
                return Speak(Occasion.ExplainsHunt, urgent: true);
            case Question.Health when !IsAlive && stage != Stage.End:
                return Speak(Occasion.Dead, urgent: true);
            case Question.Guilt:
            case Question.Opinion when remark.Seat == seat.Index:
                return Speak(Occasion.Accused, urgent: true);
            case Question.Opinion:
                return Judge(remark.Seat, asker);
            case Question.WhichToTrust or Question.WhichToDoubt:
                int[] two = [remark.Seat, remark.Other];
                if (two.Contains(seat.Index))
                    return Speak(Occasion.Accused, urgent: true);
                var trusts = remark.Question == Question.WhichToTrust;
                var chosen = trusts ? two.MinBy(mind.Doubt) : two.MaxBy(mind.Doubt);
                return chosen == asker ? Speak(trusts ? Occasion.TrustsAsker : Occasion.DoubtsAsker, urgent: true)
                    : Speak(trusts ? Occasion.Trusts : Occasion.Answers, new Remark(trusts ? Topic.Trusts : Topic.Suspects, chosen), urgent: true);
            case Question.WhoDied:
                var dead = lost.Skip(lostByNightfall).Select(death => death.Seat).LastOrDefault(-1);
                return Speak(dead >= 0 ? Occasion.DeathAtNight : Occasion.QuietNight, new Remark(Topic.SmallTalk, dead), urgent: true);
            case Question.SuspectAndWhy when Suspect() is >= 0 and var suspect && suspect != asker:
                return SayWhy(suspect, asker);
            case Question.Vote or Question.Suspect or Question.SuspectAndWhy when Suspect() is >= 0 and var suspect:
                return suspect == asker ? Speak(Occasion.DoubtsAsker, new Remark(Topic.Suspects, asker), urgent: true)
                    : Speak(remark.Question == Question.Vote ? Occasion.CallsForVote : Occasion.Answers, new Remark(Topic.Suspects, suspect), urgent: true);
            default:
                return false;
        }
    }

    /// <summary>What this player thinks of somebody, who may be the one who asks.</summary>
    private bool Judge(int other, int asker) =>
        other != asker ? SayWhy(other, asker)
        : IsTrusted(other) ? Speak(Occasion.TrustsAsker, urgent: true)
        : mind.Against(asker, match.IsNewcomer(asker)) is { Why: { } why } reason ? Speak(why, reason, urgent: true)
        : Speak(Occasion.DoubtsAsker, urgent: true);

    private bool IsTrusted(int other) => other != Favourite() && (mind.IsCompanion(other) || mind.Doubt(other) < 50);

    /// <summary>Names what speaks against somebody; without anything special he only has a feeling.</summary>
    private bool SayWhy(int accused, int asker) =>
        found?.Seat == accused ? Speak(Occasion.FoundKiller, found, urgent: true)
        : accused != asker && IsTrusted(accused) ? Speak(Occasion.Trusts, new Remark(Topic.Trusts, accused), urgent: true)
        : mind.Against(accused, match.IsNewcomer(accused)) is { Why: { } why } reason ? Speak(why, reason, urgent: true)
        : accused == asker ? Speak(Occasion.AnswersWhy, new Remark(Topic.SmallTalk, accused), urgent: true)
        : Speak(Occasion.Suspects, new Remark(Topic.Suspects, accused), urgent: true);

    /// <summary>
    /// The own role, as it serves the speaker: among friends and after the match the truth; in the village simple people
    /// say it, those whom the pack would like to find hardly do, and killers are simple people while a card is free.
    /// </summary>
    private bool TellRole()
    {
        if (stage == Stage.End || (stage == Stage.Night && pack.Contains(seat.Index)) || !IsAlive)
            return Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.SmallTalk, Role: role), urgent: true);

        var isSpecial = IsVillage && role is not (RoleCode.Villager or RoleCode.Cursed);
        var told = claimed != RoleCode.Unknown ? claimed
            : isSpecial ? (Happens(self.Mood == Mood.Cheeky ? 0.25 : 0.1) ? role : RoleCode.Unknown)
            : !Happens(0.6) ? RoleCode.Unknown
            : role == RoleCode.Villager || mind.Unclaimed(RoleCode.Villager) > 0 ? RoleCode.Villager
            : !IsVillage && Happens(0.3) && deck.Where(IsFree).ToArray() is { Length: > 0 } free ? Any(free)
            : RoleCode.Unknown;
        if (told == RoleCode.Unknown || !deck.Contains(told) || mind.IsGone(told))
            return Speak(Occasion.AnswersRoleShyly, urgent: true);
        claimed = told;
        return Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.Claims, Role: told), urgent: true);
    }

    /// <summary>Who has seen something worth a risk tells it, and who calls himself the Seer has always seen something; the others have slept.</summary>
    private bool TellFindings()
    {
        var isOpen = claimed == RoleCode.Seer;
        var finding = findings.LastOrDefault(finding => finding.Topic == Topic.Found && role == RoleCode.Seer && (isOpen || IsAlarming(finding)) && mind.Alive[finding.Seat])
            ?? (isOpen ? news : null);
        if (finding is null || mind.IsGone(RoleCode.Seer) || stage is not (Stage.Day or Stage.Voting))
            return Speak(Occasion.AnswersSeen, urgent: true);
        claimed = RoleCode.Seer;
        return Speak(NewsOf(finding), finding, urgent: true);
    }
}
