namespace Duskhollow;

/// <summary>Knows which friends have written.</summary>
public sealed class FriendChatManager : Component;
