/*
 * Fetches the ranked boards, the own couple's rank and the list of new couples, and keeps the
 * answers for a time set in the client settings. Rows are stored by board name, and an own rank is
 * taken from them when possible. ForgetBoards empties what is stored, and the calls that change
 * the couple use it so that old names and points aren't shown. Entries of the leaderboard service
 * are turned into couple rows by one converter.
 */
namespace Duskhollow;

// boards of couples, and those who are new
public sealed partial class CoupleController
{
    private const int RowsOfBoard = 50;

    /// <summary>
    /// The key is the full board name with country, statistic and period. Only lists with rows are
    /// stored, and callers get the stored list itself, so they mustn't change it.
    /// </summary>
    private readonly Dictionary<string, List<CoupleLeaderboardRankData>> _dictLeaderboardCache = [];

    // each time counts for all boards
    private double? _lastGetLeaderboardTime;
    private double? _lastGetMyRankLeaderboardTime;
    private double? _lastGetNewCoupleTime;
    private List<NewCoupleData> _lsNewCoupleCache = [];

    /// <summary>The first couples of a board. It is kept for some minutes.</summary>
    public async Task<List<CoupleLeaderboardRankData>> GetCoupleLeaderboardData(string leaderboardName)
    {
        // Needs both stored rows and a fresh time; after ForgetBoards the time may still be fresh,
        // but the rows are gone.
        if (_dictLeaderboardCache.TryGetValue(leaderboardName, out var known) && IsFresh(_lastGetLeaderboardTime, Client.maxTimeForCacheLeaderboardData))
            return known;
        var page = await LeaderboardUtil.GetListLeaderboard(Playfab, leaderboardName, RowsOfBoard, isNeedTop: false, version: -1, startIndex: 0);
        // A missing page becomes an empty list, and OfType also drops null entries, so the
        // converter gets only real rows.
        var rows = (page ?? []).OfType<PlayerLb>().Select(row => ConvertPlayerLbToCoupleLeaderboardRankData(row, leaderboardName)).ToList();
        // An empty answer isn't stored, so a board without stored rows is asked for again at the
        // next call.
        if (rows.Count > 0)
            _dictLeaderboardCache[leaderboardName] = rows;
        _lastGetLeaderboardTime = Now;
        return rows;
    }

    /// <summary>The own couple's row; null when it has no place.</summary>
    public async Task<CoupleLeaderboardRankData?> GetMyCoupleRankInLeaderboard(string leaderboardName)
    {
        if (CoupleId == "")
            return null;
        // The shortcut needs an own rank read not long ago and the couple among the stored rows. A
        // couple placed below the fetched rows isn't found there and is looked up at the service.
        if (IsFresh(_lastGetMyRankLeaderboardTime, Client.maxTimeForCacheLeaderboardData)
            && _dictLeaderboardCache.GetValueOrDefault(leaderboardName)?.Find(row => row.coupleId == CoupleId) is { } listed)
            return listed;
        var own = await LeaderboardUtil.GetMyRankInLeaderboard(Playfab, leaderboardName);
        _lastGetMyRankLeaderboardTime = Now;
        // A negative position means that there is no place, and the caller gets null. Position 0
        // is the first place.
        return own.OriginalData is { Position: >= 0 } ? ConvertPlayerLbToCoupleLeaderboardRankData(own, leaderboardName) : null;
    }

    /// <summary>A couple has changed: the boards are read anew when somebody looks next.</summary>
    public void ForgetBoards()
    {
        // The two leaderboard times needn't be reset, since their checks also need rows from this
        // dictionary. The new couples have no such second check, so their time has to go.
        _dictLeaderboardCache.Clear();
        _lastGetNewCoupleTime = null;
    }

    /// <summary>What a board counts.</summary>
    public static string GetLbPointType(string leaderboardName) =>
        leaderboardName.Contains(CoupleLeaderboardStatistic.Love, StringComparison.Ordinal) ? "love_point"
        : leaderboardName.Contains(CoupleLeaderboardStatistic.Blessing, StringComparison.Ordinal) ? "blessing_point"
        : "unknown";

    /// <summary>Who has found each other lately. The answer is kept for some minutes.</summary>
    public async Task<List<NewCoupleData>> GetNewCouples()
    {
        if (IsFresh(_lastGetNewCoupleTime, Client.maxTimeForCacheLeaderboardData))
            return _lsNewCoupleCache;
        var response = await Api.GetNewCouples();
        // The failure is neither stored nor timed, so the next call tries again.
        if (response.HasError)
            return [];
        (_lsNewCoupleCache, _lastGetNewCoupleTime) = (response.result?.data ?? [], Now);
        return _lsNewCoupleCache;
    }

    private static CoupleLeaderboardRankData ConvertPlayerLbToCoupleLeaderboardRankData(PlayerLb playerLb, string leaderboardName)
    {
        // The caller has to pass a row whose OriginalData is set.
        var entry = playerLb.OriginalData!;
        // Without additional data the row keeps its rank and points, and the couple's names and
        // pictures stay at their defaults.
        var couple = (entry.AdditionalData == "" ? null : Utilities.DeserializeObject<CoupleLeaderboardEntryData>(entry.AdditionalData)) ?? new();
        // On these boards PlayFabId carries the couple's id. Position counts from 0, so 0 becomes
        // rank 1.
        return new()
        {
            coupleId = entry.PlayFabId, rank = entry.Position + 1, point = entry.StatValue, pointType = GetLbPointType(leaderboardName), coupleName = couple.coupleName,
            adamPlayerId = couple.adamPlayerId, adamAvatarId = couple.adamAvatarId, evaPlayerId = couple.evaPlayerId, evaAvatarId = couple.evaAvatarId, weddingRingId = couple.weddingRingId,
        };
    }
}

/// <summary>What couples compete for.</summary>
public static class CoupleLeaderboardStatistic
{
    /// <summary>
    /// Both values become part of the board names and are searched for by GetLbPointType; neither
    /// may contain the other.
    /// </summary>
    public const string Blessing = "CoupleBlessingPoint";
    public const string Love = "CoupleLovePoint";
}
