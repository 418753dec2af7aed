namespace Duskhollow;

/// <summary>The kinds of lines in the chat of a match.</summary>
public enum InGameLogChatType
{
    me = 1,
    other = 2,
    system = 3,
    info = 4,
    welcomeChanel = 5,
    stage = 6,
    showRole = 7,
    announceDeath = 8,
    announceRevive = 9,

    /// <summary>An own line that gave a secret away.</summary>
    meSnitching = 10,
}

/// <summary>One line of a chat log.</summary>
public class MessageLogBase
{
    public string playerId { get; set; } = "";

    /// <summary>The text as it is drawn, with tags.</summary>
    public string message { get; set; } = "";

    /// <summary>The text as it came.</summary>
    public string content { get; set; } = "";

    public string displayName { get; set; } = "";

    /// <summary>The coloured name above the line; empty for none.</summary>
    public string displayNameToShow { get; set; } = "";

    public string avatar { get; set; } = "";
}

/// <summary>One line in the chat of a match.</summary>
public sealed class MessageLogInGame : MessageLogBase
{
    /// <summary>From 0; -1 on lines about a stage.</summary>
    public int seatIdx { get; set; }

    public bool isDead { get; set; }

    /// <summary>Nobody sees who has said it.</summary>
    public bool isHideSeat { get; set; }

    public TimeSystem.Stage stage { get; set; }
    public VoiceChannel.Type chanel { get; set; }
    public InGameLogChatType typeChatLog { get; set; }

    /// <summary>Unix seconds.</summary>
    public long timestamp { get; set; }

    /// <summary>The server hasn't taken it yet, so nobody else can read it.</summary>
    public bool IsOnItsWay { get; set; }

    /// <summary>The reader's number occurs in it.</summary>
    public bool IsMention { get; set; }

    /// <summary>Whether a player has said it, rather than the game.</summary>
    public bool IsChat => typeChatLog is InGameLogChatType.me or InGameLogChatType.other or InGameLogChatType.meSnitching;

    /// <summary>Whether it is news of the game.</summary>
    public bool IsModerator => !IsChat && typeChatLog is not (InGameLogChatType.welcomeChanel or InGameLogChatType.stage);
}
