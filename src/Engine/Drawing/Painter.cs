using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Finds out what is to be drawn of a tree of boxes, and where. Most boxes are one step: to replay what they recorded.</summary>
public sealed partial class Painter
{
    // less can't be seen
    private const float Faint = 0.5f / 255;

    // how far an element may draw beyond its edges before anybody has seen it
    private const float Unknown = 120;

    // how much a small picture of something out of focus is blurred
    private const float BlurInPixels = 3;

    // so often something out of focus is drawn anew because of effects in it
    private const double HazeSeconds = 0.1;

    private static readonly Stack<Painter> idle = [];

    private readonly List<Scope> scopes = [];
    private readonly List<Raised> raised = [];
    private Plan plan = new();
    private SKMatrix start;
    private int floor;
    private bool loose;
    private Box? clear;

    private Painter()
    {
    }

    /// <summary>Draws everything in a box; the canvas counts in units of the screen.</summary>
    public static void Draw(SKCanvas canvas, Box root) => Draw(canvas, root, SKMatrix.Identity);

    /// <summary>Draws a box that is left out of the usual drawing; the canvas counts as the element around it does.</summary>
    public static void DrawLent(SKCanvas canvas, Box box)
    {
        var borrower = box.LentTo;
        box.LentTo = null;
        Draw(canvas, box, SKMatrix.Identity, loose: true);
        box.LentTo = borrower;
    }

    /// <summary>The place of a picture of some size in a rectangle.</summary>
    public static SKRect Fitted(SKRect rect, SKSize size, Fit fit)
    {
        if (fit == Fit.Fill || size.Width <= 0 || size.Height <= 0)
            return rect;
        float across = rect.Width / size.Width, down = rect.Height / size.Height;
        var scale = fit switch { Fit.Cover => Math.Max(across, down), Fit.None => 1, _ => Math.Min(across, down) };
        float wide = size.Width * scale, high = size.Height * scale;
        return SKRect.Create(rect.MidX - wide / 2, rect.MidY - high / 2, wide, high);
    }

    // with its upper left corner in that of the canvas, wherever it stands on the screen
    private static void DrawCornered(SKCanvas canvas, Box box, Box? clear)
    {
        if (box.Within(SKMatrix.Identity).TryInvert(out var back))
            Draw(canvas, box, back, clear: clear);
    }

    /// <summary>Works out everything that can be seen of a box on a canvas.</summary>
    /// <param name="loose">Its pictures needn't be of the very size yet.</param>
    internal static void Prepare(Plan plan, Box root, SKMatrix start, SKRect view, bool loose) => Prepare(plan, root, SKMatrix.Identity, start, view, loose, null);

    /// <param name="loose">It grows and shrinks: its pictures needn't be of the very size.</param>
    /// <param name="clear">A box that is drawn in focus although it isn't.</param>
    private static void Draw(SKCanvas canvas, Box root, in SKMatrix from, bool loose = false, Box? clear = null)
    {
        var view = canvas.LocalClipBounds;
        var painter = Take();
        var plan = painter.plan;
        Prepare(plan, root, from, canvas.TotalMatrix, view, loose, clear);
        plan.Play(canvas, view);
        plan.Clear();
        idle.Push(painter);
    }

    private static void Prepare(Plan plan, Box root, in SKMatrix from, SKMatrix start, SKRect view, bool loose, Box? clear)
    {
        // what is out of focus, and what an effect moves, is drawn by another painter meanwhile
        var painter = Take();
        var own = painter.plan;
        (painter.plan, painter.start, painter.loose, painter.clear, painter.floor) = (plan, start, loose, clear, 0);
        try
        {
            if (Shows(root))
                painter.AddLayer(root, from, view, MathF.Sqrt(MathF.Abs(start.ScaleX * start.ScaleY - start.SkewX * start.SkewY)), -1);
        }
        finally
        {
            painter.scopes.Clear();
            painter.raised.Clear();
            // an idle painter that remembered a box would keep the whole screen around it
            (painter.plan, painter.clear) = (own, null);
            idle.Push(painter);
        }
    }

    private static Painter Take() => idle.Count > 0 ? idle.Pop() : new Painter();

    private static bool Shows(Box box) => box.TakesPlace && box.LentTo is null && box.Stance.VisibleAlpha >= Faint;

