namespace Duskhollow;

/// <summary>Knows the player's friends.</summary>
public sealed class FriendManager : SingletonMono<FriendManager>
{
    /// <summary>Reads them page by page.</summary>
    public Task InitGetFriendData() => Task.CompletedTask;
}
