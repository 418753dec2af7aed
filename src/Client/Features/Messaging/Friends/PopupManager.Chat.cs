namespace Duskhollow;

public partial class PopupManager
{
    /// <summary>Whether the player has a chat with a friend open.</summary>
    public bool IsShowPopupChatFriend { get; private set; }

    /// <summary>Opens the chat with a friend.</summary>
    /// <param name="avatarSprite">Shows until the friend's own picture is there.</param>
    /// <param name="removeFriend">Ends the friendship.</param>
    /// <param name="refreshLastMessage">Gets the newest message when the chat closes.</param>
    /// <param name="callbackClose">Called after <paramref name="refreshLastMessage"/>, and only with it.</param>
    public void ShowPopupChatFriend(FriendData friend, Sprite? avatarSprite, Action<FriendData>? removeFriend, Action<string>? refreshLastMessage, Action? callbackClose)
    {
        if (IsShowPopupChatFriend)
            return;
        IsShowPopupChatFriend = true;
        try
        {
            var unread = GameInstaller.Instance.GetManager<FriendChatManager>();
            unread.SetCurrentFriendChat(friend.Info.FriendPlayFabId);
            unread.RemoveFriendMsg(friend.Info.FriendPlayFabId);
            // where profiles open, too: the friend's comes over the chat
            var place = UtilityUI.LowPopupContainerTf!;
            var chat = Open<ChatFriendViewController>(Constant.PATH_CHAT_WITH_FRIEND_POPUP, place);
            chat.InitData(friend, removeFriend, refreshLastMessage, callbackClose, () =>
            {
                IsShowPopupChatFriend = false;
                unread.SetCurrentFriendChat("");
            });
            chat.SetupInputFieldNative(place, GameInstaller.Instance.GetManager<DataAdmin>().clientSettingSystemData.setting.allNativeKeyboardSetting.friend);
        }
        catch (Exception error)
        {
            IsShowPopupChatFriend = false;
            Log.Exception(TAG, error);
        }
    }
}
