/*
 * Carries deaths to their end: what stops an attack, who is buried, whom that drags along and what
 * changes for the survivors. IsStopped judges a single attack and may add an angel to the caller's
 * list. Spread buries a list as one wave and asks DraggedAlong for the next, until nobody is left
 * to bury. Settle has to follow, as it updates those who depended on the dead and then calls
 * Judge. Stage steers much of this: guards count at EndNight, and votes survive a death only in
 * EndVoting.
 */
namespace Duskhollow.LocalService;

/// <summary>Attacks, what stops them, and the waves of deaths that follow.</summary>
internal sealed partial class Referee
{
    /// <summary>Deaths that nothing stops.</summary>
    private void Kill((Seat Seat, DeathCause Cause) death)
    {
        Spread([death]);
        Settle();
    }

    /// <summary>An attack by day, with all that follows from it. Armour sends a bullet back to whoever has shot it.</summary>
    private void Strike(Seat target, DeathCause cause, Seat? shooter = null)
    {
        // By day only armour can stop an attack, so the list is still empty after the check.
        // Without a shooter, as with the bomb, a stopped attack kills nobody.
        var deaths = new List<(Seat, DeathCause)>();
        if (!IsStopped(target, cause, deaths))
            deaths.Add((target, cause));
        else if (shooter is not null)
            deaths.Add((shooter, DeathCause.GunnerShootArmorMan));
        Spread(deaths);
        Settle();
    }

    /// <summary>Finds the first thing that stops an attack; the others stay unused. An angel dies in place of the charge.</summary>
    private bool IsStopped(Seat target, DeathCause cause, List<(Seat Seat, DeathCause Cause)> deaths)
    {
        var atNight = Stage == Stage.EndNight;
        // A jailed or visiting player is out of reach for every attack but the jailer's own shot,
        // which could otherwise never hit its prisoner.
        if (atNight && cause != DeathCause.JailerShoot && (target.JailedBy >= 0 || target.VisitedBy >= 0))
        {
            Story.Saved(target, target.JailedBy >= 0 ? AbilityCode.JailerJail : AbilityCode.MoonLadyInvite);
            return true;
        }

        if (target.Role == RoleCode.ArmorMan)
        {
            // Each attack that gets this far leaves a scar, by day and by night. Two in one night,
            // starting from none, are reported as 1/2 and then 2/2.
            target.Scars++;
            Story.Add("HISTORY_PROGRESS", ("sourceRoleCode", target.Role), ("sourceMissionCode", 2), ("missionProgress", $"{target.Scars}/2"), ("sourceSeatIndex", target.Index));
            return true;
        }

        if (!atNight)
            return false;
        if (GuardsOf(target, AbilityCode.BodyguardProtect, AbilityCode.ProtectorProtect) is { Length: > 0 } guards)
        {
            Story.Saved(target, guards[0].Role == RoleCode.Protector ? AbilityCode.ProtectorProtect : AbilityCode.BodyguardProtect);
            // All guards of the seat hear of their success, but once only: the mark in UsedNow,
            // the same for bodyguards and protectors, holds back the message at a second attack.
            // The story names just the first guard in seat order.
            foreach (var guard in guards.Where(guard => !guard.UsedNow.Contains(AbilityCode.BodyguardProtect)))
            {
                guard.UsedNow.Add(AbilityCode.BodyguardProtect);
                news.Add(() => Herald.Tell(guard, new StageEvent("SERVER_MESSAGE_PROTECTION_WORKED")));
            }

            return true;
        }

        if (GuardsOf(target, AbilityCode.WitchRevival) is [var witch, ..])
        {
            // The potion is counted once, yet the attack is stopped either way, so a second
            // attacker in the same night doesn't get through either.
            if (witch.TimesUsed(AbilityCode.WitchRevival) == 0)
            {
                witch.Use(AbilityCode.WitchRevival);
                Story.Saved(target, AbilityCode.WitchRevival);
            }

            return true;
        }

        if (GuardsOf(target, AbilityCode.AngelProtect) is [var angel, ..])
        {
            // The angel joins the caller's list and dies with it. If he is already on it or dead,
            // the charge is still protected, but no second death is added.
            if (angel.Alive && deaths.All(death => death.Seat != angel))
            {
                deaths.Add((angel, DeathCause.AngelProtectionDie));
                Story.Saved(target, AbilityCode.AngelProtect);
            }

            return true;
        }

        return false;
    }

