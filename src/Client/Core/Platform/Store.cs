using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>What the player answered when the store asked for money.</summary>
public enum StoreAnswer
{
    Paid,
    Cancelled,
    Failed,
}

/// <summary>A payment that the store has taken. It comes back at every start until it is confirmed.</summary>
public sealed record StorePurchase(string ProductId, string Receipt);

/// <summary>A store that sells products for real money.</summary>
public interface IStore
{
    /// <summary>The player has paid, now or before the last start.</summary>
    event Action<StorePurchase>? Paid;

    /// <summary>Nothing was bought; with the product and the reason.</summary>
    event Action<string, string>? Failed;

    /// <summary>Makes the products known. False when the store can't be used.</summary>
    Task<bool> Open(IReadOnlyCollection<string> productIds);

    ProductMetadata? Find(string productId);

    void Buy(string productId);

    /// <summary>The goods were handed over, so the payment is closed.</summary>
    void Confirm(StorePurchase purchase);
}

/// <summary>A store to try things in: no money moves. Prices come from a file, open payments are kept in another.</summary>
public sealed class TestStore(string prices, string pending) : IStore
{
    private readonly Dictionary<string, ProductMetadata> products = [];
    private List<StorePurchase> open = [];
    private bool opened;

    public event Action<StorePurchase>? Paid;

    public event Action<string, string>? Failed;

    /// <summary>Asks the player; without it, every purchase is cancelled.</summary>
    public Func<ProductMetadata, Task<StoreAnswer>>? Ask { get; set; }

    public Task<bool> Open(IReadOnlyCollection<string> productIds)
    {
        var known = Read<Dictionary<string, decimal>>(prices) ?? [];
        foreach (var id in productIds)
            if (known.TryGetValue(id, out var price))
                products[id] = new ProductMetadata(FormattableString.Invariant($"${price:0.00}"), id, "", "USD", price);
        if (!opened)
        {
            opened = true;
            open = Read<List<StorePurchase>>(pending) ?? [];
            foreach (var purchase in open.ToArray())
                Paid?.Invoke(purchase);
        }

        return Task.FromResult(true);
    }

    public ProductMetadata? Find(string productId) => products.GetValueOrDefault(productId);

    public async void Buy(string productId)
    {
        if (Find(productId) is not { } product)
        {
            Failed?.Invoke(productId, "ProductUnavailable");
            return;
        }

        var answer = Ask is null ? StoreAnswer.Cancelled : await Ask(product);
        if (answer != StoreAnswer.Paid)
        {
            Failed?.Invoke(productId, answer == StoreAnswer.Cancelled ? "UserCancelled" : "Unknown");
            return;
        }

        var purchase = new StorePurchase(productId, $"test-{Guid.NewGuid():N}");
        open.Add(purchase);
        Save();
        Paid?.Invoke(purchase);
    }

    public void Confirm(StorePurchase purchase)
    {
        open.Remove(purchase);
        Save();
    }

    private static T? Read<T>(string path) => File.Exists(path) ? JsonConvert.DeserializeObject<T>(File.ReadAllText(path)) : default;

    private void Save() => SafeFile.Write(pending, System.Text.Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(open)));
}
