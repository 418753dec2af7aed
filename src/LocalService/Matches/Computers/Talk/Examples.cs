namespace Duskhollow.LocalService;

/// <summary>
/// Tells by labelled examples what a line asks or says. The <see cref="Marks"/> of a line speak for each kind, as much as the
/// examples have taught, and the examples that come nearest to it have their say, too.
/// </summary>
internal sealed class Examples
{
    /// <summary>So many examples have a say, the less the farther they are from the line; what none of them says isn't impossible.</summary>
    private const int Neighbours = 8;
    private const float Distance = 12;
    private const float Unheard = 0.01f;

    /// <summary>Below this share of all that speaks for questions, or for statements, nothing is clear: "I don't know" is better than an answer beside the point.</summary>
    private const float Clear = 0.65f;

    /// <summary>Where no example is as near as this, of ten guesses five are wrong, and only what is quite clear counts.</summary>
    private const float Near = 0.5f;
    private const float QuiteClear = 0.95f;

    /// <summary>
    /// So much must the marks alone say for a question, and for a remark. Below it, more than every second guess is wrong, however near the next example
    /// is: it only shares a few words with the line, as "can we talk to the dead?" does with "can we talk to her mum?".
    /// </summary>
    private const float Taught = 0.4f;
    private const float Hinted = 0.2f;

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

    /// <summary>What a word has in common with others.</summary>
    private readonly ILookup<string, string> kin;

    private readonly Lesson lesson;
    private readonly Remark[] kinds;

    /// <summary>The kinds that are answered as each kind is.</summary>
    private readonly int[][] alike;

    public Examples(Lesson lesson, ILookup<string, string> kin)
    {
        (this.lesson, this.kin) = (lesson, kin);
        var names = lesson.Kinds;
        kinds = [.. names.Select(static name => Enum.TryParse<Question>(name, out var question) ? new Remark(Topic.Asks) { Question = question } : new Remark(Enum.Parse<Topic>(name)))];
        alike = [.. names.Select((name, kind) => names.Index().Where(other => other.Index == kind || Alike.Any(group => group.Contains(name) && group.Contains(other.Item))).Select(static other => other.Index).ToArray())];
    }

    /// <summary>
    /// What a line is, as far as that is clear, and how clear it is. A question mark makes a question likelier, but "hello?"
    /// is none. What <paramref name="begins">begins like a question</paramref> is one, also where nobody has set the mark.
    /// </summary>
    public (Remark Kind, float Share) Guess(string line, bool begins = false)
    {
        // "who is it?" is "who is it", but "ok" isn't "ok?"
        if (lesson.ByHeart.TryGetValue(Marks.KeyOf(line), out var known) || lesson.ByHeart.TryGetValue(Marks.KeyOf(line.Replace("?", "")), out known))
            return (kinds[known], 1);
        var marks = Marks.Of(line, kin);
        var shares = Weigh(marks);
        float[] taught = [.. shares];
        var isNear = AskNeighbours(shares, marks) >= Near;
        var (asked, said) = (Sum(isQuestion: true), Sum(isQuestion: false));
        var asks = asked * (begins ? 20 : line.Contains('?') ? 4 : 0.6f) > said;
        var best = Enumerable.Range(0, kinds.Length).Where(kind => IsQuestion(kind) == asks).MaxBy(kind => shares[kind]);
        var share = alike[best].Sum(kind => shares[kind]) / (asks ? asked : said);
        var isTaught = alike[best].Sum(kind => taught[kind]) >= (asks ? Taught : Hinted);
        return isTaught && share >= (isNear ? Clear : QuiteClear) ? (kinds[best], MathF.Min(share, AlmostCertain)) : (new Remark(asks && (begins || asked > Doubtful) ? Topic.Asks : Topic.SmallTalk), 0);

        bool IsQuestion(int kind) => kinds[kind].Topic == Topic.Asks;
        float Sum(bool isQuestion) => Enumerable.Range(0, kinds.Length).Where(kind => IsQuestion(kind) == isQuestion).Sum(kind => shares[kind]);
    }

    /// <summary>The share of each kind.</summary>
    private float[] Weigh(HashSet<int> marks)
    {
        var shares = new float[kinds.Length];
        foreach (var mark in marks)
            foreach (var (kind, weight) in lesson.Voices[mark])
                shares[kind] += (float)weight;
        Marks.Share(shares, marks.Count);
        return shares;
    }

    /// <summary>Weighs the shares by what the nearest examples are, and tells how near the first of them is: 1 for the same line.</summary>
    private float AskNeighbours(float[] shares, HashSet<int> marks)
    {
        var likeness = new float[lesson.KindOf.Length];
        foreach (var mark in marks)
            foreach (var example in lesson.Bearers[mark])
                likeness[example] += lesson.Rarity[mark];
        var length = MathF.Sqrt(marks.Sum(mark => lesson.Rarity[mark]));
        var votes = new float[kinds.Length];
        var nearest = 0f;
        foreach (var (example, near) in likeness.Index().Where(static example => example.Item > 0).Select(example => (example.Index, example.Item / lesson.Lengths[example.Index] / length)).OrderByDescending(static example => example.Item2).Take(Neighbours))
        {
            votes[lesson.KindOf[example]] += MathF.Exp(Distance * (near - 1));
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
}
