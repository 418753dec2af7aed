namespace Duskhollow;

/// <summary>One call of the game service while it is being built and sent. The same request goes through all tries and hosts of its call.</summary>
public sealed class HttpRequest
{
    /// <summary>Tells the rest of the game that a backup host works; gets its place in the host list.</summary>
    public static SwitchToProxyDelegate? OnSwitchToProxy;

    /// <summary>Once a backup host has answered, every request goes to it until the program ends.</summary>
    public static bool IsSwitchToProxy;

    /// <summary>Place of the backup host in use in the host list.</summary>
    public static int proxyIndex = -1;

    /// <summary>The full address; a backup host changes it, and <see cref="GetFinalUrl"/> extends it.</summary>
    public string url = "";

    /// <summary>Scheme and host that the call is meant for, also when a backup host is asked.</summary>
    public string urlHost = "";

    /// <summary>The path below the host, which is the same on every host.</summary>
    public string urlParam = "";

    public bool isUseBackupUrl;

    /// <summary>A <see cref="PlayfabApiCode"/>: chooses the time-out and names the call in error dialogs.</summary>
    public int apiCode;

    public Method method;

    public Purpose purpose;

    public string identity = "anonymous";

    public readonly Dictionary<string, string?> header = new(StringComparer.OrdinalIgnoreCase);

    public readonly List<(string Key, byte[] Value)> form = [];

    public readonly List<FormSection> multipartForm = [];

    public Dictionary<string, object?> body = [];

    /// <summary>A finished query text, "?" included.</summary>
    public string param = "";

    /// <summary>One more step of the path.</summary>
    public string query = "";

    public bool isAuthenticated;

    /// <summary>Sets something that its neighbours below the same address can set otherwise, or undo.</summary>
    public bool isSetting;

    /// <summary>Only looks, or is about something that soon ends: its answer is worth nothing to whoever asks again.</summary>
    public bool isFleeting;

    /// <summary>The caller tells the player about a failure itself. Only such calls move on to a backup host.</summary>
    public bool isSkipErrorHandler;

    private HttpRequest()
    {
    }

    public enum Method
    {
        GET,
        POST,
        PUT,
        DELETE,
    }

    public enum Purpose
    {
        Connect,
        Access,
    }

    /// <summary>Begins a request, as a rule with the headers that tell the device and the program.</summary>
    public static HttpRequest Create(Method method, int apiCode, bool shouldAddDeviceHeader)
    {
        var request = new HttpRequest { method = method, apiCode = apiCode };
        return shouldAddDeviceHeader
            ? request
                .AddHeader("x-vlm-deviceid", DeviceInfo.DeviceId)
                .AddHeader("x-vlm-platform", "android")
                .AddHeader("x-vlm-model", DeviceInfo.DeviceName)
                .AddHeader("x-vlm-version", DeviceInfo.Version)
                .AddHeader("x-vlm-app", DeviceInfo.BundleId)
            : request;
    }

    /// <summary>The address with its query; asking again changes nothing.</summary>
    public string GetFinalUrl()
    {
        if (param != "" && !url.Contains(param))
            url += param;
        if (query != "" && !url.Contains(query))
            url += "/" + query;
        return url;
    }
}

/// <summary>One part of a multipart form: a value, or a file when it has a name.</summary>
public sealed record FormSection(string Key, byte[] Data, string? FileName = null, string? FileType = null);

/// <summary>Gets the place of the backup host that requests have switched to.</summary>
public delegate void SwitchToProxyDelegate(int proxyIndex);
