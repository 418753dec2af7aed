/*
 * Compares how the wardrobe opens, filters and scrolls with a hundred skins and with 5,000. Run
 * starts one game in a temporary folder and calls Measure three times, the first only to warm up.
 * Measure fills GlobalData before it makes the template, then times opening, filtering and 400
 * scrolled frames, with updating and drawing on separate watches.
 */
using System.Diagnostics;
using Duskhollow.Engine;
using SkiaSharp;

namespace Duskhollow.Bench;

/// <summary>The wardrobe with 5,000 made-up skins, against the same with a hundred.</summary>
internal static class WardrobeBench
{
    private const int High = 1920;
    private const int Frames = 400;
    private const float UnitsPerFrame = 60;

    public static void Run()
    {
        EngineLog.Console = null;
        Log.level = LogLevel.Error;
        var folder = Directory.CreateTempSubdirectory("duskhollow-bench-").FullName;
        using var platform = new Platform(new DataFolder(folder));
        Platform.Current = platform;
        using (var test = new TestGame(ContentFolder.Find()))
        {
            Content.Current.Components.Add(typeof(Platform).Assembly);
            var installer = FirstScene.Load();
            test.Until(() => installer.Started.IsCompleted, "the game has started");
            Console.WriteLine($"{"",-14}{"open",9}{"filter",9}{"frame",9}{"one in 100",12}{"drawn",9}");
            Measure(test, 100, "warm-up");
            Measure(test, 100, "100 skins");
            Measure(test, 5000, "5,000 skins");
        }

        Directory.Delete(folder, recursive: true);
    }

    private static void Measure(TestGame test, int count, string name)
    {
        var pictures = new[] { "f_hat_001", "f_hat_003", "f_hat_005", "f_hat_008", "f_hat_011", "f_hat_014" };
        // Everything follows from i, so the same count gives the same skins. Prices are scattered
        // between 0 and 996, 940 for skin 1 and 883 for skin 2, so that sorting them has something
        // to do.
        GlobalData.Set(Enumerable.Range(0, count).Select(i => new ItemSkin
        {
            item_id = pictures[i % pictures.Length], item_type = TypeSkin.hat, gender = GenderSkin.both, price_gem = i * 7919 % 997, rarity = (Rarity)(i % 5), is_owned = i % 9 == 0,
        }).ToList());
        GlobalData.Set(new List<SkinSetData>());
        GlobalData.Set(new SkinCollection());
        var parent = UtilityUI.canvasMainTf!;
        parent.Object.DestroyChildren();

        var opened = Time(() =>
        {
            Content.Current.Templates.Make("BagWardrobe", parent.Object);
            test.Pass(0.3);
        });
        var view = parent.Object.Find<InventoryViewController>()!;
        var list = view.Object.Named("tableView")!.Get<List>()!;
        // Only the call itself is timed; the half second that passes afterwards is not in the
        // figure.
        var filtered = Time(() => view.ApplyFilter(new InventoryFilterSetting { SortByPriceDescending = false }));
        test.Pass(0.5);

        using var surface = SKSurface.Create(new SKImageInfo(1080, High));
        var (frames, drawn) = (new List<double>(), new List<double>());
        for (var i = 0; i < Frames; i++)
        {
            frames.Add(Time(() =>
            {
                // Starts over at the end: with a scroll size of 1,000, frame 17 stands at 20. The
                // 1 is for a list with nothing to scroll, where a remainder by zero would give
                // NaN.
                list.ScrollPosition = i * UnitsPerFrame % Math.Max(1, list.ScrollSize);
                test.Game.Frame(TestGame.Step);
            }));
            drawn.Add(Time(() => test.Game.Draw(surface.Canvas, High)));
        }

        // Sorted for the row: index 200 is the median, 396 is one in a hundred.
        frames.Sort();
        drawn.Sort();
        Console.WriteLine($"{name,-14}{opened,6:0} ms{filtered,6:0.0} ms{frames[Frames / 2],6:0.00} ms{frames[Frames * 99 / 100],9:0.00} ms{drawn[Frames / 2],6:0.0} ms");
    }

    private static double Time(Action action)
    {
        var watch = Stopwatch.StartNew();
        action();
        return watch.Elapsed.TotalMilliseconds;
    }
}
