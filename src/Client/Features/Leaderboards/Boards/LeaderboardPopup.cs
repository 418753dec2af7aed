/*
 * Shows one board at a time, chosen by what it counts and for which period. Both setters end in
 * LoadScroll, which shows a page kept in known or reads it, and then has LoadMyRank draw the
 * player's own row. Show spreads a page over the podium cells and the scrolling list. A change of
 * gems or of the server's date clears the kept pages through ReadAnew and reads the board again.
 * As answers may come late, drawing after a wait is limited to the latest load of a popup that
 * still exists.
 */
namespace Duskhollow;

/// <summary>The boards of players and clans, by day, week and month.</summary>
public sealed partial class LeaderboardPopup : BasePopup, IReadsAgain
{
    private const string TAG = nameof(LeaderboardPopup);
    private const int PageSize = 50;
    private const int Podium = 3;
    private const float FadeSeconds = 0.3f;

    [FromTemplate] private SceneObject _loadingObj = null!;
    [FromTemplate] private Tab _rankBtn = null!;
    [FromTemplate] private Tab _richBtn = null!;
    [FromTemplate] private Tab _attracticeBtn = null!;
    [FromTemplate] private Tab _clanBtn = null!;
    [FromTemplate] private Tab _dailyBtn = null!;
    [FromTemplate] private Tab _weeklyBtn = null!;
    [FromTemplate] private Tab _monthlyBtn = null!;
    [FromTemplate] private Text _dailyBtnTxt = null!;
    [FromTemplate] private Text _weeklyBtnTxt = null!;
    [FromTemplate] private Text _monthlyBtnTxt = null!;
    [FromTemplate] private string[] iconRanks = null!;
    [FromTemplate] private List scrollView = null!;
    [FromTemplate] private Pattern<LbCell> lbCell = null!;
    [FromTemplate] private Pattern<LbClanTopCell> lbClanTopCell = null!;
    [FromTemplate] private List<TopPlayerCell> _lsTopPlayer = [];
    [FromTemplate] private List<LbClanTopCell> _lsTopClan = [];
    [FromTemplate] private LeaderboardRewardInfoPanel _lbRewardInfo = null!;
    [FromTemplate] private LeaderboardHistoryPanel _lbHistory = null!;
    [FromTemplate] private Button _rewardInfoBtn = null!;
    [FromTemplate] private Button _lbHistoryBtn = null!;
    [FromTemplate] private Text _lbDurationTxt = null!;
    [FromTemplate] private Image _imgFlagServer = null!;

    // each board is read once a day while the popup is open
    private readonly Dictionary<string, List<PlayerLb?>> known = [];
    /// <summary>
    /// The server's date at the last LoadScroll; OnGlobalDataUpdated compares with it to notice
    /// midnight.
    /// </summary>
    private DateTime day;
    private LbTab _lbTab = LbTab.Attractive;
    private LbTabSub _lbTabSub = LbTabSub.day;
    private readonly Latest load = new();

    /// <summary>
    /// The place in this array is the number of the period in LbTabSub, on which OnCreate relies.
    /// </summary>
    private Tab[] Periods => [_dailyBtn, _weeklyBtn, _monthlyBtn];

    /// <summary>What the board counts. Its period stays at the same button.</summary>
    public LbTab lbTab
    {
        get => _lbTab;
        // Going from players to clans adds 1 to the period, going back takes it off, and between
        // two player boards nothing changes: the middle button means week for Rich and month for
        // Clan, so the same button stays chosen. The period is set directly, not through lbTabSub,
        // which would add its own step and load twice.
        set
        {
            // clans have no board of the day, but one of all time
            var shift = (value == LbTab.Clan ? 1 : 0) - (_lbTab == LbTab.Clan ? 1 : 0);
            (_lbTab, _lbTabSub) = (value, _lbTabSub + shift);
            string[] words = value == LbTab.Clan ? ["weekly", "monthly", "Total_Trophy"] : ["daily", "weekly", "monthly"];
            (_dailyBtnTxt.Value, _weeklyBtnTxt.Value, _monthlyBtnTxt.Value) = (Utilities.GetLocalize(words[0]), Utilities.GetLocalize(words[1]), Utilities.GetLocalize(words[2]));
            LoadScroll();
        }
    }

