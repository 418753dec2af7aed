using Newtonsoft.Json;
using Newtonsoft.Json.Serialization;

namespace Duskhollow;

/// <summary>A couple's common profile.</summary>
[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class CoupleProfileData
{
    public string coupleId { get; set; } = "";
    public string coupleName { get; set; } = "";
    public string coupleNickname { get; set; } = "";
    public string coupleStory { get; set; } = "";
    public int lovePoint { get; set; }
    public int blessingPoint { get; set; }
    public int loveDay { get; set; }

    /// <summary>One of <see cref="CoupleStatus"/>.</summary>
    public string coupleStatus { get; set; } = "";

    public string weddingRingId { get; set; } = "";

    /// <summary>The partner who proposed.</summary>
    public CouplePlayerData? adamData { get; set; }

    public CouplePlayerData? evaData { get; set; }
    public List<ItemInstance> itemCollection { get; set; } = [];
    public CoupleDivorceData divorceData { get; set; } = new();
}

public static class CoupleStatus
{
    public const string ACTIVE = "active";
    public const string DIVORCING = "divorcing";
    public const string DELETED = "deleted";
}

/// <summary>One partner of a couple.</summary>
public sealed class CouplePlayerData
{
    private List<string> skins = [];

    [JsonProperty("user_id")] public string playerId { get; set; } = "";
    [JsonProperty("display_name")] public string displayName { get; set; } = "";

    /// <summary>A picture's name or address.</summary>
    [JsonProperty("current_avatar")] public string avatar { get; set; } = "";

    /// <summary>The ids of the skins that the partner wears.</summary>
    [JsonIgnore]
    public List<string> lsSkin => skins.Count > 0 ? skins : skins = [.. _dictSkin.Keys];

    [JsonProperty("skin")] private Dictionary<string, int> _dictSkin { get; set; } = [];
}

[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class CoupleDivorceData
{
    /// <summary>The partner who wants to part.</summary>
    public string initiatorUserId { get; set; } = "";

    /// <summary>Until when the other one can object: Unix milliseconds.</summary>
    public long tsMediationDeadline { get; set; }

    public CoupleRequestData? mediationRequest { get; set; }
}

/// <summary>The short form of a couple that comes with a player's data.</summary>
[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class PlayerCoupleData
{
    /// <summary>Empty for a player without a partner.</summary>
    public string coupleId { get; set; } = "";

    public int loveDay { get; set; }
    public string weddingRingId { get; set; } = "";
    public CouplePlayerData? partnerData { get; set; }
}

/// <summary>A couple that has just found each other.</summary>
[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class NewCoupleData
{
    public string coupleId { get; set; } = "";
    public string coupleName { get; set; } = "";
    public string adamPlayerId { get; set; } = "";
    [JsonProperty("adam_avatar")] public string adamAvatarId { get; set; } = "";
    public string evaPlayerId { get; set; } = "";
    [JsonProperty("eva_avatar")] public string evaAvatarId { get; set; } = "";
    public string weddingRingId { get; set; } = "";
}

/// <summary>The attractive gifts that a couple has received.</summary>
[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class CoupleGiftCollectionData
{
    public string coupleId { get; set; } = "";
    public List<PlayerAttractiveGiftData> lsGift { get; set; } = [];
    [JsonProperty("latest_gift_receive")] public List<LatestAttractiveGifterData> lsLatestGifter { get; set; } = [];
}

[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class PlayerCoupleDailyData
{
    public List<QuestStatus> lsCoupleDailyQuest { get; set; } = [];
}
