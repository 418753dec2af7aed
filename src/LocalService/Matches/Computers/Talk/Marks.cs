namespace Duskhollow.LocalService;

/// <summary>
/// By what lines are told apart: words, pairs of words, also with another one between them, groups of letters and what words
/// have in common, as "liar" and "guilty" do.
/// </summary>
internal static class Marks
{
    /// <summary>How many there are; the few that meet by chance do no harm.</summary>
    public const int Count = 1 << 16;

    /// <summary>The same for lines that say the same word for word.</summary>
    public static string KeyOf(string line) => string.Join(' ', WordsOf(line)) + (line.Contains('?') ? "?" : "");

    /// <summary>The marks of a line; <paramref name="kin"/> knows what a word has in common with others.</summary>
    public static HashSet<int> Of(string line, ILookup<string, string> kin)
    {
        var marks = new HashSet<int>();
        var (last, before) = ("^", "");
        string[] lastKin = [last];
        foreach (var word in WordsOf(line))
        {
            var letters = ThaiWords.IsThai(word[0]) ? word : $"<{word}>";
            for (var length = 3; length <= 4; length++)
                for (var at = 0; at + length <= letters.Length; at++)
                    Add(letters.AsSpan(at, length));
            Add($" {word}");
            Add($"{last} {word}");
            if (before.Length > 0)
                Add($"{before} * {word}");
            string[] all = [.. kin[word].DefaultIfEmpty(word)];
            foreach (var common in all)
            {
                Add($"%{common}");
                foreach (var lastCommon in lastKin)
                    Add($"%{lastCommon} {common}");
            }

            lastKin = all;
            (before, last) = (last, word);
        }

        Add($"{last} $");
        if (line.Contains('?'))
            Add("?");
        return marks;

        // the hash of a string is another one at each start
        void Add(ReadOnlySpan<char> mark)
        {
            var hash = 2166136261u;
            foreach (var letter in mark)
                hash = unchecked((hash ^ letter) * 16777619);
            marks.Add((int)((hash ^ (hash >> 15)) % Count));
        }
    }

    /// <summary>Turns what the marks of a line say for each kind into shares.</summary>
    public static void Share(Span<float> said, int marks)
    {
        var (most, sum) = (float.MinValue, 0f);
        foreach (var one in said)
            most = MathF.Max(most, one);
        foreach (ref var one in said)
            sum += one = MathF.Exp((one - most) / MathF.Sqrt(marks));
        foreach (ref var one in said)
            one /= sum;
    }

    private static string[] WordsOf(string line) =>
        new string([.. line.Replace("'", "").Select(static letter => char.IsLetterOrDigit(letter) || char.GetUnicodeCategory(letter) == System.Globalization.UnicodeCategory.NonSpacingMark || letter is '@' or '#' ? letter : ' ')]).Split(' ', StringSplitOptions.RemoveEmptyEntries);
}
