using System.Numerics;
using System.Runtime.CompilerServices;

namespace Duskhollow.LocalService;

/// <summary>
/// Tells by labelled examples what a line asks or says. Words, pairs of words, also with another one between them, groups of
/// letters and what words have in common, as "liar" and "guilty" do, speak for each kind, as much as the examples have taught,
/// and the examples that come nearest to a line have their say, too. It learns at each start, in a second or two and always the same.
/// </summary>
internal sealed class Examples
{
    /// <summary>How many marks of a line are told apart; the few that meet by chance do no harm.</summary>
    private const int Marks = 1 << 16;
    private const int Rounds = 8;
    private const float Pace = 8;

    /// <summary>Above this share an example counts as known, and rests for some rounds. That halves the time.</summary>
    private const float Known = 0.95f;
    private const int Rest = 2;

    /// <summary>So many examples have a say, the less the farther they are from the line; what none of them says isn't impossible.</summary>
    private const int Neighbours = 8;
    private const float Distance = 12;
    private const float Unheard = 0.01f;

    /// <summary>Below this share of all that speaks for questions, or for statements, nothing is clear: "I don't know" is better than an answer beside the point.</summary>
    private const float Clear = 0.65f;

    /// <summary>Where no example is as near as this, of ten guesses five are wrong, and only what is quite clear counts.</summary>
    private const float Near = 0.5f;
    private const float QuiteClear = 0.95f;

    /// <summary>Only what an example says word for word is certain.</summary>
    private const float AlmostCertain = 0.999f;

    /// <summary>Up to this share for questions, what isn't clear is taken for a remark.</summary>
    private const float Doubtful = 0.45f;

    /// <summary>Kinds that are answered alike, so that it doesn't matter which of them a line is.</summary>
    private static readonly string[][] Alike =
    [
        ["Meaning", "Self"], ["Help", "Voting", "Majority"], ["WhoDied", "Protected"], ["Suspect", "Killers", "Vote", "OtherSuspect", "SuspectAndWhy", "WhichToDoubt"], ["Trust", "WhichToTrust"], ["Seen", "Finding", "Suspect"],
        ["OwnRole", "Guilt"], ["Opinion", "Agreement"], ["Card", "Living"], ["Players", "Living"], ["Meant", "Why"], ["Why", "Proof"], ["Outcome", "Ending"], ["Ending", "Goal"], ["Suspects", "CallsForVote", "SameSide", "OtherSides"],
        ["Home", "Riches"], ["Looks", "Outfit"], ["Friendship", "Request"], ["Health", "Doing"],
    ];

    private static readonly int Lane = Vector<float>.Count;

    /// <summary>What a word has in common with others.</summary>
    private readonly ILookup<string, string> kin;

    private readonly Remark[] kinds;

    /// <summary>The kinds that are answered as each kind is.</summary>
    private readonly int[][] alike;

    /// <summary>Lines that need no guess, as an example says just the same.</summary>
    private readonly Dictionary<string, int> byHeart = [];

    /// <summary>What each mark says for each kind, mark by mark.</summary>
    private readonly float[] weights;
    private readonly int width;

    /// <summary>Of which kind each example is, and how much its marks weigh together.</summary>
    private readonly int[] kindOf;
    private readonly float[] lengths;

