namespace Duskhollow;

/// <summary>What every day brings: a gift, the turn of a wheel, and quests.</summary>
public sealed class HomeDay : HomePart
{
    private const string DragonSpinTask = "GetDragonSpinData";

    [FromTemplate] private SceneObject _goNotifyDailyLogin = null!;
    [FromTemplate] private SceneObject _goDragonSpinnerNotice = null!;
    [FromTemplate] private SceneObject _goNotifyDailyQuest = null!;
    [FromTemplate] private Button _dragonSpinnerBtn = null!;
    [FromTemplate] private Button _dailyLoginBtn = null!;
    [FromTemplate] private Button _dailyQuestBtn = null!;

    private static bool HasNewGift => GlobalData.Get<DailyData>()?.todayRewards.dailyLogin?.isNewClaim == true;

    /// <summary>Shows a mark while the reward of one of today's quests waits, or the one for them all.</summary>
    public static void CheckClaimableDailyQuest(SceneObject? notiIcon)
    {
        var progress = GlobalData.Get<QuestProgress>() ?? new QuestProgress();
        Utilities.SetActive(notiIcon, progress.lsDailyQuest?.Exists(static quest => quest.status == DailyQuest.COMPLETED) == true || DailyQuest.HasBigReward(progress));
    }

    /// <summary>Opens the dragon's wheel, when its prizes are known.</summary>
    public void ShowDragonSpin()
    {
        if (GlobalData.Get<RoiSpinnerSetting>() is null || GlobalData.Get<PlayerSpinData>() is null)
        {
            Notices.Show("LOADING_DATA");
            GetDragonSpinDataIfNeeded();
            return;
        }

        Ping();
        Utilities.SetActive(_goDragonSpinnerNotice, false);
        Assets.LoadSceneObject(Constant.PATH_DRAGON_SPINNER_PREFAB, canvasMenuTf);
    }

    /// <summary>Shows the wheel, if it is open to the player.</summary>
    public void ShowWheel() => _dragonSpinnerBtn.Object.SetActive(homeManager.featureManager.IsFeatureUnlocked(Feature.LuckySpin, false) && Setting.toggleSetting.isEnableDragonSpinner);

    public void CheckQuests() => CheckClaimableDailyQuest(_goNotifyDailyQuest);

    // the day begins with its gift
    public void GreetWithGift()
    {
        if (HasNewGift)
            ShowDailyLogin(false);
    }

    protected override void OnCreate()
    {
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
        GetReportTicketAsync().Forget();
    }

    protected override void OnFirstFrame()
    {
        _dailyQuestBtn.Clicked += OpenQuests;
        _dailyLoginBtn.Clicked += () => ShowDailyLogin(true);
        _dragonSpinnerBtn.Clicked += ShowDragonSpin;
        _goNotifyDailyLogin.SetActive(HasNewGift);
        GetDragonSpinDataIfNeeded();
    }

    protected override void OnDestroyed() => GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;

    private void OnGlobalDataUpdated(Type type)
    {
        if (type == typeof(QuestProgress))
            CheckQuests();
        else if (type == typeof(DailyData))
            _goNotifyDailyLogin.SetActive(HasNewGift);
        else if (type == typeof(PlayerSpinData))
            ShowDragonSpinNotifyIfNeeded();
    }

    private void OpenQuests()
    {
        Ping();
        var quests = Popups.ShowPopup<QuestsMenuController>(Constant.PATH_QUEST_MENU, canvasMenuTf);
        quests.SetAction(Part<HomePass>().ShowFxBattlePass, Part<HomePass>().IncreaseBattlePassExp);
        quests.SetData(QuestsTab.DailyQuest);
    }

    /// <summary>How many reports the player may still send today.</summary>
    public async Task GetReportTicketAsync()
    {
        var response = await Playfab.ApiService.GetReportTicket();
        if (!response.HasError && response.result?.data is { } tickets)
            Player.reportTicket = new PlayfabPlayerReportTicket { normalTicket = tickets.remainDailyTicket, vipTicket = (int)tickets.remainVipTicket };
    }

    /// <param name="isClosable">Without this, the player takes the gift with a button.</param>
    private void ShowDailyLogin(bool isClosable) => Part<HomeQueue>().Queue(Constant.PATH_DAILY_LOGIN_POPUP, canvasMenuTf, popup => ((DailyLoginPopup)popup).SetData(isClosable));

    private void GetDragonSpinDataIfNeeded()
    {
        ShowDragonSpinNotifyIfNeeded();
        LoadOnce(DragonSpinTask, static () => GlobalData.Get<RoiSpinnerSetting>() is not null && GlobalData.Get<PlayerSpinData>() is not null, async () =>
        {
            await Playfab.PlayerService.GetDragonSpin();
            await Playfab.PlayerService.GetDragonSpinPlayerData();
        });
    }

    // today's first turn has its own price, most days none
    private void ShowDragonSpinNotifyIfNeeded() =>
        Utilities.SetActive(_goDragonSpinnerNotice, GlobalData.Get<PlayerSpinData>()?.playerSpinDailyData.numberSpinToday <= 0);
}
