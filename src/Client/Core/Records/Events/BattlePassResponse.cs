using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Duskhollow;

/// <summary>One season of the battle pass with the player's progress.</summary>
[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class BattlePassResponse
{
    public string bannerUrl { get; set; } = "";

    /// <summary>The levels, lowest first.</summary>
    [JsonProperty("battle_pass")] public List<BattlePassData> LsBattlePassData { get; set; } = [];

    [JsonProperty("process_star")] public ProgressStar ProgressStar { get; set; } = new();
    public int Season { get; set; }

    /// <summary>When the season is over, UTC; null for one without an end.</summary>
    public DateTime? End { get; set; }

    [JsonIgnore] public long SecondsLeft => End is { } end ? Utilities.GetTimeStampFromDateTime(end.ToUniversalTime()) - Utilities.GetServerEstimateDateTimeAsTimestamp() : long.MaxValue;

    /// <summary>Whether this is the season in which the player gets on.</summary>
    [JsonProperty("active")] public bool IsActive { get; set; }

    [JsonProperty("is_premium_1")] public bool IsPurchase { get; set; }
    public int requiredTicketsForActivePremium { get; set; }

    /// <summary>Gems for one level.</summary>
    public int requiredGemForUnlockedLevel { get; set; }

    [JsonProperty("ls_skin_set")] public List<List<string>> lsSkinSetId { get; set; } = [];
    public BattlePassGift processGiftPoint { get; set; } = new();
}

/// <summary>One season of the list.</summary>
public sealed class SeasonData
{
    public string banner_url { get; set; } = "";
    [JsonProperty("process_star")] public ProgressStar ProgressStar { get; set; } = new();
    [JsonProperty("season")] public int SeasonId { get; set; }

    /// <summary>Whether this is the season in which the player gets on.</summary>
    [JsonProperty("unlock")] public bool IsUnlock { get; set; }
}

/// <summary>Points and level in one season.</summary>
public sealed class ProgressStar
{
    public double Current { get; set; }

    /// <summary>Points at which the next level is reached.</summary>
    public double Target { get; set; }

    public double Level { get; set; }

    /// <summary>Points at which the present level began.</summary>
    [JsonProperty("target_old")] public double TargetOld { get; set; }
}

/// <summary>One level with its rewards: "free", "premium_1" and "premium_2", as far as there are any.</summary>
public sealed class BattlePassData
{
    public string Id { get; set; } = "";
    public double Level { get; set; }
    [JsonProperty("rewards")] public Dictionary<string, ItemRewardBattlePass> Reward { get; set; } = [];
}

public sealed class ItemRewardBattlePass
{
    [JsonProperty("can_claim")] public bool CanClaim { get; set; }

    /// <summary>What it is: a currency, fragment, frame, badge, box or skin; empty for nothing.</summary>
    public string Currency { get; set; } = "";

    [JsonProperty("is_claim")] public bool IsClaim { get; set; }
    public double Quantity { get; set; }
    public bool UnLock { get; set; }
}

/// <summary>What the player has earned by giving the pass to friends.</summary>
public sealed class BattlePassGift
{
    public double gift_point { get; set; }
    public List<BattlePassBadgeGift> reward { get; set; } = [];
}

public sealed class BattlePassBadgeGift
{
    public string id_badge_gift_bp { get; set; } = "";
    public double milestone { get; set; }
}

/// <summary>The player's tickets for the premium pass.</summary>
public sealed class TickedBattlePassData
{
    public int Quantity { get; set; }
}
