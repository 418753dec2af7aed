using System.Collections.Concurrent;
using Concentus;
using Concentus.Enums;

namespace Duskhollow;

/// <summary>The player's microphone. It is open only while somebody should hear it, as the system tells everybody that it is in use.</summary>
/// <param name="send">Gets each packet, on the microphone's thread.</param>
internal sealed class VoiceInput(Action<ReadOnlySpan<byte>> send) : IDisposable
{
    // blocks that wait to be seen; after a halt nobody wants to see more of what was said before
    private const int MostWaiting = 50;

    private readonly IOpusEncoder encoder = NewEncoder();
    private readonly byte[] packet = new byte[1275];
    private readonly ConcurrentQueue<(float[] Block, float Loudness)> waiting = new();
    private Microphone? microphone;

    /// <summary>By how much the microphone is made louder or softer.</summary>
    public float Gain { get; set; } = 1;

    public bool Open
    {
        set
        {
            if (microphone is not null == value)
                return;
            microphone?.Dispose();
            microphone = value ? Listen() : null;
            waiting.Clear();
        }
    }

    /// <summary>Takes another microphone for one that was pulled out.</summary>
    public void LookAfter()
    {
        if (microphone is not { Listens: false })
            return;
        microphone.Dispose();
        microphone = Listen();
    }

    /// <summary>The next of what was said, and how loud it was; null when there is no more.</summary>
    public (float[] Block, float Loudness)? Take() => waiting.TryDequeue(out var next) ? next : null;

    public void Dispose()
    {
        microphone?.Dispose();
        encoder.Dispose();
    }

    private static IOpusEncoder NewEncoder()
    {
        var encoder = OpusCodecFactory.CreateEncoder(Mixer.Rate, 1, OpusApplication.OPUS_APPLICATION_VOIP);
        encoder.Bitrate = 24000;
        encoder.Complexity = 4;
        return encoder;
    }

    private Microphone Listen() => new(VoiceMember.Block, Hear);

    private void Hear(float[] block)
    {
        if (Gain != 1)
            for (var i = 0; i < block.Length; i++)
                block[i] *= Gain;
        send(packet.AsSpan(0, encoder.Encode(block, block.Length, packet, packet.Length)));
        if (waiting.Count < MostWaiting)
            waiting.Enqueue((block, VoiceMember.Loudness(block)));
    }
}
