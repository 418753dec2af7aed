using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Draws the game frame after frame onto a surface that keeps its picture, and each time only the parts that have changed.</summary>
public sealed class Repainter
{
    private readonly Damage damage = new();
    private readonly List<SKRectI> changed = [];
    private Plan now = new();
    private Plan before = new();
    private SKSize size;
    private bool whole = true;

    /// <summary>The surface has lost its picture: everything is drawn in the next frame.</summary>
    public void Forget() => whole = true;

    /// <summary>Draws what differs from the last frame, and returns the parts in pixels.</summary>
    public IReadOnlyList<SKRectI> Draw(SKCanvas canvas, Game game, SKSizeI pixels)
    {
        changed.Clear();
        damage.Clear();
        (now, before) = (before, now);
        now.Clear();
        var scale = pixels.Height / game.Canvas.Height;
        var view = SKRect.Create(pixels.Width / scale, pixels.Height / scale);
        Painter.Prepare(now, game.Root.Box!, SKMatrix.CreateScale(scale, scale), view);
        if (whole || size != pixels)
            damage.Add(view);
        else
            now.Compare(before, damage);
        (whole, size) = (false, pixels);
        foreach (var part in damage.Parts)
        {
            // whole pixels, with those that are only touched
            var place = new SKRectI((int)MathF.Floor(part.Left * scale) - 1, (int)MathF.Floor(part.Top * scale) - 1, (int)MathF.Ceiling(part.Right * scale) + 1, (int)MathF.Ceiling(part.Bottom * scale) + 1);
            if (!place.IntersectsWith(new SKRectI(0, 0, pixels.Width, pixels.Height)))
                continue;
            place.Intersect(new SKRectI(0, 0, pixels.Width, pixels.Height));
            changed.Add(place);
            canvas.Save();
            canvas.ClipRect(place);
            canvas.Clear(SKColors.Black);
            canvas.Scale(scale);
            now.Play(canvas, new SKRect(place.Left / scale, place.Top / scale, place.Right / scale, place.Bottom / scale));
            canvas.Restore();
        }

        return changed;
    }
}
