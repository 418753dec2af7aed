namespace Duskhollow;

// What others do about friendships with the player.
public sealed partial class FriendManager
{
    private void OnPushNotification(PushNotification push)
    {
        GrowCloser(push);
        if (push.dictData?.GetValueOrDefault(NotificationKey.Code) is not { } code
            || code is not (FriendPushNotiCode.PLAYER_RECEIVED_FRIEND_REQUEST or FriendPushNotiCode.PLAYER_FRIEND_REQUEST_ACCEPTED or FriendPushNotiCode.PLAYER_REMOVED_FROM_FRIEND_LIST))
            return;
        var sender = new FriendData
        {
            Info = new() { FriendPlayFabId = push.dictData[NotificationKey.From], TitleDisplayName = push.dictData[NotificationKey.DisplayName], Nickname = push.dictData.GetValueOrDefault("Nickname", "") },
        };
        if (sender.Info.FriendPlayFabId == _dataAdmin.playerData.playerId)
            return;
        switch (code)
        {
            case FriendPushNotiCode.PLAYER_RECEIVED_FRIEND_REQUEST:
                HandleNewFriendRequest(sender, FriendTag.PENDING_RECEIVED_FRIEND_REQUEST);
                break;
            case FriendPushNotiCode.PLAYER_FRIEND_REQUEST_ACCEPTED:
                HandleNewFriendRequest(sender, FriendTag.ACCEPTED_FRIEND);
                TellOfFriendship(sender);
                break;
            default:
                RemoveFriendInList(sender.Info.FriendPlayFabId);
                break;
        }

        RequestFriendsOnlineStatus();
        SetRedDot(true);
        OnListFriendUpdatedEvent?.Invoke();
    }

    // a friend's gift counts for both, unless it was sent in secret
    private void GrowCloser(PushNotification push)
    {
        if (push.dictData?.GetValueOrDefault("SenderId") is { Length: > 0 } sender && IsFriend(sender) && int.TryParse(push.dictData.GetValueOrDefault("IntimatePoint"), out var points))
            IncreaseFriendDataLocally(sender, 0, 0, 0, points);
    }

    // whoever is in a match finds the mark at home
    private void TellOfFriendship(FriendData? friend)
    {
        if (friend is not null && _gameManager.IsInMenu())
            GameInstaller.Instance.GetManager<PopupManager>().ShowNotice(
                UtilityUI.canvasOverlayTf, Utilities.GetLocalizeParameter(Utilities.GetLocalize("FRIENDS_NOW"), PlayerText.Clean(friend.Info.TitleDisplayName)), NoticeSeconds);
    }

    private void HandleNewFriendRequest(FriendData sender, string tag)
    {
        sender.Info.Tags = [tag];
        _vibrationManager.VibrateWithKey(Constant.friendRequestVibrate);
        if (GetFriend(sender.Info.FriendPlayFabId) is not { } known)
            friends.Add(sender);
        else if (known.Info.Tags?.Contains(tag) != true)
            known.Info.Tags = sender.Info.Tags;
        SortListFriendData();
        UpdateHit(sender.Info.FriendPlayFabId);
    }
}
