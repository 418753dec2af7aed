/*
 * Decides whether, when and on whom a computer player spends an ability, and casts it on the
 * match. UseAbility checks that the ability may be used now, rolls for whether to act, then lets
 * Choose rank the targets and casts on the first one or two. Choose narrows the seats by the
 * rule's aim, lets a person's wish and the player's own accusation go first, and otherwise follows
 * the tactic's pick, with Prey for killers. The bomb methods stand apart and cast straight away.
 * What was done is written back to the shared Situation, its Mind and the Voter, whose suspicions
 * steer later choices.
 */
namespace Duskhollow.LocalService;

/// <summary>What a computer player does with the abilities of his role.</summary>
internal sealed class Powers(Situation my, Voter voter)
{
    public void UseAbility(AbilityCode ability)
    {
        // The last two checks compare the rule's times, as bit flags, with the present stage and
        // night, and stop a seat that is blocked.
        if (!my.IsAlive
            || ability == AbilityCode.None
            || AbilityRule.Of(ability) is not { } rule
            || (rule.Times & AbilityRule.TimeOf(my.Stage, my.Night)) == 0
            || my.Seat.IsBlocked)
            return;
        // A wish or an oath skips the roll. Otherwise carelessness lowers the chance, so 0.8 at a
        // carelessness of 0.25 becomes 0.6. It isn't lowered for a gentle player, nor for an enemy
        // of the village whose ability does no harm.
        var tactic = Tactic.Of(ability);
        if (!IsWished(rule, tactic)
            && Sworn(rule) < 0
            && !my.Happens(tactic.Chance * (my.IsGentle || !(my.IsVillage || Harms(rule)) ? 1 : 1 - my.Carelessness)))
            return;
        if (rule.Aim == Aim.DayNumber)
        {
            // The upper bound is exclusive, so the day is 2, 3 or 4.
            my.Do(my.Match.Cast(my.Seat, new Cast(ability, Day: my.Chance.Next(2, 5))));
            return;
        }

        if (rule.Aim is Aim.Nobody or Aim.Self)
        {
            // Casts without a choice of target return here and leave no entry in Choices.
            my.Do(my.Match.Cast(my.Seat, new Cast(ability, rule.Aim == Aim.Self ? my.Seat.Index : -1)));
            return;
        }

        var targets = Choose(tactic, rule);
        // An empty list means that nobody suits, and the ability stays unused. OrFewer lets one
        // target do where the rule allows more.
        if (targets.Count >= (rule.OrFewer ? 1 : rule.Targets))
        {
            // Together with the limit in Choose this keeps a bomber to four living carriers: with
            // two he may add two, with three only one, with four none.
            var both = rule.Targets > 1 && targets.Count > 1 && (rule.Aim != Aim.WithoutBomb || my.Bombs.Count(other => my.Mind.Alive[other]) < 3);
            // The gamble needs a guessed role as well, and the guess is the Seer every time.
            var cast = new Cast(ability, targets[0], both ? targets[1] : -1, ability == AbilityCode.ZazovudaAssassinGambleKill ? (int)RoleCode.Seer : -1);
            var isDay = my.Stage is Stage.Day or Stage.Voting;
            // By day any targeted cast counts as a strike; at night only a harmful one or the
            // Hunter's choice does.
            if (Harms(rule) || isDay || ability == AbilityCode.HunterChooseTarget)
                my.Struck = cast.Target1;
            // Noted before the cast, so it stays even if the match refuses.
            my.Choices.Add((my.Night, cast.Target1));
            my.Do(my.Match.Cast(my.Seat, cast));
            if (ability == AbilityCode.LawyerDefend)
                voter.Spared.Add(cast.Target1);
            // Each targeted cast overwrites this, so a prediction lasts only until the next one.
            voter.Foretold = ability == AbilityCode.AugurPredict ? cast.Target1 : -1;
            // The filter drops the -1 that stands for a missing second target.
            if (tactic.Pick == Pick.Stranger)
                my.Mind.LookedAt.UnionWith(new[] { cast.Target1, cast.Target2 }.Where(static seat => seat >= 0));
        }
    }

    public void TriggerBombs()
    {
        var loaded = my.Bombs.Count(other => my.Mind.Alive[other]);
        // The bombs must reach a third of the others plus himself: with eight others it takes
        // three, with five or fewer the minimum of two is enough.
        if (my.Night > 1 && loaded >= 2 && loaded * 3 >= my.Mind.Others.Count() + 1)
            my.Do(my.Match.Cast(my.Seat, new Cast(AbilityCode.BomberTriggerBomb)));
    }

    public void PassBomb()
    {
        // Goes to the first suspect, or passes -1 if there is none.
        if (my.IsAlive && my.BombHolder == my.Seat.Index && my.Stage is Stage.Day or Stage.Voting)
            my.Do(my.Match.PassBomb(my.Seat, voter.Suspects().FirstOrDefault(-1)));
    }

