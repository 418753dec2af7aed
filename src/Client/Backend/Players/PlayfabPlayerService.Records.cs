namespace Duskhollow;

// From the answers of the service to the record of a player.
public sealed partial class PlayfabPlayerService
{
    /// <summary>The record of any player; null when the answer holds none. What can't be read is told to the player and thrown.</summary>
    public PlayfabPlayerData? GetPlayfabPlayerDataFromCombinedInfo(GetPlayerCombinedInfoResultPayload? infoResultPayload) =>
        Convert(infoResultPayload, infoResultPayload?.AccountInfo?.PlayFabId is { Length: > 0 } id && id == _dataAdmin.playerData.playerId);

    /// <summary>Works out level and points from the level points among a player's data.</summary>
    public void GetLevelPlayer(IReadOnlyDictionary<string, UserDataRecord> readData, PlayfabPlayerData data)
    {
        var levelPoint = readData.TryGetValue(PlayFabEquipmentKey.LevelKey, out var stored) ? ConvertStringToInt(stored.Value, "LevelPoint", data.playerId) : 0;
        data.levelData = PlayerLevels.Of(levelPoint);
        if (_dataAdmin.playerData is { playerId.Length: > 0 } own && own.playerId == data.playerId && own.levelData.level < data.levelData.level)
            TrackingService.LogLevelUp(data.levelData.level);
    }

    public PlayfabPlayerLevelData GetLevelData(int levelPoint, string playerId) => PlayerLevels.Of(levelPoint);

    public int GetLevelFromLevelPoint(int levelPoint, string playerId) => PlayerLevels.At(levelPoint);

    /// <summary>The points that it takes from a level to the next one.</summary>
    public int GetNextExp(int level) => PlayerLevels.Needed(level);

    /// <summary>The points that a player has gathered within a level.</summary>
    public int GetCurrentExp(int level, int levelPoint) => PlayerLevels.Within(level, levelPoint);

    public int ConvertStringToInt(string text, string tag, string playerId) => Utilities.ConvertStringToInt(text, new DebugConvert(playerId, tag));

    public void GetVipLevelPlayer(int vipPoint, PlayfabPlayerData data) => data.vipData = PlayerLevels.VipOf(vipPoint);

    public int GetVipLevelFromVipPoint(int vipPoint) => PlayerLevels.VipAt(vipPoint);

    public ClanRole GetClanRoleFromId(string? roleId) => PlayerRecords.ClanRoleOf(roleId);

    private PlayfabPlayerData? Convert(GetPlayerCombinedInfoResultPayload? payload, bool isOwn)
    {
        if (payload?.UserReadOnlyData is not { } stored)
            return null;
        try
        {
            var data = PlayerRecords.Read(payload, stored);
            GetLevelPlayer(stored, data);
            // whether the first purchase still brings more is a matter of the signed-in player alone
            if (isOwn)
                _dataAdmin.IsShowDeal = stored.GetValueOrDefault(PlayFabEquipmentKey.x2FirstTime)?.Value is not { } used || !bool.Parse(used);
            return data;
        }
        catch (Exception error)
        {
            _popupManager.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOW"), error.Message);
            throw;
        }
    }
}
