namespace Duskhollow;

/// <summary>The boards of an event: of the day, of the week, and of all of it.</summary>
public sealed class SeasonLeaderboardPopup : BasePopup, IReadsAgain
{
    private const int PageSize = 50;

    [FromTemplate] private SceneObject _loadingObj = null!;
    [FromTemplate] private SceneObject _loadingMyRankObj = null!;
    [FromTemplate] private Tab _dailyBtn = null!;
    [FromTemplate] private Tab _weeklyBtn = null!;
    [FromTemplate] private Tab _finalBtn = null!;
    [FromTemplate] private LbCell _myRankCell = null!;
    [FromTemplate] private SceneObject _noRanking = null!;
    [FromTemplate] private List scrollView = null!;
    [FromTemplate] private Pattern<LbCell> lbCell = null!;
    [FromTemplate] private List<TopPlayerCell> _lsTopPlayer = [];
    [FromTemplate] private SeasonLeaderboardRewardInfoPanel _lbRewardInfo = null!;
    [FromTemplate] private SeasonLeaderboardHistoryPanel _lbHistoryReward = null!;
    [FromTemplate] private Button _rewardInfoBtn = null!;
    [FromTemplate] private Button _lbHistoryBtn = null!;
    [FromTemplate] private Text _lbDurationTxt = null!;
    [FromTemplate] private Image _imgFlagServer = null!;

    private readonly Dictionary<string, int> _dictVersion = [];

    // a null place: not on that board
    private readonly Dictionary<string, PlayerLb?> dictMyRankLb = [];
    private string iconRank = "";
    private string _lbSeason = "";
    private LbSeasonTabSub _lbSeasonTabSub = LbSeasonTabSub.day;
    private readonly Latest load = new();
    private DateTime day;

    /// <summary>For how long the board counts. Setting it reads the board anew.</summary>
    public LbSeasonTabSub lbSeasonTabSub
    {
        get => _lbSeasonTabSub;
        set
        {
            _lbSeasonTabSub = value;
            scrollView.ScrollPosition = 0;
            LoadScroll(value);
            LoadMyRank(value);
        }
    }

    /// <summary>When the event runs; without own times it is the season at home.</summary>
    private EventData? Event { get => field ?? Admin.clientSettingSystemData.setting.ongoingEvent; set; }

    /// <summary>The name of a board of an event.</summary>
    public static string NameOf(string season, LbSeasonTabSub period) => $"{season}_{period}";

    /// <summary>Whose boards these are, and what they count. Called before they first show.</summary>
    /// <param name="times">From when to when, for an event of the list.</param>
    public void SetData(string season, string icon, EventData? times = null) => (_lbSeason, iconRank, Event) = (season, Assets.GetIcon(icon), times);

    public void ReadAgain() => LoadScroll(_lbSeasonTabSub);

    protected override void OnCreate()
    {
        base.OnCreate();
        // as a page of an event it leaves closing to that
        if (Object.Above<EventMenuScreen>() is not null || Object.Above<Noel2020PopupController>() is not null)
            Game.Current.Keyboard.Forget(this, Key.Escape);
        _imgFlagServer.Sprite = Assets.GetIcon(DataAdmin.ServerCode);
        (Tab, LbSeasonTabSub)[] tabs = [(_dailyBtn, LbSeasonTabSub.day), (_weeklyBtn, LbSeasonTabSub.week), (_finalBtn, LbSeasonTabSub.final)];
        foreach (var (tab, period) in tabs)
            tab.Clicked += () => lbSeasonTabSub = period;
        var hasPrizes = GetLbSeasonReward(_lbSeason).lsDaily.Count > 0;
        _rewardInfoBtn.Object.SetActive(hasPrizes);
        _lbHistoryBtn.Object.SetActive(hasPrizes);
        _rewardInfoBtn.Clicked += () =>
        {
            _lbRewardInfo.Object.SetActive(true);
            _lbRewardInfo.SetData(_lbSeason, GetLbSeasonReward(_lbSeason));
        };
        _lbHistoryBtn.Clicked += () =>
        {
            _lbHistoryReward.Object.SetActive(true);
            _lbHistoryReward.SetData(_lbSeason, GetLbSeasonReward(_lbSeason), Event, _dictVersion);
        };
        _dailyBtn.Choose(true);
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
    }

