using System.Buffers.Binary;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>A film of a <see cref="VideoWriter"/>, read picture by picture. Those that were filmed before it wrote MPEG-4 hold JPEG pictures.</summary>
public sealed class VideoFile : IDisposable
{
    private const int HeadLength = 8;

    private readonly FileStream file;
    private readonly List<(long At, int Length)> pictures = [];
    private readonly List<(long At, int Length)> sounds = [];
    private FilmDecoder? decoder;
    private int soundRate = Mixer.Rate;
    private int decoded;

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
        var written = Written(number);
        if (written.Length == 0)
            return null;
        if (decoder is null)
            return SKImage.FromEncodedData(written) ?? throw new InvalidDataException($"picture {number} of {file.Name} is damaged");

        // it tells only what has changed since the last whole one
        var first = number;
        while (first > 0 && first != decoded && !FilmDecoder.IsKeyFrame(Written(first)))
            first--;
        for (; first <= number; first++)
            if (Written(first) is { Length: > 0 } next)
                decoder.Decode(next);
        decoded = first;
        return decoder.Picture;
    }

    /// <summary>The same as it stands in the file; nothing when it is the same as the last one.</summary>
    public byte[] Written(int number) => Read(pictures[number]);

    /// <summary>The sound that belongs to a picture.</summary>
    public float[] Sound(int number)
    {
        if (number >= sounds.Count)
            return [];
        var samples = MemoryMarshal.Cast<byte, short>(Read(sounds[number]));
        var sound = new float[samples.Length * Mixer.Rate / soundRate];
        for (var i = 0; i < sound.Length; i++)
            sound[i] = samples[i * soundRate / Mixer.Rate] / (float)short.MaxValue;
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
            else if (head.AsSpan().StartsWith("strf"u8))
                ReadFormat(Read((at, (int)length)));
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

        // that of the sound is shorter
        void ReadFormat(ReadOnlySpan<byte> format)
        {
            if (format.Length < 40)
                soundRate = Math.Max(1, BinaryPrimitives.ReadInt32LittleEndian(format[4..]));
            else if (format[16..].StartsWith("MP4V"u8))
                decoder = new FilmDecoder(Size, (int)MathF.Round(FrameRate));
        }
    }
}
