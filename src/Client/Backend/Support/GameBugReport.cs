/*
 * Writes a tester's words and the captured log to a local file, and moves its own open button
 * along with the pointer. OnCreate wires the buttons; sending runs as a task that
 * UserSupportController serves, while Tick handles dragging frame by frame through _isDragging.
 */
namespace Duskhollow;

/// <summary>Lets testers write down what went wrong, together with the log. Its button can be dragged out of the way.</summary>
public sealed class GameBugReport : Component
{
    private const float NoticeSeconds = 2;

    [FromTemplate] private Button _btnShowBugReportPanel = null!;
    [FromTemplate] private Button _btnCloseBugReportPanel = null!;
    [FromTemplate] private SceneObject _goBugReport = null!;
    [FromTemplate] private Button _btnSendEmail = null!;
    [FromTemplate] private Field _ipMessageBug = null!;
    [FromTemplate] private SceneObject _goLoading = null!;

    private bool _isDragging;

    public void ToggleDragging(bool isDragging) => _isDragging = isDragging;

    /// <summary>Puts the report and the log where the tester can find them.</summary>
    public async Task SendMailLogClicked()
    {
        _goLoading.SetActive(true);
        await this.Still(Game.Current.Main.Delay(TimeSpan.FromSeconds(1)));
        var installer = GameInstaller.Instance;
        // Nothing is mailed: the call writes the message and log to a file, and false means that
        // failed or found no log. The field is read here, before it is emptied below.
        var sent = installer.GetManager<UserSupportController>().SendLogToVlmMail(_ipMessageBug.Value);
        Popups.ShowNotice(UtilityUI.canvasOverlayTf, sent ? DataSaver.PathOf(UserSupportController.LogFile) : "Gửi thất bại", NoticeSeconds);
        _ipMessageBug.Value = "";
        // Goes through the close button's own handler, so closing after a report works the same as
        // a tap.
        _btnCloseBugReportPanel.Click();
        _goLoading.SetActive(false);
    }

    protected override void OnCreate()
    {
        _btnShowBugReportPanel.Clicked += () => _goBugReport.SetActive(true);
        _btnCloseBugReportPanel.Clicked += () => _goBugReport.SetActive(false);
        _btnSendEmail.Clicked += () => SendMailLogClicked().Forget();
    }

    protected override void Tick()
    {
        var pointer = Game.Current.Pointer;
        // Only a press that starts on the button begins a drag; sliding onto it with the pointer
        // already down doesn't.
        if (pointer.WentDown)
            ToggleDragging(_btnShowBugReportPanel.Contains(pointer.At));
        else if (!pointer.Down)
            ToggleDragging(false);
        if (!_isDragging)
            return;
        var button = _btnShowBugReportPanel;
        var middle = button.ToScreen(new(button.Frame.Width / 2, button.Frame.Height / 2));
        // Adds the gap between pointer and middle: with the pointer at x 300 and the middle at
        // 280, the shift grows by 20.
        button.Shift = new(button.Shift.X + pointer.At.X - middle.X, button.Shift.Y + pointer.At.Y - middle.Y);
    }
}
