using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>What differs between the places where the game is offered: editions, addresses, links. Secrets come from the file alone.</summary>
public sealed record Deployment
{
    /// <summary>The package ids of the three editions.</summary>
    public const string MainEdition = "com.duskhollow.village";

    public const string SecondEdition = "com.duskhollow.world";

    public const string ThaiEdition = "com.duskhollow.thai";

    /// <summary>Which edition this program is.</summary>
    public string PackageId { get; init; } = MainEdition;

    public string Version { get; init; } = "1.0.0";

    /// <summary>Whether a minimised game pauses, as one in a phone's background does. On a desktop it plays on: a match doesn't wait.</summary>
    public bool PausesWhenMinimised { get; init; }

    /// <summary>The page on which this edition can be had and rated.</summary>
    public string StorePage { get; init; } = "https://duskhollow.example/get";

    /// <summary>The page to which the support button leads; {0} takes the report.</summary>
    public string SupportLink { get; init; } = "https://duskhollow.example/help?text={0}";

    /// <summary>The community's page for a server code; "EN" is for everybody else.</summary>
    public IReadOnlyDictionary<string, string> FanPages { get; init; } = new Dictionary<string, string>
    {
        ["VI"] = "https://duskhollow.example/vi",
        ["TH"] = "https://duskhollow.example/th",
        ["EN"] = "https://duskhollow.example/en",
    };

    /// <summary>Keys of the three calls that are made without a ticket, by the call's name.</summary>
    public IReadOnlyDictionary<string, string> FunctionKeys { get; init; } = new Dictionary<string, string>();

    public ApiGatewaySetting Gateway { get; init; } = new();

    /// <summary>Whether the short cuts for developers can be reached.</summary>
    public bool DeveloperTools { get; init; }

    /// <summary>Reads the settings, or takes the built-in ones when there is no file.</summary>
    public static Deployment Load(string path) =>
        File.Exists(path) ? JsonConvert.DeserializeObject<Deployment>(File.ReadAllText(path)) ?? new() : new();

    /// <summary>Plays on another gateway: a host that speaks TLS, or the full address of a service that speaks in the clear, as one on this machine does. False when it is neither.</summary>
    public bool SendTo(string gateway)
    {
        var hasScheme = gateway.Contains("://", StringComparison.Ordinal);
        if (!Uri.TryCreate(hasScheme ? gateway : "https://" + gateway, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
            return false;
        if (!hasScheme && address.IsLoopback)
            address = new Uri("http://" + gateway);
        SendTo(address);
        return true;
    }

    /// <summary>Sends everything that is meant for the game's own hosts to one address.</summary>
    public void SendTo(Uri address)
    {
        var setting = new ClientSetting();
        var backups = setting.technicalSetting.proxyHostSetting.dictProxyHostByEnv2.Values.SelectMany(editions => editions.Values).SelectMany(hosts => hosts);
        foreach (var host in (string[])[address.Authority, Gateway.host, setting.uploadAvatarHost, setting.technicalSetting.networkLatencySetting.pingHost, .. backups])
            HostTable.Map(host, address);
    }
}
