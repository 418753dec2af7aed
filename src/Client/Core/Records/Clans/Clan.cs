/*
 * Holds a clan's data as plain records for Newtonsoft.Json to fill. Clan is the root; the player's
 * role, the badges, the weekly and daily figures and the perts hang below it as nested objects.
 * Clan, its role, its badges and its activity records name their JSON keys by attribute, while the
 * perts classes rely on their property names matching the keys. A property whose key is missing
 * keeps its initial value, so the nullable ones stay null and readers must check them.
 */
using Newtonsoft.Json;
using Newtonsoft.Json.Converters;

namespace Duskhollow;

/// <summary>Whether anybody may join.</summary>
public enum ClanType
{
    /// <summary>
    /// As the zero value, this is also what a clan has when its data carries no ClanType.
    /// </summary>
    Open = 0,
    Close = 1,
}

/// <summary>
/// The clan's data doesn't use this type: there the role comes as text, in ClanMyRole.roleId.
/// </summary>
public enum ClanRole
{
    Leader = 0,
    Elder = 1,
    Member = 2,
    /// <summary>
    /// Is 3 and not the default: a ClanRole that nobody sets is 0, which reads as Leader, so None
    /// must be assigned explicitly.
    /// </summary>
    None = 3,
}

/// <summary>A clan, the player's own or another one. Each fetch brings a new record.</summary>
public sealed class Clan
{
    /// <summary>
    /// The attribute fixes the key, so the property can be renamed without touching the data, but
    /// the quoted name can't.
    /// </summary>
    [JsonProperty("ClanId")] public string clanId { get; set; } = "";
    [JsonProperty("ClanName")] public string clanName { get; set; } = "";
    [JsonProperty("ClanNews")] public string clanNews { get; set; } = "";
    [JsonProperty("Badge")] public string clanBadge { get; set; } = "";
    [JsonProperty("Description")] public string description { get; set; } = "";
    /// <summary>
    /// The converter writes the member's name, such as "Close", instead of 1, so renaming a member
    /// of ClanType changes the data.
    /// </summary>
    [JsonProperty("ClanType"), JsonConverter(typeof(StringEnumConverter))] public ClanType clanType { get; set; }
    [JsonProperty("ClanTrophy")] public int clanTrophy { get; set; }
    [JsonProperty("ClanActivePoint")] public int clanActivePoint { get; set; }

    /// <summary>Activity that counts for the next level.</summary>
    [JsonProperty("LevelProgressActivePoint")] public int levelProgressActivePoint { get; set; }

    [JsonProperty("TrophyRequire")] public int requireTrophy { get; set; }

    /// <summary>The fund in clan gems.</summary>
    [JsonProperty("ClanGem")] public int gemFund { get; set; }

    [JsonProperty("ClanLevel")] public int level { get; set; }
    /// <summary>
    /// Keys don't share one style: this one and a few others begin in lower case, so copy them
    /// exactly as they are.
    /// </summary>
    [JsonProperty("member")] public int member { get; set; }
    [JsonProperty("MaxMember")] public int maxMember { get; set; }
    [JsonProperty("ClanExp")] public int exp { get; set; }
    [JsonProperty("nextLevel")] public int nextLevel { get; set; }
    [JsonProperty("upgradePrice")] public int upgradePrice { get; set; }
    [JsonProperty("ClanRank")] public int rank { get; set; }
    /// <summary>
    /// Starts empty, so a lookup works without a null check when the key is missing; an explicit
    /// null in the data would still replace it by default.
    /// </summary>
    [JsonProperty("QuestStatus")] public Dictionary<string, int> currentQuestStatus { get; set; } = [];
    [JsonProperty("QuestPoint")] public Dictionary<string, int> currentQuestPoints { get; set; } = [];
    /// <summary>
    /// Null when the data brings no perts, and both parts inside can be null as well.
    /// </summary>
    [JsonProperty("_clanPerts")] public ClanPertsGroup? _clanPerts { get; set; }

    /// <summary>The voice slots.</summary>
    [JsonProperty("micInfo")] public List<string>? micInfo { get; set; }

    /// <summary>The role of the player who asks.</summary>
    [JsonProperty("MyRole")] public ClanMyRole? myRole { get; set; }

