using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>How far the players of a match have gathered.</summary>
public enum GameMatchingStatus
{
    Create = 0,
    Starting = 1,
    Start = 2,
    End = 3,
}

/// <summary>Says that there is a match.</summary>
public sealed class MatchFoundData
{
    public string type { get; set; } = "";
    public MatchFoundMessage? data { get; set; }
}

/// <summary>Says who waits together.</summary>
public sealed class MatchLoadingData
{
    public string type { get; set; } = "";
    [JsonProperty("data")] public List<PlayerData> lsParticipants { get; set; } = [];
    [JsonProperty("MatchId")] public string matchId { get; set; } = "";
    public GameMatchingStatus status { get; set; }
}

/// <summary>Offers a match to a hero.</summary>
public sealed class FoundSuitableMatchForHeroData
{
    public string type { get; set; } = "";
    public string gameMode { get; set; } = "";
}

/// <summary>A line of those who wait.</summary>
public sealed record MatchingChatData(string id, string requestId, string senderId, string iat, string displayName, string currentAvatar, string message);

/// <summary>A line as it arrives.</summary>
internal sealed class ChatRoomMessage
{
    public const string Type = "MMK_CHAT_ROOM";

    public string? type { get; set; }
    public Line? data { get; set; }
    public Person? sender { get; set; }
    [JsonProperty("_id")] public string? id { get; set; }
    public string? req_id { get; set; }

    /// <summary>Seconds since 1970, as a number or a text.</summary>
    public string? iat { get; set; }

    public sealed class Line
    {
        public string? msg { get; set; }
    }

    public sealed class Person
    {
        public string? DisplayName { get; set; }
        public string? PlayfabId { get; set; }
        public Avatar? Avatar { get; set; }
    }
}
