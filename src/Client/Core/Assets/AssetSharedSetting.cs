namespace Duskhollow;

/// <summary>From where content is fetched.</summary>
public sealed class AssetSharedSetting
{
    public static string Env { get; set; } = "prod";

    public static string AssetVersion { get; private set; } = "1";

    public static string RemoteUrl { get; private set; } = "default";

    public string assetVersion { get; private set; } = AssetVersion;

    public string remoteUrl { get; private set; } = RemoteUrl;

    public void SetVersion(string version) => AssetVersion = assetVersion = version;

    public void SetUrl(string url) => RemoteUrl = remoteUrl = url;

    /// <summary>Where the list of all content is published.</summary>
    public static string GetFinalRemotePath() => $"{RemoteUrl}/{Env}/DKV/Android/{AssetVersion}/catalog_remote.json";
}

/// <summary>Where each version of the game finds its content.</summary>
public sealed class AssetsVersionData
{
    public Dictionary<string, AssetUrl>? asset_version_app { get; set; }
}

public sealed class AssetUrl
{
    public int version { get; set; }
    public string url { get; set; } = "";
}
