/*
 * Checks how SVG drawings become pictures: drawn once and kept on disk, fitted into their place,
 * and shown later when they are large. Some tests use Art and ArtFolder directly on a temporary
 * folder, where "art" holds the drawings and "kept" the finished pictures. The others draw a
 * SmallScreen on a surface and read single pixels. The helper Draw makes a new Art at each call,
 * so only the folder carries anything over to the next.
 */
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class ArtTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("art").FullName;

    private string Kept => Path.Combine(folder, "kept");

    public void Dispose() => Directory.Delete(folder, true);

    [Fact]
    public void Of_too_many_pictures_the_oldest_go()
    {
        Directory.CreateDirectory(Kept);
        for (var day = 1; day <= 5; day++)
        {
            var file = Path.Combine(Kept, $"{day}");
            // The stream is closed before the time is set, since closing a file after a change can
            // set its time anew.
            using (var picture = File.Create(file))
                picture.SetLength(90L << 20);
            File.SetLastWriteTimeUtc(file, new DateTime(2026, 1, day, 0, 0, 0, DateTimeKind.Utc));
        }

        new ArtFolder(Kept).Tidy();
        // Five files of 90 MiB make 450. The two newest make 180, and a third would bring it to
        // 270.
        Assert.Equal(["4", "5"], Directory.GetFiles(Kept).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void A_drawing_is_drawn_once_and_then_found_on_disk()
    {
        Write("moon", "#FFFF00");
        Assert.Equal((1, 0), Draw("moon", SKColors.Yellow));
        Assert.Equal((0, 1), Draw("moon", SKColors.Yellow));

        // a file that somebody broke is drawn again
        var file = Directory.GetFiles(Kept, "*", SearchOption.AllDirectories).Single();
        // Cut to 30 bytes, the file still has its old name, so it must be noticed on reading that
        // it holds no whole picture.
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..30]);
        Assert.Equal((1, 0), Draw("moon", SKColors.Yellow));

        // and a changed drawing isn't mistaken for the old one
        Write("moon", "#FF0000");
        Assert.Equal((1, 0), Draw("moon", SKColors.Red));
    }

    [Fact]
    public void What_is_no_drawing_shows_nothing()
    {
        Write("moon", "#FFFF00");
        File.WriteAllText(Path.Combine(folder, "art/broken.svg"), "<svg viewBox=\"0 0 10 10\"><rect");
        // The surface is cleared first, so the empty colour means that nothing was drawn; no
        // exception may come out either.
        Draw("broken", SKColors.Empty);
        Draw("missing", SKColors.Empty);
    }

    /// <summary>A wide picture, green with red ends, in a square: what shows at its middle, its left edge and its upper edge.</summary>
    [Theory]
    [InlineData("fill", "red", "green")]
    [InlineData("cover", "green", "green")]
    [InlineData("contain", "red", "nothing")]
    public void A_picture_fits_into_its_place_as_it_was_told(string fit, string left, string above)
    {
        const string Wide = """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 100"><rect width="200" height="100" fill="#FF0000"/><rect x="40" width="120" height="100" fill="#00FF00"/></svg>""";
        using var screen = new SmallScreen($"""<Image left="0" top="0" width="100" height="100" fit="{fit}" sprite="wide" />""", files: [("art/wide.svg", Wide)]);
        using var surface = SKSurface.Create(new SKImageInfo(1080, 1920));
        screen.Play.Game.DrawWhole(surface.Canvas, 1920);
        using var pixels = surface.PeekPixels();
        // The picture is 200 by 100, red up to 40 and from 160 on. "fill" halves only its width,
        // so red reaches to 20; "cover" shows 50 to 150, all green; "contain" makes it 100 by 50,
        // which leaves 25 free above.
        Assert.Equal(("green", left, above), (At(50, 50), At(4, 50), At(50, 4)));

        string At(int x, int y) => pixels.GetPixelColor(x, y) switch { { Red: > 200, Green: < 50 } => "red", { Red: < 50, Green: > 200 } => "green", _ => "nothing" };
    }

    [Fact]
    public void Of_two_small_things_far_apart_one_fills_the_place()
    {
        const string Pair = """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200"><rect x="10" y="90" width="20" height="20" fill="#00FF00"/><rect x="170" y="90" width="20" height="20" fill="#00FF00"/></svg>""";
        using var screen = new SmallScreen("""<Image left="0" top="0" width="100" height="100" fit="trim" sprite="pair" />""", files: [("art/pair.svg", Pair)]);
        screen.Play.Game.Still = true;
        using var surface = SKSurface.Create(new SKImageInfo(1080, 1920));
        screen.Play.Game.DrawWhole(surface.Canvas, 1920);
        using var pixels = surface.PeekPixels();
        // Fitted as a whole, the pair would be a strip of 180 by 20, only 11 high in this place,
        // and 20, 20 would be empty. All three points are green if a single square fills the
        // place.
        Assert.All([(50, 50), (20, 20), (80, 80)], at => Assert.Equal(255, pixels.GetPixelColor(at.Item1, at.Item2).Green));
        Assert.Equal(0, pixels.GetPixelColor(600, 50).Green);
    }

    [Fact]
    public void A_large_picture_comes_later_and_shows_by_itself()
    {
        // A random colour makes it unlikely that a picture kept from an earlier run is found. Its
        // red is at least 16, so the drawing is never black itself.
        using var screen = new SmallScreen("""<Image inset="0" fit="fill" sprite="sky" />""", files: [("art/sky.svg", Drawing($"#{Random.Shared.Next(0x100000, 0xFFFFFF):X6}"))]);
        var game = screen.Play.Game;
        using var surface = SKSurface.Create(new SKImageInfo(540, 960));
        game.Draw(surface.Canvas, 960);
        Assert.Equal(SKColors.Black, ColorOf(surface));
        Assert.False(game.AtRest);
        // Taken back by hand, so that the check below shows that the arriving picture asks for a
        // new drawing.
        game.NeedsDrawing = false;
        screen.Play.Until(() => game.AtRest, "the picture is there");
        Assert.True(game.NeedsDrawing);
        game.Draw(surface.Canvas, 960);
        Assert.NotEqual(SKColors.Black, ColorOf(surface));
    }

    // how many were drawn, and how many came from disk
    private (int Made, int Found) Draw(string name, SKColor expected)
    {
        var art = new Art(new SpriteIndex(Path.Combine(folder, "art")), Kept);
        using var surface = SKSurface.Create(new SKImageInfo(50, 50));
        // Drawing is repeated on a clean surface for as long as Finish returns true, as an early
        // round may show nothing yet.
        do
        {
            surface.Canvas.Clear();
            art.Draw(surface.Canvas, name, new SKRect(0, 0, 50, 50));
        }
        while (art.Finish());
        Assert.Equal(expected, ColorOf(surface));
        // it is saved beside the game
        var patience = DateTime.UtcNow.AddSeconds(20);
        // The next call looks for the file, so this waits until it is saved, but for 20 seconds at
        // most, so that a save that hangs can't hold up the test for ever.
        while (art.Count.Made > 0 && art.Saving && DateTime.UtcNow < patience)
            Thread.Yield();
        return (art.Count.Made, art.Count.Found);
    }

    private void Write(string name, string color)
    {
        Directory.CreateDirectory(Path.Combine(folder, "art"));
        File.WriteAllText(Path.Combine(folder, "art", name + ".svg"), Drawing(color));
    }

    private static string Drawing(string color) => $"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><rect width="100" height="100" fill="{color}"/></svg>""";

    private static SKColor ColorOf(SKSurface surface)
    {
        using var pixels = surface.PeekPixels();
        return pixels.GetPixelColor(pixels.Width / 2, pixels.Height / 2);
    }
}
