using System.Globalization;
using System.Text.RegularExpressions;
using Newtonsoft.Json;
using SQLite;

namespace Duskhollow;

/// <summary>
/// A document database: keeps records as JSON in one SQLite file, a table for each class. May be used from several threads. Nothing
/// here throws: what fails is logged and answered with false, nothing or an empty list.
/// </summary>
/// <remarks>A filter is made of conditions such as "time &lt; ?", joined by AND. Each "?" stands for the next of the values.</remarks>
public sealed partial class DocumentDbContext(string path)
{
    private const string TAG = nameof(DocumentDbContext);
    private const string DateFormat = "yyyy-MM-ddTHH:mm:ss.fffffffZ";

    // all dates in one zone and one length, so that they sort as texts
    private static readonly JsonSerializerSettings format = new() { DateTimeZoneHandling = DateTimeZoneHandling.Utc, DateFormatString = DateFormat };
    private static readonly JsonSerializerSettings local = new() { DateTimeZoneHandling = DateTimeZoneHandling.Local };

    private readonly Lock turn = new();
    private readonly HashSet<string> made = [];
    private SQLiteConnection? database;

    public string DatabaseType => "Document";

    public void Connect()
    {
        lock (turn)
        {
            try
            {
                database = Open();
            }
            catch (SQLiteException error)
            {
                Log.Error(TAG, $"Connect failed: {error.Message}");
            }
        }
    }

    public void Disconnect()
    {
        lock (turn)
        {
            if (database is null)
                return;
            KeepCopy();
            database.Dispose();
            database = null;
            made.Clear();
        }
    }

    /// <summary>Adds a record; true when it is a new one.</summary>
    /// <param name="isUpsert">Whether it may replace one with the same key.</param>
    public bool Insert<T>(T value, bool isUpsert)
        where T : BaseEntity => Try(
        database =>
        {
            var (table, json) = (Table<T>(), JsonConvert.SerializeObject(value, format));
            if (!isUpsert)
                return database.Execute($"INSERT INTO {table} VALUES (?, ?)", value.id, json) > 0;
            if (database.Execute($"INSERT OR IGNORE INTO {table} VALUES (?, ?)", value.id, json) > 0)
                return true;
            database.Execute($"UPDATE {table} SET json = ? WHERE id = ?", json, value.id);
            return false;
        },
        false,
        message => $"Insert: table={typeof(T).Name}, item id={value.id} and item={Utilities.LogJson(value)} have error msg={message}");

    /// <summary>Replaces a record; false when there is none with its key.</summary>
    public bool Update<T>(T value)
        where T : BaseEntity => Try(
        database => database.Execute($"UPDATE {Table<T>()} SET json = ? WHERE id = ?", JsonConvert.SerializeObject(value, format), value.id) > 0,
        false,
        message => $"Update: table={typeof(T).Name} and item id={value.id} have error msg={message}");

    public bool Delete<T>(T value)
        where T : BaseEntity => Delete<T>(value.id);

    public bool Delete<T>(string id)
        where T : BaseEntity => Try(
        database => database.Execute($"DELETE FROM {Table<T>()} WHERE id = ?", id) > 0,
        false,
        message => $"Delete: table={typeof(T).Name}, item id={id} have error msg={message}");

    public bool DeleteAll<T>()
        where T : BaseEntity => Try(
        database => database.Execute($"DELETE FROM {Table<T>()}") > 0,
        false,
        static message => $"DeleteAll: table={typeof(T).Name} have error msg={message}");

    public T? FindById<T>(string id)
        where T : BaseEntity => Try(
        database => Read<T>(database.Query<Document>($"SELECT json FROM {Table<T>()} WHERE id = ?", id)).FirstOrDefault(),
        null,
        message => $"FindById type={typeof(T).Name} and id={id} error with msg={message}");

    /// <summary>All records that fit, in the order of their keys.</summary>
    public List<T> Find<T>(string filter, IReadOnlyList<object> args)
        where T : BaseEntity => Find<T>(filter, args, "", -1);

