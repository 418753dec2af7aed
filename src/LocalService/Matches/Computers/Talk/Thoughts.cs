using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>Tells apart the thoughts of a line, which may say several things.</summary>
internal sealed partial class Thoughts(Gist gist)
{
    /// <summary>Each thought of a line, but "hi Isolde! This is Minh, my friend" is a greeting from end to end.</summary>
    public IEnumerable<string> Split(string line, Vocabulary words, Company company)
    {
        string[] thoughts = [.. Ends().Split(line).Where(static part => part.Any(char.IsLetterOrDigit))];
        var text = line.ToLowerInvariant();
        return thoughts.Length > 1 && !line.Contains('?') && !words.Has(text, "Who") && company.In(text).Length < 2 && IsPolite(gist.Of(new Clause(text, words, company))) && !words.Has(text, "Doubt") && !words.Has(text, "Vote") && !Names().IsMatch(text) && words.RoleIn(text) == default
            ? [line] : thoughts.SelectMany(part => SplitClauses(part, words, company));
    }

    /// <summary>"Percy lies, the only Witch is Olive" says two things, and so does "Percy lies, did you see him smile?"; "Percy, you lie" says one.</summary>
    private string[] SplitClauses(string thought, Vocabulary words, Company company)
    {
        // "Bram is good Ada is bad"
        var text = thought.ToLowerInvariant();
        if (text.Length == thought.Length && company.In(text) is [var one, var other] && !text[one.At..other.At].Contains(", ") && EndsInVerdict(text[one.End..other.At]) && EndsInVerdict(text[other.End..]))
            return [thought[..other.At], thought[other.At..]];

        // "Bram is the Seer and Ada is the Witch"
        if (text.Length == thought.Length && company.In(text) is [var first, var second] && text[first.End..second.At].Split(' ') is ["", var verb, .., var and, ""] && words.Opening(and, "And") == and.Length && text[second.End..].StartsWith($" {verb} ", StringComparison.Ordinal))
            return [thought[..(second.At - and.Length - 1)], thought[second.At..]];

        // "we're losing, aren't we" is one thought, too
        string[] clauses = thought.Split(", ");

        // "Bram is good, Ada is bad, final answer" says no third thing
        if (clauses.Length > 2 && IsTooShort(clauses[^1]))
            clauses = [.. clauses[..^2], $"{clauses[^2]}, {clauses[^1]}"];
        if (clauses.Length < 2 || clauses.Any(IsTooShort) || (IsBare(clauses[0], words, company) && !words.Has(clauses[0].ToLowerInvariant(), "Not")))
            return [thought];
        var whole = gist.Of(new Clause(text, words, company));
        return (IsPolite(whole) && !words.Has(clauses[^1].ToLowerInvariant(), "Who")) || whole is ({ Topic: Topic.Threatens }, > Gist.Sure) || (whole is ({ Topic: Topic.Found }, > Gist.Sure) && company.In(text).Length < 2) || (whole is ({ Topic: Topic.Asks }, > 0) && (Asks(clauses[0]) || !(words.Has(clauses[0], "Doubt") || words.Has(clauses[0], "Vote")))) ? [thought] : clauses;

        // "he's good, vote Bram" isn't too short, and neither is "you were right, who next", but "Old Odo" is, as "Bram" is
        bool IsTooShort(string clause) => clause.Trim().ToLowerInvariant() is var said && !(words.Begins(said, "Who") && said.Contains(' ')) && said.Count(' ') is var blanks && (blanks == 0 || (blanks == 1 && (!company.IsNamedIn(said) || !company.Without(said).Any(char.IsLetter)) && !(words.Begins(said, "Pronoun") && EndsInVerdict(said))));
        bool Asks(string part) => part.Contains('?') || gist.Of(new Clause(part.ToLowerInvariant(), words, company)).Kind.Topic == Topic.Asks;
        bool EndsInVerdict(string part) => part.TrimEnd(' ', '.', '!') is var said && (words.Ends(said, "Trust") || words.Ends(said, "Doubt"));
    }

    /// <summary>Whether somebody is named and nothing is said about him.</summary>
    public static bool IsBare(string text, Vocabulary words, Company company) =>
        company.In(text).Length > 0 && words.HasOnly(company.Without(text.ToLowerInvariant()), "Not", "Filler");

    private static bool IsPolite((Remark Kind, float Share) heard) => heard is ({ Topic: Topic.Greets or Topic.Thanks or Topic.Apologises or Topic.Wishes or Topic.Leaves }, > Gist.Sure);

    /// <summary>What comes before the name of a suspect.</summary>
    [GeneratedRegex(@"\b(?:i say|i'?d say|i pick|i choose|i go (?:with|for)|my guess is|i think it'?s)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Names();

    /// <summary>
    /// Where one thought ends and the next one begins. No pattern that is used on lines has a time limit: lines are short, none
    /// of the patterns can go astray, and on a busy machine a limit would only lose somebody's words.
    /// </summary>
    [GeneratedRegex(@"(?<=[.!?…])(?<!\b(?:nr|dr|mr|mrs)\.)(?<!\bno\.(?=\s+\d))\s+|,?\s+(?=(?:but|nhưng)\b|แต่)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Ends();
}
