using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>Mends words in which somebody has slipped by one letter: the names of players and roles, as in "bodygaurd", and what is often said, as in "sucpect".</summary>
internal sealed partial class Spelling(IEnumerable<string> roles, IEnumerable<string> spoken)
{
    /// <summary>Shorter words are too much like others, such as "witch" and "watch".</summary>
    private const int ShortestRole = 7;
    private const int ShortestName = 5;

    /// <summary>In shorter names only two letters that have changed places are a slip.</summary>
    private const int ShortestSwapped = 3;

    private const int ShortestWord = 4;

    /// <summary>What is said less often may be a slip itself.</summary>
    private const int Often = 4;

    /// <summary>How often each word is said.</summary>
    private readonly Dictionary<string, int> common = spoken.SelectMany(line => Word().Matches(line)).CountBy(static word => word.Value).ToDictionary();

    private readonly string[] roles = [.. Words(roles, ShortestRole)];

    public string Correct(string line, IReadOnlyList<string> names)
    {
        var called = names.Select(name => name.Split(' ')[^1]);
        string[] players = [.. Words(called, ShortestName)];
        string[] brief = [.. Words(called, ShortestSwapped).Except(players)];
        return Word().Replace(line, word =>
        {
            var written = word.Value.ToLowerInvariant();
            if (written.Length is >= ShortestSwapped and < ShortestName && !brief.Contains(written) && !common.ContainsKey(written) && brief.FirstOrDefault(meant => IsSwapped(written, meant)) is { } name)
                return name;
            return written.Length < ShortestName - 1 || roles.Contains(written) || players.Contains(written) ? word.Value
                // "silence" and "village" are no slips for a Silencer and a Villager
                : players.Concat(common.GetValueOrDefault(written) >= Often ? [] : roles).FirstOrDefault(meant => meant[0] == written[0] && IsSlip(written, meant)) ?? word.Value;
        });
    }

    /// <summary>Mends English words that nobody knows, unless they are written like a name.</summary>
    public string CorrectEnglish(string line, IReadOnlyList<string> names)
    {
        string[] players = [.. Words(names.Select(Vocabulary.WithoutMarks), 1)];
        line = Word().Replace(line, word => Stretched().IsMatch(word.Value) && !IsCommon(word.Value.ToLowerInvariant())
            ? new[] { "$1", "$1$1" }.Select(letters => Stretched().Replace(word.Value, letters)).FirstOrDefault(meant => IsCommon(meant.ToLowerInvariant()), word.Value) : word.Value);
        return Word().Replace(line, word => word.Length < ShortestWord || IsCommon(word.Value.ToLowerInvariant()) || (word.Index > 0 && char.IsUpper(word.Value[0]) && !word.Value.All(char.IsUpper)) || players.Contains(word.Value.ToLowerInvariant()) ? word.Value
            : common.Where(known => known.Value >= Often && known.Key.Length >= ShortestWord && known.Key[0] == char.ToLowerInvariant(word.Value[0]) && IsSlip(word.Value.ToLowerInvariant(), known.Key)).OrderByDescending(static known => known.Value).Select(static known => known.Key).FirstOrDefault(word.Value));
    }

    private bool IsCommon(string word) => common.ContainsKey(word) || (word[^1] == 's' && common.ContainsKey(word[..^1]));

    private static IEnumerable<string> Words(IEnumerable<string> texts, int shortest) =>
        texts.SelectMany(text => text.Split(' ')).Where(word => word.Length >= shortest && word.All(char.IsAsciiLetter)).Select(word => word.ToLowerInvariant()).Distinct();

    /// <summary>Whether one letter is missing, too many or wrong, or two have changed places. A plural is no slip.</summary>
    public static bool IsSlip(string written, string meant)
    {
        if (written == meant + "s" || Math.Abs(written.Length - meant.Length) > 1)
            return false;
        var same = written.Zip(meant).TakeWhile(pair => pair.First == pair.Second).Count();
        var (rest, wanted) = (written[same..], meant[same..]);
        return rest.Length > wanted.Length ? rest[1..] == wanted
            : rest.Length < wanted.Length ? rest == wanted[1..]
            : rest.Length > 0 && (rest[1..] == wanted[1..] || (rest.Length > 1 && rest[0] == wanted[1] && rest[1] == wanted[0] && rest[2..] == wanted[2..]));
    }

    /// <summary>Whether two letters behind the first one have changed places.</summary>
    private static bool IsSwapped(string written, string meant) => written.Length == meant.Length && written[0] == meant[0] && written != meant && IsSlip(written, meant) && written.Order().SequenceEqual(meant.Order());

    /// <summary>"Sooo" is "so", and "sooon" is "soon".</summary>
    [GeneratedRegex(@"([A-Za-z])\1{2,}", RegexOptions.IgnoreCase)]
    private static partial Regex Stretched();

    [GeneratedRegex("[A-Za-z]+")]
    private static partial Regex Word();
}
