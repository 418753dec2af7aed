using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>Remote configuration: a service that keeps values for experiments. All of it may take long or fail.</summary>
public interface IRemoteValues
{
    /// <summary>Gets ready; false when the service can't be used here.</summary>
    Task<bool> Prepare();

    Task SetDefaults(IReadOnlyDictionary<string, object> defaults);

    /// <summary>Asks for new values, unless those at hand are younger than this.</summary>
    Task Fetch(TimeSpan cacheExpiration);

    /// <summary>From now on the values that were fetched count.</summary>
    Task Activate();

    /// <summary>A text, a number, yes or no; null for a key without a value.</summary>
    object? Get(string key);
}

/// <summary>Takes the values from a file of this profile, so that a developer can set them.</summary>
/// <param name="usual">What counts without such a file.</param>
public sealed class LocalRemoteValues(string path, Dictionary<string, object>? usual = null) : IRemoteValues
{
    /// <summary>What players have: their home grows with them, day after day.</summary>
    public static readonly Dictionary<string, object> ForPlayers = new() { [RemoteConfigName.ENABLE_UNLOCK_FEATURE] = true };

    private IReadOnlyDictionary<string, object> defaults = new Dictionary<string, object>();
    private Dictionary<string, object> fetched = [];
    private Dictionary<string, object> active = [];

    public Task<bool> Prepare() => Task.FromResult(true);

    public Task SetDefaults(IReadOnlyDictionary<string, object> defaults)
    {
        this.defaults = defaults;
        return Task.CompletedTask;
    }

    public async Task Fetch(TimeSpan cacheExpiration)
    {
        fetched = File.Exists(path) ? JsonConvert.DeserializeObject<Dictionary<string, object>>(await File.ReadAllTextAsync(path)) ?? [] : usual ?? [];
    }

    public Task Activate()
    {
        active = fetched;
        return Task.CompletedTask;
    }

    public object? Get(string key) => active.GetValueOrDefault(key) ?? defaults.GetValueOrDefault(key);
}
