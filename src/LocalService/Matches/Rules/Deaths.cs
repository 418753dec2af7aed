namespace Duskhollow.LocalService;

/// <summary>
/// Attacks, what stops them, and the waves of deaths that follow: what comes of one wave makes the next. The truth is
/// settled at once; the players are told wave by wave, so <see cref="TakeWaves"/> hands them over for that.
/// </summary>
internal sealed class Deaths(Circle circle, Ballot ballot, BlasterBomb bomb, Ties ties, bool revealRoles)
{
    private readonly List<IReadOnlyList<Seat>> waves = [];

    /// <summary>How many deaths there have been, also of players who came back.</summary>
    public int Count { get; private set; }

    /// <summary>How many waves of deaths the players haven't been told of.</summary>
    public int WavesToCome => waves.Count;

    public IReadOnlyList<IReadOnlyList<Seat>> TakeWaves()
    {
        IReadOnlyList<Seat>[] taken = [.. waves];
        waves.Clear();
        return taken;
    }

    /// <summary>An attack by day, with all that follows from it. Armour sends a bullet back to whoever has shot it.</summary>
    public void Strike(Seat target, DeathCause cause, Seat? shooter = null)
    {
        var deaths = new List<(Seat, DeathCause)>();
        if (!IsStopped(target, cause, deaths))
            deaths.Add((target, cause));
        else if (shooter is not null)
            deaths.Add((shooter, DeathCause.GunnerShootArmorMan));
        Spread(deaths);
    }

    /// <summary>Finds the first thing that stops an attack; the others stay unused. An angel dies in place of the charge.</summary>
    public bool IsStopped(Seat target, DeathCause cause, List<(Seat Seat, DeathCause Cause)> deaths)
    {
        var atNight = circle.Stage == Stage.EndNight;
        if (atNight && cause != DeathCause.JailerShoot && (target.JailedBy >= 0 || target.VisitedBy >= 0))
        {
            circle.Story.Saved(target, target.JailedBy >= 0 ? AbilityCode.JailerJail : AbilityCode.MoonLadyInvite);
            return true;
        }

        if (target.Role == RoleCode.ArmorMan)
        {
            target.Scars++;
            circle.Story.Add(
                "HISTORY_PROGRESS",
                ("sourceRoleCode", target.Role),
                ("sourceMissionCode", 2),
                ("missionProgress", $"{target.Scars}/2"),
                ("sourceSeatIndex", target.Index));
            return true;
        }

        if (!atNight)
            return false;
        if (GuardsOf(target, AbilityCode.BodyguardProtect, AbilityCode.ProtectorProtect) is { Length: > 0 } guards)
        {
            circle.Story.Saved(target, guards[0].Role == RoleCode.Protector ? AbilityCode.ProtectorProtect : AbilityCode.BodyguardProtect);
            foreach (var guard in guards.Where(guard => !guard.UsedNow.Contains(AbilityCode.BodyguardProtect)))
            {
                guard.UsedNow.Add(AbilityCode.BodyguardProtect);
                circle.TellLater(() => circle.Herald.Tell(guard, new StageEvent("SERVER_MESSAGE_PROTECTION_WORKED")));
            }

            return true;
        }

        if (GuardsOf(target, AbilityCode.WitchRevival) is [var witch, ..])
        {
            if (witch.TimesUsed(AbilityCode.WitchRevival) == 0)
            {
                witch.Use(AbilityCode.WitchRevival);
                circle.Story.Saved(target, AbilityCode.WitchRevival);
                circle.TellLater(() => circle.Herald.Tell(witch, new StageEvent("SERVER_MESSAGE_POTION_WORKED", ("targetSeatIndex", target.Index))));
            }

            return true;
        }

        if (GuardsOf(target, AbilityCode.AngelProtect) is [var angel, ..])
        {
            if (angel.Alive && deaths.All(death => death.Seat != angel))
            {
                deaths.Add((angel, DeathCause.AngelProtectionDie));
                circle.Story.Saved(target, AbilityCode.AngelProtect);
            }

            return true;
        }

        return false;
    }

    /// <summary>Whether anything would keep an attack from this seat tonight.</summary>
    public bool IsSheltered(Seat seat) =>
        seat.JailedBy >= 0 || seat.VisitedBy >= 0
        || GuardsOf(seat, AbilityCode.BodyguardProtect, AbilityCode.ProtectorProtect, AbilityCode.WitchRevival, AbilityCode.AngelProtect).Length > 0;

