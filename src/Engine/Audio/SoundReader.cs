using Concentus;

namespace Duskhollow.Engine;

/// <summary>Plays through a <see cref="SoundFile"/> piece by piece, once or round and round without a seam.</summary>
public sealed class SoundReader(SoundFile file, bool loop = false)
{
    private const int LongestPacket = 5760;
    private const int Join = 240;

    private readonly IOpusDecoder decoder = OpusCodecFactory.CreateDecoder(file.Rate, file.Channels);
    private readonly float[] decoded = new float[(LongestPacket + Join) * file.Channels];
    private int packet;
    private int skip = file.Skipped;
    private int left = file.Frames;
    private int from;
    private int to;

    // the codec never gives quite the same wave twice, so a moment of what comes after the end fade into the new beginning
    private readonly float[] beyond = new float[Join * file.Channels];
    private int joined = int.MaxValue;

    /// <summary>Fills the block with the next samples, left and right in turn. Less than asked for means that the sound is over.</summary>
    public int Read(Span<float> block)
    {
        var done = 0;
        while (done < block.Length && (from < to || DecodeNext()))
        {
            var count = Math.Min(to - from, block.Length - done);
            decoded.AsSpan(from, count).CopyTo(block[done..]);
            from += count;
            done += count;
        }

        return done;
    }

    private bool DecodeNext()
    {
        do
        {
            if (left == 0 || packet == file.Packets)
            {
                if (!loop || file.Frames == 0)
                    return false;
                Rewind();
            }

            var frames = decoder.Decode(file.Packet(packet++), decoded, LongestPacket);
            var skipped = Math.Min(skip, frames);
            var used = Math.Min(frames - skipped, left);
            skip -= skipped;
            left -= used;
            from = skipped * file.Channels;
            to = from + used * file.Channels;
        }
        while (from == to);

        for (var i = from; i < to && joined < beyond.Length; i++, joined++)
            decoded[i] = float.Lerp(beyond[joined], decoded[i], (float)joined / beyond.Length);
        return true;
    }

    private void Rewind()
    {
        decoded.AsSpan(to, beyond.Length).CopyTo(beyond);
        joined = 0;
        decoder.ResetState();
        packet = 0;
        skip = file.Skipped;
        left = file.Frames;
    }
}
