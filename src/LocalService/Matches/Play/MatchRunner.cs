using System.Collections.Concurrent;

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
    private readonly ConcurrentDictionary<(int Seat, bool Watches), Budget> budgets = new();
    private bool toldOver;
    private bool toldClosed;
    private bool stopped;
    private volatile string[] living = [];
    private volatile string[] seated = [];

    public MatchRunner(Match match, TimeProvider clock, Action<string> tell)
    {
        (this.match, this.clock, this.tell, began) = (match, clock, tell, clock.GetTimestamp());
        timer = clock.CreateTimer(_ => Do(_ => true), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
    }

    public string Id => match.Id;

    /// <summary>Whether a player was alive after the last thing that happened. Nobody has to wait for the match to answer this.</summary>
    public bool IsAlive(string playerId) => living.Contains(playerId);

    /// <summary>Whether a player sat here then, alive or as a spirit. When the match is over, nobody does.</summary>
    public bool Seats(string playerId) => seated.Contains(playerId);

    /// <summary>How many friends watch. For them the doors stay open when all players have left; changed within <see cref="Do(Action{Match})"/>.</summary>
    public int Audience { get; set; }

    /// <summary>Everybody who has ever looked over a player's shoulder here, and so can't play any more; used within <see cref="Do(Action{Match})"/>.</summary>
    public HashSet<string> Onlookers { get; } = [];

    /// <summary>
    /// Whether the service ends, and a match that all people have left can't take its time any more; changed within
    /// <see cref="Do(Action{Match})"/>.
    /// </summary>
    public bool Hurries { get; set; }

    /// <summary>How much all connections of a seat may ask for together; friends who watch share one of their own.</summary>
    public Budget BudgetOf(int seat, bool watches) => budgets.GetOrAdd((seat, watches), static _ => new Budget(perSecond: 15, reserve: 60));

    /// <summary>Tells once that the match is decided (false), and once that its doors are closed (true).</summary>
    public event Action<MatchRunner, bool>? Ended;

    public void Do(Action<Match> what) => Do(running =>
    {
        what(running);
        return true;
    });

    /// <summary>
    /// Brings the match up to now and then does something with it. Whoever asks for something that fails gets an empty
    /// answer; only a match that can't go on by itself is given up.
    /// </summary>
    public T? Do<T>(Func<Match, T> what)
    {
        T? result = default;
        bool over, closed;
        if (Store.IsOpenHere)
            tell($"The match {match.Id} was asked from within a piece of work on the store. One day that freezes the service: see {nameof(Store)}.");
        lock (gate)
        {
            GoOn(() => match.Agenda.RunUntil(clock.GetElapsedTime(began)));
            try
            {
                result = what(match);
            }
            catch (Exception error)
            {
                tell($"The match {match.Id} failed at a request: {error}");
            }

            // who has left hears how it ended, and must not hear that before it can have ended
            if (match.IsDeserted && (Hurries || (match.IsOver && Audience == 0)))
                GoOn(() => match.Agenda.RunUntil(match.Agenda.Now + TimeSpan.FromHours(5)));
            GoOn(match.LetSpiritsGo);
            WaitForNext();
            var alive = match.Seats.Where(seat => seat.Alive && !match.IsOver).Select(static seat => seat.PlayerId);
            if (!alive.SequenceEqual(living))
                living = [.. alive];
            var present = match.Seats.Where(seat => !seat.WentHome && !match.IsOver).Select(static seat => seat.PlayerId);
            if (!present.SequenceEqual(seated))
                seated = [.. present];
            over = match.IsOver && !toldOver;
            closed = match.IsClosed && !toldClosed;
            toldOver |= over;
            toldClosed |= closed;
        }

        if (over)
            Ended?.Invoke(this, false);
        if (closed)
            Ended?.Invoke(this, true);
        return result;
    }

    public void Dispose()
    {
        lock (gate)
        {
            stopped = true;
            timer.Dispose();
        }
    }

    private void GoOn(Action stages)
    {
        try
        {
            stages();
        }
        catch (Exception error)
        {
            tell($"The match {match.Id} failed: {error}");
            match.Drop();
        }
    }

    private void WaitForNext()
    {
        if (!stopped && !match.IsClosed && match.Agenda.Next is { } next)
        {
            var wait = next - clock.GetElapsedTime(began);
            timer.Change(wait > TimeSpan.Zero ? wait : TimeSpan.FromMilliseconds(1), Timeout.InfiniteTimeSpan);
        }
    }
}
