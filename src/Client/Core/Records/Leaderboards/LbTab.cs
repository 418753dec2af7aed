namespace Duskhollow;

/// <summary>What a board counts. The words are also parts of the boards' names.</summary>
public enum LbTab
{
    PlayRanked = 0,
    Rich = 1,
    Attractive = 2,
    Clan = 3,

    /// <summary>Only among friends.</summary>
    IntimatePoint = 4,
}

/// <summary>For how long a board counts.</summary>
public enum LbTabSub
{
    day = 0,
    week = 1,
    month = 2,
    alltime = 3,
}

/// <summary>For how long the board of an event counts.</summary>
public enum LbSeasonTabSub
{
    day = 0,
    week = 1,
    final = 2,
}

/// <summary>The period of a list of rewards.</summary>
public enum RewardCategory
{
    Daily = 0,
    Weekly = 1,
    Monthly = 2,
}
