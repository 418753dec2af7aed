using System.Globalization;

namespace Duskhollow;

/// <summary>How far the download of a label is.</summary>
public enum DownloadStatusEnum
{
    NotStart = 0,
    Downloading = 1,
    Success = 2,
    Failed = 3,
}

/// <summary>The state of a label's download.</summary>
/// <param name="Percent">From 0 to 1.</param>
/// <param name="Error">Why it failed.</param>
public sealed record DownloadStatus(DownloadStatusEnum Status, float Percent, Exception? Error);

/// <summary>Fetches groups of content that aren't part of the game as installed, one label after the other.</summary>
public sealed class AddressableDownloadManager : Component
{
    private const string TAG = "DownloadManager";
    private const string ASSET_VERSION_KEY = "AssetVersion";
    private const string ASSET_URL_KEY = "AssetUrl";
    private const string ASSET_ENV_KEY = "AssetEnv";

    private readonly AssetSharedSetting _sharedSetting = new();
    private readonly Dictionary<string, DownloadStatus> _dictAsset = [];

    // in the order in which they were asked for; the first one is on its way
    private readonly List<string> pending = [];

    /// <summary>A label has come further.</summary>
    public event Action<string>? UpdateDownloadStatusEvent;

    /// <summary>A label is finished: look at its status, it may have failed.</summary>
    public event Action<string>? DownloadSuccessEvent;

    public static string Env { get; set; } = "prod";

    private static IRemoteAssets Assets => Platform.Current.RemoteAssets;

    /// <summary>Takes over where this version of the game finds its content, when the service names it.</summary>
    public void UpdateAssetsVersionIfNeeded(string appAssetsVersionJson)
    {
        var versions = Utilities.DeserializeObject<AssetsVersionData>(appAssetsVersionJson)?.asset_version_app;
        if (versions?.GetValueOrDefault(DeviceInfo.Version) is not { } mine)
            return;
        _sharedSetting.SetVersion(mine.version.ToString(CultureInfo.InvariantCulture));
        _sharedSetting.SetUrl(mine.url);
    }

    public DownloadStatusEnum GetDownloadStatus(string label) => GetHandle(label)?.Status ?? DownloadStatusEnum.NotStart;

    /// <summary>What is known of a label's download, or null.</summary>
    public DownloadStatus? GetHandle(string label) => _dictAsset.GetValueOrDefault(label);

    /// <summary>Asks for a label, unless it is here, on its way or waiting.</summary>
    public void AddDownloadRemoteAsset(string label)
    {
        if (GetDownloadStatus(label) is DownloadStatusEnum.Downloading or DownloadStatusEnum.Success || pending.Contains(label))
            return;
        pending.Add(label);
        if (pending.Count == 1)
            DownloadRemoteAsset(label).Forget();
    }

    /// <summary>Puts the real place of the content into an address.</summary>
    internal string OnReturnInternalIdTransform(string id) => id
        .Replace(ASSET_VERSION_KEY, _sharedSetting.assetVersion)
        .Replace(ASSET_URL_KEY, _sharedSetting.remoteUrl)
        .Replace(ASSET_ENV_KEY, Env);

    protected override void OnCreate()
    {
        Assets.InternalIdTransform += OnReturnInternalIdTransform;
        Assets.ExceptionHandler = error => Log.Exception(TAG, error);
    }

    protected override void OnDestroyed() => Assets.InternalIdTransform -= OnReturnInternalIdTransform;

    private async Task DownloadRemoteAsset(string label)
    {
        try
        {
            if (await Assets.GetDownloadSize(label) <= 0)
            {
                DownloadSuccessEvent?.Invoke(label);
            }
            else
            {
                var handle = Assets.Download(label);
                while (!handle.IsDone)
                {
                    _dictAsset[label] = new(DownloadStatusEnum.Downloading, handle.Percent, null);
                    UpdateDownloadStatusEvent?.Invoke(label);
                    await Game.Current.Main.Delay(TimeSpan.FromMilliseconds(200));
                }

                OnDownloadSuccess(label, handle);
            }
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
            _dictAsset[label] = new(DownloadStatusEnum.Failed, 0, error);
            DownloadSuccessEvent?.Invoke(label);
        }

        pending.Remove(label);
        if (pending.Count > 0)
            DownloadRemoteAsset(pending[0]).Forget();
    }

    private void OnDownloadSuccess(string label, IAssetDownload handle)
    {
        _dictAsset[label] = new(handle.Error is null ? DownloadStatusEnum.Success : DownloadStatusEnum.Failed, handle.Percent, handle.Error);
        handle.Release();
        DownloadSuccessEvent?.Invoke(label);
    }
}
