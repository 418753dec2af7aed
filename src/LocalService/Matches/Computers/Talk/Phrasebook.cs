using System.Collections.Concurrent;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>
/// What computer players say in one language, from "talk/en.tsv" and the like: section by section, by their mood or who they
/// are. Sections are named like an <see cref="Occasion"/>, or like the kind of small talk that they answer. In a line, {seat}
/// and {other} stand for players, {name} for a player whom a number wouldn't fit, {role} for the name of a role, {a role} for
/// the name with its article, {deed} for what its card says, {n} for a number.
/// </summary>
internal sealed partial class Phrasebook
{
    /// <summary>What some names begin with.</summary>
    public static readonly string[] Titles = ["Old", "Sir", "Grandma", "Captain", "Judge", "Doctor", "Brother"];

    /// <summary>What else a card says is only told while it fits into a line.</summary>
    private const int LongestDeed = 160;

    private readonly string language;
    private readonly Func<string, Phrasebook> shelf;
    private readonly Dictionary<(string Section, string Who), string[]> lines;
    private readonly Dictionary<RoleCode, string> roles;

    /// <summary>What the card of each role says, as the game shows it.</summary>
    private readonly Dictionary<RoleCode, string> deeds;

    /// <summary>All words that stand in capitals within a line, and never in small letters, as "I" does.</summary>
    private readonly Lazy<HashSet<string>> capitals;

    public Phrasebook(string dataFolder, string language)
        : this(dataFolder, language, new ConcurrentDictionary<string, Phrasebook>())
    {
    }

    private Phrasebook(string dataFolder, string language, ConcurrentDictionary<string, Phrasebook> shelf)
    {
        this.language = language;
        this.shelf = other => shelf.GetOrAdd(other, name => new Phrasebook(dataFolder, name, shelf));
        string[][] rows = [.. TableFile.Read(Path.Combine(dataFolder, "talk", language + ".tsv"))];

        // what somebody adds to a line is a section that bears its words
        lines = rows.Select(static row => (Section: row[0], Who: row[1].ToLowerInvariant(), Line: row[2]))
            .Concat(rows.Where(static row => row.Length > 3).Select(static row => (Section: row[2], Who: Anybody, Line: row[3])))
            .GroupBy(static row => (row.Section, row.Who), static row => row.Line)
            .ToDictionary(static group => group.Key, static group => group.ToArray());
        capitals = new(() =>
        {
            string[] words =
            [
                .. lines.Values.SelectMany(static said => said)
                    .SelectMany(static line => InnerWord().Matches(line).Select(static word => word.Value)),
            ];
            return [.. words.Where(static word => char.IsUpper(word[0])).Except(words.Where(static word => char.IsLower(word[0])).Select(Capital))];
        });
        var column = language switch
        {
            "vi" => 2,
            "th" => 3,
            _ => 1,
        };
        roles = TableFile.Read(Path.Combine(dataFolder, "talk", "roles.tsv")).ToDictionary(static row => Enum.Parse<RoleCode>(row[0]), row => row[column]);
        var texts = TableFile.Read(Path.Combine(dataFolder, "texts", language + ".tsv"))
            .Where(static row => row is [_, _]).ToDictionary(static row => row[0], static row => row[1]);
        deeds = roles.Keys.ToDictionary(static role => role, role =>
            Shorten($"{texts[role.ToString().ToUpperInvariant() + "_ABILITY"]} {texts[role.ToString().ToUpperInvariant() + "_RULE_DETAIL"]}"));
    }

    private const string Anybody = "any";

    public static string LanguageOn(string? server) => server is "VI" or "TH" ? server.ToLowerInvariant() : "en";

    /// <summary>The same sections in another language, for somebody who asks in it.</summary>
    public Phrasebook In(string other) => other == language ? this : shelf(other);

    /// <summary>
    /// What a character could say now: the own lines twice as often as those of the mood. What speaks of voices and microphones
    /// is only for matches in which people talk <paramref name="aloud"/>.
    /// </summary>
    public IEnumerable<string> For(string section, Regular speaker, bool aloud = false)
    {
        var own = Of(section, speaker.Key, aloud);
        return [.. own, .. own, .. Of(section, speaker.Mood.ToString(), aloud), .. Of(section, Anybody, aloud)];
    }

    public IEnumerable<string> For(Occasion occasion, Regular speaker, bool aloud = false) => For(occasion.ToString(), speaker, aloud);

    /// <summary>What anybody could say whose own words are used up: the lines of all moods, but of no single character.</summary>
    public IEnumerable<string> ForAnybody(string section, bool aloud = false) =>
        Enum.GetNames<Mood>().Prepend(Anybody).SelectMany(who => Of(section, who, aloud));

    private string[] Of(string section, string who, bool aloud) =>
        lines.GetValueOrDefault((section, who.ToLowerInvariant()), []) is var said && aloud
            ? [.. said, .. Of(section, who + " aloud", aloud: false)]
            : said;

    /// <summary>Whether somebody who has said a line has more to say when another one takes it up.</summary>
    public bool GoesOn(string line) => lines.ContainsKey((line, Anybody));

    /// <summary>A player by his seat, such as "number 7".</summary>
    public string Number(int seat) => lines[(nameof(Number), Anybody)][0].Replace("{n}", (seat + 1).ToString(CultureInfo.InvariantCulture));

    /// <summary>Whether a line speaks to one other, and not to all.</summary>
    public bool SaysYou(string line) => lines[("You", Anybody)].Any(word => Says(
        lines[("Everybody", Anybody)].Aggregate(line, static (rest, all) => rest.Replace(all, "", StringComparison.OrdinalIgnoreCase)),
        word));

    private static bool Says(string line, string word) =>
        Marks.IsThai(word[0]) ? line.Contains(word) : Regex.IsMatch(line, $@"\b{word}\b", RegexOptions.IgnoreCase);

    private static string Shorten(string text)
    {
        var said = Sentence().Split(text);
        var length = 0;
        return string.Join(' ', said.TakeWhile((sentence, at) => (length += sentence.Length) <= LongestDeed || at == 0));
    }

    [GeneratedRegex(@"(?<=[.!?]) ")]
    private static partial Regex Sentence();
}
