using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>A place between two anchors of the element around, counted as the game does: from the lower left, upwards.</summary>
/// <param name="AnchorMin">Lower left anchor, as a share of the element around.</param>
/// <param name="AnchorMax">Upper right anchor.</param>
/// <param name="OffsetMin">Way from the lower left anchor to the lower left corner.</param>
/// <param name="OffsetMax">Way from the upper right anchor to the upper right corner.</param>
public readonly record struct Placement(SKPoint AnchorMin, SKPoint AnchorMax, SKPoint OffsetMin, SKPoint OffsetMax)
{
    internal SKRect In(SKRect face) => new(
        face.Left + AnchorMin.X * face.Width + OffsetMin.X,
        face.Bottom - AnchorMax.Y * face.Height - OffsetMax.Y,
        face.Left + AnchorMax.X * face.Width + OffsetMax.X,
        face.Bottom - AnchorMin.Y * face.Height - OffsetMin.Y);
}

// The rectangle as code of the game sees it. Its numbers count from the lower left and upwards;
// layout and drawing count from the upper left and downwards. This file is the only place that knows both.
public partial class Box
{
    private Placement? placed;
    private SKPoint? codePivot;
    private SKPoint codeShift;

    /// <summary>Where its pivot stands, from its anchors. Setting it moves the element out of its place without touching the layout.</summary>
    public SKPoint Position
    {
        get
        {
            var anchor = AnchorPoint();
            var pivot = PivotPoint();
            return new SKPoint(pivot.X - anchor.X, anchor.Y - pivot.Y);
        }
        set
        {
            var now = Position;
            Shift = new SKPoint(codeShift.X + value.X - now.X, codeShift.Y - value.Y + now.Y);
        }
    }

    /// <summary>How far it is moved from its place in the layout, to the right and down.</summary>
    public SKPoint Shift
    {
        get => codeShift;
        set
        {
            if (codeShift == value)
                return;
            var frame = Frame;
            frame.Offset(value.X - codeShift.X, value.Y - codeShift.Y);
            Frame = frame;
            codeShift = value;
            Moved();
        }
    }

    /// <summary>Width and height. Setting it gives the element a fixed size.</summary>
    public SKSize Size
    {
        get
        {
            LayoutNow();
            return Frame.Size;
        }
        set
        {
            if (placed is { } place)
            {
                var now = Size;
                var pivot = Pivot;
                float w = value.Width - now.Width, h = value.Height - now.Height;
                placed = place with
                {
                    OffsetMin = new SKPoint(place.OffsetMin.X - w * pivot.X, place.OffsetMin.Y - h * pivot.Y),
                    OffsetMax = new SKPoint(place.OffsetMax.X + w * (1 - pivot.X), place.OffsetMax.Y + h * (1 - pivot.Y)),
                };
            }
            else if (codeWidth != value.Width || codeHeight != value.Height)
            {
                codeWidth = value.Width;
                codeHeight = value.Height;
                ownWidth = ownHeight = true;
            }
            else
            {
                return;
            }

            InvalidateLayout();
        }
    }

    public float Width
    {
        get => Size.Width;
        set
        {
            if (placed is not null)
            {
                Size = new SKSize(value, Size.Height);
                return;
            }

            if (codeWidth == value)
                return;
            codeWidth = value;
            ownWidth = true;
            InvalidateLayout();
        }
    }

    public float Height
    {
        get => Size.Height;
        set
        {
            if (placed is not null)
            {
                Size = new SKSize(Size.Width, value);
                return;
            }

            if (codeHeight == value)
                return;
            codeHeight = value;
            ownHeight = true;
            InvalidateLayout();
        }
    }

    /// <summary>Forgets the size that code has given it: the template and what stands inside decide again.</summary>
    public void FitContent()
    {
        codeWidth = codeHeight = null;
        Restyle();
    }

