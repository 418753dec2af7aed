using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>By what lines are told apart: their words, what stands beside what, and groups of letters, each hashed to a number.</summary>
internal static partial class Marks
{
    public const int Count = 1 << 16;

    /// <summary>
    /// Behind a word that <paramref name="denies"/>, all marks are others up to the next comma: "isn't the wolf" has little in
    /// common with "is the wolf".
    /// </summary>
    public static int[] Of(string line, Regex denies)
    {
        var (marks, lead) = (new HashSet<int>(), "");
        (string Lead, string Word)[] words = [.. line.Split([',', ';', ':', '.', '!', '?']).SelectMany(part => Lead(part, denies))];
        for (var at = 0; at < words.Length; at++)
        {
            (lead, var marked) = words[at];
            var word = Plain(marked);
            if (IsThai(word[0]))
            {
                AddGroups(word, 2, 4);
            }
            else
            {
                Add("w" + word);
                if (word != marked)
                    Add("m" + marked);
                AddGroups($"<{word}>", 4, 4);
                Add($"p{(at == 0 ? "" : Plain(words[at - 1].Word))} {word}");
                if (at > 1)
                    Add($"g{Plain(words[at - 2].Word)} {word}");
            }
        }

        Add("e" + (words.Length > 0 ? Plain(words[^1].Word) : line.Trim()));
        lead = "";
        if (line.Contains('?'))
            Add("?");
        return [.. marks];

        void AddGroups(string word, int least, int most)
        {
            for (var length = least; length <= most; length++)
                for (var from = 0; from + length <= word.Length; from++)
                    Add("l" + word.Substring(from, length));
        }

        // FNV-1a: string.GetHashCode differs from start to start
        void Add(string mark)
        {
            var hash = 2166136261u;
            foreach (var letter in lead + mark)
                hash = unchecked((hash ^ letter) * 16777619);
            marks.Add((int)((hash ^ (hash >> 16)) % Count));
        }
    }

    private static IEnumerable<(string Lead, string Word)> Lead(string part, Regex denies)
    {
        var lead = "";

        // Thai sets no blank behind a "not"
        foreach (var word in WordsOf(part).SelectMany(word => denies.Replace(word, "$0 ").Split(' ', StringSplitOptions.RemoveEmptyEntries)))
        {
            yield return (lead, word);
            lead = denies.IsMatch(Plain(word)) ? "!" : lead;
        }
    }

    /// <summary>What two lines have in common that say the same word for word; those without words are told apart by their signs.</summary>
    public static string KeyOf(string line) => string.Join(' ', WordsOf(line)) is { Length: > 0 } words ? words : line.Trim();

    public static bool IsThai(char letter) => letter is >= '\u0E00' and <= '\u0E7F';

    /// <summary>A word without its marks, as it is typed on a keyboard that has none.</summary>
    public static string Plain(string word) => word.All(char.IsAscii) || word.Any(IsThai) ? word
        : string.Concat(word.Normalize(NormalizationForm.FormD)
            .Where(static letter => CharUnicodeInfo.GetUnicodeCategory(letter) != UnicodeCategory.NonSpacingMark))
            .Replace('đ', 'd').Replace('Đ', 'D').Normalize();

    public static IEnumerable<string> WordsOf(string line) =>
        Word().Matches(Drawn().Replace(line.ToLowerInvariant(), "$1$1")).Select(static word => word.Value.Replace("'", "").Replace("’", ""));

    [GeneratedRegex(@"[@#]|[\p{IsThai}]+|(?![\p{IsThai}])[\p{L}\p{N}](?:[\p{L}\p{M}\p{N}'’-[\p{IsThai}]])*")]
    private static partial Regex Word();

    /// <summary>"Noooo" is "noo".</summary>
    [GeneratedRegex(@"(\p{L})\1{2,}")]
    private static partial Regex Drawn();
}
