using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Reads the pictures of a <see cref="FilmEncoder"/>, one after the other.</summary>
internal sealed class FilmDecoder(SKSizeI size, int frameRate) : FilmCoder(size)
{
    private readonly int[] levels = new int[Points];
    private byte[] bytes = [];
    private int at;

    public SKImage Picture => Shown.Give();

    /// <summary>Whether a player can begin with this picture.</summary>
    /// <param name="beginning">Its first bytes.</param>
    public static bool IsWhole(ReadOnlySpan<byte> beginning) => beginning.Length > 3 && beginning[3] != (StartOfPicture & byte.MaxValue);

    /// <summary>Takes over what a picture tells. Throws <see cref="InvalidDataException"/> when that makes no sense.</summary>
    public void Decode(byte[] picture)
    {
        bytes = picture;
        ReadOnlySpan<byte> start = [0, 0, 1, StartOfPicture & byte.MaxValue];
        at = (picture.AsSpan().IndexOf(start) + start.Length) * 8;
        var isWhole = Read(2) == 0;
        while (Read(1) == 1)
            Check(at < bytes.Length * 8);
        Read(1 + TimeBits(frameRate) + 2 + (isWhole ? 3 : 4));
        var step = Read(5);
        if (!isWhole)
            Read(3);
        for (var row = 0; row < Shown.Rows; row++)
            for (var column = 0; column < Shown.Columns; column++)
                if (isWhole)
                    ReadWhole(column, row, step);
                else if (Read(1) == 0)
                    ReadChanges(column, row, step);
    }

    private void ReadWhole(int column, int row, int step)
    {
        var parts = ReadWord(ColouredBlocks);
        Read(1);
        parts |= ReadWord(BrightBlocks) << 2;
        for (var block = 0; block < BlocksInSquare; block++)
        {
            var length = ReadWord(block < 4 ? BrightMeans : ColouredMeans);
            var difference = Read(length);
            if (length > 0 && difference >> (length - 1) == 0)
                difference -= (1 << length) - 1;
            if (length > 8)
                Read(1);
            var meanStep = MeanStep(block, step);
            var mean = (difference + Guess(column, row, block, meanStep)) * meanStep;
            Remember(column, row, block, mean);
            ReadLevels((parts >> (BlocksInSquare - 1 - block) & 1) != 0, FilmCodes.Whole, 1);
            Show(column, row, block, levels, step, mean);
        }
    }

    private void ReadChanges(int column, int row, int step)
    {
        var parts = ReadWord(ColouredChanges);
        parts |= (15 - ReadWord(BrightBlocks)) << 2;
        Read(2);
        for (var block = 0; block < BlocksInSquare; block++)
            if ((parts >> (BlocksInSquare - 1 - block) & 1) != 0)
            {
                ReadLevels(true, FilmCodes.Changes, 0);
                Show(column, row, block, levels, step, null);
            }
    }

    private void ReadLevels(bool any, FilmCodes codes, int from)
    {
        Array.Clear(levels);
        for (var isLast = !any; !isLast; from++)
        {
            int zeros, level;
            if (Peek(FilmCodes.EscapeLength) == FilmCodes.Escape)
            {
                at += FilmCodes.EscapeLength + 2;
                isLast = Read(1) == 1;
                zeros = Read(6);
                Read(1);
                level = Read(12) << 20 >> 20;
                Read(1);
            }
            else
            {
                (isLast, zeros, level, var length) = codes.Read(Peek(FilmCodes.Longest));
                Check(length > 0);
                at += length;
                level = Read(1) == 1 ? -level : level;
            }

            from += zeros;
            Check(from < Points);
            levels[Order[from]] = level;
        }
    }

    private int ReadWord((int Word, int Length)[] words)
    {
        var found = Array.FindIndex(words, word => Peek(word.Length) == word.Word);
        Check(found >= 0);
        at += words[found].Length;
        return found;
    }

    private int Read(int length)
    {
        var value = Peek(length);
        at += length;
        return value;
    }

    // after the end come zeros
    private int Peek(int length)
    {
        var value = 0L;
        for (var i = at / 8; i < at / 8 + 4; i++)
            value = (value << 8) | (i < bytes.Length ? bytes[i] : 0u);
        return (int)(value >> (32 - at % 8 - length)) & ((1 << length) - 1);
    }

    private static void Check(bool makesSense)
    {
        if (!makesSense)
            throw new InvalidDataException("a picture of the film is damaged");
    }
}