    /// <summary>Point around which it scales and turns and by which <see cref="Position"/> counts, as a share from the lower left. A new one keeps the position, so the element moves.</summary>
    public SKPoint Pivot
    {
        get => new(Center.X, 1 - Center.Y);
        set
        {
            if (value == Pivot)
                return;
            var position = Position;
            codePivot = value;
            Center = new SKPoint(value.X, 1 - value.Y);
            Position = position;
            Moved();
        }
    }

    /// <summary>The place between the anchors. Setting it takes the element out of the layout of its neighbours.</summary>
    public Placement Placement
    {
        get => placed ?? Derived();
        set
        {
            if (placed == value)
                return;
            placed = value;
            codeShift = default;
            Pinned = true;
            InvalidateLayout();
        }
    }

    public SKPoint AnchorMin
    {
        get => Placement.AnchorMin;
        set => Placement = Placement with { AnchorMin = value };
    }

    public SKPoint AnchorMax
    {
        get => Placement.AnchorMax;
        set => Placement = Placement with { AnchorMax = value };
    }

    public SKPoint OffsetMin
    {
        get => Placement.OffsetMin;
        set => Placement = Placement with { OffsetMin = value };
    }

    public SKPoint OffsetMax
    {
        get => Placement.OffsetMax;
        set => Placement = Placement with { OffsetMax = value };
    }

    /// <summary>Covers the whole element around it.</summary>
    public void Stretch() => Placement = new Placement(default, new SKPoint(1, 1), default, default);

    /// <summary>The pivot on the screen, from the lower left.</summary>
    public SKPoint WorldPosition
    {
        get
        {
            LayoutNow();
            var at = ToScreen(new SKPoint(Frame.Width * Center.X, Frame.Height * Center.Y));
            return new SKPoint(at.X, ScreenHeight - at.Y);
        }
        set
        {
            LayoutNow();
            var outer = Outer;
            var to = new SKPoint(value.X, ScreenHeight - value.Y);
            if (outer is not null)
                to = outer.FromScreen(to);
            var now = PivotPoint();
            var offset = outer is not null && !Pinned ? outer.ContentOffset : default;
            Shift = new SKPoint(codeShift.X + to.X - offset.X - now.X, codeShift.Y + to.Y - offset.Y - now.Y);
        }
    }

    /// <summary>The corners on the screen, from the lower left, clockwise.</summary>
    public SKPoint[] WorldCorners()
    {
        LayoutNow();
        SKPoint[] corners = [new(0, Frame.Height), default, new(Frame.Width, 0), new(Frame.Width, Frame.Height)];
        for (var i = 0; i < corners.Length; i++)
        {
            var at = ToScreen(corners[i]);
            corners[i] = new SKPoint(at.X, ScreenHeight - at.Y);
        }

        return corners;
    }

    /// <summary>A point of this element on the screen, both from the upper left.</summary>
    public SKPoint ToScreen(SKPoint point)
    {
        LayoutNow();
        for (var at = this; at is not null; at = at.Outer)
            point = at.Matrix().MapPoint(point);
        return point;
    }

    /// <summary>A point of the screen within this element, both from the upper left.</summary>
    public SKPoint FromScreen(SKPoint point)
    {
        LayoutNow();
        if (Outer is { } outer)
            point = outer.FromScreen(point);
        return Matrix().TryInvert(out var back) ? back.MapPoint(point) : point;
    }

    /// <summary>Whether a point of the screen, from the upper left, lies on the element.</summary>
    public bool Contains(SKPoint screen)
    {
        var at = FromScreen(screen);
        return at.X >= 0 && at.Y >= 0 && at.X < Frame.Width && at.Y < Frame.Height;
    }

    /// <summary>Brings the upper left corner to a point of the screen.</summary>
    public void MoveTo(SKPoint screen)
    {
        var now = ToScreen(default);
        var outer = Outer;
        var from = outer?.FromScreen(now) ?? now;
        var to = outer?.FromScreen(screen) ?? screen;
        Shift = new SKPoint(codeShift.X + to.X - from.X, codeShift.Y + to.Y - from.Y);
    }

    /// <summary>From this element's own points to those of the one around it.</summary>
    internal SKMatrix Matrix() => Within(SKMatrix.Identity);

