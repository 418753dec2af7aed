namespace Duskhollow.Engine;

/// <summary>A keyframe track: how one value of a layer changes with the seconds. Before the first and after the last key it stays.</summary>
/// <param name="eases">How it comes to each key; null as the layer's other tracks do.</param>
internal sealed class EffectTrack(float[] times, float[] values, Ease?[] eases)
{
    /// <summary>The largest value, whatever its sign.</summary>
    public float Highest => values.Max(MathF.Abs);

    public float At(float time, Ease usual)
    {
        var next = 0;
        while (next < times.Length && times[next] < time)
            next++;
        if (next == 0)
            return values[0];
        if (next == times.Length)
            return values[^1];
        var share = (time - times[next - 1]) / (times[next] - times[next - 1]);
        return values[next - 1] + (values[next] - values[next - 1]) * (eases[next] ?? usual).At(share);
    }
}

/// <summary>The tracks of a layer.</summary>
internal sealed class EffectKeys
{
    public EffectTrack? X { get; init; }

    public EffectTrack? Y { get; init; }

    public EffectTrack? Scale { get; init; }

    public EffectTrack? ScaleX { get; init; }

    public EffectTrack? ScaleY { get; init; }

    public EffectTrack? Rotation { get; init; }

    public EffectTrack? Alpha { get; init; }

    public EffectTrack? Wash { get; init; }

    /// <summary>The largest factor at which it shows anything.</summary>
    public float Largest => (Scale?.Highest ?? 1) * Math.Max(ScaleX?.Highest ?? 1, ScaleY?.Highest ?? 1);
}
