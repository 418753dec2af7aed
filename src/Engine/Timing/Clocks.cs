namespace Duskhollow.Engine;

/// <summary>The time of the game: can run faster or stand still, and has fixed steps.</summary>
public sealed class GameClock
{
    private double debt;

    /// <summary>Seconds since the start.</summary>
    public double Time { get; private set; }

    /// <summary>Seconds since the last frame.</summary>
    public float Delta { get; private set; }

    /// <summary>How fast the time runs: 1 is normal.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Length of a fixed step in seconds.</summary>
    public float Step { get; set; } = 0.02f;

    /// <summary>Number of the frame.</summary>
    public int Frame { get; private set; }

    internal void Advance(float seconds)
    {
        Frame++;
        Delta = seconds * Scale;
        Time += Delta;
        debt += Delta;
    }

    internal bool TakeStep()
    {
        if (debt < Step)
            return false;
        debt -= Step;
        return true;
    }
}

/// <summary>The time on the wall, in seconds since the start.</summary>
public sealed class RealClock
{
    public double Time { get; private set; }

    public float Delta { get; private set; }

    internal void Advance(double seconds)
    {
        Delta = (float)seconds;
        Time += seconds;
    }
}
