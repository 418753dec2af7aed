/*
 * Gives the service's answers about clans, their members, applicants, levels and skins a typed
 * form for Json.NET to fill. The classes hold data without logic, and larger answers nest smaller
 * ones, as ClanMembersResponse does with ClanMembersData and ClanPlayerInfo. Key styles differ
 * between classes: some take property names as they stand, some name single keys by attribute, and
 * ClanPlayerInfo derives snake case. A missing key leaves the initialiser's value, so nullable
 * properties have to be checked before use.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;
using Newtonsoft.Json.Serialization;

namespace Duskhollow;

public sealed class GetClanData
{
    /// <summary>
    /// Null when the answer has no "ClanInfo", so test it before reading the clan.
    /// </summary>
    [JsonProperty("ClanInfo")] public Clan? clan { get; set; }
}

public sealed class JoinClanRes
{
    public string code { get; set; } = "";
    /// <summary>
    /// The key is "Messenger", not "message"; without the attribute the text would stay empty.
    /// </summary>
    [JsonProperty("Messenger")] public string message { get; set; } = "";
    public string status { get; set; } = "";
}

/// <summary>The answer to a new or changed clan.</summary>
public sealed class CreateClanData
{
    public string groupName { get; set; } = "";
    /// <summary>
    /// Stays null when the answer brings no group, while error is then still a string that can be
    /// read.
    /// </summary>
    public ClanEntityKey? group { get; set; }
    public string error { get; set; } = "";
}

public sealed class ClanEntityKey
{
    public string Id { get; set; } = "";
    public string Type { get; set; } = "";
}

public sealed class ClanMembersResponse
{
    public List<ClanMembersData> members { get; set; } = [];
}

public sealed class ClanMembersData
{
    /// <summary>
    /// Starts as an empty object, so a missing key gives blank values instead of null; an explicit
    /// null in the JSON would still overwrite it.
    /// </summary>
    [JsonProperty("clan_info")] public ClanMemberClanInfo clanInfo { get; set; } = new();
    [JsonProperty("player_info")] public ClanPlayerInfo playerInfo { get; set; } = new();
}

public sealed class ClanMemberClanInfo
{
    public string badge { get; set; } = "";
    public string name { get; set; } = "";
    /// <summary>
    /// Reads 0 when the key is missing.
    /// </summary>
    public int level { get; set; }

    /// <summary>"admins", "elders" or "members".</summary>
    public string role { get; set; } = "";
}

/// <summary>Players who want to join.</summary>
public sealed class ClanApplicationResponse
{
    public List<ClanPlayerInfo> applications { get; set; } = [];
}

/// <summary>A member of a clan, or somebody who wants to be one.</summary>
[JsonObject(NamingStrategyType = typeof(SnakeCaseNamingStrategy))]
public sealed class ClanPlayerInfo
{
    public string avatar { get; set; } = "";
    /// <summary>
    /// Read from "display_name": the naming strategy on the class turns each capital into an
    /// underscore and a small letter, as levelVip becomes "level_vip". Renaming a property here
    /// therefore changes the key it is read from.
    /// </summary>
    public string displayName { get; set; } = "";

    /// <summary>Frame, badge and crown by item id.</summary>
    public Dictionary<string, int>? frame { get; set; }

    /// <summary>
    /// Null when absent, unlike the strings around it.
    /// </summary>
    public List<string>? friendStatus { get; set; }
    public int level { get; set; }
    public int levelVip { get; set; }
    public string nickname { get; set; } = "";
    public int trophy { get; set; }
    public string userId { get; set; } = "";
    public int starContributed { get; set; }
    /// <summary>
    /// An explicit name wins over the class's naming strategy, so this is read from "donation" and
    /// not from "gem_fund".
    /// </summary>
    [JsonProperty("donation")] public int gemFund { get; set; }
    public int activePoint { get; set; }
    /// <summary>
    /// The snake case of this class covers the key "clan_contribution" but not the keys inside the
    /// object, which is why PlayerClanContribution names its own.
    /// </summary>
    public PlayerClanContribution clanContribution { get; set; } = new();
}

/// <summary>What a member has done for the clan this week and today.</summary>
public sealed class PlayerClanContribution
{
    /// <summary>
    /// The weekly and daily figures arrive as separate numbers; nothing here adds the daily ones to
    /// the weekly ones.
    /// </summary>
    [JsonProperty("weekly_clan_gem")] public int thisWeekGem { get; set; }
    [JsonProperty("weekly_clan_trophy")] public int thisWeekTrophy { get; set; }
    [JsonProperty("weekly_active_point")] public int thisWeekActivePoint { get; set; }
    [JsonProperty("daily_clan_gem")] public int todayClanGem { get; set; }
    [JsonProperty("daily_clan_trophy")] public int todayClanTrophy { get; set; }
    [JsonProperty("daily_active_point")] public int todayActivePoint { get; set; }
}

/// <summary>Another clan in the older form.</summary>
public sealed class GroupDetailResponse
{
    /// <summary>
    /// With object as the element type, Json.NET yields JObject for nested objects and string or
    /// long for plain values, so check the type before casting.
    /// </summary>
    public List<object>? Applications { get; set; }
    public string Badge { get; set; } = "";
    public string ClanDescription { get; set; } = "";
    public int ClanExp { get; set; }
    public int ClanLevel { get; set; }
    public string ClanId { get; set; } = "";
    public string ClanName { get; set; } = "";
    /// <summary>
    /// The converter accepts the enum's names as text as well as numbers; a name that ClanType
    /// doesn't know makes the whole deserialisation throw.
    /// </summary>
    [JsonConverter(typeof(StringEnumConverter))] public ClanType ClanType { get; set; }
    public int ClanTrophy { get; set; }
    /// <summary>
    /// Null when the key is missing, so check it before looking up an id.
    /// </summary>
    public Dictionary<string, int>? CurrentQuestPoint { get; set; }
    public Dictionary<string, int>? CurrentQuestStatus { get; set; }
    public int MaxMember { get; set; }
    public List<MemberRes> Members { get; set; } = [];
    public int NumMember { get; set; }
    public int TrophyRequire { get; set; }
    /// <summary>
    /// Matches its key without an attribute because the property itself is written with
    /// underscores.
    /// </summary>
    public bool is_applied { get; set; }
    public bool is_member { get; set; }
    public string uid { get; set; } = "";
    public string Nickname { get; set; } = "";
    public string CurrentImage { get; set; } = "";
}

public sealed class MemberRes
{
    /// <summary>
    /// Plain text here, whereas ClanRequest holds a ClanRole, so it has to be converted before the
    /// two can be compared.
    /// </summary>
    public string Role { get; set; } = "";
    public string playerId { get; set; } = "";
}

/// <summary>One entry for each clan level.</summary>
public sealed class ClanLevelSettingsResponse
{
    /// <summary>
    /// Entries carry no level number, so only their place in the list tells them apart; sorting or
    /// filtering the list loses the level.
    /// </summary>
    [JsonProperty("level_settings")] public List<ClanLevelInfo> settings { get; set; } = [];
}

public sealed class ClanLevelInfo
{
    /// <summary>How many members can lead the clan.</summary>
    public int maxMayor { get; set; }

    public int maxMembers { get; set; }
    public int unlockShop { get; set; }
}

public sealed class ClanShopSkinResponse
{
    [JsonProperty("list_clan_skin")] public List<ClanShopItemData> lsClanSkin { get; set; } = [];
}

/// <summary>A skin set that a clan buys together.</summary>
public sealed class ClanShopItemData : CatalogItem
{
    /// <summary>
    /// These figures come on top of what CatalogItem brings; they are stored as received, and none
    /// is calculated from another.
    /// </summary>
    public int Price { get; set; }
    public int TotalPrice { get; set; }
    public int TotalMembers { get; set; }
    public int EachMember { get; set; }
    public bool IsCompleted { get; set; }
}
