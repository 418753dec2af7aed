/*
 * Handles the pushes that tell what others have done: asked, accepted, or ended a friendship.
 * OnPushNotification filters them, builds a record of the sender and passes it to
 * HandleNewFriendRequest or removes the friend, then sets the red mark and tells the listeners.
 * HandleNewFriendRequest also serves SendFriendRequest when both sides have asked at once.
 */
namespace Duskhollow;

// What others do about friendships with the player.
public sealed partial class FriendManager
{
    private void OnPushNotification(PushNotification push)
    {
        if (push.dictData?.GetValueOrDefault(NotificationKey.Code) is not { } code
            || code is not (FriendPushNotiCode.PLAYER_RECEIVED_FRIEND_REQUEST or FriendPushNotiCode.PLAYER_FRIEND_REQUEST_ACCEPTED or FriendPushNotiCode.PLAYER_REMOVED_FROM_FRIEND_LIST))
            return;
        // The sender's id and name must be in the push; nickname and picture may be missing and
        // are empty then.
        var sender = new FriendData
        {
            Info = new()
            {
                FriendPlayFabId = push.dictData[NotificationKey.From],
                TitleDisplayName = push.dictData[NotificationKey.DisplayName],
                Nickname = push.dictData.GetValueOrDefault("Nickname", ""),
                Avatar = push.dictData.GetValueOrDefault(NotificationKey.ImageUrl, ""),
            },
        };
        if (sender.Info.FriendPlayFabId == Admin.playerData.playerId)
            return;
        // Has to be read before the switch, because a removal takes the record and its tags away.
        var hasAsked = GetFriend(sender.Info.FriendPlayFabId)?.Info.Tags.Contains(FriendTag.PENDING_RECEIVED_FRIEND_REQUEST) == true;
        switch (code)
        {
            case FriendPushNotiCode.PLAYER_RECEIVED_FRIEND_REQUEST:
                HandleNewFriendRequest(sender, FriendTag.PENDING_RECEIVED_FRIEND_REQUEST);
                break;
            case FriendPushNotiCode.PLAYER_FRIEND_REQUEST_ACCEPTED:
                HandleNewFriendRequest(sender, FriendTag.ACCEPTED_FRIEND);
                break;
            // The check at the top lets three codes through, so this can only be the removal.
            default:
                RemoveFriendInList(sender.Info.FriendPlayFabId);
                break;
        }

        RequestFriendsOnlineStatus();
        // The mark is set for all three codes first; SeeNews may then take it off again, unless
        // another request or message still waits.
        SetRedDot(true);
        // of a request that was taken back there is nothing to see
        if (hasAsked && code == FriendPushNotiCode.PLAYER_REMOVED_FROM_FRIEND_LIST)
            SeeNews();
        OnListFriendUpdatedEvent?.Invoke();
    }

    private bool IsAccepted(string playerId) => GetFriend(playerId)?.Info.Tags?.Contains(FriendTag.ACCEPTED_FRIEND) == true;

    /// <summary>
    /// Gives somebody a single tag and files them under it. A known person keeps their record, so
    /// online state and other details stay, and only the tags are replaced: one who was asked and
    /// now accepts moves from the requests to the friends at the sort. After a tie the sender can
    /// be the stored record itself.
    /// </summary>
    private void HandleNewFriendRequest(FriendData sender, string tag)
    {
        sender.Info.Tags = [tag];
        _vibrationManager.VibrateWithKey(Constant.friendRequestVibrate);
        if (GetFriend(sender.Info.FriendPlayFabId) is not { } known)
            friends.Add(sender);
        else if (known.Info.Tags?.Contains(tag) != true)
            known.Info.Tags = sender.Info.Tags;
        SortListFriendData();
        // Comes last because it copies the tags from the friends list, which must hold the new
        // ones by then.
        UpdateHit(sender.Info.FriendPlayFabId);
    }
}
