/*
 * Checks where elements come to stand, by writing a small template into a temporary folder,
 * building a TestGame on it and reading the frames after a pass of layout. Make does all of this
 * and keeps the game in a field, so a test calls it before it touches game. xUnit creates the
 * class anew for each case, and Dispose then clears away the game and its folder. In templates y
 * grows downwards, while positions set by code count upwards.
 */
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class LayoutTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("layout").FullName;
    private TestGame? game;

    public void Dispose()
    {
        // The game goes before the folder it was built on. It is still null if a test failed
        // before Make got that far.
        game?.Dispose();
        Directory.Delete(folder, true);
    }

    /// <summary>How many units a window shows: a larger one shows more, but a desktop that shows everything larger doesn't.</summary>
    [Theory]
    [InlineData(1920, 1080, 1, 3413, 1920)]
    [InlineData(3840, 2160, 1, 4181, 2352)]
    [InlineData(3840, 2160, 2, 3413, 1920)]
    [InlineData(1080, 1920, 1, 1080, 1920)]
    [InlineData(900, 2000, 1, 1080, 2400)]
    public void A_window_shows_as_much_as_can_be_read(float wide, float high, float scale, int across, int down)
    {
        Make("<Box />");
        game!.Game.Resize(wide, high, scale);
        // The casts cut off fractions: a window of 1920 x 1080 shows 1920 units from top to
        // bottom, and 1920 * 1920 / 1080 = 3413.3 across counts as 3413. With a scale of 2, 3840 x
        // 2160 comes to the same.
        Assert.Equal((across, down), ((int)game.Game.Canvas.Width, (int)game.Game.Canvas.Height));
    }

    /// <summary>What stands in a box of 400 x 300 at the upper left, and where the element named "it" must be.</summary>
    [Theory]
    [InlineData("""<Box name="it" width="100" height="50" />""", 150, 125, 100, 50)]
    [InlineData("""<Box name="it" left="10" bottom="20" size="50" />""", 10, 230, 50, 50)]
    [InlineData("""<Box name="it" inset="10 20" />""", 20, 10, 360, 280)]
    [InlineData("""<Box name="it" left="0" right="0" maxWidth="200" height="10" />""", 100, 145, 200, 10)]
    [InlineData("""<Box name="it" left="0" right="0" width="50%" height="25%+5" />""", 0, 110, 200, 80)]
    [InlineData("""<Box name="it" x="30" y="-10" size="20" />""", 220, 130, 20, 20)]
    [InlineData("""<Row inset="0" gap="10"><Box size="50" /><Box name="it" grow="1" height="20" /><Box size="40" /></Row>""", 60, 140, 290, 20)]
    [InlineData("""<Row inset="0" align="spread"><Box size="50" /><Box name="it" size="50" /><Box size="50" /></Row>""", 175, 125, 50, 50)]
    [InlineData("""<Row inset="0" gap="10"><Box size="50" active="false" /><Row /><Box name="it" size="50" /></Row>""", 0, 125, 50, 50)]
    [InlineData("""<Column inset="0" padding="10" gap="6"><Box height="20" /><Box name="it" grow="1" /><Box height="30" /></Column>""", 10, 36, 380, 218)]
    [InlineData("""<Column inset="0" valign="bottom"><Box name="it" size="40" /></Column>""", 180, 260, 40, 40)]
    [InlineData("""<Column inset="0" fold="150 180" gap="20"><Box height="90" /><Box height="40" /><Box name="it" height="30" /></Column>""", 210, 60, 180, 30)]
    [InlineData("""<Column inset="0" fold="200 300" gap="20"><Box height="90" /><Box name="it" height="40" /></Column>""", 50, 110, 300, 40)]
    [InlineData("""<Grid inset="0" columns="2" gap="20" align="center"><Box height="50" /><Box height="60" /><Box name="it" height="30" /></Grid>""", 105, 80, 190, 30)]
    [InlineData("""<Box name="it" lip="10 #000000" padding="5" left="0" top="0"><Box size="30" /></Box>""", 0, 0, 40, 50)]
    public void Elements_stand_where_the_template_says(string template, float left, float top, float width, float height)
    {
        // The expected numbers are plain sums. In the first row 50 + 10 = 60 is the left edge, and
        // 400 - 50 - 40 - 2 * 10 = 290 is left to grow. With fold="150 180" two columns of 180 and
        // a gap of 20 make 380, so they begin at 10 and 210, and the third box goes under the
        // shorter column, at 40 + 20 = 60.
        var root = Make(template);
        var it = root.Named("it")!.Box!;
        var corner = it.ToScreen(default);
        // The outer box stands at the corner of the screen, so places on the screen are also
        // places in that box.
        Assert.Equal(SKRect.Create(left, top, width, height), SKRect.Create(corner.X, corner.Y, it.Frame.Width, it.Frame.Height));
    }

    [Fact]
    public void Code_counts_from_the_lower_left_and_upwards()
    {
        var it = Make("""<Box name="it" left="10" bottom="20" size="100" />""").Named("it")!.Box!;
        // anchored to the lower left corner by its middle
        Assert.Equal(new SKPoint(60, 70), it.Position);
        it.Position = new SKPoint(60, 170);
        // The middle is 170 above the lower edge and the box 100 high, so its top is 300 - 170 -
        // 50 = 80 from above.
        Assert.Equal(80, it.Frame.Top);
        // the outer box stands at the upper left of a screen that is 1920 high
        Assert.Equal(new SKPoint(60, 1920 - 130), it.WorldPosition);
        it.WorldPosition = new SKPoint(200, 1800);
        // 1800 is 120 below the top of the screen, and half the height less gives 70.
        Assert.Equal(SKRect.Create(150, 70, 100, 100), it.Frame);
        it.Stretch();
        game!.Game.Frame(0);
        Assert.Equal(SKRect.Create(0, 0, 400, 300), it.Frame);
        // Moves the upper right corner 30 to the left and 40 down. The SKRect constructor below
        // takes right and bottom, not a width and a height.
        it.OffsetMax = new SKPoint(-30, -40);
        game.Game.Frame(0);
        Assert.Equal(new SKRect(0, 40, 370, 300), it.Frame);
    }

    [Fact]
    public void What_code_adds_to_what_code_has_just_made_gets_its_styles_and_its_place()
    {
        var place = new SceneObject("place", Make("<Box />")).Add<Box>();
        var inner = new SceneObject("inner", place.Object).Add<Box>();
        // Written only after the box was added by code, so no template has had a part in its
        // width.
        inner.Write("width", "30");
        game!.Game.Frame(0);
        Assert.Equal(30, inner.Frame.Width);
    }

    /// <summary>
    /// Puts the template into a box of 400 x 300 and returns that outer box, already laid out. Call
    /// it once in a test: a second call would replace game, and Dispose reaches only the last one.
    /// </summary>
    private SceneObject Make(string template)
    {
        Directory.CreateDirectory(Path.Combine(folder, "templates/all"));
        File.WriteAllText(Path.Combine(folder, "templates/all/It.xml"), $"""<Box left="0" top="0" width="400" height="300">{template}</Box>""");
        File.WriteAllText(Path.Combine(folder, "styles.xml"), "<Styles />");
        game = new TestGame(folder);
        var made = Content.Current.Templates.Make("It", game.Game.Root)!;
        game.Game.Frame(0);
        // A mistake noted while the content was read ends the test here, before it can show up as
        // a puzzling number.
        Assert.Empty(Content.Current.Mistakes.All);
        return made;
    }
}
