namespace Duskhollow.SoundMaker;

/// <summary>When a beat comes, in the hands of people: with swing, breath and a little unrest.</summary>
public sealed class Tempo
{
    private readonly double bpm;
    private readonly double swing;
    private readonly double breathe;

    public Tempo(Statement? line)
    {
        bpm = line?.Number("bpm") ?? 100;
        Beats = line?.Number("beats") ?? 4;
        swing = line?.Number("swing") ?? 0;
        breathe = line?.Number("breathe") ?? 0;
        Loose = line?.Number("loose") ?? 0.004;
        Feel = line?.Number("feel") ?? 0.08;
        line?.Finish();
    }

    /// <summary>Beats in a bar.</summary>
    public double Beats { get; }

    /// <summary>How many seconds the players are early or late.</summary>
    public double Loose { get; }

    /// <summary>How much the strength of their notes differs.</summary>
    public double Feel { get; }

    public double Seconds(double beats) => beats * 60 / bpm;

    public double At(double beat)
    {
        var late = Math.Abs(beat - Math.Floor(beat) - 0.5) < 0.001 ? swing / 2 : 0;
        return Seconds(beat + late) + breathe * Math.Sin(2 * Math.PI * beat / (4 * Beats));
    }

    /// <summary>The first beat of a bar is the strongest, what comes between the beats the weakest.</summary>
    public double Strength(double beat)
    {
        var place = beat % Beats;
        return place is < 0.001 ? 1 : place % 1 is < 0.001 or > 0.999 ? 0.88 : 0.78;
    }
}
