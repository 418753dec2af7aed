using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>How far a newcomer has come in an event for newcomers.</summary>
public sealed class NewComerPlayerEventData
{
    [JsonProperty("event_id")] public string eventId { get; set; } = "";

    [JsonProperty("ts_activate_quest_packet")] public long tsActiveQuestPacket { get; set; }

    /// <summary>Unix seconds until which everything has to be done.</summary>
    [JsonProperty("ts_completion_deadline")] public long tsCompletionDeadline { get; set; }

    [JsonProperty("day_active_at_start")] public double dayActiveAtStart { get; set; }

    [JsonProperty("current_quest_complete_ts")] public long tsCurrenQuestCompleteTs { get; set; }

    [JsonProperty("current_quest_progress")] public double currentQuestProgress { get; set; }

    [JsonProperty("current_quest_index")] public double currentQuestIndex { get; set; }

    /// <summary>"quest_" and its number for each reward that was claimed.</summary>
    [JsonProperty("dict_claim_reward")] public Dictionary<string, bool> dictClaimReward { get; set; } = [];
}
