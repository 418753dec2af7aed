/*
 * Checks what tabs, toggles and sliders tell their listeners when they are worked by pointer or by
 * code. Each test lays out markup on a SmallScreen, gathers events in lists, and compares those
 * lists and the widget's state with what is expected. Handlers are attached before the first
 * action, since the lists hold only what is raised after that.
 */
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class ButtonTests
{
    [Fact]
    public void Of_several_tabs_one_is_chosen()
    {
        using var screen = new SmallScreen("""
            <Tabs name="tabs" left="0" top="0" width="600" height="100"><Tab name="a" text="A" chosen="true" grow="1" /><Tab name="b" text="B" grow="1" /><Tab name="c" text="C" grow="1" /></Tabs>
            """);
        var told = new List<string>();
        foreach (var name in (string[])["a", "b", "c"])
        {
            screen.Get<Tab>(name).Changed += on => told.Add($"{name} {on}");
            screen.Get<Tab>(name).Clicked += () => told.Add($"{name} click");
        }

        screen.Play.Tap("b");
        // there is nothing to choose on the chosen one
        screen.Play.Tap("b");
        // The first tap raises Changed on the new tab, then on the one that loses the choice, then
        // Clicked. The second tap adds nothing.
        Assert.Equal(["b True", "a False", "b click"], told);
        told.Clear();
        screen.Get<Tab>("c").Choose(true);
        Assert.Empty(told);
        // code can press the chosen one again, to show its page anew
        screen.Get<Tab>("c").Click();
        Assert.Equal(["c click"], told);
        Assert.Equal("c", screen.Get<Tabs>("tabs").Chosen?.Object.Name);
    }

    [Fact]
    public void A_toggle_tells_of_its_switching_unless_it_is_done_quietly()
    {
        using var screen = new SmallScreen("""<Toggle name="it" left="0" top="0" size="100" />""");
        var toggle = screen.Get<Toggle>("it");
        var told = new List<bool>();
        toggle.Changed += told.Add;
        var buttons = new List<Button>();
        screen.Play.Game.ButtonClicked += buttons.Add;
        screen.Play.Tap("it");
        toggle.Choose(false);
        toggle.Chosen = true;
        toggle.Chosen = true;
        // One entry is from the tap, the other from the first assignment after the quiet
        // Choose(false). Assigning true again changes nothing, and setting Chosen isn't a click.
        Assert.Equal([true, true], told);
        Assert.Equal([toggle], buttons);
    }

    /// <summary>Where the pointer is on a slider of 1 to 5 that is 500 long and 20 high, and what it means.</summary>
    [Theory]
    [InlineData(5, 1)]
    [InlineData(250, 3)]
    [InlineData(330, 4)]
    [InlineData(700, 5)]
    public void A_slider_takes_whole_numbers(float x, float value)
    {
        using var screen = new SmallScreen("""<Bar name="it" left="0" top="0" width="500" height="20" drag="true" fill="#000000"><Box size="40" fill="#FFFFFF" /></Bar>""");
        var bar = screen.Get<Bar>("it");
        bar.SetRange(1, 5, whole: true);
        bar.Value = 2;
        var told = new List<float>();
        bar.Changed += told.Add;
        // At 330 the pointer is about two thirds along, roughly 1 + 0.67 * 4 = 3.7, which rounds
        // to 4. 700 lies beyond the bar and stops at 5.
        screen.Play.Drag(new SKPoint(135, 10), new SKPoint(x, 40));
        Assert.Equal(value, bar.Value);
        Assert.Equal(told.Distinct(), told);
        bar.Value = 99;
        Assert.Equal(5, bar.Value);
        // fewer to choose from than before
        bar.SetRange(1, 3, whole: true);
        Assert.Equal((3, 1), (bar.Value, bar.Amount));
    }
}
