namespace Duskhollow;

/// <summary>Who has won the last month, week and day of a kind of board, and what they have got.</summary>
public sealed class LeaderboardHistoryPanel : Component
{
    [FromTemplate] private SceneObject _goContent = null!;
    [FromTemplate] private SceneObject _goLoading = null!;
    [FromTemplate] private Pattern<LeaderboardRewardView> _rewardRow = null!;
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Button _tapOutBtn = null!;
    [FromTemplate] private Button _closeBtn = null!;
    [FromTemplate] private Text _titleTxt = null!;
    [FromTemplate] private SceneObject _noDataTxt = null!;

    private readonly PastWinners winners = new();
    private LbTab _lbTab;
    private int load;

    /// <param name="dictVersion">The number of the present period of each board.</param>
    public async void SetData(LbTab lbTab, LeaderboardRewardConfig config, IReadOnlyDictionary<string, int> dictVersion)
    {
        var mine = ++load;
        _lbTab = lbTab;
        var today = Utilities.GetServerDateTime().Date;
        (RewardCategory Category, LbTabSub Period, DateTime LastDay)[] periods =
        [
            (RewardCategory.Monthly, LbTabSub.month, today.AddDays(-today.Day)),
            (RewardCategory.Weekly, LbTabSub.week, today.AddDays(-Utilities.GetDayOfWeek(today))),
            (RewardCategory.Daily, LbTabSub.day, today.AddDays(-1)),
        ];
        var shown = lbTab == LbTab.Clan ? periods[..2] : periods;
        var boards = await Task.WhenAll(shown.Select(period => LeaderboardUtil.NameOf(lbTab, period.Period)).Select(name => winners.Read(name, dictVersion.GetValueOrDefault(name) - 1)));

        // the player may have asked for another board meanwhile
        if (mine != load || !this.Exists())
            return;
        var rows = new MixedRows();
        foreach (var ((category, _, lastDay), (top, own)) in shown.Zip(boards))
        {
            var rewards = config.Of(lbTab).Of(category);
            rows.Add(_rewardRow, row => row.SetData(lbTab == LbTab.Clan ? Reduce(rewards) : rewards, top, category, lastDay, own));
        }

        _titleTxt.Value = Utilities.GetLocalize($"{lbTab}_Lb_History_Desc");
        _goLoading.SetActive(false);
        _goContent.SetActive(true);
        _scroller.Owner = rows;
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

    protected override void OnCreate()
    {
        _tapOutBtn.Clicked += CloseBtn_OnClicked;
        _closeBtn.Clicked += CloseBtn_OnClicked;
        Game.Current.Keyboard.Listen(Key.Escape, this, GoBack);
        LeaderboardReward.lbRewardClicked += LbRewardClicked;
    }

    protected override void OnActivated()
    {
        _noDataTxt.SetActive(false);
        _goContent.SetActive(false);
        _goLoading.SetActive(true);
    }

    protected override void OnDestroyed() => LeaderboardReward.lbRewardClicked -= LbRewardClicked;

    private void CloseBtn_OnClicked() => Object.SetActive(false);

    private bool GoBack()
    {
        CloseBtn_OnClicked();
        return true;
    }

    // the panel makes room for the profile, and comes back after it
    private void LbRewardClicked(PlayerLb playerData)
    {
        if (!Object.Active || playerData.OriginalData is not { } player)
            return;
        if (_lbTab == LbTab.Clan)
            LbCell.ViewInfoClan(playerData);
        else
            _ = ViewInfoPlayerPopup.Open(player.PlayFabId, player.DisplayName);
    }
}
