namespace Duskhollow;

/// <summary>Knows which friends have written.</summary>
public sealed class FriendChatManager : Component
{
    /// <summary>Whether a friend has written something that the player hasn't read.</summary>
    public bool IsHaveNewFriendMsg() => false;

    /// <summary>Remembers the messages that the player hasn't read yet.</summary>
    public void LoadFriendChat()
    {
    }
}
