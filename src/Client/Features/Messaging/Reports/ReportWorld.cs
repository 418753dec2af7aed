namespace Duskhollow;

/// <summary>Holds what concerns reports: the news about them, and where they are kept.</summary>
public sealed class ReportWorld : Component
{
    public ReportDatabase reportDatabase { get; private set; } = null!;

    public ReportMessage reportMessage { get; private set; } = null!;

    protected override void OnCreate()
    {
        var installer = GameInstaller.Instance;
        reportDatabase = new ReportDatabase(Admin, installer.GetManager<DatabaseController>());
        reportMessage = new ReportMessage(this);
        this.RegisterListener<PushNotification>(reportMessage.OnMesseageListener);
    }
}
