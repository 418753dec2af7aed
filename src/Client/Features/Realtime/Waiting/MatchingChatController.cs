using System.Globalization;

namespace Duskhollow;

/// <summary>The chat of those who wait for the same match. It has no history.</summary>
public sealed class MatchingChatController : Component
{
    [FromTemplate] private ChatViewController chatViewController = null!;
    [FromTemplate] private Field inputField = null!;
    [FromTemplate] private Button sendBtn = null!;
    [FromTemplate] private SceneObject loadingChat = null!;
    [FromTemplate] private Text countDownTxt = null!;
    [FromTemplate] private Button btnScrollToEnd = null!;
    [FromTemplate(Optional = true)] private int startCountDown = 3;

    private VlmMatchmaking _vlmMatchmaking = null!;
    private DataAdmin _dataAdmin = null!;
    private SendPause pause = null!;

    /// <summary>Shows a line as if a player had written it.</summary>
    public void SendFakePlayerChat(PlayerData player, string message) =>
        Add(player.id == _dataAdmin.playerData.playerId ? "fake_id" : player.id ?? "", player.displayName ?? "", player.avatar?.current_avatar ?? "", message);

    /// <summary>Shows a line of the village's own.</summary>
    public void SendAdminChat(string message) => Add("admin", Utilities.GetLocalize("moderator_name"), "avatar_moderator", message);

    /// <summary>Sends what is written. It shows when the server sends it back.</summary>
    public void SendChat()
    {
        if (pause.Running || string.IsNullOrWhiteSpace(inputField.Value))
            return;
        chatViewController.ScrollToBottom();
        TrackingService.LogEvent("btn_send_global_chat");
        if (_vlmMatchmaking.matchingStatus == MatchingStatus.Matching)
            _vlmMatchmaking.SendChat(inputField.Value);
        inputField.Value = "";
        Start(pause.Count);
    }

    protected override void OnCreate()
    {
        _vlmMatchmaking = GameInstaller.Instance.GetManager<VlmMatchmaking>();
        _dataAdmin = GameInstaller.Instance.GetManager<DataAdmin>();
        pause = new SendPause(sendBtn, loadingChat, countDownTxt, startCountDown);
        sendBtn.Clicked += SendChat;
        btnScrollToEnd.Clicked += () =>
        {
            btnScrollToEnd.Object.SetActive(false);
            chatViewController.ScrollToBottom();
        };
        chatViewController.NewMessageEvent += () => btnScrollToEnd.Object.SetActive(!chatViewController.IsAtBottom());
        chatViewController.Init(RoomType.Matchmaking, _dataAdmin.playerData.playerId);
    }

    protected override void OnActivated()
    {
        _vlmMatchmaking.OnMatchingChatReceived += OnChatMessageReceived;
        pause.Show(false);
        Start(routine => LowOnlineNotices.Tell(routine, _dataAdmin.clientSettingSystemData.setting.technicalSetting.matchmakingViewSetting, nameof(MatchingChatController), SendAdminChat));
    }

    protected override void OnDeactivated()
    {
        _vlmMatchmaking.OnMatchingChatReceived -= OnChatMessageReceived;
        this.PostEvent(new ClearChatMessageSignal(RoomType.Matchmaking));
    }

    private void Add(string senderId, string name, string avatar, string message) => OnChatMessageReceived(new(
        Guid.NewGuid().ToString(), Guid.NewGuid().ToString(), senderId, Utilities.GetServerEstimatedDateTime().ToString(CultureInfo.CurrentCulture), name, avatar, message));

    private void OnChatMessageReceived(MatchingChatData line) => this.PostEvent(new ChatMessageSignal(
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
