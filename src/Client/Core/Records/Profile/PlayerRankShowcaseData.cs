namespace Duskhollow;

/// <summary>How far a player has come in ranked play, as a profile shows it.</summary>
public sealed class PlayerRankShowcaseData
{
    public double rankPoint { get; private set; }
    public double lastRankPoint { get; private set; }
    public double totalMatch { get; private set; }
    public double winMatch { get; private set; }
    public string rankName { get; private set; } = "bronze";
    public double seasonIndex { get; private set; } = 1;

    /// <summary>Ranked matches that a player needs before their rank shows, and those played.</summary>
    public double minimum_rank_battle_before_show_rank { get; private set; } = 5;

    public double total_match { get; private set; } = 5;

    public BestSeason bestSeason { get; } = new();

    /// <summary>Whether the rank of the running season shows.</summary>
    public bool IsShown => total_match >= minimum_rank_battle_before_show_rank;

    public void SetData(PlayerRankInfo rankInfo, PlayerRankBattle? battleInfo)
    {
        (rankPoint, lastRankPoint, totalMatch, winMatch) = (rankInfo.rank_point, rankInfo.last_rank_point, rankInfo.total_match, rankInfo.win_match);
        (rankName, seasonIndex) = (rankInfo.rank_name, rankInfo.season_index);
        if (rankInfo.best_season_data is { } best)
            (bestSeason.rankName, bestSeason.rankPoint, bestSeason.seasonIndex) = (best.rank_name, best.rank_point, best.season_index);
        if (battleInfo is not null)
            (minimum_rank_battle_before_show_rank, total_match) = (battleInfo.minimum_rank_battle_before_show_rank, battleInfo.total_match);
    }

    public sealed class BestSeason
    {
        public string rankName { get; set; } = "bronze";
        public double rankPoint { get; set; }
        public double seasonIndex { get; set; } = 1;
    }
}
