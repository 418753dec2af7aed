namespace Duskhollow.LocalService;

/// <summary>An answer as it goes out. Those that changed nothing needn't be kept for a repeated call.</summary>
internal sealed record Answer(int Status, byte[] Body)
{
    public bool IsWorthKeeping { get; init; } = true;
}

/// <summary>One who calls: how much he may ask for, and what he was answered lately.</summary>
internal sealed class Caller
{
    /// <summary>A call that is sent again within this time gets the first answer.</summary>
    public static readonly TimeSpan Memory = TimeSpan.FromMinutes(10);

    private const int MostAnswers = 100;

    private readonly Dictionary<string, Kept> answers = [];
    private readonly Queue<Kept> byAge = [];

    private sealed record Kept(string Id, long Made, Lazy<Answer> Answer);

    /// <summary>Enough for everything that a client asks for at its start.</summary>
    public Budget Budget { get; } = new(perSecond: 20, reserve: 300);

    public long LastSeen { get; set; }

    /// <summary>Makes repeated calls idempotent: does a piece of work once for its id, also when both calls come at the same time.</summary>
    public Answer Once(string id, Func<Answer> work)
    {
        // not by the clock: it may be put forward between a call and its repetition
        var now = Environment.TickCount64;
        Kept? kept;
        lock (answers)
        {
            while (byAge.TryPeek(out var oldest) && (now - oldest.Made > Memory.TotalMilliseconds || byAge.Count >= MostAnswers))
                Forget(byAge.Dequeue());
            if (!answers.TryGetValue(id, out kept))
                answers[id] = kept = new Kept(id, now, new(work));
        }

        var answer = kept.Answer.Value;
        lock (answers)
        {
            if (!answer.IsWorthKeeping)
                Forget(kept);
            else if (!byAge.Contains(kept))
                byAge.Enqueue(kept);
        }

        return answer;
    }

    private void Forget(Kept kept)
    {
        if (answers.GetValueOrDefault(kept.Id) == kept)
            answers.Remove(kept.Id);
    }
}
