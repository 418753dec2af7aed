using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Draws the game frame after frame onto a surface that keeps its picture, and each time only the parts that have changed. On the CPU several threads share a large part.</summary>
public sealed class Repainter
{
    // smaller parts are drawn sooner than other threads have woken up
    private const int SharedArea = 300_000;

    // a thread that is held up keeps the others waiting for no more than these
    private const int SharedRows = 64;
    private static readonly ParallelOptions threads = new() { MaxDegreeOfParallelism = Math.Clamp(Environment.ProcessorCount - 1, 1, 6) };

    // while a window is being resized, pictures stretch; then they are drawn in their new size
    private const double Settling = 0.3;

    private readonly Damage damage = new();
    private readonly List<SKRectI> changed = [];
    private readonly Backdrop backdrop = new();
    private Plan now = new();
    private Plan before = new();
    private SKSize size;
    private bool whole = true;
    private double resized = double.NegativeInfinity;

    /// <summary>Whether what lies behind all that moves is copied.</summary>
    internal bool Copies => backdrop.Picture is not null;

    /// <summary>The surface has lost its picture: everything is drawn in the next frame.</summary>
    public void Forget() => whole = true;

    /// <summary>Draws what differs from the last frame, and returns the parts in pixels.</summary>
    public IReadOnlyList<SKRectI> Draw(SKSurface surface, Game game)
    {
        var canvas = surface.Canvas;
        var pixels = canvas.DeviceClipBounds;
        var scale = game.Density = pixels.Height / game.Canvas.Height;
        if (size != pixels.Size && size != default)
            resized = game.Real.Time;
        var loose = game.Real.Time - resized < Settling;
        var same = Compare(game.Root.Box!, pixels.Size, scale, loose);
        if (backdrop.Grows(now, same) && surface.PeekPixels() is { } own)
            using (own)
                backdrop.Keep(DrawBackdrop(own.Info, scale));
        if (loose)
            game.NeedsDrawing = true;
        changed.Clear();
        foreach (var part in damage.Parts)
        {
            // whole pixels, with those that are only touched
            var place = new SKRectI(
                (int)MathF.Floor(part.Left * scale) - 1,
                (int)MathF.Floor(part.Top * scale) - 1,
                (int)MathF.Ceiling(part.Right * scale) + 1,
                (int)MathF.Ceiling(part.Bottom * scale) + 1);
            if (!place.IntersectsWith(pixels))
                continue;
            place.Intersect(pixels);
            changed.Add(place);
            if (place.Width * place.Height > SharedArea && surface.PeekPixels() is { } memory)
            {
                using (memory)
                    Share(memory, place, scale);
                continue;
            }

            canvas.Save();
            canvas.ClipRect(place);
            Play(canvas, place, scale);
            canvas.Restore();
        }

        return changed;
    }

    // how many first steps are those of the last frame
    private int Compare(Box root, SKSizeI pixels, float scale, bool loose)
    {
        (now, before) = (before, now);
        now.Clear();
        var view = SKRect.Create(pixels.Width / scale, pixels.Height / scale);
        damage.Begin(view);
        Painter.Prepare(now, root, SKMatrix.CreateScale(scale, scale), view, loose);
        var known = !whole && size == pixels;
        (whole, size) = (false, pixels);
        if (known)
            return now.Compare(before, damage);
        damage.Add(view);
        return 0;
    }

    private SKImage DrawBackdrop(SKImageInfo info, float scale)
    {
        using var surface = SKSurface.Create(info);
        using var memory = surface.PeekPixels();
        Share(memory, info.Rect, scale, backdrop.Steps);
        return surface.Snapshot();
    }

    private void Play(SKCanvas canvas, SKRectI place, float scale, int end = int.MaxValue)
    {
        if (backdrop.Picture is { } behind)
            canvas.DrawImage(behind, 0, 0, SKSamplingOptions.Default);
        else
            canvas.Clear(SKColors.Black);
        canvas.Scale(scale);
        var view = new SKRect(place.Left / scale, place.Top / scale, place.Right / scale, place.Bottom / scale);
        now.Play(canvas, view, backdrop.Picture is null ? 0 : backdrop.Steps, end);
    }

    // each thread draws some rows, and then the next ones
    private void Share(SKPixmap memory, SKRectI place, float scale, int end = int.MaxValue)
    {
        using var recorder = new SKPictureRecorder();
        Play(recorder.BeginRecording(place), place, scale, end);
        using var picture = recorder.EndRecording();
        var (info, pixels, stride) = (memory.Info, memory.GetPixels(), memory.RowBytes);
        Parallel.For(0, (place.Height + SharedRows - 1) / SharedRows, threads, number =>
        {
            var top = place.Top + number * SharedRows;
            var high = Math.Min(SharedRows, place.Bottom - top);
            using var part = SKSurface.Create(info.WithSize(place.Width, high), pixels + top * stride + place.Left * info.BytesPerPixel, stride);
            part.Canvas.Translate(-place.Left, -top);
            part.Canvas.DrawPicture(picture);
        });
    }
}
