namespace Duskhollow;

/// <summary>The timing of a match on the player's side.</summary>
public sealed class GameplayTechnicalSetting
{
    public HubTechnicalSetting hub { get; set; } = new();
    public float syncIntervalInSecond { get; set; } = 5;
    public float delayBeforeFirstSyncInSecond { get; set; } = 3;
    public float delayBeforeChangeToEndGameBySyncPongInfoInSecond { get; set; } = 3;
    public int maxWaitForMatchResultInMs { get; set; } = 10000;
    public int reconnectFetchSize { get; set; } = 20;
    public float delayBeforeShowReconnectPanelInSecond { get; set; } = 3;
    public int delayBeforeShowEndgameAnimationInMs { get; set; } = 1000;
    public int delayAfterShowEndgameAnimationInMs { get; set; } = 4000;
    public float delayAfterSendEmojiInSecond { get; set; } = 3;
    public bool isShowMatchId { get; set; }
    public int chatCharacterLimit { get; set; } = 100;
    public int delayBeforeShowForceBackToMenuPopup { get; set; } = 300;
    public int countDownBeforeForceBackToMenu { get; set; } = 5;
}

/// <summary>Frames a second.</summary>
public sealed class FpsSetting
{
    public int ingame { get; set; } = 30;
    public int menu { get; set; } = 60;
}

/// <summary>The shape of the speech bubbles at the seats.</summary>
public sealed class IngameBubbleChatSetting
{
    public float maxWidth { get; set; } = 200;
    public float minWidth { get; set; } = 114;
    public float maxHeight { get; set; } = 144;
    public float minHeight { get; set; } = 104;
    public float txtPaddingLeft { get; set; } = 50;
    public float txtPaddingRight { get; set; } = 50;
    public float txtPaddingTop { get; set; } = 10;
    public float txtPaddingBottom { get; set; } = 30;
    public float anchorPosXForAnimation { get; set; } = 110;
    public float startAnimationDuration { get; set; } = 1;
}

/// <summary>How voices are handled.</summary>
public sealed class VoiceServiceSetting
{
    public int maxAudioFilterActionToExcuteOnMainThreadPerFrame { get; set; } = 10;
    public int participantUpdateFrequency { get; set; }
}

/// <summary>The waiting room of a match search.</summary>
public sealed class MatchmakingViewSetting
{
    public int maxJoinRoomEffectShowPerPlayer { get; set; } = 3;
    public int maxShowJoinRoomEffect { get; set; } = 3;
    public float delayBeforeShowAdminNotify { get; set; } = 3;
    public float delayBeforeRestartShowAdminNotify { get; set; } = 30;
    public Dictionary<string, List<MatchmakingLowCCUNotificationSetting>> dictThaiLowCCUNotiSetting { get; set; } = [];
    public int matchingChatCharacterLimit { get; set; } = 100;

    /// <summary>With at most so many players online on the Thai server, the search asks first.</summary>
    public int ccuToShowConfirmPopup { get; set; } = 40;

    /// <summary>Seats by server, and by the name of a mode with a size of its own.</summary>
    public Dictionary<string, int> dictMaxPlayerInMatch { get; set; } = new() { ["VI"] = 15, ["TH"] = 12 };
    public int defaultMaxPlayer { get; set; } = 15;

    public int GetMaxPlayerInMatch(string countryCode, BattleType battleType) =>
        dictMaxPlayerInMatch.TryGetValue(battleType.ToString(), out var seats) ? seats : dictMaxPlayerInMatch.GetValueOrDefault(countryCode, defaultMaxPlayer);
}

/// <summary>What the waiting room says while so many players are online.</summary>
public sealed class MatchmakingLowCCUNotificationSetting
{
    public int minCCU { get; set; }
    public int maxCCU { get; set; }
    public string? localizedKey { get; set; }
}

/// <summary>Which kind of match a newcomer learns the game in.</summary>
public sealed class MatchmakingTutorialSetting
{
    public Dictionary<string, MatchMakingCode> dictTutorialGameModeByCountry { get; set; } = new()
    {
        ["VI"] = MatchMakingCode.TextMatch,
        ["EN"] = MatchMakingCode.TextMatch,
        ["TH"] = MatchMakingCode.QuickMatch,
    };
}

/// <summary>For which reasons a player can be reported when a match is over.</summary>
public sealed class ReportSetting
{
    public Dictionary<string, bool> dictReportAtEndGameByReasonSetting { get; set; } = new()
    {
        ["insult"] = false, ["sabotage"] = false, ["snitch"] = false, ["teamup"] = false,
    };
}

/// <summary>What only the Thai edition has.</summary>
public sealed class ThaiAppSetting
{
    public bool isEnableWeeklyRole { get; set; }
}

/// <summary>Matches that need one more player, and who may be asked to join them.</summary>
public sealed class HeroGameModeSetting
{
    public int enableFeatureLevel { get; set; } = 10;
    public int timeBeforeRejectMatchOffer { get; set; } = 5;

    public Dictionary<string, bool> dictEnableFeatureByBundleId { get; set; } = new()
    {
        [Deployment.MainEdition] = true,
        [Deployment.SecondEdition] = true,
        [Deployment.ThaiEdition] = false,
    };

    public bool IsHasEnoughLevelToPlay(int level) => level >= enableFeatureLevel;

    public bool IsFeatureEnableInThisApp() => dictEnableFeatureByBundleId.GetValueOrDefault(Platform.Current.Deployment.PackageId);
}

/// <summary>When a player is asked to rate the game after a match.</summary>
public sealed class IngameRatingPopupSetting
{
    public int minLevelToShow { get; set; } = 5;
    public int minWinStreakToShow { get; set; } = 2;
}

/// <summary>Adverts after a match.</summary>
public sealed class EndMatchAdSetting
{
    public bool isAllowToShowInterstitialAds { get; set; } = true;
    public int timeDelayBeforeShowAds { get; set; } = 3;
    public int minLevelToShowAds { get; set; } = 4;
    public int minTotalMatchToShowAds { get; set; } = 4;
    public int maxVipLevelToShowAds { get; set; } = 4;
    public int matchCountPerAds { get; set; } = 2;
    public bool isAllowShowAdsToPremiumMonthlyCardUser { get; set; }
}

/// <summary>Whether a kind of match can be played in a country. A row that names only its type locks it.</summary>
public sealed class GeneralGameModeSetting
{
    public BattleType type { get; set; } = BattleType.Rank;
    public bool isEnable { get; set; }
    public bool isMaintenance { get; set; }
}