    /// <summary>For how long it counts. Clans count a step longer than the value says, up to all time.</summary>
    public LbTabSub lbTabSub
    {
        get => _lbTabSub;
        set
        {
            // For clans the first button sends day and gets week, the third sends month and gets
            // alltime; alltime itself has no next step and stays.
            _lbTabSub = _lbTab == LbTab.Clan && value < LbTabSub.alltime ? value + 1 : value;
            LoadScroll();
        }
    }

    /// <summary>Explains what the board counts.</summary>
    public void ShowInfo()
    {
        var text = _lbTab switch
        {
            LbTab.PlayRanked => "leaderboard_info_trophy",
            LbTab.Rich => "leaderboard_info_rich",
            LbTab.Attractive => "leaderboard_info_attractive",
            _ => "leaderboard_info_village",
        };
        Popups.ShowPopup<ConfirmPopup>(UtilityUI.canvasOverlayTf!).InitData(false, "NOTICE", Utilities.GetLocalize(text));
    }

    public void ReadAgain() => LoadScroll();

    protected override void OnCreate()
    {
        base.OnCreate();
        _imgFlagServer.Sprite = Assets.GetIcon(DataAdmin.ServerCode);
        (Tab, LbTab)[] boards = [(_rankBtn, LbTab.PlayRanked), (_richBtn, LbTab.Rich), (_attracticeBtn, LbTab.Attractive), (_clanBtn, LbTab.Clan)];
        foreach (var (tab, board) in boards)
            tab.Clicked += () => lbTab = board;
        for (var i = 0; i < Periods.Length; i++)
        {
            // Declared inside the loop so that each handler keeps its own period; i itself would
            // be 3 for all of them at the click.
            var period = (LbTabSub)i;
            Periods[i].Clicked += () => lbTabSub = period;
        }

        _rewardInfoBtn.Clicked += RewardInfoBtn_OnClicked;
        _lbHistoryBtn.Clicked += LbHistoryBtn_OnClicked;
        _attracticeBtn.Choose(true);
        _dailyBtn.Choose(true);
        lbTab = LbTab.Attractive;
        CurrencyManager.Instance.RegisterUpdateEvent(Currency.GEM, OnGiftSent);
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
    }

    protected override void OnDestroyed()
    {
        // Both events are held outside the popup; without this they would go on calling a
        // destroyed one.
        GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;
        CurrencyManager.Instance.UnregisterUpdateEvent(Currency.GEM, OnGiftSent);
        base.OnDestroyed();
    }

    // gems go from here into gifts for those on the boards, who move up by them
    private void OnGiftSent(int gems) => ReadAnew(stays: true);

    // at midnight a board begins anew
    private void OnGlobalDataUpdated(Type type)
    {
        // ShowDuration stores the new date during the read, so later updates on the same day do
        // nothing.
        if (type == typeof(DailyData) && Utilities.GetServerDateTime().Date != day)
            ReadAnew(stays: false);
    }

    private void ReadAnew(bool stays)
    {
        // Both stores have to be empty before LoadScroll, which would otherwise show the old page
        // again without asking.
        known.Clear();
        dictMyRankLb.Clear();
        LoadScroll(stays);
    }

    /// <summary>
    /// The clan board of all time takes the sign of PlayRanked; each other board takes the one at
    /// its own number in iconRanks.
    /// </summary>
    private string GetIconRank() => iconRanks[_lbTab == LbTab.Clan && _lbTabSub == LbTabSub.alltime ? (int)LbTab.PlayRanked : (int)_lbTab];

