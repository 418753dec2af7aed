/*
 * Carries one request between two players, either a proposal or a mediation, along with the texts
 * that its type and status can take. A divorce keeps its mediation in this same shape, in
 * CoupleDivorceData. Type and status are plain strings, so a value outside the constants is kept
 * as it came instead of failing to parse.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Duskhollow;

/// <summary>A proposal, or a wish to stay together after all.</summary>
[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class CoupleRequestData
{
    /// <summary>
    /// Named by hand, since the naming strategy would turn requestId into "request_id".
    /// </summary>
    [JsonProperty("_id")] public string requestId { get; set; } = "";
    public string senderId { get; set; } = "";
    public string senderName { get; set; } = "";
    [JsonProperty("sender_current_avatar")] public string senderAvatar { get; set; } = "";
    public string receiverId { get; set; } = "";
    public string receiverName { get; set; } = "";
    [JsonProperty("receiver_current_avatar")] public string receiverAvatar { get; set; } = "";

    /// <summary>One of <see cref="CoupleRequestType"/>.</summary>
    public string requestType { get; set; } = "";

    /// <summary>One of <see cref="CoupleRequestStatus"/>.</summary>
    public string status { get; set; } = "";

    /// <summary>A proposal names its ring under "ring_id".</summary>
    [JsonProperty("data")] public Dictionary<string, object?> dictData { get; set; } = [];
}

public static class CoupleRequestType
{
    public const string PROPOSAL = "proposal";
    public const string MEDIATION = "mediation";
}

public static class CoupleRequestStatus
{
    public const string PENDING = "pending";
    public const string ACCEPTED = "accepted";
    public const string REJECTED = "rejected";
    public const string CANCELED = "canceled";
}