    private IReadOnlyList<int> Choose(Tactic tactic, AbilityRule rule)
    {
        // The guarded OutsidePack arm must come before the plain one: a lasting choice, once made,
        // isn't made again. The default arm keeps the same seat from being chosen twice running.
        int[] open = rule.Aim switch
        {
            Aim.Dead =>
            [
                .. Enumerable.Range(0, my.Match.Seats.Count).Where(other =>
                    !my.Mind.Alive[other]
                    && !my.Left.Contains(other)
                    && !my.Seat.Dug.Contains(other)
                    && !(rule.Code == AbilityCode.MediumRevival && my.Match.Seats[other].WentHome)
                    && (rule.Code != AbilityCode.GraveDiggerDig || my.Match.Seats[other].RoleBuried)),
            ],
            Aim.Prisoner => my.Prisoner >= 0 ? [my.Prisoner] : [],
            Aim.OutsidePack when rule.Deed == Deed.Choice && my.Seat.LastTarget >= 0 => [],
            Aim.OutsidePack => [.. my.Mind.Others.Where(other => !my.Pack.Contains(other))],
            Aim.WithoutBomb =>
            [
                .. my.Mind.Others
                    .Where(other => !my.Bombs.Contains(other))
                    .Take(my.Bombs.Count(other => my.Mind.Alive[other]) < 4 ? 99 : 0),
            ],
            _ => [.. my.Mind.Others.Where(other => other != my.Seat.LastTarget)],
        };

        // Comes before the wish and the oath, so that neither can reach somebody who is spared.
        if (Harms(rule))
            open = [.. open.Where(other => !Spares(other))];

        // somebody whom a bite hasn't turned won't turn the next time either
        if (rule.Code == AbilityCode.VampireConvert
            && open.Where(other => !my.Choices.Exists(bite => bite.Seat == other)).ToArray() is { Length: > 0 } fresh)
            open = fresh;
        if (IsWished(rule, tactic) && open.Contains(my.Wish.Seat))
            return [my.Wish.Seat];
        if (Sworn(rule) is >= 0 and var sworn && open.Contains(sworn))
            return [sworn];

        // A power that is meant for the village's enemies changes its target with the side.
        var isCareless = tactic is { From: 0, Pick: not Pick.Lost } && my.Happens(my.Carelessness);
        // The first match wins, so carelessness overrides the rest, though a Stranger pick stays
        // as it is. Only pick changes here: the steps below still test tactic.Pick, and so hold
        // for a choice by lot too.
        var pick = isCareless && tactic.Pick != Pick.Stranger ? Pick.Lot
            : tactic.Pick == Pick.Worthiest && my.Happens(my.Match.Whim) ? Pick.Lot
            : tactic.Pick == Pick.Suspect && !my.IsVillage ? Pick.Prey
            : tactic.Pick;

        // even by lot, nobody guards a player whom he knows to be lying or would like to see gone
        if (tactic.Pick == Pick.Worthiest
            && my.IsVillage
            && open.Where(other =>
                my.Mind.Suspicion(other) < Mind.Proof
                && !my.Mind.IsThief(other)
                && !my.Mind.HasAccused(other)
                && (my.Stage == Stage.Night || other != voter.Favourite())).ToArray() is { Length: > 0 } honest)
            open = honest;

        // a person who has said that he is the Seer, and whom nobody contests, can count on most who guard
        if (tactic.Pick == Pick.Worthiest
            && my.Stage == Stage.Night
            && my.IsVillage
            && my.Mind.Seers().Where(other =>
                open.Contains(other)
                && !my.Match.Players[other].IsComputer
                && my.Mind.IsCredible(other)).ToArray() is { Length: > 0 } seers
            && my.Happens(0.85))
            return seers;
        // Sorting is stable and false comes first, so Stranger lists the seats not yet looked at,
        // then those of unknown role, shuffled among equals. Prey puts its victim first and fills
        // up with others for a second target. Packmate and Boaster draw on their own lists instead
        // of open.
        return pick switch
        {
            Pick.Stranger =>
            [
                .. my.Shuffle(open.Where(other =>
                        !my.Mind.IsCompanion(other)
                        && !(rule.Code == AbilityCode.SeerTrueSign && my.Mind.LookedAt.Contains(other))))
                    .OrderBy(other => my.Mind.LookedAt.Contains(other))
                    .ThenBy(other => my.Mind.Known(other) != RoleCode.Unknown),
            ],
            Pick.Worthiest when rule.Code == AbilityCode.ProtectorProtect
                && my.Seat.LastTarget != my.Seat.Index
                && my.Happens(0.25) => [my.Seat.Index],
            Pick.Worthiest => [.. my.Mind.ByWorth().Where(open.Contains)],
            Pick.Suspect =>
            [
                .. voter.Suspects().Where(other =>
                    open.Contains(other)
                    && my.Mind.Suspicion(other) >= tactic.From
                    && (tactic.From == 0 || my.Mind.IsWorthAShot(other))),
            ],
            Pick.Prey => Prey(open) is >= 0 and var first
                ? [first, .. my.Shuffle(open.Where(other => other != first && !my.Mind.IsCompanion(other)))]
                : [],
            Pick.Lost => my.Night < 2 ? [] : [.. Lost(open)],
            Pick.Packmate => [.. my.Shuffle(my.Mind.Others.Where(my.Pack.Contains))],
            Pick.Boaster => [.. my.Mind.Seers().Where(other => !my.Pack.Contains(other))],
            _ => [.. my.Shuffle(open.Where(other => rule.Aim == Aim.Dead || !my.Mind.IsCompanion(other)))],
        };
    }

