using System.Diagnostics;

namespace Duskhollow.Road.Tests;

/// <summary>The time by which matches run. While nobody has anything to do in one, it can pass as quickly as that of the game, which is about three times as fast as in its window.</summary>
internal sealed class MatchClock : TimeProvider
{
    private const int Haste = 3;

    private readonly Lock gate = new();
    private long changed = Stopwatch.GetTimestamp();
    private long before;
    private int speed = 1;

    public bool Hurries
    {
        set
        {
            lock (gate)
                (before, changed, speed) = (GetTimestamp(), Stopwatch.GetTimestamp(), value ? Haste : 1);
        }
    }

    public override long GetTimestamp()
    {
        lock (gate)
            return before + ((Stopwatch.GetTimestamp() - changed) * speed);
    }

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) => new Alarm(base.CreateTimer(callback, state, dueTime, period));

    // it may begin to hurry at any moment: whoever is woken too early sets his alarm anew
    private sealed class Alarm(ITimer timer) : ITimer
    {
        public bool Change(TimeSpan dueTime, TimeSpan period) => timer.Change(dueTime > TimeSpan.Zero ? dueTime / Haste : dueTime, period);

        public void Dispose() => timer.Dispose();

        public ValueTask DisposeAsync() => timer.DisposeAsync();
    }
}
