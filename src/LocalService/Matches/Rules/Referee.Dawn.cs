/*
 * Turns stored aims and votes into deaths, marks and changes of side, at the end of the night and
 * again at the end of the voting. Both ways run alike: set Stage, record the choices, collect
 * pairs of seat and cause that IsStopped lets through, then pass the list to Spread and let Settle
 * close the matter. While attacks are being collected nobody is buried, so they all see the same
 * living players. Announcements made here are queued in news as callbacks instead of being sent at
 * once.
 */
namespace Duskhollow.LocalService;

/// <summary>What comes of a night and of a day.</summary>
internal sealed partial class Referee
{
    /// <summary>The night is over: what was chosen takes effect.</summary>
    public void Dawn()
    {
        if (Night == 1)
            ChooseForTheUndecided();
        // This has to come before the attacks: IsStopped lets guards count only in this stage,
        // Bury notes it as the time of death, and DraggedAlong needs it for the guest.
        Stage = Stage.EndNight;
        foreach (var seat in Seats)
        {
            // The prediction is copied out of the aims because Settle checks it after every later
            // death too. It holds until the next dawn overwrites it, with -1 if nobody was chosen.
            seat.Predicted = seat.AimOf(AbilityCode.AugurPredict)?.Target1 ?? -1;
            RecordChoices(seat);
        }

        var deaths = new List<(Seat Seat, DeathCause Cause)>();
        var bitten = new List<Seat>();
        foreach (var (target, cause) in NightAttacks())
        {
            if (!IsStopped(target, cause, deaths))
            {
                // A bite on a Cursed is set aside instead of killing him. For everybody else the
                // first cause that gets through is kept, which is why the order of NightAttacks
                // matters.
                if (cause == DeathCause.ZazovudasBite && target.Role == RoleCode.Cursed)
                    bitten.Add(target);
                else if (deaths.All(death => death.Seat != target))
                    deaths.Add((target, cause));
            }
        }

        bool Dies(Seat seat) => deaths.Any(death => death.Seat == seat);
        // A bitten Cursed changes sides only if no other attack kills him the same night: bitten
        // and stabbed, he dies of the stab. Distinct keeps him from being taken over twice.
        foreach (var cursed in bitten.Distinct().Where(seat => !Dies(seat)))
        {
            cursed.Turned = false;
            TakeOver(cursed, RoleCode.Zazovuda, GangCode.Zazovuda);
        }

        foreach (var vampire in Living.Where(seat => !Dies(seat)))
        {
            // The prey's gang is changed at once, so when two vampires aim at the same villager
            // the first turns him and the second no longer matches and keeps his use. IsSheltered
            // only looks for protection and spends none of it.
            if (vampire.AimOf(AbilityCode.VampireConvert) is { } aim && Seats[aim.Target1] is { Alive: true, Gang: GangCode.Villager } prey && !Dies(prey) && !IsSheltered(prey))
            {
                vampire.Use(AbilityCode.VampireConvert);
                prey.Turned = true;
                prey.Gang = GangCode.Vampire;
                Story.NewGang(prey);
                news.Add(() => Herald.Introduce(prey));
            }
        }

        // Marks are set before anybody is buried, so that the last Bomber's death in Spread also
        // clears the bombs placed tonight. Settle comes after CallBack, so that the match is
        // judged with the revived among the living.
        LeaveMarks();
        Spread(deaths);
        CallBack();
        Settle();
        if (Verdict is null && !diedThisNight())
            news.Add(() => Herald.TellAll(new StageEvent("SERVER_MESSAGE_QUIET_NIGHT")));
        // These links are cleared last, since IsStopped and DraggedAlong still read them while
        // deaths spread.
        foreach (var seat in Seats)
            seat.Prisoner = seat.Guest = seat.JailedBy = seat.VisitedBy = -1;
        bool diedThisNight() => Seats.Any(seat => !seat.Alive && seat.DiedIn == Stage.EndNight && seat.DiedAt == Night);
    }

    private void RecordChoices(Seat seat)
    {
        foreach (var (ability, aim) in seat.Aims)
        {
            if (AbilityRule.Of(ability)!.Deed is Deed.Choice or Deed.Final && ability != AbilityCode.ZazovudaShamanCurse)
            {
                foreach (var target in new[] { aim.Target1, aim.Target2 }.Where(target => target >= 0))
                    Story.Aim(seat, ability, target);
            }
        }
    }

