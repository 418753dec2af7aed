using System.Diagnostics;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>The whole engine headless: on a bitmap, with clocks that are moved by hand, and fingers that a test moves. Everything runs on the test's own thread.</summary>
public sealed class TestGame : IDisposable
{
    /// <summary>Length of a frame.</summary>
    public const double Step = 1 / 60.0;

    /// <summary>Where tests keep their drawn pictures: what a player has drawn is nothing to them, and the other way round.</summary>
    public static readonly string Drawn = Path.Combine(Path.GetTempPath(), "duskhollow-tests", "drawn");

    private readonly List<Exception> failures = [];

    /// <param name="content">Folder of the content; null keeps what is loaded.</param>
    public TestGame(string? content = null, int width = 1080, int height = 1920)
    {
        // or one test that fails while it is set up would fail all after it
        if (Game.Exists)
        {
            Console.Error.WriteLine("A game that nobody had ended makes room for the next test.");
            Game.Current.Dispose();
        }

        Game = new Game(failures.Add);
        if (content is not null)
            Content.Load(content, Drawn);
        Game.Resize(width, height);
    }

    public Game Game { get; }

    /// <summary>What callbacks of the game let through. A test that expects none ends with an empty list.</summary>
    public IReadOnlyList<Exception> Failures => failures;

    /// <summary>Longest time that a wait may take on the real clock.</summary>
    public TimeSpan Patience { get; set; } = TimeSpan.FromMinutes(1);

    /// <summary>Lives through some time, frame by frame.</summary>
    public void Pass(double seconds)
    {
        for (var left = seconds; left > 1e-9; left -= Step)
            Game.Frame(Math.Min(left, Step));
    }

    /// <summary>Lives on until something is so. Fails with what was waited for, and with the failures of the game.</summary>
    public void Until(Func<bool> condition, string what)
    {
        var watch = Stopwatch.StartNew();
        while (!condition())
        {
            if (watch.Elapsed > Patience)
                throw new TimeoutException($"waited in vain for: {what}. {string.Join(Environment.NewLine, failures)}");
            Game.Frame(Step);
            // sockets and pool threads work in real time
            Thread.Sleep(1);
        }
    }

    /// <summary>Lives on until a task has ended.</summary>
    public void Run(Task task)
    {
        Until(() => task.IsCompleted, "a task ends");
        task.GetAwaiter().GetResult();
    }

    /// <summary>Presses an element as a player does: waits until it can be seen and used and stands still, and a press isn't taken for the rest of the last one, then taps its middle.</summary>
    public void Tap(string name)
    {
        var last = new SKPoint(float.MinValue, 0);
        Until(() =>
        {
            if (Game.Shown(name)?.Box is not { Usable: true, Frame.Width: > 0 })
                return false;
            var (at, before) = (Middle(name), last);
            last = at;
            return SKPoint.Distance(at, before) < 1 && Game.Pointer.Counts(at, Game.Real.Time);
        }, $"{name} can be pressed");
        Tap(Middle(name));
    }

    /// <summary>Taps a point of the screen.</summary>
    public void Tap(SKPoint at)
    {
        Game.Push(new InputEvent.Pointer(PointerPhase.Move, at));
        Game.Push(new InputEvent.Pointer(PointerPhase.Down, at));
        Game.Frame(Step);
        Pass(0.05);
        Game.Push(new InputEvent.Pointer(PointerPhase.Up, at));
        Game.Frame(Step);
        Game.Frame(Step);
    }

    /// <summary>Drags from one point to another within some seconds.</summary>
    public void Drag(SKPoint from, SKPoint to, double seconds = 0.2)
    {
        Game.Push(new InputEvent.Pointer(PointerPhase.Down, from));
        Game.Frame(Step);
        var steps = Math.Max(2, (int)(seconds / Step));
        for (var i = 1; i <= steps; i++)
        {
            var share = (float)i / steps;
            Game.Push(new InputEvent.Pointer(PointerPhase.Move, new SKPoint(from.X + (to.X - from.X) * share, from.Y + (to.Y - from.Y) * share)));
            Game.Frame(Step);
        }

        Game.Push(new InputEvent.Pointer(PointerPhase.Up, to));
        Game.Frame(Step);
    }

    /// <summary>Writes into the field that has the keyboard.</summary>
    public void Type(string text)
    {
        foreach (var rune in text.EnumerateRunes())
            Game.Push(new InputEvent.Typed(rune.ToString()));
        Game.Frame(Step);
    }

    public void Press(Key key, Modifiers with = Modifiers.None)
    {
        Game.Push(new InputEvent.KeyPress(key, with));
        Game.Frame(Step);
    }

    /// <summary>The words that an element shows.</summary>
    public string TextOf(string name) =>
        Game.Shown(name)?.Find<Text>() is { } text ? Content.Current.Texts.Get(text.Value) : throw new InvalidOperationException($"{name} shows no text");

    /// <summary>The middle of an element on the screen.</summary>
    public SKPoint Middle(string name)
    {
        var box = Game.Shown(name)?.Box ?? throw new InvalidOperationException($"{name} doesn't show");
        return box.ToScreen(new SKPoint(box.Frame.Width / 2, box.Frame.Height / 2));
    }

    /// <summary>What the screen shows.</summary>
    public SKImage Picture(int width = 540)
    {
        var high = (int)MathF.Round(width * Game.Canvas.Height / Game.Canvas.Width);
        using var surface = SKSurface.Create(new SKImageInfo(width, high));
        Game.DrawWhole(surface.Canvas, high);
        return surface.Snapshot();
    }

    /// <summary>Saves what the screen shows, for people to look at.</summary>
    public void Save(string file, int width = 540)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        using var picture = Picture(width);
        using var data = picture.Encode(SKEncodedImageFormat.Png, 95);
        File.WriteAllBytes(file, data.ToArray());
    }

    public void Dispose() => Game.Dispose();
}
