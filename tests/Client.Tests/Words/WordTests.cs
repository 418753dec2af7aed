using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Duskhollow.Client.Tests.Words;

/// <summary>Walks through everything that the game says, and everything that asks for words.</summary>
public sealed partial class WordTests
{
    private static readonly string[] languages = ["en", "vi", "th"];

    // only developers see these
    private static readonly string[] workshops = ["Kit", "ScreenConsole", "ServerPanel", "GameBugReport", "DeveloperMenu", "OlderBoardPopup", "TrialPopup"];

    private static readonly string[] spoken = ["text", "placeholder", "title", "about"];

    private static string Texts => Path.Combine(ContentFolder.Find(), "texts");

    [Fact]
    public void Every_language_says_everything_with_the_same_gaps()
    {
        var tables = languages.Select(static language => Table(language + ".tsv")).ToList();
        var odd = tables[0].Keys.Union(tables[1].Keys).Union(tables[2].Keys)
            .Where(key => tables.Select(table => table.TryGetValue(key, out var text) ? string.Join(' ', Gaps().Matches(text).Select(static gap => gap.Value).Order()) : "missing").Distinct().Count() > 1);
        Assert.Empty(odd);
    }

    [Fact]
    public void No_code_asks_for_words_that_nobody_wrote()
    {
        var known = Table("en.tsv");
        var sources = Path.Combine(ContentFolder.Find(), "..", "src", "Client");
        var asked = Directory.EnumerateFiles(sources, "*.cs", SearchOption.AllDirectories).SelectMany(static file => Asked().Matches(File.ReadAllText(file)).Select(static call => call.Groups[1].Value)).ToHashSet();
        Assert.True(asked.Count > 100);
        Assert.Empty(asked.Except(known.Keys));
    }

    /// <summary>A match tells a player alone what he has done and learned. Whoever watches him hears it, too, and has done nothing.</summary>
    [Fact]
    public void What_a_player_has_done_is_told_of_him_to_those_who_watch()
    {
        var known = Table("en.tsv");
        var told = known.Where(static text => text.Key.StartsWith("SERVER_MESSAGE_", StringComparison.Ordinal) || text.Key.StartsWith("LEARNED_", StringComparison.Ordinal) || text.Key.EndsWith(".watched", StringComparison.Ordinal))
            .Select(static text => text.Key.Replace(".watched", "")).Distinct().ToList();
        Assert.True(told.Count > 20);
        Assert.DoesNotContain(told, key => !known.TryGetValue(key, out var own) || ToPlayer().IsMatch(known.GetValueOrDefault(key + ".watched", own)));
    }

    [Fact]
    public void Every_word_on_a_screen_is_translated()
    {
        var known = Table("en.tsv");
        var (vietnamese, thai) = (Table("labels.vi.tsv"), Table("labels.th.tsv"));
        var missing = Directory.EnumerateFiles(Path.Combine(ContentFolder.Find(), "templates"), "*.xml", SearchOption.AllDirectories)
            .Where(static file => !workshops.Contains(Path.GetFileNameWithoutExtension(file)))
            .SelectMany(static file => Words(XElement.Load(file)))
            // only what stands in capitals is a key
            .Where(word => (word.Any(char.IsLower) || !known.ContainsKey(word)) && !(vietnamese.ContainsKey(word) && thai.ContainsKey(word)));
        Assert.Empty(missing.Distinct());
    }

    /// <summary>The names of clothes stand in the service's data.</summary>
    [Fact]
    public void Clothes_are_named_in_every_language()
    {
        var data = Path.Combine(ContentFolder.Find(), "..", "src", "LocalService", "data");
        var names = File.ReadLines(Path.Combine(data, "skins.tsv")).Skip(1).Select(static line => line.Split('\t')[5]).ToList();
        Assert.NotEmpty(names);
        Assert.Empty(names.Except(Table("labels.vi.tsv").Keys.Intersect(Table("labels.th.tsv").Keys)));

        // the box of newcomers' gifts says that it's the first match and the third
        var matches = JsonNode.Parse(File.ReadAllText(Path.Combine(data, "service", "economy.json")))!["start"]!["clothes_after_matches"]!.AsObject();
        Assert.Equal(["1", "3"], matches.Select(static match => match.Key));
    }

    // names of people and things in the code aren't words
    private static IEnumerable<string> Words(XElement element) => element.Name == "Preview" || element.Name == "Param" ? [] :
        element.Attributes().Where(static attribute => spoken.Contains(attribute.Name.LocalName) && Word().IsMatch(attribute.Value)).Select(static attribute => attribute.Value)
            .Concat(element.Elements().SelectMany(Words));

    private static Dictionary<string, string> Table(string file) => File.ReadLines(Path.Combine(Texts, file))
        .Select(static line => line.Split('\t', 2)).Where(static line => line.Length == 2).ToDictionary(static line => line[0], static line => line[1]);

    [GeneratedRegex(@"\{[^}]*\}")]
    private static partial Regex Gaps();

    [GeneratedRegex("""GetLocalize\("([^"{]+)"\)""")]
    private static partial Regex Asked();

    [GeneratedRegex(@"\byou(?!r friend)", RegexOptions.IgnoreCase)]
    private static partial Regex ToPlayer();

    // not a gap, not the name of a field, and more than a letter
    [GeneratedRegex(@"^(?!\{|_|txt|label)(?=.*\p{L}\p{L})")]
    private static partial Regex Word();
}
