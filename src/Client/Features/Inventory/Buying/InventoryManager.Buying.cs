namespace Duskhollow;

// Skins for gold and gems.
public sealed partial class InventoryManager
{
    /// <summary>Buys skins. The caller has looked whether the player can pay; a failure is told here.</summary>
    /// <param name="currency">Gems or winter's sweets for all at once, or gold one by one.</param>
    public async Task<bool> BuyItemById(IReadOnlyList<ItemSkin> skins, string currency)
    {
        var bought = false;
        if (currency == Currency.GOLD)
        {
            bought = await BuyForGold(skins);
        }
        else
        {
            // the service knows the prices
            if (currency is Currency.GEM or Currency.CANDY)
                bought = !(await Waiting.For(Playfab.ApiService.PurchaseListItem([.. skins.Select(skin => new ItemPurchaseRequest(skin.item_id, 1, skin.price_gem, currency))]))).HasError;
            if (!bought)
                Notices.Show("BUY_FAILED", 1.5f);
        }

        if (!bought)
            return false;
        Log.Info(TAG, "buy item success");
        foreach (var skin in skins)
            UnlockSkinById(skin.item_id);
        if (currency is Currency.GOLD or Currency.GEM)
            Playfab.PlayerService.WritePlayerEvent("PlayerActionEvent", new()
            {
                ["quest_type"] = currency == Currency.GOLD ? "BuySkinByGold" : "BuySkinByGem",
                ["action_number"] = 1,
            }).Forget();
        return true;
    }

    /// <summary>Buys one thing of the day's shop for gold; the answer is empty, or says what went wrong.</summary>
    public async Task<string> BuyItemInDailyShop(string itemId)
    {
        var response = await Waiting.For(Playfab.ApiService.BuyItemShopDaily(itemId));
        return !response.HasError ? "" : response.result?.message is { Length: > 0 } message ? message : response.error;
    }

    private async Task<bool> BuyForGold(IReadOnlyList<ItemSkin> skins)
    {
        var failures = 0;
        foreach (var skin in skins)
        {
            if (await BuyItemInDailyShop(skin.item_id) is not { Length: > 0 } reason)
                continue;
            failures++;
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOWN") + "\n" + Utilities.GetLocalize(reason));
        }

        return failures == 0;
    }
}
