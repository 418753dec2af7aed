namespace Duskhollow;

/// <summary>Keeps the player's report mails on this machine until they are deleted.</summary>
public sealed class ReportDatabase(DataAdmin dataAdmin, DatabaseController databaseController)
{
    private const int limitMail = 30;

    private DocumentDbContext Database => databaseController.GetCurrentDatabaseContext();

    private string OwnId => dataAdmin.playerData.playerId;

    /// <summary>Keeps a new mail; false when that failed.</summary>
    public bool SaveMailToDatabase(ReportMail mail)
    {
        mail.databaseOwnerId = OwnId;
        do
            mail.ID = Random.Shared.Next(1, int.MaxValue);
        while (Database.FindById<ReportMail>(mail.id) is not null);
        return Database.Insert(mail, isUpsert: false);
    }

    /// <summary>Whether the same mail is there already.</summary>
    public bool Has(ReportMail mail) =>
        Database.Find<ReportMail>("databaseOwnerId = ? AND DateTimeReceiver = ?", [OwnId, mail.DateTimeReceiver]).Exists(known => known.Title == mail.Title && known.Data == mail.Data);

    /// <summary>The newest mails, newest first.</summary>
    public List<ReportMail> GetListInboxReportMail() => Database.Find<ReportMail>("databaseOwnerId = ?", [OwnId], nameof(ReportMail.DateTimeReceiver), limitMail);

    public void MarkReadMail(ReportMail mail) => Database.Update(mail);

    public void DeleteReportMail(int id) => Database.Delete<ReportMail>(new ReportMail { ID = id });

    /// <summary>Whether one of the newest mails is unread.</summary>
    public bool IsNewMail() => GetListInboxReportMail().Exists(static mail => !mail.IsRead);
}
