using Concentus;
using Concentus.Enums;

namespace Duskhollow;

/// <summary>The player's microphone. It only listens while somebody should hear it.</summary>
internal sealed class VoiceInput : IDisposable
{
    private readonly IOpusEncoder encoder = OpusCodecFactory.CreateEncoder(Mixer.Rate, 1, OpusApplication.OPUS_APPLICATION_VOIP);
    private readonly float[] block = new float[VoiceMember.Block];
    private readonly byte[] packet = new byte[1275];
    private Microphone? microphone;
    private bool open;

    public VoiceInput()
    {
        encoder.Bitrate = 24000;
        encoder.Complexity = 4;
    }

    /// <summary>By how much the microphone is made louder or softer.</summary>
    public float Gain { get; set; } = 1;

    public bool Open
    {
        set
        {
            if (open == value)
                return;
            open = value;
            if (open)
                microphone ??= new Microphone();
            microphone?.Listen(open);
        }
    }

    /// <summary>Takes what was heard since the last call.</summary>
    /// <param name="most">More blocks than these wait for the next call.</param>
    public void Read(int most, Action<float[]> heard, Action<ReadOnlySpan<byte>, float> send)
    {
        for (; most > 0 && open && microphone!.Read(block); most--)
        {
            if (Gain != 1)
                for (var i = 0; i < block.Length; i++)
                    block[i] *= Gain;
            var loudness = VoiceMember.Loudness(block);
            send(packet.AsSpan(0, encoder.Encode(block, block.Length, packet, packet.Length)), loudness);
            heard(block);
        }
    }

    public void Dispose()
    {
        microphone?.Dispose();
        encoder.Dispose();
    }
}
