using Newtonsoft.Json;

namespace Duskhollow;

public sealed class MonthlyCardDataResponse
{
    [JsonProperty("item")] public List<MonthlyCardData> LsMonthlyData { get; set; } = [];
}

public sealed class MonthlyCardClaimRewardResponse
{
    [JsonProperty("reward")] public EventProgressRewardData RewardData { get; set; } = new();
}

/// <summary>A card that pays gems every day for a month, with the player's state.</summary>
public sealed class MonthlyCardData
{
    /// <summary>Days that can still be claimed.</summary>
    [JsonProperty("days_not_claim")] public int Days_Not_Claim { get; set; }

    [JsonProperty("display_name")] public string DisplayName { get; set; } = "";

    /// <summary>End of a bought card in Unix seconds.</summary>
    [JsonProperty("expire_time")] public long ExpiredTime { get; set; }

    [JsonProperty("is_claim")] public bool IsClaim { get; set; }
    [JsonProperty("is_purchase")] public bool IsPurchase { get; set; }
    [JsonProperty("item_class")] public string ItemClass { get; set; } = "";

    /// <summary>Also the store product.</summary>
    [JsonProperty("item_id")] public string ItemId { get; set; } = "";

    public string Shop { get; set; } = "";
    [JsonProperty("item_price")] public List<ItemPrice> ItemPrice { get; set; } = [];
    [JsonProperty("custom_data")] public MonthlyCardCustomData CustomData { get; set; } = new();
}

public sealed class MonthlyCardCustomData
{
    /// <summary>What the purchase pays at once.</summary>
    public BundleCurrency bundle_currency { get; set; } = new();

    public RewardDaily reward_daily { get; set; } = new();
    public int Day { get; set; }
    [JsonProperty("sumAmount")] public int TotalAmount { get; set; }
    public int VipPoint { get; set; }
}

/// <summary>Gems.</summary>
public sealed class BundleCurrency
{
    public int GM { get; set; }
}

/// <inheritdoc cref="BundleCurrency"/>
public sealed class RewardDaily
{
    public int GM { get; set; }
}

/// <summary>Real money.</summary>
public sealed class ItemPrice
{
    public int RM { get; set; }
}
