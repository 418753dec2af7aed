using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Writes pictures in MPEG-4. Most of them tell only what has changed; every few seconds there is a whole one, from which a player can begin.</summary>
/// <param name="step">How coarse they are, from 1 to 31.</param>
internal sealed class FilmEncoder(SKSizeI size, int frameRate, int step) : FilmCoder(size)
{
    private const int SecondsBetweenWhole = 5;
    private const int GreatestLevel = 2047;

    private readonly List<byte> bytes = [];
    private readonly int[][] levels = [.. Enumerable.Range(0, BlocksInSquare).Select(static _ => new int[Points])];
    private readonly int[] means = new int[BlocksInSquare];
    private readonly float[] waves = new float[Points];
    private readonly float[] shown = new float[Points];
    private FilmPicture seen = new(size);
    private FilmPicture before = new(size);
    private int? whole;
    private int second;
    private int free;

    /// <param name="number">How many pictures came before it; those that were like their last one aren't written.</param>
    public byte[] Encode(SKBitmap picture, int number)
    {
        (seen, before) = (before, seen);
        seen.Take(picture);
        bytes.Clear();
        free = 0;
        var isWhole = whole is not { } last || number - last >= SecondsBetweenWhole * frameRate;
        if (isWhole)
            WriteSettings();
        whole = isWhole ? number : whole;
        WriteHead(isWhole, number);
        for (var row = 0; row < seen.Rows; row++)
            for (var column = 0; column < seen.Columns; column++)
                if (isWhole)
                    WriteWhole(column, row);
                else
                    WriteChanges(column, row);
        End();
        return [.. bytes];
    }

    private void WriteSettings()
    {
        Write(StartOfFilm, 32);
        Write(StartOfSettings, 32);
        // can't be entered everywhere, simple, no version, square points, nothing more
        Write("0 00000001 0 0001 0 00 1");
        Write(frameRate, 16);
        Write("1 0 1");
        Write(Shown.Size.Width, 13);
        Write("1");
        Write(Shown.Size.Height, 13);
        // not interlaced, no overlaps, no sprites, 8 bits, plain steps, nothing estimated, no marks, one part, one layer
        Write("1 0 1 0 0 0 1 1 0 0");
        End();
    }

    private void WriteHead(bool isWhole, int number)
    {
        Write(StartOfPicture, 32);
        Write(isWhole ? 0 : 1, 2);
        for (; second < number / frameRate; second++)
            Write("1");
        Write("0 1");
        Write(number % frameRate, TimeBits(frameRate));
        Write(isWhole ? "1 1 000" : "1 1 0 000");
        Write(step, 5);
        if (!isWhole)
            Write("001");
    }

    private void WriteWhole(int column, int row)
    {
        var parts = 0;
        for (var block = 0; block < BlocksInSquare; block++)
        {
            Cut(seen, column, row, block, waves);
            Split(waves);
            means[block] = Math.Max(1, (int)MathF.Round(waves[0] / MeanStep(block, step)));
            waves[0] = 0;
            parts = (parts << 1) | (Measure(waves, levels[block]) ? 1 : 0);
        }

        Write(ColouredBlocks[parts & 3]);
        Write("0");
        Write(BrightBlocks[parts >> 2]);
        for (var block = 0; block < BlocksInSquare; block++)
        {
            var meanStep = MeanStep(block, step);
            WriteMean(means[block] - Guess(column, row, block, meanStep), block < 4 ? BrightMeans : ColouredMeans);
            Remember(column, row, block, means[block] * meanStep);
            if ((parts >> (BlocksInSquare - 1 - block) & 1) != 0)
                WriteLevels(levels[block], FilmCodes.Whole, 1);
            Show(column, row, block, levels[block], step, means[block] * meanStep);
        }
    }

