/*
 * Finds the value of a style word for one element and turns it into a number, a colour, a length
 * and so on. Text is the base of this: it asks the states from the last to the first, then code,
 * then the element's own words, then the style set. The typed methods parse what it returns and
 * fall back when that fails. Expand puts in values for $ words, and Tone renames colours just
 * before the paint box reads them. The dictionaries are neither copied nor cached, so a change in
 * them shows at the next call.
 */
using System.Text;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Answers an element what style sheet, template and states say of it at the moment. What code has set goes before the template and behind the states.</summary>
public sealed class StyleValues
{
    private readonly Box box;
    private readonly StyleSet set;
    private readonly Dictionary<string, string> own;
    /// <summary>
    /// Words of the states, weakest first: the last one that has a word wins.
    /// </summary>
    private readonly List<Dictionary<string, string>> whens;

    internal StyleValues(Box box, StyleSet set, Dictionary<string, string> own, List<Dictionary<string, string>> whens)
    {
        this.box = box;
        this.set = set;
        this.own = own;
        this.whens = whens;
    }

    private static PaintBox Paints => Content.Current.Styles.Paints;

    /// <summary>Whether a state rules this word now, so that neither code nor template counts.</summary>
    public bool Ruled(string word)
    {
        foreach (var when in whens)
            if (when.ContainsKey(word))
                return true;
        return false;
    }

    /// <summary>The word as it is written, with own words put in; null when nothing says it.</summary>
    public string? Text(string word, string? code = null)
    {
        for (var i = whens.Count - 1; i >= 0; i--)
            if (whens[i].TryGetValue(word, out var ruled))
                return Expand(ruled);
        // The value from code is returned as it stands, so a $ in it isn't replaced.
        if (code is not null)
            return code;
        return own.TryGetValue(word, out var value) || set.Values.TryGetValue(word, out value) ? Expand(value) : null;
    }

    /// <summary>Whether the element itself says the word, not only a style.</summary>
    public bool Own(string word) => own.TryGetValue(word, out var value) && value != "auto";

    public float Number(string word, float? code = null, float otherwise = 0)
    {
        // Text isn't given the value from code. When a state rules the word but its text is no
        // number, the result is therefore otherwise, not what code has set.
        if (code is { } set && !Ruled(word))
            return set;
        return Text(word) is { } text && Duskhollow.Engine.Length.Number(text, out var number) ? number : otherwise;
    }

    public bool Flag(string word, bool? code = null, bool otherwise = false)
    {
        if (code is { } set && !Ruled(word))
            return set;
        // Only the exact text true counts: True or 1 gives false, while an empty or missing text
        // gives otherwise.
        return Text(word) is { Length: > 0 } text ? text == "true" : otherwise;
    }

    /// <summary>
    /// A $ word that nothing defines becomes none, which gives null here just like auto.
    /// </summary>
    public Length? Length(string word) =>
        Text(word) is { } text and not ("auto" or "none" or "") && Duskhollow.Engine.Length.TryParse(text, out var length) ? length : null;

