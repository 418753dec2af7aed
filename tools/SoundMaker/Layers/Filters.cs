namespace Duskhollow.SoundMaker;

/// <summary>The filters of a layer: what is cut away below, around and above, and the bells that make a wooden body.</summary>
public sealed class Filters
{
    private static readonly double even = Math.Sqrt(0.5);

    private readonly List<Part> parts = [];

    public Filters(Statement line)
    {
        var q = line.Number("q", even);
        Add(line.Curve("hp", pitched: true), Pass.High, even);
        Add(line.Curve("bp", pitched: true), Pass.Band, q);
        Add(line.Curve("lp", pitched: true), Pass.Low, q);
        foreach (var text in line.Text("eq")?.Split(',') ?? [])
        {
            if (text.Split(':') is not [var hertz, var decibels, var width])
                throw line.Wrong("'eq' wants hertz, decibels and q");
            var strength = Math.Pow(10, line.Value(decibels) / 20);
            parts.Add(new Part(new Curve(hertz, true, line), Pass.Band, line.Value(width) * Math.Sqrt(strength), 1, strength - 1));
        }
    }

    /// <summary>Works on a note; the shift moves them along with a tune that has no pitch but theirs.</summary>
    public void Run(Wave wave, Note note, double shift)
    {
        if (parts.Count == 0)
            return;
        var frequencies = parts.Select(part => part.Frequency.For(note.Pitch, part.Pass == Pass.Low ? shift * note.Brightness : shift)).ToArray();
        foreach (var side in wave.Sides)
            Run(side, [.. parts], frequencies);
    }

    // all of them in one go: they don't have to wait for each other, so that this takes hardly longer than one
    private static void Run(float[] side, Part[] parts, Curve[] frequencies)
    {
        var filters = new Filter[parts.Length];
        for (var i = 0; i < side.Length; i++)
        {
            if (i % Wave.Step == 0)
                for (var k = 0; k < parts.Length; k++)
                    if (i == 0 || frequencies[k].Moves)
                        filters[k].Tune(frequencies[k].At((double)i / Wave.Rate), parts[k].Q);

            double x = side[i];
            for (var k = 0; k < parts.Length; k++)
                x = parts[k].Kept * x + parts[k].Added * filters[k].Run(parts[k].Pass, x);
            side[i] = (float)x;
        }
    }

    private void Add(Curve? frequency, Pass pass, double q)
    {
        if (frequency is not null)
            parts.Add(new Part(frequency, pass, q, 0, 1));
    }

    private sealed record Part(Curve Frequency, Pass Pass, double Q, double Kept, double Added);
}
