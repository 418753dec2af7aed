using System.Numerics;
using System.Runtime.CompilerServices;

namespace Duskhollow.LocalService;

/// <summary>Finds out what each mark says for each kind of line, by going through the examples again and again. It always ends the same.</summary>
internal static class Teaching
{
    private const int Rounds = 8;
    private const float Pace = 8;

    /// <summary>Above this share an example counts as known, and rests for some rounds. That halves the time.</summary>
    private const float Known = 0.95f;
    private const int Rest = 2;

    /// <summary>What a mark says for one kind is left out when it differs from what it says for most by less than this: no answer changes, and a third of the room is enough.</summary>
    private const float Quiet = 0.01f;

    private static readonly int Lane = Vector<float>.Count;

    public static Lesson Learn(IReadOnlyList<(string Kind, string Line)> lines, ILookup<string, string> kin)
    {
        string[] names = [.. lines.Select(static line => line.Kind).Distinct()];
        var examples = lines.AsParallel().AsOrdered().Select(line => (Kind: Array.IndexOf(names, line.Kind), Marks: Marks.Of(line.Line, kin))).ToArray();
        var byHeart = new Dictionary<string, int>();
        for (var at = 0; at < examples.Length; at++)
            byHeart.TryAdd(Marks.KeyOf(lines[at].Line), examples[at].Kind);
        var found = examples.Index().SelectMany(static example => example.Item.Marks.Select(mark => (Mark: mark, example.Index))).ToLookup(static pair => pair.Mark, static pair => checked((ushort)pair.Index));
        var bearers = Listed(mark => found[mark].ToArray());
        float[] rarity = [.. Enumerable.Range(0, Marks.Count).Select(mark => MathF.Pow(MathF.Log(1 + (examples.Length / (1f + bearers[mark].Length))), 2))];
        var weights = Weigh(examples, names.Length);
        return new Lesson(names, byHeart, [.. examples.Select(static example => checked((byte)example.Kind))], [.. examples.Select(example => MathF.Sqrt(example.Marks.Sum(mark => rarity[mark])))], rarity, bearers, Listed(Voices));

        // what a mark says for all kinds alike changes nothing
        Lesson.Voice[] Voices(int mark)
        {
            var said = weights.AsSpan(mark * (weights.Length / Marks.Count), names.Length).ToArray();
            var usual = said.Order().ElementAt(said.Length / 2);
            return [.. said.Index().Where(one => MathF.Abs(one.Item - usual) > Quiet).Select(one => new Lesson.Voice((byte)one.Index, (Half)(one.Item - usual)))];
        }
    }

    private static Lesson.Lists<T> Listed<T>(Func<int, T[]> of)
    {
        T[][] lists = [.. Enumerable.Range(0, Marks.Count).Select(of)];
        var end = 0;
        return new Lesson.Lists<T>([.. lists.Select(list => end += list.Length)], [.. lists.SelectMany(static list => list)]);
    }

    /// <summary>What each mark says for each kind, mark by mark; between them is room for whole vectors.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static float[] Weigh((int Kind, HashSet<int> Marks)[] examples, int kinds)
    {
        var width = (kinds + Lane - 1) / Lane * Lane;
        var weights = new float[Marks.Count * width];
        var shares = new float[width];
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
                Array.Clear(shares);
                foreach (var mark in marks)
                    for (var at = 0; at < width; at += Lane)
                        (new Vector<float>(shares, at) + new Vector<float>(weights, (mark * width) + at)).CopyTo(shares, at);
                Marks.Share(shares.AsSpan(0, kinds), marks.Count);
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

        return weights;
    }
}
