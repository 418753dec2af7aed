using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Duskhollow;

/// <summary>The small event: check-in, wheel, exchange and shop, with the player's balances.</summary>
public sealed class SmallEventData
{
    [JsonProperty("checkin")] public SmallEventCheckinData checkinData { get; set; } = new();
    [JsonProperty("exchange")] public List<SmallEventExchangeReward> exchangeData { get; set; } = [];
    [JsonProperty("shop")] public SmallEventShopData shopData { get; set; } = new();
    [JsonProperty("spin")] public SmallEventSpinData spinData { get; set; } = new();

    /// <summary>Empty when no event runs.</summary>
    [JsonProperty("event_id")] public string eventId { get; set; } = "";

    [JsonProperty("currency_event")] public int eventCurrency { get; set; }

    /// <summary>Unix seconds, like the start.</summary>
    [JsonProperty("end_date")] public long tsEndDate { get; set; }

    [JsonProperty("start_date")] public long tsStartDate { get; set; }

    /// <summary>Gems for one turn of the wheel.</summary>
    [JsonProperty("ticket_price")] public int ticketPrice { get; set; }
}

public sealed class SmallEventCheckinData
{
    [JsonProperty("refresh_timestamp")] public long tsRefresh { get; set; }
    [JsonProperty("checkin_progress")] public List<CheckinProccess> checkinProcess { get; set; } = [];
    [JsonProperty("checkin_day")] public int checkinDay { get; set; }
}

/// <summary>One check-in day.</summary>
[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class CheckinProccess
{
    public string id { get; set; } = "";
    public int day { get; set; }
    public List<EventProgressRewardData> rewards { get; set; } = [];
    public bool canClaim { get; set; }
    public bool isClaim { get; set; }
}

/// <summary>One line of the exchange: event currency against a thing.</summary>
public sealed class SmallEventExchangeReward
{
    public SmallEventExchangeItem price { get; set; } = new();
    public SmallEventExchangeItem reward { get; set; } = new();
    [JsonProperty("limit")] public int remain { get; set; }
    [JsonProperty("total_limit")] public int maxQuantity { get; set; }
    [JsonProperty("exchange_id")] public string exchangeId { get; set; } = "";
}

public sealed class SmallEventExchangeItem
{
    [JsonProperty("item_id")] public string itemId { get; set; } = "";
    public int quantity { get; set; }

    /// <summary>What is inside, when the thing is an outfit.</summary>
    [JsonProperty("list_items")] public List<string> lsItems { get; set; } = [];
}

public sealed class SmallEventShopData
{
    [JsonProperty("list_iap")] public List<SmallEventShopItemData> listIAP { get; set; } = [];
}

[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class SmallEventShopItemData
{
    /// <summary>The store product; one with "ads" in it is free for an advert.</summary>
    public string itemId { get; set; } = "";

    public bool isPurchase { get; set; }
    public SmallEventShopCustomData customData { get; set; } = new();
    [JsonProperty("remaining_limit")] public int limit { get; set; }
    public Dictionary<string, int> bundleCurrency { get; set; } = [];
}

[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class SmallEventShopCustomData
{
    public int currencyEvent { get; set; }
    public int ticketSpin { get; set; }
    public float discount { get; set; }
    [JsonProperty("fragEpic")] public int fragEpic { get; set; }
    [JsonProperty("fragRare")] public int fragRare { get; set; }
    public int limit { get; set; }
    public float price { get; set; }
}

public sealed class SmallEventSpinData
{
    [JsonProperty("reward_data")] public List<SmallEventSpinRewardData> rewardData { get; set; } = [];
    public int ticket { get; set; }
}

/// <summary>One slot of the small event's wheel.</summary>
[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class SmallEventSpinRewardData
{
    public string reward { get; set; } = "";

    /// <summary>Whether the player has this skin already.</summary>
    public bool isLimit { get; set; }

    public bool isSkin { get; set; }
    public int quantity { get; set; }
    public float rate { get; set; }
    public string spinId { get; set; } = "";
}

/// <summary>What the turns of the small event's wheel have brought, one result for each.</summary>
public sealed class SmallSpinRewardResponse
{
    [JsonProperty("ls_spin_result")] public List<SmallEventSpinRewardItem> LsSpinResult { get; set; } = [];
    [JsonProperty("list_reward")] public List<string> lsRewards { get; set; } = [];
}

public sealed class SmallEventSpinRewardItem
{
    public string reward { get; set; } = "";
    public int quantity { get; set; }
    [JsonProperty("spin_id")] public string spinId { get; set; } = "";

    /// <summary>What was in it, when it is a box.</summary>
    public GrantedItemsResult? grant { get; set; }

    /// <summary>Whether the player has already seen what is inside.</summary>
    [JsonIgnore] public bool isOpened { get; set; }
}

public sealed class SmallEventExchangeRewardResponse
{
    public GrantedItemsResult reward { get; set; } = new();
    [JsonProperty("limit")] public int remain { get; set; }
    [JsonProperty("total_limit")] public int maxQuantity { get; set; }
    [JsonProperty("item_id")] public string itemId { get; set; } = "";
    public int quantity { get; set; }
}

public sealed class PurchaseEventSmallTicketResponse
{
    public int ticket { get; set; }
}
