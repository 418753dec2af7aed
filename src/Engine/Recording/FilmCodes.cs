namespace Duskhollow.Engine;

/// <summary>The variable-length codes of MPEG-4 for the coefficients of a block: the run of zeros before one, its level, and whether it is the last.</summary>
internal sealed class FilmCodes
{
    /// <summary>Stands before what has no word of its own.</summary>
    public const int Escape = 0b0000011;
    public const int EscapeLength = 7;
    public const int Longest = 12;

    private readonly (int Word, int Length)[][][] words;
    private readonly (bool IsLast, int Run, int Level, int Length)[] meanings = new (bool, int, int, int)[1 << Longest];

    /// <param name="between">The words after a run of no zero, of one, and so on; each time for the levels 1, 2, ...</param>
    /// <param name="last">The same when nothing else follows.</param>
    private FilmCodes(string[] between, string[] last)
    {
        words = [.. new[] { between, last }.Select(static rows => rows.Select(Words).ToArray())];
        for (var end = 0; end < words.Length; end++)
            for (var run = 0; run < words[end].Length; run++)
                for (var level = 1; level <= words[end][run].Length; level++)
                {
                    var (word, length) = words[end][run][level - 1];
                    Array.Fill(meanings, (end == 1, run, level, length), word << (Longest - length), 1 << (Longest - length));
                }
    }

    /// <summary>For intra blocks, which stand for themselves.</summary>
    public static FilmCodes Intra { get; } = new(
        [
            "10 110 1111 01101 01100 010101 010011 010010 0010111 00011111 00011110 00011101 000100101 000100100 000100011 000100001 0000100001 0000100000 0000001111 0000001110 00000000111 00000000110 00000100000 00000100001 000001010000 000001010001 000001010010",
            "1110 010100 0010110 00011100 000100000 000011111 0000001101 00000100010 000001010011 000001010101",
            "01011 0010101 000011110 0000001100 000001010110", "010001 00011011 000011101 0000001011", "010000 000100010 0000001010", "001101 000011100 0000001000",
            "0010010 000011011 000001010100", "0010100 000011010 000001010111", "00011001 0000001001", "00011000 00000100011", "00010111", "000011001", "000011000", "0000000111", "000001011000",
        ],
        [
            "0111 001100 00010110 000010111 0000000110 00000000101 00000000100 000001011001", "001111 000010110 0000000101", "001110 0000000100", "0010001 00000100100", "0010000 00000100101",
            "0010011 000001011010", "00010101 000001011011", "00010100", "00010011", "00011010", "000010101", "000010100", "000010011", "000010010", "000010001", "00000100110", "00000100111",
            "000001011100", "000001011101", "000001011110", "000001011111",
        ]);

    /// <summary>For inter blocks, which tell what has changed.</summary>
    public static FilmCodes Inter { get; } = new(
        [
            "10 1111 010101 0010111 00011111 000100101 000100100 0000100001 0000100000 00000000111 00000000110 00000100000", "110 010100 00011110 0000001111 00000100001 000001010000",
            "1110 00011101 0000001110 000001010001", "01101 000100011 0000001101", "01100 000100010 000001010010", "01011 0000001100 000001010011", "010011 0000001011 000001010100",
            "010010 0000001010", "010001 0000001001", "010000 0000001000", "0010110 000001010101", "0010101", "0010100", "00011100", "00011011", "000100001", "000100000", "000011111", "000011110",
            "000011101", "000011100", "000011011", "000011010", "00000100010", "00000100011", "000001010110", "000001010111",
        ],
        [
            "0111 000011001 00000000101", "001111 00000000100", "001110", "001101", "001100", "0010011", "0010010", "0010001", "0010000", "00011010", "00011001", "00011000", "00010111", "00010110",
            "00010101", "00010100", "00010011", "000011000", "000010111", "000010110", "000010101", "000010100", "000010011", "000010010", "000010001", "0000000111", "0000000110", "0000000101",
            "0000000100", "00000100100", "00000100101", "00000100110", "00000100111", "000001011000", "000001011001", "000001011010",
            "000001011011", "000001011100", "000001011101", "000001011110", "000001011111",
        ]);

    /// <summary>Words as they stand here, with a space between them.</summary>
    public static (int Word, int Length)[] Words(string row) => [.. row.Split(' ').Select(static word => (Convert.ToInt32(word, 2), word.Length))];

    /// <summary>The word for a level without its sign; null when there is none.</summary>
    public (int Word, int Length)? Find(bool isLast, int run, int level) =>
        words[isLast ? 1 : 0] is var rows && run < rows.Length && level <= rows[run].Length ? rows[run][level - 1] : null;

    /// <summary>What the next bits mean; a length of 0 is no word.</summary>
    public (bool IsLast, int Run, int Level, int Length) Read(int bits) => meanings[bits];
}
