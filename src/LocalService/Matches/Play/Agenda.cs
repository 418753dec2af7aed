namespace Duskhollow.LocalService;

/// <summary>
/// What is due in a match, in the order of its own time. Whoever runs the match moves the time on: along with a
/// real clock, by hand in tests, or from one thing to the next when nobody watches.
/// </summary>
internal sealed class Agenda
{
    private readonly PriorityQueue<Appointment, (TimeSpan Due, long Order)> due = new();
    private long order;

    /// <summary>Something that is to happen; it can be called off until then.</summary>
    public sealed class Appointment(Action what)
    {
        private Action? what = what;

        public void Cancel() => what = null;

        internal void Keep()
        {
            var act = what;
            what = null;
            act?.Invoke();
        }
    }

    public TimeSpan Now { get; private set; }

    /// <summary>When the next thing is due; null when nothing is.</summary>
    public TimeSpan? Next => due.TryPeek(out _, out var at) ? at.Due : null;

    public Appointment In(TimeSpan time, Action what)
    {
        var appointment = new Appointment(what);
        due.Enqueue(appointment, (Now + time, order++));
        return appointment;
    }

    public Appointment In(double seconds, Action what) => In(TimeSpan.FromSeconds(seconds), what);

    /// <summary>Moves the time on and does everything that falls due on the way.</summary>
    public void RunUntil(TimeSpan time)
    {
        while (due.TryPeek(out var appointment, out var at) && at.Due <= time)
        {
            due.Dequeue();
            Now = at.Due > Now ? at.Due : Now;
            appointment.Keep();
        }

        Now = time > Now ? time : Now;
    }
}
