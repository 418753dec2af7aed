/*
 * Runs the chat panel of the server and the mark on the letterbox. GetMailAsync fetches both kinds
 * of mail and then has the mark worked out; the mailbox gets the same check as a callback, so the
 * mark can follow what is read there. The chat is set up only where developer tools are on.
 */
namespace Duskhollow;

// The chat of the server, and the mark on the letterbox.
public sealed partial class HomeController
{
    private const int MailsAtOnce = 50;

    [FromTemplate] private GlobalChatMenu _globalChatMenu = null!;
    [FromTemplate] private Box serverChatPanel = null!;
    [FromTemplate] private Button openServerChatPanelBtn = null!;
    [FromTemplate] private Button closeServerChatPanelBtn = null!;
    [FromTemplate] private ChatServerViewController chatServerViewController = null!;

    private ReportMessage reportMessage => _gameInstaller.GetManager<ReportWorld>().reportMessage;

    private async void GetMailAsync()
    {
        var inbox = new InboxModel();
        inbox.Init();
        // The two fetches run one after the other, and the mark is checked last so that it counts
        // both.
        await inbox.GetMail(0, MailsAtOnce);
        await inbox.GetReportMail(0, MailsAtOnce);
        CheckNotificationNewInboxMail();
    }

    private async void CheckNotificationNewInboxMail()
    {
        var isNew = await _gameInstaller.GetManager<ReportWorld>().reportDatabase.IsNewMail() || DataManager.GetInt(Constant.NUMBER_GIFT_MAIL) > 0;
        // Home may have been left during the wait. The mark is the button's third child, so the
        // order of its children matters.
        if (this.Exists() && _gameManager.IsInMenu())
            inboxMailBtn.Object.Children[2].SetActive(isNew);
    }

    // players have no use for it as long as no service has such rooms
    private void SetUpServerChat()
    {
        var isOffered = Platform.Current.Deployment.DeveloperTools;
        serverChatPanel.Object.SetActive(isOffered);
        openServerChatPanelBtn.Object.SetActive(isOffered);
        if (!isOffered)
            return;
        // A faded panel would still catch taps meant for home, so Show switches the blocking
        // together with the fade.
        serverChatPanel.BlocksPointer = false;
        openServerChatPanelBtn.Clicked += () =>
        {
            chatServerViewController.GetDataAndLoadScrollChat();
            Show(true);
        };
        closeServerChatPanelBtn.Clicked += () => Show(false);

        void Show(bool open)
        {
            serverChatPanel.BlocksPointer = open;
            serverChatPanel.FadeTo(open ? 1 : 0, 0.2f);
        }
    }

    private void OpenMailbox()
    {
        Ping();
        var made = _assetsManager.LoadSceneObject(nameof(MailboxPopup), canvasMenuTf);
        made.Get<MailboxPopup>()!.InitData(CheckNotificationNewInboxMail);
    }
}
