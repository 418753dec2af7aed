namespace Duskhollow.Engine;

/// <summary>Gives scenes depth: their layers go sideways against the pointer, near ones further than far ones.</summary>
public sealed class Parallax
{
    private const float Farthest = 38;
    private const float SwaySeconds = 18;
    private const float SwayReach = 200;

    // after 0.4 seconds next to nothing of a way is left
    private const float Speed = 7.5f;

    // less than that can't be seen even on the nearest layer
    private const float Least = 1.5f;

    private float way;
    private float shown;
    private bool seen;

    internal Parallax()
    {
    }

    /// <summary>How far pages that lie over the scene are scrolled to the right; the scene goes along with half the share.</summary>
    public float Scrolled { get; set; }

    /// <summary>How far a layer is moved to the right.</summary>
    /// <param name="share">Its share of the pointer's way.</param>
    internal float Shift(float share)
    {
        seen = true;
        return Math.Clamp(-shown * share, -Farthest, Farthest);
    }

    /// <param name="pointer">Way of the pointer from the middle of the window; without one the scene sways by itself.</param>
    internal void Run(float seconds, double time, float? pointer)
    {
        var target = (pointer ?? SwayReach * MathF.Sin((float)(time % SwaySeconds) / SwaySeconds * 2 * MathF.PI)) + Scrolled / 2;
        way += (target - way) * (1 - MathF.Exp(-Speed * seconds));
        if (MathF.Abs(way - shown) < Least || (pointer is null && !Game.Current.DrawsIdle))
            return;
        shown = way;
        // whoever draws a layer will ask again
        if (seen)
            Game.Current.NeedsDrawing = true;
        seen = false;
    }
}
