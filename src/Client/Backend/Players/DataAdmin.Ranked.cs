using System.Globalization;

namespace Duskhollow;

// which matches can be played, the ranked season, and adverts between matches
public sealed partial class DataAdmin
{
    private const int FIRST_TIME_SHOW_ADS_ANNOUNCE = 20;
    private const int REGULAR_CHECK_ADS_ANNOUNCE = 30;
    private const string rankKey = "PlayerRank";

    private RankTimeManager _rankTimeManager = null!;

    /// <summary>The player's place in ranked play.</summary>
    public Rank.FullRankData playerRank { get; set; } = new();

    /// <summary>Whether ranked play is open to this player.</summary>
    public bool IsRankEnabled()
    {
        var setting = clientSettingSystemData.setting;
        return !IsGameModeLocked(BattleType.Rank, ServerCode)
            && (playerData.vipData.vipLevel >= setting.minimumVipLevelRequireToPlayRankGame || playerData.levelData.level >= setting.minimumLevelRequireToPlayRankGame);
    }

    /// <summary>Tells from which level on there are ranked matches.</summary>
    public string RankRefusal => Utilities.GetLocalizeParameter(
        Utilities.GetLocalize("RANKED_GAMES_REQUIRED"), clientSettingSystemData.setting.minimumLevelRequireToPlayRankGame.ToString(CultureInfo.InvariantCulture));

    /// <summary>Whether a kind of match is switched off in a country. What isn't mentioned is open.</summary>
    public bool IsGameModeLocked(BattleType battleType, string countryCode) =>
        FindMode(battleType, countryCode, nameof(IsGameModeLocked), "not locked") is { isEnable: false };

    public bool IsGameModeInMaintainance(BattleType battleType, string countryCode) =>
        FindMode(battleType, countryCode, nameof(IsGameModeInMaintainance), "not in maintainance") is { isMaintenance: true };

    public void SaveRankData() => DataManager.SetString(rankKey, Utilities.SerializeObject(playerRank));

    public static Rank.FullRankData LoadRank()
    {
        var stored = DataManager.GetString(rankKey);
        return stored.Length > 0 ? Utilities.DeserializeObject<Rank.FullRankData>(stored) ?? new() : new();
    }

    public void LoadRankData() => playerRank = LoadRank();

    public void StartRankTime(DateTime curSeason, DateTime nextSeason, Action<Action> loadNewDataRankAction) =>
        _rankTimeManager.SetUp(curSeason, nextSeason, loadNewDataRankAction);

    public void StopRankTime() => _rankTimeManager.StopCountDownTime();

    public void AddListenOnRankTimeChange(Action<long, long> listener) => _rankTimeManager.OnTimeChange += listener;

    public void RemoveListenOnRankTimeChange(Action<long, long> listener) => _rankTimeManager.OnTimeChange -= listener;

    public void AddListenNextSeasonRankAction(Action listener) => _rankTimeManager.NextSeasonAction += listener;

    public void RemoveListenNextSeasonRankAction(Action listener) => _rankTimeManager.NextSeasonAction -= listener;

    /// <summary>Whether this player may be shown an advert after a match.</summary>
    public bool IsAllowShowInterstitialAds()
    {
        var setting = clientSettingSystemData.setting.endMatchAdSetting;
        return setting.isAllowToShowInterstitialAds
            && playerData.vipData.vipLevel < setting.maxVipLevelToShowAds
            && playerData.TotalMatch >= setting.minTotalMatchToShowAds
            && playerData.levelData.level >= setting.minLevelToShowAds
            && (setting.isAllowShowAdsToPremiumMonthlyCardUser || !Screens.IsHaveActiveMonthlyCardPremium());
    }

    /// <summary>1 when the player has to be told for the first time that there are adverts, 2 when again, else -1.</summary>
    public int NeedToShowAdsAnnounce() => playerData.TotalMatch switch
    {
        FIRST_TIME_SHOW_ADS_ANNOUNCE => 1,
        var count when count % REGULAR_CHECK_ADS_ANNOUNCE == FIRST_TIME_SHOW_ADS_ANNOUNCE => 2,
        _ => -1,
    };

    private GeneralGameModeSetting? FindMode(BattleType battleType, string countryCode, string asked, string assumed)
    {
        if (!clientSettingSystemData.setting.dictGeneralGameModeSettingByCountry.TryGetValue(countryCode, out var modes))
            Log.Warning(TAG, $"{asked}: countryCode={countryCode} is not defined => Assume battleType={battleType} is {assumed}");
        else if (!modes.TryGetValue(battleType, out var mode))
            Log.Warning(TAG, $"{asked}: countryCode={countryCode} battleType={battleType} is not defined => assume is {assumed}");
        else
            return mode;
        return null;
    }
}
