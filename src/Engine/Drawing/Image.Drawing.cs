/*
 * Draws the content of images and the filling of bars. An image goes either through a copy that
 * the art keeps or straight to DrawPicture, which both ways end in. That clips to the round
 * corners and then draws the picture trimmed to its visible part, tiled, or fitted and cut to the
 * filled amount. Its clips and moves last until its own restore, so each way out must restore
 * once. A bar draws its image content first and its filling on top.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

public partial class Image
{
    /// <summary>Room that a trimmed picture keeps on each side, as a share.</summary>
    private const float TrimMargin = 0.08f;

    /// <summary>What shows around one of two hands, as a share of it.</summary>
    private const float PairMargin = 0.45f;

    /// <summary>
    /// The paint is kept between frames, along with the id of the image in its shader, since
    /// drawing that isn't recorded mustn't allocate each time.
    /// </summary>
    private SKPaint? tiles;
    private uint tiled;

    protected internal override bool Lively => Tiles is not null;

    protected internal override void DrawContent(SKCanvas canvas)
    {
        // A sliced sprite passes even without HasSprite, because slices fill the box and the
        // fitted way then needs no native size.
        if (!HasSprite && (sprite.Length == 0 || Slice is null) && picture is null)
            return;
        var box = Inner;
        // the CPU copies a picture many times quicker than it cuts its corners round or makes it smaller
        if ((Ground.Radius != default || picture is not null) && Amount >= 1 && Tiles is null && Content.Current.Art.Sharpness > 0)
            DrawCopy(canvas, box);
        else
            DrawPicture(canvas, box);
    }

    /// <summary>
    /// The inner canvas is the one that DrawOnce hands over, not the caller's.
    /// </summary>
    private void DrawCopy(SKCanvas canvas, SKRect box) => Content.Current.Art.DrawOnce(canvas, box, canvas => DrawPicture(canvas, box));

    private void DrawPicture(SKCanvas canvas, SKRect box)
    {
        canvas.Save();
        // The picture stands inside the padding, so its corners are tighter: a radius of 12 with a
        // padding of 4 gives 8. Outline raises a negative result to 0.
        if (Ground.Radius != default)
            canvas.ClipRoundRect(GroundPainter.Outline(box, Ground.Radius, GroundPainter.Radius(Ground.Radius, Face) - Padding.Top), antialias: true);

        if (Fit == Fit.Trim && picture is null)
        {
            DrawTrimmed(canvas, box);
            canvas.Restore();
            return;
        }

        if (Tiles is { } shift)
        {
            DrawTiles(canvas, box, shift);
            canvas.Restore();
            return;
        }

        // Without slices the native size must be known here.
        var to = Slice is null ? Painter.Fitted(box, NativeSize!.Value, Fit) : box;
        // The amount counts from the edges of the fitted picture, not from those of the box, so
        // empty room beside it takes no share.
        if (Amount < 1)
            Cut(canvas, to);
        // Only a sprite can be a glyph or have slices. A tint that is set wins over the colour of
        // the texts.
        if (picture is not null)
            Content.Current.Art.Draw(canvas, picture, to, Tint);
        else
            Content.Current.Art.Draw(canvas, sprite, to, Tint ?? (IsGlyph(sprite) ? TextLook.Color : null), Slice);
        canvas.Restore();
    }

    /// <summary>Whether a picture has one colour and takes that of the texts around it.</summary>
    internal static bool IsGlyph(string sprite) => sprite.StartsWith("g_", StringComparison.Ordinal) || sprite.Contains("/g_", StringComparison.Ordinal);

    // two pieces that belong to the same thing are pictures of their own: hair behind the shoulders, and the hand around what it holds
    private void DrawTrimmed(SKCanvas canvas, SKRect box)
    {
        var (art, sprites) = (Content.Current.Art, Content.Current.Sprites);
        // The silhouette is measured in shares of the native size. Without it there is no scale to
        // work out, so nothing is drawn.
        if (art.Silhouettes.Find(sprite, this) is not { } seen)
            return;
        // A grip takes precedence over a lower piece; only one of them is drawn behind.
        var hand = sprites.Has(sprite + "_grip") ? sprite + "_grip" : null;
        var behind = hand ?? (sprites.Has(sprite + "_bot") ? sprite + "_bot" : null);
        if (behind is not null)
        {
            if (art.Silhouettes.Find(behind, this, whole: true) is not { } more)
                return;
            // The view then closes in on the grip alone. A grip .2 wide gets .09 more on each
            // side, .38 in all, and the clip hides the rest of the picture.
            if (hand is not null && seen.Left < 0.5f)
            {
                // of what both hands wear, one is enough
                seen = SKRect.Inflate(more, more.Width * PairMargin, more.Height * PairMargin);
                canvas.ClipRect(box);
            }
            else
            {
                seen.Union(more);
            }
        }

        // the other one of a pair lies far outside
        if (seen.Right < 0.5f)
            canvas.ClipRect(box);
        var size = NativeSize!.Value;
        // The margins leave 84% of the box, and the tighter direction decides. If the visible part
        // is 100 by 100 points in a box of 100, the scale is .84. The next line places the whole
        // picture so that the middle of this part meets that of the box.
        var scale = (1 - 2 * TrimMargin) * Math.Min(box.Width / (seen.Width * size.Width), box.Height / (seen.Height * size.Height));
        var to = SKRect.Create(box.MidX - seen.MidX * size.Width * scale, box.MidY - seen.MidY * size.Height * scale, size.Width * scale, size.Height * scale);
        // Both pieces go to the same rectangle, which keeps them aligned, and the one behind must
        // come first.
        if (behind is not null)
            art.Draw(canvas, behind, to, Tint);
        art.Draw(canvas, sprite, to, Tint);
    }

    // the canvas moves under a paint that never changes
    private void DrawTiles(SKCanvas canvas, SKRect box, SKPoint shift)
    {
        var size = NativeSize!.Value;
        var matrix = canvas.TotalMatrix;
        if ((picture ?? Content.Current.Art.Near(sprite, Math.Abs(matrix.ScaleX))) is not { } image || size.Width <= 0)
            return;
        // The shader is made anew only when another image arrives, for example one for another
        // scale.
        if (tiled != image.UniqueId)
        {
            tiles?.Dispose();
            tiles = new SKPaint { Shader = image.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, new SKSamplingOptions(SKFilterMode.Linear)) };
            tiled = image.UniqueId;
        }

        canvas.ClipRect(box);
        float across = size.Width / image.Width, down = size.Height / image.Height;
        // The shift counts in tiles and only its fraction matters: 2.25 with tiles 100 wide moves
        // by 25. A negative shift keeps its sign.
        var way = new SKPoint(shift.X % 1 * size.Width, shift.Y % 1 * size.Height);
        canvas.Translate(box.Left + way.X, box.Top + way.Y);
        canvas.Scale(across, down);
        // After the scaling, one unit is one pixel of the image. The rectangle takes the shift
        // back, so it covers the box exactly while the pattern moves.
        canvas.DrawRect(SKRect.Create(-way.X / across, -way.Y / down, box.Width / across, box.Height / down), tiles);
    }

    private void Cut(SKCanvas canvas, SKRect to)
    {
        switch (From)
        {
            case FillFrom.Left:
                canvas.ClipRect(new SKRect(to.Left, to.Top, to.Left + to.Width * Amount, to.Bottom));
                break;
            case FillFrom.Right:
                canvas.ClipRect(new SKRect(to.Right - to.Width * Amount, to.Top, to.Right, to.Bottom));
                break;
            case FillFrom.Center:
                canvas.ClipRect(SKRect.Inflate(to, -to.Width * (1 - Amount) / 2, 0));
                break;
            case FillFrom.Bottom:
                canvas.ClipRect(new SKRect(to.Left, to.Bottom - to.Height * Amount, to.Right, to.Bottom));
                break;
            case FillFrom.Clock:
                using (var pie = new SKPathBuilder())
                {
                    pie.MoveTo(to.MidX, to.MidY);
                    // The oval is three times as large as the picture, so the pie reaches into its
                    // corners. It starts at the top and runs clockwise: .25 leaves the upper right
                    // quarter.
                    pie.ArcTo(SKRect.Inflate(to, to.Width, to.Height), -90, 360 * Amount, false);
                    pie.Close();
                    using var path = pie.Detach();
                    canvas.ClipPath(path, antialias: true);
                }

                break;
        }
    }
}

public partial class Bar
{
    protected internal override void DrawContent(SKCanvas canvas)
    {
        base.DrawContent(canvas);
        // An amount of 0 must leave here, because the least width below would still show a round
        // dot.
        if (Filling is null || Amount <= 0)
            return;
        if (Thick > 0)
        {
            // a ring: from the top, clockwise
            using var line = GroundPainter.Brush(Filling, Face);
            line.Style = SKPaintStyle.Stroke;
            line.StrokeWidth = Thick;
            line.StrokeCap = SKStrokeCap.Round;
            using var arc = new SKPathBuilder();
            // The arc lies half a thickness inside, so the line's outer edge touches the face. A
            // full ring stops at 359.9 degrees, and its round caps close the gap.
            arc.AddArc(SKRect.Inflate(Face, -Thick / 2, -Thick / 2), -90, Math.Min(359.9f, 360 * Amount));
            using var path = arc.Detach();
            canvas.DrawPath(path, line);
            return;
        }

        var trough = Inner;
        // The filling is at least as wide as it is high, which keeps its ends round.
        var wide = Math.Max(trough.Height, trough.Width * Amount);
        var left = From switch { FillFrom.Center => trough.MidX - wide / 2, FillFrom.Right => trough.Right - wide, _ => trough.Left };
        var filled = SKRect.Create(left, trough.Top, wide, trough.Height);
        Round(Filling, filled);
        // At a height of 20 the shine runs from 3.2 to 8 down and starts 7 from each end. The
        // shortest filling, 20 wide, still leaves it 6.
        if (Shine is not null && filled.Height > 12)
            Round(Shine, new SKRect(filled.Left + filled.Height * .35f, filled.Top + filled.Height * .16f, filled.Right - filled.Height * .35f, filled.Top + filled.Height * .4f));

        void Round(Paint paint, SKRect rect)
        {
            if (rect.Width <= 0)
                return;
            using var brush = GroundPainter.Brush(paint, rect);
            canvas.DrawRoundRect(rect, rect.Height / 2, rect.Height / 2, brush);
        }
    }
}
