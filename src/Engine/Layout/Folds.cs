/*
 * Lays children out in columns of equal width but uneven length. Measure and Arrange both get the
 * columns from Columns and run the same walk in Place, so the measured height matches the
 * arrangement as long as the width is the same.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Masonry layout: children in as many columns as there is room for, each below the shortest one so far.</summary>
internal static class Folds
{
    public static SKSize Measure(Box box, IReadOnlyList<Box> line, float room, SKSize widths)
    {
        var (count, wide) = Columns(box, room, widths);
        return new SKSize(count * wide + Rows.Gaps(count, box.GapAcross), Place(box, line, count, wide, null));
    }

    public static void Arrange(Box box, IReadOnlyList<Box> line, SKRect inner, SKSize widths)
    {
        var (count, wide) = Columns(box, inner.Width, widths);
        var left = inner.MidX - (count * wide + Rows.Gaps(count, box.GapAcross)) / 2;
        Place(box, line, count, wide, (child, column, y, high) => child.Arrange(SKRect.Create(left + column * (wide + box.GapAcross), inner.Top + y, wide, high)));
    }

    /// <summary>
    /// The width in widths is the least a column may have, its height the most, where 0 means no
    /// limit. Room 350, gap 10 and least 100 give 360 / 110, so 3 columns.
    /// </summary>
    public static (int Count, float Width) Columns(Box box, float room, SKSize widths)
    {
        var count = Math.Max(1, (int)((room + box.GapAcross) / (widths.Width + box.GapAcross)));
        return (count, Math.Min(widths.Height > 0 ? widths.Height : Box.Endless, (room - Rows.Gaps(count, box.GapAcross)) / count));
    }

    private static float Place(Box box, IReadOnlyList<Box> line, int count, float wide, Action<Box, int, float, float>? put)
    {
        var ends = new float[count];
        foreach (var child in line)
        {
            // Among equally short columns the leftmost wins.
            var column = Array.IndexOf(ends, ends.Min());
            var high = child.Measure(wide, Box.Endless).Height;
            put?.Invoke(child, column, ends[column], high);
            ends[column] += high + box.GapDown;
        }

        // Each end includes a gap below its last child, which comes off here; without children it
        // stays 0.
        return Math.Max(0, ends.Max() - box.GapDown);
    }
}
