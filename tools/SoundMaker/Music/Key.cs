namespace Duskhollow.SoundMaker;

/// <summary>What the degrees 1 to 7 of a tune mean.</summary>
public sealed class Key
{
    private static readonly int[] major = [0, 2, 4, 5, 7, 9, 11];
    private static readonly Dictionary<string, int[]> scales = new()
    {
        ["major"] = major,
        ["minor"] = [0, 2, 3, 5, 7, 8, 10],
        ["mixolydian"] = [0, 2, 4, 5, 7, 9, 10],
    };

    private readonly int first;
    private readonly int[] scale;

    public Key(string tonic, string mode, Statement line)
    {
        if (!Pitch.TryClass(tonic, out var semitones, out var length) || length != tonic.Length)
            throw line.Wrong($"there is no key of '{tonic}'");
        first = Pitch.C4 + semitones;
        scale = scales.GetValueOrDefault(mode) ?? throw line.Wrong($"there is no scale '{mode}'");
    }

    /// <summary>The note of a degree such as "5", "#4" or "b2": # raises the tone of this scale, b lowers that of the major one.</summary>
    public bool TryDegree(ReadOnlySpan<char> text, out int note)
    {
        note = 0;
        var sign = text.Length == 2 ? text[0] : ' ';
        if (text.Length is < 1 or > 2 || sign is not (' ' or '#' or 'b') || text[^1] is < '1' or > '7')
            return false;
        var degree = text[^1] - '1';
        note = first + (sign == 'b' ? major[degree] - 1 : scale[degree] + (sign == '#' ? 1 : 0));
        return true;
    }
}
