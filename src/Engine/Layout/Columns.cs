/*
 * Stacks boxes below each other, with no state kept between calls. Measure takes the widest child
 * and the sum of the heights; Arrange measures anew, then settles heights, gap and starting y in
 * that order, since each rests on the one before. WidthOf picks a child's width.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Children below each other.</summary>
internal static class Columns
{
    public static SKSize Measure(Box box, IReadOnlyList<Box> line, float room)
    {
        float wide = 0, high = 0;
        foreach (var child in line)
        {
            var size = child.Measure(room, Box.Endless);
            wide = Math.Max(wide, size.Width);
            high += size.Height;
        }

        return new SKSize(wide, high + Rows.Gaps(line.Count, box.GapDown));
    }

    public static void Arrange(Box box, IReadOnlyList<Box> line, SKRect inner, bool free)
    {
        var heights = new float[line.Count];
        var used = 0f;
        var growing = 0f;
        for (var i = 0; i < line.Count; i++)
        {
            // Measured at the width it gets below, so that height and width belong together.
            heights[i] = line[i].Measure(WidthOf(box, line[i], inner.Width), free ? Box.Endless : inner.Height).Height;
            used += heights[i];
            growing += line[i].Grow;
        }

        var gaps = Rows.Gaps(line.Count, box.GapDown);
        if (!free && growing > 0)
        {
            // Growing children lose their measured height and share what the others and the gaps
            // leave: with 60 left, Grow 1 and 3 get 15 and 45.
            var rest = inner.Height - gaps;
            for (var i = 0; i < line.Count; i++)
                if (line[i].Grow == 0)
                    rest -= heights[i];
            for (var i = 0; i < line.Count; i++)
                if (line[i].Grow > 0)
                    heights[i] = Math.Max(0, rest * line[i].Grow / growing);
            used = heights.Sum();
        }

        // Spread needs two children, or it would divide by zero. Three children using 40 of 100
        // stand 30 apart.
        var gap = box.AlignDown == Align.Spread && line.Count > 1 ? (inner.Height - used) / (line.Count - 1) : box.GapDown;
        used += Rows.Gaps(line.Count, gap);
        // A free column that is too long starts at the top, whatever its alignment, so its
        // beginning stays inside.
        var y = free && used > inner.Height ? inner.Top : box.AlignDown switch { Align.Middle => inner.MidY - used / 2, Align.Bottom => inner.Bottom - used, _ => inner.Top };
        for (var i = 0; i < line.Count; i++)
        {
            var wide = WidthOf(box, line[i], inner.Width);
            var x = box.AlignAcross switch { Align.Left => inner.Left, Align.Right => inner.Right - wide, _ => inner.MidX - wide / 2 };
            line[i].Arrange(SKRect.Create(x, y, wide, heights[i]));
            y += heights[i] + gap;
        }
    }

    // as wide as the column, but for pictures and for what names a width
    private static float WidthOf(Box box, Box child, float room) =>
        box.AlignAcross is Align.None or Align.Fill && !child.Extent.HasWidth && child is not Image { HasSprite: true }
            ? Math.Min(room, child.Extent.MaxWidthOf(room))
            : child.Measure(room, Box.Endless).Width;
}
