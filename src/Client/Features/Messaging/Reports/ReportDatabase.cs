namespace Duskhollow;

/// <summary>Keeps the player's report mails on this machine until they are deleted.</summary>
public sealed class ReportDatabase(DataAdmin dataAdmin, DatabaseController databaseController)
{
    private const int limitMail = 30;

    private DocumentDbContext Database => databaseController.GetCurrentDatabaseContext();

    private string OwnId => dataAdmin.playerData.playerId;

    /// <summary>Keeps a new mail; false when that failed.</summary>
    public async Task<bool> SaveMailToDatabase(ReportMail mail)
    {
        mail.databaseOwnerId = OwnId;
        do
            mail.ID = Random.Shared.Next(1, int.MaxValue);
        while (await Database.FindById<ReportMail>(mail.id) is not null);
        return await Database.Insert(mail, isUpsert: false);
    }

    /// <summary>Whether the same mail is there already.</summary>
    public async Task<bool> Has(ReportMail mail) =>
        (await Database.Find<ReportMail>("databaseOwnerId = ? AND DateTimeReceiver = ?", [OwnId, mail.DateTimeReceiver])).Exists(known => known.Title == mail.Title && known.Data == mail.Data);

    /// <summary>The newest mails, newest first.</summary>
    public Task<List<ReportMail>> GetListInboxReportMail() => Database.Find<ReportMail>("databaseOwnerId = ?", [OwnId], nameof(ReportMail.DateTimeReceiver), limitMail);

    public Task MarkReadMail(ReportMail mail) => Database.Update(mail);

    public Task DeleteReportMail(int id) => Database.Delete<ReportMail>(new ReportMail { ID = id });

    /// <summary>Whether one of the newest mails is unread.</summary>
    public async Task<bool> IsNewMail() => (await GetListInboxReportMail()).Exists(static mail => !mail.IsRead);
}
