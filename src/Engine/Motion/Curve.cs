namespace Duskhollow.Engine;

/// <summary>Linear interpolation between points, to look up how far something is at a moment.</summary>
public sealed class Curve(params (float Time, float Value)[] points)
{
    /// <summary>Reads "0 0, 0.3 0.5, 1 1"; null when it isn't a curve.</summary>
    public static Curve? Parse(string text)
    {
        var points = new List<(float, float)>();
        foreach (var pair in text.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            var parts = pair.Split(' ', StringSplitOptions.RemoveEmptyEntries);
            if (parts.Length != 2 || !Length.Number(parts[0], out var time) || !Length.Number(parts[1], out var value))
                return null;
            points.Add((time, value));
        }

        return points.Count == 0 ? null : new Curve([.. points]);
    }

    /// <summary>The value at a moment; before the first and after the last point it stays.</summary>
    public float At(float time)
    {
        if (points.Length == 0)
            return time;
        if (time <= points[0].Time)
            return points[0].Value;
        for (var i = 1; i < points.Length; i++)
            if (time <= points[i].Time)
            {
                var (from, to) = (points[i - 1], points[i]);
                return from.Value + (to.Value - from.Value) * (time - from.Time) / Math.Max(1e-6f, to.Time - from.Time);
            }

        return points[^1].Value;
    }
}