    // a screen or popup, with everything in it that stands above the rest
    private void AddLayer(Box box, in SKMatrix around, SKRect view, float sharp, int scope)
    {
        var (first, before) = (raised.Count, floor);
        floor = first;
        AddBox(box, around, view, sharp, scope, box.Order ?? 0);
        var entered = scope;
        for (var i = first; i < raised.Count; i++)
        {
            var one = raised[i];
            if (entered != one.Scope)
            {
                Leave(entered, scope);
                Enter(one.Scope, scope);
                entered = one.Scope;
            }

            AddBox(one.Box, one.Around, one.View, one.Sharp, one.Scope, one.Order);
        }

        Leave(entered, scope);
        raised.RemoveRange(first, raised.Count - first);
        floor = before;
    }

    private void Add(Box box, in SKMatrix around, SKRect view, float sharp, int scope, int order)
    {
        if (!Shows(box))
            return;
        if (box.OwnsOrders)
            AddLayer(box, around, view, sharp, scope);
        else if (box.Order is { } higher && higher > order)
            Raise(new Raised(box, around, view, sharp, scope, higher));
        else
            AddBox(box, around, view, sharp, scope, order);
    }

    // in the order in which they are drawn; of equals the first comes first
    private void Raise(in Raised one)
    {
        var at = raised.Count;
        while (at > floor && raised[at - 1].Order > one.Order)
            at--;
        raised.Insert(at, one);
    }

    private void AddBox(Box box, in SKMatrix around, SKRect view, float sharp, int scope, int order)
    {
        var matrix = Place(box, around);
        sharp = Math.Max(0.01f, sharp * box.Stance.Sharpening);
        if (box.Blur > 0 && box != clear)
        {
            AddHaze(box, matrix, view, sharp);
            return;
        }

        var below = box.Drawn
            && (box.Recording.Known || Plan.Overlap(Map(matrix, SKRect.Inflate(SKRect.Create(box.Frame.Size), Unknown, Unknown)), view))
            ? box.Recording.Below(sharp, loose) : null;
        var children = box.Object.Children;
        // most boxes are one picture
        if (children.Count == 0 && box.Recording.Above is null && !box.Lively && box.Wash is null && box.SoftNow == default)
        {
            Replay(box, below, matrix, view, box.Stance.VisibleAlpha);
            return;
        }

        // a scroll area fades what scrolls in it, not its ground and its bar
        var apart = box is Scroll && box.Stance.VisibleAlpha >= 1 && box.Wash is null;
        var outside = view;
        var inner = Enclose(box, matrix, view, scope);
        var within = inner != scope && scopes[inner].Open.Layered && !apart;
        if (!within)
            Replay(box, below, matrix, view);
        if (inner != scope)
            plan.Add(scopes[inner].Open);
        if (within)
            Replay(box, below, matrix, view);
        if (inner != scope)
            AddCut(scopes[inner].Open);
        view = Cut(box, matrix, view);
        if (!view.IsEmpty)
        {
            AddInside(box, matrix, view, sharp, inner, order);
            if (box.Drawn && !apart)
                Replay(box, box.Recording.Above, matrix, view);
        }

        if (inner != scope)
            plan.Add(scopes[inner].Open with { Kind = StepKind.Close });
        if (box.Drawn && apart)
            Replay(box, box.Recording.Above, matrix, outside);
    }

    // what lives in a box of its own accord, then its children
    private void AddInside(Box box, in SKMatrix matrix, SKRect view, float sharp, int scope, int order)
    {
        if (box is { Lively: true, Drawn: true } && box.Recording.Alive(sharp) is { } alive)
            Replay(box, alive, Scaled(matrix, 1 / box.Recording.AliveScale), view, spots: box.Recording.Spots);
        var children = box.Object.Children;
        var first = FirstSeen(children, matrix, view, order);
        for (var i = 0; i < children.Count; i++)
        {
            if (children[i].Box is not { } inside)
                continue;
            if (i < first)
                Skip(inside, matrix, view, sharp, scope, order);
            else
                Add(inside, matrix, view, sharp, scope, order);
        }
    }

    private void Replay(Box box, SKPicture? picture, in SKMatrix matrix, SKRect view, float alpha = 1, List<SKRect>? spots = null)
    {
        if (picture is null)
            return;
        var place = Map(matrix, picture.CullRect);
        if (!Plan.Overlap(place, view))
            return;
        var step = new Step(StepKind.Picture, box, matrix, place) { Picture = picture, Alpha = alpha };
        if (spots is null)
            plan.Add(step);
        else
            plan.Add(step, spots);
    }

    private void AddCut(in Step open)
    {
        if (open.Box.ClipX || open.Box.ClipY)
            plan.Add(new Step(StepKind.Cut, open.Box, open.Matrix, Map(open.Matrix, open.Box.Face)));
    }

