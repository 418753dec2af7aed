/*
 * Makes, breaks and hands over the ties that decide with whom a seat wins. Join puts two lovers in
 * Cupid's gang and Part sends them home again, while TakeContract binds a hunter to a villager.
 * Rob passes a victim's role to TakeOver, which then settles what the new role needs through
 * TakeContract or LoseGoal. Seats change at once, but apart from Join the messages wait in news
 * until the deaths have been told.
 */
namespace Duskhollow.LocalService;

/// <summary>Ties between players: lovers, contracts, and those who take over another's role.</summary>
internal sealed partial class Referee
{
    /// <summary>
    /// The two must be different seats, or one would become its own lover.
    /// </summary>
    private void Join(Seat cupid, Seat one, Seat two)
    {
        (one.Lover, two.Lover) = (two.Index, one.Index);
        one.Gang = two.Gang = GangCode.Cupid;
        Story.Aim(cupid, AbilityCode.CupidLoveCharm, one.Index);
        Story.Aim(cupid, AbilityCode.CupidLoveCharm, two.Index);

        // Cupid may be one of the pair; the circle then holds two seats instead of three.
        Seat[] circle = [.. new[] { cupid, one, two }.Distinct()];
        foreach (var seat in circle)
        {
            // The whole circle learns each other's roles. The mark goes to seats with a lover, so
            // a Cupid outside the pair is listed without it.
            Herald.Tell(seat, new CupidData([.. circle.Select(each => TeamRow.Of(each.Index, each.Role, each.Lover >= 0 ? AbilityCode.CupidLoveCharm : null))]));
            Herald.ShowPrivate(seat);
        }
    }

    /// <summary>Ends a love for whatever reason. Cupid has nothing left to win with and joins the village.</summary>
    private void Part(Seat seat)
    {
        // Both sides are cleared below, so a second call for the other lover ends here.
        if (seat.Lover < 0)
            return;
        var other = Seats[seat.Lover];
        seat.Lover = other.Lover = -1;
        foreach (var each in new[] { seat, other })
        {
            each.Gang = HomeGang(each);
            // The dead get their home gang back too, which matters when End hands out results, but
            // only the living are told.
            if (each.Alive)
            {
                news.Add(() =>
                {
                    Herald.Tell(each, new CupidData([TeamRow.Of(seat.Index, mark: AbilityCode.None), TeamRow.Of(other.Index, mark: AbilityCode.None)]));
                    Herald.ShowPrivate(each);
                });
            }
        }

        // Runs after both lovers have gone home, so one whose own role belongs to Cupid's gang is
        // caught as well.
        foreach (var cupid in Seats.Where(cupid => cupid.Gang == GangCode.Cupid))
            LoseGoal(cupid);
    }

    /// <summary>
    /// Having been turned outranks the role.
    /// </summary>
    private static GangCode HomeGang(Seat seat) => seat.Turned ? GangCode.Vampire : RoleRule.Of(seat.Role).Gang;

    /// <summary>Somebody whose own goal has gone wins with the village from now on.</summary>
    private void LoseGoal(Seat seat)
    {
        seat.Gang = GangCode.Villager;
        Story.NewGang(seat);
        if (seat.Alive)
        {
            news.Add(() =>
            {
                Herald.ShowPrivate(seat);
                Herald.Tell(seat, new StageEvent("SERVER_MESSAGE_GOAL_LOST"));
            });
        }
    }

    private void TakeContract(Seat hunter)
    {
        // Goes by the current gang, so a villager in love can't become the target.
        Seat[] village = [.. Living.Where(seat => seat != hunter && seat.Gang == GangCode.Villager)];
        if (village.Length == 0)
        {
            LoseGoal(hunter);
            return;
        }

        hunter.BoundTo = Any(village).Index;
        Story.Add("HISTORY_ABILITY_TARGET", ("sourceRoleCode", hunter.Role), ("sourceAbilityCode", AbilityCode.HeadHunterContract), ("targetSeatIndex", hunter.BoundTo), ("sourceSeatIndex", hunter.Index));
    }

    /// <summary>The choices that nobody may skip are made by lot when the first night ends.</summary>
    private void ChooseForTheUndecided()
    {
        // The array fixes who is to choose before the first cast changes anything.
        foreach (var seat in Living.Where(seat => !Blocked(seat)).ToArray())
        {
            int[] others = [.. Living.Where(other => other != seat).Select(other => other.Index)];
            var ability = NightAbility(seat);
            // Cupid needs two others. The second draw leaves out the first, so the lovers are two
            // different seats.
            if (ability == AbilityCode.CupidLoveCharm && others.Length > 1)
            {
                var first = Any(others);
                Cast(seat, new Cast(ability, first, Any([.. others.Where(other => other != first)])));
            }
            else if (ability == AbilityCode.CloneRole && others.Length > 0)
            {
                Cast(seat, new Cast(ability, Any(others)));
            }
            else if (ability == AbilityCode.IdentityRobberChooseDay)
            {
                // The upper bound is excluded, so the day is 2, 3 or 4.
                Cast(seat, new Cast(ability, Day: Chance.Next(2, 5)));
            }
        }
    }

    private void Rob(Seat robber)
    {
        // Cleared first, so the chance is spent even if there is nobody to rob.
        robber.RobsOnDay = -1;
        // Judges by the role's gang, not the current one, so a villager in love can be robbed.
        // Nobody is robbed twice.
        Seat[] rich = [.. Living.Where(seat => seat != robber && !seat.Robbed && seat.Role != RoleCode.IdentityRobber
            && RoleRule.Of(seat.Role).Gang is GangCode.Villager or GangCode.Zazovuda)];
        if (rich.Length == 0)
            return;
        var victim = Any(rich);
        victim.Robbed = true;
        victim.Aims.Clear();
        // The gang comes from the role: robbing a villager in love makes the robber a villager,
        // not one of Cupid's gang.
        TakeOver(robber, victim.Role, RoleRule.Of(victim.Role).Gang);
        news.Add(() => Herald.ShowPrivate(victim));
        Story.Aim(robber, AbilityCode.IdentityRobberChooseDay, victim.Index);
    }

    /// <summary>A clone or robber becomes somebody else, and meets the new companions.</summary>
    private void TakeOver(Seat seat, RoleCode role, GangCode gang)
    {
        seat.Become(role, gang);
        Story.NewRole(seat);
        // Needs the new role and gang in place. A new hunter draws a target of its own, and a
        // newcomer to Cupid's gang loses that goal at once if no living seat has a lover.
        if (role == RoleCode.HeadHunter)
            TakeContract(seat);
        else if (seat.Gang == GangCode.Cupid && !Living.Any(other => other.Lover >= 0))
            LoseGoal(seat);
        news.Add(() =>
        {
            Herald.ShowPrivate(seat);
            Herald.Introduce(seat);
        });
    }
}
