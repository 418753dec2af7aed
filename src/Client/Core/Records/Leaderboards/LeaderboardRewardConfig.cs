using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>What the places of the boards bring.</summary>
public sealed class LeaderboardRewardConfig
{
    [JsonProperty("PlayRanked")] public LbRewardByType playRankedReward { get; set; } = new();
    [JsonProperty("Rich")] public LbRewardByType richReward { get; set; } = new();
    [JsonProperty("Attractive")] public LbRewardByType attractiveReward { get; set; } = new();
    [JsonProperty("ClanActive")] public LbRewardByType clanReward { get; set; } = new();

    /// <summary>The rewards of a kind of board; those among friends bring nothing.</summary>
    public LbRewardByType Of(LbTab board) => board switch
    {
        LbTab.PlayRanked => playRankedReward,
        LbTab.Rich => richReward,
        LbTab.Attractive => attractiveReward,
        LbTab.Clan => clanReward,
        _ => new(),
    };
}

/// <summary>The rewards of one kind of board, by period; the best places first.</summary>
public sealed class LbRewardByType
{
    [JsonProperty("Daily")] public List<LbRewardData> lsDaily { get; set; } = [];
    [JsonProperty("Weekly")] public List<LbRewardData> lsWeekly { get; set; } = [];
    [JsonProperty("Monthly")] public List<LbRewardData> lsMonthly { get; set; } = [];
    [JsonProperty("Season")] public List<LbRewardData> lsSeason { get; set; } = [];

    public List<LbRewardData> Of(RewardCategory period) => period switch
    {
        RewardCategory.Daily => lsDaily,
        RewardCategory.Weekly => lsWeekly,
        _ => lsMonthly,
    } ?? [];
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
    private const float Step = 0.25f;

    public string uid { get; set; } = "";
    public List<BadgeRankSetting> setting { get; set; } = [];

    /// <summary>The badge that a number of points has brought; exactly the needed points aren't enough yet.</summary>
    public BadgeRankSetting? Reached(int points) => setting.FindLast(rung => rung.requiredMasteryPoint < points);

    /// <summary>How far a number of points leads up the ladder: each step between two rungs is a quarter.</summary>
    public float Progress(int points)
    {
        float sum = 0, before = 0;
        foreach (var rung in setting)
        {
            if (before == 0)
            {
                before = rung.requiredMasteryPoint;
                continue;
            }

            if (rung.requiredMasteryPoint > points)
                return sum + (points - before) / (rung.requiredMasteryPoint - before) * Step;
            before = rung.requiredMasteryPoint;
            sum += Step;
        }

        return sum;
    }
}

public sealed class BadgeRankSetting
{
    public string badgeRank { get; set; } = "";
    public int requiredMasteryPoint { get; set; }
}
