/*
 * Checks which element a press, drag or hovering mouse belongs to, and when a press counts as a
 * click. Some tests ask Pointer.ElementAt directly; the others send taps, drags or single pointer
 * events through a SmallScreen and count what the handlers were told. Events that are pushed take
 * effect in a later frame, so a Pass or Frame has to follow before anything is checked. Several
 * tests guard one balance: the second press of a double click must not hit something that has just
 * appeared or come free, yet quick presses and drags that are meant must still work.
 */
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class PointerTests
{
    /// <summary>
    /// Covers 0 to 400 both ways and is filled, so it catches a press at 100, 100 unless something
    /// above it does.
    /// </summary>
    private const string Left = """<Box name="under" left="0" top="0" size="400" fill="#000000" />""";

    /// <summary>What catches a press at 100, 100.</summary>
    [Theory]
    [InlineData(Left + """<Box name="over" left="50" top="50" size="100" fill="#000000" />""", "over")]
    [InlineData(Left + """<Box name="over" left="50" top="50" size="100" />""", "under")]
    [InlineData(Left + """<Box name="over" left="50" top="50" size="100" touch="true" />""", "over")]
    [InlineData(Left + """<Text name="over" left="50" top="50" text="just words" />""", "under")]
    [InlineData(Left + """<Box name="over" left="50" top="50" size="100" fill="#000000" touch="false" />""", "under")]
    [InlineData(Left + """<Image name="over" left="50" top="50" size="100" fill="glow #FFFFFF" />""", "under")]
    [InlineData(Left + """<Box alpha="0"><Box name="over" left="50" top="50" size="100" fill="#000000" /></Box>""", "under")]
    [InlineData(Left + """<Box name="over" left="50" top="50" size="100" fill="#000000" active="false" />""", "under")]
    [InlineData("""<Box inset="0"><Box name="over" order="1" left="50" top="50" size="100" fill="#000000" /></Box>""" + Left, "over")]
    [InlineData("""<Box inset="0" order="1" touch="false"><Box name="over" order="2" left="50" top="50" size="100" fill="#000000" /></Box><Box inset="0" order="2">""" + Left + "</Box>", "over")]
    [InlineData(Left + """<Box name="over" left="180" top="50" size="100" scale="3" fill="#000000" />""", "over")]
    [InlineData(Left + """<Box name="over" left="0" top="130" width="200" height="20" turn="90" fill="#000000" />""", "over")]
    [InlineData(Left + """<Box left="0" top="0" size="80" clip="true"><Box name="over" left="50" top="50" size="100" fill="#000000" /></Box>""", "under")]
    [InlineData(Left + """<Box left="0" top="0" size="80" clip="x"><Box name="over" left="50" top="50" size="100" fill="#000000" /></Box>""", "under")]
    [InlineData(Left + """<Box left="0" top="0" size="80"><Box name="over" left="50" top="50" size="100" fill="#000000" /></Box>""", "over")]
    public void The_uppermost_element_catches_the_pointer(string template, string name)
    {
        // Some rows need working out. Scaled by 3 about its centre, 180 to 280 becomes 80 to 380
        // and takes in 100. The bar of 200 by 20 has its centre at 100, 140; turned by 90 it
        // reaches from 40 to 240 downwards. A parent of 80 that clips cuts the point off, and one
        // that doesn't clip leaves its child touchable outside its own bounds.
        using var screen = new SmallScreen(template);
        // An order counts beyond the element's own parent: "over" wins against "under" although
        // that comes later in the template. Touch set to false concerns the element itself, and
        // its children can still catch the press.
        Assert.Equal(name, screen.Play.Game.Pointer.ElementAt(new SKPoint(100, 100))?.Object.Name);
    }

    /// <summary>The first click takes so long that the game hears of the second one when it is old.</summary>
    [Fact]
    public void A_double_click_stays_one_over_a_long_frame()
    {
        using var screen = new SmallScreen("""<Button name="it" inset="0" /><Button name="over" inset="0" active="false" />""");
        var clicks = new List<string>();
        screen.Get<Button>("it").Clicked += () =>
        {
            clicks.Add("it");
            screen.Get<Button>("over").Object.SetActive(true);
        };
        screen.Get<Button>("over").Clicked += () => clicks.Add("over");
        var (game, at) = (screen.Play.Game, new SKPoint(100, 100));
        screen.Play.Tap(at);
        // The press carries its own time, 0.1 seconds after the first click, but is handled in a
        // frame of 0.6. Judged by the time of that frame it would look like a new press and hit
        // "over"; judged by its own it is the rest of a double click and is dropped.
        game.Push(new InputEvent.Pointer(PointerPhase.Down, at, game.Real.Time + 0.1));
        game.Push(new InputEvent.Pointer(PointerPhase.Up, at));
        game.Frame(0.6);
        game.Frame(0.1);
        Assert.Equal(["it"], clicks);
    }

    [Fact]
    public void A_press_counts_after_one_that_just_missed()
    {
        using var screen = new SmallScreen("""<Button name="it" left="100" top="50" size="100" />""");
        var clicks = 0;
        screen.Get<Button>("it").Clicked += () => clicks++;
        // The button starts at 100, so this misses it by 4. The next tap follows as fast as a
        // double click but must not be swallowed, since the first one has pressed nothing here.
        screen.Play.Tap(new SKPoint(96, 100));
        screen.Play.Pass(0.15);
        screen.Play.Tap(new SKPoint(110, 100));
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_group_can_let_the_pointer_through()
    {
        using var screen = new SmallScreen(Left + """<Box name="group" inset="0"><Box name="over" inset="0" fill="#000000" /></Box>""");
        // Unlike touch set to false in a template, this takes the children out as well: "over" is
        // filled and on top, and still the press goes to "under".
        screen.Get<Box>("group").BlocksPointer = false;
        Assert.Equal("under", screen.Play.Game.Pointer.ElementAt(new SKPoint(100, 100))?.Object.Name);
    }

    [Fact]
    public void What_stands_high_in_a_screen_stays_below_the_next_popup()
    {
        using var screen = new SmallScreen("""<Box name="high" order="5" inset="0" fill="#000000" />""");
        // A second copy of the same template, so both have an element "high" with order 5.
        var popup = Content.Current.Templates.Make("Screen", screen.Play.Game.Root)!;
        screen.Play.Game.Frame(0);
        Assert.True(screen.Play.Game.Pointer.ElementAt(new SKPoint(100, 100))?.Object.IsIn(popup));
        // Now the popup's element has order 1 against 5 in the screen below. The popup must still
        // win, so orders are not compared between the two.
        popup.Named("high")!.Box!.Order = 1;
        Assert.True(screen.Play.Game.Pointer.ElementAt(new SKPoint(100, 100))?.Object.IsIn(popup));
    }

    /// <summary>A popup that closes at the first press, and whether those that follow, so many seconds apart, reach the button behind it.</summary>
    [Theory]
    [InlineData(0.1, 1, false)]
    [InlineData(1, 1, true)]
    [InlineData(0.1, 10, true)]
    public void The_second_tap_on_a_cross_doesnt_press_what_lies_behind_the_popup(double between, int taps, bool expected)
    {
        using var screen = new SmallScreen("""<Button name="it" inset="0" />""");
        var clicks = 0;
        screen.Get<Button>("it").Clicked += () => clicks++;
        var popup = Content.Current.Templates.Make("Screen", screen.Play.Game.Root)!;
        // Stands for closing: the popup stays where it is but lets the pointer through, which lays
        // the button behind it open.
        popup.Named("it")!.Get<Button>()!.Clicked += () => popup.Box!.BlocksPointer = false;
        screen.Play.Game.Frame(0);
        screen.Play.Tap(new SKPoint(100, 100));
        // One tap after 0.1 seconds is held back and one after a second gets through. Ten quick
        // taps must get through in the end, so the protection may not start anew with each of
        // them.
        for (; taps > 0; taps--)
        {
            screen.Play.Pass(between);
            screen.Play.Tap(new SKPoint(100, 100));
        }

        Assert.Equal(expected, clicks > 0);
    }

    /// <summary>What the first press of a double click brings about: another button in its place, or an answer that fills the same one anew.</summary>
    [Theory]
    [InlineData("other", 0)]
    [InlineData("answer", 0)]
    [InlineData("nothing", 1)]
    public void The_second_press_of_a_double_click_is_meant_for_what_the_first_one_has_met(string brings, int expected)
    {
        using var screen = new SmallScreen("""<Button name="it" inset="0" /><Button name="price" inset="0" active="false" />""");
        var (presses, bought) = (0, 0);
        screen.Get<Button>("price").Clicked += () => bought++;
        screen.Get<Button>("it").Clicked += () =>
        {
            presses++;
            // "price" comes later in the template and fills the same space, so once active it lies
            // over "it". In the other two cases it stays hidden.
            screen.Root.Named("price")!.SetActive(brings == "other");
            if (brings == "answer")
                screen.Play.Game.Pointer.Answer();
        };
        screen.Play.Tap(new SKPoint(100, 100));
        screen.Play.Pass(0.1);
        screen.Play.Tap(new SKPoint(100, 100));
        // The first press always counts, hence the 1 added. The second counts when nothing has
        // changed, and in no case may it buy.
        Assert.Equal((expected + 1, 0), (presses, bought));
    }

    [Fact]
    public void Quick_fingers_scroll_a_list_on_and_on()
    {
        using var screen = new SmallScreen("""<Scroll name="list" inset="0"><Button height="150" /><Button height="150" /><Button height="150" /><Button height="150" /><Box height="9000" /></Scroll>""");
        var list = screen.Get<Scroll>("list");
        // The drags follow each other without a pause and may begin on buttons, so they look much
        // like double clicks. Each one covers 300 and must move the list by more than 200 from
        // where the last one left it.
        for (var (before, drags) = (0f, 0); drags < 3; drags++, before = list.ScrollPosition)
        {
            screen.Play.Drag(new SKPoint(100, 500), new SKPoint(100, 200), 0.1);
            Assert.True(list.ScrollPosition > before + 200, $"drag {drags} from {before} to {list.ScrollPosition}");
        }
    }

    /// <summary>Where the pointer goes after it went down on a button that covers 0 to 200, and whether that is a click.</summary>
    [Theory]
    [InlineData(PointerPhase.Up, 100, true)]
    [InlineData(PointerPhase.Up, 300, false)]
    [InlineData(PointerPhase.Cancel, 100, false)]
    public void A_press_counts_when_it_is_let_go_on_the_button(PointerPhase phase, float x, bool counts)
    {
        using var screen = new SmallScreen("""<Button name="it" left="0" top="0" size="200" />""");
        var button = screen.Get<Button>("it");
        var clicks = 0;
        button.Clicked += () => clicks++;
        screen.Push(PointerPhase.Down, 100, 100);
        screen.Play.Pass(0.1);
        Assert.True(button.Has("pressed"));
        // Sliding off the button at 200 takes the pressed look away but doesn't give the press up:
        // back at 100 it is pressed again and can still become a click.
        screen.Push(PointerPhase.Move, 300, 100);
        screen.Play.Pass(0.1);
        Assert.False(button.Has("pressed"));
        screen.Push(PointerPhase.Move, x, 100);
        screen.Play.Pass(0.1);
        Assert.Equal(x < 200, button.Has("pressed"));
        // At 100 the button is pressed in both cases, so the phase alone decides: Up clicks,
        // Cancel lets go without one.
        screen.Push(phase, x, 100);
        screen.Play.Pass(0.1);
        Assert.Equal(counts ? 1 : 0, clicks);
        Assert.False(button.Has("pressed"));
    }

    [Fact]
    public void What_stands_in_something_disabled_is_out_of_use_and_still_covers_what_is_behind()
    {
        using var screen = new SmallScreen("""
            <Button name="behind" left="0" top="0" size="200" />
            <Box name="group" left="0" top="0" size="200"><Button name="it" inset="0"><Image name="icon" inset="0" /></Button></Box>
            """);
        var clicks = new List<string>();
        foreach (var name in (string[])["behind", "it"])
            screen.Get<Button>(name).Clicked += () => clicks.Add(name);
        // the picture in a button belongs to it
        screen.Play.Tap(new SKPoint(100, 100));
        screen.Get<Box>("group").Interactable = false;
        // Neither button is told: "it" is disabled through its group, and "behind" must not get
        // what the group covers.
        screen.Play.Tap(new SKPoint(100, 100));
        Assert.Equal(["it"], clicks);
        // code may press it all the same
        screen.Get<Button>("it").Click();
        Assert.Equal(["it", "it"], clicks);
    }

    [Fact]
    public void A_drag_that_begins_on_a_button_scrolls_and_doesnt_click()
    {
        using var screen = new SmallScreen("""<Scroll name="list" inset="0"><Button name="it" height="400" /><Box height="4000" /></Scroll>""");
        var clicks = 0;
        screen.Get<Button>("it").Clicked += () => clicks++;
        // The finger goes up by 100, which moves the list on. The press began on the button, but
        // the drag takes it over and no click follows.
        screen.Play.Drag(new SKPoint(100, 300), new SKPoint(100, 200));
        Assert.True(screen.Get<Scroll>("list").ScrollPosition > 50);

        // one that is moved about itself isn't pressed either, but can be afterwards
        screen.Get<Button>("it").Dragged += static _ => { };
        screen.Play.Drag(new SKPoint(100, 200), new SKPoint(100, 100));
        Assert.Equal(0, clicks);
        // Shows that the drag has left nothing behind that blocks a later press. The button is 400
        // high, so it is still at 100 if the list has moved by less than 300.
        screen.Play.Tap(new SKPoint(100, 100));
        Assert.Equal(1, clicks);
    }

    /// <summary>A row that scrolls across, in a page that scrolls down: each takes the drags in its own direction.</summary>
    [Theory]
    [InlineData(-200, 20, true, false)]
    [InlineData(20, -200, false, true)]
    public void A_drag_goes_to_the_area_of_its_direction(float x, float y, bool row, bool page)
    {
        using var screen = new SmallScreen("""
            <Scroll name="page" inset="0">
              <Scroll name="row" direction="across" height="400"><Box fill="#000000" width="3000" height="400" /></Scroll>
              <Box height="4000" />
            </Scroll>
            """);
        // Begins at 300, inside the row of 400, so both areas could take the drag. The longer way
        // of 200 decides, and the 20 the other way must not move the second area.
        screen.Play.Drag(new SKPoint(500, 300), new SKPoint(500 + x, 300 + y));
        Assert.Equal(row, screen.Get<Scroll>("row").ScrollPosition > 50);
        Assert.Equal(page, screen.Get<Scroll>("page").ScrollPosition > 50);
    }

    [Fact]
    public void An_element_that_listens_gets_the_drag_with_its_press_point_and_can_pass_it_on()
    {
        using var screen = new SmallScreen("""<Scroll name="list" inset="0"><Box name="bubble" height="400" fill="#000000" /><Box height="4000" /></Scroll>""");
        var bubble = screen.Get<Box>("bubble");
        var list = screen.Get<Scroll>("list");
        PointerEvent? last = null;
        // The box listens for drags, so the list gets none by itself. Beginning, movement and end
        // are all handed on to let it scroll as if it had been dragged directly.
        bubble.DragBegan += list.OnBeginDrag;
        bubble.Dragged += list.OnDrag;
        bubble.DragEnded += drag =>
        {
            last = drag;
            list.OnEndDrag(drag);
        };
        screen.Play.Drag(new SKPoint(100, 300), new SKPoint(100, 200));
        Assert.True(list.ScrollPosition > 50);
        Assert.Equal(new SKPoint(100, 300), last?.PressedAt);
        // code of the game counts from the lower left
        Assert.Equal(new SKPoint(100, 1720), last?.WorldPosition);
    }

    [Fact]
    public void What_a_mouse_would_press_lights_up()
    {
        using var screen = new SmallScreen("""
            <Button name="it" left="0" top="0" size="200" /><Button name="off" left="200" top="0" size="200" enabled="false" /><Field name="write" left="400" top="0" width="200" height="200" />
            <Box name="cover" left="0" top="0" size="200" fill="#000000" active="false" />
            """);
        var game = screen.Play.Game;
        // Without a mouse a pointer that moves over the button lights nothing up, so a finger
        // leaves no hover behind.
        Assert.Equal((false, PointerShape.Arrow), Over(100));
        game.Platform = new Mouse();
        Assert.Equal((true, PointerShape.Hand), Over(100));
        Assert.Equal((false, PointerShape.Arrow), Over(300));
        Assert.Equal((false, PointerShape.Text), Over(500));
        // Brings the mouse back onto the button, so that there is a hover to lose when the cover
        // appears.
        Over(100);
        // something comes between them while the mouse rests
        screen.Root.Named("cover")!.SetActive(true);
        // No movement is sent here: the passing frames alone must notice that something else now
        // lies under the mouse.
        screen.Play.Pass(0.3);
        Assert.Equal((false, PointerShape.Arrow), (screen.Get<Button>("it").Has("hover"), game.Platform.PointerShape));

        (bool, PointerShape) Over(float x)
        {
            screen.Push(PointerPhase.Move, x, 100);
            // The move is handled in this frame, so hover and shape are read after it.
            game.Frame(TestGame.Step);
            return (screen.Get<Button>("it").Has("hover"), game.Platform.PointerShape);
        }
    }

    /// <summary>
    /// A platform that reports a pointer, which is all that the hover test needs to tell a mouse
    /// from a finger.
    /// </summary>
    private sealed class Mouse : Platform
    {
        public Mouse() => HasPointer = true;
    }
}