    private Seat[] GuardsOf(Seat target, params ReadOnlySpan<AbilityCode> abilities)
    {
        var found = new List<Seat>();
        foreach (var seat in circle.Seats)
        {
            foreach (var ability in abilities)
                if (seat.AimOf(ability)?.At(target.Index) == true)
                    found.Add(seat);
        }

        return [.. found];
    }

    /// <summary>Lets players die, and then those whom their deaths drag along, wave by wave.</summary>
    public void Spread(IEnumerable<(Seat Seat, DeathCause Cause)> first)
    {
        var next = first.ToList();
        while (next.Count > 0)
        {
            var wave = new List<Seat>();
            foreach (var (seat, cause) in next)
            {
                if (seat.Alive)
                {
                    Bury(seat, cause);
                    wave.Add(seat);
                }
            }

            // poison and an angel's strike work after the vote, so their victims are told in a wave of their own
            if (wave is [{ Cause: DeathCause.VillagersHang } hanged, _, ..])
                waves.AddRange([hanged], wave[1..]);
            else if (wave.Count > 0)
                waves.Add(wave);
            next = [];
            foreach (var seat in wave)
                next.AddRange(DraggedAlong(seat, next));
        }
    }

    /// <summary>Players die together, and drag nobody along.</summary>
    public void BuryAlone(DeathCause cause, params IReadOnlyList<Seat> dead)
    {
        foreach (var seat in dead)
            Bury(seat, cause);
        waves.Add(dead);
    }

    /// <summary>What the dead still do.</summary>
    public static readonly (AbilityCode Ability, DeathCause Cause)[] LastShots =
        [(AbilityCode.HunterChooseTarget, DeathCause.HunterShoot), (AbilityCode.ZazovudaRevengeChooseTarget, DeathCause.ZazovudaRevenge)];

    /// <summary>The shots of which somebody can be proud when they hit one of the pack.</summary>
    private static readonly Dictionary<DeathCause, AbilityCode> Shots = new()
    {
        [DeathCause.GunnerKill] = AbilityCode.GunnerShoot,
        [DeathCause.HunterShoot] = AbilityCode.HunterChooseTarget,
        [DeathCause.JailerShoot] = AbilityCode.JailerShoot,
    };

    private void Bury(Seat seat, DeathCause cause)
    {
        if (seat.InPack && Shots.TryGetValue(cause, out var shot))
            circle.Seats.FirstOrDefault(shooter => shooter.AimOf(shot)?.At(seat.Index) == true)?.Count("ShotHit");
        seat.Alive = false;
        seat.Cause = cause;
        seat.DiedIn = circle.Stage;
        seat.DiedAt = circle.Night;
        seat.RoleShown = false;
        seat.RoleBuried = !revealRoles || (circle.Stage == Stage.EndNight && circle.Deck.Contains(RoleCode.GraveDigger));
        ballot.Forget(seat);
        bomb.Forget(seat);
        Count++;
        circle.Story.Add("HISTORY_DEATH", ("targetRoleCode", seat.Role), ("targetDeathCause", cause), ("targetSeatIndex", seat.Index));

        if (seat.Role == RoleCode.Bomber && !circle.Living.Any(other => other.Role == RoleCode.Bomber))
        {
            foreach (var other in circle.Seats)
                other.Bombed = false;
        }

        if (seat.Role is RoleCode.BlackReaper or RoleCode.WhiteReaper)
        {
            var (key, twin) = seat.Role == RoleCode.BlackReaper
                ? ("SERVER_MESSAGE_BLACK_REAPER_DEATH", RoleCode.WhiteReaper)
                : ("SERVER_MESSAGE_WHITE_REAPER_DEATH", RoleCode.BlackReaper);
            circle.TellLater(() =>
            {
                // where the roles of the dead are secret, only the other one may hear of it
                if (circle.Living.FirstOrDefault(other => other.Role == twin) is not { } lonely)
                    return;
                if (seat.RoleBuried)
                    circle.Herald.Tell(lonely, new StageEvent(key));
                else
                    circle.Herald.TellAll(new StageEvent(key));
            });
        }
    }

