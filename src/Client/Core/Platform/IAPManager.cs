namespace Duskhollow;

/// <summary>The way to everything that is sold for real money.</summary>
public sealed partial class IAPManager : Singleton<IAPManager>
{
    /// <summary>There from the log-in on.</summary>
    public BaseIAPService? Service { get; private set; }

    /// <summary>Lets the player buy something. False when nothing came of it, or not yet; then the player has been told.</summary>
    /// <param name="extraParam">Says from which offer it is bought.</param>
    public async Task<bool> Buy(string productId, IReadOnlyDictionary<string, object>? extraParam = null) =>
        Service is { } store && await store.RequestPaymentThenClaimResult(productId, extraParam);

    /// <summary>Tells the store which products there are.</summary>
    public void InitProducts(IReadOnlyList<string> productIds) => Service?.InitializePurchasing(productIds);

    /// <summary>Lets go of the store: the next <see cref="Init"/> opens it anew.</summary>
    internal void Close() => Service = null;
}

/// <summary>Buys products from a store and lets the game service hand over the goods.</summary>
public abstract partial class BaseIAPService
{
    /// <summary>How far the purchase is that somebody waits for.</summary>
    public enum PurchaseStatus
    {
        None = 0,
        Waiting = 1,
        Success = 2,
        Fail = 3,
    }

    /// <summary>Whether the store is open. Before that nothing has a price.</summary>
    public bool Initialized { get; protected set; }

    /// <summary>Whether the player is about to pay.</summary>
    public bool IsProcessingPurchase => Status == PurchaseStatus.Waiting;

    /// <summary>Whether a purchase is under way whose dialog doesn't know yet how it went.</summary>
    public bool IsSelling { get; protected set; }

    protected PurchaseStatus Status { get; set; }

    /// <summary>What the store says about a product, or null.</summary>
    public abstract ProductMetadata? GetProductMetadata(string productId);

    /// <summary>Lets the player pay for a product, and the game service hand it over. False when nothing was bought, or not yet; then the player has been told.</summary>
    /// <param name="extraParam">Says from which offer it is bought.</param>
    public abstract Task<bool> RequestPaymentThenClaimResult(string productId, IReadOnlyDictionary<string, object>? extraParam);

    public abstract void InitializePurchasing(IReadOnlyList<string> productIds);
}
