using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>
/// Says what people write in the plain words that the rest understands: "Bram seems ok" as "Bram seems fine". The rules are those
/// of "talk/reworded.tsv", stage by stage in the order in which they work, each with a line and what it makes of it.
/// In a pattern, {a}, {b} and {c} are players, {me} is the speaker's own number, {card} has to name a card, and {who} and the
/// like stand for one word or two, as names have them. "¿" begins a question that is told as a statement, until it is turned round.
/// </summary>
internal sealed partial class Rewordings(IEnumerable<string[]> rows, Vocabulary words)
{
    /// <summary>While the rules work, the speaker's number and each mention of a player are single letters that nobody writes.</summary>
    private const char Me = 'ꀀ';
    private const char FirstMention = 'ꀁ';

    /// <summary>The stage of the same name for Vietnamese that was typed without its marks.</summary>
    public const string Unmarked = " unmarked";

    private readonly ILookup<string, (Regex Pattern, string Replacement)> rules = rows.SelectMany(static row => row[0] is "home" or "vi" or "players" ? [row, [row[0] + Unmarked, .. row[1..3], row[0] == "home" ? row[3] : WithoutMarks(row[3]), WithoutMarks(row[4])]] : new[] { row })
        .ToLookup(static row => row[0], static row => (ToPattern(row[4]), row[3].Replace("{", "${")));

    /// <summary>A line after all rules of a stage. Only where the company is given does a pattern find its players.</summary>
    public string Apply(string stage, string line, Company? company = null)
    {
        // a name is only found where it stands first, until that is a letter
        var mentions = new List<string>();
        while (company?.Mentions(line) is { Length: > 0 } players)
        {
            var next = line.Length;
            foreach (var player in players.Reverse())
            {
                if (player.End > next)
                    continue;
                next = player.At;
                mentions.Add(line[player.At..player.End]);
                line = $"{line[..player.At]}{(char)(FirstMention + mentions.Count - 1)}{line[player.End..]}";
            }
        }

        var own = $"{company?.Speaker + 1}";
        if (own.Length > 0)
            line = Number().Replace(line, number => number.Value == own ? $"{Me}" : number.Value);
        foreach (var (pattern, replacement) in rules[stage])
            line = pattern.Replace(line, match => match.Groups["card"] is { Success: true } card && words.RoleIn(card.Value.ToLowerInvariant()) == default ? match.Value : match.Result(replacement));
        return mentions.Index().Aggregate(line.Replace($"{Me}", own), static (said, mention) => said.Replace($"{(char)(FirstMention + mention.Index)}", mention.Item));
    }

    private static Regex ToPattern(string written) => new(Piece().Replace(written, static piece => $"(?<{piece.Groups[1]}>{piece.Value switch
    {
        "{me}" => "ꀀ",
        "{a}" or "{b}" or "{c}" => "[ꀁ-ꁿ]",
        _ => @"\w+(?: \w+)??",
    }})"), RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

    private static string WithoutMarks(string pattern) =>
        string.Concat(pattern.Replace('đ', 'd').Normalize(NormalizationForm.FormD).Where(static letter => CharUnicodeInfo.GetUnicodeCategory(letter) != UnicodeCategory.NonSpacingMark));

    [GeneratedRegex(@"\{([a-z]+)\}")]
    private static partial Regex Piece();

    [GeneratedRegex(@"\d+")]
    private static partial Regex Number();
}
