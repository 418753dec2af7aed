namespace Duskhollow;

// What abilities have done and found out, and the marks by which the player aims them.
public sealed partial class InGameEventManager
{
    private RoleCode OwnRole => Mine?.playerData.roleCode ?? RoleCode.Unknown;

    /// <summary>The player has chosen, or can't any more: the seats lose their hints and their buttons.</summary>
    public void EndChoice()
    {
        ActiveAllButtonAbilityOtherPlayer?.Invoke(false);
        HideHintTargetAllPlayer?.Invoke();
        world.gameAbilityController.OnChoiceEnded();
    }

    private void ListenToAbilities()
    {
        ListenToChoices();
        ListenToFindings();
        ListenToAims();
    }

    // whom the own player has chosen, as the server confirms it
    private void ListenToChoices()
    {
        var portal = _realTimeManagerPortal;
        portal.OnResponseChooseTargetAbility += target =>
        {
            _ingameDataAdmin.nbSeatChoose1 = target;
            AtSeat(target, static seat => seat.OnResponseChooseTargetAbility());
        };
        portal.OnResponseAbilityPersistentTarget1 += target =>
        {
            _ingameDataAdmin.persistentTargetSeat = target;
            _ingameDataAdmin.GetSeat(target)?.OnResponseAbilityPersistentTarget1(OwnRole);
        };
        portal.OnResponseAbilityPermanentTarget1 += target => _ingameDataAdmin.GetSeat(target)?.OnResponseAbilityPermanentTarget1(OwnRole);
        portal.OnResponseAbilityPermanentTargetGangCode += gang => Mine?.OnResponseAbilityPermanentTargetGangCode(gang);
    }

    // what the own player's ability has found out or done
    private void ListenToFindings()
    {
        var portal = _realTimeManagerPortal;
        portal.OnSeerResponse += OnSeerResponse;
        portal.OnZazovudaShamanResponse += OnZazovudaShamanTargetResponse;
        portal.OnAuraSeerResponse += (target, sense) =>
        {
            AtSeat(target, seat => seat.OnAuraSeerResponse(target, sense));
            MarkAbilityUsed();
        };
        portal.OnDetectiveResponse += (seat1, seat2, isSameSide) =>
        {
            EverySeat(seat => seat.OnDetectiveResponse(seat1, seat2, isSameSide));
            MarkAbilityUsed();
        };
        portal.OnInspectorResponse += (seat1, seat2, isSameSide) =>
        {
            EverySeat(seat => seat.OnInspectorResponse(seat1, seat2, isSameSide));
            MarkAbilityUsed();
        };
        portal.OnBeastTamerResponse += (seats, hasAdjacentZazovuda) => Mine?.OnBeastTamerCastAbility(seats, hasAdjacentZazovuda, seconds =>
        {
            foreach (var index in seats)
                AtSeat(index, seat => seat.ShowBeastTamerTargetIndicatorIfAlived(seconds));
        });
        portal.OnSantaClausResponse += (from, to) => world.gameMiscController.OnShowItemThrow(from, to, "SantaClausBox", 1);
        portal.OnCheckAbilityWitchRevivalSuccess += () => AtSeat(_ingameDataAdmin.seatWitchRevival, static seat => seat.ShowFxWitchRevival());
        portal.OnArmorManScarCountResponse += count => Mine?.OnArmorManScarCountResponse(count);
        portal.OnAugurStarCountResponse += OnAugurStarCountResponse;
        portal.OnVampireRemainBiteResponse += count =>
        {
            if (Mine is { } mine)
                mine.VampireBiteRemain = count;
        };
        portal.OnBlasterBombRemainingTurnResponse += () => world.gameAbilityController.SetUIAbilityCount(OwnRole);
    }

    // the marks at the seats while the player chooses
    private void ListenToAims()
    {
        world.gameAbilityController.OnShowTargetAbility += OnShowTargetAbility;
        ActiveAllButtonAbilityOtherPlayer += isActive => EverySeat(seat => seat.ActiveButtonAbilityOtherPlayer(isActive));
        HideHintTargetAllPlayer += () => EverySeat(static seat => seat.HideHintTargetAbility());
        HideAllTargetResponse += () => EverySeat(static seat => seat.OnHideResponseTarget());
        SetUIZazovudaLeader += targets => EveryOtherAlive(seat => seat.OnSetZazovudaLeaderAbilityHintTarget(RoleCode.ZazovudaLeader, targets.Contains(seat.playerData.seatIdx)));
        SetUIBomberAbilityTarget += targets => EveryOtherAlive(seat => seat.OnBomberAbilityHintTarget(RoleCode.Bomber, targets.Contains(seat.playerData.seatIdx)));
        OnBomberTriggerBombs += () => EverySeat(static seat => seat.RemoveBombAfterTrigger());
        OnShowBlasterBombHolderPassBombTarget += () =>
        {
            if (Mine is { } mine)
                EverySeat(seat => seat.ShowBlasterBombHolderPassTarget(mine));
        };
        OnSelectZazovudaAnestheticTarget += OnZazovudaAnestheticSelectTarget;
    }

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

    private void OnShowTargetAbility()
    {
        if (Mine is { } mine)
            EverySeat(seat => seat.OnShowTargetAbility(mine));
    }

    private void OnSeerResponse(int target, RoleCode roleCode)
    {
        AtSeat(target, seat => seat.OnSeerResponse(target, roleCode));
        MarkAbilityUsed();
        if (OwnRole == RoleCode.ZazovudaSeer)
            JoinPack();
    }

    private void OnZazovudaShamanTargetResponse(int target)
    {
        AtSeat(target, seat => seat.OnZazovudaShamanTargetResponse(target));
        if (OwnRole == RoleCode.ZazovudaShaman)
            JoinPack();
    }

    // with the own deed done, this wolf hunts with the others
    private void JoinPack()
    {
        _ingameDataAdmin.isZazovudaSeerFinish = true;
        OnShowTargetAbility();
    }

    private void OnAugurStarCountResponse(int starCount)
    {
        if (Mine is not { } mine)
            return;
        var chosen = _ingameDataAdmin.nbSeatChoose1;
        if (chosen == -1 || starCount == 0)
            mine.OnAugurStarCountResponse(starCount);
        else
            world.gameMiscController.ShowAugurStarAnimation(chosen, mine.playerData.seatIdx, () => mine.OnAugurStarCountResponse(starCount));
    }

    private void OnZazovudaAnestheticSelectTarget(int target)
    {
        if (target != Mine?.playerData.seatIdx)
            EverySeat(seat =>
            {
                if (seat.playerData.seatIdx != target)
                    seat.OnZazovudaAnestheticSelectOtherTarget();
            });
    }
}
