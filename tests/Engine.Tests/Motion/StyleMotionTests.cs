/*
 * Checks the motions that styles define by name and elements use in their markup: opening, idling
 * and following the scroll. Each test builds a SmallScreen, lets frames pass and reads either the
 * visible alpha or where a point of the element lands on the screen. The motions are mostly
 * linear, so the expected values follow from the share of time that has passed.
 */
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class StyleMotionTests
{
    /// <summary>
    /// Times and ranges are chosen for easy sums: "fade" is half done after 0.1 seconds, and "spin"
    /// turns by 45 degrees every 0.1.
    /// </summary>
    private const string Motions = """
        <Motion name="fade" time="0.2" ease="linear" alpha="0 1" />
        <Motion name="drop" time="0.4" ease="linear" y="-60 0" />
        <Motion name="spin" time="0.8" turn="0 360" steps="8" loop="true" />
        <Motion name="breathe" time="1" ease="linear" scale="1 2" pivot="0.5 1" loop="back" />
        """;

    [Fact]
    public void An_element_opens_when_it_appears_and_leaves_the_same_way_back()
    {
        using var screen = new SmallScreen("""<Box name="it" open="fade" left="0" top="0" size="100" active="false" />""", styles: Motions);
        var it = screen.Get<Box>("it");
        // The motion multiplies the element's own alpha and leaves it as it is: halfway 0.5 x 0.5
        // = 0.25 is visible, and at the end the full 0.5.
        it.Alpha = 0.5f;
        it.Object.SetActive(true);
        Assert.Equal(0, it.Stance.VisibleAlpha);
        screen.Play.Game.Frame(0.1);
        Assert.Equal(0.25f, it.Stance.VisibleAlpha, 3);
        Assert.False(screen.Play.Game.AtRest);
        screen.Play.Game.Frame(0.1);
        Assert.Equal((0.5f, 0.5f, true), (it.Stance.VisibleAlpha, it.Alpha, screen.Play.Game.AtRest));
        // the next time it begins anew
        it.Object.SetActive(false);
        it.Object.SetActive(true);
        screen.Play.Game.Frame(0.2);
        Assert.Equal(0.5f, it.Stance.VisibleAlpha);
    }

    [Fact]
    public void Children_appear_one_after_the_other()
    {
        using var screen = new SmallScreen("""
            <Row name="row" stagger="0.1" open="fade" active="false"><Box name="a" size="10" /><Box name="b" size="10" open="drop 0.1" /><Box name="c" size="10" /></Row>
            """, styles: Motions);
        screen.Get<Box>("row").Object.SetActive(true);
        screen.Play.Game.Frame(0.1);
        // The row itself is visible at once, because its motion is handed to the children. The
        // first is halfway and the others still wait. "b" is hidden meanwhile although "drop" has
        // no alpha of its own.
        Assert.Equal([1f, 0.5f, 0f, 0f], new[] { "row", "a", "b", "c" }.Select(name => screen.Get<Box>(name).Stance.VisibleAlpha));
        screen.Play.Game.Frame(0.2);
        // "c" began at 0.2 after two staggers and is halfway through its fade at 0.3.
        Assert.Equal([1f, 1f, 1f, 0.5f], new[] { "row", "a", "b", "c" }.Select(name => MathF.Round(screen.Get<Box>(name).Stance.VisibleAlpha, 3)));
    }

    [Fact]
    public void Idle_motions_never_end_and_keep_their_foot_and_their_steps()
    {
        using var screen = new SmallScreen("""<Box name="tree" idle="breathe" left="0" top="100" size="100" /><Box name="wheel" idle="spin" left="0" top="0" size="100" />""", styles: Motions);
        var tree = screen.Get<Box>("tree");
        // The scale goes from 1 to 2 in one second and back in the next, so the height at each
        // half second is 150, 200, 150, 100 and 150.
        foreach (var height in new[] { 150f, 200, 150, 100, 150 })
        {
            screen.Play.Pass(0.5);
            // it moves in every second frame
            Assert.Equal(height, 200 - tree.ToScreen(default).Y, 2f);
            // The pivot is the middle of the lower edge, so this point must stay put while the
            // tree grows.
            Assert.Equal(200, tree.ToScreen(new(50, 100)).Y, 0.1);
        }

        Assert.True(screen.Play.Game.AtRest);
        // three turns, one step and a bit that doesn't show
        screen.Play.Pass(0.05);
        var corner = screen.Get<Box>("wheel").ToScreen(default);
        // One step of 45 degrees brings the corner straight above the wheel's middle at (50, 50),
        // about 70.7 away from it.
        Assert.Equal((50f, -20.7f), (MathF.Round(corner.X, 1), MathF.Round(corner.Y, 1)));
    }

    /// <summary>Half of the screen drawn anew ten times a second would take a whole core.</summary>
    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 0)]
    public void Without_a_graphics_card_scenery_rests(bool card, float moved)
    {
        using var screen = new SmallScreen("""<Box name="clouds" idle="drift" size="10" /><Box name="layer" follow="7" size="10" /><Box name="tree" idle="breathe" size="10" />""",
            styles: Motions + """<Motion name="drift" time="10" x="0 100" loop="true" slow="true" />""");
        var game = screen.Play.Game;
        game.Platform.HasCard = card;
        var before = Places();
        game.Parallax.Scrolled = 400;
        screen.Play.Pass(1);
        // Without a card both the motion marked as slow and the layer that follows the scroll
        // stand still; the tree goes on in either case.
        Assert.Equal([moved, moved, 1], Places().Zip(before, static (now, before) => now == before ? 0f : 1));

        SKPoint[] Places() => [.. new[] { "clouds", "layer", "tree" }.Select(name => screen.Get<Box>(name).ToScreen(default))];
    }

    [Fact]
    public void Near_layers_go_further_than_far_ones_but_none_too_far()
    {
        using var screen = new SmallScreen("""<Image name="far" follow="1" size="10" /><Image name="near" follow="7" size="10" />""");
        var (far, near) = (screen.Get<Box>("far"), screen.Get<Box>("near"));
        // Both images are equally large and laid out alike, so one starting position serves for
        // both.
        var middle = near.ToScreen(default).X;
        screen.Play.Game.Parallax.Scrolled = 400;
        screen.Play.Pass(1);
        Assert.InRange(middle - far.ToScreen(default).X, 1.5f, 4);
        Assert.InRange(middle - near.ToScreen(default).X, 10, 28);
        // A scroll this far must run into the limit, 38 units, and to the other side since the
        // sign has changed.
        screen.Play.Game.Parallax.Scrolled = -40000;
        screen.Play.Pass(1);
        Assert.Equal(38, near.ToScreen(default).X - middle, 0.01);
    }
}
