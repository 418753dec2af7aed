using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Duskhollow;

/// <summary>The dice-board event with both boards of the player.</summary>
public sealed class BigEventData
{
    [JsonProperty("event_id")] public string eventId { get; set; } = "";

    /// <summary>The ring of cells, the same for both boards.</summary>
    public List<BoardCellData> board { get; set; } = [];

    /// <summary>Unix seconds, like the start.</summary>
    [JsonProperty("end_date")] public long tsEndDate { get; set; }

    [JsonProperty("start_date")] public long tsStartDate { get; set; }

    /// <summary>The player's dice.</summary>
    [JsonProperty("currency_event")] public int eventCurrency { get; set; }

    /// <summary>Gems for one die.</summary>
    [JsonProperty("exchange_price")] public int exchangePrice { get; set; }

    [JsonProperty("female")] public BigEventGameData femaleData { get; set; } = new();
    [JsonProperty("male")] public BigEventGameData maleData { get; set; } = new();

    /// <summary>The slots of the event's wheel around its rim.</summary>
    public List<BigEventSpinRewardData> spin { get; set; } = [];

    [JsonProperty("roll_daily_free")] public bool rollDailyFree { get; set; }
    [JsonProperty("price_per_spin")] public List<BigEventRollPrice> pricePerSpin { get; set; } = [];

    /// <summary>What a roll costs in a round; 0 is free.</summary>
    public int FindPrice(int round) => pricePerSpin.Find(price => price.minRound <= round && round <= price.maxRound)?.currencyEvent ?? 0;
}

/// <summary>The board of one gender.</summary>
public sealed class BigEventGameData
{
    /// <summary>The figure's cell, counted from 1; so is the round.</summary>
    public int position { get; set; }

    public int round { get; set; }
    [JsonProperty("round_price")] public int roundPrice { get; set; }
    [JsonProperty("skin")] public List<BigEventProgressRewardData> rewards { get; set; } = [];
}

public sealed class BoardCellData
{
    public EventProgressRewardData reward { get; set; } = new();

    /// <summary>The place on the ring, counted from 1; the first one is the start and has no prize.</summary>
    public int slot { get; set; }
}

/// <summary>What a finished round brings.</summary>
public sealed class BigEventProgressRewardData
{
    [JsonProperty("id_reward")] public string id { get; set; } = "";
    [JsonProperty("is_claim")] public bool isClaim { get; set; }
    [JsonProperty("reward_data")] public List<EventProgressRewardData> rewards { get; set; } = [];
    public int round { get; set; }
}

/// <summary>A slot of the event's wheel, or the result of a turn, which names its slot by the id.</summary>
public sealed class BigEventSpinRewardData
{
    public string id { get; set; } = "";
    public int quantity { get; set; }
    public float rate { get; set; }
    public string reward { get; set; } = "";

    [JsonIgnore] public bool IsSkin => id.Contains("background");
}

[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class BigEventRollPrice
{
    public int currencyEvent { get; set; }
    public int maxRound { get; set; }
    public int minRound { get; set; }
}

/// <summary>Where a roll leads and what it brings.</summary>
[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class BigEventRollResult
{
    public bool isEnd { get; set; }
    public int newPosition { get; set; }
    public EventRollRewardData reward { get; set; } = new();
    public int round { get; set; }

    /// <summary>What the die shows.</summary>
    public int step { get; set; }
}

[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class EventRollRewardData
{
    /// <summary>Empty on an empty cell, "spin" on a wheel cell.</summary>
    public string itemId { get; set; } = "";

    public int quantity { get; set; }
    public List<BigEventSpinRewardData> spinReward { get; set; } = [];
}

/// <summary>Which big event runs; without an id there is none.</summary>
public sealed class BigEventConfigData
{
    [JsonProperty("event_name")] public string eventId { get; set; } = "";
    public string banner { get; set; } = "";
    public string iconHome { get; set; } = "";
    [JsonProperty("end_date")] public long tsEndDate { get; set; }
    [JsonProperty("start_date")] public long tsStartDate { get; set; }
}

public sealed class ExchangeBigEventCurrencyResponse
{
    [JsonProperty("currency_event")] public int currencyEvent { get; set; }
}

public sealed class BigEventClaimProgressResponseData
{
    public List<EventProgressRewardData> reward { get; set; } = [];
}
