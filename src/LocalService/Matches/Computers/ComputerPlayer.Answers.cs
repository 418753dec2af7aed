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
        var said = linesToday;
        Reply(asker, remark);
        if (linesToday == said)
            Speak(PoliteAnswer(remark), urgent: true);
        answersIn = null;
    }

    private void Reply(int asker, Remark remark)
    {
        switch (remark.Question)
        {
            case Question.OwnRole:
                TellRole();
                break;
            case Question.WhoHasRole when mind.GraveOf(remark.Role) is >= 0 and var grave:
                Speak(Occasion.DeathAtNight, new Remark(Topic.SmallTalk, grave), urgent: true);
                break;
            case Question.WhoHasRole when claimed == remark.Role:
                Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.Claims, Role: claimed), urgent: true);
                break;
            case Question.WhoHasRole when mind.Claims.Where(claim => claim.Value == remark.Role && mind.Alive[claim.Key]).Select(claim => claim.Key).ToArray() is { Length: > 0 } claimants:
                if (claimants is [var one, var other, ..])
                    Speak(Occasion.ReasonContested, new Remark(Topic.SmallTalk, one, remark.Role) { Other = other }, urgent: true);
                else
                    Speak(Occasion.AnswersClaimed, new Remark(Topic.SmallTalk, claimants[0], remark.Role), urgent: true);
                break;
            case Question.WhoHasRole:
                Speak(Occasion.AnswersWho, new Remark(Topic.SmallTalk, Role: remark.Role), urgent: true);
                break;
            case Question.Why:
                var accused = remark.Seat >= 0 && remark.Seat != seat.Index ? remark.Seat : asker;
                SayWhy(accused, isAsker: accused == asker);
                break;
            case Question.Seen:
                TellFindings();
                break;
            case Question.Help when stage == Stage.Night && IsAlive && pack.Contains(seat.Index):
                Speak(Occasion.ExplainsHunt, urgent: true);
                break;
            case Question.Health when !IsAlive && stage != Stage.End:
                Speak(Occasion.Dead, urgent: true);
                break;
            case Question.Guilt:
            case Question.Opinion when remark.Seat == seat.Index:
                Speak(Occasion.Accused, urgent: true);
                break;
            case Question.Opinion:
                SayWhy(remark.Seat);
                break;
            case Question.WhoDied:
                var dead = lost.Skip(lostByNightfall).Select(death => death.Seat).LastOrDefault(-1);
                Speak(dead >= 0 ? Occasion.DeathAtNight : Occasion.QuietNight, new Remark(Topic.SmallTalk, dead), urgent: true);
                break;
            case Question.Vote or Question.Suspect when Suspects().FirstOrDefault(other => other != asker, -1) is >= 0 and var suspect:
                Speak(remark.Question == Question.Vote ? Occasion.CallsForVote : Occasion.Answers, new Remark(Topic.Suspects, suspect), urgent: true);
                break;
        }
    }

    /// <summary>Names what speaks against somebody; without anything special he only has a feeling.</summary>
    private void SayWhy(int accused, bool isAsker = false)
    {
        if (found?.Seat == accused)
            Speak(Occasion.FoundKiller, found, urgent: true);
        else if (!isAsker && (mind.IsCompanion(accused) || mind.Suspicion(accused) < 50))
            Speak(Occasion.Trusts, new Remark(Topic.Trusts, accused), urgent: true);
        else if (mind.Against(accused, match.IsNewcomer(accused)) is { Why: { } why } reason)
            Speak(why, reason, urgent: true);
        else
            Speak(isAsker ? Occasion.AnswersWhy : Occasion.Suspects, new Remark(isAsker ? Topic.SmallTalk : Topic.Suspects, accused), urgent: true);
    }

    /// <summary>
    /// The own role, as it serves the speaker: among friends and after the match the truth; in the village simple people
    /// say it, those whom the pack would like to find hardly do, and killers are simple people.
    /// </summary>
    private void TellRole()
    {
        if (stage == Stage.End || (stage == Stage.Night && pack.Contains(seat.Index)) || !IsAlive)
        {
            Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.SmallTalk, Role: role), urgent: true);
            return;
        }

        var told = claimed != RoleCode.Unknown ? claimed
            : IsVillage && role is not (RoleCode.Villager or RoleCode.Cursed) ? (Happens(self.Mood == Mood.Cheeky ? 0.25 : 0.1) ? role : RoleCode.Unknown)
            : Happens(0.6) ? RoleCode.Villager : RoleCode.Unknown;
        if (told != RoleCode.Unknown && deck.Contains(told) && !mind.IsGone(told))
        {
            claimed = told;
            Speak(Occasion.AnswersRoleOpenly, new Remark(Topic.Claims, Role: told), urgent: true);
        }
        else
        {
            Speak(Occasion.AnswersRoleShyly, urgent: true);
        }
    }

    /// <summary>Who has seen something worth a risk tells it, and who calls himself the Seer has always seen something; the others have slept.</summary>
    private void TellFindings()
    {
        var isOpen = claimed == RoleCode.Seer;
        var finding = findings.LastOrDefault(finding => finding.Topic == Topic.Found && role == RoleCode.Seer && (isOpen || IsAlarming(finding)) && mind.Alive[finding.Seat])
            ?? (isOpen ? news : null);
        if (finding is not null && !mind.IsGone(RoleCode.Seer) && stage is Stage.Day or Stage.Voting)
        {
            claimed = RoleCode.Seer;
            Speak(IsAlarming(finding) ? Occasion.FoundKiller : Occasion.FoundFriend, finding, urgent: true);
        }
        else
        {
            Speak(Occasion.AnswersSeen, urgent: true);
        }
    }
}
