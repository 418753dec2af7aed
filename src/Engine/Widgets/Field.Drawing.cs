/*
 * Draws what stands in a text field and keeps the caret in sight. Room is what the child elements
 * leave free, Lay sets the shown text in it, and Corner turns the text's own coordinates into
 * those of the field by way of shift. Drawing and PlaceAt go through the same three, so a press
 * meets the letter that is seen there. ShowCaret brings shift up to date: Blink calls it after a
 * step in the text, OnArranged after a new layout. Tick only turns the caret on and off while the
 * field is focused.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

// how the text stands in the field, and where the caret is
public partial class Field
{
    /// <summary>
    /// The caret shows for this long and is then hidden for as long, so a full turn takes 1.06.
    /// </summary>
    private const float BlinkTime = 0.53f;
    private const float CaretWidth = 4;
    private const float Gap = 18;

    /// <summary>
    /// How far the text is moved left (X) or up (Y). ShowCaret sets only X for one line and only Y
    /// for several.
    /// </summary>
    private SKPoint shift;
    private float blinking;
    private bool caretShows = true;

    /// <summary>What stands there: the text, or dots for a password, with what is still being composed.</summary>
    internal string Shown
    {
        get
        {
            // One dot for each 16-bit unit keeps places in Value and in the dots the same.
            // Composed letters are only put in here and aren't part of Value: "abc" with the caret
            // at 1 and "x" being composed shows "axbc".
            var text = Kind == FieldKind.Password ? new string('\u2022', Value.Length) : Value;
            return composing.Length > 0 ? text.Insert(editor.Caret, composing) : text;
        }
    }

    /// <summary>How far a place in the text is from the left edge of the room for it.</summary>
    internal float CaretPlace(int at) => Lay(Room).Caret(at).Left - shift.X;

    /// <summary>The place of the text: beside the icon, and before what stands at the right edge.</summary>
    private SKRect Room
    {
        get
        {
            var room = Inner;
            foreach (var child in Object.Children)
            {
                // An unpinned child pushes the left edge, so one that ends at 60 lets the text
                // begin at 78. A pinned one counts only if it begins right of the middle, and then
                // pulls in the right edge.
                if (child.Box is not { TakesPlace: true } box)
                    continue;
                if (!box.Pinned)
                    room.Left = Math.Max(room.Left, box.Frame.Right + Gap);
                else if (box.Frame.Left > Face.MidX)
                    room.Right = Math.Min(room.Right, box.Frame.Left - Gap);
            }

            return room;
        }
    }

    /// <summary>
    /// The wheel is of use only where several lines are higher than the room; otherwise the base
    /// class decides, so that the wheel isn't held back for nothing.
    /// </summary>
    protected internal override bool TakesWheel(SKPoint notches) => (notches.Y != 0 && Lines > 1 && Lay(Room).Letters.Height > Room.Height) || base.TakesWheel(notches);

    public override void OnScroll(PointerEvent wheel)
    {
        base.OnScroll(wheel);
        // A notch moves the text by two font sizes and stops at its ends: 500 of text in a room of
        // 200 goes no further than 300. The inner Max keeps the upper bound from falling below 0,
        // on which Clamp would throw.
        shift.Y = Math.Clamp(shift.Y - wheel.Wheel.Y * TextLook.Font.Size * 2, 0, Math.Max(0, Lay(Room).Letters.Height - Room.Height));
        Redraw();
    }

    protected internal override void DrawContent(SKCanvas canvas)
    {
        base.DrawContent(canvas);
        var room = Room;
        var text = Lay(room);
        var corner = Corner(room, text);
        var empty = Shown.Length == 0;
        using var brush = new SKPaint { IsAntialias = true };
        canvas.Save();
        // The clip is in field coordinates and so must come before Translate. The extra 12 at each
        // side leave room for a caret at the very edge, or 8 before a placeholder.
        canvas.ClipRect(SKRect.Inflate(room, CaretWidth * 3, 0));
        canvas.Translate(corner);
        // The selection's places count in Value, while the text laid out here also holds composed
        // letters; the two agree only while nothing is being composed.
        if (editor.HasSelection && composing.Length == 0)
        {
            brush.Color = Tone("PrimaryTop/45");
            foreach (var mark in text.Marks(editor.Start, editor.End))
                canvas.DrawRect(mark, brush);
        }

        text.Letters.Draw(canvas, default, empty ? TextLook with { Color = Tone("TextOff") } : TextLook, text.Width);
        if (composing.Length > 0)
        {
            brush.Color = TextLook.Color;
            foreach (var mark in text.Marks(editor.Caret, editor.Caret + composing.Length))
                canvas.DrawRect(new SKRect(mark.Left, mark.Bottom - 5, mark.Right, mark.Bottom - 3), brush);
        }

        if (Has("focused") && caretShows && !(readOnly && empty))
        {
            brush.Color = Tone("PrimaryTop");
            canvas.DrawRoundRect(CaretRect(text), CaretWidth / 2, CaretWidth / 2, brush);
        }

        canvas.Restore();

        // A name may be exchanged by Renames first; a colour that the paints don't know becomes
        // that of the text.
        SKColor Tone(string name) => Content.Current.Styles.Paints.Color(Renames?.Apply(name) ?? name) ?? TextLook.Color;
    }

    protected override void OnArranged(SKRect inner)
    {
        base.OnArranged(inner);
        ShowCaret();
    }

    protected override void Tick()
    {
        if (!Has("focused"))
            return;
        blinking += Game.Current.Real.Delta;
        // At 1.2 the rest is 0.14, which is below 0.53, so the caret shows. A redraw is asked for
        // only when this changes, not in each tick.
        var shows = blinking % (2 * BlinkTime) < BlinkTime;
        if (shows == caretShows)
            return;
        caretShows = shows;
        Redraw();
    }

    // after each step the caret is in sight, and shows at once
    private void Blink()
    {
        blinking = 0;
        caretShows = true;
        ShowCaret();
        Redraw();
    }

    /// <summary>
    /// Moves shift just as far as the caret needs, then tells the platform where on the screen
    /// typing happens. Without any width there is nothing to follow, and shift stays as it was.
    /// </summary>
    private void ShowCaret()
    {
        var room = Room;
        if (room.Width <= 0)
            return;
        var text = Lay(room);
        var caret = CaretRect(text);

        // what can only be read shows from its beginning
        shift = readOnly && !Focused ? default : Lines > 1
            ? new SKPoint(0, Follow(shift.Y, caret.Top, caret.Bottom, room.Height, text.Letters.Height))
            : new SKPoint(Follow(shift.X, caret.Left, caret.Right, room.Width, Math.Max(text.Width, caret.Right)), 0);
        if (!Focused)
            return;
        // Corner reads shift, so this has to come after shift was set.
        caret.Offset(Corner(room, text));
        Game.Current.Platform.StartTyping(SKRect.Create(this.ToScreen(caret.Location), caret.Size));

        // The inner Clamp moves the view by the least that shows the caret, the outer one keeps it
        // within the text. With shift 0, a caret from 300 to 304, a view of 200 and a length of
        // 304, the result is 104.
        static float Follow(float shift, float from, float to, float view, float length) =>
            Math.Clamp(Math.Clamp(shift, to - view, Math.Max(to - view, from)), 0, Math.Max(0, length - view));
    }

    /// <summary>
    /// Sets the text anew at each call, so callers keep the result while they work with it. An
    /// empty field is laid out with its placeholder, or with a blank if that is empty too, because
    /// Corner reads the first line. A single line gets endless room and is never broken by width.
    /// </summary>
    private FieldText Lay(SKRect room)
    {
        var shown = Shown;
        if (shown.Length == 0)
            shown = Content.Current.Texts.Get(placeholder);
        return new FieldText(Typesetter.Set(shown.Length > 0 ? shown : " ", new TextStyle(TextLook.Font), Lines > 1 ? room.Width : Endless), TextLook.Align, room.Width);
    }

    // where the text's own upper left corner stands in the field
    private SKPoint Corner(SKRect room, FieldText text)
    {
        var line = text.Letters.Lines[0];
        var lift = Text.HalfCapital * TextLook.Font.Size - (line.Baseline - line.Height / 2);
        return new SKPoint(room.Left - shift.X, lift - shift.Y + (Lines > 1 ? room.Top : room.MidY - text.Letters.Height / 2));
    }

    /// <summary>
    /// In text coordinates, centred on the height of the letters' own caret: a font of 30 gives a
    /// height of 36.6.
    /// </summary>
    private SKRect CaretRect(FieldText text)
    {
        var empty = Shown.Length == 0;
        var at = text.Caret(empty ? 0 : editor.Caret + composingCaret);
        var high = TextLook.Font.Size * 1.22f;
        // before a placeholder it keeps a little distance
        return SKRect.Create(at.Left + (empty ? -8 : 0), at.MidY - high / 2, CaretWidth, high);
    }

    /// <summary>
    /// An empty Value is answered first, since the text laid out then is the placeholder, whose
    /// places mean nothing in Value. The result counts in Shown and fits Value only while nothing
    /// is being composed.
    /// </summary>
    private int PlaceAt(SKPoint screen)
    {
        if (Value.Length == 0)
            return 0;
        var room = Room;
        var text = Lay(room);
        return text.IndexAt(this.FromScreen(screen) - Corner(room, text));
    }
}
