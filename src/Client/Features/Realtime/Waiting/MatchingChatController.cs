/*
 * Brings together what others say, the friends' lines and lines made on this client, and posts
 * each as a ChatMessageSignal for the matchmaking room. SendChat checks the text and the pause,
 * then RequestSendChat passes the line to VlmMatchmaking under a request id and keeps that id in
 * onTheirWay. When the line comes back with the id, OnChatMessageReceived takes it out; if it
 * hasn't come after PatienceSeconds, a dummy line is shown. Closing removes the dummies and
 * forgets what is unsent.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The chat of those who wait for the same match. It has no history. The friends of a host who looks for one hear him, and he hears them.</summary>
public sealed class MatchingChatController : BaseChatPopup
{
    private const float PatienceSeconds = 1;

    // what the server hasn't sent back yet
    private readonly HashSet<string> onTheirWay = [];

    [FromTemplate] private SceneObject loadingChat = null!;
    [FromTemplate] private Text countDownTxt = null!;
    [FromTemplate(Optional = true)] private int startCountDown = 3;

    [Manager] private VlmMatchmaking _vlmMatchmaking = null!;
    [Manager] private PWFManager _pwfManager = null!;
    private SendPause pause = null!;

    private ClientSetting Setting => Admin.clientSettingSystemData.setting;

    /// <summary>Shows a line as if a player had written it.</summary>
    public void SendFakePlayerChat(PlayerData player, string message) =>
        Add(player.id == Admin.playerData.playerId ? "fake_id" : player.id ?? "", player.displayName ?? "", player.avatar?.current_avatar ?? "", message);

    /// <summary>Shows a line of the village's own.</summary>
    public void SendAdminChat(string message) => Add("admin", Utilities.GetLocalize("moderator_name"), Constant.AVATAR_MODERATOR, message);

    protected override void OnCreate()
    {
        base.OnCreate();
        pause = new SendPause(sendBtn, loadingChat, countDownTxt, startCountDown);
        chatViewController.SetViewParameters("", Setting.chatMessageRowSettings.globalChatMessageRowSetting);
        chatViewController.Init();
    }

    protected override void OnActivated()
    {
        base.OnActivated();
        SetupInputFieldNative(Box, Setting.allNativeKeyboardSetting.mmk);
        _vlmMatchmaking.OnMatchingChatReceived += OnChatMessageReceived;
        _pwfManager.HandleRoomChatMessageAction += OnFriendHeard;
        pause.Clear();
        Start(routine => LowOnlineNotices.Tell(routine, Setting.technicalSetting.matchmakingViewSetting, nameof(MatchingChatController), SendAdminChat));
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        _vlmMatchmaking.OnMatchingChatReceived -= OnChatMessageReceived;
        _pwfManager.HandleRoomChatMessageAction -= OnFriendHeard;
        // A line that is still out may have a dummy in the view; once the set is cleared its id is
        // lost, so the dummies have to go first.
        foreach (var request in onTheirWay)
            chatViewController.CheckToRemoveDummyChatMessage(request);
        onTheirWay.Clear();
        _vlmMatchmaking.ForgetChat();
        this.PostEvent(new ClearChatMessageSignal(RoomType.Matchmaking));
    }

    /// <summary>Sends what is written. It shows when the server sends it back, or as being on its way when that takes long.</summary>
    protected override void SendChat()
    {
        var text = inputField.Text;
        // During the pause the text stays in the field, so the player can send it when the pause
        // is over.
        if (string.IsNullOrWhiteSpace(text) || pause.Running)
            return;
        inputField.Text = "";
        ScrollToBottom();
        RequestSendChat(text, Guid.NewGuid().ToString());
        Start(pause.Count);
    }

    protected override void RequestSendChat(string message, string requestId)
    {
        TrackingService.LogEvent(TrackingEventName.BTN_SEND_CHAT_GLOBAL);
        _vlmMatchmaking.SendChat(message, requestId);
        onTheirWay.Add(requestId);
        Later(
            () =>
            {
                // Looked up only when the time is up: a line that came back sooner has left the
                // set, and closing the chat has emptied it, so neither gets a dummy.
                if (onTheirWay.Contains(requestId))
                    chatViewController.CreateDummyChatMessage(message, requestId);
            },
            PatienceSeconds);
        // The line goes to the party as well; OnFriendHeard drops the player's own copy from
        // there, else he would see it twice.
        if (_pwfManager.IsPWF)
            _pwfManager.SendChat(message);
    }

    // the own line comes back from those who wait
    private void OnFriendHeard(string playerId, string message)
    {
        // Only someone in the party list is shown, as the name and picture come from there and not
        // with the message.
        if (playerId != Admin.playerData.playerId && _pwfManager.GetLsPlayer().Find(friend => friend.id == playerId) is { } friend)
            SendFakePlayerChat(friend, message);
    }

    /// <summary>
    /// Both ids are new, so a line made here can't be taken for the answer to one that is on its
    /// way.
    /// </summary>
    private void Add(string senderId, string name, string avatar, string message) => OnChatMessageReceived(new(
        Guid.NewGuid().ToString(), Guid.NewGuid().ToString(), senderId, Utilities.GetServerEstimatedDateTime().ToString("O", CultureInfo.InvariantCulture), name, avatar, message));

    private void OnChatMessageReceived(MatchingChatData line)
    {
        // For the lines of others the id isn't in the set, and removing it changes nothing.
        onTheirWay.Remove(line.requestId);
        this.PostEvent(new ChatMessageSignal(
            new()
            {
                id = line.id,
                iat = line.iat,
                requestId = line.requestId,
                data = { msg = line.message },
                sender = { uid = line.senderId, displayName = line.displayName, avatar = { currentAvatar = line.currentAvatar } },
            },
            RoomType.Matchmaking));
    }
}
