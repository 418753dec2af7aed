using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>
/// Understands what people write, well enough for a village: whom they name, whether they doubt or trust, and which
/// role they claim. Words come from "talk/words.tsv", role names from "talk/roles.tsv", in all languages at once.
/// </summary>
internal sealed class Ear
{
    /// <summary>
    /// Where one thought ends and the next one begins. No pattern here has a time limit: lines are short, none of the
    /// patterns can go astray, and on a busy machine a limit would only lose somebody's words.
    /// </summary>
    private static readonly Regex Thoughts = new(@"(?<=[.!?…])(?<!\b(?:no|nr|dr|mr|mrs)\.)\s+|,?\s+(?=(?:but|nhưng)\b|แต่)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

    /// <summary>Thai players call a wolf a dog. The same letters begin "number" and "to mean".</summary>
    private static readonly Regex Dog = new("หมา(?!ย|ป่า)");

    /// <summary>A question that only asks for a nod, as in "Bram and Ada voted together, did you notice?".</summary>
    private static readonly Regex Nods = new(@",\s*(?:did (?:you|anyone|anybody) (?:notice|see that)|bạn thấy không|เห็นไหม)\s*\?*\s*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

    private readonly Dictionary<string, Regex> words;
    private readonly (RoleCode Role, Regex Name)[] roles;
    private readonly Spelling spelling;

    /// <summary>What people write in Vietnamese to save letters, or otherwise than it is meant, and what stands for it.</summary>
    private readonly Dictionary<string, string> shorthand;
    private readonly Regex shortWords;

    /// <summary>Numbers that name nobody, as in "3 votes".</summary>
    private readonly Regex counts;

    /// <summary>What may stand between "I am" and the role, such as "really the".</summary>
    private const int LongestArticle = 14;

    /// <summary>Understands Vietnamese that was typed without its marks, as in "ai la tien tri".</summary>
    private readonly Ear? plain;

    public Ear(string dataFolder)
        : this(dataFolder, word => word) => plain = new Ear(dataFolder, WithoutMarks);

    private Ear(string dataFolder, Func<string, string> spell)
    {
        words = Regulars.ReadTable(Path.Combine(dataFolder, "talk", "words.tsv")).ToDictionary(row => row[0], row => Any(row[1].Split('|').Select(spell)));
        roles = [.. Regulars.ReadTable(Path.Combine(dataFolder, "talk", "roles.tsv"))
            .Select(row => (Enum.Parse<RoleCode>(row[0]), Any(row.Skip(1).Select(spell))))
            .OrderByDescending(role => role.Item2.ToString().Length)];
        counts = new Regex($@"(?<![\d.,])\d{{1,2}}\s*(?:{words["Counted"]})", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);
        shorthand = Regulars.ReadTable(Path.Combine(dataFolder, "talk", "short.tsv")).DistinctBy(row => spell(row[0])).ToDictionary(row => spell(row[0]), row => spell(row[1]));
        shortWords = Any(shorthand.Keys);
        spelling = new Spelling(Regulars.ReadTable(Path.Combine(dataFolder, "talk", "roles.tsv")).Select(row => row[1]));
    }

    /// <summary>
    /// What a line means to the players of a match, whose names are given seat by seat. "He" is whoever was named last,
    /// in the line itself or by <paramref name="latest"/> before it. What could be any language is taken for the speaker's.
    /// </summary>
    public Remark Understand(string line, IReadOnlyList<string> names, int speaker, int latest = -1, string? language = null)
    {
        line = Nods.Replace(counts.Replace(line, ""), ".");

        // a Thai "rok" at the end only softens, but contains the word for a question
        line = spelling.Correct(Dog.Replace(line.Replace('’', '\'').Replace("หรอก", ""), "หมาป่า"), names);
        var isVietnamese = plain is null || (LanguageOf(line, names) ?? language) == "vi";
        if (plain is not null && isVietnamese && line.All(char.IsAscii))
            return plain.Understand(line, names, speaker, latest);
        if (isVietnamese)
            line = shortWords.Replace(line.ToLowerInvariant(), word => shorthand.GetValueOrDefault(word.Value, word.Value));
        var hasLooked = false;
        var thoughts = new List<Remark>();
        foreach (var part in Thoughts.Split(line).Where(part => part.Any(char.IsLetterOrDigit)).SelectMany(SplitClauses))
        {
            foreach (var thought in UnderstandThought(part, names, speaker, latest))
            {
                // "I checked Percy. He is a Zazovuda"
                var told = hasLooked && thought is { Topic: Topic.Suspects or Topic.Trusts, Role: not RoleCode.Unknown } ? thought with { Topic = Topic.Found }
                    : thoughts.LastOrDefault() is { Seat: >= 0 } before && IsBare(part, names) ? Contrast(before, thought, words["Not"].IsMatch(part.ToLowerInvariant()))
                    : thought;
                latest = told.Seat >= 0 ? told.Seat : latest;
                thoughts.Add(told);
            }

            hasLooked |= !part.Contains('?') && words["Looked"].IsMatch(part.ToLowerInvariant());
        }

        if (thoughts.Count < 2)
            return thoughts.FirstOrDefault(new Remark(Topic.SmallTalk));
        // whoever is named before the question is asked
        var first = thoughts.MaxBy(Weight)!;
        return first with
        {
            Seat = first.Topic == Topic.Asks && first.Seat < 0 ? thoughts.Select(thought => thought.Seat).LastOrDefault(seat => seat >= 0, -1) : first.Seat,
            Also = [.. thoughts.Where(thought => thought != first && Weight(thought) > 1)],
        };
    }

    /// <summary>"I trust Bram, but not Ada", and "Not Bram. Ada."</summary>
    private static Remark Contrast(Remark before, Remark thought, bool isDenied) => (before.Topic, isDenied) switch
    {
        (Topic.Trusts, _) => thought with { Topic = Topic.Suspects },
        (Topic.Suspects or Topic.CallsForVote, true) => thought with { Topic = Topic.Trusts },
        _ => thought,
    };

    /// <summary>Whether somebody is named and nothing is said about him.</summary>
    public bool IsBare(string text, IReadOnlyList<string> names) =>
        FindSeats(text.ToLowerInvariant(), names, speaker: -1).Any()
        && !words["Filler"].Replace(words["Not"].Replace(WithoutNames(text.ToLowerInvariant(), names), ""), "").Any(char.IsLetter);

    /// <summary>Whether a line only passes the last question on, as "and you, Nell?" and "and Nell?" do.</summary>
    public bool AsksAgain(string line, IReadOnlyList<string> names)
    {
        var text = WithoutNames(line.ToLowerInvariant(), [.. names, .. names.Select(static name => name.Split(' ')[^1])]);
        return text.Replace(" ", "") == "and?" || (words["Again"].IsMatch(text) && !words["Again"].Replace(text, "").Any(char.IsLetter));
    }

    /// <summary>"Percy lies, the only Witch is Olive" says two things; "Percy, you lie" says one.</summary>
    private IEnumerable<string> SplitClauses(string thought)
    {
        string[] clauses = thought.Split(", ");
        return clauses.Length < 2 || thought.Contains('?') || Asks(thought.ToLowerInvariant()) || clauses.Any(clause => !clause.Trim().Contains(' ')) ? [thought] : clauses;
    }

    /// <summary>What a line is answered for, when it says several things.</summary>
    private static int Weight(Remark remark) => remark switch
    {
        { Question: Question.Help } => 2,
        { Topic: Topic.Asks, Question: Question.None or Question.Suspect } => 6,
        { Topic: Topic.Asks } => 7,
        { Topic: Topic.Found } => 5,
        { Topic: Topic.Suspects or Topic.CallsForVote } => 4,
        { Topic: Topic.Claims or Topic.Trusts } => 3,
        { Topic: Topic.SmallTalk } => 0,
        _ => 1,
    };

    private IEnumerable<Remark> UnderstandThought(string line, IReadOnlyList<string> names, int speaker, int latest)
    {
        var text = line.ToLowerInvariant();
        if (!text.Contains('?') && ClaimIn(text, names, speaker) is { } claim)
        {
            yield return new Remark(Topic.Claims, Role: claim.Role);
            if (FindSeat(claim.Remainder, names, speaker) >= 0 || (latest >= 0 && words["Pronoun"].IsMatch(claim.Remainder)))
                yield return UnderstandClause(claim.Remainder, names, speaker, latest);
        }
        else
        {
            yield return UnderstandClause(text, names, speaker, latest);
        }
    }

    /// <summary>The role that somebody says he has, and what else he says; null when he says nothing of the kind.</summary>
    private (RoleCode Role, string Remainder)? ClaimIn(string text, IReadOnlyList<string> names, int speaker)
    {
        // "I bit somebody last night" says it, too
        if (words["Bit"].Match(text) is { Success: true } bite && FindSeat(text, names, speaker) < 0)
            return (RoleCode.Zazovuda, text[(bite.Index + bite.Length)..]);
        if (words["IAm"].Matches(text).LastOrDefault() is not { } self)
            return null;
        var rest = text[(self.Index + self.Length)..];
        var (role, name) = roles.Select(role => (role.Role, Name: role.Name.Match(rest))).Where(role => role.Name.Success).OrderBy(role => role.Name.Index).ThenByDescending(role => role.Name.Length).FirstOrDefault();
        return name is null || name.Index > LongestArticle || words["Not"].IsMatch(rest[..name.Index]) || FindSeat(rest[..name.Index], names, speaker) >= 0 ? null
            : (role, rest[(name.Index + name.Length)..]);
    }

    private Remark UnderstandClause(string text, IReadOnlyList<string> names, int speaker, int latest)
    {
        (int Seat, int At)[] seats = [.. FindSeats(text, names, speaker)];
        var seat = seats.Length > 0 ? seats[0].Seat : -1;
        var role = roles.FirstOrDefault(role => role.Name.IsMatch(text)).Role;
        bool Has(string kind) => words[kind].IsMatch(text);

        // "hello?" asks nothing
        if (seat < 0 && role == default && ((Has("Anybody") && !Has("Doubt")) || (Has("Greeting") && !words["Greeting"].Replace(text, "").Any(char.IsLetter))))
            return new Remark(Topic.Greets);
        if (seat >= 0 && Has("Defend"))
            return new Remark(Topic.Asks, seat) { Question = Question.Guilt, To = seat };
        if (seat < 0 && Has("Plea") && !text.Contains('?'))
            return new Remark(Topic.Asks, speaker) { Question = Question.Opinion, IsAboutAsker = true };
        if (Has("TellsRole"))
            return new Remark(Topic.Asks, seat) { Question = Question.OwnRole };
        if (seat < 0 && (Has("HowMany") || Has("Rules")))
            return new Remark(Topic.Asks) { Question = Has("HowMany") ? Question.Count : Question.Meaning };
        if (Has("WithMe") || (seat < 0 && Has("Skip")))
            return new Remark(Topic.Asks, seat) { Question = Question.Vote };
        if ((Has("Help") && !Has("Who") && !Has("Doubt")) || (seat < 0 && Has("HowTo")))
            return new Remark(Topic.Asks, seat) { Question = Question.Help };
        if (Has("WhatIs") && role != default && !Has("You"))
            return new Remark(Topic.Asks, seat, role) { Question = Question.Meaning };
        if (text.Contains('?') || words["Asking"].Match(text) is { Success: true, Index: 0 } || Asks(WithoutNames(text, names)) || ((seat >= 0 || role != default) && Has("Silence")) || (ChoiceIn(text, seats, speaker) is { } choice && (choice.One == speaker || choice.Two == speaker)))
            return UnderstandQuestion(text, seats, role, speaker, names);

        if (seats.Length == 2 && ChoiceIn(text, seats, speaker) is not null && !Has("Trust"))
            return new Remark(Topic.Suspects, seat) { Also = [new Remark(Topic.Suspects, seats[1].Seat)] };
        if (seats.Length > 1 && (Has("SameSide") || Has("OtherSides")))
            return new Remark(Has("SameSide") && !IsDenied(text, "SameSide", names) ? Topic.SameSide : Topic.OtherSides, seat) { Other = seats[1].Seat };
        seat = seat < 0 && latest != speaker && Has("Pronoun") ? latest : seat;
        if (seat < 0)
            return new Remark(Has("Greeting") ? Topic.Greets : Has("Thanks") ? Topic.Thanks : Has("Sorry") ? Topic.Apologises : Topic.SmallTalk);

        // whom to vote for, and who lies, matters more than the card that is named along with it
        var isVillage = role != default && RoleRule.Of(role).Gang == GangCode.Villager;
        if (Has("Vote"))
        {
            // "Bram, vote for Ada"
            var target = seats is [{ At: 0 }, var second, ..] && words["Vote"].Matches(text).Any(vote => vote.Index < second.At) ? second.Seat : seat;
            return new Remark(IsDenied(text, "Vote", names) ? Topic.Trusts : Topic.CallsForVote, target);
        }

        if (Has("Doubt") && !Has("Thanks") && !Has("Sorry") && (role == default || isVillage))
            return new Remark(IsDenied(text, "Doubt", names) ? Topic.Trusts : Topic.Suspects, seat);
        if (role != default)
        {
            if (roles.First(known => known.Role == role).Name.Match(text) is var card && IsDenied(text, card, names))
                return new Remark(isVillage ? Topic.Suspects : Topic.Trusts, seat);
            // "2 is a Zazovuda" is an opinion, unless one has looked
            return new Remark(Has("Seen") || Has("Looked") ? Topic.Found : RoleRule.Kills(RoleRule.Of(role).Gang) ? Topic.Suspects : Topic.Trusts, seat, role);
        }

        return new Remark(Has("Trust") ? (IsDenied(text, "Trust", names) ? Topic.Suspects : Topic.Trusts)
            : Has("Greeting") ? Topic.Greets
            : Has("Thanks") ? Topic.Thanks
            : Has("Sorry") ? Topic.Apologises
            : Has("Caught") && !Has("Died") ? Topic.Suspects
            : seats.Length == 0 || Rest(text[seats[0].At..], names).Length > LongestArticle ? Topic.SmallTalk
            : IsDenied(text, seats[0].At, names) ? Topic.Trusts
            : words["ItIs"].Matches(text[..seats[0].At]).Any(it => Rest(text[(it.Index + it.Length)..seats[0].At], names).Length == 0) ? Topic.Suspects
            : Topic.SmallTalk, seat);
    }

    /// <summary>A text without names and little words.</summary>
    private string Rest(string text, IReadOnlyList<string> names) => words["Filler"].Replace(WithoutNames(text, names), "").Trim(' ', ',', '.', '!');

    /// <summary>The two between whom somebody lets choose, as in "me or Hilda?"; null when there aren't two.</summary>
    private (int One, int Two)? ChoiceIn(string text, (int Seat, int At)[] seats, int speaker)
    {
        // "Ned and Bodil, who is lying?"
        if (seats is [var (former, from), var (latter, to)] && words["And"].Matches(text[from..to]).Any(and => from + and.Index + and.Length == text[..to].TrimEnd().Length)
            && words["Who"].Match(text[to..]).Success && (words["Doubt"].IsMatch(text[to..]) || words["Trust"].IsMatch(text[to..])))
            return (former, latter);
        foreach (System.Text.RegularExpressions.Match or in words["Or"].Matches(text))
        {
            var (before, after) = (text[..or.Index].TrimEnd(), text[(or.Index + or.Length)..].TrimStart());
            var one = words["Me"].Matches(before).Any(me => me.Index + me.Length == before.Length) ? speaker : seats.LastOrDefault(found => found.At < or.Index, (Seat: -1, At: 0)).Seat;
            var two = words["Me"].Match(after) is { Success: true, Index: 0 } ? speaker : seats.FirstOrDefault(found => found.At > or.Index, (Seat: -1, At: 0)).Seat;
            if (one >= 0 && two >= 0 && one != two)
                return (one, two);
        }

        return null;
    }

    private bool IsDenied(string text, string kind, IReadOnlyList<string> names) => words[kind].Matches(text).All(word => IsDenied(text, word, names));

    /// <summary>Whether a "not" stands right before a word, with nothing between them but names and little words.</summary>
    private bool IsDenied(string text, System.Text.RegularExpressions.Match word, IReadOnlyList<string> names) => IsDenied(text, word.Index, names);

    private bool IsDenied(string text, int at, IReadOnlyList<string> names) =>
        words["Not"].Matches(text[..at]).LastOrDefault() is { } not
        && !words["Filler"].Replace(WithoutNames(text[(not.Index + not.Length)..at], names), "").Any(rest => char.IsLetter(rest) || rest == ',');

    private Remark UnderstandQuestion(string text, (int Seat, int At)[] seats, RoleCode role, int speaker, IReadOnlyList<string> names)
    {
        bool Has(string kind) => words[kind].IsMatch(text);
        var seat = seats.Length > 0 ? seats[0].Seat : -1;

        // "who do you believe, me or Hilda?"
        if (ChoiceIn(text, seats, speaker) is var (first, second))
            return new Remark(Topic.Asks, first) { Other = second, Question = Has("Doubt") || Has("Vote") || Has("ItIs") ? Question.WhichToDoubt : Question.WhichToTrust, To = seats is [{ At: 0 }, ..] && seat != first && seat != second ? seat : -1 };

        // "Nell, can I trust you?"
        if (Has("TrustsYou") && !Has("Why"))
            return new Remark(Topic.Asks, seat) { Question = Question.Guilt, To = seat };

        // "who voted for me?"
        if (seats.Length == 0 && Has("Voted") && Has("Me"))
            return new Remark(Topic.Asks, speaker) { Question = Question.Opinion, IsAboutAsker = true };

        // "who believes me?" is about the asker, "whom can I trust?" about the others
        if (seats.Length == 0 && Has("Who") && !Has("Doubt") && words["Trust"].Match(text) is { Success: true } trust && words["Me"].Match(text[trust.Index..]).Success)
            return new Remark(Topic.Asks, speaker) { Question = Question.Opinion, IsAboutAsker = true };

        // "do you believe that I'm the Seer?"
        if (seats.Length < 2 && Has("Trust") && Has("Me") && !Has("Who") && !Has("Why") && (seat < 0 || seats[0].At == 0))
            return new Remark(Topic.Asks, speaker) { Question = Question.Opinion, To = seat, IsAboutAsker = true };

        // "Nell, do you trust Hob?" is for Nell, and about Hob
        var asked = seats.Length > 1 && (seats[0].At == 0 || text[..seats[1].At].Contains(',')) ? seat : -1;
        seat = asked >= 0 ? seats[1].Seat : seat;
        var question = QuestionOf(Has, seat, role) is var meant && meant == Question.Suspect && (asked >= 0 || (seats is [{ At: > 0 }] && Has("Think") && !Has("Who"))) ? Question.Opinion : meant;

        // "Pim killed Ada?"
        if (asked >= 0 && words["Killing"].Match(WithoutNames(text[seats[0].At..seats[1].At], names)) is { Success: true, Index: 0 })
            question = Question.Guilt;

        // "who trusts Ada?" is about her
        if (question == Question.Trust && seats is [{ At: > 0 }] && !Has("You"))
            question = Question.Opinion;

        // "Nell, who shall we vote out?" and "Nell votes for whom?" are for Nell
        if (question == Question.Opinion && seats is [var named] && Has("Vote") && words["Who"].Match(text) is { Success: true } who && who.Index > named.At
            && !words["Filler"].Replace(words["Vote"].Replace(WithoutNames(text[named.At..who.Index], names), ""), "").Any(char.IsLetter))
            question = Question.Vote;

        // "are you voting for Nell?" is about her
        if (question == Question.Vote && seats is [var chosen] && !Has("Who") && words["Vote"].Match(text) is { Success: true } vote && vote.Index < chosen.At)
            question = Question.Opinion;
        if (question == Question.Why && seats is [{ At: 0 }] && (Has("You") || Has("Me") || Has("Proof")))
        {
            // "Nell, why did you do that?"
            asked = seat;
        }

        return new Remark(Topic.Asks, seat, question is Question.WhoHasRole or Question.Dealt ? role : RoleCode.Unknown)
        {
            Question = question,
            To = asked,
            IsAboutAsker = seat < 0 && Has("Me"),

            // "Percy is odd, did you see how he smiled?"
            Also = question == Question.Opinion && Has("Doubt") && Has("Seen") ? [new Remark(Topic.Suspects, seat)] : [],
        };
    }

    /// <summary>Whether a line is only a noise, such as "ok" or "haha", to which nobody answers.</summary>
    public bool IsNoise(string line) =>
        !line.Any(char.IsLetterOrDigit) || words["Noise"].Match(line.Trim()) is { Success: true, Index: 0 } noise && noise.Length >= line.Trim(' ', '.', '!').Length;

    /// <summary>Whether somebody would like to play with the other one.</summary>
    public bool InvitesToPlay(string line) => words["Play"].IsMatch(line.ToLowerInvariant()) || plain?.InvitesToPlay(line) == true;

    /// <summary>The language of a line; null when it could be any, as "can so 3" could: Vietnamese is often written without its marks.</summary>
    public string? LanguageOf(string line, IReadOnlyList<string> names)
    {
        var text = WithoutNames(line.ToLowerInvariant(), names);
        var vietnamese = words["Vietnamese"].Count(text);
        var english = words["English"].Count(text);
        return text.Any(letter => letter is >= '\u0E00' and <= '\u0E7F') ? "th"
            : text.Any(letter => letter is 'ă' or 'đ' or 'ơ' or 'ư' or (>= '\u1EA0' and <= '\u1EF9')) || (vietnamese > english && (vietnamese > 1 || !text.All(char.IsAscii))) ? "vi"
            : english > vietnamese ? "en"
            : null;
    }

    private string WithoutNames(string text, IReadOnlyList<string> names) =>
        names.Where(name => name.Length > 1).Aggregate(text, (rest, name) => Plainly(name).Aggregate(rest.Replace(name.ToLowerInvariant(), " "), static (left, bare) => Any([bare]).Replace(left, " "))).Trim(' ', ',', '.', '!', ':');

    /// <summary>Many leave out the question mark. In English the question's word then comes first, in Vietnamese there may be one at the end.</summary>
    private bool Asks(string text) =>
        (words["Question"].Match(text) is { Success: true } word && (plain is null || !word.Value.All(char.IsAscii) || words["Opener"].Replace(text[..word.Index], "").Trim(' ', ',').Length == 0))
        || words["QuestionEnd"].Matches(text).Any(end => end.Index > 0 && end.Index + end.Length == text.Length);

    private static Question QuestionOf(Func<string, bool> has, int seat, RoleCode role)
    {
        var ofVillage = role != default && RoleRule.Of(role).Gang == GangCode.Villager;
        var aboutSuspicion = !has("You") || seat >= 0 || has("Doubt") || has("Vote") || has("Trust") || has("Think");
        return has("Outcome") && has("Why") ? Question.Outcome
            : has("Nature") && role == default ? Question.Nature
            : has("Health") ? Question.Health
            : has("Silence") && !has("Who") && (seat >= 0 || !ofVillage) ? Question.Silence
            : has("Proof") ? Question.Why
            : has("Why") && has("Who") && (has("Doubt") || has("Vote")) && seat < 0 ? Question.SuspectAndWhy
            : has("Why") ? (aboutSuspicion ? Question.Why : Question.None)
            : has("Deed") ? Question.Guilt
            : has("Voted") && seat >= 0 ? Question.Opinion
            : has("There") && !has("Seen") && role != default && seat < 0 ? Question.Dealt
            : has("Seen") && has("Doubt") && seat >= 0 ? Question.Opinion
            : has("Looked") && (has("You") || seat >= 0) ? Question.Seen
            : has("Died") && !has("Think") ? Question.WhoDied
            : has("You") && !has("Who") && !has("Think") && (role == default ? has("Evil") : !ofVillage) ? Question.Guilt
            : ofVillage && !has("You") && !has("Think") ? (seat < 0 ? Question.WhoHasRole : Question.OwnRole)
            : has("Role") || (has("You") && (role != default || (has("Who") && !has("Doubt") && !has("Vote") && !has("Trust") && !has("Think")))) ? Question.OwnRole
            : has("Killed") ? Question.Suspect
            : has("Who") && has("Trust") && role == default && !has("Doubt") && !has("Vote") && !has("Not") ? Question.Trust
            : has("Seen") ? Question.Seen
            : role != default && seat >= 0 ? Question.Opinion
            : has("Vote") ? (seat < 0 || has("You") ? Question.Vote : Question.Opinion)
            : seat >= 0 && (has("Doubt") || has("Trust")) && !(has("Who") && has("You")) ? Question.Opinion
            : seat >= 0 || has("Who") || has("Doubt") || has("Think") || role != default ? Question.Suspect
            : Question.None;
    }

    /// <summary>The first player whom a line names, by seat number or by name; -1 when it names nobody but the speaker.</summary>
    private int FindSeat(string text, IReadOnlyList<string> names, int speaker) => FindSeats(text, names, speaker).Select(found => found.Seat).FirstOrDefault(-1);

    /// <summary>All players whom a line names, in its order. "Brother Jonas" is Jonas, too.</summary>
    private IEnumerable<(int Seat, int At)> FindSeats(string text, IReadOnlyList<string> names, int speaker)
    {
        var numbers = Regex.Matches(text, @"(?<![\d.,])\d{1,2}(?![\d.,]*\d)")
            .Where(number => !IsCount(text[..number.Index].TrimEnd(), text[(number.Index + number.Length)..].TrimStart()))
            .Select(number => (Seat: int.Parse(number.Value, CultureInfo.InvariantCulture) - 1, At: number.Index));
        var named = names.Select((name, seat) => (Seat: seat, Match: name.Length > 1 ? Any([name, name.Split(' ')[^1], .. Plainly(name)]).Match(text) : System.Text.RegularExpressions.Match.Empty))
            .Where(found => found.Match.Success).Select(found => (found.Seat, At: found.Match.Index));
        return numbers.Concat(named).Where(found => found.Seat >= 0 && found.Seat < names.Count && found.Seat != speaker).OrderBy(found => found.At).DistinctBy(found => found.Seat);
    }

    /// <summary>Not every keyboard has an "ê" for Inês. But who is called Đô isn't meant by each "do".</summary>
    private IEnumerable<string> Plainly(string name) =>
        name.Length > 1 && WithoutMarks(name) is var bare && bare != name.ToLowerInvariant() && !words["English"].IsMatch(bare) && !words["Vietnamese"].IsMatch(bare) ? [bare] : [];

    /// <summary>Whether a number between two texts names nobody, as in "there are 2 Seers".</summary>
    private bool IsCount(string before, string after) =>
        words["Count"].Matches(before).Any(verb => verb.Index + verb.Length == before.Length)
        && (words["Evil"].Match(after) is { Success: true, Index: 0 } || roles.Any(role => role.Name.Match(after) is { Success: true, Index: 0 }));

    /// <summary>Thai keeps its marks: they are letters of their own.</summary>
    private static string WithoutMarks(string word) => word.Any(letter => letter is >= '\u0E00' and <= '\u0E7F') ? word
        : string.Concat(word.ToLowerInvariant().Replace('đ', 'd').Normalize(NormalizationForm.FormD).Where(letter => CharUnicodeInfo.GetUnicodeCategory(letter) != UnicodeCategory.NonSpacingMark));

    /// <summary>Whole words only, of several the longest; Thai has no blanks between words, so there any place will do.</summary>
    private static Regex Any(IEnumerable<string> options) => new(
        string.Join('|', options.OrderByDescending(static option => option.Length).Select(option => option.ToLowerInvariant()).Select(option => option.Any(letter => letter is >= '\u0E00' and <= '\u0E7F')
            ? Regex.Escape(option)
            : $@"(?<!\w){Regex.Escape(option)}s?(?!\w)")),
        RegexOptions.CultureInvariant);
}
