/*
 * Carries a seat from life to death and back. SetUIPlayerDeadIfNeeded compares a row with isDead
 * and starts either SetUIPlayDead or MediumRevival. A death clears the seat's hints and votes,
 * plays the effect from DeathEffects, and leaves two timers: one sets up the tombstone, the other
 * opens the text on how the player died. A revival has to cancel both and undo the look. In a past
 * match (IsPast) the effects and the timers are left out and the dead look is set at once.
 */
using static Duskhollow.GamePlayer;

namespace Duskhollow;

// How the player dies, and comes back.
public sealed partial class PlayerController
{
    private const float InfoDelaySeconds = 5;
    private const float ReviveSeconds = 2;
    /// <summary>
    /// Limits how long Throw waits for an arrival.
    /// </summary>
    private const float LongestFlightSeconds = 10;
    private const int MatchesCounted = 20;

    [FromTemplate] private Effect _goDead = null!;
    [FromTemplate] private SceneObject _deadGradient = null!;
    [FromTemplate] private SceneObject _goDeadInfo = null!;
    [FromTemplate] private Text _txtCulprit = null!;
    [FromTemplate] private HoldableButton _btnDeadInfo = null!;

    /// <summary>
    /// The last death. A revival does not clear it, so isDead must be checked along with it.
    /// </summary>
    private DeadData? _deadData;
    private RoleStatusItem? deadCard;
    private SceneObject? _goDeadFx;
    /// <summary>
    /// True once the effect of this death was loaded, which keeps it from being loaded twice. A
    /// revival resets it, so that a second death has its effect again.
    /// </summary>
    private bool _isAnimationDead;
    private bool _isHideIconOnAnimDead;
    /// <summary>
    /// Runs once, when the icon that was hidden for the effect comes back.
    /// </summary>
    private Action? _onShowIconAfterDead;

    /// <summary>The witch's potion has saved the player, who never seems to have died.</summary>
    public void ShowFxWitchRevival()
    {
        // Does not stop a tombstone timer that already runs; ShowTombstoneAfterDead checks isDead
        // for that reason.
        isDead = false;
        PlayFor(Constant.Path_WithHeal_Prefab, ReviveSeconds);
    }

    private void SetUIPlayerDeadIfNeeded(PlayerInfoData row)
    {
        // Only a change counts. Rows with alive 0, 0 and 1 for a living player give one death,
        // then nothing, then one revival.
        if (!isDead && row.alive == 0)
        {
            SetUIPlayDead(row);
            _ingameDataAdmin.lsSeatDeadInPhase.Add(playerData.seatIdx);
        }
        else if (isDead && row.alive == 1)
        {
            MediumRevival();
            Tell(Utilities.GetLocalizeParameter(Utilities.GetLocalize("CAME_BACK"), Mention), InGameLogChatType.announceRevive);
            Love.HideLove();
            Sounds.PlaySound(AUDIOLIST.medium_revive);
        }
    }

