/*
 * Checks the painter by the pixels it leaves. The first tests keep one surface up to date with a
 * Repainter, which returns the places it has drawn, and compare it with a second one drawn by the
 * game itself; Difference measures the gap. Others look at memory: frames that should allocate
 * nothing, and a blurred box that must be let go. The rest set up a small template and read a
 * single colour through ColorOf. Change supplies the random alterations for the first test.
 */
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class PainterTests
{
    /// <summary>
    /// Only the square from 50 to 90 is red and the rest is clear, so a shift or a wrong cut can be
    /// seen.
    /// </summary>
    private const string Dot = """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><rect x="50" y="50" width="40" height="40" fill="#FF0000"/></svg>""";

    // everything that makes a painter's life hard: orders, cuts, layers, soft edges, things out of focus, pictures, texts
    private const string Busy = """
        <Box name="far" inset="0" blur="12"><Image name="dot" sprite="dot" size="300" left="40" top="300" /></Box>
        <Box name="a" left="50" top="50" width="400" height="300" fill="#203050 #8090A0" radius="40" clip="true" shadow="8 6 60 #000000">
          <Image name="b" sprite="dot" width="300" left="200" top="100" tint="#FFD000" />
          <Text name="c" text="Under the moon" font="48 800" outline="6 #000000" left="-20" top="20" />
          <Box name="d" order="2" left="100" top="180" size="200" fill="#30C060/70" turn="20" />
        </Box>
        <Column name="e" left="500" top="80" width="420" height="500" soft="60 0" alpha="0.8" gap="10">
          <Row name="f" fill="#404070" height="150" padding="10" gap="10"><Image sprite="dot" size="90" /><Text name="g" grow="1" text="Who howls there?" /></Row>
          <Box name="h" fill="right #FF8040 #8040FF" height="150" scale="0.9" />
          <Scroll name="i" height="200" gap="8" soft="30"><Box height="120" fill="#FFFFFF" /><Box name="j" height="160" fill="#80FF80" /><Box height="100" fill="#FF80FF" /></Scroll>
        </Column>
        <Box name="k" order="1" left="300" top="200" width="300" height="500" fill="#000000/40" border="6 #FFFFFF" radius="round" />
        """;

    /// <param name="names">What changes. What lies behind it is copied from a picture when it has stayed the same for a while.</param>
    [Theory]
    [InlineData("a b c d e f g h i j k dot", false)]
    [InlineData("h i j k", true)]
    [InlineData("c", true)]
    public void Drawing_only_what_has_changed_gives_the_same_picture(string names, bool copies)
    {
        using var screen = new SmallScreen(Busy, files: [("art/dot.svg", Dot)]);
        var game = screen.Play.Game;
        var size = new SKSizeI(270, 480);
        using var kept = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        using var fresh = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        var repainter = new Repainter();
        // Draw may leave out pictures that aren't ready yet, so DrawWhole comes first and has them
        // there before the comparison starts.
        game.DrawWhole(fresh.Canvas, size.Height);
        // The seed is fixed, so each run goes through the same changes and a failing step can be
        // repeated.
        var random = new Random(7);
        var parts = 0;
        for (var step = 0; step < 150; step++)
        {
            Change(screen, names.Split(' '), random);
            // what is out of focus follows an effect a little later
            screen.Play.Pass(0.02);
            var changed = repainter.Draw(kept, game);
            // Counts the frames in which something was drawn, but less than half of the 270 by 480
            // pixels, which is 64,800. Places that overlap would count twice.
            parts += changed.Count > 0 && changed.Sum(static part => part.Width * part.Height) < size.Width * size.Height / 2 ? 1 : 0;
            game.Draw(fresh.Canvas, size.Height);
            Assert.True(Difference(kept, fresh) <= 12, $"step {step} left something behind");
        }

        // else the test would prove nothing
        Assert.True(parts > 50, $"only {parts} frames were drawn in part");
        // Copies must stay false when everything changes, as nothing behind stays the same for
        // long, and be true when only a few elements move; else one of the two ways would go
        // untested.
        Assert.Equal(copies, repainter.Copies);
    }

    /// <summary>Home stands open for hours, and leaves fall all over it.</summary>
    [Fact]
    public void Falling_leaves_cost_only_their_own_places()
    {
        using var screen = new SmallScreen("""<Box inset="0" fill="#203050 #8090A0" /><Effect name="leaves" inset="0" />""", files: [("art/fx/dot.svg", Dot), ("effects.json", """
            {"leaves": {"length": 0, "size": [1080,1920], "endless": true, "begin": 30, "layers": [
              {"sprite":"dot","at":[540,-60],"particles":{"count":14,"over":30,"repeat":30,"life":[27,30],"area":[1000,60],"speed":[60,90],"angle":[84,96],"spin":[-50,50],"size":[0.5,1]}}]}}
            """)]);
        var game = screen.Play.Game;
        var size = new SKSizeI(270, 480);
        using var kept = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        using var fresh = SKSurface.Create(new SKImageInfo(size.Width, size.Height));
        var repainter = new Repainter();
        game.DrawWhole(fresh.Canvas, size.Height);
        repainter.Draw(kept, game);
        var drawn = 0;
        for (var step = 0; step < 60; step++)
        {
            screen.Play.Pass(0.05);
            var changed = repainter.Draw(kept, game);
            Assert.NotEmpty(changed);
            drawn += changed.Sum(static part => part.Width * part.Height);
            game.Draw(fresh.Canvas, size.Height);
            Assert.True(Difference(kept, fresh) <= 6, $"step {step} left something behind");
        }

        // The mean share of the surface over 60 frames: a quarter is 32,400 of 129,600 pixels. The
        // first drawing, before the loop, is left out.
        Assert.InRange(drawn / 60.0 / (size.Width * size.Height), 0, 0.25);
    }

    [Fact]
    public void A_frame_in_which_nothing_or_only_a_place_changes_allocates_nothing()
    {
        using var screen = new SmallScreen(Busy, files: [("art/dot.svg", Dot)]);
        var game = screen.Play.Game;
        using var surface = SKSurface.Create(new SKImageInfo(540, 960));
        var repainter = new Repainter();
        game.DrawWhole(surface.Canvas, 960);
        Assert.InRange(Costly(static (_, _) => { }), 0, 2);
        // The values differ from one frame to the next, so the setter has a real change to deal
        // with each time.
        Assert.InRange(Costly(static (box, i) => box.Shift = new SKPoint(i % 10, 0)), 0, 2);
        Assert.InRange(Costly(static (box, i) => box.Alpha = 0.5f + i % 10 * 0.01f), 0, 2);
        Assert.InRange(Costly(static (box, i) => box.Scale = new SKPoint(1 + i % 10 * 0.01f, 1)), 0, 2);

        // of 40 frames, those that allocate. The runtime's counter leaps by a block of up to 8 kB now and then, even in a frame that does nothing
        int Costly(Action<Box, int> change)
        {
            var box = screen.Get<Box>("a");
            var costly = 0;
            // after a while, what lies behind it has a picture of its own
            for (var i = 0; i < 100; i++)
            {
                // Read before the change, so that what the setter allocates counts as well; other
                // threads are left out.
                var before = GC.GetAllocatedBytesForCurrentThread();
                change(box, i);
                game.Frame(1 / 60.0);
                repainter.Draw(surface, game);
                // The first 60 frames don't count, since they may still allocate for the kept
                // picture. Up to 100 bytes are let pass.
                costly += i >= 60 && GC.GetAllocatedBytesForCurrentThread() - before > 100 ? 1 : 0;
            }

            return costly;
        }
    }

    /// <summary>A painter waits for its next use, and mustn't keep the last match alive meanwhile.</summary>
    [Fact]
    public void What_was_out_of_focus_is_forgotten_with_its_screen()
    {
        using var screen = new SmallScreen(Busy, files: [("art/dot.svg", Dot)]);
        using var surface = SKSurface.Create(new SKImageInfo(540, 960));
        screen.Play.Game.DrawWhole(surface.Canvas, 960);
        var far = Leave(screen);
        screen.Play.Pass(0.1);
        // The painter saw the blurred box in the first drawing; after this one it mustn't hold it
        // any longer.
        screen.Play.Game.Draw(surface.Canvas, 960);
        GC.Collect();
        Assert.False(far.IsAlive);

        // nothing in the test's own frame may hold on to it
        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference Leave(SmallScreen screen)
        {
            var far = screen.Get<Box>("far");
            far.Object.DestroyNow();
            return new WeakReference(far);
        }
    }

    /// <summary>The colour somewhat below the middle of the screen, to the right.</summary>
    [Theory]
    [InlineData("""<Box inset="0" fill="#FF0000" order="1" /><Box inset="0" fill="#00FF00" />""", "#FF0000")]
    [InlineData("""<Box inset="0"><Box inset="0" fill="#FF0000" order="2" /></Box><Box inset="0" fill="#00FF00" order="1" />""", "#FF0000")]
    [InlineData("""<Box inset="0" order="3"><Box inset="0" fill="#FF0000" order="1" /></Box><Box inset="0" fill="#00FF00" order="2" />""", "#FF0000")]
    [InlineData("""<Box inset="0" order="1"><Box inset="0" fill="#FF0000" order="2" /></Box><Box inset="0" fill="#00FF00" order="2" />""", "#FF0000")]
    [InlineData("""<Box inset="0" fill="#FF0000" /><Box left="700" top="1300" size="100" clip="true"><Box inset="-900" fill="#00FF00" /></Box>""", "#00FF00")]
    [InlineData("""<Box inset="0" fill="#FF0000" /><Box left="0" top="0" size="100" clip="true"><Box inset="-1800" fill="#00FF00" /></Box>""", "#FF0000")]
    [InlineData("""<Box inset="0" fill="#FFFFFF" alpha="0.5" />""", "#7F7F7F")]
    [InlineData("""<Image inset="0" fit="fill" sprite="dot" tint="#FFFFFF" />""", "#FF0000")]
    [InlineData("""<Image inset="0" fit="fill" sprite="dot" tint="#80FFFF" />""", "#800000")]
    [InlineData("""<Image inset="0" fit="fill" sprite="dot" tint="#80FFFF" radius="40" />""", "#800000")]
    [InlineData("""<Box inset="0" fill="#FF0000" soft="1900 0 0" />""", "#B60000")]
    public void Things_lie_above_each_other_as_they_should(string template, string color)
    {
        // Orders add up from parent to child. In the fourth case 1 + 2 = 3 lies above the 2 of the
        // green box, though green comes later; in the second 0 + 2 beats 1, though the parent
        // itself stands below.
        using var screen = new SmallScreen(template, files: [("art/dot.svg", Dot)]);
        // The pixel read lies at about 755, 1355. The clipped box at 700, 1300 reaches it and the
        // one at 0, 0 doesn't. A tint multiplies, so FF with 80 gives 80. The soft upper edge is
        // 1900 long, so the red there has 1355 / 1900 of its strength: 182, or B6.
        Assert.Equal(color, ColorOf(screen));
    }

    [Fact]
    public void A_popup_hides_even_what_stands_highest_in_the_screen_below()
    {
        using var screen = new SmallScreen("""<Box inset="0" fill="#FF0000" order="9" />""");
        // The second Screen comes from the same template, so its box has order 9 as well. It must
        // win because its screen was made later, not because of a higher order.
        Content.Current.Templates.Make("Screen", screen.Play.Game.Root)!.Named("Box")!.Box!.Write("fill", "#00FF00");
        Assert.Equal("#00FF00", ColorOf(screen));
    }

    [Fact]
    public void Washes_colour_all_that_is_inside()
    {
        using var screen = new SmallScreen("""<Box name="it" inset="0"><Image inset="0" fit="fill" sprite="dot" /></Box>""", files: [("art/dot.svg", Dot)]);
        var it = screen.Get<Box>("it");
        it.Wash = (SKColors.White, SKColors.Black);
        // The wash is set on the parent, yet the red of the child falls from 255 to 75, so it
        // reaches what lies inside.
        Assert.Equal("#4B0000", ColorOf(screen));
    }

    [Fact]
    public void A_repeated_picture_moves_over_its_element()
    {
        using var screen = new SmallScreen("""<Image name="it" inset="0" sprite="dot" />""", files: [("art/dot.svg", Dot)]);
        var it = screen.Get<Image>("it");
        // at 750, 1350 there is the middle of a tile, and the red part begins right there
        it.Tiles = new SKPoint(-0.2f, -0.2f);
        // Moving the tiles by -0.2 both ways brings the point 70, 70 of the dot here, inside the
        // red square. Moving them by 0.2 to the right brings 30, 50, which is clear.
        Assert.Equal("#FF0000", ColorOf(screen));
        it.Tiles = new SKPoint(0.2f, 0);
        Assert.Equal("#000000", ColorOf(screen));
    }

    /// <summary>
    /// Changes one thing about one of the named boxes. The random numbers are drawn in sequence, so
    /// a new case or one more call of Next alters all that follows in the run.
    /// </summary>
    private static void Change(SmallScreen screen, string[] names, Random random)
    {
        var box = screen.Get<Box>(names[random.Next(names.Length)]);
        switch (random.Next(11))
        {
            case 0 or 1:
                box.Shift = new SKPoint(random.Next(-60, 60), random.Next(-60, 60));
                break;
            case 2:
                box.Alpha = random.Next(1, 5) / 4f;
                break;
            case 3:
                box.Scale = new SKPoint(random.Next(2, 6) / 4f, 1);
                break;
            case 4:
                box.Turn = random.Next(4) * 10;
                break;
            case 5:
                box.Object.SetActive(random.Next(4) > 0);
                break;
            case 6:
                box.Order = random.Next(3);
                break;
            case 7:
                box.Object.SiblingIndex = random.Next(3);
                break;
            case 8:
                box.Wash = random.Next(2) == 0 ? null : (SKColors.White, SKColors.Gray);
                break;
            // A box that is no Text goes on to default, so a 9 gives it a new fill just as a 10
            // does.
            case 9 when box is Text text:
                text.Value = new string('x', random.Next(1, 12));
                break;
            default:
                box.Write("fill", random.Next(2) == 0 ? "#C04020/60" : "#204080");
                break;
        }
    }

    private static string ColorOf(SmallScreen screen)
    {
        screen.Play.Pass(0.02);
        using var picture = screen.Play.Picture(108);
        using var pixels = SKBitmap.FromImage(picture);
        // The picture is 108 wide for a screen of 1080, so this pixel covers 750 to 760 across and
        // 1350 to 1360 down.
        var color = pixels.GetPixel(75, 135);
        return $"#{color.Red:X2}{color.Green:X2}{color.Blue:X2}";
    }

    // single pixels at turned edges may come out a little differently, by up to 10 in a square; something left behind changes a whole square
    private static double Difference(SKSurface a, SKSurface b)
    {
        const int Square = 10;
        using var one = a.PeekPixels();
        using var two = b.PeekPixels();
        ReadOnlySpan<byte> left = one.GetPixelSpan(), right = two.GetPixelSpan();
        // One sum for each square of 10 by 10, row after row. With a width of 270 there are 27 in
        // a row, so pixel 25, 13 goes to 2 + 1 * 27 = 29. Width and height must be multiples of
        // 10, or pixels beyond the last full square would land in a wrong sum or outside the
        // array.
        var sums = new int[one.Width / Square * (one.Height / Square)];
        for (var i = 0; i < left.Length; i++)
            sums[i / 4 % one.Width / Square + i / 4 / one.Width / Square * (one.Width / Square)] += Math.Abs(left[i] - right[i]);
        // The worst square decides, so a small fault isn't lost in the mean of the whole picture.
        // Dividing by 3 colours and 100 pixels gives the mean per colour: 12 too much in each
        // makes 3600 / 300 = 12.
        return sums.Max() / (3.0 * Square * Square);
    }
}
