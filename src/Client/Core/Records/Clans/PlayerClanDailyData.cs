/*
 * Holds the player's own side of the clan's daily and weekly activity, as Json.NET reads it.
 * GetMyClanDailyQuestResponse wraps PlayerClanDailyData, which combines quest states, progress
 * rewards and the offer pack. The states carry ids without names or amounts, so showing them takes
 * the matching entries of ClanQuestV2Setting.
 */
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>What the player has done for the clan today.</summary>
public sealed class PlayerClanDailyData
{
    [JsonProperty("earned_active_point")] public int earnedActivePoint { get; set; }
    [JsonProperty("ls_clan_quest")] public List<ClanDailyQuestV2Status> lsClanQuestStatus { get; set; } = [];
    [JsonProperty("progress_reward")] public PlayerClanDailyQuestProgressRewardStatus progressRewardData { get; set; } = new();
    [JsonProperty("daily_offer_data")] public PlayerClanDailyOfferPackData offerPackData { get; set; } = new();
}

/// <summary>What the player has done for the clan this week.</summary>
public sealed class PlayerClanWeeklyData
{
    /// <summary>
    /// Has the same key as the daily total, so only the enclosing class tells the week's points
    /// from the day's.
    /// </summary>
    [JsonProperty("earned_active_point")] public int earnedActivePoint { get; set; }
    [JsonProperty("donate_gem_clan")] public int donateGemClan { get; set; }
}

/// <summary>The player's state in one quest of the clan.</summary>
public sealed class ClanDailyQuestV2Status
{
    [JsonProperty("quest_id")] public string questId { get; set; } = "";

    /// <summary>"InProgress", "Completed" or "Claimed".</summary>
    public string status { get; set; } = "";

    public int progress { get; set; }
}

public sealed class PlayerClanDailyQuestProgressRewardStatus
{
    /// <summary>
    /// Counted apart from earnedActivePoint in PlayerClanDailyData; don't use one for the other.
    /// </summary>
    [JsonProperty("earned_active_point_by_quest")] public int earnedActivePointByQuest { get; set; }
    [JsonProperty("ls_progress_reward")] public List<ClanDailyQuestProgressRewardStatus> lsClanQuestProgressStatus { get; set; } = [];
}

public sealed class ClanDailyQuestProgressRewardStatus
{
    [JsonProperty("reward_id")] public string rewardId { get; set; } = "";
    /// <summary>
    /// Plain text, so compare it with the exact spelling, capitals included.
    /// </summary>
    public string status { get; set; } = "";
}

public enum ClanDailyOfferPackStatus
{
    /// <summary>
    /// Being 0, this is also the state when the JSON has no status. Json.NET writes enums as
    /// numbers by default, so renumbering would change the meaning of stored values.
    /// </summary>
    Locked = 0,
    Unlocked = 1,
    Claimed = 2,
}

public sealed class PlayerClanDailyOfferPackData
{
    /// <summary>
    /// Empty when no pack is named, so check it before searching the offer packs.
    /// </summary>
    [JsonProperty("offer_pack_id")] public string packId { get; set; } = "";
    public ClanDailyOfferPackStatus status { get; set; }
}

public sealed class GetMyClanDailyQuestResponse
{
    [JsonProperty("clan_daily_data")] public PlayerClanDailyData playerClanDailyData { get; set; } = new();
}
