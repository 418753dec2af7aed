using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>A part of the service that keeps something countable for players, beside their purses.</summary>
internal interface ICounted
{
    /// <summary>How much there is of it, and how much the player has paid out of it so far.</summary>
    IEnumerable<(string Code, int Amount, int Paid)> CountFor(string playerId);
}

/// <summary>
/// Counts what a player owns before and after each call. What is different goes along with the answer, so no game has to work out
/// what a call has cost or brought. What came in is told apart: a wheel shows it later than its price.
/// </summary>
internal sealed class Till(Store store, GameData data, ServiceOptions options, IEnumerable<ICounted> others)
{
    private const string Money = "money";

    private long last;

    /// <summary>What there was before a call.</summary>
    public sealed record Count(Dictionary<string, (int Amount, int Paid)> Money, Dictionary<string, Stock> Things, Dictionary<string, int> Used);

    /// <summary>Numbers what is told of possessions. A game that has heard something newer leaves it alone.</summary>
    public long Stamp() => last = Math.Max(last + 1, options.WallClock.GetUtcNow().UtcTicks);

    public Count CountFor(string playerId)
    {
        var purse = store.Look<Purse>(playerId);
        var money = purse.Money.ToDictionary(static pair => pair.Key, pair => (pair.Value, purse.Paid.GetValueOrDefault(pair.Key)));
        foreach (var (code, amount, paid) in others.SelectMany(other => other.CountFor(playerId)))
            money[code] = (amount, paid);
        return new Count(money, new(purse.Items), new(purse.Paid));
    }

    /// <summary>What has changed since then; null for nothing.</summary>
    public JsonObject? Compare(string playerId, Count before)
    {
        var (now, changed) = (CountFor(playerId), new JsonArray());
        foreach (var code in before.Money.Keys.Union(now.Money.Keys))
        {
            var (old, fresh) = (before.Money.GetValueOrDefault(code), now.Money.GetValueOrDefault(code));
            if (old != fresh)
                Add(new JsonObject { ["ItemId"] = code, ["ItemClass"] = Money, ["RemainingUses"] = fresh.Amount }, fresh.Amount - old.Amount + fresh.Paid - old.Paid);
        }

        foreach (var id in before.Things.Keys.Union(now.Things.Keys))
        {
            var (old, fresh) = (before.Things.GetValueOrDefault(id), now.Things.GetValueOrDefault(id));
            if (old != fresh)
                Add(Describe(id, fresh ?? new Stock(0)), (fresh?.Quantity ?? 0) - (old?.Quantity ?? 0) + now.Used.GetValueOrDefault(id) - before.Used.GetValueOrDefault(id));
        }

        return changed.Count == 0 ? null : new JsonObject { ["at"] = Stamp(), ["changed"] = changed };

        void Add(JsonObject thing, int came)
        {
            if (came > 0)
                thing["came"] = came;
            changed.Add(thing);
        }
    }

    /// <summary>A thing as games read it.</summary>
    public JsonObject Describe(string id, Stock stock)
    {
        var item = new JsonObject
        {
            ["ItemId"] = id,
            ["ItemInstanceId"] = id,
            ["ItemClass"] = data.Catalogue.Find(id)?.Class,
            ["RemainingUses"] = stock.Quantity,
        };
        if (stock.Ends is { } ends)
            item["CustomData"] = new JsonObject { ["expired"] = ends.ToUnixTimeMilliseconds().ToString(System.Globalization.CultureInfo.InvariantCulture) };
        return item;
    }
}