    private void SetUIPlayDead(PlayerInfoData row)
    {
        var cause = (DeathCause)row.deadCause;
        _deadData = new DeadData { deathCause = cause, gameStage = row.deadStage, numberTime = row.deadAtIteration };
        isDead = true;
        _goNap.SetActive(false);
        Marks.HideSilence();
        Marks.ShowBomb();
        if (cause == DeathCause.BomberTriggerBomb)
            Marks.RemoveBombAfterTrigger();
        Answers.OnHideResponseTarget();
        Aiming.HideHintTargetAbility();
        Votes.DisableAbilityVillageVoting();
        // The notice waits until the game goes on, so the state is checked again then. The own
        // player must still live, and the target must be cleared (-1) or still be this seat.
        // Whoever has chosen another seat meanwhile is told nothing.
        if (_ingameDataAdmin.persistentTargetSeat == playerData.seatIdx)
            _ingameEventManager.WhenItGoesOn(() =>
            {
                if (_ingameDataAdmin.playerControllerMine is { isDead: false }
                    && (_ingameDataAdmin.persistentTargetSeat == -1 || _ingameDataAdmin.GetSeat(_ingameDataAdmin.persistentTargetSeat) == this))
                    Notices.Show("PERSISTENT_TARGET_DEAD");
            });
        // Not awaited: with a blaster's bomb the lines below run while it is still flying.
        ShowFxAndAnimationDead(cause);
        _ingameDataAdmin.lsSeatDead.Add(playerData.seatIdx);
        var colour = Utilities.ToRGBHex(_chatInGameColorSetting.announceDeathColor.colorValue);
        Tell($"<color={colour}><b>{Title}</b>: {Utilities.GetLocalize(cause.ToString())}</color>", InGameLogChatType.announceDeath);
        if (isMine)
        {
            TrackKilledEvent();
            PopupManager.StopTelling(Utilities.GetLocalize("SERVER_MESSAGE_IDLE"));
            GameWorld.Instance.gameTutorialController.TutorialReset();
            GameWorld.Instance.gameAbilityController.SetUIButtonAbility(_ingameDataAdmin.gameStage);
            if (!IsPast)
                _ingameEventManager.ShowFxMeDead();

            // nobody has killed the player: this needs a word
            if (cause == DeathCause.Root && !_pWFManager.IsFriend())
                Popups.ShowPopupGenericInfo(Utilities.GetLocalize(IsPast ? "REMOVED_AWAY" : "REMOVED_IDLE"));
        }

        if (!IsPast)
            Later(ShowInfoDeadClicked, InfoDelaySeconds);
    }

    private async void ShowFxAndAnimationDead(DeathCause deathCause)
    {
        if (_goCurtainFirstNight.Object.ActiveSelf)
            HideCurtainFirstNight();
        _isHideIconOnAnimDead = false;
        if (IsPast)
        {
            ShowDeadLook(true);
            return;
        }

        // After a miss, death holds the usual bite, so the error is logged and the death is shown
        // all the same.
        if (!DeathEffects.TryFind(deathCause, out var death))
            Log.Error(TAG, $"null death cause: {deathCause}");
        if (!_isAnimationDead)
        {
            if (deathCause == DeathCause.GunnerShootArmorMan)
            {
                // the shot would tell who it hits
                _isHideIconOnAnimDead = true;
                _goMaskRoleRevealed.SetActive(false);
            }

            if (deathCause == DeathCause.BlasterBombExploded)
                await ThrowBombHere();
            // The seat may be gone after the wait for the bomb.
            if (!this.Exists())
                return;
            _goDeadFx = Assets.LoadSceneObject(death.Effect, _tfAnimation);
            _isAnimationDead = true;
        }

        DeathEffects.GiveVoice(_goDeadFx, playerData.gender);
        // The effect stays until then: 2.2 seconds for most causes, 3.5 for a shot at the armor
        // man.
        Later(ShowTombstoneAfterDead, death.Seconds);
    }

    // whoever had the bomb before has passed it on
    private async Task ThrowBombHere()
    {
        var previous = _ingameDataAdmin.previousBlasterBombHolderIndex;
        // No flight if the bomb was at this seat before, or if the earlier seat is not found.
        if (previous != playerData.seatIdx && _ingameDataAdmin.GetSeat(previous) is { } from)
            await from.Throw(DeathEffects.ThrownBomb, this);
    }

    private void ShowTombstoneAfterDead()
    {
        if (_goDeadFx.Exists())
            Assets.UnloadSceneObject(_goDeadFx);
        _goDeadFx = null;
        // Brings back the icon that was hidden for the shot, then runs what was put off until it
        // shows. The action is cleared so that it does not run at a later death.
        if (_isHideIconOnAnimDead)
        {
            _isHideIconOnAnimDead = false;
            _goMaskRoleRevealed.SetActive(true);
            _onShowIconAfterDead?.Invoke();
            _onShowIconAfterDead = null;
        }

        // The player may have been saved while the effect played, and then gets no tombstone.
        if (isDead)
            ShowDeadLook(true);
    }

    private void ShowDeadLook(bool dead)
    {
        _goSkin.Object.SetActive(!dead);
        _goDead.Object.SetActive(dead);
        _deadGradient.SetActive(dead);
        if (dead)
            Aiming.ActiveButtonAbilityOtherPlayer(false);
    }

