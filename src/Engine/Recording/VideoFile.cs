using System.Buffers.Binary;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>A film of a <see cref="VideoWriter"/>, read picture by picture.</summary>
public sealed class VideoFile : IDisposable
{
    private const int HeadLength = 8;

    private readonly FileStream file;
    private readonly List<(long At, int Length)> pictures = [];
    private readonly List<(long At, int Length)> sounds = [];

    /// <summary>Opens a film; throws <see cref="InvalidDataException"/> when the file holds none.</summary>
    public VideoFile(string path)
    {
        file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite, 1 << 16);
        try
        {
            ReadIndex(path);
        }
        catch
        {
            file.Dispose();
            throw;
        }
    }

    /// <summary>Pictures a second.</summary>
    public float FrameRate { get; private set; }

    /// <summary>Of the pictures.</summary>
    public SKSizeI Size { get; private set; }

    /// <summary>How many pictures there are.</summary>
    public int Count => pictures.Count;

    /// <summary>The picture that shows at a number: the last one that isn't the same as the one before it.</summary>
    public int Shown(int number)
    {
        while (number > 0 && pictures[number].Length == 0)
            number--;
        return number;
    }

    /// <summary>One of the pictures; null when it is the same as the last one.</summary>
    public SKImage? Picture(int number)
    {
        var jpeg = Jpeg(number);
        return jpeg.Length == 0 ? null : SKImage.FromEncodedData(jpeg) ?? throw new InvalidDataException($"picture {number} of {file.Name} is damaged");
    }

    /// <summary>The same as it stands in the file; nothing when it is the same as the last one.</summary>
    public byte[] Jpeg(int number) => Read(pictures[number]);

    /// <summary>The sound that belongs to a picture.</summary>
    public float[] Sound(int number)
    {
        if (number >= sounds.Count)
            return [];
        var samples = MemoryMarshal.Cast<byte, short>(Read(sounds[number]));
        var sound = new float[samples.Length];
        for (var i = 0; i < sound.Length; i++)
            sound[i] = samples[i] / (float)short.MaxValue;
        return sound;
    }

    public void Dispose() => file.Dispose();

    private byte[] Read((long At, int Length) part)
    {
        var data = new byte[part.Length];
        file.Position = part.At;
        file.ReadExactly(data);
        return data;
    }

    // goes by the parts themselves, so that a film whose end is missing plays as far as it goes
    private void ReadIndex(string path)
    {
        var head = new byte[HeadLength];
        if (!Next() || !head.AsSpan().StartsWith("RIFF"u8))
            throw new InvalidDataException($"{path} is no film");
        file.Position += 4;
        while (Next())
        {
            var length = BinaryPrimitives.ReadUInt32LittleEndian(head.AsSpan(4));
            // lists are walked through like everything else
            if (head.AsSpan().StartsWith("LIST"u8))
            {
                file.Position += 4;
                continue;
            }

            var at = file.Position;
            if (at + length > file.Length)
                break;
            if (head.AsSpan().StartsWith("00dc"u8))
                pictures.Add((at, (int)length));
            else if (head.AsSpan().StartsWith("01wb"u8))
                sounds.Add((at, (int)length));
            else if (head.AsSpan().StartsWith("avih"u8))
                ReadHead(Read((at, (int)length)));
            file.Position = at + length + length % 2;
        }

        if (FrameRate == 0 || pictures.Count == 0)
            throw new InvalidDataException($"{path} holds no pictures");

        bool Next() => file.ReadAtLeast(head, HeadLength, false) == HeadLength;

        void ReadHead(ReadOnlySpan<byte> numbers)
        {
            FrameRate = 1_000_000f / Math.Max(1, BinaryPrimitives.ReadInt32LittleEndian(numbers));
            Size = new(BinaryPrimitives.ReadInt32LittleEndian(numbers[32..]), BinaryPrimitives.ReadInt32LittleEndian(numbers[36..]));
        }
    }
}
