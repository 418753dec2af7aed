using SkiaSharp;
using Topten.RichTextKit;

namespace Duskhollow.Engine;

// how the text stands in the field, and where the caret is
public partial class Field
{
    private const float BlinkTime = 0.53f;
    private const float CaretWidth = 4;
    private const float Gap = 18;

    private TextBlock? block;
    private float blockWidth;
    private SKPoint shift;
    private float blinking;
    private bool caretShows = true;

    /// <summary>What stands there: the text, or dots for a password, with what is still being composed.</summary>
    internal string Shown
    {
        get
        {
            var text = Kind == FieldKind.Password ? new string('\u2022', Value.Length) : Value;
            return composing.Length > 0 ? text.Insert(editor.Caret, composing) : text;
        }
    }

    /// <summary>The place of the text: beside the icon, and before what stands at the right edge.</summary>
    private SKRect Room
    {
        get
        {
            var room = Inner;
            foreach (var child in Object.Children)
                if (child.Box is { TakesPlace: true } box)
                    if (!box.Pinned)
                        room.Left = Math.Max(room.Left, box.Frame.Right + Gap);
                    else if (box.Frame.Left > Face.MidX)
                        room.Right = Math.Min(room.Right, box.Frame.Left - Gap);
            return room;
        }
    }

    protected internal override bool TakesWheel(SKPoint notches) => (notches.Y != 0 && Lines > 1 && Block().MeasuredHeight > Room.Height) || base.TakesWheel(notches);

    public override void OnScroll(PointerEvent wheel)
    {
        base.OnScroll(wheel);
        shift.Y = Math.Clamp(shift.Y - wheel.Wheel.Y * TextLook.Font.Size * 2, 0, Math.Max(0, Block().MeasuredHeight - Room.Height));
        Redraw();
    }

    protected internal override void DrawContent(SKCanvas canvas)
    {
        base.DrawContent(canvas);
        var room = Room;
        var paints = Content.Current.Styles.Paints;
        var text = Block();
        var corner = Corner(room);
        canvas.Save();
        canvas.ClipRect(SKRect.Inflate(room, CaretWidth * 3, 0));
        var options = new TextPaintOptions { Edging = SKFontEdging.Antialias, SubpixelPositioning = true };
        if (editor.HasSelection && composing.Length == 0 && Shown.Length > 0)
        {
            options.Selection = new TextRange(Points(editor.Start), Points(editor.End));
            options.SelectionColor = Tone("PrimaryTop/45");
        }

        text.Paint(canvas, corner, options);
        if (Has("focused") && caretShows && !(readOnly && Value.Length == 0))
        {
            var caret = CaretRect();
            caret.Offset(corner);
            using var brush = new SKPaint { IsAntialias = true, Color = Tone("PrimaryTop") };
            canvas.DrawRoundRect(caret, CaretWidth / 2, CaretWidth / 2, brush);
        }

        canvas.Restore();

        SKColor Tone(string name) => paints.Color(Renames?.Apply(name) ?? name) ?? TextLook.Color;
    }

    /// <summary>How far a place in the text is from the left edge of the room for it.</summary>
    internal float CaretPlace(int at) => Block().GetCaretInfo(new CaretPosition(Points(at))).CaretRectangle.Left - shift.X;

    protected override void OnArranged(SKRect inner)
    {
        base.OnArranged(inner);
        block = null;
        ShowCaret();
    }

    protected override void Tick()
    {
        if (!Has("focused"))
            return;
        blinking += Game.Current.Real.Delta;
        var shows = blinking % (2 * BlinkTime) < BlinkTime;
        if (shows == caretShows)
            return;
        caretShows = shows;
        Redraw();
    }

    private void TextChanged()
    {
        block = null;
        Blink();
    }

    // after each step the caret is in sight, and shows at once
    private void Blink()
    {
        blinking = 0;
        caretShows = true;
        ShowCaret();
        Redraw();
    }

