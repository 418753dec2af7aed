namespace Duskhollow;

/// <summary>A payment that the store has taken. It comes back at every start until it is confirmed.</summary>
public sealed record StorePurchase(string ProductId, string Receipt);

/// <summary>A store that sells products for real money.</summary>
public interface IStore
{
    /// <summary>In place of a reason in <see cref="Failed"/>: it isn't known whether the player has paid, and an answer may still come.</summary>
    const string NoAnswer = "NoAnswer";

    /// <summary>The player has paid.</summary>
    event Action<StorePurchase>? Paid;

    /// <summary>Nothing was bought; with the product and the reason.</summary>
    event Action<string, string>? Failed;

    /// <summary>Payments of earlier runs that were never confirmed. Known once the store is open.</summary>
    IReadOnlyList<StorePurchase> Unconfirmed { get; }

    /// <summary>Makes the products known. The answer is empty, or says why the store can't be used.</summary>
    Task<string> Open(IReadOnlyCollection<string> productIds);

    ProductMetadata? Find(string productId);

    /// <summary>Lets the player pay. <see cref="Paid"/> or <see cref="Failed"/> tells what came of it.</summary>
    void Buy(string productId);

    /// <summary>The goods were handed over, so the payment is closed.</summary>
    void Confirm(StorePurchase purchase);
}