    /// <summary>Whom to kill: mostly somebody who is, or says he is, the seer or another role that the village needs; else anybody.</summary>
    public int Prey(IReadOnlyList<int> open)
    {
        int[] strangers = [.. open.Where(other => !my.Mind.IsCompanion(other))];
        // Armoured players are dropped only if somebody else remains, so this step can't empty the
        // list.
        if (!Array.TrueForAll(strangers, my.Mind.IsArmoured))
            strangers = [.. strangers.Where(other => !my.Mind.IsArmoured(other))];

        // somebody who has got away last night is likely to be guarded again
        if (strangers.Length > 1 && my.Escaped >= 0 && my.Happens(my.Mind.MayGuard ? 0.9 : 0.6))
            strangers = [.. strangers.Where(other => other != my.Escaped)];
        int[] wanted = [.. my.Mind.Seers().Where(strangers.Contains)];
        // Credible players and strong known roles count only when no Seer is within reach.
        if (wanted.Length == 0)
            wanted = [.. strangers.Where(other => my.Mind.IsCredible(other) || Tactic.Strength.Contains(my.Mind.Known(other)))];
        // For a killer who isn't gentle, a Whim of 0 gives 0.8, and a Whim of -0.5 gives 0.7 times
        // 0.5, or 0.35.
        var likelihood = my.Role == RoleCode.Augur ? 0.1 : (0.8 + (0.2 * my.Match.Whim)) * (1 - my.Carelessness);
        // The fallback draws from all strangers, the wanted ones included: at 0.8, with two wanted
        // among six, one of them is hit about 87 times in 100.
        return wanted.Length > 0 && my.Happens(likelihood) ? my.Any(wanted) : strangers.Length > 0 ? my.Any(strangers) : -1;
    }

    /// <summary>The dead of the own gang or the village, those with the strongest cards first.</summary>
    private IEnumerable<int> Lost(IEnumerable<int> dead) => dead
        .Where(other =>
            RoleRule.Exists((int)my.Mind.Known(other))
            && (RoleRule.Of(my.Mind.Known(other)).Gang == my.Gang || RoleRule.Of(my.Mind.Known(other)).Gang == GangCode.Villager))
        .OrderBy(other => Array.IndexOf(Tactic.Strength, my.Mind.Known(other)) is >= 0 and var place ? place : 99);

    /// <summary>Nobody harms a person in the first night, nor a newcomer in the first two: he would only watch from then on.</summary>
    public bool Spares(int other) =>
        my.Stage == Stage.Night
        && ((my.Night == 1 && !my.Match.Players[other].IsComputer) || (my.Night == 2 && my.Match.IsNewcomer(other)));

    /// <summary>Whether this is what a person has asked for.</summary>
    private bool IsWished(AbilityRule rule, Tactic tactic) =>
        my.Wish.Seat >= 0
        && my.Mind.Alive[my.Wish.Seat]
        && rule.Aim is Aim.Other or Aim.AnyLiving
        && (my.Wish.Harms ? Harms(rule) || rule.Code == AbilityCode.HunterChooseTarget : tactic.Pick == Pick.Worthiest);

    /// <summary>
    /// Whom a villager takes along when his choice counts at his death: the one against whom he has spoken last. He stands by
    /// his word until he knows better; -1 for nobody.
    /// </summary>
    private int Sworn(AbilityRule rule) =>
        rule.Deed == Deed.Stays
            && my.IsVillage
            && my.Match.Conversation.LastAccused(my.Seat.Index) is >= 0 and var accused
            && my.Mind.Alive[accused]
            && my.Mind.Doubt(accused) > Mind.Believable
            && (my.Mind.IsWorthAShot(accused) || !my.Mind.Others.Any(my.Mind.IsWorthAShot))
            ? accused : -1;

    /// <summary>
    /// The codes listed here count as harmful even when their rule names no cause of death. The
    /// answer decides who is spared, which wishes fit and how carelessness weighs, so a new harmful
    /// ability without an Attack belongs in this list.
    /// </summary>
    private static bool Harms(AbilityRule rule) =>
        rule.Attack != DeathCause.Unknown
        || rule.Code is AbilityCode.GunnerShoot or AbilityCode.VampireConvert or AbilityCode.BomberPlaceBomb or AbilityCode.BlasterPlantBomb;
}
