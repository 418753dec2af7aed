/*
 * Gathers the words that style a text, from an element and from those around it, and makes a
 * TextLook of them. Make lays an element's own words over the inherited ones; Look then fills gaps
 * from the style sheet and keeps its last result.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>The words about texts that hold in an element. A colour's name gets its meaning only where a text uses it.</summary>
internal sealed class TextWords
{
    public static readonly TextWords None = new();

    private readonly Dictionary<string, string> words = [];
    /// <summary>
    /// The words aren't part of the key, as they no longer change once Make has returned.
    /// </summary>
    private (Renames? Renames, StyleSheet Sheet, float Smallest, TextLook Look)? last;

    public static TextWords Make(TextWords around, StyleValues style)
    {
        TextWords? own = null;
        foreach (var word in Words.TextWords)
            if (style.Text(word) is { } value and not "auto")
            {
                // The first word of its own brings a copy of the inherited ones; without any, the
                // element shares the instance around it, and its kept look.
                if (own is null)
                {
                    own = new TextWords();
                    foreach (var (name, said) in around.words)
                        own.words[name] = said;
                }

                own.words[word] = value;
            }

        return own ?? around;
    }

    public TextLook Look(Renames? renames)
    {
        var sheet = Content.Current.Styles;
        var smallest = Game.Current.SmallestFont;
        if (last is { } known && known.Renames == renames && known.Sheet == sheet && known.Smallest == smallest)
            return known.Look;
        var paints = sheet.Paints;
        var font = (Get("font") ?? "36 400").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // Size comes first, then weight: "24 700 italic" gives 24, 700 and italic. What is missing
        // or no number becomes 36 or 400.
        var size = font.Length > 0 && Length.Number(font[0], out var s) ? s : 36;
        var weight = font.Length > 1 && Length.Number(font[1], out var w) ? (int)w : 400;
        var look = new TextLook(
            new Font(Math.Max(size, smallest), weight, font.Contains("italic")),
            paints.Color(Tone("color")) ?? SKColors.White,
            paints.Color(Tone("shade")),
            paints.Outline(Tone("outline")),
            Get("textAlign") switch { "center" => TextAlign.Center, "right" => TextAlign.Right, _ => TextAlign.Left });
        last = (renames, sheet, smallest, look);
        return look;

        string? Get(string word) => words.GetValueOrDefault(word) ?? sheet.TextDefault(word);
        string? Tone(string word) => Get(word) is { } text && renames is not null ? renames.Apply(text) : Get(word);
    }
}
