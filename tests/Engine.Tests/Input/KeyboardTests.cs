namespace Duskhollow.Engine.Tests;

public sealed class KeyboardTests
{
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
        screen.Play.Press(Key.Escape);
        screen.Root.Named("notice")!.SetActive(false);
        // while a popup is out of use, nothing behind it may go
        screen.Get<Box>("popup").Interactable = false;
        screen.Play.Press(Key.Escape);
        Assert.Equal(["notice", "popup"], told);
        keyboard.Forget(screen.Get<Box>("popup"));
        screen.Play.Press(Key.Escape);
        Assert.Equal(["notice", "popup", "menu"], told);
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
        for (var i = 0; i < 4; i++)
        {
            screen.Play.Press(Key.Tab);
            names.Add(screen.Play.Game.Keyboard.Field?.Object.Name);
        }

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
        screen.Play.Type("s");
        Assert.Equal("miras", field.Value);
    }
}
