using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>The place in a queue.</summary>
public sealed class MatchmakingTicketResponse
{
    [JsonProperty("ticket_id")] public string ticketId { get; set; } = "";
    public MatchmakingSocket? socket { get; set; }
    public string mode { get; set; } = "";

    /// <summary>Seconds for which the player may not play; 0 for a free one.</summary>
    [JsonProperty("banned")] public long remainingBannedTime { get; set; }

    /// <summary>The name of a friend who couldn't come along, and for whose sake there is no search.</summary>
    [JsonProperty("player_name")] public string? keptBack { get; set; }
}

/// <summary>Where to wait for the match.</summary>
public sealed class MatchmakingSocket
{
    public string host { get; set; } = "";
    public string jwt { get; set; } = "";
}

/// <summary>The match in which the player is, if any.</summary>
public sealed class GetMatchResponse
{
    public MatchFoundMessage match { get; set; } = new();
}
