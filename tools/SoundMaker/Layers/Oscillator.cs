/*
 * Adds up one or more voices of a waveform, which share one row of pitches from Melody and so the
 * same vibrato and drift. Each voice has its own detuning, place and starting phase. Add runs a
 * voice through the wave and mixes it into what is there.
 */
namespace Duskhollow.SoundMaker;

/// <summary>An oscillator: even waves, alone or as a crowd of slightly different voices.</summary>
public sealed class Oscillator : Source
{
    private readonly string shape;
    private readonly Melody melody;
    private readonly double duty;
    private readonly double ratio;
    private readonly Curve index;
    private readonly int voices = 1;
    private readonly double cents;
    private readonly double width;

    public Oscillator(Statement line)
    {
        shape = line.Word;
        melody = new Melody(line);
        duty = shape == "square" ? line.Number("duty", 0.5) : 0.5;
        ratio = shape == "fm" ? line.Number("ratio", 1) : 1;
        // An option that belongs to one shape is asked for only with that shape.
        index = (shape == "fm" ? line.Curve("index") : null) ?? new Curve("1", false, line);
        if (line.Numbers("uni") is not { } crowd)
            return;
        // At least two voices, since Play divides by their number less one to spread them.
        if (crowd.Length != 3 || crowd[0] < 2)
            throw line.Wrong("'uni' wants a number of voices, cents and a width");
        (voices, cents, width) = ((int)crowd[0], crowd[1], crowd[2]);
    }

    public override Wave Play(Note note, int length, Dice dice)
    {
        var pitches = melody.Play(note, length, dice);
        var wave = new Wave(length, wide: width > 0);
        for (var voice = 0; voice < voices; voice++)
        {
            // Spreads the voices evenly: five voices with 10 cents lie at -10, -5, 0, 5 and 10.
            var detune = voices == 1 ? 1 : Pitch.Cents(cents * (2.0 * voice / (voices - 1) - 1));
            // Voices alternate between left and right and move outwards: four with a width of 1
            // stand at -0.25, 0.5, -0.75 and 1.
            var aside = width * (voice + 1) / voices * (voice % 2 == 0 ? -1 : 1);

            // a saw crosses zero in the middle of its wave
            var phase = voices > 1 ? dice.Part() : shape == "saw" ? 0.5 : 0;
            // Each voice gets a new waveform, so nothing that one remembers reaches another.
            switch (shape)
            {
                case "sine":
                    Add(wave, pitches, detune, aside, phase, new Sine());
                    break;
                case "tri":
                    Add(wave, pitches, detune, aside, phase, new Triangle());
                    break;
                case "saw":
                    Add(wave, pitches, detune, aside, phase, new Saw());
                    break;
                case "square":
                    Add(wave, pitches, detune, aside, phase, new Square(duty));
                    break;
                default:
                    Add(wave, pitches, detune, aside, phase, new Modulated(ratio, index, note.Brightness));
                    break;
            }
        }

        return wave;
    }

    /// <summary>
    /// As T is a struct, the runtime compiles this loop for each waveform separately and can inline
    /// Next.
    /// </summary>
    private static void Add<T>(Wave wave, double[] pitches, double detune, double aside, double phase, T form)
        where T : struct, IWaveform
    {
        var (left, right) = wave.IsWide ? Layer.Sides(aside) : (1, 1);
        for (var i = 0; i < wave.Length; i++)
        {
            // The part of a period that one sample covers: 480 Hz at 48000 samples a second gives
            // 0.01.
            var step = pitches[i / Wave.Step] * detune / Wave.Rate;
            var value = form.Next(phase, step);
            wave.Left[i] += (float)(left * value);
            if (wave.IsWide)
                wave.Right[i] += (float)(right * value);
            phase += step;
            if (phase >= 1)
                phase -= 1;
        }
    }
}
