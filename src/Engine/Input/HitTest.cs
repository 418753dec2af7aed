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

    // walks in drawing order, so of two in the same layer the later one lies on top
    private static void Look(Box box, SKPoint point, int order, ref Box? found, ref int highest)
    {
        if (!box.TakesPlace || box.VisibleAlpha <= 0 || !box.BlocksPointer || !box.Matrix().TryInvert(out var back))
            return;
        order = box.Order ?? order;
        point = back.MapPoint(point);
        var face = box.Face;
        if ((box.ClipX && (point.X < face.Left || point.X >= face.Right)) || (box.ClipY && (point.Y < face.Top || point.Y >= face.Bottom)))
            return;
        if (box.Catches && order >= highest && point.X >= 0 && point.Y >= 0 && point.X < box.Frame.Width && point.Y < box.Frame.Height)
            (found, highest) = (box, order);
        var children = box.Object.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i].Box is { } inside)
                Look(inside, point, order, ref found, ref highest);
    }
}
