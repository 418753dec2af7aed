/*
 * Places a line of boxes next to each other: Measure says how much room they need, Arrange puts
 * them there. Both get the widths from Widths, which shares out spare room by Grow only for
 * Arrange, and takes width from texts when the line is too long. Yields and Wraps search nested
 * boxes for those texts. Nothing is kept between calls, so widths are worked out anew each time.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Children side by side.</summary>
internal static class Rows
{
    public static SKSize Measure(Box box, IReadOnlyList<Box> line, float room, float down)
    {
        var widths = Widths(box, line, room, false);
        var high = 0f;
        for (var i = 0; i < line.Count; i++)
            high = Math.Max(high, line[i].Measure(widths[i], down).Height);
        return new SKSize(widths.Sum() + Gaps(line.Count, box.GapAcross), high);
    }

    public static void Arrange(Box box, IReadOnlyList<Box> line, SKRect inner, bool free)
    {
        // A free line gets endless room, so nothing in it grows or shrinks, and it may reach
        // beyond inner.
        var widths = Widths(box, line, free ? Box.Endless : inner.Width, !free);
        var used = widths.Sum();
        // Three boxes that use 240 of a width of 300 are spread with gaps of 30.
        var gap = box.AlignAcross == Align.Spread && line.Count > 1 ? (inner.Width - used) / (line.Count - 1) : box.GapAcross;
        used += Gaps(line.Count, gap);
        // Centred, a free line of 400 in a width of 300 would begin 50 before the left edge, so it
        // starts at the left instead.
        var x = free && used > inner.Width ? inner.Left : box.AlignAcross switch { Align.Center => inner.MidX - used / 2, Align.Right => inner.Right - used, _ => inner.Left };
        for (var i = 0; i < line.Count; i++)
        {
            var high = box.AlignDown == Align.Fill && !line[i].Extent.HasHeight ? inner.Height : line[i].Measure(widths[i], inner.Height).Height;
            var y = box.AlignDown switch { Align.Top => inner.Top, Align.Bottom => inner.Bottom - high, _ => inner.MidY - high / 2 };
            line[i].Arrange(SKRect.Create(x, y, widths[i], high));
            x += widths[i] + gap;
        }
    }

    internal static float Gaps(int count, float gap) => gap * Math.Max(0, count - 1);

    private static float[] Widths(Box box, IReadOnlyList<Box> line, float room, bool share)
    {
        var widths = new float[line.Count];
        var growing = 0f;
        for (var i = 0; i < line.Count; i++)
        {
            widths[i] = line[i].Measure(room, Box.Endless).Width;
            growing += line[i].Grow;
        }

        var gaps = Gaps(line.Count, box.GapAcross);
        if (share && growing > 0)
        {
            // With a room of 300, gaps of 20 and a fixed box of 100, boxes that grow by 1 and 2
            // get 60 and 120.
            var rest = room - gaps;
            for (var i = 0; i < line.Count; i++)
                if (line[i].Grow == 0)
                    rest -= widths[i];
            for (var i = 0; i < line.Count; i++)
                if (line[i].Grow > 0)
                    widths[i] = Math.Min(line[i].Extent.MaxWidthOf(room), Math.Max(0, rest * line[i].Grow / growing));
        }

        var over = widths.Sum() + gaps - room;
        // texts that may wrap give way first, then the single lines
        foreach (var wrapping in (ReadOnlySpan<bool>)[true, false])
        {
            if (over <= 0.5f)
                break;
            var yielding = 0f;
            for (var i = 0; i < line.Count; i++)
                if (Yields(line[i]) && Wraps(line[i]) == wrapping)
                    yielding += widths[i];
            if (yielding <= 0)
                continue;
            var cut = Math.Min(over, yielding);
            // Each gives in proportion to its width: a cut of 30 from 100 and 50 takes 20 and 10.
            for (var i = 0; i < line.Count; i++)
                if (Yields(line[i]) && Wraps(line[i]) == wrapping)
                    widths[i] -= cut * widths[i] / yielding;
            over -= cut;
        }

        return widths;
    }

    /// <summary>
    /// A box with a width of its own keeps it; a container gives way only if some text within it
    /// does.
    /// </summary>
    private static bool Yields(Box box) =>
        !box.Extent.HasWidth && (box is Text || (box is Row or Column || box.GetType() == typeof(Box)) && Any(box, Yields));

    private static bool Wraps(Box box) => box is Text text ? text.Lines == 0 : Any(box, Wraps);

    private static bool Any(Box box, Func<Box, bool> test)
    {
        foreach (var child in box.Object.Children)
            if (child.Box is { TakesPlace: true } inside && test(inside))
                return true;
        return false;
    }
}