    /// <summary>From this element's own points to where those of the one around it lead.</summary>
    internal SKMatrix Within(in SKMatrix around)
    {
        var offset = Outer is { } outer && !Pinned ? outer.ContentOffset : default;
        float x = Frame.Left + offset.X, y = Frame.Top + offset.Y;
        if (Follow != 0)
            x += Game.Current.Parallax.Shift(Follow);
        var place = Shifted(around, x, y);
        if (moving is not null)
            place = place.PreConcat(moving.Matrix(Frame.Size, Center));
        float across = scale.X * Zoom, down = scale.Y * Zoom;
        if (across == 1 && down == 1 && turn == 0)
            return place;
        float px = Frame.Width * Center.X, py = Frame.Height * Center.Y;
        place = Shifted(place, px, py);
        if (turn != 0)
        {
            var (sin, cos) = MathF.SinCos(turn * MathF.PI / 180);
            (place.ScaleX, place.SkewX) = (place.ScaleX * cos + place.SkewX * sin, place.SkewX * cos - place.ScaleX * sin);
            (place.SkewY, place.ScaleY) = (place.SkewY * cos + place.ScaleY * sin, place.ScaleY * cos - place.SkewY * sin);
        }

        place.ScaleX *= across;
        place.SkewY *= across;
        place.SkewX *= down;
        place.ScaleY *= down;
        return Shifted(place, -px, -py);

        static SKMatrix Shifted(SKMatrix matrix, float x, float y)
        {
            matrix.TransX += matrix.ScaleX * x + matrix.SkewX * y;
            matrix.TransY += matrix.SkewY * x + matrix.ScaleY * y;
            return matrix;
        }
    }

    /// <summary>How much finer the pictures in it must be than those around it. Code that makes it smaller or a little larger for a moment doesn't count.</summary>
    internal float Sharpening
    {
        get
        {
            var factor = MathF.Sqrt(MathF.Abs(scale.X * scale.Y));
            if (codeScale is not null)
                factor = factor <= 1.2f ? 1 : MathF.Ceiling(factor * 2) / 2;
            return factor * Zoom;
        }
    }

    /// <summary>A point of the screen, given from the upper left, as code of the game counts: from the lower left.</summary>
    public static SKPoint ToWorld(SKPoint screen) => new(screen.X, ScreenHeight - screen.Y);

    private static float ScreenHeight => Game.Current.Root.Box!.Frame.Height;

    private static void LayoutNow() => Game.Current.LayoutNow();

    // the place that the layout gave, told as anchors and ways from them
    private Placement Derived()
    {
        LayoutNow();
        var (minX, maxX) = Ends(left is not null, right is not null);
        var (minY, maxY) = Ends(bottom is not null, top is not null);
        var face = Outer?.Face ?? SKRect.Create(Frame.Size);
        return new Placement(
            new SKPoint(minX, minY), new SKPoint(maxX, maxY),
            new SKPoint(Frame.Left - face.Left - minX * face.Width, face.Bottom - Frame.Bottom - minY * face.Height),
            new SKPoint(Frame.Right - face.Left - maxX * face.Width, face.Bottom - Frame.Top - maxY * face.Height));

        static (float, float) Ends(bool low, bool high) => (low, high) switch { (true, true) => (0, 1), (true, false) => (0, 0), (false, true) => (1, 1), _ => (0.5f, 0.5f) };
    }

    // both within the element around, downwards
    private SKPoint PivotPoint() => new(Frame.Left + Frame.Width * Center.X, Frame.Top + Frame.Height * Center.Y);

    private SKPoint AnchorPoint()
    {
        var place = Placement;
        var face = Outer?.Face ?? SKRect.Create(Frame.Size);
        return new SKPoint(
            face.Left + face.Width * (place.AnchorMin.X + (place.AnchorMax.X - place.AnchorMin.X) * Center.X),
            face.Bottom - face.Height * (place.AnchorMin.Y + (place.AnchorMax.Y - place.AnchorMin.Y) * (1 - Center.Y)));
    }
}
