namespace Duskhollow;

public static class ClanChestName
{
    public const string CHEST_BASIC = "clan_chest_basic";
    public const string CHEST_PREMIUM = "clan_chest_premium";
}

public static class ClanError
{
    public const string PLAYER_NOT_IN_CLAN = "PLAYER_NOT_IN_CLAN";
}

/// <summary>How far a quest or a goal of the clan's day is.</summary>
public static class ClanDailyQuestStatus
{
    public const string IN_PROGRESS = "InProgress";
    public const string COMPLETED = "Completed";
    public const string CLAIMED = "Claimed";
}

/// <summary>What can be chosen for a clan.</summary>
public static class ConstantClan
{
    public static IReadOnlyList<string> ListTypeClan { get; } = ["Open", "Close"];

    public static IReadOnlyList<string> ListRequireTrophy { get; } = ["0", "1000", "3000", "5000", "10000"];

    public static IReadOnlyList<string> ListClanPermision { get; } = ["Leader", "Elder", "Member"];
}
