/*
 * Shows counted gifts and answers their taps. CountedInBag.SetData fills the cell and keeps the
 * item and manager data for OnItemClicked in the subclasses, so it has to run before a tap. A clan
 * box hands its action back to the cell, while an attractive gift opens a popup itself and never
 * calls the callback.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Gifts that lie in a bag with their number. What a tap does differs.</summary>
public abstract class CountedInBag : IBaseItemBag
{
    public BagItemUiData? Item { get; set; }

    protected IBaseItemBag.RequireManagerData _requireManagerData { get; private set; } = null!;

    public virtual void SetData(BagItemUiData item, IBaseItemBag.Cell cell, IBaseItemBag.RequireManagerData requireManagerData, bool isOwned)
    {
        (Item, _requireManagerData) = (item, requireManagerData);
        cell.ZodiacBox.Object.SetActive(false);
        cell.Gender.Object.SetActive(false);
        // Grouped by the current culture, without decimals: 1200 reads 1,200 in US English.
        cell.Quantity.Value = item.quantity.ToString("N0", CultureInfo.CurrentCulture);
        cell.Icon.Sprite = requireManagerData.assetsManager.GetIcon(item.itemId.ToLowerInvariant());
    }

    public abstract void OnItemClicked(Action<ItemBagActionCbParam> callback);
}

/// <summary>Gifts for the members of the clan.</summary>
public sealed class ClanGiftBoxItemInBag : CountedInBag
{
    public override void OnItemClicked(Action<ItemBagActionCbParam> callback) => callback(new() { action = ItemBagAction.UseClanGiftBox });
}

/// <summary>An event's gifts for somebody one likes. A tap tells of the event.</summary>
public sealed class AttractiveGiftBoxItemInBag : CountedInBag
{
    public override void OnItemClicked(Action<ItemBagActionCbParam> callback)
    {
        // The first gift whose event id occurs in the item's id wins. Gifts with an empty event id
        // are passed over, since Contains would find an empty string in any id.
        var gift = GlobalData.Get<Dictionary<string, AttractiveGiftItem>>()?.Values.FirstOrDefault(gift => gift.eventId is { Length: > 0 } id && Item!.itemId.Contains(id));
        if (gift is null)
            Log.Error(nameof(AttractiveGiftBoxItemInBag), $"OnItemClicked: id={Item!.itemId} not found any gift associated with it");
        else
            _requireManagerData.popupManager.ShowPopup<AttractiveGiftEventInfoPopup>(UtilityUI.LowPopupContainerTf!).SetData(gift, false);
    }
}
