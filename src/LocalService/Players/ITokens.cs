namespace Duskhollow.LocalService;

/// <summary>Signed, expiring tokens of three parts, each good for one purpose only.</summary>
public interface ITokens
{
    /// <summary>Makes a token. <paramref name="extra"/> adds readable claims to its payload.</summary>
    string Issue(string purpose, string playerId, TimeSpan life, IReadOnlyDictionary<string, object>? extra = null);

    /// <summary>The player a token was made for; null when it is forged, expired, meant for something else, or of a session that has ended.</summary>
    string? PlayerOf(string purpose, string? token);
}
