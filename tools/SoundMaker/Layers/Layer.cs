/*
 * Plays one line of a sound: the source makes a wave, the filters and the optional drive work on
 * it, and Shape gives it loudness and place. The constructor reads the settings once, and Play
 * uses them for each stroke that Repeats yields. Seconds decides beforehand how long the wave has
 * to be.
 */
namespace Duskhollow.SoundMaker;

/// <summary>One line of a sound or an instrument: a source, its filters, its loudness in time and its place.</summary>
public sealed class Layer
{
    private readonly Source source;
    private readonly Filters filters;
    private readonly double? drive;
    private readonly double gain;
    private readonly Curve? amp;
    private readonly double[]? tremolo;
    private readonly Curve pan;
    private readonly double? release;
    private readonly Repeats repeats;

    public Layer(Source source, Statement line, bool inInstrument)
    {
        this.source = source;
        filters = new Filters(line);
        drive = line.Number("drive");
        gain = line.Number("gain", 0);
        amp = line.Curve("amp");
        tremolo = line.Numbers("trem");
        pan = line.Curve("pan") ?? new Curve("0", false, line);
        Send = line.Number("send", 1);
        repeats = new Repeats(line);
        // Only notes of an instrument are let go. Sources that ring on by themselves get no
        // release unless the line asks for one.
        if (inInstrument)
            release = line.Number("rel") ?? (source.Rings ? null : source is Voice ? 0.08 : 0.05);
        line.Finish();
        if (!inInstrument && double.IsInfinity(Seconds(Note.Alone)))
            throw line.Wrong("this layer would never end: let its amp come down to 0");
    }

    /// <summary>How much of it goes into the room.</summary>
    public double Send { get; }

    /// <summary>How strong a sound at a place from -1 to 1 is on the left and on the right.</summary>
    public static (double Left, double Right) Sides(double place)
    {
        // Keeps the power even: the middle gives 1 and 1, the far left 1.41 and 0, and the squares
        // add up to 2 in between as well.
        var (right, left) = Math.SinCos((Math.Clamp(place, -1, 1) + 1) * Math.PI / 4);
        return (Math.Sqrt(2) * left, Math.Sqrt(2) * right);
    }

    /// <summary>Every time that the layer is heard when a note is played.</summary>
    public IEnumerable<Stroke> Strokes(Note note, Dice dice) => repeats.Of(this, note, dice);

    /// <summary>Plays the layer once.</summary>
    public Wave Play(Stroke stroke, double aside)
    {
        var note = stroke.Note;
        var wave = source.Play(note, Math.Max(1, Wave.Samples(Seconds(note))), stroke.Dice);
        // A source with a pitch has followed the shift already; for others the filters have to
        // carry the tune.
        filters.Run(wave, note, source.HasPitch ? 1 : note.Shift);
        if (drive is { } lift)
        {
            // Evenness is taken here and again for Shape, because tanh changes the level. A drive
            // of 20 multiplies by 10 on top of it.
            var factor = (float)(wave.Evenness() * Math.Pow(10, lift / 20));
            foreach (var side in wave.Sides)
                for (var i = 0; i < side.Length; i++)
                    side[i] = MathF.Tanh(factor * side[i]);
        }

        Shape(wave, note, wave.Evenness() * Math.Pow(10, (gain + stroke.Decibels) / 20) * note.Strength, stroke.Aside + aside);
        return wave;
    }

    private double Seconds(Note note)
    {
        // The shortest limit wins: a note held for 0.5 s with a release of 0.05 s ends at 0.55 s,
        // or sooner if the source or amp does.
        var seconds = Math.Min(source.Lasts(note), amp?.Ends ?? double.PositiveInfinity);
        return release is { } fading ? Math.Min(seconds, note.Held + fading) : seconds;
    }

    private void Shape(Wave wave, Note note, double strength, double aside)
    {
        var (panLeft, panRight) = Sides(pan.At(0) + aside);
        // A narrow wave can stay so only in the middle, where both sides have the factor 1.
        if (pan.Moves || pan.At(0) + aside != 0)
            wave.Widen();
        var (left, right) = (0.0, 0.0);
        var (stepLeft, stepRight) = (0.0, 0.0);
        for (var i = 0; i < wave.Length; i++)
        {
            if (i % Wave.Step == 0)
            {
                // Loudness is worked out for the end of each step and approached in a straight
                // line, as sudden jumps would click.
                var (nextLeft, nextRight) = SidesAt((double)(i + Wave.Step) / Wave.Rate);
                if (i == 0)
                    (left, right) = SidesAt(0);
                (stepLeft, stepRight) = ((nextLeft - left) / Wave.Step, (nextRight - right) / Wave.Step);
            }

            wave.Left[i] *= (float)left;
            if (wave.IsWide)
                wave.Right[i] *= (float)right;
            left += stepLeft;
            right += stepRight;
        }

        (double, double) SidesAt(double time)
        {
            var loudness = strength * (amp?.At(time) ?? 1);
            // Swings between 1 - depth and 1, starting at the quietest point.
            if (tremolo is [var rate, var depth])
                loudness *= 1 - depth * (1 + Math.Cos(2 * Math.PI * rate * time)) / 2;
            // Halfway through the release 0.5 to the power of 2.2 leaves about 0.22. The last step
            // can look beyond the end, where Max keeps the base from turning negative and the
            // power from being NaN.
            if (release is { } fading && time > note.Held)
                loudness *= Math.Pow(Math.Max(0, 1 - (time - note.Held) / fading), 2.2);
            if (pan.Moves)
                (panLeft, panRight) = Sides(pan.At(time) + aside);
            return (loudness * panLeft, loudness * panRight);
        }
    }
}