    /// <summary>The night's attacks, in the order in which their causes count.</summary>
    private IEnumerable<(Seat Target, DeathCause Cause)> NightAttacks()
    {
        // This is an iterator, so each attack is judged by Dawn before the next is looked for. The
        // jailer's use is counted as his shot is handed out, whether or not something stops it.
        foreach (var attack in Aimed(DeathCause.JailerShoot))
        {
            Seats[attack.Target.JailedBy].Use(AbilityCode.JailerShoot);
            yield return attack;
        }

        // A bite aimed through an ability replaces the pack's vote altogether; votes are counted
        // only when there is none.
        var lonelyBite = Aimed(DeathCause.ZazovudasBite).ToArray();
        if (lonelyBite.Length > 0)
        {
            foreach (var attack in lonelyBite)
                yield return attack;
        }
        else if (PackPrey() is { } prey)
        {
            yield return (prey, DeathCause.ZazovudasBite);
        }

        foreach (var attack in Aimed(DeathCause.KillerStabs).Concat(Aimed(DeathCause.ReaperKill)))
            yield return attack;
        if (Seats.Any(seat => seat.Aims.ContainsKey(AbilityCode.BomberTriggerBomb)))
        {
            foreach (var seat in Living.Where(seat => seat.Bombed))
                yield return (seat, DeathCause.BomberTriggerBomb);
        }

        foreach (var seat in inspected)
            yield return (seat, DeathCause.InspectorKill);
        inspected = [];
        // The infection is spent on the first visitor even if the attack on him is then stopped,
        // because the flag is set before the attack is handed out.
        foreach (var infected in Living.Where(seat => seat is { Role: RoleCode.ZazovudaInfected, HasInfected: false } && !Blocked(seat)))
        {
            if (FirstVisitor(infected) is { } visitor)
            {
                infected.HasInfected = true;
                yield return (visitor, DeathCause.ZazovudaInfectedInfected);
            }
        }
    }

    private IEnumerable<(Seat Target, DeathCause Cause)> Aimed(DeathCause cause) =>
        from seat in Seats
        from pair in seat.Aims
        where AbilityRule.Of(pair.Key)!.Attack == cause
        from target in new[] { pair.Value.Target1, pair.Value.Target2 }
        where target >= 0 && Seats[target].Alive
        select (Seats[target], cause);

    /// <summary>The seat with the most votes of the pack; a tie goes by lot.</summary>
    private Seat? PackPrey()
    {
        var votes = Living.Select(seat => (Seat: seat, Count: PackVotesFor(seat.Index))).Where(vote => vote.Count > 0).ToArray();
        // All seats that share the highest count go into the draw: with votes of 2, 2 and 1, one
        // of the first two is taken. Without votes the pack has no prey.
        return votes.Length == 0 ? null : Any([.. votes.Where(vote => vote.Count == votes.Max(each => each.Count))]).Seat;
    }

    private Seat? FirstVisitor(Seat infected) =>
        (from seat in Living
         where !seat.InPack
         from pair in seat.Aims
         where pair.Key is not (AbilityCode.HunterChooseTarget or AbilityCode.TalkerChooseTarget or AbilityCode.AugurPredict) && pair.Value.At(infected.Index)
         orderby pair.Value.Order
         select seat).FirstOrDefault();

    /// <summary>Whether anything would keep an attack from this seat tonight.</summary>
    private bool IsSheltered(Seat seat) =>
        seat.JailedBy >= 0 || seat.VisitedBy >= 0
        || GuardsOf(seat, AbilityCode.BodyguardProtect, AbilityCode.ProtectorProtect, AbilityCode.WitchRevival, AbilityCode.AngelProtect).Length > 0;

    /// <summary>Curses, injections and bombs, which show from dawn on; and who must choose somebody else next time.</summary>
    private void LeaveMarks()
    {
        var exploded = Seats.Any(seat => seat.Aims.ContainsKey(AbilityCode.BomberTriggerBomb));
        foreach (var seat in Seats)
        {
            if (seat.AimOf(AbilityCode.SilencerCurse) is { } curse)
                Seats[curse.Target1].Silenced = true;
            if (seat.AimOf(AbilityCode.ZazovudaAnestheticInject) is { } injection)
            {
                Seats[injection.Target1].Injected = true;
                Seats[injection.Target1].NumbUntilNight = Night + 1;
            }

            // Stored anew each dawn, -1 when none of these three was used. Fits reads it the next
            // night, so a seat that was spared for one night can be chosen again.
            seat.LastTarget = (seat.AimOf(AbilityCode.SilencerCurse) ?? seat.AimOf(AbilityCode.ZazovudaAnestheticInject) ?? seat.AimOf(AbilityCode.ProtectorProtect))?.Target1 ?? -1;
            seat.Bombed &= !exploded;
        }

        // In the night of the explosion the old bombs are gone and no new ones are placed.
        if (exploded)
            return;
        foreach (var aim in Seats.Select(seat => seat.AimOf(AbilityCode.BomberPlaceBomb)).OfType<Aimed>())
        {
            foreach (var target in new[] { aim.Target1, aim.Target2 }.Where(target => target >= 0))
                Seats[target].Bombed = Seats[target].Alive;
        }
    }

