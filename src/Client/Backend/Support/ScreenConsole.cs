/*
 * Collects log lines from any thread and draws them on the game's own tick. Receive only queues a
 * shortened line; Tick moves the queue into logs, trims that and calls Fill, which rebuilds the
 * visible rows. Toggling hides just the window, so lines keep being collected behind it.
 */
using System.Collections.Concurrent;
using SkiaSharp;

namespace Duskhollow;

/// <summary>Shows developers the log over the game, the newest line on top.</summary>
public sealed class ScreenConsole : Component
{
    private const int maxLogCount = 100;
    private const int longest = 1000;

    private static readonly SKColor white = SKColors.White;
    /// <summary>
    /// Fill looks colours up by index, which throws for a missing key, so a new LogKind needs an
    /// entry here.
    /// </summary>
    private static readonly Dictionary<LogKind, SKColor> logTypeColors = new()
    {
        [LogKind.Assert] = white,
        [LogKind.Error] = SKColors.Red,
        [LogKind.Exception] = SKColors.Red,
        [LogKind.Log] = white,
        [LogKind.Warning] = new(255, 235, 4),
    };

    [FromTemplate] private Button btnToggle = null!;
    [FromTemplate] private Button btnClear = null!;
    [FromTemplate] private Toggle collapse = null!;
    [FromTemplate] private SceneObject window = null!;
    [FromTemplate] private List list = null!;

    private readonly ConcurrentQueue<Line> arrived = [];
    private readonly List<Line> logs = [];

    protected override void OnCreate()
    {
        btnToggle.Clicked += Toggle;
        btnClear.Clicked += () =>
        {
            logs.Clear();
            Fill();
        };
        collapse.Changed += _ => Fill();
        Game.Current.Keyboard.Listen(Key.Backquote, this, () =>
        {
            Toggle();
            return true;
        });
    }

    protected override void OnActivated() => EngineLog.Received += Receive;

    /// <summary>
    /// EngineLog.Received is static and would keep calling this component, and keep it alive,
    /// without this.
    /// </summary>
    protected override void OnDeactivated() => EngineLog.Received -= Receive;

    protected override void Tick()
    {
        if (arrived.IsEmpty)
            return;
        while (arrived.TryDequeue(out var line))
            logs.Add(line);
        // The oldest lines sit at the front: 90 kept and 30 new make 120, so the first 20 go.
        logs.RemoveRange(0, Math.Max(0, logs.Count - maxLogCount));
        Fill();
    }

    // any thread may write into the log
    private void Receive(LogKind kind, string text, string stack) => arrived.Enqueue(new Line(kind, text.Length > longest ? text[..longest] : text));

    private void Toggle() => window.SetActive(!window.ActiveSelf);

    /// <summary>
    /// Collapsing drops a line whose text equals the one logged just before it: A, A, B, A leaves
    /// A, B, A. Kinds aren't compared. It filters before reversing because the index refers to
    /// logs.
    /// </summary>
    private void Fill() =>
        list.Show<Text, Line>([.. logs.Where((line, i) => !collapse.Chosen || i == 0 || logs[i - 1].Text != line.Text).Reverse()], static (row, line) =>
        {
            row.Value = line.Text;
            row.Color = logTypeColors[line.Kind];
        });

    private sealed record Line(LogKind Kind, string Text);
}
