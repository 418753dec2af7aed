/*
 * Shows the bombs at a seat and lets the blaster's bomb be passed on. OnBomberData takes the
 * bomber's rows into the seat's infected abilities, and RemoveBombAfterTrigger takes the bomb out
 * again. For the blaster's bomb, ShowBlasterBombHolderUI lets it fly in from the last holder and
 * then shows it. The own player's button leads to ShowBlasterBombHolderPassTarget on the other
 * seats, where a confirmed choice sends the request.
 */
namespace Duskhollow;

// The bomber's bombs, which lie still, and the blaster's, which goes from hand to hand.
public sealed partial class PlayerController
{
    [FromTemplate] private Button _btnShowPassBombUI = null!;
    [FromTemplate] private SceneObject _goBombHolderNotify = null!;
    [FromTemplate] private SceneObject _goBombHolder = null!;

    public void OnBomberData(PlayerBomberData row)
    {
        // Rows for other seats are skipped, and -1 leaves the seat's abilities as they are.
        if (row.seatIndex != playerData.seatIdx || row.infectedAbility == -1)
            return;
        Refill(_lsBomberInfected, (Ability.Code)row.infectedAbility == Ability.Code.BomberPlaceBomb ? [Ability.Code.BomberPlaceBomb] : null);
        CheckMergeInfected();
    }

    public void RemoveBombAfterTrigger()
    {
        _lsBomberInfected.Clear();
        // Only the bomb is taken out of the merged list, so abilities from other sources stay.
        _lsInfected.RemoveAll(static ability => ability == Ability.Code.BomberPlaceBomb);
        SetPlacedBombTarget(false);
    }

    /// <summary>The bomb comes to this seat, from whoever had it.</summary>
    public async void ShowBlasterBombHolderUI(int newBlasterBombHolderIndex)
    {
        // Set before the flight, so that a call made while the bomb is in the air can clear it and
        // the check after the wait sees that.
        playerData.isBlasterBombHolder = newBlasterBombHolderIndex == playerData.seatIdx;
        if (!playerData.isBlasterBombHolder)
        {
            HideBlasterBombHolderUI();
            return;
        }

        // The shared index still names the last holder here, so it must be read before it is
        // overwritten below. No flight is shown if that seat is not found or is this one.
        if (_ingameDataAdmin.GetSeat(_ingameDataAdmin.blasterBombHolderIndex) is { } from && from != this)
            await from.Throw(Constant.PATH_BLASTER_BOMB_THROW_PREFAB, this);
        _ingameDataAdmin.blasterBombHolderIndex = playerData.seatIdx;

        // it may have been passed on, or gone off, while it flew
        if (this.Exists() && playerData.isBlasterBombHolder)
            SetupBlasterBombHolderUI();
    }

    public void HideBlasterBombHolderUI()
    {
        playerData.isBlasterBombHolder = false;
        _btnShowPassBombUI.ClearClicked();
        _btnShowPassBombUI.Object.SetActive(false);
        _goBombHolderNotify.SetActive(false);
        _goBombHolder.SetActive(false);
    }

    /// <summary>Whoever holds the bomb may hand it to any other living player.</summary>
    public void ShowBlasterBombHolderPassTarget(PlayerController pcMine)
    {
        // This seat is the one that would receive the bomb, and pcMine the one that gives it away.
        if (isDead || this == pcMine || !pcMine.playerData.isBlasterBombHolder)
            return;
        ShowHintTargetAbility(RoleCode.Blaster);
        AddEventAbilityBtn(() => _popupManager.ShowPopupGenericConfirm(
            Utilities.GetLocalize("DES_BLASTER_BOMB_HOLDER_PASS_BOMB"),
            () =>
            {
                // This only sends the request; the holder's flag and the shown bomb are not
                // touched here.
                _ingameEventManager.BlasterBombHolderPassBombRequest(playerData.seatIdx);
                _ingameEventManager.EndChoice();
            },
            "NOTICE",
            _ingameEventManager.HideHintTargetAllPlayer));
    }

    private void SetupBlasterBombHolderUI()
    {
        _goBombHolder.SetActive(true);
        // Everyone sees who holds the bomb, but only the holder gets the button, and not while
        // watching a friend.
        var mayPass = isMine && !_pWFManager.IsFriend();
        _goBombHolderNotify.SetActive(mayPass);
        // Without this, a second setup would add another handler, and one tap would run both.
        _btnShowPassBombUI.ClearClicked();
        _btnShowPassBombUI.Object.SetActive(mayPass);
        if (mayPass)
            _btnShowPassBombUI.Clicked += () =>
            {
                _goBombHolderNotify.SetActive(false);
                _ingameEventManager.OnShowBlasterBombHolderPassBombTarget();
            };
    }
}
