/*
 * Gathers the client's tuning values in one plain object that computes nothing itself. Simple
 * values sit here directly, while larger topics such as gameplay or matchmaking have a nested
 * object each, created together with this one. Reading through a nested object therefore works
 * before anything has been loaded or set. Nothing here checks ranges, so a changed value reaches
 * its readers as it is.
 */
namespace Duskhollow;

/// <summary>Time-outs, retries, hosts and tuning. The names say the unit; without one it is seconds.</summary>
public sealed class TechnicalSetting
{
    /// <summary>
    /// Without a default, this and the next are 0 until set.
    /// </summary>
    public int timeoutWaitingScene { get; set; }
    public int timeoutWaitGameResult { get; set; }
    public int timeoutWaitConnectRTMatchMakingPortal { get; set; } = 5;
    public int timeoutWaitConnectRTChat { get; set; } = 5;

    /// <summary>Milliseconds, as for the next three.</summary>
    public int vivoxDisconnectAllChannelTimeOut { get; set; } = 5000;
    public int vivoxConnectAllChannelAudioTimeOut { get; set; } = 40000;
    public int vivoxSwitchChannelAudioTimeOut { get; set; } = 6000;
    public int vivoxDelayBeforeReconnect { get; set; } = 2000;
    public float waitTimeForCheckPlayerOnline { get; set; } = 60;
    /// <summary>
    /// Four of these waits fit into one wait of the real check above: 4 × 15 = 60.
    /// </summary>
    public float waitTimeForFakeUpdatePlayerOnline { get; set; } = 15;
    /// <summary>
    /// Half the minimum below: a count of 20 shifted by at most 10 stays at 10 or more.
    /// </summary>
    public int randomFakePlayerOnlineBound { get; set; } = 10;
    public int minPlayerOnlineForRandomFake { get; set; } = 20;
    /// <summary>
    /// The four addresses are null until set, so a reader has to allow for that.
    /// </summary>
    public string? slackUrlZazovuda { get; set; }
    public string? slackUrlZazovudaDebug { get; set; }
    public string? slackUrlZazovudaAlert { get; set; }
    public string? slackClientUrlZazovudaPublic { get; set; }
    public int firstRetryIntervalInMilliseconds { get; set; } = 1000;

    /// <summary>Tries of a call in all, the first one included.</summary>
    public int maxRetryWhenApiFailed { get; set; } = 3;
    /// <summary>
    /// Factor between waits: starting at 1000 ms, the three tries leave room for two waits, 1000
    /// and 2000 ms.
    /// </summary>
    public int backoffCoefficient { get; set; } = 2;
    public int maxApiCallPerBatch { get; set; } = 5;
    /// <summary>
    /// With five calls a batch, twelve calls make batches of 5, 5 and 2, with two such pauses
    /// between them.
    /// </summary>
    public float delayTimeBetweenBatchInSecond { get; set; } = 1;
    public float delayTimeBeforeNextAPICallInSecond { get; set; } = 0.02f;
    public int defaultApiRequestTimeOutInSecond { get; set; } = 5;

    /// <summary>Calls that may take longer, by their number: catalogue, friends, search, boards, and the three of the match search.</summary>
    public Dictionary<string, int> dictSpecialApiRequestTimeOutInSecond { get; set; } = new()
    {
        ["32"] = 20, ["30"] = 20, ["115"] = 20, ["110"] = 20, ["13"] = 20, ["14"] = 20, ["130"] = 10,
    };

    public GameplayTechnicalSetting gameplay { get; set; } = new();
    public ProxyHostSetting proxyHostSetting { get; set; } = new();
    public float delayTimeBetweenFetchPlayerStatus { get; set; } = 1;
    public float delayTimeGameplayChat { get; set; } = 2;
    public FpsSetting fpsSetting { get; set; } = new();
    public IngameBubbleChatSetting bubbleChatSetting { get; set; } = new();
    public VoiceServiceSetting voiceServiceSetting { get; set; } = new();
    public NetworkLatencySetting networkLatencySetting { get; set; } = new();
    public int timeoutLoadingSceneInMs { get; set; } = 60000;
    public int loadingSceneFakeLoadingDurationInSeconds { get; set; } = 20;
    public UserSupportSetting userSupportSetting { get; set; } = new();
    public SkinCachingSetting skinCachingSetting { get; set; } = new();
    public int battlePassEnableLevel { get; set; } = 5;
    /// <summary>
    /// Seats are looked up by mode name first, then by country, then from the default: without a
    /// row for the mode, "TH" gives 12 and "EN" gives 15.
    /// </summary>
    public MatchmakingViewSetting matchmakingViewSetting { get; set; } = new();
    public MatchmakingTutorialSetting matchmakingTutorialSetting { get; set; } = new();
    public bool isEnableJoinGroupPopup { get; set; }
    /// <summary>
    /// The gaps widen, each number being the sum of the two before it; after 55 there is no further
    /// entry.
    /// </summary>
    public List<int> lsMatchToShowJoinGroupPopup { get; set; } = [2, 3, 5, 8, 13, 21, 34, 55];
    public ReportSetting reportSetting { get; set; } = new();
    public float pausedTimeForConsiderForceReconnectSocketChat { get; set; } = 20;
    public ThaiAppSetting thaiAppSetting { get; set; } = new();
    /// <summary>
    /// Level 10 itself is enough by default, and an edition without a row counts as disabled.
    /// </summary>
    public HeroGameModeSetting heroGameModeSetting { get; set; } = new();
    public FriendListSetting friendListSetting { get; set; } = new();
    public int delayTimeBeforeForceUpdateClanData { get; set; } = 120;
    public AttractiveGiftClientSetting attractiveGiftClientSetting { get; set; } = new();
    public AnnouncementClientSetting announcementClientSetting { get; set; } = new();

    /// <summary>Milliseconds.</summary>
    public int delayTimeForPwfUIBeReady { get; set; } = 500;
    public IngameRatingPopupSetting ingameRatingSetting { get; set; } = new();
    public CoupleClientSetting coupleClientSetting { get; set; } = new();
}
