namespace Duskhollow.LocalService;

/// <summary>What a computer player tells when he has no more secrets: among the dead, and after the match. Who hunted with the pack keeps quiet while a Medium may be listening.</summary>
internal sealed class Spirit(Situation my, Tongue tongue, Cover cover)
{
    /// <summary>How suspicious somebody is whom a dead villager has named, and whom one has named who must know.</summary>
    private const double Hint = 75;
    private const double Certain = 95;

    /// <summary>How many of his looks he has told about.</summary>
    private int told;

    /// <summary>The killer whom he has named last; else -1.</summary>
    public int Named { get; private set; } = -1;

    /// <summary>The living of the pack whom he or another one has given away among the dead.</summary>
    private readonly HashSet<int> betrayed = [];

    public void HearBetrayal(int seat) => betrayed.Add(seat);

    private bool IsOfPack => my.Pack.Contains(my.Seat.Index);

    private bool IsOverheard => my.Stage is Stage.Night or Stage.EndNight && my.Deck.Contains(RoleCode.Medium) && !my.Mind.IsGone(RoleCode.Medium);

    /// <summary>
    /// Takes in what a dead person tells about the living; true when that is news from somebody who must know: the Seer has looked,
    /// and the pack know each other. A Medium remembers it by day.
    /// </summary>
    public bool Hear(int speaker, Remark remark)
    {
        if (!my.Mind.Shown.TryGetValue(speaker, out var card) || my.Mind.Alive[speaker])
            return false;
        var isNews = false;
        foreach (var said in remark.Also.Prepend(remark).Where(said => said is { Question: Question.None, Seat: >= 0 } && said.Seat != my.Seat.Index && my.Mind.Alive[said.Seat] && my.Mind.Known(said.Seat) == RoleCode.Unknown))
        {
            var mustKnow = RoleRule.Of(card).Gang == GangCode.Zazovuda ? !my.IsAlive : card == RoleCode.Seer && said.Topic == Topic.Found;
            mustKnow &= said.IsAlarming || !said.IsAccusation;
            if (said.IsAccusation || (mustKnow && said.Topic is Topic.Found or Topic.Trusts))
                my.Mind.Set(said.Seat, mustKnow ? said.IsAccusation ? Certain : 100 - Certain : Math.Max(my.Mind.Suspicion(said.Seat), RoleRule.Kills(RoleRule.Of(card).Gang) ? 0 : Hint));
            else if (card == RoleCode.Seer && said.Topic == Topic.Trusts)
                my.Mind.Set(said.Seat, Math.Min(my.Mind.Suspicion(said.Seat), Mind.Cleared));
            isNews |= mustKnow && (said.IsAccusation || said.Topic is Topic.Found or Topic.Trusts);
        }

        return isNews;
    }

    /// <summary>Answers with what he knows; null when he has only feelings about it, or a secret.</summary>
    public bool? Tell(int asker, Remark question)
    {
        var victim = question.Seat;

        // "Bram, whom do you suspect?" is about nobody yet
        question = question.Seat == my.Seat.Index ? question with { Seat = -1 } : question;
        var isOpenSecret = question is { Question: Question.Guilt or Question.OwnRole, Seat: < 0 } && my.Mind.Shown.ContainsKey(my.Seat.Index);
        if (IsOfPack && IsOverheard && !isOpenSecret)
            return Mislead(question, isMedium: asker < 0);
        int[] meant = [.. new[] { question.Seat, question.Question is Question.WhichToDoubt or Question.WhichToTrust ? question.Other : -1 }.Where(seat => seat >= 0 && seat != my.Seat.Index)];
        return (question, question.Question) switch
        {
            ({ Seat: >= 0 }, Question.Opinion or Question.Guilt or Question.OwnRole or Question.Card or Question.Why or Question.WhichToDoubt or Question.WhichToTrust) => TellAbout(meant, question.Question) ?? Correct(question),
            ({ IsAccusation: true } or { Topic: Topic.Trusts, Seat: >= 0 }, Question.None) when my.Mind.Alive[question.Seat] => TellAbout(meant, Question.Opinion) ?? Correct(question),
            // "who killed me?" isn't about the pack when it was the village
            ({ IsAboutVictim: true }, Question.Killers) when (question.IsAboutAsker ? asker : victim) is var dead && my.Lost.Any(death => death.Seat == dead && death.Cause != DeathCause.ZazovudasBite) => null,
            (_, Question.OtherSuspect) => NameKiller(another: true, besides: question.Seat),
            ({ Seat: < 0 }, Question.Suspect or Question.Killers or Question.SuspectAndWhy or Question.Vote) => NameKiller(),
            ({ Seat: < 0 }, Question.Trust) when IsOfPack => NameKiller(),
            ({ Seat: < 0 }, Question.Seen or Question.Finding or Question.Power) when my.Role is RoleCode.Detective or RoleCode.AuraSeer && my.LastFinding is { } finding => Report(finding),
            // "and before that?", when there was only one look
            ({ Seat: < 0, Number: -2 }, Question.Seen or Question.Finding) when my.Role == RoleCode.Seer && Sights().Count() == 1 => tongue.Speak(Occasion.HasSeenNobodyElse, urgent: true),
            ({ Seat: < 0, Number: <= 0 }, Question.Seen or Question.Finding) => TellSight(isLast: question.Number < 0),
            _ => null,
        };
    }

