namespace Duskhollow;

/// <summary>Switches for experiments. Until the service is ready, every one of them is off.</summary>
public sealed class RemoteConfigManager : Component
{
    private IRemoteConfigService? _service;
    private bool _isInitialized;

    /// <summary>Starts the service. It may be a while until its values are there.</summary>
    public void Init()
    {
        _service = new FirebaseRemoteConfigService();
        _service.Init(new Dictionary<string, object>());
        _isInitialized = true;
    }

    /// <summary>The value of a key as text, yes or no, long or double; the type's default when there is none.</summary>
    public T? GetValue<T>(string key) => _isInitialized ? _service!.GetValue<T>(key) : default;
}

/// <summary>A service with values by key.</summary>
public interface IRemoteConfigService
{
    void Init(IReadOnlyDictionary<string, object>? defaults);

    void FetchFromServer();

    T? GetValue<T>(string key);
}
