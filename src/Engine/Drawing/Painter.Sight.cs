/*
 * Works out, before any step is planned, how much of a box tree matters in a given view, so that
 * covered siblings and fades outside it cost nothing. AddInside starts at the child FirstSeen
 * picks and sends the earlier ones to Skip; Enclose takes its fades from SoftSeen and sizes its
 * scopes with Reach or Cut. All of it compares upright rectangles in the coordinates the matrices
 * lead to, with Map as the common step. Nothing here keeps state; doubtful cases count as visible,
 * which costs drawing but loses nothing.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

// what can be seen, and what hides what
public sealed partial class Painter
{
    // of several that cover everything in sight, only the last one matters
    private static int FirstSeen(IReadOnlyList<SceneObject> children, in SKMatrix around, SKRect view, int order)
    {
        // Stops before index 0: nothing comes before the first child, so whether it hides anything
        // makes no difference.
        for (var i = children.Count - 1; i > 0; i--)
            if (children[i].Box is { } box && Hides(box, around, view, order))
                return i;
        return 0;
    }

    /// <summary>
    /// True only if this box alone, or a single descendant, covers the whole view opaquely; two
    /// that cover half each don't count.
    /// </summary>
    private static bool Hides(Box box, in SKMatrix around, SKRect view, int order)
    {
        if (!Shows(box) || !box.Recording.Known || box.Stance.VisibleAlpha < 1 || box.Blur > 0 || box.Wash is not null)
            return false;
        // Follows the rules of Add: a box of higher order is raised and drawn later, so it can't
        // count as a cover at this place.
        if (box.OwnsOrders)
            order = box.Order ?? 0;
        else if (box.Order > order)
            return false;
        var matrix = box.Within(around);
        // For a turned box Map gives the rectangle around it, which is larger than what it really
        // covers.
        if (matrix.SkewX != 0 || !Map(matrix, SKRect.Create(box.Frame.Size)).Contains(view) || SoftSeen(box, matrix, view) != default)
            return false;
        if (box.Drawn && Map(matrix, box.Recording.Solid).Contains(view))
            return true;
        // Rounded clipping would cut the children at the corners, so none of them can be relied on
        // to fill the view.
        if ((box.ClipX || box.ClipY) && box.Ground.Radius != default)
            return false;
        var children = box.Object.Children;
        for (var i = children.Count - 1; i >= 0; i--)
            if (children[i].Box is { } inside && Hides(inside, matrix, view, order))
                return true;
        return false;
    }

    // an edge that fades out beyond what is in sight needn't be drawn
    private static Sides SoftSeen(Box box, in SKMatrix matrix, SKRect view)
    {
        var soft = box.SoftNow;
        if (soft == default || matrix.SkewX != 0)
            return soft;
        // With a face from 0 to 100, a left fade of 10 and a view starting at 20, the strip from 0
        // to 10 is out of sight and Left becomes 0.
        var face = box.Face;
        return new Sides(
            Seen(new SKRect(face.Left, face.Top, face.Right, face.Top + soft.Top), matrix) ? soft.Top : 0,
            Seen(new SKRect(face.Right - soft.Right, face.Top, face.Right, face.Bottom), matrix) ? soft.Right : 0,
            Seen(new SKRect(face.Left, face.Bottom - soft.Bottom, face.Right, face.Bottom), matrix) ? soft.Bottom : 0,
            Seen(new SKRect(face.Left, face.Top, face.Left + soft.Left, face.Bottom), matrix) ? soft.Left : 0);

        // The size check matters, as Overlap accepts a strip of no width that lies within the
        // view.
        bool Seen(SKRect side, in SKMatrix matrix) => side.Width > 0 && side.Height > 0 && Plan.Overlap(Map(matrix, side), view);
    }

    /// <summary>What a box and everything in it can touch; all that can be seen as long as that isn't known.</summary>
    private static SKRect Reach(Box box, in SKMatrix matrix, SKRect view)
    {
        var reach = SKRect.Empty;
        return Gather(box, matrix, view, ref reach) ? SKRect.Intersect(reach, view) : view;

        static bool Gather(Box box, in SKMatrix matrix, SKRect view, ref SKRect reach)
        {
            // One such box anywhere below ends the whole walk, and Reach falls back to the view.
            if (box.Lively || !box.Recording.Known)
                return false;
            if (box.Drawn && box.Recording.Bounds is { IsEmpty: false } bounds)
                Add(Map(matrix, bounds), ref reach);
            var children = box.Object.Children;
            // Gathered apart from the box's own recording, because the clip applies to the
            // children only.
            var inside = SKRect.Empty;
            for (var i = 0; i < children.Count; i++)
                if (children[i].Box is { } child && Shows(child) && !Gather(child, child.Within(matrix), view, ref inside))
                    return false;
            if (!inside.IsEmpty)
                Add(Cut(box, matrix, inside), ref reach);
            return true;
        }

        // Empty means nothing yet; a union with it would stretch the result to the origin, 50 to
        // 80 becoming 0 to 80.
        static void Add(SKRect one, ref SKRect reach) => reach = reach.IsEmpty ? one : SKRect.Union(reach, one);
    }

    private static SKRect Cut(Box box, in SKMatrix matrix, SKRect view)
    {
        if (!box.ClipX && !box.ClipY)
            return view;
        var face = Map(matrix, box.Face);
        // a turned one cuts less than its corners tell
        if (box.ClipX && matrix.SkewX == 0)
            (view.Left, view.Right) = (Math.Max(view.Left, face.Left), Math.Min(view.Right, face.Right));
        if (box.ClipY && matrix.SkewX == 0)
            (view.Top, view.Bottom) = (Math.Max(view.Top, face.Top), Math.Min(view.Bottom, face.Bottom));
        // A view from 0 to 100 and a face from 120 to 200 give left 120 and right 100, hence
        // empty.
        return view.Right > view.Left && view.Bottom > view.Top ? view : SKRect.Empty;
    }

    /// <summary>
    /// Scales ahead of the matrix, in the box's own units, so the translation stays as it is.
    /// </summary>
    private static SKMatrix Scaled(SKMatrix matrix, float scale)
    {
        matrix.ScaleX *= scale;
        matrix.SkewY *= scale;
        matrix.SkewX *= scale;
        matrix.ScaleY *= scale;
        return matrix;
    }

    private static SKRect Map(in SKMatrix m, SKRect rect)
    {
        float left = rect.Left * m.ScaleX, right = rect.Right * m.ScaleX, top = rect.Top * m.ScaleY, bottom = rect.Bottom * m.ScaleY;
        if (m.SkewX == 0 && m.SkewY == 0)
            return new SKRect(Math.Min(left, right) + m.TransX, Math.Min(top, bottom) + m.TransY, Math.Max(left, right) + m.TransX, Math.Max(top, bottom) + m.TransY);
        // A quarter turn (SkewX -1, SkewY 1, no scale) takes a 10 by 20 rectangle at the origin to
        // x -20 to 0 and y 0 to 10.
        float leftDown = rect.Left * m.SkewY, rightDown = rect.Right * m.SkewY, topAcross = rect.Top * m.SkewX, bottomAcross = rect.Bottom * m.SkewX;
        return new SKRect(
            Math.Min(left, right) + Math.Min(topAcross, bottomAcross) + m.TransX, Math.Min(top, bottom) + Math.Min(leftDown, rightDown) + m.TransY,
            Math.Max(left, right) + Math.Max(topAcross, bottomAcross) + m.TransX, Math.Max(top, bottom) + Math.Max(leftDown, rightDown) + m.TransY);
    }
}
