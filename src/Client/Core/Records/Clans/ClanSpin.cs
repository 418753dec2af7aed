/*
 * Models the clan's wheel for Json.NET: ClanSpinV2Setting holds the prices and prizes, and
 * ClanSpinResponse the outcome of a spin. Both use ClanSpinRewardData, so a change to its keys
 * affects the settings and the results alike.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Duskhollow;

/// <summary>The clan's wheel.</summary>
public sealed class ClanSpinV2Setting
{
    [JsonProperty("spin_price")] public ClanSpinPriceSetting spinPriceSetting { get; set; } = new();
    [JsonProperty("spin_rate")] public List<ClanSpinRewardData> lsClanSpinReward { get; set; } = [];
}

/// <summary>Prices in clan gems.</summary>
public sealed class ClanSpinPriceSetting
{
    /// <summary>
    /// The price for ten spins is a value of its own and isn't worked out from this one.
    /// </summary>
    [JsonProperty("once")] public int spinOnePrice { get; set; }
    [JsonProperty("ten_times")] public int spinTenPrice { get; set; }
    [JsonProperty("first_time_today")] public int firstTimePrice { get; set; }
}

/// <summary>A prize of the clan's wheel.</summary>
[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class ClanSpinRewardData
{
    /// <summary>
    /// Read from "spin_id" through the class's naming strategy, while "reward" and "value" below
    /// are set by attributes that override it.
    /// </summary>
    public string spinId { get; set; } = "";
    [JsonProperty("reward")] public string rewardId { get; set; } = "";
    public int quantity { get; set; }

    /// <summary>Days for which the prize lasts.</summary>
    public int rewardDayDuration { get; set; }

    public float rate { get; set; }
    [JsonProperty("value")] public float rewardValue { get; set; }
}

public sealed class ClanSpinResponse
{
    [JsonProperty("ls_spin_result")] public List<ClanSpinRewardData> lsSpinResult { get; set; } = [];
    [JsonProperty("list_reward")] public List<string> lsReward { get; set; } = [];
}
