namespace Duskhollow;

// The chat of the server, and the mark on the letterbox.
public sealed partial class HomeController
{
    private const int MailsAtOnce = 50;

    [FromTemplate] private GlobalChatMenu _globalChatMenu = null!;

    private ReportMessage reportMessage => _gameInstaller.GetManager<ReportWorld>().reportMessage;

    private async void GetMailAsync()
    {
        var inbox = new InboxModel();
        inbox.Init();
        await inbox.GetMail(0, MailsAtOnce);
        await inbox.GetReportMail(0, MailsAtOnce);
        CheckNotificationNewInboxMail();
    }

    private async void CheckNotificationNewInboxMail()
    {
        var isNew = await _gameInstaller.GetManager<ReportWorld>().reportDatabase.IsNewMail() || DataManager.GetInt(Constant.NUMBER_GIFT_MAIL) > 0;
        if (this.Exists() && _gameManager.IsInMenu())
            inboxMailBtn.Object.Children[2].SetActive(isNew);
    }

    private async void OpenMailbox()
    {
        Ping();
        var made = await _assetsManager.LoadSceneObject(nameof(MailboxPopup), canvasMenuTf);
        made.Get<MailboxPopup>()!.InitData(CheckNotificationNewInboxMail);
    }
}
