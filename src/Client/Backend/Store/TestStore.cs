using System.Globalization;
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>A store to try things in: no money moves. The game service plays the till, and gives everybody some play money each month.</summary>
public sealed class TestStore : IStore
{
    private HashSet<string> offered = [];
    private TestStoreData till = new();

    public event Action<StorePurchase>? Paid;

    public event Action<string, string>? Failed;

    public IReadOnlyList<StorePurchase> Unconfirmed => till.open.ConvertAll(static payment => new StorePurchase(payment.product_id, payment.receipt));

    private static PlayfabApiService Api => Playfab.ApiService;

    public async Task<string> Open(IReadOnlyCollection<string> productIds)
    {
        if (await Ask() is { Length: > 0 } error)
            return error;
        offered = [.. productIds];
        return "";
    }

    public ProductMetadata? Find(string productId) => offered.Contains(productId) && till.products.Find(product => product.product_id == productId) is { } product
        ? new ProductMetadata(Price(product.cents), product.title, "", "USD", product.cents / 100m)
        : null;

    public async void Buy(string productId)
    {
        // another window may have spent some
        if (await Ask() != "" || Find(productId) is not { } product)
        {
            Failed?.Invoke(productId, "ProductUnavailable");
            return;
        }

        var dialog = Popups.ShowPopup<TestStorePopup>(UtilityUI.canvasOutsideTf!);
        var answer = await PlayerSays(dialog.Ask(product, Price(till.cents_left), Price(till.cents_a_month), till.cents_left >= product.localizedPrice * 100));
        if (answer == StoreAnswer.Refused)
        {
            Failed?.Invoke(productId, "UserCancelled");
            return;
        }

        // what lies over everything would hide that the payment takes its time
        if (answer != StoreAnswer.Silent)
            dialog.Hide();
        var response = await Api.PayInTestStore(productId);
        if (response.HasError || response.result?.data is not { } payment)
        {
            dialog.Hide();
            Failed?.Invoke(productId, response.responseResult == ResponseResult.Success ? response.error : IStore.NoAnswer);
            return;
        }

        if (answer == StoreAnswer.Silent && !await PlayerSays(dialog.WaitForAnswer()))
        {
            Failed?.Invoke(productId, IStore.NoAnswer);
            return;
        }

        dialog.Hide();
        Paid?.Invoke(new StorePurchase(productId, payment.receipt));
    }

    public void Confirm(StorePurchase purchase) => Api.CloseTestPayment(purchase.Receipt).Forget();

    private static string Price(int cents) => string.Create(CultureInfo.InvariantCulture, $"${cents / 100m:0.00}");

    // now the store waits for the player, not the other way round
    private static async Task<T> PlayerSays<T>(Task<T> answer)
    {
        UtilityUI.IsPlayersTurn = true;
        try
        {
            return await answer;
        }
        finally
        {
            UtilityUI.IsPlayersTurn = false;
        }
    }

    private async Task<string> Ask()
    {
        var response = await Api.GetTestStore();
        till = response.result?.data ?? till;
        return response.error;
    }
}

/// <summary>What the till of the test store knows about a player.</summary>
public sealed class TestStoreData
{
    public List<TestProduct> products { get; set; } = [];

    /// <summary>Play money for a month, and what is left of it.</summary>
    public int cents_a_month { get; set; }

    public int cents_left { get; set; }

    /// <summary>Payments whose goods haven't arrived.</summary>
    public List<TestPayment> open { get; set; } = [];
}

public sealed class TestProduct
{
    public string product_id { get; set; } = "";
    public string title { get; set; } = "";
    public int cents { get; set; }
}

public sealed class TestPayment
{
    public string product_id { get; set; } = "";

    /// <summary>Signed, and good for one claim.</summary>
    public string receipt { get; set; } = "";
}

/// <summary>The goods of a payment.</summary>
public sealed class PurchaseClaim : GrantedItemsResult
{
    /// <summary>They can't be had any more, and the money has gone back.</summary>
    [JsonProperty("refunded")] public bool Refunded { get; set; }
}
