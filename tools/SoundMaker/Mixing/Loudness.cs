/*
 * Measures the loudness of a wave from its filtered power. Powers lets Add sum the weighted
 * squares of both sides into blocks of 100 ms, then averages four blocks at a time into
 * overlapping windows of 400 ms. Whole averages the windows that pass two gates, and Loudest takes
 * the strongest one.
 */
namespace Duskhollow.SoundMaker;

/// <summary>How loud something seems to people, in LUFS, measured as ITU-R BS.1770 says.</summary>
public static class Loudness
{
    private const int Block = 4800;
    private const int Window = 4;

    /// <summary>Of a loop: its loudness over all, without the silent places.</summary>
    public static double Whole(Wave wave)
    {
        var audible = Powers(wave).Where(power => Level(power) > -70).ToArray();
        if (audible.Length == 0)
            return double.NegativeInfinity;
        // A tenth of the mean power is 10 dB below it. The strongest window always passes, so the
        // second average is never empty.
        var gate = audible.Average() / 10;
        return Level(audible.Where(power => power > gate).Average());
    }

    /// <summary>Of a short sound: its loudest 400 ms.</summary>
    public static double Loudest(Wave wave) => Level(Powers(wave).Max());

    private static double Level(double power) => -0.691 + 10 * Math.Log10(power);

    private static double[] Powers(Wave wave)
    {
        // At least one window: a shorter sound counts as if silence followed it. In a longer one,
        // samples after the last full block are left out.
        var blocks = new double[Math.Max(Window, wave.Length / Block)];
        Add(wave.Left, blocks);
        Add(wave.Right, blocks);
        return [.. Enumerable.Range(0, blocks.Length - Window + 1).Select(i => blocks.AsSpan(i, Window).ToArray().Sum() / (Window * Block))];
    }

    private static void Add(float[] side, double[] blocks)
    {
        // These coefficients hold for 48000 Hz only and would have to change with Wave.Rate.
        var shelf = new Weighting(1.53512485958697, -2.69169618940638, 1.19839281085285, -1.69065929318241, 0.73248077421585);
        var pass = new Weighting(1, -2, 1, -1.99004745483398, 0.99007225036621);
        for (var i = 0; i < Math.Min(side.Length, blocks.Length * Block); i++)
        {
            var weighted = pass.Run(shelf.Run(side[i]));
            blocks[i / Block] += weighted * weighted;
        }
    }

    /// <summary>
    /// Run changes the struct itself, so keep it in a plain local; a readonly field would work on
    /// copies and lose the state.
    /// </summary>
    private struct Weighting(double b0, double b1, double b2, double a1, double a2)
    {
        private double first;
        private double second;

        public double Run(double x)
        {
            var y = b0 * x + first;
            first = b1 * x - a1 * y + second;
            second = b2 * x - a2 * y;
            return y;
        }
    }
}
