/*
 * Checks a wish to use an ability and then either carries it out or keeps it as an aim on the
 * seat. Cast runs its tests in a fixed order and returns the first refusal; what passes is written
 * to seat.Aims. Abilities done at once go on to DoAtOnce, which hands them to looks, ties, deaths
 * and jury, while the others are only confirmed through Answer. ChooseForTheUndecided sends its
 * random picks through Cast too, so they meet the same tests.
 */
namespace Duskhollow.LocalService;

/// <summary>A wish to use an ability, as a player sends it. -1 stands for none.</summary>
internal sealed record Cast(AbilityCode Ability, int Target1 = -1, int Target2 = -1, int Role = -1, int Day = -1);

/// <summary>Takes the players' wishes to use an ability, and does at once what counts with the tap. The rest waits for dawn or dusk.</summary>
internal sealed class Casting(Circle circle, Abilities abilities, Ballot ballot, Looks looks, Ties ties, Deaths deaths, Jury jury)
{
    /// <summary>
    /// Numbers the recorded aims across all seats. A changed choice gets a new number: if two seats
    /// choose as 1 and 2 and the first then changes its mind, its aim becomes 3.
    /// </summary>
    private int order;

    /// <summary>Uses an ability, changes a choice or takes it back. Returns why it was refused; null when it was accepted.</summary>
    public string? Cast(Seat seat, Cast cast)
    {
        if (AbilityRule.Of(cast.Ability) is not { } rule)
            return "no such ability";
        if (!seat.Alive)
            return "dead";
        // Times is a set of flags, so no shared bit with the present time means that the ability
        // is closed now.
        if ((rule.Times & AbilityRule.TimeOf(circle.Stage, circle.Night)) == 0)
            return "not at this time";
        if (seat.IsBlocked)
            return "blocked";
        // Only abilities done at once are refused for being in UsedNow; a choice has to pass again
        // so that it can be changed.
        if (!abilities.Has(seat, cast.Ability) || (rule.Deed == Deed.AtOnce && seat.UsedNow.Contains(cast.Ability)))
            return "not this player's ability, or used up";
        // No targets means taking back, but only for these two kinds. IdentityRobberChooseDay also
        // comes without targets, carrying just a day, and must go on to the tests below.
        if (cast is { Target1: -1, Target2: -1 } && rule.Deed is Deed.Choice or Deed.Stays)
        {
            seat.Aims.Remove(cast.Ability);
            Answer(seat, rule, -1);
            return null;
        }

        // The first accepted choice stands, as a final one can't be taken back above either.
        if (rule.Deed == Deed.Final && seat.Aims.ContainsKey(cast.Ability))
            return "already decided";
        // DoAtOnce uses the targets as indexes into the seats without a range check of its own, so
        // it relies on this test.
        if (!abilities.Fits(seat, rule, cast))
            return "not this target";
        seat.Aims[cast.Ability] = new Aimed(cast.Target1, cast.Target2, ++order);
        if (rule.Deed == Deed.AtOnce)
        {
            // Counted as used before it takes effect, so whatever DoAtOnce shows or judges already
            // finds it used.
            seat.Use(cast.Ability);
            DoAtOnce(seat, cast);
            return null;
        }

        // The injection clears the seat's pack vote, with -1 for none. Taking the injection back
        // returns earlier and doesn't restore that vote.
        if (cast.Ability == AbilityCode.ZazovudaAnestheticInject)
            ballot.SetPackVote(seat, -1);
        Answer(seat, rule, cast.Target1);
        return null;
    }

    /// <summary>Tells a player that his choice has arrived. Choices of two seats are marked by the client itself.</summary>
    private void Answer(Seat seat, AbilityRule rule, int target)
    {
        if (rule.Aim is Aim.Nobody or Aim.Prisoner || rule.Targets > 1)
            return;
        if (seat.Role is RoleCode.Hunter or RoleCode.Talker)
            circle.Herald.ShowPrivate(seat);
        // After a choice is taken back the target is -1, which clears the mark.
        circle.Herald.Tell(seat, new PrivateData { PlayerData = new Row { [PrivateKey.AbilityTarget1] = target } });
    }

    /// <summary>The choices that nobody may skip are made by lot when the first night ends.</summary>
    public void ChooseForTheUndecided()
    {
        // The list is copied first because Cast changes seats while the loop runs. Cast's answer
        // is dropped, so a refused pick changes nothing. This has to run while the stage still
        // allows these abilities.
        foreach (var seat in circle.Living.Where(seat => !seat.IsBlocked).ToArray())
        {
            int[] others = [.. circle.Living.Where(other => other != seat).Select(other => other.Index)];
            var ability = abilities.AtNight(seat);
            // Cupid needs two others: with only one, nothing would be left to draw the second
            // lover from.
            if (ability == AbilityCode.CupidLoveCharm && others.Length > 1)
            {
                // The first pick is left out of the second draw, so the two are never the same
                // seat.
                var first = circle.Any(others);
                Cast(seat, new Cast(ability, first, circle.Any([.. others.Where(other => other != first)])));
            }
            else if (ability == AbilityCode.CloneRole && others.Length > 0)
            {
                Cast(seat, new Cast(ability, circle.Any(others)));
            }
            else if (ability == AbilityCode.IdentityRobberChooseDay)
            {
                // The upper bound is exclusive, so the day is 2, 3 or 4.
                Cast(seat, new Cast(ability, Day: circle.Chance.Next(2, 5)));
            }
        }
    }

