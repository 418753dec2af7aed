namespace Duskhollow.SoundMaker;

/// <summary>A look-ahead limiter: turns the loudest moments down before they come, so that nothing is clipped.</summary>
public static class Limiter
{
    private const float Ceiling = 0.84f;
    private const int Ahead = 192;

    private static readonly double release = Math.Exp(-1 / (0.08 * Wave.Rate));

    /// <summary>Works round a loop, so that its end goes over into its beginning.</summary>
    public static void Run(Wave wave, bool loop)
    {
        // the least that the next 4 ms need, slowly let go, then averaged over 4 ms: it arrives in time and never jumps
        var length = wave.Length;
        var gains = new float[length];
        Array.Fill(gains, 1);
        for (var i = 0; i < length; i++)
        {
            var wanted = Ceiling / Math.Max(Math.Abs(wave.Left[i]), Math.Abs(wave.Right[i]));
            for (var k = i - Ahead; wanted < 1 && k <= i; k++)
                if (loop || k >= 0)
                    gains[(k + length) % length] = Math.Min(gains[(k + length) % length], wanted);
        }

        var gain = 1.0;
        for (var i = loop ? -length : 0; i < length; i++)
        {
            gain = Math.Min(gains[(i + length) % length], 1 - release * (1 - gain));
            gains[(i + length) % length] = (float)gain;
        }

        var sum = 0.0;
        for (var i = 1 - Ahead; i < length; i++)
        {
            sum += Gain(i) - (i > 0 ? Gain(i - Ahead) : 0);
            if (i < 0)
                continue;
            wave.Left[i] *= (float)(sum / Ahead);
            wave.Right[i] *= (float)(sum / Ahead);
        }

        float Gain(int i) => loop ? gains[(i + length) % length] : gains[Math.Max(0, i)];
    }
}
