/*
 * Draws the previews of the content's templates one after another on the calling thread, and
 * leaves saving and comparing to tasks that gather their results in a shared bag. Once the tasks
 * are done, it prints the mean difference and lays the worst pictures beside their finished ones
 * in the folder "worst". Difference measures a pair by shrinking both to one small size with
 * Small.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using Duskhollow.Engine;
using SkiaSharp;

namespace Duskhollow.Preview;

/// <summary>Draws every preview of every template and finds those that look least like their finished pictures.</summary>
internal static class Gallery
{
    private const int Worst = 40;

    public static void DrawAll(Camera camera, Content content, Options options)
    {
        var folder = options.Out ?? "out/preview";
        var previews = new Previews(content);
        var found = new ConcurrentBag<(string Name, double Difference)>();
        var watch = Stopwatch.StartNew();
        var pictures = new List<Task>();
        foreach (var key in content.Templates.Keys.Order(StringComparer.Ordinal))
        {
            var first = true;
            foreach (var of in previews.Names(key))
            {
                // The first preview bears the key alone, later ones "key-preview". Finished
                // pictures are looked up by the same name, so a change here loses the match with
                // an earlier run.
                var name = first ? key : $"{key}-{of}";
                first = false;
                if (camera.Take(key, of == "" ? null : of) is not { } picture)
                    continue;
                // the next one is drawn while others save and compare this one
                pictures.Add(Task.Run(() =>
                {
                    using (picture)
                    {
                        Camera.Save(picture, Path.Combine(folder, $"{name}.png"));
                        if (Finished(name) is { } finished)
                            using (finished)
                                found.Add((name, Difference(finished, picture)));
                    }
                }));
            }
        }

        // The bag and the saved files are complete only after this; the code below reads both.
        Task.WaitAll(pictures);
        // Average throws on an empty sequence, so DefaultIfEmpty puts in a 0 when nothing was
        // compared.
        Console.WriteLine($"{pictures.Count} pictures in {watch.Elapsed.TotalSeconds:0.0} s, {found.Count} of them compared, mean difference {found.Select(static one => one.Difference).DefaultIfEmpty().Average():0.00} of 255");
        Directory.CreateDirectory(Path.Combine(folder, "worst"));
        // Ranks change from run to run, so old files would otherwise stay among the new ones.
        foreach (var old in Directory.EnumerateFiles(Path.Combine(folder, "worst")))
            File.Delete(old);
        var place = 0;
        foreach (var (name, difference) in found.OrderByDescending(static one => one.Difference).Take(Worst))
        {
            Console.WriteLine($"{difference,7:0.00}  {name}");
            // Not null, as the name got into the bag only after this file was found; the task has
            // disposed of its own copy.
            using var left = Finished(name)!;
            using var right = SKImage.FromEncodedData(Path.Combine(folder, $"{name}.png"));
            using var both = Camera.Together(left, right);
            Camera.Save(both, Path.Combine(folder, "worst", $"{++place:00}-{name.Replace('/', '_')}.png"));
        }

        SKImage? Finished(string name)
        {
            var file = Path.Combine(options.Pictures, $"{name}.png");
            return File.Exists(file) ? SKImage.FromEncodedData(file) : null;
        }
    }

    /// <summary>How far two pictures lie apart on average, from 0 to 255; a different size counts in full.</summary>
    private static double Difference(SKImage a, SKImage b)
    {
        // A small change in height passes: for 1000 pixels up to 20, for 100 up to 2.
        if (Math.Abs(a.Width - b.Width) > 2 || Math.Abs(a.Height - b.Height) > Math.Max(2, a.Height / 50))
            return 255;
        const int Wide = 180;
        // Multiplied before the integer division: 540x960 becomes 180x320. Both pictures take this
        // size, so their pixel arrays are equally long.
        var high = Math.Max(1, Wide * a.Height / a.Width);
        using var left = Small(a, Wide, high);
        using var right = Small(b, Wide, high);
        var (one, two) = (left.Pixels, right.Pixels);
        double sum = 0;
        for (var i = 0; i < one.Length; i++)
            sum += Math.Abs(one[i].Red - two[i].Red) + Math.Abs(one[i].Green - two[i].Green) + Math.Abs(one[i].Blue - two[i].Blue);
        // The mean over pixels and three channels: pictures that differ by 255 in red alone give
        // 85.
        return sum / one.Length / 3;
    }

    private static SKBitmap Small(SKImage image, int wide, int high)
    {
        var bitmap = new SKBitmap(new SKImageInfo(wide, high, SKColorType.Rgba8888, SKAlphaType.Opaque));
        using var canvas = new SKCanvas(bitmap);
        canvas.DrawImage(image, new SKRect(0, 0, wide, high), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        return bitmap;
    }
}
