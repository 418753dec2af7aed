/*
 * Turns presses, drags, keys and text from an input method into steps of the editor. A step that
 * only moves the caret or the selection ends in Blink, one that changes the text in Written, which
 * also tells the listeners. Letters still being composed are kept in composing, outside the
 * editor, until Type enters them; the drawing code shows them at the caret meanwhile.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

// keys, written text and the pointer in a field
public partial class Field
{
    /// <summary>
    /// Not part of Value, so neither listeners nor undo know of it. composingCaret counts from its
    /// beginning, not from that of the text.
    /// </summary>
    private string composing = "";
    private int composingCaret;

    public override void OnPointerDown(PointerEvent press)
    {
        base.OnPointerDown(press);
        // Composed letters go first, as PlaceAt would otherwise count them along with those of
        // Value.
        Compose("", 0);
        // Found before Focus, because getting the keyboard may move the text, and the press was
        // meant for what stood there before.
        var at = PlaceAt(press.At);
        if (press.Taps == 2)
            editor.SelectWord(at);
        else if (press.Taps > 2)
            editor.Select(0, Value.Length);
        else
            editor.Go(at, select: false);
        Focus();
        Blink();
    }

    // dragging over the text selects; a field without one leaves the drag to what is around
    protected internal override bool TakesDrags => (Focused && Value.Length > 0) || base.TakesDrags;

    /// <summary>
    /// A single line takes only drags that go at least as far sideways as up or down: (10, 4)
    /// selects, (4, 10) is left to others.
    /// </summary>
    protected internal override bool SuitsDrag(SKPoint way) => Lines > 1 || Math.Abs(way.X) >= Math.Abs(way.Y);

    public override void OnDrag(PointerEvent drag)
    {
        base.OnDrag(drag);
        // Blink brings the new caret into sight, so a text longer than its room moves along with
        // the drag.
        editor.Go(PlaceAt(drag.At), select: true);
        Blink();
    }

    internal void Type(string text)
    {
        // Emptied before the insertion, or the letters would show twice: once in Value and once as
        // composed.
        composing = "";
        if (readOnly)
            return;
        // When nothing could be inserted, listeners aren't told, but the field is still redrawn
        // without the composed letters.
        if (editor.Insert(text))
            Written();
        else
            Blink();
    }

    internal void Compose(string text, int caret)
    {
        // Ending a composition that never began does nothing, so callers may clear without asking
        // first.
        if (readOnly || (text.Length == 0 && composing.Length == 0))
            return;
        // what is being composed takes the place of the selection
        if (composing.Length == 0 && editor.HasSelection && editor.Erase(0))
            Written();
        // Set only after Written: a listener may call Fill there, which empties composing, and the
        // new letters would be lost.
        composing = text;
        composingCaret = Math.Clamp(caret, 0, text.Length);
        Blink();
    }

    /// <summary>What is still being composed counts as it stands there.</summary>
    internal void EndComposing()
    {
        // a Mac's input methods may write it themselves
        if (composing.Length == 0 || OperatingSystem.IsMacOS())
            return;
        Game.Current.Platform.StopTyping();
        // Type empties the field composing, but its argument still holds the letters.
        Type(composing);
    }

    /// <summary>False when the field has no use for the key.</summary>
    internal bool TakeKey(InputEvent.KeyPress press)
    {
        // the input method has the keys until it is done
        if (composing.Length > 0 && press.Key is not Key.Tab)
            return true;
        var select = press.With.HasFlag(Modifiers.Shift);
        // Control or Alt makes a step or an erasure go by words; the shortcuts below ask for
        // Control alone.
        var far = press.With.HasFlag(Modifiers.Control) || press.With.HasFlag(Modifiers.Alt);
        var control = press.With.HasFlag(Modifiers.Control);
        switch (press.Key)
        {
            // Where several lines show, Return breaks the line and Control with Return submits;
            // with one line both submit.
            case Key.Return when Lines > 1 && !control:
                Type("\n");
                return true;
            case Key.Return:
                // Repeats of a key held down are used up without submitting again. Otherwise the
                // key counts as taken only if Submit found somebody for it.
                return press.Repeated || Submit();
            case Key.Backspace or Key.Delete:
                if (!readOnly && editor.Erase(press.Key == Key.Delete ? 1 : -1, far))
                    Written();
                return true;
            case Key.Left or Key.Right:
                Step(press.Key == Key.Left ? -1 : 1, far, select);
                return true;
            case Key.Up or Key.Down when Lines > 1:
                Go(Lay(Room).Beside(editor.Caret, press.Key == Key.Up ? -1 : 1), select);
                return true;
            // Up and Down get here only with a single line, as the case above takes them
            // otherwise; they then go to the beginning or the end. This order of the cases has to
            // stay.
            case Key.Home or Key.Up:
                Go(control || Lines == 1 ? 0 : Lay(Room).Edge(editor.Caret, -1), select);
                return true;
            case Key.End or Key.Down:
                Go(control || Lines == 1 ? Value.Length : Lay(Room).Edge(editor.Caret, 1), select);
                return true;
            case Key.A when control:
                editor.Select(0, Value.Length);
                Blink();
                return true;
            case Key.C or Key.X when control:
                Copy(press.Key == Key.X);
                return true;
            case Key.V when control:
                Type(Game.Current.Platform.Clipboard);
                return true;
            case Key.Z or Key.Y when control && !readOnly:
                // Y, or Z with Shift, does again; Z alone undoes. Listeners hear of it only if
                // there was a step to take.
                if (press.Key == Key.Y || select ? editor.Redo() : editor.Undo())
                    Written();
                return true;
            // what they write comes as text
            case Key.Space or Key.Backquote or (>= Key.A and <= Key.Z) when !control:
                // Claimed although nothing is done, so that typing a letter doesn't also set off
                // something else that listens for the key.
                return true;
            default:
                return false;
        }
    }

    /// <summary>
    /// With 2 to 5 selected, Left goes to 2 and Right to 5, wherever the caret is. With Shift or by
    /// words it starts from the caret instead.
    /// </summary>
    private void Step(int way, bool word, bool select)
    {
        // without Shift, a selection ends at its side
        if (editor.HasSelection && !select && !word)
            Go(way < 0 ? editor.Start : editor.End, false);
        else
            Go(word ? editor.Word(editor.Caret, way) : way < 0 ? editor.Previous(editor.Caret) : editor.Next(editor.Caret), select);
    }

    private void Go(int to, bool select)
    {
        editor.Go(to, select);
        Blink();
    }

    private void Copy(bool cut)
    {
        // nobody else gets to see a password
        if (!editor.HasSelection || Kind == FieldKind.Password)
            return;
        // Copied before the erasure, which takes the selection away. From a field that is read
        // only, a cut just copies.
        Game.Current.Platform.Clipboard = editor.Selected;
        if (cut && !readOnly && editor.Erase(0))
            Written();
    }

    /// <summary>
    /// The caret and the view are put right before listeners run; one that fills in another text
    /// goes through Blink again by way of Fill.
    /// </summary>
    private void Written()
    {
        Blink();
        Tell();
    }
}
