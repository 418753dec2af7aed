using System.Text;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>
/// Thai is written without blanks between its words. This sets them, by the words of "talk/thai.tsv", and lets words that mean
/// the same stand for each other, as "you" has many in Thai. Particles that only set the tone are left out.
/// </summary>
internal sealed partial class ThaiWords
{
    private const string Particle = "-";

    private readonly Dictionary<string, string> words;
    private readonly int longest;

    public ThaiWords(IEnumerable<string[]> rows)
    {
        words = rows.SelectMany(static row => row[1].Split(' ', StringSplitOptions.RemoveEmptyEntries).Prepend(row[0]).Select(word => (word, row[0]))).DistinctBy(static word => word.word).ToDictionary();
        longest = words.Keys.Max(static word => word.Length);
    }

    public static bool IsThai(char letter) => letter is >= '\u0E00' and <= '\u0E7F';

    public string Split(string text)
    {
        if (!text.Any(IsThai))
            return text;
        var split = new StringBuilder();
        for (var at = 0; at < text.Length;)
        {
            var length = IsThai(text[at]) ? Math.Min(longest, text.Length - at) : 0;
            while (length > 0 && ((at + length < text.Length && IsMark(text[at + length])) || !words.ContainsKey(text.Substring(at, length))))
                length--;
            if (length == 0)
            {
                // "maaad" is "mad"
                if (at == 0 || text[at] != text[at - 1] || !IsThai(text[at]))
                    split.Append(text[at]);
                at++;
                continue;
            }

            var word = words[text.Substring(at, length)];
            split.Append(' ').Append(word == Particle ? "" : word).Append(' ');
            at += length;
        }

        return split.ToString();
    }

    /// <summary>Thai players call a wolf a dog.</summary>
    public static string WithWolves(string text) => Dog().Replace(text, "หมาป่า");

    /// <summary>Vowels and tones that belong to the letter before them.</summary>
    private static bool IsMark(char letter) => letter is (>= '\u0E30' and <= '\u0E3A') or (>= '\u0E47' and <= '\u0E4E');

    /// <summary>The same letters begin "number" and "to mean", and "a dog or not?" begins like "wolf".</summary>
    [GeneratedRegex("หมา(?!ย|ป่า(?!ว))")]
    private static partial Regex Dog();
}