    protected override void OnDestroyed()
    {
        GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;
        base.OnDestroyed();
    }

    // the player may have got on since he last looked
    protected override async void OnActivated()
    {
        LoadScroll(_lbSeasonTabSub);
        await GetMyRankLb();
    }

    // at midnight a board begins anew, and the one before it has winners
    private void OnGlobalDataUpdated(Type type)
    {
        if (type == typeof(DailyData) && Object.Active && Utilities.GetServerDateTime().Date != day)
            OnActivated();
    }

    /// <summary>What the places of an event's boards bring. Only winter and summer have a table that says it.</summary>
    private static LbRewardByType GetLbSeasonReward(string season) =>
        season is nameof(EventGame.Noel2020) or nameof(EventGame.Summer2021) ? GlobalData.Get<Noel2020.Data>()?.leaderboardReward.candy ?? new() : new();

    private async Task GetMyRankLb()
    {
        // the past is counted back from the present periods
        _lbHistoryBtn.Interactable = false;
        dictMyRankLb.Clear();
        _loadingMyRankObj.SetActive(true);
        _myRankCell.Object.SetActive(false);
        _noRanking.SetActive(false);
        foreach (var period in Enum.GetValues<LbSeasonTabSub>())
        {
            var answer = await Playfab.PlayerService.GetLeaderboardAroundPlayer(1, NameOf(_lbSeason, period), -1);
            dictMyRankLb[NameOf(_lbSeason, period)] = answer?.LbPlayer;
            _dictVersion[NameOf(_lbSeason, period)] = answer?.Version ?? -1;
        }

        if (!this.Exists())
            return;
        _lbHistoryBtn.Interactable = true;
        LoadMyRank(_lbSeasonTabSub);
    }

    private async void LoadScroll(LbSeasonTabSub period)
    {
        var mine = load.Next();
        ShowLoading(true);
        ShowDuration(period);
        var page = await this.Still(LeaderboardUtil.GetListLeaderboard(Playfab, NameOf(_lbSeason, period), PageSize, true, -1, 0));

        // the player may have gone to another board or page meanwhile
        if (mine.IsOver || !Running)
            return;
        ShowLoading(false);
        for (var i = 0; i < _lsTopPlayer.Count; i++)
            _lsTopPlayer[i].SetData(page?.ElementAtOrDefault(i), iconRank);
        scrollView.Object.SetActive(page?.ElementAtOrDefault(0) is null || page.Count > _lsTopPlayer.Count);
        scrollView.Show([.. (page ?? []).Skip(_lsTopPlayer.Count)], (row, place) => row.SetData(place, iconRank, LbTab.PlayRanked), lbCell);
    }

    private void ShowLoading(bool isLoading)
    {
        _loadingObj.SetActive(isLoading);
        scrollView.Alpha = isLoading ? 0 : 1;
        if (isLoading)
            foreach (var place in _lsTopPlayer)
                place.Object.SetActive(false);
    }

    private void LoadMyRank(LbSeasonTabSub period)
    {
        if (!dictMyRankLb.TryGetValue(NameOf(_lbSeason, period), out var own))
            return;
        _loadingMyRankObj.SetActive(false);
        _noRanking.SetActive(own is null);
        _myRankCell.Object.SetActive(own is not null);
        if (own is not null)
            _myRankCell.SetData(own, iconRank, LbTab.PlayRanked);
    }

    private void ShowDuration(LbSeasonTabSub period)
    {
        day = Utilities.GetServerDateTime().Date;
        var sunday = Utilities.GetLastDayOfWeek(day);
        _lbDurationTxt.Value = period switch
        {
            LbSeasonTabSub.day => Utilities.PlainDate(day),
            LbSeasonTabSub.week => Utilities.DateSpan(sunday.AddDays(-6), sunday),
            _ => Event is { } running ? Utilities.DateSpan(DateOf(running.startTime), DateOf(running.endTime - 1)) : "",
        };
    }

    /// <summary>The day of a moment given in Unix milliseconds.</summary>
    internal static DateTime DateOf(long milliseconds) => DateTimeOffset.FromUnixTimeMilliseconds(milliseconds).UtcDateTime.Date;
}
