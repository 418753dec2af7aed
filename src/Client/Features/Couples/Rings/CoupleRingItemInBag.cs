/*
 * Draws a ring in a bag cell and, when a ring of the player's own is tapped, opens the proposal
 * popup for it.
 */
namespace Duskhollow;

/// <summary>A ring. In the player's own bag a tap begins a proposal; in a couple's collection it only tells its worth.</summary>
public sealed class CoupleRingItemInBag : IBaseItemBag
{
    private IBaseItemBag.RequireManagerData _requireManagerData = null!;

    public BagItemUiData? Item { get; set; }

    /// <summary>
    /// Looks the ring up by its id in lower case; null when the ring data is not loaded or lacks
    /// the id. Item must be set first.
    /// </summary>
    private CoupleRingItem? Ring => GlobalData.Get<Dictionary<string, CoupleRingItem>>()?.GetValueOrDefault(Item!.itemId.ToLowerInvariant());

    public void SetData(BagItemUiData item, IBaseItemBag.Cell cell, IBaseItemBag.RequireManagerData requireManagerData, bool isOwned)
    {
        (Item, _requireManagerData) = (item, requireManagerData);
        cell.ZodiacBox.Object.SetActive(false);
        cell.Gender.Object.SetActive(false);
        cell.Ground.Sprite = requireManagerData.assetsManager.GetIcon("frame_small_" + (Rarity)item.rare);
        // A ring in a couple's collection shows its love points, or 0 if unknown; one in the
        // player's bag shows how many there are.
        cell.Quantity.Value = Utilities.FormatNumberWithCommas(item.isClanInventory ? Ring?.lovePoint ?? 0 : item.quantity);
        cell.Icon.Sprite = requireManagerData.assetsManager.GetIcon(item.itemId.ToLowerInvariant());
    }

    public void OnItemClicked(Action<ItemBagActionCbParam> callback)
    {
        if (Item is not { isClanInventory: false } item || Ring is not { } ring)
            return;
        // The bag is told to use up one ring only after the proposal has been sent, not when the
        // popup opens.
        _requireManagerData.popupManager.ShowPopup<SendProposalPopup>(Constant.PATH_SEND_PROPOSAL_POPUP, UtilityUI.LowPopupContainerTf!).SetData(
            ring, () => callback(new UseItemCbParam { action = ItemBagAction.UseCoupleRing, quantityUse = 1, itemId = item.itemId, itemType = item.type }));
    }
}