    /// <summary>Two numbers; the second is 0 when there is only one.</summary>
    public SKSize? Pair(string word) =>
        Text(word)?.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var first, ..] both && Duskhollow.Engine.Length.Number(first, out var one)
            ? new SKSize(one, both.Length > 1 && Duskhollow.Engine.Length.Number(both[1], out var two) ? two : 0)
            : null;

    /// <summary>Two numbers as a point; null unless there are two.</summary>
    public SKPoint? Point(string word) =>
        Text(word)?.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var first, var second]
        && Duskhollow.Engine.Length.Number(first, out var x)
        && Duskhollow.Engine.Length.Number(second, out var y)
            ? new SKPoint(x, y)
            : null;

    public Sides Sides(string word) => ReadSides(Text(word));

    /// <summary>
    /// Upper and lower case don't matter; a name that the enum doesn't have gives otherwise.
    /// </summary>
    public T Choice<T>(string word, T otherwise)
        where T : struct, Enum => Text(word) is { Length: > 0 } text && Enum.TryParse<T>(text, true, out var value) ? value : otherwise;

    public Paint? Paint(string word) => Paints.Paint(Tone(Text(word)));

    public SKColor? Color(string word, SKColor? code = null)
    {
        // A colour from code skips Tone, so renaming doesn't touch it.
        if (code is { } set && !Ruled(word))
            return set;
        return Paints.Color(Tone(Text(word)));
    }

    public Border? Border(string word) => Paints.Border(Tone(Text(word)));

    public Lip? Lip(string word) => Paints.Lip(Tone(Text(word)));

    public Shadow? Shadow(string word) => Paints.Shadow(Tone(Text(word)));

    public Corners Corners(string word) => ReadCorners(Text(word)) ?? default;

    /// <summary>The shapes that hold now, with their values worked out.</summary>
    internal IReadOnlyList<ShapeLook> Shapes()
    {
        if (set.Shapes.Count == 0)
            return [];
        List<ShapeLook>? looks = null;
        foreach (var (when, values) in set.Shapes)
            if (when is null || when.Holds(box))
                (looks ??= []).Add(Shape(values));
        return looks ?? (IReadOnlyList<ShapeLook>)[];
    }

    private ShapeLook Shape(Dictionary<string, string> values)
    {
        // A single side goes before inset, and width or height before size. With inset 4 8 and
        // left 2, left is 2, right 8, top and bottom 4.
        var inset = ReadEdges(Get("inset"));
        var size = Len("size");
        return new ShapeLook
        {
            Left = Len("left") ?? inset.Left, Right = Len("right") ?? inset.Right, Top = Len("top") ?? inset.Top, Bottom = Len("bottom") ?? inset.Bottom,
            Width = Len("width") ?? size, Height = Len("height") ?? size, X = Len("x") ?? default, Y = Len("y") ?? default,
            Radius = ReadCorners(Get("radius")), Fill = Paints.Paint(Tone(Get("fill"))), Border = Paints.Border(Tone(Get("border"))),
            Blur = Num("blur", 0), Alpha = Num("alpha", 1), Path = Get("path"), Sprite = Get("sprite"), Tint = Paints.Color(Tone(Get("tint"))),
            Turn = Num("turn", 0), Clip = Get("clip") == "true",
            Layer = Get("layer") switch { "behind" => ShapeLayer.Behind, "over" => ShapeLayer.Over, "top" => ShapeLayer.Top, _ => ShapeLayer.Ground },
        };

        // The words of a shape come from its own values only, but a $ word within them is looked
        // up in the element.
        string? Get(string word) => values.TryGetValue(word, out var value) ? Expand(value) : null;
        Length? Len(string word) => Get(word) is { } text && Duskhollow.Engine.Length.TryParse(text, out var length) ? length : null;
        float Num(string word, float otherwise) => Get(word) is { } text && Duskhollow.Engine.Length.Number(text, out var number) ? number : otherwise;
    }

    private static Sides ReadSides(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return default;
        var (top, right, bottom, left) = Four(text);
        return new Sides(One(top), One(right), One(bottom), One(left));

        // A part that is no number counts as 0, whereas ReadEdges leaves such a side null.
        static float One(string part) => Duskhollow.Engine.Length.Number(part, out var number) ? number : 0;
    }

    internal static (Length? Top, Length? Right, Length? Bottom, Length? Left) ReadEdges(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return default;
        var (top, right, bottom, left) = Four(text);
        return (One(top), One(right), One(bottom), One(left));

        static Length? One(string part) => Duskhollow.Engine.Length.TryParse(part, out var length) ? length : null;
    }

    /// <summary>
    /// One text stands for four sides, clockwise from the top: 4 8 gives 4 above and below and 8 at
    /// both sides. Of three parts, the second is for right and left; parts after the fourth are
    /// ignored.
    /// </summary>
    private static (string Top, string Right, string Bottom, string Left) Four(string text) =>
        text.Split(' ', StringSplitOptions.RemoveEmptyEntries) switch
        {
            [var all] => (all, all, all, all),
            [var down, var across] => (down, across, down, across),
            [var top, var across, var bottom] => (top, across, bottom, across),
            [var top, var right, var bottom, var left, ..] => (top, right, bottom, left),
            _ => ("0", "0", "0", "0"),
        };

    private static Corners? ReadCorners(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return null;
        if (text == "round")
            return new Corners(0, 0, 0, 0, true);
        var n = text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static part => Duskhollow.Engine.Length.Number(part, out var number) ? number : 0).ToArray();
        // Two numbers fill the first and the last pair: 8 0 becomes 8, 8, 0, 0. Three numbers, or
        // none at all, give null.
        return n.Length switch { 1 => new Corners(n[0]), 2 => new Corners(n[0], n[0], n[1], n[1]), >= 4 => new Corners(n[0], n[1], n[2], n[3]), _ => null };
    }

    // a colour's name may mean another colour here: something around can rename it
    private string? Tone(string? text) => text is null || box.Renames is null ? text : box.Renames.Apply(text);

    private string Expand(string text)
    {
        // Each pass puts in one level of words, as a value may hold $ words itself. The limit of 8
        // ends words that lead back to themselves; what is left of them stays in the text.
        for (var depth = 0; depth < 8 && text.Contains('$'); depth++)
        {
            var result = new StringBuilder();
            for (var i = 0; i < text.Length; i++)
            {
                if (text[i] != '$')
                {
                    result.Append(text[i]);
                    continue;
                }

                var end = i + 1;
                while (end < text.Length && (char.IsAsciiLetterOrDigit(text[end]) || text[end] == '_'))
                    end++;
                result.Append(Word(text[(i + 1)..end]));
                // The loop's own step then goes to the first character after the word.
                i = end - 1;
            }

            text = result.ToString();
        }

        return text;
    }

    /// <summary>
    /// The value is returned raw: $ words in it are replaced by the next pass of Expand.
    /// </summary>
    private string Word(string word)
    {
        for (var i = whens.Count - 1; i >= 0; i--)
            if (whens[i].TryGetValue(word, out var ruled))
                return ruled;
        // A tint set by code comes after the states but before the element's own, written with
        // alpha last: full red at alpha 128 is #FF000080.
        if (word == "tint" && box.CodeTint is { } tint)
            return $"#{tint.Red:X2}{tint.Green:X2}{tint.Blue:X2}{tint.Alpha:X2}";
        if (own.TryGetValue(word, out var value) || set.Values.TryGetValue(word, out value))
            return value;
        return word == "tint" ? "#FFFFFF" : "none";
    }
}
