/*
 * Drives the download manager of the first scene against a scripted content source. Shelf answers
 * for sizes and hands out a Parcel per label; the tests end those parcels by hand and run the bed
 * so that the manager notices. Labels whose end the manager announces gather in finished, in
 * order. A second test feeds the manager version records and reads the addresses through the
 * transform it leaves on the shelf.
 */
namespace Duskhollow.Client.Tests.Core;

public sealed class AssetDownloadTests : IDisposable
{
    private readonly Shelf shelf = new();
    private readonly TestBed bed;
    private readonly AddressableDownloadManager manager;
    private readonly List<string> finished = [];

    public AssetDownloadTests()
    {
        // The bed has to exist before the scene is loaded, since it brings the platform through
        // which the manager reaches the shelf.
        bed = new TestBed(data => new Platform(data) { RemoteAssets = shelf });
        manager = FirstScene.Load().GetManager<AddressableDownloadManager>();
        manager.DownloadSuccessEvent += finished.Add;
    }

    public void Dispose() => bed.Dispose();

    /// <summary>Content whose downloads the test ends by hand.</summary>
    private sealed class Shelf : IRemoteAssets
    {
        public Func<string, string>? InternalIdTransform { get; set; }
        public Action<Exception>? ExceptionHandler { get; set; }
        public Dictionary<string, Parcel> Started { get; } = [];
        public Dictionary<string, long> Sizes { get; } = [];

        /// <summary>
        /// A label without a size of its own weighs 5, so it has to be downloaded; "lost" fails
        /// before a download can start.
        /// </summary>
        public Task<long> GetDownloadSize(string label) =>
            label == "lost" ? Task.FromException<long>(new IOException("lost")) : Task.FromResult(Sizes.GetValueOrDefault(label, 5));

        /// <summary>
        /// Starting a label again replaces its parcel, which is how the test below recognises a
        /// second attempt.
        /// </summary>
        public IAssetDownload Download(string label) => Started[label] = new Parcel();
    }

    private sealed class Parcel : IAssetDownload
    {
        public bool IsDone { get; set; }
        public float Percent { get; set; }
        public Exception? Error { get; set; }
        public bool IsValid { get; private set; } = true;

        public void Release() => IsValid = false;
    }

    [Fact]
    public void Labels_come_one_after_the_other_and_a_failure_holds_nobody_up()
    {
        // Size 0 means that nothing is left to fetch: "here" is announced as finished, yet gets no
        // parcel and keeps the status NotStart.
        shelf.Sizes["here"] = 0;
        foreach (var label in (string[])["a", "b", "b", "lost", "here", "c"])
            manager.AddDownloadRemoteAsset(label);
        shelf.Started["a"].Percent = 0.5f;
        bed.Run(0.5);
        Assert.Equal((DownloadStatusEnum.Downloading, 0.5f), (manager.GetDownloadStatus("a"), manager.GetHandle("a")!.Percent));
        // The other labels wait while "a" is under way, even after half a second.
        Assert.Equal(["a"], shelf.Started.Keys);

        shelf.Started["a"].IsDone = true;
        bed.Run(0.5);
        // Error and IsDone are set without a run between them, so the manager meets a download
        // that has ended badly.
        shelf.Started["b"].Error = new IOException("torn");
        shelf.Started["b"].IsDone = true;
        bed.Run(0.5);
        shelf.Started["c"].IsDone = true;
        bed.Run(0.5);

        // "b" was added twice but is announced once. After it fails, "lost" and "here" pass
        // without a parcel, and "c" starts within the same half second.
        Assert.Equal(["a", "b", "lost", "here", "c"], finished);
        Assert.Equal(["a", "b", "c"], shelf.Started.Keys);
        // Handles are released after a failure as well as after a success.
        Assert.All(shelf.Started.Values, parcel => Assert.False(parcel.IsValid));
        Assert.Equal(
            [DownloadStatusEnum.Success, DownloadStatusEnum.Failed, DownloadStatusEnum.Failed, DownloadStatusEnum.NotStart, DownloadStatusEnum.Success],
            finished.Select(manager.GetDownloadStatus));
        // What succeeded isn't fetched again, so "a" keeps its finished parcel. What failed may be
        // retried, so "b" gets a new one whose IsDone is still false.
        manager.AddDownloadRemoteAsset("a");
        manager.AddDownloadRemoteAsset("b");
        bed.Run(0.1);
        Assert.False(shelf.Started["b"].IsDone);
        Assert.True(shelf.Started["a"].IsDone);
    }

    [Fact]
    public void Addresses_name_the_place_that_the_service_gave_to_this_version()
    {
        // The record names version 0.0 and not the running one, so the built-in place stays:
        // "default" for AssetUrl and 1 for AssetVersion.
        manager.UpdateAssetsVersionIfNeeded("""{"asset_version_app":{"0.0":{"version":3,"url":"https://other"}}}""");
        Assert.Equal("default/prod/1/x", shelf.InternalIdTransform!("AssetUrl/AssetEnv/AssetVersion/x"));
        // Replace minds upper and lower case, so it changes the key VERSION and leaves "version"
        // and "asset_version_app" as they are.
        manager.UpdateAssetsVersionIfNeeded("""{"asset_version_app":{"VERSION":{"version":12,"url":"https://a"}}}""".Replace("VERSION", DeviceInfo.Version));
        Assert.Equal("https://a/prod/12/x", shelf.InternalIdTransform("AssetUrl/AssetEnv/AssetVersion/x"));
        Assert.Equal("plain", shelf.InternalIdTransform("plain"));
    }
}