    // hidden behind something else, but for what stands above the rest of its screen
    private void Skip(Box box, in SKMatrix around, SKRect view, float sharp, int scope, int order)
    {
        if (!Shows(box) || box.OwnsOrders || box.Blur > 0)
            return;
        if (box.Order is { } higher && higher > order)
        {
            Raise(new Raised(box, around, view, sharp, scope, higher));
            return;
        }

        var children = box.Object.Children;
        if (children.Count == 0)
            return;
        var matrix = Place(box, around);
        scope = Enclose(box, matrix, view, scope);
        view = Cut(box, matrix, view);
        for (var i = 0; i < children.Count; i++)
            if (children[i].Box is { } inside)
                Skip(inside, matrix, view, sharp * box.Stance.Sharpening, scope, order);
    }

    private SKMatrix Place(Box box, in SKMatrix around)
    {
        var matrix = box.Within(around);
        // layers that glide past each other step from pixel to pixel: between them they would be blurred, and slow to draw
        if (box.Follow != 0 && start is { SkewX: 0, SkewY: 0 })
            matrix.TransX = (MathF.Round(matrix.TransX * start.ScaleX + start.TransX) - start.TransX) / start.ScaleX;
        return matrix;
    }

    // notes what fades, softens or cuts off everything in a box
    private int Enclose(Box box, in SKMatrix matrix, SKRect view, int scope)
    {
        var open = new Step(StepKind.Open, box, matrix, view) { Alpha = box.Stance.VisibleAlpha, Soft = SoftSeen(box, matrix, view), Wash = box.Wash };
        if (!open.Layered && !box.ClipX && !box.ClipY)
            return scope;
        scopes.Add(new Scope(open with { Place = open.Layered ? Reach(box, matrix, view) : Cut(box, matrix, view) }, scope));
        return scopes.Count - 1;
    }

    // out of focus nobody sees details: a small picture does, and it is kept until something in it moves
    private void AddHaze(Box box, in SKMatrix matrix, SKRect view, float sharp)
    {
        if (!Plan.Overlap(Map(matrix, SKRect.Inflate(SKRect.Create(box.Frame.Size), box.Blur * 3, box.Blur * 3)), view))
            return;
        if (box.Recording.Haze is null || (box.Recording.HazeStale && Game.Current.Real.Time - box.Recording.HazeTime >= HazeSeconds))
            MakeHaze(box, sharp);
        else if (box.Recording.HazeStale)
            Game.Current.NeedsDrawing = true;
        if (box.Recording.Haze is { } haze && Map(matrix, box.Recording.HazePlace) is var place && Plan.Overlap(place, view))
            plan.Add(new Step(StepKind.Haze, box, matrix, place) { Image = haze });
    }

    private static void MakeHaze(Box box, float sharp)
    {
        var place = Reach(box, SKMatrix.Identity, SKRect.Inflate(SKRect.Create(box.Frame.Size), box.Blur * 3, box.Blur * 3));
        var fine = Math.Min(sharp, BlurInPixels / box.Blur);
        int width = (int)(place.Width * fine) + 1, height = (int)(place.Height * fine) + 1;
        if (place.IsEmpty || width > Art.LargestSide || height > Art.LargestSide)
            return;
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        using var filter = SKImageFilter.CreateBlur(box.Blur * fine, box.Blur * fine);
        using var blur = new SKPaint { ImageFilter = filter };
        surface.Canvas.Clear();
        surface.Canvas.SaveLayer(blur);
        surface.Canvas.Scale(fine);
        surface.Canvas.Translate(-place.Left, -place.Top);
        DrawCornered(surface.Canvas, box, box);
        surface.Canvas.Restore();
        box.Recording.KeepHaze(surface.Snapshot(), SKRect.Create(place.Left, place.Top, width / fine, height / fine));
    }

    // what stands above the rest of its screen is still faded and cut off by all that is around it
    private void Enter(int scope, int until)
    {
        if (scope < 0 || scope == until)
            return;
        Enter(scopes[scope].Outer, until);
        plan.Add(scopes[scope].Open);
        AddCut(scopes[scope].Open);
    }

    private void Leave(int scope, int until)
    {
        for (var at = scope; at >= 0 && at != until; at = scopes[at].Outer)
            plan.Add(scopes[at].Open with { Kind = StepKind.Close });
    }

    /// <summary>A box that fades, softens or cuts off what is in it, within another one.</summary>
    private readonly record struct Scope(Step Open, int Outer);

    /// <summary>A box that waits until everything of a lower order is drawn.</summary>
    private readonly record struct Raised(Box Box, SKMatrix Around, SKRect View, float Sharp, int Scope, int Order);
}
