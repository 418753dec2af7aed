namespace Duskhollow;

/// <summary>Opens the file in which messages and mails are kept on this machine, and closes it at the end.</summary>
public sealed class DatabaseController : Component
{
    private readonly DocumentDbContext dbContext = new(Platform.Current.Data.Under("messages.db"));

    public DocumentDbContext GetCurrentDatabaseContext() => dbContext;

    public string GetDatabaseType() => dbContext.DatabaseType;

    // whoever asks meanwhile waits for it
    protected override void OnFirstFrame() => Task.Run(dbContext.Connect).Forget();

    protected override void OnDestroyed() => dbContext.Disconnect();
}
