/*
 * Checks who gets a key: a listener that a popup has registered, the field that has the keyboard,
 * a button reached with Tab, or an area that scrolls. The tests build a SmallScreen from a
 * template, press keys through screen.Play and compare what listeners or elements have recorded. A
 * listener's answer steers the search: true ends it, false lets the key go on to the next one.
 * Desk takes the platform's place where a test must know whether text input is switched on.
 */
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class KeyboardTests
{
    [Fact]
    public void A_closed_popup_that_had_asked_for_keys_leaves_the_memory()
    {
        using var screen = new SmallScreen("""<Box name="popup" />""");
        var popup = Close(screen);
        // Gives the game time to let go of the destroyed popup before the collection shows whether
        // anything still holds it.
        screen.Play.Pass(0.1);
        GC.Collect();
        Assert.False(popup.IsAlive);

        // nothing in the test's own frame may hold on to it
        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference Close(SmallScreen screen)
        {
            var popup = screen.Get<Box>("popup");
            // The lambda captures nothing, so it can't keep the popup alive itself; what is tested
            // is the reference handed to Listen.
            screen.Play.Game.Keyboard.Listen(Key.Escape, popup, static () => true);
            popup.Object.DestroyNow();
            return new WeakReference(popup);
        }
    }

    [Fact]
    public void Text_without_a_field_finds_its_way_as_long_as_somebody_wants_it()
    {
        using var screen = new SmallScreen("""<Box name="match" /><Field name="chat" width="400" height="100" />""");
        var desk = new Desk();
        // Set before anybody listens for text, so that Desk hears of the start.
        screen.Play.Game.Platform = desk;
        var chat = screen.Get<Field>("chat");
        // The answer names the field that gets the text, and null drops it: the space is lost, H
        // goes to chat, and the value ends as "Hi" without a call to Focus.
        screen.Play.Game.Keyboard.ListenForText(screen.Get<Box>("match"), text => text == " " ? null : chat);
        screen.Play.Type(" ");
        screen.Play.Type("H");
        screen.Play.Type("i");
        Assert.Equal("Hi", chat.Value);
        screen.Play.Press(Key.Escape);
        // Escape doesn't end the typing while the match still listens. Destroying its element
        // does, once time has passed.
        Assert.True(desk.IsTyping);
        screen.Get<Box>("match").Object.DestroyNow();
        screen.Play.Pass(0.1);
        Assert.False(desk.IsTyping);
    }

    [Fact]
    public void Escape_goes_to_the_last_who_asked_and_is_active()
    {
        using var screen = new SmallScreen("""<Box name="menu" /><Box name="popup" /><Box name="notice" />""");
        var keyboard = screen.Play.Game.Keyboard;
        var told = new List<string>();
        foreach (var name in (string[])["menu", "popup", "notice"])
            keyboard.Listen(Key.Escape, screen.Get<Box>(name), () =>
            {
                told.Add(name);
                return name != "notice";
            });
        // One press tells two of them: notice answers false, so the key goes on to popup, whose
        // true keeps it from menu.
        screen.Play.Press(Key.Escape);
        screen.Root.Named("notice")!.SetActive(false);
        // while a popup is out of use, nothing behind it may go
        screen.Get<Box>("popup").Interactable = false;
        // Adds nothing to the list: notice is inactive, and popup, active but not interactable,
        // holds the key back without being told.
        screen.Play.Press(Key.Escape);
        Assert.Equal(["notice", "popup"], told);
        keyboard.Forget(screen.Get<Box>("popup"));
        screen.Play.Press(Key.Escape);
        Assert.Equal(["notice", "popup", "menu"], told);
    }

    [Fact]
    public void Keys_go_to_the_popup_on_top_even_if_one_below_it_has_opened_later()
    {
        using var screen = new SmallScreen("""<Box name="it" inset="0" />""");
        var game = screen.Play.Game;
        var (low, high) = (new SceneObject("low", game.Root), new SceneObject("high", game.Root));
        var told = new List<string>();
        // Low registers last, so going by the time of registration would give low, high. The order
        // expected comes from the root, where high was added after low and lies on top.
        foreach (var layer in (SceneObject[])[high, low])
        {
            layer.Add<Box>().Stretch();
            game.Keyboard.Listen(Key.Return, Content.Current.Templates.Make("Screen", layer)!.Box!, () =>
            {
                told.Add(layer.Name);
                // False passes the key on, so a single press shows the whole order.
                return false;
            });
        }

        screen.Play.Press(Key.Return);
        Assert.Equal(["high", "low"], told);
    }

    [Fact]
    public void A_button_answers_to_every_key_that_its_template_names()
    {
        using var screen = new SmallScreen("""<Button name="on" key="Return Space" width="100" height="100" />""");
        var clicks = 0;
        screen.Get<Button>("on").Clicked += () => clicks++;
        // Escape isn't named in the template, so three presses make two clicks.
        foreach (var key in (Key[])[Key.Return, Key.Space, Key.Escape])
            screen.Play.Press(key);
        Assert.Equal(2, clicks);
    }

    [Fact]
    public void Tab_walks_the_fields_that_a_player_can_get_at()
    {
        using var screen = new SmallScreen("""
            <Field name="covered" left="0" top="0" width="400" height="100" />
            <Box inset="0" fill="#000000">
              <Scroll left="0" top="0" width="600" height="300">
                <Field name="first" height="100" /><Field name="off" height="100" enabled="false" /><Box height="500" /><Field name="below" height="100" />
              </Scroll>
              <Field name="last" left="0" top="400" width="400" height="100" />
            </Box>
            """);
        var names = new List<string?>();
        // Four presses show the way round: first, below, last and first again. The field "covered"
        // lies under the filled box and "off" is disabled, so both are passed over. "below" starts
        // at 700 in an area 300 high, yet counts, because scrolling can bring it into view.
        for (var i = 0; i < 4; i++)
        {
            screen.Play.Press(Key.Tab);
            names.Add(screen.Play.Game.Keyboard.Field?.Object.Name);
        }

        // Going back from the first field leads round to the last.
        screen.Play.Press(Key.Tab, Modifiers.Shift);
        names.Add(screen.Play.Game.Keyboard.Field?.Object.Name);
        Assert.Equal(["first", "below", "last", "first", "last"], names);
    }

    [Fact]
    public void A_popup_over_a_field_takes_the_keyboard_from_it()
    {
        using var screen = new SmallScreen("""
            <Field name="it" left="0" top="0" width="400" height="100" />
            <Box name="popup" inset="0" fill="#000000" active="false" />
            """);
        var field = screen.Get<Field>("it");
        var agreed = 0;
        // Tells who got Return: the listener alone makes it 1, while a submit by the field sets
        // -9, which one more increment can't turn into 1.
        screen.Play.Game.Keyboard.Listen(Key.Return, screen.Get<Box>("popup"), () => ++agreed > 0);
        field.Submitted += _ => agreed = -9;
        field.Focus();
        // what just appears can't be seen yet
        field.Alpha = 0;
        screen.Play.Type("mira");
        field.Alpha = 1;
        screen.Root.Named("popup")!.SetActive(true);
        screen.Play.Press(Key.Return);
        screen.Play.Type("x");
        Assert.Equal((1, "mira", false), (agreed, field.Value, field.Focused));

        // and gives it back
        screen.Root.Named("popup")!.SetActive(false);
        // Nobody calls Focus again, so the field must take the keyboard back by itself once the
        // popup is gone.
        screen.Play.Type("s");
        Assert.Equal("miras", field.Value);
    }

    [Fact]
    public void Tab_reaches_buttons_and_Return_presses_them()
    {
        using var screen = new SmallScreen("""
            <Column left="0" top="0" width="600">
              <Field name="write" height="100" /><Button name="off" height="100" enabled="false" /><Box alpha="0"><Button name="faded" height="100" /></Box><Button name="go" height="100" />
            </Column>
            """);
        var clicks = 0;
        screen.Get<Button>("go").Clicked += () => clicks++;
        screen.Play.Press(Key.Tab);
        // The first Tab reached "write". This one passes "off", which is disabled, and "faded",
        // whose parent is transparent, and lands on "go".
        screen.Play.Press(Key.Tab);
        Assert.True(screen.Get<Button>("go").Has("focused"));
        screen.Play.Press(Key.Return);
        screen.Play.Press(Key.Space);
        Assert.Equal(2, clicks);

        // whoever takes the mouse again has left it
        screen.Play.Tap(new SKPoint(900, 1500));
        screen.Play.Press(Key.Return);
        Assert.Equal((2, false), (clicks, screen.Get<Button>("go").Has("focused")));
    }

    /// <summary>What keys do to a page of 1,000 units that is 3,000 long.</summary>
    [Theory]
    [InlineData(900, Key.PageDown)]
    [InlineData(1800, Key.PageDown, Key.PageDown)]
    [InlineData(2000, Key.End)]
    [InlineData(2000, Key.End, Key.PageDown)]
    [InlineData(1100, Key.End, Key.PageUp)]
    [InlineData(0, Key.End, Key.Home)]
    [InlineData(200, Key.Down)]
    public void Keys_turn_the_pages_of_what_scrolls(float expected, params Key[] keys)
    {
        // Two other areas come first in the template: a larger one in a transparent box off to the
        // right, and one of 300 by 300. The keys must pick the one named "it" over both.
        using var screen = new SmallScreen("""
            <Box left="2000" top="0" width="1080" height="1900" alpha="0"><Scroll inset="0"><Box height="3000" /></Scroll></Box>
            <Scroll left="600" top="0" width="300" height="300"><Box height="900" /></Scroll>
            <Scroll name="it" left="0" top="0" width="600" height="1000"><Box height="3000" /></Scroll>
            """);
        foreach (var key in keys)
            screen.Play.Press(key);
        // Lets the movement settle. The farthest position is 3000 - 1000 = 2000, where PageDown
        // after End changes nothing. A page moves by 900, so End and PageUp give 1100.
        screen.Play.Pass(1);
        Assert.Equal(expected, screen.Get<Scroll>("it").ScrollPosition, 1f);
    }

    /// <summary>
    /// Remembers which of the two calls came last, so a test can ask whether text input is on right
    /// now.
    /// </summary>
    private sealed class Desk : Platform
    {
        public bool IsTyping { get; private set; }

        public override void StartTyping(SKRect at) => IsTyping = true;

        public override void StopTyping() => IsTyping = false;
    }
}