    private void WriteChanges(int column, int row)
    {
        var parts = 0;
        if (!IsSame(column, row))
            for (var block = 0; block < BlocksInSquare; block++)
            {
                Cut(seen, column, row, block, waves);
                Cut(Shown, column, row, block, shown);
                for (var i = 0; i < Points; i++)
                    waves[i] -= shown[i];
                Split(waves);
                parts = (parts << 1) | (Measure(waves, levels[block]) ? 1 : 0);
            }

        if (parts == 0)
        {
            Write("1");
            return;
        }

        Write("0");
        Write(ColouredChanges[parts & 3]);
        Write(BrightBlocks[15 - (parts >> 2)]);
        // it hasn't moved
        Write("1 1");
        for (var block = 0; block < BlocksInSquare; block++)
            if ((parts >> (BlocksInSquare - 1 - block) & 1) != 0)
            {
                WriteLevels(levels[block], FilmCodes.Changes, 0);
                Show(column, row, block, levels[block], step, null);
            }
    }

    // what didn't change has been told as well as it can be
    private bool IsSame(int column, int row)
    {
        for (var plane = 0; plane < 3; plane++)
        {
            var (stride, side) = (seen.Stride(plane), plane == 0 ? FilmPicture.Square : FilmPicture.Square / 2);
            for (var y = 0; y < side; y++)
            {
                var at = (row * side + y) * stride + column * side;
                if (!seen.Planes[plane].AsSpan(at, side).SequenceEqual(before.Planes[plane].AsSpan(at, side)))
                    return false;
            }
        }

        return true;
    }

    private void Cut(FilmPicture picture, int column, int row, int block, Span<float> points)
    {
        var (plane, stride, at) = (picture.Planes[PlaneOf(block)], picture.Stride(PlaneOf(block)), Place(column, row, block));
        for (var i = 0; i < Points; i++)
            points[i] = plane[at + i / 8 * stride + i % 8];
    }

    /// <summary>Counts how many steps each wave has, and whether there is any.</summary>
    private bool Measure(float[] waves, int[] steps)
    {
        var any = false;
        for (var i = 0; i < Points; i++)
        {
            steps[i] = Math.Sign(waves[i]) * Math.Min(GreatestLevel, (int)(MathF.Abs(waves[i]) / (2 * step)));
            any |= steps[i] != 0;
        }

        return any;
    }

    private void WriteMean(int difference, (int Word, int Length)[] lengths)
    {
        var length = difference == 0 ? 0 : System.Numerics.BitOperations.Log2((uint)Math.Abs(difference)) + 1;
        Write(lengths[length]);
        Write(difference > 0 ? difference : difference + (1 << length) - 1, length);
        if (length > 8)
            Write("1");
    }

    private void WriteLevels(int[] levels, FilmCodes codes, int from)
    {
        var last = Array.FindLastIndex(Order, at => levels[at] != 0);
        for (var (i, zeros) = (from, 0); i <= last; i++)
        {
            var level = levels[Order[i]];
            if (level == 0)
            {
                zeros++;
                continue;
            }

            if (codes.Find(i == last, zeros, Math.Abs(level)) is { } known)
            {
                Write(known);
                Write(level < 0 ? 1 : 0, 1);
            }
            else
            {
                Write(FilmCodes.Escape, FilmCodes.EscapeLength);
                Write(i == last ? 0b111 : 0b110, 3);
                Write(zeros, 6);
                Write("1");
                Write(level & 0xFFF, 12);
                Write("1");
            }

            zeros = 0;
        }
    }

    /// <summary>Fills up the last byte.</summary>
    private void End()
    {
        Write("0");
        while (free > 0)
            Write("1");
    }

    private void Write((int Word, int Length) code) => Write(code.Word, code.Length);

    private void Write(string bits)
    {
        foreach (var bit in bits)
            if (bit != ' ')
                Write(bit - '0', 1);
    }

    private void Write(int value, int length)
    {
        while (length > 0)
        {
            if (free == 0)
            {
                bytes.Add(0);
                free = 8;
            }

            var taken = Math.Min(free, length);
            (free, length) = (free - taken, length - taken);
            bytes[^1] |= (byte)(((value >> length) & ((1 << taken) - 1)) << free);
        }
    }
}
