namespace Duskhollow;

/// <summary>What opens at home with the player's level. The numbers are stored.</summary>
public enum Feature
{
    Event = 0,
    EventSmall = 1,
    EventBig = 2,
    LuckySpin = 3,
    RemoveAds = 4,
    FreeGemAds = 5,
    Bag = 6,
    Clan = 7,
    QBT = 8,
    Leaderboard = 9,
    Rank = 10,
    GlobalChat = 11,
}

/// <summary>From which level a feature is open, and whether that is announced.</summary>
public sealed record FeatureUnlock(Feature feature, int levelUnlock, bool isShowUnlock = true);

/// <summary>The rules for all features. Of two for the same one the first counts. Who plays three matches a day finds something new on most days of the first week.</summary>
public sealed class FeatureData
{
    public List<FeatureUnlock> lsFeatureUnlock { get; } =
    [
        new(Feature.Bag, 2), new(Feature.LuckySpin, 2), new(Feature.FreeGemAds, 3), new(Feature.Event, 4), new(Feature.EventSmall, 4, isShowUnlock: false),
        new(Feature.Leaderboard, 4), new(Feature.Clan, 5), new(Feature.EventBig, 6), new(Feature.RemoveAds, 6, isShowUnlock: false), new(Feature.QBT, 7),
        new(Feature.Rank, 10),
    ];

    /// <summary>0 for a feature without a rule.</summary>
    public int GetLevelUnlock(Feature feature) => Find(feature)?.levelUnlock ?? 0;

    public FeatureUnlock? Find(Feature feature) => lsFeatureUnlock.Find(rule => rule.feature == feature);
}

/// <summary>Keeps home simple for newcomers: features open one after the other, and each is announced once.</summary>
public sealed class HomeFeatureManager : Component
{
    private const string TAG = "HomeFeatureManager";

    // the rule for the chat depends on the server and comes with the first home of a run
    private static readonly FeatureData _data = new();

    private List<Feature> _lsUnlockedFeature = [];
    private bool _isEnableUnlock;

    private ClientSetting Setting => Admin.clientSettingSystemData.setting;

    /// <summary>Whether a feature is open to the player.</summary>
    /// <param name="isInit">While the first record is made: a feature that only pauses counts as known.</param>
    public bool IsFeatureUnlocked(Feature feature, bool isInit) =>
        !_isEnableUnlock || (IsFeatureEnable(feature, isInit) && (_lsUnlockedFeature.Contains(feature) || HasLevel(feature)));

    /// <summary>Whether a feature has opened since the player was last told.</summary>
    public bool IsNewFeatureUnlock(Feature feature) =>
        _isEnableUnlock && !_lsUnlockedFeature.Contains(feature) && IsFeatureEnable(feature, false) && _data.Find(feature) is not null && HasLevel(feature);

    /// <summary>The rules of all features that are open.</summary>
    public List<FeatureUnlock> GetUnlockedFeature() => _isEnableUnlock ? _data.lsFeatureUnlock.FindAll(rule => IsFeatureUnlocked(rule.feature, false)) : [];

    /// <summary>The player knows of it from now on.</summary>
    public void UnlockFeature(Feature feature)
    {
        _lsUnlockedFeature.Add(feature);
        Save();
    }

    public int GetUnlockLevel(Feature feature) => _data.GetLevelUnlock(feature);

    /// <summary>The level that opens a feature, for a player who hasn't come as far yet; else null.</summary>
    public static int? LevelToCome(Feature feature)
    {
        var (level, installer) = (_data.GetLevelUnlock(feature), GameInstaller.Instance);
        return installer.GetManager<RemoteConfigManager>().GetValue<bool>(RemoteConfigName.ENABLE_UNLOCK_FEATURE) && Admin.playerData.levelData.level < level ? level : null;
    }

    /// <summary>Tells a player who hasn't come as far yet from which level there are clans.</summary>
    /// <returns>Whether he has been told.</returns>
    public static bool TellClansLater()
    {
        if (LevelToCome(Feature.Clan) is not { } level)
            return false;
        Notices.Show(Utilities.GetLocalizeParameter(Utilities.GetLocalize("clan_tab_lock"), $"{level}"));
        return true;
    }

    /// <summary>Whether there is such a feature at the moment, whatever the level.</summary>
    public bool IsFeatureEnable(Feature feature, bool isInit) => feature switch
    {
        Feature.Event => isInit || Utilities.IsOpenOldEvent(),
        Feature.RemoveAds => Setting.isAllowShowBannerAds,
        Feature.QBT => Setting.toggleSetting.qbtShouldEnable,
        Feature.Rank => Admin.IsRankEnabled(),
        _ => true,
    };

    protected override void OnCreate()
    {
        if (_data.Find(Feature.GlobalChat) is null && Setting.globalChatSetting.dictLimitGlobalChatLevel.TryGetValue(DataAdmin.ServerCode, out var level) && level >= 2)
            _data.lsFeatureUnlock.Add(new(Feature.GlobalChat, level, isShowUnlock: false));
        Init();
    }

    private void Init()
    {
        _isEnableUnlock = GameInstaller.Instance.GetManager<RemoteConfigManager>().GetValue<bool>(RemoteConfigName.ENABLE_UNLOCK_FEATURE);
        if (!_isEnableUnlock)
            return;
        var stored = DataManager.GetString(SaveTag.unlockFeatureData);
        if (stored == "")
        {
            // nobody is told of what was there from the beginning
            _lsUnlockedFeature = [.. _data.lsFeatureUnlock.Select(static rule => rule.feature).Where(feature => IsFeatureUnlocked(feature, true))];
            Save();
            return;
        }

        try
        {
            _lsUnlockedFeature = Utilities.DeserializeObject<List<Feature>>(stored) ?? [];
        }
        catch (Exception error)
        {
            Log.Error(TAG, "Error: " + error.Message);
        }
    }

    private bool HasLevel(Feature feature) => Admin.playerData.levelData.level >= _data.GetLevelUnlock(feature);

    private void Save() => DataManager.SetString(SaveTag.unlockFeatureData, Utilities.SerializeObject(_lsUnlockedFeature));
}
