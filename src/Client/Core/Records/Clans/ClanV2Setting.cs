/*
 * Gathers the clan rules that apply across levels, with gift boxes, weekly milestones, chests and
 * badge rewards as nested lists filled by Json.NET. Limits and prices have initial values that
 * hold until the JSON names the key, while the lists start empty.
 * GetNextWeeklyMilestoneRewardSetting is the one lookup, and it relies on the order of the
 * milestones.
 */
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>Prices, limits and rewards of clans.</summary>
public sealed class ClanV2Setting
{
    /// <summary>
    /// Remains 4 if the key is missing, so a partial JSON still gives a usable limit; a key with 0
    /// replaces it.
    /// </summary>
    [JsonProperty("unlock_change_avatar_level")] public int unlockChangeAvatarLevel { get; set; } = 4;
    [JsonProperty("unlock_spin_level")] public int unlockSpinLevel { get; set; } = 4;
    [JsonProperty("change_avatar_price")] public int changeAvatarPrice { get; set; } = 1000;
    /// <summary>
    /// Forms a range with the maximum below; nothing here checks that the minimum is the smaller
    /// one.
    /// </summary>
    [JsonProperty("min_badge_description_length")] public int clanBadgeDescriptionMinLength { get; set; } = 4;
    [JsonProperty("max_badge_description_length")] public int clanBadgeDescriptionMaxLength { get; set; } = 8;
    [JsonProperty("max_daily_support_active_point_per_member")] public int maxDailySupportActivePointPerMember { get; set; } = 10000;
    [JsonProperty("max_clan_tag_equip")] public int maxClanTagEquip { get; set; } = 2;
    [JsonProperty("max_clan_badge_equip")] public int maxClanBadgeEquip { get; set; } = 1;
    [JsonProperty("ls_clan_gift")] public List<ClanGiftBoxSetting> lsClanGiftBox { get; set; } = [];
    /// <summary>
    /// Keep this sorted by activePointRequired, lowest first, because the lookup below takes the
    /// first entry above the given points. With milestones at 100, 300 and 500, 120 points give
    /// 300, exactly 300 give 500 since the comparison is strict, and 500 or more fall back to the
    /// last. An empty list gives null.
    /// </summary>
    [JsonProperty("ls_weekly_milestone_reward")] public List<ClanWeeklyMilestoneRewardSetting> lsWeeklyMilestoneReward { get; set; } = [];
    [JsonProperty("ls_clan_chest")] public List<ClanChestSetting> lsClanChest { get; set; } = [];
    [JsonProperty("ls_weekly_clan_badge_reward")] public List<ClanBadgeWeeklyRewardSetting> lsClanBadgeWeeklyReward { get; set; } = [];

    /// <summary>The milestone that the clan reaches next, or the last one.</summary>
    public ClanWeeklyMilestoneRewardSetting? GetNextWeeklyMilestoneRewardSetting(int activePoint) =>
        lsWeeklyMilestoneReward.Find(milestone => milestone.activePointRequired > activePoint) ?? lsWeeklyMilestoneReward.LastOrDefault();
}

public sealed class ClanGiftBoxSetting
{
    [JsonProperty("gift_clan_id")] public string giftId { get; set; } = "";
    /// <summary>
    /// Filled from "active_point", although the property says actionPoint.
    /// </summary>
    [JsonProperty("active_point")] public int actionPoint { get; set; }
    public int price { get; set; }
}

public sealed class ClanWeeklyMilestoneRewardSetting
{
    [JsonProperty("milestone_id")] public string milestoneId { get; set; } = "";
    /// <summary>
    /// A clan with exactly this many points has passed the milestone, so the lookup moves on to the
    /// next.
    /// </summary>
    [JsonProperty("active_point_required")] public int activePointRequired { get; set; }
    [JsonProperty("ls_reward")] public List<ClanMilestoneRewardData> lsReward { get; set; } = [];
}

public sealed class ClanMilestoneRewardData
{
    [JsonProperty("reward_id")] public string rewardId { get; set; } = "";
    public int quantity { get; set; }
}

public sealed class ClanChestSetting
{
    [JsonProperty("chest_id")] public string chestId { get; set; } = "";
    [JsonProperty("ls_reward")] public List<ClanChestRewardSetting> lsReward { get; set; } = [];
}

public sealed class ClanChestRewardSetting
{
    [JsonProperty("reward_id")] public string rewardId { get; set; } = "";
    [JsonProperty("reward_duration")] public int rewardDuration { get; set; }
}

public sealed class ClanBadgeWeeklyRewardSetting
{
    [JsonProperty("clan_badge_id")] public string clanBadgeId { get; set; } = "";
    /// <summary>
    /// Shares the key "active_point_required" with the milestones, under a slightly different
    /// property name.
    /// </summary>
    [JsonProperty("active_point_required")] public int actionPointRequired { get; set; }

    /// <summary>Days for which the badge lasts.</summary>
    [JsonProperty("day")] public int rewardDuration { get; set; }
}
