namespace Duskhollow.LocalService;

/// <summary>The blaster's bomb: planted at night, it goes from hand to hand by day until it goes off.</summary>
internal sealed class BlasterBomb(Circle circle)
{
    private (Seat? Blaster, int Target) planted;
    private Seat? owner;

    /// <summary>The seat that holds it; else -1.</summary>
    public int Holder { get; private set; } = -1;

    /// <summary>At daybreak, before the choices of the night are dropped.</summary>
    public void Plant() => planted = circle.Seats.Where(seat => seat.Aims.ContainsKey(AbilityCode.BlasterPlantBomb))
        .Select(seat => (seat, seat.Aims[AbilityCode.BlasterPlantBomb].Target1)).FirstOrDefault();

    /// <summary>Once the day has begun, it turns up in somebody's hands.</summary>
    public void Reveal()
    {
        if (planted is ({ } blaster, var target) && circle.Seats[target].Alive)
        {
            blaster.Use(AbilityCode.BlasterPlantBomb);
            blaster.BombTurns = 5;
            (owner, Holder) = (blaster, target);
            ShowTurns(blaster);
        }

        planted = default;
    }

    /// <summary>Hands it on. Returns why it was refused; <paramref name="victim"/> is who gets it a moment too late.</summary>
    public string? Pass(Seat seat, int target, out Seat? victim)
    {
        victim = null;
        if (circle.Stage is not (Stage.Day or Stage.Voting) || !seat.Alive || seat.Index != Holder)
            return "no bomb";
        if (circle.OtherLiving(seat, target) is null)
            return "not this target";
        Holder = target;
        circle.Story.Add("HISTORY_BOMB_PASSED", ("secondSeatIndex", seat.Index), ("targetSeatIndex", target));
        if (--owner!.BombTurns > 0)
            ShowTurns(owner);
        else
            victim = GoOff();
        return null;
    }

    /// <summary>Goes off if somebody holds it, and tells who that is.</summary>
    public Seat? GoOff()
    {
        if (Holder < 0)
            return null;
        var victim = circle.Seats[Holder];
        Holder = owner!.BombTurns = -1;
        return victim;
    }

    /// <summary>Whoever dies with it in his hands takes it along.</summary>
    public void Forget(Seat dead)
    {
        if (Holder == dead.Index)
            Holder = -1;
    }

    private void ShowTurns(Seat blaster)
    {
        circle.Herald.ShowPublic();
        circle.Herald.ShowPrivate(blaster);
    }
}