    private void ShowCaret()
    {
        var room = Room;
        if (room.Width <= 0)
            return;
        var caret = CaretRect();
        var size = new SKSize(Block().MeasuredWidth + CaretWidth * 2, Block().MeasuredHeight);
        shift = new SKPoint(
            Lines > 1 ? 0 : Follow(shift.X, caret.Left, caret.Right, room.Width, size.Width),
            Lines > 1 ? Follow(shift.Y, caret.Top, caret.Bottom, room.Height, size.Height) : 0);
        if (!Focused)
            return;
        caret.Offset(Corner(room));
        var at = ToScreen(caret.Location);
        Game.Current.Platform.StartTyping(SKRect.Create(at, caret.Size));

        static float Follow(float shift, float from, float to, float view, float length) =>
            Math.Clamp(Math.Clamp(shift, to - view, Math.Max(to - view, from)), 0, Math.Max(0, length - view));
    }

    // where the text's own upper left corner stands in the field
    private SKPoint Corner(SKRect room)
    {
        var text = Block();
        var size = TextLook.Font.Size;
        var line = text.Lines.Count > 0 ? text.Lines[0] : null;
        // a line looks centred when the middle of its capitals is
        var lift = line is null ? 0 : 0.355f * size - (line.BaseLine - line.Height / 2);
        var top = Lines > 1 ? room.Top : room.MidY - text.MeasuredHeight / 2;
        return new SKPoint(room.Left - shift.X, top + lift - shift.Y);
    }

    private SKRect CaretRect()
    {
        var text = Block();
        var empty = Shown.Length == 0;
        var at = text.GetCaretInfo(new CaretPosition(empty ? 0 : Points(editor.Caret + composingCaret))).CaretRectangle;
        var high = TextLook.Font.Size * 1.22f;
        // before a placeholder it keeps a little distance
        return SKRect.Create(at.Left + (empty ? -8 : 0), at.MidY - high / 2, CaretWidth, high);
    }

    private int PlaceAt(SKPoint screen)
    {
        if (Value.Length == 0)
            return 0;
        var at = FromScreen(screen) - Corner(Room);
        return Units(Block().HitTest(at.X, at.Y).ClosestCodePointIndex);
    }

    private int LineFrom(int from, int way)
    {
        var text = Block();
        var caret = text.GetCaretInfo(new CaretPosition(Points(from)));
        var line = caret.LineIndex + way;
        if (line < 0)
            return 0;
        if (line >= text.Lines.Count)
            return Value.Length;
        return Units(text.HitTest(caret.CaretXCoord, text.Lines[line].YCoord + text.Lines[line].Height / 2).ClosestCodePointIndex);
    }

    private int LineEnd(int from, int way)
    {
        var text = Block();
        var line = text.Lines[text.GetCaretInfo(new CaretPosition(Points(from))).LineIndex];
        return Units(text.HitTest(way < 0 ? -1000 : 1e6f, line.YCoord + line.Height / 2).ClosestCodePointIndex);
    }

    private TextBlock Block()
    {
        var room = Room;
        if (block is not null && blockWidth == room.Width)
            return block;
        var look = TextLook;
        var style = new Topten.RichTextKit.Style { FontFamily = "Roboto", FontSize = look.Font.Size, FontWeight = look.Font.Weight, FontItalic = look.Font.Italic, TextColor = look.Color, LineHeight = 1.28f / 1.171875f };
        var made = new TextBlock { FontMapper = Fonts.Instance, MaxWidth = Lines > 1 ? room.Width : null };
        var shown = Shown;
        if (shown.Length == 0)
        {
            var soft = "TextOff";
            made.AddText(Content.Current.Texts.Get(placeholder) is { Length: > 0 } words ? words : " ", style.Modify(textColor: Content.Current.Styles.Paints.Color(Renames?.Apply(soft) ?? soft) ?? look.Color));
        }
        else
        {
            made.AddText(shown[..editor.Caret], style);
            made.AddText(shown.Substring(editor.Caret, composing.Length), style.Modify(underline: UnderlineStyle.Gapped));
            made.AddText(shown[(editor.Caret + composing.Length)..], style);
        }

        // it only knows its carets once it is laid out
        made.Layout();
        blockWidth = room.Width;
        return block = made;
    }

    // the text block counts whole characters, the field 16-bit units
    private int Points(int units)
    {
        var points = 0;
        var shown = Shown;
        for (var i = 0; i < units && i < shown.Length; i += char.IsSurrogatePair(shown, i) ? 2 : 1)
            points++;
        return points;
    }

    private int Units(int points)
    {
        var shown = Shown;
        var i = 0;
        for (; points > 0 && i < shown.Length; points--)
            i += char.IsSurrogatePair(shown, i) ? 2 : 1;
        return Math.Min(i, Value.Length);
    }
}
