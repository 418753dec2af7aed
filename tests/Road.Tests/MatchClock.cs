namespace Duskhollow.Road.Tests;

/// <summary>
/// The time by which matches run: that of the game, so that on a busy machine a stage doesn't end under the player's hands.
/// The game runs about three times as fast as in its window, and a match only does so while nobody has anything to do in it.
/// </summary>
internal sealed class MatchClock : TimeProvider
{
    public const int Haste = 3;

    private readonly Lock gate = new();
    private Game? game;
    private long changed;
    private long before;
    private int speed = 1;

    /// <summary>Whose time it is. Until then it stands still.</summary>
    public Game Game
    {
        set => game = value;
    }

    public bool Hurries
    {
        set
        {
            lock (gate)
                (before, changed, speed) = (GetTimestamp(), Lived, value ? Haste : 1);
        }
    }

    // in the third part of the game's seconds
    private long Lived => (long)((game?.Real.Time ?? 0) / Haste * TimestampFrequency);

    public override long GetTimestamp()
    {
        lock (gate)
            return before + ((Lived - changed) * speed);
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
