using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Finds what lies under a point, in the order in which things are drawn.</summary>
internal static class HitTest
{
    public static Box? At(Box root, SKPoint point)
    {
        Box? found = null;
        var highest = int.MinValue;
        Look(root, point, 0, ref found, ref highest);
        return found;
    }

    /// <summary>Whether one element lies over another one, rather than below or in it.</summary>
    public static bool IsAbove(Box one, Box other)
    {
        if (one.Object.IsIn(other.Object) || other.Object.IsIn(one.Object))
            return false;
        var (mine, order) = Branch(one, other);
        var (others, lower) = Branch(other, one);
        return order != lower ? order > lower : mine.Object.SiblingIndex > others.Object.SiblingIndex;
    }

    // the largest element around one that doesn't hold the other, and the highest order on the way there
    private static (Box Box, int Order) Branch(Box from, Box other)
    {
        var order = from.Order ?? 0;
        while (from.Outer is { } outer && !other.Object.IsIn(outer.Object))
        {
            // orders end with their screen or popup
            order = from.OwnsOrders ? 0 : order;
            from = outer;
            order = Math.Max(order, from.Order ?? 0);
        }

        order = from.OwnsOrders ? 0 : order;

        return (from, order);
    }

    // walks in drawing order, so of two in the same layer the later one lies on top
    private static void Look(Box box, SKPoint point, int order, ref Box? found, ref int highest)
    {
        if (!box.TakesPlace || box.Stance.VisibleAlpha <= 0 || !box.BlocksPointer || !box.Matrix().TryInvert(out var back))
            return;
        if (!box.OwnsOrders)
        {
            LookInside(box, back.MapPoint(point), Math.Max(order, box.Order ?? 0), ref found, ref highest);
            return;
        }

        // whatever stands high in a screen or popup doesn't rise above the next one
        Box? inside = null;
        var top = int.MinValue;
        LookInside(box, back.MapPoint(point), box.Order ?? 0, ref inside, ref top);
        if (inside is not null && order >= highest)
            (found, highest) = (inside, order);
    }

    private static void LookInside(Box box, SKPoint point, int order, ref Box? found, ref int highest)
    {
        var face = box.Face;
        if ((box.ClipX && (point.X < face.Left || point.X >= face.Right)) || (box.ClipY && (point.Y < face.Top || point.Y >= face.Bottom)))
            return;
        if (box.Catches && order >= highest && point.X >= 0 && point.Y >= 0 && point.X < box.Frame.Width && point.Y < box.Frame.Height)
            (found, highest) = (box, order);
        var children = box.Object.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].Box is { } child)
                Look(child, point, order, ref found, ref highest);
    }
}
