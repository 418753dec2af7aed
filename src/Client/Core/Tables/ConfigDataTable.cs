using System.Collections;
using System.Globalization;
using System.Reflection;
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>A table of design data, read from tab-separated text.</summary>
public interface IConfigDataTable
{
    void LoadFromAssetPath(string path);

    void Clear();
}

/// <summary>Reads each line of a text into a record: the first cell fills its first public field, and so on. Faulty lines are told and left out.</summary>
public class ConfigDataTable<TDataRecord> : IConfigDataTable
    where TDataRecord : class, new()
{
    private const string missing = "not found or not readable";

    private static readonly FieldInfo[] fields =
        [.. typeof(TDataRecord).GetFields(BindingFlags.Public | BindingFlags.Instance).Where(field => !field.IsDefined(typeof(JsonIgnoreAttribute))).OrderBy(field => field.MetadataToken)];

    // by field, then by value: the records that have it, in the order of the file
    private readonly Dictionary<string, IDictionary> rebuildIndex = [];

    /// <summary>Whether a text was read to its end.</summary>
    public bool isLoaded { get; private set; }

    public List<TDataRecord> Records { get; } = [];

    /// <summary>Reads a file of this profile, or the one that came with the game.</summary>
    public virtual void LoadFromAssetPath(string path)
    {
        if (fields.Length == 0)
            return;
        if (TextAssets.Load(path) is { } text)
            Load(text, $"Load config {path}");
        else
            EngineLog.Info(missing);
    }

    /// <summary>Reads a text that is at hand.</summary>
    public void LoadFromTextAsset(string name, string? text)
    {
        if (text is null)
            EngineLog.Info(missing);
        else
            Load(text, $"Load textasset {name}");
    }

    public virtual void Clear()
    {
        Records.Clear();
        rebuildIndex.Clear();
    }

    /// <summary>Called at the end of each load, to index the fields by which records are looked up.</summary>
    protected virtual void RebuildIndex()
    {
    }

    protected void RebuildIndexByField<TIndex>(string fieldName)
        where TIndex : notnull
    {
        var field = typeof(TDataRecord).GetField(fieldName) ?? throw new MissingFieldException($"Field [{fieldName}] not found");
        var index = new Dictionary<TIndex, List<TDataRecord>>();
        foreach (var record in Records)
            index.GetDefault((TIndex)field.GetValue(record)!).Add(record);
        rebuildIndex[fieldName] = index;
    }

    /// <summary>The first record with a value, or null.</summary>
    public TDataRecord? GetRecordByIndex<TIndex>(string fieldName, TIndex compareValue)
        where TIndex : notnull => GetRecordsByIndex(fieldName, compareValue)?[0];

    /// <summary>All records with a value, or null.</summary>
    public List<TDataRecord>? GetRecordsByIndex<TIndex>(string fieldName, TIndex compareValue)
        where TIndex : notnull =>
        rebuildIndex.GetValueOrDefault(fieldName) is Dictionary<TIndex, List<TDataRecord>> index ? index.GetValueOrDefault(compareValue) : null;

    /// <summary>All records with either value, each once, or null.</summary>
    public List<TDataRecord>? GetRecordsEvent<TIndex>(string fieldName, TIndex compareValue, TIndex compareValue2)
        where TIndex : notnull
    {
        List<TDataRecord> found = [.. (GetRecordsByIndex(fieldName, compareValue) ?? []).Union(GetRecordsByIndex(fieldName, compareValue2) ?? [])];
        return found.Count > 0 ? found : null;
    }

    private static bool ConvertData(string cell, Type type, out object? value)
    {
        value = null;
        if (type == typeof(string))
            value = cell.Replace("\\n", "\n");
        else if (type.IsEnum)
            value = cell.Length == 0 ? Enum.GetValues(type).GetValue(0) : IsName(cell) && Enum.TryParse(type, cell, ignoreCase: true, out var member) ? member : null;
        else if (type == typeof(bool))
            value = cell is "0" or "1" ? cell == "1" : bool.TryParse(cell, out var flag) ? flag : null;
        else if (type == typeof(short))
            value = short.TryParse(cell, CultureInfo.InvariantCulture, out var number) ? number : null;
        else if (type == typeof(int))
            value = int.TryParse(cell, CultureInfo.InvariantCulture, out var number) ? number : null;
        else if (type == typeof(long))
            value = long.TryParse(cell, CultureInfo.InvariantCulture, out var number) ? number : null;
        else if (type == typeof(float))
            value = float.TryParse(cell, CultureInfo.InvariantCulture, out var number) ? number : null;
        else if (type == typeof(double))
            value = double.TryParse(cell, CultureInfo.InvariantCulture, out var number) ? number : null;
        else if (type == typeof(decimal))
            value = decimal.TryParse(cell, CultureInfo.InvariantCulture, out var number) ? number : null;
        else if (type == typeof(DateTime))
            value = DateTime.TryParseExact(cell, "yyyy-MM-dd HH:mm:ss,fff", CultureInfo.InvariantCulture, DateTimeStyles.None, out var date) ? date : null;
        return value is not null;
    }

    // numbers would be accepted too
    private static bool IsName(string cell) => cell.AsSpan().Trim() is [var first, ..] && (char.IsLetter(first) || first == '_') && !cell.Contains(',');

    private void Load(string text, string told)
    {
        using var lines = new StringReader(text);
        lines.ReadLine();
        for (var number = 1; lines.ReadLine() is { } line; number++)
        {
            var cells = line.Split('\t');
            if (cells.Length < fields.Length)
                EngineLog.Error($"{told} line {number} error {cells.Length},{fields.Length}");
            else if (Read(cells) is { } record)
                Records.Add(record);
            else
                EngineLog.Error($"{told} line {number} error");
        }

        RebuildIndex();
        isLoaded = true;
    }

    private static TDataRecord? Read(string[] cells)
    {
        var record = new TDataRecord();
        for (var i = 0; i < fields.Length; i++)
        {
            if (!ConvertData(cells[i], fields[i].FieldType, out var value))
                return null;
            fields[i].SetValue(record, value);
        }

        return record;
    }
}
