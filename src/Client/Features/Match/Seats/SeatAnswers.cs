/*
 * Shows on one seat what the own player's abilities have brought about. A chosen target gets a
 * coloured ring and an icon; a seer's, aura seer's, detective's or inspector's answer gets the
 * ring and a picture instead of that icon, and most answers also go to the match log through Tell.
 * What was found out stays in two fields, so that ResetAtDay can take the night's pictures down
 * and still hand the finding to Seat.ShowFound. A target that lasts from night to night is checked
 * again at each reset.
 */
namespace Duskhollow;

/// <summary>Answers to what the own player has done: whom they aim at, and what they have found out.</summary>
public sealed class SeatAnswers : SeatPart
{
    private const float AuraDelaySeconds = 1;

    [FromTemplate] private Effect _goTapSelect = null!;
    [FromTemplate] private Box _goTargetSelected = null!;
    [FromTemplate] private Image imgTargetSelected = null!;
    [FromTemplate] private SceneObject _goSeerChoose = null!;
    [FromTemplate] private Effect _imgRoleSeer = null!;
    [FromTemplate] private Text _txtSeerTarget = null!;
    [FromTemplate] private SceneObject _goDetectiveChoose = null!;
    [FromTemplate] private Image _imgRoleDetective = null!;
    [FromTemplate] private SceneObject _goInspectorChoose = null!;
    [FromTemplate] private Image _imgRoleInspector = null!;
    [FromTemplate] private AuraSeerPopup _auraSeerPopup = null!;

    /// <summary>
    /// Icon key of the finding worth keeping: a role, an aura or a comparison. Null means that
    /// nothing has been learned. It is read together with comparedWith, where 0 stands for a role
    /// or an aura.
    /// </summary>
    private string? learned;

    // the number of the other seat, when a comparison has shown it
    private int comparedWith;

    public void OnResponseChooseTargetAbility()
    {
        Log.Debug(TAG, $"OnResponseChooseTargetAbility {playerData.seatIdx}");
        // A role without a target mark yields null here, which is not true either, so it leaves
        // just like a role that is answered in another stage.
        if (TargetMark.Of(OwnRole)?.IsAnsweredIn(_ingameDataAdmin.gameStage) != true)
            return;
        TargetResponse(OwnRole);
        if (OwnRole == RoleCode.Witch)
            _ingameDataAdmin.seatWitchRevival = playerData.seatIdx;
    }

    /// <summary>
    /// Talker and Hunter go on into OnResponseChooseTargetAbility, so the stage is checked there a
    /// second time, after the own seat has been found able to act.
    /// </summary>
    public void OnResponseAbilityPersistentTarget1(RoleCode localRole)
    {
        if (localRole is not (RoleCode.Talker or RoleCode.Hunter))
            Log.Debug(TAG, $"OnResponseAbilityPermanentTarget1  role code: {localRole}");
        else if (Mine is { } mine && Seat.CanPlayerUseAbility(mine, false))
            OnResponseChooseTargetAbility();
    }

    public void OnResponseAbilityPermanentTarget1(RoleCode localRole)
    {
        switch (localRole)
        {
            case RoleCode.HeadHunter:
                Seat.Marks.ShowContract();
                Tell(Utilities.GetLocalizeParameter(Utilities.GetLocalize("selected_headhunter_target"), Seat.Mention), InGameLogChatType.info);
                break;
            case RoleCode.Clone:
                // This has to come before ShowCloned: once the clone's mark shows, AbilityTargetFx
                // returns at once for this role and would draw neither ring nor icon.
                TargetResponse(localRole);
                Seat.Marks.ShowCloned();
                Tell(Utilities.GetLocalizeParameter(Utilities.GetLocalize("selected_clone_target"), Seat.Mention), InGameLogChatType.info);
                _ingameEventManager.ActiveAllButtonAbilityOtherPlayer(false);
                _ingameDataAdmin.abilityNight = Ability.Code.None;
                break;
            default:
                Log.Debug(TAG, $"OnResponseAbilityPermanentTarget1  role code: {localRole}");
                break;
        }
    }

    public void OnHideResponseTarget()
    {
        _goTapSelect.Object.SetActive(false);
        _goTargetSelected.Object.SetActive(false);
    }

