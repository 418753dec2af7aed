namespace Duskhollow.Client.Tests.Session;

/// <summary>Today, but three o'clock: a new day reads the player's records anew, and begins with empty boards.</summary>
internal sealed class Afternoon : TimeProvider
{
    private readonly TimeSpan shift = TimeSpan.FromHours(15) - DateTime.UtcNow.TimeOfDay;

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + shift;
}
