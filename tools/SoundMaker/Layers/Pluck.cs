/*
 * Strike fills a loop one period long with the harmonics of a pluck, and Play reads it round and
 * round, writing each sample back a little softer and duller. The pitch is read once, at the start
 * of the note.
 */
namespace Duskhollow.SoundMaker;

/// <summary>A plucked string (Karplus-Strong synthesis): a short loop that grows duller each time round.</summary>
public sealed class Pluck(Statement line) : Source
{
    private readonly Curve frequency = line.Curve("f", pitched: true) ?? new Curve("1x", true, line);
    private readonly double seconds = line.Number("t60", 2);
    private readonly double soft = line.Number("soft", 0.3);
    private readonly double pick = line.Number("pick", 0.2);
    private readonly double hard = line.Number("hard", 4000);

    public override bool Rings => true;

    public override double Lasts(Note note) => seconds * note.Ringing;

    public override Wave Play(Note note, int length, Dice dice)
    {
        var pitch = frequency.For(note.Pitch, note.Shift).At(0);
        // At 262 Hz this is "soft" itself, at 524 Hz half of it; low notes stop at 0.5, the plain
        // mean of two neighbours.
        var softness = Math.Min(0.5, soft * 262 / pitch);
        // Brings the string down by 60 dB in the given time: 100 Hz for 2 s makes 200 rounds, each
        // keeping about 0.966.
        var fade = Math.Pow(10, -3 / (pitch * seconds * note.Ringing));

        // what the whole samples and the softening leave over of a period, an all-pass adds: 0.3 to 1.3 samples
        var period = Wave.Rate / pitch - softness;
        // At 48000 samples a second, 440 Hz and a "soft" of 0.3, the period is 108.91: 108 samples
        // in the loop and 0.91 for the all-pass.
        var loop = new double[(int)(period - 0.3)];
        var rest = period - loop.Length;
        var pass = (1 - rest) / (1 + rest);
        Strike(loop, pitch, note, dice);

        var wave = new Wave(length);
        var (at, last, into, outOf) = (0, 0.0, 0.0, 0.0);
        for (var i = 0; i < length; i++)
        {
            var x = loop[at];
            wave.Left[i] = (float)x;
            var softened = fade * ((1 - softness) * x + softness * last);
            last = x;
            // Needs the previous input and output, so "into" may change only afterwards.
            outOf = pass * (softened - outOf) + into;
            into = softened;
            loop[at] = outOf;
            at = at + 1 == loop.Length ? 0 : at + 1;
        }

        return wave;
    }

    private void Strike(double[] loop, double pitch, Note note, Dice dice)
    {
        var circle = new (double Sin, double Cos)[loop.Length];
        for (var i = 0; i < circle.Length; i++)
            circle[i] = Math.SinCos(2 * Math.PI * i / circle.Length);
        // Higher harmonics than half the loop can't be held by its samples.
        for (var harmonic = 1; harmonic <= loop.Length / 2; harmonic++)
        {
            // Harmonics with a node at the picked place are missing: with 0.2 the 5th, 10th and so
            // on. The root dulls those above "hard".
            var strength = Math.Sin(Math.PI * harmonic * pick) / Math.Sqrt(1 + Math.Pow(harmonic * pitch / (hard * note.Brightness), 2));
            var (sin, cos) = Math.SinCos(2 * Math.PI * dice.Part());
            for (var i = 0; i < loop.Length; i++)
            {
                // One table of a full circle serves all harmonics, and the sum below turns it by
                // the random phase without another sine.
                var turned = circle[harmonic * i % circle.Length];
                loop[i] += strength * (turned.Sin * cos + turned.Cos * sin);
            }
        }
    }
}
