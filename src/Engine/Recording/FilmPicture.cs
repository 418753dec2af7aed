/*
 * Holds one picture as three byte planes and converts it from and to pixels of four bytes. Take
 * fills the planes from a bitmap, and Give makes an image of them without the filling at the right
 * and bottom. Between the two, other code works on Planes directly, finding lines through Stride.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>A picture in YCbCr 4:2:0: luma, and both chroma planes at half the size. It is filled up to whole macroblocks of 16 by 16 points.</summary>
internal sealed class FilmPicture(SKSizeI size)
{
    public const int Macroblock = 16;

    public SKSizeI Size => size;

    /// <summary>
    /// Rounded up: a width of 1422 gives (1422 + 15) / 16 = 89 macroblocks, so a line of luma has
    /// 1424 points.
    /// </summary>
    public int Columns => (size.Width + Macroblock - 1) / Macroblock;

    public int Rows => (size.Height + Macroblock - 1) / Macroblock;

    public byte[][] Planes { get; } = MakePlanes(size);

    /// <summary>How many points a line of a plane has.</summary>
    public int Stride(int plane) => Columns * (plane == 0 ? Macroblock : Macroblock / 2);

    /// <summary>
    /// The bitmap must have this size, with blue, green and red first in its four bytes and no gap
    /// between lines, as places are worked out from the width alone.
    /// </summary>
    public void Take(SKBitmap picture)
    {
        var points = picture.GetPixelSpan();
        var line = Stride(0);
        for (var y = 0; y < Rows * Macroblock; y += 2)
            for (var x = 0; x < line; x += 2)
            {
                var (red, green, blue) = (0, 0, 0);
                for (var i = 0; i < 4; i++)
                {
                    // the edge goes on outside
                    var at = (Math.Min(y + i / 2, size.Height - 1) * size.Width + Math.Min(x + i % 2, size.Width - 1)) * 4;
                    var (b, g, r) = (points[at], points[at + 1], points[at + 2]);
                    (red, green, blue) = (red + r, green + g, blue + b);
                    // Luma runs from 16 for black to 235 for white: (220 * 255 + 128) >> 8 is 219,
                    // plus 16.
                    Planes[0][(y + i / 2) * line + x + i % 2] = (byte)(((66 * r + 129 * g + 25 * b + 128) >> 8) + 16);
                }

                var colour = y / 2 * Stride(1) + x / 2;
                // The sums cover four points, so the shift is 10 instead of 8, which takes the
                // average as well. Grey gives 128.
                Planes[1][colour] = (byte)(((-38 * red - 74 * green + 112 * blue + 512) >> 10) + 128);
                Planes[2][colour] = (byte)(((112 * red - 94 * green - 18 * blue + 512) >> 10) + 128);
            }
    }

    public SKImage Give()
    {
        var info = new SKImageInfo(size.Width, size.Height, SKColorType.Bgra8888, SKAlphaType.Opaque);
        var points = new byte[info.BytesSize];
        for (var (y, at) = (0, 0); y < size.Height; y++)
            for (var x = 0; x < size.Width; x++, at += 4)
            {
                var colour = y / 2 * Stride(1) + x / 2;
                var (light, blue, red) = (298 * (Planes[0][y * Stride(0) + x] - 16) + 128, Planes[1][colour] - 128, Planes[2][colour] - 128);
                // Rounded planes can stand for colours outside 0 to 255, which would wrap around
                // without Clamp.
                points[at] = Clamp((light + 516 * blue) >> 8);
                points[at + 1] = Clamp((light - 100 * blue - 208 * red) >> 8);
                points[at + 2] = Clamp((light + 409 * red) >> 8);
                points[at + 3] = byte.MaxValue;
            }

        return SKImage.FromPixelCopy(info, points);
    }

    public static byte Clamp(int value) => (byte)Math.Clamp(value, byte.MinValue, byte.MaxValue);

    /// <summary>
    /// Static, as an initialiser can't use Columns and Rows; the rounding has to agree with theirs.
    /// </summary>
    private static byte[][] MakePlanes(SKSizeI size)
    {
        var macroblocks = (size.Width + Macroblock - 1) / Macroblock * ((size.Height + Macroblock - 1) / Macroblock);
        return [new byte[macroblocks * Macroblock * Macroblock], new byte[macroblocks * Macroblock * Macroblock / 4], new byte[macroblocks * Macroblock * Macroblock / 4]];
    }
}
