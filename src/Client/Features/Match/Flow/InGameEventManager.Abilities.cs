/*
 * Passes on what abilities have done or found out to the seats, whose parts such as Aiming,
 * Answers and Marks do the showing. Confirmed choices are also kept in _ingameDataAdmin for later
 * steps: the Augur's star animation starts from the seat that OnResponseChooseTargetAbility
 * stored. Several findings mark the own ability as used, and two wolf roles go on from their own
 * deed to JoinPack, which has the targets shown anew. Mine may be null, and steps on the own
 * player are then skipped.
 */
namespace Duskhollow;

// What abilities have done and found out, and the marks by which the player aims them.
public sealed partial class InGameEventManager
{
    /// <summary>
    /// Falls back to Unknown without an own player, so the comparisons with a certain role below
    /// simply fail and need no null check.
    /// </summary>
    private RoleCode OwnRole => Mine?.playerData.roleCode ?? RoleCode.Unknown;

    /// <summary>The player has chosen, or can't any more: the seats lose their hints and their buttons.</summary>
    public void EndChoice()
    {
        ActiveAllButtonAbilityOtherPlayer(false);
        HideHintTargetAllPlayer();
        world.gameAbilityController.OnChoiceEnded();
    }

    public void ActiveAllButtonAbilityOtherPlayer(bool isActive) => EverySeat(seat => seat.Aiming.ActiveButtonAbilityOtherPlayer(isActive));

    public void HideHintTargetAllPlayer() => EverySeat(static seat => seat.Aiming.HideHintTargetAbility());

    public void HideAllTargetResponse() => EverySeat(static seat => seat.Answers.OnHideResponseTarget());

    /// <param name="targets">The seats at which the wolves' leader aims.</param>
    public void SetUIZazovudaLeader(List<int> targets) => EveryOtherAlive(seat => seat.Aiming.OnSetZazovudaLeaderAbilityHintTarget(RoleCode.ZazovudaLeader, targets.Contains(seat.playerData.seatIdx)));

    /// <param name="targets">The seats at which the bomber aims.</param>
    public void SetUIBomberAbilityTarget(List<int> targets) => EveryOtherAlive(seat => seat.Aiming.OnBomberAbilityHintTarget(RoleCode.Bomber, targets.Contains(seat.playerData.seatIdx)));

    public void OnBomberTriggerBombs() => EverySeat(static seat => seat.Marks.RemoveBombAfterTrigger());

    public void OnShowBlasterBombHolderPassBombTarget()
    {
        if (Mine is { } mine)
            EverySeat(seat => seat.Bombs.ShowBlasterBombHolderPassTarget(mine));
    }

    /// <summary>The seats show at whom the own ability can be aimed.</summary>
    public void OnShowTargetAbility()
    {
        if (Mine is { } mine)
            EverySeat(seat => seat.Aiming.OnShowTargetAbility(mine));
    }

    public void OnSelectZazovudaAnestheticTarget(int target)
    {
        // When the own player is the target, nothing changes on this screen. Otherwise every seat
        // but the target is told: with target 4, seats 3 and 5 are, and 4 isn't.
        if (target != Mine?.playerData.seatIdx)
            EverySeat(seat =>
            {
                if (seat.playerData.seatIdx != target)
                    seat.Scenes.OnZazovudaAnestheticSelectOtherTarget();
            });
    }

    // whom the own player has chosen, as the server confirms it

    internal void OnResponseChooseTargetAbility(int target)
    {
        // Stored before the seat shows it, and read again when the star count arrives; -1 there
        // means that no seat was chosen.
        _ingameDataAdmin.nbSeatChoose1 = target;
        AtSeat(target, static seat => seat.Answers.OnResponseChooseTargetAbility());
    }

    internal void OnResponseAbilityPersistentTarget1(int target)
    {
        // Kept even when no seat is found for the number; only the showing is skipped then.
        _ingameDataAdmin.persistentTargetSeat = target;
        _ingameDataAdmin.GetSeat(target)?.Answers.OnResponseAbilityPersistentTarget1(OwnRole);
    }

    internal void OnResponseAbilityPermanentTarget1(int target) => _ingameDataAdmin.GetSeat(target)?.Answers.OnResponseAbilityPermanentTarget1(OwnRole);

    internal void OnResponseAbilityPermanentTargetGangCode(GangCode gang) => Mine?.Counters.OnResponseAbilityPermanentTargetGangCode(gang);

    // what the own player's ability has found out or done

