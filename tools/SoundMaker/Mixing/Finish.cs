namespace Duskhollow.SoundMaker;

/// <summary>Turns a mix into a sound of the game: cut, and as loud as its recipe says.</summary>
public static class Finish
{
    /// <summary>Cuts the silence around a sound.</summary>
    public static Wave Cut(Track track, double? seconds)
    {
        Clean(track);
        var peak = 0f;
        for (var i = 0; i < track.Length; i++)
            peak = Math.Max(peak, Height(track, i));
        var (start, end) = (0, track.Length - 1);
        while (start < end && Height(track, start) < peak / 1000)
            start++;
        while (end > start && Height(track, end) < peak * 0.004)
            end--;

        var length = end + 1 - start;
        if (seconds is { } wanted)
            length = Math.Min(length, Wave.Samples(wanted));
        var wave = new Wave(length, wide: true);
        var fade = Math.Min(length / 4, Wave.Samples(0.35));
        for (var i = 0; i < length; i++)
        {
            var left = Math.Min(1, (float)(length - i) / fade);
            wave.Left[i] = left * track.Left[start + i];
            wave.Right[i] = left * track.Right[start + i];
        }

        return wave;
    }

    /// <summary>Cuts music to its exact length; what still rings then is added to the beginning.</summary>
    public static Wave Close(Track track, double seconds)
    {
        Clean(track);
        var wave = new Wave(Wave.Samples(seconds), wide: true);
        for (var i = 0; i < track.Length; i++)
        {
            wave.Left[i % wave.Length] += track.Left[i];
            wave.Right[i % wave.Length] += track.Right[i];
        }

        return wave;
    }

    /// <summary>Brings a sound to its loudness. What the limiter takes away is made good up to three times.</summary>
    public static void Level(Wave wave, double level, bool loop)
    {
        var missing = double.PositiveInfinity;
        for (var round = 0; round < 3 && Math.Abs(missing) > 0.1; round++)
        {
            missing = level - (loop ? Loudness.Whole(wave) : Loudness.Loudest(wave));
            wave.Scale(Math.Pow(10, missing / 20));
            Limiter.Run(wave, loop);
        }
    }

    private static float Height(Track track, int i) => Math.Max(Math.Abs(track.Left[i]), Math.Abs(track.Right[i]));

    private static void Clean(Track track)
    {
        foreach (var side in new[] { track.Left, track.Right })
        {
            var filter = new Filter(28, Math.Sqrt(0.5));
            for (var i = 0; i < track.Length; i++)
                side[i] = (float)filter.Run(Pass.High, side[i]);
        }
    }
}
