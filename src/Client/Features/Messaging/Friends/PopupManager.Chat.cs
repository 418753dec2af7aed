namespace Duskhollow;

public partial class PopupManager
{
    private ChatFriendViewController? friendChat;

    /// <summary>Whether the player has a chat with a friend open.</summary>
    public bool IsShowPopupChatFriend { get; private set; }

    /// <summary>Whoever goes to another view of home leaves the chat, which would lie over it.</summary>
    public void LeaveChatFriend()
    {
        if (friendChat.Exists())
            friendChat.Close();
    }

    /// <summary>Closes what would lie over the place to which the player goes.</summary>
    public void Uncover()
    {
        var covers = UtilityUI.canvasOverlayTf!.Object;
        foreach (var popup in covers.FindAll<BasePopup>())
            if (popup.IsOpen() && !popup.Holds)
                popup.Hide();
        covers.Find<ShopMenuController>()?.Close();
    }

    /// <summary>Opens the chat with a friend, in place of another one.</summary>
    /// <param name="avatarSprite">Isn't needed: the chat finds the friend's own picture.</param>
    /// <param name="removeFriend">Ends the friendship.</param>
    /// <param name="refreshLastMessage">Gets the newest message when the chat closes.</param>
    /// <param name="callbackClose">Called after <paramref name="refreshLastMessage"/>, and only with it.</param>
    public void ShowPopupChatFriend(FriendData friend, Sprite? avatarSprite, Action<FriendData>? removeFriend, Action<string>? refreshLastMessage, Action? callbackClose)
    {
        var unread = GameInstaller.Instance.GetManager<FriendChatManager>();
        if (IsShowPopupChatFriend && unread.IsCurrentFriendInPopupChat(friend.Info.FriendPlayFabId))
            return;
        LeaveChatFriend();
        IsShowPopupChatFriend = true;
        try
        {
            unread.SetCurrentFriendChat(friend.Info.FriendPlayFabId);
            // where profiles open, too: the friend's comes over the chat
            var place = UtilityUI.LowPopupContainerTf!;
            var chat = friendChat = Open<ChatFriendViewController>(Constant.PATH_CHAT_WITH_FRIEND_POPUP, place);
            chat.InitData(friend, removeFriend, refreshLastMessage, callbackClose, () =>
            {
                if (friendChat != chat)
                    return;
                IsShowPopupChatFriend = false;
                unread.SetCurrentFriendChat("");
            });
            chat.SetupInputFieldNative(place, Admin.clientSettingSystemData.setting.allNativeKeyboardSetting.friend);
        }
        catch (Exception error)
        {
            IsShowPopupChatFriend = false;
            Log.Exception(TAG, error);
        }
    }
}
