/*
 * Fills a bag cell for a gift box and, on a tap, opens the popup about the event it belongs to.
 * SetData has to come first, because OnItemClicked reads the item and the popup manager that it
 * stores.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Gifts won in an event, waiting to be given. A tap tells about them.</summary>
public sealed class AttractiveGiftBoxItemInBag : IBaseItemBag
{
    private const string TAG = nameof(AttractiveGiftBoxItemInBag);

    private IBaseItemBag.RequireManagerData _requireManagerData = null!;

    public BagItemUiData? Item { get; set; }

    public void SetData(
        BagItemUiData item, ZodiacGiftBoxController zodiacGiftBoxController, Image iconImg, Image bgImg, Image genderImg, Text quantityTxt, Image badgeRank, Image badgeIcon, Button infoBadgeBtn,
        IBaseItemBag.RequireManagerData requireManagerData, bool isOwned)
    {
        (Item, _requireManagerData) = (item, requireManagerData);
        // The views belong to the caller's cell, so the ones that a gift box has no use for are
        // switched off.
        zodiacGiftBoxController.Object.SetActive(false);
        genderImg.Object.SetActive(false);
        quantityTxt.Value = item.quantity.ToString("N0", CultureInfo.CurrentCulture);
        iconImg.Sprite = requireManagerData.assetsManager.GetIcon(item.itemId.ToLowerInvariant());
    }

    public async void OnItemClicked(Action<ItemBagActionCbParam> callback)
    {
        // The item id only has to contain the event id, and the first match in the catalogue wins.
        // Gifts without an event are skipped, since an empty id is contained in every string.
        if (PlayerAttractiveGiftUtility.Catalogue.Values.FirstOrDefault(gift => gift.eventId != "" && Item!.itemId.Contains(gift.eventId, StringComparison.Ordinal)) is { } gift)
            (await _requireManagerData.popupManager.ShowPopup<AttractiveGiftEventInfoPopup>(UtilityUI.LowPopupContainerTf!)).SetData(gift, false);
        else
            Log.Error(TAG, $"OnItemClicked: id={Item!.itemId} not found any gift associated with it");
    }
}
