using System.Globalization;

namespace Duskhollow;

/// <summary>Where a connection gets its token from.</summary>
public interface IJwtProvider
{
    Task<string?> GetJwtToken();

    /// <summary>Whether the token is no good any more. One that can't be read isn't either.</summary>
    bool IsJwtExpired();
}

/// <summary>Hands out one token.</summary>
public sealed class ConstJwtProvider(string jwt) : IJwtProvider
{
    public Task<string?> GetJwtToken() => Task.FromResult<string?>(jwt);

    public bool IsJwtExpired()
    {
        try
        {
            return JwtParser.GetPayloadAsDictionary(jwt)?.GetValueOrDefault("exp") is not { } exp
                || Utilities.GetServerEstimateDateTimeAsTimestamp() >= Convert.ToInt64(exp, CultureInfo.InvariantCulture);
        }
        catch (Exception error) when (error is FormatException or InvalidCastException or OverflowException)
        {
            // never the token itself
            Log.Error(nameof(ConstJwtProvider), error.Message);
            return true;
        }
    }
}
