using System.Buffers.Binary;

namespace Duskhollow.Engine;

/// <summary>A recorded sound. It stays as small in memory as on the disk (Opus in an Ogg file) until somebody asks for its samples.</summary>
public sealed class SoundFile
{
    private const int PageHeader = 27;

    // the first two packets tell about the sound
    private const int Heads = 2;

    private readonly Lazy<float[]> samples;

    private readonly byte[] data;
    private readonly int[] ends;

    private SoundFile(byte[] data, int[] ends, int channels, int skipped, int frames)
    {
        (this.data, this.ends) = (data, ends);
        Channels = channels;
        Skipped = skipped;
        Frames = frames;
        samples = new(Decode);
    }

    public int Channels { get; }

    /// <summary>Samples a second of each channel.</summary>
    public int Rate => 48000;

    /// <summary>Length in samples of one channel.</summary>
    public int Frames { get; }

    public float Seconds => (float)Frames / Rate;

    /// <summary>All samples, left and right in turn, decoded at the first use and kept. Long music is better played through a <see cref="SoundReader"/>.</summary>
    public float[] Samples => samples.Value;

    /// <summary>How many packets the codec has made of it.</summary>
    internal int Packets => ends.Length - Heads;

    /// <summary>How many decoded frames come before the first one that counts: the codec needs them to settle.</summary>
    internal int Skipped { get; }

    /// <summary>Reads a sound; throws <see cref="InvalidDataException"/> when the file holds none.</summary>
    public static SoundFile Load(string path)
    {
        var (data, ends) = ReadPackets(path, File.ReadAllBytes(path), out var end);
        if (ends.Length <= Heads || ends[0] < 19 || !data.AsSpan().StartsWith("OpusHead"u8) || data[9] is not (1 or 2))
            throw new InvalidDataException($"{path} isn't an Opus sound with one or two channels");
        var skipped = BinaryPrimitives.ReadUInt16LittleEndian(data.AsSpan(10));
        return new SoundFile(data, ends, data[9], skipped, (int)Math.Max(0, end - skipped));
    }

    internal ReadOnlySpan<byte> Packet(int number) => data.AsSpan(ends[number + Heads - 1]..ends[number + Heads]);

    // all packets in a row, and where each of them ends
    private static (byte[] Data, int[] Ends) ReadPackets(string path, ReadOnlySpan<byte> data, out long end)
    {
        var packets = new MemoryStream(data.Length);
        var ends = new List<int>();
        end = 0;
        while (!data.IsEmpty)
        {
            if (data.Length < PageHeader || !data.StartsWith("OggS"u8) || data.Length < PageHeader + data[26])
                throw new InvalidDataException($"{path} is no Ogg file, or damaged");
            end = BinaryPrimitives.ReadInt64LittleEndian(data[6..]);
            var laces = data.Slice(PageHeader, data[26]);
            data = data[(PageHeader + laces.Length)..];
            foreach (var lace in laces)
            {
                if (data.Length < lace)
                    throw new InvalidDataException($"{path} ends too early");
                packets.Write(data[..lace]);
                data = data[lace..];
                if (lace < 255)
                    ends.Add((int)packets.Length);
            }
        }

        return (packets.ToArray(), [.. ends]);
    }

    private float[] Decode()
    {
        var all = new float[Frames * Channels];
        new SoundReader(this).Read(all);
        return all;
    }
}
