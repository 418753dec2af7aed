using System.Text;
using System.Text.RegularExpressions;

namespace Duskhollow;

/// <summary>Makes what players write safe for texts with tags: bold, italic, underlined and coloured words stay, everything else shows as it stands.</summary>
public static partial class PlayerText
{
    // keeps "<" from beginning a tag, and can't be seen
    private const char Guard = '\u2060';

    /// <summary>Keeps a whole text from being taken for a word that the game translates.</summary>
    public static string AsWritten(string? text) => string.IsNullOrEmpty(text) ? "" : Guard + text;

    public static string Clean(string? text)
    {
        if (string.IsNullOrEmpty(text) || !text.Contains('<'))
            return text ?? "";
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

    private static void Close(Stack<string> open, string name)
    {
        var rest = open.ToList();
        rest.Remove(name);
        open.Clear();
        for (var i = rest.Count - 1; i >= 0; i--)
            open.Push(rest[i]);
    }

    [GeneratedRegex(@"\G<(?:(?<end>/)(?<name>b|i|u|color)|(?<name>b|i|u)|(?<name>color)=#?\w{1,12})>", RegexOptions.ExplicitCapture)]
    private static partial Regex Allowed();
}