    /// <summary>
    /// Called only by Cast, after the aim is recorded and the use counted. The cases that can kill
    /// call jury.Judge last, so that the match is judged with the deaths already dealt.
    /// </summary>
    private void DoAtOnce(Seat seat, Cast cast)
    {
        switch (cast.Ability)
        {
            case AbilityCode.SeerTrueSign:
                looks.Look(seat, circle.Seats[cast.Target1]);
                break;
            case AbilityCode.AuraSeerTrueSense:
                looks.Sense(seat, circle.Seats[cast.Target1]);
                break;
            case AbilityCode.DetectiveCheckSameSide:
            case AbilityCode.InspectorCheckSameSide:
                looks.Compare(seat, cast.Ability, circle.Seats[cast.Target1], circle.Seats[cast.Target2]);
                break;
            case AbilityCode.CupidLoveCharm:
                ties.Join(seat, circle.Seats[cast.Target1], circle.Seats[cast.Target2]);
                break;
            case AbilityCode.CloneRole:
                seat.BoundTo = cast.Target1;
                circle.Story.Aim(seat, cast.Ability, cast.Target1);
                circle.Herald.ShowPrivate(seat);
                break;
            case AbilityCode.IdentityRobberChooseDay:
                seat.RobsOnDay = cast.Day;
                circle.Story.Deed(seat, cast.Ability);
                circle.Herald.ShowPrivate(seat);
                break;
            case AbilityCode.MayorAppear:
                circle.Story.Deed(seat, cast.Ability);
                ShowRole(seat);
                break;
            case AbilityCode.GunnerShoot:
                circle.Story.Aim(seat, cast.Ability, cast.Target1);
                ShowRole(seat);
                deaths.Strike(circle.Seats[cast.Target1], DeathCause.GunnerKill, shooter: seat);
                jury.Judge();
                break;
            case AbilityCode.PriestThrowHolyWater:
                circle.Story.Aim(seat, cast.Ability, cast.Target1);
                // One death either way: a target in the pack dies, otherwise the priest does. Holy
                // water on a Seer kills the priest.
                deaths.Spread([circle.Seats[cast.Target1].InPack ? (circle.Seats[cast.Target1], DeathCause.PriestThrowHolyWater) : (seat, DeathCause.StupidPriest)]);
                jury.Judge();
                break;
            case AbilityCode.ZazovudaAssassinGambleKill:
                circle.Story.Aim(seat, cast.Ability, cast.Target1);
                // The guess is compared as a number. Naming 5 for a Seer kills the target; a wrong
                // guess, or -1 for none, kills the assassin.
                deaths.Spread(
                [
                    (int)circle.Seats[cast.Target1].Role == cast.Role
                        ? (circle.Seats[cast.Target1], DeathCause.ZazovudaAssassinWinGamble)
                        : (seat, DeathCause.ZazovudaAssassinLoseGamble),
                ]);
                jury.Judge();
                break;
            case AbilityCode.GraveDiggerDig:
                seat.Dug.Add(cast.Target1);
                circle.Story.Aim(seat, cast.Ability, cast.Target1);
                circle.Herald.ShowPublic();
                circle.Herald.ShowPrivate(seat);
                break;
            case AbilityCode.SantaClausSendGift:
                // A day has the number of the night before it, so Night serves as the day here.
                seat.LastGiftDay = circle.Night;
                circle.Story.Aim(seat, cast.Ability, cast.Target1);
                circle.Herald.TellAll(new SantaClausData(seat.Index, cast.Target1));
                circle.Herald.ShowPrivate(seat);
                break;
            case AbilityCode.BeastTamerCast:
                looks.Sniff(seat);
                break;
            case AbilityCode.ZazovudaIllusionCast:
                looks.Deceive();
                Bewitch(seat, cast.Ability);
                break;
            case AbilityCode.ZazovudaMistCast:
                Bewitch(seat, cast.Ability);
                break;
        }
    }

    /// <summary>
    /// The flag is set before the two calls, so that what they show can include it.
    /// </summary>
    private void ShowRole(Seat seat)
    {
        seat.RoleShown = true;
        circle.Herald.ShowPublic();
        circle.Herald.ShowPrivate(seat);
    }

    /// <summary>
    /// Illusion and mist share one notice; only sourceRoleCode tells them apart.
    /// </summary>
    private void Bewitch(Seat seat, AbilityCode ability)
    {
        circle.Story.Deed(seat, ability);
        circle.Herald.ShowPrivate(seat);
        circle.Herald.TellAll(new StageEvent("SERVER_MESSAGE_ZAZOVUDA_ILLUSION_CAST_SKILL", ("sourceRoleCode", seat.Role)));
    }
}
