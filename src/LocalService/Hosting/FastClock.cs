using System.Globalization;

namespace Duskhollow.LocalService;

/// <summary>
/// A clock on which a day passes in seconds, so that seasons, events and couples can be tried. While the service is off
/// it stands still.
/// </summary>
public sealed class FastClock : TimeProvider
{
    private const long SaveEvery = 2000;

    private readonly Lock gate = new();
    private readonly DateTimeOffset start;
    private readonly long began = Environment.TickCount64;
    private readonly string? file;
    private long saved;

    /// <param name="secondsADay">How long a day takes.</param>
    /// <param name="folder">Where the time is kept; null begins with the present.</param>
    /// <param name="date">Begins with this day instead.</param>
    public FastClock(double secondsADay, string? folder, DateTimeOffset? date = null)
    {
        Speed = TimeSpan.FromDays(1).TotalSeconds / secondsADay;
        file = folder is null ? null : Path.Combine(folder, "clock");
        start = date ?? (File.Exists(file) && DateTimeOffset.TryParse(File.ReadAllText(file), CultureInfo.InvariantCulture, out var last) ? last : DateTimeOffset.UtcNow);
    }

    /// <summary>How many times faster than life.</summary>
    public double Speed { get; }

    public override DateTimeOffset GetUtcNow()
    {
        var passed = Environment.TickCount64 - began;
        var now = start + TimeSpan.FromMilliseconds(passed * Speed);
        if (file is not null && passed - Interlocked.Read(ref saved) >= SaveEvery)
        {
            lock (gate)
            {
                Interlocked.Exchange(ref saved, passed);
                PrivateFolder.Write(file, now.ToString("O", CultureInfo.InvariantCulture));
            }
        }

        return now;
    }
}
