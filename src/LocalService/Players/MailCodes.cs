using System.Globalization;
using System.Security.Cryptography;

namespace Duskhollow.LocalService;

/// <summary>
/// The codes that prove an e-mail address. There is no post office here, so the service tells them in its own log.
/// A code ends after ten minutes, after its use, or after five wrong tries.
/// </summary>
internal sealed class MailCodes(ServiceOptions options, GameWindows windows)
{
    private const int Tries = 5;
    private const int MostSent = 5;

    private static readonly TimeSpan Life = TimeSpan.FromMinutes(10);

    private readonly Lock gate = new();
    private readonly Dictionary<string, Letter> letters = new(StringComparer.OrdinalIgnoreCase);

    private sealed record Letter(string Code, DateTimeOffset Ends, int TriesLeft, int Sent);

    /// <summary>Sends a new code; false when the address has got too many lately.</summary>
    public bool Send(string email, string device)
    {
        lock (gate)
        {
            var now = options.WallClock.GetUtcNow();
            var sent = letters.GetValueOrDefault(email) is { } last && last.Ends > now ? last.Sent : 0;
            if (sent == MostSent)
            {
                return false;
            }

            var code = RandomNumberGenerator.GetInt32(1_000_000).ToString("000000", CultureInfo.InvariantCulture);
            letters[email] = new Letter(code, now + Life, Tries, sent + 1);
            options.Tell($"E-mail to {email}: your Duskhollow code is {code}.");
            options.CodeSent?.Invoke(email, code);
            windows.BringCode(device, email, code);
            return true;
        }
    }

    /// <summary>Tests a code. Linking an address keeps it, because the log-in right after it brings the same one.</summary>
    public bool Accept(string email, string code, bool keep = false)
    {
        lock (gate)
        {
            if (letters.GetValueOrDefault(email) is not { TriesLeft: > 0 } letter || letter.Ends <= options.WallClock.GetUtcNow())
            {
                return false;
            }

            var isRight = letter.Code == code;
            if (!isRight || !keep)
            {
                letters[email] = letter with { TriesLeft = isRight ? 0 : letter.TriesLeft - 1 };
            }

            return isRight;
        }
    }
}
