using System.Text;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>A colour within a text: given outright, or by a name that gets its meaning where the text is shown.</summary>
internal readonly record struct Tone(SKColor? Color, string? Name);

/// <summary>What the tags around some characters say of them.</summary>
/// <param name="Size">Factor on the size of the text.</param>
internal sealed record Marks(bool Bold = false, bool Italic = false, bool Underlined = false, float Size = 1, Tone? Tone = null, string? Link = null, string? Sprite = null)
{
    public static readonly Marks None = new();
}

/// <summary>Characters of a text that look the same.</summary>
internal readonly record struct TextSpan(int Start, int Length, Marks Marks);

/// <summary>Rich text: tags in texts, such as &lt;b&gt;. Players write texts, too: whatever isn't a known tag shows as it stands, and tags without a partner do no harm.</summary>
public static class Markup
{
    /// <summary>Stands in a text for a picture.</summary>
    internal const char Picture = '\uFFFC';

    // can't be seen: behind a "<" it says that no tag begins here, and in front of a text that it is no word of ours
    internal const char Guard = '\u2060';
    // drawn through the letter before it
    internal const char Struck = '\u0336';

    private const float SmallestSize = 1;
    private const float LargestSize = 400;

    private static readonly Dictionary<string, SKColor> names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["black"] = SKColors.Black, ["blue"] = SKColors.Blue, ["green"] = SKColors.Green, ["lime"] = SKColors.Lime, ["grey"] = SKColors.Gray, ["gray"] = SKColors.Gray,
        ["orange"] = SKColors.Orange, ["purple"] = SKColors.Purple, ["red"] = SKColors.Red, ["white"] = SKColors.White, ["yellow"] = SKColors.Yellow,
    };

    private enum Tag
    {
        None,
        B,
        I,
        U,
        Size,
        Color,
        Link,
        Sprite,
    }

    /// <summary>A value, such as a player's name, that shows just as it is: nothing in it counts as a tag, and it isn't translated.</summary>
    public static string Literal(string? value) => string.IsNullOrEmpty(value) ? "" : Guard + value.Replace("<", "<" + Guard);

    /// <summary>What can be read of a rich text: without its tags, and with <c>U+FFFC</c> for each picture.</summary>
    public static string Strip(string text) => Read(text, 1, []);

    /// <summary>Reads "#RRGGBB", "#RRGGBBAA", or a name such as "red".</summary>
    public static bool TryColor(string text, out SKColor color) => PaintBox.TryHex(text, out color) || names.TryGetValue(text, out color);

    /// <summary>Takes the tags out of a text and tells what they say.</summary>
    /// <param name="size">Size of the text in units, for tags that name another one.</param>
    internal static string Read(string text, float size, List<TextSpan> spans)
    {
        var plain = new StringBuilder(text.Length);
        // each kind of tag has its own stack, so that tags may cross
        var open = new List<(Tag Tag, string Value)>();
        var marks = Marks.None;
        var from = 0;
        for (var i = 0; i < text.Length; i++)
        {
            if (text[i] == Guard)
                continue;
            if (text[i] != '<' || !IsTag(text, i, out var end, out var tag, out var closing, out var value))
            {
                plain.Append(text[i]);
                continue;
            }

            Flush();
            i = end;
            if (tag == Tag.Sprite)
            {
                plain.Append(Picture);
                spans.Add(new TextSpan(from++, 1, marks with { Sprite = value }));
                continue;
            }

            if (!closing)
                open.Add((tag, value));
            else if (open.FindLastIndex(one => one.Tag == tag) is >= 0 and var at)
                open.RemoveAt(at);
            marks = Sum(open, size);
        }

        Flush();
        return plain.ToString();

        void Flush()
        {
            if (plain.Length > from)
                spans.Add(new TextSpan(from, plain.Length - from, marks));
            from = plain.Length;
        }
    }

    private static bool IsTag(string text, int start, out int end, out Tag tag, out bool closing, out string value)
    {
        tag = Tag.None;
        value = "";
        closing = start + 1 < text.Length && text[start + 1] == '/';
        end = text.IndexOf('>', start);
        if (end < 0)
            return false;
        var inside = text.AsSpan(start + (closing ? 2 : 1), end - start - (closing ? 2 : 1)).Trim();
        var cut = inside.IndexOfAny('=', ' ');
        if (!Enum.TryParse(cut < 0 ? inside : inside[..cut], true, out tag) || tag == Tag.None || char.IsDigit(inside[0]))
            return false;
        if (closing)
            return cut < 0 && tag != Tag.Sprite;
        if (tag is Tag.B or Tag.I or Tag.U)
            return cut < 0;
        // <size=90>, <link="id">, <sprite name="X">
        value = inside[(inside.IndexOf('=') + 1)..].Trim().Trim('"').ToString();
        return cut > 0 && value.Length > 0;
    }

    private static Marks Sum(List<(Tag Tag, string Value)> open, float size)
    {
        var marks = Marks.None;
        foreach (var (tag, value) in open)
            marks = tag switch
            {
                Tag.B => marks with { Bold = true },
                Tag.I => marks with { Italic = true },
                Tag.U => marks with { Underlined = true },
                Tag.Link => marks with { Link = value, Underlined = true },
                Tag.Color => marks with { Tone = ToneOf(value) ?? marks.Tone },
                Tag.Size => marks with { Size = Factor(value, size) ?? marks.Size },
                _ => marks,
            };
        return marks;
    }

    private static float? Factor(string value, float size)
    {
        var percent = value.EndsWith('%');
        if (!Length.Number(value.AsSpan(0, value.Length - (percent ? 1 : 0)), out var number) || !float.IsFinite(number) || size <= 0)
            return null;
        return Math.Clamp(percent ? number / 100 * size : number, SmallestSize, Math.Max(size, LargestSize)) / size;
    }

    private static Tone? ToneOf(string value) => TryColor(value, out var color) ? new Tone(color, null) : value[0] == '#' ? null : new Tone(null, value);
}
