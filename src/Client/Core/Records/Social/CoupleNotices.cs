/*
 * Names the notification codes about couples and shapes the data that goes with such news, the
 * rows of couple boards and the keys of a couple's editable texts. The classes only carry values.
 * Where SnakeCaseNamingStrategy is set, Json.NET reads coupleId from "couple_id", while a name
 * given in JsonProperty is taken as written. Strings and dictionaries start out empty, so a
 * missing key leaves an empty value instead of null.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Duskhollow;

/// <summary>What has happened in a player's love life, as the service tells it.</summary>
public static class CoupleNotificationCode
{
    public const string ProposalReceived = "couple_proposal_received";
    public const string ProposalAccepted = "couple_proposal_accepted";
    public const string ProposalRejected = "couple_proposal_rejected";
    public const string ProposalCanceled = "couple_proposal_canceled";
    /// <summary>
    /// Text and name part ways here: the text ends in "request", and DivorceFinalized is
    /// "couple_divorced", so a text can't be derived from its constant's name.
    /// </summary>
    public const string DivorceRequested = "couple_divorce_request";
    public const string MediationRequested = "couple_mediation_request";
    public const string MediationAccepted = "couple_mediation_request_accepted";
    public const string DivorceFinalized = "couple_divorced";
    public const string Changed = "couple_changed";
}

[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class ReceivedCoupleProposalAdditionalData
{
    /// <summary>
    /// Read from "ring_id", the same key that names the ring in CoupleRequestData.dictData.
    /// </summary>
    public string ringId { get; set; } = "";
}

[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class CoupleProposalAcceptedAddtionalData
{
    public string coupleId { get; set; } = "";
    public string ringId { get; set; } = "";

    /// <summary>What the one who said yes wears.</summary>
    [JsonProperty("sender_skin")] public Dictionary<string, int> dictEveSkin { get; set; } = [];
}

[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class ReceivedDivorceRequestAdditionalData
{
    public string coupleId { get; set; } = "";

    /// <summary>Unix milliseconds.</summary>
    public long tsMediationDeadline { get; set; }
}

/// <summary>What a board of couples tells of each.</summary>
[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class CoupleLeaderboardEntryData
{
    public string coupleName { get; set; } = "";
    public string coupleNickname { get; set; } = "";
    public string adamPlayerId { get; set; } = "";
    /// <summary>
    /// The explicit name is needed because the naming strategy alone would look for
    /// "adam_avatar_id".
    /// </summary>
    [JsonProperty("adam_avatar")] public string adamAvatarId { get; set; } = "";
    public string evaPlayerId { get; set; } = "";
    [JsonProperty("eva_avatar")] public string evaAvatarId { get; set; } = "";
    public string weddingRingId { get; set; } = "";
}

/// <summary>A row of a board of couples.</summary>
public sealed class CoupleLeaderboardRankData
{
    /// <summary>Counted from 1.</summary>
    public int rank { get; set; }
    /// <summary>
    /// This class has no naming strategy, so by default the key is "coupleName" here but
    /// "couple_name" in CoupleLeaderboardEntryData.
    /// </summary>
    public string coupleName { get; set; } = "";
    public string adamPlayerId { get; set; } = "";
    public string adamAvatarId { get; set; } = "";
    public string evaPlayerId { get; set; } = "";
    public string evaAvatarId { get; set; } = "";
    public string weddingRingId { get; set; } = "";
    public int point { get; set; }

    /// <summary>Also the key of the points' name.</summary>
    public string pointType { get; set; } = "";
    public string coupleId { get; set; } = "";
}

/// <summary>What can be changed of a couple.</summary>
public static class CoupleInfoType
{
    /// <summary>
    /// Both texts equal the snake_case keys under which CoupleProfileData reads coupleName and
    /// coupleStory.
    /// </summary>
    public const string CoupleName = "couple_name";
    public const string CoupleStory = "couple_story";
}
