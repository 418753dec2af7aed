namespace Duskhollow;

/// <summary>What somebody is to the player, as it stands in <see cref="FriendInfo.Tags"/>.</summary>
public static class FriendTag
{
    public const string ACCEPTED_FRIEND = "friend";
    public const string PENDING_SENT_FRIEND_REQUEST = "pending";
    public const string PENDING_RECEIVED_FRIEND_REQUEST = "invitation";
}

/// <summary>What can be done about a friendship.</summary>
public static class FriendApiActionType
{
    public const string SEND_FRIEND_REQUEST = "1";
    public const string ACCEPT_FRIEND_REQUEST = "2";

    /// <summary>Ends a friendship, refuses a request, or takes an own one back.</summary>
    public const string REMOVE_FRIEND = "-1";
}

/// <summary>What the service tells of a friendship by itself.</summary>
public static class FriendPushNotiCode
{
    public const string PLAYER_RECEIVED_FRIEND_REQUEST = "add_friend";
    public const string PLAYER_FRIEND_REQUEST_ACCEPTED = "accept_friend";
    public const string PLAYER_REMOVED_FROM_FRIEND_LIST = "delete_friend";
}
