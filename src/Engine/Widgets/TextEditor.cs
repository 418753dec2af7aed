using System.Globalization;
using System.Text;

namespace Duskhollow.Engine;

/// <summary>A text while somebody writes it: caret, selection, undo, and the rules of its field. Places count in 16-bit units and never fall into a letter.</summary>
internal sealed class TextEditor
{
    private const int MostSteps = 200;

    private readonly List<State> undone = [];
    private readonly List<State> done = [];
    private Edit last;

    private readonly record struct State(string Text, int Anchor, int Caret);

    private enum Edit
    {
        None,
        Write,
        Erase,
    }

    public string Text { get; private set; } = "";

    /// <summary>Where the next letter goes.</summary>
    public int Caret { get; private set; }

    /// <summary>Where the selection began; the same as the caret without one.</summary>
    public int Anchor { get; private set; }

    public int Start => Math.Min(Caret, Anchor);

    public int End => Math.Max(Caret, Anchor);

    public bool HasSelection => Caret != Anchor;

    public string Selected => Text[Start..End];

    public FieldKind Kind { get; set; }

    /// <summary>Most 16-bit units; 0: no limit.</summary>
    public int Limit { get; set; }

    public bool ManyLines { get; set; }

    /// <summary>Takes over a text from code. The caret stays at the end if it was there.</summary>
    /// <param name="forget">Whether the steps before can no longer be undone.</param>
    public void Set(string text, bool forget)
    {
        if (forget)
        {
            done.Clear();
            undone.Clear();
        }

        var atEnd = Caret == Text.Length;
        Text = text;
        Caret = Anchor = atEnd ? text.Length : Whole(Math.Min(Caret, text.Length));
        last = Edit.None;
    }

    /// <summary>Puts a text in place of the selection, as far as the field takes it. False when nothing came of it.</summary>
    public bool Insert(string text)
    {
        text = Clean(text);
        // one step back takes a word, not a letter
        var newWord = text.Length > 1 || (text.Length == 1 && !char.IsWhiteSpace(text[0]) && Start > 0 && char.IsWhiteSpace(Text[Start - 1]));
        var from = Start;
        if (text.Length > 0 && from > 0 && IsMark(text[0]))
        {
            // a sign joins the letter before it: e and ^ are one ê
            from = Previous(from);
            text = (Text[from..Start] + text).Normalize();
        }

        if (Limit > 0)
            text = Cut(text, Limit - Text.Length + End - from);
        if (Text.AsSpan(from, End - from).SequenceEqual(text))
        {
            // what was selected is written now: the next letter comes behind it
            Caret = Anchor = End;
            return false;
        }

        Remember(Edit.Write, newWord || HasSelection);
        Text = string.Concat(Text.AsSpan(0, from), text, Text.AsSpan(End));
        Caret = Anchor = Whole(from + text.Length);
        return true;
    }

    /// <summary>Takes away the selection, or what stands before or behind the caret.</summary>
    public bool Erase(int way, bool word = false)
    {
        var from = Start;
        var to = End;
        if (!HasSelection)
        {
            var other = word ? Word(Caret, way) : way > 0 ? Next(Caret) : BeforeLetter(Caret);
            (from, to) = (Math.Min(Caret, other), Math.Max(Caret, other));
        }

        if (from == to)
            return false;
        Remember(Edit.Erase, HasSelection || word);
        Text = Text.Remove(from, to - from);
        Caret = Anchor = from;
        return true;
    }

    /// <summary>Brings the caret to a place.</summary>
    /// <param name="select">Whether everything from the anchor to there is selected.</param>
    public void Go(int to, bool select)
    {
        Caret = Whole(Math.Clamp(to, 0, Text.Length));
        if (!select)
            Anchor = Caret;
        last = Edit.None;
    }

    public void Select(int from, int to)
    {
        Anchor = Whole(Math.Clamp(from, 0, Text.Length));
        Caret = Whole(Math.Clamp(to, 0, Text.Length));
        last = Edit.None;
    }

    /// <summary>Selects what a double click on a place means.</summary>
    public void SelectWord(int at)
    {
        if (Text.Length == 0)
            return;
        var kind = KindOf(Math.Min(at, Text.Length - 1));
        int from = Math.Min(at, Text.Length - 1), to = from;
        while (from > 0 && KindOf(from - 1) == kind)
            from--;
        while (to < Text.Length && KindOf(to) == kind)
            to++;
        Select(from, to);
    }

