/*
 * Text components are tested on a whole screen, from the template to the pixels. A SmallScreen
 * gives each test its own content, and a frame has to pass after a text, the language or a touch
 * has changed before the result is looked at. Checks then read the layout, ask for links at
 * points, or look for the brightest pixel of a picture.
 */
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class TextTests
{
    [Fact]
    public void Everything_that_shows_follows_the_language_but_for_names()
    {
        using var screen = new SmallScreen(
            """<Column inset="0"><Text name="key" text="HELLO" /><Text name="label" text="Play" /><Text name="name" text="x" /></Column>""",
            files: [("texts/en.tsv", "HELLO\tHello"), ("texts/vi.tsv", "HELLO\tXin chào nhé"), ("texts/labels.vi.tsv", "Play\tChơi ngay bây giờ\nRose\tHoa hồng")]);
        var texts = Content.Current.Texts;
        // "Rose" has a translation in the list of labels, so only Literal keeps this name as it
        // is.
        screen.Get<Text>("name").Value = Markup.Literal("Rose");
        screen.Play.Pass(0.02);
        var before = Widths();
        texts.Use("vi");
        screen.Play.Pass(0.02);
        var after = Widths();
        Assert.Equal(["Xin chào nhé", "Chơi ngay bây giờ", "Rose"], new[] { "key", "label", "name" }.Select(name => Markup.Strip(screen.Get<Text>(name).Layout.Text)));
        Assert.True(after[0] > before[0] && after[1] > before[1]);
        Assert.Equal(before[2], after[2]);

        float[] Widths() => [.. new[] { "key", "label", "name" }.Select(name => screen.Get<Text>(name).Layout.Width)];
    }

    [Theory]
    [InlineData("left", 60)]
    [InlineData("center", 540)]
    [InlineData("right", 1020)]
    public void A_link_is_found_where_it_shows(string align, float x)
    {
        using var screen = new SmallScreen($"""<Text name="it" left="0" right="0" top="100" height="200" font="60" textAlign="{align}" rich="true" text="x" />""");
        var text = screen.Get<Text>("it");
        text.Value = "<link=\"shop\">tap here</link>";
        screen.Play.Pass(0.02);
        // The box reaches from 100 to 300 and the line stands in its middle. A point at 110 is
        // still within the box but above the letters, and the last point is at the side where no
        // text stands.
        Assert.Equal("shop", text.LinkAt(new SKPoint(x, 200)));
        Assert.Null(text.LinkAt(new SKPoint(x, 110)));
        Assert.Null(text.LinkAt(new SKPoint(align == "left" ? 1000 : 10, 200)));
    }

    [Fact]
    public void A_tap_follows_a_link_also_where_the_text_scrolls()
    {
        // The box of 4000 is higher than the screen of 1920, so there is something to scroll and a
        // touch could also be a drag.
        using var screen = new SmallScreen("""<Scroll inset="0"><Text name="it" font="60" textAlign="left" rich="true" text="x" /><Box height="4000" /></Scroll>""");
        var text = screen.Get<Text>("it");
        text.Value = "<link=\"shop\">tap here</link>";
        var followed = new List<string>();
        text.LinkClicked += followed.Add;
        screen.Play.Pass(0.02);
        Tap(1000);
        Assert.Empty(followed);
        Tap(60);
        Assert.Equal(["shop"], followed);

        void Tap(float x)
        {
            // Down and up at the same point make a tap and no drag. Both are only queued until the
            // frame passes.
            screen.Push(PointerPhase.Down, x, 40);
            screen.Push(PointerPhase.Up, x, 40);
            screen.Play.Pass(0.02);
        }
    }

    [Fact]
    public void Transparent_text_keeps_its_room_and_pictures_stand_among_letters()
    {
        using var screen = new SmallScreen(
            """<Text name="it" left="0" top="0" font="100" rich="true" text="x" />""",
            files: [("art/moon.svg", """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 10 10"><rect width="10" height="10" fill="#00FF00"/></svg>""")]);
        var text = screen.Get<Text>("it");
        text.Value = "Hidden";
        screen.Play.Pass(0.02);
        var width = text.Frame.Width;
        text.Value = "<color=#00000000>Hidden</color>";
        screen.Play.Pass(0.02);
        Assert.Equal(width, text.Frame.Width);
        // Black means that nothing was drawn, although the width shows that the letters still take
        // their room.
        Assert.Equal(SKColors.Black, Brightest(screen, new SKRectI(0, 0, 200, 60)));
        text.Value = "<sprite name=\"moon\">";
        screen.Play.Pass(0.02);
        Assert.Equal(new SKColor(0, 255, 0), Brightest(screen, new SKRectI(0, 0, 200, 60)));
    }

    /// <summary>
    /// The search starts from black and takes only what is brighter, so black comes back if nothing
    /// shows. The part has to lie within the picture.
    /// </summary>
    private static SKColor Brightest(SmallScreen screen, SKRectI part)
    {
        using var picture = screen.Play.Picture();
        using var pixels = Pictures.Copy(picture);
        var found = SKColors.Black;
        for (var y = part.Top; y < part.Bottom; y++)
            for (var x = part.Left; x < part.Right; x++)
                if (pixels.GetPixel(x, y) is var color && color.Red + color.Green + color.Blue > found.Red + found.Green + found.Blue)
                    found = color;
        return found;
    }
}