    [JsonProperty("Nickname")] public string nickname { get; set; } = "";
    [JsonProperty("CurrentImage")] public string currentImage { get; set; } = "";
    /// <summary>
    /// A missing key leaves a blank avatar here, not null.
    /// </summary>
    [JsonProperty("Avatar")] public PlayfabPlayerAvatar clanAvatar { get; set; } = new();
    [JsonProperty("CurrentFrame")] public string currentFrame { get; set; } = "";
    [JsonProperty("LsTag")] public List<string> lsCurrentTag { get; set; } = [];
    [JsonProperty("LsBadge")] public List<ClanBadge> lsClanBadge { get; set; } = [];
    [JsonProperty("WeeklyData")] public ClanWeeklyData clanWeeklyData { get; set; } = new();
    [JsonProperty("DailyData")] public ClanDailyData clanDailyData { get; set; } = new();

    /// <summary>The skin sets that the clan has bought; only the keys count.</summary>
    [JsonProperty("DictBuySkinClan")] public Dictionary<string, int> dictBuySkinClan { get; set; } = [];

    [JsonProperty("is_applied")] public bool isApplied { get; set; }

    /// <summary>Whether the next question must go to the service.</summary>
    [JsonIgnore] public bool IsDirty { get; set; }
}

/// <summary>
/// Reached through Clan.myRole, which is null when the data names no role.
/// </summary>
public sealed class ClanMyRole
{
    [JsonProperty("RoleName")] public string roleName { get; set; } = "";

    /// <summary>"admins", "elders" or "members".</summary>
    [JsonProperty("RoleId")] public string roleId { get; set; } = "";
}

public sealed class ClanBadge
{
    [JsonProperty("badge_id")] public string badgeId { get; set; } = "";
    [JsonProperty("badge_description")] public string badgeDescription { get; set; } = "";
}

public sealed class ClanWeeklyData
{
    /// <summary>
    /// Shares its key with ClanDailyData; the two don't clash because each lies in its own object,
    /// WeeklyData or DailyData.
    /// </summary>
    [JsonProperty("active_point")] public int activePoint { get; set; }
    [JsonProperty("dict_weekly_milestone_reward_status")] public Dictionary<string, string> dictWeeklyMilestoneRewardStatus { get; set; } = [];
}

public sealed class ClanDailyData
{
    [JsonProperty("active_point")] public int activePoint { get; set; }
    [JsonProperty("nb_spin_today")] public int nbSpinToday { get; set; }
}

/// <summary>What a clan's level gives its members.</summary>
public sealed class ClanPertsGroup
{
    /// <summary>
    /// Without an attribute the property name is the key, so renaming it would leave the value null
    /// without an error.
    /// </summary>
    public MyClanPertsInfo? myClanPertsInfo { get; set; }
    public List<ClanPert>? pertInfo { get; set; }
}

public sealed class MyClanPertsInfo
{
    public int maxVoiceMic { get; set; }
    public int maxDailyGold { get; set; }
    /// <summary>
    /// Spelled differently from unlockedItem in ClanPert. Each name is its own key, so making them
    /// alike would lose one of the values.
    /// </summary>
    public int unLockItem { get; set; }
    public int bonusGoldWin { get; set; }
    public int bonusGoldLose { get; set; }
    public bool allowPlayCustomMatch { get; set; }
    public bool unlockShop { get; set; }
    public List<BonusTrophyInfo>? trophyBonusInfo { get; set; }
}

/// <summary>
/// One entry of pertInfo, which carries its own level number; MyClanPertsInfo has none.
/// </summary>
public sealed class ClanPert
{
    public int level { get; set; }
    public int maxVoiceMic { get; set; }
    public int maxMember { get; set; }
    public int maxDailyGold { get; set; }
    public int unlockedItem { get; set; }
    /// <summary>
    /// A single number beside the list in trophyBonusInfo, whose entries have a bonusTrophy of
    /// their own.
    /// </summary>
    public int bonusTrophy { get; set; }
    public int bonusGoldLose { get; set; }
    public int bonusGoldWin { get; set; }
    public List<BonusTrophyInfo>? trophyBonusInfo { get; set; }
    public bool allowPlayCustomMatch { get; set; }
}

/// <summary>
/// Entry of trophyBonusInfo, used by both MyClanPertsInfo and ClanPert, so a change to its names
/// affects both.
/// </summary>
public sealed class BonusTrophyInfo
{
    public int roleBonus { get; set; }
    public int bonusTrophy { get; set; }
}
