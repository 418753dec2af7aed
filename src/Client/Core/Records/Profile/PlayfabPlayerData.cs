namespace Duskhollow;

/// <summary>What the game knows about one player: the signed-in one, whom <see cref="DataAdmin"/> holds, or another one whose profile is open.</summary>
public sealed class PlayfabPlayerData
{
    public string playerId { get; set; } = "";
    public Dictionary<string, string> externalIds { get; set; } = [];
    public string displayName { get; set; } = "";

    /// <summary>Balances of gold and gems.</summary>
    public int gold { get; set; }

    public int gem { get; set; }

    /// <summary>Balances of all other currencies by their codes.</summary>
    public Dictionary<string, int> currencyEvent { get; set; } = [];

    public int trophy { get; set; }
    public int attractiveRank { get; set; }
    public int rickRank { get; set; }
    public PlayfabPlayerBattleStatData? battleStatData { get; set; } = new();
    public PlayfabPlayerClanData clanData { get; set; } = new();
    public PlayfabPlayerLevelData levelData { get; set; } = new();
    public PlayfabPlayerRankingData rankingData { get; set; } = new();
    public PlayfabPlayerVipData vipData { get; set; } = new();
    public PlayerCoupleData playerCoupleData { get; set; } = new();
    public int prestigePoint { get; set; }
    public int reportPointRemain { get; set; }

    /// <summary>The same object as in the <see cref="DailyData"/> of the global store.</summary>
    public GoldBattleToday goldBattleToday { get; set; } = new();

    public int redPacket { get; set; }
    public PlayfabPlayerAvatar avatar { get; set; } = new();
    public PlayfabPlayerIngameEffect ingameEffect { get; set; } = new();

    /// <summary>Points of the boards; null until the service has told them.</summary>
    public PlayfabPlayerMasteryPoint? masteryPoint { get; set; }

    public PlayfabPlayerReportTicket? reportTicket { get; set; }

    /// <summary>What can be done only once, and was.</summary>
    public Dictionary<string, int>? completedAction { get; set; }

    public PlayfabPlayByServer? playByServer { get; set; }
    public TickedBattlePassData tickedBattlePassData { get; set; } = new();
    public PlayfabPlayerAttractiveGiftData attractiveGiftData { get; set; } = new();
    public int dayActive { get; set; }
    public int daySinceRegister { get; set; }
    public int totalPurchase { get; set; }
    public int totalPurchaseCount { get; set; }
    public UserNicknameData nicknameData { get; set; } = new();
    public string profileTag { get; set; } = "";
    public string joinRoomEffect { get; set; } = "";
    public string ingameBubbleChatEffect { get; set; } = "";

    /// <summary>The server on which the player is.</summary>
    public string CountryCode { get; set; } = "";

    public bool isHasAttractiveCrown { get; set; }
    public bool isHasShowRatingPopup { get; set; } = true;

    /// <summary>Whether others can't open the full profile during a match.</summary>
    public bool isPrivateInfoInMatch { get; set; }

    public string charm { get; set; } = "";

    public int TotalMatch => battleStatData is { } stats ? stats.Winner + stats.Loser + stats.Draw : 0;
}

/// <summary>Matches won, lost and drawn.</summary>
public sealed class PlayfabPlayerBattleStatData
{
    public int Winner { get; set; }
    public int Loser { get; set; }
    public int Draw { get; set; }

    /// <summary>Matches won by the name of the role.</summary>
    public Dictionary<string, int> WinnerAs { get; set; } = [];
}

public sealed class PlayfabPlayerClanData
{
    /// <summary>Empty for a player without a clan.</summary>
    public string clanId { get; set; } = "";

    public int level { get; set; }
    public string clanName { get; set; } = "";
    public string clanAvatar { get; set; } = "";
    public string clanFrame { get; set; } = "";
    public List<string> lsClanTag { get; set; } = [];
    public List<ClanBadge> lsClanBadge { get; set; } = [];
    public ClanRole roleName { get; set; }
    public int clanRankInWeek { get; set; } = -1;
}

public sealed class PlayfabPlayerLevelData
{
    public int level { get; set; }

    /// <summary>Points within the present level, and how many it takes.</summary>
    public int exp { get; set; }

    public int next_exp { get; set; }
    public int totalLevelPoint { get; set; }
}

public sealed class PlayfabPlayerRankingData
{
    public int classRank { get; set; }
    public int rankIndex { get; set; }
    public int rankMedal { get; set; }
    public PlayfabPlayerRankProgressData? rankProcress { get; set; }
}

public sealed class PlayfabPlayerRankProgressData
{
    public int currentRankScore { get; set; }
    public int targetRankScore { get; set; }
    public int point { get; set; }
}

public sealed class PlayfabPlayerVipData
{
    public int vipLevel { get; set; }
    public int totalVipPoint { get; set; }
    public int vipExp { get; set; }
}

public sealed class PlayfabPlayerMasteryPoint
{
    public int TotalTrophy { get; set; }
    public int PlayRanked { get; set; }
    public int Attractive { get; set; }
    public int Rich { get; set; }
    public int Rank { get; set; }
    public int TotalRichPoint { get; set; }
    public int TotalAttractivePoint { get; set; }
}

/// <summary>How many players can still be reported today.</summary>
public sealed class PlayfabPlayerReportTicket
{
    public int normalTicket { get; set; }
    public int vipTicket { get; set; }
}
