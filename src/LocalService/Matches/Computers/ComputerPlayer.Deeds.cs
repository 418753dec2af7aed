namespace Duskhollow.LocalService;

/// <summary>What a computer player does with the abilities of its role.</summary>
internal sealed partial class ComputerPlayer
{
    /// <summary>Whom one of the pack has named tonight; else -1.</summary>
    private int proposal = -1;

    /// <summary>Whom somebody has proposed aloud; else -1.</summary>
    private int spoken = -1;

    /// <summary>Whom each of the pack has chosen tonight.</summary>
    private readonly Dictionary<int, int> packVotes = [];

    /// <summary>Whose death this augur has foretold, and would like to see; else -1.</summary>
    private int foretold = -1;

    private void BeginNight()
    {
        packVotes.Clear();
        TalkAtNight();
        if (!IsAlive)
            return;
        if (seat.IsBlocked && !pack.Contains(seat.Index))
        {
            match.Pass(seat);
            return;
        }

        // The pack agrees early, so that a person among them hears what the others want.
        var hunts = pack.Contains(seat.Index);
        After(hunts ? 2 : 3, hunts ? 7 : 12, () =>
        {
            if (IsAlive && stage == Stage.Night)
            {
                UseAbility(abilityAtNight);
                if (role == RoleCode.Bomber)
                    TriggerBombs();
                if (hunts)
                {
                    Hunt();
                    if (!pack.Any(other => !match.Players[other].IsComputer && mind.Alive[other] && !packVotes.ContainsKey(other)))
                        After(2, 6, () => match.Pass(seat));
                    return;
                }
            }

            match.Pass(seat);
        });
    }

    private void BeginDay()
    {
        if (IsAlive)
        {
            FeelOut();
            After(3, 15, () => UseAbility(abilityByDay));
            PlanTalk();
        }
    }

    /// <summary>Hunts with a person of the pack, who would else have to leave it to the lot.</summary>
    private void Join(int prey)
    {
        if (packVotes.GetValueOrDefault(seat.Index, -1) != prey && Follows(prey))
            Do(match.PackVote(seat, prey));
    }

    /// <summary>Whether this player hunts whom a person of the pack has named. What somebody has chosen himself counts more than what is said.</summary>
    private bool Follows(int prey)
    {
        var mine = packVotes.GetValueOrDefault(seat.Index, -1);
        var isLed = mine != prey && pack.Any(other => !match.Players[other].IsComputer && packVotes.TryGetValue(other, out var vote) && vote == mine);
        return stage == Stage.Night && IsAlive && seat.JailedBy < 0 && seat.VisitedBy < 0 && !isLed && mind.Alive[prey] && !mind.IsCompanion(prey)
            && !seat.Aims.ContainsKey(AbilityCode.ZazovudaAnestheticInject) && !seat.Aims.ContainsKey(AbilityCode.ZazovudaLeaderKill);
    }

    /// <summary>Names the pack's prey: mostly whom somebody else has named already.</summary>
    private void Hunt()
    {
        if (seat.JailedBy >= 0 || seat.VisitedBy >= 0 || seat.Aims.ContainsKey(AbilityCode.ZazovudaAnestheticInject) || seat.Aims.ContainsKey(AbilityCode.ZazovudaLeaderKill))
            return;
        var follows = proposal >= 0 && proposal != seat.Index && mind.Alive[proposal] && !Spares(proposal) && !mind.IsCompanion(proposal) && !pack.Contains(proposal) && Happens(0.8);
        var prey = follows ? proposal : Prey([.. mind.Others.Where(other => !mind.IsCompanion(other) && !Spares(other) && (seat.Lover >= 0 || !pack.Contains(other)))]);
        if (prey >= 0 && Do(match.PackVote(seat, prey)) && Happens(0.5))
            Speak(prey == spoken ? Occasion.PackAgrees : Occasion.PackProposes, new Remark(prey == spoken ? Topic.SmallTalk : Topic.ProposesPrey, prey));
    }

    /// <summary>In the first night nobody harms a person, who would only watch from then on; a newcomer has two.</summary>
    private bool Spares(int other) => stage == Stage.Night && ((night == 1 && !match.Players[other].IsComputer) || (night == 2 && match.IsNewcomer(other)));

    private static bool Harms(AbilityRule rule) => rule.Attack != DeathCause.Unknown || rule.Code is AbilityCode.VampireConvert or AbilityCode.BomberPlaceBomb or AbilityCode.BlasterPlantBomb;

    private void TriggerBombs()
    {
        var loaded = bombs.Count(other => mind.Alive[other]);
        if (night > 1 && loaded >= 2 && loaded * 3 >= mind.Others.Count() + 1)
            Do(match.Cast(seat, new Cast(AbilityCode.BomberTriggerBomb)));
    }

    private void PassBomb()
    {
        if (IsAlive && bombHolder == seat.Index && stage is Stage.Day or Stage.Voting)
            Do(match.PassBomb(seat, Suspects().FirstOrDefault(-1)));
    }

