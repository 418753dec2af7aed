using System.Collections.Concurrent;

namespace Duskhollow.LocalService;

/// <summary>
/// What computer players say in one language, from "talk/&lt;language&gt;.tsv": a line for an occasion, spoken by everybody
/// of a mood or by one character alone. {seat} and {other} stand for players, {name} for a player whom a number wouldn't
/// fit, {role} for the name of a role, {a role} for the name with its article, {deed} for what its card says, {n} for a number.
/// </summary>
internal sealed partial class Phrasebook
{
    private readonly string language;
    private readonly Func<string, Phrasebook> shelf;
    private readonly Dictionary<(Occasion, string), string[]> lines;
    private readonly Dictionary<RoleCode, string> roles;

    /// <summary>What may follow on a line when somebody takes it up.</summary>
    private readonly Dictionary<string, string> sequels;

    /// <summary>All words that stand in capitals within a line, and never in small letters, as "I" does.</summary>
    private readonly Lazy<HashSet<string>> capitals;

    /// <summary>In how many lines each word stands that isn't very short.</summary>
    private readonly Lazy<Dictionary<string, int>> uses;

    /// <summary>Sets blanks between the words of Thai lines, which have none.</summary>
    private readonly ThaiWords? thai;

    /// <summary>In so many lines of the book a remarkable word may stand.</summary>
    private const int SeldomUsed = 8;

    /// <summary>What stands in more lines is no thing, but a word like "why".</summary>
    private const int OftenUsed = 30;

    /// <summary>Whatever is no longer is seldom a thing in English, but in Vietnamese and Thai most things are.</summary>
    private const int ShortWord = 3;

    /// <summary>What the card of each role says, as the game shows it, sentence by sentence.</summary>
    private readonly Dictionary<RoleCode, string[]> deeds;

    /// <summary>What else a card says is only told while it fits into a line.</summary>
    private const int LongestDeed = 110;

    public string Language => language;

    public Phrasebook(string dataFolder, string language)
        : this(dataFolder, language, new ConcurrentDictionary<string, Phrasebook>())
    {
    }

    private Phrasebook(string dataFolder, string language, ConcurrentDictionary<string, Phrasebook> shelf)
    {
        this.language = language;
        this.shelf = other => shelf.GetOrAdd(other, name => new Phrasebook(dataFolder, name, shelf));
        thai = language == "th" ? new ThaiWords(File.ReadLines(Path.Combine(dataFolder, "texts", "words.th.txt")).Select(static word => new[] { word, "" })) : null;
        string[][] rows = [.. TableFile.Read(Path.Combine(dataFolder, "talk", language + ".tsv"))];
        sequels = rows.Where(static row => row.Length > 3).ToDictionary(static row => row[2], static row => row[3]);
        lines = rows.GroupBy(row => (Enum.Parse<Occasion>(row[0]), row[1].ToLowerInvariant()), row => row[2])
            .ToDictionary(group => group.Key, group => group.ToArray());
        capitals = new(() =>
        {
            string[] words = [.. lines.Values.SelectMany(static said => said).SelectMany(static line => InnerWord().Matches(line).Select(static word => word.Value))];
            return [.. words.Where(static word => char.IsUpper(word[0])).Except(words.Where(static word => char.IsLower(word[0])).Select(Capital))];
        });
        uses = new(() => lines.Values.SelectMany(static said => said).SelectMany(line => Word().Matches(Apart(line)).Select(static word => Singular(word.Value)).Distinct())
            .GroupBy(static word => word).ToDictionary(static word => word.Key, static word => word.Count()));
        var column = language switch
        {
            "vi" => 2,
            "th" => 3,
            _ => 1,
        };
        roles = TableFile.Read(Path.Combine(dataFolder, "talk", "roles.tsv")).ToDictionary(row => Enum.Parse<RoleCode>(row[0]), row => row[column]);
        var texts = TableFile.Read(Path.Combine(dataFolder, "texts", language + ".tsv")).Where(static row => row is [_, _]).ToDictionary(static row => row[0], static row => row[1]);
deeds = roles.Keys.ToDictionary(static role => role, role => new[] { "_ABILITY", "_RULE_DETAIL" }.SelectMany(part => Sentence().Split(texts[role.ToString().ToUpperInvariant() + part])).ToArray());
    }

    /// <summary>The words of a line that are seldom used here, without a plural's ending: things, mostly, about which one could ask. In a chat <paramref name="between">between matches</paramref> also tea and cake are worth a question, and while they are <paramref name="fresh"/> in a match.</summary>
    public IEnumerable<string> Remarkable(string line, bool between = false, bool fresh = false) =>
        Word().Matches(Apart(line)).Where(word => between || language != "en" || word.Length > ShortWord).Select(static word => Singular(word.Value)).Distinct()
            .Where(word => uses.Value.GetValueOrDefault(word) is > 0 and var lines && lines <= (between || fresh ? OftenUsed : SeldomUsed));

    public bool NamesRole(string line) => roles.Values.Any(role => line.Contains(role, StringComparison.OrdinalIgnoreCase));

