using System.Security.Cryptography;
using System.Text.Json;

namespace Duskhollow.Engine;

/// <summary>Texts that nobody else may read, such as the ticket of a log-in: one encrypted file (AES-GCM), and its key in a second one. Both open for their owner only.</summary>
public sealed class SecureStore
{
    private const int NonceLength = 12;
    private const int TagLength = 16;
    private const int KeyLength = 32;

    private readonly string path;
    private readonly Lock access = new();
    private readonly byte[][] keys;
    private readonly Dictionary<string, string> values;
    private byte[] key;
    private bool changed;

    public SecureStore(string path, string keyPath)
    {
        this.path = path;
        keys = [.. new[] { keyPath, SafeFile.CopyOf(keyPath) }.Where(File.Exists).Select(File.ReadAllBytes).Where(static bytes => bytes.Length == KeyLength)];
        if (keys.Length == 0)
            keys = [RandomNumberGenerator.GetBytes(KeyLength)];
        key = keys[0];
        values = SafeFile.Read(path, Open, out var loss) ?? [];
        Loss = loss;
        if (File.Exists(keyPath) && !File.ReadAllBytes(keyPath).AsSpan().SequenceEqual(key))
            SafeFile.SetAside(keyPath, new CryptographicException("It opens nothing."));
        if (!File.Exists(keyPath))
            SafeFile.Write(keyPath, key);
        if (loss is null or { CopyFrom: not null })
            SafeFile.KeepCopy(keyPath, key);
    }

    /// <summary>What was damaged when they were read; null when all was well.</summary>
    public LostFile? Loss { get; }

    /// <summary>The text under a name, or null.</summary>
    public string? Get(string name)
    {
        lock (access)
            return values.GetValueOrDefault(name);
    }

    /// <summary>Stores a text, at once and for good. Null removes it. What a full disk doesn't take is written with the next one, or with <see cref="Flush"/>.</summary>
    public void Set(string name, string? value)
    {
        lock (access)
        {
            if (value == values.GetValueOrDefault(name))
                return;
            if (value is null)
                values.Remove(name);
            else
                values[name] = value;
            changed = true;
            Flush();
        }
    }

    /// <summary>Writes what couldn't be written yet.</summary>
    public void Flush()
    {
        lock (access)
            try
            {
                if (changed)
                    Write();
                changed = false;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                EngineLog.Error($"{Path.GetFileName(path)} can't be written: {error.Message}");
            }
    }

    private Dictionary<string, string> Open(byte[] sealedText)
    {
        for (var i = 0; ; i++)
            try
            {
                var values = Open(sealedText, keys[i]);
                key = keys[i];
                return values;
            }
            catch (CryptographicException) when (i + 1 < keys.Length)
            {
                // the key may be what is damaged
            }
    }

    private static Dictionary<string, string> Open(byte[] sealedText, byte[] key)
    {
        var text = new byte[Math.Max(0, sealedText.Length - NonceLength - TagLength)];
        using var cipher = new AesGcm(key, TagLength);
        cipher.Decrypt(sealedText.AsSpan(..NonceLength), sealedText.AsSpan((NonceLength + TagLength)..), sealedText.AsSpan(NonceLength, TagLength), text);
        return JsonSerializer.Deserialize<Dictionary<string, string>>(text) ?? [];
    }

    private void Write()
    {
        var text = JsonSerializer.SerializeToUtf8Bytes(values);
        var sealedText = new byte[NonceLength + TagLength + text.Length];
        RandomNumberGenerator.Fill(sealedText.AsSpan(0, NonceLength));
        using var cipher = new AesGcm(key, TagLength);
        cipher.Encrypt(sealedText.AsSpan(0, NonceLength), text, sealedText.AsSpan(NonceLength + TagLength), sealedText.AsSpan(NonceLength, TagLength));
        SafeFile.Write(path, sealedText);
        SafeFile.KeepCopy(path, sealedText);
    }
}
