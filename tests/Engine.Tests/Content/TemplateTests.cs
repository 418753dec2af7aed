/*
 * Writes small XML templates into a temporary content folder, starts a TestGame on it and checks
 * what comes of them. Component fields are filled by name, mistakes are told with file and line,
 * and a page that is already open takes over a saved change. Write puts down one template and Load
 * starts the game, so what a test needs at first is written before Load. Later writes are noticed
 * by a ContentWatcher, which has to be asked with Look.
 */
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class TemplateTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("templates").FullName;
    private TestGame? game;

    /// <summary>
    /// The game goes first, since it was started on the folder that is deleted next. It is still
    /// null when a test failed before Load.
    /// </summary>
    public void Dispose()
    {
        game?.Dispose();
        Directory.Delete(folder, true);
    }

    public enum Part
    {
        Hat,
        Boots,
    }

    /// <summary>
    /// Parts are found by the name of the field and plain values by the attribute of Set; the
    /// optional field may stay null without a mistake.
    /// </summary>
    public sealed class Counter : Component
    {
        [FromTemplate] public Text title = null!;
        [FromTemplate] public Text[] stars = [];
        [FromTemplate] public Dictionary<Part, Box> skins = [];
        [FromTemplate] public Pattern<Badge> badge = null!;
        [FromTemplate(Optional = true)] public Button? missing;
        [FromTemplate] public float speed = 1;
        [FromTemplate] public SKColor light;
        [FromTemplate] public Part mode;
    }

    public sealed class Badge : Component
    {
        [FromTemplate] public Text title = null!;
    }

    /// <summary>
    /// Its field isn't optional and no template here has such a part, so using it must give a
    /// mistake.
    /// </summary>
    public sealed class Lost : Component
    {
        [FromTemplate] public Button nowhere = null!;
    }

    [Fact]
    public void Fields_get_the_parts_and_values_of_their_names()
    {
        // This inner title bears the same name as the one in Counter and comes before it there, so
        // a search that looked into Badge would find the wrong one.
        Write("Badge", """<Box component="Badge"><Text name="title" text="inner" /></Box>""");
        Write("Counter", """
            <Column component="Counter">
              <Set speed="2.5" light="Gold/50" mode="Boots" />
              <Badge name="first" /><Badge name="badge" pattern="true" />
              <Text name="title" text="outer" />
              <Text name="stars[]" text="one" /><Text name="stars[]" text="two" />
              <Box name="skins[Boots]" /><Box name="skins[Hat]" />
            </Column>
            """);
        var counter = Load().Templates.Make("Counter", game!.Game.Root)!.Get<Counter>()!;
        Assert.Equal("outer", counter.title.Value);
        Assert.Equal(["one", "two"], counter.stars.Select(static star => star.Value));
        // The key in brackets picks the entry of the dictionary and isn't part of the object's
        // name.
        Assert.Equal("skins", counter.skins[Part.Hat].Object.Name);
        Assert.Null(counter.missing);
        // Gold/50 is Gold at 50 percent: half of 255 is 127.5, which comes out as 128.
        Assert.Equal((2.5f, Part.Boots, 128), (counter.speed, counter.mode, counter.light.Alpha));
        // a template with a component of its own keeps its names to itself, also in each copy
        Assert.Equal("inner", counter.badge.Copy(counter.Object).title.Value);
        Assert.Empty(Content.Current.Mistakes.All);
    }

    [Theory]
    [InlineData("""<Box><Bix /></Box>""", 1, "Bix")]
    [InlineData("""<Box wdth="3" />""", 1, "wdth")]
    [InlineData("""<Box width="3px" />""", 1, "3px")]
    [InlineData("""<Box size="84 84" />""", 1, "one number")]
    [InlineData("<Box>\n  <Text color=\"Mauve\" /></Box>", 2, "Mauve")]
    [InlineData("""<Button style="loud" />""", 1, "loud")]
    [InlineData("""<Image sprite="unicorn" />""", 1, "unicorn")]
    [InlineData("""<Text text="NO_SUCH_KEY" />""", 1, "NO_SUCH_KEY")]
    [InlineData("""<Box open="hop" />""", 1, "hop")]
    [InlineData("""<Box component="Lost" />""", 1, "nowhere")]
    [InlineData("""<Piece />""", 1, "size")]
    [InlineData("<Box>\n<Text></Box>", 2, "Text")]
    [InlineData("""<Box><Wrong /></Box>""", 1, "itself")]
    public void A_mistake_is_told_with_its_place(string template, int line, string word)
    {
        // Piece needs a size, which has no default. The case that uses it without one must be
        // blamed on Wrong.xml and not on Piece.xml.
        Write("Piece", """<Box width="{size}"><Param name="size" /></Box>""");
        Write("Wrong", template);
        var mistakes = Load().Templates.CheckAll();
        var mistake = Assert.Single(mistakes, mistake => mistake.File == "Wrong.xml");
        Assert.Equal(line, mistake.Line);
        Assert.Contains(word, mistake.Reason);
    }

    [Fact]
    public void A_saved_template_shows_at_once()
    {
        // The word that Page hands over must outlast each saving of Page, so the sign has to read
        // "own" and never fall back to "plain".
        Write("Sign", """<Row><Param name="word" default="plain" /><Text name="sign" text="{word}" /></Row>""");
        Write("Page", """<Column><Box name="moved" /><Text name="title" text="old" /><Box name="bar" height="10" /><Sign word="own" /></Column>""");
        var page = Load().Templates.Make("Page", game!.Game.Root)!;
        // An element that has left the page must not keep the page from taking over a new
        // template.
        page.Named("moved")!.SetParent(game.Game.Root);
        game.Pass(0.1);
        using var watcher = new ContentWatcher(Content.Current);
        var mistakes = new List<Mistake>();
        watcher.Mistaken += mistakes.Add;
        // The second round shows that a page already renewed can be renewed again.
        foreach (var (title, height) in new[] { ("new", 40), ("newer", 50) })
        {
            Write("Page", $"""<Column><Box name="moved" /><Text name="title" text="{title}" /><Box name="bar" height="{height}" /><Sign word="own" /></Column>""");
            game.Until(() =>
            {
                watcher.Look();
                return page.Named("title")!.Get<Text>()!.Value == title;
            }, "the new text shows");
            Assert.Equal(height, page.Named("bar")!.Box!.Size.Height, 2);
            Assert.Equal("own", page.Named("sign")!.Get<Text>()!.Value);
        }

        Write("Page", """<Column><Text colour="red" /></Column>""");
        game.Until(() =>
        {
            watcher.Look();
            return mistakes.Count > 0;
        }, "the mistake is told");
        Assert.Contains("colour", mistakes[0].Reason);
    }

    private void Write(string key, string template)
    {
        Directory.CreateDirectory(Path.Combine(folder, "templates/all"));
        File.WriteAllText(Path.Combine(folder, $"templates/all/{key}.xml"), template);
    }

    private Content Load()
    {
        File.WriteAllText(Path.Combine(folder, "styles.xml"), """<Styles><Color name="Gold" value="#FFC53D" /><Button style="small" height="88" /></Styles>""");
        game = new TestGame(folder);
        // Makes the components nested in this class known by name, so that a template can ask for
        // Counter, Badge or Lost.
        Content.Current.Components.Add(typeof(TemplateTests).Assembly);
        return Content.Current;
    }
}