    /// <summary>The first records that fit, those with the highest value of a field first.</summary>
    /// <param name="sort">The field; empty for the order of the keys.</param>
    public List<T> Find<T>(string filter, IReadOnlyList<object> args, string sort, int limit)
        where T : BaseEntity => Try(
        database =>
        {
            var table = Table<T>();
            var conditions = filter == "" ? "" : " WHERE " + string.Join(" AND ", filter.Split(" AND ").Select(Condition<T>));
            if (sort != "" && made.Add($"{table}.{sort}"))
                database.Execute($"CREATE INDEX IF NOT EXISTS {typeof(T).Name}_{sort} ON {table} ({Field<T>(sort)})");
            var order = sort == "" ? "id" : Field<T>(sort) + " DESC";
            return Read<T>(database.Query<Document>($"SELECT json FROM {table}{conditions} ORDER BY {order} LIMIT ?", [.. args.Select(Value), limit]));
        },
        [],
        message => $"Find type={typeof(T).Name} and query={filter} error with msg={message}");

    // only names of the record's own fields become a part of a command
    private static string Field<T>(string name) =>
        typeof(T).GetProperty(name) is { } field ? $"json_extract(json, '$.{field.Name}')" : throw new ArgumentException($"{typeof(T).Name} has no {name}");

    private static string Condition<T>(string text) =>
        OneCondition().Match(text) is { Success: true } found
            ? $"{Field<T>(found.Groups["field"].Value)} {found.Groups["sign"].Value} ?"
            : throw new ArgumentException($"'{text}' is no condition");

    private static object Value(object value) => value switch
    {
        DateTime date => date.ToUniversalTime().ToString(DateFormat, CultureInfo.InvariantCulture),
        Enum word => Convert.ToInt32(word, CultureInfo.InvariantCulture),
        _ => value,
    };

    private static List<T> Read<T>(List<Document> documents)
    {
        var records = new List<T>(documents.Count);
        foreach (var document in documents)
            try
            {
                records.Add(JsonConvert.DeserializeObject<T>(document.json, local)!);
            }
            catch (JsonException error)
            {
                // the others are still good
                Log.Error(TAG, $"a {typeof(T).Name} can't be read: {error.GetType().Name}");
            }

        return records;
    }

    private SQLiteConnection Open()
    {
        if (OpenSound(path) is { } sound)
            return sound;
        // its journal must not be taken for the copy's
        foreach (var part in (string[])["-wal", "-shm"])
            File.Delete(path + part);
        Platform.Current.Losses.Enqueue(SafeFile.TakeCopy(path, new InvalidDataException("it is damaged")));
        if (OpenSound(path) is { } copy)
            return copy;
        File.Delete(path);
        return OpenSound(path) ?? throw SQLiteException.New(SQLite3.Result.Corrupt, "the disk damages what is written to it");
    }

    /// <summary>Opens the file; null when it is damaged.</summary>
    private static SQLiteConnection? OpenSound(string path)
    {
        var connection = new SQLiteConnection(path);
        try
        {
            connection.EnableWriteAheadLogging();
            connection.Execute("PRAGMA synchronous = NORMAL");
            if (connection.ExecuteScalar<string>("PRAGMA quick_check(1)") == "ok")
                return connection;
        }
        catch (SQLiteException error) when (error.Result is SQLite3.Result.NonDBFile or SQLite3.Result.Corrupt)
        {
            // so it is
        }
        catch
        {
            connection.Dispose();
            throw;
        }

        connection.Dispose();
        return null;
    }

    private void KeepCopy()
    {
        var beside = SafeFile.CopyOf(path) + ".new";
        try
        {
            File.Delete(beside);
            database!.Backup(beside);
            using var made = OpenSound(beside);
            made?.Dispose();
            if (made is not null)
                File.Move(beside, SafeFile.CopyOf(path), overwrite: true);
        }
        catch (Exception error) when (error is SQLiteException or IOException or UnauthorizedAccessException)
        {
            Log.Warning(TAG, $"{Path.GetFileName(path)} can't be copied: {error.Message}");
        }
    }

    private string Table<T>()
    {
        var name = $"\"{typeof(T).Name}\"";
        if (made.Add(name))
            database!.Execute($"CREATE TABLE IF NOT EXISTS {name} (id TEXT PRIMARY KEY, json TEXT NOT NULL) WITHOUT ROWID");
        return name;
    }

    private TAnswer Try<TAnswer>(Func<SQLiteConnection, TAnswer> work, TAnswer otherwise, Func<string, string> tell)
    {
        lock (turn)
        {
            try
            {
                return work(database ?? throw new InvalidOperationException("database null"));
            }
            catch (Exception error)
            {
                Log.Error(TAG, tell(error.Message));
                return otherwise;
            }
        }
    }

    [GeneratedRegex(@"^\s*(?<field>\w+) (?<sign>=|<|>|<=|>=) \?\s*$")]
    private static partial Regex OneCondition();

    private sealed class Document
    {
        public string json { get; set; } = "";
    }
}
