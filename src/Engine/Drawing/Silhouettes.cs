using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>The opaque bounds of pictures: which part isn't empty, so that a hat that was drawn for a figure can fill a cell. Looking takes a moment, so other threads do it.</summary>
internal sealed class Silhouettes(Art art)
{
    private const int Side = 96;
    private const byte Visible = 24;
    private const int Gap = Side / 6;

    private readonly Dictionary<string, SKRect> known = [];
    private readonly Dictionary<string, List<Box>> waiting = [];

    /// <summary>Whether something waits to be looked at.</summary>
    public bool Busy => waiting.Count > 0;

    /// <summary>The visible part, in shares of the picture; null while it is being looked for.</summary>
    /// <param name="waits">Is drawn again when it was found.</param>
    /// <param name="whole">Of a pair with much room between, such as earrings, one is found, unless the whole is asked for.</param>
    public SKRect? Find(string name, Box waits, bool whole = false)
    {
        if (known.TryGetValue(name, out var found))
            return found;
        if (Game.Current.Still)
            return known[name] = Look(name, whole);
        if (waiting.TryGetValue(name, out var others))
        {
            if (!others.Contains(waits))
                others.Add(waits);
            return null;
        }

        waiting[name] = [waits];
        var main = Game.Current.Main;
        ThreadPool.UnsafeQueueUserWorkItem(_ =>
        {
            var seen = Look(name, whole);
            main.Post(() =>
            {
                known[name] = seen;
                if (waiting.Remove(name, out var boxes))
                    foreach (var box in boxes)
                        if (box.Exists())
                            box.Redraw();
            });
        }, null);
        return null;
    }

    public void Forget() => known.Clear();

    private SKRect Look(string name, bool whole)
    {
        using var image = art.Bitmap(name, Side, Side);
        using var pixels = image is null ? null : SKBitmap.FromImage(image);
        if (pixels is null)
            return new SKRect(0, 0, 1, 1);
        int left = Side, top = Side, right = 0, bottom = 0;
        for (var x = 0; x < Side && (whole || !IsPair(left, right, x)); x++)
            for (var y = 0; y < Side; y++)
                if (pixels.GetPixel(x, y).Alpha > Visible)
                    (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x + 1), Math.Max(bottom, y + 1));
        return right > left ? new SKRect((float)left / Side, (float)top / Side, (float)right / Side, (float)bottom / Side) : new SKRect(0, 0, 1, 1);
    }

    private static bool IsPair(int left, int right, int x) => right > left && x - right > Math.Max(Gap, right - left);
}
