/*
 * Runs the choice of a target on one seat, from the hint to the tap and the request that follows.
 * OnShowTargetAbility asks the own player's Aim whether it reaches this seat and hangs Take on the
 * button; Take branches by aim.Tap, and casts go out through InvokeAbility. What is chosen so far
 * is shared between the seats in _ingameDataAdmin, as two seat numbers with -1 for none and two
 * target lists. Hint and button are switched separately. Popups opened here are remembered, so
 * that nightfall can hide them.
 */
namespace Duskhollow;

/// <summary>How the own player aims abilities at the seat. What may be aimed at whom stands in Aim.</summary>
public sealed class SeatAim : SeatPart
{
    private readonly List<BasePopup> _lsPopupNeedDestroyAtNight = [];

    [FromTemplate] private Box _goHindTargetAbility = null!;
    [FromTemplate] private Image imgHintTarget = null!;
    [FromTemplate] private Image imgHintRing = null!;
    [FromTemplate] private HoldableButton _btnEffectAbility = null!;

    /// <summary>Whether a tap would choose this seat.</summary>
    public bool IsReady => _btnEffectAbility.Object.ActiveSelf;

    /// <summary>Begins a choice: the seats at which the own role can aim get ready for a tap.</summary>
    public void OnShowTargetAbility(PlayerController pcMine)
    {
        // Old choices are dropped first, even if the own role turns out to have nothing to aim.
        _ingameDataAdmin.nbSeatChoose1 = _ingameDataAdmin.nbSeatChoose2 = -1;
        if (_pWFManager.IsFriend() || Aim.Of(pcMine, _ingameDataAdmin) is not { } aim)
            return;
        if (aim.Tap == Tap.Confirm)
        {
            // Such an ability has no target to tap: the question comes at once, without hint or
            // button, on a seat for which aim.On holds.
            if (aim.On(Seat, pcMine, _ingameDataAdmin))
                Confirm(aim);
            return;
        }

        // every seat is asked, and only one of them is the own one: what is told once is told there
        if (Seat == pcMine)
            BeginChoice(aim);
        if (!aim.On(Seat, pcMine, _ingameDataAdmin))
            return;

        // a tap on the others says why not
        if (!WasLastNight(aim) && aim.Refuse?.Invoke(Seat, pcMine) is null)
            ShowHintTargetAbility(aim.Icon ?? OwnRole);
        // The aim is kept from now until the tap. What may change in between, such as the stage or
        // the seats already chosen, Take reads anew.
        AddEventAbilityBtn(() => Take(aim, pcMine));
    }

    /// <summary>Whoever can't be chosen any more takes no tap.</summary>
    internal void SpareIfNeeded()
    {
        // Only a seat with an active button that the aim no longer reaches loses it. Without an
        // own seat or an aim nothing changes.
        if (!IsReady || Mine is not { } mine || Aim.Of(mine, _ingameDataAdmin) is not { } aim || aim.On(Seat, mine, _ingameDataAdmin))
            return;
        HideHintTargetAbility();
        ActiveButtonAbilityOtherPlayer(false);
    }

    /// <summary>Casts an ability; -1 stands for no target.</summary>
    public void InvokeAbility(Ability.Code abilityCode, int nbSeat1 = -1, int nbSeat2 = -1, int targetGangCode = -1, int targetRoleCode = -1, int targetDayCount = -1) =>
        _ingameEventManager.CastAbilityRequest?.Invoke(new CastAbilityData
        {
            ability = (int)abilityCode,
            targetIndex1 = nbSeat1,
            targetIndex2 = nbSeat2,
            targetGangCode = targetGangCode,
            targetRoleCode = targetRoleCode,
            targetDayCount = targetDayCount,
        });

    /// <summary>
    /// Hides the pictures only. The button still takes taps, so IsReady stays as it was.
    /// </summary>
    public void HideHintTargetAbility()
    {
        _goHindTargetAbility.Object.SetActive(false);
        imgHintRing.Object.SetActive(false);
    }

    /// <summary>
    /// Handlers stay attached while the button is off, until AddEventAbilityBtn replaces them.
    /// </summary>
    public void ActiveButtonAbilityOtherPlayer(bool isActive) => _btnEffectAbility.Object.SetActive(isActive);

    public void OnSetZazovudaLeaderAbilityHintTarget(RoleCode roleCode, bool isActive) => SetAbilityTargetFx(roleCode, isActive);

    public void OnBomberAbilityHintTarget(RoleCode roleCode, bool isActive)
    {
        // A seat that already carries a bomb gets no hint, and its answer effect is left alone,
        // whatever isActive says.
        if (Seat.Marks.Has(Ability.Code.BomberPlaceBomb))
            HideHintTargetAbility();
        else
            SetAbilityTargetFx(roleCode, isActive);
    }

    /// <summary>In text battles the seats are smaller.</summary>
    internal void Pad(string inset) => _goHindTargetAbility.Write("inset", inset);

    internal override void ResetAtNight()
    {
        HideHintTargetAbility();
        // A popup that was closed earlier is still in the list, hence the question whether it
        // exists.
        foreach (var popup in _lsPopupNeedDestroyAtNight)
            if (popup.Exists())
                popup.Hide();
        _lsPopupNeedDestroyAtNight.Clear();
    }

