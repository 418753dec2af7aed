namespace Duskhollow;

/// <summary>The screens of the game, and the states between them.</summary>
public enum ScreenGame
{
    Init = 0,
    Loading = 1,
    LoginStart = 2,
    LoggingGuest = 3,
    LoggingEmail = 4,
    LoginCompleted = 5,
    Home = 6,
    Inventory = 7,
    Friend = 8,
    ChatWithFriend = 9,
    PlayWithFriends = 10,
    Matching = 11,
    Connecting = 12,
    RoleSetup = 13,
    InGame = 14,
    EndGame = 15,
    Clan = 16,
    Shop = 17,
    MyClan = 18,
    ClanInfo = 19,
    SearchClan = 20,
    ZodiacShop = 21,
    ChooseGameMode = 22,
    GlobalChat = 23,
}

public enum AppLifeState
{
    Starting = 0,
    Running = 1,
}

public enum CountryRelease
{
    Vietnam = 0,
    Thailand = 1,
    Taiwan = 2,
    Global = 3,
}

/// <summary>Knows on which screen the player is, and what the last matches brought.</summary>
public sealed partial class GameManager : Component
{
    private const string TAG = "GameManagerTag";
    private const int mostResults = 30;

    private readonly Dictionary<string, MatchResult> dictMatchResult = [];
    private readonly List<(ScreenGame Screen, Component By, Func<bool>? IsOpen)> covers = [];
    private ScreenGame _screen;
    private int _currentWinStreak;

    /// <summary>The kind of match that is being looked for or played, or was last.</summary>
    public static BattleType battleType { get; set; } = BattleType.Normal;

    public static bool IsSeniorMode { get; set; }

    public AppLifeState appLifeState { get; set; }

    /// <summary>The event of the season.</summary>
    public CurrentEventData eventData { get; } = new();

    public CountryRelease countryRelease { get; set; } = CountryRelease.Global;

    public DateTime startMatchTime { get; set; }

    /// <summary>Where players find help while the game is closed.</summary>
    public MaintainData maintainData { get; } = new();

    /// <summary>Where something new waits for the player.</summary>
    public RedNotiDataCenter redNotiDataCenter { get; } = new();

    /// <summary>Whether the news were shown since the start.</summary>
    public bool IsShowedNewsPopup { get; set; }

    /// <summary>Whether the battle pass was offered since the start.</summary>
    public bool IsShowedBattlePassPopup { get; set; }

    /// <summary>What the player sees: the uppermost of what covers the menu, else the menu's tab, or a part of a match. Setting it also chooses how fast and how finely the game is drawn.</summary>
    public ScreenGame screen
    {
        get
        {
            covers.RemoveAll(static cover => !cover.By.Exists());
            var top = _screen is >= ScreenGame.Connecting and <= ScreenGame.EndGame ? -1 : covers.FindLastIndex(static cover => cover.By.Object.Active && cover.IsOpen?.Invoke() != false);
            return top < 0 ? _screen : covers[top].Screen;
        }
        set
        {
            _screen = value;
            var fps = Admin.clientSettingSystemData.setting.technicalSetting.fpsSetting;
            Game.Current.Platform.FrameRate = value == ScreenGame.InGame ? fps.ingame : fps.menu;
            SetResolution();
        }
    }

    public void SetCurrentScene(ScreenGame screen) => this.screen = screen;

    /// <summary>Something over the menu counts as a screen of its own. Nobody has to say when it goes: then what lies below is there again.</summary>
    /// <param name="isOpen">False as soon as it closes, however long that takes.</param>
    public void Cover(ScreenGame screen, Component by, Func<bool>? isOpen = null)
    {
        covers.RemoveAll(cover => cover.By == by);
        covers.Add((screen, by, isOpen));
    }

    /// <summary>Draws as finely as the player has chosen.</summary>
    public void SetResolution() => Game.Current.Platform.Resolution = DataManager.GetInt(SaveTag.QuantityGamePlay, 2) switch
    {
        0 => Constant.RatioScreenInGameLow,
        1 => Constant.RatioScreenInGameMedium,
        _ => Constant.RatioScreenInGameHigh,
    };

    public bool IsSceneGame() => screen is >= ScreenGame.Connecting and <= ScreenGame.EndGame;

    public bool IsLoadingGame() => screen == ScreenGame.Loading;

