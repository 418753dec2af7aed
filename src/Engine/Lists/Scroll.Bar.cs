/*
 * Draws the bar and turns presses on it into scroll positions. Drawing and dragging share Track
 * and Thumb, so the thumb is grabbed where it is seen. A press sets onBar and dragPoint, by which
 * OnDrag then leads the pointer to DragThumb instead of moving the content.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

// the bar at the side: shows where one is, and can be dragged
public partial class Scroll
{
    private const float BarWidth = 20;
    private const float ShortestThumb = 48;

    /// <summary>
    /// Holds from a press on the bar until the release, and allows dragging there even when canDrag
    /// is off.
    /// </summary>
    private bool onBar;

    protected internal override bool TakesPresses => OverBar(Game.Current.Pointer.At) || base.TakesPresses;

    public override void OnPointerDown(PointerEvent press)
    {
        base.OnPointerDown(press);
        if (!OverBar(press.At))
            return;
        onBar = true;
        Stop();
        var at = Along(this.FromScreen(press.At));
        var thumb = Thumb(Track());
        // beside the thumb it comes to the pointer
        if (at < Start(thumb) || at > Start(thumb) + LengthOf(thumb))
            DragThumb(at - LengthOf(thumb) / 2);
        // The thumb is measured again because it may just have moved. Keeping the distance from
        // its start to the pointer stops it from jumping when the drag begins.
        dragPoint = at - Start(Thumb(Track()));
    }

    public override void OnPointerUp(PointerEvent press)
    {
        base.OnPointerUp(press);
        onBar = false;
    }

    protected internal override void DrawOver(SKCanvas canvas)
    {
        if (!hasBar || !TooLong)
            return;
        var track = Track();
        Round(track, "Deep");
        Round(Thumb(track), "#B9A3F2 #7A5AC8");

        void Round(SKRect rect, string paint)
        {
            if (Content.Current.Styles.Paints.Paint(Renames?.Apply(paint) ?? paint) is not { } fill)
                return;
            using var brush = GroundPainter.Brush(fill, rect);
            var radius = Math.Min(rect.Width, rect.Height) / 2;
            canvas.DrawRoundRect(rect, radius, radius, brush);
        }
    }

    private bool OverBar(SKPoint screen)
    {
        if (!hasBar || !TooLong)
            return false;
        var at = this.FromScreen(screen);
        return Across
            ? at.Y >= Face.Bottom - BarRoom && at.Y < Face.Bottom && at.X >= 0 && at.X < Face.Width
            : at.X >= Face.Right - BarRoom && at.X < Face.Right && at.Y >= 0 && at.Y < Face.Height;
    }

    private void DragThumb(float to)
    {
        var track = Track();
        // The reverse of Thumb, whose rail is 4 shorter at each end: a track of 208 and a thumb of
        // 50 leave a way of 150. A thumb that fills the rail leaves none, and nothing moves.
        var way = LengthOf(track) - 8 - LengthOf(Thumb(track));
        if (way > 0)
            Place(Math.Clamp((to - Start(track) - 4) / way, 0, 1) * ScrollSize);
    }

    private SKRect Track() => Across
        ? new SKRect(Face.Left + 4, Face.Bottom - BarWidth, Face.Right - 4, Face.Bottom)
        : new SKRect(Face.Right - BarWidth, Face.Top + 4, Face.Right, Face.Bottom - 4);

    private SKRect Thumb(SKRect track)
    {
        var rail = SKRect.Inflate(track, -4, -4);
        var way = LengthOf(rail);
        // A rail of 200 with a view of 300 in a length of 3000 would give 20, so 48 is used; a
        // rail shorter than that is filled.
        var size = Math.Min(way, Math.Max(ShortestThumb, way * View / Math.Max(1, Length)));
        // Share leaves 0 to 1 while the content is pulled beyond its ends; the thumb stays on the
        // rail.
        var from = (way - size) * Math.Clamp(Share, 0, 1);
        return Across ? SKRect.Create(rail.Left + from, rail.Top, size, rail.Height) : SKRect.Create(rail.Left, rail.Top + from, rail.Width, size);
    }

    private float Start(SKRect rect) => Across ? rect.Left : rect.Top;

    private float LengthOf(SKRect rect) => Across ? rect.Width : rect.Height;
}
