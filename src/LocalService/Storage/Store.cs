using System.Text.Json;
using System.Text.Json.Serialization;
using SQLite;

namespace Duskhollow.LocalService;

/// <summary>Something that the service remembers under an id. Its public properties are kept; nobody holds on to it after the piece of work that read it.</summary>
internal abstract class Entity
{
    [JsonIgnore]
    public string Id { get; internal set; } = "";
}

/// <summary>An entity that a piece of work has changed or removed, as it was last, and its text before that.</summary>
internal sealed record Change(Entity Value, string Before);

/// <summary>
/// The service's memory: entities as JSON texts in a small database. All work on them goes through
/// <see cref="Run{T}"/>, one piece after the other, and either everything that a piece changed is kept or nothing. Outside of
/// it the store refuses to be touched: what two pieces change at once is lost for both.
/// <para>
/// Its lock is the last one: rooms, lobbies, tables and matches may ask the store while they hold their own, but no piece of
/// work on the store waits for one of them. Whoever turns that round freezes everybody. What a piece of work wants to tell
/// the others goes into <see cref="Afterwards"/>.
/// </para>
/// </summary>
internal sealed class Store : IDisposable
{
    private static readonly JsonSerializerOptions Format = new()
    {
        Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    /// <summary>Stands before the kind of what is remembered.</summary>
    private const string Remembered = "before ";

    /// <summary>How long the disk remembers what a call was answered: a computer that asks again may have slept meanwhile.</summary>
    private const int ReceiptSeconds = 24 * 60 * 60;

    /// <summary>So many answers to one player are kept at most, and so many bytes of them to all together.</summary>
    private const int MostReceipts = 50;
    private const int MostReceiptBytes = 100_000_000;

    /// <summary>So seldom, in milliseconds, a new answer has the old ones counted.</summary>
    private const int PauseBetweenCounts = 10_000;

    private static readonly Dictionary<string, Type> Kinds = typeof(Entity).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(Entity))).ToDictionary(static type => type.Name);

    [ThreadStatic]
    private static int open;

    private readonly Lock gate = new();
    private readonly ServiceOptions options;
    private readonly StoreFile? file;
    private readonly SQLiteConnection database;
    private readonly Dictionary<(Type Kind, string Id), Entry> entries = [];
    private readonly HashSet<Type> complete = [];
    private readonly Dictionary<(Type Kind, string Id), Entry> touched = [];
    private readonly List<Action> afterwards = [];
    private readonly TaskCompletionSource damaged = new(TaskCreationOptions.RunContinuationsAsynchronously);
    private int depth;
    private long nextCount;

    /// <summary>Told what a piece of work has changed as soon as that is kept. Listeners only read, and act <see cref="Afterwards"/>.</summary>
    public event Action<IReadOnlyList<Change>>? Changed;

    public Store(ServiceOptions options)
    {
        this.options = options;
        file = options.Folder is null ? null : new StoreFile(options.Folder);
        database = file?.Open() ?? new SQLiteConnection(":memory:");
        Loss = file?.Loss;
        if (Loss is { CopyFrom: var from })
            options.Tell(
                "service.db was lost or damaged; what is left of it is set aside. The service goes on "
                + (from is null ? "with a new one" : $"from the copy of {from:yyyy-MM-dd HH:mm} UTC") + ".");

        // whatever was answered survives the death of the service, though not always that of the machine
        database.Execute("PRAGMA synchronous = NORMAL");
        database.Execute("CREATE TABLE IF NOT EXISTS entity (kind TEXT NOT NULL, id TEXT NOT NULL, body TEXT NOT NULL, PRIMARY KEY (kind, id)) WITHOUT ROWID");
        database.Execute("CREATE TABLE IF NOT EXISTS answer (id TEXT PRIMARY KEY, made INTEGER NOT NULL, status INTEGER NOT NULL, body BLOB NOT NULL) WITHOUT ROWID");
    }

    private sealed class Entry
    {
        /// <summary>Null once it is removed.</summary>
        public Entity? Value { get; set; }

        /// <summary>What the database holds, or what a fresh one looks like, which needs no row.</summary>
        public string Body { get; set; } = "";

        public bool IsKept { get; set; }
    }

    private sealed class Row
    {
        public string kind { get; set; } = "";

        public string id { get; set; } = "";

        public string body { get; set; } = "";
    }

    /// <summary>Does a piece of work and keeps its changes, unless it throws or <paramref name="keep"/> says no to its result.</summary>
    public T Run<T>(Func<T> work, Func<T, bool>? keep = null) => Run(work, keep, out _);

    /// <inheritdoc cref="Run{T}(Func{T}, Func{T, bool})"/>
    /// <param name="receipt">What to keep together with the changes, so that a call that is repeated after the service's death isn't done twice.</param>
    public T Run<T>(Func<T> work, Func<T, bool>? keep, out bool hasChanged, Func<T, Receipt>? receipt = null)
    {
        T result;
        hasChanged = false;
        Action[] follow = [];
        lock (gate)
        {
            ObjectDisposedException.ThrowIf(IsClosed, this);
            if (depth > 0)
                return work();
            depth++;
            open++;
            var isKept = false;
            try
            {
                result = work();
                if (keep?.Invoke(result) != false)
                {
                    var changes = Save(receipt is null ? null : () => receipt(result));
                    hasChanged = changes.Count > 0;
                    isKept = true;
                    if (hasChanged)
                        Changed?.Invoke(changes);
                    follow = [.. afterwards];
                }
            }
            catch (SQLiteException error) when (error.Result is SQLite3.Result.Corrupt or SQLite3.Result.NonDBFile)
            {
                damaged.TrySetResult();
                throw;
            }
            finally
            {
                // whatever goes wrong below, the next piece of work is one of its own
                open--;
                depth--;
                if (!isKept)
                    TakeBack();
                touched.Clear();
                afterwards.Clear();
            }
        }

        foreach (var action in follow)
            action();
        return result;
    }

    /// <summary>Whether the caller is within a piece of work on a store. Then he may wait for nobody else.</summary>
    public static bool IsOpenHere => open > 0;

    /// <inheritdoc cref="Run{T}"/>
    public void Run(Action work) => Run(() =>
    {
        work();
        return true;
    });

    /// <summary>Does something once the running piece of work is kept, such as telling other players about it. Whoever asked for that work may still hold his lock, so it waits for no match and no room.</summary>
    public void Afterwards(Action action)
    {
        ExpectLock();
        afterwards.Add(action);
    }

    /// <summary>The entity with this id, or null.</summary>
    public T? Find<T>(string id)
        where T : Entity => (T?)Touch<T>(id)?.Value;

    /// <summary>The same as <see cref="Of{T}"/>, to be read only: whatever is changed in it may be lost. Boards look at hundreds of entities this way.</summary>
    public T Look<T>(string id, Func<T>? make = null)
        where T : Entity, new()
    {
        ExpectLock();
        return entries.TryGetValue((typeof(T), id), out var entry) && entry.Value is T known ? known : Of(id, make);
    }

    /// <summary>The entity with this id. A missing one is made, and kept as soon as it differs from a fresh one.</summary>
    public T Of<T>(string id, Func<T>? make = null)
        where T : Entity, new()
    {
        if (Find<T>(id) is { } known)
            return known;
        var value = make?.Invoke() ?? new T();
        return Put(id, value, new Entry { Body = Write(value) });
    }

    /// <summary>Keeps a new entity.</summary>
    public T Add<T>(string id, T value)
        where T : Entity => Put(id, value, new Entry { IsKept = true });

    public void Remove<T>(string id)
        where T : Entity
    {
        if (Touch<T>(id) is { } entry)
            entry.Value = null;
    }

    /// <summary>Removes everything whose id names this one: "Mira" as well as "Mira/pumpkin_night" and "friend/Mira/Nora".</summary>
    public void RemoveAllOf(string id)
    {
        ExpectLock();
        const string names = "'/' || id || '/' LIKE '%/' || ? || '/%'";
        foreach (var row in database.Query<Row>("SELECT kind, id, body FROM entity WHERE " + names, id))
            if (Kinds.TryGetValue(row.kind, out var kind))
                entries.TryAdd((kind, row.id), new Entry { Body = row.body, IsKept = true });
        foreach (var (key, entry) in entries.Where(entry => entry.Key.Id.Split('/').Contains(id)).ToList())
        {
            entry.Value = null;
            touched[key] = entry;
        }

        // what was there before the clock leapt mustn't come back, either
        database.Execute($"DELETE FROM entity WHERE kind LIKE ? AND {names}", Remembered + "%", id);
        database.Execute("UPDATE entity SET body = REPLACE(body, ?, '\"\"') WHERE kind LIKE ?", $"\"{id}\"", Remembered + "%");
    }

    /// <summary>All entities of a kind that are kept, to be read. Whoever wants to change one asks for it by its id.</summary>
    public IReadOnlyList<T> All<T>()
        where T : Entity
    {
        ExpectLock();
        if (complete.Add(typeof(T)))
        {
            foreach (var row in database.Query<Row>("SELECT id, body FROM entity WHERE kind = ?", typeof(T).Name))
                if (!entries.ContainsKey((typeof(T), row.id)) && Read<T>(row) is { } entry)
                    entries[(typeof(T), row.id)] = entry;
        }

        var all = new List<T>();
        foreach (var (key, entry) in entries)
            if (key.Kind == typeof(T) && entry is { IsKept: true, Value: not null })
                all.Add((T)entry.Value);
        return all;
    }

    /// <summary>Remembers all entities of these kinds as they are now, and forgets those of the last time.</summary>
    public void Remember(IReadOnlyCollection<Type> kinds)
    {
        lock (gate)
        {
            Commit(() =>
            {
                database.Execute("DELETE FROM entity WHERE kind LIKE ?", Remembered + "%");
                foreach (var kind in kinds)
                    database.Execute("INSERT INTO entity (kind, id, body) SELECT ?, id, body FROM entity WHERE kind = ?", Remembered + kind.Name, kind.Name);
            });
        }
    }

    /// <summary>Brings back what is remembered, each in the way that it wants.</summary>
    public void Return(IEnumerable<Type> kinds) => Run(() =>
    {
        foreach (var kind in kinds)
        {
            var before = BodiesOf(Remembered + kind.Name);
            var now = BodiesOf(kind.Name);
            foreach (var id in before.Keys.Union(now.Keys))
            {
                var kept = ((IPassing)Make(now.GetValueOrDefault(id), id)).Return(Make(before.GetValueOrDefault(id), id));
                entries[(kind, id)] = touched[(kind, id)] = new Entry { Value = kept, Body = now.GetValueOrDefault(id, ""), IsKept = true };
            }

            Entity Make(string? body, string id) => Restore(kind, id, body ?? "{}");
        }

        Dictionary<string, string> BodiesOf(string kind) => database.Query<Row>("SELECT id, body FROM entity WHERE kind = ?", kind).ToDictionary(static row => row.id, static row => row.body);
    });

    /// <summary>Whether the service is closing down, so that work that is still under way can't be kept.</summary>
    public bool IsClosed { get; private set; }

    /// <summary>What a call was answered before the service began anew.</summary>
    public Receipt? FindReceipt(string id)
    {
        lock (gate)
        {
            return IsClosed ? null : database.Query<Receipt>("SELECT id, made, status, body FROM answer WHERE id = ?", id).FirstOrDefault();
        }
    }

    /// <summary>What was damaged at the start, or since then; null when all is well.</summary>
    public Loss? Loss { get; private set; }

    /// <summary>Something more has turned out to be damaged.</summary>
    public event Action? Lost;

    /// <summary>Ends when the database turns out to be damaged while it is in use.</summary>
    public Task Damaged => damaged.Task;

    public void Dispose()
    {
        lock (gate)
        {
            if (IsClosed)
                return;
            IsClosed = true;
            file?.Close();
            database.Dispose();
        }
    }

    private static string Write(Entity value) => JsonSerializer.Serialize(value, value.GetType(), Format);

    /// <summary>Reads an entity. One that is damaged is set aside, and comes back as the last good copy has it; null when that has none.</summary>
    private Entry? Read<T>(Row row)
        where T : Entity
    {
        try
        {
            return new Entry { Value = Restore(typeof(T), row.id, row.body), Body = row.body, IsKept = true };
        }
        catch (JsonException error)
        {
            var kind = typeof(T).Name;
            options.Tell($"The {kind} {row.id} can't be read: {error.Message}");
            Loss ??= new Loss(file?.CopyTime);
            Lost?.Invoke();
            database.Execute("UPDATE OR REPLACE entity SET kind = ? WHERE kind = ? AND id = ?", StoreFile.SetAside + kind, kind, row.id);
            if (file?.FindInCopy(kind, row.id) is not { } copy || copy == row.body)
                return null;
            database.Execute("INSERT INTO entity (kind, id, body) VALUES (?, ?, ?)", kind, row.id, copy);
            return Read<T>(new Row { id = row.id, body = copy });
        }
    }

    private static Entity Restore(Type kind, string id, string body)
    {
        var value = (Entity?)JsonSerializer.Deserialize(body, kind, Format) ?? throw new JsonException("Nothing is left of it.");
        value.Id = id;
        return value;
    }

    private void ExpectLock()
    {
        if (!gate.IsHeldByCurrentThread)
            throw new InvalidOperationException($"The store is touched outside of {nameof(Run)}.");
    }

    private Entry? Touch<T>(string id)
        where T : Entity
    {
        ExpectLock();
        var key = (typeof(T), id);
        if (!entries.TryGetValue(key, out var entry))
        {
            if (complete.Contains(typeof(T))
                || database.Query<Row>("SELECT id, body FROM entity WHERE kind = ? AND id = ?", typeof(T).Name, id) is not [var row])
                return null;
            if (Read<T>(row) is not { } read)
                return null;
            entries[key] = entry = read;
        }

        touched[key] = entry;
        return entry;
    }

    /// <summary>Puts a value in. Where another one is kept, or was removed just now, it takes that one's place.</summary>
    private T Put<T>(string id, T value, Entry fresh)
        where T : Entity
    {
        value.Id = id;
        var entry = Touch<T>(id) is { IsKept: true } known ? known : fresh;
        entry.Value = value;
        entries[(typeof(T), id)] = touched[(typeof(T), id)] = entry;
        return value;
    }

    private List<Change> Save(Func<Receipt>? receipt)
    {
        var changes = new List<(Type Kind, string Id, string? Body, Entry Entry)>();
        foreach (var ((kind, id), entry) in touched)
        {
            var body = entry.Value is null ? null : Write(entry.Value);
            if (body != entry.Body)
                changes.Add((kind, id, body, entry));
        }

        if (changes.Count > 0)
        {
            Commit(() =>
            {
                foreach (var (kind, id, body, _) in changes)
                {
                    if (body is null)
                        database.Execute("DELETE FROM entity WHERE kind = ? AND id = ?", kind.Name, id);
                    else
                        database.Execute("INSERT OR REPLACE INTO entity (kind, id, body) VALUES (?, ?, ?)", kind.Name, id, body);
                }

                if (receipt?.Invoke() is { } kept)
                    Keep(kept);
            });
            file?.KeepCopy();
        }

        // what came and went within one piece of work is no news
        var news = changes.Where(static change => change.Body is not null || change.Entry.Body.Length > 0)
            .Select(static change => new Change(change.Entry.Value ?? Restore(change.Kind, change.Id, change.Entry.Body), change.Entry.Body)).ToList();
        foreach (var (_, _, body, entry) in changes)
        {
            entry.Body = body ?? "";
            entry.IsKept = true;
        }

        foreach (var (key, entry) in touched)
            if (entry.Value is null)
                entries.Remove(key);
        return news;
    }

    /// <summary>Keeps an answer, and forgets the oldest ones when they are too many: whoever calls without pause mustn't fill the disk.</summary>
    private void Keep(Receipt receipt)
    {
        database.Execute("INSERT OR REPLACE INTO answer (id, made, status, body) VALUES (?, ?, ?, ?)", receipt.Id, receipt.Made, receipt.Status, receipt.Body);

        // the ids of a player's answers all begin with his own and the end of its line
        var player = receipt.Id[..receipt.Id.IndexOf('\n')];
        database.Execute(
            "DELETE FROM answer WHERE id IN (SELECT id FROM answer WHERE id BETWEEN ? AND ? ORDER BY abs(made - ?) LIMIT -1 OFFSET ?)",
            player + '\n',
            player + (char)('\n' + 1),
            receipt.Made,
            MostReceipts);
        if (Environment.TickCount64 < nextCount)
            return;
        nextCount = Environment.TickCount64 + PauseBetweenCounts;
        database.Execute(
            """
            DELETE FROM answer WHERE abs(made - ?) > ? OR id IN
            (SELECT id FROM (SELECT id, sum(length(body)) OVER (ORDER BY length(body) / 5000, abs(made - ?) ROWS UNBOUNDED PRECEDING) AS held FROM answer) WHERE held > ?)
            """,
            receipt.Made,
            ReceiptSeconds,
            receipt.Made,
            MostReceiptBytes);
    }

    /// <summary>
    /// Writes all or nothing. The package has transactions of its own, but takes one whose commit fails for ended: all
    /// later ones are then parts of it, and are lost with it.
    /// </summary>
    private void Commit(Action write)
    {
        database.Execute("BEGIN IMMEDIATE");
        try
        {
            write();
            database.Execute("COMMIT");
        }
        catch
        {
            // some failures have ended it already
            if (SQLitePCL.raw.sqlite3_get_autocommit(database.Handle) == 0)
                database.Execute("ROLLBACK");
            throw;
        }
    }

    /// <summary>Makes undone what the piece of work has changed. What it has only looked at stays in memory, so that refusals cost nothing.</summary>
    private void TakeBack()
    {
        foreach (var (key, entry) in touched)
        {
            if (entry.Value is { } value && Write(value) == entry.Body)
                continue;
            if (entry is { IsKept: true, Body.Length: > 0 })
                entry.Value = Restore(key.Kind, key.Id, entry.Body);
            else
                entries.Remove(key);
        }
    }
}

/// <summary>The answer to a call that has changed something.</summary>
internal sealed class Receipt
{
    /// <summary>The player's id, and on the next lines what he has asked.</summary>
    public string Id { get; set; } = "";

    /// <summary>When, in Unix seconds.</summary>
    public long Made { get; set; }

    public int Status { get; set; }

    public byte[] Body { get; set; } = [];
}
