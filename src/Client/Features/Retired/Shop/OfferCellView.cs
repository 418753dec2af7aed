/*
 * Draws one pack with its rewards and price, and lets the player take it. A locked cell answers
 * with a notice, a free pack is requested from the store service, and a paid one goes through
 * BuyIAPPackPopup. Both ways end in OnBuySuccess, which records the purchase and raises
 * onUnlockOffer. SetData locks the cell, and its owner calls HideLock when its turn comes.
 */
namespace Duskhollow;

/// <summary>One pack of a chain. Only the first one can be taken.</summary>
public sealed class OfferCellView : Component
{
    [FromTemplate] private Row _rewards = null!;
    [FromTemplate] private Pattern<RewardCell> _rewardCell = null!;
    [FromTemplate] private SceneObject _goClaimed = null!;
    [FromTemplate] private SceneObject _goLock = null!;
    [FromTemplate] private Text _txtDescription = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Button _btnUnlock = null!;

    private ItemShop pack = new();

    /// <summary>The pack was taken.</summary>
    public event Action<OfferCellView>? onUnlockOffer;

    /// <summary>
    /// Goes by the uid alone; a missing uid counts as paid.
    /// </summary>
    private bool IsFree => pack.uid?.Contains("free") == true;

    public void SetData(ItemShop offerData)
    {
        pack = offerData;
        _goLock.SetActive(true);
        _txtDescription.Object.SetActive(false);
        foreach (var reward in SpecialOfferManager.RewardsOf(pack))
            _rewardCell.Copy(_rewards).SetData(reward, Assets, false);
        _txtPrice.Value = IsFree ? Utilities.GetLocalize("GET_FREE") : Utilities.GetPriceLocalize(pack.uid ?? "");
    }

    public void HideLock() => _goLock.SetActive(false);

    protected override void OnCreate()
    {
        _goClaimed.SetActive(false);
        _btnUnlock.Clicked += BtnUnlock_OnClicked;
    }

    private async void BtnUnlock_OnClicked()
    {
        // The lock object is itself the state: hiding it is what allows the purchase.
        if (_goLock.ActiveSelf)
        {
            Notices.Show("notice_offer_mystery");
            return;
        }

        if (!IsFree)
        {
            Sounds.PlaySound(AUDIOLIST.btn_tap);
            BuyIAPPackPopup.Open(pack, OnBuySuccess);
            return;
        }

        // Off during the request, so that a second click can't ask for the same reward again.
        _btnUnlock.Interactable = false;
        // No service counts as a refusal and leads to the same notice.
        var isTaken = IAPManager.Instance.Service is { } store && await store.RequestFreeReward(pack.uid ?? "");
        if (isTaken)
            OnBuySuccess();
        else
            Notices.Show("BUY_FAILED");
        // The cell may have been destroyed while the answer was awaited.
        if (this.Exists())
            _btnUnlock.Interactable = true;
    }

    private void OnBuySuccess()
    {
        // Recorded before the listeners hear of it, as they may remove this cell.
        SpecialOfferManager.NotePurchase(pack);
        onUnlockOffer?.Invoke(this);
    }
}
