using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>One thought of a line, in small letters, with whom and which card it names.</summary>
internal sealed partial class Clause(string text, Vocabulary words, Company company)
{
    private RoleCode? role;

    public string Text => text;

    public Vocabulary Words => words;

    public int Speaker => company.Speaker;

    public Named[] Seats { get; init; } = company.In(text);

    /// <summary>The card that is named; the default for none.</summary>
    public RoleCode Role => role ??= words.RoleIn(text);

    public bool NamesVillager => IsOfVillage(Role);

    public bool IsThai => text.Any(ThaiWords.IsThai);

    public static bool IsOfVillage(RoleCode role) => role != default && RoleRule.Of(role).Gang == GangCode.Villager;

    public bool Has(string kind) => words.Has(text, kind);

    /// <summary>The same thought in other words, which name nobody.</summary>
    public Clause Without(Named somebody) => new(text.Remove(somebody.At, somebody.Length), words, company) { Seats = [] };

    /// <summary>Whether it begins with somebody's name, or has only a little word such as "hey" before it.</summary>
    public bool BeginsWith(Named somebody) => somebody.At == 0 || (words.Opening(text, "Lead") is > 0 and var lead && lead == text[..somebody.At].TrimEnd(' ', ',').Length);

    /// <summary>Whether somebody whose name stands at the end is called, and not spoken of.</summary>
    public bool EndsInCall(Named somebody) => text[..somebody.At].TrimEnd() is var before && (before.EndsWith(',') || words.Ends(before, "Before"));

    public bool IsDenied(string kind) => words.FindAll(text, kind).All(word => IsDenied(word.At));

    /// <summary>Whether a "not" stands right before a place, with nothing between them but names and little words.</summary>
    public bool IsDenied(int at) =>
        words.FindAll(text[..at], "Not") is [.., var not] && text[not.End..at] is var between

        // "no, Bram is wrong" and "no Bram is good" object to somebody else
        && !between.StartsWith(',') && !(not.Text == "no" && company.IsNamedIn(between))
        && !words.Without(company.Without(between), "Filler").Any(static rest => char.IsLetter(rest) || rest == ',');

    /// <summary>The two between whom somebody lets choose, as in "me or Hilda?" or, if it <paramref name="isBetween"/> them, "me and Hilda"; null when there aren't two.</summary>
    public (int One, int Two)? Choice(bool isBetween = false)
    {
        // "Ned and Bodil, who is lying?"
        if (Seats is [var former, var latter] && words.FindAll(text[former.At..latter.At], "And").Any(and => former.At + and.End == text[..latter.At].TrimEnd().Length)
            && text[latter.At..] is var rest && words.Has(rest, "Who") && (words.Has(rest, "Doubt") || words.Has(rest, "Trust")))
            return (former.Seat, latter.Seat);
        foreach (var or in words.FindAll(text, "Or").Concat(isBetween ? words.FindAll(text, "And") : []))
        {
            var (before, after) = (text[..or.At].TrimEnd(), text[or.End..].TrimStart());

            // "is it just me or is Bram acting odd?", "claim now, Bram, or I vote for you"
            // and "Bram, do you have a reason or do you just hate Ada?"
            if (words.Ends(before, "OnlyMe") || Threat().IsMatch(after) || AsksOn().IsMatch(after))
                continue;
            var one = words.Ends(before, "Me") ? Speaker : Seats.LastOrDefault(found => found.At < or.At, new Named(-1, 0, 0)).Seat;
            var two = words.Begins(after, "Me") ? Speaker : Seats.FirstOrDefault(found => found.At > or.At, new Named(-1, 0, 0)).Seat;
            if (one >= 0 && two >= 0 && one != two)
                return (one, two);
        }

        return null;
    }

    [GeneratedRegex(@"^(?:i|we)(?:'?ll|'?m|'?re)? (?:will |are |am |all |just )?(?:vote|voting|hang|lose|kill|go|take|say|scream|cry|leave|quit|faint|riot)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Threat();

    [GeneratedRegex(@"^(?:do|did|are|is it that|have|will|would|can) (?:you|u)\b", RegexOptions.CultureInvariant)]
    private static partial Regex AsksOn();
}