    /// <summary>
    /// Popups are left alone by day; Confirm checks for itself whether its question still holds.
    /// </summary>
    internal override void ResetAtDay() => HideHintTargetAbility();

    /// <summary>
    /// Effect and hint take turns: true passes the effect on and hides the hint, false brings the
    /// hint back.
    /// </summary>
    private void SetAbilityTargetFx(RoleCode roleCode, bool isActive)
    {
        Seat.Answers.AbilityTargetFx(roleCode, isActive);
        if (isActive)
            HideHintTargetAbility();
        else
            ShowHintTargetAbility(roleCode);
    }

    internal void ShowHintTargetAbility(RoleCode roleCode)
    {
        // The icon is picked for the stage of this moment, so another stage needs a new call.
        imgHintTarget.Sprite = Assets.GetIcon(AbilityIcons.Target(roleCode, _ingameDataAdmin.gameStage));
        _goHindTargetAbility.Object.SetActive(true);
        imgHintRing.Object.SetActive(true);
    }

    internal void AddEventAbilityBtn(Action action)
    {
        ActiveButtonAbilityOtherPlayer(true);
        // Without this a second choice would add its action to the first, and one tap would act
        // twice. GiveWay is added last, to run after the action.
        _btnEffectAbility.ClearClicked();
        _btnEffectAbility.Clicked += action;
        _btnEffectAbility.Clicked += GiveWay;
    }

    /// <summary>Whether this seat may not be chosen because it was last night.</summary>
    private bool WasLastNight(Aim aim) => aim.LastNight is not null && _ingameDataAdmin.lastNightPrimaryAbilityTarget == playerData.seatIdx;

    /// <summary>
    /// Called for the own seat only, so the shared lists are emptied and the notice shown once per
    /// choice. A Notice that returns null says nothing.
    /// </summary>
    private void BeginChoice(Aim aim)
    {
        _ingameDataAdmin.LsZazovudaLeaderTarget.Clear();
        _ingameDataAdmin.LsBomberPlaceBombTarget.Clear();
        if (aim.Notice?.Invoke(_ingameDataAdmin) is { } key)
            Notices.Show(key);
    }

    // the seat was tapped
    private void Take(Aim aim, PlayerController mine)
    {
        // the next tap may take it back, or ask once more
        Game.Current.Pointer.Answer();
        var (match, seat) = (_ingameDataAdmin, playerData.seatIdx);
        switch (aim.Tap)
        {
            case Tap.Choose:
                // Outside the night a second tap on the chosen seat ends the choice. At night it
                // does nothing, while another seat takes its place: with 4 chosen, a tap on 6
                // stores 6 and casts again.
                if (match.nbSeatChoose1 == seat && match.gameStage != TimeSystem.Stage.Night)
                    _ingameEventManager.EndChoice();
                if (match.nbSeatChoose1 == seat || mine.playerData.isLockedAbility || IsRefused(aim, mine))
                    return;
                match.nbSeatChoose1 = seat;
                Cast(aim, mine);
                break;
            // Holds back Look alone; Strike goes on to the next case even if isAbilityUsed is set.
            case Tap.Look when mine.playerData.isAbilityUsed:
                Notices.Show("UsedAbility");
                break;
            case Tap.Look or Tap.Strike:
                GameWorld.Instance.matchChoices.OfAbility.Seat = seat;
                Cast(aim, mine);
                break;
            case Tap.Pair:
                // The two seats must differ, so a repeated tap is dropped before any refusal is
                // looked up.
                if (match.nbSeatChoose1 != seat && match.nbSeatChoose2 != seat && !IsRefused(aim, mine))
                    TakeOneOfPair(aim);
                break;
            case Tap.UpToTwo:
                TakeUpToTwo(aim);
                break;
            // With the guard, a second tap on the same seat matches no case and sends nothing.
            case Tap.Vote when match.nbSeatVoteChoose != seat:
                match.nbSeatVoteChoose = seat;
                _ingameEventManager.ZazovudaVoteRequest?.Invoke(seat);
                _ingameEventManager.HideHintTargetAllPlayer();
                break;
            case Tap.Guess:
                Guess(aim);
                break;
        }
    }

    private bool IsRefused(Aim aim, PlayerController mine)
    {
        // LastNight goes before Refuse when both apply. A null key means the seat may be taken;
        // otherwise the reason is shown here and the caller only has to stop.
        if ((WasLastNight(aim) ? aim.LastNight : aim.Refuse?.Invoke(Seat, mine)) is not { } key)
            return false;
        Notices.Show(key);
        return true;
    }

