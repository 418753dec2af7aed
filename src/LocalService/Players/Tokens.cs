using System.Buffers.Text;
using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>
/// Web tokens signed with a key that the service makes once and keeps in its folder, so that players stay
/// signed in over a restart. Without a folder the key lives as long as the service.
/// </summary>
internal sealed class Tokens(ServiceOptions options)
{
    private const int KeyLength = 32;

    private static readonly string Header = Base64Url.EncodeToString("""{"alg":"HS256","typ":"JWT"}"""u8);

    private readonly byte[] key = LoadKey(options.Folder);

    /// <summary>How many sessions of each player have ended since the service began: tickets of those before are void.</summary>
    private readonly ConcurrentDictionary<string, int> ended = new();

    /// <summary>Makes a token. <paramref name="extra"/> adds readable claims to its payload.</summary>
    public string Issue(string purpose, string playerId, TimeSpan life, IReadOnlyDictionary<string, object>? extra = null)
    {
        var claims = new JsonObject();
        foreach (var (name, value) in extra ?? new Dictionary<string, object>())
            claims[name] = JsonSerializer.SerializeToNode(value);
        var now = options.Clock.GetUtcNow();
        claims["aud"] = purpose;
        claims["sub"] = playerId;
        claims["after"] = ended.GetValueOrDefault(playerId);
        claims["iat"] = now.ToUnixTimeSeconds();
        claims["exp"] = (now + options.InLife(life)).ToUnixTimeSeconds();
        var text = Header + "." + Base64Url.EncodeToString(Encoding.UTF8.GetBytes(claims.ToJsonString()));
        return text + "." + Base64Url.EncodeToString(Sign(text));
    }

    /// <summary>The player a token was made for; null when it is forged, expired, meant for something else, or of a session that has ended.</summary>
    public string? PlayerOf(string purpose, string? token) =>
        Read(purpose, token) is { } claims && claims.Text("sub") is var playerId && claims.Number("after") >= ended.GetValueOrDefault(playerId) ? playerId : null;

    /// <summary>Voids the tickets for searches, matches and rooms that a player has got so far.</summary>
    public void EndSession(string playerId) => ended.AddOrUpdate(playerId, 1, static (_, sessions) => sessions + 1);

    /// <summary>The claims of a genuine token for this purpose that hasn't expired; else null.</summary>
    public JsonObject? Read(string purpose, string? token)
    {
        var end = token?.LastIndexOf('.') ?? -1;
        if (end < 0 || !IsSigned(token!, end))
            return null;
        // From here on the text is our own.
        var claims = JsonNode.Parse(Base64Url.DecodeFromChars(token.AsSpan()[(token!.IndexOf('.') + 1)..end]))!.AsObject();
        return claims.Text("aud") == purpose && options.Clock.GetUtcNow().ToUnixTimeSeconds() < (long)claims["exp"]! ? claims : null;
    }

    private static byte[] LoadKey(string? folder)
    {
        if (folder is null)
            return RandomNumberGenerator.GetBytes(KeyLength);
        var path = Path.Combine(folder, "token.key");
        if (File.Exists(path) && File.ReadAllBytes(path) is { Length: KeyLength } known)
            return known;
        var made = RandomNumberGenerator.GetBytes(KeyLength);
        var how = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            how.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        PrivateFolder.Make(folder);
        using var file = new FileStream(path, how);
        file.Write(made);
        return made;
    }

    private byte[] Sign(string text) => HMACSHA256.HashData(key, Encoding.UTF8.GetBytes(text));

    private bool IsSigned(string token, int end)
    {
        Span<byte> signature = stackalloc byte[HMACSHA256.HashSizeInBytes];
        return Base64Url.IsValid(token.AsSpan(end + 1), out var length) && length == signature.Length
            && Base64Url.TryDecodeFromChars(token.AsSpan(end + 1), signature, out _)
            && CryptographicOperations.FixedTimeEquals(signature, Sign(token[..end]));
    }
}
