using System.Collections.Concurrent;

namespace Duskhollow;

/// <summary>On what this game runs: its folder, the machine, and the services of others. Tests put their own parts in. Clipboard and links are the engine's, <see cref="Game.Platform"/>.</summary>
public sealed class Platform : IDisposable
{
    private static Platform? current;

    public Platform(DataFolder data)
    {
        Data = data;
        Losses = new ConcurrentQueue<LostFile>(data.Losses);
        Device = Machine.Read(data.Secrets);
        Analytics = new LocalAnalytics(data.Under("events.log"));
        CrashReports = new LocalCrashReports(data.Under("failures.log"));
        RemoteValues = new LocalRemoteValues(data.Under("remote-values.json"));
        NativePlugin = new DesktopPlugin(data);
        Recorder = new DesktopRecorder(data.Under("recordings"), DesktopRecorder.VideosOfPlayer);
    }

    public static Platform Current
    {
        get => current ?? throw new InvalidOperationException("the program hasn't said on what it runs");
        set => current = value;
    }

    /// <summary>Where this profile keeps what it must not forget.</summary>
    public DataFolder Data { get; }

    /// <summary>Damaged files of which the player hasn't heard yet.</summary>
    public ConcurrentQueue<LostFile> Losses { get; }

    public Machine Device { get; init; }

    public Deployment Deployment { get; init; } = new();

    public INetwork Network { get; init; } = new Network();

    public IAnalytics Analytics { get; init; }

    public ICrashReports CrashReports { get; init; }

    public IRemoteValues RemoteValues { get; init; }

    public IRemoteAssets RemoteAssets { get; init; } = new LocalAssets();

    public INativePlugin NativePlugin { get; init; }

    public INativePlugin Recorder { get; init; }

    public PictureFiles Pictures { get; set; } = new();

    public IPermissions Permissions { get; init; } = new EverythingGranted();

    public ITouchKeyboard TouchKeyboard { get; init; } = new NoTouchKeyboard();

    public IVibration Vibration { get; init; } = new NoVibration();

    public IReminders Reminders { get; init; } = new ReminderList();

    /// <summary>Null where no links come in, as in tests.</summary>
    public OpenedLinks? Links { get; init; }

    public IPushMessages PushMessages { get; init; } = new NoPushMessages();

    /// <summary>Null where there is none: then the game's test store takes its place.</summary>
    public IStore? Store { get; init; }

    public IAdverts Adverts { get; init; } = new LocalAdverts();

    public IStoreReview StoreReview { get; init; } = new NoStoreReview();

    public void Dispose()
    {
        Links?.Dispose();
        Data.Dispose();
    }
}