    /// <summary>Who dies because of this death: the lover, the turned, the guest, and whom a last shot hits.</summary>
    private List<(Seat, DeathCause)> DraggedAlong(Seat dead, List<(Seat Seat, DeathCause Cause)> already)
    {
        var next = new List<(Seat, DeathCause)>();
        if (dead.Lover >= 0 && circle.Seats[dead.Lover].Alive)
            next.Add((circle.Seats[dead.Lover], DeathCause.DieForLover));
        if (dead.Role == RoleCode.Vampire && !circle.Living.Any(seat => seat.Role == RoleCode.Vampire))
            next.AddRange(circle.Living.Where(seat => seat is { Turned: true, Gang: GangCode.Vampire }).Select(seat => (seat, DeathCause.DieWithVampire)));
        if (circle.Stage == Stage.EndNight && dead.Guest >= 0 && circle.Seats[dead.Guest].Alive)
            next.Add((circle.Seats[dead.Guest], DeathCause.DieForMoonLady));
        if (dead.IsBlocked)
        {
            // his last shot doesn't go off; who has taken aim is told so
            if (dead.Aims.Keys.Any(static ability => AbilityRule.Of(ability)!.Deed == Deed.Stays))
                circle.TellLater(() => circle.Herald.Tell(dead, new StageEvent("SERVER_MESSAGE_LAST_DEED_HELD")));
            return next;
        }

        if (dead.AimOf(AbilityCode.TalkerChooseTarget) is { } talk)
        {
            circle.Story.Aim(dead, AbilityCode.TalkerChooseTarget, talk.Target1);
            circle.TellLater(() =>
            {
                circle.Seats[talk.Target1].TalkedAbout = true;
                circle.Herald.ShowPublic();
            });
        }

        foreach (var (ability, cause) in LastShots)
        {
            if (dead.AimOf(ability) is { } aim && circle.Seats[aim.Target1] is { Alive: true } target)
            {
                circle.Story.Aim(dead, ability, target.Index);
                if (!IsStopped(target, cause, already))
                    next.Add((target, cause));
                else
                    circle.TellLater(() => circle.Herald.Tell(dead, new StageEvent("SERVER_MESSAGE_LAST_SHOT_STOPPED", ("targetSeatIndex", target.Index))));
            }
        }

        return next;
    }

    /// <summary>Mediums bring somebody back.</summary>
    public void CallBack()
    {
        foreach (var medium in circle.Seats)
        {
            if (medium.AimOf(AbilityCode.MediumRevival) is { } aim
                && circle.Seats[aim.Target1] is { Alive: false, Gone: false, WentHome: false, DeathTold: true } dead)
            {
                medium.Use(AbilityCode.MediumRevival);
                dead.Alive = true;
                dead.Turned = dead.RoleBuried = dead.TalkedAbout = false;
                dead.Gang = RoleRule.Of(dead.Role).Gang;
                circle.Story.Add("HISTORY_BACK", ("targetRoleCode", dead.Role), ("targetSeatIndex", dead.Index));
                if (dead.Gang == GangCode.Cupid || (dead.Gang == GangCode.HeadHunter && !(dead.BoundTo >= 0 && circle.Seats[dead.BoundTo].Alive)))
                    ties.LoseGoal(dead);
                circle.TellLater(() =>
                {
                    // the match may have ended around him
                    if (!dead.Alive)
                        return;
                    dead.DeathTold = false;
                    circle.Herald.ShowPublic();
                    circle.Herald.ShowPrivate(dead);
                });
            }
        }
    }

    /// <summary>After the last wave: what it means for those who live on.</summary>
    public void Settle()
    {
        ties.OutliveTheDead();
        foreach (var seat in circle.Living)
        {
            foreach (var ability in new[] { AbilityCode.HunterChooseTarget, AbilityCode.TalkerChooseTarget, AbilityCode.ZazovudaRevengeChooseTarget })
                if (seat.AimOf(ability) is { } aim && !circle.Seats[aim.Target1].Alive)
                    seat.Aims.Remove(ability);
            if (seat.Predicted >= 0 && !circle.Seats[seat.Predicted].Alive)
            {
                seat.Predicted = -1;
                seat.Stars++;
                circle.Story.Add(
                    "HISTORY_PROGRESS",
                    ("sourceRoleCode", seat.Role),
                    ("sourceMissionCode", 3),
                    ("missionProgress", $"{seat.Stars}/2"),
                    ("sourceSeatIndex", seat.Index));
            }
        }
    }
}
