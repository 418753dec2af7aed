namespace Duskhollow.LocalService;

/// <summary>The manners of a match's computer players: one speaks after the other, and nobody repeats himself or what the listeners still remember.</summary>
internal sealed partial class Conversation(Phrasebook phrases, IReadOnlyList<Seat> seats, Random chance, IReadOnlySet<string> resting, bool isAloud = false)
{
    private Phrasebook book = phrases;

    /// <summary>So many letters in a row make two lines sound alike, for so many lines.</summary>
    private const int Phrase = 12;
    private const int Memory = 8;

    private readonly HashSet<string> said = [];

    /// <summary>The same in the order in which they were said.</summary>
    private readonly List<string> told = [];
    private string last = "";

    /// <summary>What each person speaks.</summary>
    private readonly Dictionary<int, string> languages = [];

    /// <summary>Whose own words have told it.</summary>
    private readonly HashSet<int> heard = [];

    /// <summary>Who has begun another language, and with which line. A single greeting in it changes nobody else's.</summary>
    private readonly Dictionary<int, int> turned = [];

    /// <summary>Until when each circle is busy: those who are alive in each stage, and the dead.</summary>
    private readonly Dictionary<(Stage, int), TimeSpan> busy = [];

    /// <summary>The cards that somebody has claimed, or is about to.</summary>
    public HashSet<RoleCode> Coming { get; } = [];

    /// <summary>All lines that have been said, as they stand in the book.</summary>
    public IReadOnlySet<string> Said => said;

    /// <summary>
    /// Finds words for an occasion: new ones, else such as were heard in an earlier match. Who <paramref name="must"/> say
    /// something then borrows those of others, and only when all are used up the oldest comes a second time; else a character
    /// who has nothing new to say gets null. What is <paramref name="named"/> tells whom it is about.
    /// </summary>
    public string? Find(Occasion occasion, Regular speaker, Remark about, bool must = false, string? language = null, bool named = false)
    {
        if (occasion == Occasion.TellsMore && about.Words.Length > 0)
            return about.Words;
        language ??= about.Topic == Topic.Asks ? languages.GetValueOrDefault(about.Seat) : null;
        var words = language is null ? book : book.In(language);
        string[] lines = Fitting(words.For(occasion, speaker, isAloud));
        string[] unsaid = [.. lines.Where(line => !said.Contains(line))];
        string[] fresh = [.. unsaid.Where(line => !resting.Contains(line))];

        // another one's words are better than a joke that people still have in their ears
        if (fresh.Length == 0 && must)
        {
            string[] borrowed = [.. Fitting(words.ForAnybody(occasion, isAloud)).Where(line => !said.Contains(line))];
            (unsaid, fresh) = (unsaid.Length > 0 ? unsaid : borrowed, [.. borrowed.Where(line => !resting.Contains(line))]);
        }

        string[] open = fresh.Length > 0 ? fresh : unsaid.Length > 0 || !must ? unsaid : [.. lines.OrderBy(line => told.LastIndexOf(line)).Take(1)];
        if (open.Length == 0)
            return null;
        last = open[chance.Next(open.Length)];
        for (var tries = 0; tries < 5 && Echoes(last); tries++)
            last = open[chance.Next(open.Length)];
        said.Add(last);
        told.Add(last);

        // "Fitz, Bram and number 12"
        var listed = about.Also.Where(also => also.Topic == Topic.Reveals && also.Seat != about.Other).Select(static also => also.Seat).Prepend(about.Seat);
        var (whom, other) = (string.Join(", ", listed.Select(seat => Call(seat, words, last.Contains("{name}")))), Call(about.Other, words));
        var text = Fill(last);
        if (words.SequelTo(last) is { } sequel && text != last)
            filled[text] = Fill(sequel);
        return text;

        string Fill(string line) => words.Fill(line, whom, about.Role, other, about.Number, about.Mentions, about.Words);

        string[] Fitting(IEnumerable<string> lines) => [.. lines.Where(line => !named || line.Contains("{seat}") || line.Contains("{name}"))];
    }

    /// <summary>Whether a line has words in common with what was said just now, as in "who slept badly?" and "who slept badly, who too well?".</summary>
    private bool Echoes(string line)
    {
        for (var at = 0; at + Phrase <= line.Length; at++)
        {
            var words = line.Substring(at, Phrase);
            if (!words.Contains('{') && !words.Contains('}') && told.TakeLast(Memory).Any(earlier => earlier.Contains(words, StringComparison.OrdinalIgnoreCase)))
                return true;
        }

        return false;
    }

