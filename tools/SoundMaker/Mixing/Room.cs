/*
 * Adds reverb to a mix. Answer makes both tracks long enough for the tail, Prepare delays and
 * smears the two wet sides in place, and Ring sends them round sixteen delay lines and adds the
 * result to the dry track. The wet track is overwritten on the way, so a second call would not
 * start from the same sound.
 */
namespace Duskhollow.SoundMaker;

/// <summary>The reverb of a room: a feedback delay network, sixteen echoes that feed each other.</summary>
public sealed class Room
{
    private const int Lines = 16;
    private const double Sway = 6;

    /// <summary>
    /// In samples, 24 to 83 ms at size 1. No two share a factor, so their echoes seldom fall
    /// together.
    /// </summary>
    private static readonly int[] lengths = [1153, 1297, 1447, 1601, 1777, 1949, 2131, 2311, 2503, 2699, 2903, 3109, 3323, 3541, 3769, 4001];
    private static readonly (int Length, double Strength)[] diffusers = [(142, 0.7), (379, 0.7), (107, 0.55), (277, 0.55)];

    private readonly double seconds;
    private readonly double damp;
    private readonly double size;
    private readonly double before;
    private readonly double mix;

    public Room(Statement line)
    {
        seconds = line.Number("t", 1.5);
        damp = line.Number("damp", 5000);
        size = line.Number("size", 1);
        before = line.Number("pre", 0.01);
        mix = line.Number("mix", -12);
        line.Finish();
        // At size 2 the longest line reaches back 8002 samples plus 13 of sway, which just fits
        // the 8192 that Ring keeps. A larger room would read samples already overwritten.
        if (size > 2)
            throw line.Wrong("no room is larger than 2");
    }

    /// <summary>Adds the room's answer to the mix.</summary>
    public void Answer(Mix heard)
    {
        // Room for the delay before the echoes and for a fall of 66 dB, as the time t stands for
        // 60.
        var length = heard.Wet.Length + Wave.Samples(before + 1.1 * seconds);
        heard.Dry.Grow(length);
        heard.Wet.Grow(length);
        Prepare(heard.Wet.Left, length, 0);
        // Diffusers 11 samples longer than on the left make the two sides differ.
        Prepare(heard.Wet.Right, length, 11);
        Ring(heard, length);
    }

    // a clap becomes a soft burst before it reaches the echoes
    private void Prepare(float[] side, int length, int longer)
    {
        var filter = new Filter(140, Math.Sqrt(0.5));
        // Read before it is written, so its length is the delay: 480 samples for 0.01 s. The
        // minimum of 1 avoids a remainder by zero.
        var late = new double[Math.Max(1, Wave.Samples(before))];
        var passes = diffusers.Select(pass => new double[pass.Length + longer]).ToArray();
        for (var i = 0; i < length; i++)
        {
            var x = late[i % late.Length];
            late[i % late.Length] = filter.Run(Pass.High, side[i]);
            for (var k = 0; k < passes.Length; k++)
            {
                // An all-pass: it spreads a sound in time but leaves the balance of pitches alone.
                // At strength 0.7, a single 1 comes out as 0.7, then 0.51, then -0.357, one delay
                // apart.
                ref var kept = ref passes[k][i % passes[k].Length];
                var strength = diffusers[k].Strength;
                var into = x - strength * kept;
                x = kept + strength * into;
                kept = into;
            }

            side[i] = (float)x;
        }
    }

    private void Ring(Mix heard, int length)
    {
        const int Size = 8192;
        var lines = Enumerable.Range(0, Lines).Select(_ => new float[Size]).ToArray();
        var delays = lengths.Select(line => line * size).ToArray();
        // A line loses its share of the 60 dB at each pass, so long and short ones die away
        // together: 4001 samples at 1.5 s keep about 0.68.
        var fades = delays.Select(delay => Math.Pow(10, -3 * delay / (seconds * Wave.Rate))).ToArray();
        var dull = 1 - Math.Exp(-2 * Math.PI * damp / Wave.Rate);
        var gain = Math.Pow(10, mix / 20);
        Span<double> now = stackalloc double[Lines];
        Span<double> kept = stackalloc double[Lines];
        Span<double> moved = stackalloc double[Lines];
        for (var i = 0; i < length; i++)
        {
            for (var k = 0; k < Lines; k++)
            {
                // The reading point sways 1 to 13 samples behind the line's own delay, which blurs
                // metallic tones. The extra 1 keeps the interpolation off the sample not yet
                // written.
                if (i % Wave.Step == 0)
                    moved[k] = delays[k] + 1 + Sway + Sway * Math.Sin(2 * Math.PI * ((0.23 + 0.05 * k) * i / Wave.Rate + (double)k / Lines));
                var at = i - moved[k] + Size;
                var whole = (int)at;
                var line = lines[k];
                var (one, two) = (line[whole % Size], line[(whole + 1) % Size]);
                // Reads between two samples, then low-passes inside the loop, so high tones lose
                // more with each pass.
                kept[k] += dull * (one + (at - whole) * (two - one) - kept[k]);
                now[k] = fades[k] * kept[k];
            }

            // Has to wait until all lines are read, and comes before they are written, because
            // each new value needs all sixteen.
            Blend(now);
            var (left, right) = (0.0, 0.0);
            for (var k = 0; k < Lines; k += 2)
            {
                var sign = k % 4 == 0 ? 1 : -1;
                left += sign * now[k];
                right += sign * now[k + 1];
                lines[k][i % Size] = (float)(now[k] + 0.707 * heard.Wet.Left[i]);
                lines[k + 1][i % Size] = (float)(now[k + 1] + 0.707 * heard.Wet.Right[i]);
            }

            heard.Dry.Left[i] += (float)(gain * left);
            heard.Dry.Right[i] += (float)(gain * right);
        }
    }

    // a Hadamard matrix: every echo goes on in all sixteen, and nothing is lost or won
    private static void Blend(Span<double> values)
    {
        for (var half = 1; half < Lines; half *= 2)
            for (var i = 0; i < Lines; i++)
                if ((i & half) == 0)
                    (values[i], values[i + half]) = (values[i] + values[i + half], values[i] - values[i + half]);
        // The four rounds above multiply the energy by 16, so the values are divided by 4. A 1 in
        // one line becomes 0.25, up or down, in all sixteen, and only the fades and the damping
        // make the sound die.
        for (var i = 0; i < Lines; i++)
            values[i] /= 4;
    }
}
