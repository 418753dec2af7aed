using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>A wheel with its prices and prizes.</summary>
public sealed class RoiSpinnerSetting
{
    /// <summary>One entry for each currency that the wheel takes.</summary>
    [JsonProperty("spin_price")] public List<RoiSpinnerPriceData> LsRoiSpinnerPriceData { get; set; } = [];

    [JsonProperty("spin_progress_reward")] public SpinProgressRewardData spinProgressRewardData { get; set; } = new();

    /// <summary>The prizes that are no skins, in the order of their slots.</summary>
    [JsonProperty("spin_rate")] public List<SpinDragonReward> LsItemReward { get; set; } = [];

    /// <summary>Groups of skins, of which the player's index picks one.</summary>
    [JsonProperty("spin_skin_reward")] public List<List<SpinDragonReward>> LsGroupSkinReward { get; set; } = [];
}

public sealed class RoiSpinnerPriceData
{
    [JsonProperty("currency_id")] public string currencyId { get; set; } = "";

    /// <summary>For the first single turn of the day.</summary>
    [JsonProperty("first_time_today")] public double firstTimePrice { get; set; }

    [JsonProperty("once")] public double oneTimePrice { get; set; }
    [JsonProperty("ten_times")] public double tenTimesPrice { get; set; }

    /// <summary>For another group of skins.</summary>
    [JsonProperty("reset_skin_reward_index_price")] public double resetPrice { get; set; }

    [JsonProperty("max_reset_skin_reward_index_each_day")] public double maxReset { get; set; }
    [JsonProperty("gem_to_spin_currency_ratio")] public double gemToSpinCurrencyEvent { get; set; }
}

/// <summary>What many turns bring on top.</summary>
public sealed class SpinProgressRewardData
{
    [JsonProperty("count_by")] public string CountBy { get; set; } = "";
    [JsonProperty("reward")] public List<SpinProgressReward> LsSpinProgressReward { get; set; } = [];
}

/// <summary>The player's state on one wheel.</summary>
public sealed class PlayerSpinData
{
    [JsonProperty("spin_stats")] public PlayerSpinStats playerSpinStates { get; set; } = new();

    /// <summary>By the number of turns that a milestone needs.</summary>
    [JsonProperty("progress_data")] public Dictionary<string, DragonSpinProgressStatusData>? progressData { get; set; }

    [JsonProperty("daily_data")] public PlayerSpinDailyData playerSpinDailyData { get; set; } = new();
}

public sealed class PlayerSpinStats
{
    [JsonProperty("spin_progress")] public double spinProgress { get; set; }
}

public sealed class PlayerSpinDailyData
{
    [JsonProperty("nb_reset_skin_index_today")] public double numberResetSpinToday { get; set; }
    [JsonProperty("skin_reward_index")] public double skinRewardIndex { get; set; }
    [JsonProperty("nb_spin_today")] public double numberSpinToday { get; set; }

    /// <summary>Unix seconds.</summary>
    [JsonProperty("last_reset_ts")] public double lastResetTime { get; set; }
}

public sealed class DragonSpinProgressStatusData
{
    public bool unlock { get; set; }
    public bool claimed { get; set; }
}

/// <summary>One prize as the service has drawn it.</summary>
public sealed class SpinResult
{
    /// <summary>A skin, or another item.</summary>
    public string reward { get; set; } = "";

    public int quantity { get; set; }

    /// <summary>The place of an item prize in the wheel's list.</summary>
    public int index { get; set; }

    /// <summary>What was in it, when it is a box.</summary>
    public GrantedItemsResult? granted { get; set; }
}

/// <summary>A prize while a wheel shows it.</summary>
public sealed class ResultData
{
    public int index { get; set; }

    /// <summary>Empty when it is no skin.</summary>
    public string? skinId { get; set; }

    /// <summary>Where the wheel stops.</summary>
    public int slotIndex { get; set; }

    public int quantity { get; set; }
}

/// <summary>How often the outfits on a wheel can still be changed today.</summary>
public sealed class ResetSpinData
{
    [JsonProperty("price")] public ResetSpinPrice price { get; set; } = new();

    /// <summary>Unix seconds of the next day's begin.</summary>
    [JsonProperty("refresh_timestamp")] public long tsRefresh { get; set; }

    [JsonProperty("reset_times")] public int resetTimes { get; set; }
    [JsonProperty("max_reset_times")] public int maxResetTimes { get; set; }
}

public sealed class ResetSpinPrice
{
    [JsonProperty("item_id")] public string itemId { get; set; } = "";
    public int quantity { get; set; }
}