    /// <param name="stays">What shows stays until the answer comes, and the player where he is in it.</param>
    private async void LoadScroll(bool stays = false)
    {
        var mine = load.Next();
        var name = LeaderboardUtil.NameOf(_lbTab, _lbTabSub);
        ShowDuration();
        // Only a page with entries is taken from the store; an empty one is read again each time.
        if (known.GetValueOrDefault(name) is { Count: > 0 } page)
        {
            _loadingObj.SetActive(false);
            Show(page);
            LoadMyRank(name);
            return;
        }

        if (!stays)
        {
            Show([]);
            scrollView.Object.SetActive(false);
            _myRankCell.Object.SetActive(false);
            _noRanking.SetActive(false);
            _loadingObj.SetActive(true);
        }

        try
        {
            // The page is kept under the name taken before the wait, so it lands at the right
            // board even if the player has moved on; a null answer leaves known as it was.
            if (await LeaderboardUtil.GetListLeaderboard(Playfab, name, PageSize, _lbTab != LbTab.Clan, -1, 0) is { } read)
                known[name] = read;
        }
        finally
        {
            // the player may look at another board by now
            if (!mine.IsOver && this.Exists())
            {
                _loadingObj.SetActive(false);
                // Read before Show, which hands the list a new owner, and put back after it; a
                // fresh board starts at 0.
                var place = stays ? scrollView.NormalizedScrollPosition : 0;
                Show(known.GetValueOrDefault(name) ?? []);
                scrollView.NormalizedScrollPosition = place;
                LoadMyRank(name);
            }
        }
    }

    private void Show(List<PlayerLb?> page)
    {
        var ofClans = _lbTab == LbTab.Clan;
        for (var i = 0; i < _lsTopPlayer.Count; i++)
            _lsTopPlayer[i].SetData(ofClans ? null : page.ElementAtOrDefault(i), GetIconRank());
        for (var i = 0; i < _lsTopClan.Count; i++)
        {
            var clan = ofClans ? page.ElementAtOrDefault(i) : null;
            _lsTopClan[i].Object.SetActive(clan is not null);
            _lsTopClan[i].SetData(clan, GetIconRank());
        }

        Box.SetState("clans", ofClans);
        var icon = GetIconRank();
        var rows = new MixedRows();
        if (ofClans)
            foreach (var clan in page.Take(Podium))
                rows.Add(lbClanTopCell, row => row.SetData(clan, icon));
        // Of 7 players three go to the podium and four into the list; of 7 clans all seven are
        // rows, the first three as lbClanTopCell.
        foreach (var place in page.Skip(Podium))
            rows.Add(lbCell, row => row.SetData(place, icon, _lbTab));
        scrollView.Owner = rows;
        // soon after midnight everybody may stand on the podium, and nobody is missing
        scrollView.Object.SetActive(page.ElementAtOrDefault(0) is null || page.Count > Podium || ofClans);
    }

    private void ShowDuration()
    {
        day = Utilities.GetServerDateTime().Date;
        // A week runs from six days before its last day: a last day of the 14th gives the 8th to
        // the 14th. All time falls into the month's case, but its text is hidden below.
        var (first, last) = _lbTabSub switch
        {
            LbTabSub.day => (day, day),
            LbTabSub.week => (Utilities.GetLastDayOfWeek(day).AddDays(-6), Utilities.GetLastDayOfWeek(day)),
            _ => (new DateTime(day.Year, day.Month, 1), Utilities.GetLastDayOfMonth(day)),
        };
        _lbDurationTxt.Object.SetActive(_lbTabSub != LbTabSub.alltime);
        _lbDurationTxt.Value = first == last ? Utilities.PlainDate(first) : Utilities.DateSpan(first, last);
    }

    private void RewardInfoBtn_OnClicked()
    {
        if (IsWithoutRewards())
            return;
        Utilities.FadeInPanel(_lbRewardInfo.Object, FadeSeconds);
        _lbRewardInfo.SetData2(_lbTab, GlobalData.Get<LeaderboardRewardConfig>() ?? new(), GlobalData.Get<BadgeRank>() ?? new());
    }

    // what counts for ever brings nothing, and has no earlier winners
    private bool IsWithoutRewards()
    {
        var isWithout = _lbTab == LbTab.Clan && _lbTabSub == LbTabSub.alltime;
        // The check shows the notice itself, so callers only have to leave.
        if (isWithout)
            Notices.Show("COMING_SOON");
        return isWithout;
    }
}
