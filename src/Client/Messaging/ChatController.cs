namespace Duskhollow;

/// <summary>Holds the connection to the chats.</summary>
public sealed class ChatController : Component;
