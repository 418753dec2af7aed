namespace Duskhollow;

/// <summary>The bomber's bombs, which lie still, and the blaster's, which goes from hand to hand.</summary>
public sealed class SeatBombs : SeatPart
{
    [FromTemplate] private Button _btnShowPassBombUI = null!;
    [FromTemplate] private SceneObject _goBombHolderNotify = null!;
    [FromTemplate] private SceneObject _goBombHolder = null!;

    /// <summary>Whether the own player can pass the bomb on from here.</summary>
    internal bool OffersBomb => _btnShowPassBombUI.Object.ActiveSelf;

    public void OnBomberData(PlayerBomberData row)
    {
        if (row.seatIndex != playerData.seatIdx || row.infectedAbility == -1)
            return;
        Seat.Marks.Take(SeatMarks.Source.Bomber, (Ability.Code)row.infectedAbility == Ability.Code.BomberPlaceBomb ? [Ability.Code.BomberPlaceBomb] : null);
    }

    /// <summary>The bomb comes to this seat, through the air when somebody had it before.</summary>
    public async void ShowBlasterBombHolderUI(PlayerController? from)
    {
        playerData.isBlasterBombHolder = true;
        if (from is not null)
            await from.Throw(Constant.PATH_BLASTER_BOMB_THROW_PREFAB, Seat);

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
        if (isDead || Seat == pcMine || !pcMine.playerData.isBlasterBombHolder)
            return;
        Seat.Aiming.ShowHintTargetAbility(RoleCode.Blaster);
        Seat.Aiming.AddEventAbilityBtn(() => Seat.Aiming.Ask("DES_BLASTER_BOMB_HOLDER_PASS_BOMB", () => _ingameEventManager.BlasterBombHolderPassBombRequest(playerData.seatIdx)));
    }

    private void SetupBlasterBombHolderUI()
    {
        _goBombHolder.SetActive(true);
        var mayPass = isMine && !_pWFManager.IsFriend();
        _goBombHolderNotify.SetActive(mayPass);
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
