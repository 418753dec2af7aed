using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Concentus;

namespace Duskhollow.SoundMaker;

/// <summary>A hash (SHA-256) of all that a sound is made from: its recipe with its instruments, and the maker's own source without comments, which it carries along.</summary>
public static class Origin
{
    private static readonly byte[] maker = ReadMaker();

    public static string Of(Sound sound) => Convert.ToHexStringLower(SHA256.HashData([.. maker, .. Encoding.UTF8.GetBytes(sound.Recipe)]));

    private static byte[] ReadMaker()
    {
        var all = new StringBuilder($"{typeof(OpusCodecFactory).Module.ModuleVersionId}");
        var self = Assembly.GetExecutingAssembly();
        foreach (var name in self.GetManifestResourceNames())
        {
            using var source = new StreamReader(self.GetManifestResourceStream(name)!);
            while (source.ReadLine()?.Trim() is { } line)
                if (!line.StartsWith("//"))
                    all.AppendLine(line);
        }

        return SHA256.HashData(Encoding.UTF8.GetBytes(all.ToString()));
    }
}
