using System.Text.Encodings.Web;
using System.Text.Json;

namespace Duskhollow.Engine;

/// <summary>Keeps one record in a readable JSON file, its public members under their own names.</summary>
public static class JsonFile
{
    private static readonly JsonSerializerOptions options = new()
    {
        IncludeFields = true,
        WriteIndented = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public static void Save<T>(string path, T record) => SafeFile.Write(path, JsonSerializer.SerializeToUtf8Bytes(record, options));

    public static T? Load<T>(string path) => JsonSerializer.Deserialize<T>(File.ReadAllBytes(path), options);
}
