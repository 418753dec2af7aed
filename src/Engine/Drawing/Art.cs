using SkiaSharp;
using Svg.Skia;

namespace Duskhollow.Engine;

/// <summary>Draws the pictures of the content.</summary>
public sealed class Art(SpriteIndex sprites)
{
    private readonly Dictionary<string, SKPicture?> pictures = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Draws a picture into a rectangle; an unknown one shows nothing.</summary>
    /// <param name="tint">Colour to multiply with.</param>
    /// <param name="slice">Widths of the borders that keep their size.</param>
    public void Draw(SKCanvas canvas, string name, SKRect to, SKColor? tint = null, Sides? slice = null)
    {
        if (Picture(name) is not { } picture || sprites.Size(name) is not { } size || to.Width <= 0 || to.Height <= 0)
            return;
        var layer = tint is { } color && color != SKColors.White;
        if (layer)
        {
            using var paint = new SKPaint { ColorFilter = SKColorFilter.CreateBlendMode(tint!.Value, SKBlendMode.Modulate) };
            canvas.SaveLayer(paint);
        }

        var whole = SKRect.Create(size);
        if (slice is not { } keep)
        {
            Part(whole, to);
        }
        else
        {
            ReadOnlySpan<float> fromX = [0, keep.Left, whole.Right - keep.Right, whole.Right], fromY = [0, keep.Top, whole.Bottom - keep.Bottom, whole.Bottom];
            ReadOnlySpan<float> toX = [to.Left, to.Left + keep.Left, to.Right - keep.Right, to.Right], toY = [to.Top, to.Top + keep.Top, to.Bottom - keep.Bottom, to.Bottom];
            for (var i = 0; i < 3; i++)
                for (var j = 0; j < 3; j++)
                    Part(new SKRect(fromX[i], fromY[j], fromX[i + 1], fromY[j + 1]), new SKRect(toX[i], toY[j], toX[i + 1], toY[j + 1]));
        }

        if (layer)
            canvas.Restore();

        void Part(SKRect source, SKRect target)
        {
            if (source.Width <= 0 || source.Height <= 0 || target.Width <= 0 || target.Height <= 0)
                return;
            canvas.Save();
            canvas.Translate(target.Left, target.Top);
            canvas.Scale(target.Width / source.Width, target.Height / source.Height);
            canvas.Translate(-source.Left, -source.Top);
            canvas.ClipRect(source);
            canvas.DrawPicture(picture);
            canvas.Restore();
        }
    }

    private SKPicture? Picture(string name)
    {
        if (pictures.TryGetValue(name, out var picture))
            return picture;
        if (sprites.FileOf(name) is not { } file)
            return pictures[name] = null;
        using var svg = new SKSvg();
        // the picture lives on without the document
        return pictures[name] = svg.Load(file) is null ? null : svg.Picture is { } loaded ? Copy(loaded) : null;
    }

    private static SKPicture Copy(SKPicture picture)
    {
        using var recorder = new SKPictureRecorder();
        recorder.BeginRecording(picture.CullRect).DrawPicture(picture);
        return recorder.EndRecording();
    }
}
