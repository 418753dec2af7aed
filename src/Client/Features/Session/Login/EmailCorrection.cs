using System.Text.RegularExpressions;

namespace Duskhollow;

/// <summary>Knows the usual slips in the addresses of the large mail providers.</summary>
public static partial class EmailCorrection
{
    /// <summary>A domain with more differences than this is another one.</summary>
    private const int MostDifferences = 2;

    private static readonly string[] knownDomains = ["gmail.com", "yahoo.com", "outlook.com", "hotmail.com", "icloud.com", "proton.me"];

    /// <summary>The address that was probably meant.</summary>
    public static string CorrectEmailIfNeeded(string inputEmail) =>
        TryCorrectEmailUsingLevenshteinAlgorithm(inputEmail, out var corrected) ? corrected : FixGmailTypoUsingRegex(inputEmail);

    /// <summary>Puts a known domain in the place of one that begins it or is nearly it. False when no domain is near enough.</summary>
    public static bool TryCorrectEmailUsingLevenshteinAlgorithm(string inputEmail, out string correctedEmail)
    {
        correctedEmail = inputEmail;
        if (inputEmail?.Split('@') is not [var name, var written])
            return false;
        var domain = written.ToLowerInvariant();
        var meant = Array.Find(knownDomains, known => known == domain) ?? Array.Find(knownDomains, known => known.StartsWith(domain, StringComparison.Ordinal)) ?? FindClosestDomain(domain);
        if (meant is null)
            return false;
        correctedEmail = $"{name}@{meant}";
        return true;
    }

    public static string FixGmailTypoUsingRegex(string input) => input is null ? input! : KnownSlips().Replace(input, "@" + knownDomains[0]);

    /// <summary>The nearest known domain, the first of several; null when none is near.</summary>
    public static string? FindClosestDomain(string inputDomain)
    {
        string? closest = null;
        var least = MostDifferences + 1;
        foreach (var domain in knownDomains)
            if (LevenshteinDistance(inputDomain, domain) is var distance && distance < least)
                (closest, least) = (domain, distance);
        return closest;
    }

    /// <summary>How many letters have to be put in, taken out or changed to make one text of the other.</summary>
    public static int LevenshteinDistance(string s1, string s2)
    {
        var above = Enumerable.Range(0, s2.Length + 1).ToArray();
        for (var i = 1; i <= s1.Length; i++)
        {
            var row = new int[above.Length];
            row[0] = i;
            for (var j = 1; j <= s2.Length; j++)
                row[j] = Math.Min(Math.Min(above[j], row[j - 1]) + 1, above[j - 1] + (s1[i - 1] == s2[j - 1] ? 0 : 1));
            above = row;
        }

        return above[^1];
    }

    [GeneratedRegex(@"@(?:gami\.com|gmali\.con|gemail\.com|gail\.com)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex KnownSlips();
}
