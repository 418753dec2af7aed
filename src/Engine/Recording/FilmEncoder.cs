/*
 * Packs a bitmap into the bits of one MPEG-4 picture, either as a key frame that stands alone or
 * as changes to Reference. Encode converts it, writes the head and sends the macroblocks through
 * Cut, Transform and Quantise to the Write methods, which append to one shared bit buffer.
 * Reconstruct then puts the coded blocks into Reference with the same values the decoder uses, so
 * that both sides begin the next picture from the same points. The numbers given to Encode must
 * rise, because key frames and time marks are counted from earlier ones.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>An MPEG-4 encoder. Most pictures tell only what has changed (P-frames); every few seconds comes a key frame (I-frame), with which a player can begin.</summary>
/// <param name="quantiser">How coarse they are, from 1 to 31.</param>
internal sealed class FilmEncoder(SKSizeI size, int frameRate, int quantiser) : FilmCoder(size)
{
    private const int SecondsBetweenKeyFrames = 5;
    private const int GreatestLevel = 2047;

    private readonly List<byte> bytes = [];
    /// <summary>
    /// Kept for a whole macroblock, because the pattern that tells which blocks have levels is
    /// written ahead of them.
    /// </summary>
    private readonly int[][] levels = [.. Enumerable.Range(0, BlocksInMacroblock).Select(static _ => new int[BlockSize])];
    private readonly int[] dcs = new int[BlocksInMacroblock];
    private readonly float[] coefficients = new float[BlockSize];
    private readonly float[] shown = new float[BlockSize];
    private FilmPicture seen = new(size);
    private FilmPicture before = new(size);
    private int? lastKeyFrame;
    private int second;
    /// <summary>
    /// Unused low bits of the last byte; at 0 the next Write begins a new one.
    /// </summary>
    private int free;

    /// <param name="number">How many pictures came before it; those that were like their last one aren't written.</param>
    public byte[] Encode(SKBitmap picture, int number)
    {
        (seen, before) = (before, seen);
        // After the swap, before holds the picture of the last call, and the older planes are
        // overwritten. On the first call before is still blank, but a key frame doesn't compare
        // with it.
        seen.Take(picture);
        bytes.Clear();
        free = 0;
        // At 12 pictures a second a key frame is due 60 numbers after the last one, or at the
        // first call after that, since numbers may be skipped.
        var isKeyFrame = lastKeyFrame is not { } last || number - last >= SecondsBetweenKeyFrames * frameRate;
        if (isKeyFrame)
            WriteSettings();
        lastKeyFrame = isKeyFrame ? number : lastKeyFrame;
        WriteHead(isKeyFrame, number);
        for (var row = 0; row < seen.Rows; row++)
            for (var column = 0; column < seen.Columns; column++)
                if (isKeyFrame)
                    WriteIntra(column, row);
                else
                    WriteInter(column, row);
        End();
        return [.. bytes];
    }

    private void WriteSettings()
    {
        Write(VideoObjectStart, 32);
        Write(VideoObjectLayerStart, 32);
        // random_accessible_vol, video_object_type_indication (simple), is_object_layer_identifier, aspect_ratio_info (square), vol_control_parameters,
        // video_object_layer_shape (rectangular), marker_bit
        Write("0 00000001 0 0001 0 00 1");
        // vop_time_increment_resolution; then marker_bit, fixed_vop_rate, marker_bit
        Write(frameRate, 16);
        Write("1 0 1");
        Write(Reference.Size.Width, 13);
        Write("1");
        Write(Reference.Size.Height, 13);
        // marker_bit, interlaced, obmc_disable, sprite_enable, not_8_bit, quant_type, complexity_estimation_disable, resync_marker_disable,
        // data_partitioned, scalability
        Write("1 0 1 0 0 0 1 1 0 0");
        // The start code that follows must begin on a whole byte, because the decoder searches for
        // it byte by byte.
        End();
    }

    private void WriteHead(bool isKeyFrame, int number)
    {
        Write(VideoObjectPlaneStart, 32);
        // vop_coding_type, and modulo_time_base: a bit for each second that has begun
        Write(isKeyFrame ? 0 : 1, 2);
        // What was told before isn't repeated: at 12 a second, number 30 with second at 1 writes
        // one bit, and then 30 % 12 = 6 as the increment.
        for (; second < number / frameRate; second++)
            Write("1");
        // the end of those, marker_bit, vop_time_increment
        Write("0 1");
        Write(number % frameRate, TimeBits(frameRate));
        // marker_bit, vop_coded, vop_rounding_type (P-frames only), intra_dc_vlc_thr
        Write(isKeyFrame ? "1 1 000" : "1 1 0 000");
        Write(quantiser, 5);
        // vop_fcode_forward
        if (!isKeyFrame)
            Write("001");
    }

    private void WriteIntra(int column, int row)
    {
        var pattern = 0;
        for (var block = 0; block < BlocksInMacroblock; block++)
        {
            Cut(seen, column, row, block, coefficients);
            Transform(coefficients);
            dcs[block] = Math.Max(1, (int)MathF.Round(coefficients[0] / DcScaler(block, quantiser)));
            // The first coefficient travels on its own through WriteDc. Left in, it would set the
            // pattern bit and end up among the levels, which begin at 1 here.
            coefficients[0] = 0;
            pattern = (pattern << 1) | (Quantise(coefficients, levels[block]) ? 1 : 0);
        }

        // mcbpc, ac_pred_flag, cbpy
        Write(ChromaPatterns[pattern & 3]);
        Write("0");
        Write(LumaPatterns[pattern >> 2]);
        for (var block = 0; block < BlocksInMacroblock; block++)
        {
            var dcScaler = DcScaler(block, quantiser);
            WriteDc(dcs[block] - PredictDc(column, row, block, dcScaler), block < 4 ? LumaDcSizes : ChromaDcSizes);
            // Must hold the value the decoder works out, scaled back up after rounding, or the two
            // predict differently from here on.
            RememberDc(column, row, block, dcs[block] * dcScaler);
            if ((pattern >> (BlocksInMacroblock - 1 - block) & 1) != 0)
                WriteLevels(levels[block], FilmCodes.Intra, 1);
            Reconstruct(column, row, block, levels[block], quantiser, dcs[block] * dcScaler);
        }
    }

    private void WriteInter(int column, int row)
    {
        var pattern = 0;
        if (!IsSame(column, row))
            for (var block = 0; block < BlocksInMacroblock; block++)
            {
                Cut(seen, column, row, block, coefficients);
                // The change is measured against what the decoder shows, not against the bitmap
                // before, so that rounding errors don't add up from picture to picture.
                Cut(Reference, column, row, block, shown);
                for (var i = 0; i < BlockSize; i++)
                    coefficients[i] -= shown[i];
                Transform(coefficients);
                pattern = (pattern << 1) | (Quantise(coefficients, levels[block]) ? 1 : 0);
            }

        // not_coded, which alone stands for a macroblock without changes
        if (pattern == 0)
        {
            Write("1");
            // Reference stays as it is, just as the decoder leaves a macroblock alone when it
            // reads this bit.
            return;
        }

        Write("0");
        Write(InterChromaPatterns[pattern & 3]);
        // The table is used backwards here: a pattern of 8, the first luma block alone, takes
        // entry 7, and the decoder turns it round again.
        Write(LumaPatterns[15 - (pattern >> 2)]);
        // the motion vector is zero, both across and down
        Write("1 1");
        for (var block = 0; block < BlocksInMacroblock; block++)
            if ((pattern >> (BlocksInMacroblock - 1 - block) & 1) != 0)
            {
                WriteLevels(levels[block], FilmCodes.Inter, 0);
                Reconstruct(column, row, block, levels[block], quantiser, null);
            }
    }

    // a macroblock that looks as it did in the picture before isn't written again, however coarse it was
    private bool IsSame(int column, int row)
    {
        for (var plane = 0; plane < 3; plane++)
        {
            var (stride, side) = (seen.Stride(plane), plane == 0 ? FilmPicture.Macroblock : FilmPicture.Macroblock / 2);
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
        for (var i = 0; i < BlockSize; i++)
            points[i] = plane[at + i / 8 * stride + i % 8];
    }

    /// <summary>Makes levels of the coefficients, and tells whether any is left.</summary>
    private bool Quantise(float[] coefficients, int[] levels)
    {
        var any = false;
        for (var i = 0; i < BlockSize; i++)
        {
            // Cuts towards zero, so small changes vanish: with quantiser 4 the divisor is 8, and
            // 15 becomes 1, -7 becomes 0. The limit keeps a level within the 12 signed bits of an
            // escape.
            levels[i] = Math.Sign(coefficients[i]) * Math.Min(GreatestLevel, (int)(MathF.Abs(coefficients[i]) / (2 * quantiser)));
            any |= levels[i] != 0;
        }

        return any;
    }

    private void WriteDc(int difference, (int Word, int Length)[] lengths)
    {
        var length = difference == 0 ? 0 : System.Numerics.BitOperations.Log2((uint)Math.Abs(difference)) + 1;
        Write(lengths[length]);
        // Negative numbers are moved up to fit without a sign: -5 has length 3 and is written as
        // -5 + 7 = 2, or 010. For 0 the length is 0 and nothing is written.
        Write(difference > 0 ? difference : difference + (1 << length) - 1, length);
        if (length > 8)
            Write("1");
    }

    private void WriteLevels(int[] levels, FilmCodes codes, int from)
    {
        // Callers come here only when Quantise found a level, so there is a last one. It has to be
        // known beforehand, as its code differs and tells the decoder to stop.
        var last = Array.FindLastIndex(Zigzag, at => levels[at] != 0);
        for (var (i, run) = (from, 0); i <= last; i++)
        {
            var level = levels[Zigzag[i]];
            if (level == 0)
            {
                run++;
                continue;
            }

            if (codes.Find(i == last, run, Math.Abs(level)) is { } known)
            {
                Write(known);
                Write(level < 0 ? 1 : 0, 1);
            }
            else
            {
                // the third kind of escape, whether it is the last one, run, marker_bit, level, marker_bit
                Write(FilmCodes.Escape, FilmCodes.EscapeLength);
                Write(i == last ? 0b111 : 0b110, 3);
                Write(run, 6);
                Write("1");
                // The lower 12 bits of the two's complement, so -2 goes out as 0xFFE.
                Write(level & 0xFFF, 12);
                Write("1");
            }

            run = 0;
        }
    }

    /// <summary>Fills up the last byte.</summary>
    private void End()
    {
        // Adds at least one bit: on a byte that is already full, a whole 01111111 follows.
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

    /// <summary>
    /// Takes the highest bits first and splits them over bytes: with 3 bits free, the five bits
    /// 10110 put 101 into the last byte and 10 at the top of a new one, which leaves free at 6.
    /// </summary>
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
