/*
 * Turns the bytes of one MPEG-4 picture back into points, as the mirror image of what the encoder
 * writes. Decode keeps the array, sets the bit position behind the start code, reads the head and
 * goes through the macroblocks row by row, while Read, ReadWord and ReadLevels move that shared
 * position on. A key frame rebuilds whole macroblocks; other pictures add changes to what
 * Reference holds from earlier calls, so they must come in order, after a key frame.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>An MPEG-4 decoder for what a <see cref="FilmEncoder"/> writes, one picture after the other.</summary>
internal sealed class FilmDecoder(SKSizeI size, int frameRate) : FilmCoder(size)
{
    private readonly int[] levels = new int[BlockSize];
    private byte[] bytes = [];
    /// <summary>
    /// Counts bits, not bytes: 13 is the sixth bit of the second byte.
    /// </summary>
    private int at;

    public SKImage Picture => Reference.Give();

    /// <summary>Whether it is a key frame, with which a player can begin.</summary>
    /// <param name="beginning">Its first bytes.</param>
    public static bool IsKeyFrame(ReadOnlySpan<byte> beginning) => beginning.Length > 3 && beginning[3] != (VideoObjectPlaneStart & byte.MaxValue);

    /// <summary>Takes over what a picture tells. Throws <see cref="InvalidDataException"/> when that makes no sense.</summary>
    public void Decode(byte[] picture)
    {
        bytes = picture;
        ReadOnlySpan<byte> start = [0, 0, 1, VideoObjectPlaneStart & byte.MaxValue];
        // Settings that stand before a key frame's start code are skipped, as size and frame rate
        // come from the constructor.
        at = (picture.AsSpan().IndexOf(start) + start.Length) * 8;
        var isKeyFrame = Read(2) == 0;
        while (Read(1) == 1)
            Check(at < bytes.Length * 8);
        // None of this is used, but its width must match WriteHead of the encoder bit for bit, or
        // the quantiser is read from the wrong place.
        Read(1 + TimeBits(frameRate) + 2 + (isKeyFrame ? 3 : 4));
        var quantiser = Read(5);
        if (!isKeyFrame)
            Read(3);
        for (var row = 0; row < Reference.Rows; row++)
            for (var column = 0; column < Reference.Columns; column++)
                if (isKeyFrame)
                    ReadIntra(column, row, quantiser);
                else if (Read(1) == 0)
                    ReadInter(column, row, quantiser);
    }

    private void ReadIntra(int column, int row, int quantiser)
    {
        var pattern = ReadWord(ChromaPatterns);
        Read(1);
        pattern |= ReadWord(LumaPatterns) << 2;
        for (var block = 0; block < BlocksInMacroblock; block++)
        {
            var length = ReadWord(block < 4 ? LumaDcSizes : ChromaDcSizes);
            var difference = Read(length);
            // A leading 0 marks a negative number: with length 3, 110 is 6, but 010 is 2 - 7 = -5.
            if (length > 0 && difference >> (length - 1) == 0)
                difference -= (1 << length) - 1;
            if (length > 8)
                Read(1);
            var dcScaler = DcScaler(block, quantiser);
            var dc = (difference + PredictDc(column, row, block, dcScaler)) * dcScaler;
            RememberDc(column, row, block, dc);
            ReadLevels((pattern >> (BlocksInMacroblock - 1 - block) & 1) != 0, FilmCodes.Intra, 1);
            Reconstruct(column, row, block, levels, quantiser, dc);
        }
    }

    private void ReadInter(int column, int row, int quantiser)
    {
        var pattern = ReadWord(InterChromaPatterns);
        // Here the luma pattern is stored inverted: index 7 gives 15 - 7 = 8, the first luma block
        // alone.
        pattern |= (15 - ReadWord(LumaPatterns)) << 2;
        Read(2);
        for (var block = 0; block < BlocksInMacroblock; block++)
            if ((pattern >> (BlocksInMacroblock - 1 - block) & 1) != 0)
            {
                ReadLevels(true, FilmCodes.Inter, 0);
                Reconstruct(column, row, block, levels, quantiser, null);
            }
    }

    private void ReadLevels(bool any, FilmCodes codes, int from)
    {
        Array.Clear(levels);
        for (var isLast = !any; !isLast; from++)
        {
            int run, level;
            if (Peek(FilmCodes.EscapeLength) == FilmCodes.Escape)
            {
                at += FilmCodes.EscapeLength + 2;
                isLast = Read(1) == 1;
                run = Read(6);
                Read(1);
                // Shifting up and down again spreads the sign of the 12 bits: 0xFFE becomes -2.
                level = Read(12) << 20 >> 20;
                Read(1);
            }
            else
            {
                (isLast, run, level, var length) = codes.Read(Peek(FilmCodes.Longest));
                Check(length > 0);
                at += length;
                level = Read(1) == 1 ? -level : level;
            }

            from += run;
            Check(from < BlockSize);
            levels[Zigzag[from]] = level;
        }
    }

    private int ReadWord((int Word, int Length)[] words)
    {
        // The place in the table is itself the value, so reordering a table changes what is read.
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
        // Four bytes are enough wherever the bits begin, as long as length is at most 25: up to 7
        // bits before them make 32.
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
