using SkiaSharp;

namespace Duskhollow;

/// <summary>The chat with one friend.</summary>
public sealed class ChatFriendViewController : BaseChatPopup
{
    [FromTemplate] private Image friendAvatarImg = null!;
    [FromTemplate] private Button btnFriendInfo = null!;
    [FromTemplate] private Text friendNameTxt = null!;
    [FromTemplate] private Text onlineStatusTxt = null!;
    [FromTemplate(Optional = true)] private SceneObject? imgOnline;
    [FromTemplate(Optional = true)] private SKColor onlineColor;
    [FromTemplate(Optional = true)] private SKColor offlineColor;
    [FromTemplate] private SceneObject groupBtnContainObj = null!;
    [FromTemplate] private Button btnEnableGroupBtnContainObj = null!;
    [FromTemplate] private Button btnDisableGroupBtnContainObj = null!;
    [FromTemplate] private Button btnRemoveFriend = null!;
    [FromTemplate] private ChatFriendModel chatFriendModel = null!;

    private AvatarView avatar = null!;
    private FriendData friendData = null!;
    private Action<string>? cbCloseChatPanel;
    private Action? cbRemovePopup;

    /// <inheritdoc cref="PopupManager.ShowPopupChatFriend"/>
    /// <param name="cbRemovePopup">Called when the chat is gone, however that came.</param>
    public void InitData(FriendData friend, Action<FriendData>? removeFriend, Action<string>? callback_refreshLastMessage, Action? callbackClose, Action? cbRemovePopup)
    {
        (friendData, this.cbRemovePopup) = (friend, cbRemovePopup);
        if (callback_refreshLastMessage is not null)
            cbCloseChatPanel = message =>
            {
                callback_refreshLastMessage(message);
                callbackClose?.Invoke();
            };
        btnRemoveFriend.Object.SetActive(friend.Info.Tags.Contains(FriendTag.ACCEPTED_FRIEND));
        friendNameTxt.Value = PlayerText.AsWritten(friend.Info.TitleDisplayName);
        onlineStatusTxt.Value = Utilities.GetLocalize(friend.IsOnline ? "ONLINE" : "OFFLINE");
        onlineStatusTxt.Color = friend.IsOnline ? onlineColor : offlineColor;
        imgOnline?.SetActive(friend.IsOnline);
        avatar.Show(friend.Info.FriendPlayFabId, friend.Info.Avatar);
        chatFriendModel.Init(
            gone =>
            {
                removeFriend?.Invoke(gone);
                OnCloseClick();
            });
        // what this machine has kept shows meanwhile
        _ = chatController.JoinRoom(RoomType.Friend, friend.Info.FriendPlayFabId);
        chatViewController.SetViewParameters(friend.Info.FriendPlayFabId, dataAdmin.clientSettingSystemData.setting.chatMessageRowSettings.friendChatMessageRowSetting);
        chatViewController.Init();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        avatar = new AvatarView(friendAvatarImg);
        btnFriendInfo.Clicked += () => ViewInfoPlayerPopup.Open(friendData.Info.FriendPlayFabId, friendData.Info.TitleDisplayName);
        btnEnableGroupBtnContainObj.Clicked += () => groupBtnContainObj.SetActive(true);
        btnDisableGroupBtnContainObj.Clicked += () => groupBtnContainObj.SetActive(false);
        btnRemoveFriend.Clicked += AskToRemoveFriend;
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroy);
        inputField.Object.Get<Field>()!.Limit = dataAdmin.clientSettingSystemData.setting.chatViewSetting.friendChatMaxNumberOfCharacter;
        TrackingService.LogEvent(TrackingEventName.ENTER_FRIEND_CHAT_EVENT, TrackingService.BuildAllScreenParameter(dataAdmin.playerData));
    }

    protected override void OnActivated()
    {
        base.OnActivated();
        gameManager.SetCurrentScene(ScreenGame.ChatWithFriend);
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        chatFriendModel.EndChat();
        cbRemovePopup?.Invoke();
        cbRemovePopup = null;
        gameManager.SetCurrentScene(ScreenGame.Friend);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        avatar.Dispose();
    }

    protected override void OnCloseClick()
    {
        base.OnCloseClick();
        DataManager.SetBool(SaveTag.NOTI_CHAT_MESSAGE + friendData.Info.FriendPlayFabId, false);
        cbCloseChatPanel?.Invoke(chatViewController.LastMessage);
        cbCloseChatPanel = null;
    }

    protected override void SendChat()
    {
        if (!string.IsNullOrWhiteSpace(inputField.Text))
            base.SendChat();
    }

    protected override void RequestSendChat(string message, string requestId)
    {
        TrackingService.LogEvent(TrackingEventName.BTN_SEND_CHAT_FRIEND);
        chatController.SendChatMessage(message, friendData.Info.FriendPlayFabId, RoomType.Friend, "", requestId, () => TakeBack(message, requestId));
    }

    private void OnHomeDestroy(OnHomeDestroySignal signal) => assetsManager.UnloadSceneObject(Object);

    private void AskToRemoveFriend()
    {
        groupBtnContainObj.SetActive(false);
        soundManager.PlaySound(AUDIOLIST.popup_show);
        var question = Utilities.GetLocalizeParameter(Utilities.GetLocalize("REMOVE_FRIEND"), PlayerText.Clean(friendData.Info.TitleDisplayName));
        popupManager.ShowPopupGenericConfirm(question, () => chatFriendModel.RemoveFriend(friendData), "NOTICE");
    }
}
