using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>
/// Tells by labelled examples of which kind a line is. It is a plain linear classifier (softmax regression) over hashed
/// <see cref="Marks"/>: each mark speaks for each kind as much as the examples have taught.
/// </summary>
internal sealed class Examples
{
    /// <summary>How far each round through the examples goes.</summary>
    private static readonly float[] Steps = [6, 4, 2, 1];

    /// <summary>From this share on there is nothing more to learn from an example.</summary>
    private const float Known = 0.95f;

    private readonly Regex denies;
    private readonly string[] kinds;
    private readonly int[] groups;
    private readonly Dictionary<(string Words, bool Asks), int> byHeart = [];

    /// <summary>What each mark says for each kind, one row after the other; a row is filled up to whole vectors.</summary>
    private readonly float[] weights;
    private readonly int width;

    /// <summary>
    /// Learns from lines and their kinds. Kinds of the same <paramref name="groupOf">group</paramref> count together when it is
    /// asked how clear a line is. What stands behind a word that <paramref name="denies"/> is learnt apart. Of
    /// <paramref name="others"/> it only knows the very words.
    /// </summary>
    public Examples((string Kind, string Line)[] examples, (string Kind, string Line)[] others, Func<string, string> groupOf, Regex denies)
    {
        this.denies = denies;
        kinds = [.. examples.Select(static example => example.Kind).Distinct()];
        string[] names = [.. kinds.Select(groupOf)];
        groups = [.. names.Select(name => Array.IndexOf(names, name))];
        width = (kinds.Length + Vector<float>.Count - 1) / Vector<float>.Count * Vector<float>.Count;
        weights = new float[Marks.Count * width];
        var places = kinds.Index().ToDictionary(static kind => kind.Item, static kind => kind.Index);

        // mixed by what they say: a new example leaves the others where they are, and moves few lines besides its like
        (int Kind, int[] Marks)[] lessons =
        [
            .. examples.AsParallel().AsOrdered()
                .Select(example => (Kind: places[example.Kind], Marks: Marks.Of(example.Line, denies)))
                .AsSequential()
                .OrderBy(static lesson => lesson.Marks.Sum() % Marks.Count),
        ];

        // "you are innocent?" asks, unless nobody says so without the mark
        foreach (var asks in (bool[])[false, true])
            foreach (var (kind, line) in examples.Concat(others))
                byHeart.TryAdd((Marks.KeyOf(line), line.Contains('?') != asks), places[kind]);
        var shares = new float[width];
        foreach (var step in Steps)
            foreach (var (kind, marks) in lessons)
                Learn(kind, marks, step, shares);
    }

    /// <summary>The kind that a line most likely is, and its share of all that speaks for any. What an example says word for word is certain.</summary>
    public (string Kind, float Share) Guess(string line)
    {
        if (KindOf(line) is { } known)
            return (known, 1);
        var shares = new float[width];
        Weigh(Marks.Of(line, denies), shares);
        var best = Enumerable.Range(0, kinds.Length).GroupBy(kind => groups[kind]).MaxBy(group => group.Sum(kind => shares[kind]))!;
        return (kinds[best.MaxBy(kind => shares[kind])], best.Sum(kind => shares[kind]));
    }

    /// <summary>The kind of a line that is an example, word for word; null for any other.</summary>
    public string? KindOf(string line) => byHeart.TryGetValue((Marks.KeyOf(line), line.Contains('?')), out var kind) ? kinds[kind] : null;

    private void Learn(int kind, int[] marks, float step, float[] shares)
    {
        Weigh(marks, shares);
        if (shares[kind] > Known)
            return;
        shares[kind]--;
        var by = new Vector<float>(-step / MathF.Sqrt(marks.Length));
        var errors = MemoryMarshal.Cast<float, Vector<float>>(shares.AsSpan());
        foreach (var mark in marks)
        {
            var row = RowOf(mark);
            for (var at = 0; at < row.Length; at++)
                row[at] += errors[at] * by;
        }
    }

    /// <summary>Writes the share of each kind.</summary>
    private void Weigh(int[] marks, float[] shares)
    {
        var sums = MemoryMarshal.Cast<float, Vector<float>>(shares.AsSpan());
        sums.Clear();
        foreach (var mark in marks)
        {
            var row = RowOf(mark);
            for (var at = 0; at < row.Length; at++)
                sums[at] += row[at];
        }

        var (root, highest, all) = (MathF.Sqrt(marks.Length), shares.AsSpan(0, kinds.Length).ToArray().Max(), 0f);
        for (var kind = 0; kind < kinds.Length; kind++)
            all += shares[kind] = MathF.Exp((shares[kind] - highest) / root);
        for (var kind = 0; kind < width; kind++)
            shares[kind] = kind < kinds.Length ? shares[kind] / all : 0;
    }

    private Span<Vector<float>> RowOf(int mark) => MemoryMarshal.Cast<float, Vector<float>>(weights.AsSpan(mark * width, width));
}
