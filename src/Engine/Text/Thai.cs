namespace Duskhollow.Engine;

/// <summary>
/// Word segmentation for Thai: finds places where a line may end; they have no blanks between words. Words that it knows are
/// never torn apart; in anything else a line ends between syllables.
/// </summary>
internal sealed class Thai
{
    private const char FirstLetter = '\u0E01';
    private const char LastLetter = '\u0E5B';

    private const char Again = '\u0E46';
    private const char Tie = '\u00A0';

    // a letter that belongs to no known word costs more than any way through known ones
    private const int Unknown = 1000;

    private readonly HashSet<string> words;
    private readonly HashSet<string>.AlternateLookup<ReadOnlySpan<char>> lookup;
    private readonly int longest;

    /// <param name="file">One word a line; without it there are only syllables.</param>
    public Thai(string file)
    {
        words = File.Exists(file) ? [.. File.ReadLines(file).Where(static line => line.Length > 0)] : [];
        lookup = words.GetAlternateLookup<ReadOnlySpan<char>>();
        longest = words.Count == 0 ? 0 : words.Max(static word => word.Length);
    }

    public static bool Is(int letter) => letter is >= FirstLetter and <= LastLetter;

    /// <summary>Whether a blank stands between a word and its number, as in "player 6", which belong on one line. A number that is tied to the next word counts that.</summary>
    public static bool IsBeforeNumber(string text, int at)
    {
        if (text[at] != ' ' || at == 0 || !Is(text[at - 1]))
            return false;
        var end = at + 1;
        while (end < text.Length && char.IsAsciiDigit(text[end]))
            end++;
        return end > at + 1 && (end == text.Length || text[end] != Tie);
    }

    /// <summary>For each letter whether a line may end before it; null when there is nothing Thai in the text.</summary>
    /// <param name="room">So many letters fit into a line; a longer word is read as its parts.</param>
    public bool[]? Breaks(string text, float room = float.PositiveInfinity)
    {
        bool[]? breaks = null;
        for (var i = 0; i < text.Length; i++)
        {
            if (!Is(text[i]))
                continue;
            var end = i + 1;
            while (end < text.Length && Is(text[end]))
                end++;
            Read(text.AsSpan(i, end - i), room, (breaks ??= new bool[text.Length]).AsSpan(i, end - i));
            i = end;
        }

        return breaks;
    }

    // reads a stretch as the fewest words, from its end to its beginning
    private void Read(ReadOnlySpan<char> text, float room, Span<bool> breaks)
    {
        var cost = new int[text.Length + 1];
        var next = new int[text.Length];
        for (var at = text.Length - 1; at >= 0; at--)
        {
            (cost[at], next[at]) = (cost[at + 1] + Unknown, 0);
            for (var length = Math.Min(longest, text.Length - at); length > 0; length--)
            {
                // the mark for repeating belongs to the word before it
                var end = at + length;
                while (end < text.Length && text[end] == Again)
                    end++;
                if (cost[end] + 1 < cost[at] && EndsAt(text, end) && lookup.Contains(text.Slice(at, length)) && Letters(text.Slice(at, length)) <= room)
                    (cost[at], next[at]) = (cost[end] + 1, end - at);
            }
        }

        var known = false;
        for (var at = 0; at < text.Length; at += Math.Max(1, next[at]))
        {
            var word = next[at] > 0;
            breaks[at] = at > 0 && (word || known ? EndsAt(text, at) : SyllableBegins(text, at));
            known = word;
        }
    }

    // whatever is written above, below or behind a letter stays with it
    private static bool EndsAt(ReadOnlySpan<char> text, int at) => at >= text.Length || !(IsMark(text[at]) || text[at] is '\u0E30' or '\u0E32' or '\u0E33' or '\u0E45' or '\u0E46' or '\u0E2F');

    // not each one is found, but none is torn apart
    private static bool SyllableBegins(ReadOnlySpan<char> text, int at)
    {
        // behind the vowels a and am, and behind the marks for repeating and leaving out, a syllable is over
        if (text[at - 1] is '\u0E30' or '\u0E33' or '\u0E46' or '\u0E2F')
            return text[at] is not ('\u0E46' or '\u0E2F') && !IsMark(text[at]);
        // these vowels are written in front of their syllable
        return text[at] is >= '\u0E40' and <= '\u0E44' && text[at - 1] is not (>= '\u0E40' and <= '\u0E44');
    }

    // marks take no room of their own
    private static int Letters(ReadOnlySpan<char> word)
    {
        var letters = 0;
        foreach (var letter in word)
            letters += IsMark(letter) ? 0 : 1;
        return letters;
    }

    private static bool IsMark(char letter) => letter is '\u0E31' or (>= '\u0E34' and <= '\u0E3A') or (>= '\u0E47' and <= '\u0E4E');
}
