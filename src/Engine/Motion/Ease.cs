namespace Duskhollow.Engine;

/// <summary>The easing of a motion: how it gathers and loses speed.</summary>
public enum Ease
{
    Linear,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuint,
    OutQuint,
    InOutQuint,
    InSine,
    OutSine,
    InOutSine,
    InExpo,
    OutExpo,
    InOutExpo,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InCirc,
    OutCirc,
    InOutCirc,
}

/// <summary>The formulas behind <see cref="Ease"/>.</summary>
public static class Easing
{
    private const float Overshoot = 1.70158f;

    /// <summary>Reads "outCubic"; an unknown word moves evenly.</summary>
    public static Ease Parse(string? name) => Enum.TryParse<Ease>(name, true, out var ease) ? ease : Ease.Linear;

    /// <summary>How far a motion is at a share of its time.</summary>
    public static float At(this Ease ease, float t)
    {
        if (ease == Ease.Linear)
            return t;
        // every family comes in threes: in, out, in and out
        var family = ((int)ease - 1) / 3;
        return (((int)ease - 1) % 3) switch
        {
            0 => In(family, t),
            1 => 1 - In(family, 1 - t),
            _ => t < 0.5f ? In(family, t * 2) / 2 : 1 - In(family, (1 - t) * 2) / 2,
        };
    }

    private static float In(int family, float t) => family switch
    {
        0 => t * t,
        1 => t * t * t,
        2 => t * t * t * t * t,
        3 => 1 - MathF.Cos(t * MathF.PI / 2),
        4 => t <= 0 ? 0 : MathF.Pow(2, 10 * (t - 1)),
        5 => t * t * ((Overshoot + 1) * t - Overshoot),
        7 => 1 - MathF.Sqrt(Math.Max(0, 1 - t * t)),
        _ => t is <= 0 or >= 1 ? Math.Clamp(t, 0, 1) : -MathF.Pow(2, 10 * (t - 1)) * MathF.Sin((t - 1.075f) * 2 * MathF.PI / 0.3f),
    };
}
