using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>A cached layer: a picture of everything that lies behind what moves. The CPU copies it many times quicker than it draws it anew.</summary>
internal sealed class Backdrop
{
    // what has stayed the same in so many frames will do so for a while
    private const int Patience = 15;

    // a few pictures are drawn as quickly
    private const int Least = 4;

    private int frames;
    private int still = int.MaxValue;

    public SKImage? Picture { get; private set; }

    /// <summary>So many first steps of the plan are in the picture.</summary>
    public int Steps { get; private set; }

    /// <summary>Looks at the plan of a frame. True when there is more to keep now: then <see cref="Keep"/> it.</summary>
    /// <param name="same">So many first steps are those of the last frame.</param>
    public bool Grows(Plan plan, int same)
    {
        if (same < Steps)
            Forget();
        still = Math.Min(still, same);
        if (++frames < Patience)
            return false;
        var steps = plan.Apart(still);
        (frames, still) = (0, int.MaxValue);
        if (steps < Steps + Least)
            return false;
        Forget();
        Steps = steps;
        return true;
    }

    public void Keep(SKImage picture) => Picture = picture;

    public void Forget()
    {
        Picture?.Dispose();
        (Picture, Steps, frames, still) = (null, 0, 0, int.MaxValue);
    }
}