    public bool Undo() => Step(done, undone);

    public bool Redo() => Step(undone, done);

    /// <summary>The end of the letter behind a place; an emoji is one letter.</summary>
    public int Next(int at) => at >= Text.Length ? Text.Length : at + StringInfo.GetNextTextElementLength(Text, at);

    /// <summary>The beginning of the letter before a place.</summary>
    public int Previous(int at)
    {
        var before = 0;
        for (var i = 0; i < at; i += StringInfo.GetNextTextElementLength(Text, i))
            before = i;
        return before;
    }

    /// <summary>The beginning of the next word, or of the one before.</summary>
    public int Word(int at, int way)
    {
        if (way > 0)
        {
            var kind = at < Text.Length ? KindOf(at) : 0;
            while (at < Text.Length && KindOf(at) == kind)
                at++;
            while (at < Text.Length && KindOf(at) == 0)
                at++;
        }
        else
        {
            while (at > 0 && KindOf(at - 1) == 0)
                at--;
            var kind = at > 0 ? KindOf(at - 1) : 0;
            while (at > 0 && KindOf(at - 1) == kind)
                at--;
        }

        return Whole(at);
    }

    /// <summary>As much of a text as fits into so many 16-bit units, in whole letters.</summary>
    public static string Cut(string text, int most)
    {
        if (text.Length <= most)
            return text;
        var end = 0;
        while (end < text.Length && end + StringInfo.GetNextTextElementLength(text, end) is var next && next <= most)
            end = next;
        return text[..end];
    }

    private static bool IsMark(char c) => CharUnicodeInfo.GetUnicodeCategory(c) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark && c is < '\uFE00' or > '\uFE0F';

    // signs over and under a letter, as in Thai, go one by one; an emoji goes as a whole
    private int BeforeLetter(int at)
    {
        var before = Previous(at);
        return at - before > 1 && char.IsLetter(Text[before]) && IsMark(Text[at - 1]) ? at - 1 : before;
    }

    /// <summary>The place itself, or the end of the letter into which it falls.</summary>
    private int Whole(int at)
    {
        var end = 0;
        while (end < at)
            end = Next(end);
        return end;
    }

    // 0 blank, 1 letters, 2 signs, 3 everything beyond, such as emoji
    private int KindOf(int at) =>
        char.IsWhiteSpace(Text[at]) ? 0 : char.IsSurrogate(Text[at]) || Text[at] is '\u200D' or '\uFE0F' ? 3
        : char.IsLetterOrDigit(Text[at]) || Text[at] == '_' || IsMark(Text[at]) ? 1 : 2;

    private string Clean(string text)
    {
        var clean = new StringBuilder(text.Length);
        for (var i = 0; i < text.Length; i++)
        {
            var c = text[i];
            var pair = char.IsSurrogatePair(text, i);
            // half a pair is no letter, and the rest of a line's end was counted already
            if ((char.IsSurrogate(c) && !pair) || (c == '\n' && i > 0 && text[i - 1] == '\r'))
                continue;
            if (Kind == FieldKind.Number)
            {
                // digits of other scripts count as well
                if (CharUnicodeInfo.GetDecimalDigitValue(c) is >= 0 and var digit)
                    clean.Append((char)('0' + digit));
            }
            else if (pair)
            {
                clean.Append(c).Append(text[++i]);
            }
            else if (char.IsWhiteSpace(c))
            {
                if (Kind != FieldKind.Email)
                    clean.Append(c is '\n' or '\r' && ManyLines ? '\n' : c is '\n' or '\r' or '\t' ? ' ' : c);
            }
            else if (!char.IsControl(c))
            {
                clean.Append(c);
            }
        }

        // some keyboards write a letter in parts
        return clean.ToString().Normalize();
    }

    private void Remember(Edit edit, bool always)
    {
        if (always || edit != last)
        {
            done.Add(new State(Text, Anchor, Caret));
            if (done.Count > MostSteps)
                done.RemoveAt(0);
        }

        undone.Clear();
        last = edit;
    }

    private bool Step(List<State> from, List<State> to)
    {
        if (from.Count == 0)
            return false;
        to.Add(new State(Text, Anchor, Caret));
        (Text, Anchor, Caret) = from[^1];
        from.RemoveAt(from.Count - 1);
        last = Edit.None;
        return true;
    }
}
