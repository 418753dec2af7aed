/*
 * Shows the clan's funds and items, and lets those who may decide wear accessories or send gift
 * boxes. SetData fills the header, fetches the inventory and calls LoadData, which lays the result
 * of ItemsOf out in rows and marks what WornBy finds on the clan. A selected item comes back to
 * OnEquipableSelected, which opens either the gift popup or a confirmation that leads to Equip.
 * The gift popup gets SetData as its callback, so the list is read again after a gift is sent.
 */
namespace Duskhollow;

/// <summary>What belongs to the clan as a whole: to wear it, or to send it to everybody.</summary>
public sealed class ClanInventoryViewController : Component
{
    /// <summary>
    /// The order in which ItemsOf sorts the kinds. A kind not named here is not found and goes
    /// after all of these.
    /// </summary>
    private static readonly string[] typeOrder = [BagItemType.CLAN_TAG, BagItemType.CLAN_FRAME, BagItemType.CLAN_BADGE, BagItemType.CLAN_GIFT_BOX, BagItemType.CLAN_SUPPORT_GIFT];

    [FromTemplate] private ClanHeaderCellViewController clanHeaderCellViewController = null!;
    [FromTemplate] private Text txtClanGem = null!;
    [FromTemplate] private Text txtClanActivePoint = null!;
    [FromTemplate] private Text txtClanTrophy = null!;
    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<TripleCellItemBag> tripleCellItemBag = null!;
    /// <summary>
    /// LoadData divides by this, so the template must set it above zero.
    /// </summary>
    [FromTemplate] private int nbOfCellsPerRow;

    private ClanInventory? clanInventory;

    /// <summary>Reads what there is and shows it. When that can't be had, the last list stays.</summary>
    public async void SetData()
    {
        if (ClanScreens.World.clanInfo is not { } clan)
            return;
        clanHeaderCellViewController.SetData(clan, isMyClan: true, isShowBackground: true);
        txtClanGem.Value = Utilities.FormatNumberWithCommas(clan.gemFund);
        txtClanActivePoint.Value = Utilities.FormatNumberWithCommas(clan.clanActivePoint);
        txtClanTrophy.Value = Utilities.FormatNumberWithCommas(clan.clanTrophy);
        await ClanScreens.Wait(async () => clanInventory = await ClanScreens.World.GetClanInventory() ?? clanInventory);
        if (this.Exists())
            LoadData(clan);
    }

    /// <summary>What can be used now, by its kind. Every clan has the plain frame.</summary>
    internal static List<BagItemUiData> ItemsOf(ClanInventory? inventory, long now) =>
    [
        .. (inventory?.inventory ?? [])
            .Select(static item => (Item: item, Ends: ClanInventory.GetItemExpiredTime(item)))
            .Where(entry => entry.Item.RemainingUses is not < 1 && (entry.Ends <= 0 || entry.Ends >= now * 1000))
            .Select(static entry => new BagItemUiData
            {
                itemId = entry.Item.ItemId,
                quantity = entry.Item.RemainingUses ?? 1,
                remainingTime = entry.Ends,
                type = entry.Item.ItemClass,
                isClanInventory = true,
            })
            .Append(new() { itemId = Constant.PATH_DEFAULT_CLAN_FRAME, quantity = 1, type = BagItemType.CLAN_FRAME, isClanInventory = true })
            .OrderBy(static item => Array.IndexOf(typeOrder, item.type) is var place and >= 0 ? place : typeOrder.Length),
    ];

    /// <summary>
    /// An empty frame id means the plain frame is worn, so it is put in the set and gets marked
    /// like any other.
    /// </summary>
    private static HashSet<string> WornBy(Clan clan) =>
        [clan.currentFrame != "" ? clan.currentFrame : Constant.PATH_DEFAULT_CLAN_FRAME, .. clan.lsCurrentTag, .. clan.lsClanBadge.Select(static badge => badge.badgeId)];

    private void LoadData(Clan clan)
    {
        // The time is in seconds; ItemsOf multiplies it by 1000 to compare it with an item's end.
        // An end of zero or less counts as no end. Items with less than one use left are dropped,
        // while an unset number of uses counts as one.
        var items = ItemsOf(clanInventory, Utilities.GetServerEstimateDateTimeAsTimestamp());
        var worn = WornBy(clan);
        var managers = IBaseItemBag.RequireManagerData.Find();
        scroller.Show(
            [.. Enumerable.Range(0, (items.Count + nbOfCellsPerRow - 1) / nbOfCellsPerRow)],
            (row, number) =>
            {
                var first = number * nbOfCellsPerRow;
                row.SetData(items, first, Admin.playerData, OnEquipableSelected, managers, isOwned: true);
                // Cells and items are paired by position, so inactive cells are included to keep
                // the count right. Zip ends with the shorter side, which passes over the spare
                // cells of the last row.
                foreach (var (cell, item) in row.Object.FindAll<CellViewItemBag>(inactive: true).Zip(items.Skip(first)))
                    if (worn.Contains(item.itemId))
                        cell.UseItem();
            },
            tripleCellItemBag);
    }

    private void OnEquipableSelected(ItemBagCallbackParam param)
    {
        if (param is not EquipableSelectCallbackParam { item: { } item })
            return;
        // Asked before the kind is looked at, so it holds for gifts as well as for accessories.
        if (!ClanScreens.MayDecide)
        {
            Notices.Show("CLAN_LEADERS_DECIDE");
            return;
        }

        // Worked out from the clan as it is at the click, since it may have changed after the rows
        // were drawn.
        var isWorn = ClanScreens.World.clanInfo is { } clan && WornBy(clan).Contains(item.itemId);
        switch (item.type)
        {
            case BagItemType.CLAN_GIFT_BOX:
                Popups.ShowPopup<ClanSendGiftToMembersPopup>(UtilityUI.canvasOverlayTf!).SetData(item.itemId, SetData);
                break;
            // The condition covers all three kinds but rules out just one case, taking off the
            // plain frame while it is worn. Anything else worn is taken off, and anything not worn
            // is put on.
            case BagItemType.CLAN_BADGE or BagItemType.CLAN_FRAME or BagItemType.CLAN_TAG when !isWorn || item.itemId != Constant.PATH_DEFAULT_CLAN_FRAME:
                Popups.ShowPopupGenericConfirm(
                    Utilities.GetLocalize(isWorn ? "CLAN_TAKE_OFF_DESC" : "CLAN_EQUIP_BADGE_DESC"),
                    () => ClanScreens.Wait(() => Equip(item.itemId, isRemove: isWorn)).Forget(),
                    "NOTICE");
                break;
        }
    }

    private static async Task Equip(string itemId, bool isRemove)
    {
        if (await ClanScreens.World.ChangeClanAccessory(itemId, isRemove))
            await ClanScreens.ReadAnew();
        else
            Notices.Show("CLAN_EQUIP_BADGE_FAIL");
    }
}
