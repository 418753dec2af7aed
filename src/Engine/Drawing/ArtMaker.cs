using System.Collections.Concurrent;
using System.Runtime.InteropServices;
using SkiaSharp;
using Svg.Skia;

namespace Duskhollow.Engine;

/// <summary>A picture as it was drawn, without the empty edges around it.</summary>
/// <param name="At">Its place in the whole picture, in pixels.</param>
internal readonly record struct DrawnArt(SKImage Image, SKPointI At);

/// <summary>The SVG rasteriser: draws the pictures of the content into bitmaps. Any thread may ask.</summary>
internal sealed class ArtMaker(ArtFolder? folder)
{
    // so many read drawings are kept for further sizes
    private const int MostDrawings = 300;

    private readonly ConcurrentDictionary<string, Lazy<Drawing>> drawings = [];
    private int made;
    private int found;
    private int saving;

    /// <summary>How many bitmaps were drawn, and how many lay ready on disk.</summary>
    public (int Made, int Found) Count => (made, found);

    /// <summary>Whether some are still being saved.</summary>
    public bool Saving => saving > 0;

    public void Forget(string file) => drawings.TryRemove(file, out _);

    /// <summary>Lets go of the drawings that were read; what they are called on disk stays known.</summary>
    public void Rest()
    {
        foreach (var drawing in drawings.Values)
            if (drawing.IsValueCreated)
                drawing.Value.Close();
    }

    /// <summary>Whether a bitmap is to be had without reading its drawing first.</summary>
    public bool IsQuick(string file, int width, int height, bool whole, SKColor tone) =>
        Open(file) is var drawing && (drawing.Picture.IsValueCreated || folder?.Has(NameOf(drawing, width, height, whole, tone)) == true);

    /// <summary>A drawing as a bitmap of some size; null when the file can't be read.</summary>
    /// <param name="whole">With the empty edges around it.</param>
    /// <param name="tone">Colour to multiply it with.</param>
    public DrawnArt? Make(string file, SKSize size, int width, int height, bool whole, SKColor tone)
    {
        var drawing = Open(file);
        var name = NameOf(drawing, width, height, whole, tone);
        if (folder?.Read(name) is { } ready)
        {
            Interlocked.Increment(ref found);
            return ready;
        }

        if (drawing.Picture.Value is not { } picture)
            return null;
        Interlocked.Increment(ref made);
        var bitmap = new SKBitmap(new SKImageInfo(width, height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear();
            canvas.Scale(width / size.Width, height / size.Height);
            using var filter = tone == SKColors.White ? null : SKColorFilter.CreateBlendMode(tone, SKBlendMode.Modulate);
            using var paint = new SKPaint { ColorFilter = filter };
            canvas.DrawPicture(picture, filter is null ? null : paint);
        }

        var at = whole ? default : Trim(ref bitmap);
        bitmap.SetImmutable();
        var image = SKImage.FromBitmap(bitmap);
        if (folder is null)
            bitmap.Dispose();
        else
            Save(folder, name, bitmap, at);
        return new DrawnArt(image, at);
    }

    private static string NameOf(Drawing drawing, int width, int height, bool whole, SKColor tone) =>
        $"{drawing.Name}-{width}x{height}{(whole ? "" : "t")}{(tone == SKColors.White ? "" : $"-{(uint)tone:x}")}";

    private void Save(ArtFolder folder, string name, SKBitmap bitmap, SKPointI at)
    {
        Interlocked.Increment(ref saving);
        ThreadPool.UnsafeQueueUserWorkItem(_ =>
        {
            folder.Write(name, bitmap, at);
            bitmap.Dispose();
            Interlocked.Decrement(ref saving);
        }, null);
    }

    // many layers of a scene are mostly empty, and what is solid is drawn much quicker
    private static SKPointI Trim(ref SKBitmap bitmap)
    {
        var pixels = MemoryMarshal.Cast<byte, uint>(bitmap.GetPixelSpan());
        var (wide, high) = (bitmap.Width, bitmap.Height);
        int left = wide, top = high, right = 0, bottom = 0;
        var solid = true;
        for (var y = 0; y < high; y++)
        {
            var row = pixels.Slice(y * wide, wide);
            var first = row.IndexOfAnyExcept(0u);
            if (first < 0)
                continue;
            (left, right) = (Math.Min(left, first), Math.Max(right, row.LastIndexOfAnyExcept(0u) + 1));
            (top, bottom) = (Math.Min(top, y), y + 1);
            for (var x = first; solid && x < wide; x++)
                solid = row[x] >> 24 == 255;
        }

        // a row more on each side, into which its edge can blend
        (left, top, right, bottom) = right <= left ? (0, 0, 1, 1) : (Math.Max(0, left - 1), Math.Max(0, top - 1), Math.Min(wide, right + 1), Math.Min(high, bottom + 1));
        solid &= right - left == wide && bottom - top == high;
        if (!solid && (right - left) * (bottom - top) > wide * high * 0.9)
            return default;
        var part = new SKBitmap(new SKImageInfo(right - left, bottom - top, bitmap.ColorType, solid ? SKAlphaType.Opaque : SKAlphaType.Premul));
        var copy = MemoryMarshal.Cast<byte, uint>(part.GetPixelSpan());
        for (var y = 0; y < part.Height; y++)
            pixels.Slice((y + top) * wide + left, part.Width).CopyTo(copy[(y * part.Width)..]);
        bitmap.Dispose();
        bitmap = part;
        return new SKPointI(left, top);
    }

    private Drawing Open(string file)
    {
        if (drawings.Count > MostDrawings)
            drawings.Clear();
        return drawings.GetOrAdd(file, static file => new Lazy<Drawing>(() => new Drawing(file))).Value;
    }

    private sealed class Drawing
    {
        private readonly string file;

        public Drawing(string file)
        {
            this.file = file;
            Name = ArtFolder.NameOf(Load(file));
            Close();
        }

        /// <summary>What it is called on disk.</summary>
        public string Name { get; }

        public Lazy<SKPicture?> Picture { get; private set; } = null!;

        /// <summary>Forgets what was read; it is read again when somebody asks.</summary>
        public void Close()
        {
            if (Picture is null or { IsValueCreated: true })
                Picture = new Lazy<SKPicture?>(() => Read(file, Load(file)));
        }

        private static byte[] Load(string file)
        {
            try
            {
                return File.ReadAllBytes(file);
            }
            catch (IOException error)
            {
                EngineLog.Warning($"{file} can't be read: {error.Message}");
                return [];
            }
        }

        private static SKPicture? Read(string file, byte[] content)
        {
            try
            {
                using var svg = new SKSvg();
                using var stream = new MemoryStream(content);
                if (svg.Load(stream) is null || svg.Picture is not { } picture)
                    return null;
                // the picture lives on without the document
                using var recorder = new SKPictureRecorder();
                recorder.BeginRecording(picture.CullRect).DrawPicture(picture);
                return recorder.EndRecording();
            }
            catch (Exception error) when (error is System.Xml.XmlException or FormatException or InvalidOperationException or ArgumentException)
            {
                EngineLog.Warning($"{file} is no picture: {error.Message}");
                return null;
            }
        }
    }
}
