namespace Duskhollow;

/// <summary>The time by which days, offers and seasons pass. It is the machine's own, unless the game was started to let it run fast.</summary>
public static class GameTime
{
    private static readonly DateTime started = DateTime.UtcNow;

    /// <summary>How many times faster than life; set before anything asks for the time.</summary>
    public static double Speed { get; set; } = 1;

    public static DateTime UtcNow => Speed == 1 ? DateTime.UtcNow : started + ((DateTime.UtcNow - started) * Speed);

    /// <summary>What the clock on the wall would show.</summary>
    public static DateTime Now => UtcNow.ToLocalTime();
}
