namespace Duskhollow;

/// <summary>The kinds of rows in the chat of a server.</summary>
public enum RowChatServerType
{
    Me = 0,
    Other = 1,
    System = 2,
    Info = 3,
    WelcomeChanel = 4,
    Stage = 5,
}

/// <summary>A message in the chat of a server, or a comment on a love story.</summary>
public sealed class ChatServerData
{
    /// <summary>Who wrote it, by the player's id.</summary>
    public string seatIdx { get; set; } = "";
    public string displayName { get; set; } = "";

    /// <summary>Unix milliseconds.</summary>
    public long time { get; set; }

    /// <summary>The words; in rows of the game itself, the key of a text.</summary>
    public string message { get; set; } = "";
    public RowChatServerType rowChatServerType { get; set; }
}

/// <summary>The messages of a server's chat. No service has such rooms, so there are none.</summary>
public sealed class ChatServerModel
{
    public List<ChatServerData> chatServers { get; } = [];

    /// <summary>What a message costs.</summary>
    public int gemsCost { get; set; } = 3;
}
