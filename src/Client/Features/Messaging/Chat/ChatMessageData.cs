using SkiaSharp;

namespace Duskhollow;

/// <summary>What a row of a chat is in the group of its sender.</summary>
public enum EnumCategoryMessageLog
{
    topMe = 0,
    midleMe = 1,
    bottomMe = 2,
    topOther = 3,
    midleOther = 4,
    bottomOther = 5,
}

/// <summary>A message as the chats show it.</summary>
public sealed class ChatMessageData
{
    private string? prepared;

    /// <summary>The service's id; that of a message on its way ends with "_dummy".</summary>
    public string id { get; set; } = "";

    /// <summary>Who wrote it; "admin" for the village itself.</summary>
    public string playerId { get; set; } = "";

    /// <summary>The text for the screen: harmless, with every emoji drawn.</summary>
    public string message => prepared ??= GameInstaller.Instance.GetManager<ChatEmojiManager>().ReplaceEmojiInMessageIfNeeded(PlayerText.Clean(PlayerText.OneLine(content)));

    /// <summary>The text as it was written.</summary>
    public string content { get; set; } = "";
    public string displayName { get; set; } = "";

    /// <summary>Empty unless the name stands above the message.</summary>
    public string displayNameToShow { get; set; } = "";
    public string avatar { get; set; } = "";

    /// <summary>When it was sent, by this machine's clock.</summary>
    public DateTime time { get; set; }

    public ClanRole clanRole { get; set; } = ClanRole.Member;

    /// <summary>The friend, in a chat of two; the server's code, in the chat of a server.</summary>
    public string friendId { get; set; } = "";
    public string clanId { get; set; } = "";
    public RoomType messageCategory { get; set; } = RoomType.None;
    public ChatMessageCellViewPropeties cellViewPropeties { get; } = new();

    /// <summary>Which request of its sender has brought it.</summary>
    public string requestId { get; set; } = "";

    public bool IsAdminMessage() => playerId is "admin" or "Admin";
}

/// <summary>How a message stands in its list.</summary>
public sealed class ChatMessageCellViewPropeties
{
    public EnumCategoryMessageLog cellCategory { get; set; }

    /// <summary>It is still on its way to the service.</summary>
    public bool isDummy { get; set; }

    /// <summary>It has the tail and the picture of its group.</summary>
    public bool isTheLastRowOfGroup { get; set; }
    public float spaceTop { get; set; }
    public SKColor colorBackground { get; set; }
}
