using System.Buffers.Binary;

namespace Duskhollow.SoundMaker;

/// <summary>An Ogg file in the making: packets in pages, each with a checksum.</summary>
public sealed class OggFile
{
    private const int LongestPage = 255;

    private static readonly uint[] checksums = [.. Enumerable.Range(0, 256).Select(Checksum)];

    private readonly MemoryStream file = new();
    private readonly List<byte> laces = [];
    private readonly MemoryStream content = new();
    private int pages;
    private long end;

    /// <summary>Adds a packet; <paramref name="time"/> is the number of samples up to its end. The first two packets, which describe the sound, get a page each.</summary>
    public void Add(ReadOnlySpan<byte> packet, long time = 0)
    {
        if (pages < 2 && laces.Count > 0 || laces.Count + packet.Length / 255 + 1 > LongestPage)
            WritePage(last: false);
        laces.AddRange(Enumerable.Repeat((byte)255, packet.Length / 255));
        laces.Add((byte)(packet.Length % 255));
        content.Write(packet);
        end = time;
    }

    public byte[] Finish()
    {
        WritePage(last: true);
        return file.ToArray();
    }

    private void WritePage(bool last)
    {
        var header = new byte[27];
        "OggS"u8.CopyTo(header);
        header[5] = (byte)(pages == 0 ? 2 : last ? 4 : 0);
        BinaryPrimitives.WriteInt64LittleEndian(header.AsSpan(6), end);
        BinaryPrimitives.WriteInt32LittleEndian(header.AsSpan(18), pages++);
        header[26] = (byte)laces.Count;

        byte[] page = [.. header, .. laces, .. content.ToArray()];
        var sum = 0u;
        foreach (var value in page)
            sum = sum << 8 ^ checksums[sum >> 24 ^ value];
        BinaryPrimitives.WriteUInt32LittleEndian(page.AsSpan(22), sum);
        file.Write(page);
        laces.Clear();
        content.SetLength(0);
    }

    private static uint Checksum(int value)
    {
        var sum = (uint)value << 24;
        for (var bit = 0; bit < 8; bit++)
            sum = sum << 1 ^ (sum >> 31) * 0x04c11db7;
        return sum;
    }
}
