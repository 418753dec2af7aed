namespace Duskhollow.LocalService;

/// <summary>How a computer player hunts with the pack.</summary>
internal sealed class Hunt(Situation my, Powers powers, Tongue tongue, Cover cover)
{
    /// <summary>Whom each of the pack has chosen tonight.</summary>
    private readonly Dictionary<int, int> packVotes = [];

    /// <summary>Whom one of the pack has named tonight; else -1.</summary>
    private int proposal = -1;

    /// <summary>Whom a person of the pack has named tonight; else -1.</summary>
    private int wish = -1;

    /// <summary>Whom this player has already said he hunts; else -1.</summary>
    private int promised = -1;

    /// <summary>Whom this player has proposed himself tonight; else -1.</summary>
    private int named = -1;

    /// <summary>How this player tells a person of the pack whom he hunts; null when nobody has asked him.</summary>
    private Occasion? answer;

    public void BeginNight()
    {
        my.Escaped = packVotes.Values.GroupBy(static prey => prey).OrderByDescending(static votes => votes.Count()).ThenBy(votes => my.Mind.Alive[votes.Key]).FirstOrDefault() is { Key: var prey } && my.Mind.Alive[prey] ? prey : -1;
        packVotes.Clear();
        my.Spared.Clear();
        proposal = wish = promised = named = my.Proposed = -1;
        answer = null;
    }

    /// <summary>One of the pack has chosen. A person gets company.</summary>
    public void HearVote(int hunter, int prey)
    {
        packVotes[hunter] = prey;
        if (hunter != my.Seat.Index)
            proposal = prey;
        if (!my.Match.Players[hunter].IsComputer)
        {
            my.After(0.6, 1.4, () =>
            {
                Join(prey);
                my.Match.Pass(my.Seat);
            });
        }
    }

    /// <summary>What the pack say by night is a proposal, mostly; false for what has nothing to do with the hunt or the day after it.</summary>
    public bool Hear(int speaker, Remark remark)
    {
        if (my is not { Stage: Stage.Night, IsAlive: true })
            return HearHunt(speaker, remark);
        Remark[] said = [.. remark.Also.Prepend(remark)];
        var later = remark.Also.FirstOrDefault(static later => later is { IsAboutDay: true, Topic: Topic.Asks, Seat: < 0 });
        var plan = Array.Find(said, said => said is { IsAboutDay: true, Seat: >= 0, Topic: Topic.CallsForVote or Topic.Suspects, Question: Question.None } && !my.Pack.Contains(said.Seat) && my.Mind.Alive[said.Seat]);

        // "who do we vote for tomorrow?"
        if (remark is { IsAboutDay: true, Question: Question.Vote or Question.Suspect or Question.OtherSuspect, Seat: < 0 } && remark.To == my.Seat.Index && my.Mind.ByDoubt().FirstOrDefault(other => !my.Pack.Contains(other), -1) is >= 0 and var suspect)
            plan = remark = remark with { Topic = Topic.CallsForVote, Question = Question.None, Seat = my.Agreed >= 0 ? my.Agreed : suspect };
        var asksForCover = remark.To == my.Seat.Index && Array.Exists(said, static said => said.Question == Question.Advice);
        var isHeard = plan == remark || (asksForCover && remark.Question == Question.Advice) || HearHunt(speaker, remark);

        // "and tomorrow we all vote for Bram, ok?"
        if (plan is not null)
            my.Agreed = plan.Seat;
        if (plan is not null && remark.To == my.Seat.Index)
            tongue.Speak(Occasion.AgreesOnTomorrow, new Remark(Topic.SmallTalk, plan.Seat), urgent: true);
        if (asksForCover)
            cover.AdviseCover();

        // "Bram, then. What will you say by day?"
        else if (later is not null && remark.To == my.Seat.Index)
            Hear(speaker, later with { To = remark.To, ByPerson = remark.ByPerson, Language = remark.Language });
        return isHeard;
    }

