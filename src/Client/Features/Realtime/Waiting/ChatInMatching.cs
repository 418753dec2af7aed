/*
 * Turns the lines of those who wait into one running log and passes on what the player writes. A
 * click checks the length, then SendChat hands the text to VlmMatchmaking and starts a pause;
 * nothing is written to the log at that point, as the player's own line appears once
 * OnChatReceived brings it back. Notices about few players go into the same log through Add.
 */
namespace Duskhollow;

/// <summary>The chat of those who wait as one running text.</summary>
public sealed class ChatInMatching : SwipeDirection
{
    [FromTemplate] private Pattern<Text> logTxt = null!;
    [FromTemplate] private Scroll scrollRect = null!;
    [FromTemplate] private Field inputField = null!;
    [FromTemplate] private Button sendBtn = null!;
    [FromTemplate] private SceneObject loadingChat = null!;
    [FromTemplate] private Text countDownTxt = null!;
    [FromTemplate(Optional = true)] private int startCountDown = 3;

    [Manager] private VlmMatchmaking _vlmMatchmaking = null!;
    private MatchmakingViewSetting _setting = null!;
    private RunningLog log = null!;
    private SendPause pause = null!;

    public void SendChat()
    {
        if (inputField.Value == "" || pause.Running)
            return;
        _vlmMatchmaking.SendChat(inputField.Value, Guid.NewGuid().ToString());
        inputField.Value = "";
        scrollRect.ScrollPosition = scrollRect.ScrollSize;
        Start(pause.Count);
    }

    protected override void OnCreate()
    {
        _setting = Admin.clientSettingSystemData.setting.technicalSetting.matchmakingViewSetting;
        log = new RunningLog(logTxt, scrollRect);
        pause = new SendPause(sendBtn, loadingChat, countDownTxt, startCountDown);
        sendBtn.Clicked += SendChatClick;
    }

    protected override void OnActivated()
    {
        _vlmMatchmaking.OnChatReceived += Add;
        pause.Clear();
        Start(routine => LowOnlineNotices.Tell(routine, _setting, nameof(ChatInMatching), text => Add(text, Utilities.GetLocalize("moderator_name"))));
    }

    protected override void OnDeactivated()
    {
        _vlmMatchmaking.OnChatReceived -= Add;
        _vlmMatchmaking.ForgetChat();
    }

    private void SendChatClick()
    {
        // The limit itself is too long already: with 100, 99 characters pass. An empty field
        // passes too and ends in SendChat.
        if (inputField.Value.Length < _setting.matchingChatCharacterLimit)
            SendChat();
        else
            Notices.Show("CHARACTER_LIMIT");
    }

    /// <summary>
    /// Both parts are cleaned before they are joined, so the bold tags around the name are the only
    /// markup added here.
    /// </summary>
    private void Add(string message, string displayName) =>
        log.Add($"<b>{PlayerText.Clean(displayName)}</b>: {PlayerText.Clean(PlayerText.OneLine(message))}");
}
