/*
 * Lets the player read and write in the server-wide chat, on top of what BaseChatPopup does.
 * Messages come from the data source that GlobalChatManager owns, and so does the delay between
 * two messages, which therefore runs on when the popup is closed. While it is open, each arrival
 * is marked as read at once. Sending goes from the checks in SendChat through the base class to
 * RequestSendChat, and a failure gives the words back to the player.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The chat of everybody on the player's server.</summary>
public sealed class GlobalChatPopup : BaseChatPopup
{
    [FromTemplate] private Image _btnChatImg = null!;
    [FromTemplate] private SceneObject _delayChatObj = null!;
    [FromTemplate] private Text _delayChatTxt = null!;
    [FromTemplate(Optional = true)] private Bar? _delayBar;

    [Manager] private GlobalChatManager _globalChatManager = null!;

    private ClientSetting Setting => Admin.clientSettingSystemData.setting;

    protected override void OnCreate()
    {
        base.OnCreate();
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroy);
        _globalChatManager.OnUpdateCurrentDelay += OnUpdateDelayChat;
        _globalChatManager.OnNewGlobalMsg += OnRead;
        // A delay may still be running from before the popup was opened, and its next event can be
        // up to a second away.
        OnUpdateDelayChat();
    }

    protected override void OnFirstFrame()
    {
        chatViewController.SetViewParameters("", Setting.chatMessageRowSettings.globalChatMessageRowSetting);
        chatViewController.Init(_globalChatManager.GetGlobalChatDataSource());
        KeepDraft(RoomType.Global);
    }

    protected override void OnActivated()
    {
        base.OnActivated();
        Screens.Cover(ScreenGame.ChatWithFriend, this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _globalChatManager.OnUpdateCurrentDelay -= OnUpdateDelayChat;
        _globalChatManager.OnNewGlobalMsg -= OnRead;
        _globalChatManager.ClearNumberNewMsg();
    }

    // what comes while the chat is open has been read
    private void OnRead(IReadOnlyList<MessageEventData>? news)
    {
        // ClearNumberNewMsg raises this same event with null; without the check the two would call
        // each other endlessly.
        if (news is not null)
            _globalChatManager.ClearNumberNewMsg();
    }

    protected override void SendChat()
    {
        // SendChatGlobal drops a message during the delay without calling the error callback, so
        // it has to be stopped here, while the text is still in the field.
        if (string.IsNullOrWhiteSpace(inputField.Text) || _globalChatManager.CurrentDelay > 0)
            return;
        // The limit itself is already too long: with 100, at most 99 characters go out.
        if (inputField.Text.Length >= Setting.globalChatSetting.globalChatLimit)
            Notices.Show("CHARACTER_LIMIT");
        // several at once would be refused, and the words lost
        else if (chatController.WaitingIn(RoomType.Global, "").Any())
            Notices.Show("CHAT_WAITS");
        else
            base.SendChat();
    }

    protected override void RequestSendChat(string message, string requestId)
    {
        TrackingService.LogEvent(TrackingEventName.BTN_SEND_CHAT_GLOBAL);
        _globalChatManager.SendChatGlobal(message, requestId, () => OnSendChatFail(message, requestId));
    }

    private void OnSendChatFail(string text, string requestId)
    {
        nativeKeyboard.FxTurnOffKeyBoard(true);
        TakeBack(text, requestId);
    }

    private void OnHomeDestroy(OnHomeDestroySignal signal) => Assets.UnloadSceneObject(Object);

    private void OnUpdateDelayChat()
    {
        var delay = _globalChatManager.CurrentDelay;
        _delayChatTxt.Value = delay.ToString(CultureInfo.InvariantCulture);
        _delayChatObj.SetActive(delay > 0);
        // This merely hides the picture; it is SendChat that refuses to send during the delay.
        _btnChatImg.Alpha = delay > 0 ? 0 : 1;
        // The share of the delay that is left: 4 of 10 seconds give 0.4. Max keeps a setting of
        // zero from dividing by zero.
        if (_delayBar is not null)
            _delayBar.Value = (float)(delay / Math.Max(1, Setting.globalChatSetting.limitGlobalChatTime));
    }
}