    /// <summary>Which examples bear each mark, and how much it tells: the rarer it is, the more.</summary>
    private readonly int[][] bearers;
    private readonly float[] rarity;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public Examples(IReadOnlyList<(string Kind, string Line)> lines, ILookup<string, string> kin)
    {
        this.kin = kin;
        string[] names = [.. lines.Select(static line => line.Kind).Distinct()];
        kinds = [.. names.Select(static name => Enum.TryParse<Question>(name, out var question) ? new Remark(Topic.Asks) { Question = question } : new Remark(Enum.Parse<Topic>(name)))];
        alike = [.. names.Select((name, kind) => names.Index().Where(other => other.Index == kind || Alike.Any(group => group.Contains(name) && group.Contains(other.Item))).Select(static other => other.Index).ToArray())];
        width = (names.Length + Lane - 1) / Lane * Lane;
        weights = new float[Marks * width];
        var examples = lines.AsParallel().AsOrdered().Select(line => (Kind: Array.IndexOf(names, line.Kind), Marks: MarksOf(line.Line))).ToArray();
        for (var at = 0; at < examples.Length; at++)
            byHeart.TryAdd(KeyOf(lines[at].Line), examples[at].Kind);
        var found = examples.Index().SelectMany(static example => example.Item.Marks.Select(mark => (Mark: mark, example.Index))).ToLookup(static pair => pair.Mark, static pair => pair.Index);
        bearers = [.. Enumerable.Range(0, Marks).Select(mark => found[mark].ToArray())];
        rarity = [.. bearers.Select(all => MathF.Pow(MathF.Log(1 + (examples.Length / (1f + all.Length))), 2))];
        kindOf = [.. examples.Select(static example => example.Kind)];
        lengths = [.. examples.Select(example => LengthOf(example.Marks))];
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

    /// <summary>
    /// What a line is, as far as that is clear, and how clear it is. A question mark makes a question likelier, but "hello?"
    /// is none. What <paramref name="begins">begins like a question</paramref> is one, also where nobody has set the mark.
    /// </summary>
    public (Remark Kind, float Share) Guess(string line, bool begins = false)
    {
        // "who is it?" is "who is it", but "ok" isn't "ok?"
        if (byHeart.TryGetValue(KeyOf(line), out var known) || byHeart.TryGetValue(KeyOf(line.Replace("?", "")), out known))
            return (kinds[known], 1);
        var marks = MarksOf(line);
        var shares = Weigh(marks);
        var isNear = AskNeighbours(shares, marks) >= Near;
        var (asked, said) = (Sum(isQuestion: true), Sum(isQuestion: false));
        var asks = asked * (begins ? 20 : line.Contains('?') ? 4 : 0.6f) > said;
        var best = Enumerable.Range(0, kinds.Length).Where(kind => IsQuestion(kind) == asks).MaxBy(kind => shares[kind]);
        var share = alike[best].Sum(kind => shares[kind]) / (asks ? asked : said);
        return share >= (isNear ? Clear : QuiteClear) ? (kinds[best], MathF.Min(share, AlmostCertain)) : (new Remark(asks && (begins || asked > Doubtful) ? Topic.Asks : Topic.SmallTalk), 0);

        bool IsQuestion(int kind) => kinds[kind].Topic == Topic.Asks;
        float Sum(bool isQuestion) => Enumerable.Range(0, kinds.Length).Where(kind => IsQuestion(kind) == isQuestion).Sum(kind => shares[kind]);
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

    /// <summary>Weighs the shares by what the nearest examples are, and tells how near the first of them is: 1 for the same line.</summary>
    private float AskNeighbours(float[] shares, HashSet<int> marks)
    {
        var likeness = new float[kindOf.Length];
        foreach (var mark in marks)
            foreach (var example in bearers[mark])
                likeness[example] += rarity[mark];
        var length = LengthOf(marks);
        var votes = new float[width];
        var nearest = 0f;
        foreach (var (example, near) in likeness.Index().Where(static example => example.Item > 0).Select(example => (example.Index, example.Item / lengths[example.Index] / length)).OrderByDescending(static example => example.Item2).Take(Neighbours))
        {
            votes[kindOf[example]] += MathF.Exp(Distance * (near - 1));
            nearest = MathF.Max(nearest, near);
        }

        var all = votes.Sum();
        for (var kind = 0; kind < kinds.Length; kind++)
            shares[kind] *= Unheard + (all > 0 ? votes[kind] / all : 0);
        var sum = shares.Sum();
        for (var kind = 0; kind < kinds.Length; kind++)
            shares[kind] /= sum;
        return nearest;
    }

    private float LengthOf(HashSet<int> marks) => MathF.Sqrt(marks.Sum(mark => rarity[mark]));

    private static string KeyOf(string line) => string.Join(' ', WordsOf(line)) + (line.Contains('?') ? "?" : "");

    private static string[] WordsOf(string line) =>
        new string([.. line.Replace("'", "").Select(static letter => char.IsLetterOrDigit(letter) || char.GetUnicodeCategory(letter) == System.Globalization.UnicodeCategory.NonSpacingMark || letter is '@' or '#' ? letter : ' ')]).Split(' ', StringSplitOptions.RemoveEmptyEntries);

    private HashSet<int> MarksOf(string line)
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
            marks.Add((int)((hash ^ (hash >> 15)) % Marks));
        }
    }
}
