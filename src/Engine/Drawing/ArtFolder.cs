using System.IO.Compression;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>
/// The disk cache of drawn pictures, so that the next start finds them. They are called by what they were drawn from, so a
/// changed drawing is never mistaken for the old one, and several programs may share the folder.
/// </summary>
internal sealed class ArtFolder(string folder)
{
    // goes up when pictures come out differently from the same drawing
    private const int Version = 2;
    private const long Most = 400L << 20;

    // the last room on a disk belongs to what the player has won
    private const long LeastFree = 50L << 20;

    /// <summary>The usual place, in the player's own data.</summary>
    public static string Usual => Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Duskhollow", "drawn");

    /// <summary>What a drawing is called: the same content always gives the same name.</summary>
    public static string NameOf(byte[] drawing) => Convert.ToHexStringLower(SHA256.HashData(drawing).AsSpan(0, 12));

    public bool Has(string name) => File.Exists(FileOf(name));

    /// <summary>A picture from the folder; null when it isn't there or is damaged.</summary>
    public DrawnArt? Read(string name)
    {
        var file = FileOf(name);
        try
        {
            using var stream = new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete, 1 << 16);
            Span<int> head = stackalloc int[5];
            stream.ReadExactly(MemoryMarshal.AsBytes(head));
            if (head[0] is < 1 or > Art.LargestSide || head[1] is < 1 or > Art.LargestSide)
                return null;
            using var bitmap = new SKBitmap(new SKImageInfo(head[0], head[1], SKImageInfo.PlatformColorType, head[4] == 1 ? SKAlphaType.Opaque : SKAlphaType.Premul));
            using var packed = new ZLibStream(stream, CompressionMode.Decompress);
            packed.ReadExactly(Pixels(bitmap));
            // what follows is the check sum, which the stream tests at its end
            if (packed.ReadByte() >= 0)
                return null;
            bitmap.SetImmutable();
            return new DrawnArt(SKImage.FromBitmap(bitmap), new SKPointI(head[2], head[3]));
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Puts a picture into the folder. A full disk or a folder that can't be written to is no harm.</summary>
    public void Write(string name, SKBitmap picture, SKPointI at)
    {
        var file = FileOf(name);
        var draft = $"{file}.{Environment.ProcessId}.{Environment.CurrentManagedThreadId}";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            if (SafeFile.RoomAt(folder) < LeastFree)
                return;
            using (var stream = new FileStream(draft, FileMode.Create, FileAccess.Write, FileShare.None, 1 << 16))
            {
                stream.Write(MemoryMarshal.AsBytes<int>([picture.Width, picture.Height, at.X, at.Y, picture.AlphaType == SKAlphaType.Opaque ? 1 : 0]));
                using var packed = new ZLibStream(stream, CompressionLevel.Fastest);
                packed.Write(Pixels(picture));
            }

            // whole or not at all
            File.Move(draft, file, overwrite: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            EngineLog.Info($"{file} can't be kept: {error.Message}");
        }
    }

    /// <summary>Throws the oldest pictures away when there are too many.</summary>
    public void Tidy()
    {
        try
        {
            if (!Directory.Exists(folder))
                return;
            var files = new DirectoryInfo(folder).GetFiles("*", SearchOption.AllDirectories);
            var size = files.Sum(static file => file.Length);
            if (size <= Most)
                return;
            foreach (var file in files.OrderBy(static file => file.LastWriteTimeUtc))
            {
                // its length is only known as long as it is there
                size -= file.Length;
                file.Delete();
                if (size < Most / 2)
                    return;
            }
        }
        catch (FileNotFoundException)
        {
            // another window is tidying already
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            EngineLog.Info($"{folder} can't be tidied: {error.Message}");
        }
    }

    private static unsafe Span<byte> Pixels(SKBitmap bitmap) => new((void*)bitmap.GetPixels(), bitmap.ByteCount);

    private string FileOf(string name) => Path.Combine(folder, $"{name[..2]}{Version}", name);
}
