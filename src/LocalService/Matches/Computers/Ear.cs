using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>
/// Understands what people write, well enough for a village: whom they name, whether they doubt or trust, and which
/// role they claim. Words come from "talk/words.tsv", role names from "talk/roles.tsv", in all languages at once.
/// </summary>
internal sealed class Ear
{
    private readonly Dictionary<string, Regex> words;
    private readonly (RoleCode Role, Regex Name)[] roles;

    public Ear(string dataFolder)
    {
        words = Regulars.ReadTable(Path.Combine(dataFolder, "talk", "words.tsv")).ToDictionary(row => row[0], row => Any(row[1].Split('|')));
        roles = [.. Regulars.ReadTable(Path.Combine(dataFolder, "talk", "roles.tsv"))
            .Select(row => (Enum.Parse<RoleCode>(row[0]), Any(row.Skip(1))))
            .OrderByDescending(role => role.Item2.ToString().Length)];
    }

    /// <summary>What a line means to the players of a match, whose names are given seat by seat.</summary>
    public Remark Understand(string line, IReadOnlyList<string> names, int speaker)
    {
        var text = line.ToLowerInvariant();
        var seat = FindSeat(text, names, speaker);
        var role = roles.FirstOrDefault(role => role.Name.IsMatch(text)).Role;
        bool Has(string kind) => words[kind].IsMatch(text);

        if (role != default && seat < 0 && Has("IAm") && !Has("Not"))
        {
            return new Remark(Topic.Claims, Role: role);
        }

        if (role != default && seat >= 0 && !text.Contains('?') && !Has("Not"))
        {
            return new Remark(Topic.Found, seat, role);
        }

        if (seat >= 0)
        {
            var topic = text.Contains('?') ? Topic.Asks
                : Has("Doubt") || Has("Vote") ? (Has("Not") ? Topic.Trusts : Has("Vote") ? Topic.CallsForVote : Topic.Suspects)
                : Has("Trust") ? (Has("Not") ? Topic.Suspects : Topic.Trusts)
                : Has("Greeting") ? Topic.Greets
                : Has("Thanks") ? Topic.Thanks
                : Topic.SmallTalk;
            return new Remark(topic, seat);
        }

        return new Remark(Has("Greeting") ? Topic.Greets : Has("Thanks") ? Topic.Thanks : Topic.SmallTalk);
    }

    /// <summary>The first player whom a line names, by seat number or by name; -1 when it names nobody but the speaker.</summary>
    private static int FindSeat(string text, IReadOnlyList<string> names, int speaker)
    {
        foreach (System.Text.RegularExpressions.Match number in Regex.Matches(text, @"(?<![\d.,])\d{1,2}(?![\d.,]*\d)"))
        {
            if (int.Parse(number.Value, CultureInfo.InvariantCulture) - 1 is var seat && seat >= 0 && seat < names.Count && seat != speaker)
            {
                return seat;
            }
        }

        return Enumerable.Range(0, names.Count).FirstOrDefault(seat => seat != speaker && names[seat].Length > 1
            && Any([names[seat].ToLowerInvariant()]).IsMatch(text), -1);
    }

    /// <summary>Whole words only; Thai has no blanks between words, so there any place will do.</summary>
    private static Regex Any(IEnumerable<string> options) => new(
        string.Join('|', options.Select(option => option.ToLowerInvariant()).Select(option => option.Any(letter => letter is >= '\u0E00' and <= '\u0E7F')
            ? Regex.Escape(option)
            : $@"(?<!\w){Regex.Escape(option)}s?(?!\w)")),
        RegexOptions.CultureInvariant, TimeSpan.FromMilliseconds(100));
}
