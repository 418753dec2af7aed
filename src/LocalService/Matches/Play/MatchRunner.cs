namespace Duskhollow.LocalService;

/// <summary>Runs a match along with a real clock, and lets in one thing at a time.</summary>
internal sealed class MatchRunner : IDisposable
{
    private readonly Lock gate = new();
    private readonly Match match;
    private readonly TimeProvider clock;
    private readonly ITimer timer;
    private readonly Action<string> tell;
    private readonly long began;

    public MatchRunner(Match match, TimeProvider clock, Action<string> tell)
    {
        (this.match, this.clock, this.tell, began) = (match, clock, tell, clock.GetTimestamp());
        timer = clock.CreateTimer(_ => Do(_ => { }), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
    }

    public string Id => match.Id;

    /// <summary>Tells once that the match is decided, and once that its doors are closed.</summary>
    public event Action<MatchRunner, bool>? Ended;

    private bool toldOver;
    private bool toldClosed;

    public void Do(Action<Match> what) => Do(running =>
    {
        what(running);
        return true;
    });

    /// <summary>Brings the match up to now and then does something with it.</summary>
    public T Do<T>(Func<Match, T> what)
    {
        T result;
        bool over, closed;
        lock (gate)
        {
            try
            {
                match.Agenda.RunUntil(clock.GetElapsedTime(began));
                result = what(match);
                if (match.IsDeserted)
                {
                    match.Agenda.RunUntil(match.Agenda.Now + TimeSpan.FromHours(5));
                }
            }
            catch (Exception error)
            {
                tell($"The match {match.Id} failed: {error}");
                throw;
            }
            finally
            {
                Wait();
            }

            over = match.IsOver && !toldOver;
            closed = match.IsClosed && !toldClosed;
            toldOver |= over;
            toldClosed |= closed;
        }

        if (over)
        {
            Ended?.Invoke(this, false);
        }

        if (closed)
        {
            Ended?.Invoke(this, true);
        }

        return result;
    }

    public void Dispose() => timer.Dispose();

    private void Wait()
    {
        if (match.Agenda.Next is { } next && !match.IsClosed)
        {
            var wait = next - clock.GetElapsedTime(began);
            timer.Change(wait > TimeSpan.Zero ? wait : TimeSpan.FromMilliseconds(1), Timeout.InfiniteTimeSpan);
        }
    }
}
