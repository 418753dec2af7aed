using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Draws a tree of boxes. It works out all places itself, so most boxes cost one call: to replay what they recorded.</summary>
public sealed class Painter
{
    // less can't be seen
    private const float Faint = 0.5f / 255;

    // how far an element may draw beyond its edges before anybody has seen it
    private const float Unknown = 120;

    // how much a small picture of something out of focus is blurred
    private const float BlurInPixels = 3;

    private static readonly Stack<Painter> idle = [];
    private static readonly SKPaint fade = new();
    private static readonly SKPaint plain = new();
    private static readonly SKPaint edge = new()
    {
        BlendMode = SKBlendMode.DstIn,
        Shader = SKShader.CreateLinearGradient(default, new SKPoint(0, 1), [SKColors.Transparent, SKColors.White], SKShaderTileMode.Clamp),
    };

    private static readonly Dictionary<(SKColor, SKColor), SKPaint> washes = [];

    private readonly List<Scope> scopes = [];
    private readonly List<Raised> raised = [];
    private SKCanvas canvas = null!;
    private SKMatrix start;
    private int floor;
    private bool loose;
    private Box? clear;

    /// <summary>Draws everything in a box; the canvas counts in units of the screen.</summary>
    public static void Draw(SKCanvas canvas, Box root) => Draw(canvas, root, SKMatrix.Identity);

    /// <summary>Draws a box and everything in it into a picture of its own, whether or not it is in sight.</summary>
    public static SKImage Photograph(Box box, int width, int height)
    {
        var size = box.Size;
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        surface.Canvas.Scale(width / Math.Max(1, size.Width), height / Math.Max(1, size.Height));
        do
        {
            surface.Canvas.Clear();
            DrawCornered(surface.Canvas, box, null);
        }
        while (Content.Current.Art.Finish());
        return surface.Snapshot();
    }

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

    /// <param name="loose">It grows and shrinks: its pictures needn't be of the very size.</param>
    /// <param name="clear">A box that is drawn in focus although it isn't.</param>
    private static void Draw(SKCanvas canvas, Box root, in SKMatrix from, bool loose = false, Box? clear = null)
    {
        // what is out of focus is drawn by another painter meanwhile
        var painter = idle.Count > 0 ? idle.Pop() : new Painter();
        painter.canvas = canvas;
        painter.start = canvas.TotalMatrix;
        painter.loose = loose;
        painter.clear = clear;
        painter.floor = 0;
        try
        {
            var view = canvas.LocalClipBounds;
            if (Shows(root))
                painter.DrawLayer(root, from, view, Density(painter.start), -1);
        }
        finally
        {
            painter.scopes.Clear();
            painter.raised.Clear();
            painter.canvas = null!;
            idle.Push(painter);
        }
    }

    private static bool Shows(Box box) => box.TakesPlace && box.LentTo is null && box.VisibleAlpha >= Faint;

    private static float Density(in SKMatrix matrix) => MathF.Sqrt(MathF.Abs(matrix.ScaleX * matrix.ScaleY - matrix.SkewX * matrix.SkewY));

    private static SKPaint? Fading(float alpha)
    {
        if (alpha >= 1)
            return null;
        fade.Color = SKColors.Black.WithAlpha((byte)(255 * alpha));
        return fade;
    }

    // a screen or popup, with everything in it that stands above the rest
    private void DrawLayer(Box box, in SKMatrix around, SKRect view, float sharp, int scope)
    {
        var (first, before) = (raised.Count, floor);
        floor = first;
        DrawBox(box, around, view, sharp, scope, box.Order ?? 0);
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

            DrawBox(one.Box, one.Around, one.View, one.Sharp, one.Scope, one.Order);
        }

