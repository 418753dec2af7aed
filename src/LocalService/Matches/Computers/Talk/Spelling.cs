using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>Mends the names of players and roles in which somebody has slipped by one letter, as in "bodygaurd".</summary>
internal sealed partial class Spelling(IEnumerable<string> roles)
{
    /// <summary>Shorter words are too much like others, such as "witch" and "watch".</summary>
    private const int ShortestRole = 7;
    private const int ShortestName = 5;

    private readonly string[] roles = [.. Words(roles, ShortestRole)];

    public string Correct(string line, IReadOnlyList<string> names)
    {
        string[] players = [.. Words(names.Select(name => name.Split(' ')[^1]), ShortestName)];
        return Word().Replace(line, word =>
        {
            var written = word.Value.ToLowerInvariant();
            return written.Length < ShortestName - 1 || roles.Contains(written) || players.Contains(written) ? word.Value
                : players.Concat(roles).FirstOrDefault(meant => meant[0] == written[0] && IsSlip(written, meant)) ?? word.Value;
        });
    }

    private static IEnumerable<string> Words(IEnumerable<string> texts, int shortest) =>
        texts.SelectMany(text => text.Split(' ')).Where(word => word.Length >= shortest && word.All(char.IsAsciiLetter)).Select(word => word.ToLowerInvariant()).Distinct();

    /// <summary>Whether one letter is missing, too many or wrong, or two have changed places. A plural is no slip.</summary>
    private static bool IsSlip(string written, string meant)
    {
        if (written == meant + "s" || written == "village" || Math.Abs(written.Length - meant.Length) > 1)
            return false;
        var same = written.Zip(meant).TakeWhile(pair => pair.First == pair.Second).Count();
        var (rest, wanted) = (written[same..], meant[same..]);
        return rest.Length > wanted.Length ? rest[1..] == wanted
            : rest.Length < wanted.Length ? rest == wanted[1..]
            : rest.Length > 0 && (rest[1..] == wanted[1..] || (rest.Length > 1 && rest[0] == wanted[1] && rest[1] == wanted[0] && rest[2..] == wanted[2..]));
    }

    [GeneratedRegex("[A-Za-z]+")]
    private static partial Regex Word();
}