    /// <summary>What he could only tell now that his card lies open, or since he has said himself who he is; null for anything else.</summary>
    public bool? Recall(Remark question)
    {
        var isOpen = !my.IsAlive || my.Stage == Stage.End;
        return question.Question switch
        {
            Question.Contract when question.Role != RoleCode.Unknown && question.Role != my.Role => tongue.Speak(my.Deck.Contains(question.Role) ? Occasion.HasNoAnswer : Occasion.AnswersNotDealt, new Remark(Topic.SmallTalk, Role: question.Role), urgent: true),
            Question.Contract when !isOpen => tongue.Speak(Occasion.AnswersPower, urgent: true),
            Question.Contract when my.Contract >= 0 && my.Role == RoleCode.HeadHunter => tongue.Speak(Occasion.TellsContract, new Remark(Topic.SmallTalk, my.Contract), urgent: true),
            Question.Contract when my.Chosen >= 0 && my.Chosen != my.Seat.Index => TellDeed(night: 0),
            Question.WhySpared when !isOpen => tongue.Speak(Occasion.Accused, urgent: true),
            Question.WhySpared => IsOfPack ? tongue.Speak(Occasion.ExplainsSparing, urgent: true) : cover.TellRole(),
            Question.WhyNotSaved when my.Role == RoleCode.Witch && (isOpen || tongue.Claimed == my.Role) && my.Seat.TimesUsed(AbilityCode.WitchRevival) > 0 && LastHealed is { Night: > 0 } healed =>
                tongue.Speak(Occasion.HasSpentPotion, new Remark(Topic.SmallTalk, healed.Seat) { Number = healed.Night }, urgent: true),
            Question.WhyNotSaved when isOpen && my.Role is not (RoleCode.Witch or RoleCode.Bodyguard or RoleCode.Protector or RoleCode.Angel) => cover.TellRole(),
            _ => null,
        };
    }

    /// <summary>How he knew who the one is who asks him; null when he could only guess.</summary>
    public bool? TellInsight(int asker) =>
        IsOfPack && my.Pack.Contains(asker) ? tongue.Speak(Occasion.KnewPackmate, urgent: true)
        : my.Role == RoleCode.Seer && my.Mind.LookedAt.Contains(asker) ? Reveal(Occasion.TellsAskersCard, asker)
        : my.Mind.CaughtLying(asker) is { } how ? tongue.Speak(how, new Remark(Topic.SmallTalk, Role: my.Role), urgent: true)
        : null;

    /// <summary>For whom a Witch's healing potion was ready last.</summary>
    private (int Night, int Seat) LastHealed => my.Choices.FindLast(choice => choice.Seat != my.Struck && choice.Seat != my.Seat.Index);

    /// <summary>Whom this player would have chosen next, had he lived.</summary>
    public bool TellPlan(int asker)
    {
        int[] open = [.. my.Mind.ByDoubt().Where(other => other != asker && !my.Pack.Contains(other) && !(my.Role == RoleCode.Seer && my.Mind.LookedAt.Contains(other)))];
        return my.Choices.Count == 0 && !IsOfPack ? cover.TellRole()
            : open.Length == 0 ? TellDeed(night: 0)
            : tongue.Speak(Occasion.TellsPlan, new Remark(Topic.SmallTalk, my.Role is RoleCode.Seer or RoleCode.Witch ? open[0] : open[^1]), urgent: true);
    }

