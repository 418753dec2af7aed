using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Hit testing: finds what lies under a point, in the order in which things are drawn.</summary>
internal static class HitTest
{
    // The height of a box: the order that lifts it, then that which lifts what is around it, and so on. So they are drawn:
    // of two with the same order, the one that was lifted together with its surroundings comes later.
    private const int Bits = 8;
    private const int Highest = 64 - Bits;

    /// <summary>Puts screens and popups into the order in which they lie on each other.</summary>
    public static readonly Comparer<Box?> ByHeight = Comparer<Box?>.Create(static (one, other) =>
        one == other ? 0 : other is null || (one is not null && IsAbove(one, other)) ? 1 : -1);

    public static Box? At(Box root, SKPoint point)
    {
        Box? found = null;
        var highest = long.MinValue;
        Look(root, point, 0, ref found, ref highest);
        return found;
    }

    /// <summary>Whether one element lies over another one, rather than below or in it.</summary>
    public static bool IsAbove(Box one, Box other)
    {
        if (one.Object.IsIn(other.Object) || other.Object.IsIn(one.Object))
            return false;
        var (mine, height) = Branch(one, other);
        var (others, lower) = Branch(other, one);
        return height != lower ? height > lower : mine.Object.SiblingIndex > others.Object.SiblingIndex;
    }

    // the largest element around one that doesn't hold the other, and the height that counts there
    private static (Box Box, long Height) Branch(Box from, Box other)
    {
        // orders end with their screen or popup
        var counts = from.OwnsOrders && from.Outer is { } place ? place : from;
        while (from.Outer is { } outer && !other.Object.IsIn(outer.Object))
        {
            from = outer;
            counts = from.OwnsOrders && from.Outer is { } around ? around : counts;
        }

        return (from, HeightOf(counts));
    }

    private static long HeightOf(Box box) => box.OwnsOrders || box.Outer is null ? Ground(box) : Lift(HeightOf(box.Outer), box);

    private static long Ground(Box box) => (long)(box.Order ?? 0) << Highest;

    private static long Lift(long height, Box box) => box.Order is { } order && order > height >> Highest ? ((long)order << Highest) | (height >>> Bits) : height;

    // walks in drawing order, so of two at the same height the later one lies on top
    private static void Look(Box box, SKPoint point, long height, ref Box? found, ref long highest)
    {
        if (!box.TakesPlace || box.Stance.VisibleAlpha <= 0 || !box.BlocksPointer || !box.Matrix().TryInvert(out var back))
            return;
        if (!box.OwnsOrders)
        {
            LookInside(box, back.MapPoint(point), Lift(height, box), ref found, ref highest);
            return;
        }

        // whatever stands high in a screen or popup doesn't rise above the next one
        Box? inside = null;
        var top = long.MinValue;
        LookInside(box, back.MapPoint(point), Ground(box), ref inside, ref top);
        if (inside is not null && height >= highest)
            (found, highest) = (inside, height);
    }

    private static void LookInside(Box box, SKPoint point, long height, ref Box? found, ref long highest)
    {
        var face = box.Face;
        if ((box.ClipX && (point.X < face.Left || point.X >= face.Right)) || (box.ClipY && (point.Y < face.Top || point.Y >= face.Bottom)))
            return;
        if (box.Catches && height >= highest && point.X >= 0 && point.Y >= 0 && point.X < box.Frame.Width && point.Y < box.Frame.Height)
            (found, highest) = (box, height);
        var children = box.Object.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].Box is { } child)
                Look(child, point, height, ref found, ref highest);
    }
}
