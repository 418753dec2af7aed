/*
 * Carries out the abilities that take effect the moment they are used. DoAtOnce picks the effect
 * by ability code and either settles it in place or hands it to a helper. Look, Sense and Compare
 * may first lose the look to a curse through SeesFire; otherwise they take the true answer or,
 * under Illusion, a random one. Herald passes that answer to the looker, and Story records the
 * same answer, even when it is a false one.
 */
namespace Duskhollow.LocalService;

/// <summary>What the abilities do that count with the tap.</summary>
internal sealed partial class Referee
{
    /// <summary>
    /// Targets index Seats directly, so the cast must already carry a valid seat for each target
    /// its ability uses. A code without a case does nothing here.
    /// </summary>
    private void DoAtOnce(Seat seat, Cast cast)
    {
        switch (cast.Ability)
        {
            case AbilityCode.SeerTrueSign:
                Look(seat, Seats[cast.Target1]);
                break;
            case AbilityCode.AuraSeerTrueSense:
                Sense(seat, Seats[cast.Target1]);
                break;
            case AbilityCode.DetectiveCheckSameSide:
            case AbilityCode.InspectorCheckSameSide:
                Compare(seat, cast.Ability, Seats[cast.Target1], Seats[cast.Target2]);
                break;
            case AbilityCode.CupidLoveCharm:
                Join(seat, Seats[cast.Target1], Seats[cast.Target2]);
                break;
            case AbilityCode.CloneRole:
                // Only the bond is stored; the seat keeps its own role at this point.
                seat.BoundTo = cast.Target1;
                Story.Aim(seat, cast.Ability, cast.Target1);
                Herald.ShowPrivate(seat);
                break;
            case AbilityCode.IdentityRobberChooseDay:
                // BeginDay compares this with Night, so a 3 brings the robbery on the day after
                // the third night.
                seat.RobsOnDay = cast.Day;
                Story.Deed(seat, cast.Ability);
                Herald.ShowPrivate(seat);
                break;
            case AbilityCode.MayorAppear:
                Story.Deed(seat, cast.Ability);
                ShowRole(seat);
                break;
            case AbilityCode.GunnerShoot:
                Story.Aim(seat, cast.Ability, cast.Target1);
                ShowRole(seat);
                Strike(Seats[cast.Target1], DeathCause.GunnerKill, shooter: seat);
                break;
            case AbilityCode.PriestThrowHolyWater:
                Story.Aim(seat, cast.Ability, cast.Target1);
                // Just one of the two is handed to Kill: the target if it belongs to the pack,
                // else the thrower.
                Kill(Seats[cast.Target1].InPack ? (Seats[cast.Target1], DeathCause.PriestThrowHolyWater) : (seat, DeathCause.StupidPriest));
                break;
            case AbilityCode.ZazovudaAssassinGambleKill:
                Story.Aim(seat, cast.Ability, cast.Target1);
                // The guessed role arrives as a number, hence the conversion. It is matched
                // against the role the target holds now, and a wrong guess costs the guesser's own
                // life.
                Kill((int)Seats[cast.Target1].Role == cast.Role ? (Seats[cast.Target1], DeathCause.ZazovudaAssassinWinGamble) : (seat, DeathCause.ZazovudaAssassinLoseGamble));
                break;
            case AbilityCode.GraveDiggerDig:
                seat.Dug.Add(cast.Target1);
                Story.Aim(seat, cast.Ability, cast.Target1);
                Herald.ShowPublic();
                Herald.ShowPrivate(seat);
                break;
            case AbilityCode.SantaClausSendGift:
                seat.LastGiftDay = Night;
                Story.Aim(seat, cast.Ability, cast.Target1);
                Herald.TellAll(new SantaClausData(seat.Index, cast.Target1));
                Herald.ShowPrivate(seat);
                break;
            case AbilityCode.BeastTamerCast:
                Sniff(seat);
                break;
            case AbilityCode.ZazovudaIllusionCast:
                illusionComes = true;
                Bewitch(seat, cast.Ability);
                break;
            case AbilityCode.ZazovudaMistCast:
                Bewitch(seat, cast.Ability);
                break;
        }
    }

    private bool illusionComes;

    private void ShowRole(Seat seat)
    {
        seat.RoleShown = true;
        Herald.ShowPublic();
        Herald.ShowPrivate(seat);
    }

    /// <summary>
    /// The broadcast carries the same message and the caster's role for both abilities, so it
    /// doesn't tell them apart; the ability code goes to Story.
    /// </summary>
    private void Bewitch(Seat seat, AbilityCode ability)
    {
        Story.Deed(seat, ability);
        Herald.ShowPrivate(seat);
        Herald.TellAll(new StageEvent("SERVER_MESSAGE_ZAZOVUDA_ILLUSION_CAST_SKILL", ("sourceRoleCode", seat.Role)));
    }

