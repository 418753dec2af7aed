/*
 * Fills two panels about an event's daily, weekly and final boards: one lists the rewards, the
 * other the winners of finished periods. Both collect their rows in a MixedRows first and hand it
 * to the list when it is complete. The history panel awaits the winners of one board after the
 * other, so its rows keep their order however long a reply takes.
 */
namespace Duskhollow;

/// <summary>What the boards of an event bring.</summary>
public sealed class SeasonLeaderboardRewardInfoPanel : Component
{
    [FromTemplate] private Pattern<LeaderboardRewardView> _rewardRow = null!;
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Button _tapOutBtn = null!;
    [FromTemplate] private Button _closeBtn = null!;
    [FromTemplate] private Text _titleTxt = null!;
    [FromTemplate] private Text _infoTxt = null!;

    public void SetData(string season, LbRewardByType rewards)
    {
        _titleTxt.Value = Utilities.GetLocalize(season + "_Reward_Desc");
        _infoTxt.Value = Utilities.GetLocalize("Leaderboard_Info_" + season);
        var rows = new MixedRows();
        // The order here is the order on screen, and a board without rewards gets no row and no
        // title.
        foreach (var (title, list) in new[] { ("Daily_Reward_Desc", rewards.lsDaily), ("Weekly_Reward_Desc", rewards.lsWeekly), ("Season_Finale_Reward_Desc", rewards.lsSeason) })
            if (list.Count > 0)
                rows.Add(_rewardRow, row => row.SetData(list, null, Utilities.GetLocalize(title), null));
        _scroller.Owner = rows;
    }

    protected override void OnCreate()
    {
        _tapOutBtn.Clicked += CloseBtn_OnClicked;
        _closeBtn.Clicked += CloseBtn_OnClicked;
        Game.Current.Keyboard.ListenForBack(_closeBtn);
    }

    private void CloseBtn_OnClicked() => Object.SetActive(false);
}

/// <summary>Who has won the boards of an event: the last day, the last week, and the whole.</summary>
public sealed class SeasonLeaderboardHistoryPanel : WinnersPanel
{
    /// <param name="running">The event; it dates the final board.</param>
    /// <param name="dictVersion">The number of the present period of each board.</param>
    public async void SetData(string season, LbRewardByType rewards, EventData? running, IReadOnlyDictionary<string, int> dictVersion)
    {
        var today = Utilities.GetServerDateTime().Date;
        // Goes back by the day-of-week number; the weekly title then covers seven days, from six
        // days earlier up to this one.
        var sunday = today.AddDays(-Utilities.GetDayOfWeek(today));
        var final = running is null ? "" : LeaderboardRewardView.Dated(
            "Season_Finale_Reward_Time_Desc",
            SeasonLeaderboardPopup.DateOf(running.startTime),
            SeasonLeaderboardPopup.DateOf(running.endTime - 1));
        (LbSeasonTabSub Period, List<LbRewardData> Rewards, string Title)[] boards =
        [
            (LbSeasonTabSub.final, rewards.lsSeason, final),
            (LbSeasonTabSub.week, rewards.lsWeekly, LeaderboardRewardView.Dated("Weekly_Reward_Time_Desc", sunday.AddDays(-6), sunday)),
            (LbSeasonTabSub.day, rewards.lsDaily, LeaderboardRewardView.Dated("Daily_Reward_Time_Desc", today.AddDays(-1))),
        ];
        var rows = new MixedRows();
        foreach (var (period, list, title) in boards)
        {
            // The same name finds the version and the winners. If the present number is 7, day and
            // week read 6 and the final board reads 7.
            var name = SeasonLeaderboardPopup.NameOf(season, period);
            // the whole event has one period; of the others, the one before the present
            var (top, own) = await winners.Read(name, dictVersion.GetValueOrDefault(name) - (period == LbSeasonTabSub.final ? 0 : 1));
            // Each pass has its own list, top, title and own, so a row that is filled later still
            // gets the data of its board.
            rows.Add(_rewardRow, row =>
            {
                row.WinnerClicked = OnChosen;
                row.SetData(list, top, title, own);
            });
        }

        // The panel may have been destroyed during the awaits; nothing is shown before all boards
        // are read.
        if (this.Exists())
            Show(season + "_Lb_History_Desc", rows);
    }
}
