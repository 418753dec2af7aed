using System.Runtime.CompilerServices;

namespace Duskhollow.SoundMaker;

/// <summary>A state-variable filter, 12 dB an octave, that stays calm while its frequency moves.</summary>
public struct Filter
{
    private double g;
    private double k;
    private double scale;
    private double first;
    private double second;

    public Filter(double frequency, double q) => Tune(frequency, q);

    public void Tune(double frequency, double q)
    {
        g = Math.Tan(Math.PI * Math.Min(frequency, 0.49 * Wave.Rate) / Wave.Rate);
        k = 1 / q;
        scale = 1 / (1 + g * (g + k));
    }

    // most of the work of making the sounds is done here
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public double Run(Pass pass, double x)
    {
        var band = (first + g * (x - second)) * scale;
        var low = second + g * band;
        first = 2 * band - first;
        second = 2 * low - second;
        return pass switch
        {
            Pass.Low => low,
            Pass.Band => k * band,
            _ => x - k * band - low,
        };
    }
}

/// <summary>What a filter lets through.</summary>
public enum Pass
{
    Low,
    Band,
    High,
}
