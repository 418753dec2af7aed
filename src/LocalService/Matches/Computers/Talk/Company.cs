using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>Somebody whom a text names, and where.</summary>
internal readonly record struct Named(int Seat, int At, int Length)
{
    public int End => At + Length;
}

/// <summary>The players of a match, seat by seat, as a line of one of them can name them: whoever speaks never names himself.</summary>
internal sealed partial class Company(Vocabulary words, IReadOnlyList<string> names, int speaker)
{
    public int Speaker => speaker;

    public string NameOf(int seat) => names[seat].ToLowerInvariant();

    /// <summary>All players whom a text names, by seat number or by name, in its order.</summary>
    public Named[] In(string text) => [.. Mentions(text).DistinctBy(static found => found.Seat)];

    /// <summary>The same with all numbers, also of players who are named before them.</summary>
    public Named[] Mentions(string text)
    {
        text = text.ToLowerInvariant();
        var numbers = Number().Matches(text).Where(number => !IsCount(text[..number.Index].TrimEnd(), text[(number.Index + number.Length)..].TrimStart()))
            .Select(static number => new Named(int.Parse(number.Value, CultureInfo.InvariantCulture) - 1, number.Index, number.Length));
        Named[] called = [.. names.Index().Where(static name => name.Item.Length > 1).Select(name => words.FindName(text, name.Item) is { } word ? new Named(name.Index, word.At, word.Text.Length) : new Named(-1, 0, 0)).Where(static found => found.Seat >= 0)];

        // "Jonas" is whoever is called just so, and not Brother Jonas
        var named = called.Where(found => !called.Any(other => other.Seat != found.Seat && other.At < found.End && found.At < other.End && (other.Length, -names[other.Seat].Length).CompareTo((found.Length, -names[found.Seat].Length)) > 0));

        // and the "2" of "Max2" names nobody else
        return [.. numbers.Where(number => !called.Any(name => name.At < number.At && name.End >= number.End)).Concat(named).Where(found => found.Seat >= 0 && found.Seat < names.Count && found.Seat != speaker).OrderBy(static found => found.At)];
    }

    public bool IsNamedIn(string text) => Without(text) != text.Trim(' ', ',', '.', '!', ':');

    /// <summary>A text without the names of the players, also of whoever speaks.</summary>
    public string Without(string text) =>
        names.Where(static name => name.Length > 1).Aggregate(text, (rest, name) => words.WithoutName(rest, name)).Trim(' ', ',', '.', '!', ':');

    /// <summary>Whether a number between two texts names nobody, as in "there are 2 Seers", "2 Seers!" and "in night 2".</summary>
    private bool IsCount(string before, string after) => words.Ends(before, "Nth") || words.Begins(after, "Many") || words.FindRoles(after).Any(static role => role.Name is { At: 0, Text: [.., 's'] })
        || (words.Ends(before, "Count") && (words.Begins(after, "Evil") || words.FindRoles(after).Any(static role => role.Name.At == 0)));

    /// <summary>"2,3" are two players, but "2.5" and "12,000" are none, and neither are "day 2" and "w8".</summary>
    [GeneratedRegex(@"(?<!\b(?:w|gr|gn|m|h|l|b|sk)|\d|\d\.|\d,(?=\d{3})|<|(?:^|\s)[:;=]|\b(?:day|night|round|level|ngày|đêm) )\d{1,2}(?!\d|\.\d|,\d{3}|(?!s\b)[a-z%])")]
    private static partial Regex Number();
}
