using System.Globalization;
using System.Security.Cryptography;

namespace Duskhollow.LocalService;

/// <summary>
/// The codes that prove an e-mail address. There is no post office here, so the service tells them in its own log and to
/// the window that asked. Each device gets a code of its own, so nobody can spoil somebody else's. It ends after ten
/// minutes, after its use, or after five wrong tries.
/// </summary>
internal sealed class MailCodes(ServiceOptions options, GameWindows windows)
{
    private const int Tries = 5;
    private const int MostSent = 5;

    /// <summary>An address to which more than this many codes went today may be under attack: the next ones are too long to be guessed.</summary>
    private const int ManyADay = 20;

    private static readonly TimeSpan Life = TimeSpan.FromMinutes(10);

    private readonly Lock gate = new();
    private readonly Dictionary<(string Email, string Device), Letter> letters = [];
    private readonly Dictionary<string, int> sentToday = [];
    private DateTimeOffset today;

    private sealed record Letter(string Code, DateTimeOffset Ends, int TriesLeft, int Sent);

    /// <summary>Sends a new code; false when the device has got too many for this address lately.</summary>
    public bool Send(string email, string device)
    {
        lock (gate)
        {
            var now = options.WallClock.GetUtcNow();
            Tidy(now);
            var key = Key(email, device);
            var sent = letters.GetValueOrDefault(key)?.Sent ?? 0;
            if (sent == MostSent)
                return false;
            var soFar = sentToday[key.Email] = sentToday.GetValueOrDefault(key.Email) + 1;
            var code = RandomNumberGenerator.GetString("0123456789", soFar > ManyADay ? 10 : 6);
            letters[key] = new Letter(code, now + Life, Tries, sent + 1);
            options.Tell($"E-mail to {email}: your Duskhollow code is {code}.", isAwaited: true);
            options.CodeSent?.Invoke(email, code);
            windows.BringCode(device, email, code);
            return true;
        }
    }

    /// <summary>Tests a code. Linking an address keeps it, because the log-in right after it brings the same one.</summary>
    public bool Accept(string email, string device, string code, bool keep = false)
    {
        lock (gate)
        {
            var key = Key(email, device);
            if (letters.GetValueOrDefault(key) is not { TriesLeft: > 0 } letter || letter.Ends <= options.WallClock.GetUtcNow())
                return false;
            var isRight = letter.Code == code;
            if (!isRight || !keep)
                letters[key] = letter with { TriesLeft = isRight ? 0 : letter.TriesLeft - 1 };
            return isRight;
        }
    }

    private static (string Email, string Device) Key(string email, string device) => (email.ToLower(CultureInfo.InvariantCulture), Players.Fingerprint(device));

    private void Tidy(DateTimeOffset now)
    {
        foreach (var (key, _) in letters.Where(letter => letter.Value.Ends <= now).ToList())
            letters.Remove(key);
        if (now - today > TimeSpan.FromDays(1))
        {
            today = now;
            sentToday.Clear();
        }
    }
}
