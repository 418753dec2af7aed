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
    meSnitching = 10,
}

/// <summary>One line in the chat of a match.</summary>
public sealed class MessageLogInGame
{
    public string playerId { get; set; } = "";

    /// <summary>The text as it is drawn.</summary>
    public string message { get; set; } = "";

    public string avatar { get; set; } = "";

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
}
