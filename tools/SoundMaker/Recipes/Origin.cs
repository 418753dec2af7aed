using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Concentus;

namespace Duskhollow.SoundMaker;

/// <summary>A hash (SHA-256) of all that a sound is made from: its recipe with its instruments, and the maker's own source, which it carries along.</summary>
public static class Origin
{
    private static readonly byte[] maker = ReadMaker();

    public static string Of(Sound sound) => Convert.ToHexStringLower(SHA256.HashData([.. maker, .. Encoding.UTF8.GetBytes(sound.Recipe)]));

    private static byte[] ReadMaker()
    {
        var all = new MemoryStream();
        all.Write(typeof(OpusCodecFactory).Module.ModuleVersionId.ToByteArray());
        var self = Assembly.GetExecutingAssembly();
        foreach (var name in self.GetManifestResourceNames())
            self.GetManifestResourceStream(name)!.CopyTo(all);
        return SHA256.HashData(all.GetBuffer().AsSpan(0, (int)all.Length));
    }
}