    private bool HearHunt(int speaker, Remark remark)
    {
        var isForMe = remark.To == my.Seat.Index;
        if (my is not { Stage: Stage.Night, IsAlive: true })
            return isForMe && (TellWhy(remark) || (my.IsAlive && remark.Topic != Topic.Asks && Proposes(remark) && tongue.Speak(Occasion.PackAgrees, urgent: true)));

        // "why did you vote for me today?"
        if (isForMe && remark is { Question: Question.Why or Question.WhyNot or Question.WhyNotSaved, IsAboutAsker: true } && (remark.Seat < 0 || remark.Seat == speaker || remark.Seat == my.Seat.Index) && (my.Mind.WasAgainst(speaker) || !remark.IsAboutVerdict))
            return tongue.Speak(Occasion.ExcusesBetrayal, urgent: true);

        // "Magnus, they suspect you"
        if ((remark.IsAboutDay && remark.Topic is not (Topic.Apologises or Topic.Thanks or Topic.Praises) && remark.Question is not (Question.Why or Question.Ballot or Question.Voters or Question.WhoHasRole)) || (remark is { Topic: Topic.Suspects, ByPerson: true } && remark.Seat == my.Seat.Index))
        {
            if (isForMe)
                tongue.Speak(remark.IsAboutAsker ? Occasion.SparesFellow : Occasion.PackPlans, urgent: true);
            return true;
        }

        // "whom shall we bite? I think Ravi"
        if (remark is { Question: Question.Vote or Question.Suspect or Question.Prey } && (remark.Seat < 0 || remark.Seat == my.Seat.Index) && remark.Also.FirstOrDefault(Proposes) is { } own)
            remark = own with { To = remark.To, ByPerson = remark.ByPerson, Language = remark.Language };

        // "good idea, Bram it is", says whoever has chosen Bram, too
        if (remark is { Topic: Topic.Trusts or Topic.Praises, Seat: >= 0, ByPerson: true } && !my.Pack.Contains(remark.Seat) && (packVotes.GetValueOrDefault(speaker, -1) == remark.Seat || (remark.Topic == Topic.Praises && packVotes.GetValueOrDefault(my.Seat.Index, -1) == remark.Seat)))
            remark = remark with { Topic = Topic.CallsForVote, Role = RoleCode.Unknown };

        // "I put Jasper to sleep. Whom do you bite?" is no reason to waste the needle
        if (remark.Seat >= 0 && my.Match.Seats[speaker].AimOf(AbilityCode.ZazovudaAnestheticInject)?.Target1 == remark.Seat)
        {
            if (isForMe)
                TellPrey();
            return true;
        }

        if (Proposes(remark))
            HearProposal(remark.Seat, remark.ByPerson);
        switch (remark)
        {
            // "let's kill the Witch"
            case { Topic: Topic.SmallTalk, Seat: < 0 } when (remark.Role == RoleCode.Unknown ? remark.Mentions : remark.Role) is not RoleCode.Unknown and var wanted:
                Seek(wanted, isForMe);
                return true;
            case { Question: Question.Card, Role: RoleCode.Zazovuda } when isForMe && (remark.Seat < 0 || my.Mind.Alive[remark.Seat]):
                return TellPack(speaker, remark.Seat);
            // "I'm the Witch!", said to those who know better
            case { Topic: Topic.Claims, IsAlarming: false, ByPerson: true } when isForMe:
                return tongue.Speak(Occasion.AdvisesCover, new Remark(Topic.SmallTalk, Role: remark.Role), urgent: true);
            // "say you're the Seer tomorrow"
            case { Question: Question.OwnRole, IsAlarming: false, Role: not RoleCode.Unknown } when isForMe:
                return tongue.Speak(Occasion.PackPlans, urgent: true);
            // "and if he's protected?"
            case { Question: Question.Plan } when isForMe:
                return tongue.Speak(Occasion.PackPlans, urgent: true);
            // "look at Bram, Seer"
            case { Question: Question.Power, Seat: >= 0 } when isForMe && remark.Seat != my.Seat.Index:
                return tongue.Speak(Occasion.Replies, urgent: true);
            // "whom did we bite last night?"
            case { Question: Question.Prey, Number: < 0 } when isForMe:
                var bitten = my.Lost.FindLast(static death => death.Cause == DeathCause.ZazovudasBite);
                return tongue.Speak(bitten == default ? Occasion.AnswersNoVictim : Occasion.AnswersBitten, new Remark(Topic.SmallTalk, bitten.Seat), urgent: true);
            case { Question: Question.WhichToDoubt, Seat: >= 0, Other: >= 0 } when isForMe:
                Choose(remark.Seat, remark.Other);
                return true;
            case { Topic: Topic.Trusts, Role: RoleCode.Unknown or RoleCode.Villager, Seat: >= 0, ByPerson: true } when !my.Pack.Contains(remark.Seat):
                Spare([.. remark.Also.Prepend(remark).Where(static said => said is { Topic: Topic.Trusts, Seat: >= 0 }).Select(static said => said.Seat)], isForMe || my.Pack.Count(other => my.Mind.Alive[other]) == 2);
                return true;
            // "no, somebody else"
            case { Question: Question.OtherSuspect, Seat: < 0 } when isForMe && named >= 0 && !my.Pack.Any(other => !my.Match.Players[other].IsComputer && packVotes.GetValueOrDefault(other, -1) == named):
                Spare([named], asked: true);
                return true;
            case { Question: Question.Vote or Question.Suspect or Question.OtherSuspect or Question.Power or Question.Prey or Question.Play or Question.Skip or Question.Deal or Question.Opinion } when isForMe && (remark.Seat < 0 || remark.Seat == my.Seat.Index):
                TellPrey();
                return true;
            // "Magnus, help me here", "how do I vote?"
            case { Question: Question.Help or Question.Voting } when isForMe:
                TellPrey(Occasion.ExplainsHunt);
                return true;
            // "did you vote for Bram?"
            case { Question: Question.Ballot } or { Question: Question.Voters, IsAboutWord: true, IsAboutAsker: false } when isForMe && !remark.IsAboutDay && remark.Seat != speaker && (remark.Seat < 0 || remark.Seat == my.Seat.Index || (!my.Pack.Contains(remark.Seat) && my.Mind.Alive[remark.Seat])):
                TellPrey();
                return true;
            case { Question: Question.Why } when isForMe && TellWhy(remark):
                return true;
            // "why Ada? Could she be the Seer?", said of whom he has named himself or agreed to
            case { Question: Question.Opinion, Seat: >= 0 } when isForMe && (remark.Seat == named || remark.Seat == promised || remark.Also.Any(static said => said.Question == Question.Why)) && TellWhy(remark with { Question = Question.Why, IsAboutAsker = false }):
                return true;
            // "good pick, Magnus"
            case { Topic: Topic.SmallTalk or Topic.Trusts, Question: Question.None } when isForMe && (remark.Seat < 0 || remark.Seat == my.Seat.Index) && (my.Proposed >= 0 || packVotes.ContainsKey(my.Seat.Index)):
                return tongue.Speak(Occasion.PackAgrees, urgent: true);
            case { Seat: >= 0, Question: Question.None or Question.Opinion or Question.Vote or Question.Suspect, PoliteAnswer: Occasion.Replies or Occasion.HasNoAnswer } when isForMe && remark.Seat != speaker:
                AnswerProposal(remark.Seat);
                return true;
            default:
                return false;
        }
    }

