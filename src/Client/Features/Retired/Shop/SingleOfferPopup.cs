/*
 * Presents the first pack of the single offer with its rewards, price, description and remaining
 * time. SetData fills all of it and subscribes to the offer and the manager, and OnDestroyed
 * detaches again. Buying goes through the manager, whose callback records the purchase and closes
 * the popup. When the offer expires the player gets a message and the popup closes, unless buying
 * has begun.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>A pack that is offered to this player alone.</summary>
public sealed class SingleOfferPopup : BasePopup
{
    [FromTemplate] private Row _rewards = null!;
    [FromTemplate] private Pattern<RewardCell> _rewardCell = null!;
    [FromTemplate] private Button _btnBuy = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Text _txtDescription = null!;
    [FromTemplate] private Text _txtRemainTime = null!;

    private SpecialOfferManager? manager;
    private SpecialOfferModel? offer;
    /// <summary>
    /// Set by the click on the buy button, so that an offer running out during the payment doesn't
    /// close the popup under it.
    /// </summary>
    private bool isBuying;

    public void SetData(SpecialOfferManager specialOfferManager)
    {
        manager = specialOfferManager;
        offer = manager.GetOffer(SpecialOfferType.SINGLE_OFFER);
        // A missing offer or an empty list ends here, before anything is subscribed or filled in.
        if (offer is not { LsDetail: [var pack, ..] })
            return;
        offer.onUpdateTime += ShowTime;
        manager.onOfferExpired += OnOfferExpired;
        foreach (var reward in SpecialOfferManager.RewardsOf(pack))
            _rewardCell.Copy(_rewards).SetData(reward, Assets, false);
        Utilities.SetPriceLocalize(pack.uid ?? "", _txtPrice);
        // A number in des is a share and becomes a percentage: "0.25" gives "25" and "0.125" gives
        // "12.5". Other text is shown as it is, and an empty one hides the description.
        var more = double.TryParse(pack.des, CultureInfo.InvariantCulture, out var share) ? (share * 100).ToString("0.##", CultureInfo.InvariantCulture) : pack.des;
        _txtDescription.Object.SetActive(!string.IsNullOrEmpty(more));
        _txtDescription.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("Private_Offer_Desc"), more);
        ShowTime(offer.RemainTime);
        _btnBuy.Clicked += () =>
        {
            isBuying = true;
            manager.BuySingleOffer(pack, () =>
            {
                // Comes before the check, because the purchase must be recorded even if the popup
                // is gone by then.
                SpecialOfferManager.NotePurchase(pack);
                if (this.Exists())
                    Hide();
            });
        };
    }

    protected override void OnDestroyed()
    {
        // Stays null if SetData never ran or the manager had no such offer.
        if (offer is not null)
            offer.onUpdateTime -= ShowTime;
        if (manager is not null)
            manager.onOfferExpired -= OnOfferExpired;
    }

    private void ShowTime(long milliseconds) => _txtRemainTime.Value = SpecialOfferManager.TimeText(milliseconds);

    private void OnOfferExpired(string kind)
    {
        if (!isBuying)
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize("offers_expired"), () => Hide());
    }
}
