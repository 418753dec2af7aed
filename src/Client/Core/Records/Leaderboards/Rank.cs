namespace Duskhollow;

/// <summary>The tiers of ranked play. The names are also names of icons and texts.</summary>
public enum RankType
{
    bronze = 0,
    silver = 1,
    gold = 2,
    platinum = 3,
    diamond = 4,
    veteran = 5,
    master = 6,
    eternal_legend = 7,
}

/// <summary>The records of ranked play. Their members are the keys of the service.</summary>
public static class Rank
{
    /// <summary>The rules of ranked play.</summary>
    public sealed class RankSettingData
    {
        public SeasonTiming season_timing { get; set; } = new();
        public Dictionary<string, SeasonReward> season_reward { get; set; } = [];
        public Ranking? ranking { get; set; }
        public OtherSetting other_setting { get; set; } = new();
    }

    public sealed class SeasonTiming
    {
        public double season_duration_by_day { get; set; }
        public double rest_duration_by_day { get; set; }
    }

    public sealed class SeasonReward
    {
        public string frame { get; set; } = "";
        public string badge { get; set; } = "";
        public double gold { get; set; }
        public double gem { get; set; }
        public double min_rank_point { get; set; }
        public double max_rank_point { get; set; }
    }

    /// <summary>Which points mean which tier.</summary>
    public sealed class Ranking
    {
        /// <summary>How many of the best are eternal legends.</summary>
        public double eternal_legend_top { get; set; }

        public List<OtherRank>? other_rank { get; set; }
    }

    public sealed class OtherSetting
    {
        public double rank_point_change_history_length { get; set; }
        public double beginner_rank_point { get; set; }
    }

    /// <summary>The signed-in player's rank in the running season.</summary>
    public sealed class FullRankData
    {
        public double minimum_rank_battle_before_show_rank { get; set; } = 5;
        public double total_match { get; set; }
        public PlayerRankData player_rank { get; set; } = new();
        public RankSeasonData season_data { get; set; } = new();

        /// <summary>The tier to which the points were last resolved.</summary>
        public OtherRank other_rank { get; set; } = new();
    }

    /// <summary>One row of the table of tiers, or the tier that a number of points means.</summary>
    public sealed class OtherRank
    {
        public double rank_point { get; set; }
        public RankType rank { get; set; }
        public double sub_rank { get; set; }

        /// <summary>Stars up to veteran, points above the threshold from master on.</summary>
        public double sub_rank_point { get; set; }

        public double incr { get; set; }
    }

    public sealed class PlayerRankData
    {
        public string rank_name { get; set; } = "";
        public double rank_point { get; set; }
        public double last_rank_point { get; set; }
        public double season_index { get; set; }
        public double total_match { get; set; }
        public double win_match { get; set; }
        public bool did_join_last_season { get; set; }
    }

    /// <summary>A season from its start to the start of the next one.</summary>
    public sealed class RankSeasonData
    {
        public bool active { get; set; }
        public DateTime end_time { get; set; }
        public double season_index { get; set; }
        public DateTime star_time { get; set; }
        public DateTime restart_time { get; set; }
    }

    public sealed class HistoryMatchRank
    {
        public List<HistoryMatchRankData> rank_point_change_history { get; set; } = [];
    }

    /// <summary>What one match has done to the player's points.</summary>
    public sealed class HistoryMatchRankData
    {
        public string match_id { get; set; } = "";
        public WinningStatus match_result { get; set; }
        public RoleCode match_role { get; set; }
        public double rank_point_change { get; set; }
        public DateTime time { get; set; }
        public Dictionary<string, string> other_reason { get; set; } = [];
    }

    public sealed class HistorySeason
    {
        public List<HistorySeasonData> season_history { get; set; } = [];
    }

    /// <summary>How a past season ended for the player.</summary>
    public sealed class HistorySeasonData
    {
        public DateTime end_time { get; set; }
        public string rank_name { get; set; } = "";
        public double rank_point { get; set; }
        public DateTime restart_time { get; set; }
        public double season_index { get; set; }
        public DateTime star_time { get; set; }
        public double total_match { get; set; }
        public double win_match { get; set; }
    }
}
