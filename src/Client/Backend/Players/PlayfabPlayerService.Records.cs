namespace Duskhollow;

// From the answers of the service to the record of a player.
public sealed partial class PlayfabPlayerService
{
    private const string UPPER_LEVELS = "uper";
    private const int LAST_LISTED_LEVEL = 7;

    /// <summary>The record of any player; null when the answer holds none. What can't be read is told to the player and thrown.</summary>
    public PlayfabPlayerData? GetPlayfabPlayerDataFromCombinedInfo(GetPlayerCombinedInfoResultPayload? infoResultPayload) =>
        Convert(infoResultPayload, infoResultPayload?.AccountInfo?.PlayFabId is { Length: > 0 } id && id == _dataAdmin.playerData.playerId);

    /// <summary>Works out level and points from the level points among a player's data.</summary>
    public void GetLevelPlayer(IReadOnlyDictionary<string, UserDataRecord> readData, PlayfabPlayerData data)
    {
        var levelPoint = readData.TryGetValue(PlayFabEquipmentKey.LevelKey, out var stored) ? ConvertStringToInt(stored.Value, "LevelPoint", data.playerId) : 0;
        data.levelData = LevelOf(levelPoint);
        if (_dataAdmin.playerData is { playerId.Length: > 0 } own && own.playerId == data.playerId && own.levelData.level < data.levelData.level)
            TrackingService.LogLevelUp(data.levelData.level);
    }

    public PlayfabPlayerLevelData GetLevelData(int levelPoint, string playerId) => LevelOf(levelPoint);

    public int GetLevelFromLevelPoint(int levelPoint, string playerId) => LevelAt(levelPoint);

    /// <summary>The points that it takes from a level to the next one.</summary>
    public int GetNextExp(int level) => PointsOfLevel(level);

    /// <summary>The points that a player has gathered within a level.</summary>
    public int GetCurrentExp(int level, int levelPoint) => PointsWithinLevel(level, levelPoint);

    public int ConvertStringToInt(string text, string tag, string playerId) => Utilities.ConvertStringToInt(text, new DebugConvert(playerId, tag));

    public void GetVipLevelPlayer(int vipPoint, PlayfabPlayerData data) =>
        data.vipData = new() { totalVipPoint = vipPoint, vipExp = vipPoint, vipLevel = VipLevelAt(vipPoint) };

    public int GetVipLevelFromVipPoint(int vipPoint) => VipLevelAt(vipPoint);

    public ClanRole GetClanRoleFromId(string? roleId) => roleId switch
    {
        "admins" => ClanRole.Leader,
        "elders" => ClanRole.Elder,
        "members" => ClanRole.Member,
        _ => ClanRole.None,
    };

    private PlayfabPlayerData? Convert(GetPlayerCombinedInfoResultPayload? payload, bool isOwn)
    {
        if (payload?.UserReadOnlyData is not { } stored)
            return null;
        try
        {
            var data = new PlayfabPlayerData { playerId = payload.AccountInfo?.PlayFabId ?? "", displayName = payload.AccountInfo?.TitleInfo?.DisplayName ?? "" };
            GetLevelPlayer(stored, data);
            ReadStored(stored, data, isOwn);
            ReadStatistics(payload.PlayerStatistics, data);
            if (payload.ClanInfo is { } clan)
                data.clanData = new()
                {
                    clanId = clan.ClanId,
                    clanName = clan.ClanName,
                    roleName = GetClanRoleFromId(clan.Role),
                    lsClanTag = clan.LsTag,
                    lsClanBadge = clan.LsBadge,
                    clanAvatar = clan.CurrentAvatar,
                    clanFrame = clan.Frame,
                    level = clan.ClanLevel,
                    clanRankInWeek = clan.Rank,
                };
            if (payload.CoupleData is { } couple)
                data.playerCoupleData = couple;
            data.isHasAttractiveCrown = payload.IsHasAttractiveCrown;
            data.isHasShowRatingPopup = payload.IsHasShowRatingPopup;
            return data;
        }
        catch (Exception error)
        {
            _popupManager.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOW"), error.Message);
            throw;
        }
    }

