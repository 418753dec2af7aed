using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>How players and roles are put into a line, so that its words still join as they should.</summary>
internal sealed partial class Phrasebook
{
    /// <summary>Puts players, a role and a number into a line.</summary>
    public string Fill(string line, string seat, RoleCode role, string other = "", int number = 0)
    {
        line = line.Replace("{name}", "{seat}").Replace("{n}", number.ToString(CultureInfo.InvariantCulture));
        if (role != RoleCode.Unknown)
        {
            var article = language != "en" || role == RoleCode.SantaClaus ? "" : role is RoleCode.Zazovuda or RoleCode.Villager ? "a " : "the ";
            line = line.Replace("{a role}", article + roles[role]).Replace("{role}", roles[role]).Replace("{deed}", deeds[role]);
        }

        line = SentenceStart().Replace(line, start => Capital(start.Value == "{seat}" ? seat : other)).Replace("{seat}", seat).Replace("{other}", other);
        return Capital(Foreign().Replace(line, " "));
    }

    /// <summary>Thai has blanks only between thoughts, but a foreign word stands apart.</summary>
    [GeneratedRegex(@"(?<=\p{IsThai})(?=[\p{L}-[\p{IsThai}]])|(?<=[\p{L}\d-[\p{IsThai}]])(?=\p{IsThai})")]
    private static partial Regex Foreign();

    /// <summary>A line as it goes on after other words. "I" keeps its capital, and so do names and titles.</summary>
    public string Uncapital(string line) =>
        line.Length == 0
        || FirstWord().Match(line).Value is var word
            && (capitals.Value.Contains(word)
                || Titles.Contains(word)
                || roles.Values.Any(role => line.StartsWith(role, StringComparison.Ordinal)))
            ? line
            : char.ToLowerInvariant(line[0]) + line[1..];

    [GeneratedRegex(@"^[\p{L}\p{M}]+")]
    private static partial Regex FirstWord();

    [GeneratedRegex(@"(?<=[\p{Ll}\p{M},] )\p{L}[\p{L}\p{M}]*")]
    private static partial Regex InnerWord();

    private static string Capital(string text) => text.Length > 0 ? char.ToUpperInvariant(text[0]) + text[1..] : text;

    /// <summary>A player who is named first in a later sentence.</summary>
    [GeneratedRegex(@"(?<=[^.][.!?] )\{(seat|other)\}")]
    private static partial Regex SentenceStart();
}
