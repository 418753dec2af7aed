/*
 * Measures and draws a text element and finds the link under a point. All three get their letters
 * from LayoutFor, which fits the size to a width and has Typesetter set the lines; drawing and the
 * search for links then place them up or down with Top.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

public partial class Text
{
    // half of the height of capitals: a line looks centred when their middle is
    internal const float HalfCapital = 0.355f;

    /// <summary>The letters as they stand in the element now, flush left; see <see cref="LinkAt"/> for what is under a point.</summary>
    public TextLayout Layout => LayoutFor(Inner.Width, out _);

    /// <summary>The link under a point of the screen, or null.</summary>
    public string? LinkAt(SKPoint screen)
    {
        var room = Inner;
        var layout = LayoutFor(room.Width, out var size);
        if (layout.Lines.Count == 0)
            return null;
        var at = this.FromScreen(screen) - new SKPoint(room.Left, Top(room, layout, size));
        // The layout is flush left and gets its alignment when drawn, so the line's indent comes
        // off here: centred, 60 wide in a room of 100, it begins at 20, and x 30 becomes 10.
        at.X -= layout.Indent(layout.LineAt(at.Y), TextLook.Align, room.Width);
        return layout.LinkAt(at);
    }

    protected override SKSize MeasureContent(float roomAcross, float roomDown)
    {
        if (value.Length == 0)
            return default;
        var layout = LayoutFor(roomAcross, out _);
        return new SKSize(MathF.Ceiling(layout.Width) + 1, layout.Height);
    }

    protected internal override void DrawContent(SKCanvas canvas)
    {
        if (value.Length == 0)
            return;
        var room = Inner;
        var layout = LayoutFor(room.Width, out var size);
        var look = TextLook;
        if (codeColor is { } color || size != look.Font.Size)
            look = look with { Color = codeColor ?? look.Color, Font = look.Font with { Size = size } };
        layout.Draw(canvas, new SKPoint(room.Left, Top(room, layout, size)), look, room.Width, ColorCalled);
    }

    private TextLayout LayoutFor(float width, out float size)
    {
        var text = Content.Current.Texts.Get(value);
        var font = TextLook.Font;
        var style = new TextStyle(font, Lines, Leading, Rich);
        size = Typesetter.FittingSize(text, style, width, Shrink);
        // Leading shrinks along with the letters: 50 at size 40 becomes 37.5 at size 30, and 0
        // stays 0, the usual height.
        if (size != font.Size)
            style = style with { Font = font with { Size = size }, Leading = Leading * size / font.Size };
        return Typesetter.SetNeatly(text, style, width, TextLook.Align == TextAlign.Center);
    }

    private float Top(SKRect room, TextLayout layout, float size)
    {
        var line = layout.Lines[0];
        // Needs a first line. Its middle moves onto that of its capitals: at size 100 and height
        // 128 the baseline is at about 98.2, so the lift is 35.5 - 34.2, about 1.3 down.
        var lift = HalfCapital * size - (line.Baseline - line.Height / 2);
        return lift + AlignDown switch { Align.Top => room.Top, Align.Bottom => room.Bottom - layout.Height, _ => room.MidY - layout.Height / 2 };
    }

    private SKColor? ColorCalled(string name) => Content.Current.Styles.Paints.Color(Renames?.Apply(name) ?? name);
}
