using SkiaSharp;
using Topten.RichTextKit;

namespace Duskhollow.Engine;

public partial class Text
{
    protected override SKSize MeasureContent(float roomAcross, float roomDown)
    {
        if (value.Length == 0)
            return default;
        var block = Block(roomAcross, SizeFor(roomAcross));
        return new SKSize(MathF.Ceiling(block.MeasuredWidth) + 1, block.MeasuredHeight);
    }

    protected internal override void DrawContent(SKCanvas canvas)
    {
        if (value.Length == 0)
            return;
        var look = TextLook;
        var room = Inner;
        var size = SizeFor(room.Width);
        var block = Block(room.Width, size);
        block.MaxWidth = room.Width + 1;
        if (block.Lines.Count == 0)
            return;
        // a line looks centred when the middle of its capitals is
        var line = block.Lines[0];
        var lift = 0.355f * size - (line.BaseLine - line.Height / 2);
        var y = AlignDown switch { Align.Top => room.Top, Align.Bottom => room.Bottom - block.MeasuredHeight, _ => room.MidY - block.MeasuredHeight / 2 } + lift;
        var options = new TextPaintOptions { Edging = SKFontEdging.Antialias, SubpixelPositioning = true };
        if (look.Outline is { } outline)
        {
            Block(room.Width, size, outline.Color, outline.Width).Paint(canvas, new SKPoint(room.Left, y), options);
            if (outline.Shift > 0)
                Block(room.Width, size, outline.Color, outline.Width).Paint(canvas, new SKPoint(room.Left, y + outline.Shift), options);
        }

        if (look.Shade is { } shade)
            Block(room.Width, size, shade).Paint(canvas, new SKPoint(room.Left, y + size / 14), options);
        block.Paint(canvas, new SKPoint(room.Left, y), options);
    }

    private float SizeFor(float width)
    {
        var size = TextLook.Font.Size;
        if (Shrink <= 0)
            return size;
        for (; size > Shrink; size--)
        {
            var block = Block(width, size);
            block.MaxLines = null;
            if (block.Lines.Count <= Math.Max(1, Lines) && block.MeasuredWidth <= width + 1)
                break;
        }

        return size;
    }

    private TextBlock Block(float width, float size, SKColor? over = null, float halo = 0)
    {
        var look = TextLook;
        var block = new TextBlock { FontMapper = Fonts.Instance, MaxWidth = width >= Endless ? null : width + 0.5f };
        if (Lines > 0)
        {
            block.MaxLines = Lines;
            block.EllipsisEnabled = true;
        }

        block.Alignment = look.Align switch { TextAlign.Center => TextAlignment.Center, TextAlign.Right => TextAlignment.Right, _ => TextAlignment.Left };
        block.AddText(Content.Current.Texts.Get(value), new Topten.RichTextKit.Style
        {
            FontFamily = "Roboto", FontSize = size, FontWeight = look.Font.Weight, FontItalic = look.Font.Italic, TextColor = over ?? codeColor ?? look.Color,
            LineHeight = (Leading > 0 ? Leading / look.Font.Size : 1.28f) / 1.171875f,
            HaloColor = halo > 0 ? over!.Value : SKColors.Empty, HaloWidth = halo,
        });
        return block;
    }
}
