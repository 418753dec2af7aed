using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>
/// Understands what people write, well enough for a village. What a line asks is told by examples, "talk/asked.*.tsv"; whom
/// it names, whether it doubts or trusts and which role it claims, by the words of "talk/words.tsv" and "talk/roles.tsv".
/// </summary>
internal sealed class Ear
{
    /// <summary>
    /// Where one thought ends and the next one begins. No pattern here has a time limit: lines are short, none of the
    /// patterns can go astray, and on a busy machine a limit would only lose somebody's words.
    /// </summary>
    private static readonly Regex Thoughts = new(@"(?<=[.!?…])(?<!\b(?:no|nr|dr|mr|mrs)\.)\s+|,?\s+(?=(?:but|nhưng)\b|แต่)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

    /// <summary>Thai players call a wolf a dog. The same letters begin "number" and "to mean", and "a dog or not?" begins like "wolf".</summary>
    private static readonly Regex Dog = new("หมา(?!ย|ป่า(?!ว))");

    /// <summary>In Vietnamese, "theo" means "to follow". Judge Theo is only meant where he is written as a name.</summary>
    private static readonly Regex Follows = new(@"(?<![Jj]udge )\btheo\b");

    /// <summary>"Don't let him fool you" and "you fool" speak of no card.</summary>
    private static readonly Regex Tricks = new(@"\bfool(?= (?:u|you|us|me|them|every\w+|any\w+)\b)|(?<=\b(?:u|you) )fool\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

    private static readonly Regex Row = new(@"(?<!\d)\d{1,2}(?:[\s,.]+\d{1,2}){2,}(?!\d)", RegexOptions.CultureInvariant);

    /// <summary>What follows a name that is called out. The Vietnamese have a word for it.</summary>
    private static readonly Regex Hail = new(@"\G(?:[!:]|\s+(?:ơi|oi)(?!\w),?)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

    /// <summary>Where somebody goes on with himself, or with all.</summary>
    private static readonly Regex Myself = new(@"^,?\s+(?:i|im|i'm|ill|i'll|we|lets|let's|my)\b", RegexOptions.CultureInvariant);

    /// <summary>A question that only asks for a nod, as in "Bram and Ada voted together, did you notice?".</summary>
    private static readonly Regex Nods = new(@",\s*(?:did (?:you|anyone|anybody) (?:notice|see that)|bạn thấy không|เห็นไหม)\s*\?*\s*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);

    /// <summary>What ends no word. Thai does: nobody sets a blank in "โหวตBramเลย".</summary>
    private const string Letter = @"[\w-[\u0E00-\u0E7F]]";

    private const string Somebody = " @ ";

    /// <summary>A name that is set apart at the beginning or the end.</summary>
    private static readonly Regex Call = new(@"^\s*@\s*[,:]|,\s*@\s*([?!.]*)\s*$", RegexOptions.CultureInvariant);

    private const string SomeCard = " # ";

    private readonly Dictionary<string, Regex> words;
    private readonly (RoleCode Role, Regex Name)[] roles;

    /// <summary>All cards but the plain Zazovuda's, whose name is a word like "wolf".</summary>
    private readonly Regex cards;
    private readonly Spelling spelling;

    /// <summary>By which pattern each player's name is found, line by line.</summary>
    private readonly ConcurrentDictionary<string, Regex> nameWords = [];

    /// <summary>What people write to save letters, or otherwise than it is meant, and what stands for it.</summary>
    private readonly (Dictionary<string, string> Meanings, Regex Words) vietnamese;
    private readonly (Dictionary<string, string> Meanings, Regex Words) english;

    /// <summary>Numbers that name nobody, as in "3 votes".</summary>
    private readonly Regex counts;

    /// <summary>From this share on, examples know better than single words.</summary>
    private const float Sure = 0.85f;

    /// <summary>What may stand between "I am" and the role, such as "really the".</summary>
    private const int LongestArticle = 16;

    /// <summary>Understands Vietnamese that was typed without its marks, as in "ai la tien tri".</summary>
    private readonly Ear? plain;

    /// <summary>Learned while the service starts, so that nobody waits for it.</summary>
    private Task<Examples> examples = null!;

    /// <summary>Thai shares no letters with the others, and is learned beside them.</summary>
    private Task<Examples> thaiExamples = null!;
    private readonly ThaiWords thaiWords;

    public Ear(string dataFolder)
        : this(dataFolder, word => word)
    {
        plain = new Ear(dataFolder, WithoutMarks);
        (string Kind, string Language, string Line)[] lines = [.. new[] { "en", "vi", "th" }.SelectMany(language => Regulars.ReadTable(Path.Combine(dataFolder, "talk", $"asked.{language}.tsv"))
            .Select(row => (row[0], language, row[1].ToLowerInvariant())))];
        plain.examples = examples = Learn(isThai: false);
        plain.thaiExamples = thaiExamples = Learn(isThai: true);

        Task<Examples> Learn(bool isThai) => Task.Run(() => new Examples([.. lines.Where(line => line.Line.Any(ThaiWords.IsThai) == isThai)
            .AsParallel().AsOrdered().Select(line => (line.Kind, (line.Line.All(char.IsAscii) ? plain : this).Example(line.Line, line.Language)))]));
    }

    private Ear(string dataFolder, Func<string, string> spell)
    {
        words = Regulars.ReadTable(Path.Combine(dataFolder, "talk", "words.tsv")).ToDictionary(row => row[0], row => Any(row[1].Split('|').Select(spell)));
        roles = [.. Regulars.ReadTable(Path.Combine(dataFolder, "talk", "roles.tsv"))
            .Select(row => (Enum.Parse<RoleCode>(row[0]), Any(row.Skip(1).Select(spell))))
            .OrderByDescending(role => role.Item2.ToString().Length)];
        cards = new Regex(string.Join('|', roles.Where(static role => role.Role != RoleCode.Zazovuda).Select(static role => role.Name)), RegexOptions.CultureInvariant);
        counts = new Regex($@"(?<![\d.,])\d{{1,2}}\s*(?:{words["Counted"]})", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);
        (vietnamese, english) = (Shorthand("short.tsv"), Shorthand("short.en.tsv"));
        thaiWords = new ThaiWords(Regulars.ReadTable(Path.Combine(dataFolder, "talk", "thai.tsv")));
        spelling = new Spelling(Regulars.ReadTable(Path.Combine(dataFolder, "talk", "roles.tsv")).Select(row => row[1]),
            new[] { "asked.en.tsv", "words.tsv", "short.en.tsv", "roles.tsv" }.SelectMany(file => Regulars.ReadTable(Path.Combine(dataFolder, "talk", file)).Select(static row => $"{row[0]} {row[1]}".ToLowerInvariant())));

        (Dictionary<string, string>, Regex) Shorthand(string file)
        {
            var meanings = Regulars.ReadTable(Path.Combine(dataFolder, "talk", file)).DistinctBy(row => spell(row[0])).ToDictionary(row => spell(row[0]), row => spell(row[1]));
            return (meanings, Any(meanings.Keys));
        }
    }

    /// <summary>
    /// What a line means to the players of a match, whose names are given seat by seat. "He" is whoever was named last,
    /// in the line itself or by <paramref name="latest"/> before it, and whoever has just told that he <paramref name="lookedAt">looked at somebody</paramref> goes on with what he saw. What could be any language is taken for the speaker's.
    /// </summary>
    public Remark Understand(string line, IReadOnlyList<string> names, int speaker, int latest = -1, string? language = null, int lookedAt = -1)
    {
        line = spelling.Correct(Dog.Replace(Nods.Replace(counts.Replace(Row.Replace(line, static row => CountsDown(row.Value) ? "" : row.Value), ""), ".").Replace('’', '\''), "หมาป่า"), names);
        var isVietnamese = plain is null || (LanguageOf(line, names) ?? language) == "vi";
        if (plain is not null && isVietnamese && line.All(char.IsAscii))
            return plain.Understand(line, names, speaker, latest, lookedAt: lookedAt);
        if (isVietnamese)
            line = InFull((names.Any(static name => name.EndsWith("Theo", StringComparison.Ordinal)) ? Follows.Replace(line, "nghe") : line).ToLowerInvariant(), vietnamese);
        else if (!line.Any(ThaiWords.IsThai))
            line = spelling.CorrectEnglish(Tricks.Replace(line, "trick"), names);
        var hasLooked = lookedAt >= 0;
        var thoughts = new List<Remark>();

        // "Ulf! Shall we take Gus?" is for Ulf, like "Ulf, shall we take Gus?"
        if (FindSeats(line.ToLowerInvariant(), names, speaker).FirstOrDefault((Seat: -1, At: -1, Length: 0)) is { At: 0, Length: var end } && Hail.Match(line, end, line.Length - end) is { Success: true } hail && hail.Index + hail.Length < line.Length)
            line = line[..end] + ',' + line[(hail.Index + hail.Length)..];
        var marked = new HashSet<Remark>();
        var joined = new List<(int One, int Other)>();
        foreach (var part in SplitThoughts(line, names, speaker))
        {
            foreach (var thought in UnderstandThought(part, names, speaker, latest, isAboutLatest: lookedAt >= 0 && lookedAt == latest))
            {
                // "I checked Percy. He is a Zazovuda"
                var told = hasLooked && thought is { Topic: Topic.Suspects or Topic.Trusts, Role: not RoleCode.Unknown } ? thought with { Topic = Topic.Found }
                    : thought is { Topic: Topic.Trusts, Seat: >= 0 } && thought.Seat == lookedAt ? thought with { Topic = Topic.Found, Role = RoleCode.Villager }
                    : thoughts.LastOrDefault() is { Seat: >= 0 } before && IsBare(part, names) ? Contrast(before, thought, words["Not"].IsMatch(part.ToLowerInvariant()))
                    : thought;
                latest = told.Seat >= 0 ? told.Seat : latest;

                // without its marks, the Vietnamese word for looking is the one for a wolf
                if (told is { Topic: Topic.Found, IsAlarming: false })
                    thoughts.RemoveAll(before => before.Topic == Topic.Suspects && before.Seat == told.Seat);
                thoughts.Add(told);

                // "Bram and Ada are the wolves"
                if (told is { Topic: Topic.Suspects or Topic.Trusts or Topic.CallsForVote or Topic.Found, Also: [] } && JoinedTo(told.Seat, part, names, speaker) is >= 0 and var other)
                    joined.Add((told.Seat, other));
                if (part.Contains('?'))
                    marked.Add(told);
            }

            // "Bram is clean, I checked him"; a Thai Seer is called "the one who looks"
            var looks = !part.Contains('?') && words["Looked"].IsMatch(cards.Replace(part.ToLowerInvariant(), SomeCard));
            if (looks && words["IHave"].IsMatch(part.ToLowerInvariant()) && thoughts.FindLastIndex(static thought => thought is { Topic: Topic.Trusts, Seat: >= 0 }) is >= 0 and var cleared && thoughts[cleared].Seat == latest)
                thoughts[cleared] = thoughts[cleared] with { Topic = Topic.Found, Role = thoughts[cleared].Role == RoleCode.Unknown ? RoleCode.Villager : thoughts[cleared].Role };
            lookedAt = looks ? latest : lookedAt;
            hasLooked |= looks;
        }

        foreach (var (one, other) in joined)
            if (thoughts.Find(thought => thought.Seat == one) is { } known && !thoughts.Exists(thought => thought.Seat == other))
                thoughts.Add(known with { Seat = other });

        // "Wen said she's the Witch, but Magnus was the Witch"
        if (thoughts is [{ Topic: Topic.Trusts or Topic.SmallTalk or Topic.Suspects, Seat: >= 0 } claimant, { Topic: Topic.Trusts, Role: not (RoleCode.Unknown or RoleCode.Villager) } holder, ..] && claimant.Seat != holder.Seat && roles.First(card => card.Role == holder.Role).Name.Count(line.ToLowerInvariant()) > 1)
            thoughts[0] = claimant with { Topic = Topic.Suspects, Role = RoleCode.Unknown };
        if (thoughts.Count < 2)
            return thoughts.FirstOrDefault(new Remark(Topic.SmallTalk));

        // what bears a question mark is asked before what only sounds like it
        var heaviest = thoughts.MaxBy(thought => marked.Contains(thought) ? Weight(thought) + 1 : thought is { Topic: Topic.Asks, Question: Question.None } ? 0 : Weight(thought))!;

        // "hello! is it always snowing here?" gets a greeting, if nothing better, and "nice hat! where is it from?" thanks
        if (heaviest is { Topic: Topic.Asks, Question: Question.None } && thoughts.Find(static thought => thought.Topic is Topic.Greets or Topic.Praises) is { } greeting)
            heaviest = greeting;
        var first = heaviest;
        if (first is { Topic: Topic.Asks, Seat: < 0 } && thoughts.LastOrDefault(static thought => thought.Seat >= 0) is { } named)
        {
            // whoever is named before the question is asked, unless it is about what was said of him, as "did you see that?" is
            var text = line.ToLowerInvariant();
            var called = FindSeats(text, names, speaker).FirstOrDefault((Seat: -1, At: -1, Length: 0));
            var isCalled = called.At == 0 && called.Length < text.Length && text[called.Length] == ',';
            first = first with { Seat = named.Seat, To = Math.Max(first.To, named.To), Question = named.IsAccusation && !isCalled && first.Question is Question.Seen or Question.Agreement ? Question.Opinion : first.Question };

            // "Bram, you accused me. Why?", "hi Bram! Why are you staring at me?"
            if (first.Question is Question.Why or Question.Meant && called.Seat >= 0 && (called.At == 0 || named.Topic == Topic.Greets) && words["You"].IsMatch(text[(called.At + called.Length)..]))
            {
                // and in "Bram, you voted for Ada. Why?" he is asked about her
                var other = FindSeats(text, names, speaker).Select(static found => found.Seat).FirstOrDefault(seat => seat != called.Seat, called.Seat);
                first = first with { Question = Question.Why, Seat = other, To = called.Seat, IsAboutAsker = other == called.Seat && words["Me"].IsMatch(text) };
            }
        }

        // in "Hob, you look nervous. Did you bite Olive?" it's still he who is asked
        if (first is { Topic: Topic.Asks, To: < 0, Seat: >= 0 } && FindSeats(line.ToLowerInvariant(), names, speaker).First() is { At: 0 } opening && opening.Seat != first.Seat && words["You"].IsMatch(line[opening.Length..].ToLowerInvariant()))
            first = first with { To = opening.Seat, Seat = first.Question == Question.Guilt ? opening.Seat : first.Seat };
        return first with { Also = [.. thoughts.Where(thought => thought != heaviest && Weight(thought) > 1)] };
    }

    private static string InFull(string text, (Dictionary<string, string> Meanings, Regex Words) shorthand) => shorthand.Words.Replace(text, word => shorthand.Meanings.GetValueOrDefault(word.Value, word.Value));

    /// <summary>A line of the examples, in which {a}, {b} and {n} stand for players, and {role} for a card.</summary>
    private string Example(string line, string language)
    {
        var text = Dog.Replace(line, "หมาป่า").Replace("{a}", Somebody).Replace("{b}", Somebody).Replace("{n}", Somebody).Replace("{role}", SomeCard);

        // only where a card is written short it doesn't stand as {role}
        return language == "vi" && InFull(text, vietnamese) is var full && full != text ? Signs(full) : thaiWords.Split(WithoutMarks(language == "en" ? InFull(text, english) : text));
    }

    /// <summary>
    /// What a line is, whoever and whichever card it names. Where that isn't clear, a name that only calls somebody is left out,
    /// as in "why did we lose, Bram?", and so is a little word before a question, as in "wait what happened last night".
    /// </summary>
    private (Remark Kind, float Share) Guess(string text, IReadOnlyList<(int Seat, int At, int Length)> seats)
    {
        var nameless = seats.OrderByDescending(seat => seat.At).Aggregate(text, (marked, seat) => marked[..seat.At] + Somebody + marked[(seat.At + seat.Length)..]);
        var line = Signs(plain is null ? nameless : InFull(nameless, english));
        var known = (text.Any(ThaiWords.IsThai) ? thaiExamples : examples).Result;
        var guess = known.Guess(line, Begins(line));

        // "Bram stop it" says "stop it" to Bram
        if (guess.Share < 1 && seats.Count == 1 && line.Trim() is ['@', ..] or [.., '@'] && line.Replace("@", "").Trim(' ', ',') is var said && !words["Trust"].IsMatch(said) && !words["Doubt"].IsMatch(said) && !words["Vote"].IsMatch(said) && known.Guess(said) is { Share: 1, Kind.Topic: not Topic.Asks } whole)
            return whole;
        if (guess.Share == 0 && Call.Replace(line, "$1") is var uncalled && uncalled != line)
            return known.Guess(uncalled, Begins(line));

        // "whom do you vote for then Bram" calls him, and doesn't speak of him
        if (guess.Kind.Topic != Topic.Asks && seats is [.., var last] && !text[(last.At + last.Length)..].Any(char.IsLetter) && CallsAt(text, last.At) && known.Guess(line.Remove(line.LastIndexOf('@'), 1)) is { Kind: { Topic: Topic.Asks, Question: not Question.None }, Share: > Sure } question)
            return question;
        if (guess.Kind.Topic == Topic.SmallTalk && words["Lead"].Match(line.TrimStart()) is { Success: true, Index: 0 } lead && line.TrimStart()[lead.Length..].Trim() is var rest && rest.Contains(' ') && known.Guess(rest, Begins(rest)) is { Kind.Topic: Topic.Asks, Share: > 0 } asked)
            return asked;

        // Thai questions bear no mark, but always a word that asks: what has none and isn't known is only an "oh dear"
        return guess is { Kind.Topic: Topic.Asks, Share: 0 } && line.Any(ThaiWords.IsThai) && !line.Contains('?') && !words["Asks"].IsMatch(line) ? (new Remark(Topic.SmallTalk), 0) : guess;

        // "Bram should we trust Ada" does, but "Bram is bad" doesn't
        bool Begins(string part) => words["Begins"].Match(part.TrimStart()) is { Success: true, Index: 0 }
            || (part.TrimStart().StartsWith('@') && words["Begins"].Match(part.TrimStart(' ', '@', ',')) is { Success: true, Index: 0 } called && called.Value.Contains(' '));
    }

    /// <summary>Whether a name at this place, the last word of a line, calls somebody.</summary>
    private bool CallsAt(string text, int at) => text[..at].TrimEnd() is var before && (before.EndsWith(',') || words["Before"].Matches(before).Any(end => end.Index + end.Length == before.Length));

    private string Signs(string text) => thaiWords.Split(WithoutMarks(cards.Replace(text, SomeCard)));

    private static bool IsOfVillage(RoleCode role) => role != default && RoleRule.Of(role).Gang == GangCode.Villager;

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
        && (!words["Filler"].Replace(words["Not"].Replace(WithoutNames(text.ToLowerInvariant(), names), ""), "").Any(char.IsLetter) || (plain?.IsBare(text, names) ?? false));

    /// <summary>Whether a line takes back what its speaker has said about himself, as "I lied" and "I'm not the Seer" do.</summary>
    public bool TakesBack(string line)
    {
        var text = line.ToLowerInvariant();
        return !text.Contains('?') && (words["Joked"].IsMatch(text) || (words["IAm"].Match(text) is { Success: true } self && text[(self.Index + self.Length)..] is var rest
            && words["Not"].Match(rest.TrimStart()) is { Success: true, Index: 0 } && cards.Match(rest) is { Success: true, Index: < LongestArticle }));
    }

    /// <summary>Whether a line speaks to somebody, and not only about him.</summary>
    public bool IsSpokenTo(string line) => words["You"].IsMatch(line.ToLowerInvariant());

    public bool AsksWho(string line) => words["Who"].IsMatch(line.ToLowerInvariant());

    public bool SaysYou(string line) => words["You"].IsMatch(InFull(line.ToLowerInvariant(), vietnamese)) || (plain?.SaysYou(line) ?? false);

    /// <summary>Whether a line goes on with what was said before, as "and what is Nell?" does.</summary>
    public bool GoesOn(string line) => words["Onwards"].Match(line.TrimStart().ToLowerInvariant()) is { Success: true, Index: 0 };

    /// <summary>Whether a line only passes the last question on, as "and you, Nell?" and "and Nell?" do.</summary>
    public bool AsksAgain(string line, IReadOnlyList<string> names)
    {
        var text = InFull(WithoutNames(line.ToLowerInvariant(), [.. names, .. names.Select(static name => name.Split(' ')[^1])]), vietnamese);
        return text.Replace(" ", "") == "and?" || (words["Again"].IsMatch(text) && !words["Again"].Replace(text, "").Any(char.IsLetter)) || (plain?.AsksAgain(line, names) ?? false);
    }

    /// <summary>Whether numbers name nobody, as in "3 2 1 vote!".</summary>
    private static bool CountsDown(string row)
    {
        int[] numbers = [.. Regex.Matches(row, @"\d+").Select(static number => int.Parse(number.Value, CultureInfo.InvariantCulture))];
        return numbers.Zip(numbers.Skip(1)).All(static pair => pair.First == pair.Second + 1);
    }

    /// <summary>Each thought of a line, but "hi Isolde! This is Minh, my friend" is a greeting from end to end.</summary>
    private IEnumerable<string> SplitThoughts(string line, IReadOnlyList<string> names, int speaker)
    {
        string[] thoughts = [.. Thoughts.Split(line).Where(static part => part.Any(char.IsLetterOrDigit))];
        return thoughts.Length > 1 && !line.Contains('?') && IsPolite(Heard(line, names, speaker)) && !words["Doubt"].IsMatch(line.ToLowerInvariant()) && !words["Vote"].IsMatch(line.ToLowerInvariant()) && !roles.Any(role => role.Name.IsMatch(line.ToLowerInvariant()))
            ? [line] : thoughts.SelectMany(part => SplitClauses(part, names, speaker));
    }

    private static bool IsPolite((Remark Kind, float Share) heard) => heard is ({ Topic: Topic.Greets or Topic.Thanks or Topic.Apologises or Topic.Wishes or Topic.Leaves }, > Sure);

    private (Remark Kind, float Share) Heard(string part, IReadOnlyList<string> names, int speaker) =>
        Guess(part.ToLowerInvariant(), [.. FindSeats(part.ToLowerInvariant(), names, speaker)]);

    /// <summary>"Percy lies, the only Witch is Olive" says two things, and so does "Percy lies, did you see him smile?"; "Percy, you lie" says one.</summary>
    private IEnumerable<string> SplitClauses(string thought, IReadOnlyList<string> names, int speaker)
    {
        // "Bram is good Ada is bad"
        var text = thought.ToLowerInvariant();
        if (text.Length == thought.Length && FindSeats(text, names, speaker).ToArray() is [var one, var other] && !text[one.At..other.At].Contains(", ") && EndsInVerdict(text[(one.At + one.Length)..other.At]) && EndsInVerdict(text[(other.At + other.Length)..]))
            return [thought[..other.At], thought[other.At..]];
        string[] clauses = thought.Split(", ");

        // "we're losing, aren't we" is one thought, too
        if (clauses.Length < 2 || clauses.Any(clause => clause.Trim().Count(' ') is var blanks && (blanks == 0 || (blanks == 1 && !IsNamed(clause.ToLowerInvariant(), names)))) || (IsBare(clauses[0], names) && !words["Not"].IsMatch(clauses[0].ToLowerInvariant())))
            return [thought];
        var whole = Heard(thought, names, speaker);
        return IsPolite(whole) || (whole is ({ Topic: Topic.Found }, > Sure) && FindSeats(thought.ToLowerInvariant(), names, speaker).Count() < 2) || (whole is ({ Topic: Topic.Asks }, > 0) && (Asks(clauses[0]) || !(words["Doubt"].IsMatch(clauses[0]) || words["Vote"].IsMatch(clauses[0])))) ? [thought] : clauses;

        bool Asks(string part) => part.Contains('?') || Heard(part, names, speaker).Kind.Topic == Topic.Asks;
    }

    /// <summary>Who is named along with somebody, as in "Bram and Ada"; else -1.</summary>
    private int JoinedTo(int seat, string part, IReadOnlyList<string> names, int speaker)
    {
        var text = part.ToLowerInvariant();
        return FindSeats(text, names, speaker).Take(2).ToArray() is [var one, var other] && one.Seat == seat && text[(one.At + one.Length)..other.At].Trim() is var between && (between == "+" || (words["And"].Match(between) is { Success: true, Index: 0 } and && and.Length == between.Length)) ? other.Seat : -1;
    }

    /// <summary>Whether somebody is called good or bad at the end.</summary>
    private bool EndsInVerdict(string text) => words["Trust"].Matches(text).Concat(words["Doubt"].Matches(text)).Any(word => word.Index + word.Length == text.TrimEnd(' ', '.', '!').Length);

    /// <summary>What a line is answered for, when it says several things.</summary>
    private static int Weight(Remark remark) => remark switch
    {
        { Question: Question.Help } => 4,
        { Question: Question.Silence } => 5,
        { Topic: Topic.Found } or { Question: Question.Health } => 5,
        { Topic: Topic.Asks, Question: Question.None or Question.Suspect } => 6,
        { Topic: Topic.Asks } => 7,
        { Topic: Topic.Suspects or Topic.CallsForVote or Topic.SameSide or Topic.OtherSides } => 4,
        { Topic: Topic.Claims or Topic.Trusts } => 3,
        { Topic: Topic.SmallTalk } => 0,
        _ => 1,
    };

    private IEnumerable<Remark> UnderstandThought(string line, IReadOnlyList<string> names, int speaker, int latest, bool isAboutLatest)
    {
        var text = line.ToLowerInvariant();
        if (!text.Contains('?') && words["Begins"].Match(text) is not { Success: true, Index: 0 } && ClaimIn(text, names, speaker) is { } claim
            && Guess(text, [.. FindSeats(text, names, speaker)]) is not ({ Question: Question.Opinion }, > Sure))
        {
            yield return new Remark(Topic.Claims, Role: claim.Role);

            // "Bram, who are you, I'm a Villager"
            if (claim.Before.TrimEnd().EndsWith(',') && Guess(claim.Before, [.. FindSeats(claim.Before, names, speaker)]) is ({ Topic: Topic.Asks }, > 0))
            {
                yield return UnderstandClause(claim.Before, names, speaker, latest, isAboutLatest);
                yield break;
            }

            // "I'm the Witch, what do I do now"
            if (Guess(text, [.. FindSeats(text, names, speaker)]).Kind is { Question: Question.Help or Question.Meaning or Question.Self or Question.Why or Question.Outcome or Question.Ending })
            {
                yield return UnderstandClause(text, names, speaker, latest, isAboutLatest);
                yield break;
            }

            // "I'm the Witch, whom shall I poison"
            if (FindSeat(claim.Remainder, names, speaker) >= 0 || (latest >= 0 && words["Pronoun"].IsMatch(claim.Remainder)) || Guess(claim.Remainder, []).Kind is { Question: Question.Suspect or Question.Trust or Question.Vote })
                yield return UnderstandClause(claim.Remainder, names, speaker, latest, isAboutLatest);
        }
        else
        {
            yield return UnderstandClause(text, names, speaker, latest, isAboutLatest);
        }
    }

    /// <summary>The role that somebody says he has, and what he says before and after it; null when he says nothing of the kind.</summary>
    private (RoleCode Role, string Before, string Remainder)? ClaimIn(string text, IReadOnlyList<string> names, int speaker)
    {
        // "I bit somebody last night" says it, too
        if (words["Bit"].Match(text) is { Success: true } bite && FindSeat(text, names, speaker) < 0 && !words["Who"].IsMatch(text))
            return (RoleCode.Zazovuda, text[..bite.Index], text[(bite.Index + bite.Length)..]);

        // Thai and Vietnamese players leave the verb out, as in "me Witch, I saved Bram"
        if (words["Me"].Match(text.TrimStart()) is { Success: true, Index: 0 } me && text.TrimStart()[me.Length..].TrimStart() is var said && roles.Select(role => (role.Role, Name: role.Name.Match(said))).FirstOrDefault(role => role.Name is { Success: true, Index: 0 }) is { Name: not null } card)
            return Asks(said[card.Name.Length..]) ? null : (card.Role, "", said[card.Name.Length..]);

        // "if I were a wolf", a Thai "one of us is a wolf" and "I'm the one who found the wolf" claim nothing
        if (words["IAm"].Matches(text).LastOrDefault() is not { } self || words["If"].Matches(text[..self.Index]).Any(condition => condition.Index + condition.Length == text[..self.Index].TrimEnd().Length))
            return null;
        var rest = text[(self.Index + self.Length)..];
        var (role, name) = roles.Select(role => (role.Role, Name: role.Name.Match(rest))).Where(role => role.Name.Success).OrderBy(role => role.Name.Index).ThenByDescending(role => role.Name.Length).FirstOrDefault();
        return name is null || name.Index > LongestArticle || Asks(rest[(name.Index + name.Length)..]) || words["Not"].IsMatch(rest[..name.Index]) || words["Doer"].IsMatch(rest[..name.Index]) || FindSeat(rest[..name.Index], names, speaker) >= 0 ? null
            : (role, text[..self.Index], rest[(name.Index + name.Length)..]);

        // "am I a wolf?" ends in a little word
        bool Asks(string remainder) => words["Whether"].Match(remainder.TrimStart()) is { Success: true, Index: 0 };
    }

    private Remark UnderstandClause(string text, IReadOnlyList<string> names, int speaker, int latest, bool isAboutLatest)
    {
        (int Seat, int At, int Length)[] seats = [.. FindSeats(text, names, speaker)];
        var seat = seats.Length > 0 ? seats[0].Seat : -1;
        var role = roles.FirstOrDefault(role => role.Name.IsMatch(text)).Role;
        bool Has(string kind) => words[kind].IsMatch(text);

        // "Nell?" asks her for her opinion
        if (seats is [var (named, at, length)] && !text.Remove(at, length).Any(char.IsLetter))
            return text.Contains('?') ? new Remark(Topic.Asks, named) { Question = Question.Suspect } : new Remark(Topic.SmallTalk, named);

        // "I checked Bram", and then "wolf"
        if (isAboutLatest && seats.Length == 0 && latest != speaker && !text.Contains('?') && (role != default || Has("Evil") || Has("Trust")) && !words["Filler"].Replace(words["Pronoun"].Replace(words["Not"].Replace(words["Evil"].Replace(words["Trust"].Replace(roles.Aggregate(text, (rest, known) => known.Name.Replace(rest, "")), ""), ""), ""), ""), "").Any(char.IsLetter))
            return new Remark(Topic.Found, latest, role != default && !Has("Not") ? role : Has("Not") != (Has("Evil") || role == RoleCode.Zazovuda) ? RoleCode.Zazovuda : RoleCode.Villager);

        var (heard, share) = Guess(text, seats);
        if (heard.Topic == Topic.Pleads && (seat < 0 || (share > Sure && Has("Me"))))
            return new Remark(Topic.Asks, speaker) { Question = Question.Opinion, IsAboutAsker = true, To = seats is [{ At: 0 }, ..] ? seat : -1 };

        // "so Bram claims Seer" asks nothing
        if (heard.Topic == Topic.Asks && seats.Length > 0 && !text.Contains('?') && words["Says"].Match(text[(seats[0].At + seats[0].Length)..].TrimStart()) is { Success: true, Index: 0 } && !words["Lead"].Replace(text[..seats[0].At], "").Any(char.IsLetter))
            return new Remark(Topic.SmallTalk, seat);
        if (heard.Topic == Topic.Asks || (ChoiceIn(text, seats, speaker) is { } choice && (choice.One == speaker || choice.Two == speaker)))
        {
            // "is he lying?", "who voted for him?", "what was he?"
            var question = UnderstandQuestion(heard.Question, text, seats, role, speaker);
            var isAboutHim = question is { Seat: < 0, IsAboutAsker: false, Question: Question.Opinion or Question.Guilt or Question.OwnRole or Question.Voters or Question.Living or Question.Card } && latest >= 0 && latest != speaker && Has("Pronoun");
            return !isAboutHim ? question : question with
            {
                Seat = latest,
                Question = question.Question switch
                {
                    Question.Guilt => Question.Opinion,
                    Question.OwnRole => Question.Card,
                    var known => known,
                },
            };
        }

        // "me Witch" claims it, too
        if (heard.Topic == Topic.Claims && role != default && seat < 0 && !Has("Not"))
            return new Remark(Topic.Claims, Role: role);
        if (seats.Length == 2 && ChoiceIn(text, seats, speaker) is not null && !Has("Trust"))
            return new Remark(Topic.Suspects, seat) { Also = [new Remark(Topic.Suspects, seats[1].Seat)] };
        if (seats.Length > 1 && (Has("SameSide") || Has("OtherSides")))
            return new Remark(Has("SameSide") && !IsDenied(text, "SameSide", names) ? Topic.SameSide : Topic.OtherSides, seat) { Other = seats[1].Seat };

        // "Agatha, I told you, Ravi is the wolf" tells her about him, and so do "Agatha its not Ravi", "Agatha I trust Ravi" and "hey Agatha Ravi is good"
        if (seats is [var called, var told, ..] && Begins(called, text) && text[(called.At + called.Length)..told.At] is var between
            && (words["ItIsNot"].IsMatch(between) || words["Me"].Match(between.TrimStart()) is { Success: true, Index: 0 } || words["Forbids"].Match(between.TrimStart()) is { Success: true, Index: 0 }
                || (text[(told.At + told.Length)..].Any(char.IsLetter) && (between.StartsWith(',') || between.Trim() == "" || words["Tells"].IsMatch(between) || words["Leave"].Match(between.TrimStart()) is { Success: true, Index: 0 }))))
            (seat, seats) = (told.Seat, seats[1..]);

        // "Vera he was so quiet all day" tells her about somebody else; in Thai, it speaks of Vera
        if (seats is [{ At: 0 } listener] && latest >= 0 && latest != listener.Seat && latest != speaker && !text.Any(ThaiWords.IsThai) && words["Pronoun"].Match(text[listener.Length..].TrimStart(' ', ',')) is { Success: true, Index: 0 })
            (seat, seats) = (latest, []);

        // in "does the Witch still have her potion" she is the Witch, and in "I checked Bram, clean" it is he who is clean
        seat = seat < 0 && latest != speaker && (Has("Pronoun") || (isAboutLatest && heard.Topic is Topic.Trusts or Topic.Suspects or Topic.Found)) && (role == default || words["Pronoun"].Match(text).Index < roles.First(known => known.Role == role).Name.Match(text).Index) ? latest : seat;
        if (seat < 0 || heard.Topic is Topic.Greets or Topic.Thanks or Topic.Apologises or Topic.Praises or Topic.Wishes or Topic.Moans or Topic.Leaves or Topic.Insults)
        {
            return new Remark(heard.Topic is Topic.Suspects or Topic.Trusts or Topic.CallsForVote or Topic.Found or Topic.Claims or Topic.SameSide or Topic.OtherSides ? Topic.SmallTalk : heard.Topic, seat)
            {
                OfYou = seat < 0 && heard.Topic is Topic.Suspects or Topic.CallsForVote && Has("You") ? heard.Topic : null,
            };
        }

        // "I'll vote with you, Bram" is nothing against him
        if (seats is [var friend] && !(heard.Topic == Topic.Suspects && share > Sure) && words["WithYou"].Matches(text).Any(with => friend.At == 0 || text[..friend.At].TrimEnd(' ', ',').Length == with.Index + with.Length))
            return new Remark(Topic.Trusts, seat);

        // "Bram I think we can win this" is said to Bram, and not of him
        if (share < 1 && heard.Topic is Topic.Suspects or Topic.CallsForVote && seats is [{ At: 0 } spoken] && Myself.IsMatch(text[spoken.Length..]) && !Has("You") && !Has("Doubt") && !Has("Vote") && !Has("Pronoun"))
            return new Remark(Topic.SmallTalk, seat);

        // "Bram says he's the Seer" takes no side, and neither does "Bram said Ada was good"
        var subject = seats.Length > 0 ? seats[0].At + seats[0].Length : words["Pronoun"].Match(text) is { Success: true } he ? he.Index + he.Length : text.Length;
        if (words["Says"].Match(text[subject..].TrimStart()) is { Success: true, Index: 0 } && !(heard.Topic == Topic.Suspects && share > Sure) && (seats.Length > 1 || IsOfVillage(role) || Has("Pronoun")))
            return new Remark(Topic.SmallTalk, seat);

        // "it's not me and not Bram, so it's Ada"
        if (seats is [var cleared, var left] && IsDenied(text, cleared.At, names) && text[(cleared.At + cleared.Length)..left.At] is var then && then.Any(char.IsLetter) && !words["Not"].IsMatch(then) && !words["Filler"].Replace(then, "").Any(char.IsLetter))
            return new Remark(Topic.Suspects, left.Seat) { Also = [new Remark(Topic.Trusts, cleared.Seat)] };

        if (share > Sure && seats.Length < 2 && (role == default || heard.Topic == Topic.SmallTalk || ((heard.Topic == Topic.Trusts || (heard.Topic == Topic.Suspects && Has("Not"))) && !IsOfVillage(role))) && (heard.Topic == Topic.Trusts || !Has("Not") || share >= 1 || text.Any(ThaiWords.IsThai)) && heard.Topic is Topic.Suspects or Topic.Trusts or Topic.CallsForVote or Topic.SmallTalk)
            return new Remark(heard.Topic, seat, heard.Topic == Topic.Suspects && role != default ? role : RoleCode.Unknown);

        // "I checked Bram, clean": without its marks, the Vietnamese word for looking is the one for a wolf
        if (heard.Topic == Topic.Found && share > Sure && role is default(RoleCode) or RoleCode.Villager && seats.Length == 1 && words["Looked"].Match(text) is { Success: true } glance)
        {
            int[] evils = [.. words["Evil"].Matches(text).Select(static word => word.Index).Where(at => at != glance.Index)];
            if (evils.Length > 0 || role != default || Has("Trust"))
                return new Remark(Topic.Found, seat, evils.Any(at => !IsDenied(text, at, names)) ? RoleCode.Zazovuda : RoleCode.Villager);
        }

        // whom to vote for, and who lies, matters more than the card that is named along with it
        if (Has("Vote") && (heard.Topic != Topic.Suspects || (seats is [{ At: 0 }, _, ..] && text[seats[0].Length..].StartsWith(','))))
        {
            // "don't vote Bram vote Ada"
            if (seats is [var former, var latter] && words["Vote"].Matches(text) is [var no, var yes] && IsDenied(text, no.Index, names) && !IsDenied(text, yes.Index, names) && yes.Index > former.At)
                return new Remark(Topic.CallsForVote, latter.Seat) { Also = [new Remark(Topic.Trusts, former.Seat)] };

            // "Bram, vote for Ada", "I follow Bram, vote Ada"
            var vote = words["Vote"].Match(text).Index;
            var target = seats.Length > 1 && seats.FirstOrDefault(found => found.At > vote) is { At: > 0 } meant ? meant.Seat : seat;
            return new Remark(IsDenied(text, "Vote", names) ? Topic.Trusts : Topic.CallsForVote, target);
        }

        if (Has("Doubt") && (role == default || IsOfVillage(role)))
            return new Remark(IsDenied(text, "Doubt", names) ? Topic.Trusts : Topic.Suspects, seat);

        // "Bram voted for the Seer" and "Witch, poison Bram" speak against him
        if (role != default && IsOfVillage(role) && !IsCalled() && ((heard.Topic == Topic.Suspects && Has("Voted")) || (heard.Topic is Topic.Suspects or Topic.CallsForVote && share > Sure)))
            return new Remark(Topic.Suspects, seat);
        if (role != default)
        {
            // "Seer, check Bram tonight" calls the Seer
            var card = roles.First(known => known.Role == role).Name.Match(text);
            if (card.Index == 0 && heard.Topic == Topic.SmallTalk && share > 0)
                return new Remark(Topic.SmallTalk, seat);
            if (IsDenied(text, card.Index, names))
                return IsOfVillage(role) ? new Remark(Topic.Suspects, seat) : Cleared();
            // "2 is a Zazovuda" is an opinion, unless one has looked. Without its marks, a Vietnamese wolf looks like that word.
            return new Remark((heard.Topic == Topic.Found && share > Sure) || words["Looked"].Matches(text).Any(look => (look.Index < card.Index || look.Index >= card.Index + card.Length) && !IsDenied(text, look.Index, names)) ? Topic.Found : RoleRule.Kills(RoleRule.Of(role).Gang) ? Topic.Suspects : Topic.Trusts, seat, role);
        }

        if (Has("Trust") && !IsDenied(text, "Trust", names))
            return Cleared();
        return new Remark(Has("Trust") ? Topic.Suspects
            : seats.Length > 0 && IsDenied(text, seats[0].At, names) ? Topic.Trusts
            : heard.Topic is Topic.Suspects or Topic.Trusts or Topic.CallsForVote ? heard.Topic : Topic.SmallTalk, seat);

        // "Bram is the Witch" says who he is
        bool IsCalled() => seats is [var holder] && roles.First(known => known.Role == role).Name.Match(text).Index is var at && at > holder.At + holder.Length && !words["Filler"].Replace(text[(holder.At + holder.Length)..at], "").Any(char.IsLetter);

        // "checked Bram, clean" tells what a look has shown
        Remark Cleared() => heard.Topic == Topic.Found && share > Sure ? new Remark(Topic.Found, seat, RoleCode.Villager) : new Remark(Topic.Trusts, seat);
    }

    /// <summary>The two between whom somebody lets choose, as in "me or Hilda?" or, if it <paramref name="isBetween"/> them, "me and Hilda"; null when there aren't two.</summary>
    private (int One, int Two)? ChoiceIn(string text, (int Seat, int At, int Length)[] seats, int speaker, bool isBetween = false)
    {
        // "Ned and Bodil, who is lying?"
        if (seats is [var (former, from, _), var (latter, to, _)] && words["And"].Matches(text[from..to]).Any(and => from + and.Index + and.Length == text[..to].TrimEnd().Length)
            && words["Who"].Match(text[to..]).Success && (words["Doubt"].IsMatch(text[to..]) || words["Trust"].IsMatch(text[to..])))
            return (former, latter);
        foreach (System.Text.RegularExpressions.Match or in words["Or"].Matches(text).Concat(isBetween ? words["And"].Matches(text) : []))
        {
            var (before, after) = (text[..or.Index].TrimEnd(), text[(or.Index + or.Length)..].TrimStart());

            // "is it just me or is Bram acting odd?"
            if (words["OnlyMe"].Matches(before).Any(me => me.Index + me.Length == before.Length))
                continue;
            var one = words["Me"].Matches(before).Any(me => me.Index + me.Length == before.Length) ? speaker : seats.LastOrDefault(found => found.At < or.Index, (Seat: -1, At: 0, Length: 0)).Seat;
            var two = words["Me"].Match(after) is { Success: true, Index: 0 } ? speaker : seats.FirstOrDefault(found => found.At > or.Index, (Seat: -1, At: 0, Length: 0)).Seat;
            if (one >= 0 && two >= 0 && one != two)
                return (one, two);
        }

        return null;
    }

    /// <summary>Whether a line begins with somebody's name, or has only a little word such as "hey" before it.</summary>
    private bool Begins((int Seat, int At, int Length) named, string text) =>
        named.At == 0 || (words["Lead"].Match(text) is { Success: true, Index: 0 } lead && lead.Length == text[..named.At].TrimEnd(' ', ',').Length);

    private bool IsDenied(string text, string kind, IReadOnlyList<string> names) => words[kind].Matches(text).All(word => IsDenied(text, word.Index, names));

    /// <summary>Whether a "not" stands right before a place, with nothing between them but names and little words.</summary>
    private bool IsDenied(string text, int at, IReadOnlyList<string> names) =>
        words["Not"].Matches(text[..at]).LastOrDefault() is { } not

        // "no, Bram is wrong" and "no Bram is good" object to somebody else
        && text[(not.Index + not.Length)..at] is not [',', ..] && !(not.Value == "no" && IsNamed(text[(not.Index + not.Length)..at], names))
        && !words["Filler"].Replace(WithoutNames(text[(not.Index + not.Length)..at], names), "").Any(rest => char.IsLetter(rest) || rest == ',');

    private Remark UnderstandQuestion(Question question, string text, (int Seat, int At, int Length)[] seats, RoleCode role, int speaker)
    {
        var seat = seats.Length > 0 ? seats[0].Seat : -1;

        // "who do you believe, me or Hilda?"
        var isBetween = question is Question.WhichToTrust or Question.WhichToDoubt;
        if ((ChoiceIn(text, seats, speaker, isBetween) ?? (isBetween && seats is [var one, var other] ? (one.Seat, other.Seat) : null)) is var (first, second))
        {
            var doubts = question is Question.WhichToDoubt or Question.Suspect or Question.Vote or Question.Guilt;
            return new Remark(Topic.Asks, first) { Other = second, Question = doubts ? Question.WhichToDoubt : Question.WhichToTrust, To = seats is [{ At: 0 }, ..] && seat != first && seat != second ? seat : -1 };
        }

        question = question switch
        {
            // "are you the Witch?", "are you a killer?", "who is the killer?", "Seer, what did you see?"
            Question.Guilt when IsOfVillage(role) => Question.OwnRole,
            Question.OwnRole when role != default && !IsOfVillage(role) => Question.Guilt,
            Question.Killers when IsOfVillage(role) => Question.WhoHasRole,
            Question.Power when role != default && seat < 0 && !words["You"].IsMatch(text) => Question.None,
            Question.None or Question.Voters or Question.Vote or Question.Suspect or Question.WhoDied when words["YourVote"].IsMatch(text) => Question.Ballot,
            Question.None or Question.Opinion or Question.Agreement when words["Sure"].IsMatch(text) => Question.Why,
            Question.OwnRole or Question.Help when words["MyRole"].IsMatch(text) => Question.None,
            Question.None or Question.Opinion or Question.Voters or Question.WhoDied when words["BitMe"].IsMatch(text) => Question.Killers,
            Question.Help or Question.Voting or Question.None or Question.Time when words["Dead"].IsMatch(text) => Question.Afterlife,
            Question.Meant when seats is [{ At: > 0 } quoted] && !text.Any(ThaiWords.IsThai) && text[(quoted.At + quoted.Length)..].Any(char.IsLetter) => Question.None,
            Question.Trust or Question.WhichToTrust when role != default && role != RoleCode.Villager && IsOfVillage(role) && seat < 0 && !words["Trust"].IsMatch(text) => Question.WhoHasRole,
            Question.WhoHasRole when role == default => Question.OwnRole,
            Question.WhoHasRole when role == RoleCode.Villager => Question.Trust,
            Question.Dealt when role == default => Question.Meaning,
            Question.WhoHasRole when !IsOfVillage(role) => Question.Killers,
            Question.Count when IsOfVillage(role) => role == RoleCode.Villager ? Question.Players : Question.Dealt,
            Question.Living when role != default && role != RoleCode.Villager && seat < 0 => Question.Card,
            Question.WhoHasRole when seat >= 0 && words["You"].IsMatch(text) => Question.OwnRole,
            Question.Seen when role != default && seat < 0 => Question.Finding,
            Question.Trust when words["Not"].IsMatch(text) && words["Trust"].IsMatch(text) && !words["Doubt"].IsMatch(text) => Question.Suspect,
            Question.WhichToTrust => Question.Trust,
            Question.WhichToDoubt => Question.Suspect,
            _ => question,
        };

        // "Nell, do you trust Hob?" is for Nell, and about Hob; "Nell, do you trust me?" is about the asker, and "do you agree with Nell?" is about her
        if (seats.Length > 0 && !(seats.Length == 2 && seats[0].At == 0 && text[seats[0].Length..].StartsWith(',')) && !text[(seats[^1].At + seats[^1].Length)..].Any(char.IsLetterOrDigit) && (CallsAt(text, seats[^1].At) || (seats is [{ At: > 0 } about, var caller] && text[(about.At + about.Length)..caller.At].Trim().Length == 0)))
        {
            // "what now, Nell?" isn't about her
            if (seats is [var nell] && question is Question.Opinion or Question.None && Guess(text.Remove(nell.At, nell.Length), []).Kind is { Topic: Topic.Asks, Question: not Question.None } plain)
                question = plain.Question == Question.Opinion && !words["Me"].IsMatch(text) ? Question.Suspect : plain.Question;

            // "why did you vote for Hob, Nell?" calls her as "Nell, why did you vote for Hob?" does
            seats = [seats[^1] with { At = 0 }, .. seats[..^1]];
            seat = seats[0].Seat;
        }

        // so does "hey Hob, why me?"
        var isCalled = seats is [var caught, ..] && Begins(caught, text);

        // "can you vouch for Bram?", but not "who do you trust Bram"
        if (question == Question.Trust && seats.Length > (isCalled ? 1 : 0) && !(words["Who"].IsMatch(text) && words["You"].IsMatch(text)))
            question = Question.Opinion;

        // "who's with me voting Bram?" asks for votes, not for a name
        if (question is Question.Vote or Question.Voters && !isCalled && seats.Length == 1 && words["WithMe"].IsMatch(text))
            return new Remark(Topic.CallsForVote, seat);
        var asked = seats.Length > 1 && (isCalled || text[..seats[1].At].Contains(',')) ? seat : -1;

        // "Petra, why didn't you vote for Wen?"
        if (question == Question.Why && words["WhyNot"].IsMatch(text))
            question = Question.WhyNot;

        // "Ulf, why did you lie about being the Witch?"
        else if (question == Question.Why && words["Lied"].IsMatch(text) && words["You"].IsMatch(text))
            (question, seats) = (Question.WhyLied, seats.Length > 1 ? seats[..1] : seats);

        // "Ulf, why didn't you save Cornelius?"
        else if (question == Question.Why && words["NotSaved"].IsMatch(text))
            question = Question.WhyNotSaved;

        // "Percy, why do you believe Midge?"
        var isAboutTrust = question == Question.Why && (words["Defends"].IsMatch(text) || (words["Trust"].IsMatch(text) && !words["Not"].IsMatch(text) && !words["Doubt"].IsMatch(text)));

        // "Percy, what did Midge say?"
        if (isCalled && seats.Length > 1 && question is Question.Meant or Question.Seen)
            question = Question.Finding;
        var isAboutAsker = words["Me"].IsMatch(text) && (seats.Length == 0 || (isCalled && seats.Length == 1));

        // "Bram, you've been quiet, what do you think?"
        if (question == Question.Opinion && isCalled && seats.Length == 1 && !isAboutAsker && words["YouThink"].IsMatch(text))
            question = Question.Suspect;

        // "Bram, is that true?", "Isolde, nice teeth... should we worry?"
        else if (question == Question.Opinion && isCalled && seats is [{ Length: var end }] && !isAboutAsker && end < text.Length && text[end] == ',')
            question = Question.Guilt;

        // "did Bram vote for me?", "did Bram vote for Ada?"
        if (question == Question.Voters && seats is [{ At: > 0 } voter] && words["Me"].IsMatch(text[(voter.At + voter.Length)..]))
            return new Remark(Topic.Asks, speaker) { Question = question, Other = voter.Seat };
        if (question == Question.Voters && !isCalled && seats is [var hand, var target] && words["Voted"].IsMatch(text[(hand.At + hand.Length)..target.At]))
            return new Remark(Topic.Asks, target.Seat) { Question = question, Other = hand.Seat };

        // "Bram, did you vote for Ada?"
        if (question == Question.Voters && isCalled && seats.Length == 2 && words["You"].IsMatch(text))
            return new Remark(Topic.Asks, seat) { Question = Question.Ballot, To = seat };

        // "who did Bram vote for?" is for Bram
        if (question == Question.Voters && seats is [var elector] && words["Voted"].IsMatch(text[(elector.At + elector.Length)..]))
            (question, asked) = (Question.Ballot, seat);
        else if (isAboutAsker && question is Question.Opinion or Question.Voters or Question.Living)
            (asked, seat) = (seat, speaker);
        else if (seats.Length == 1 && (question == Question.Agreement ? !words["And"].IsMatch(text[..seats[0].At]) : isCalled && question is Question.Why or Question.Proof or Question.WhyLied or Question.WhyNot or Question.WhyNotSaved or Question.WhoHasRole or Question.OtherSuspect or Question.WhoDied or Question.Protected or Question.Finding))
            (asked, seat) = (seat, question == Question.Why ? seat : -1);
        else if (asked >= 0)
            seat = seats[1].Seat;
        return new Remark(Topic.Asks, seat, role != default && question is Question.WhoHasRole or Question.Dealt or Question.Card or Question.Meaning ? role : RoleCode.Unknown) { Question = question, To = asked, IsAboutAsker = isAboutAsker, IsAboutTrust = isAboutTrust, IsAboutVerdict = question == Question.Card && seat < 0 && (words["Vote"].IsMatch(text) || words["Voted"].IsMatch(text)) };
    }

    /// <summary>Whether somebody says that he has looked at a card.</summary>
    public bool TellsLook(string line) => !line.Contains('?') && words["Looked"].IsMatch(line.ToLowerInvariant()) && words["IHave"].IsMatch(line.ToLowerInvariant());

    /// <summary>Whether a line is only a noise, such as "ok" or "haha", to which nobody answers.</summary>
    public bool IsNoise(string line) =>
        !line.Any(char.IsLetterOrDigit) || words["Noise"].Match(line.Trim().ToLowerInvariant()) is { Success: true, Index: 0 } noise && noise.Length >= line.Trim(' ', '.', '!').Length;

    /// <summary>The language of a line; null when it could be any, as "can so 3" could: Vietnamese is often written without its marks.</summary>
    public string? LanguageOf(string line, IReadOnlyList<string> names)
    {
        var text = WithoutNames(line.ToLowerInvariant(), names);
        var vietnamese = words["Vietnamese"].Count(text);

        // "vote Bram" is what everybody writes
        var english = words["English"].Matches(text).Any(word => !words["Borrowed"].IsMatch(word.Value)) ? words["English"].Count(text) : 0;
        return text.Any(letter => letter is >= '\u0E00' and <= '\u0E7F') ? "th"
            : text.Any(letter => letter is 'ă' or 'đ' or 'ơ' or 'ư' or (>= '\u1EA0' and <= '\u1EF9')) || (vietnamese > english && (vietnamese > 1 || !text.All(char.IsAscii)))
                || (english == 0 && text.Any(static letter => letter is >= 'à' and <= 'ý')) ? "vi"
            : english > vietnamese ? "en"
            : null;
    }

    private bool IsNamed(string text, IReadOnlyList<string> names) => WithoutNames(text, names) != text.Trim(' ', ',', '.', '!', ':');

    private string WithoutNames(string text, IReadOnlyList<string> names) =>
        names.Where(static name => name.Length > 1).Aggregate(text, (rest, name) => WordsFor(name).Replace(rest, " ")).Trim(' ', ',', '.', '!', ':');

    /// <summary>By which words a player is called. "Brother Jonas" is Jonas, too, and "Captain Olive" also Captain.</summary>
    private Regex WordsFor(string name) => nameWords.GetOrAdd(name, name => Any([name, name.Split(' ')[^1], .. name.Split(' ') is [var rank, _] && words["Ranks"].IsMatch(rank.ToLowerInvariant()) ? [rank] : Array.Empty<string>(), .. Plainly(name)]));

    /// <summary>The first player whom a line names, by seat number or by name; -1 when it names nobody but the speaker.</summary>
    private int FindSeat(string text, IReadOnlyList<string> names, int speaker) => FindSeats(text, names, speaker).Select(found => found.Seat).FirstOrDefault(-1);

    /// <summary>All players whom a line names, in its order.</summary>
    private IEnumerable<(int Seat, int At, int Length)> FindSeats(string text, IReadOnlyList<string> names, int speaker)
    {
        // "2,3" are two players, but "2.5" and "12,000" are none
        var numbers = Regex.Matches(text, @"(?<!\d|\d\.|\d,(?=\d{3})|<|(?:^|\s)[:;=]|\b(?:day|night|round|level|ngày|đêm) )\d{1,2}(?!\d|\.\d|,\d{3}|(?!s\b)[a-z%])")
            .Where(number => !IsCount(text[..number.Index].TrimEnd(), text[(number.Index + number.Length)..].TrimStart()))
            .Select(number => (Seat: int.Parse(number.Value, CultureInfo.InvariantCulture) - 1, At: number.Index, number.Length));
        (int Seat, int At, int Length)[] called = [.. names.Select((name, seat) => (Seat: seat, Match: name.Length > 1 ? WordsFor(name).Match(text) : System.Text.RegularExpressions.Match.Empty))
            .Where(found => found.Match.Success).Select(found => (found.Seat, found.Match.Index, found.Match.Length))];

        // "Jonas" is whoever is called just so, and not Brother Jonas
        var named = called.Where(found => !called.Any(other => other.Seat != found.Seat && other.At < found.At + found.Length && found.At < other.At + other.Length && (other.Length, -names[other.Seat].Length).CompareTo((found.Length, -names[found.Seat].Length)) > 0));
        return numbers.Concat(named).Where(found => found.Seat >= 0 && found.Seat < names.Count && found.Seat != speaker).OrderBy(found => found.At).DistinctBy(found => found.Seat);
    }

    /// <summary>Not every keyboard has an "ê" for Inês. But who is called Đô isn't meant by each "do".</summary>
    private IEnumerable<string> Plainly(string name) =>
        name.Length > 1 && WithoutMarks(name) is var bare && bare != name.ToLowerInvariant() && words["English"].Replace(words["Vietnamese"].Replace(bare, ""), "").Any(char.IsLetter) ? [bare] : [];

    /// <summary>Whether a number between two texts names nobody, as in "there are 2 Seers" and "in night 2".</summary>
    private bool IsCount(string before, string after) => words["Nth"].Matches(before).Any(what => what.Index + what.Length == before.Length) || words["Many"].Match(after) is { Success: true, Index: 0 }
        || words["Count"].Matches(before).Any(verb => verb.Index + verb.Length == before.Length)
        && (words["Evil"].Match(after) is { Success: true, Index: 0 } || roles.Any(role => role.Name.Match(after) is { Success: true, Index: 0 }));

    /// <summary>Thai keeps its marks: they are letters of their own.</summary>
    private static string WithoutMarks(string word) => word.Any(letter => letter is >= '\u0E00' and <= '\u0E7F') ? word
        : string.Concat(word.ToLowerInvariant().Replace('đ', 'd').Normalize(NormalizationForm.FormD).Where(letter => CharUnicodeInfo.GetUnicodeCategory(letter) != UnicodeCategory.NonSpacingMark));

    /// <summary>Whole words only, of several the longest; Thai has no blanks between words, so there any place will do.</summary>
    private static Regex Any(IEnumerable<string> options) => new(
        string.Join('|', options.OrderByDescending(static option => option.Length).Select(option => option.ToLowerInvariant()).Select(option => option.Any(letter => letter is >= '\u0E00' and <= '\u0E7F')
            ? Regex.Escape(option)
            : $@"(?<!{Letter}){Regex.Escape(option)}{(option.Length > 2 ? "s?" : "")}(?!{Letter})")),
        RegexOptions.CultureInvariant);
}
