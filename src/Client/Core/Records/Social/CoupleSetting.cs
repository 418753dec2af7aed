/*
 * Holds the limits and prices for couples, the daily quests they can get and the rings used to
 * propose. Json.NET overwrites only what the data contains, so a missing key leaves the value set
 * here, such as 60 for changeCoupleNamePrice.
 */
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>Limits and prices of couples.</summary>
public sealed class CoupleSetting
{
    [JsonProperty("min_level_to_unlock_couple")] public int minLevelToUnlockCouple { get; set; } = 10;
    [JsonProperty("couple_name_length_limit")] public int coupleNameLengthLimit { get; set; } = 60;
    [JsonProperty("change_couple_name_price")] public int changeCoupleNamePrice { get; set; } = 60;
    [JsonProperty("couple_story_length_limit")] public int coupleStoryLengthLimit { get; set; } = 300;
    [JsonProperty("change_couple_story_price")] public int changeCoupleStoryPrice { get; set; } = 60;
    [JsonProperty("delay_before_process_divorce")] public long delayBeforeProcessDivorce { get; set; } = 259200;
    [JsonProperty("max_latest_gift_receive_history")] public int maxLatestGiftReceiveHistory { get; set; } = 10;
    /// <summary>
    /// Starts empty rather than null, so it can be looped over even when the data has no quests.
    /// </summary>
    [JsonProperty("ls_couple_daily_quest_setting")] public List<CoupleDailyQuestSetting> lsCoupleDailyQuestSetting { get; set; } = [];
}

public sealed class CoupleDailyQuestSetting
{
    /// <summary>Also the key of its text.</summary>
    [JsonProperty("quest_id")] public string questId { get; set; } = "";

    [JsonProperty("name")] public string questName { get; set; } = "";
    [JsonProperty("description")] public string questDescription { get; set; } = "";
    [JsonProperty("quest_type")] public string questType { get; set; } = "";
    /// <summary>
    /// Needs no JsonProperty, as the name is the same in snake_case. The classes here have no
    /// naming strategy, so a new name of several words must spell out its key.
    /// </summary>
    public int quantity { get; set; }
    [JsonProperty("love_point")] public int lovePoint { get; set; }
}

/// <summary>A ring with which players propose.</summary>
public sealed class CoupleRingItem
{
    [JsonProperty("ring_id")] public string ringId { get; set; } = "";
    public Rarity rarity { get; set; }
    public int price { get; set; }
    [JsonProperty("love_point")] public int lovePoint { get; set; }
}
