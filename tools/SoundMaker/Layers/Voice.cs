/*
 * Makes a voice from a source and five filters side by side. For each sample, Play moves a phase
 * on, takes the slope of Flow as the puff of air, adds noise, dulls the result and sums what the
 * filters let through. Every Wave.Step samples, Shape tunes the filters and gains to the vowel of
 * that moment.
 */
namespace Duskhollow.SoundMaker;

/// <summary>Formant synthesis of a throat: puffs of air, coloured by a mouth that glides from vowel to vowel.</summary>
public sealed class Voice : Source
{
    private static readonly double[] widths = [80, 100, 130, 160, 200];

    private readonly Melody melody;
    private readonly (double Time, Vowel Vowel)[] says;
    private readonly double size;
    private readonly double breath;
    private readonly double tilt;
    private readonly double rough;

    public Voice(Statement line)
    {
        melody = new Melody(line);
        size = line.Number("size", 1);
        breath = line.Number("breath", 0.05);
        tilt = line.Number("tilt", 1200);
        rough = line.Number("rough", 0);
        // "a,0.3:o" starts with a and reaches o at 0.3 s. Points have to stand in rising time,
        // because Shape stops its search at the first one that is still to come.
        says = [.. (line.Text("say") ?? "a").Split(',').Select(text => text.Split(':')).Select(point => (
            point.Length == 1 ? 0 : line.Value(point[0]),
            Vowel.All.GetValueOrDefault(point[^1]) ?? throw line.Wrong($"nobody can say '{point[^1]}'")))];
    }

    public override Wave Play(Note note, int length, Dice dice)
    {
        var pitches = melody.Play(note, length, dice);
        var wave = new Wave(length);
        // Not tuned yet: Shape does it at sample 0, before the first Run.
        var formants = new Filter[5];
        var gains = new double[5];
        // The share by which a one-pole low-pass follows its input at each sample: about 0.145 for
        // a tilt of 1200 Hz.
        var dull = 1 - Math.Exp(-2 * Math.PI * tilt / Wave.Rate);
        var clear = 0.25 * Math.Min(1, tilt / 4000);
        var (phase, flow, low) = (0.0, 0.0, 0.0);
        var (weak, strength, unrest) = (false, 1.0, 1.0);
        for (var i = 0; i < length; i++)
        {
            var pitch = pitches[i / Wave.Step];
            if (i % Wave.Step == 0)
                Shape(formants, gains, (double)i / Wave.Rate, pitch);

            phase += pitch * unrest / Wave.Rate;
            if (phase >= 1)
            {
                // Keeps what went beyond 1, so that the pitch stays exact. Strength and unrest
                // change only here, where the flow is about 0, so the change makes no click.
                phase -= 1;
                weak = !weak;
                strength = 1 - rough * ((weak ? 0.7 : 0) + 0.25 * dice.Part());
                unrest = 1 + (0.003 + 0.03 * rough) * dice.Side();
            }

            var before = flow;
            flow = Flow(phase);
            // A higher pitch makes the flow change faster per sample; dividing by the pitch keeps
            // the puffs equally strong. Breath noise sinks to 0.35 while the throat is shut but
            // doesn't stop.
            var source = strength * (flow - before) * Wave.Rate / (12 * pitch) + 1.3 * breath * dice.Side() * (0.35 + 0.65 * flow);
            low += dull * (source - low);
            source = 0.75 * low + clear * source;

            var sum = 0.0;
            for (var k = 0; k < 5; k++)
                sum += gains[k] * formants[k].Run(Pass.Band, source);
            wave.Left[i] = (float)sum;
        }

        return wave;
    }

    /// <summary>
    /// Opens from 0 to 1 until phase 0.4, closes by 0.6 and then stays shut. It is steepest just as
    /// it shuts, which gives the voice its bright edge.
    /// </summary>
    private static double Flow(double phase) => phase switch
    {
        < 0.4 => (1 - Math.Cos(Math.PI * phase / 0.4)) / 2,
        < 0.6 => Math.Cos(Math.PI * (phase - 0.4) / 0.4),
        _ => 0,
    };

    private void Shape(Filter[] formants, double[] gains, double time, double pitch)
    {
        // Starts at 1, so that the first vowel also holds before its own time; after the last
        // point, the last vowel stays.
        var next = 1;
        while (next < says.Length && says[next].Time <= time)
            next++;
        var (start, from) = says[next - 1];
        var to = next < says.Length ? says[next].Vowel : from;
        var way = next < says.Length ? Melody.Smooth((time - start) / (says[next].Time - start)) : 0;
        for (var k = 0; k < 5; k++)
        {
            var center = size * double.Lerp(from.Formants[k], to.Formants[k], way);
            var width = widths[k];
            if (k == 0)
            {
                // a high voice would fall between the lowest formant and nothing: it opens the mouth wider
                width += 0.3 * pitch * Math.Pow(Math.Min(1, pitch / center), 4);
                // A soft maximum of both: 300 and 300 give about 337, while a much lower pitch
                // hardly moves the formant.
                center = Math.Pow(Math.Pow(center, 6) + Math.Pow(pitch, 6), 1.0 / 6);
            }

            formants[k].Tune(center, center / width);
            // Neighbours get opposite signs because between two peaks their filters are in
            // opposite phase, and equal signs would cancel there.
            gains[k] = (k % 2 == 0 ? 1 : -1) * Math.Pow(10, double.Lerp(from.Decibels[k], to.Decibels[k], way) / 20);
        }
    }

    private sealed record Vowel(double[] Formants, double[] Decibels)
    {
        public static readonly Dictionary<string, Vowel> All = new()
        {
            ["a"] = Of(700, 1150, 2650, -5, -7),
            ["e"] = Of(450, 1750, 2550, -11, -8),
            ["i"] = Of(300, 2150, 2900, -15, -11),
            ["o"] = Of(430, 820, 2600, -8, -15),
            ["u"] = Of(330, 680, 2500, -14, -23),
            ["m"] = Of(250, 1000, 2200, -26, -27),
        };

        /// <summary>
        /// The upper two formants stay at fixed pitches and take their levels from the third: -7 dB
        /// for "a" gives -12 and -20.
        /// </summary>
        private static Vowel Of(double first, double second, double third, double secondLevel, double thirdLevel) =>
            new([first, second, third, 3300, 4200], [0, secondLevel, thirdLevel, thirdLevel - 5, thirdLevel - 13]);
    }
}
