namespace Duskhollow.SoundMaker;

/// <summary>Modal synthesis of struck things: bells, wood, glass, skins. A sum of tones that die away one after the other.</summary>
public sealed class Ring : Source
{
    private readonly Melody melody;
    private readonly Mode[] modes;
    private readonly double along;
    private readonly double hard;
    private readonly double beat;

    public Ring(Statement line, RecipeBook book)
    {
        melody = new Melody(line);
        modes = line.Text("modes") is { } text ? book.Modes(text, line) : throw line.Wrong("a ring needs its modes");
        along = line.Number("long", 1);
        hard = line.Number("hard", 6000);
        beat = line.Number("beat", 0);
    }

    public override bool Rings => true;

    public override double Lasts(Note note) => 1.15 * along * note.Ringing * modes.Max(mode => mode.Seconds);

    public override Wave Play(Note note, int length, Dice dice)
    {
        var pitches = melody.Play(note, length, dice);
        var hardness = hard * note.Brightness;
        var wave = new Wave(length);
        foreach (var mode in modes)
        {
            var partial = mode.Ratio * pitches[0];
            if (partial > 0.45 * Wave.Rate)
                continue;
            var strength = mode.Strength / (1 + Math.Pow(partial / hardness, 2));
            var seconds = mode.Seconds * along * note.Ringing;
            Add(wave, pitches, mode.Ratio, 0, seconds, strength);
            if (beat > 0)
                Add(wave, pitches, mode.Ratio, beat * (1 + 0.3 * dice.Side()), seconds, 0.7 * strength);
        }

        var attack = Wave.Samples(0.35 / hardness);
        for (var i = 0; i < Math.Min(attack, length); i++)
            wave.Left[i] *= (float)i / attack;
        return wave;
    }

    private static void Add(Wave wave, double[] pitches, double ratio, double above, double seconds, double strength)
    {
        // a pointer that turns and shrinks; its height is the sample
        var end = Math.Min(wave.Length, Wave.Samples(1.15 * seconds));
        var fade = Math.Pow(10, -3 / (seconds * Wave.Rate));
        var (x, y, turnX, turnY, pitch) = (strength, 0.0, 0.0, 0.0, 0.0);
        for (var i = 0; i < end; i++)
        {
            if (i % Wave.Step == 0 && pitches[i / Wave.Step] != pitch)
            {
                pitch = pitches[i / Wave.Step];
                (turnY, turnX) = Math.SinCos(2 * Math.PI * (pitch * ratio + above) / Wave.Rate);
                (turnX, turnY) = (turnX * fade, turnY * fade);
            }

            wave.Left[i] += (float)y;
            (x, y) = (x * turnX - y * turnY, x * turnY + y * turnX);
        }
    }
}

/// <summary>One tone of a struck thing: how far above the lowest, how strong, and in how many seconds it fades by 60 dB.</summary>
public readonly record struct Mode(double Ratio, double Strength, double Seconds);
