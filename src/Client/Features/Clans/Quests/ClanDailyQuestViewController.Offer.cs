/*
 * Shows the day's gem pack and sells it. ShowOffer, called by UpdateUI on every redraw, looks up
 * the shop item and the pack's contents by the same pack id, keeps both in fields and switches the
 * widgets by status. A click reads the status from Today but takes the item and contents from
 * those fields, so no sale starts before ShowOffer has found them. Sell opens the purchase popup,
 * whose callback marks the pack claimed and redraws.
 */
namespace Duskhollow;

// A pack of clan gems for real money, for those who have done enough today.
public sealed partial class ClanDailyQuestViewController
{
    [FromTemplate] private SceneObject _goInfo = null!;
    [FromTemplate] private SceneObject _goClaimed = null!;
    [FromTemplate] private SceneObject _goDiscount = null!;
    [FromTemplate] private SceneObject _imgLocked = null!;
    [FromTemplate] private SceneObject _imgBtnLocked = null!;
    [FromTemplate] private SceneObject _imgBtnUnlocked = null!;
    [FromTemplate] private Button _btnBuy = null!;
    [FromTemplate] private Text _txtReward = null!;
    [FromTemplate] private Text _txtBonus = null!;
    [FromTemplate] private Text _txtPackRemainTime = null!;
    [FromTemplate] private Text _txtDesc = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Text _txtDiscount = null!;

    private ClanDailyOfferPackData? offerPackData;
    private ItemShop? offerPackItemData;

    private void ShowOffer(PlayerClanDailyOfferPackData offer)
    {
        offerPackItemData = GlobalData.Get<ShopIAP>()?.lsShopPack?.Find(pack => pack.uid == offer.packId);
        offerPackData = clanQuestV2Setting.lsClanDailyOfferPack.Find(pack => pack.offerPackId == offer.packId);
        var status = offer.status;
        if (offerPackData is null || offerPackItemData is null)
        {
            // A pack missing from either list shows as locked whatever the player's status says.
            // The texts keep their former values, and the price stays hidden because it shows only
            // while open.
            Log.Error(TAG, $"SetData: SofferPackId={offer.packId} NOT FOUND !!!");
            status = ClanDailyOfferPackStatus.Locked;
        }
        else
        {
            _txtPrice.Value = Utilities.GetPriceLocalize(offer.packId);
            _txtReward.Value = Utilities.FormatNumberWithCommas(offerPackData.gemClanReward);
            _txtBonus.Value = "+" + Utilities.FormatNumberWithCommas(offerPackData.gemClanPlus);
            // The discount is a fraction: 0.25 shows as 25 and 0.125 as 12.5, with a point as
            // separator in every language.
            _txtDiscount.Value = Utilities.GetLocalize("CLAN_OFFER_PACK_DISCOUNT").Replace("{discount}", System.FormattableString.Invariant($"{offerPackData.discount * 100:0.##}"));
        }

        var (isLocked, isOpen, isClaimed) = (status == ClanDailyOfferPackStatus.Locked, status == ClanDailyOfferPackStatus.Unlocked, status == ClanDailyOfferPackStatus.Claimed);
        _goInfo.SetActive(!isLocked);
        _txtDesc.Object.SetActive(isLocked);
        _imgLocked.SetActive(isLocked);
        // A locked button stays visible, so a click on it can still bring up the locked notice.
        _btnBuy.Object.SetActive(!isClaimed);
        _btnBuy.SetState("silent", isLocked);
        _imgBtnLocked.SetActive(isLocked);
        _imgBtnUnlocked.SetActive(isOpen);
        _txtPrice.Object.SetActive(isOpen);
        _goClaimed.SetActive(isClaimed);
        _goDiscount.SetActive(isOpen);
    }

    private void BtnBuyOfferPack_OnClicked()
    {
        var offer = Today.offerPackData;
        if (offer.status == ClanDailyOfferPackStatus.Claimed)
            Notices.Show("OFFER_PACK_CLAIMED");
        else if (offer.status == ClanDailyOfferPackStatus.Locked || offerPackData is null || offerPackItemData is null)
            Notices.Show("OFFER_PACK_LOCKED");
        else
            Sell(offerPackItemData, offerPackData);
    }

    private void Sell(ItemShop pack, ClanDailyOfferPackData contents)
    {
        // The popup is told the sum under "cg": 500 gems and 50 extra make 550.
        var gems = contents.gemClanReward + contents.gemClanPlus;
        BuyIAPPackPopup.Open(
            pack,
            () =>
            {
                Notices.Show("BUY_SUCCESS");
                // the day may have been read anew meanwhile
                Today.offerPackData.status = ClanDailyOfferPackStatus.Claimed;
                // Only the redraw needs this view; the status and the notification below must go
                // through even if it closed during the purchase.
                if (this.Exists())
                    UpdateUI();
                ClanScreens.World.NotifyInfoChange();
            },
            extraParam: new Dictionary<string, object> { ["pack_id"] = contents.offerPackId, ["clan_id"] = ClanScreens.World.MyClanId },
            dictOverrideReward: new Dictionary<string, int> { ["cg"] = gems });
    }
}
