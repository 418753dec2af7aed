/*
 * Checks what the remote settings return before and after their service is ready. Service holds
 * back its preparation until the test completes Ready, and has no values before Activate. Values
 * that are missing or can't be converted come back as the default of the requested type, and the
 * log shows which of these cases are reported.
 */
namespace Duskhollow.Client.Tests.Core;

public sealed class RemoteConfigTests : IDisposable
{
    private readonly Service service = new();
    private readonly TestBed bed;

    public RemoteConfigTests() => bed = new TestBed(data => new Platform(data) { RemoteValues = service });

    public void Dispose() => bed.Dispose();

    /// <summary>A service that is ready when the test says so.</summary>
    private sealed class Service : IRemoteValues
    {
        private bool active;

        public TaskCompletionSource<bool> Ready { get; } = new();

        public Task<bool> Prepare() => Ready.Task;

        public Task SetDefaults(IReadOnlyDictionary<string, object> defaults) => Task.CompletedTask;

        public Task Fetch(TimeSpan cacheExpiration) => Task.CompletedTask;

        public Task Activate()
        {
            active = true;
            return Task.CompletedTask;
        }

        /// <summary>
        /// The number is a boxed long, which matters for the conversions below.
        /// </summary>
        public object? Get(string key) => !active ? null : key switch { "flag" => true, "number" => 5L, "word" => "hello", _ => null };
    }

    [Fact]
    public void Every_switch_is_off_until_the_service_is_ready()
    {
        var manager = bed.Thing.Add<RemoteConfigManager>();
        // Before Init the default comes back silently; after Init, while the service is still
        // preparing, the same question also logs a warning.
        Assert.False(manager.GetValue<bool>("flag"));
        Assert.Empty(bed.Lines);
        manager.Init();
        Assert.False(manager.GetValue<bool>("flag"));
        Assert.StartsWith("Warning FirebaseRemoteConfigService: Get Value flag failed with exception: ", Assert.Single(bed.Lines));

        service.Ready.SetResult(true);
        bed.Run(0.1);
        Assert.Equal((true, 5L, 5.0, "hello"), (manager.GetValue<bool>("flag"), manager.GetValue<long>("number"), manager.GetValue<double>("number"), manager.GetValue<string>("word")));
        // The long is converted to double but not to int, which gives 0. Neither this nor the
        // missing key adds a line to the log.
        Assert.Equal((0, null), (manager.GetValue<int>("number"), manager.GetValue<string>("missing")));
        Assert.Single(bed.Lines);
        // Text that can't be read as a bool gives false and does log, so a second line appears.
        Assert.False(manager.GetValue<bool>("word"));
        Assert.Equal(2, bed.Lines.Count);
    }
}
