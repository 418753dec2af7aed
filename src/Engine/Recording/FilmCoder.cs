using System.Runtime.Intrinsics;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>
/// What writing and reading pictures in MPEG-4 (simple profile, nothing moves) have in common. A square has six blocks of 8 by 8 points: four of brightness and
/// one of each colour. A block is a sum of waves; what is told of them is how strong they are, in steps.
/// </summary>
internal abstract class FilmCoder
{
    protected const int Points = 64;
    protected const int BlocksInSquare = 6;

    /// <summary>What starts a film, the settings of its pictures, and a picture.</summary>
    protected const int StartOfFilm = 0x100;
    protected const int StartOfSettings = 0x120;
    protected const int StartOfPicture = 0x1B6;

    // what lies outside is grey
    private const int Grey = 1024;

    private static readonly float[] waves = [.. Enumerable.Range(0, Points).Select(static at => (at < 8 ? MathF.Sqrt(0.125f) : 0.5f) * MathF.Cos((2 * (at % 8) + 1) * (at / 8) * MathF.PI / 16))];
    private static readonly float[] back = [.. Enumerable.Range(0, Points).Select(static at => waves[at % 8 * 8 + at / 8])];

    // those of the last whole picture, with a margin above and on the left
    private readonly int[][] means;

    protected FilmCoder(SKSizeI size)
    {
        Shown = new FilmPicture(size);
        means = [.. Shown.Planes.Select((points, plane) => Enumerable.Repeat(Grey, (Shown.Stride(plane) / 8 + 1) * (points.Length / Shown.Stride(plane) / 8 + 1)).ToArray())];
    }

    /// <summary>From the longest waves to the shortest ones.</summary>
    protected static int[] Order { get; } = [.. Enumerable.Range(0, Points).OrderBy(static at => at / 8 + at % 8).ThenBy(static at => (at / 8 + at % 8) % 2 == 0 ? at % 8 : at / 8)];

    /// <summary>The words that tell which of the four bright blocks say something.</summary>
    protected static (int Word, int Length)[] BrightBlocks { get; } = FilmCodes.Words("0011 00101 00100 1001 00011 0111 000010 1011 00010 000011 0101 1010 0100 1000 0110 11");

    /// <summary>The same for the two coloured ones, in a whole picture and in one that tells changes.</summary>
    protected static (int Word, int Length)[] ColouredBlocks { get; } = FilmCodes.Words("1 001 010 011");

    protected static (int Word, int Length)[] ColouredChanges { get; } = FilmCodes.Words("1 0011 0010 000101");

    /// <summary>The words for how many bits the mean of a block takes, for brightness and for colours.</summary>
    protected static (int Word, int Length)[] BrightMeans { get; } = FilmCodes.Words("011 11 10 010 001 0001 00001 000001 0000001 00000001");

    protected static (int Word, int Length)[] ColouredMeans { get; } = FilmCodes.Words("11 10 01 001 0001 00001 000001 0000001 00000001 000000001");

    /// <summary>The picture as whoever watches the film sees it.</summary>
    protected FilmPicture Shown { get; }

    /// <summary>How many bits tell which picture of a second it is.</summary>
    protected static int TimeBits(int frameRate) => System.Numerics.BitOperations.Log2((uint)frameRate - 1) + 1;

    protected static int PlaneOf(int block) => Math.Max(0, block - 3);

    /// <summary>Where a block begins in its plane.</summary>
    protected int Place(int column, int row, int block) =>
        block < 4 ? (row * 2 + block / 2) * 8 * Shown.Stride(0) + (column * 2 + block % 2) * 8 : row * 8 * Shown.Stride(1) + column * 8;

    /// <summary>The steps in which the mean of a block is told.</summary>
    protected static int MeanStep(int block, int step) => (block < 4, step) switch
    {
        (_, < 5) => 8,
        (true, < 9) => step * 2,
        (true, < 25) => step + 8,
        (true, _) => step * 2 - 16,
        (false, < 25) => (step + 13) / 2,
        _ => step - 6,
    };

    /// <summary>The mean that a block of a whole picture should have, as those beside it have it: above or left, wherever less has changed.</summary>
    protected int Guess(int column, int row, int block, int meanStep)
    {
        var at = MeanAt(column, row, block, out var line);
        var known = means[PlaneOf(block)];
        var (left, above, corner) = (known[at - 1], known[at - line], known[at - line - 1]);
        return ((Math.Abs(left - corner) < Math.Abs(corner - above) ? above : left) + meanStep / 2) / meanStep;
    }

    protected void Remember(int column, int row, int block, int mean) => means[PlaneOf(block)][MeanAt(column, row, block, out _)] = mean;

    /// <summary>Finds the waves in a block.</summary>
    protected static void Split(Span<float> block)
    {
        Turn(block, waves);
        Turn(block, waves);
    }

    /// <summary>Shows a block: the sum of its waves, or what was there and that sum.</summary>
    /// <param name="levels">In the order of the places, without steps.</param>
    /// <param name="mean">Of a block that stands for itself, eightfold; null adds to what was there.</param>
    protected void Show(int column, int row, int block, ReadOnlySpan<int> levels, int step, int? mean)
    {
        Span<float> sum = stackalloc float[Points];
        for (var i = 0; i < Points; i++)
            sum[i] = levels[i] == 0 ? 0 : Math.Sign(levels[i]) * (step * (2 * Math.Abs(levels[i]) + 1) - (step % 2 == 0 ? 1 : 0));
        if (mean is { } known)
            sum[0] = known;
        Turn(sum, back);
        Turn(sum, back);
        var (plane, stride, at) = (Shown.Planes[PlaneOf(block)], Shown.Stride(PlaneOf(block)), Place(column, row, block));
        for (var i = 0; i < Points; i++)
        {
            ref var point = ref plane[at + i / 8 * stride + i % 8];
            point = FilmPicture.Clamp((int)MathF.Round(sum[i]) + (mean is null ? point : 0));
        }
    }

    private int MeanAt(int column, int row, int block, out int line)
    {
        line = Shown.Stride(PlaneOf(block)) / 8 + 1;
        return block < 4 ? (row * 2 + block / 2 + 1) * line + column * 2 + block % 2 + 1 : (row + 1) * line + column + 1;
    }

    private static void Turn(Span<float> block, float[] by)
    {
        Span<float> turned = stackalloc float[Points];
        for (var i = 0; i < 8; i++)
        {
            var sum = Vector256<float>.Zero;
            for (var j = 0; j < 8; j++)
                sum += Vector256.Create<float>(block.Slice(j * 8, 8)) * by[i * 8 + j];
            for (var j = 0; j < 8; j++)
                turned[j * 8 + i] = sum[j];
        }

        turned.CopyTo(block);
    }
}
