/*
 * Shows one board of couples at a time, chosen by country, statistic and week or month. SetData
 * and the two tab buttons change the chosen values and then call Load, which joins them into the
 * board's name, writes the period and asks CoupleController for the rows and the own couple's
 * place. The name of the latest load is kept in leaderboardName, so that an answer arriving after
 * another board was chosen is dropped.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>One board of couples, for the week or the month.</summary>
public sealed class CoupleLeaderboardRankViewController : Component
{
    private const string TAG = nameof(CoupleLeaderboardRankViewController);

    [FromTemplate] private List scroller = null!;
    [FromTemplate] private Pattern<CoupleLeaderboardRankCellViewController> rankCell = null!;
    [FromTemplate] private SceneObject goTabBlock = null!;
    [FromTemplate] private Button btnWeek = null!;
    [FromTemplate] private Button btnMonth = null!;
    [FromTemplate] private Button btnRewardHistory = null!;
    [FromTemplate] private Button btnRewardInfo = null!;
    [FromTemplate] private Text txtPeriod = null!;
    [FromTemplate] private SceneObject goLoading = null!;
    [FromTemplate] private SceneObject goNoData = null!;
    [FromTemplate] private MyCoupleLeaderboardRankCellViewController myRankCell = null!;

    /// <summary>
    /// Starts at the week, so a first tap on the week button changes nothing and loads nothing.
    /// </summary>
    private LbTabSub selectedTab = LbTabSub.week;
    private string currentStatisticName = "";
    private string currentCountryCode = "";
    /// <summary>
    /// The name asked for by the latest Load. Each load compares its own name with it after
    /// waiting.
    /// </summary>
    private string leaderboardName = "";

    /// <summary>Shows the board of a country for what couples compete for.</summary>
    public void SetData(string statisticName, string countryCode)
    {
        (currentStatisticName, currentCountryCode) = (statisticName, countryCode);
        Load();
    }

    /// <summary>The first and the last day of the period in which a day lies.</summary>
    internal static (DateTime Start, DateTime End) PeriodOf(LbTabSub tab, DateTime day)
    {
        // Both helpers give the last day, and the start is counted back from it: six days for a
        // week, or 1 - end.Day for a month. A month ending on the 31st goes back 30 days, to the
        // 1st.
        var end = tab == LbTabSub.week ? Utilities.GetLastDayOfWeek(day) : Utilities.GetLastDayOfMonth(day);
        return (end.AddDays(tab == LbTabSub.week ? -6 : 1 - end.Day), end);
    }

    protected override void OnCreate()
    {
        btnWeek.Clicked += () => OnTabChanged(LbTabSub.week);
        btnMonth.Clicked += () => OnTabChanged(LbTabSub.month);
        btnRewardHistory.Clicked += () => Notices.Show("COMING_SOON");
        btnRewardInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("COUPLE_LEADERBOARD_REWARD_INFO"));
    }

    private void OnTabChanged(LbTabSub tab)
    {
        if (tab == selectedTab)
            return;
        selectedTab = tab;
        Load();
    }

    private async void Load()
    {
        // For a country "XX" the blessings of the week become "XX_CoupleBlessingPoint_week".
        // GetLbPointType later finds the statistic inside this name, so it has to stay part of it.
        var wanted = $"{currentCountryCode}_{currentStatisticName}_{selectedTab}";
        // Must be compared before the field is overwritten. Reloading the same board keeps the
        // scroll position; only another board starts at the top.
        if (wanted != leaderboardName)
            scroller.ScrollPosition = 0;
        leaderboardName = wanted;
        var (start, end) = PeriodOf(selectedTab, Utilities.GetServerDateTime());
        txtPeriod.Value = Utilities.DateSpan(start, end);
        SetLoading(true);
        try
        {
            var controller = GameInstaller.Instance.GetManager<CoupleController>();
            var rows = await controller.GetCoupleLeaderboardData(wanted);
            // Asked after the rows, not beside them: the controller may find the own couple among
            // the rows that the first call has just stored.
            var own = await controller.GetMyCoupleRankInLeaderboard(wanted);

            // another board may be wanted by now
            if (!this.Exists() || wanted != leaderboardName)
                return;
            // A load that was overtaken has returned before this without touching the loading
            // signs; they are left to the load that took over.
            myRankCell.SetData(own);
            goNoData.SetActive(rows.Count == 0);
            scroller.Show([.. rows], static (row, couple) => row.SetData(couple), rankCell);
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"LoadLeaderboardData exception={error.Message}");
        }

        if (this.Exists())
            SetLoading(false);
    }

    private void SetLoading(bool isLoading)
    {
        goLoading.SetActive(isLoading);
        goTabBlock.SetActive(isLoading);
    }
}