    private bool Proposes(Remark remark) =>
        remark is { Topic: Topic.ProposesPrey or Topic.CallsForVote or Topic.Suspects or Topic.Threatens or Topic.SmallTalk, Seat: >= 0 } or { Topic: Topic.Trusts, Role: not (RoleCode.Unknown or RoleCode.Villager), Seat: >= 0 } or { Question: Question.Vote or Question.Opinion or Question.Suspect, Seat: >= 0 } && !my.Pack.Contains(remark.Seat);

    /// <summary>Why it should be this one, or should have been.</summary>
    private bool TellWhy(Remark remark) => remark is { Question: Question.Why, IsAboutAsker: false } && (remark.Seat >= 0 ? remark.Seat : packVotes.GetValueOrDefault(my.Seat.Index, -1)) is >= 0 and var prey && !my.Pack.Contains(prey)
        && tongue.Speak(Occasion.AnswersPrey, new Remark(Topic.SmallTalk, prey), urgent: true);

    /// <summary>Whether somebody is of the pack, or who else is.</summary>
    private bool TellPack(int asker, int seat)
    {
        seat = seat >= 0 && seat != my.Seat.Index ? seat : my.Pack.FirstOrDefault(other => other != asker && other != my.Seat.Index && my.Mind.Alive[other], -1);
        return tongue.Speak(seat < 0 ? Occasion.CountsPack : my.Pack.Contains(seat) ? Occasion.NamesPackmate : Occasion.NamesPrey, new Remark(Topic.SmallTalk, seat), urgent: true);
    }

