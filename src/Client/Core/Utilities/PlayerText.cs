using System.Text;
using System.Text.RegularExpressions;

namespace Duskhollow;

/// <summary>Sanitises what players write for texts with tags: bold, italic, underlined and coloured words stay, everything else shows as it stands.</summary>
public static partial class PlayerText
{
    private const int MostLetters = 2000;
    private const int MostInLine = 600;

    private static readonly System.Buffers.SearchValues<char> turning = System.Buffers.SearchValues.Create("\u202A\u202B\u202C\u202D\u202E\u2066\u2067\u2068\u2069");

    // keeps "<" from beginning a tag, and can't be seen
    private const char Guard = '\u2060';

    /// <summary>Keeps a whole text from being taken for a word that the game translates.</summary>
    public static string AsWritten(string? text) => string.IsNullOrEmpty(text) ? "" : Guard + Tame(text);

    /// <summary>What a clan says of itself. Those of the village say it in every language; only whole sentences are looked up, so that nobody's single word is translated.</summary>
    public static string OfClan(string? text) => AsWritten(text?.EndsWith('.') == true ? Content.Current.Texts.Get(text) : text);

    /// <summary>The text in one line, as what is said in a chat.</summary>
    public static string OneLine(string? text) => AnyBreak().Replace(Cut(text, MostInLine), " ");

    public static string Clean(string? text)
    {
        text = Tame(Cut(text, MostLetters));
        if (!text.Contains('<'))
            return text;
        var open = new Stack<string>();
        var clean = new StringBuilder(text.Length + 16);
        var from = 0;
        foreach (var at in text.Select(static (letter, index) => (letter, index)).Where(static place => place.letter == '<').Select(static place => place.index))
        {
            if (at < from)
                continue;
            clean.Append(text, from, at - from);
            var tag = Allowed().Match(text, at);
            if (tag.Success && (!tag.Groups["end"].Success || open.Contains(tag.Groups["name"].Value)))
            {
                clean.Append(tag.Value);
                from = at + tag.Length;
                if (!tag.Groups["end"].Success)
                    open.Push(tag.Groups["name"].Value);
                else
                    Close(open, tag.Groups["name"].Value);
            }
            else
            {
                clean.Append('<').Append(Guard);
                from = at + 1;
            }
        }

        clean.Append(text, from, text.Length - from);
        foreach (var name in open)
            clean.Append("</").Append(name).Append('>');
        return clean.ToString();
    }

    // nobody reads more than this, but laying it out would stop the game
    private static string Cut(string? text, int most) => text is null ? ""
        : text.Length <= most ? text
        : text[..(char.IsHighSurrogate(text[most - 1]) ? most - 1 : most)] + "...";

    // signs that turn the direction of all that follows, and towers of accents that cover the lines around
    private static string Tame(string text) => Tower().Replace(text.AsSpan().IndexOfAny(turning) < 0 ? text : Turning().Replace(text, ""), "$1");

    private static void Close(Stack<string> open, string name)
    {
        var rest = open.ToList();
        rest.Remove(name);
        open.Clear();
        for (var i = rest.Count - 1; i >= 0; i--)
            open.Push(rest[i]);
    }

    [GeneratedRegex(@"[\r\n\v\f\u0085\u2028\u2029]+")]
    private static partial Regex AnyBreak();

    [GeneratedRegex(@"[\u202A-\u202E\u2066-\u2069]")]
    private static partial Regex Turning();

    [GeneratedRegex(@"(\p{Mn}{4})\p{Mn}+")]
    private static partial Regex Tower();

    [GeneratedRegex(@"\G<(?:(?<end>/)(?<name>b|i|u|color)|(?<name>b|i|u)|(?<name>color)=#?\w{1,12})>", RegexOptions.ExplicitCapture)]
    private static partial Regex Allowed();
}
