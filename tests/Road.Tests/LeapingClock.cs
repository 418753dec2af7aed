namespace Duskhollow.Road.Tests;

/// <summary>The service's clock, in which a test can skip hours and days.</summary>
internal sealed class LeapingClock : TimeProvider
{
    private TimeSpan ahead;

    public void Skip(TimeSpan time) => ahead += time;

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + ahead;
}
