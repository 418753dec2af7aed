/*
 * Plays the scenes and opens the popups that single roles bring to a seat: a theft day, a foretold
 * team, the beast tamer, the needle, an opened grave, a talker's last word. Most scenes switch on
 * or load an object, wait for it in a routine or a callback, and then hand the lasting result to
 * Seat.Answers or to the role display of the seat. Flags let the grave and the talker scene run
 * once for this component, however often they are asked for. The day reset closes popups that were
 * left unanswered, and the night reset forgets the grave digger's choice.
 */
namespace Duskhollow;

/// <summary>Scenes that single roles play on a seat.</summary>
public sealed class SeatScenes : SeatPart
{
    private const float DigSeconds = 3;
    private const float TalkSeconds = 3;

    [FromTemplate] private Box _tfAnimation = null!;
    [FromTemplate] private Box _tfEffect = null!;
    [FromTemplate] private SceneObject _goGraveDigger = null!;
    [FromTemplate] private SceneObject _graveDiggerFx = null!;
    [FromTemplate] private Text _graveDiggerRole = null!;
    [FromTemplate] private Image _graveDiggerIconRole = null!;
    [FromTemplate] private SceneObject _goTalkerTarget = null!;
    [FromTemplate] private SceneObject _goTalkerTargetRevealFx = null!;
    [FromTemplate] private SceneObject _goBeastTamerTargetIndicator = null!;

    /// <summary>
    /// Set by Dig and cleared by ResetAtNight, so a choice counts only until the next night reset.
    /// </summary>
    private bool _isGraveDiggerTarget;
    /// <summary>
    /// No reset touches this one: once the role of the grave has been shown, neither the check nor
    /// the scene lets it open again.
    /// </summary>
    private bool _isShowedGraveDigger;
    private bool _isTalkerTargetRevealed;
    /// <summary>
    /// Held only while the popup waits for an answer, so that ResetAtDay can close it.
    /// </summary>
    private RobberChooseDayPopup? _robberChooseDayPopup;
    private ChooseAstronomerGangPopup? _astronomerGangPopup;
    /// <summary>
    /// The needle that is playing now; its own end callback sets this back to null.
    /// </summary>
    private ZazovudaAnestheticInjectAnimationController? _wolfAnestheticInjectAnimController;

    public void OnGangNotice(GangCode gangCode)
    {
        Log.Debug(TAG, $"OnGangNotice {gangCode}");
        playerData.gangNow = gangCode;
    }

    /// <summary>The identity robber chooses the day of the theft.</summary>
    public void ShowRobberChooseDay()
    {
        if (_pWFManager.IsFriend())
            return;
        _robberChooseDayPopup = Popups.ShowPopup<RobberChooseDayPopup>(UtilityUI.canvasOverlayTf!);
        _robberChooseDayPopup.SetData(day =>
        {
            // The answer drops the reference first, so ResetAtDay has nothing left to hide.
            _robberChooseDayPopup = null;
            Seat.Aiming.InvokeAbility(Ability.Code.IdentityRobberChooseDay, targetDayCount: day);
        });
    }

    /// <summary>The augur chooses a team.</summary>
    public void ShowChooseGangAstronomer()
    {
        if (_pWFManager.IsFriend())
            return;
        _astronomerGangPopup = Popups.ShowPopup<ChooseAstronomerGangPopup>(UtilityUI.canvasOverlayTf!);
        _astronomerGangPopup.Setup(gang =>
        {
            _astronomerGangPopup = null;
            // The foretold team goes to the counters here on the client, before the ability itself
            // is invoked.
            Seat.Counters.Foretell(gang);
            Seat.Aiming.InvokeAbility(Ability.Code.AugurPredict, targetGangCode: (int)gang);
        });
    }

    /// <param name="neighbours">Who has been sniffed at; empty for nobody.</param>
    public void OnBeastTamerCastAbility(bool isAdjacentToZazovuda, string neighbours, Action<float> onAnimationEnd)
    {
        playerData.isAbilityUsed = true;
        // Being next to the beast wins over the names: true gives LEARNED_BEAST whatever
        // neighbours holds. With false, "3, 4" gives LEARNED_CALM, and an empty string gives
        // LEARNED_CALM_ALONE.
        Tell(
            Utilities.GetLocalizeParameter(
                Utilities.GetLocalize(isAdjacentToZazovuda ? "LEARNED_BEAST" : neighbours != "" ? "LEARNED_CALM" : "LEARNED_CALM_ALONE"),
                neighbours),
            InGameLogChatType.info);
        // The caller goes on from onAnimationEnd, so it is called with 0 at once when the prefab
        // or its controller can't be had.
        if (Assets.LoadSkinPrefab(Constant.PATH_BEAST_TAMER_CAST_PREFAB, _tfAnimation.Object)?.Get<BeastTamerCastAnimationController>() is { } beast)
            beast.SetData(isAdjacentToZazovuda, Box, onAnimationEnd);
        else
            onAnimationEnd(0);
    }

    public void ShowBeastTamerTargetIndicatorIfAlived(float duration)
    {
        // Life is checked only here, before the routine starts; after that the indicator stays for
        // the full duration.
        if (isDead)
            return;
        Start(async routine =>
        {
            _goBeastTamerTargetIndicator.SetActive(true);
            await routine.Seconds(duration);
            _goBeastTamerTargetIndicator.SetActive(false);
        });
    }

