using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Draws a tree of boxes.</summary>
public static class Painter
{
    /// <summary>Draws everything in a box; the canvas counts in units of the screen.</summary>
    public static void Draw(SKCanvas canvas, Box root)
    {
        var orders = new SortedSet<int> { 0 };
        Gather(root, orders);
        foreach (var order in orders)
            Draw(canvas, root, 0, order);
    }

    /// <summary>Draws a box that is left out of the usual drawing; the canvas counts as the element around it does.</summary>
    public static void DrawLent(SKCanvas canvas, Box box)
    {
        var borrower = box.LentTo;
        box.LentTo = null;
        Draw(canvas, box);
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

    private static void Gather(Box box, SortedSet<int> orders)
    {
        if (box.Order is { } order)
            orders.Add(order);
        foreach (var child in box.Object.Children)
            if (child.Box is { TakesPlace: true } inside)
                Gather(inside, orders);
    }

    private static void Draw(SKCanvas canvas, Box box, int order, int pass)
    {
        if (!box.TakesPlace || box.VisibleAlpha <= 0 || box.LentTo is not null)
            return;
        order = box.Order ?? order;
        canvas.Save();
        canvas.Concat(box.Matrix());
        var layers = 0;
        if (box.VisibleAlpha < 1)
        {
            using var fading = new SKPaint { Color = SKColors.White.WithAlpha((byte)(255 * box.VisibleAlpha)) };
            canvas.SaveLayer(fading);
            layers++;
        }

        if (box.Blur > 0)
        {
            using var filter = SKImageFilter.CreateBlur(box.Blur, box.Blur);
            using var blurred = new SKPaint { ImageFilter = filter };
            canvas.SaveLayer(blurred);
            layers++;
        }

        var soft = box.SoftNow;
        if (soft != default)
            canvas.SaveLayer();
        var mine = pass == order && box.Drawn;
        var face = box.Face;
        if (mine)
            GroundPainter.Draw(canvas, box, ShapeLayer.Ground);
        if (box.ClipX && box.ClipY)
        {
            using var cut = GroundPainter.Outline(face, box.Ground.Radius, GroundPainter.Radius(box.Ground.Radius, face));
            canvas.ClipPath(cut, antialias: true);
        }
        else if (box.ClipX || box.ClipY)
        {
            canvas.ClipRect(box.ClipY ? new SKRect(-1e5f, face.Top, 1e5f, face.Bottom) : new SKRect(face.Left, -1e5f, face.Right, 1e5f));
        }

        if (mine)
        {
            box.DrawContent(canvas);
            GroundPainter.Draw(canvas, box, ShapeLayer.Over);
        }

        foreach (var child in box.Object.Children)
            if (child.Box is { } inside)
                Draw(canvas, inside, order, pass);
        if (mine)
        {
            GroundPainter.Draw(canvas, box, ShapeLayer.Top);
            box.DrawOver(canvas);
        }

        if (soft != default)
        {
            Soften(canvas, face, soft);
            canvas.Restore();
        }

        for (; layers > 0; layers--)
            canvas.Restore();
        canvas.Restore();
    }

    private static void Soften(SKCanvas canvas, SKRect face, Sides soft)
    {
        if (soft.Top > 0)
            Side(new SKPoint(0, face.Top), new SKPoint(0, face.Top + soft.Top), SKRect.Create(face.Left, face.Top, face.Width, soft.Top));
        if (soft.Bottom > 0)
            Side(new SKPoint(0, face.Bottom), new SKPoint(0, face.Bottom - soft.Bottom), SKRect.Create(face.Left, face.Bottom - soft.Bottom, face.Width, soft.Bottom));
        if (soft.Left > 0)
            Side(new SKPoint(face.Left, 0), new SKPoint(face.Left + soft.Left, 0), SKRect.Create(face.Left, face.Top, soft.Left, face.Height));
        if (soft.Right > 0)
            Side(new SKPoint(face.Right, 0), new SKPoint(face.Right - soft.Right, 0), SKRect.Create(face.Right - soft.Right, face.Top, soft.Right, face.Height));

        void Side(SKPoint from, SKPoint to, SKRect rect)
        {
            using var shader = SKShader.CreateLinearGradient(from, to, [SKColors.Transparent, SKColors.White], SKShaderTileMode.Clamp);
            using var paint = new SKPaint { BlendMode = SKBlendMode.DstIn, Shader = shader };
            canvas.DrawRect(rect, paint);
        }
    }
}
