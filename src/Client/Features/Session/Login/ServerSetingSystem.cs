using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>Says whether players may enter at all: repairs, the games that are new enough, and where newer texts are.</summary>
public sealed class ServerSetingSystem
{
    /// <summary>The number of this build among those that the service knows.</summary>
    public const int BuildCode = 53129;

    private const string TAG = nameof(ServerSetingSystem);

    /// <summary>The builds that may still play; null: all of them.</summary>
    [JsonProperty("lsServerVersionCode")] public List<long>? ListServerVersionCode { get; set; }

    [JsonProperty("linkIosStore")] public string? LinkIosStore { get; set; }

    [JsonProperty("linkAndroidStore")] public string? LinkAndroidStore { get; set; }

    /// <summary>Where each edition can be had, by system.</summary>
    [JsonProperty("dictLinkByBundleId")]
    public Dictionary<string, Dictionary<string, string>> DictLinkToStoreByBundleId { get; set; } = new()
    {
        [Deployment.MainEdition] = new() { ["android"] = Platform.Current.Deployment.StorePage, ["ios"] = "" },
        [Deployment.SecondEdition] = new() { ["android"] = "", ["ios"] = Platform.Current.Deployment.StorePage },
        [Deployment.ThaiEdition] = new() { ["android"] = "", ["ios"] = "" },
    };

    /// <summary>Where players meet while the village is closed, by server.</summary>
    [JsonProperty("dictLinkGroupFBWithCountry")]
    public Dictionary<string, string> DictLinkGroupFBWithCountry { get; set; } =
        Platform.Current.Deployment.FanPages.Where(static page => page.Key is "VI" or "TH").ToDictionary();

    [JsonProperty("isServerMaintaining")] public bool IsServerMaintaining { get; set; }

    [JsonProperty("shouldUseGameSparks")] public bool ShouldUseGameSparks { get; set; }

    [JsonProperty("isEnableFeatureTest")] public bool IsEnableFeatureTest { get; set; }

    /// <summary>Players who may enter during repairs.</summary>
    [JsonProperty("lsMaintainancePlayerId")] public List<string>? ListMainancePlayerId { get; set; }

    [JsonProperty("localizeSetting")] public FileDownloadSetting? LocalizeSetting { get; set; }

    [JsonProperty("badWordSetting")] public FileDownloadBadWorkSetting? BadWordSetting { get; set; }

    [JsonProperty("regexFileSetting")] public FileDownloadRegexSetting RegexFileSetting { get; set; } = new();

    /// <summary>The page of an edition in the store of a system; empty when it isn't known.</summary>
    public string GetLinkToStore(string bundleId, string platform)
    {
        if (!DictLinkToStoreByBundleId.TryGetValue(bundleId, out var links))
            Log.Error(TAG, $"GetLinkToStore: bundleId={bundleId} have no setting");
        else if (links.TryGetValue(platform, out var link))
            return link;
        else
            Log.Error(TAG, $"GetLinkToStore: bundleId={bundleId} have no setting for platform={platform}");
        return "";
    }
}
