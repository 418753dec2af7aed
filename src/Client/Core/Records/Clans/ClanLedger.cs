using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

namespace Duskhollow;

/// <summary>A page of the clan's fund, newest entry first.</summary>
public sealed class FundHistoryData
{
    /// <summary>Clan gems for one advert.</summary>
    [JsonProperty("clan_free_gem_ads")] public int freeGemAds { get; set; }

    [JsonProperty("history_fund")] public List<ClanLedger> lsLedger { get; set; } = [];
}

/// <summary>What moved the clan's fund.</summary>
public enum LedgerType
{
    QUEST = 0,
    DONATION = 1,
    SHOP = 2,
    UPGRADE_LEVEL = 3,
    RENAME_CLAN = 4,
    WATCH_ADS = 5,
    BUY_SKIN_CLAN = 6,
    UPDATE = 7,
    QUEST_PROGRESS = 8,
    CLAN_SPIN = 9,
    CLAN_SPIN_REWARD = 10,
    CHANGE_CLAN_AVATAR = 11,
}

/// <summary>One entry of the clan's fund.</summary>
public sealed class ClanLedger
{
    [JsonProperty("clanRole"), JsonConverter(typeof(StringEnumConverter))] public ClanRole clanRole { get; set; }
    [JsonProperty("role")] public string roleId { get; set; } = "";
    [JsonProperty("name")] public string playerName { get; set; } = "";
    public DateTime date { get; set; }

    /// <summary>Unix seconds.</summary>
    public long time { get; set; }

    [JsonProperty("CG")] public int gemChange { get; set; }
    public string clanId { get; set; } = "";
    [JsonProperty("playfab_id")] public string playerId { get; set; } = "";
    [JsonProperty("avatar_url")] public string avatarUrl { get; set; } = "";
    [JsonProperty("current_avatar")] public string currentAvatar { get; set; } = "";
    [JsonProperty("from"), JsonConverter(typeof(StringEnumConverter))] public LedgerType type { get; set; }
}

/// <summary>What a video brings the clan, and when the next one may be watched, in Unix seconds.</summary>
public sealed class ClanLedgerAds
{
    public int rewardQuantity { get; set; }
    public long tsTimeExpired { get; set; }
}

public sealed class GetClanAdsResponse
{
    [JsonProperty("read_only_data")] public ClanAdsData? readOnlyData { get; set; }
}

public sealed class ClanAdsData
{
    /// <summary>Holds "expire_time" as long as the next video has to wait.</summary>
    [JsonProperty("clan_ads")] public Dictionary<string, long>? clanAds { get; set; }
}
