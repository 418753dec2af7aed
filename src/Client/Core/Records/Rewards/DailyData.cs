using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>The player's day, as the service told it last. Its clock is the clock of the whole game.</summary>
public sealed class DailyData
{
    public GoldBattleToday? goldBattleToday { get; set; }
    public int gemRewardAdsRemain { get; set; }
    public Dictionary<string, int>? investmentQuestStatus { get; set; }

    /// <summary>When each product was last bought.</summary>
    public Dictionary<string, long> dictPurchaseCount { get; set; } = [];

    /// <summary>The service's time when it sent this, ISO 8601.</summary>
    public string? serverTime { get; set; }
    public DailyReportTicket? dailyReportTicket { get; set; }

    /// <summary>The game's time when the record came, UTC.</summary>
    [JsonIgnore]
    public DateTime localTime { get; set; } = GameTime.UtcNow;

    /// <summary>The service's time as the betting table counts it.</summary>
    public long estimatedServerTimeQBT { get; set; }
    public List<string> lsSkinOffer { get; set; } = [];

    public TodayRewards todayRewards { get; set; } = new();
    public SeasonAttendance? seasonAttendance { get; set; }
    public long creationDate { get; set; }
    public int spinDragonCount { get; set; }
    public long spinDragonLastTime { get; set; }
    public Dictionary<string, OfferData>? offerData { get; set; }
    public Dictionary<string, NewComerPlayerEventData>? dictOngoingNewComerPlayerEventData { get; set; }
    public Dictionary<string, NewComerPlayerEventSetting>? dictOngoingNewComerEventSetting { get; set; }
    public bool isHasAttractiveCrown { get; set; }

    /// <summary>What time it is for the service now, in Unix seconds.</summary>
    [JsonIgnore]
    public long estimatedServerTime =>
        Utilities.GetTimeStampFromDateTime(serverTime is null ? localTime : Utilities.ParseISO8601String(serverTime))
        + (long)(GameTime.UtcNow - localTime).TotalSeconds;
}

public sealed class TodayRewards
{
    public DailyLogin? dailyLogin { get; set; }
}

/// <summary>The calendar of log-ins.</summary>
public sealed class DailyLogin
{
    /// <summary>Days claimed.</summary>
    public int claimCount { get; set; }

    /// <summary>What today's claim gave.</summary>
    public GrantedItemsResult? reward { get; set; }

    /// <summary>Whether it was this log-in that claimed it.</summary>
    public bool isNewClaim { get; set; }

    /// <summary>How many days' gifts are told together: whoever plays past midnight may not have seen yesterday's.</summary>
    public int days { get; set; } = 1;
}

/// <summary>Gold from matches today, and how much there can be.</summary>
public sealed class GoldBattleToday
{
    public int received { get; set; }
    public int max { get; set; }
}

public sealed class OfferData
{
    public string? offerId { get; set; }
    public long expiredTime { get; set; }
}

public sealed class SeasonAttendance
{
    public string? season { get; set; }
    public long seasonLastClaimTime { get; set; }
    public int seasonClaimedIndex { get; set; }
}

/// <summary>What a day of the season's calendar has brought.</summary>
public sealed class SeasonAttendanceResponse
{
    public GrantedItemsResult reward { get; set; } = new();
    [JsonProperty("season_attendance")] public SeasonAttendance? seasonAttendance { get; set; }
}

/// <summary>How many players can still be reported today.</summary>
public sealed class DailyReportTicket
{
    public int remainDailyTicket { get; set; }
    public int remainVipTicket { get; set; }
    public int lastClaimTime { get; set; }
}

/// <summary>What a new player is given.</summary>
public sealed class RewardDetail
{
    public int Gold { get; set; }
    public int Gem { get; set; }
    public int BingoTicket { get; set; }
    public List<string>? SkinBundle { get; set; }
}

/// <summary>One day of the log-in calendar.</summary>
public sealed class DailyLoginReward
{
    public int Day { get; set; }

    [JsonProperty("GL")] public int Gold { get; set; }

    [JsonProperty("GM")] public int Gem { get; set; }
    public int BingoTicket { get; set; }
    public int SmallBox { get; set; }
    public int BigBox { get; set; }
    public int HugeBox { get; set; }
    public int FragCommon { get; set; }
    public int FragRare { get; set; }
    public int FragEpic { get; set; }
}