    /// <summary>Somebody names a prey aloud.</summary>
    private void HearProposal(int prey, bool byPerson)
    {
        proposal = my.Proposed = prey;
        wish = byPerson ? prey : wish;
        if (!byPerson)
            return;
        my.Spared.Remove(prey);
        my.After(1, 2, () => Join(prey));
    }

    /// <summary>"Let's bite Leander" is agreed to only by who doesn't hunt somebody else.</summary>
    private void AnswerProposal(int prey)
    {
        // nobody bites his own
        if (my.Pack.Contains(prey))
        {
            TellPrey();
            return;
        }

        var mine = packVotes.GetValueOrDefault(my.Seat.Index, -1);
        if (Follows(prey) || mine < 0 || mine == prey || !my.Mind.Alive[mine])
            promised = tongue.Speak(Occasion.PackAgrees, urgent: true) ? prey : -1;
        else
            named = tongue.Speak(Occasion.PackProposes, new Remark(Topic.ProposesPrey, mine), urgent: true) ? mine : named;
    }

    /// <summary>"Let's kill the Witch" is easy when somebody says that he is the Witch.</summary>
    private void Seek(RoleCode card, bool asked)
    {
        var holder = my.Mind.Others.FirstOrDefault(other => !my.Pack.Contains(other) && (my.Mind.Known(other) == card || my.Mind.Claims.GetValueOrDefault(other) == card), -1);
        if (holder >= 0)
            HearProposal(holder, byPerson: true);
        if (asked)
            _ = my.Mind.GraveOf(card) is >= 0 and var grave ? tongue.Speak(Occasion.AnswersGrave, new Remark(Topic.SmallTalk, grave, card), urgent: true)
                : holder >= 0 ? tongue.Speak(Occasion.PackProposes, new Remark(Topic.ProposesPrey, holder), urgent: true) : tongue.Speak(Occasion.SeeksRole, new Remark(Topic.SmallTalk, Role: card), urgent: true);
    }

    /// <summary>"Not Leander" sends whoever hunts him after somebody else; who is <paramref name="asked"/> says so.</summary>
    private void Spare(int[] others, bool asked)
    {
        my.Spared.UnionWith(others);
        proposal = others.Contains(proposal) ? -1 : proposal;
        wish = others.Contains(wish) ? -1 : wish;
        answer ??= asked ? Occasion.PackProposes : null;
        if (others.Contains(packVotes.GetValueOrDefault(my.Seat.Index, -1)))
            my.After(1, 2, NamePrey);
        else if (asked)
            tongue.Speak(Occasion.SparesPrey, new Remark(Topic.SmallTalk, others[0]), urgent: true);
    }

    /// <summary>"Who shall we bite?" is answered with this player's own choice, at the latest when it is made.</summary>
    private void TellPrey(Occasion how = Occasion.PackProposes)
    {
        var mine = packVotes.GetValueOrDefault(my.Seat.Index, -1);
        answer = mine < 0 ? how : null;

        // what he is just saying is answer enough
        if (mine >= 0 && mine == named && how == Occasion.PackProposes && tongue.QuietSince > my.Match.Agenda.Now)
            return;
        if (mine >= 0)
            named = tongue.Speak(how, new Remark(Topic.ProposesPrey, mine), urgent: true) ? mine : named;
        else
            my.After(0.3, 1, ChoosePrey);
    }

