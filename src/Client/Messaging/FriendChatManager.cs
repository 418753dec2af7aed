namespace Duskhollow;

/// <summary>Knows which friends have written.</summary>
public sealed class FriendChatManager : Component
{
    /// <summary>Remembers the messages that the player hasn't read yet.</summary>
    public void LoadFriendChat()
    {
    }
}