    private void UseAbility(AbilityCode ability)
    {
        if (!IsAlive || ability == AbilityCode.None || AbilityRule.Of(ability) is not { } rule || (rule.Times & AbilityRule.TimeOf(stage, night)) == 0 || seat.IsBlocked)
            return;
        var tactic = Tactic.Of(ability);
        if (!Happens(tactic.Chance * (IsGentle || !Harms(rule) ? 1 : 1 - Carelessness)))
            return;
        if (rule.Aim == Aim.DayNumber)
        {
            Do(match.Cast(seat, new Cast(ability, Day: chance.Next(2, 5))));
            return;
        }

        if (rule.Aim is Aim.Nobody or Aim.Self)
        {
            Do(match.Cast(seat, new Cast(ability, rule.Aim == Aim.Self ? seat.Index : -1)));
            return;
        }

        var targets = Choose(tactic, rule);
        if (targets.Count >= (rule.OrFewer ? 1 : rule.Targets))
        {
            var both = rule.Targets > 1 && targets.Count > 1 && (rule.Aim != Aim.WithoutBomb || bombs.Count(other => mind.Alive[other]) < 3);
            var cast = new Cast(ability, targets[0], both ? targets[1] : -1, ability == AbilityCode.ZazovudaAssassinGambleKill ? (int)RoleCode.Seer : -1);
            Do(match.Cast(seat, cast));
            foretold = ability == AbilityCode.AugurPredict ? cast.Target1 : -1;
            if (tactic.Pick == Pick.Stranger)
            {
                mind.LookedAt.Add(cast.Target1);
                mind.LookedAt.Add(cast.Target2);
            }
        }
    }

    private IReadOnlyList<int> Choose(Tactic tactic, AbilityRule rule)
    {
        int[] open = rule.Aim switch
        {
            Aim.Dead => [.. Enumerable.Range(0, match.Seats.Count).Where(other => !mind.Alive[other] && !left.Contains(other) && !seat.Dug.Contains(other))],
            Aim.Prisoner => prisoner >= 0 ? [prisoner] : [],
            Aim.OutsidePack when rule.Deed == Deed.Choice && seat.LastTarget >= 0 => [],
            Aim.OutsidePack => [.. mind.Others.Where(other => !pack.Contains(other))],
            Aim.WithoutBomb => [.. mind.Others.Where(other => !bombs.Contains(other)).Take(bombs.Count(other => mind.Alive[other]) < 4 ? 99 : 0)],
            _ => [.. mind.Others.Where(other => other != seat.LastTarget)],
        };

        if (Harms(rule))
            open = [.. open.Where(other => !Spares(other))];
        // A power that is meant for the village's enemies changes its target with the side.
        var pick = tactic.From == 0 && Happens(Carelessness) ? Pick.Lot
            : tactic.Pick == Pick.Worthiest && Happens(match.Whim) ? Pick.Lot
            : tactic.Pick == Pick.Suspect && !IsVillage ? Pick.Prey
            : tactic.Pick;
        return pick switch
        {
            Pick.Stranger => [.. Shuffle(open.Where(other => !mind.IsCompanion(other))).OrderBy(other => mind.LookedAt.Contains(other)).ThenBy(other => mind.Known(other) != RoleCode.Unknown)],
            Pick.Worthiest when rule.Code == AbilityCode.ProtectorProtect && seat.LastTarget != seat.Index && Happens(0.25) => [seat.Index],
            Pick.Worthiest => [.. mind.ByWorth().Where(open.Contains)],
            Pick.Suspect => [.. Suspects().Where(other => open.Contains(other) && mind.Suspicion(other) >= tactic.From)],
            Pick.Prey => Prey(open) is >= 0 and var first ? [first, .. Shuffle(open.Where(other => other != first && !mind.IsCompanion(other)))] : [],
            Pick.Lost => night < 2 ? [] : [.. Lost(open)],
            Pick.Packmate => [.. Shuffle(mind.Others.Where(pack.Contains))],
            Pick.Boaster => [.. mind.Seers().Where(other => !pack.Contains(other))],
            _ => [.. Shuffle(open.Where(other => rule.Aim == Aim.Dead || !mind.IsCompanion(other)))],
        };
    }

    private IEnumerable<int> Suspects() => mind.ByDoubt().Where(other => !mind.IsCompanion(other));

    /// <summary>Whom to kill: mostly somebody who is, or says he is, the seer or another role that the village needs; else anybody.</summary>
    private int Prey(IReadOnlyList<int> open)
    {
        int[] strangers = [.. open.Where(other => !mind.IsCompanion(other))];
        int[] wanted = [.. mind.Seers().Where(strangers.Contains)];
        if (wanted.Length == 0)
            wanted = [.. strangers.Where(other => mind.IsCredible(other) || Tactic.Strength.Contains(mind.Known(other)))];
        var likelihood = role == RoleCode.Augur ? 0.25 : (0.8 + (0.2 * match.Whim)) * (1 - Carelessness);
        return wanted.Length > 0 && Happens(likelihood) ? Any(wanted) : strangers.Length > 0 ? Any(strangers) : -1;
    }

    private IEnumerable<int> Lost(IEnumerable<int> dead) =>
        dead.Where(other => RoleRule.Exists((int)mind.Known(other)) && (RoleRule.Of(mind.Known(other)).Gang == gang || RoleRule.Of(mind.Known(other)).Gang == GangCode.Villager))
            .OrderBy(other => Array.IndexOf(Tactic.Strength, mind.Known(other)) is >= 0 and var place ? place : 99);

    private IEnumerable<int> Shuffle(IEnumerable<int> seats) => seats.OrderBy(_ => chance.Next());

    /// <summary>
    /// A refusal means that the player knows the rules badly; whoever runs the match hears of it. Only a death that
    /// nobody has been told of yet is an excuse.
    /// </summary>
    private bool Do(string? refused)
    {
        if (refused is not null and not Match.Over && match.Seats.All(other => other.Alive != other.DeathTold))
            match.Complain($"{seat} was refused at {stage} {night}: {refused}");
        return refused is null;
    }
}
