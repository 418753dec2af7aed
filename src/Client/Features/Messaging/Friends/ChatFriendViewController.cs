/*
 * Runs the chat with one friend: InitData hands the messages to chatViewController, fills the
 * header with name, picture and online state, and keeps the callbacks of whoever opened the chat.
 * OnCreate must have run before InitData, since it makes the avatar that ShowFriend draws on, and
 * the handlers read friendData, which only InitData sets. From activation to deactivation the chat
 * follows the friend list, so that it can redraw the header or close itself. What the player
 * writes goes through chatController, which sends it in order. Closing passes the last message to
 * the opener.
 */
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
    [FromTemplate] private SceneObject shade = null!;

    private AvatarView avatar = null!;
    private FriendData friendData = null!;
    /// <summary>
    /// The name and picture drawn last. It begins as two nulls, so the first name that ShowFriend
    /// finds differs from it and is drawn.
    /// </summary>
    private (string Name, string? Picture) shown;
    /// <summary>
    /// True from InitData until closing, and only if the friendship was accepted when the chat
    /// opened. A chat with anybody else stays false, so a changed friend list doesn't close it.
    /// </summary>
    private bool isWithFriend;
    private Action<string>? cbCloseChatPanel;
    private Action? cbRemovePopup;
    [Manager] private FriendChatManager _friendChatManager = null!;
    [Manager] private FriendManager _friendManager = null!;

    /// <inheritdoc cref="PopupManager.ShowPopupChatFriend"/>
    /// <param name="cbRemovePopup">Called when the chat is gone, however that came.</param>
    public void InitData(FriendData friend, Action<FriendData>? removeFriend, Action<string>? callback_refreshLastMessage, Action? callbackClose, Action? cbRemovePopup)
    {
        (friendData, this.cbRemovePopup) = (friend, cbRemovePopup);
        chatFriendModel.Init(removeFriend, friend.Info.FriendPlayFabId);
        if (callback_refreshLastMessage is not null)
            cbCloseChatPanel = message =>
            {
                // The message goes first, so the opener already has the newest line when
                // callbackClose runs.
                callback_refreshLastMessage(message);
                callbackClose?.Invoke();
            };
        isWithFriend = friend.Info.Tags.Contains(FriendTag.ACCEPTED_FRIEND);
        btnRemoveFriend.Object.SetActive(isWithFriend);
        ShowFriend();
        ShowOnline(friend.IsOnline);
        // what this machine has kept shows meanwhile
        chatController.JoinRoom(RoomType.Friend, friend.Info.FriendPlayFabId).Forget();
        chatViewController.SetViewParameters(friend.Info.FriendPlayFabId, Admin.clientSettingSystemData.setting.chatMessageRowSettings.friendChatMessageRowSetting);
        chatViewController.Init(_friendChatManager.RoomWith(friend.Info.FriendPlayFabId));
        KeepDraft(RoomType.Friend, friend.Info.FriendPlayFabId);
        // Called last because the override reads LastMessage, which depends on the room given to
        // Init just before.
        CheckCurrentDay();
    }

    // the friend may end the friendship meanwhile
    private void OnFriendsChanged()
    {
        // A friend who has vanished from the list gives null, and null != true holds, so a missing
        // entry closes the chat just as a lost ACCEPTED_FRIEND tag does.
        if (isWithFriend && _friendManager.GetFriend(friendData.Info.FriendPlayFabId)?.Info.Tags.Contains(FriendTag.ACCEPTED_FRIEND) != true)
            OnCloseClick();
        else
            ShowFriend();
    }

    // or take another name or picture
    private void ShowFriend()
    {
        // Somebody the manager doesn't know is shown with the data that InitData got.
        var known = (_friendManager.GetFriend(friendData.Info.FriendPlayFabId) ?? friendData).Info;
        // The list also changes for other reasons, for instance when a different friend is added.
        // Without this check each such change would reload all the message rows.
        if (shown == (known.TitleDisplayName, known.Avatar))
            return;
        shown = (known.TitleDisplayName, known.Avatar);
        friendNameTxt.Value = PlayerText.AsWritten(known.TitleDisplayName);
        avatar.Show(known.FriendPlayFabId, known.Avatar);

        // the picture stands beside the messages, too
        chatViewController.Reload();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        avatar = new AvatarView(friendAvatarImg);
        btnFriendInfo.Clicked += () => ViewInfoPlayerPopup.Open(friendData.Info.FriendPlayFabId);
        btnEnableGroupBtnContainObj.Clicked += () => groupBtnContainObj.SetActive(true);
        btnDisableGroupBtnContainObj.Clicked += () => groupBtnContainObj.SetActive(false);
        Game.Current.Keyboard.ListenForBack(btnDisableGroupBtnContainObj);
        btnRemoveFriend.Clicked += AskToRemoveFriend;
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroy);
        this.RegisterListener<PlayerOnlineStatus>(OnPlayerComesOrGoes);
        this.RegisterListener<PlayerStatusUpdatedSignal>(OnPlayerStatusUpdated);
        inputField.Object.Get<Field>()!.Limit = Admin.clientSettingSystemData.setting.chatViewSetting.friendChatMaxNumberOfCharacter;
        TrackingService.LogEvent(TrackingEventName.ENTER_FRIEND_CHAT_EVENT, TrackingService.BuildAllScreenParameter(Admin.playerData));
    }

    // beside the chat, too, a click closes its menu
    protected override void Tick() => Utilities.CheckClickedOutSide(groupBtnContainObj.Box!, () => groupBtnContainObj.SetActive(false));

    protected override void OnActivated()
    {
        base.OnActivated();
        _friendManager.OnListFriendUpdatedEvent += OnFriendsChanged;

        // in a wide window what the chat covers only in part waits in the dark; a room stays in use, and a profile closes by itself
        var isOver = Object.Parent!.FindAll<BasePopup>().Exists(static popup => popup.IsOpen() && popup is not (RoomPopup or ViewInfoPlayerPopup));
        shade.SetActive(isOver);

        // there, and in a party's room, are no tabs that must stay in sight
        Box.SetState("roomy", isOver || GameInstaller.Instance.GetManager<PWFManager>().IsPWF);
        Screens.Cover(ScreenGame.ChatWithFriend, this);
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        // Undoes the subscription of OnActivated; otherwise the manager would go on calling a chat
        // that is closed.
        _friendManager.OnListFriendUpdatedEvent -= OnFriendsChanged;
        chatFriendModel.EndChat();
        cbRemovePopup?.Invoke();
        // Forgotten after the call, so a second deactivation doesn't report the same chat again.
        cbRemovePopup = null;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        avatar.Dispose();
    }

    protected override void OnCloseClick()
    {
        // Comes first, so that a change of the friend list during or after closing, such as the
        // removal of this very friend, doesn't make OnFriendsChanged close the chat once more.
        isWithFriend = false;
        base.OnCloseClick();
        cbCloseChatPanel?.Invoke(chatViewController.LastMessage);
        // OnCloseClick can run twice, for example from OnFriendsChanged and then from
        // RemoveFriend; the opener hears of it only the first time.
        cbCloseChatPanel = null;
    }

    // beside the open chat the friends can be seen: there, too, stands what was written last, also while the line was broken
    protected override void CheckCurrentDay()
    {
        base.CheckCurrentDay();
        // An empty or missing last message leaves the friend's line in the list as it is.
        if (chatViewController.LastMessage is { Length: > 0 } last)
            _friendChatManager.Show(friendData.Info.FriendPlayFabId, last);
    }

    protected override void SendChat()
    {
        if (!string.IsNullOrWhiteSpace(inputField.Text))
            base.SendChat();
    }

    protected override void RequestSendChat(string message, string requestId)
    {
        TrackingService.LogEvent(TrackingEventName.BTN_SEND_CHAT_FRIEND);
        // Without a connection the message waits in chatController. Only a refusal calls TakeBack,
        // with the same requestId that went out, so both speak of one message. The country code is
        // empty because it belongs to the chat of a whole server.
        chatController.SendChatMessage(message, friendData.Info.FriendPlayFabId, RoomType.Friend, "", requestId, () => TakeBack(message, requestId));
    }

    /// <summary>Closes it for another one.</summary>
    internal void Close() => OnCloseClick();

    private void OnHomeDestroy(OnHomeDestroySignal signal) => Assets.UnloadSceneObject(Object);

    private async void AskToRemoveFriend()
    {
        groupBtnContainObj.SetActive(false);
        Sounds.PlaySound(AUDIOLIST.popup_show);
        // The wording of the question depends on this answer, so the popup can't be shown before
        // it.
        var isPartner = await this.Still(Waiting.For(gameInstaller.GetManager<CoupleController>().IsPartner(friendData.Info.FriendPlayFabId)));
        var question = Utilities.GetLocalizeParameter(Utilities.GetLocalize(isPartner ? "REMOVE_PARTNER" : "REMOVE_FRIEND"), PlayerText.Clean(friendData.Info.TitleDisplayName));
        Popups.ShowPopupGenericConfirm(question, RemoveFriend, "NOTICE");
    }

    private void RemoveFriend()
    {
        // The removal itself is done by the callback given to InitData; the chat closes without
        // waiting for its outcome.
        chatFriendModel.RemoveFriend(friendData);
        OnCloseClick();
    }

    private void OnPlayerComesOrGoes(PlayerOnlineStatus status)
    {
        if (status.playerId == friendData.Info.FriendPlayFabId)
            ShowOnline(status.isOnline);
    }

    private void OnPlayerStatusUpdated(PlayerStatusUpdatedSignal signal)
    {
        // A friend missing from the answer keeps the state shown. That happens when chatController
        // asked about others, or when the friend came or went while the question was under way: it
        // then drops the friend from the answer, and the newer news from OnPlayerComesOrGoes
        // stands.
        if (signal.dictPlayerStatus.TryGetValue(friendData.Info.FriendPlayFabId, out var isOnline))
            ShowOnline(isOnline);
    }

    private void ShowOnline(bool isOnline)
    {
        onlineStatusTxt.Value = Utilities.GetLocalize(isOnline ? "ONLINE" : "OFFLINE");
        onlineStatusTxt.Color = isOnline ? onlineColor : offlineColor;
        imgOnline?.SetActive(isOnline);
    }
}
