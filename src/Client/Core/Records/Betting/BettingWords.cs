namespace Duskhollow.QBT;

/// <summary>What can be bet on. The table has its cells in this order.</summary>
public static class BetTarget
{
    public const string SEER = "Seer";
    public const string ZAZOVUDA = "Zazovuda";
    public const string KILLER = "Killer";
    public const string FOOL = "Fool";
    public const string BODYGUARD = "Bodyguard";
    public const string VILLAGER = "Villager";

    /// <summary>All of them in their order.</summary>
    public static IReadOnlyList<string> All { get; } = [SEER, ZAZOVUDA, KILLER, FOOL, BODYGUARD, VILLAGER];
}

/// <summary>Kinds of messages from the table's server.</summary>
public static class ExtCode
{
    public const string QBT_UPDATE_ROOM_BET = "QBT_UPDATE_ROOM_BET";
    public const string QBT_CHAT = "QBT_CHAT";

    /// <summary>What the server really calls a line of the table's chat.</summary>
    public const string QBT_CHAT_ROOM = "QBT_CHAT_ROOM";
}

/// <summary>Names of what players do at a table.</summary>
public static class Action
{
    public const string JOIN = "Join";
    public const string LEAVE = "Leave";
    public const string BET = "Bet";
    public const string WITHDRAW = "Withdraw";
    public const string GETRESULT = "GetResult";
    public const string CHAT = "Chat";
}

/// <summary>How bad a failure is. The first one is also the key of an exception's data that marks it.</summary>
public static class ErrorType
{
    public const string CRITICAL = "Critical";
    public const string NON_CRITICAL = "Non_Critical";
}

/// <summary>Where the player's game stands.</summary>
public enum State
{
    Joining = 0,
    StartRound = 1,
    Betting = 2,
    ShowResult = 3,
    Leaving = 4,
}
