/*
 * Describes a newcomer event as its JSON gives it: a time span, a banner and a list of quests,
 * each with the days and matches it asks for and separate rewards in currency and items.
 */
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>An event for newcomers: one quest a day.</summary>
public sealed class NewComerPlayerEventSetting
{
    [JsonProperty("event_id")] public string eventId { get; set; } = "";

    [JsonProperty("banner_url")] public string bannerUrl { get; set; } = "";

    [JsonProperty("ts_start")] public long tsStart { get; set; }

    [JsonProperty("ts_end")] public long tsEnd { get; set; }

    /// <summary>
    /// Stays null when the key is missing, unlike the strings, which start out empty.
    /// </summary>
    [JsonProperty("ls_quest")] public List<NewComerPlayerEventQuest>? lsQuest { get; set; }
}

public sealed class NewComerPlayerEventQuest
{
    /// <summary>Place in the list as it was received, from 0.</summary>
    public int questIndex { get; set; }

    [JsonProperty("active_day_required")] public double activeDayRequired { get; set; }

    [JsonProperty("nb_match_required")] public double nbMatchRequired { get; set; }

    /// <summary>
    /// Null independently of the item list, so check each before looping.
    /// </summary>
    [JsonProperty("ls_reward_currency")] public List<NewComerPlayerEventRewardCurrency>? lsRewardCurrency { get; set; }

    [JsonProperty("ls_reward_item")] public List<NewComerPlayerEventRewardItem>? lsRewardItem { get; set; }
}

public sealed class NewComerPlayerEventRewardItem
{
    [JsonProperty("item_id")] public string itemId { get; set; } = "";

    /// <summary>
    /// A double, so 2.5 would stay 2.5; EventProgressRewardData counts in int and needs a
    /// conversion.
    /// </summary>
    [JsonProperty("item_quantity")] public double quantity { get; set; }
}

public sealed class NewComerPlayerEventRewardCurrency
{
    [JsonProperty("currency_id")] public string currencyId { get; set; } = "";

    [JsonProperty("currency_quantity")] public double quantity { get; set; }
}
