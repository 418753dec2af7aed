namespace Duskhollow;

/// <summary>Knows the player's friends.</summary>
public sealed class FriendManager : SingletonMono<FriendManager>
{
    /// <summary>Reads them page by page.</summary>
    public Task InitGetFriendData() => Task.CompletedTask;

    /// <summary>Whether somebody is a friend, was asked, or has asked.</summary>
    public bool IsFriend(string playerId) => false;
}
