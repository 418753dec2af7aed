using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>What a layer of an effect hangs on.</summary>
internal enum EffectHold
{
    None,

    /// <summary>Moves and fades with the figure.</summary>
    Figure,

    /// <summary>Stands where a thrown thing has arrived.</summary>
    Finish,
}

internal enum EffectBlend
{
    Normal,
    Add,
}

/// <summary>One sprite of an effect, or several of the same kind, with everything that happens to it. Its words are those of the file.</summary>
internal sealed class EffectLayer
{
    /// <summary>Its pictures; more than one make a flip book, or are dealt out to particles. What code fills in begins with an @.</summary>
    public string[] Sprite { get; init; } = [];

    /// <summary>Key of another effect that is played as one piece.</summary>
    public string? Use { get; init; }

    public SKPoint? At { get; init; }

    public SKPoint Pivot { get; init; } = new(0.5f, 0.5f);

    public float Start { get; init; }

    /// <summary>Seconds from its start.</summary>
    public float End { get; init; } = float.PositiveInfinity;

    public float Repeat { get; init; }

    /// <summary>Seconds for each picture of a flip book.</summary>
    public float Frame { get; init; } = 0.1f;

    public float Scale { get; init; } = 1;

    public float Rotation { get; init; }

    public bool Flip { get; init; }

    public int Count { get; init; } = 1;

    public EffectStep Each { get; init; }

    public SKColor Tint { get; init; } = SKColors.White;

    public SKColor Wash { get; init; }

    public EffectBlend Blend { get; init; }

    public SKRect? Clip { get; init; }

    /// <summary>Whether its sprite is as large as the whole place of the effect.</summary>
    public bool Cover { get; init; }

    /// <summary>The layer grows with the place of the effect instead of round its foot; only these upper and lower edges keep their size.</summary>
    public EffectRange? Stretch { get; init; }

    public EffectHold On { get; init; }

    public Ease Ease { get; init; } = Ease.OutCubic;

    public EffectParticles? Particles { get; init; }

    public EffectKeys Keys { get; init; } = new();

    /// <summary>What code fills in, such as "@icon"; null for a sprite.</summary>
    internal string? Fills { get; private set; }

    /// <summary>What stands behind the colon: the sprite that shows when code fills in nothing ("@tombstone:tombstone_001"), or the one element that is meant ("@text:card").</summary>
    internal string? Usual { get; private set; }

    /// <summary>The effect behind <see cref="Use"/>.</summary>
    internal EffectTimeline? Used { get; set; }

    /// <summary>Whether it begins anew again and again.</summary>
    internal bool Repeats => Repeat > 0 || Particles?.Repeat > 0;

    /// <summary>The largest size at which it is ever shown: its bitmaps have to do for that.</summary>
    internal float Largest { get; private set; }

    /// <summary>Works out what its words say together.</summary>
    internal void Prepare(int number)
    {
        Particles?.Deal(number);
        Largest = Scale * Keys.Largest * (Particles?.Size.To ?? 1);
        if (Sprite is [['@', ..] filled])
        {
            var colon = filled.IndexOf(':');
            (Fills, Usual) = colon < 0 ? (filled, null) : (filled[..colon], filled[(colon + 1)..]);
            return;
        }

        // sprites of effects have a folder of their own; a slash names another one
        for (var i = 0; i < Sprite.Length; i++)
            if (!Sprite[i].Contains('/'))
                Sprite[i] = "fx/" + Sprite[i];
    }
}

/// <summary>What each further copy of a layer adds.</summary>
internal readonly record struct EffectStep(float Start, float X, float Y, float Rotation);

/// <summary>From where to where a random value may lie.</summary>
internal readonly record struct EffectRange(float From, float To)
{
    public float At(float share) => From + (To - From) * share;
}
