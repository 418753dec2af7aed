using SQLite;

namespace Duskhollow.LocalService;

/// <summary>Something that the service knew was damaged. It went on from the copy of that time, or without it when there was none.</summary>
internal sealed record Loss(DateTimeOffset? CopyFrom);

/// <summary>
/// The database in the service's folder, with its last good copy beside it. When it can't be read, is empty or is gone, what
/// is left of it is set aside, and the copy takes its place.
/// </summary>
internal sealed class StoreFile(string folder)
{
    /// <summary>Stands before the kind of an entity that can't be read.</summary>
    public const string SetAside = "unreadable ";

    private const string Unreadable = ".unreadable";

    private const int PageSize = 4096;

    /// <summary>The least pause between two copies, in milliseconds.</summary>
    private const int ShortestPause = 60_000;

    /// <summary>How many times as long as the copying itself a pause lasts at least: large villages are copied more seldom.</summary>
    private const int LeastPauses = 200;

    private readonly Lock copying = new();
    private readonly string path = Path.Combine(folder, "service.db");
    private readonly string copy = Path.Combine(folder, "service.copy.db");
    private long nextCopy;
    private bool isCopyDue;
    private bool isClosed;

    /// <summary>What was lost when it was opened; null when all was well.</summary>
    public Loss? Loss { get; private set; }

    /// <summary>The time of the last good copy.</summary>
    public DateTimeOffset? CopyTime => File.Exists(copy) ? File.GetLastWriteTimeUtc(copy) : null;

    public SQLiteConnection Open()
    {
        PrivateFolder.Make(folder);

        // beside a file without a byte SQLite throws the journal away, and that may hold all that there was
        if (SizeOf(path) == 0 && SizeOf(path + "-wal") > 0)
            File.WriteAllBytes(path, new byte[PageSize]);
        if (OpenSound(path, "WAL") is { } database)
        {
            if (!File.Exists(copy) || database.ExecuteScalar<int>("SELECT count(*) FROM sqlite_master") > 0)
                return database;
            database.Dispose();
            File.Delete(path);
        }

        Restore();
        return OpenSound(path, "WAL") ?? throw SQLiteException.New(SQLite3.Result.Corrupt, "The disk damages what is written to it.");
    }

    /// <summary>Something has changed: makes a new copy as soon as the last one is old enough, while the work goes on.</summary>
    public void KeepCopy()
    {
        if (!Interlocked.Exchange(ref isCopyDue, true))
            _ = Task.Run(CopyInTime);
    }

    /// <summary>
    /// Copies what is kept now. A damaged or unfinished copy never takes the place of the last one, nor does one without players
    /// that of one with some.
    /// </summary>
    public void Copy()
    {
        var beside = copy + ".new";
        lock (copying)
        {
            if (isClosed)
                return;
            try
            {
                File.Delete(beside);
                using (var source = new SQLiteConnection(path, SQLiteOpenFlags.ReadOnly))
                    source.Backup(beside);
                bool isGood;
                using (var made = OpenSound(beside, "DELETE"))
                    isGood = made is not null
                        && made.ExecuteScalar<int>("SELECT count(*) FROM entity WHERE json_valid(body) = 0 AND kind NOT LIKE ?", SetAside + "%") == 0
                        && (HasPlayers(made) || !HasPlayers());
                if (isGood)
                    File.Move(beside, copy, overwrite: true);
                else
                    File.Delete(beside);
            }
            catch (Exception error) when (error is SQLiteException or IOException or UnauthorizedAccessException)
            {
                PrivateFolder.Delete(beside);
            }
        }
    }

    /// <summary>Makes the last copy.</summary>
    public void Close()
    {
        lock (copying)
        {
            Copy();
            isClosed = true;
        }
    }

    /// <summary>The text of one entity as the copy has it; null when it has none.</summary>
    public string? FindInCopy(string kind, string id)
    {
        if (!File.Exists(copy))
            return null;
        using var good = new SQLiteConnection(copy, SQLiteOpenFlags.ReadOnly);
        return good.ExecuteScalar<string?>("SELECT body FROM entity WHERE kind = ? AND id = ?", kind, id);
    }

    private async Task CopyInTime()
    {
        await Task.Delay(TimeSpan.FromMilliseconds(Math.Max(0, nextCopy - Environment.TickCount64)));
        var start = Environment.TickCount64;
        nextCopy = start + ShortestPause;
        Volatile.Write(ref isCopyDue, false);
        Copy();
        nextCopy += (Environment.TickCount64 - start) * LeastPauses;
    }

    private static long SizeOf(string path) => File.Exists(path) ? new FileInfo(path).Length : 0;

    /// <summary>Whether the last copy knows anybody.</summary>
    private bool HasPlayers()
    {
        using var last = File.Exists(copy) ? OpenSound(copy, "DELETE") : null;
        return last is not null && HasPlayers(last);
    }

    private static bool HasPlayers(SQLiteConnection books) =>
        books.ExecuteScalar<int>($"SELECT count(*) FROM entity WHERE kind = ? AND json_extract(body, '$.{nameof(Player.IsVillager)}') = 0", nameof(Player)) > 0;

    /// <summary>Opens a database; null when it's damaged.</summary>
    private static SQLiteConnection? OpenSound(string path, string journal)
    {
        // another program, such as one that makes backups, may hold the file for a moment
        var database = new SQLiteConnection(path) { BusyTimeout = TimeSpan.FromSeconds(5) };
        try
        {
            database.ExecuteScalar<string>("PRAGMA journal_mode = " + journal);
            if (database.ExecuteScalar<string>("PRAGMA quick_check(1)") == "ok")
                return database;
        }
        catch (SQLiteException error) when (error.Result is SQLite3.Result.Corrupt or SQLite3.Result.NonDBFile)
        {
            // so it is
        }
        catch
        {
            database.Dispose();
            throw;
        }

        database.Dispose();
        return null;
    }

    private void Restore()
    {
        var fresh = path + ".new";
        File.Delete(fresh);
        if (File.Exists(copy))
        {
            File.Copy(copy, fresh);
            using var sound = OpenSound(fresh, "DELETE");
            if (sound is null)
                File.Delete(fresh);
        }

        Loss = new Loss(File.Exists(fresh) ? CopyTime : null);

        // the journal goes first: it must not be taken for the copy's
        foreach (var part in new[] { "-wal", "-shm", "" })
            if (File.Exists(path + part))
                File.Move(path + part, path + Unreadable + part, overwrite: true);
        if (File.Exists(fresh))
            File.Move(fresh, path);
    }
}
