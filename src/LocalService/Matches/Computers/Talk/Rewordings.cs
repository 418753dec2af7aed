using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>
/// Says what people write in the plain words that the rest understands: "Bram seems ok" as "Bram seems fine". The rules are those
/// of "talk/reworded.tsv", language by language in the order in which they work, each with a line and what it makes of it.
/// </summary>
internal sealed partial class Rewordings(IEnumerable<string[]> rows, Vocabulary words)
{
    private readonly ILookup<string, (Regex Pattern, string Replacement)> rules = rows
        .ToLookup(static row => row[0], static row => (new Regex(Name().Replace(row[4], @"(?<$1>\w+(?: \w+)??)"), RegexOptions.IgnoreCase | RegexOptions.CultureInvariant), row[3]));

    /// <summary>A line after all rules of a language. What a pattern calls a card has to name one.</summary>
    public string Apply(string language, string line) => rules[language].Aggregate(line, (said, rule) => rule.Pattern.Replace(said, match =>
        match.Groups["card"] is { Success: true } card && words.RoleIn(card.Value.ToLowerInvariant()) == default ? match.Value : match.Result(rule.Replacement)));

    /// <summary>In a pattern, {who} and the like stand for one word or two, as names have them.</summary>
    [GeneratedRegex(@"\{([a-z]+)\}")]
    private static partial Regex Name();
}
