using System.Runtime.Intrinsics;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>
/// What encoder and decoder of MPEG-4 Part 2 video (simple profile, without motion vectors) have in common. A macroblock has six blocks of 8 by 8 points: four
/// of luma and one of each chroma. A block goes through a discrete cosine transform (DCT), and the quantiser makes levels of its coefficients.
/// </summary>
internal abstract class FilmCoder
{
    protected const int BlockSize = 64;
    protected const int BlocksInMacroblock = 6;

    /// <summary>The start codes of a film, of the settings of its pictures, and of a picture.</summary>
    protected const int VideoObjectStart = 0x100;
    protected const int VideoObjectLayerStart = 0x120;
    protected const int VideoObjectPlaneStart = 0x1B6;

    // what lies outside is grey
    private const int Grey = 1024;

    private static readonly float[] dct =
    [
        .. Enumerable.Range(0, BlockSize).Select(static at =>
            (at < 8 ? MathF.Sqrt(0.125f) : 0.5f) * MathF.Cos((2 * (at % 8) + 1) * (at / 8) * MathF.PI / 16)),
    ];
    private static readonly float[] inverseDct = [.. Enumerable.Range(0, BlockSize).Select(static at => dct[at % 8 * 8 + at / 8])];

    // the DC coefficients of the last key frame, with a margin above and on the left
    private readonly int[][] dcs;

    protected FilmCoder(SKSizeI size)
    {
        Reference = new FilmPicture(size);
        dcs = [.. Reference.Planes.Select((points, plane) => Enumerable.Repeat(Grey, (Reference.Stride(plane) / 8 + 1) * (points.Length / Reference.Stride(plane) / 8 + 1)).ToArray())];
    }

    /// <summary>The zigzag scan: from the lowest frequencies to the highest ones.</summary>
    protected static int[] Zigzag { get; } = [.. Enumerable.Range(0, BlockSize).OrderBy(static at => at / 8 + at % 8).ThenBy(static at => (at / 8 + at % 8) % 2 == 0 ? at % 8 : at / 8)];

    /// <summary>The coded block patterns: words that tell which of the four luma blocks hold anything.</summary>
    protected static (int Word, int Length)[] LumaPatterns { get; } = FilmCodes.Words("0011 00101 00100 1001 00011 0111 000010 1011 00010 000011 0101 1010 0100 1000 0110 11");

    /// <summary>The same for the two chroma blocks, in key frames and in the others.</summary>
    protected static (int Word, int Length)[] ChromaPatterns { get; } = FilmCodes.Words("1 001 010 011");

    protected static (int Word, int Length)[] InterChromaPatterns { get; } = FilmCodes.Words("1 0011 0010 000101");

    /// <summary>The words for how many bits the DC coefficient of a block takes, for luma and for chroma.</summary>
    protected static (int Word, int Length)[] LumaDcSizes { get; } = FilmCodes.Words("011 11 10 010 001 0001 00001 000001 0000001 00000001");

    protected static (int Word, int Length)[] ChromaDcSizes { get; } = FilmCodes.Words("11 10 01 001 0001 00001 000001 0000001 00000001 000000001");

    /// <summary>The reference frame: the picture as the decoder has it, from which the next one tells the changes.</summary>
    protected FilmPicture Reference { get; }

    /// <summary>How many bits tell which picture of a second it is.</summary>
    protected static int TimeBits(int frameRate) => System.Numerics.BitOperations.Log2((uint)frameRate - 1) + 1;

    protected static int PlaneOf(int block) => Math.Max(0, block - 3);

    /// <summary>Where a block begins in its plane.</summary>
    protected int Place(int column, int row, int block) =>
        block < 4 ? (row * 2 + block / 2) * 8 * Reference.Stride(0) + (column * 2 + block % 2) * 8 : row * 8 * Reference.Stride(1) + column * 8;

    /// <summary>The quantiser of the DC coefficient of a block.</summary>
    protected static int DcScaler(int block, int quantiser) => (block < 4, quantiser) switch
    {
        (_, < 5) => 8,
        (true, < 9) => quantiser * 2,
        (true, < 25) => quantiser + 8,
        (true, _) => quantiser * 2 - 16,
        (false, < 25) => (quantiser + 13) / 2,
        _ => quantiser - 6,
    };

    /// <summary>DC prediction: what the blocks beside it let expect, the one above or the one on the left, wherever less has changed.</summary>
    protected int PredictDc(int column, int row, int block, int dcScaler)
    {
        var at = DcAt(column, row, block, out var line);
        var known = dcs[PlaneOf(block)];
        var (left, above, corner) = (known[at - 1], known[at - line], known[at - line - 1]);
        return ((Math.Abs(left - corner) < Math.Abs(corner - above) ? above : left) + dcScaler / 2) / dcScaler;
    }

    protected void RememberDc(int column, int row, int block, int dc) => dcs[PlaneOf(block)][DcAt(column, row, block, out _)] = dc;

    /// <summary>The forward DCT.</summary>
    protected static void Transform(Span<float> block)
    {
        Multiply(block, dct);
        Multiply(block, dct);
    }

    /// <summary>Dequantises a block and adds its inverse DCT to the reference frame.</summary>
    /// <param name="levels">The quantised coefficients by their places, not in zigzag.</param>
    /// <param name="dc">The DC coefficient of an intra block, which replaces what was there; null for an inter block.</param>
    protected void Reconstruct(int column, int row, int block, ReadOnlySpan<int> levels, int quantiser, int? dc)
    {
        Span<float> sum = stackalloc float[BlockSize];
        for (var i = 0; i < BlockSize; i++)
            sum[i] = levels[i] == 0 ? 0 : Math.Sign(levels[i]) * (quantiser * (2 * Math.Abs(levels[i]) + 1) - (quantiser % 2 == 0 ? 1 : 0));
        if (dc is { } known)
            sum[0] = known;
        Multiply(sum, inverseDct);
        Multiply(sum, inverseDct);
        var (plane, stride, at) = (Reference.Planes[PlaneOf(block)], Reference.Stride(PlaneOf(block)), Place(column, row, block));
        for (var i = 0; i < BlockSize; i++)
        {
            ref var point = ref plane[at + i / 8 * stride + i % 8];
            point = FilmPicture.Clamp((int)MathF.Round(sum[i]) + (dc is null ? point : 0));
        }
    }

    private int DcAt(int column, int row, int block, out int line)
    {
        line = Reference.Stride(PlaneOf(block)) / 8 + 1;
        return block < 4 ? (row * 2 + block / 2 + 1) * line + column * 2 + block % 2 + 1 : (row + 1) * line + column + 1;
    }

    private static void Multiply(Span<float> block, float[] by)
    {
        Span<float> turned = stackalloc float[BlockSize];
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
