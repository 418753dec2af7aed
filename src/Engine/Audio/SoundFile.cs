using System.Buffers.Binary;

namespace Duskhollow.Engine;

/// <summary>A recorded sound. It stays as small in memory as on the disk (Opus in an Ogg file) until somebody asks for its samples.</summary>
public sealed class SoundFile
{
    private const int PageHeader = 27;

    private readonly Lazy<float[]> samples;

    private SoundFile(List<byte[]> packets, int channels, int skipped, int frames)
    {
        Packets = packets;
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

    internal List<byte[]> Packets { get; }

    /// <summary>How many decoded frames come before the first one that counts: the codec needs them to settle.</summary>
    internal int Skipped { get; }

    /// <summary>Reads a sound; throws <see cref="InvalidDataException"/> when the file holds none.</summary>
    public static SoundFile Load(string path)
    {
        var packets = ReadPackets(path, File.ReadAllBytes(path), out var end);
        if (packets.Count < 3 || packets[0].Length < 19 || !packets[0].AsSpan().StartsWith("OpusHead"u8) || packets[0][9] is not (1 or 2))
            throw new InvalidDataException($"{path} isn't an Opus sound with one or two channels");
        var skipped = BinaryPrimitives.ReadUInt16LittleEndian(packets[0].AsSpan(10));
        return new SoundFile(packets[2..], packets[0][9], skipped, (int)Math.Max(0, end - skipped));
    }

    private static List<byte[]> ReadPackets(string path, ReadOnlySpan<byte> data, out long end)
    {
        var packets = new List<byte[]>();
        var packet = new MemoryStream();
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
                packet.Write(data[..lace]);
                data = data[lace..];
                if (lace == 255)
                    continue;
                packets.Add(packet.ToArray());
                packet.SetLength(0);
            }
        }

        return packets;
    }

    private float[] Decode()
    {
        var all = new float[Frames * Channels];
        new SoundReader(this).Read(all);
        return all;
    }
}
