using System.Text;

namespace Duskhollow;

/// <summary>Reads what a web token says. It doesn't check whether the token is genuine or still valid.</summary>
public static class JwtParser
{
    /// <summary>The middle part of a token as text; null when it is none.</summary>
    public static string? GetPayload(string jwt)
    {
        try
        {
            var parts = jwt.Split('.');
            return parts.Length == 3 ? Base64UrlDecode(parts[1]) : throw new FormatException("Invalid JWT format");
        }
        catch (FormatException error)
        {
            Console.WriteLine("Error parsing JWT: " + error.Message);
            return null;
        }
    }

    public static string Base64UrlDecode(string input)
    {
        var text = input.Replace('-', '+').Replace('_', '/');
        return Encoding.UTF8.GetString(Convert.FromBase64String(text.PadRight(text.Length + (text.Length % 4) switch { 2 => 2, 3 => 1, _ => 0 }, '=')));
    }

    /// <summary>The claims of a token; null when it is none.</summary>
    public static Dictionary<string, object?>? GetPayloadAsDictionary(string jwt) =>
        GetPayload(jwt) is { } payload ? Utilities.DeserializeObject<Dictionary<string, object?>>(payload) : null;
}
