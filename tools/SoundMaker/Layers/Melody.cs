/*
 * Works out a pitch for each step of samples, by bending the curve with vibrato and drift counted
 * in cents.
 */
namespace Duskhollow.SoundMaker;

/// <summary>The pitch of a layer as it moves: its curve, vibrato and drift.</summary>
public sealed class Melody(Statement line)
{
    private readonly Curve frequency = line.Curve("f", pitched: true) ?? new Curve("1x", true, line);
    private readonly double[]? vibrato = line.Numbers("vib");
    private readonly double drift = line.Number("drift", 0);

    /// <summary>The pitch in hertz at every <see cref="Wave.Step"/>th sample.</summary>
    public double[] Play(Note note, int length, Dice dice)
    {
        var curve = frequency.For(note.Pitch, note.Shift);
        // One more than the whole steps, so that i / Wave.Step finds an entry for a last, partial
        // step.
        var pitches = new double[length / Wave.Step + 1];
        if (!curve.Moves && vibrato is null && drift == 0)
        {
            Array.Fill(pitches, curve.At(0));
            return pitches;
        }

        var (from, to, turn) = (0.0, dice.Side() * drift, 0.0);
        for (var i = 0; i < pitches.Length; i++)
        {
            var time = (double)i * Wave.Step / Wave.Rate;
            var cents = 0.0;
            if (vibrato is [var rate, var depth, ..])
            {
                var delay = vibrato.Length > 2 ? vibrato[2] : 0;
                // With a delay of 0.4 s the vibrato is silent until 0.2 s and full from 0.6 s.
                var grown = delay == 0 ? 1 : Math.Clamp(time / delay - 0.5, 0, 1);
                cents += grown * depth * Math.Sin(2 * Math.PI * rate * time);
            }

            if (drift > 0)
            {
                // Each 0.2 s or so a new random goal is rolled, and the old goal becomes the
                // start, so the pitch glides on without a jump.
                if (time >= turn + 0.2)
                    (from, to, turn) = (to, dice.Side() * drift, time);
                cents += from + (to - from) * Smooth((time - turn) / 0.2);
            }

            pitches[i] = curve.At(time) * (cents == 0 ? 1 : Pitch.Cents(cents));
        }

        return pitches;
    }

    /// <summary>
    /// Flat at both ends, so glides join without a kink: 0.25 gives about 0.16, and 0.5 gives 0.5.
    /// </summary>
    public static double Smooth(double x) => x <= 0 ? 0 : x >= 1 ? 1 : x * x * (3 - 2 * x);
}
