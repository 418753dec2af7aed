/*
 * Checks on which page a Pages element comes to rest after a drag, a Reveal or some time of its
 * own. Open puts three pages into a view 600 wide; the middle one is only 500 wide, so a test can
 * see that pages are centred. Each test lets time pass before it looks, because turning a page
 * takes a while.
 */
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class PagesTests
{
    private static SmallScreen Open(string words) =>
        new($"""<Pages name="it" left="0" top="0" width="600" height="200" {words}><Box name="a" fill="#400000" /><Box name="b" width="500" fill="#004000" /><Box name="c" fill="#000040" /></Pages>""");

    /// <summary>Drags, and the page on which it comes to rest.</summary>
    [Theory]
    [InlineData("", 0, -400, 1, 1)]
    [InlineData("", 0, -60, 0.05, 1)]
    [InlineData("", 0, -60, 1, 0)]
    [InlineData("", 0, 300, 0.2, 0)]
    [InlineData("", 2, -300, 0.2, 2)]
    [InlineData("""loop="true" """, 0, 300, 0.2, 2)]
    [InlineData("""loop="true" """, 2, -300, 0.2, 0)]
    public void It_comes_to_rest_on_a_page(string words, int from, float way, double seconds, int page)
    {
        using var screen = Open(words);
        var pages = screen.Get<Pages>("it");
        pages.Page = from;
        // Listening begins after the starting page is set, so only what the drag causes is written
        // down.
        var told = new List<int>();
        pages.PageChanged += told.Add;
        screen.Play.Drag(new SKPoint(300, 100), new SKPoint(300 + way, 100), seconds);
        screen.Play.Pass(1);
        Assert.Equal(page, pages.Page);
        Assert.Equal(page == from ? [] : [page], told);
        var shown = screen.Get<Box>("abc"[page].ToString());
        // The middle of the page must meet the middle of the view, which also holds for the
        // narrower page b.
        Assert.Equal(300, shown.ToScreen(new SKPoint(shown.Frame.Width / 2, 0)).X, 0.5f);
    }

    [Fact]
    public void It_turns_to_the_page_of_what_is_wanted_in_sight()
    {
        using var screen = Open("");
        var (pages, last) = (screen.Get<Pages>("it"), screen.Get<Box>("c"));
        pages.Reveal(last);
        screen.Play.Pass(1);
        Assert.Equal((2, 0), (pages.Page, last.ToScreen(default).X));

        // and stays there when it is in sight already
        pages.Reveal(last);
        screen.Play.Pass(1);
        Assert.Equal(0, last.ToScreen(default).X);
    }

    [Fact]
    public void It_turns_by_itself_unless_somebody_holds_it()
    {
        using var screen = Open("""every="5" """);
        var pages = screen.Get<Pages>("it");
        var told = new List<int>();
        pages.PageChanged += told.Add;
        screen.Play.Pass(17);
        // Turns at 5, 10 and 15 seconds, and after the last page comes the first, even without
        // loop.
        Assert.Equal([1, 2, 0], told);
        screen.Push(PointerPhase.Down, 100, 100);
        // The next turn would be due within these nine seconds, but the pointer is still down.
        screen.Play.Pass(9);
        Assert.Equal(3, told.Count);
    }
}
