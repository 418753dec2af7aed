/*
 * Draws a small two-coloured picture, sends it through resizing, JPEG packing and reading, and
 * checks single pixels of the result, then hands the reader bytes that it must answer with null.
 */
using SkiaSharp;

namespace Duskhollow.Engine.Tests;

public sealed class PicturesTests
{
    [Fact]
    public void Pictures_are_resized_and_packed()
    {
        using var picture = Half(SKColors.Red, SKColors.Blue);
        using var small = Pictures.Resize(picture, 10, 10);
        // The edge between the colours moves from 20 of 40 to 5 of 10, so 1 and 8 lie clear of any
        // blending.
        Assert.Equal((SKColors.Red, SKColors.Blue), (ColorOf(small, 1, 5), ColorOf(small, 8, 5)));

        var packed = Pictures.Jpeg(picture);
        Assert.Equal([0xFF, 0xD8], packed[..2]);
        using var again = Pictures.Read(packed)!;
        // JPEG loses a little, so red is checked within 4 of pure, and at 5, 5, well away from the
        // edge at 20.
        var color = ColorOf(again, 5, 5);
        Assert.Equal((40, 20), (again.Width, again.Height));
        Assert.True(color is { Red: > 250, Green: < 5, Blue: < 5 }, $"red became {color}");
    }

    /// <summary>What comes from the web may be anything.</summary>
    [Fact]
    public void What_is_no_picture_gives_none()
    {
        using var picture = Half(SKColors.Red, SKColors.Blue);
        using var file = picture.Encode();
        var bytes = file.ToArray();
        Assert.Null(Pictures.Read([]));
        Assert.Null(Pictures.Read([1, 2, 3, 4]));
        Assert.Null(Pictures.Read(bytes.AsSpan(0, bytes.Length / 2)));
        // One too wide but a single row high, so it is the side that breaks the limit and not the
        // number of pixels.
        using var huge = SKImage.Create(new SKImageInfo(Pictures.LargestSide + 1, 1));
        using var hugeFile = huge.Encode();
        Assert.Null(Pictures.Read(hugeFile.ToArray()));
    }

    private static SKImage Half(SKColor left, SKColor right)
    {
        using var surface = SKSurface.Create(new SKImageInfo(40, 20));
        surface.Canvas.Clear(right);
        using var paint = new SKPaint { Color = left };
        surface.Canvas.DrawRect(0, 0, 20, 20, paint);
        return surface.Snapshot();
    }

    private static SKColor ColorOf(SKImage picture, int x, int y)
    {
        using var pixels = Pictures.Copy(picture);
        return pixels.GetPixel(x, y);
    }
}