    /// <summary>"Shall we bite Leander or Ada?" is answered with one of them, if he can be bitten.</summary>
    private void Choose(int one, int other)
    {
        var mine = packVotes.GetValueOrDefault(my.Seat.Index, -1);
        int[] open = [.. new[] { one, other }.Where(Follows)];
        if (open.Length == 0)
        {
            TellPrey();
            return;
        }

        var prey = open.Contains(mine) ? mine : my.Any(open);
        HearProposal(prey, byPerson: true);
        promised = tongue.Speak(Occasion.PackProposes, new Remark(Topic.ProposesPrey, prey), urgent: true) ? prey : -1;
    }

    /// <summary>Whether a person of the pack has still to choose.</summary>
    public bool WaitsForPerson => my.Pack.Any(other => !my.Match.Players[other].IsComputer && my.Mind.Alive[other] && !packVotes.ContainsKey(other));

    /// <summary>Hunts with a person of the pack, who would else have to leave it to the lot.</summary>
    private void Join(int prey)
    {
        if (packVotes.GetValueOrDefault(my.Seat.Index, -1) != prey && Follows(prey))
            my.Do(my.Match.PackVote(my.Seat, prey));
    }

    /// <summary>Whether this player hunts whom a person of the pack has named. What somebody has chosen himself counts more than what is said.</summary>
    private bool Follows(int prey)
    {
        var mine = packVotes.GetValueOrDefault(my.Seat.Index, -1);
        var isLed = mine != prey && my.Pack.Any(other => !my.Match.Players[other].IsComputer && packVotes.TryGetValue(other, out var vote) && vote == mine);
        return my.Stage == Stage.Night && my.IsAlive && my.Seat.JailedBy < 0 && my.Seat.VisitedBy < 0 && !isLed && my.Mind.Alive[prey] && !my.Mind.IsCompanion(prey)
            && !my.Seat.Aims.ContainsKey(AbilityCode.ZazovudaAnestheticInject) && !my.Seat.Aims.ContainsKey(AbilityCode.ZazovudaLeaderKill);
    }

    /// <summary>Names the pack's prey, unless this player has done so when he was asked.</summary>
    public void ChoosePrey()
    {
        if (packVotes.GetValueOrDefault(my.Seat.Index, -1) < 0)
            NamePrey();
    }

    /// <summary>Names the pack's prey: mostly whom somebody else has named already.</summary>
    private void NamePrey()
    {
        if (my.Seat.JailedBy >= 0 || my.Seat.VisitedBy >= 0 || my.Seat.Aims.ContainsKey(AbilityCode.ZazovudaAnestheticInject) || my.Seat.Aims.ContainsKey(AbilityCode.ZazovudaLeaderKill))
            return;
        var follows = proposal >= 0 && proposal != my.Seat.Index && my.Mind.Alive[proposal] && !powers.Spares(proposal) && !my.Mind.IsCompanion(proposal) && !my.Pack.Contains(proposal) && (proposal == wish || my.Happens(0.8));
        var prey = follows ? proposal : powers.Prey([.. my.Mind.Others.Where(other => !my.Mind.IsCompanion(other) && !powers.Spares(other) && !my.Spared.Contains(other) && (my.Seat.Lover >= 0 || !my.Pack.Contains(other)))]);

        // who loves somebody outside hunts his own, but doesn't tell them
        var isAlone = !my.Pack.Any(other => other != my.Seat.Index && my.Mind.Alive[other]);
        if (prey >= 0 && my.Do(my.Match.PackVote(my.Seat, prey)) && (answer is not null || my.Happens(0.5)) && !isAlone && prey != promised && !my.Pack.Contains(prey)
            && tongue.Speak(prey == my.Proposed && answer != Occasion.ExplainsHunt ? Occasion.PackAgrees : answer ?? Occasion.PackProposes, new Remark(prey == my.Proposed ? Topic.SmallTalk : Topic.ProposesPrey, prey), urgent: answer is not null))
            named = prey;
    }
}
