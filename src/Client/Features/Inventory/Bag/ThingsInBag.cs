/*
 * Gives three kinds of things in the bag their look and their tap. A cell's list calls SetData
 * first, which fills the cell and keeps the item and the managers; OnItemClicked relies on both.
 * Fragments and gift boxes open popups of their own, while keys, tickets and clan gifts explain
 * themselves in a ConfirmPopup, whose button may report back through the callback.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Fragments, of which outfits are made. A tap shows how many.</summary>
public sealed class FragmentInBag : IBaseItemBag
{
    private IBaseItemBag.RequireManagerData _requireManagerData = null!;

    public BagItemUiData? Item { get; set; }

    public void SetData(BagItemUiData item, IBaseItemBag.Cell cell, IBaseItemBag.RequireManagerData requireManagerData, bool isOwned)
    {
        (Item, _requireManagerData) = (item, requireManagerData);
        // "fragRare" gives "Rare" as the ground. The letters keep the case they have in the id,
        // whereas the icon below is looked up by the whole id in lower case.
        cell.Ground.Sprite = requireManagerData.assetsManager.GetIcon(item.itemId["frag".Length..]);
        cell.Quantity.Value = item.quantity.ToString("N0", CultureInfo.CurrentCulture);
        cell.Icon.Sprite = requireManagerData.assetsManager.GetIcon(item.itemId.ToLowerInvariant());
        cell.Gender.Object.SetActive(false);
        cell.ZodiacBox.Object.SetActive(false);
    }

    /// <summary>
    /// The callback stays unused: combining and upgrading happen in the popup, and the cell is told
    /// nothing.
    /// </summary>
    public void OnItemClicked(Action<ItemBagActionCbParam> callback) =>
        _requireManagerData.popupManager.ShowPopup<ItemInBagPopup>(UtilityUI.canvasOverlayTf!).SetData(Item!);
}

/// <summary>A box with an outfit of a star sign. A tap shows what is in it.</summary>
public sealed class GiftBoxInBag : IBaseItemBag
{
    /// <summary>What comes before the design and the gender.</summary>
    public const string Prefix = "giftbox_zodiac_";

    private IBaseItemBag.RequireManagerData _requireManagerData = null!;

    public BagItemUiData? Item { get; set; }

    public void SetData(BagItemUiData item, IBaseItemBag.Cell cell, IBaseItemBag.RequireManagerData requireManagerData, bool isOwned)
    {
        (Item, _requireManagerData) = (item, requireManagerData);
        cell.Icon.Object.SetActive(false);
        cell.Gender.Object.SetActive(false);
        cell.ZodiacBox.Object.SetActive(true);
        // "giftbox_zodiac_leo2_female" is cut to "leo2" and "female". An id that doesn't leave
        // exactly two parts skips the call, and the box keeps what it showed before.
        if (item.itemId.Replace(Prefix, "").Split('_') is [var variant, var gender])
            cell.ZodiacBox.SetData(variant, gender);
        cell.Ground.Sprite = requireManagerData.assetsManager.GetIcon(nameof(Rarity.Mythical));
        cell.Quantity.Value = "";
    }

    /// <summary>
    /// The callback goes on to the popup, which outlives this tap.
    /// </summary>
    public void OnItemClicked(Action<ItemBagActionCbParam> callback) =>
        _requireManagerData.popupManager.ShowPopup<GiftBoxDetailPopup>(UtilityUI.LowPopupContainerTf!).SetData(Item!, callback);
}

/// <summary>Keys, tickets and gifts for the clan: they are used elsewhere, and a tap leads there.</summary>
public sealed class NonInteractableItemInBag : CountedInBag
{
    public override void SetData(BagItemUiData item, IBaseItemBag.Cell cell, IBaseItemBag.RequireManagerData requireManagerData, bool isOwned)
    {
        // The base runs first, so that the ground set below is the one that stays; clan gifts keep
        // the one they have from the base.
        base.SetData(item, cell, requireManagerData, isOwned);
        if (item.type != BagItemType.CLAN_SUPPORT_GIFT)
            cell.Ground.Sprite = requireManagerData.assetsManager.GetIcon(nameof(Rarity.Epic));
    }

    public override void OnItemClicked(Action<ItemBagActionCbParam> callback)
    {
        var item = Item!;
        // Only keys and battle passes have somewhere to go. The others get a plain OK and a null
        // action, so the callback isn't called for them.
        var leads = item.type is BagItemType.KEY_ITEM or BagItemType.BATTLE_PASS;
        var text = Utilities.GetLocalize(item.type == BagItemType.BATTLE_PASS ? "battle_pass_ticket_desc" : item.itemId + "_desc");
        // A match by id among the clan's gift boxes replaces the text chosen above, whatever the
        // item's type, and fills in the points of that gift.
        if (GlobalData.Get<ClanV2Setting>()?.lsClanGiftBox?.Find(gift => gift.giftId == item.itemId) is { } gift)
            text = Utilities.GetLocalize("support_gift_clan_preview").Replace("{active_point}", gift.actionPoint.ToString(CultureInfo.CurrentCulture));
        var popup = _requireManagerData.popupManager.ShowPopup<ConfirmPopup>(UtilityUI.canvasOverlayTf!);
        popup.SetTitle("NOTICE");
        popup.SetDescription(text);
        popup.SetAlignmentLeftDes();
        popup.SetOkButtonText(Utilities.GetLocalize(leads ? "GO_TO" : "OK"));
        popup.EnableOkButton(leads ? () => callback(new() { action = ItemBagAction.ViewItemInfo }) : null);
        popup.DisableCancelButton();
    }
}