    /// <summary>
    /// Goes through all seats, not just the living, in seat order; that is why the angel's own life
    /// is checked by the caller.
    /// </summary>
    private Seat[] GuardsOf(Seat target, params ReadOnlySpan<AbilityCode> abilities)
    {
        var found = new List<Seat>();
        foreach (var seat in Seats)
        {
            foreach (var ability in abilities)
                if (seat.AimOf(ability)?.At(target.Index) == true)
                    found.Add(seat);
        }

        return [.. found];
    }

    /// <summary>Lets players die, and then those whom their deaths drag along, wave by wave.</summary>
    private void Spread(IEnumerable<(Seat Seat, DeathCause Cause)> first)
    {
        var next = first.ToList();
        while (next.Count > 0)
        {
            var wave = new List<Seat>();
            foreach (var (seat, cause) in next)
            {
                // A seat may be listed more than once, say as a lover and as a hunter's target.
                // Only the first entry buries it, so the first cause stands. As each further wave
                // needs somebody still alive, the loop comes to an end.
                if (seat.Alive)
                {
                    Bury(seat, cause);
                    wave.Add(seat);
                }
            }

            if (wave.Count > 0)
                waves.Add(wave);
            next = [];
            // The growing list is handed over as well, so that an angel who stops a last shot is
            // added to it and dies in the next wave.
            foreach (var seat in wave)
                next.AddRange(DraggedAlong(seat, next));
        }
    }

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
            Seats.FirstOrDefault(shooter => shooter.AimOf(shot)?.At(seat.Index) == true)?.Count("ShotHit");
        seat.Alive = false;
        seat.Cause = cause;
        seat.DiedIn = Stage;
        seat.DiedAt = Night;
        seat.RoleShown = false;
        // The role stays hidden if the match doesn't reveal roles, or if the death came at night
        // and the deck holds a GraveDigger.
        seat.RoleBuried = !RevealRolesOnDeath || (Stage == Stage.EndNight && Deck.Contains(RoleCode.GraveDigger));
        if (Stage != Stage.EndVoting)
        {
            // Votes of and for the dead go. Those that have been counted stay on show until nightfall.
            seat.Vote = seat.PackVote = -1;
            foreach (var other in Seats.Where(other => other.Vote == seat.Index))
                other.Vote = -1;
        }

        diedThisRound = true;
        Story.Add("HISTORY_DEATH", ("targetRoleCode", seat.Role), ("targetDeathCause", cause), ("targetSeatIndex", seat.Index));

        if (BombHolder == seat.Index)
            BombHolder = -1;
        // The dead seat is no longer alive at this point, so this holds only when no other Bomber
        // is left. All bombs then vanish.
        if (seat.Role == RoleCode.Bomber && !Living.Any(other => other.Role == RoleCode.Bomber))
        {
            foreach (var other in Seats)
                other.Bombed = false;
        }

