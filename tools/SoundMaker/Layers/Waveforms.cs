namespace Duskhollow.SoundMaker;

/// <summary>The form of an even wave. Its phase runs from 0 to 1, a step at each sample.</summary>
public interface IWaveform
{
    double Next(double phase, double step);
}

public struct Sine : IWaveform
{
    public readonly double Next(double phase, double step) => Math.Sin(2 * Math.PI * phase);
}

public struct Triangle : IWaveform
{
    public readonly double Next(double phase, double step) => phase < 0.25 ? 4 * phase : phase < 0.75 ? 2 - 4 * phase : 4 * phase - 4;
}

public struct Saw : IWaveform
{
    public readonly double Next(double phase, double step) => 2 * phase - 1 - Corner(phase, step);

    /// <summary>Rounds a jump at the phase 0 off (PolyBLEP), so that there is no aliasing.</summary>
    public static double Corner(double phase, double step)
    {
        if (phase < step)
        {
            var x = phase / step;
            return 2 * x - x * x - 1;
        }

        if (phase > 1 - step)
        {
            var x = (phase - 1) / step;
            return x * x + 2 * x + 1;
        }

        return 0;
    }
}

/// <summary>High for a part of each wave, then low.</summary>
public readonly struct Square(double duty) : IWaveform
{
    public double Next(double phase, double step) =>
        (phase < duty ? 1 : -1) + Saw.Corner(phase, step) - Saw.Corner(phase < duty ? phase + 1 - duty : phase - duty, step);
}

/// <summary>A sine whose phase is shaken by a second one: bells, springs.</summary>
public struct Modulated(double ratio, Curve index, double brightness) : IWaveform
{
    private double shaker;
    private double depth;
    private int sample;

    public double Next(double phase, double step)
    {
        if (sample % Wave.Step == 0)
            depth = index.At((double)sample / Wave.Rate) * brightness;
        sample++;
        var value = Math.Sin(2 * Math.PI * phase + depth * Math.Sin(2 * Math.PI * shaker));
        shaker = (shaker + step * ratio) % 1;
        return value;
    }
}
