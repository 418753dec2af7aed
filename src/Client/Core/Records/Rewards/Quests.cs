/*
 * Models the daily quests, their rewards, the piggy bank and the player's progress as plain data
 * for JSON. Settings and progress each exist in two shapes: QuestSettingRes and DailyQuestRes
 * follow the service, while QuestSetting keys the same records by id and QuestProgress holds the
 * same statuses under other names. Nothing here checks or converts values, so absent objects stay
 * null and absent numbers stay 0. Only QuestStatus computes something: it settles which of two id
 * keys counts.
 */
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>The daily quests as the service sends them.</summary>
public sealed class QuestSettingRes
{
    public string? uid { get; set; }
    public PiggyBank? piggyBank { get; set; }
    public List<QuestRewardData>? lsDailyQuestBigReward { get; set; }
    public List<QuestRewardData>? lsDailyQuestReward { get; set; }
    public List<LsDailyQuestGroup>? lsDailyQuestGroup { get; set; }
    public List<QuestData>? lsDailyQuest { get; set; }
}

/// <summary>The daily quests by their ids.</summary>
public sealed class QuestSetting
{
    [JsonProperty("DailyQuest")] public Dictionary<string, QuestData>? dictQuestById { get; set; }

    [JsonProperty("DailyQuestReward")] public Dictionary<string, QuestRewardData>? dictQuestReward { get; set; }

    [JsonProperty("DailyQuestBigReward")] public Dictionary<string, QuestRewardData>? dictQuestBigReward { get; set; }

    [JsonProperty("PiggyBank")] public PiggyBank? piggyBank { get; set; }
}

/// <summary>How many quests of a group are drawn for a day.</summary>
public sealed class LsDailyQuestGroup
{
    /// <summary>
    /// Spelled unlike questGroupId in QuestData. Without a JsonProperty the name itself is the JSON
    /// key, so renaming it would leave 0 after reading.
    /// </summary>
    public int questGroudId { get; set; }
    public int selectQuantity { get; set; }
}

public sealed class QuestData
{
    public int questGroupId { get; set; }
    public string? uid { get; set; }
    public string? questRewardId { get; set; }
    public int questPoint { get; set; }
    public string? description { get; set; }
    public string? questType { get; set; }
    public int quantity { get; set; }
    public string? role { get; set; }
    public int minLevel { get; set; }
    public int maxLevel { get; set; }
    public string? fragmentType { get; set; }
}

public sealed class QuestRewardData
{
    public string? uid { get; set; }

    [JsonProperty("Gem")] public int gem { get; set; }

    [JsonProperty("Gold")] public int gold { get; set; }
    public int fragCommon { get; set; }
    public int fragRare { get; set; }
    public int fragEpic { get; set; }
}

/// <summary>Gems that gather while one plays, and can be bought out.</summary>
public sealed class PiggyBank
{
    public PiggyBankSetting? min { get; set; }
    public PiggyBankSetting? max { get; set; }
    public PiggyBankSetting? progress { get; set; }
}

public sealed class PiggyBankSetting
{
    public int gem { get; set; }
    public int vipPoint { get; set; }
}

/// <summary>How far the player is with today's quests.</summary>
public sealed class QuestProgress
{
    /// <summary>
    /// Holds statuses, whereas the list of the same name in QuestSettingRes holds the quests
    /// themselves.
    /// </summary>
    public List<QuestStatus>? lsDailyQuest { get; set; }
    public BigRewardStatus? todayBigReward { get; set; }
    public PiggyBankStatus? piggyBankStatus { get; set; }
}

/// <summary>The same as the service sends it.</summary>
public sealed class DailyQuestRes
{
    /// <summary>
    /// Matches lsDailyQuest in QuestProgress; the keys differ, so JSON of one shape leaves the
    /// other's list null.
    /// </summary>
    public List<QuestStatus>? lsQuestRecord { get; set; }
    public PiggyBankStatus? piggyBank { get; set; }
    public BigRewardStatus? todayBigReward { get; set; }
}

public sealed class QuestStatus
{
    /// <summary>The id under its older key.</summary>
    [JsonProperty("questId")] public string? _questId { get; set; }

    [JsonProperty("quest_id")] public string? _questIdNew { get; set; }
    public int progress { get; set; }

    /// <summary>"Doing", "Completed" or "Claimed".</summary>
    public string? status { get; set; }

    /// <summary>
    /// The newer key wins unless it is null or empty: "" with an older "q7" gives "q7", and two
    /// missing keys give null. JsonIgnore is needed because _questId already claims the JSON name
    /// questId, and Json.NET throws on two members with one name.
    /// </summary>
    [JsonIgnore]
    public string? questId => string.IsNullOrEmpty(_questIdNew) ? _questId : _questIdNew;
}

public sealed class BigRewardStatus
{
    public string? rewardId { get; set; }
    public int nbQuestCompleteRequired { get; set; }
    public string? status { get; set; }
}

public sealed class PiggyBankStatus
{
    public int gem { get; set; }
    public int vipPoint { get; set; }
    public string? status { get; set; }
}