    private void Look(Seat seat, Seat target)
    {
        // SeesFire sends messages and writes to Story, so the pack test must come first: a pack
        // member looks past the curse without setting it off.
        if (!seat.InPack && SeesFire(seat, target))
            return;
        // The illusion spares the pack too. Others get a card drawn from the dealt deck, so a role
        // dealt twice stands in the draw twice, and the true role may come up by luck.
        var role = Illusion && !seat.InPack ? Any(Deck) : target.Role;
        // Counts a find only if the role shown is the true one; a lucky draw under an illusion
        // counts as well.
        if (seat.Role == RoleCode.Seer && target.InPack && role == target.Role)
            seat.Count("SeerFind");
        Herald.Tell(seat, new SeerTrueSignData(target.Index, role));
        Story.Add("HISTORY_LOOK", ("sourceRoleCode", seat.Role), ("targetSeatIndex", target.Index), ("targetRoleCode", role), ("sourceSeatIndex", seat.Index));
    }

    private void Sense(Seat seat, Seat target)
    {
        if (SeesFire(seat, target))
            return;
        // Next(2) gives 0 or 1, so an illusion tosses a coin. Otherwise the role decides, not the
        // current gang: falling in love doesn't change the answer.
        var good = Illusion ? Chance.Next(2) == 0 : RoleRule.Of(target.Role).Good;
        Herald.Tell(seat, new SeerTrueSenseData(target.Index, good ? 0 : 1));
        Story.Add("HISTORY_SENSE", ("sourceRoleCode", seat.Role), ("targetSeatIndex", target.Index), ("targetSenseCode", good ? 0 : 1), ("sourceSeatIndex", seat.Index));
    }

    private void Compare(Seat seat, AbilityCode ability, Seat one, Seat two)
    {
        var inspects = ability == AbilityCode.InspectorCheckSameSide;
        // The inspector is not stopped by the curse. For the detective the test ends at the first
        // burning seat, so if both are cursed only the first is reported.
        if (!inspects && (SeesFire(seat, one) || SeesFire(seat, two)))
            return;
        // Current gangs are compared, not roles: two lovers match whatever their roles, because
        // Join puts both in Cupid's gang.
        var same = Illusion ? Chance.Next(2) == 0 : one.Gang == two.Gang;
        if (inspects)
        {
            // The pair is kept only after a true match. Any other outcome empties the list and so
            // drops an earlier pair.
            inspected = same && !Illusion ? [one, two] : [];
            Herald.Tell(seat, new InspectorInvestigateData(one.Index, two.Index, same));
        }
        else
        {
            Herald.Tell(seat, new DetectiveInvestigateData(one.Index, two.Index, same));
        }

        Story.Add("HISTORY_COMPARE", ("sourceRoleCode", seat.Role), ("targetSeatIndex", one.Index), ("secondSeatIndex", two.Index), ("investigateResult", same), ("sourceSeatIndex", seat.Index));
    }

    private IReadOnlyList<Seat> inspected = [];

    /// <summary>A shaman's curse hides a seat behind fire: looker and shaman see it burn, and the look is used up.</summary>
    private bool SeesFire(Seat seat, Seat target)
    {
        // A seat without a curse yields null, which the comparison with true turns into a no.
        Seat[] shamans = [.. Seats.Where(shaman => shaman.AimOf(AbilityCode.ZazovudaShamanCurse)?.At(target.Index) == true)];
        if (shamans.Length == 0)
            return false;
        Herald.Tell(seat, new ShamanTarget(target.Index));
        foreach (var shaman in shamans)
            Herald.Tell(shaman, new ShamanTarget(target.Index));
        Story.Saved(target, AbilityCode.ZazovudaShamanCurse);
        return true;
    }

    private void Sniff(Seat seat)
    {
        var neighbours = Neighbours(seat.Index, Seats.Count);
        // Dead neighbours don't count. Neither curse nor illusion is consulted, so the answer is
        // the true one even while looks are being falsified.
        var found = neighbours.Any(neighbour => Seats[neighbour] is { Alive: true, InPack: true });
        Herald.ShowPrivate(seat);
        Herald.Tell(seat, new BeastTamerCastData(neighbours, found));
        Story.Add("HISTORY_SNIFF", ("sourceRoleCode", seat.Role), ("isAdjacentToZazovuda", found), ("sourceSeatIndex", seat.Index));
    }

    /// <summary>The seats left, right, above and below a seat, as the clients lay them out: two in a row up to six players, else three.</summary>
    public static IReadOnlyList<int> Neighbours(int seat, int count)
    {
        var columns = count <= 6 ? 2 : 3;
        var column = seat % columns;
        // The column tests keep left and right within the row; -1 marks a missing side. With eight
        // seats there are three columns, so seat 7 is in column 1 and gets 6, 8, 4 and 10; the
        // filter drops 8 and 10 and leaves 6 and 4.
        int[] around = [column > 0 ? seat - 1 : -1, column < columns - 1 ? seat + 1 : -1, seat - columns, seat + columns];
        return [.. around.Where(neighbour => neighbour >= 0 && neighbour < count)];
    }
}
