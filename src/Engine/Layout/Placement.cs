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

    /// <summary>The same place, so much wider and higher around a point, which is a share from the upper left.</summary>
    internal Placement Grown(float wide, float high, SKPoint center) => this with
    {
        OffsetMin = new SKPoint(OffsetMin.X - wide * center.X, OffsetMin.Y - high * (1 - center.Y)),
        OffsetMax = new SKPoint(OffsetMax.X + wide * (1 - center.X), OffsetMax.Y + high * center.Y),
    };
}

/// <summary>The place of an element as code of the game sees it. Its numbers count from the lower left and upwards; layout and drawing count from the upper left and downwards.</summary>
public static class Placements
{
    extension(Box box)
    {
        /// <summary>Where its pivot stands, from its anchors. Setting it moves the element out of its place without touching the layout.</summary>
        public SKPoint Position
        {
            get
            {
                var anchor = AnchorPoint(box);
                var pivot = box.Frame.Location + box.Middle;
                return new SKPoint(pivot.X - anchor.X, anchor.Y - pivot.Y);
            }
            set
            {
                var now = box.Position;
                box.Shift += new SKPoint(value.X - now.X, now.Y - value.Y);
            }
        }

        /// <summary>Point around which it scales and turns and by which <c>Position</c> counts, as a share from the lower left. A new one keeps the position, so the element moves.</summary>
        public SKPoint Pivot
        {
            get => new(box.Center.X, 1 - box.Center.Y);
            set
            {
                if (value == box.Pivot)
                    return;
                var position = box.Position;
                box.Center = new SKPoint(value.X, 1 - value.Y);
                box.Position = position;
            }
        }

        /// <summary>The place between the anchors. Setting it takes the element out of the layout of its neighbours.</summary>
        public Placement Placement
        {
            get => box.Placed ?? Derived(box);
            set => box.Placed = value;
        }

        public SKPoint AnchorMin
        {
            get => box.Placement.AnchorMin;
            set => box.Placed = box.Placement with { AnchorMin = value };
        }

        public SKPoint AnchorMax
        {
            get => box.Placement.AnchorMax;
            set => box.Placed = box.Placement with { AnchorMax = value };
        }

        public SKPoint OffsetMin
        {
            get => box.Placement.OffsetMin;
            set => box.Placed = box.Placement with { OffsetMin = value };
        }

        public SKPoint OffsetMax
        {
            get => box.Placement.OffsetMax;
            set => box.Placed = box.Placement with { OffsetMax = value };
        }

        /// <summary>Covers the whole element around it.</summary>
        public void Stretch() => box.Placed = new Placement(default, new SKPoint(1, 1), default, default);
    }

    // the place that the layout gave, told as anchors and ways from them
    private static Placement Derived(Box box)
    {
        Game.Current.LayoutNow();
        var (extent, frame, face) = (box.Extent, box.Frame, FaceAround(box));
        var (minX, maxX) = Ends(extent.Left is not null, extent.Right is not null);
        var (minY, maxY) = Ends(extent.Bottom is not null, extent.Top is not null);
        return new Placement(
            new SKPoint(minX, minY), new SKPoint(maxX, maxY),
            new SKPoint(frame.Left - face.Left - minX * face.Width, face.Bottom - frame.Bottom - minY * face.Height),
            new SKPoint(frame.Right - face.Left - maxX * face.Width, face.Bottom - frame.Top - maxY * face.Height));

        static (float, float) Ends(bool low, bool high) => (low, high) switch { (true, true) => (0, 1), (true, false) => (0, 0), (false, true) => (1, 1), _ => (0.5f, 0.5f) };
    }

    // within the element around, downwards
    private static SKPoint AnchorPoint(Box box)
    {
        var (place, face) = (box.Placement, FaceAround(box));
        return new SKPoint(
            face.Left + face.Width * (place.AnchorMin.X + (place.AnchorMax.X - place.AnchorMin.X) * box.Center.X),
            face.Bottom - face.Height * (place.AnchorMin.Y + (place.AnchorMax.Y - place.AnchorMin.Y) * (1 - box.Center.Y)));
    }

    private static SKRect FaceAround(Box box) => box.Outer?.Face ?? SKRect.Create(box.Frame.Size);
}
