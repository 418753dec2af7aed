/*
 * Puts pictures and sound into one AVI file as they come. The constructor writes a head with empty
 * counts, AddPicture and AddSound append chunks and note them in the index, and Dispose adds that
 * index and writes the head again with the final numbers. Without Dispose the file keeps its empty
 * head and has no index. The caller adds pictures and sound in turn, so that they lie next to each
 * other.
 */
using System.Text;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Writes a film that other programs open, too: an AVI file with MPEG-4 pictures and mono PCM sound.</summary>
public sealed class VideoWriter : IDisposable
{
    private const int HasIndex = 0x10;
    private const int Interleaved = 0x100;
    private const int KeyFrame = 0x10;
    private const int BytesASample = sizeof(short);

    /// <summary>Half of what the loudspeaker gets is enough for voices.</summary>
    private const int SoundRate = Mixer.Rate / 2;

    // places in the file are written with 32 bits
    private const long Fullest = 4_000_000_000;

    private readonly BinaryWriter file;
    private readonly SKSizeI size;
    private readonly int frameRate;
    private readonly FilmEncoder encoder;
    private readonly List<(string Kind, uint At, int Length, bool IsKey)> index = [];
    /// <summary>
    /// Where the name "movi" begins; places in the index count from here, so the first chunk is at
    /// 4.
    /// </summary>
    private readonly long films;
    private int pictures;
    private int samples;
    private int largest;

    /// <param name="quantiser">How coarse the pictures are, from 1 to 31.</param>
    public VideoWriter(string path, SKSizeI size, int frameRate, int quantiser = 4)
    {
        this.size = size;
        this.frameRate = frameRate;
        encoder = new FilmEncoder(size, frameRate, quantiser);
        file = new BinaryWriter(new FileStream(path, FileMode.Create, FileAccess.Write, FileShare.Read, 1 << 16));
        // Reserves the room: the head has the same length whatever its numbers are, so Dispose can
        // write over it without touching the chunks.
        WriteHead(0);
        films = file.BaseStream.Position;
        file.Write("movi"u8);
    }

    /// <summary>
    /// Asked before a chunk is written, so the last one may go past the limit; what remains up to
    /// 32 bits is for it and the index.
    /// </summary>
    private bool Full => file.BaseStream.Position > Fullest;

    /// <summary>Adds the next picture.</summary>
    /// <param name="picture">Null shows the last one again.</param>
    public void AddPicture(SKBitmap? picture)
    {
        if (Full)
            return;
        // A repeated picture becomes an empty chunk but still counts, so the number given to the
        // encoder keeps step with time.
        var written = picture is null ? [] : encoder.Encode(picture, pictures);
        Chunk("00dc", written, FilmDecoder.IsKeyFrame(written));
        pictures++;
        largest = Math.Max(largest, written.Length);
    }

    /// <summary>Adds sound for as long as the pictures last that were added since the last one.</summary>
    public void AddSound(ReadOnlySpan<float> block)
    {
        if (Full)
            return;
        var bytes = new byte[block.Length / 2 * BytesASample];
        // Two samples become one, which halves the rate: 0.5 and 1 give 0.75, written as 24575. An
        // odd sample at the end is dropped.
        for (var i = 0; i < block.Length / 2; i++)
            BitConverter.TryWriteBytes(bytes.AsSpan(i * BytesASample), (short)(Math.Clamp((block[2 * i] + block[2 * i + 1]) / 2, -1, 1) * short.MaxValue));
        Chunk("01wb", bytes, isKey: true);
        samples += block.Length / 2;
    }

    /// <summary>Writes how long the film has become, and closes it.</summary>
    public void Dispose()
    {
        // Taken before the index is written, as the length of the film's list must not include it.
        var end = file.BaseStream.Position;
        Begin("idx1", index.Count * 16);
        foreach (var (kind, at, length, isKey) in index)
        {
            Name(kind);
            file.Write(isKey ? KeyFrame : 0);
            file.Write(at);
            file.Write(length);
        }

        file.Seek(0, SeekOrigin.Begin);
        WriteHead((uint)(end - films));
        file.Dispose();
    }

    private void Chunk(string kind, ReadOnlySpan<byte> data, bool isKey)
    {
        // Noted before Begin moves the position, because the index points at the chunk's name, not
        // at its data.
        index.Add((kind, (uint)(file.BaseStream.Position - films), data.Length, isKey));
        Begin(kind, data.Length);
        file.Write(data);
        // Chunks begin at even places; the filling byte isn't counted in the length.
        if (data.Length % 2 != 0)
            file.Write((byte)0);
    }

    private void WriteHead(uint filmLength)
    {
        var all = 4 + 8 + 56 + StreamLength(40) + StreamLength(16);
        // Everything after these first 8 bytes: the names, the lists with their heads, and 16
        // bytes for each index entry. Any field added below must be added to these sums too.
        Begin("RIFF", (uint)(4 + 8 + all + 8 + filmLength + 8 + index.Count * 16));
        Name("AVI ");
        Begin("LIST", all);
        Name("hdrl");
        Begin("avih", 56);
        Numbers(1_000_000 / frameRate, 0, 0, HasIndex | Interleaved, pictures, 0, 2, largest, size.Width, size.Height, 0, 0, 0, 0);

        BeginStream(40, "vids", "MP4V");
        // The frame rate is a fraction, here frameRate over 1, and the last number packs width and
        // height into 16 bits each.
        Numbers(0, 0, 0, 1, frameRate, 0, pictures, largest, -1, 0, 0, size.Width | (size.Height << 16));
        Begin("strf", 40);
        Numbers(40, size.Width, size.Height, 1 | (24 << 16));
        Name("MP4V");
        Numbers(size.Width * size.Height * 3, 0, 0, 0, 0);

        BeginStream(16, "auds", "\0\0\0\0");
        // Bytes a second over bytes a sample gives the sample rate, so the length counts samples.
        Numbers(0, 0, 0, BytesASample, SoundRate * BytesASample, 0, samples, SoundRate * BytesASample, -1, BytesASample, 0, 0);
        Begin("strf", 16);
        Numbers(1 | (1 << 16), SoundRate, SoundRate * BytesASample, BytesASample | (8 * BytesASample << 16));
        Begin("LIST", filmLength);
    }

    private static int StreamLength(int format) => 8 + 4 + 8 + 56 + 8 + format;

    private void BeginStream(int format, string kind, string codec)
    {
        // A list's length leaves out its own name and length, 8 bytes: 124 - 8 = 116 for the
        // pictures.
        Begin("LIST", StreamLength(format) - 8);
        Name("strl");
        Begin("strh", 56);
        Name(kind);
        Name(codec);
    }

    /// <summary>
    /// Only announces the length; the caller must then write just as many bytes, or readers lose
    /// the next chunk.
    /// </summary>
    private void Begin(string name, long length)
    {
        Name(name);
        file.Write((uint)length);
    }

    private void Name(string name) => file.Write(Encoding.ASCII.GetBytes(name));

    private void Numbers(params ReadOnlySpan<int> numbers)
    {
        foreach (var number in numbers)
            file.Write(number);
    }
}
