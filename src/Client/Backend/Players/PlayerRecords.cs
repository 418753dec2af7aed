/*
 * Builds one player record out of two sources: the combined log-in payload and the texts stored by
 * key. Read starts a record with the account's id and name, lets ReadStored and ReadStatistics
 * fill it in place, then adds clan, couple and flags from the payload. The class keeps no state,
 * but the VIP level depends on the PlayerLevelConfig in GlobalData, which therefore has to be
 * there before Read runs.
 */
namespace Duskhollow;

/// <summary>From the answers of the service to the record of a player.</summary>
internal static class PlayerRecords
{
    /// <param name="stored">What the service keeps for the player by key.</param>
    public static PlayfabPlayerData Read(GetPlayerCombinedInfoResultPayload payload, Dictionary<string, UserDataRecord> stored)
    {
        var data = new PlayfabPlayerData { playerId = payload.AccountInfo?.PlayFabId ?? "", displayName = payload.AccountInfo?.TitleInfo?.DisplayName ?? "" };
        // Runs after the id and account name are set: the trophy conversion passes the id along,
        // and the account name is the fallback for a missing stored one.
        ReadStored(stored, data);
        ReadStatistics(payload.PlayerStatistics, data);
        if (payload.ClanInfo is { } clan)
            data.clanData = new()
            {
                clanId = clan.ClanId,
                clanName = clan.ClanName,
                roleName = ClanRoleOf(clan.Role),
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

    /// <summary>
    /// The match is exact and case-sensitive, so "Admins", null or an unknown role all give None.
    /// </summary>
    public static ClanRole ClanRoleOf(string? roleId) => roleId switch
    {
        "admins" => ClanRole.Leader,
        "elders" => ClanRole.Elder,
        "members" => ClanRole.Member,
        _ => ClanRole.None,
    };

    /// <summary>What the service keeps as texts, some of them JSON. What isn't there stays as in a new record.</summary>
    private static void ReadStored(Dictionary<string, UserDataRecord> stored, PlayfabPlayerData data)
    {
        // Gets no substitute when the result is null, unlike battleStatData below, so readers must
        // expect null here.
        data.playByServer = Json<PlayfabPlayByServer>(PlayFabEquipmentKey.PlayByServerKey);
        data.battleStatData = Json<PlayfabPlayerBattleStatData>(PlayFabEquipmentKey.BattleKey) ?? new();
        // Three outcomes: no record gives an empty dictionary, an empty text gives null, and
        // anything else is parsed.
        data.completedAction = Text(PlayFabEquipmentKey.ActionKey) is { } actions
            ? actions == "" ? null : Utilities.DeserializeObject<Dictionary<string, int>>(actions)
            : [];
        // Frame items and the picture further down both build on the current data.avatar, so the
        // second conversion receives the result of the first.
        if (Json<Dictionary<string, double>>(PlayFabEquipmentKey.FrameKey) is { } items)
            data.avatar = Utilities.ConvertDictToFrame(data.avatar, items);
        // Only the ids count, not their numbers. Of several ids of one kind the last one wins, and
        // an id that contains both markers counts as a chat bubble.
        foreach (var id in Json<Dictionary<string, double>>(PlayFabEquipmentKey.IngameEffectKey)?.Keys ?? Enumerable.Empty<string>())
            if (id.Contains(BagItemType.INGAME_BUBBLE_CHAT))
                data.ingameEffect.bubbleChatEffect = id;
            else if (id.Contains(BagItemType.JOIN_ROOM_EFFECT))
                data.ingameEffect.joinRoomEffect = id;
        if (Json<PlayerAvatarResponseData>(PlayFabEquipmentKey.AvatarKey) is { } picture)
            data.avatar = Utilities.ConvertServerDataToAvatarData(data.avatar, picture);
        if (Text(PlayFabEquipmentKey.Trophy) is { } trophy)
            data.trophy = Utilities.ConvertStringToInt(trophy, new DebugConvert(data.playerId, "trophy"));
        // A stored name wins over the account's even when it is empty, since only null falls back.
        data.displayName = Text(PlayFabEquipmentKey.DisplayName) ?? data.displayName;
        data.nicknameData.nickname = Text(PlayFabEquipmentKey.Nickname) ?? "";
        // nobody begins with one
        data.nicknameData.isChangeNickname = data.nicknameData.nickname != "";
        data.profileTag = Text(PlayFabEquipmentKey.ProfileTag) ?? "";
        data.attractiveGiftData = Json<PlayfabPlayerAttractiveGiftData>(PlayFabEquipmentKey.AttractiveGift) ?? new();
        // True only for a text that parses as true, such as "True"; a missing record or "1" gives
        // false.
        data.isPrivateInfoInMatch = Text(PlayFabEquipmentKey.PrivateInfoInMatchSetting) is { } hidden && bool.TryParse(hidden, out var isHidden) && isHidden;
        data.charm = Text(PlayFabEquipmentKey.Charm) ?? "";

        string? Text(string key) => stored.GetValueOrDefault(key)?.Value;

        T? Json<T>(string key)
            where T : class => Utilities.DeserializeObject<T>(Text(key));
    }

    private static void ReadStatistics(List<StatisticValue>? statistics, PlayfabPlayerData data)
    {
        // Set before the loop, so a player without statistics still gets a fresh set of points.
        var points = data.masteryPoint = new();
        foreach (var statistic in statistics ?? [])
            switch (statistic.StatisticName)
            {
                case PlayFabEquipmentKey.VipKey:
                    // With thresholds of 100 for level 1 and 500 for level 2, 300 points give
                    // level 1. Without the table the level is 0, though the points are kept.
                    data.vipData = PlayerLevels.VipOf(statistic.Value);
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
}
