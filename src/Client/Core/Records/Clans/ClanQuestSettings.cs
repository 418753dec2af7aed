namespace Duskhollow;

public enum ClanQuestStatus
{
    InProgress = 0,
    Finished = 1,
    Claimed = 2,
}

/// <summary>All quests of clans, by id.</summary>
public sealed class ClanQuestSettingNew
{
    public Dictionary<string, ClanQuestSetting> clanQuestSetting { get; set; } = [];
}

/// <summary>A quest that a clan's members fulfil together.</summary>
public sealed class ClanQuestSetting
{
    public string questId { get; set; } = "";
    public string name { get; set; } = "";
    public string description { get; set; } = "";
    public int questPoint { get; set; }
    public int currentQuestPoints { get; set; }
    public int maximumPoints { get; set; }
    public List<ClanQuestPoint> target { get; set; } = [];
    public RewardSetting? reward { get; set; }
    public int status { get; set; }
    public ClanQuestStatus currentQuestStatus { get; set; }
    public int rewardId { get; set; }
}

/// <summary>What a quest takes at a level of the clan.</summary>
public sealed class ClanQuestPoint
{
    public int level { get; set; }
    public int point { get; set; }
}

public sealed class RewardSetting
{
    public int gem { get; set; }
}

/// <summary>The gems of each quest, by quest and then by level of the clan.</summary>
public sealed class ClanQuestRewardSetting
{
    public Dictionary<string, Dictionary<string, int>> clanQuestRewardSetting { get; set; } = [];
}

/// <summary>The experience of each quest, by quest and then by level of the clan.</summary>
public sealed class ClanQuestExpSetting
{
    public Dictionary<string, Dictionary<string, int>> clanQuestExpSetting { get; set; } = [];
}