    private void CallBack()
    {
        foreach (var medium in Seats)
        {
            // DeathTold keeps out those who died only tonight, whose death hasn't been announced.
            // If two mediums call the same seat, the second finds it alive and keeps his use.
            if (medium.AimOf(AbilityCode.MediumRevival) is { } aim && Seats[aim.Target1] is { Alive: false, Gone: false } dead && dead.DeathTold)
            {
                medium.Use(AbilityCode.MediumRevival);
                dead.Alive = true;
                dead.Turned = dead.RoleBuried = dead.TalkedAbout = false;
                dead.Gang = RoleRule.Of(dead.Role).Gang;
                Story.Add("HISTORY_BACK", ("targetRoleCode", dead.Role), ("targetSeatIndex", dead.Index));
                // The revived starts again with the gang of his role. A Cupid, or a HeadHunter
                // whose target is missing or dead, has nothing left to play for and loses his
                // goal.
                if (dead.Gang == GangCode.Cupid || (dead.Gang == GangCode.HeadHunter && !(dead.BoundTo >= 0 && Seats[dead.BoundTo].Alive)))
                    LoseGoal(dead);
                news.Add(() =>
                {
                    dead.DeathTold = false;
                    Herald.ShowPublic();
                    Herald.ShowPrivate(dead);
                });
            }
        }
    }

    /// <summary>The voting is over: somebody may have to go, and what was chosen by day takes effect.</summary>
    public void Dusk()
    {
        Stage = Stage.EndVoting;
        foreach (var seat in Seats)
            RecordChoices(seat);
        var condemned = Condemned();
        var saved = false;
        var deaths = new List<(Seat Seat, DeathCause Cause)>();
        if (condemned is not null)
        {
            // A defended villager is saved. For anybody else the lawyer dies as well, and the
            // condemned still hangs. Each lawyer who chose the condemned spends a use either way.
            foreach (var lawyer in Living.Where(seat => seat.AimOf(AbilityCode.LawyerDefend)?.At(condemned.Index) == true))
            {
                lawyer.Use(AbilityCode.LawyerDefend);
                if (condemned.Gang == GangCode.Villager)
                    saved = true;
                else
                    deaths.Add((lawyer, DeathCause.LawyerDefendFailed));
            }
        }

        // A verdict here ends the match on the spot: the hanged player is buried without Spread,
        // so nobody is dragged along and the day's attacks don't happen.
        if (condemned is not null && !saved && LosesOnPurpose(condemned) is { } verdict)
        {
            Bury(condemned, DeathCause.VillagersHang);
            waves.Add([condemned]);
            End(verdict);
            return;
        }

        if (condemned is null)
        {
            news.Add(() => Herald.TellAll(new StageEvent("SERVER_MESSAGE_NOBODY_VOTED_OUT")));
        }
        else if (saved)
        {
            news.Add(() => Herald.TellAll(new StageEvent("SERVER_MESSAGE_LAWYER_SAVED", ("targetSeatIndex", condemned.Index))));
        }
        else
        {
            deaths.Insert(0, (condemned, DeathCause.VillagersHang));
            foreach (var voter in Living.Where(voter => voter.Vote == condemned.Index && voter.Gang != condemned.Gang))
                voter.Count("GoodVote");
        }

        DayAttacks(deaths);
        Spread(deaths);
        Settle();

        // Bury sets the flag for any death since the last dusk, at night or by day. After a death
        // the count returns to 0; the third dusk in a row without one ends in a draw, unless
        // somebody has already won.
        roundsWithoutDeath = diedThisRound ? 0 : roundsWithoutDeath + 1;
        diedThisRound = false;
        if (roundsWithoutDeath >= 3 && Verdict is null)
            End(new Verdict(GangCode.None, null, DrawReason.NoOneDieInALongTime));
    }

    private void DayAttacks(List<(Seat Seat, DeathCause Cause)> deaths)
    {
        var attacks = new List<(Seat Target, DeathCause Cause)>();
        foreach (var seat in Living)
        {
            foreach (var ability in new[] { AbilityCode.WitchKill, AbilityCode.AngelKill })
            {
                if (seat.AimOf(ability) is { } aim && Seats[aim.Target1].Alive)
                {
                    seat.Use(ability);
                    attacks.Add((Seats[aim.Target1], AbilityRule.Of(ability)!.Attack));
                }
            }
        }

        // A bomb still held at dusk goes off however many turns are left. A holder who is also
        // condemned is then listed twice, but Spread buries a seat only once, with the first
        // cause.
        if (BombHolder >= 0)
        {
            attacks.Add((Seats[BombHolder], DeathCause.BlasterBombExploded));
            BombHolder = -1;
            bombOwner!.BombTurns = -1;
        }

        foreach (var (target, cause) in attacks)
            if (!IsStopped(target, cause, deaths))
                deaths.Add((target, cause));
    }

    /// <summary>The one player with the most votes, if they are enough. A tie saves everybody.</summary>
    private Seat? Condemned()
    {
        var votes = Living.Select(seat => (Seat: seat, Count: VotesFor(seat.Index))).OrderByDescending(vote => vote.Count).ToArray();
        // The top count must reach the minimum and beat the second. With a minimum of 3, counts of
        // 4 and 3 hang somebody, 4 and 4 nobody. The length is checked first because votes[1]
        // needs two living players.
        return votes.Length > 1 && votes[0].Count >= MinVotesToHang && votes[0].Count > votes[1].Count ? votes[0].Seat : null;
    }
}
