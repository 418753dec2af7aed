namespace Duskhollow.LocalService;

/// <summary>What players find out about others, and what deceives them.</summary>
internal sealed class Looks(Circle circle)
{
    private IReadOnlyList<Seat> inspected = [];
    private bool illusionComes;

    /// <summary>Tonight all looks from outside the pack are wrong.</summary>
    private bool illusion;

    /// <summary>The next night brings an illusion.</summary>
    public void Deceive() => illusionComes = true;

    public void BeginNight() => (illusion, illusionComes) = (illusionComes, false);

    public void BeginDay() => illusion = false;

    /// <summary>Whom the inspector has found on the same side tonight. He is asked once.</summary>
    public IReadOnlyList<Seat> TakeInspected()
    {
        var taken = inspected;
        inspected = [];
        return taken;
    }

    public void Look(Seat seat, Seat target)
    {
        if (!seat.InPack && SeesFire(seat, target))
            return;
        var role = illusion && !seat.InPack ? circle.Any(circle.Deck) : target.Role;
        if (seat.Role == RoleCode.Seer && target.InPack && role == target.Role)
            seat.Count("SeerFind");
        circle.Herald.Tell(seat, new SeerTrueSignData(target.Index, role));
        circle.Story.Add(
            "HISTORY_LOOK",
            ("sourceRoleCode", seat.Role),
            ("targetSeatIndex", target.Index),
            ("targetRoleCode", role),
            ("sourceSeatIndex", seat.Index));
    }

    public void Sense(Seat seat, Seat target)
    {
        if (SeesFire(seat, target))
            return;
        var good = illusion ? circle.Chance.Next(2) == 0 : RoleRule.Of(target.Role).Good;
        circle.Herald.Tell(seat, new SeerTrueSenseData(target.Index, good ? 0 : 1));
        circle.Story.Add(
            "HISTORY_SENSE",
            ("sourceRoleCode", seat.Role),
            ("targetSeatIndex", target.Index),
            ("targetSenseCode", good ? 0 : 1),
            ("sourceSeatIndex", seat.Index));
    }

    public void Compare(Seat seat, AbilityCode ability, Seat one, Seat two)
    {
        var inspects = ability == AbilityCode.InspectorCheckSameSide;
        if (!inspects && (SeesFire(seat, one) || SeesFire(seat, two)))
            return;
        var same = illusion ? circle.Chance.Next(2) == 0 : one.Gang == two.Gang;
        if (inspects)
        {
            // also when he is in love, he doesn't judge himself
            inspected = same && !illusion && one != seat && two != seat ? [one, two] : [];
            circle.Herald.Tell(seat, new InspectorInvestigateData(one.Index, two.Index, same));
        }
        else
        {
            circle.Herald.Tell(seat, new DetectiveInvestigateData(one.Index, two.Index, same));
        }

        circle.Story.Add(
            "HISTORY_COMPARE",
            ("sourceRoleCode", seat.Role),
            ("targetSeatIndex", one.Index),
            ("secondSeatIndex", two.Index),
            ("investigateResult", same),
            ("sourceSeatIndex", seat.Index));
    }

    /// <summary>A shaman's curse hides a seat behind fire: looker and shaman see it burn, and the look is used up.</summary>
    private bool SeesFire(Seat seat, Seat target)
    {
        Seat[] shamans = [.. circle.Seats.Where(shaman => shaman.AimOf(AbilityCode.ZazovudaShamanCurse)?.At(target.Index) == true)];
        if (shamans.Length == 0)
            return false;
        circle.Herald.Tell(seat, new ShamanTarget(target.Index));
        foreach (var shaman in shamans)
            circle.Herald.Tell(shaman, new ShamanTarget(target.Index));
        circle.Story.Add("HISTORY_FIRE", ("sourceRoleCode", seat.Role), ("targetSeatIndex", target.Index), ("sourceSeatIndex", seat.Index));
        return true;
    }

    public void Sniff(Seat seat)
    {
        var neighbours = Neighbours(seat.Index, circle.Seats.Count);
        var found = neighbours.Any(neighbour => circle.Seats[neighbour] is { Alive: true, InPack: true });
        circle.Herald.ShowPrivate(seat);
        circle.Herald.Tell(seat, new BeastTamerCastData(neighbours, found));
        circle.Story.Add("HISTORY_SNIFF", ("sourceRoleCode", seat.Role), ("isAdjacentToZazovuda", found), ("sourceSeatIndex", seat.Index));
    }

    /// <summary>The seats left, right, above and below a seat, as the clients lay them out: two in a row up to six players, else three.</summary>
    public static IReadOnlyList<int> Neighbours(int seat, int count)
    {
        var columns = count <= 6 ? 2 : 3;
        var column = seat % columns;
        int[] around = [column > 0 ? seat - 1 : -1, column < columns - 1 ? seat + 1 : -1, seat - columns, seat + columns];
        return [.. around.Where(neighbour => neighbour >= 0 && neighbour < count)];
    }
}
