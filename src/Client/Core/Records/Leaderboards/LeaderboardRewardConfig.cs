using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>What the places of the boards bring.</summary>
public sealed class LeaderboardRewardConfig
{
    [JsonProperty("PlayRanked")] public LbRewardByType playRankedReward { get; set; } = new();
    [JsonProperty("Rich")] public LbRewardByType richReward { get; set; } = new();
    [JsonProperty("Attractive")] public LbRewardByType attractiveReward { get; set; } = new();
    [JsonProperty("ClanActive")] public LbRewardByType clanReward { get; set; } = new();
}

/// <summary>The rewards of one kind of board, by period; the best places first.</summary>
public sealed class LbRewardByType
{
    [JsonProperty("Daily")] public List<LbRewardData> lsDaily { get; set; } = [];
    [JsonProperty("Weekly")] public List<LbRewardData> lsWeekly { get; set; } = [];
    [JsonProperty("Monthly")] public List<LbRewardData> lsMonthly { get; set; } = [];
    [JsonProperty("Season")] public List<LbRewardData> lsSeason { get; set; } = [];
}

/// <summary>What one place brings, or several in a row.</summary>
public sealed class LbRewardData
{
    public int minRank { get; set; }
    public int maxRank { get; set; }
    public string frameReward { get; set; } = "";

    /// <summary>Days for which the frame lasts; more than a year is for ever.</summary>
    public int frameDayDuration { get; set; }

    public int masteryPoint { get; set; }
}

/// <summary>The badges that a player's mastery points bring, the lowest first.</summary>
public sealed class BadgeRank
{
    public string uid { get; set; } = "";
    public List<BadgeRankSetting> setting { get; set; } = [];
}

public sealed class BadgeRankSetting
{
    public string badgeRank { get; set; } = "";
    public int requiredMasteryPoint { get; set; }
}
