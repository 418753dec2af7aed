using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>What a finished match brought the player.</summary>
public sealed class MatchResult
{
    public int exp { get; set; }
    public int gold { get; set; }
    public int trophy { get; set; }
    public int rank_point { get; set; }
    public bool isWin { get; set; }
    public List<string>? lsNewbieSkin { get; set; }
    public int pumpkin { get; set; }
    public int candy { get; set; }

    /// <summary>What running events have paid, by the code of their money.</summary>
    public Dictionary<string, int> eventReward { get; set; } = [];
    public RoleCode playerRole { get; set; } = RoleCode.Unknown;
    public GangCode winGang { get; set; }
    public string? matchShortCode { get; set; }
    public string? matchId { get; set; }
    public long matchRewardTimestamp { get; set; }

    /// <summary>Whether the player has read the numbers, and only the clothes still wait in their box.</summary>
    public bool isRead { get; set; }
}

/// <summary>One ranked match of the player's past.</summary>
public sealed class BasicMatchHistory
{
    [JsonProperty("match_id")] public string? matchId { get; set; }

    [JsonProperty("match_mode")] public MatchMakingCode matchMode { get; set; }

    [JsonProperty("role")] public RoleCode roleCode { get; set; }

    [JsonProperty("winning_status")] public WinningStatus winningStatus { get; set; }

    [JsonProperty("match_date")] public DateTime dtMatch { get; set; }

    [JsonProperty("rank_point_change")] public int rankPointChanged { get; set; }
}
