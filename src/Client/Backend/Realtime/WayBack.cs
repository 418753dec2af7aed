namespace Duskhollow;

/// <summary>When a lost connection is tried again: soon at first, then after longer and longer pauses, and for ever. Chance keeps all players from knocking at the same moment.</summary>
public static class WayBack
{
    private const double First = 0.5;
    private const double Longest = 6;

    /// <summary>A connection that has lasted as long as this was a good one, and the next pause is short again.</summary>
    public static TimeSpan GoodLife { get; } = TimeSpan.FromSeconds(10);

    private static TaskCompletionSource back = new(TaskCreationOptions.RunContinuationsAsynchronously);

    /// <summary>Some connection is there again, so the others needn't wait any longer.</summary>
    public static void Open() => Interlocked.Exchange(ref back, new(TaskCreationOptions.RunContinuationsAsynchronously)).SetResult();

    /// <summary>Waits until it is worth another try.</summary>
    public static Task Wait(long tries, CancellationToken end) => Task.WhenAny(Task.Delay(Pause(tries), end), back.Task);

    /// <param name="tries">How often it was tried in vain since the connection was lost.</param>
    public static TimeSpan Pause(long tries) =>
        TimeSpan.FromSeconds(Math.Min(Longest, First * Math.Pow(2, Math.Min(tries, 10))) * (0.6 + Random.Shared.NextDouble() * 0.8));
}
