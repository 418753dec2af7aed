namespace Duskhollow.SoundMaker;

/// <summary>Everything that sounds together: what is heard directly, and what goes into the room.</summary>
public sealed class Mix
{
    private const int Together = 96;

    public Track Dry { get; } = new();

    public Track Wet { get; } = new();

    /// <summary>Plays strokes on all cores and adds them in their order, so that a build repeats itself to the last bit.</summary>
    public void Add(IEnumerable<Stroke> strokes, Place place)
    {
        var gain = Math.Pow(10, place.Decibels / 20);
        foreach (var some in strokes.Chunk(Together))
        {
            var waves = new Wave[some.Length];
            Parallel.For(0, some.Length, i => waves[i] = some[i].Layer.Play(some[i], place.Aside));
            for (var i = 0; i < some.Length; i++)
            {
                var start = Wave.Samples(some[i].Time);
                Dry.Add(waves[i], start, gain);
                Wet.Add(waves[i], start, gain * place.Send * some[i].Layer.Send);
            }
        }
    }

    public void Add(Mix other)
    {
        Dry.Add(other.Dry);
        Wet.Add(other.Wet);
    }
}

/// <summary>Where a player of the band sits: how loud, how far aside, and how much of it goes into the room.</summary>
public readonly record struct Place(double Decibels, double Aside, double Send)
{
    public static readonly Place Middle = new(0, 0, 1);
}