    /// <summary>What this player has done with his power, when it's no secret any more, or whether he has done it <paramref name="forAsker">for whoever asks</paramref>.</summary>
    public bool TellDeed(int night, bool forAsker = false)
    {
        night = night == -2 ? my.Night - 1 : night;

        // until the vote is over, the poison hasn't worked yet
        var poisoned = my.Role == RoleCode.Witch && my.Struck is >= 0 and var struck && !my.Mind.Alive[struck] ? struck : -1;
        if (forAsker && my.Choices.FindLast(choice => choice.Seat == tongue.Asker) is { Night: > 0 } own)
            return tongue.Speak(own.Seat == my.Struck && my.HasStruckByDay ? Occasion.AdmitsDeedByDay : Occasion.AdmitsDeed, new Remark(Topic.SmallTalk) { Number = own.Night }, urgent: true);
        if (night <= 0 && my.Missed >= 0)
            return tongue.Speak(my.Missed == tongue.Asker ? Occasion.TellsAskerStoppedShot : Occasion.TellsStoppedShot, new Remark(Topic.SmallTalk, my.Missed), urgent: true);
        if (night <= 0 && my.Chosen == tongue.Asker && my.Chosen >= 0)
            return tongue.Speak(Occasion.AnswersDeedForAsker, urgent: true);
        if (night <= 0 && poisoned >= 0 && my.FateOf(poisoned) != DeathCause.WitchKill)
            return tongue.Speak(Occasion.PoisonedTooLate, new Remark(Topic.SmallTalk, poisoned), urgent: true);
        return night > 0 && my.Choices.FindLast(choice => choice.Night == night && choice.Seat != my.Seat.Index) is { Night: > 0 } then ? tongue.Speak(Occasion.AnswersDeedThen, new Remark(Topic.SmallTalk, then.Seat) { Number = night }, urgent: true)
        : my.Role == RoleCode.Witch && LastHealed is { Night: > 0 } healed
            ? poisoned >= 0 ? tongue.Speak(Occasion.AnswersPotions, new Remark(Topic.SmallTalk, poisoned) { Other = healed.Seat, Number = healed.Night }, urgent: true) : tongue.Speak(Occasion.AnswersHealed, new Remark(Topic.SmallTalk, healed.Seat) { Number = healed.Night }, urgent: true)
        : poisoned >= 0 ? tongue.Speak(Occasion.AnswersPoisoned, new Remark(Topic.SmallTalk, poisoned), urgent: true)
        : my.Mind.LookedAt.ToArray() is [var former, var latter] ? tongue.Speak(Occasion.AnswersSights, new Remark(Topic.SmallTalk, latter) { Other = former }, urgent: true)
        : my.Choices is [.., (_, var one), (_, var two)] && one != two && one != my.Seat.Index ? tongue.Speak(Occasion.AnswersDeeds, new Remark(Topic.SmallTalk, two) { Other = one }, urgent: true)
        : tongue.Speak(Occasion.AnswersDeed, new Remark(Topic.SmallTalk, my.Chosen), urgent: true);
    }

    /// <summary>Why he has used his poison or his shot on somebody, who may be the one who asks.</summary>
    public bool TellStrike(int victim, int asker) => victim != asker ? tongue.Speak(RoleRule.Kills(RoleRule.Of(my.Match.Seats[victim].Role).Gang) ? Occasion.HadSuspected : Occasion.Regrets, new Remark(Topic.SmallTalk, victim), urgent: true)
        : tongue.Speak(RoleRule.Kills(RoleRule.Of(my.Match.Seats[victim].Role).Gang) ? Occasion.ExplainsGoodStrike : Occasion.ExplainsStrike, urgent: true);

    /// <summary>What a Medium hears from him still helps his pack. The dead are told to wait for the day.</summary>
    private bool? Mislead(Remark question, bool isMedium) => question.Question switch
    {
        Question.None when question.IsAccusation && my.Mind.Alive[question.Seat] && !isMedium => tongue.Speak(Occasion.KeepsQuiet, urgent: true),
        Question.Opinion or Question.Guilt or Question.WhichToDoubt or Question.Suspect or Question.Killers or Question.OtherSuspect or Question.SuspectAndWhy or Question.Vote when !isMedium => tongue.Speak(Occasion.KeepsQuiet, urgent: true),
        Question.Opinion or Question.Guilt or Question.OwnRole when my.Pack.Contains(question.Seat) && my.Mind.Alive[question.Seat] => tongue.Speak(Occasion.Trusts, new Remark(Topic.Trusts, question.Seat), urgent: true),
        Question.Suspect or Question.Killers or Question.OtherSuspect or Question.SuspectAndWhy or Question.Vote when question.Seat < 0 && my.Mind.Others.Where(other => !my.Pack.Contains(other)).ToArray() is { Length: > 0 } harmless =>
            tongue.Speak(Occasion.Answers, new Remark(Topic.Suspects, my.Any(harmless)), urgent: true),
        _ => null,
    };

    /// <summary>What a Detective has compared still helps a Medium.</summary>
    private bool? Report(Remark finding) => !my.Mind.Alive[finding.Seat] && finding.Other < 0 ? null : tongue.Report(finding, urgent: true);

