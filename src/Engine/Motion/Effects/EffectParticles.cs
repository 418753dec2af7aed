using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>A particle system: many copies of a sprite that fly their own ways. Their random values are the same each time, so a moment of an effect always looks the same.</summary>
internal sealed class EffectParticles
{
    // steps of the golden section never cluster
    private const float Golden = 0.618034f;

    private Particle[] all = [];

    public int Count { get; init; }

    /// <summary>All are born within these seconds.</summary>
    public float Over { get; init; }

    /// <summary>Each is born again every so often.</summary>
    public float Repeat { get; init; }

    public EffectRange Life { get; init; } = new(1, 1);

    /// <summary>Way in a second.</summary>
    public EffectRange Speed { get; init; }

    /// <summary>Direction in degrees: 0 is right, 90 down.</summary>
    public EffectRange Angle { get; init; } = new(0, 360);

    public EffectRange Size { get; init; } = new(1, 1);

    /// <summary>First angle of the sprite.</summary>
    public EffectRange Turn { get; init; }

    public EffectRange Spin { get; init; }

    /// <summary>Where they are born, round the layer's place.</summary>
    public SKSize Area { get; init; }

    /// <summary>They are born so far from the layer's place, each in its own direction.</summary>
    public float Ring { get; init; }

    public float Drag { get; init; }

    public float Gravity { get; init; }

    internal ReadOnlySpan<Particle> All => all;

    /// <summary>Deals out the random values.</summary>
    internal void Deal(int seed)
    {
        all = new Particle[Count];
        var (across, round) = (Random(seed, 0), Random(seed, 1));
        for (var i = 0; i < Count; i++)
        {
            var key = seed * 1000 + i;
            var (sin, cos) = MathF.SinCos(Angle.At((round + i * Golden) % 1) * MathF.PI / 180);
            all[i] = new Particle(
                Over * i / Count,
                Life.At(Random(key, 2)),
                new SKPoint(cos * Ring + ((across + i * Golden) % 1 - 0.5f) * Area.Width, sin * Ring + (Random(key, 3) - 0.5f) * Area.Height),
                new SKPoint(cos, sin),
                Speed.At(Random(key, 4)),
                Size.At(Random(key, 5)),
                Turn.At(Random(key, 6)),
                Spin.At(Random(key, 7)));
        }
    }

    /// <summary>Where a particle is some seconds after its birth.</summary>
    internal SKPoint Place(in Particle one, float age)
    {
        var way = one.Speed * (Drag > 0 ? (1 - MathF.Exp(-Drag * age)) / Drag : age);
        return new SKPoint(one.From.X + one.Way.X * way, one.From.Y + one.Way.Y * way + Gravity * age * age / 2);
    }

    private static float Random(int key, int what)
    {
        var bits = (uint)(key * 8 + what) * 2654435761u;
        bits = (bits ^ (bits >> 15)) * 2246822519u;
        bits = (bits ^ (bits >> 13)) * 3266489917u;
        return ((bits ^ (bits >> 16)) >> 8) / (float)(1 << 24);
    }

    /// <param name="Birth">Seconds after the layer's start.</param>
    /// <param name="Way">Direction of its flight.</param>
    internal readonly record struct Particle(float Birth, float Life, SKPoint From, SKPoint Way, float Speed, float Size, float Turn, float Spin);
}
