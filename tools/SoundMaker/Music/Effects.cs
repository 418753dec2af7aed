/*
 * Adds delayed copies to a track in place, on top of what it already holds, after growing it so
 * that the tails fit. Chorus hands each side to Sway, which reads from a dry copy of that side, so
 * the delayed voices don't feed on each other. Echo mixes both sides into one source and adds its
 * repeats to the sides in turn.
 */
namespace Duskhollow.SoundMaker;

/// <summary>What a part goes through before it joins the others.</summary>
public static class Effects
{
    /// <summary>Makes a few players out of one: each side hears two delayed copies that sway.</summary>
    public static void Chorus(Track track, double depth)
    {
        // The longest delay is 0.023 + 0.0028 = 0.0258 seconds, so 0.03 has room for the whole
        // tail.
        var length = track.Length + Wave.Samples(0.03);
        track.Grow(length);
        Sway(track.Left, length, depth, 0);
        Sway(track.Right, length, depth, 0.5);
    }

    /// <summary>Repeats that jump from left to right and fade.</summary>
    public static void Echo(Track track, double seconds, double back)
    {
        var source = new float[track.Length];
        for (var i = 0; i < source.Length; i++)
            source[i] = (track.Left[i] + track.Right[i]) / 2;

        var strength = 1.0;
        // With back at 0.5 the eighth repeat has a strength of 0.0039, and the ninth, at 0.00195,
        // ends the loop.
        for (var repeat = 1; (strength *= back) > 0.003; repeat++)
        {
            var filter = new Filter(2500, Math.Sqrt(0.5));
            var start = Wave.Samples(repeat * seconds);
            track.Grow(start + source.Length);
            var side = repeat % 2 == 1 ? track.Left : track.Right;
            for (var i = 0; i < source.Length; i++)
            {
                // The filtered value goes back into source, so each repeat is duller than the one
                // before.
                source[i] = (float)filter.Run(Pass.Low, source[i]);
                side[start + i] += (float)(strength * source[i]);
            }
        }
    }

    private static void Sway(float[] side, int length, double depth, double phase)
    {
        var dry = side.AsSpan(0, length).ToArray();
        foreach (var (delay, rate) in new[] { (0.016, 0.43), (0.023, 0.66) })
        {
            var (late, drift) = (Late(0), 0.0);
            for (var i = 0; i < length; i++)
            {
                // The sine is worked out once per Wave.Step samples; in between, the delay moves
                // in a straight line.
                if (i % Wave.Step == 0)
                    drift = (Late(i + Wave.Step) - late) / Wave.Step;
                var at = i - late;
                late += drift;
                if (at < 0)
                    continue;
                var whole = (int)at;
                side[i] += (float)(0.6 * depth * double.Lerp(dry[whole], dry[whole + 1], at - whole));
            }

            double Late(int i) => Wave.Rate * (delay + 0.0028 * Math.Sin(2 * Math.PI * (rate * i / Wave.Rate + phase)));
        }
    }
}
