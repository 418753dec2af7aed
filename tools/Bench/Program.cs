/*
 * Picks benches by the command line, then times how templates draw. Without arguments the start,
 * lists, packets and wardrobe benches run one after the other, and the templates follow. Measure
 * shows one template at a time in the one shared game, prints its row and empties the root for the
 * next. A row goes from cold to rest: building, the first drawing, repeated drawing against a
 * replay of its recorded calls, frames with effects, and idle frames.
 */
using System.Diagnostics;
using Duskhollow.Bench;
using Duskhollow.Engine;
using SkiaSharp;

// Measures how long screens take to draw, against the same calls without the engine. Only the ratios say something: the machine may be busy.
if (args.Contains("--help"))
{
    Console.WriteLine("""
        Measures how long templates take to draw, and more; without options all but the siege.

          dotnet run -c Release --project tools/Bench -- [--gpu] [KEY ...]
          dotnet run -c Release --project tools/Bench -- --start [OTHER/Duskhollow.dll] [WORD ...]
          dotnet run -c Release --project tools/Bench -- --lists
          dotnet run -c Release --project tools/Bench -- --packets
          dotnet run -c Release --project tools/Bench -- --wardrobe
          dotnet run -c Release --project tools/Bench -- --siege

          --gpu       draws on the GPU of a window, instead of the CPU
          --start     runs the whole game: to home, through it, at rest, by night and after matches; another build of it runs in turn.
                      Words such as memory or night choose some of it. All of it takes an hour
          --lists     scrolls rows of the game, up to 10,000 of them
          --packets   decodes packets and applies them on the screen of a match
          --wardrobe  scrolls and filters 5,000 made-up skins
          --siege     calls the village while twenty others attack it
        """);
    return;
}

var all = args.Length == 0;
if (all || args.Contains("--start"))
    StartBench.Run(Array.Find(args, static arg => arg.EndsWith(".dll", StringComparison.Ordinal)), [.. args.Where(static arg => !arg.StartsWith('-') && !arg.EndsWith(".dll", StringComparison.Ordinal))]);
if (all || args.Contains("--lists"))
    ListBench.Run();
if (all || args.Contains("--packets"))
    PacketBench.Run();
if (all || args.Contains("--wardrobe"))
    WardrobeBench.Run();
if (args.Contains("--siege"))
    SiegeBench.Run();
// Words after --start choose its courses, so they must not be read as template keys below.
// Otherwise it ends here only if nothing but benches was asked for: --lists alone stops, --lists
// Menu goes on to draw Menu. All also holds for no arguments, hence the check of all.
if (args.Contains("--start") || (!all && args.All(static arg => arg is "--lists" or "--packets" or "--wardrobe" or "--siege")))
    return;

var keys = args.Where(static arg => !arg.StartsWith('-')).ToArray();
if (keys.Length == 0)
    keys = ["Menu", "Game", "Kit"];
var start = Stopwatch.StartNew();
using var window = args.Contains("--gpu") ? new Window("Bench", wanted: (1080, 1920), pretended: true) : null;
using var game = new Game();
game.Platform.HasCard = window?.Renderer == "GPU";
var content = Content.Load(ContentFolder.Find());
Console.WriteLine($"content read after {start.ElapsedMilliseconds} ms, drawn on the {window?.Renderer ?? "CPU"}");
Console.WriteLine($"{"",-16}{"build",9}{"first",9}{"again",9}{"bare",9}{"ratio",8}{"playing",10}{"redrawn",9}{"idle",9}{"bytes",8}{"boxes",8}");
foreach (var key in keys)
    Measure(key);
var count = content.Art.Count;
Console.WriteLine($"pictures: {count.Made} drawn, {count.Found} from disk, {count.Bytes >> 20} MB");

void Measure(string key)
{
    const int High = 1920;
    game.Resize(1080, High);
    var build = Time(1, () => new Previews(content).Show(key, game.Root));
    game.Frame(0);
    using var surface = window?.NewSurface(1080, High) ?? SKSurface.Create(new SKImageInfo(1080, High));
    var canvas = surface.Canvas;
    // Flush waits until the surface is finished, so work left to the GPU is in the figure too.
    var first = Time(1, () =>
    {
        game.Draw(canvas, High);
        surface.Flush(true, true);
    });
    game.DrawWhole(canvas, High);
    // the same calls, noted once and played without the engine
    using var recorder = new SKPictureRecorder();
    game.Draw(recorder.BeginRecording(new SKRect(0, 0, 1080, High)), High);
    using var calls = recorder.EndRecording();
    double again = double.MaxValue, bare = double.MaxValue;
    // The two take turns, so that a busy moment can hit both, and the best of eight rounds counts,
    // as disturbances only make drawing slower. 2.4 ms against 2.0 ms give a ratio of 1.20.
    for (var round = 0; round < 8; round++)
    {
        again = Math.Min(again, Time(5, () =>
        {
            game.Draw(canvas, High);
            surface.Flush(true, true);
        }));
        bare = Math.Min(bare, Time(5, () =>
        {
            canvas.DrawPicture(calls);
            surface.Flush(true, true);
        }));
    }

    // as in the window: effects play, and only what changes is drawn
    var repainter = new Repainter();
    // The first drawing stays out of the count, so redrawn holds only the 120 frames below, two
    // seconds of play.
    repainter.Draw(surface, game);
    long redrawn = 0;
    var playing = Time(120, () =>
    {
        game.Frame(1 / 60.0);
        // Areas are summed up: a strip of 1080 by 192 in each frame comes out as 10 % in the row.
        foreach (var part in repainter.Draw(surface, game))
            redrawn += part.Width * part.Height;
        surface.Flush(true, true);
    });
    game.Still = true;
    game.Frame(0);
    // Counts what this thread allocates, not the others. The division by 50 is a whole one and
    // rounds down to bytes a frame.
    var before = GC.GetAllocatedBytesForCurrentThread();
    var idle = Time(50, () => game.Frame(1 / 60.0));
    var bytes = (GC.GetAllocatedBytesForCurrentThread() - before) / 50;
    Console.WriteLine($"{key,-16}{build,6:0.0} ms{first,6:0.0} ms{again,6:0.0} ms{bare,6:0.0} ms{again / bare,8:0.00}{playing,7:0.0} ms{redrawn / 120.0 / 1080 / High,9:0%}{idle,6:0.00} ms{bytes,8}{game.Root.FindAll<Box>().Count,8}");
    // The next key uses the same game, so its root must be empty and Still off again before its
    // effects are timed.
    game.Root.DestroyChildren();
    game.Still = false;
}

// Returns the mean in milliseconds, so times must be above zero.
static double Time(int times, Action action)
{
    var watch = Stopwatch.StartNew();
    for (var i = 0; i < times; i++)
        action();
    return watch.Elapsed.TotalMilliseconds / times;
}
