namespace Duskhollow;

/// <summary>What clans can reach, by level as text.</summary>
public sealed class ClanLevelSetting
{
    public Dictionary<string, ClanSetting> clanLevelSetting { get; set; } = [];
}

/// <summary>One level of a clan.</summary>
public sealed class ClanSetting
{
    public int level { get; set; }
    public int nextLevelExp { get; set; }
    public int maxMembers { get; set; }
    public int maxMayor { get; set; }

    /// <summary>Ids of the quests of this level, with commas between them.</summary>
    public string questCycle { get; set; } = "";

    public string upgradeCurrency { get; set; } = "";

    /// <summary>Gems of the fund for the next level.</summary>
    public int upgradePrice { get; set; }

    public int maxVoiceMic { get; set; }
    public double bonusMaxDailyGold { get; set; }

    /// <summary>The role that brings more gold from this level on.</summary>
    public string roleBonusGold { get; set; } = "";

    public double bonusGold { get; set; }

    /// <summary>From 1 on, every skin of this level has to be bought first.</summary>
    public int skinRequired { get; set; }

    public int activePointRequired { get; set; }
    public int skinUnlock { get; set; }
}
