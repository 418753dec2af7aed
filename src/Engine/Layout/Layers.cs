/*
 * Handles children that lie on each other or name their own place. Split picks out those that
 * stand in line, Measure finds the size that holds the largest child, and Arrange places a single
 * child. Edges and shares count from the whole face, while alignment of children that aren't
 * pinned counts from the inner area.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Children on each other, and those that stand at an edge.</summary>
internal static class Layers
{
    /// <summary>Finds the children that stand in line with each other, rather than at a place of their own.</summary>
    public static void Split(Box box, List<Box> line)
    {
        // The caller's list is emptied and filled again, so nothing from an earlier pass stays in
        // it.
        line.Clear();
        foreach (var child in box.Object.Children)
            if (child.Box is { TakesPlace: true, Pinned: false } inside && !IsHollow(inside))
                line.Add(inside);
    }

    public static SKSize Measure(Box box, float roomAcross, float roomDown)
    {
        float wide = 0, high = 0;
        foreach (var child in box.Object.Children)
        {
            if (child.Box is not { TakesPlace: true } inside)
                continue;
            var size = inside.Measure(roomAcross, roomDown);
            var extent = inside.Extent;
            // A child held at both edges takes its width from the box, so it can't ask for any.
            // Otherwise an edge adds only what goes beyond the padding: left 30 with padding 10
            // adds 20 to the child's width.
            if (extent.Left is null || extent.Right is null)
                wide = Math.Max(wide, size.Width + Math.Max(0, Beyond(extent.Left, box.Padding.Left) + Beyond(extent.Right, box.Padding.Right)));
            if (extent.Top is null || extent.Bottom is null)
                high = Math.Max(high, size.Height + Math.Max(0, Beyond(extent.Top, box.Padding.Top) + Beyond(extent.Bottom, box.Padding.Bottom)));
        }

        return new SKSize(wide, high);

        // The size of the box isn't known yet, so shares count as nothing here: "50%+20" gives 20.
        static float Beyond(Length? edge, float padding) => edge is { } length ? length.Of(0) - padding : 0;
    }

    /// <summary>Gives a child its place that names an edge, or stands in a box.</summary>
    public static void Arrange(Box box, Box child, SKRect face, SKRect inner)
    {
        // A placement wins over edges, alignment, offsets and fit, and the zoom goes back to 1 in
        // case an earlier pass had set another.
        if (child.Placed is { } placed)
        {
            child.Zoom = 1;
            child.Arrange(placed.In(face));
            return;
        }

        var extent = child.Extent;
        float across = face.Width, down = face.Height;
        float? left = extent.Left?.Of(across), right = extent.Right?.Of(across), top = extent.Top?.Of(down), bottom = extent.Bottom?.Of(down);
        var loose = !child.Pinned;
        var room = loose ? inner.Width : across - (left ?? 0) - (right ?? 0);
        var size = child.Measure(Math.Max(1, room), down - (top ?? 0) - (bottom ?? 0));
        float wide = extent.WidthOf(across) ?? size.Width, high = extent.HeightOf(down) ?? size.Height, x, y;
        if (left is { } from && right is { } to && !extent.OwnWidth)
        {
            wide = across - from - to;
            x = face.Left + from;
            // What goes beyond the greatest width is taken off both sides alike: 360 between the
            // edges with a limit of 300 moves x by 30.
            var most = extent.MaxWidthOf(across);
            if (wide > most)
            {
                x += (wide - most) / 2;
                wide = most;
            }

            // The height may depend on the width, which has just changed, so it is measured again.
            high = extent.HeightOf(down) ?? child.Measure(wide, down).Height;
        }
        else
        {
            // When both edges are named but the width is its own, the left one counts.
            x = left is { } first ? face.Left + first
                : right is { } last ? face.Right - last - wide
                : !loose ? face.MidX - wide / 2
                : box.AlignAcross switch { Align.Left => inner.Left, Align.Right => inner.Right - wide, _ => inner.MidX - wide / 2 };
        }

        // Comes before y is worked out, since bottom and middle need the final height. A child
        // stretched from top to bottom gets its height afterwards and isn't held by this limit.
        high = Math.Min(high, extent.MaxHeightOf(down));
        if (top is { } over && bottom is { } under && !extent.OwnHeight)
        {
            high = down - over - under;
            y = face.Top + over;
        }
        else
        {
            y = top is { } first ? face.Top + first
                : bottom is { } last ? face.Bottom - last - high
                : !loose ? face.MidY - high / 2
                : box.AlignDown switch { Align.Top => inner.Top, Align.Bottom => inner.Bottom - high, _ => inner.MidY - high / 2 };
        }

        // Moves the finished rectangle only; its size stays.
        x += extent.X?.Of(across) ?? 0;
        y += extent.Y?.Of(down) ?? 0;
        // The rectangle keeps its unscaled size and the zoom fits it to the face: 200 by 100 in
        // 400 by 300 gives 3 for Cover, otherwise 2. An empty size would divide by zero, so it
        // keeps 1.
        child.Zoom = child.HasFit && child is not Image && wide > 0 && high > 0
            ? child.Fit == Fit.Cover ? Math.Max(across / wide, down / high) : Math.Min(across / wide, down / high)
            : 1;
        child.Arrange(SKRect.Create(x, y, wide, high));
    }

    // nothing in a row, column or grid can be seen, so it leaves no gap
    private static bool IsHollow(Box box) =>
        box is Row or Column or Grid && box is not Button && box is { Extent: { HasHeight: false, HasMinHeight: false }, Grow: 0 } && box.Padding == default &&
        box.Object.Children.All(static child => child.Box is not { TakesPlace: true } inside || IsHollow(inside));
}
