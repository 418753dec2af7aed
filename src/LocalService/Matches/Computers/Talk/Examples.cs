using System.Numerics;
using System.Runtime.CompilerServices;

namespace Duskhollow.LocalService;

/// <summary>
/// Tells by labelled examples what a line asks or says. Words, pairs of words, also with another one between them, and groups of letters speak for each kind, as
/// much as the examples have taught. It learns at each start, in a tenth of a second and always the same.
/// </summary>
internal sealed class Examples
{
    /// <summary>How many marks of a line are told apart; the few that meet by chance do no harm.</summary>
    private const int Marks = 1 << 14;
    private const int Rounds = 8;
    private const float Pace = 8;

    /// <summary>Above this share an example counts as known, and rests for some rounds. That halves the time.</summary>
    private const float Known = 0.95f;
    private const int Rest = 2;

    /// <summary>Below this share of all that speaks for questions, or for statements, nothing is clear.</summary>
    private const float Clear = 0.45f;

    /// <summary>Up to this share for questions, what isn't clear is taken for a remark.</summary>
    private const float Doubtful = 0.45f;

    private static readonly int Lane = Vector<float>.Count;

    private readonly Remark[] kinds;

    /// <summary>What each mark says for each kind, mark by mark.</summary>
    private readonly float[] weights;
    private readonly int width;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Examples(IReadOnlyList<(string Kind, string Line)> lines)
    {
        string[] names = [.. lines.Select(static line => line.Kind).Distinct()];
        kinds = [.. names.Select(static name => Enum.TryParse<Question>(name, out var question) ? new Remark(Topic.Asks) { Question = question } : new Remark(Enum.Parse<Topic>(name)))];
        width = (names.Length + Lane - 1) / Lane * Lane;
        weights = new float[Marks * width];
        var examples = lines.Select(line => (Kind: Array.IndexOf(names, line.Kind), Marks: MarksOf(line.Line))).ToArray();
        var rests = new int[examples.Length];
        int[] order = [.. Enumerable.Range(0, examples.Length)];
        var chance = new Random(1);
        for (var round = 0; round < Rounds; round++)
        {
            chance.Shuffle(order);
            foreach (var next in order)
            {
                if (rests[next]-- > 0)
                    continue;
                var (kind, marks) = examples[next];
                var shares = Weigh(marks);
                if (shares[kind] > Known)
                {
                    rests[next] = Rest;
                    continue;
                }

                shares[kind]--;
                var step = new Vector<float>(-Pace / (1 + (0.3f * round)) / MathF.Sqrt(marks.Count));
                foreach (var mark in marks)
                    for (var at = 0; at < width; at += Lane)
                        (new Vector<float>(weights, (mark * width) + at) + (new Vector<float>(shares, at) * step)).CopyTo(weights, (mark * width) + at);
            }
        }
    }

    /// <summary>What a line is, as far as that is clear. A question mark makes a question likelier, but "hello?" is none.</summary>
    public Remark Guess(string line)
    {
        var shares = Weigh(MarksOf(line));
        var asked = kinds.Select((kind, at) => kind.Topic == Topic.Asks ? shares[at] : 0).Sum() * (line.Contains('?') ? 4 : 0.6f);
        var asks = asked > kinds.Select((kind, at) => kind.Topic == Topic.Asks ? 0 : shares[at]).Sum();
        var (best, share) = kinds.Select((kind, at) => (kind, shares[at])).Where(guess => guess.kind.Topic == Topic.Asks == asks).MaxBy(static guess => guess.Item2);
        return share >= Clear * kinds.Select((kind, at) => kind.Topic == Topic.Asks == asks ? shares[at] : 0).Sum() ? best : new Remark(asks && asked > Doubtful ? Topic.Asks : Topic.SmallTalk);
    }

    /// <summary>The share of each kind.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private float[] Weigh(HashSet<int> marks)
    {
        var shares = new float[width];
        foreach (var mark in marks)
            for (var at = 0; at < width; at += Lane)
                (new Vector<float>(shares, at) + new Vector<float>(weights, (mark * width) + at)).CopyTo(shares, at);
        var (most, sum) = (shares.Max(), 0f);
        for (var kind = 0; kind < kinds.Length; kind++)
            sum += shares[kind] = MathF.Exp((shares[kind] - most) / MathF.Sqrt(marks.Count));
        for (var kind = 0; kind < width; kind++)
            shares[kind] = kind < kinds.Length ? shares[kind] / sum : 0;
        return shares;
    }

    /// <summary>Thai has no blanks between words, so there all groups of letters count.</summary>
    private static HashSet<int> MarksOf(string line)
    {
        var marks = new HashSet<int>();
        var (last, before) = ("^", "");
        foreach (var word in new string([.. line.Replace("'", "").Select(static letter => char.IsLetterOrDigit(letter) || char.GetUnicodeCategory(letter) == System.Globalization.UnicodeCategory.NonSpacingMark || letter is '@' or '#' ? letter : ' ')]).Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            var isThai = word[0] is >= '\u0E00' and <= '\u0E7F';
            var letters = isThai ? word : $"<{word}>";
            for (var length = isThai ? 2 : 3; length <= (isThai ? 6 : 4); length++)
                for (var at = 0; at + length <= letters.Length; at++)
                    Add(letters.AsSpan(at, length));
            if (!isThai)
            {
                Add($" {word}");
                Add($"{last} {word}");
                if (before.Length > 0)
                    Add($"{before} * {word}");
            }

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
            marks.Add((int)((hash ^ (hash >> 15)) % Marks));
        }
    }
}
