namespace Duskhollow;

/// <summary>What was downloaded for the signed-in player, one value for each type of record.</summary>
public static class GlobalData
{
    private static readonly Dictionary<Type, object?> _singletonCache = [];
    private static readonly Dictionary<string, object> _generalCache = [];

    /// <summary>Told the type of each record that was stored.</summary>
    public static event Action<Type>? OnGlobalDataUpdated;

    /// <summary>The record of exactly this type, or nothing.</summary>
    public static T? Get<T>() => _singletonCache.GetValueOrDefault(typeof(T)) is { } data && data.GetType() == typeof(T) ? (T)data : default;

    public static void Set<T>(T? data)
    {
        _singletonCache[typeof(T)] = data;
        OnGlobalDataUpdated?.Invoke(typeof(T));
    }

    public static object? GetCache(string key) => _generalCache.GetValueOrDefault(key);

    public static void AddGeneralCache(string key, object data) => _generalCache[key] = data;

    /// <summary>Forgets everything, without telling anybody.</summary>
    public static void ClearCache()
    {
        _singletonCache.Clear();
        _generalCache.Clear();
    }
}
