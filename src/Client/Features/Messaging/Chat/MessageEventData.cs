using Newtonsoft.Json;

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
    [JsonProperty("_id")] public string id { get; set; } = "";

    /// <summary>When it was written.</summary>
    public string iat { get; set; } = "";

    public MessageSender sender { get; set; } = new();
    [JsonProperty("receiver_id")] public string receiverId { get; set; } = "";
    public MessageText data { get; set; } = new();

    /// <summary>Which message of this player it answers to.</summary>
    [JsonProperty("req_id")] public string requestId { get; set; } = "";
}

public sealed class MessageSender
{
    public string uid { get; set; } = "";
    public string displayName { get; set; } = "";
    public Avatar avatar { get; set; } = new();

    /// <summary>In a clan's room, what the sender is there.</summary>
    [JsonProperty("clan_role")] public string clanRole { get; set; } = "";
}

public sealed class MessageText
{
    public string msg { get; set; } = "";
}

/// <summary>There is a message in a room.</summary>
public sealed record ChatMessageSignal(MessageEventData messageData, RoomType roomType);

/// <summary>A room's messages aren't needed any more.</summary>
public sealed record ClearChatMessageSignal(RoomType category);

/// <summary>The list of a room gained or lost a message.</summary>
/// <param name="receiverId">The friend, in a chat of two.</param>
public sealed record NewChatMessageSignal(RoomType category, string receiverId);

/// <summary>The player has left a room.</summary>
public sealed record LeaveChatSignal;

/// <summary>The connection to the chats is a new one: lists are read anew.</summary>
public sealed record ChatControllerReconnect;

/// <summary>Who of the players asked about is online.</summary>
public sealed record PlayerStatusUpdatedSignal(Dictionary<string, bool> dictPlayerStatus);

/// <summary>A player came or went.</summary>
public sealed class PlayerOnlineStatus
{
    [JsonProperty("player_id")] public string playerId { get; set; } = "";
    [JsonProperty("is_online")] public bool isOnline { get; set; }
}
