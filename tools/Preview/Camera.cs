/*
 * Draws a template into a picture, and can crop it, put it beside another or save it as PNG. Take
 * leaves the work to Shot, which shows the template in the shared game, lays it out, paints it and
 * removes it again. A template noted as lying over another first gets that one's picture from
 * Behind, which calls Shot in turn and keeps the result.
 */
using Duskhollow.Engine;
using SkiaSharp;

namespace Duskhollow.Preview;

/// <summary>Takes pictures of templates: screens and popups as they fill the window, pieces as large as the picture allows.</summary>
internal sealed class Camera(Game game, Content content, Options options)
{
    private static readonly SKSamplingOptions smooth = new(SKCubicResampler.Mitchell);
    private readonly Previews previews = new(content);
    /// <summary>
    /// Keeps null as well, for a template that gave no picture, so that it isn't tried again.
    /// </summary>
    private readonly Dictionary<(string, string?), SKImage?> behinds = [];

    public SKImage? Take(string key, string? of)
    {
        var picture = Shot(key, of, options.Empty);
        if (picture is null)
            return null;
        // The crop counts in units of the canvas, not in pixels: with a picture 540 wide of a
        // canvas 1080 wide, a crop of 100, 200, 400, 300 takes 200 by 150 pixels from 50, 100.
        if (options.Crop is [var x, var y, var w, var h])
        {
            var scale = picture.Width / game.Canvas.Width;
            picture = picture.Subset(SKRectI.Create((int)(x * scale), (int)(y * scale), (int)(w * scale), (int)(h * scale)));
        }

        return options.Beside is { } other && SKImage.FromEncodedData(other) is { } beside ? Together(beside, picture) : picture;
    }

    /// <summary>Two pictures of the same height side by side.</summary>
    public static SKImage Together(SKImage left, SKImage right)
    {
        // Fits the left picture to the height of the right one: 540 by 960 beside one 1920 high
        // becomes 1080 wide.
        var wide = left.Width * right.Height / left.Height;
        using var surface = SKSurface.Create(new SKImageInfo(wide + 12 + right.Width, right.Height));
        surface.Canvas.Clear(SKColors.White);
        surface.Canvas.DrawImage(left, new SKRect(0, 0, wide, right.Height), smooth);
        surface.Canvas.DrawImage(right, new SKRect(wide + 12, 0, wide + 12 + right.Width, right.Height), smooth);
        return surface.Snapshot();
    }

    public static void Save(SKImage picture, string file)
    {
        // Without GetFullPath a bare file name would give an empty folder name, which
        // CreateDirectory refuses.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        using var pixels = picture.PeekPixels();
        using var stream = File.Create(file);
        // small enough, and many times quicker than the smallest
        pixels.Encode(stream, new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, 3));
    }

    private SKImage? Shot(string key, string? of, bool empty)
    {
        var over = previews.Note(key, of, "over")?.Split(':');
        // Must come before Show, as it puts up and removes a template in the same root. Notes must
        // not lead round in a circle: behinds is filled only after Shot returns, so that would
        // never end.
        var behind = over is null ? null : Behind(over[0], over.Length > 1 ? over[1] : null);
        game.Resize(options.WindowWidth, options.WindowHeight);
        if (previews.Show(key, game.Root, of, empty) is not { } thing)
            return null;
        try
        {
            var size = previews.Note(key, of, "size")?.Split(' ').Select(float.Parse).ToArray();
            game.Frame(0);
            var box = thing.Box!;
            // Drawn on the full canvas if it lies over another, or if it has no noted size and is
            // stretched by an inset or by both left and right. The rest are pieces.
            var whole = over is not null || (size is null && box.Written("inset") is not null) || (size is null && box.Written("left") is not null && box.Written("right") is not null);
            var canvas = game.Canvas;
            var scale = options.Width / canvas.Width;
            if (!whole)
            {
                var own = size is null ? box.Measure(1080, 1920) : new SKSize(size[0], size[1]);
                // Reckoned for a picture 540 wide. A piece 976 wide gets scale 0.5, 52 units of
                // room and a canvas 1080 wide, which leaves 26 pixels on each side. Small pieces
                // aren't enlarged, and those above 1040 fill the width. The last factor below
                // brings all this to the wanted width.
                scale = own.Width > 1040 ? 540 / own.Width : Math.Min(1, 488 / own.Width);
                var room = own.Width > 1040 && own.Height > 400 ? 0 : 26 / scale;
                canvas = new SKSize(540 / scale, own.Height + 2 * room);
                box.Placement = new Placement(new SKPoint(0, 1), new SKPoint(0, 1), new SKPoint((canvas.Width - own.Width) / 2, -room - own.Height), new SKPoint((canvas.Width + own.Width) / 2, -room));
                scale *= options.Width / 540f;
            }

            game.Frame(0);
            using var surface = SKSurface.Create(new SKImageInfo((int)MathF.Round(canvas.Width * scale), (int)MathF.Round(canvas.Height * scale)));
            // Paints again for as long as Finish returns true. Each pass must reset the matrix, or
            // the scales would multiply: 0.5, then 0.25.
            do
            {
                surface.Canvas.ResetMatrix();
                surface.Canvas.Clear(whole ? SKColors.Black : new SKColor(0x1D, 0x15, 0x40));
                if (behind is not null)
                    surface.Canvas.DrawImage(behind, SKRect.Create(surface.Canvas.DeviceClipBounds.Size), behind.Info.Size == surface.Canvas.DeviceClipBounds.Size ? default : smooth);
                surface.Canvas.Scale(scale);
                Painter.Draw(surface.Canvas, game.Root.Box!);
            }
            while (content.Art.Finish());
            if (options.Outlines)
                Outline(surface.Canvas, box);
            return surface.Snapshot();
        }
        finally
        {
            thing.DestroyNow();
        }
    }

    // many popups lie over the same few screens
    private SKImage? Behind(string key, string? of)
    {
        if (!behinds.TryGetValue((key, of), out var picture))
            behinds[(key, of)] = picture = Shot(key, of, false);
        return picture;
    }

    private static void Outline(SKCanvas canvas, Box box)
    {
        using var line = new SKPaint { Style = SKPaintStyle.Stroke, Color = SKColors.Lime.WithAlpha(140), StrokeWidth = 1.5f };
        foreach (var inside in box.Object.FindAll<Box>())
        {
            // In units of the canvas: the scale from the last pass of Shot is still set and brings
            // them to pixels.
            var from = inside.ToScreen(default);
            var to = inside.ToScreen(new SKPoint(inside.Frame.Width, inside.Frame.Height));
            canvas.DrawRect(new SKRect(from.X, from.Y, to.X, to.Y), line);
        }
    }
}
