using System.Collections.Concurrent;
using SkiaSharp;
using Svg.Skia;

namespace Duskhollow.Engine;

/// <summary>Draws the pictures of the content into bitmaps. Any thread may ask.</summary>
internal sealed class ArtMaker(ArtFolder? folder)
{
    // so many read drawings are kept for further sizes
    private const int MostDrawings = 300;

    private readonly ConcurrentDictionary<string, Lazy<Drawing>> drawings = [];
    private int made;
    private int found;

    /// <summary>How many bitmaps were drawn, and how many lay ready on disk.</summary>
    public (int Made, int Found) Count => (made, found);

    public void Forget(string file) => drawings.TryRemove(file, out _);

    /// <summary>A drawing as a bitmap of some size; null when the file can't be read.</summary>
    public SKImage? Make(string file, SKSize size, int width, int height)
    {
        var drawing = Open(file);
        if (folder?.Read(drawing.Name, width, height) is { } ready)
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
            canvas.DrawPicture(picture);
        }

        bitmap.SetImmutable();
        var image = SKImage.FromBitmap(bitmap);
        if (folder is null)
            bitmap.Dispose();
        else
            ThreadPool.UnsafeQueueUserWorkItem(static work =>
            {
                work.Folder.Write(work.Name, work.Bitmap);
                work.Bitmap.Dispose();
            }, (Folder: folder, drawing.Name, Bitmap: bitmap), preferLocal: false);
        return image;
    }

    private Drawing Open(string file)
    {
        if (drawings.Count > MostDrawings)
            drawings.Clear();
        return drawings.GetOrAdd(file, static file => new Lazy<Drawing>(() => new Drawing(file))).Value;
    }

    private sealed class Drawing
    {
        public Drawing(string file)
        {
            byte[] content = [];
            try
            {
                content = File.ReadAllBytes(file);
            }
            catch (IOException error)
            {
                EngineLog.Warning($"{file} can't be read: {error.Message}");
            }

            Name = ArtFolder.NameOf(content);
            Picture = new Lazy<SKPicture?>(() => Read(file, content));
        }

        /// <summary>What it is called on disk.</summary>
        public string Name { get; }

        public Lazy<SKPicture?> Picture { get; }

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
