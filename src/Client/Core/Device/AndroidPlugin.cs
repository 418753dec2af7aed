/*
 * Passes questions about the device, its storage and its sound to the platform's native plug-in by
 * method name. Initialize fetches the plug-in and has to run first; until then each question ends
 * in its fallback value. The public methods are thin: they hand a method name and a fallback to
 * Ask, which makes the call, casts the answer and turns an exception into a log entry plus that
 * fallback. System level, system version and device model are remembered after the first good
 * answer, while sizes and the headset are asked for anew each time.
 */
namespace Duskhollow;

/// <summary>Asks the half of the game that is written for this system. Whatever goes wrong there is logged, and the caller gets an answer in any case.</summary>
public sealed class AndroidPlugin : Component
{
    private const string TAG = "VelmoraAndroidPlugin";
    /// <summary>
    /// These names reach the plug-in as plain text, so the compiler doesn't notice a misspelt one.
    /// </summary>
    private const string INIT_PLUGIN_METHOD = "Init";
    private const string UNINIT_PLUGIN_METHOD = "UnInitialize";
    private const string SET_AUDIO_SETTING_METHOD = "SetupAudio";
    private const string GET_SDK_VERSION_METHOD = "GetSDKVersion";
    private const string GET_ANDROID_VERSION_METHOD = "GetOSVersion";
    private const string GET_DEVICE_MODEL_METHOD = "GetDeviceModel";
    private const string IS_HEADSET_CONNECTED_METHOD = "IsHeadsetConnected";
    private const string OPEN_APP_SETTING_METHOD = "OpenAppSetting";
    private const string GET_PRIMARY_TOTAL_SIZE_METHOD = "GetPrimaryTotalSizeInGb";
    private const string GET_PRIMARY_FREE_SIZE_METHOD = "GetPrimaryFreeSizeInGb";
    private const string GET_EXTERNAL_TOTAL_SIZE_METHOD = "GetListExternalTotalSizeInGb";
    private const string GET_EXTERNAL_FREE_SIZE_METHOD = "GetListExternalFreeSizeInGb";
    private const string GET_FILE_SIZE_METHOD = "GetFileSizeInMb";

    private INativePlugin? _plugin;
    /// <summary>
    /// -1 and the empty texts below mean "not known yet" and are also the fallbacks, so a failed
    /// question isn't remembered: after -1 the next call asks again, after 30 it doesn't.
    /// </summary>
    private int _androidSdk = -1;
    private string _androidVersion = "";
    private string _deviceModel = "";

    public void Initialize()
    {
        Log.Info(TAG, "Initialize " + Platform.Current.NativePlugin.GetType().FullName);
        try
        {
            // Kept before Init is called: if Init throws, later questions still go to the plug-in.
            _plugin = Platform.Current.NativePlugin;
            _plugin.Call(INIT_PLUGIN_METHOD);
        }
        catch (Exception error)
        {
            Log.Info(TAG, "Initialize failed " + error.Message);
        }
    }

    public void UnInitialize() => Ask<object?>(nameof(UnInitialize), UNINIT_PLUGIN_METHOD, null);

    /// <summary>Gets the sound ready for talking.</summary>
    public void SetAudioSettingForVivox() => Ask<object?>(nameof(SetAudioSettingForVivox), SET_AUDIO_SETTING_METHOD, null);

    /// <summary>The level of the system's rules; -1 when it can't be read.</summary>
    public int GetAndroidSdk() => _androidSdk != -1 ? _androidSdk : _androidSdk = Ask(nameof(GetAndroidSdk), GET_SDK_VERSION_METHOD, -1);

    public string GetAndroidVersion() => _androidVersion != "" ? _androidVersion : _androidVersion = Ask(nameof(GetAndroidVersion), GET_ANDROID_VERSION_METHOD, "");

    public string GetDeviceModel() => _deviceModel != "" ? _deviceModel : _deviceModel = Ask(nameof(GetDeviceModel), GET_DEVICE_MODEL_METHOD, "");

    /// <summary>
    /// False can also mean that the question failed.
    /// </summary>
    public bool IsHeadsetConnected() => Ask(nameof(IsHeadsetConnected), IS_HEADSET_CONNECTED_METHOD, false);

    /// <summary>Opens the page on which the player decides what the game may do.</summary>
    public void OpenAppSetting() => Ask<object?>(nameof(OpenAppSetting), OPEN_APP_SETTING_METHOD, null);

    /// <summary>-1 when it can't be read, as for all sizes.</summary>
    public float GetPrimaryTotalSizeInGb() => Ask(nameof(GetPrimaryTotalSizeInGb), GET_PRIMARY_TOTAL_SIZE_METHOD, -1f);

    public float GetPrimaryFreeSizeInGb() => Ask(nameof(GetPrimaryFreeSizeInGb), GET_PRIMARY_FREE_SIZE_METHOD, -1f);

    /// <summary>
    /// A failure gives an empty list here, not -1, and a new one for each call, so callers don't
    /// share it.
    /// </summary>
    public List<float> GetListExternalTotalSizeInGb() => Ask(nameof(GetListExternalTotalSizeInGb), GET_EXTERNAL_TOTAL_SIZE_METHOD, new List<float>());

    public List<float> GetListExternalFreeSizeInGb() => Ask(nameof(GetListExternalFreeSizeInGb), GET_EXTERNAL_FREE_SIZE_METHOD, new List<float>());

    public float GetFileSizeInMb(string filePath) => Ask(nameof(GetFileSizeInMb), GET_FILE_SIZE_METHOD, -1f, filePath);

    protected override void OnDestroyed() => UnInitialize();

    /// <summary>
    /// The cast is inside the try as well, and unboxing needs the exact type: a boxed int 5 where a
    /// float is expected throws, and the caller gets -1. The operation serves only the log.
    /// </summary>
    private T Ask<T>(string operation, string method, T otherwise, params object?[] arguments)
    {
        try
        {
            return (T)(_plugin ?? throw new InvalidOperationException("there is no plug-in")).Call(method, arguments)!;
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"{operation} failed {error.Message}");
            return otherwise;
        }
    }
}