    private bool? TellAbout(int[] meant, Question question)
    {
        if (meant.Where(seat => my.Mind.LookedAt.Contains(seat) && my.Mind.Known(seat) != RoleCode.Unknown && !my.Mind.Shown.ContainsKey(seat)).OrderByDescending(my.Mind.Suspicion).Select(static seat => (int?)seat).FirstOrDefault() is { } seen)
            return Reveal(Occasion.TellsSight, seen);

        // "why did you protect Bram?"
        if (question == Question.Why && !IsOfPack && my.Role != RoleCode.Seer && meant is [var ward] && ward != my.Struck && my.Choices.Exists(choice => choice.Seat == ward))
            return tongue.Speak(Occasion.GuessesFriend, new Remark(Topic.Trusts, ward), urgent: true);
        if (!IsOfPack || question == Question.Card)
            return null;
        // whoever has hunted with him knows as much himself
        if (question == Question.Opinion && tongue.Asker >= 0 && my.Pack.Contains(tongue.Asker) && meant.Any(my.Pack.Contains))
            return tongue.Speak(Occasion.KnewPackmate, urgent: true);
        if (meant.Where(my.Pack.Contains).Select(static seat => (int?)seat).FirstOrDefault() is { } mate && (question != Question.Why || my.Mind.Alive[mate]))
            return Reveal(Occasion.Betrays, mate);
        return question == Question.Why || !meant.Any(seat => my.Mind.Alive[seat]) ? null
            : (question == Question.WhichToDoubt ? NameKiller() : null) ?? Absolve(meant.First(seat => my.Mind.Alive[seat]));
    }

    /// <summary>"I bet it's Bram. What do you think?", says somebody to the dead Seer, who has found another one.</summary>
    private bool? Correct(Remark guess) => my.Role == RoleCode.Seer && guess.Also.Prepend(guess).Any(static said => said.IsAccusation) ? NameKiller(another: true) : null;

    /// <summary>A killer who is still about, if he knows one, or <paramref name="another">another</paramref> than he or the asker has just named.</summary>
    private bool? NameKiller(bool another = false, int besides = -1)
    {
        int[] killers = [.. (IsOfPack ? my.Mind.Others.Where(my.Pack.Contains) : Sights().Where(seat => my.Mind.Alive[seat] && RoleRule.Kills(RoleRule.Of(my.Mind.Known(seat)).Gang))).Where(seat => !another || (seat != (besides >= 0 ? besides : Named) && !betrayed.Contains(seat)))];
        if (killers.Length == 0)
            return !another || !IsOfPack ? null
                : my.Mind.Others.Where(my.Pack.Contains).ToArray() is { Length: > 0 } known && known.All(seat => seat == besides || betrayed.Contains(seat)) ? known.Length == 1 ? tongue.Speak(Occasion.BetraysLast, new Remark(Topic.SmallTalk, known[0]), urgent: true) : tongue.Speak(Occasion.BetraysAll, urgent: true)
                : my.Pack.Contains(besides) && my.Mind.Alive[besides] ? tongue.Speak(Occasion.BetraysLast, new Remark(Topic.SmallTalk, besides), urgent: true)
                : my.Mind.Others.Where(other => !my.Pack.Contains(other)).ToArray() is { Length: > 0 } harmless ? Absolve(my.Any(harmless)) : null;
        Named = my.Any(killers);
        betrayed.Add(Named);
        if (IsOfPack && killers.Where(other => other != Named).ToArray() is [.., var last] others)
        {
            betrayed.UnionWith(others);
            return tongue.Speak(Occasion.BetraysSeveral, new Remark(Topic.Reveals, Named, my.Mind.Known(Named)) { Other = last, Also = [.. others.Select(other => new Remark(Topic.Reveals, other, my.Mind.Known(other)))] }, urgent: true);
        }

        return Reveal(IsOfPack ? Occasion.Betrays : Occasion.TellsSight, Named);
    }

    /// <summary>What a look has shown: the last one, or the worst first and another one each time.</summary>
    private bool? TellSight(bool isLast)
    {
        int[] sights = [.. isLast ? Sights() : Sights().OrderByDescending(seat => my.Mind.Alive[seat] && RoleRule.Kills(RoleRule.Of(my.Mind.Known(seat)).Gang))];
        return sights.Length == 0 ? null : Reveal(Occasion.TellsSight, sights[isLast ? 0 : told++ % sights.Length]);
    }

    /// <summary>At whom he has looked, the last one first.</summary>
    private IEnumerable<int> Sights() => my.Mind.LookedAt.Where(seat => seat != my.Seat.Index && my.Mind.Known(seat) != RoleCode.Unknown).Reverse();

    private bool Reveal(Occasion occasion, int seat) => tongue.Speak(occasion == Occasion.TellsSight && seat == tongue.Asker ? Occasion.TellsAskersCard : occasion, new Remark(Topic.Reveals, seat, my.Mind.Known(seat)), urgent: true);

    private bool Absolve(int seat) => tongue.Speak(Occasion.Absolves, new Remark(Topic.Trusts, seat), urgent: true);
}
