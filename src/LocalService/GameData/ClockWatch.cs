namespace Duskhollow.LocalService;

/// <summary>Marks what changes or ends by the mere passing of time, such as a season's points or a hat that is worn for a week.</summary>
internal interface IPassing
{
    /// <summary>The clock had run ahead and is right again: gives what is to be kept now. By itself that is what was there before.</summary>
    Entity Return(Entity before) => before;
}

/// <summary>When the service looked at the clock last, and what it saw then.</summary>
internal sealed class LastTime : Entity
{
    public DateTimeOffset Seen { get; set; }

    /// <summary>From when to when the clock has jumped last; what had been there before is remembered.</summary>
    public DateTimeOffset? JumpedFrom { get; set; }

    public DateTimeOffset JumpedTo { get; set; }

    public DateTimeOffset Returned { get; set; }
}

/// <summary>
/// Sees to it that a machine's clock that ran ahead once takes nothing away. Whenever time jumps, the service remembers all
/// that passes with it. When the clock is put right soon afterwards, that comes back.
/// </summary>
internal sealed class ClockWatch(Store store, ServiceOptions options)
{
    /// <summary>A shorter leap ends little, and players do stay away for some days.</summary>
    private static readonly TimeSpan Jump = TimeSpan.FromDays(20);

    /// <summary>Who lives by a wrong clock for longer has a life there.</summary>
    private static readonly TimeSpan Visit = TimeSpan.FromDays(3);

    /// <summary>Nobody gets the same week twice whenever he likes.</summary>
    private static readonly TimeSpan Rest = TimeSpan.FromDays(30);

    private static readonly Type[] Passing = [.. typeof(ClockWatch).Assembly.GetTypes().Where(static type => type.IsClass && typeof(IPassing).IsAssignableFrom(type))];

    private readonly DateTimeOffset made = Directory.GetLastWriteTimeUtc(options.DataFolder).AddDays(-1);
    private readonly Lock gate = new();
    private DateTimeOffset last;

    /// <summary>Looks at the clock, before anybody goes by it.</summary>
    public void Look()
    {
        // a fast clock leaps, and never goes back; one from before the game was made has forgotten its time, and will find it
        var now = options.Clock.GetUtcNow();
        if (options.Clock is FastClock || now < made)
            return;
        lock (gate)
        {
            if ((now - last).Duration() < TimeSpan.FromHours(1))
                return;
            last = now;
        }

        store.Run(() => Compare(store.Of<LastTime>("clock"), now));
    }

    private void Compare(LastTime time, DateTimeOffset now)
    {
        if (time.Seen != default && now - time.Seen > Jump)
        {
            store.Remember(Passing);
            (time.JumpedFrom, time.JumpedTo) = (time.Seen, now);
        }
        else if (time.JumpedFrom is { } from && now < time.JumpedTo.AddDays(-1) && now > from.AddDays(-1))
        {
            time.JumpedFrom = null;
            if (time.Seen - time.JumpedTo < Visit && (now - time.Returned).Duration() > Rest)
            {
                options.Tell($"The clock had run ahead to {time.JumpedTo:yyyy-MM-dd}. What had ended by that is back.");
                store.Return(Passing);
                time.Returned = now;
            }
        }

        time.Seen = now;
    }
}
