using System.Security.Cryptography;
using System.Text.Json;

namespace Duskhollow.Engine;

/// <summary>Texts that nobody else may read, such as the ticket of a log-in: one encrypted file, and its key in a second one. Both open for their owner only.</summary>
public sealed class SecureStore
{
    private const int NonceLength = 12;
    private const int TagLength = 16;

    private readonly string path;
    private readonly Lock access = new();
    private readonly byte[] key;
    private readonly Dictionary<string, string> values;

    public SecureStore(string path, string keyPath)
    {
        this.path = path;
        key = ReadKey(keyPath);
        values = Read();
    }

    /// <summary>The text under a name, or null.</summary>
    public string? Get(string name)
    {
        lock (access)
            return values.GetValueOrDefault(name);
    }

    /// <summary>Stores a text, at once and for good. Null removes it.</summary>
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
            Write();
        }
    }

    private static byte[] ReadKey(string path)
    {
        if (File.Exists(path) && File.ReadAllBytes(path) is { Length: 32 } stored)
            return stored;
        var fresh = RandomNumberGenerator.GetBytes(32);
        SafeFile.Write(path, fresh);
        return fresh;
    }

    private Dictionary<string, string> Read()
    {
        if (!File.Exists(path))
            return [];
        try
        {
            var sealedText = File.ReadAllBytes(path).AsSpan();
            var text = new byte[Math.Max(0, sealedText.Length - NonceLength - TagLength)];
            using var cipher = new AesGcm(key, TagLength);
            cipher.Decrypt(sealedText[..NonceLength], sealedText[(NonceLength + TagLength)..], sealedText.Slice(NonceLength, TagLength), text);
            return JsonSerializer.Deserialize<Dictionary<string, string>>(text) ?? [];
        }
        catch (Exception error) when (error is CryptographicException or ArgumentException or JsonException)
        {
            SafeFile.SetAside(path, error);
            return [];
        }
    }

    private void Write()
    {
        var text = JsonSerializer.SerializeToUtf8Bytes(values);
        var sealedText = new byte[NonceLength + TagLength + text.Length];
        RandomNumberGenerator.Fill(sealedText.AsSpan(0, NonceLength));
        using var cipher = new AesGcm(key, TagLength);
        cipher.Encrypt(sealedText.AsSpan(0, NonceLength), text, sealedText.AsSpan(NonceLength + TagLength), sealedText.AsSpan(NonceLength, TagLength));
        SafeFile.Write(path, sealedText);
    }
}