    /// <summary>What a card says, or what of it comes nearest to what somebody has <paramref name="asked"/>.</summary>
    private string Deed(RoleCode role, string asked)
    {
        var (said, wanted) = (deeds[role], WordsOf(asked));
        var from = said.Index().MaxBy(sentence => WordsOf(sentence.Item).Count(word => wanted.Any(other => other.StartsWith(word, StringComparison.Ordinal) || word.StartsWith(other, StringComparison.Ordinal)))).Index;
        var to = from + 1;

        // a sentence may go on with the one before it
        while (from > 0 && Fits(from - 1, to))
            from--;
        while (to < said.Length && Fits(from, to + 1))
            to++;
        return string.Join(' ', said[from..to]);

        bool Fits(int first, int end) => said[first..end].Sum(static sentence => sentence.Length) <= LongestDeed;

        // the names of cards and what stands on most of them tell nothing apart
        string[] WordsOf(string text) => [.. Word().Matches(text.ToLowerInvariant()).Select(static word => word.Value).Where(word => !roles.Values.Any(name => name.Split(' ').Contains(Singular(word), StringComparer.OrdinalIgnoreCase)) && deeds.Values.Count(deed => deed.Any(sentence => sentence.Contains(word, StringComparison.OrdinalIgnoreCase))) < deeds.Count / 2)];
    }

    private string Apart(string line) => thai?.Split(line.ToLowerInvariant()) ?? line.ToLowerInvariant();

    private static string Singular(string word) => word.EndsWith('s') ? word[..^1] : word;

    public static string LanguageOn(string? server) => server is "VI" or "TH" ? server.ToLowerInvariant() : "en";

    /// <summary>The same occasions in another language, for somebody who asks in it.</summary>
    public Phrasebook In(string other) => other == language ? this : shelf(other);

    /// <summary>What a character could say now: the own lines twice as often as those of the mood. What speaks of voices and microphones is only for matches in which people talk <paramref name="aloud"/>.</summary>
    public IEnumerable<string> For(Occasion occasion, Regular speaker, bool aloud = false)
    {
        var own = Of(occasion, speaker.Key, aloud);

        // a baker has no other trade
        return IsOfTrade(occasion) && own.Length > 0 ? own : [.. own, .. own, .. Of(occasion, speaker.Mood.ToString(), aloud), .. Of(occasion, "any", aloud)];
    }

    private static bool IsOfTrade(Occasion occasion) => occasion is Occasion.TellsTrade or Occasion.TellsDish;

    /// <summary>What anybody could say whose own words are used up: the lines of all moods, but of no single character.</summary>
    public IEnumerable<string> ForAnybody(Occasion occasion, bool aloud = false) => Enum.GetNames<Mood>().Prepend("any").SelectMany(who => Of(occasion, who, aloud));

    /// <summary>
    /// What a character says where people talk on and on: something that nobody has <paramref name="said"/> yet, if need be in
    /// the words of others, and when all is used up, what was said longest ago.
    /// </summary>
    public string Fresh(Occasion occasion, Regular speaker, IReadOnlyList<string> said)
    {
        string[] own = [.. For(occasion, speaker)];
        string[] unsaid = [.. own.Where(line => LastSaid(line) < 0)];

        // a baker has no other trade
        if (unsaid.Length == 0 && !IsOfTrade(occasion))
            unsaid = [.. ForAnybody(occasion).Where(line => LastSaid(line) < 0)];
        return unsaid.Length > 0 ? unsaid[Random.Shared.Next(unsaid.Length)] : own.MinBy(LastSaid)!;

        int LastSaid(string line) => said.Index().Where(earlier => IsSaid(line, earlier.Item)).Select(static earlier => earlier.Index).LastOrDefault(-1);
    }

    /// <summary>Whether a text is this line, whomever it names.</summary>
    private static bool IsSaid(string line, string text)
    {
        string[] parts = [.. Gap().Split(line).Select(static part => part.Trim())];
        var at = 0;
        foreach (var part in parts)
            at = at < 0 || text.IndexOf(part, at, StringComparison.OrdinalIgnoreCase) is not (>= 0 and var found) ? -1 : found + part.Length;
        return parts.Length == 1 ? text == line : at >= 0 && text.EndsWith(parts[^1], StringComparison.OrdinalIgnoreCase);
    }

    [System.Text.RegularExpressions.GeneratedRegex("{[^}]*}")]
    private static partial System.Text.RegularExpressions.Regex Gap();

    private string[] Of(Occasion occasion, string who, bool aloud) => lines.GetValueOrDefault((occasion, who.ToLowerInvariant()), []) is var said && aloud ? [.. said, .. Of(occasion, who + " aloud", aloud: false)] : said;

    /// <summary>What whoever has said a line adds to it when somebody takes it up; null when that was all.</summary>
    public string? SequelTo(string line) => sequels.GetValueOrDefault(line);

    /// <summary>A player by his seat, such as "number 7".</summary>
    public string Number(int seat) => lines[(Occasion.Number, "any")][0].Replace("{n}", (seat + 1).ToString(System.Globalization.CultureInfo.InvariantCulture));
}
