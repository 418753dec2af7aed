namespace Duskhollow.SoundMaker;

/// <summary>Notes as numbers: a semitone is 1, middle C (C4) is 60.</summary>
public static class Pitch
{
    public const int C4 = 60;

    private static readonly int[] naturals = [9, 11, 0, 2, 4, 5, 7];

    public static double Hertz(double note) => 440 * Math.Pow(2, (note - 69) / 12);

    public static double Cents(double cents) => Math.Pow(2, cents / 1200);

    /// <summary>The semitones above C of the letters at the start of a text, such as "F#" or "Bb".</summary>
    public static bool TryClass(ReadOnlySpan<char> text, out int semitones, out int length)
    {
        (semitones, length) = (0, 0);
        if (text.IsEmpty || text[0] is < 'A' or > 'G')
            return false;
        semitones = naturals[text[0] - 'A'];
        length = 1;
        if (text.Length > 1 && text[1] is '#' or 'b')
        {
            semitones += text[1] == '#' ? 1 : -1;
            length = 2;
        }

        return true;
    }

    public static bool TryNote(ReadOnlySpan<char> text, out int note)
    {
        note = 0;
        if (!TryClass(text, out var semitones, out var length) || !int.TryParse(text[length..], out var octave))
            return false;
        note = 12 * (octave + 1) + semitones;
        return true;
    }
}