    /// <summary>Shows how the player died, or hides it again.</summary>
    private void ShowInfoDeadClicked()
    {
        if (!isDead || _deadData is not { } death)
            return;
        _goDeadInfo.SetActive(!_goDeadInfo.ActiveSelf);
        // For this cause the text itself mentions the player, so the separate name is hidden.
        var hasLeft = death.deathCause == DeathCause.Suicidal;
        _txtName.Object.SetActive(!hasLeft);
        var cause = hasLeft
            ? Utilities.GetLocalizeParameter(Utilities.GetLocalize("SUICIDE_SELF"), Mention)
            : Utilities.GetLocalize(death.deathCause.ToString());

        // "DAY" is the unit of a time
        var stage = death.gameStage == TimeSystem.Stage.Day ? "Day" : death.gameStage.ToString().ToUpperInvariant();
        // TrimEnd drops a space at the end of the translated stage, which would otherwise stand
        // twice before the number.
        _txtCulprit.Value = $"{cause}\n <color=yellow>{Utilities.GetLocalize(stage).TrimEnd()} {Number(death.numberTime)}</color>";
    }

    private void TrackKilledEvent()
    {
        var (night, day, player) = (_ingameDataAdmin.numberNight, _ingameDataAdmin.numberDay, Admin.playerData);
        // Both counters at 0 mean the first night; night 0 with day 1 means the first day. Later
        // deaths send only the general event below.
        if (_trackingNewUser.IsShouldTrack && night == 0 && day is 0 or 1)
            _trackingNewUser.TrackNewUserRepeatEvent(day == 0 ? TrackingEventName.Z_DIE_NIGHT_1 : TrackingEventName.Z_DIE_DAY_1, player.TotalMatch + 1);
        var battle = GameManager.battleType;
        TrackingService.LogEvent(TrackingEventName.INGAME_KILLED_EVENT, TrackingService.BuildMatchScreenParameter(
            player, night + 1, day, Utilities.GetGameCommunicationType(battle), Utilities.GetGameMode(battle)));
        // Adds an event with the total in its name, up to and including 20. The invariant format
        // keeps the name the same in every culture.
        if (player.TotalMatch <= MatchesCounted)
            TrackingService.LogEvent(FormattableString.Invariant($"{TrackingEventName.INGAME_KILLED_EVENT}_{player.TotalMatch}"));
    }

    private void MediumRevival()
    {
        isDead = false;
        _isAnimationDead = false;
        // A timer left running would belong to the old death and could act on the next one. As the
        // tombstone step no longer comes, its effect is unloaded here.
        Cancel(ShowTombstoneAfterDead);
        Cancel(ShowInfoDeadClicked);
        _goDeadInfo.SetActive(false);
        if (_goDeadFx.Exists())
            Assets.UnloadSceneObject(_goDeadFx);
        ShowDeadLook(false);
        Marks.ShowBomb();
        Marks.BreakTies();
        Presence.ShowFigure();
        if (deadCard is not null)
            deadCard.isDead = false;
        deadCard = null;
        PlayFor(Constant.PATH_MEDIUM_FX_PREFAB, ReviveSeconds);
    }

    private void PlayFor(string effect, float seconds)
    {
        if (IsPast)
            return;
        var made = Assets.LoadSceneObject(effect, _tfEffect);
        // Removal is only scheduled, so the caller goes on while the effect plays.
        Assets.UnloadSceneObject(made, fadeSeconds: 0, delaySeconds: seconds);
    }

    /// <summary>Lets something fly from this seat to another one.</summary>
    internal async Task Throw(string thing, PlayerController to)
    {
        // Returns a finished task, so a caller that waits goes straight on.
        if (IsPast)
            return;
        var arrived = new TaskCompletionSource();
        var made = Assets.LoadSceneObject(thing, UtilityUI.canvasMainTf!, isAnimationScale: false);
        if (made.Get<ThrowItemPrefab>() is not { } flying)
            return;
        flying.SetData(Box, to.Box, () => arrived.TrySetResult());
        // Whichever comes first, the arrival or 10 seconds, ends the wait, so a thing that never
        // arrives cannot hold up the death or the handover. Both may fire; TrySetResult ignores
        // the second, where SetResult would throw.
        Later(() => arrived.TrySetResult(), LongestFlightSeconds);
        await arrived.Task;
    }
}
