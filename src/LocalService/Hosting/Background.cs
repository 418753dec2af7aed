namespace Duskhollow.LocalService;

/// <summary>What goes on by itself, such as computer players who come and talk.</summary>
internal static class Background
{
    /// <summary>Waits for a while, or hardly at all when everything shall go quickly.</summary>
    public static Task Pause(this ServiceOptions options, double leastSeconds, double mostSeconds) =>
        options.Pace == MatchPace.Quick ? Task.Delay(5) : Task.Delay(TimeSpan.FromSeconds(leastSeconds + (Random.Shared.NextDouble() * (mostSeconds - leastSeconds))));

    /// <summary>Lets work go on that nobody waits for, and tells its faults, as long as there is a service.</summary>
    public static async void Follow(this ServiceOptions options, Task work)
    {
        try
        {
            await work;
        }
        catch (Exception error) when (!options.IsOver)
        {
            options.Tell($"Something in the background failed: {error}", unknown: true);
        }
        catch (Exception)
        {
            // nobody is left whom it could concern
        }
    }
}
