namespace Duskhollow;

/// <summary>Asks somebody to be friends.</summary>
public static class FriendRequest
{
    /// <summary>Sends the request from a match and says so. False when it didn't arrive.</summary>
    public static async Task<bool> Send(string playerId)
    {
        if (GameInstaller.Instance.GetManager<FriendManager>() is var friends && friends.IsFriend(playerId))
        {
            var isAccepted = await friends.AcceptFriendRequest(playerId);
            if (isAccepted)
                Notices.Show("FRIENDS_NOW");
            return isAccepted;
        }

        if ((await Waiting.Patiently(Playfab.ApiService.DoFriendAction(FriendApiActionType.SEND_FRIEND_REQUEST, playerId))).HasError)
            return false;
        Notices.Show("SEND_REQUEST_FRIEND_SUCCESS");

        // from now on every card and profile knows of it
        await friends.ReadAnew();
        return true;
    }

    /// <summary>The same from a profile. The request then stands among the others.</summary>
    public static async Task<bool> Send(PlayfabPlayerData player)
    {
        var friends = GameInstaller.Instance.GetManager<FriendManager>();
        var friend = new FriendData
        {
            Info = new()
            {
                FriendPlayFabId = player.playerId,
                TitleDisplayName = player.displayName,
                Nickname = player.nicknameData.nickname,
                Avatar = player.avatar.currentAvatar,
                Tags = [FriendTag.PENDING_SENT_FRIEND_REQUEST],
            },
        };
        if (!await Waiting.For(friends.SendFriendRequest(friend)))
            return false;
        Tell(friend, "AddFriendSuccess");
        return true;
    }

    /// <summary>Says that somebody was asked. Whoever has asked, too, or has answered at once, is a friend by now.</summary>
    public static void Tell(FriendData friend, string asked) => Notices.Show(friend.Info.Tags.Contains(FriendTag.PENDING_SENT_FRIEND_REQUEST) ? asked : "FRIENDS_NOW");
}
