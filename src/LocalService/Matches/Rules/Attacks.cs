/*
 * Turns the aims that seats hold, the pack's vote and the bombs into pairs of target and cause,
 * and leaves the killing to the caller. The night's pairs come from a lazy iterator, so each step
 * reads the state of the circle only when the caller gets there; the day's come as a finished
 * list. Both spend abilities and queue messages on the way, so a second pass would repeat that and
 * could draw another prey. A seat attacked from several sides appears several times.
 */
namespace Duskhollow.LocalService;

/// <summary>Whom the choices of a night or a day attack, and how.</summary>
internal sealed class Attacks(Circle circle, Ballot ballot, Looks looks, BlasterBomb bomb)
{
    /// <summary>The night's attacks, in the order in which their causes count.</summary>
    public IEnumerable<(Seat Target, DeathCause Cause)> OfNight()
    {
        foreach (var attack in Aimed(DeathCause.JailerShoot))
        {
            // The aim doesn't carry its owner here, so the shooter is found through the prisoner's
            // JailedBy.
            circle.Seats[attack.Target.JailedBy].Use(AbilityCode.JailerShoot);
            yield return attack;
        }

        // A bite by the last of the pack replaces the vote: PackPrey isn't even asked when there
        // is one.
        var lonelyBite = Aimed(DeathCause.ZazovudasBite).ToArray();
        if (lonelyBite.Length > 0)
        {
            foreach (var attack in lonelyBite)
                yield return attack;
        }
        else if (ballot.PackPrey() is var (prey, isTie))
        {
            if (isTie)
            {
                // PackPrey draws lots in a tie, so the message and the attack must share this one
                // result.
                foreach (var wolf in circle.Living.Where(static seat => seat.InPack))
                    circle.TellLater(() => circle.Herald.Tell(wolf, new StageEvent("SERVER_MESSAGE_PACK_TIED", ("targetSeatIndex", prey.Index))));
            }

            yield return (prey, DeathCause.ZazovudasBite);
        }

        foreach (var attack in Aimed(DeathCause.KillerStabs).Concat(Aimed(DeathCause.ReaperKill)))
            yield return attack;
        // The trigger names no target and its rule has no Attack, so Aimed can't find it.
        if (circle.Seats.Any(seat => seat.Aims.ContainsKey(AbilityCode.BomberTriggerBomb)))
        {
            foreach (var seat in circle.Living.Where(seat => seat.Bombed))
                yield return (seat, DeathCause.BomberTriggerBomb);
        }

        foreach (var seat in looks.TakeInspected())
            yield return (seat, DeathCause.InspectorKill);
        foreach (var infected in circle.Living.Where(seat => seat is { Role: RoleCode.ZazovudaInfected, HasInfected: false } && !seat.IsBlocked))
        {
            // Without a visitor HasInfected stays false, and the chance is kept for another night.
            if (FirstVisitor(infected) is { } visitor)
            {
                infected.HasInfected = true;
                yield return (visitor, DeathCause.ZazovudaInfectedInfected);
            }
        }
    }

    /// <summary>The attacks of a day, which come at dusk; a bomb that is still about goes off. Who aims at somebody <paramref name="hanged"/> is too late.</summary>
    public IReadOnlyList<(Seat Target, DeathCause Cause)> OfDay(Seat? hanged)
    {
        var attacks = new List<(Seat Target, DeathCause Cause)>();
        foreach (var seat in circle.Living)
        {
            foreach (var ability in new[] { AbilityCode.WitchKill, AbilityCode.AngelKill })
            {
                if (seat.AimOf(ability) is { } aim && circle.Seats[aim.Target1].Alive)
                {
                    seat.Use(ability);
                    attacks.Add((circle.Seats[aim.Target1], AbilityRule.Of(ability)!.Attack));
                    // This is reached only while the hanged seat still counts as alive; the
                    // ability is spent and the attack listed all the same.
                    if (aim.Target1 == hanged?.Index)
                    {
                        circle.Story.CameTooLate(seat);
                        circle.TellLater(() => circle.Herald.Tell(seat, new StageEvent(
                            ability == AbilityCode.WitchKill ? "SERVER_MESSAGE_POISON_WASTED" : "SERVER_MESSAGE_STRIKE_WASTED",
                            ("targetSeatIndex", aim.Target1))));
                    }
                }
            }
        }

        // GoOff also clears the holder, so asking again yields nobody.
        if (bomb.GoOff() is { } victim)
            attacks.Add((victim, DeathCause.BlasterBombExploded));
        return attacks;
    }

    /// <summary>
    /// Goes through all seats, so a dead player's remaining aim still counts. Targets 4 and -1 give
    /// one attack, on seat 4.
    /// </summary>
    private IEnumerable<(Seat Target, DeathCause Cause)> Aimed(DeathCause cause) =>
        from seat in circle.Seats
        from pair in seat.Aims
        where AbilityRule.Of(pair.Key)!.Attack == cause
        from target in new[] { pair.Value.Target1, pair.Value.Target2 }
        where target >= 0 && circle.Seats[target].Alive
        select (circle.Seats[target], cause);

    /// <summary>
    /// The lowest Order wins: of visits with 7 and 3, the one with 3. The three excluded aims don't
    /// count as visits.
    /// </summary>
    private Seat? FirstVisitor(Seat infected) =>
        (from seat in circle.Living
         where !seat.InPack
         from pair in seat.Aims
         where pair.Key is not (AbilityCode.HunterChooseTarget or AbilityCode.TalkerChooseTarget or AbilityCode.AugurPredict) && pair.Value.At(infected.Index)
         orderby pair.Value.Order
         select seat).FirstOrDefault();
}