    public bool IsInMenu() => screen is < ScreenGame.PlayWithFriends or > ScreenGame.EndGame;

    public bool IsCurrentScreen(ScreenGame screen) => this.screen == screen;

    /// <summary>What a match brought; null for one that isn't among the last ones.</summary>
    public MatchResult? GetMatchResult(string? matchId) => string.IsNullOrEmpty(matchId) ? null : dictMatchResult.GetValueOrDefault(matchId);

    /// <summary>One more match was won. Lost ones don't end the streak.</summary>
    public void IncreaseWinStreak() => _currentWinStreak++;

    public void ResetWinStreak() => _currentWinStreak = 0;

    public bool IsHaveActiveMonthlyCardPremium()
    {
        var now = Utilities.GetServerEstimateDateTimeAsTimestamp();
        return GlobalData.Get<List<MonthlyCardData>>()?.Any(card => card.ItemId == Constant.pack_monthly_card_premium && card.ExpiredTime > now) == true;
    }

    /// <summary>Whether now is a good moment to ask for a rating.</summary>
    public bool CanShowIngameRatingPopup()
    {
        var player = Admin.playerData;
        var setting = Admin.clientSettingSystemData.setting.technicalSetting.ingameRatingSetting;
        return player.isHasShowRatingPopup && player.levelData.level >= setting.minLevelToShow && _currentWinStreak >= setting.minWinStreakToShow;
    }

    /// <summary>Lets the player rate the game, and tells whether they could.</summary>
    public void ShowIngameRatingPopup(Action<bool>? cbCompleted) => Start(async routine =>
    {
        var review = Platform.Current.StoreReview;
        var error = await routine.For(review.RequestReviewFlow());
        if (error is not null)
            Log.Error(TAG, $"ShowAndroidIngameRatingPopup: RequestReviewFlow failed with error={error}");
        else if ((error = await routine.For(review.LaunchReviewFlow())) is not null)
            Log.Error(TAG, $"ShowAndroidIngameRatingPopup: LaunchReviewFlow failed with error={error}");
        cbCompleted?.Invoke(error is null);
    });

    /// <summary>Newcomers aren't bothered with messages yet.</summary>
    public static bool IsQualifyToEnablePushNotification() => DataManager.GetInt(SaveTag.GameOpenCount) > 2;

    public static void IncreaseGameOpenCount() => Raise(SaveTag.GameOpenCount, 1);

    /// <summary>Takes the choice of a developer's list.</summary>
    public void OnLogLevelChanged(int value)
    {
        if (Enum.IsDefined((LogLevel)value))
            Log.level = (LogLevel)value;
    }

    /// <summary>Part of the start: takes note of it.</summary>
    public void Init()
    {
        // counted twice ever since, and those who read it know
        Raise(SaveTag.COUNT_OPEN_GAME, 2);
        DataManager.SetBool(SaveTag.IsCheckReconnectRequestPortal, false);
        DataManager.SetBool(SaveTag.NOTI_SHOP, true);
    }

    protected override void OnCreate()
    {
        this.RegisterListener<MatchResult>(ReceiverMatchResult);
        this.RegisterListener<ListProductIAPUpdatedSignal>(OnListProductIAPUpdated);
        this.RegisterListener<LogoutSignal>(OnPlayerLogout);
    }

    private static void Raise(string key, int by) => DataManager.SetInt(key, DataManager.GetInt(key) + by);

    private void ReceiverMatchResult(MatchResult result)
    {
        if (string.IsNullOrEmpty(result.matchId))
        {
            Log.Error(nameof(ReceiverMatchResult), "matchId: null");
            return;
        }

        // the same result may come again
        if (!dictMatchResult.ContainsKey(result.matchId))
            Raise(SaveTag.COUNT_MATCH, 1);
        dictMatchResult[result.matchId] = result;
        if (dictMatchResult.Count > mostResults)
            dictMatchResult.Remove(dictMatchResult.MinBy(entry => entry.Value.matchRewardTimestamp).Key);
    }

    private void OnListProductIAPUpdated(ListProductIAPUpdatedSignal signal) =>
        IAPManager.Instance.InitProducts([.. GlobalData.Get<ShopIAP>()?.lsShopPack?.Select(pack => pack.uid ?? "") ?? []]);

    private void OnPlayerLogout(LogoutSignal signal)
    {
        _screen = ScreenGame.Init;
        redNotiDataCenter.Clear();
    }
}
