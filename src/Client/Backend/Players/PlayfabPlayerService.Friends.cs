namespace Duskhollow;

// Friends and boards.
public sealed partial class PlayfabPlayerService
{
    public async Task<List<FriendInfo?>?> GetFriendListPaging(int pageIndex, int pageSize) => Friends(await Api.GetFriendListPaging(pageIndex, pageSize));

    /// <summary>All friends at once, or those for the friends' board.</summary>
    public async Task<List<FriendInfo?>?> GetFriendList(bool isForFriendLB) => Friends(await Api.GetFriendList(isForFriendLB));

    /// <summary>A page of friends as the screens keep them; null when that failed, empty behind the last one.</summary>
    public async Task<List<FriendData>?> GetFriendDatas(int page, int pageSize)
    {
        if (await GetFriendListPaging(page, pageSize) is not { } answer)
            return null;
        var friends = new List<FriendData>();
        foreach (var info in answer)
            if (info is null)
                Log.Error(TAG, "GetFriendDatas: friend info null");
            else
                friends.Add(Take(new FriendData(), info));
        return friends;
    }

    /// <summary>Takes what the service tells of a friend over into what the screens keep.</summary>
    public static FriendData Take(FriendData friend, FriendInfo info)
    {
        (friend.Info, friend.Nickname, friend.Frame) = (info, info.Nickname, info.frame);
        (friend.Trophy, friend.Rich, friend.Attractive, friend.IntimatePoint) = (info.trophy, info.rich, info.attractive, info.IntimatePoint);
        return friend;
    }

    /// <summary>A part of a board.</summary>
    /// <param name="version">The period; 0 or less is the present one.</param>
    public async Task<GetLeaderboardResult?> GetLeaderBoardPlayFab(int startIndex, string statisticName, int entryCount, int version)
    {
        var body = new Dictionary<string, object?>
        {
            ["StatisticName"] = statisticName,
            ["StartPosition"] = startIndex,
            ["MaxResultsCount"] = entryCount,
            ["ProfileConstraints"] = new PlayerProfileViewConstraints { ShowStatistics = true, ShowDisplayName = true },
        };
        var response = await Api.GetLeaderboard(WithVersion(body, version));
        return response.HasError ? null : response.result?.data;
    }

    /// <summary>The player's own row of a board. It tells the period only when -1 was asked for, or when there is no row.</summary>
    public async Task<LeaderboardResponse?> GetLeaderboardAroundPlayer(int max, string statisticName, int version)
    {
        var body = new Dictionary<string, object?>
        {
            ["StatisticName"] = statisticName,
            ["MaxResultsCount"] = max,
            ["ProfileConstraints"] = new PlayerProfileViewConstraints { ShowStatistics = true },
        };
        var response = await Api.GetLeaderboardAroundPlayer(WithVersion(body, version));
        if (response.HasError || response.result?.data is not { } board)
            return null;
        var own = board.Leaderboard.FirstOrDefault();
        var answer = new LeaderboardResponse { LbPlayer = GetPlayerLbFormat(own, null) };
        if (own is null || version == -1)
            answer.Version = board.Version;
        return answer;
    }

    /// <summary>A row as the screens show it, with picture, frame and crown.</summary>
    public PlayerLb? GetPlayerLbFormat(PlayerLeaderboardEntry? entry, AdditionalData? additionalData)
    {
        if (entry is null)
            return null;
        additionalData ??= new();
        if (entry.Avatar is { } picture)
            (additionalData.Avatar ??= new()).currentAvatar = picture.ToString() ?? "";
        if (entry.Frame is { } items)
        {
            var avatar = additionalData.Avatar ??= new();
            avatar.frame = items.Keys.FirstOrDefault(static id => id.Contains("frame")) ?? avatar.frame;
            avatar.crown = items.Keys.FirstOrDefault(static id => id.Contains("crown")) ?? avatar.crown;
        }

        return new PlayerLb { OriginalData = entry, AdditionalData = additionalData };
    }

    private static List<FriendInfo?>? Friends(HttpResponse<ServerResponseData<GetFriendsListResult>> response)
    {
        if (!response.HasError)
            return response.result?.data?.Friends;
        Log.Error("GetFriendList", "Failed with error " + response.error);
        return null;
    }

    private static Dictionary<string, object?> WithVersion(Dictionary<string, object?> body, int version)
    {
        if (version > 0)
            body["Version"] = version;
        return body;
    }
}
