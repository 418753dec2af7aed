namespace Duskhollow;

/// <summary>The hosts to which a call turns when the usual one can't be reached.</summary>
public sealed class ProxyHostSetting
{
    private const string env = "prod";

    /// <summary>Whether a backup host that answers 502 is given up for the next one.</summary>
    public bool isAllowSwitchWhen502 { get; set; } = true;

    /// <summary>By environment and edition.</summary>
    public Dictionary<string, Dictionary<string, List<string>>> dictProxyHostByEnv2 { get; set; } = new()
    {
        ["dev"] = Editions<List<string>>(["backup-1.dev.duskhollow.example"]),
        [env] = Editions<List<string>>(["backup-1.duskhollow.example", "backup-2.duskhollow.example"]),
    };

    /// <summary>By environment, edition and service: "api", "mmk" and "chat".</summary>
    public Dictionary<string, Dictionary<string, Dictionary<string, ListServiceProxyHost>>> dictProxyHostByEnv { get; set; } = new()
    {
        ["dev"] = Services("dev.duskhollow.example"),
        [env] = Services("duskhollow.example"),
    };

    /// <summary>The backup hosts of this edition; empty when there are none.</summary>
    public List<string> GetListProxyHost()
    {
        if (!dictProxyHostByEnv2.TryGetValue(env, out var byEdition))
            Log.Error(nameof(ProxyHostSetting), $"GetListProxyHostByService: no setting for env={env}");
        else if (!byEdition.TryGetValue(Platform.Current.Deployment.PackageId, out var hosts))
            Log.Error(nameof(ProxyHostSetting), $"GetListProxyHostByService: no setting for bundleId={Platform.Current.Deployment.PackageId}");
        else
            return hosts;
        return [];
    }

    internal static Dictionary<string, T> Editions<T>(T value) => new()
    {
        [Deployment.MainEdition] = value,
        [Deployment.SecondEdition] = value,
        [Deployment.ThaiEdition] = value,
    };

    private static Dictionary<string, Dictionary<string, ListServiceProxyHost>> Services(string domain) =>
        Editions(new Dictionary<string, ListServiceProxyHost>
        {
            ["api"] = [$"api-1.{domain}", $"api-2.{domain}"],
            ["mmk"] = [$"mmk-1.{domain}", $"mmk-2.{domain}"],
            ["chat"] = [$"chat-1.{domain}", $"chat-2.{domain}"],
        });
}

/// <summary>The hosts of one service.</summary>
public sealed class ListServiceProxyHost : List<string>;

/// <summary>How the connection to a match is kept.</summary>
public sealed class HubTechnicalSetting
{
    private const string env = "prod";

    public int pingIntervalInMs { get; set; } = 5000;
    public int pingTimeoutIntervalInMs { get; set; } = 6000;
    public int connectTimeoutInMs { get; set; } = 10000;
    public int reconnectMaxRetry { get; set; } = 8;
    public int reconnectRetryDelayInMs { get; set; } = 5000;

    /// <summary>Backup hosts by environment, edition and category: "blue", "green" and "dev".</summary>
    public Dictionary<string, Dictionary<string, Dictionary<string, List<string>>>> dictProxyHostByEnv { get; set; } = new()
    {
        ["dev"] = Categories("dev.duskhollow.example"),
        [env] = Categories("duskhollow.example"),
    };

    /// <summary>The backup hosts of this edition for a category; empty when there are none.</summary>
    public List<string> GetListProxyHost(string? category)
    {
        if (string.IsNullOrEmpty(category))
            return [];
        var edition = Platform.Current.Deployment.PackageId;
        if (!dictProxyHostByEnv.TryGetValue(env, out var byEdition))
            Log.Error(nameof(HubTechnicalSetting), $"GetListProxyHost: no setting for env={env}");
        else if (!byEdition.TryGetValue(edition, out var byCategory))
            Log.Error(nameof(HubTechnicalSetting), $"GetListProxyHost: no setting for bundleId={edition}");
        else if (!byCategory.TryGetValue(category, out var hosts))
            Log.Error(nameof(HubTechnicalSetting), $"GetListProxyHost: no setting for category={category} env={env} bundleId={edition}");
        else
            return hosts;
        return [];
    }

    private static Dictionary<string, Dictionary<string, List<string>>> Categories(string domain) =>
        ProxyHostSetting.Editions(new Dictionary<string, List<string>>
        {
            ["blue"] = [$"hub-blue-1.{domain}", $"hub-blue-2.{domain}"],
            ["green"] = [$"hub-green-1.{domain}", $"hub-green-2.{domain}"],
            ["dev"] = [$"hub-dev-1.{domain}", $"hub-dev-2.{domain}"],
        });
}

/// <summary>Whether the way to the service is measured before a match is looked for.</summary>
public sealed class NetworkLatencySetting
{
    public bool isEnableVerifyNetworkLatency { get; set; }
    public int pingServerTimeoutInSeconds { get; set; } = 12;

    /// <summary>Milliseconds from which the connection counts as bad.</summary>
    public int badLatency { get; set; } = 200;
    public string pingHost { get; set; } = "duskhollow.example";
}