    private void Cast(Aim aim, PlayerController mine)
    {
        if (aim.Ability == Ability.Code.AugurPredict)
            _ingameDataAdmin.augurTargetSeatId = playerData.seatIdx;
        InvokeAbility(aim.Ability, playerData.seatIdx);
        // This is what turns the next Tap.Look into the "UsedAbility" notice.
        if (aim.Ability == Ability.Code.AugurPredict)
            mine.playerData.isAbilityUsed = true;

        // the needle takes the place of the vote
        if (aim.Ability == Ability.Code.ZazovudaAnestheticInject)
            _ingameDataAdmin.nbSeatVoteChoose = -1;

        // by day the next tap on a seat is a vote, and may come a moment early
        if (aim.Tap == Tap.Strike || _ingameDataAdmin.gameStage != TimeSystem.Stage.Night)
            _ingameEventManager.EndChoice();
        else
            _ingameEventManager.HideHintTargetAllPlayer();
        // The digging scene below depends on Marks as well, not on the ability alone.
        if (!aim.Marks)
            return;
        Seat.Answers.AbilityTargetFx(OwnRole, true);
        if (aim.Ability == Ability.Code.GraveDiggerDig)
            Seat.Scenes.Dig();
    }

    /// <summary>
    /// Take has made sure that the seat isn't in the pair yet. A tap on 3 only stores it; a tap on
    /// 7 then casts with 3 and 7 and ends the choice.
    /// </summary>
    private void TakeOneOfPair(Aim aim)
    {
        var match = _ingameDataAdmin;
        if (match.nbSeatChoose1 == -1)
            match.nbSeatChoose1 = playerData.seatIdx;
        else
            match.nbSeatChoose2 = playerData.seatIdx;
        if (match.nbSeatChoose1 != -1 && match.nbSeatChoose2 != -1)
        {
            InvokeAbility(aim.Ability, match.nbSeatChoose1, match.nbSeatChoose2);
            _ingameEventManager.EndChoice();
        }

        Seat.Answers.AbilityTargetFx(OwnRole, true);
        HideHintTargetAbility();
    }

    private void TakeUpToTwo(Aim aim)
    {
        var match = _ingameDataAdmin;
        var bombs = aim.Ability == Ability.Code.BomberPlaceBomb;
        var chosen = bombs ? match.LsBomberPlaceBombTarget : match.LsZazovudaLeaderTarget;
        // A tap on a chosen seat takes it back. With Most at 2 and seats 2 and 5 chosen, a tap on
        // 8 drops the oldest and leaves 5 and 8; a tap on 5 then leaves 8 alone.
        if (!chosen.Remove(playerData.seatIdx))
        {
            // Most has to be at least 1, or RemoveAt would fail on an empty list.
            if (chosen.Count >= aim.Most)
                chosen.RemoveAt(0);
            chosen.Add(playerData.seatIdx);
        }

        (match.nbSeatChoose1, match.nbSeatChoose2) = (chosen.Count > 0 ? chosen[0] : -1, chosen.Count > 1 ? chosen[1] : -1);
        // Each tap sends the whole choice again, also when it shrinks: 8 alone goes out as 8 and
        // -1, an empty list as -1 twice.
        InvokeAbility(aim.Ability, match.nbSeatChoose1, match.nbSeatChoose2);
        if (bombs)
            _ingameEventManager.SetUIBomberAbilityTarget(chosen);
        else
            _ingameEventManager.SetUIZazovudaLeader(chosen);
    }

    /// <summary>
    /// The tap itself casts nothing; that waits until the popup calls back with a role. The cast
    /// takes seatIdx, while the popup gets the number that the seat shows.
    /// </summary>
    private void Guess(Aim aim)
    {
        _ingameEventManager.EndChoice();
        var popup = Popups.ShowPopup<ZazovudaAssassinPopup>(UtilityUI.canvasOverlayTf!);
        popup.Setup(_ingameDataAdmin.LsZazovudaAssassinChoose, role => InvokeAbility(aim.Ability, playerData.seatIdx, targetRoleCode: (int)role), Seat.SeatIndex);
        _lsPopupNeedDestroyAtNight.Add(popup);
    }

    /// <summary>Asks before something is done. Yes or no: there is nothing left to choose.</summary>
    internal void Ask(string question, Action yes)
    {
        var popup = Popups.GetPopupGenericConfirm(Utilities.GetLocalize(question), yes, "NOTICE");
        // Closing the popup ends the choice, so a no needs no handler of its own.
        popup.CallbackClosePopup += _ingameEventManager.EndChoice;
        _lsPopupNeedDestroyAtNight.Add(popup);
    }

    /// <summary>
    /// Notice and Done must both give a text for an aim with Tap.Confirm. The check on yes hands
    /// this seat to Aim.Of as the one who aims, so it counts on aim.On having let only the own seat
    /// through.
    /// </summary>
    private void Confirm(Aim aim) => Ask(aim.Notice!(_ingameDataAdmin)!, () =>
    {
        // the match goes on behind the question
        if (isDead || Aim.Of(Seat, _ingameDataAdmin) != aim)
        {
            Notices.Show(isDead ? "CantUseAbilityAfterDead" : "DAY_ALREADY_ENDED");
            return;
        }

        // No seat is named, so both targets go out as -1.
        InvokeAbility(aim.Ability);
        Notices.Show(aim.Done!);
        if (aim.Ability == Ability.Code.ZazovudaIllusionCast)
            Seat.Scenes.PlayZazovudaIllusionFx();
    });
}