    public void OnSeerResponse(RoleCode roleCode)
    {
        ShowSeen(_chatInGameColorSetting.clSeer, roleCode.Key());
        Seat.TellRole("LEARNED_ROLE", roleCode);
    }

    public void OnAuraSeerResponse(SenseCode senseCode)
    {
        // Whatever is not Good counts as unknown, and the picture, the log line and the list of
        // possible roles follow this one flag.
        var good = senseCode == SenseCode.Good;
        ShowSeen(_chatInGameColorSetting.clAuraSeer, good ? "GOOD" : "UNKNOWN");
        Tell(Utilities.GetLocalizeParameter(Utilities.GetLocalize("LEARNED_AURA"), Seat.Mention, Utilities.GetLocalize(good ? "GOOD" : "UNKNOWN")), InGameLogChatType.info);
        _auraSeerPopup.Setup(
            Utilities.GetLocalize(good ? "good_can_be" : "unknow_can_be"),
            good ? _ingameDataAdmin.LsGoodRole : _ingameDataAdmin.LsUnknowRole,
            Seat.SeatIndex,
            Assets);
        // The popup is filled at once but opens a second later, after the ring and the picture.
        Later(DelayShowAuraSeerPopup, AuraDelaySeconds);
    }

    /// <summary>
    /// Both seat numbers come to the seat, and ShowCompared and TellCompared each decide whether
    /// this one is concerned.
    /// </summary>
    public void OnDetectiveResponse(int seatIndex1, int seatIndex2, bool isSameSide)
    {
        ShowCompared(_goDetectiveChoose, _imgRoleDetective, isSameSide ? "EQUA" : "NOTEQUA", seatIndex1, seatIndex2);
        TellCompared(seatIndex1, seatIndex2, isSameSide);
    }

    public void OnInspectorResponse(int seatIndex1, int seatIndex2, bool isSameSide)
    {
        ShowCompared(_goInspectorChoose, _imgRoleInspector, isSameSide ? "INSPECTOR_EQUAL:" : "INSPECTOR_NOT_EQUAL", seatIndex1, seatIndex2);
        TellCompared(seatIndex1, seatIndex2, isSameSide);
    }

    /// <summary>Marks this seat, and no other one, as the target of a role.</summary>
    private void TargetResponse(RoleCode role)
    {
        // Clearing goes first, because it reaches beyond this seat and could otherwise take the
        // new mark away again.
        _ingameEventManager.HideAllTargetResponse();
        AbilityTargetFx(role, true);
    }

    internal void AbilityTargetFx(RoleCode roleCode, bool isChoose)
    {
        // A finished clone bond keeps its look, whether a target is being set or cleared.
        if (roleCode == RoleCode.Clone && Seat.Marks.IsCloned)
            return;
        // The mayor is no target to be ringed: the role itself is written to the seat and
        // revealed, whatever isChoose says.
        if (roleCode == RoleCode.Mayor)
        {
            playerData.roleCode = RoleCode.Mayor;
            Seat.ShowRevealRoleUI();
            return;
        }

        if (!isChoose)
        {
            OnHideResponseTarget();
            return;
        }

        // A role without a mark is logged as an error but still drawn, with the bodyguard's
        // colour, so that the choice stays visible.
        var mark = TargetMark.Of(roleCode);
        if (mark is null)
            Log.Error(TAG, $"BUG ROLE: {roleCode}");
        ShowRing(mark?.Ring(_chatInGameColorSetting) ?? _chatInGameColorSetting.clBodyGuard);
        imgTargetSelected.Sprite = Assets.GetIcon(AbilityIcons.Target(roleCode, _ingameDataAdmin.gameStage));
        _goTargetSelected.Object.SetActive(true);
        if (roleCode != RoleCode.ZazovudaAnesthetic)
            return;
        Seat.Scenes.ShowZazovudaAnestheticInjectedFx();
        _ingameEventManager.OnSelectZazovudaAnestheticTarget(playerData.seatIdx);
    }

    internal override void ResetAtNight() => KeepPersistentTarget();

