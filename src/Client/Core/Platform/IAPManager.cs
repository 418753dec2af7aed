namespace Duskhollow;

/// <summary>The way to everything that is sold for real money.</summary>
public sealed class IAPManager : Singleton<IAPManager>
{
    /// <summary>There from the log-in on.</summary>
    public BaseIAPService? Service { get; private set; }

    /// <summary>Opens the way to the store, once.</summary>
    public void Init()
    {
    }

    /// <summary>Tells the store which products there are.</summary>
    public void InitProducts(IReadOnlyList<string> productIds) => Service?.InitializePurchasing(productIds);
}

/// <summary>Buys products from a store and lets the game service hand over the goods.</summary>
public abstract class BaseIAPService
{
    /// <summary>Whether the player is about to pay.</summary>
    public bool IsProcessingPurchase { get; protected set; }

    /// <summary>What the store says about a product, or null.</summary>
    public abstract ProductMetadata? GetProductMetadata(string productId);

    public abstract void InitializePurchasing(IReadOnlyList<string> productIds);
}
