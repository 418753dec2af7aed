using SkiaSharp;

namespace Duskhollow.Client.Tests;

/// <summary>The game's code on an engine without a window, with a folder of its own. Time stands still until the test moves it.</summary>
public sealed class TestBed : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("duskhollow-").FullName;
    private readonly System.IO.TextWriter? console = EngineLog.Console;
    private readonly TestGame test;
    private readonly Runner runner;

    /// <param name="platform">Makes the platform, when the test needs another than the usual one.</param>
    public TestBed(Func<DataFolder, Platform>? platform = null)
    {
        EngineLog.Console = null;
        EngineLog.Received += Hear;
        Log.level = LogLevel.Warning;
        GlobalData.ClearCache();

        // whoever lost the service once stays on a backup host until his game ends
        HttpRequest.IsSwitchToProxy = false;
        HttpRequest.proxyIndex = -1;
        IAPManager.Instance.Close();
        UtilityUI.canvasOutsideTf = UtilityUI.canvasOverlayTf = UtilityUI.canvasMainTf = UtilityUI.LowPopupContainerTf = null;
        UtilityUI._goLoadingWaiting = null;
        var data = new DataFolder(folder);
        Platform.Current = platform?.Invoke(data) ?? new Platform(data);
        test = new TestGame(ContentFolder.Find());
        Content.Current.Components.Add(typeof(Platform).Assembly);
        Thing = new SceneObject("Thing", Game.Root);
        runner = Thing.Add<Runner>();
    }

    public Game Game => test.Game;

    /// <summary>An object to hang components on.</summary>
    public SceneObject Thing { get; }

    /// <summary>What callbacks of the game threw. A test that ends with any fails.</summary>
    public IReadOnlyList<Exception> Failures => test.Failures;

    /// <summary>What the game wrote into the log, with the kind in front.</summary>
    public List<string> Lines { get; } = [];

    /// <summary>Shows a template that only the test knows, in a box as large as the screen. The content of the game is away from then on.</summary>
    public SceneObject Show(string template)
    {
        var templates = Directory.CreateDirectory(Path.Combine(folder, "content", "templates", "test")).FullName;
        File.WriteAllText(Path.Combine(templates, "Screen.xml"), $"""<Box inset="0">{template}</Box>""");
        Content.Load(Path.Combine(folder, "content"));
        Content.Current.Components.Add(typeof(Platform).Assembly);
        Content.Current.Components.Add(typeof(TestBed).Assembly);
        var screen = Content.Current.Templates.Make("Screen", Game.Root)!;
        Assert.Empty(Content.Current.Mistakes.All);
        return screen;
    }

    /// <summary>Starts the whole game, and lives on until all managers are ready.</summary>
    public GameInstaller StartGame()
    {
        var installer = FirstScene.Load();
        Until(() => installer.Started.IsCompleted, "the game has started");
        return installer;
    }

    /// <summary>Starts a routine on <see cref="Thing"/>.</summary>
    public Routine Start(Func<Routine, Task> body) => runner.Go(body);

    /// <summary>Lives through some seconds, frame by frame.</summary>
    public void Run(double seconds) => test.Pass(seconds);

    /// <summary>Lives on until something is so. If it never is, the last lines of the log may say why.</summary>
    public void Until(Func<bool> condition, string what)
    {
        try
        {
            test.Until(condition, what);
        }
        catch (TimeoutException error)
        {
            lock (Lines)
                throw new TimeoutException(string.Join(Environment.NewLine, [error.Message, .. Lines.TakeLast(10)]), error);
        }
    }

    public void Press(Key key) => test.Press(key);

    public void Tap(SKPoint at) => test.Tap(at);

    /// <summary>Presses an element as a player does, who also waits while the sign of waiting lies over it.</summary>
    public void Tap(string name)
    {
        Until(() => Game.Shown(name)?.Box is { Usable: true, Frame.Width: > 0 } && !(UtilityUI.IsWaiting && IsUnderSign()), $"{name} can be pressed");
        test.Tap(name);

        bool IsUnderSign() => Game.Pointer.ElementAt(test.Middle(name))?.Object.IsIn(UtilityUI._goLoadingWaiting!) == true;
    }

    /// <summary>Clicks an element twice. Between the presses the service has time to answer, though for the player only a moment passes.</summary>
    public void DoubleClick(Box box)
    {
        var at = box.ToScreen(new(box.Width / 2, box.Height / 2));
        Tap(at);
        for (var frames = 0; frames < 12; frames++)
        {
            Thread.Sleep(20);
            Run(TestGame.Step);
        }

        Tap(at);
    }

    /// <inheritdoc cref="TestGame.Type"/>
    public void Type(string text) => test.Type(text);

    /// <summary>The text of an element, without the sign that only keeps names from being translated.</summary>
    public string TextOf(string name) => test.TextOf(name).Replace("\u2060", "");

    /// <inheritdoc cref="TestGame.Save"/>
    public void Save(string file, int width = 540) => test.Save(file, width);

    /// <summary>Writes everything and starts anew with the same folder.</summary>
    public DataFolder Reopen()
    {
        Platform.Current.Data.Dispose();
        return new DataFolder(folder);
    }

    public void Dispose()
    {
        test.Dispose();
        Platform.Current.Dispose();
        EngineLog.Received -= Hear;
        EngineLog.Console = console;
        try
        {
            Directory.Delete(folder, recursive: true);
        }
        catch (IOException)
        {
            // somebody was still writing
            Thread.Sleep(200);
            Directory.Delete(folder, recursive: true);
        }

        Assert.Empty(Failures);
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
