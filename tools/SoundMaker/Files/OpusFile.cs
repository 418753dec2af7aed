using System.Buffers.Binary;
using System.Text;
using Concentus;
using Concentus.Enums;

namespace Duskhollow.SoundMaker;

/// <summary>Writes a finished sound as Opus in an Ogg file, which every music player opens.</summary>
public static class OpusFile
{
    private const int Packet = 960;

    // the codec needs 80 ms to settle
    private const int RunUp = 3840;

    // the first two pages, which describe the sound, end before this
    private const int Heads = 256;

    /// <summary>Whether a file was written with this mark.</summary>
    public static bool Has(string path, string mark)
    {
        if (!File.Exists(path))
            return false;
        using var file = File.OpenRead(path);
        var start = new byte[Heads];
        return start.AsSpan(0, file.ReadAtLeast(start, Heads, throwOnEndOfStream: false)).IndexOf(Encoding.UTF8.GetBytes(mark)) >= 0;
    }

    /// <summary>Writes a sound; the mark tells later what it was made from.</summary>
    public static void Write(string path, float[] left, float[] right, bool loop, string mark = "")
    {
        var encoder = OpusCodecFactory.CreateEncoder(48000, 2, OpusApplication.OPUS_APPLICATION_AUDIO);
        encoder.Bitrate = 128_000;
        encoder.SignalType = OpusSignal.OPUS_SIGNAL_MUSIC;

        // a loop starts with its own end and goes on for half a packet beyond it, where a player can join the two
        var runUp = RunUp;
        while (loop && (runUp + encoder.Lookahead + left.Length) % Packet != Packet / 2)
            runUp++;
        var skipped = runUp + encoder.Lookahead;
        var total = skipped + left.Length;

        var file = new OggFile();
        file.Add(Head(skipped));
        file.Add(Tags(mark));
        var input = new float[Packet * 2];
        var output = new byte[4000];
        for (var start = 0; start < total; start += Packet)
        {
            for (var i = 0; i < Packet; i++)
            {
                var at = start + i - runUp;
                if (loop)
                    at = (at % left.Length + left.Length) % left.Length;
                var sounds = at >= 0 && at < left.Length;
                input[2 * i] = sounds ? left[at] : 0;
                input[2 * i + 1] = sounds ? right[at] : 0;
            }

            file.Add(output[..encoder.Encode(input, Packet, output, output.Length)], Math.Min(start + Packet, total));
        }

        // a build that is broken off leaves no half sound behind
        File.WriteAllBytes(path + ".new", file.Finish());
        File.Move(path + ".new", path, overwrite: true);
    }

    private static byte[] Head(int skipped)
    {
        var head = new byte[19];
        "OpusHead"u8.CopyTo(head);
        head[8] = 1;
        head[9] = 2;
        BinaryPrimitives.WriteUInt16LittleEndian(head.AsSpan(10), (ushort)skipped);
        BinaryPrimitives.WriteInt32LittleEndian(head.AsSpan(12), 48000);
        return head;
    }

    private static byte[] Tags(string mark) => [.. "OpusTags"u8, .. Text("Duskhollow"), 1, 0, 0, 0, .. Text("MADEFROM=" + mark)];

    private static byte[] Text(string text) => [(byte)text.Length, 0, 0, 0, .. Encoding.UTF8.GetBytes(text)];
}
