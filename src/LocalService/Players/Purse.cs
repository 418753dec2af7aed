using System.Text.Json.Serialization;

namespace Duskhollow.LocalService;

/// <summary>A player's money and things.</summary>
internal sealed class Purse : Entity, IPassing
{
    /// <summary>Balances by currency code.</summary>
    public Dictionary<string, int> Money { get; set; } = [];

    public Dictionary<string, Stock> Items { get; set; } = [];

    /// <summary>All gold that ever came in.</summary>
    public int EarnedGold { get; set; }

    /// <summary>Purchases in the store: their sum in cents, their number, and when each product was bought last.</summary>
    public int SpentCents { get; set; }

    public int Purchases { get; set; }

    public Dictionary<string, long> LatestPurchases { get; set; } = [];

    [JsonIgnore]
    public bool HasBoughtGems => LatestPurchases.Keys.Any(IsGems);

    /// <summary>What was spent or used since the service began, by its code: it tells a price from a prize.</summary>
    [JsonIgnore]
    public Dictionary<string, int> Paid { get; } = [];

    /// <summary>How many times a pack brings its money: the first gems that somebody buys are doubled.</summary>
    public int TimesOf(string packId) => IsGems(packId) && !HasBoughtGems ? 2 : 1;

    public int Balance(string currency) => Money.GetValueOrDefault(currency);

    public int Count(string itemId) => Items.GetValueOrDefault(itemId)?.Quantity ?? 0;

    /// <summary>Whether something is there and hasn't run out.</summary>
    public bool Holds(string itemId, DateTimeOffset now) => Items.GetValueOrDefault(itemId) is { Quantity: > 0 } stock && (stock.Ends is null || stock.Ends > now);

    /// <summary>Puts in money that doesn't count as earned, such as a stake that comes back.</summary>
    public void Return(string currency, int amount) => Money[currency] = Sum(Balance(currency), amount);

    public void Earn(string currency, int amount)
    {
        Return(currency, amount);
        EarnedGold = currency == "GL" ? Sum(EarnedGold, amount) : EarnedGold;
    }

    /// <summary>Takes money, unless there isn't enough.</summary>
    public bool Spend(string currency, int amount)
    {
        if (amount < 0 || Balance(currency) < amount)
            return false;
        Money[currency] = Balance(currency) - amount;
        Paid[currency] = Paid.GetValueOrDefault(currency) + amount;
        return true;
    }

    public void Add(string itemId, int quantity, DateTimeOffset now, int days = 0) => Items[itemId] = Stock.Add(Items.GetValueOrDefault(itemId), quantity, now, days);

    /// <summary>Takes things out, unless there aren't enough.</summary>
    public bool Take(string itemId, int quantity)
    {
        if (quantity < 1 || Items.GetValueOrDefault(itemId) is not { } stock || stock.Quantity < quantity)
            return false;
        Items[itemId] = stock with { Quantity = stock.Quantity - quantity };
        Paid[itemId] = Paid.GetValueOrDefault(itemId) + quantity;
        if (stock.Quantity == quantity)
            Items.Remove(itemId);
        return true;
    }

    // also those on sale
    private static bool IsGems(string packId) => packId.StartsWith("iap_gems_", StringComparison.Ordinal);

    private static int Sum(int balance, int amount) => (int)Math.Min(int.MaxValue, balance + (long)Math.Max(0, amount));

    Entity IPassing.Return(Entity before)
    {
        foreach (var (id, stock) in ((Purse)before).Items.Where(item => item.Value.Ends is not null))
            Items.TryAdd(id, stock);
        return this;
    }

    /// <summary>Drops what has run out.</summary>
    public void Tidy(DateTimeOffset now)
    {
        foreach (var (id, _) in Items.Where(item => item.Value.Ends <= now).ToList())
            Items.Remove(id);
    }
}

/// <summary>How many there are, and until when.</summary>
internal sealed record Stock(int Quantity, DateTimeOffset? Ends = null)
{
    /// <summary>One of them is the clan's, and stays there when the player leaves.</summary>
    public bool IsLent { get; init; }

    /// <summary>What there is once more has come. Something that lasts for a while is lengthened; something that is owned for good stays so.</summary>
    public static Stock Add(Stock? stock, int quantity, DateTimeOffset now, int days)
    {
        DateTimeOffset? ends = days == 0 || stock is { Quantity: > 0, Ends: null } ? null
            : (stock?.Ends > now ? stock.Ends.Value : now).AddDays(days);
        return ends is null && stock is { Ends: null } ? stock with { Quantity = stock.Quantity + quantity } : new Stock(ends is null ? quantity : 1, ends);
    }
}
