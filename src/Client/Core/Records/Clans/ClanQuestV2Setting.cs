/*
 * Describes the settings of a clan's daily quests as objects that Json.NET fills from JSON.
 * ClanQuestV2Setting is the root and holds three lists: quests, rewards for reached points, and
 * offer packs. Entries carry a string id, and the player's own progress is kept apart from them in
 * PlayerClanDailyData.
 */
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>The clan's quests of a day.</summary>
public sealed class ClanQuestV2Setting
{
    /// <summary>
    /// Stays 60 when the JSON lacks the key, because Json.NET then leaves the initialiser's value
    /// alone; a 0 in the JSON does replace it.
    /// </summary>
    [JsonProperty("active_point_to_unlock_offer_pack")] public int activePointToUnlockOfferPack { get; set; } = 60;
    [JsonProperty("ls_clan_daily_quest")] public List<ClanDailyQuestV2Data> lsClanDailyQuest { get; set; } = [];
    [JsonProperty("ls_clan_daily_quest_progress_reward")] public List<ClanDailyQuestProgressRewardData> lsClanDailyQuestProgressReward { get; set; } = [];
    [JsonProperty("ls_offer_pack")] public List<ClanDailyOfferPackData> lsClanDailyOfferPack { get; set; } = [];
}

public sealed class ClanDailyQuestV2Data
{
    /// <summary>
    /// Needs the attribute, since Json.NET ignores case when it matches names but not underscores.
    /// </summary>
    [JsonProperty("quest_id")] public string questId { get; set; } = "";
    [JsonProperty("name")] public string questName { get; set; } = "";
    [JsonProperty("description")] public string questDescription { get; set; } = "";
    [JsonProperty("active_point")] public int activePointReward { get; set; }
    public int quantity { get; set; }
}

/// <summary>What a number of points from quests brings.</summary>
public sealed class ClanDailyQuestProgressRewardData
{
    /// <summary>
    /// Filled from "box_id", so look for that key in the JSON, not for a reward id.
    /// </summary>
    [JsonProperty("box_id")] public string rewardId { get; set; } = "";
    [JsonProperty("active_point_required")] public int activePointRequired { get; set; }
    /// <summary>
    /// The points granted; the threshold for them is activePointRequired.
    /// </summary>
    [JsonProperty("active_point")] public int actionPointReward { get; set; }
    [JsonProperty("gem_clan")] public int gemClanReward { get; set; }
}

/// <summary>A pack that is offered to members who have done enough for the clan.</summary>
public sealed class ClanDailyOfferPackData
{
    [JsonProperty("pack_id")] public string offerPackId { get; set; } = "";
    public decimal price { get; set; }
    [JsonProperty("gem_clan")] public int gemClanReward { get; set; }
    [JsonProperty("gem_clan_plus")] public int gemClanPlus { get; set; }
    public float discount { get; set; }
    [JsonProperty("min_vip")] public int minVip { get; set; }
    [JsonProperty("max_vip")] public int maxVip { get; set; }
}
