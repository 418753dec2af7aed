using System.Globalization;

namespace Duskhollow;

// What is being bought is kept on the disk: the game may end between the payment and the goods.
public abstract partial class BaseIAPService
{
    private const string ProductKey = "IAPServiceBuyingProductId";
    private const string ExtraKey = "IAPServiceBuyingExtraParam";
    private const string PendingKey = "IAPServicePending";
    private const string AlreadyUsed = "ReceiptAlreadyUsed";

    /// <summary>Whether a dialog has said why nothing came of the purchase.</summary>
    private protected bool isTold;

    /// <summary>Whether an answer is missing: what was paid for comes later, as the store brings the payment back.</summary>
    private protected bool isUnanswered;

    private protected string BuyingProductId
    {
        get => DataManager.GetString(ProductKey);
        set => DataManager.SetString(ProductKey, value);
    }

    private protected IReadOnlyDictionary<string, object> BuyingExtraParam
    {
        get => Read<object>(ExtraKey);
        set => DataManager.SetString(ExtraKey, Utilities.SerializeObject(value));
    }

    /// <summary>What the last claim has brought, also what lay in boxes.</summary>
    public GrantedItemsResult? LatestGrant { get; private set; }

    /// <summary>Takes a pack that costs nothing. The player is told when the game service refuses.</summary>
    public async Task<bool> RequestFreeReward(string packUid)
    {
        BuyingProductId = packUid;
        var granted = await RequestIAPRewardTask(packUid, 0, "", packUid);
        BuyingProductId = "";
        return granted;
    }

    public Task<bool> RequestIAPRewardTask(string isoCurrencyCode, long price, string receipt, string? productId = null) =>
        RequestIAPReward(isoCurrencyCode, price, receipt, productId);

    /// <summary>Lets the game service hand over what was paid for. The player is told when it refuses.</summary>
    /// <param name="productId">By default what is being bought now.</param>
    public async Task<bool> RequestIAPReward(string isoCurrencyCode, long price, string receipt, string? productId = null)
    {
        productId ??= BuyingProductId;
        if (productId == "")
        {
            Log.Error("BaseIAPService :", "RequestIAPReward when _buyingProductId == null");
            return false;
        }

        var extra = ExtraOf(productId);
        var response = await Playfab.ApiService.ClaimPurchase(isoCurrencyCode, price, receipt, productId, extra);
        LatestGrant = response.result?.data;
        if (response.error is "" or AlreadyUsed)
        {
            if (response.result?.data?.Refunded != true)
                return true;
            isTold = true;
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize("PURCHASE_REFUNDED"));
            return false;
        }

        if (receipt != "" && response.responseResult == ResponseResult.ConnectionError)
        {
            // the payment may also be an older one, while something else is bought
            isUnanswered |= productId == BuyingProductId;
            return false;
        }

        var text = string.Create(CultureInfo.InvariantCulture, $"{Utilities.GetLocalize("UNKNOWN_ERROR")}\n[{response.requestApi}]{Utilities.GetLocalize(response.error)}");
        Log.Error($"{response.requestId} - {response.requestApi}", text);
        isTold = true;
        Popups.ShowPopupGenericError(text);
        return false;
    }

    /// <summary>Remembers from which offer a product is bought, until its payment is closed. A later run may have to claim it.</summary>
    private protected static void RememberExtra(string productId, IReadOnlyDictionary<string, object>? extra)
    {
        var pending = Read<Dictionary<string, object>>(PendingKey);
        pending.Remove(Own(productId));
        if (extra is { Count: > 0 })
            pending[Own(productId)] = new(extra);
        DataManager.SetString(PendingKey, Utilities.SerializeObject(pending));
    }

    private static Dictionary<string, object> ExtraOf(string productId) => Read<Dictionary<string, object>>(PendingKey).GetValueOrDefault(Own(productId)) ?? [];

    // several players may share a machine
    private static string Own(string productId) => $"{Admin.playerData.playerId} {productId}";

    private static Dictionary<string, T> Read<T>(string key) => Utilities.DeserializeObject<Dictionary<string, T>>(DataManager.GetString(key)) ?? [];
}