    /// <summary>The needle goes to somebody else.</summary>
    public void OnZazovudaAnestheticSelectOtherTarget()
    {
        // The field is null before the first needle and again after each one has ended, so there
        // may be nothing to stop.
        if (_wolfAnestheticInjectAnimController.Exists())
            _wolfAnestheticInjectAnimController.StopAnimation();
    }

    internal void ShowZazovudaAnestheticInjectedFx()
    {
        // The mark of the choice makes room for the needle and comes back in the callback below.
        Seat.Answers.ShowTarget(false);
        var made = Assets.LoadSceneObject(Constant.PATH_ZAZOVUDA_ANESTHETIC_INJECT_PREFAB, _tfEffect);
        if (made.Get<ZazovudaAnestheticInjectAnimationController>() is not { } needle)
            return;
        _wolfAnestheticInjectAnimController = needle;
        needle.animationController += () =>
        {
            _wolfAnestheticInjectAnimController = null;
            // Stage and choice are read when the animation ends, not when it began: the mark
            // returns only if it is still night and this seat is still the chosen one.
            if (_ingameDataAdmin.gameStage == TimeSystem.Stage.Night && _ingameDataAdmin.nbSeatChoose1 == playerData.seatIdx)
                Seat.Answers.ShowTarget(true);
        };
    }

    internal void PlayZazovudaIllusionFx() => Assets.LoadSceneObject(Constant.PATH_ZAZOVUDA_ILLUSION_FX, _tfAnimation);

    /// <summary>The grave digger has chosen this grave.</summary>
    internal void Dig() => _isGraveDiggerTarget = true;

    /// <summary>
    /// Forgets the choice only; _isShowedGraveDigger stays, so an opened grave isn't opened again.
    /// </summary>
    internal override void ResetAtNight() => _isGraveDiggerTarget = false;

    internal override void ResetAtDay()
    {
        if (_astronomerGangPopup.Exists())
            _astronomerGangPopup.Hide();
        if (_robberChooseDayPopup.Exists())
            _robberChooseDayPopup.Hide();
        _robberChooseDayPopup = null;
        _astronomerGangPopup = null;
    }

    /// <summary>
    /// Starts two things: the badge, which appears after DigSeconds, and the role scene, which
    /// begins at once if the role is known. Repeated calls are harmless to the badge, since a
    /// visible badge or a waiting ShowDug prevents a second timer.
    /// </summary>
    internal void DelayShowGraveDiggerInfected()
    {
        if (!_goGraveDigger.ActiveSelf && !IsWaiting(ShowDug))
            Later(ShowDug, DigSeconds);
        CheckShowGraveDiggerRoleEffect();
    }

    // the badge of the grave takes the place of the mark of the choice
    private void ShowDug()
    {
        _goGraveDigger.SetActive(true);
        Seat.Answers.ShowTarget(false);
    }

    // the one who digs sees the grave open
    internal bool CheckShowGraveDiggerEffect() =>
        OwnRole == RoleCode.GraveDigger && _isGraveDiggerTarget && !_isShowedGraveDigger
        && _ingameDataAdmin.gameStage is not (TimeSystem.Stage.End or TimeSystem.Stage.DelayResultEndgame);

    internal void CheckShowGraveDiggerRoleEffect()
    {
        // An unknown role leaves before the flag is set, so a later call can still play the scene
        // once the role has been learned.
        if (playerData.roleCode == RoleCode.Unknown || _isShowedGraveDigger)
            return;
        // Set before the routine starts, because the routine waits over several frames and a
        // second call in between would play it twice.
        _isShowedGraveDigger = true;

        // the open grave names the role, too, and whoever was away sees it open late
        Seat.TellRole("announce_role", playerData.roleCode);
        Start(async routine =>
        {
            Seat.Answers.ShowRing(_chatInGameColorSetting.clSeer);
            _graveDiggerIconRole.Sprite = Assets.GetIcon(playerData.roleCode.Key());
            _graveDiggerRole.Value = Utilities.GetLocalize(playerData.roleCode.Key());
            _graveDiggerFx.SetActive(true);
            // Nothing in this routine switches the effect off; it waits until the effect object
            // has become inactive, and only then removes the ring and shows the role on the seat.
            await routine.Until(() => !_graveDiggerFx.ActiveSelf);
            Seat.Answers.HideRing();
            Seat.ShowRoleNow();
        });
    }

    // a dead talker tells everybody who this is
    internal void ShowTalkerTargetRevealFx()
    {
        if (_isTalkerTargetRevealed)
            return;
        // Set ahead of the waiting routine, so a repeated call can't start a second one.
        _isTalkerTargetRevealed = true;
        Start(async routine =>
        {
            Seat.ShowRevealedRole(false);
            _goTalkerTargetRevealFx.SetActive(true);
            // Only a client whose own player is the talker clears the target mark now and the ring
            // after TalkSeconds; others see just the reveal.
            if (OwnRole == RoleCode.Talker)
                Seat.Answers.ShowTarget(false);
            await routine.Seconds(TalkSeconds);
            if (OwnRole == RoleCode.Talker)
                Seat.Answers.HideRing();
            Seat.ShowRevealedRole(true);
            _goTalkerTargetRevealFx.SetActive(false);
            _goTalkerTarget.SetActive(true);
        });
    }
}
