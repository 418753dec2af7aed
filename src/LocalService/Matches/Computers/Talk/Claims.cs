using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>Hears who says of himself that he has a role, and what else he says in the same breath.</summary>
internal sealed partial class Claims(Gist gist)
{
    /// <summary>What may stand between "I am" and the role, such as "really the".</summary>
    private const int LongestArticle = 16;

    /// <summary>The claim that a thought makes, and the part of it that is left to understand; the thought itself when it claims nothing.</summary>
    public (Remark? Claim, string? Left) Hear(string text, Vocabulary words, Company company, int latest)
    {
        var clause = new Clause(text, words, company);
        if (text.Contains('?') || words.Begins(text, "Begins") || Find(clause, company) is not var (role, before, after) || gist.Of(clause) is ({ Question: Question.Opinion or Question.Advice or Question.Cards }, > Gist.Sure))
            return (null, text);
        return (new Remark(Topic.Claims, Role: role), Rest());

        string? Rest() =>

            // "Bram, who are you, I'm a Villager"
            before.TrimEnd().EndsWith(',') && gist.Of(new Clause(before, words, company)) is ({ Topic: Topic.Asks }, > 0) ? before

            // "I'm the Witch, what do I do now"
            : (before + after).Any(char.IsLetter) && gist.Of(clause).Kind is { Question: Question.Help or Question.Meaning or Question.Self or Question.Why or Question.Outcome or Question.Ending } ? text

            // "I'm the Witch, whom shall I poison"
            : company.In(after).Length > 0 || (latest >= 0 && words.Has(after, "Pronoun")) || gist.Of(new Clause(after, words, company) { Seats = [] }).Kind is { Question: Question.Suspect or Question.Trust or Question.Vote } ? after

            // "Bram is fake, I'm the Seer"
            : company.In(before).Length > 0 && (words.Has(before, "Doubt") || words.Has(before, "Trust") || words.Has(before, "Vote")) ? before
            : null;
    }

    /// <summary>Whether a line takes back what its speaker has said about himself, as "I lied", "I'm not the Seer" and "I never said I'm the Seer" do.</summary>
    public static bool TakesBack(string text, Vocabulary words) =>
        Denies(text, words) || (!text.Contains('?') && words.Find(text, "Joked") is { } joke && text[..joke.At].Split(',', '.', '!')[^1] is var lead && !words.Has(lead, "You") && !words.Has(lead, "If") && !words.Has(lead, "Says"));

    /// <summary>Whether its speaker says that he isn't what others take him for, and not that he has lied.</summary>
    public static bool Denies(string text, Vocabulary words) =>
        !text.Contains('?') && words.Find(text, "IAm") is { } self && text[self.End..] is var rest && (words.Begins(rest.TrimStart(), "Not") || words.Ends(text[..self.At].TrimEnd(), "Unreal")) && words.NamesCard(rest, LongestArticle);

    /// <summary>The role that somebody says he has, and what he says before and after it; null when he says nothing of the kind.</summary>
    private static (RoleCode Role, string Before, string After)? Find(Clause clause, Company company)
    {
        // "I bit somebody last night" says it, too
        var (text, words) = (clause.Text, clause.Words);
        if (words.Find(text, "Bit") is { } bite && !clause.Has("Who"))
            return (RoleCode.Zazovuda, text[..bite.At], clause.Seats.Length == 0 ? text[bite.End..] : "");

        // Thai and Vietnamese players leave the verb out, as in "me Witch, I saved Bram"
        if (words.Opening(text.TrimStart(), "Me") is > 0 and var me && text.TrimStart()[me..].TrimStart() is var said && words.FindRoles(said).FirstOrDefault(static role => role.Name.At == 0) is { Name.Text: not null } card)
            return Asks(said[card.Name.End..]) ? null : (card.Role, "", said[card.Name.End..]);

        // "Bram isn't the Seer, I am", "there is only one Seer, and that's me"
        if (words.Ends(text.TrimEnd(' ', '.', '!'), "ThatIsMe") && words.FindRoles(text).FirstOrDefault(static role => role.Role != RoleCode.Zazovuda) is { Name.Text: not null } mine)
            return (mine.Role, "", text[..words.FindAll(text, "ThatIsMe")[^1].At].TrimEnd(' ', ','));

        // "if I were a wolf", a Thai "one of us is a wolf", "I'm sure the Seer is dead" and "last time I was the Seer" claim nothing
        if (words.FindAll(text, "IAm") is not [.., var self] selves || words.Has(text, "PastMatch"))
            return null;

        // "I'm the Bodyguard, and I was with Bram"
        self = selves.LastOrDefault(own => words.FindRoles(text[own.End..]).Any(static role => role.Name.At <= LongestArticle), self);

        // neither do "I never said I'm the Witch", "Bram says I'm the Witch" and "everybody thinks I'm the Witch"
        var lead = text[..self.At].TrimEnd(' ', ':', ',', '"', '\'', '“');
        if (Believes().IsMatch(lead) && !words.Has(lead, "Me"))
            return null;
        if (words.Ends(lead, "If") || words.Ends(lead, "Unreal"))
            return null;
        if (words.Ends(lead, "Says") && (company.In(lead).Length > 0 || words.Has(lead, "Pronoun")))
            return null;
        var rest = text[self.End..];
        var (role, name) = words.FindRoles(rest).OrderBy(static role => role.Name.At).ThenByDescending(static role => role.Name.End).FirstOrDefault();
        return name.Text is null || name.At > LongestArticle || Asks(rest[name.End..]) || words.Has(rest[..name.At], "Not") || words.Has(rest[..name.At], "NoCard") || OfAnother().IsMatch(rest[..name.At]) || rest[name.End..].StartsWith("'s ", StringComparison.Ordinal) || company.In(rest[..name.At]).Length > 0 ? null
            : (role, text[..self.At], rest[name.End..]);

        // "am I a wolf?" ends in a little word
        bool Asks(string remainder) => words.Begins(remainder.TrimStart(), "Whether");
    }

    [GeneratedRegex(@"\b(?:thinks?|thought|believes?|believed)(?: that)?$|\b(?:nghĩ|tưởng|cho|nghi)(?: rằng)?$|(?:คิดว่า|นึกว่า|หาว่า)$", RegexOptions.CultureInvariant)]
    private static partial Regex Believes();

    /// <summary>What stands between "I'm" and somebody else's card, as in "I was saved by the Bodyguard" and "I'm protecting the Seer".</summary>
    [GeneratedRegex(@"\b(?:by|on|for|of|than|thanks|one the)\b|^ (?:(?:so|very|really|just|also|now|still|already) )*(?!(?:play|claim|be|say|tell)ing\b)\w{2,}(?:ing|ed)\b", RegexOptions.CultureInvariant)]
    private static partial Regex OfAnother();
}
