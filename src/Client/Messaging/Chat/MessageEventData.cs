namespace Duskhollow;

/// <summary>The kinds of chat rooms.</summary>
public enum RoomType
{
    Clan = 0,
    Friend = 1,
    Global = 2,
    Matchmaking = 3,
    None = 4,
}

/// <summary>A message of a chat as it arrives.</summary>
public sealed class MessageEventData
{
    public string id { get; set; } = "";

    /// <summary>When it was written.</summary>
    public string iat { get; set; } = "";

    public MessageSender sender { get; set; } = new();
    public string receiverId { get; set; } = "";
    public MessageText data { get; set; } = new();

    /// <summary>Which message of this player it answers to.</summary>
    public string requestId { get; set; } = "";
}

public sealed class MessageSender
{
    public string uid { get; set; } = "";
    public string displayName { get; set; } = "";
    public Avatar avatar { get; set; } = new();
}

public sealed class MessageText
{
    public string msg { get; set; } = "";
}

/// <summary>There is a message in a room.</summary>
public sealed record ChatMessageSignal(MessageEventData messageData, RoomType roomType);

/// <summary>A room's messages aren't needed any more.</summary>
public sealed record ClearChatMessageSignal(RoomType category);
