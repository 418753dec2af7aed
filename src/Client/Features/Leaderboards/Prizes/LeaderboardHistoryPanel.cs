namespace Duskhollow;

/// <summary>Who has won the last month, week and day of a kind of board, and what they have got.</summary>
public sealed class LeaderboardHistoryPanel : WinnersPanel
{
    private LbTab _lbTab;
    private readonly Latest load = new();

    /// <param name="dictVersion">The number of the present period of each board.</param>
    public async void SetData(LbTab lbTab, LeaderboardRewardConfig config, IReadOnlyDictionary<string, int> dictVersion)
    {
        var mine = load.Next();
        _lbTab = lbTab;
        var today = Utilities.GetServerDateTime().Date;
        (RewardCategory Category, LbTabSub Period, DateTime LastDay)[] periods =
        [
            (RewardCategory.Monthly, LbTabSub.month, today.AddDays(-today.Day)),
            (RewardCategory.Weekly, LbTabSub.week, today.AddDays(-Utilities.GetDayOfWeek(today))),
            (RewardCategory.Daily, LbTabSub.day, today.AddDays(-1)),
        ];
        var shown = lbTab == LbTab.Clan ? periods[..2] : periods;
        var boards = await this.Still(Task.WhenAll(shown.Select(period => LeaderboardUtil.NameOf(lbTab, period.Period)).Select(name => winners.Read(name, dictVersion.GetValueOrDefault(name) - 1))));

        // the player may have asked for another board meanwhile
        if (mine.IsOver)
            return;
        var rows = new MixedRows();
        foreach (var ((category, _, lastDay), (top, own)) in shown.Zip(boards))
        {
            var rewards = config.Of(lbTab).Of(category);
            rows.Add(_rewardRow, row =>
            {
                row.WinnerClicked = OnChosen;
                row.SetData(lbTab == LbTab.Clan ? Reduce(rewards) : rewards, top, category, lastDay, own);
            });
        }

        Show($"{lbTab}_Lb_History_Desc", rows);
    }

    /// <summary>One reward for each place: clans have several for the same places.</summary>
    public static List<LbRewardData> Reduce(IEnumerable<LbRewardData> rewards)
    {
        var kept = new List<LbRewardData>();
        foreach (var reward in rewards)
            if (kept.Count == 0 || (reward.minRank != kept[^1].minRank && reward.maxRank != kept[^1].maxRank))
                kept.Add(reward);
        return kept;
    }

    private protected override void Look(PlayerLb winner, PlayerLeaderboardEntry entry)
    {
        if (_lbTab == LbTab.Clan)
            LbCell.ViewInfoClan(winner);
        else
            base.Look(winner, entry);
    }
}