    /// <summary>Says a line to a player, as in "Newt, it isn't me", unless it names him already or calls somebody else.</summary>
    public string Address(int seat, string line, string? language)
    {
        var words = language is null ? book : book.In(language);
        var name = Call(seat, words, byName: true);
        if (line.Contains(name, StringComparison.OrdinalIgnoreCase) || line.Contains(words.Number(seat), StringComparison.OrdinalIgnoreCase)
            || seats.Any(other => CallsIn(line, Plain(other.Name)) || CallsIn(line, words.Number(other.Index))))
            return line;
        if (seats.Any(other => line.StartsWith(Plain(other.Name), StringComparison.Ordinal)))
            return $"{name}, {line}";

        // Thai has no comma there, except between two players
        var comma = line.Any(ThaiWords.IsThai) && !seats.Any(other => line.StartsWith(words.Number(other.Index), StringComparison.Ordinal)) ? "" : ",";
        return $"{name}{comma} {words.Uncapital(line)}";
    }

    /// <summary>Whether a villager's line speaks to one other, and not to all.</summary>
    public static bool SaysYou(string line) => You().IsMatch(line);

    [System.Text.RegularExpressions.GeneratedRegex(@"(?<!\b(?:all|both|each|one|any|none) of )\b(?:you|your|yours)\b(?! (?:all|both|two)\b)|(?<!\b(?:các|mấy|tình) )\bbạn\b|(?<!พวก)เธอ|(?<!พวก|ขอบ)คุณ", System.Text.RegularExpressions.RegexOptions.IgnoreCase | System.Text.RegularExpressions.RegexOptions.CultureInvariant)]
    private static partial System.Text.RegularExpressions.Regex You();

    /// <summary>Whether a line calls somebody, as "silence isn't a crime, Ezra" does.</summary>
    private static bool CallsIn(string line, string name) => name.Length > 1 && System.Text.RegularExpressions.Regex.IsMatch(line, $@"(?:^|, ){System.Text.RegularExpressions.Regex.Escape(name)}[,.!?]", System.Text.RegularExpressions.RegexOptions.IgnoreCase);

    /// <summary>How the village calls a player: mostly by the first name, always <paramref name="byName"/>.</summary>
    private string Call(int seat, Phrasebook words, bool byName = false)
    {
        if (seat < 0)
            return "";
        var name = Plain(seats[seat].Name);
        return name.Length is 0 or > 16 || (!byName && seats[seat].Result == WinningStatus.Unknown && chance.Next(5) == 0) ? words.Number(seat) : name;
    }

    /// <summary>A name without markup and surname.</summary>
    public static string Plain(string name)
    {
        var parts = System.Text.RegularExpressions.Regex.Replace(name, "<[^>]*>", "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // "Lan Anh" is one name of two syllables, and "Lan" somebody else
        var isVietnamese = parts.Length == 2 && parts.All(static part => !part.All(char.IsAscii) || Syllable().IsMatch(part));
        return parts.Length < 2 || Vocabulary.Titles.Contains(parts[0]) || isVietnamese ? string.Join(' ', parts) : parts[0];
    }

    [System.Text.RegularExpressions.GeneratedRegex("^(ngh?|[nptkcg]h|tr|gi|qu|[bcdghklmnprstvx])?[aeiouy]{1,3}(n[gh]|ch|[cmnpt])?$", System.Text.RegularExpressions.RegexOptions.IgnoreCase)]
    private static partial System.Text.RegularExpressions.Regex Syllable();

    /// <summary>In this language a person is asked and answered, whatever the others speak.</summary>
    public void SpeaksTo(int person, string language)
    {
        if (languages.GetValueOrDefault(person, language) != language)
            turned[person] = lines;
        else if (turned.GetValueOrDefault(person, lines) != lines)
            turned.Remove(person);
        languages[person] = language;
        heard.Add(person);
    }

    /// <summary>The language of a person; null when nothing tells it, or nobody is meant.</summary>
    public string? SpokenBy(int person) => languages.GetValueOrDefault(person);

    /// <summary>What a person most likely speaks, until his first words tell it.</summary>
    public void Expect(int person, string language) => languages[person] = language;

    /// <summary>The village speaks a language as soon as all people at the table keep to it.</summary>
    public void Follow(string language)
    {
        if (turned.Count == 0 && languages.Values.All(spoken => spoken == language))
            book = book.In(language);
    }

    /// <summary>Since when nobody has spoken, or means to, in this stage.</summary>
    public TimeSpan QuietSince((Stage, int) talk) => busy.GetValueOrDefault(talk);

    /// <summary>
    /// When the next one may speak who is ready at <paramref name="time"/>: some seconds after the last, at least. Answers
    /// to people don't queue. What nobody came to say in the stage before is forgotten.
    /// </summary>
    public TimeSpan TakeTurn(TimeSpan time, double pause, bool atOnce, (Stage, int) talk)
    {
        var free = QuietSince(talk);
        var turn = atOnce || time > free ? time : free;
        busy[talk] = (turn > free ? turn : free) + TimeSpan.FromSeconds(pause);
        return turn;
    }
}