    /// <summary>What the service keeps as texts, some of them JSON. What isn't there stays as in a new record.</summary>
    private void ReadStored(Dictionary<string, UserDataRecord> stored, PlayfabPlayerData data, bool isOwn)
    {
        data.playByServer = Json<PlayfabPlayByServer>(PlayFabEquipmentKey.PlayByServerKey);
        data.battleStatData = Json<PlayfabPlayerBattleStatData>(PlayFabEquipmentKey.BattleKey) ?? new();
        data.completedAction = Text(PlayFabEquipmentKey.ActionKey) is { } actions
            ? actions == "" ? null : Utilities.DeserializeObject<Dictionary<string, int>>(actions)
            : [];
        if (Json<Dictionary<string, double>>(PlayFabEquipmentKey.FrameKey) is { } items)
            data.avatar = Utilities.ConvertDictToFrame(data.avatar, items);
        foreach (var id in Json<Dictionary<string, double>>(PlayFabEquipmentKey.IngameEffectKey)?.Keys ?? Enumerable.Empty<string>())
            if (id.Contains(BagItemType.INGAME_BUBBLE_CHAT))
                data.ingameEffect.bubbleChatEffect = id;
            else if (id.Contains(BagItemType.JOIN_ROOM_EFFECT))
                data.ingameEffect.joinRoomEffect = id;
        if (Json<PlayerAvatarResponseData>(PlayFabEquipmentKey.AvatarKey) is { } picture)
            data.avatar = Utilities.ConvertServerDataToAvatarData(data.avatar, picture);
        if (Text(PlayFabEquipmentKey.Trophy) is { } trophy)
            data.trophy = ConvertStringToInt(trophy, "trophy", data.playerId);
        data.displayName = Text(PlayFabEquipmentKey.DisplayName) ?? data.displayName;
        // whether the first purchase still brings more is a matter of the signed-in player alone
        if (isOwn)
            _dataAdmin.IsShowDeal = Text(PlayFabEquipmentKey.x2FirstTime) is not { } used || !bool.Parse(used);
        data.nicknameData.nickname = Text(PlayFabEquipmentKey.Nickname) ?? "";
        data.profileTag = Text(PlayFabEquipmentKey.ProfileTag) ?? "";
        data.attractiveGiftData = Json<PlayfabPlayerAttractiveGiftData>(PlayFabEquipmentKey.AttractiveGift) ?? new();
        data.isPrivateInfoInMatch = Text(PlayFabEquipmentKey.PrivateInfoInMatchSetting) is { } hidden && bool.Parse(hidden);
        data.charm = Text(PlayFabEquipmentKey.Charm) ?? "";

        string? Text(string key) => stored.GetValueOrDefault(key)?.Value;

        T? Json<T>(string key)
            where T : class => Utilities.DeserializeObject<T>(Text(key));
    }

    private void ReadStatistics(List<StatisticValue>? statistics, PlayfabPlayerData data)
    {
        var points = data.masteryPoint = new();
        foreach (var statistic in statistics ?? [])
            switch (statistic.StatisticName)
            {
                case PlayFabEquipmentKey.VipKey:
                    GetVipLevelPlayer(statistic.Value, data);
                    break;
                case PlayFabEquipmentKey.TrophyPoint:
                    points.TotalTrophy = statistic.Value;
                    break;
                case PlayFabEquipmentKey.PlayRankedPointKey:
                    points.PlayRanked = statistic.Value;
                    break;
                case PlayFabEquipmentKey.RickPointKey:
                    points.Rich = statistic.Value;
                    break;
                case PlayFabEquipmentKey.AttractivePointKey:
                    points.Attractive = statistic.Value;
                    break;
                case PlayFabEquipmentKey.TotalRichPoint:
                    points.TotalRichPoint = statistic.Value;
                    break;
                case PlayFabEquipmentKey.TotalAttractivePointKey:
                    points.TotalAttractivePoint = statistic.Value;
                    break;
            }
    }

    private static PlayfabPlayerLevelData LevelOf(int levelPoint)
    {
        var data = new PlayfabPlayerLevelData { totalLevelPoint = levelPoint };
        if (GlobalData.Get<PlayerLevelConfig>() is null)
            return data;
        data.level = LevelAt(levelPoint);
        data.next_exp = PointsOfLevel(data.level);
        data.exp = PointsWithinLevel(data.level, levelPoint);
        return data;
    }

    /// <summary>The table lists where each level up to the last one begins; above it, every level takes the same.</summary>
    private static int LevelAt(int levelPoint)
    {
        if (GlobalData.Get<PlayerLevelConfig>()?.level is not { } table)
            return 1;
        var last = Threshold(LAST_LISTED_LEVEL);
        if (levelPoint > last && table.ContainsKey(Name(LAST_LISTED_LEVEL)))
            return LAST_LISTED_LEVEL + (PerUpperLevel is var step and not 0 ? (levelPoint - last) / step : 0);
        var level = 1;
        foreach (var (name, threshold) in table)
            if (name != UPPER_LEVELS && threshold <= levelPoint)
                level = Math.Max(level, Utilities.ConvertStringToInt(name, new DebugConvert("", "Level")));
        return level;
    }

    private static int PointsOfLevel(int level) => level >= LAST_LISTED_LEVEL ? PerUpperLevel : Threshold(level + 1) - Threshold(level);

    private static int PointsWithinLevel(int level, int levelPoint) => level > LAST_LISTED_LEVEL
        ? levelPoint - Threshold(LAST_LISTED_LEVEL) - (level - LAST_LISTED_LEVEL) * PerUpperLevel
        : levelPoint - Threshold(level);

    private static int PerUpperLevel => GlobalData.Get<PlayerLevelConfig>()?.level.GetValueOrDefault(UPPER_LEVELS) ?? 0;

    private static int Threshold(int level) => GlobalData.Get<PlayerLevelConfig>()?.level.GetValueOrDefault(Name(level)) ?? 0;

    private static string Name(int level) => FormattableString.Invariant($"{level}");

    internal static int VipLevelAt(int vipPoint)
    {
        var level = 0;
        foreach (var (next, threshold) in GlobalData.Get<PlayerLevelConfig>()?.vip ?? [])
        {
            if (threshold > vipPoint)
                break;
            level = next;
        }

        return level;
    }
}
