namespace Duskhollow.LocalService;

/// <summary>What binds players to each other and decides with whom they win: lovers, contracts, and those who take over another's role.</summary>
internal sealed class Ties(Circle circle)
{
    /// <summary>Cupid makes two players a couple that wins together, and with him.</summary>
    public void Join(Seat cupid, Seat one, Seat two)
    {
        (one.Lover, two.Lover) = (two.Index, one.Index);
        one.Gang = two.Gang = GangCode.Cupid;
        circle.Story.Aim(cupid, AbilityCode.CupidLoveCharm, one.Index);
        circle.Story.Aim(cupid, AbilityCode.CupidLoveCharm, two.Index);

        Seat[] confidants = [.. new[] { cupid, one, two }.Distinct()];
        foreach (var seat in confidants)
        {
            TellOfLove(seat, confidants);
            circle.Herald.ShowPrivate(seat);
        }
    }

    private void TellOfLove(Seat seat, IEnumerable<Seat> confidants) =>
        circle.Herald.Tell(seat, new CupidData(
            [.. confidants.Select(each => TeamRow.Of(each.Index, each.Role, each.Lover >= 0 ? AbilityCode.CupidLoveCharm : null))]));

    /// <summary>Ends a love for whatever reason. Cupid has nothing left to win with and joins the village.</summary>
    private void Part(Seat seat)
    {
        if (seat.Lover < 0)
            return;
        var other = circle.Seats[seat.Lover];
        seat.Lover = other.Lover = -1;
        foreach (var each in new[] { seat, other })
        {
            each.Gang = HomeGang(each);
            if (!each.Gone)
            {
                circle.TellLater(() =>
                {
                    if (each.Alive)
                    {
                        circle.Herald.Tell(each, new CupidData([TeamRow.Of(seat.Index, mark: AbilityCode.None), TeamRow.Of(other.Index, mark: AbilityCode.None)]));
                        circle.Herald.ShowPrivate(each);
                    }

                    // a Cupid has lost his goal, too, as has a head hunter without a target, and is told so
                    if (each.Gang == HomeGang(each))
                        circle.Herald.Tell(each, new StageEvent(each.Alive ? "SERVER_MESSAGE_LOVE_GONE" : "SERVER_MESSAGE_LOVE_OVER", ("targetGangCode", each.Gang)));
                });
            }
        }

        foreach (var cupid in circle.Seats.Where(cupid => cupid.Gang == GangCode.Cupid))
            LoseGoal(cupid);
    }

    private static GangCode HomeGang(Seat seat) => seat.Turned ? GangCode.Vampire : RoleRule.Of(seat.Role).Gang;

    /// <summary>Somebody whose own goal has gone wins with the village from now on.</summary>
    public void LoseGoal(Seat seat)
    {
        seat.Gang = GangCode.Villager;
        circle.Story.NewGang(seat);
        if (!seat.Gone)
        {
            circle.TellLater(() =>
            {
                circle.Herald.ShowPrivate(seat);
                circle.Herald.Tell(seat, new StageEvent("SERVER_MESSAGE_GOAL_LOST"));
            });
        }
    }

    /// <summary>A head hunter is told by lot whom he must get voted out.</summary>
    public void TakeContract(Seat hunter)
    {
        Seat[] village = [.. circle.Living.Where(seat => seat != hunter && seat.Gang == GangCode.Villager)];
        if (village.Length == 0)
        {
            LoseGoal(hunter);
            return;
        }

        hunter.BoundTo = circle.Any(village).Index;
        circle.Story.Add(
            "HISTORY_ABILITY_TARGET",
            ("sourceRoleCode", hunter.Role),
            ("sourceAbilityCode", AbilityCode.HeadHunterContract),
            ("targetSeatIndex", hunter.BoundTo),
            ("sourceSeatIndex", hunter.Index));
    }

    /// <summary>An identity robber takes role and abilities from somebody, by lot.</summary>
    public void Rob(Seat robber)
    {
        robber.RobsOnDay = -1;
        Seat[] rich = [.. circle.Living.Where(seat => seat != robber && !seat.Robbed && seat.Role != RoleCode.IdentityRobber
            && RoleRule.Of(seat.Role).Gang is GangCode.Villager or GangCode.Zazovuda)];
        if (rich.Length == 0)
            return;
        var victim = circle.Any(rich);
        victim.Robbed = true;
        victim.Aims.Clear();
        circle.Story.Add("HISTORY_ROBBERY", ("sourceRoleCode", robber.Role), ("targetSeatIndex", victim.Index), ("sourceSeatIndex", robber.Index));
        TakeOver(robber, victim.Role, RoleRule.Of(victim.Role).Gang);
        circle.TellLater(() =>
        {
            circle.Herald.ShowPrivate(victim);
            circle.Herald.Tell(victim, new StageEvent("SERVER_MESSAGE_ROBBED"));
        });
    }

    /// <summary>A clone or robber becomes somebody else, and meets the new companions.</summary>
    public void TakeOver(Seat seat, RoleCode role, GangCode gang)
    {
        seat.Become(role, gang);
        circle.Story.NewRole(seat);
        if (role == RoleCode.HeadHunter && gang == GangCode.HeadHunter)
            TakeContract(seat);
        else if (seat.Gang == GangCode.Cupid && !circle.Living.Any(other => other.Lover >= 0))
            LoseGoal(seat);
        circle.TellLater(() =>
        {
            circle.Herald.ShowPrivate(seat);
            circle.Herald.Introduce(seat);

            // a new Cupid wins with the old one's lovers
            if (seat is { Role: RoleCode.Cupid, Gang: GangCode.Cupid })
                TellOfLove(seat, circle.Living.Where(other => other == seat || other.Lover >= 0));
        });
    }

    /// <summary>A vampire's bite makes somebody of the village win with the vampires.</summary>
    public void Turn(Seat prey)
    {
        prey.Turned = true;
        prey.Gang = GangCode.Vampire;
        circle.Story.NewGang(prey);
        circle.TellLater(() =>
        {
            circle.Herald.Introduce(prey);
            circle.Herald.Tell(prey, new StageEvent("SERVER_MESSAGE_TURNED"));
        });
    }

    /// <summary>What the dead leave behind: ended loves, clones who take their place, contracts without a goal.</summary>
    public void OutliveTheDead()
    {
        foreach (var seat in circle.Seats.Where(seat => !seat.Alive))
            Part(seat);
        foreach (var clone in circle.Living
            .Where(seat => seat is { Role: RoleCode.Clone, Robbed: false, BoundTo: >= 0 } && !circle.Seats[seat.BoundTo].Alive)
            .ToArray())
        {
            var model = circle.Seats[clone.BoundTo];
            TakeOver(clone, model.Role, model.Gang);
        }

        foreach (var hunter in circle.Living.Where(seat => seat.Gang == GangCode.HeadHunter && seat.BoundTo >= 0 && !circle.Seats[seat.BoundTo].Alive))
            LoseGoal(hunter);
    }
}
