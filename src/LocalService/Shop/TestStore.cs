using System.Globalization;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>What a player has paid in the test store.</summary>
internal sealed class ReceiptBook : Entity
{
    /// <summary>Receipts whose goods were handed out.</summary>
    public HashSet<string> Used { get; set; } = [];

    /// <summary>Products by the ids of payments that the game hasn't closed yet.</summary>
    public Dictionary<string, string> Open { get; set; } = [];

    /// <summary>Play money spent in a month, in cents.</summary>
    public int Month { get; set; }

    public int Spent { get; set; }
}

/// <summary>A paid product, as a genuine receipt names it.</summary>
internal sealed record Payment(string Id, string ProductId);

/// <summary>
/// Stands in for a store with real money. Everybody has some play money each month; a payment gives a signed receipt,
/// and stays open until the game says that its goods have arrived.
/// </summary>
internal sealed class TestStore(Store store, GameData data, Tokens tokens, Calendar calendar) : ICalls
{
    private const string Receipt = "receipt";
    private const string Path = "v1/api/test-store";

    private int Budget => data.Economy.TestStore.CentsAMonth;

    public void Register(CallTable table)
    {
        table.Get(Path, [], call => Describe(call.PlayerId));
        table.Post(Path + "/pay", ["product_id"], Pay);
        table.Post(Path + "/close", ["receipt"], call =>
        {
            if (Read(call.Text("receipt"), call.PlayerId) is { } payment)
                store.Of<ReceiptBook>(call.PlayerId).Open.Remove(payment.Id);
            return Reply.Done;
        });
    }

    /// <summary>What a player has paid for, if the receipt is genuine and theirs.</summary>
    public Payment? Read(string receipt, string playerId) =>
        tokens.Read(Receipt, receipt) is { } claims && claims.Text("sub") == playerId ? new Payment(claims.Text("id"), claims.Text("product")) : null;

    /// <summary>Notes that the goods of a payment go out now; false when they did before.</summary>
    public bool Use(string playerId, string paymentId) => store.Of<ReceiptBook>(playerId) is var book && book.Open.ContainsKey(paymentId) && book.Used.Add(paymentId);

    /// <summary>Gives the play money back, and closes the payment.</summary>
    public void Refund(string playerId, Payment payment, CatalogueItem product)
    {
        // what is closed can't be used again, so it needn't be remembered: somebody could pay and take it back for ever
        var book = Of(playerId);
        book.Open.Remove(payment.Id);
        book.Used.Remove(payment.Id);
        book.Spent = Math.Max(0, book.Spent - (product.Price("RM") ?? 0));
    }

    private ReceiptBook Of(string playerId)
    {
        var book = store.Of<ReceiptBook>(playerId);
        var month = (calendar.Now.Year * 12) + calendar.Now.Month;
        if (book.Month != month)
            (book.Month, book.Spent) = (month, 0);
        return book;
    }

    private JsonObject Describe(string playerId)
    {
        var book = Of(playerId);
        return new JsonObject
        {
            ["products"] = new JsonArray([.. data.Catalogue.Items.Where(item => item.Price("RM") > 0).Select(item => new JsonObject
            {
                ["product_id"] = item.Id,
                ["title"] = TitleOf(item, playerId),
                ["cents"] = item.Price("RM"),
            })]),
            ["cents_a_month"] = Budget,
            ["cents_left"] = Budget - book.Spent,
            ["open"] = new JsonArray([.. book.Open.Select(payment => new JsonObject { ["product_id"] = payment.Value, ["receipt"] = Sign(playerId, payment.Key, payment.Value) })]),
        };
    }

    /// <summary>The name of a pack, with as much money as it brings this player.</summary>
    private string TitleOf(CatalogueItem pack, string playerId)
    {
        var times = store.Of<Purse>(playerId).TimesOf(pack.Id);
        return pack.BundledMoney.Aggregate(pack.Data.Text("DisplayName"), (title, money) => title.Replace(Written(money.Value), Written(money.Value * times), StringComparison.Ordinal));

        static string Written(int amount) => amount.ToString("N0", CultureInfo.InvariantCulture);
    }

    private Reply Pay(Call call)
    {
        if (data.Catalogue.Find(call.Text("product_id")) is not { } product || product.Price("RM") is not (> 0 and var price) || IsSaleOver(product.Id))
            return Reply.Refuse("BUY_FAILED");
        var book = Of(call.PlayerId);
        if (book.Spent + price > Budget)
            return Reply.Refuse("TEST_STORE_NO_MONEY");
        book.Spent += price;
        var id = Guid.NewGuid().ToString("N");
        book.Open[id] = product.Id;
        return new JsonObject { ["receipt"] = Sign(call.PlayerId, id, product.Id), ["cents_left"] = Budget - book.Spent };
    }

    /// <summary>Whether something is the cheaper form of a pack, and its days aren't now.</summary>
    private bool IsSaleOver(string productId)
    {
        var sales = data.Call("discount-event").AsArray();
        return IsIn(sales) && !IsIn(calendar.Running("discount-event", sales));

        bool IsIn(JsonArray some) => some.Any(sale => sale!["dict_discount_product"]!.AsObject().Any(product => product.Value!["discount_iap_product_id"]!.GetValue<string>() == productId));
    }

    private string Sign(string playerId, string id, string productId) =>
        tokens.Issue(Receipt, playerId, TimeSpan.FromDays(1), new Dictionary<string, object> { ["product"] = productId, ["id"] = id });
}
