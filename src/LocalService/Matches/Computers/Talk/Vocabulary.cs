using System.Collections.Concurrent;
using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>A word that stands in a text, and where.</summary>
internal readonly record struct Word(string Text, int At)
{
    public int End => At + Text.Length;
}

/// <summary>
/// The words by which people are understood: those of "talk/words.tsv" by their kind, the cards of "talk/roles.tsv", and what
/// stands for that which is written short. One vocabulary knows them as they are spelled, and one as somebody types them whose
/// keyboard has no Vietnamese marks.
/// </summary>
internal sealed class Vocabulary
{
    public const string SomeCard = " # ";
    public const string Somebody = " @ ";

    /// <summary>What some names begin with.</summary>
    public static readonly string[] Titles = ["Old", "Sir", "Grandma", "Captain", "Judge", "Doctor", "Brother"];

    /// <summary>What ends no word. Thai does: nobody sets a blank in "โหวตBramเลย".</summary>
    private const string Letter = @"[\w-[\u0E00-\u0E7F]]";

    /// <summary>Kinds whose words have nothing in common but how they are used.</summary>
    private static readonly string[] Motley = ["English", "Vietnamese", "Borrowed", "Filler", "Noise", "Lead", "Claimed", "Several"];

    private readonly Dictionary<string, Regex> words;
    private readonly (RoleCode Role, Regex Name)[] roles;

    /// <summary>All cards but the plain Zazovuda's, whose name is a word like "wolf".</summary>
    private readonly Regex cards;

    /// <summary>By which pattern each player's name is found, line by line.</summary>
    private readonly ConcurrentDictionary<string, Regex> nameWords = [];

    /// <summary>What people write to save letters, or otherwise than it is meant, and what stands for it.</summary>
    private readonly (Dictionary<string, string> Meanings, Regex Words) vietnamese;
    private readonly (Dictionary<string, string> Meanings, Regex Words) english;

    /// <summary>Numbers that name nobody, as in "3 votes".</summary>
    private readonly Regex counts;

    public Vocabulary(string dataFolder, bool hasMarks)
    {
        HasMarks = hasMarks;
        Func<string, string> spell = hasMarks ? static word => word : WithoutMarks;
        string[][] kinds = [.. TableFile.Read(Path.Combine(dataFolder, "talk", "words.tsv"))];
        words = kinds.ToDictionary(row => row[0], row => Any(row[1].Split('|').Select(spell), hasPlurals: row[0] != "Vietnamese"));
        Kin = kinds.Where(static row => !Motley.Contains(row[0])).SelectMany(static row => row[1].Split('|').Where(static word => !word.Contains(' ')).Select(word => (Word: WithoutMarks(word).Replace("'", ""), Kind: row[0])))
            .Distinct().ToLookup(static word => word.Word, static word => word.Kind);
        roles = [.. TableFile.Read(Path.Combine(dataFolder, "talk", "roles.tsv"))
            .Select(row => (Enum.Parse<RoleCode>(row[0]), Any(row.Skip(1).Select(spell))))
            .OrderByDescending(role => role.Item2.ToString().Length)];
        cards = new Regex(string.Join('|', roles.Where(static role => role.Role != RoleCode.Zazovuda).Select(static role => role.Name)), RegexOptions.CultureInvariant);
        counts = new Regex($@"(?<![\d.,])\d{{1,2}}\s*(?:{words["Counted"]})", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);
        (vietnamese, english) = (Shorthand("short.tsv"), Shorthand("short.en.tsv"));

        (Dictionary<string, string>, Regex) Shorthand(string file)
        {
            var meanings = TableFile.Read(Path.Combine(dataFolder, "talk", file)).DistinctBy(row => spell(row[0])).ToDictionary(row => spell(row[0]), row => spell(row[1]));
            return (meanings, Any(meanings.Keys));
        }
    }

    /// <summary>Whether it knows Vietnamese words as they are spelled.</summary>
    public bool HasMarks { get; }

    /// <summary>Of which kinds each word is, whose marks are left out.</summary>
    public ILookup<string, string> Kin { get; }

    public bool Has(string text, string kind) => words[kind].IsMatch(text);

    public int Count(string text, string kind) => words[kind].Count(text);

    /// <summary>The first word of a kind; null for none.</summary>
    public Word? Find(string text, string kind) => FirstOf(words[kind], text);

    public Word[] FindAll(string text, string kind) => [.. words[kind].Matches(text).Select(static word => new Word(word.Value, word.Index))];

    public bool Begins(string text, string kind) => Opening(text, kind) > 0;

    /// <summary>How many letters a word of a kind takes at the beginning; 0 when a text begins otherwise.</summary>
    public int Opening(string text, string kind) => Find(text, kind) is { At: 0 } first ? first.End : 0;

    public bool Ends(string text, string kind) => FindAll(text, kind).Any(word => word.End == text.Length);

    public string Without(string text, params ReadOnlySpan<string> kinds)
    {
        foreach (var kind in kinds)
            text = words[kind].Replace(text, "");
        return text;
    }

    /// <summary>Whether nothing is said but words of these kinds.</summary>
    public bool HasOnly(string text, params ReadOnlySpan<string> kinds) => !Without(text, kinds).Any(char.IsLetter);

    /// <summary>The card that a text names, of several the one with the longest name; the default when it names none.</summary>
    public RoleCode RoleIn(string text) => FindRoles(text).FirstOrDefault().Role;

    /// <summary>Where a card is named first; null where it isn't.</summary>
    public Word? FindRole(string text, RoleCode role) => FirstOf(NameOf(role), text);

