/*
 * Tests Scroll with a view of 400 on a page of 1000, so positions run from 0 to 600 unless a test
 * adds content or changes the height. The tests drag, turn the wheel, press keys or set the
 * position, let time pass through screen.Play, and read where the view stands. Positions beyond
 * the ends occur only while it is pulled, and NormalizedPosition.Y counts the other way, from 1 at
 * the top to 0 at the end.
 */
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class ScrollTests
{
    /// <summary>A view of 400 on something 1000 long.</summary>
    private static SmallScreen Open(string words, string more = "") =>
        new($"""<Scroll name="it" left="0" top="0" width="400" height="400" {words}><Box name="page" height="1000" fill="#202020" />{more}</Scroll>""");

    [Fact]
    public void Pulled_beyond_its_end_it_springs_back()
    {
        using var screen = Open("");
        var scroll = screen.Get<Scroll>("it");
        screen.Push(PointerPhase.Down, 100, 50);
        // The finger goes 300 down from the upper end. In steps, with a frame for each, the pull
        // grows as it would under a hand.
        for (var y = 50; y <= 350; y += 30)
        {
            screen.Push(PointerPhase.Move, 100, y);
            screen.Play.Game.Frame(0.016);
        }

        // the further, the less it follows
        Assert.InRange(scroll.ScrollPosition, -250, -60);
        // Above 1 means beyond the upper end.
        Assert.True(scroll.NormalizedPosition.Y > 1);
        Assert.True(scroll.IsScrolling);
        screen.Push(PointerPhase.Up, 100, 350);
        screen.Play.Pass(1);
        Assert.Equal(0, scroll.ScrollPosition);
        Assert.False(scroll.IsScrolling);
    }

    [Fact]
    public void Without_elastic_it_stops_at_its_end()
    {
        using var screen = Open("""elastic="none" """);
        var scroll = screen.Get<Scroll>("it");
        var positions = new List<float>();
        // Collects every position on the way, not just the last, so that even a short overshoot
        // would show in the smallest or largest value.
        scroll.Scrolled += () => positions.Add(scroll.ScrollPosition);
        screen.Play.Drag(new SKPoint(100, 350), new SKPoint(100, 50), 0.1);
        screen.Play.Pass(2);
        screen.Play.Drag(new SKPoint(100, 50), new SKPoint(100, 350), 0.1);
        screen.Play.Pass(2);
        Assert.Equal((0, 600), (positions.Min(), positions.Max()));
    }

    /// <summary>How far it runs on after a quick drag, by the share of the speed that is left after a second.</summary>
    [Theory]
    [InlineData("0.5", 1300, 6000)]
    [InlineData("0.001", 50, 700)]
    public void It_runs_on_after_a_drag(string slow, float least, float most)
    {
        // The long box keeps the end out of reach, so only the slowing down can stop the movement.
        using var screen = Open($"""slow="{slow}" """, """<Box height="20000" />""");
        var scroll = screen.Get<Scroll>("it");
        // 300 units in 0.15 seconds are about 2000 a second. With a share s left after each second
        // the way is 2000 / ln(1/s): about 2900 for 0.5 and 290 for 0.001. The bounds are wide, as
        // the speed at release is only roughly known.
        screen.Play.Drag(new SKPoint(100, 380), new SKPoint(100, 80), 0.15);
        var released = scroll.ScrollPosition;
        screen.Play.Pass(12);
        Assert.InRange(scroll.ScrollPosition - released, least, most);
        Assert.False(scroll.IsScrolling);
    }

    [Fact]
    public void The_wheel_scrolls_what_is_under_it_and_can_pull_at_the_end()
    {
        using var screen = Open("""wheel="150" """, """<Scroll name="inner" direction="across" height="100"><Box width="900" height="100" /></Scroll>""");
        var scroll = screen.Get<Scroll>("it");
        screen.Wheel(100, 100, -2);
        screen.Play.Pass(1);
        Assert.Equal(300, scroll.ScrollPosition, 0.5f);
        // up and down belong to the page, also over something that scrolls across
        scroll.ScrollPosition = 700;
        // The end is now at 700, because the inner view adds 100. There it lies at 300 to 400 on
        // the screen, so the pointer at 380 is over it.
        screen.Wheel(100, 380, -1);
        screen.Play.Pass(0.05);
        Assert.Equal(0, screen.Get<Scroll>("inner").ScrollPosition);
        // Below 0 means pulled beyond the lower end; a second later it has sprung back.
        Assert.True(scroll.NormalizedPosition.Y < 0);
        screen.Play.Pass(1);
        Assert.Equal(700, scroll.ScrollPosition, 0.5f);
    }

    /// <summary>Pages with buttons of their own would stand between two of them.</summary>
    [Fact]
    public void What_no_hand_can_drag_is_left_alone_by_wheel_and_keys_too()
    {
        using var screen = Open("", """<Scroll name="pages" drag="false" height="600"><Box height="900" fill="#202020" /></Scroll>""");
        var (scroll, pages) = (screen.Get<Scroll>("it"), screen.Get<Scroll>("pages"));
        scroll.ScrollPosition = 1000;
        // At 1000 the inner view begins at the upper edge, so the pointer is over it. It has 300
        // of its own to scroll, yet wheel and key must both go to the outer one, which can reach
        // 1200.
        screen.Wheel(100, 100, 1);
        screen.Play.Pass(1);
        screen.Play.Press(Key.PageDown);
        screen.Play.Pass(1);
        Assert.Equal((1160, 0), (MathF.Round(scroll.ScrollPosition), pages.ScrollPosition));
    }

    [Fact]
    public void One_that_begins_at_its_end_follows_what_is_added_until_somebody_reads_above()
    {
        using var screen = Open("""valign="bottom" """);
        var scroll = screen.Get<Scroll>("it");
        Assert.Equal(600, scroll.ScrollPosition);
        // The view stood at its end, 600, so it goes along to the new end at 1200 - 400 = 800.
        screen.Get<Box>("page").Height = 1200;
        screen.Play.Game.Frame(0.01);
        Assert.Equal(800, scroll.ScrollPosition);
        // Away from the end the position is kept, however much is added.
        scroll.ScrollPosition = 300;
        screen.Get<Box>("page").Height = 1500;
        screen.Play.Game.Frame(0.01);
        Assert.Equal(300, scroll.ScrollPosition);
        screen.Get<Box>("page").Height = 100;
        screen.Play.Game.Frame(0.01);
        Assert.Equal(0, scroll.ScrollPosition);
        // what is shorter than the view stands at its lower edge
        Assert.Equal(300, screen.Get<Box>("page").ToScreen(default).Y);
    }

    [Fact]
    public void The_bar_takes_room_only_while_needed_and_can_be_dragged()
    {
        using var screen = Open("""scrollbar="true" """);
        var scroll = screen.Get<Scroll>("it");
        var page = screen.Get<Box>("page");
        // The bar takes 36 of the 400.
        Assert.Equal(364, page.Frame.Width);
        screen.Play.Drag(new SKPoint(390, 30), new SKPoint(390, 400));
        Assert.Equal(600, scroll.ScrollPosition);
        // beside the thumb it comes to the pointer
        screen.Play.Tap(new SKPoint(390, 200));
        // 200 is the middle of the bar, so the view goes to about half of 600.
        Assert.Equal(300, scroll.ScrollPosition, 10f);
        // Now everything fits into the view, so the bar goes and gives its room back to the page.
        page.Height = 300;
        screen.Play.Game.Frame(0.01);
        Assert.Equal(400, page.Frame.Width);
    }

    [Fact]
    public void Edges_are_soft_only_where_there_is_more()
    {
        using var screen = Open("""soft="40" """);
        var scroll = screen.Get<Scroll>("it");
        // The soft edge grows with what is hidden behind it: 5 units past the start it is 20 high,
        // further on the full 40, and at 600 nothing is left below, so that side is 0.
        foreach (var (position, top, bottom) in ((float, float, float)[])[(0, 0, 40), (5, 20, 40), (300, 40, 40), (600, 40, 0)])
        {
            scroll.ScrollPosition = position;
            Assert.Equal(new Sides(top, 0, bottom, 0), scroll.SoftNow);
        }
    }
}
