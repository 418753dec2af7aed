/*
 * Fetches remote values in the background and hands them out by key. Init starts SetUp, which
 * prepares the platform's service, stores it in _instance, sets the defaults and then fetches.
 * Failures are logged and not passed on, so callers of GetValue just see the type's default.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Speaks with the service that <see cref="Platform.RemoteValues"/> names.</summary>
public sealed class FirebaseRemoteConfigService : IRemoteConfigService
{
    private const string TAG = "FirebaseRemoteConfigService";

    private static readonly TimeSpan expireTime = TimeSpan.FromHours(12);

    /// <summary>
    /// Null until Prepare has succeeded, and for good if it fails; GetValue and Fetch both check
    /// for that.
    /// </summary>
    private IRemoteValues? _instance;

    /// <summary>Sets the service up and returns at once.</summary>
    public void Init(IReadOnlyDictionary<string, object>? defaults) => SetUp(defaults ?? new Dictionary<string, object>()).Forget();

    /// <summary>Gets the newest values; they count as soon as they are here.</summary>
    public void FetchFromServer() => Fetch().Forget();

    public T? GetValue<T>(string key)
    {
        try
        {
            // The throw lands in the catch below, so an early call logs a warning and returns
            // default.
            var value = (_instance ?? throw new InvalidOperationException("the service isn't ready")).Get(key);
            // Other types, int among them, get default even if the key has a value. The invariant
            // culture reads "0.5" alike on every device.
            return typeof(T) == typeof(string) || typeof(T) == typeof(bool) || typeof(T) == typeof(long) || typeof(T) == typeof(double)
                ? value is null ? default : (T)Convert.ChangeType(value, typeof(T), CultureInfo.InvariantCulture)
                : default;
        }
        catch (Exception error)
        {
            Log.Warning(TAG, $"Get Value {key} failed with exception: {error.Message}");
            return default;
        }
    }

    private async Task SetUp(IReadOnlyDictionary<string, object> defaults)
    {
        var service = Platform.Current.RemoteValues;
        try
        {
            if (!await service.Prepare())
                return;
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"Init failed ex={error.Message}");
            return;
        }

        TrackingService.SetupAfterFirebaseInitialized();
        // Set before the defaults, so values can be read and fetched later even if SetDefaults
        // fails; only the first fetch is skipped then.
        _instance = service;
        try
        {
            await service.SetDefaults(defaults);
        }
        catch (Exception)
        {
            Log.Error(TAG, "Failed to set Firebase Remote Config defaults");
            return;
        }

        FetchFromServer();
    }

    private async Task Fetch()
    {
        if (_instance is null)
        {
            Log.Error(TAG, "FetchFromServer: Service is not initialized");
            return;
        }

        try
        {
            await _instance.Fetch(expireTime);
            // Fetched values take effect only once activated. If Fetch throws, this is skipped and
            // the earlier values stay.
            await _instance.Activate();
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"FetchFromServer: failed with exeception={error.Message}");
        }
    }
}