        if (seat.Role is RoleCode.BlackReaper or RoleCode.WhiteReaper)
        {
            var key = seat.Role == RoleCode.BlackReaper ? "SERVER_MESSAGE_BLACK_REAPER_DEATH" : "SERVER_MESSAGE_WHITE_REAPER_DEATH";
            news.Add(() => Herald.TellAll(new StageEvent(key)));
        }
    }

    /// <summary>Who dies because of this death: the lover, the turned, the guest, and whom a last shot hits.</summary>
    private List<(Seat, DeathCause)> DraggedAlong(Seat dead, List<(Seat Seat, DeathCause Cause)> already)
    {
        var next = new List<(Seat, DeathCause)>();
        if (dead.Lover >= 0 && Seats[dead.Lover].Alive)
            next.Add((Seats[dead.Lover], DeathCause.DieForLover));
        // The turned die only with the last living Vampire by role. Somebody turned is of the
        // vampires' gang but keeps his role, so he doesn't count as one here.
        if (dead.Role == RoleCode.Vampire && !Living.Any(seat => seat.Role == RoleCode.Vampire))
            next.AddRange(Living.Where(seat => seat is { Turned: true, Gang: GangCode.Vampire }).Select(seat => (seat, DeathCause.DieWithVampire)));
        if (Stage == Stage.EndNight && dead.Guest >= 0 && Seats[dead.Guest].Alive)
            next.Add((Seats[dead.Guest], DeathCause.DieForMoonLady));
        // Blocking silences only the dead player's own last deeds. The lover, the turned and the
        // guest found above still die.
        if (Blocked(dead))
            return next;
        if (dead.AimOf(AbilityCode.TalkerChooseTarget) is { } talk)
        {
            news.Add(() =>
            {
                Seats[talk.Target1].TalkedAbout = true;
                Herald.ShowPublic();
            });
        }

        foreach (var (ability, cause) in new[] { (AbilityCode.HunterChooseTarget, DeathCause.HunterShoot), (AbilityCode.ZazovudaRevengeChooseTarget, DeathCause.ZazovudaRevenge) })
        {
            // A last shot needs a living target and can be stopped like any other attack: an
            // ArmorMan takes a scar and lives.
            if (dead.AimOf(ability) is { } aim && Seats[aim.Target1] is { Alive: true } target)
            {
                Story.Aim(dead, ability, target.Index);
                if (!IsStopped(target, cause, already))
                    next.Add((target, cause));
            }
        }

        return next;
    }

    /// <summary>After the last wave: ended loves and contracts, clones, stars; then perhaps somebody has won.</summary>
    private void Settle()
    {
        foreach (var seat in Seats.Where(seat => !seat.Alive))
            Part(seat);
        // The clone takes the gang his model had at death, which may differ from that of the role.
        // The list is fixed beforehand because TakeOver changes what the filter looks at.
        foreach (var clone in Living.Where(seat => seat is { Role: RoleCode.Clone, Robbed: false, BoundTo: >= 0 } && !Seats[seat.BoundTo].Alive).ToArray())
        {
            var model = Seats[clone.BoundTo];
            TakeOver(clone, model.Role, model.Gang);
        }

        foreach (var hunter in Living.Where(seat => seat.Gang == GangCode.HeadHunter && seat.BoundTo >= 0 && !Seats[seat.BoundTo].Alive))
            LoseGoal(hunter);
        foreach (var seat in Living)
        {
            // Aims at the dead are dropped, so that these players can choose again and don't carry
            // a last shot that would hit nobody.
            foreach (var ability in new[] { AbilityCode.HunterChooseTarget, AbilityCode.TalkerChooseTarget, AbilityCode.ZazovudaRevengeChooseTarget })
                if (seat.AimOf(ability) is { } aim && !Seats[aim.Target1].Alive)
                    seat.Aims.Remove(ability);
            if (seat.Predicted >= 0 && !Seats[seat.Predicted].Alive)
            {
                // Settle can run several times a day, so the prediction is cleared as soon as it
                // has earned its star.
                seat.Predicted = -1;
                seat.Stars++;
                Story.Add("HISTORY_PROGRESS", ("sourceRoleCode", seat.Role), ("sourceMissionCode", 3), ("missionProgress", $"{seat.Stars}/2"), ("sourceSeatIndex", seat.Index));
            }
        }

        Judge();
    }

    /// <summary>A player leaves the match or is removed from it. Nobody else suffers from that.</summary>
    public void Remove(Seat seat, DeathCause cause)
    {
        if (seat.Alive)
        {
            // Bury is called without Spread, so no lover or guest follows, and the wave is added
            // by hand. Settle still runs: a clone bound to this seat takes over its role, and the
            // match may be decided.
            Bury(seat, cause);
            seat.Aims.Clear();
            seat.Result = cause == DeathCause.Root ? WinningStatus.Root : WinningStatus.Suicidal;
            waves.Add([seat]);
            Settle();
        }
    }
}
