namespace Duskhollow.Engine;

/// <summary>Finds places in Thai texts where a line may end: they have no blanks between words.</summary>
internal static class Thai
{
    private const char FirstLetter = '\u0E01';
    private const char LastLetter = '\u0E5B';

    public static bool Is(char letter) => letter is >= FirstLetter and <= LastLetter;

    /// <summary>Whether a syllable surely begins at this place. Not each one is found, but none is torn apart.</summary>
    public static bool Breaks(ReadOnlySpan<char> text, int at)
    {
        if (at <= 0 || at >= text.Length || !Is(text[at - 1]) || !Is(text[at]))
            return false;
        // behind the vowels a and am, and behind the marks for repeating and leaving out, a syllable is over; marks above and below belong to what stands before
        if (text[at - 1] is '\u0E30' or '\u0E33' or '\u0E46' or '\u0E2F')
            return text[at] is not ('\u0E46' or '\u0E2F') && !IsMark(text[at]);
        // these vowels are written in front of their syllable
        return text[at] is >= '\u0E40' and <= '\u0E44' && text[at - 1] is not (>= '\u0E40' and <= '\u0E44');
    }

    private static bool IsMark(char letter) => letter is '\u0E31' or (>= '\u0E34' and <= '\u0E3A') or (>= '\u0E47' and <= '\u0E4E');
}
