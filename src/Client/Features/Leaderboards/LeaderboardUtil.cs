namespace Duskhollow;

/// <summary>Reads boards, and turns points of ranked play into a rank.</summary>
public static class LeaderboardUtil
{
    private const string TAG = "LeaderboardUtil";
    private const int StartLeaderBoardIndex = 0;
    private const int MinItem = 3;

    // legends are among the first of the season
    private const int LegendsRead = 20;

    /// <summary>The name of the ranked season's board.</summary>
    public static string RankedSeason => DataAdmin.ServerCode + "_RankPoint_RankSeason";

    /// <summary>The name of a board. Those of players are separate on each server.</summary>
    public static string NameOf(LbTab board, LbTabSub period) => board != LbTab.Clan ? $"{DataManager.GetString(SaveTag.SERVER_CODE_MATCHING)}_{board}_{period}"
        : period == LbTabSub.alltime ? $"clan_trophy_{LbTabSub.month}"
        : $"clan_active_{period}";

    /// <summary>A page of a board; null when it can't be read.</summary>
    /// <param name="isNeedTop">With the figures of the first three places; missing ones are null entries.</param>
    /// <param name="version">The period; 0 or less is the present one.</param>
    public static async Task<List<PlayerLb?>?> GetListLeaderboard(PlayfabManager playfabManager, string statisticName, int entryCount, bool isNeedTop, int version, int startIndex)
    {
        var players = playfabManager.PlayerService;
        if (await players.GetLeaderBoardPlayFab(startIndex, statisticName, entryCount, version) is not { } answer)
            return null;
        List<PlayerLb?> page =
        [
            .. answer.Leaderboard.Select(row =>
                players.GetPlayerLbFormat(row, isNeedTop && row.Position < MinItem ? new AdditionalData { Skin = GetSkinCharacter(row.Equip) } : null)),
        ];
        while (isNeedTop && page.Count < MinItem)
            page.Add(null);
        return page;
    }

    /// <summary>The player's own row. Without one it has the place -1 and no points.</summary>
    public static async Task<PlayerLb> GetMyRankInLeaderboard(PlayfabManager playfabManager, string statisticName) =>
        (await playfabManager.PlayerService.GetLeaderboardAroundPlayer(1, statisticName, -1))?.LbPlayer
        ?? new PlayerLb { OriginalData = new PlayerLeaderboardEntry { Position = -1 } };

    /// <summary>A part of the board of the ranked season. Its beginning is kept.</summary>
    public static async Task<List<PlayerLb?>?> GetPlayerRankLb(PlayfabManager playfabManager, int startIndex, int quantity)
    {
        var page = await GetListLeaderboard(playfabManager, RankedSeason, quantity, false, -1, startIndex);
        if (page is not null && startIndex == StartLeaderBoardIndex)
            GlobalData.Set(page);
        return page;
    }

    /// <summary>What somebody on a board wears.</summary>
    public static SkinCharacter GetSkinCharacter(EquipRes? equipRes)
    {
        var (sets, index) = equipRes is { sex: 0 } ? (equipRes.lsFemaleSet, equipRes.femaleSetIndex) : (equipRes?.lsMaleSet, equipRes?.maleSetIndex ?? 0);
        if (sets?.ElementAtOrDefault(index) is { } set)
            return Utilities.ConvertDictToSkin(set);
        Log.Error(nameof(GetSkinCharacter), "Fail");
        return new();
    }

    /// <summary>What a player wears, from the records that the service keeps of them.</summary>
    public static SkinCharacter GetSkinCharacter(Dictionary<string, string> readData) =>
        GetSkinCharacter(readData.TryGetValue("equip", out var text) ? Utilities.DeserializeObject<EquipRes>(text) : null);

    /// <summary>Fills a player's picture and what stands round it from the same records.</summary>
    public static PlayfabPlayerAvatar GetPlayerAvatar(PlayfabPlayerAvatar playerAvatar, Dictionary<string, string> readData)
    {
        if (readData.TryGetValue("frame", out var frame) && Utilities.DeserializeObject<Dictionary<string, double>>(frame) is { } items)
            Utilities.ConvertDictToFrame(playerAvatar, items);
        return readData.TryGetValue("avatar", out var text) && Utilities.DeserializeObject<PlayerAvatarResponseData>(text) is { } pictures
            ? Utilities.ConvertServerDataToAvatarData(playerAvatar, pictures)
            : playerAvatar;
    }

    /// <summary>Under which ids other services know a player.</summary>
    public static Dictionary<string, string> GetExternalData(Dictionary<string, string> readData) =>
        readData.TryGetValue("facebook_id", out var id) ? new() { ["FB"] = id } : [];

    /// <summary>Which rank a number of points means.</summary>
    /// <param name="playerId">Whose place decides about the highest tier; empty for the signed-in player.</param>
    /// <param name="needReload">Whether the board is read anew for that.</param>
    public static async Task<Rank.OtherRank> GetRankData(PlayfabManager playfabManager, DataAdmin dataAdmin, int rank_point, string playerId, bool needReload)
    {
        if (GlobalData.Get<Rank.RankSettingData>()?.ranking is not { other_rank: { } table } ranking)
        {
            Log.Error(TAG, "Rank Setting Null");
            return new();
        }

        if (table.Find(row => row.rank_point == rank_point && row.rank <= RankType.veteran) is { } exact)
        {
            return new()
            {
                rank_point = exact.rank_point,
                rank = exact.rank,
                sub_rank = exact.sub_rank,
                sub_rank_point = exact.sub_rank_point,
                incr = exact.incr,
            };
        }

        // above the table, points only count on
        var master = table.FindLast(static row => row.rank == RankType.master) ?? new();
        var result = new Rank.OtherRank { rank = RankType.master, rank_point = rank_point, sub_rank_point = rank_point - master.rank_point + master.sub_rank_point };
        var board = needReload ? await GetPlayerRankLb(playfabManager, StartLeaderBoardIndex, LegendsRead) : GlobalData.Get<List<PlayerLb?>>();
        var id = playerId == "" ? dataAdmin.playerData.playerId : playerId;
        if (board?.Exists(row => row?.OriginalData is { } entry && entry.PlayFabId == id && entry.Position < (int)ranking.eternal_legend_top) == true)
            result.rank = RankType.eternal_legend;
        return result;
    }
}
