/*
 * Handles the clicks on the ability panel: each one ends in a request, a question or a notice that
 * says why not. Choosing a target starts in OnActiveTargetAbilityClicked, which sets choosesAnew
 * and shows the Cancel button; StopChoosing and OnCancelTargetAbilityClicked lead out of it again.
 * Abilities without a choice go through OnUseAbilityImmediatelyClicked and Use to InvokeAbility.
 * The chosen seats live in _ingameDataAdmin, where -1 means nobody, and the captions are worked
 * out from the same state.
 */
namespace Duskhollow;

// What the buttons of the panel do.
public sealed partial class GameAbilityController
{
    /// <summary>
    /// The open question, kept so that CloseQuestion can hide it when its stage is over.
    /// </summary>
    private ConfirmPopup? asked;

    // somebody has stolen the player's role, so each button only tells that
    private void Press(Action act)
    {
        // The dead and the watching still reach act, whose own checks answer them. IsRobbed is
        // false for the wolf gang, so wolves get through as well.
        if (IsRobbed && !IsWatching && Mine is { isDead: false, playerData: var own })
            ShowSentence(own.AbilityKey());
        else
            act();
    }

    /// <summary>The player wants to choose a target, or the stage begins with that.</summary>
    public void OnActiveTargetAbilityClicked()
    {
        if (Mine is not { } mine)
            return;

        // for a wolf this may be the pack's vote, which doesn't need an ability
        var aim = Aim.Of(mine, _ingameDataAdmin);
        // Only the first reason that fits is told. A null aim doesn't count as a vote, so a used
        // ability stops it, while the pack's vote passes that test.
        if (mine.isDead)
        {
            Notices.Show("CantUseAbilityAfterDead");
        }
        else if (IsHeld(mine, aim))
        {
            Notices.Show(mine.playerData.HoldKey());
        }
        else if (mine.playerData.isAbilityUsed && aim is not { Tap: Tap.Vote })
        {
            Notices.Show("UsedAbility");
        }
        else if (WhyTooEarly() is { } reason)
        {
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize(reason));
        }
        else
        {
            // by day a choice stands until there is another one
            var standing = Stage == TimeSystem.Stage.Night || IsOldChoice ? -1 : _ingameDataAdmin.nbSeatChoose1;
            // The seat to keep is worked out before this call and written back after it, so it
            // wins over anything the call does to nbSeatChoose1. By day a newly chosen seat 6
            // stays 6; at night, or with the choice the stage began with, it becomes -1.
            _ingameEventManager.OnShowTargetAbility();
            _ingameDataAdmin.nbSeatChoose1 = standing;
            // Must come after IsOldChoice is read above, since that is false as soon as this is
            // true.
            choosesAnew = true;
            Show(PanelButton.Cancel);
        }
    }

    private string? WhyTooEarly()
    {
        // Gives the key of the reason, or null if it isn't too early. Words asks it too, for the
        // caption of the Target button. On day 1 it refuses only if the day's ability is the one
        // in TooEarly; night 0 is the first night.
        var panel = AbilityPanel.Of(OwnRole);
        if (Stage == TimeSystem.Stage.Day && _ingameDataAdmin.numberDay == 1 && panel?.TooEarly == _ingameDataAdmin.abilityDay)
            return "CANNOT_USE_ABILITY_FIRST_DAY";
        return Stage == TimeSystem.Stage.Night && _ingameDataAdmin.numberNight == 0 ? panel?.TooEarlyByNight : null;
    }

    // Escape, when the player doesn't want to choose after all. What is chosen already stays
    private bool StopChoosing()
    {
        // Returns whether there was anything to stop. An item about to be thrown goes first and
        // leaves a running choice alone.
        if (_ingameDataAdmin.itemThrow is not null)
        {
            _ingameEventManager.ShowHintItemThrow(false);
            return true;
        }

        if (shown != PanelButton.Cancel || !choosesAnew || Mine is not { } mine || Aim.Of(mine, _ingameDataAdmin) is not { } aim)
            return false;
        // With nobody chosen the whole choice is cancelled. With a target by day only the choosing
        // ends and the target stays; at night nothing happens and the caller gets false.
        if (Chosen(aim).Length == 0)
            OnCancelTargetAbilityClicked();
        else if (Stage != TimeSystem.Stage.Night)
            _ingameEventManager.EndChoice();
        else
            return false;
        return true;
    }

    private void OnCancelTargetAbilityClicked()
    {
        var aim = Mine is { } mine ? Aim.Of(mine, _ingameDataAdmin) : null;
        // Taking back a vote needs no ability, so this comes before the CanCast and isAbilityUsed
        // checks.
        if (aim is { Tap: Tap.Vote })
        {
            // Stores -1 and sends it in one step. Without a handler the argument isn't evaluated,
            // so the vote stays as it was.
            if (_ingameDataAdmin.nbSeatVoteChoose != -1)
                _ingameEventManager.ZazovudaVoteRequest?.Invoke(_ingameDataAdmin.nbSeatVoteChoose = -1);
            _ingameEventManager.EndChoice();
            return;
        }

        if (!CanCast || Given == Ability.Code.None)
        {
            Notices.Show("ErrorAbilityNone");
            return;
        }

        if (Mine?.playerData.isAbilityUsed == true)
        {
            Notices.Show("UsedAbility");
            return;
        }

        // Chosen falls back to persistentTargetSeat, so a target kept from an earlier stage counts
        // here even when nbSeatChoose1 is -1.
        if (aim is not null && Chosen(aim) != "")
        {
            // casting at nobody takes it back. Where it takes two seats, the server hasn't heard of the first one yet
            if (aim.Tap is Tap.Choose or Tap.UpToTwo)
                InvokeAbility(Given);
            _ingameDataAdmin.nbSeatChoose1 = _ingameDataAdmin.nbSeatChoose2 = -1;
            _ingameEventManager.HideAllTargetResponse();
        }

        _ingameEventManager.EndChoice();
        Show(PanelButton.Target);
    }

    private void OnUseAbilityImmediatelyClicked()
    {
        if (Mine is not { } mine)
            return;
        // For a Bomber at night this is the second night ability, otherwise Given.
        var ability = Instant;
        if (mine.playerData.isLockedAbility)
            Notices.Show(mine.playerData.HoldKey());
        else if (mine.isDead)
            Notices.Show("CantUseAbilityAfterDead");
        else if (!CanCast || ability == Ability.Code.None)
            Notices.Show("ErrorAbilityNone");
        else
            Use(ability, mine);
    }

    private void Use(Ability.Code ability, PlayerController mine)
    {
        // Cases that break go on to Show(PanelButton.Used) below. Those that return have sent
        // nothing yet and leave the button alone; the two questions show Used themselves after a
        // yes.
        switch (ability)
        {
            case Ability.Code.JailerShoot when _ingameDataAdmin.seatImprisoned == -1:
                Notices.Show("JailerNotTarget", 3);
                return;
            case Ability.Code.JailerShoot:
                InvokeAbility(ability, _ingameDataAdmin.seatImprisoned);
                break;
            case Ability.Code.MayorAppear:
                InvokeAbility(ability, mine.playerData.seatIdx);

                // the guide needn't tell the Mayor any longer that he could do so
                GameWorld.Instance.gameTutorialController.TutorialReset();
                break;
            case Ability.Code.BomberTriggerBomb:
                if (CanTrigger())
                    Ask("CONFIRM_TRIGGER_BOMB", TimeSystem.Stage.Night, "NIGHT_ALREADY_ENDED", () =>
                    {
                        InvokeAbility(ability);
                        _ingameEventManager.OnBomberTriggerBombs();
                        _ingameEventManager.EndChoice();
                        Show(PanelButton.Used);
                    });
                return;
            case Ability.Code.BeastTamerCast:
                Ask("CONFIRM_BEAST_TAMER_CAST", TimeSystem.Stage.Day, "DAY_ALREADY_ENDED", () =>
                {
                    InvokeAbility(ability);
                    Show(PanelButton.Used);
                });
                return;
        }

        Show(PanelButton.Used);
    }

    /// <summary>The village has taken an ability: only now has it done anything.</summary>
    public void OnCast(Ability.Code ability)
    {
        if (ability == Ability.Code.MayorAppear)
            Notices.Show("MAYOR_ABILITY_SELF", 6);
    }

    private bool CanTrigger()
    {
        var match = _ingameDataAdmin;
        // Bombs need a later night than night 0, the trigger as second ability, and no trigger
        // cast yet. Then one living carrier is enough: with bombs on seats 3 and 8 and only 3
        // dead, the answer is true.
        if (match.numberNight == 0 || match.abilityNightSecond != Ability.Code.BomberTriggerBomb || match.castedAbility == Ability.Code.BomberTriggerBomb)
            return false;
        foreach (var seat in match.lsPlayerController)
            if (seat is { isDead: false, playerData.isPlacedBomb: true })
                return true;
        return false;
    }

    /// <summary>Asks before something that can't be undone. The question goes with its stage; an answer that comes later does nothing.</summary>
    private void Ask(string question, TimeSystem.Stage stage, string tooLate, Action act)
    {
        var popup = Popups.GetPopupGenericConfirm(
            Utilities.GetLocalize(question),
            () =>
            {
                if (Stage == stage)
                    act();
                else
                    Notices.Show(tooLate);
            },
            "NOTICE");
        // When the stage is already another one, the popup is hidden at once and never becomes the
        // open question.
        if (Stage != stage)
            popup.Hide();
        else
            asked = popup;
    }

    private void CloseQuestion()
    {
        if (asked.Exists())
            asked.Hide();
        asked = null;
    }

    private void OnUsedAbilityClicked() => Notices.Show(_msgUsedAbility);

    private void OnHintAbilityClicked()
    {
        if (AbilityPanel.Of(OwnRole) is not { } panel)
            return;
        if (Mine is { isDead: true } && !IsWatching)
        {
            ShowSentence("CantUseAbilityAfterDead");
            return;
        }

        // who is held or numb tonight needn't read whom to tap
        if (laid is { Aims: true } && Mine is { } mine && IsHeld(mine, Aim.Of(mine, _ingameDataAdmin)))
        {
            ShowSentence(mine.playerData.HoldKey());
            return;
        }

        // the dialog that asks for the day may have been closed without an answer
        if (OwnRole == RoleCode.IdentityRobber && _ingameDataAdmin is { numberNight: 0, gameStage: TimeSystem.Stage.Night, permanentTargetDayCount: -1 } && Mine is { } robber && !IsWatching)
        {
            robber.Scenes.ShowRobberChooseDay();
            return;
        }

        // The first match wins: watching, then the goal, which is TargetKey for a player who
        // changed sides, then the hint for the stage. The switch runs only if Goal is null, and
        // its arms are tried in order, so a used up ability is told before a Jailer's missing
        // prisoner. A null key shows nothing.
        var key = IsWatching ? "pwf_warning_gameplay" : panel.Goal is not null && Mine?.playerData is { } own && own.HasChangedSides() ? own.TargetKey() : panel.Goal ?? Stage switch
        {
            _ when IsUsedUpTillTheEnd(panel) => "UsedAbility",
            TimeSystem.Stage.Night when OwnRole == RoleCode.Jailer && _ingameDataAdmin.seatImprisoned == -1 => "JailerNotTarget",
            TimeSystem.Stage.Night => (_ingameDataAdmin.numberNight == 0 ? panel.FirstNightHint : null) ?? panel.NightHint,
            TimeSystem.Stage.Day or TimeSystem.Stage.Voting => IsUsedUpAtNight(panel) ? "UsedAbility" : panel.DayHint,
            TimeSystem.Stage.EndNight or TimeSystem.Stage.EndVoting or TimeSystem.Stage.End => "CantUseAbilityThisPhase",
            _ => null,
        };
        if (key is not null)
            ShowSentence(key);
    }

    // a wolf with a needle chooses each night: injection, or the pack's vote
    private void SwitchAnesthetic()
    {
        // Only prisoners and guests are stopped here; one who is merely numb can still vote with
        // the pack.
        if (Mine is { } mine && IsAway(mine.playerData))
        {
            ShowSentence(mine.playerData.HoldKey());
            return;
        }

        var rests = _ingameDataAdmin.lastNightPrimaryAbilityTarget != -1;
        if (rests)
            Notices.Show("ZAZOVUDAANESTHETIC_NEED_REST");
        // Flips between needle and vote, but a rest forces the vote. With no target last night,
        // false becomes true and the next click makes it false; with last night's target at 7 it
        // is false each time.
        var inject = _ingameDataAdmin.isSelectZazovudaAnestheticAbility = !rests && !_ingameDataAdmin.isSelectZazovudaAnestheticAbility;
        _ingameEventManager.HideHintTargetAllPlayer();
        OnActiveTargetAbilityClicked();
        // Comes after OnActiveTargetAbilityClicked because that may end by showing Cancel, and the
        // Switch button has to win.
        Show(PanelButton.Switch);
        SetIcon(_btnSwitchAbility, inject ? RoleCode.ZazovudaAnesthetic : RoleCode.Zazovuda, lit: true);
    }

    /// <summary>
    /// Without a seat the target is -1, which takes a cast back or suits abilities that need no
    /// target. With no handler attached nothing is sent.
    /// </summary>
    private void InvokeAbility(Ability.Code abilityCode, int nbSeat1 = -1) =>
        _ingameEventManager.CastAbilityRequest?.Invoke(new CastAbilityData { ability = (int)abilityCode, targetIndex1 = nbSeat1 });
}