    internal override void ResetAtDay()
    {
        // A popup still waiting would otherwise open after the reset had hidden it.
        Cancel(DelayShowAuraSeerPopup);
        foreach (var result in (SceneObject[])[_goDetectiveChoose, _goSeerChoose, _auraSeerPopup.Object])
            result.SetActive(false);
        KeepPersistentTarget();
        KeepLearned();
    }

    /// <summary>Whether a role that was found out shows.</summary>
    internal bool ShowsRole => _goSeerChoose.ActiveSelf;

    internal void ShowTarget(bool isShow) => _goTargetSelected.Object.SetActive(isShow);

    internal void HideRing() => _goTapSelect.Object.SetActive(false);

    /// <summary>In text battles the seats are smaller.</summary>
    internal void Pad(string inset) => _goTargetSelected.Write("inset", inset);

    // a target that stays from night to night keeps its mark as long as both live
    private void KeepPersistentTarget()
    {
        // Without an own seat the pattern on Mine fails, so the marks go off. The ring returns in
        // the colour that ShowRing gave it last.
        var keeps = !isDead && Mine is { isDead: false } && _ingameDataAdmin.persistentTargetSeat == playerData.seatIdx;
        _goTargetSelected.Object.SetActive(keeps);
        _goTapSelect.Object.SetActive(keeps);
    }

    // both seats hear of it, and one of them tells
    private void TellCompared(int seatIndex1, int seatIndex2, bool isSameSide)
    {
        // For seats 3 and 7, seat 3 writes the line and seat 7 fails the first test. Nothing is
        // written when the second seat can't be found.
        if (playerData.seatIdx == seatIndex1 && _ingameDataAdmin.GetSeat(seatIndex2) is { } other)
            Tell(Utilities.GetLocalizeParameter(Utilities.GetLocalize(isSameSide ? "LEARNED_SAME" : "LEARNED_DIFFERENT"), Seat.Mention, other.Mention), InGameLogChatType.info);
    }

    // what the night has shown stays to be seen, where a known role would stand
    private void KeepLearned()
    {
        // Once the role is known, it says more than the finding.
        if (learned is null || playerData.roleCode != RoleCode.Unknown)
            return;
        Seat.ShowFound(learned, comparedWith);
    }

    /// <summary>
    /// Targets, findings and the lovers' mark share this one ring, so the last colour set is the
    /// one that shows.
    /// </summary>
    internal void ShowRing(ColorItemData colour)
    {
        _goTapSelect.Tint = colour.colorValue;
        _goTapSelect.Object.SetActive(true);
    }

    /// <summary>
    /// A role or an aura replaces whatever was learned before, and the 0 keeps later comparisons
    /// from overwriting it.
    /// </summary>
    private void ShowSeen(ColorItemData ring, string found)
    {
        (learned, comparedWith) = (found, 0);
        ShowRing(ring);
        _goTargetSelected.Object.SetActive(false);
        _imgRoleSeer.Fill("icon", Assets.GetIcon(found));
        _txtSeerTarget.Value = Utilities.GetLocalize(found);
        _goSeerChoose.SetActive(true);
    }

    /// <summary>
    /// The picture shows on both compared seats, but the finding is kept by rank. With nothing
    /// learned, or only a comparison with seat 4, the new comparison is stored; with "GOOD" and 0
    /// the aura stays stored, although the picture still appears.
    /// </summary>
    private void ShowCompared(SceneObject result, Image picture, string icon, int seatIndex1, int seatIndex2)
    {
        if (playerData.seatIdx != seatIndex1 && playerData.seatIdx != seatIndex2)
            return;

        // a role or an aura says more, and an older comparison less
        if ((learned is null || comparedWith > 0) && _ingameDataAdmin.GetSeat(playerData.seatIdx == seatIndex1 ? seatIndex2 : seatIndex1) is { } other)
            (learned, comparedWith) = (icon, other.SeatIndex);
        // The inspector's comparison uses the detective's colour too.
        ShowRing(_chatInGameColorSetting.clDetective);
        _goTargetSelected.Object.SetActive(false);
        picture.Sprite = Assets.GetIcon(icon);
        result.SetActive(true);
    }

    /// <summary>
    /// A named method, so that ResetAtDay can cancel the very call that Later has planned.
    /// </summary>
    private void DelayShowAuraSeerPopup() => _auraSeerPopup.Object.SetActive(true);
}
