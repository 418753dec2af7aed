using Duskhollow.Engine;

namespace Duskhollow.Client.Tests;

/// <summary>A game without a window, on a folder of its own. Time stands still until the test moves it.</summary>
public sealed class TestBed : IDisposable
{
    private static readonly string contentFolder = FindContent();

    private readonly string folder = Directory.CreateTempSubdirectory("duskhollow-").FullName;
    private readonly TextWriter? console = EngineLog.Console;
    private readonly Runner runner;

    /// <param name="platform">Makes the platform, when the test needs another than the usual one.</param>
    public TestBed(Func<DataFolder, Platform>? platform = null)
    {
        EngineLog.Console = null;
        EngineLog.Received += Hear;
        Log.level = LogLevel.Warning;
        GlobalData.ClearCache();
        var data = new DataFolder(folder);
        Platform.Current = platform?.Invoke(data) ?? new Platform(data);
        Game = new Game(error => Failures.Add(error));
        Content.Load(contentFolder).Components.Add(typeof(Platform).Assembly);
        Thing = new SceneObject("Thing", Game.Root);
        runner = Thing.Add<Runner>();
    }

    public Game Game { get; }

    /// <summary>An object to hang components on.</summary>
    public SceneObject Thing { get; }

    /// <summary>What callbacks of the game threw.</summary>
    public List<Exception> Failures { get; } = [];

    /// <summary>What the game wrote into the log, with the kind in front.</summary>
    public List<string> Lines { get; } = [];

    /// <summary>Starts a routine on <see cref="Thing"/>.</summary>
    public Routine Start(Func<Routine, Task> body) => runner.Go(body);

    /// <summary>Lives through some seconds, frame by frame.</summary>
    public void Run(double seconds, double frame = 0.05)
    {
        for (var left = seconds; left > 1e-9; left -= frame)
            Game.Frame(Math.Min(frame, left));
    }

    /// <summary>Lives on until something holds, with real time for what happens on other threads.</summary>
    public void Until(Func<bool> condition)
    {
        for (var tries = 0; !condition(); tries++)
        {
            Assert.True(tries < 5000, "it never came");
            Game.Frame(0.01);
            if (tries > 100)
                Thread.Sleep(1);
        }
    }

    /// <summary>Writes everything and starts anew with the same folder.</summary>
    public DataFolder Reopen()
    {
        Platform.Current.Data.Dispose();
        return new DataFolder(folder);
    }

    public void Dispose()
    {
        Game.Dispose();
        Platform.Current.Dispose();
        EngineLog.Received -= Hear;
        EngineLog.Console = console;
        Directory.Delete(folder, recursive: true);
    }

    private static string FindContent()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at is not null; at = at.Parent)
            if (File.Exists(Path.Combine(at.FullName, "content", "styles.xml")))
                return Path.Combine(at.FullName, "content");
        throw new DirectoryNotFoundException("there is no content above the tests");
    }

    private void Hear(LogKind kind, string text, string stack)
    {
        lock (Lines)
            Lines.Add($"{kind} {text}");
    }

    private sealed class Runner : Component
    {
        public Routine Go(Func<Routine, Task> body) => Start(body);
    }
}
