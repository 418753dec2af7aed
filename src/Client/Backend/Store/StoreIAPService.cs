/*
 * Runs a purchase from payment to goods on top of an IStore. InitializePurchasing opens the store
 * and then claims payments left open earlier. Purchase starts a payment and waits, while the
 * store's Paid and Failed events arrive separately and end the wait by setting Status. Payments
 * nobody waits for take the same claim path and end in a notice and a signal.
 */
namespace Duskhollow;

/// <summary>Buys in the store. A payment is closed only when the game service has handed over the goods; until then the store brings it back at each start.</summary>
public sealed class StoreIAPService : BaseIAPService
{
    private const string TAG = nameof(StoreIAPService);
    private const string Refusal = "RequestPaymentThenClaimResult ERROR: ";
    private const int Second = 1000;

    /// <summary>Milliseconds for which the store may think about a purchase.</summary>
    private const int Patience = 600 * Second;

    /// <summary>Seconds until a store that didn't open is asked again.</summary>
    private const int FirstWait = 2;

    private const int LongestWait = 60;

    private readonly IStore store;
    private bool isOpening;

    public StoreIAPService(IStore store)
    {
        this.store = store;
        store.Paid += ProcessPurchase;
        store.Failed += OnPurchaseFailed;
    }

    public override ProductMetadata? GetProductMetadata(string productId) => Initialized ? store.Find(productId) : null;

    public override async void InitializePurchasing(IReadOnlyList<string> productIds)
    {
        // While the loop below waits between attempts Initialized is still false, so isOpening
        // keeps a second call from starting another loop.
        if (Initialized || isOpening)
            return;
        isOpening = true;
        // An empty answer means open. Otherwise the waits are 2, 4, 8, 16, 32 and then 60 seconds,
        // without a last attempt. Only the first failure is reported, as wait equals FirstWait
        // just in the first round.
        for (var wait = FirstWait; await store.Open(productIds) is { Length: > 0 } reason; wait = Math.Min(wait * 2, LongestWait))
        {
            if (wait == FirstWait)
                OnInitializeFailed(reason);
            await Game.Current.Main.Delay(TimeSpan.FromSeconds(wait));
        }

        isOpening = false;
        OnInitialized();
    }

    public override async Task<bool> RequestPaymentThenClaimResult(string productId, IReadOnlyDictionary<string, object>? extraParam)
    {
        // Whoever shows a dialog about this purchase sets the flag, so the general notice appears
        // only when nothing else has explained the failure.
        isTold = false;
        if (await Purchase(productId, extraParam))
            return true;
        if (!isTold)
            Notices.Show("BUY_FAILED", 1.5f);
        return false;
    }