    internal void OnAuraSeerResponse(int target, SenseCode sense)
    {
        AtSeat(target, seat => seat.Answers.OnAuraSeerResponse(sense));
        MarkAbilityUsed();
    }

    internal void OnDetectiveResponse(int seat1, int seat2, bool isSameSide)
    {
        // The answer concerns a pair, so every seat gets both numbers along with the result,
        // unlike answers about a single target, which go through AtSeat.
        EverySeat(seat => seat.Answers.OnDetectiveResponse(seat1, seat2, isSameSide));
        MarkAbilityUsed();
    }

    internal void OnInspectorResponse(int seat1, int seat2, bool isSameSide)
    {
        EverySeat(seat => seat.Answers.OnInspectorResponse(seat1, seat2, isSameSide));
        MarkAbilityUsed();
    }

    /// <summary>
    /// Only the living are named, so seats that are dead or not found drop out of the text. The
    /// indicators wait for the callback, which brings the seconds they are to last and goes through
    /// the whole list, dead seats included.
    /// </summary>
    internal void OnBeastTamerResponse(List<int> seats, bool hasAdjacentZazovuda) => Mine?.Scenes.OnBeastTamerCastAbility(
        hasAdjacentZazovuda, _ingameDataAdmin.NamesOf(seats.Where(index => _ingameDataAdmin.GetSeat(index) is { isDead: false })), seconds =>
    {
        foreach (var index in seats)
            AtSeat(index, seat => seat.Scenes.ShowBeastTamerTargetIndicatorIfAlived(seconds));
    });

    internal void OnSantaClausResponse(int from, int to) => world.matchEffects.OnShowItemThrow(from, to, "SantaClausBox", 1);

    internal void OnArmorManScarCountResponse(int count) => Mine?.Counters.OnArmorManScarCountResponse(count);

    internal void OnVampireRemainBiteResponse(int count)
    {
        if (Mine is { } mine)
            mine.Love.VampireBiteRemain = count;
    }

    internal void OnBlasterBombRemainingTurnResponse() => world.gameAbilityController.SetUIAbilityCount(OwnRole);

    /// <summary>
    /// Leaves out the own seat and the dead. The two target lists above rely on it to give each
    /// remaining seat a yes or a no: with targets 2 and 5, seat 3 gets false, so that a hint from
    /// an earlier list needn't stay.
    /// </summary>
    private void EveryOtherAlive(Action<PlayerController> act) => EverySeat(seat =>
    {
        if (seat != Mine && !seat.isDead)
            act(seat);
    });

    private void MarkAbilityUsed()
    {
        if (Mine is { } mine)
            mine.playerData.isAbilityUsed = true;
    }

    /// <summary>
    /// Serves more than one role: whoever asked sees the role at the target and has used the
    /// ability, but only the wolves' seer goes on to join the pack.
    /// </summary>
    private void OnSeerResponse(int target, RoleCode roleCode)
    {
        AtSeat(target, seat => seat.Answers.OnSeerResponse(roleCode));
        MarkAbilityUsed();
        if (OwnRole == RoleCode.ZazovudaSeer)
            JoinPack();
    }

    internal void OnZazovudaShamanResponse(int target)
    {
        // The mark is shown whatever the own role is; the role only decides whether the player now
        // joins the pack. Unlike the seer's answer, this one leaves isAbilityUsed as it was.
        AtSeat(target, seat => seat.Marks.OnZazovudaShamanTargetResponse());
        if (OwnRole == RoleCode.ZazovudaShaman)
            JoinPack();
    }

    // with the own deed done, this wolf hunts with the others
    private void JoinPack()
    {
        // The flag is set before the targets are shown again, so that a seat which looks at it
        // while choosing its hint finds it true.
        _ingameDataAdmin.isZazovudaSeerFinish = true;
        OnShowTargetAbility();
    }

    internal void OnAugurStarCountResponse(int starCount)
    {
        if (Mine is not { } mine)
            return;
        // With a seat chosen and a count above zero, the counter waits for the animation: for seat
        // 3 and count 2, stars go from 3 to the own seat, and the callback then sets 2. Without a
        // choice, or with a count of zero, there is nothing to send across, and the counter is set
        // at once.
        var chosen = _ingameDataAdmin.nbSeatChoose1;
        if (chosen == -1 || starCount == 0)
            mine.Counters.OnAugurStarCountResponse(starCount);
        else
            world.matchEffects.ShowAugurStarAnimation(chosen, mine.playerData.seatIdx, () => mine.Counters.OnAugurStarCountResponse(starCount));
    }
}
