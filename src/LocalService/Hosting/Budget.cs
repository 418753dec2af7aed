namespace Duskhollow.LocalService;

/// <summary>
/// A token bucket: lets something happen so many times a second, with a reserve for hurried moments. Who wants more has to wait,
/// and holds up nobody else.
/// </summary>
internal sealed class Budget(double perSecond, double reserve)
{
    private readonly Lock gate = new();
    private double spent;
    private long counted = Environment.TickCount64;

    /// <summary>Takes a share and says how long to wait for it; null when that would be longer than <paramref name="patience"/>, and then nothing is taken.</summary>
    public TimeSpan? Take(double price = 1, double patience = double.MaxValue)
    {
        lock (gate)
        {
            var now = Environment.TickCount64;
            spent = Math.Max(0, spent - ((now - counted) * perSecond / 1000));
            counted = now;
            var seconds = Math.Max(0, (spent + price - reserve) / perSecond);
            if (seconds > patience)
                return null;
            spent += price;
            return TimeSpan.FromSeconds(Math.Min(seconds, 3600));
        }
    }

    /// <summary>Takes a share and waits for it.</summary>
    public Task Spend(double price = 1, CancellationToken gone = default) =>
        Take(price) is { } wait && wait > TimeSpan.Zero ? Task.Delay(wait, gone) : Task.CompletedTask;
}