    private async Task<bool> Purchase(string productId, IReadOnlyDictionary<string, object>? extraParam)
    {
        if (!Initialized)
        {
            Log.Error(TAG, Refusal + "Service is not Initialized");
            return false;
        }

        if (store.Find(productId) is not { } product)
        {
            Log.Error(TAG, Refusal + "Not purchasing product, either is not found or is not available for purchase");
            return false;
        }

        // Leaves before any state is touched, so the purchase under way keeps its product, its
        // Status and IsSelling.
        if (IsProcessingPurchase)
            return false;
        Status = PurchaseStatus.Waiting;
        IsSelling = true;
        isUnanswered = false;
        BuyingProductId = productId;
        BuyingExtraParam = extraParam ?? new Dictionary<string, object>();
        // Has to be stored before the payment starts: the claim looks the offer up by product,
        // perhaps in a later run. A null extra removes what an earlier attempt left.
        RememberExtra(productId, extraParam);
        Log.Info(TAG, $"Purchasing product asynchronously: '{productId}' for {product.localizedPriceString}");
        try
        {
            store.Buy(productId);
            await TaskTool.WaitUntil(() => !IsProcessingPurchase, Patience, Second);
            // Read before ClearIapCaching sets Status back to None. If processing still goes on
            // here, 600 × 1000 = 600,000 ms have passed without a result, and the player is told
            // that the purchase is pending.
            var isBought = Status == PurchaseStatus.Success;
            if (IsProcessingPurchase || isUnanswered)
            {
                isTold = true;
                Popups.ShowPopupGenericInfo(Utilities.GetLocalize("PURCHASE_PENDING"));
            }

            ClearIapCaching();
            if (isBought)
                await Game.Current.Main.Delay(TimeSpan.FromMilliseconds(Second));
            return isBought;
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"RequestPaymentThenClaimResult Exception: {error.Message}\n\n{error.StackTrace}");
            ClearIapCaching();
            return false;
        }
        finally
        {
            IsSelling = false;
        }
    }

    private void OnInitialized()
    {
        Log.Info(TAG, "OnInitialized");
        Initialized = true;
        GameInstaller.Instance.PostEvent(new StoreOpenSignal());
        // The claims start without waiting for one another. A payment that fails to be claimed
        // stays open in the store.
        foreach (var purchase in store.Unconfirmed)
            ProcessPurchase(purchase);
    }

    private static void OnInitializeFailed(string reason)
    {
        var text = $"OnInitializeFailed: {reason}";
        Log.Error(TAG, text);
        Slack.Post(Slack.Channel.DidizeZovoderiAlert, $"{TAG}: {text}");
    }

    private void OnPurchaseFailed(string productId, string reason)
    {
        Log.Info(TAG, $"OnPurchaseFailed: productId={productId} reason={reason}");
        if (!IsWaitedFor(productId))
            return;
        // Set before Status, because the new Status ends the wait in Purchase, which then reads
        // this flag to choose between the pending dialog and a plain failure.
        isUnanswered = reason == IStore.NoAnswer;
        Status = PurchaseStatus.Fail;
    }

    // a payment may also be of an earlier run, or have taken longer than anybody waited
    private bool IsWaitedFor(string productId) => IsProcessingPurchase && BuyingProductId == productId;

    private async void ProcessPurchase(StorePurchase purchase)
    {
        // The store may no longer offer the product; the claim still goes out, with an empty
        // currency and a price of 0.
        var product = store.Find(purchase.ProductId);
        await RunRequestIAPReward(purchase, product?.isoCurrencyCode ?? "", (long)(product?.localizedPrice ?? 0));
    }

    private async Task RunRequestIAPReward(StorePurchase purchase, string isoCurrencyCode, long price)
    {
        var isGranted = false;
        try
        {
            isGranted = await RequestIAPRewardTask(isoCurrencyCode, price, purchase.Receipt, purchase.ProductId);
            if (isGranted)
            {
                // Reached only after the grant, so a refused or unanswered claim keeps both its
                // offer and its open payment for another try. A receipt that was already used
                // counts as granted unless refunded, so a repeated claim can still close its
                // payment.
                RememberExtra(purchase.ProductId, null);
                store.Confirm(purchase);
            }
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"{purchase.ProductId} can't be claimed: {error.Message}");
        }

        // Asked after the claim, since the buyer may have stopped waiting meanwhile. An error
        // thrown after the grant leaves isGranted true, so it still counts as a success.
        if (IsWaitedFor(purchase.ProductId))
            Status = isGranted ? PurchaseStatus.Success : PurchaseStatus.Fail;
        else if (isGranted)
        {
            Notices.Show("BUY_SUCCESS");
            GameInstaller.Instance.PostEvent(new PurchaseArrivedSignal());
        }
    }

    /// <summary>
    /// Makes IsWaitedFor false for payments that arrive later. The offers kept by RememberExtra
    /// stay, as such a payment still needs its own.
    /// </summary>
    private void ClearIapCaching()
    {
        BuyingProductId = "";
        BuyingExtraParam = new Dictionary<string, object>();
        Status = PurchaseStatus.None;
    }
}
