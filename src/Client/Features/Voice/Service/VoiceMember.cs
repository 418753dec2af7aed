using Concentus;

namespace Duskhollow;

/// <summary>Somebody whose voice arrives in a channel.</summary>
internal sealed class VoiceMember : IDisposable
{
    /// <summary>Samples of one packet: 20 milliseconds.</summary>
    public const int Block = 960;

    // quieter than this counts as silence
    private const float Quiet = 0.004f;

    private readonly IOpusDecoder decoder = OpusCodecFactory.CreateDecoder(Mixer.Rate, 1);
    private readonly SampleQueue queue = new();
    private readonly float[] block = new float[Block * 6];

    public bool Mute { get; set; }

    /// <summary>Takes a packet, and tells how loud it is. One that can't be read harms nobody: null.</summary>
    public float? Hear(ReadOnlySpan<byte> packet)
    {
        try
        {
            var length = decoder.Decode(packet, block, block.Length);
            queue.Add(block.AsSpan(0, length));
            return Loudness(block.AsSpan(0, length));
        }
        catch (Exception error) when (error is not OutOfMemoryException)
        {
            return null;
        }
    }

    /// <summary>The next samples; silence for whom the player has silenced.</summary>
    public void Read(Span<float> samples)
    {
        queue.Read(samples);
        if (Mute)
            samples.Clear();
    }

    /// <summary>From 0 for silence to 1.</summary>
    public static float Loudness(ReadOnlySpan<float> samples)
    {
        var sum = 0f;
        foreach (var sample in samples)
            sum += sample * sample;
        var level = MathF.Sqrt(sum / Math.Max(1, samples.Length));
        return level < Quiet ? 0 : Math.Min(1, level * 6);
    }

    public void Dispose() => decoder.Dispose();
}
