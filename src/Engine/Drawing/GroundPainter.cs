/*
 * Paints a box's ground in its own points, one layer for each call of Draw. The ground layer goes
 * from back to front: shapes behind, shadow, lip, fill, the layer's shapes and last the border;
 * another layer paints just its shapes. Brush turns a paint into a Skia paint that the caller
 * disposes, with gradients spread over the rectangle it is given. Rounded rectangles come from
 * Outline, which refills one shared object, so its result must be used before the next call.
 * Images and bars use Brush, Radius and Outline for their content, too.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Draws grounds (backgrounds): shadow, lip, face, border and the shapes of a style.</summary>
internal static class GroundPainter
{
    private static readonly SKRoundRect round = new();

    /// <summary>Draws what belongs to one layer of a box, in its own points.</summary>
    public static void Draw(SKCanvas canvas, Box box, ShapeLayer layer)
    {
        var ground = box.Ground;
        if (ground.Empty)
            return;
        // The shown face can be shorter than the box's face. Lip, fill, shapes and border follow
        // it, while the shadow is measured from the frame and keeps its size.
        var face = Shown(box);
        var radius = Radius(ground.Radius, face);
        if (layer == ShapeLayer.Ground)
        {
            // The shapes behind come with the ground layer, since they must be painted before the
            // shadow and the fill to lie under them.
            Shapes(canvas, box, face, radius, ShapeLayer.Behind);
            if (ground.Shadow is { } shadow)
                DrawShadow(canvas, box, shadow, ground.Radius, radius);
            // The lip reaches from the top of the face to the bottom of the frame, and the fill
            // then covers its upper part. With a face that ends at 40 in a frame 46 high, a strip
            // of 6 points stays visible.
            if (ground.Lip is { Paint: { } edge })
                Fill(canvas, edge, new SKRect(face.Left, face.Top, face.Right, box.Frame.Height), ground.Radius, radius);
            if (ground.Fill is { } fill)
                Fill(canvas, fill, face, ground.Radius, radius);
        }

        Shapes(canvas, box, face, radius, layer);
        if (layer == ShapeLayer.Ground && ground.Border is { } border)
            Border(canvas, border, face, ground.Radius, radius);
    }

    /// <summary>Cuts off what stands out of a box, as far as it wants that.</summary>
    public static void ClipTo(SKCanvas canvas, Box box)
    {
        // Round corners are cut only when both directions are clipped. With one direction free,
        // its limits lie at 100000 points on either side, so that nothing is cut there, and the
        // corners stay square.
        var face = box.Face;
        if (box.ClipX && box.ClipY && box.Ground.Radius != default)
            canvas.ClipRoundRect(Outline(face, box.Ground.Radius, Radius(box.Ground.Radius, face)), antialias: true);
        else if (box.ClipX || box.ClipY)
            canvas.ClipRect(new SKRect(box.ClipX ? face.Left : -1e5f, box.ClipY ? face.Top : -1e5f, box.ClipX ? face.Right : 1e5f, box.ClipY ? face.Bottom : 1e5f));
    }

    /// <summary>A rounded rectangle. There is only one, so use it at once.</summary>
    public static SKRoundRect Outline(SKRect rect, Corners corners, float even)
    {
        // Equal corners take the radius from the caller, held between 0 and half the shorter side:
        // 20 in a rectangle of 100 by 24 becomes 12. A caller may therefore pass a negative one
        // after subtracting padding. Unequal corners use their own values and ignore it.
        if (corners.Round || corners.Even)
        {
            var radius = Math.Max(0, Math.Min(even, Math.Min(rect.Width, rect.Height) / 2));
            round.SetRect(rect, radius, radius);
        }
        else
        {
            round.SetRectRadii(
                rect,
                [
                    new(corners.TopLeft, corners.TopLeft),
                    new(corners.TopRight, corners.TopRight),
                    new(corners.BottomRight, corners.BottomRight),
                    new(corners.BottomLeft, corners.BottomLeft),
                ]);
        }

        return round;
    }

    /// <summary>The radius of all corners, as far as the rectangle allows it.</summary>
    public static float Radius(Corners corners, SKRect face)
    {
        // Round corners get half the shorter side, so 60 by 20 gives 10. Otherwise the top left
        // corner speaks for all of them, which matters to shapes that derive their corners from
        // this number.
        var most = Math.Min(face.Width, face.Height) / 2;
        return corners.Round ? most : Math.Min(corners.TopLeft, most);
    }

    /// <summary>Skia's paint for one of ours within a rectangle.</summary>
    public static SKPaint Brush(Paint paint, SKRect rect)
    {
        var brush = new SKPaint { IsAntialias = true };
        if (paint.Plain)
        {
            brush.Color = paint.Color;
            return brush;
        }

        if (paint.Way == PaintWay.Glow)
        {
            // The light falls to 55% of its alpha at a quarter of the way, to 20% at .55 and to
            // nothing at the rim. The circle has half the width as radius and is squeezed around
            // its middle into an ellipse: 200 by 50 gives a radius of 100, scaled by .25 to 25
            // downwards. The lower limit of 1 avoids dividing by a width of zero.
            var light = paint.Color;
            SKColor[] fading = [light, light.WithAlpha((byte)(light.Alpha * .55)), light.WithAlpha((byte)(light.Alpha * .2)), light.WithAlpha(0)];
            var flat = SKMatrix.CreateScale(1, rect.Height / Math.Max(1, rect.Width), rect.MidX, rect.MidY);
            brush.Shader = SKShader.CreateRadialGradient(new SKPoint(rect.MidX, rect.MidY), rect.Width / 2, fading, [0, .25f, .55f, 1], SKShaderTileMode.Clamp, flat);
            return brush;
        }

        if (paint.Way == PaintWay.Down && rect.Height > 1)
        {
            // a picture of one column fills a screen many times quicker than a gradient, and looks the same
            var column = paint.Column((int)Math.Min(2048, MathF.Ceiling(rect.Height * Math.Max(1, Content.Current.Art.Sharpness))));
            // The column is asked for in pixels of the screen, so 300 points at a sharpness of 2
            // want 600, with 2048 as the limit. This matrix stretches it back to the height in
            // points, and clamping repeats its one column across the width.
            var place = SKMatrix.CreateScaleTranslation(1, rect.Height / column.Height, rect.Left, rect.Top);
            brush.Shader = column.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKFilterMode.Linear), place);
            return brush;
        }

        // A downward paint that is at most 1 point high ends in the last case, as a plain
        // gradient. The round one reaches half the longer side; what lies farther out, such as the
        // corners, keeps the last colour.
        brush.Shader = paint.Way switch
        {
            PaintWay.Right => SKShader.CreateLinearGradient(new SKPoint(rect.Left, 0), new SKPoint(rect.Right, 0), paint.Colors, paint.Places, SKShaderTileMode.Clamp),
            PaintWay.Round => SKShader.CreateRadialGradient(new SKPoint(rect.MidX, rect.MidY), Math.Max(rect.Width, rect.Height) / 2, paint.Colors, paint.Places, SKShaderTileMode.Clamp),
            _ => SKShader.CreateLinearGradient(new SKPoint(0, rect.Top), new SKPoint(0, rect.Bottom), paint.Colors, paint.Places, SKShaderTileMode.Clamp),
        };
        return brush;
    }

    // a drawn shape that fills up keeps its round ends: it gets shorter itself
    private static SKRect Shown(Box box)
    {
        // A bar keeps its whole face, because it draws its filling itself, and an image with a
        // sprite is cut in its content instead.
        var face = box.Face;
        if (box is Bar || box is not Image { Amount: < 1, HasSprite: false } image)
            return face;
        // The width never falls below the height, or the round ends would collapse: 200 by 20 at
        // .05 would be 10 wide and stays 20. Only the cases that use this value have that limit;
        // those for centre and bottom go by the amount alone.
        var wide = Math.Max(face.Height, face.Width * image.Amount);
        return image.From switch
        {
            FillFrom.Right => new SKRect(face.Right - wide, face.Top, face.Right, face.Bottom),
            FillFrom.Center => SKRect.Inflate(face, -face.Width * (1 - image.Amount) / 2, 0),
            FillFrom.Bottom => new SKRect(face.Left, face.Bottom - face.Height * image.Amount, face.Right, face.Bottom),
            _ => new SKRect(face.Left, face.Top, face.Left + wide, face.Bottom),
        };
    }

    private static void Fill(SKCanvas canvas, Paint paint, SKRect rect, Corners corners, float radius)
    {
        using var brush = Brush(paint, rect);
        canvas.DrawRoundRect(Outline(rect, corners, radius), brush);
    }

    private static void DrawShadow(SKCanvas canvas, Box box, Shadow shadow, Corners corners, float radius)
    {
        // A frame of 100 by 40 with a drop of 8 gets a shadow from 6 to 94 across and from 8 to 44
        // down, so 4 points stand out below before the blur widens it.
        var rect = new SKRect(6, shadow.Drop, box.Frame.Width - 6, box.Frame.Height + shadow.Drop - 4);
        using var blur = shadow.Blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, shadow.Blur) : null;
        using var brush = new SKPaint { IsAntialias = true, Color = shadow.Color, MaskFilter = blur };
        canvas.DrawRoundRect(Outline(rect, corners, radius), brush);
    }

    private static void Border(SKCanvas canvas, Border border, SKRect face, Corners corners, float radius, SKPath? own = null, SKMaskFilter? blur = null)
    {
        using var brush = Brush(border.Paint, face);
        brush.MaskFilter = blur;
        brush.Style = SKPaintStyle.Stroke;
        brush.StrokeWidth = border.Width;
        brush.StrokeJoin = SKStrokeJoin.Round;
        brush.StrokeCap = border.Dashed ? SKStrokeCap.Round : SKStrokeCap.Butt;
        using var dashes = border.Dashed ? SKPathEffect.CreateDash([border.Width * 3, border.Width * 3], 0) : null;
        brush.PathEffect = dashes;
        if (own is not null)
        {
            // A path of its own is stroked along its middle, so half the line lies outside the
            // path.
            canvas.DrawPath(own, brush);
            return;
        }

        // the line lies inside the edge
        var half = border.Width / 2;
        // Rectangle and corners shrink by the same half width, which keeps the curves parallel to
        // the edge. A border of 4 on a radius of 10 runs 2 points inside with a radius of 8.
        var less = new Corners(
            Math.Max(0, corners.TopLeft - half),
            Math.Max(0, corners.TopRight - half),
            Math.Max(0, corners.BottomRight - half),
            Math.Max(0, corners.BottomLeft - half),
            corners.Round);
        canvas.DrawRoundRect(Outline(SKRect.Inflate(face, -half, -half), less, Math.Max(0, radius - half)), brush);
    }

    private static void Shapes(SKCanvas canvas, Box box, SKRect face, float radius, ShapeLayer layer)
    {
        // Shapes are painted in the order of the list, so a later one covers an earlier one.
        foreach (var shape in box.Ground.Shapes)
            if (shape.Layer == layer)
                Draw(canvas, box, shape, face, radius);
    }

    private static void Draw(SKCanvas canvas, Box box, ShapeLook shape, SKRect face, float radius)
    {
        var rect = Place(shape, face);
        // Clip and turn end with this shape. The clip is set before the turn, so it stays upright
        // with the face while the shape rotates inside it.
        canvas.Save();
        if (shape.Clip)
            canvas.ClipRoundRect(Outline(face, box.Ground.Radius, radius), antialias: true);

        if (shape.Turn != 0)
            canvas.RotateDegrees(shape.Turn, rect.MidX, rect.MidY);
        // Fill and border are first painted together and then faded once. Fading each by itself
        // would let the fill show through the border. The layer needs a restore of its own before
        // the outer one.
        var layered = shape.Alpha < 1;
        if (layered)
        {
            using var fading = new SKPaint { Color = SKColors.White.WithAlpha((byte)(255 * shape.Alpha)) };
            canvas.SaveLayer(fading);
        }

        // A sprite whose size isn't known falls through to the drawn shape.
        if (shape.Sprite is { Length: > 0 } sprite && Content.Current.Sprites.Size(sprite) is { } size)
            Content.Current.Art.Draw(canvas, sprite, Painter.Fitted(rect, size, Fit.Contain), shape.Tint);
        else
            DrawDrawn(canvas, shape, rect, face, radius);
        if (layered)
            canvas.Restore();
        canvas.Restore();
    }

    private static void DrawDrawn(SKCanvas canvas, ShapeLook shape, SKRect rect, SKRect face, float radius)
    {
        // corners follow those of the element: its radius less the way from the edge
        var way = Math.Min(Math.Min(rect.Left - face.Left, face.Right - rect.Right), Math.Min(rect.Top - face.Top, face.Bottom - rect.Bottom));
        var side = Math.Max(rect.Left - face.Left, face.Right - rect.Right);
        // A shape 4 points inside a radius of 12 gets 8, and one that sticks out by 3 gets 15. One
        // that touches the left edge but ends 50 before the right has a side of 50, capped at 12,
        // and so gets square corners.
        var corners = shape.Radius ?? new Corners(Math.Max(0, radius - (way < 0 ? way : Math.Max(way, Math.Min(side, radius)))));
        var even = Radius(corners, rect);
        using var own = shape.Path is { } data ? SKPath.ParseSvgPathData(data) : null;
        using var moved = own is null ? null : new SKPath(own);
        // The path is only moved to the corner of the rectangle and not scaled to it. Without a
        // path, or with data that Skia can't parse, this stays null and a rounded rectangle is
        // drawn.
        moved?.Transform(SKMatrix.CreateTranslation(rect.Left, rect.Top));
        using var blur = shape.Blur > 0 ? SKMaskFilter.CreateBlur(SKBlurStyle.Normal, shape.Blur) : null;
        if (shape.Fill is { } fill)
        {
            using var brush = Brush(fill, rect);
            brush.MaskFilter = blur;
            if (moved is null)
                canvas.DrawRoundRect(Outline(rect, corners, even), brush);
            else
                canvas.DrawPath(moved, brush);
        }

        if (shape.Border is { } border)
            Border(canvas, border, rect, corners, even, moved, blur);
    }

    private static SKRect Place(ShapeLook shape, SKRect face)
    {
        var (left, right) = Axis(shape.Left, shape.Right, shape.Width, face.Width);
        var (top, bottom) = Axis(shape.Top, shape.Bottom, shape.Height, face.Height);
        // This offset comes on top of the edges and moves the shape without changing its size.
        float x = face.Left + shape.X.Of(face.Width), y = face.Top + shape.Y.Of(face.Height);
        return new SKRect(left + x, top + y, right + x, bottom + y);

        static (float, float) Axis(Length? low, Length? high, Length? size, float whole)
        {
            // Without a size the shape stretches between both edges, and a missing edge counts as
            // 0.
            if (size is not { } named)
                return (low?.Of(whole) ?? 0, whole - (high?.Of(whole) ?? 0));
            var length = named.Of(whole);
            // With a size, the low edge wins over the high one, and with neither the shape is
            // centred. In a width of 200, a right of 10 and a width of 50 give 140 to 190.
            var from = low is { } a ? a.Of(whole) : high is { } b ? whole - b.Of(whole) - length : (whole - length) / 2;
            return (from, from + length);
        }
    }
}
