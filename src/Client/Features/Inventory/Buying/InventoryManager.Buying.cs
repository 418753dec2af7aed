namespace Duskhollow;

// Skins for gold and gems.
public sealed partial class InventoryManager
{
    /// <summary>Buys skins. The caller has looked whether the player can pay; a failure is told here.</summary>
    /// <param name="currency">Gems or the money of a season for all at once, or gold one by one.</param>
    public async void BuyItemById(IReadOnlyList<ItemSkin> skins, string currency, Action? cbSuccess, Action? cbFailed)
    {
        var bought = currency switch
        {
            Currency.GEM or Currency.CANDY or Currency.PEARL => await BuyAtOnce(skins, currency),
            Currency.GOLD => await BuyForGold(skins),
            _ => false,
        };
        if (!bought)
        {
            // for gold each skin has said it for itself
            if (currency != Currency.GOLD)
                TellFailure();
            cbFailed?.Invoke();
            return;
        }

        Log.Info(TAG, "buy item success");
        foreach (var skin in skins)
            UnlockSkinById(skin.item_id);
        cbSuccess?.Invoke();
        if (currency is not (Currency.GOLD or Currency.GEM))
            return;
        await _playfabManager.PlayerService.WritePlayerEvent("PlayerActionEvent", new()
        {
            ["quest_type"] = currency == Currency.GOLD ? "BuySkinByGold" : "BuySkinByGem",
            ["action_number"] = 1,
        });
    }

    /// <summary>Buys one thing of the day's shop for gold; the answer is empty, or says what went wrong.</summary>
    public async Task<string> BuyItemInDailyShop(string itemId)
    {
        UtilityUI.ShowLoadingWaiting(true);
        try
        {
            var response = await _playfabManager.ApiService.BuyItemShopDaily(itemId);
            return !response.HasError ? "" : response.result?.message is { Length: > 0 } message ? message : response.error;
        }
        finally
        {
            UtilityUI.ShowLoadingWaiting(false);
        }
    }

    /// <summary>The event of which this shop was part is over: nothing can be bought there.</summary>
    public void BuyHalloweenSkin(Action? cbFailed)
    {
        TellFailure();
        cbFailed?.Invoke();
    }

    /// <summary>Buys skins for the money of the running season.</summary>
    public void BuyNoelSkin(IReadOnlyList<ItemSkin> skins, Action? cbSuccess, Action? cbFailed) =>
        BuyItemById(skins, GameInstaller.Instance.GetManager<GameManager>().eventData.currencyName1, cbSuccess, cbFailed);

    private static void TellFailure() =>
        Notices.Show("BUY_FAILED", 1.5f);

    // the service knows the prices
    private async Task<bool> BuyAtOnce(IReadOnlyList<ItemSkin> skins, string currency)
    {
        UtilityUI.ShowLoadingWaiting(true);
        try
        {
            return await _playfabManager.PlayerService.PurchaseListItem([.. skins.Select(skin => new ItemPurchaseRequest(skin.item_id, 1, skin.price_gem, currency))]) is not null;
        }
        finally
        {
            UtilityUI.ShowLoadingWaiting(false);
        }
    }

    private async Task<bool> BuyForGold(IReadOnlyList<ItemSkin> skins)
    {
        var failures = 0;
        foreach (var skin in skins)
        {
            if (await BuyItemInDailyShop(skin.item_id) is not { Length: > 0 } reason)
                continue;
            failures++;
            GameInstaller.Instance.GetManager<PopupManager>().ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOWN") + "\n" + Utilities.GetLocalize(reason));
        }

        return failures == 0;
    }
}
