using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>Why and how long a player may not play.</summary>
public sealed class BanResponse
{
    public DateTime ban_expired { get; set; }
    public string user_id { get; set; } = "";
    public string ban_reason { get; set; } = "";
}

/// <summary>What is left of a ban after a parole, in seconds for each queue.</summary>
public sealed class BanRemainTime
{
    [JsonProperty("dict_time_remain")] public Dictionary<MatchMakingCode, long>? dictRemainingBannedTime { get; set; }
}
