namespace Duskhollow;

// What the player owns more than once.
public sealed partial class InventoryViewController
{
    [FromTemplate] private Button infoBtn = null!;

    /// <summary>Offers to turn the spare copies into fragments.</summary>
    public void ShowInfoInventoryPopup()
    {
        var popup = Popups.ShowPopup<InfoInventorySkinPopup>(Constant.PATH_INVENTORY_INFO_POPUP, UtilityUI.canvasOverlayTf!);
        popup.SetData(_inventoryManager, GetAllSkinForSell(), SellSkinSuccess);
    }

    /// <summary>Copies of the records that count only the spares, the rarest first. The service takes all of them, whatever shop is open.</summary>
    private static List<ItemSkin> GetAllSkinForSell()
    {
        var spares = Utilities.DeserializeObject<List<ItemSkin>>(Utilities.SerializeObject(GlobalData.Get<List<ItemSkin>>()?.FindAll(static skin => skin.quantity > 1) ?? [])) ?? [];
        foreach (var skin in spares)
            skin.quantity--;
        return [.. spares.OrderByDescending(static skin => skin.rarity)];
    }

    private void SellSkinSuccess()
    {
        var counts = GlobalData.Get<InventoryData>() ?? [];
        foreach (var skin in GlobalData.Get<List<ItemSkin>>() ?? [])
        {
            // the clan's things aren't sold
            if (skin.shopType == ShopType.Clan)
                continue;
            if (counts.ContainsKey(skin.item_id))
                counts[skin.item_id] = 1;
            if (skin.is_owned)
                skin.quantity = 1;
        }

        GlobalData.Set(counts);
        tableView.RefreshActiveCellViews();
    }
}
