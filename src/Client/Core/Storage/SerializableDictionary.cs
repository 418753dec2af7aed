using System.Collections;

namespace Duskhollow;

/// <summary>Things found by exactly their own type. They are authored as a list; the lookup is made after loading.</summary>
public sealed class SerializableDictionary<TValue>
    where TValue : class
{
    private readonly Dictionary<Type, TValue> _dictValue = [];

    /// <summary>What was authored.</summary>
    public List<KeyValueEntry> entries { get; set; } = [];

    public bool Contain(Type type) => _dictValue.ContainsKey(type);

    public TValue Get(Type type) => _dictValue.TryGetValue(type, out var value) ? value : throw new KeyNotFoundException($"Not Contain Type {type}");

    /// <summary>Adds a thing for this run; the first of a type stays.</summary>
    public void Add(TValue value) => _dictValue.TryAdd(value.GetType(), value);

    /// <summary>Warns of types that are there twice.</summary>
    public void OnBeforeSave() => Duplicates.Report(GetType(), entries.Select(entry => entry.value.GetType()));

    /// <summary>Makes the lookup. A type that comes twice ends it.</summary>
    public void OnAfterLoad()
    {
        _dictValue.Clear();
        foreach (var entry in entries)
            _dictValue.Add(entry.value.GetType(), entry.value);
    }

    public sealed record KeyValueEntry(TValue value);
}

/// <summary>A map that is authored as a list of pairs.</summary>
public sealed class SerializableDictionary<TKey, TValue> : IEnumerable<KeyValuePair<TKey, TValue>>
    where TKey : notnull
{
    private readonly Dictionary<TKey, TValue> _dictValue = [];

    /// <summary>What was authored.</summary>
    public List<KeyValueEntry> _lsEntry { get; set; } = [];

    public bool Contain(TKey key) => _dictValue.ContainsKey(key);

    public TValue Get(TKey key) => _dictValue.TryGetValue(key, out var value) ? value : throw new KeyNotFoundException($"Not Contain Key {key}");

    /// <summary>Adds a pair for this run; the first of a key stays.</summary>
    public void Add(TKey key, TValue value) => _dictValue.TryAdd(key, value);

    /// <summary>Warns of keys that are there twice.</summary>
    public void OnBeforeSave() => Duplicates.Report(GetType(), _lsEntry.Select(entry => entry.key));

    /// <summary>Makes the lookup. A key that comes twice ends it.</summary>
    public void OnAfterLoad()
    {
        _dictValue.Clear();
        foreach (var entry in _lsEntry)
            _dictValue.Add(entry.key, entry.value);
    }

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => _dictValue.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public sealed record KeyValueEntry(TKey key, TValue value);
}

file static class Duplicates
{
    public static void Report<T>(Type dictionary, IEnumerable<T> keys)
    {
        var groups = keys.GroupBy(key => key).Where(group => group.Count() > 1)
            .Select(group => $"{{ Element = {group.Key}, Count = {group.Count()} }}").ToList();
        if (groups.Count > 0)
            EngineLog.Error($"Warning {dictionary} keys has duplicates {string.Join(", ", groups)}");
    }
}
