namespace Duskhollow;

/// <summary>Whom everybody asks about the signed-in player.</summary>
public sealed partial class DataAdmin : Component
{
    private const string TAG = "DataAdmin";

    /// <summary>The player's record; every posted <see cref="PlayfabPlayerData"/> replaces it.</summary>
    public PlayfabPlayerData playerData { get; set; } = new();

    /// <summary>Whether the bonus for the first purchase is still on offer.</summary>
    public bool IsShowDeal { get; set; } = true;

    /// <summary>The match being played, or the last one.</summary>
    public string? currentMatchId { get; set; }

    public ClientSettingSystem.Data clientSettingSystemData { get; } = new();

    public CustomGameRoomSystem.Data customGameRoomData { get; } = new();

    /// <summary>What went wrong while the session was loaded.</summary>
    public string erroMsg { get; set; } = "";

    /// <summary>The server that the player has chosen.</summary>
    internal static string ServerCode => DataManager.GetString(SaveTag.SERVER_CODE_MATCHING, SaveTag.LANGUAGE_DEFAULT);

    /// <summary>Whether the copies of the service's tables on this machine are out of date.</summary>
    public bool IsUpdateGameData()
    {
        var version = DataManager.GetInt(SaveTag.gameDataVersion);
        return version == 0 || version != clientSettingSystemData.setting.gameDataVersion || DataManager.GetString(SaveTag.gameVersion) != DeviceInfo.Version;
    }

    /// <summary>The season that players can play for.</summary>
    public int GetCurrentUnlockBattlePassSeasonId() => GlobalData.Get<List<SeasonData>>()?.Find(season => season.IsUnlock)?.SeasonId ?? 1;

    /// <summary>The row of the level to which the received gifts have brought the player.</summary>
    public PlayerAttractiveLevelSetting? GetAttractiveGiftLevelSetting()
    {
        var levels = GlobalData.Get<List<PlayerAttractiveLevelSetting>>();
        if (levels.IsNullOrEmpty())
        {
            Log.Error(TAG, "GetAttractiveGiftLevelSetting: lsAttractiveLevelSetting is null or empty");
            return null;
        }

        return levels.Find(level => level.maxGiftPoint >= playerData.attractiveGiftData.giftPoint);
    }

    public int GetAttractiveGiftLevel() => playerData.attractiveGiftData is not { giftPoint: > 0 } ? 1
        : GetAttractiveGiftLevelSetting()?.level ?? GlobalData.Get<List<PlayerAttractiveLevelSetting>>()?.LastOrDefault()?.level ?? 1;
}
