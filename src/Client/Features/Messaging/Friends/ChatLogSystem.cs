namespace Duskhollow;

/// <summary>Keeps the lines of the open chats.</summary>
public sealed class ChatLogSystem : Component;