    public int CountRole(string text, RoleCode role) => NameOf(role).Count(text);

    /// <summary>All cards that a text names, each where it stands first. "Aura Seer" doesn't name the Seer.</summary>
    public IEnumerable<(RoleCode Role, Word Name)> FindRoles(string text)
    {
        (RoleCode Role, Word Name)[] found = [.. roles.SelectMany(role => role.Name.Matches(text).Select(name => (role.Role, new Word(name.Value, name.Index))))];
        return found.Where(card => !found.Any(longer => longer.Name.Text.Length > card.Name.Text.Length && longer.Name.At <= card.Name.At && longer.Name.End >= card.Name.End)).DistinctBy(static card => card.Role);
    }

    public string WithoutRoles(string text) => roles.Aggregate(text, static (rest, role) => role.Name.Replace(rest, ""));

    /// <summary>Whichever card is named, the text stays the same.</summary>
    public string WithSomeCard(string text) => cards.Replace(text, SomeCard);

    /// <summary>A line as it is compared with others: without marks, names of cards, and whatever else changes nothing.</summary>
    public string Signs(string text, ThaiWords thai) => thai.Split(WithoutMarks(WithSomeCard(text)));

    public bool NamesCard(string text, int within) => cards.Match(text) is { Success: true } card && card.Index < within;

    public string WithoutCounts(string text) => counts.Replace(text, "");

    public string InFullVietnamese(string text) => InFull(text, vietnamese);

    public string InFullEnglish(string text) => InFull(text, english);

    private static string InFull(string text, (Dictionary<string, string> Meanings, Regex Words) shorthand) => shorthand.Words.Replace(text, word => shorthand.Meanings.GetValueOrDefault(word.Value, word.Value));

    /// <summary>Where a player is named first; null where he isn't.</summary>
    public Word? FindName(string text, string name) => FirstOf(WordsFor(name), text);

    public string WithoutName(string text, string name) => WordsFor(name).Replace(text, " ");

    /// <summary>Where "an augur", "how long", "all names" and "ha ha" don't mean Hoài An, Hoàng Long, Bảo Nam and Thu Hà.</summary>
    public const string NoName = @"(?!an (?:(?!(?:also|asks?|asked|acts?|accus\w+|agree\w*|always|admit\w*|appear\w*|argue\w*|isn'?t|even|only)\b)[aeiou]\w{3}|(?:ad|app|axe|egg|ear|eye|old|owl|ice|elf|end|ally|odd|hour|honest\w*)\b|(?:ai|a)\b(?:\W*$| in\b)))"
        + @"(?!long\b(?: (?:time|day|night|story|live|enough|ago|ears?|hair|way|list|nose|teeth|beard|as|after|until|gone|line|talk|walk)\b|(?<=\b(?:how|so|too|as|very|that|(?<!\bvot(?:e|ed|es|ing) )for|before|takes?|took|taking|no|lasts?|an?|the|much|any|pretty|quite|really|wait(?:ed)?|game|here|was|live) long)))(?!names\b)(?!ha[ ,]*ha\b|(?<=\bha[ ,]*)ha\b|(?<=^\W*)ha\W*$)";

    /// <summary>By which words a player is called. "Brother Jonas" is Jonas, too, "Captain Olive" also Captain, and "Trung Kiên" also Trung.</summary>
    private Regex WordsFor(string name) => nameWords.GetOrAdd(name, name => Any(before: NoName, options: [name, name.Split(' ')[^1], .. name.Split(' ') is [var first, _] && (Has(first.ToLowerInvariant(), "Ranks") || !(Titles.Contains(first) || Kin.Contains(WithoutMarks(first)))) ? [first] : Array.Empty<string>(), .. Plainly(name), .. name.Split(' ').SelectMany(Plainly)]));

    /// <summary>Not every keyboard has an "ê" for Inês. But who is called Đô isn't meant by each "do". Thiên Phúc is also "thien", and "phuc".</summary>
    private IEnumerable<string> Plainly(string name) =>
        name.Length > 1 && WithoutMarks(name) is var bare && bare != name.ToLowerInvariant() && !HasOnly(bare, "Vietnamese", "English") ? [bare] : [];

    /// <summary>Thai keeps its marks: they are letters of their own.</summary>
    public static string WithoutMarks(string word) => word.Any(ThaiWords.IsThai) ? word
        : string.Concat(word.ToLowerInvariant().Replace('đ', 'd').Normalize(NormalizationForm.FormD).Where(static letter => CharUnicodeInfo.GetUnicodeCategory(letter) != UnicodeCategory.NonSpacingMark));

    private static Word? FirstOf(Regex words, string text) => words.Match(text) is { Success: true } first ? new Word(first.Value, first.Index) : null;

    private Regex NameOf(RoleCode role) => roles.First(known => known.Role == role).Name;

    /// <summary>Whole words only, of several the longest; Thai has no blanks between words, so there any place will do. "This" is no plural of the Vietnamese "thi".</summary>
    private static Regex Any(IEnumerable<string> options, bool hasPlurals = true, string before = "") => new(
        before + "(?:" + string.Join('|', options.OrderByDescending(static option => option.Length).Select(static option => option.ToLowerInvariant()).Select(option => option.Any(ThaiWords.IsThai)
            ? Regex.Escape(option)
            : $@"(?<!{Letter}){Regex.Escape(option)}{(hasPlurals && option.Length > 2 ? "(?:e?s)?" : "")}(?!{Letter})")) + ")",
        RegexOptions.CultureInvariant);
}
