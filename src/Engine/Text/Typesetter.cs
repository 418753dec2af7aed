namespace Duskhollow.Engine;

/// <summary>
/// Text shaping and line breaking: gives the letters of a text their places. Each text is set once for a look and a width and
/// then kept, so measuring it again costs nothing. Works without a window, on the main thread.
/// </summary>
public static partial class Typesetter
{
    /// <summary>Height of a line where nobody names it, as a factor on the size.</summary>
    public const float UsualLeading = 1.28f;

    // measured widths are rounded on their way through the layout; a line that is longer by less than this still fits
    private const float Slack = 0.5f;

    // what is longer is read, not looked at
    private const int MostNeatLines = 6;
    private const float LonelyShare = 0.3f;

    // so many texts keep their letters, and so many more at least their places
    private const int MostWarm = 3000;
    private const int MostKnown = 60_000;

    private static readonly Dictionary<(string Text, TextStyle Style), Entry> known = [];
    private static int warm;
    private static long uses;

    /// <summary>The text with a place for each letter.</summary>
    /// <param name="width">Room for a line; without it a line ends only where the text says so.</param>
    public static TextLayout Set(string text, TextStyle style, float width = Box.Endless)
    {
        if (style.Lines > 0)
        {
            var whole = Set(text, style with { Lines = 0 }, width);
            if (whole.Lines.Count <= style.Lines)
                return whole;
        }

        var key = (text, style);
        if (!known.TryGetValue(key, out var entry))
            known[key] = entry = new Entry();
        entry.LastUse = ++uses;
        foreach (var one in entry.Layouts)
            if (one.Fits(width))
                return one;
        var setting = Lay(text, style, width);
        // a text that wasn't broken is the same in any wider room
        var broken = setting.Cut || setting.Lines.Length > setting.Text.AsSpan().Count('\n') + 1;
        var layout = new TextLayout(text, style, broken ? width : float.PositiveInfinity, setting);
        entry.Layouts.Add(layout);
        warm++;
        Trim();
        return layout;
    }

    /// <summary>The same, but as somebody would set it by hand: lines in the middle become about equally long, and elsewhere no short word stands alone at the end.</summary>
    public static TextLayout SetNeatly(string text, TextStyle style, float width, bool centred)
    {
        var plain = Set(text, style, width);
        if (plain.Cut || plain.Lines.Count is < 2 or > MostNeatLines)
            return plain;
        bool[]? breaks = null;
        if (!centred)
        {
            // who stands alone gets company from the line above, until nobody does: in the room that it then takes it is set the same way
            var neat = plain;
            while (Enumerable.Range(1, neat.Lines.Count - 1).FirstOrDefault(number => IsLonely(neat, number)) is > 0 and var lonely
                && Same(neat.Lines[lonely - 1].Width - 2 * Slack) is { } company)
                neat = company;
            return neat;
        }

        var (best, low, high) = (plain, plain.Width / 2, plain.Width);
        while (high - low > plain.Width / 40)
        {
            var middle = (low + high) / 2;
            if (Same(middle) is { } narrower)
                (best, high) = (narrower, Math.Min(middle, narrower.Width));
            else
                low = middle;
        }

        return best;

        // a short word at the end of a paragraph, which has more lines
        static bool IsLonely(TextLayout layout, int number) => layout.Lines[number] is { Length: > 0 } line && line.Width < layout.Width * LonelyShare
            && layout.Text[line.Start - 1] != '\n' && (line.End == layout.Text.Length || layout.Text[line.End - 1] == '\n');

        TextLayout? Same(float narrower)
        {
            var tried = Set(text, style, narrower);
            return !tried.Cut && tried.Lines.Count == plain.Lines.Count && !IsTorn(tried, breaks ??= plain.Breaks) ? tried : null;
        }
    }

    /// <summary>The largest size, in whole steps below that of the style, with which a text fits into its lines and no word is broken.</summary>
    /// <param name="smallest">Not smaller than this.</param>
    public static float FittingSize(string text, TextStyle style, float width, float smallest)
    {
        var size = style.Font.Size;
        if (smallest <= 0 || smallest >= size)
            return size;
        var lines = Math.Max(1, style.Lines);
        var most = (int)MathF.Ceiling(size - smallest);
        if (lines == 1 && Set(text, style with { Lines = 0 }) is { Lines.Count: 1 } line)
            return size - Math.Clamp((int)MathF.Ceiling(size - size * (width + Slack) / line.Width), 0, most);
        int low = 0, high = most;
        while (low < high)
        {
            var steps = (low + high) / 2;
            var tried = Set(text, style with { Lines = 0, Font = style.Font with { Size = size - steps } }, width);
            if (tried.Lines.Count <= lines && tried.Width <= width + Slack && !IsTorn(tried, tried.Breaks))
                high = steps;
            else
                low = steps + 1;
        }

        return size - low;
    }

    /// <summary>Whether a line begins within a word, because the room is too narrow for it.</summary>
    /// <param name="breaks">Where Thai words begin.</param>
    internal static bool IsTorn(TextLayout layout, bool[]? breaks)
    {
        var text = layout.Text;
        return layout.Lines.Skip(1).Any(line => line.Start < text.Length && (Thai.Is(text[line.Start - 1]), Thai.Is(text[line.Start])) switch
        {
            (true, true) => breaks?[line.Start] == false,
            (false, false) => Holds(text[line.Start - 1]) && Holds(text[line.Start]),
            _ => false,
        });

        // an apostrophe is a part of its word, and a sign stays with it
        static bool Holds(char c) => char.IsLetterOrDigit(c) || c is '\'' or '’' or '.' or ',' or ':' or '!' or '?';
    }

    /// <summary>Forgets everything: pictures among the letters have changed, or most texts are gone. What still shows is set again when it changes.</summary>
    public static void Forget()
    {
        known.Clear();
        warm = 0;
    }

    private static void Trim()
    {
        if (warm <= MostWarm && known.Count <= MostKnown)
            return;
        var ages = known.Values.Select(static entry => entry.LastUse).Order().ToArray();
        // the older half of those that have letters loses them, and the older half of all is forgotten when there are too many
        var cold = ages[Math.Max(0, ages.Length - MostWarm / 2)];
        var old = known.Count > MostKnown ? ages[ages.Length / 2] : 0;
        warm = 0;
        foreach (var (key, entry) in known)
        {
            if (entry.LastUse < old)
                known.Remove(key);
            else if (entry.LastUse < cold)
                entry.Layouts.ForEach(static layout => layout.DropInk());
            else
                warm += entry.Layouts.Count;
        }
    }

    private sealed class Entry
    {
        public List<TextLayout> Layouts { get; } = [];

        public long LastUse { get; set; }
    }
}
