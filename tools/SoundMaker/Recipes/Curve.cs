namespace Duskhollow.SoundMaker;

/// <summary>A value that moves in time, such as "0,.2:1,.9:0^2". Frequencies move evenly in tones, and may be given as multiples of the note that is played ("3x").</summary>
public sealed class Curve
{
    private readonly double[] times;
    private readonly double[] values;
    private readonly double[] bends;
    private readonly bool[] relative;
    private readonly bool pitched;

    public Curve(string text, bool pitched, Statement statement)
    {
        this.pitched = pitched;
        var points = text.Split(',');
        times = new double[points.Length];
        values = new double[points.Length];
        bends = new double[points.Length];
        relative = new bool[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            var point = points[i];
            if (i > 0)
            {
                var colon = point.IndexOf(':');
                if (colon < 0)
                    throw statement.Wrong($"'{point}' lacks its time");
                times[i] = statement.Value(point[..colon]);
                if (times[i] <= times[i - 1])
                    throw statement.Wrong($"'{point}' isn't later than the point before it");
                point = point[(colon + 1)..];
            }

            var bend = point.IndexOf('^');
            bends[i] = bend < 0 ? 1 : statement.Value(point[(bend + 1)..]);
            if (bend >= 0)
                point = point[..bend];
            relative[i] = pitched && point.EndsWith('x');
            values[i] = statement.Value(relative[i] ? point[..^1] : point);
            if (pitched)
                values[i] = Math.Log2(values[i]);
        }
    }

    private Curve(Curve from, double factor, double note)
    {
        (times, bends, pitched) = (from.times, from.bends, from.pitched);
        relative = new bool[times.Length];
        values = [.. from.values.Select((value, i) => value + Math.Log2(from.relative[i] ? factor * note : factor))];
    }

    public bool Moves => times.Length > 1;

    /// <summary>When it has come to an end at nothing; never, if it ends with something.</summary>
    public double Ends => values[^1] == 0 && Moves ? times[^1] : double.PositiveInfinity;

    /// <summary>A curve of frequencies as it is for one note, all multiplied by a factor.</summary>
    public Curve For(double note, double factor = 1) => new(this, factor, note);

    public double At(double time)
    {
        var i = 1;
        while (i < times.Length && times[i] <= time)
            i++;
        var value = values[i - 1];
        if (i < times.Length && time > times[i - 1])
        {
            var x = (time - times[i - 1]) / (times[i] - times[i - 1]);
            value += (values[i] - value) * Bend(x, bends[i]);
        }

        return pitched ? Math.Pow(2, value) : value;
    }

    // above 1 fast, then slow; below 0 slow, then fast
    private static double Bend(double x, double bend) => bend < 0 ? Math.Pow(x, -bend) : bend == 1 ? x : 1 - Math.Pow(1 - x, bend);
}
