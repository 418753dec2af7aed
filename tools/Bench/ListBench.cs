/*
 * Measures what a scrolling list costs with 20, 1,000 and 10,000 rows, for several kinds of row.
 * Run writes one template per kind, and Measure builds a BenchScreen from it, opens the list,
 * scrolls it, adds an item and prints a line of the table. Each timing covers the game's frame and
 * its painting together. The templates name BenchScreen and BenchRow as components, so this
 * assembly is registered before any of them is made.
 */
using System.Diagnostics;
using System.Globalization;
using Duskhollow.Engine;
using SkiaSharp;

namespace Duskhollow.Bench;

/// <summary>Real rows with made-up data, thrown hard: a list of 10,000 should cost what one of 20 does.</summary>
internal static class ListBench
{
    private const int Frames = 240;
    /// <summary>
    /// At 60 frames a second this is 100 units a frame, or 24,000 over the 240 frames.
    /// </summary>
    private const float Speed = 6000;

    /// <summary>
    /// Each name becomes an element in the template that Run writes, so it must be one the game's
    /// content knows.
    /// </summary>
    private static readonly string[] rows = ["ChatOther", "PeopleRankRow", "PeopleBoardRow", "ClanMemberRow"];

    public static void Run()
    {
        Console.WriteLine($"Lists, scrolled by {Speed} units a second for {Frames} frames, drawn on the CPU (ms)");
        Console.WriteLine($"  {"",-18}{"rows",7}{"open",8}{"median",8}{"worst 1%",10}{"one more",10}{"KB a frame",12}");
        var folder = Directory.CreateTempSubdirectory("duskhollow-bench-").FullName;
        using (var test = new TestGame(ContentFolder.Find()))
        {
            Content.Current.Components.Add(typeof(ListBench).Assembly);
            foreach (var row in rows)
            {
                var file = Path.Combine(folder, row + ".xml");
                // The names "list" and "row" are those of the [FromTemplate] fields in
                // BenchScreen; change them together.
                File.WriteAllText(file, $"""<Box component="BenchScreen" inset="0" fill="Night1"><List name="list" inset="0" /><{row} name="row" component="BenchRow" pattern="true" /></Box>""");
                Content.Current.Templates.Add("Bench" + row, file);
                // the first time the pictures are still to be drawn
                Measure(test, row, 1000, tell: false);
                foreach (var count in new[] { 20, 1000, 10_000 })
                    Measure(test, row, count, tell: true);
            }
        }

        Directory.Delete(folder, recursive: true);
    }

    private static void Measure(TestGame test, string row, int count, bool tell)
    {
        using var surface = SKSurface.Create(new SKImageInfo(1080, 1920));
        var repainter = new Repainter();
        var items = Enumerable.Range(1, count).Select(static i => string.Create(CultureInfo.InvariantCulture, $"{i}. Rowan of the mill")).ToList();
        var screen = Content.Current.Templates.Make("Bench" + row, test.Game.Root)!.Get<BenchScreen>()!;
        var open = Time(() =>
        {
            screen.Show(items);
            Draw();
        });
        // Finishes pending pictures before the scrolling is timed, so their cost does not land in
        // the frame times.
        while (Content.Current.Art.Finish())
            Draw();

        // Sized in advance, so that the list does not grow and add to the bytes counted below.
        var times = new List<double>(Frames);
        // Counts this thread only, which is enough for what Time runs, as it calls the action
        // directly.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < Frames; i++)
            times.Add(Time(() =>
            {
                screen.Scroll(Speed / 60);
                Draw();
            }));
        var bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / Frames;
        // Sorted, the median is times[120], and the worst 1% is the average of the last 240 / 100
        // = 2 entries.
        times.Sort();
        // The same list grows by one and is shown again, which gives the "one more" column.
        items.Add("the last one");
        var more = Time(() =>
        {
            screen.Show(items);
            Draw();
        });
        if (tell)
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"  {row,-18}{count,7}{open,8:0.0}{times[Frames / 2],8:0.0}{times.TakeLast(Math.Max(1, Frames / 100)).Average(),10:0.0}{more,10:0.0}{bytes / 1024.0,12:0.0}"));
        // Removes the screen at once, so the next measurement does not also draw this one.
        screen.Object.DestroyNow();

        void Draw()
        {
            test.Game.Frame(1 / 60.0);
            repainter.Draw(surface, test.Game);
        }
    }

    private static double Time(Action action)
    {
        var watch = Stopwatch.StartNew();
        action();
        return watch.Elapsed.TotalMilliseconds;
    }
}

/// <summary>One list over the whole screen.</summary>
internal sealed class BenchScreen : Component
{
    [FromTemplate] private List list = null!;
    [FromTemplate] private Pattern<BenchRow> row = null!;

    public void Show(IReadOnlyList<string> items) => list.Show(items, static (row, text) => row.Write(text), row);

    /// <summary>Goes on, and begins anew at the end.</summary>
    public void Scroll(float way) => list.ScrollPosition = list.ScrollPosition + way > list.ScrollSize ? 0 : list.ScrollPosition + way;
}

/// <summary>A row of the game without its own class.</summary>
internal sealed class BenchRow : CellView
{
    private Text? words;

    public void Write(string text)
    {
        // Searched for once and then kept, so a row that is written again skips the search. A row
        // without a Text is left as it is.
        words ??= Object.Find<Text>();
        if (words is not null)
            words.Value = text;
    }
}