        Leave(entered, scope);
        raised.RemoveRange(first, raised.Count - first);
        floor = before;
    }

    private void Draw(Box box, in SKMatrix around, SKRect view, float sharp, int scope, int order)
    {
        if (!Shows(box))
            return;
        if (box.OwnsOrders)
            DrawLayer(box, around, view, sharp, scope);
        else if (box.Order is { } higher && higher > order)
            Raise(new Raised(box, around, view, sharp, scope, higher));
        else
            DrawBox(box, around, view, sharp, scope, order);
    }

    // in the order in which they are drawn; of equals the first comes first
    private void Raise(in Raised one)
    {
        var at = raised.Count;
        while (at > floor && raised[at - 1].Order > one.Order)
            at--;
        raised.Insert(at, one);
    }

    private void DrawBox(Box box, in SKMatrix around, SKRect view, float sharp, int scope, int order)
    {
        var matrix = Place(box, around);
        sharp *= box.Sharpening;
        if (box.Blur > 0 && box != clear)
        {
            DrawBlurred(box, matrix, sharp);
            return;
        }

        var below = box.Drawn && (box.Recorded || Overlaps(matrix, SKRect.Inflate(SKRect.Create(box.Frame.Size), Unknown, Unknown), view)) ? box.Below(sharp, loose) : null;
        var children = box.Object.Children;
        // most boxes are one picture
        if (children.Count == 0 && box.Above is null && !box.Lively && box.Wash is null && box.SoftNow == default)
        {
            if (below is not null && Overlaps(matrix, below.CullRect, view))
                canvas.DrawPicture(below, in matrix, Fading(box.VisibleAlpha));
            return;
        }

        // a scroll area fades what scrolls in it, not its ground and its bar
        var apart = box is Scroll && box.VisibleAlpha >= 1 && box.Wash is null;
        if (apart)
            Replay(below, matrix, view);
        var outside = view;
        var inner = Enclose(box, matrix, view, scope);
        if (inner != scope)
            Open(scopes[inner]);
        if (!apart)
            Replay(below, matrix, view);
        Clip(box, matrix);
        view = Cut(box, matrix, view);
        if (!view.IsEmpty)
        {
            if (box is { Lively: true, Drawn: true })
                DrawLively(box, matrix);
            var first = FirstSeen(children, matrix, view, order);
            for (var i = 0; i < children.Count; i++)
                if (children[i].Box is { } inside)
                    if (i < first)
                        Skip(inside, matrix, view, sharp, inner, order);
                    else
                        Draw(inside, matrix, view, sharp, inner, order);
            if (box.Drawn && !apart)
                Replay(box.Above, matrix, view);
        }

        if (inner != scope)
            Close(scopes[inner]);
        if (box.Drawn && apart)
            Replay(box.Above, matrix, outside);
    }

    private void Replay(SKPicture? picture, in SKMatrix matrix, SKRect view)
    {
        if (picture is not null && Overlaps(matrix, picture.CullRect, view))
            canvas.DrawPicture(picture, in matrix, null);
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
                Skip(inside, matrix, view, sharp * box.Sharpening, scope, order);
    }

    // of several that cover everything in sight, only the last one matters
    private static int FirstSeen(IReadOnlyList<SceneObject> children, in SKMatrix around, SKRect view, int order)
    {
        for (var i = children.Count - 1; i > 0; i--)
            if (children[i].Box is { } box && Hides(box, around, view, order))
                return i;
        return 0;
    }

    private static bool Hides(Box box, in SKMatrix around, SKRect view, int order)
    {
        if (!Shows(box) || !box.Recorded || box.VisibleAlpha < 1 || box.Blur > 0 || box.Wash is not null || (box.Order ?? order) > order)
            return false;
        var matrix = box.Within(around);
        if (matrix.SkewX != 0 || !Map(matrix, SKRect.Create(box.Frame.Size)).Contains(view) || SoftSeen(box, matrix, view) != default)
            return false;
        if (box.Drawn && Map(matrix, box.Solid).Contains(view))
            return true;
        if ((box.ClipX || box.ClipY) && box.Ground.Radius != default)
            return false;
        var children = box.Object.Children;
        for (var i = children.Count - 1; i >= 0; i--)
            if (children[i].Box is { } inside && Hides(inside, matrix, view, order))
                return true;
        return false;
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
        var soft = SoftSeen(box, matrix, view);
        var layered = box.VisibleAlpha < 1 || box.Wash is not null || soft != default;
        if (!layered && !box.ClipX && !box.ClipY)
            return scope;
        scopes.Add(new Scope(box, matrix, layered ? Reach(box, matrix, view) : view, soft, layered, scope, canvas.SaveCount));
        return scopes.Count - 1;
    }

    // an edge that fades out beyond what is in sight needn't be drawn
    private static Sides SoftSeen(Box box, in SKMatrix matrix, SKRect view)
    {
        var soft = box.SoftNow;
        if (soft == default || matrix.SkewX != 0)
            return soft;
        var face = box.Face;
        return new Sides(
            Seen(new SKRect(face.Left, face.Top, face.Right, face.Top + soft.Top), matrix) ? soft.Top : 0,
            Seen(new SKRect(face.Right - soft.Right, face.Top, face.Right, face.Bottom), matrix) ? soft.Right : 0,
            Seen(new SKRect(face.Left, face.Bottom - soft.Bottom, face.Right, face.Bottom), matrix) ? soft.Bottom : 0,
            Seen(new SKRect(face.Left, face.Top, face.Left + soft.Left, face.Bottom), matrix) ? soft.Left : 0);

        bool Seen(SKRect side, in SKMatrix matrix) => side.Width > 0 && side.Height > 0 && Overlaps(matrix, side, view);
    }

    private void DrawLively(Box box, in SKMatrix matrix)
    {
        var art = Content.Current.Art;
        var (who, color) = (art.Recording, art.Veil);
        (art.Recording, art.Veil) = (box, box.VeilAround());
        canvas.Save();
        canvas.Concat(in matrix);
        box.DrawContent(canvas);
        canvas.Restore();
        (art.Recording, art.Veil) = (who, color);
    }

    // out of focus nobody sees details: a small picture does, and it is kept until something in it moves
    private void DrawBlurred(Box box, in SKMatrix matrix, float sharp)
    {
        if (box.Haze is null)
        {
            var place = Reach(box, SKMatrix.Identity, SKRect.Inflate(SKRect.Create(box.Frame.Size), box.Blur * 3, box.Blur * 3));
            var fine = Math.Min(sharp, BlurInPixels / box.Blur);
            int width = (int)(place.Width * fine) + 1, height = (int)(place.Height * fine) + 1;
            if (place.IsEmpty || width > 4000 || height > 4000)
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
            box.KeepHaze(surface.Snapshot(), SKRect.Create(place.Left, place.Top, width / fine, height / fine));
        }

        canvas.Save();
        canvas.Concat(in matrix);
        canvas.DrawImage(box.Haze, box.HazePlace, new SKSamplingOptions(SKFilterMode.Linear), null);
        canvas.Restore();
    }

    private void Open(in Scope scope)
    {
        if (scope.Layered)
            canvas.SaveLayer(scope.Reach, Fading(scope.Box.VisibleAlpha) ?? plain);
        else
            canvas.Save();
    }

    private void Close(in Scope scope)
    {
        if (scope.Soft != default)
            Soften(scope.Matrix, scope.Box.Face, scope.Soft);
        if (scope.Box.Wash is { } wash)
            Wash(scope.Matrix, SKRect.Create(scope.Box.Frame.Size), wash.Top, wash.Bottom);
        canvas.RestoreToCount(scope.SaveCount);
    }

    // what stands above the rest of its screen is still faded and cut off by all that is around it
    private void Enter(int scope, int until)
    {
        if (scope < 0 || scope == until)
            return;
        var one = scopes[scope];
        Enter(one.Outer, until);
        scopes[scope] = one = one with { SaveCount = canvas.SaveCount };
        Open(one);
        Clip(one.Box, one.Matrix);
    }

    private void Leave(int scope, int until)
    {
        for (var at = scope; at >= 0 && at != until; at = scopes[at].Outer)
            Close(scopes[at]);
    }

    private void Clip(Box box, in SKMatrix matrix)
    {
        if (!box.ClipX && !box.ClipY)
            return;
        canvas.Concat(in matrix);
        GroundPainter.ClipTo(canvas, box);
        canvas.SetMatrix(in start);
    }

    private void Soften(in SKMatrix matrix, SKRect face, Sides soft)
    {
        canvas.Save();
        canvas.Concat(in matrix);
        // each edge is the same fading square, brought to its place; first its outer edge
        if (soft.Top > 0)
            Side(face.Width, 0, 0, soft.Top, face.Left, face.Top);
        if (soft.Bottom > 0)
            Side(face.Width, 0, 0, -soft.Bottom, face.Left, face.Bottom);
        if (soft.Left > 0)
            Side(0, soft.Left, face.Height, 0, face.Left, face.Top);
        if (soft.Right > 0)
            Side(0, -soft.Right, face.Height, 0, face.Right, face.Top);
        canvas.Restore();

        void Side(float scaleX, float skewX, float skewY, float scaleY, float x, float y) => Square(edge, new SKMatrix(scaleX, skewX, x, skewY, scaleY, y, 0, 0, 1));
    }

    private void Wash(in SKMatrix matrix, SKRect place, SKColor top, SKColor bottom)
    {
        if (!washes.TryGetValue((top, bottom), out var paint))
            washes[(top, bottom)] = paint = new SKPaint
            {
                BlendMode = SKBlendMode.Modulate, Shader = SKShader.CreateLinearGradient(default, new SKPoint(0, 1), [top, bottom], SKShaderTileMode.Clamp),
            };
        canvas.Save();
        canvas.Concat(in matrix);
        Square(paint, new SKMatrix(place.Width, 0, place.Left, 0, place.Height, place.Top, 0, 0, 1));
        canvas.Restore();
    }

    private void Square(SKPaint paint, SKMatrix place)
    {
        canvas.Save();
        canvas.Concat(in place);
        canvas.DrawRect(0, 0, 1, 1, paint);
        canvas.Restore();
    }

    /// <summary>What a box and everything in it can touch; all that can be seen as long as that isn't known.</summary>
    private static SKRect Reach(Box box, in SKMatrix matrix, SKRect view)
    {
        var reach = SKRect.Empty;
        return Gather(box, matrix, view, ref reach) ? SKRect.Intersect(reach, view) : view;

        static bool Gather(Box box, in SKMatrix matrix, SKRect view, ref SKRect reach)
        {
            if (box.Lively || !box.Recorded)
                return false;
            if (box.Drawn && box.Bounds is { IsEmpty: false } bounds)
                Add(Map(matrix, bounds), ref reach);
            var children = box.Object.Children;
            var inside = SKRect.Empty;
            for (var i = 0; i < children.Count; i++)
                if (children[i].Box is { } child && Shows(child) && !Gather(child, child.Within(matrix), view, ref inside))
                    return false;
            if (!inside.IsEmpty)
                Add(Cut(box, matrix, inside), ref reach);
            return true;
        }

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
        return view.Right > view.Left && view.Bottom > view.Top ? view : SKRect.Empty;
    }

    private static bool Overlaps(in SKMatrix matrix, SKRect bounds, SKRect view)
    {
        var place = Map(matrix, bounds);
        return place.Left < view.Right && place.Right > view.Left && place.Top < view.Bottom && place.Bottom > view.Top;
    }

    private static SKRect Map(in SKMatrix m, SKRect rect)
    {
        float left = rect.Left * m.ScaleX, right = rect.Right * m.ScaleX, top = rect.Top * m.ScaleY, bottom = rect.Bottom * m.ScaleY;
        if (m.SkewX == 0 && m.SkewY == 0)
            return new SKRect(Math.Min(left, right) + m.TransX, Math.Min(top, bottom) + m.TransY, Math.Max(left, right) + m.TransX, Math.Max(top, bottom) + m.TransY);
        float leftDown = rect.Left * m.SkewY, rightDown = rect.Right * m.SkewY, topAcross = rect.Top * m.SkewX, bottomAcross = rect.Bottom * m.SkewX;
        return new SKRect(
            Math.Min(left, right) + Math.Min(topAcross, bottomAcross) + m.TransX, Math.Min(top, bottom) + Math.Min(leftDown, rightDown) + m.TransY,
            Math.Max(left, right) + Math.Max(topAcross, bottomAcross) + m.TransX, Math.Max(top, bottom) + Math.Max(leftDown, rightDown) + m.TransY);
    }

    /// <summary>A box that fades, softens or cuts off what is in it, while that is drawn.</summary>
    /// <param name="Reach">Where it draws.</param>
    /// <param name="Layered">Whether it is drawn on a layer of its own first.</param>
    private readonly record struct Scope(Box Box, SKMatrix Matrix, SKRect Reach, Sides Soft, bool Layered, int Outer, int SaveCount);

    /// <summary>A box that waits until everything of a lower order is drawn.</summary>
    private readonly record struct Raised(Box Box, SKMatrix Around, SKRect View, float Sharp, int Scope, int Order);
}
