using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>
/// The talk at a table. Its computer players speak one after the other, and nobody repeats himself or what the listeners
/// still remember. A small record of each person tells who is "he", what "and you?" asks, and who owes the answer.
/// </summary>
internal sealed partial class Conversation(Phrasebook phrases, IReadOnlyList<Seat> seats, Random chance, IReadOnlySet<string> resting, bool isAloud = false)
{
    /// <summary>So many letters in a row make two lines sound alike, for so many lines.</summary>
    private const int Phrase = 12;
    private const int Memory = 8;

    /// <summary>How many claims sound true.</summary>
    private const double Persuasion = 0.9;

    /// <summary>After so many lines, "he" and "why?" are about what the others have said since.</summary>
    private const int LongestThread = 3;

    /// <summary>For so many lines somebody can be asked about his own words.</summary>
    private const int LongestTale = 8;

    /// <summary>So many words "what do you mean by that?" and the like have at most.</summary>
    private const int ShortQuestion = 6;

    private Phrasebook book = phrases;
    private readonly HashSet<string> said = [];

    /// <summary>The same in the order in which they were said.</summary>
    private readonly List<string> told = [];

    /// <summary>How the lines stand in the book that name somebody.</summary>
    private readonly Dictionary<string, string> templates = [];

    /// <summary>What each person speaks.</summary>
    private readonly Dictionary<int, string> languages = [];

    /// <summary>Who has begun another language, and with which line. A single greeting in it changes nobody else's.</summary>
    private readonly Dictionary<int, int> turned = [];

    private readonly Dictionary<int, int> accusers = [];

    /// <summary>Whom each player has accused last.</summary>
    private readonly Dictionary<int, int> charges = [];
    private readonly HashSet<int> convincing = [];

    /// <summary>Which card each player says he has.</summary>
    private readonly Dictionary<int, RoleCode> cards = [];

    /// <summary>Who has called himself the Seer, and not only told what he has seen.</summary>
    private readonly HashSet<int> seers = [];

    /// <summary>Who was accused, defended or asked last: what "I think so, too" refers to.</summary>
    private (int Seat, bool IsAccused) topic = (-1, false);

    /// <summary>Whether somebody has changed the subject since.</summary>
    private bool hasDigressed;

    /// <summary>Who has spoken last among the dead, and among the living, and whether that was a person's question.</summary>
    private readonly Dictionary<bool, (int Seat, bool Asks)> speakers = [];

    /// <summary>Whom somebody has named last.</summary>
    private int latest = -1;

    /// <summary>What each person talks about, and with whom.</summary>
    private readonly Dictionary<int, Thread> threads = [];

    /// <summary>What each villager has said last, as it stands in the book, and of whom.</summary>
    private readonly Dictionary<int, (string Line, int Seat, int At)> tales = [];
    private int lines;

    /// <summary>The cards that somebody is about to claim, as he was asked for them.</summary>
    public HashSet<RoleCode> Coming { get; } = [];

    /// <summary>All lines that have been said, as they stand in the book.</summary>
    public IReadOnlySet<string> Said => said;

    /// <summary>Who has spoken last behind closed doors by night; -1 for nobody.</summary>
    public int LastWhisperer { get; private set; } = -1;

    /// <summary>What a person talks about with somebody, since which line.</summary>
    private sealed record Thread(int With, int Seat, int At)
    {
        /// <summary>What he has asked last, for "and you?"</summary>
        public Remark? Question { get; init; }

        /// <summary>The other has spoken since.</summary>
        public bool HasSpoken { get; init; }
    }

    /// <summary>
    /// What a person's line means to the others, and who of the <paramref name="computers"/> that hear it owes him an answer.
    /// Behind closed doors it isn't <paramref name="isOpen">heard by all</paramref>.
    /// </summary>
    public Remark Understand(string line, int speaker, Ear ear, IReadOnlyList<int> computers, bool isOpen = true)
    {
        var language = ear.LanguageOf(line);
        if (language is not null)
            SpeakTo(speaker, language);
        var thread = threads.GetValueOrDefault(speaker) is { } last && lines - last.At <= LongestThread ? last : new Thread(-1, -1, lines);
        var heard = new List<Remark>();
        foreach (var remark in ear.Hear(line, [.. seats.Select(static seat => Plain(seat.Name))], speaker))
        {
            // "why did Bram vote for Ada? That's suspicious" isn't about Ada, and may be about nobody here
            var isLeftOpen = remark is { Topic: Topic.Suspects or Topic.CallsForVote, Seat: < 0 }
                && heard is [.., { Topic: Topic.AsksVoters } or { Topic: Topic.AsksWhy, To: >= 0 } or { Topic: Topic.AsksWhy, Other: >= 0 }];
            heard.Add(isLeftOpen ? new Remark(Topic.SmallTalk) : Complete(remark, thread, line, speaker, ear));

            // where Ada doesn't hear it, "no, Ada" isn't for her, but names her
            if (remark.To >= 0 && !computers.Contains(remark.To))
                heard.Add(new Remark(Topic.SmallTalk, remark.To));
            thread = remark.Seat >= 0 && remark.Seat != speaker ? thread with { Seat = remark.Seat } : thread;
        }

        // the Seer has seen what he says of others, but later on he has to name a card, or he only has an opinion. Whoever has another
        // card knows it in another way, and whoever has called himself a killer only joked when he denies it
        var before = cards.GetValueOrDefault(speaker, RoleCode.Unknown);
        var claimed = heard.Find(static remark => remark.Topic == Topic.Claims)?.Role;
        var hasSeen = claimed == RoleCode.Seer || (isOpen && before == RoleCode.Seer && ear.NamesOther(RoleCode.Seer, line));
        var isNoSeer = (claimed ?? before) is not (RoleCode.Unknown or RoleCode.Seer or RoleCode.Villager);
        heard = [.. heard.Select(remark => remark.Topic switch
        {
            Topic.Suspects when hasSeen => remark with { Topic = Topic.Found, Role = RoleCode.Zazovuda },
            Topic.Trusts when hasSeen => remark with { Topic = Topic.Found, Role = RoleCode.Villager },
            Topic.Found when isNoSeer => remark with { Topic = remark.IsAlarming ? Topic.Suspects : Topic.Trusts, Role = RoleCode.Unknown },
            Topic.Denies when new Remark(Topic.Claims, Role: before).IsAlarming => remark with { Topic = Topic.Recants },
            _ => remark,
        })];

        // "I checked Bram, he's evil" sounds like the Seer, until he says "I'm the Aura Seer"
        if (claimed is not null && isNoSeer && before == RoleCode.Seer && !seers.Contains(speaker))
            heard.Add(new Remark(Topic.Recants));

        // what is asked comes first, then what matters to all
        var main = heard.OrderBy(static remark =>
            remark.IsQuestion ? 0
            : remark.IsAccusation || remark.Topic == Topic.Found ? 1
            : remark.Topic != Topic.SmallTalk ? 2
            : remark.Chat is not null ? 3
            : 4).FirstOrDefault() ?? new Remark(Topic.SmallTalk);

        // whoever was just accused is neither thanked nor asked for help, and a medium asks the dead
        int[] near =
        [
            .. computers.Where(seat =>
                (seats[seat].Alive == seats[speaker].Alive || (!isOpen && !seats[seat].Alive))
                && LastAccused(speaker) != seat),
        ];
        var isClear = main.Topic != Topic.SmallTalk || main.Chat is not null;
        var to = heard.Select(static remark => remark.To)
            .Append(HolderOf(main))
            .Append(isClear ? thread.With : -1)
            .Append(main.Topic == Topic.Denies || (main.Topic == Topic.AsksWhy && main.Seat == speaker) ? AccuserOf(speaker) : -1)
            .FirstOrDefault(computers.Contains, -1);
        if (to < 0 && near.Length > 0 && (near.Length == 1 || main.IsQuestion || main.Chat is not null || main.Topic == Topic.Denies))
            to = near[chance.Next(near.Length)];
        return main with { To = to, Also = [.. heard.Where(remark => remark != main)], ByPerson = true, Language = language };
    }

    /// <summary>"Seer, who did you look at?" is for whoever says that he is the Seer; -1 for nobody.</summary>
    private int HolderOf(Remark remark) =>
        remark is { Role: not RoleCode.Unknown, Topic: Topic.AsksHolder or Topic.AsksSeen or Topic.AsksGuard or Topic.AsksStrike }
            ? cards.Where(card => card.Value == remark.Role && seats[card.Key].Alive).Select(static card => card.Key).LastOrDefault(-1)
            : -1;

    /// <summary>Finds out what a remark refers to that makes no sense by itself.</summary>
    private Remark Complete(Remark remark, Thread thread, string line, int speaker, Ear ear)
    {
        var with = remark.To >= 0 ? remark.To : thread.With >= 0 ? thread.With : LastSpeaker(seats[speaker].Alive);

        // "and you?"
        if (remark.Topic == Topic.AsksAgain)
            return (thread.Question ?? new Remark(Topic.SmallTalk) { Chat = "AnswersHealth" }) with { To = remark.To };

        // "what marrow?", "why?" and "really?" go on with a tale, if there is more to it
        if (remark is { Topic: Topic.SmallTalk, Chat: null or "AnswersMeant" or "Vouches" } or { Topic: Topic.AsksWhy, Seat: < 0 }
            && TaleOf(remark, with, line, ear) is >= 0 and var teller)
        {
            said.Add(tales[teller].Line + More);
            return new Remark(Topic.SmallTalk, tales[teller].Seat) { Chat = tales[teller].Line, To = teller };
        }

        // "why?" is about whom the other one has accused, and "he is lying" about whom the talk was last
        return remark switch
        {
            { Seat: < 0, Topic: Topic.AsksWhy } => remark with { Seat = LastAccused(with), To = with },
            { Seat: < 0, Topic: Topic.Suspects or Topic.CallsForVote or Topic.Trusts or Topic.Found or Topic.AsksOpinion or Topic.AsksStrike } =>
                remark with { Seat = thread.Seat >= 0 ? thread.Seat : latest == speaker ? -1 : latest },
            _ => remark,
        };
    }

    /// <summary>Marks a line of the book as one that has been continued.</summary>
    private const string More = "...";

    /// <summary>
    /// Who has more to say about what a line takes up: he has said a rare word that it repeats, or has just spoken, and it asks
    /// in a few words; -1 for nobody.
    /// </summary>
    private int TaleOf(Remark remark, int with, string line, Ear ear)
    {
        string[] words = [.. Marks.WordsOf(line)];
        var asksOn = words.Length <= ShortQuestion && (remark.Topic != Topic.SmallTalk || remark.Chat is not null || line.Contains('?'));
        return tales.Where(tale =>
                (remark.To < 0 || tale.Key == remark.To)
                && lines - tale.Value.At <= LongestTale
                && book.GoesOn(tale.Value.Line)
                && !said.Contains(tale.Value.Line + More)
                && !IsAbout(tale.Key)
                && ((asksOn && tale.Key == with) || Marks.WordsOf(tale.Value.Line).Intersect(words).Any(ear.IsRare)))
            .OrderByDescending(static tale => tale.Value.At).Select(static tale => tale.Key).FirstOrDefault(-1);
    }

    /// <summary>What stands behind the name of a section that speaks to whom it is about.</summary>
    private const string ToHisFace = "You";

    /// <summary>
    /// Finds words for an occasion, or another section of the book: new ones, else such as were heard in an earlier match. Who <paramref name="must"/> say
    /// something then borrows those of others, and only when all are used up the oldest comes a second time; else a character
    /// who has nothing new to say gets null. What is <paramref name="named"/> tells whom it is about, and the <paramref name="hearer"/> is told
    /// about himself as "you".
    /// </summary>
    public string? Find(Occasion occasion, Regular speaker, Remark about, bool must = false, string? language = null, bool named = false, int hearer = -1)
    {
        var section = occasion == Occasion.Chats ? about.Chat! : occasion.ToString();
        var words = In(language ?? (about.IsQuestion ? languages.GetValueOrDefault(about.Seat) : null));
        section = about.Seat >= 0 && about.Seat == hearer && words.For(section + ToHisFace, speaker).Any() ? section + ToHisFace : section;
        string[] lines = Fitting(words.For(section, speaker, isAloud));
        string[] unsaid = [.. lines.Where(line => !said.Contains(line))];
        string[] fresh = [.. unsaid.Where(line => !resting.Contains(line))];

        // another one's words are better than a joke that people still have in their ears
        if (fresh.Length == 0 && must)
        {
            string[] borrowed = [.. Fitting(words.ForAnybody(section, isAloud)).Where(line => !said.Contains(line))];
            (unsaid, fresh) = (unsaid.Length > 0 ? unsaid : borrowed, [.. borrowed.Where(line => !resting.Contains(line))]);
        }

        string[] open = fresh.Length > 0 ? fresh : unsaid.Length > 0 || !must ? unsaid : [.. lines.OrderBy(line => told.LastIndexOf(line)).Take(1)];
        if (open.Length == 0)
            return null;
        var last = open[chance.Next(open.Length)];
        for (var tries = 0; tries < 5 && Echoes(last); tries++)
            last = open[chance.Next(open.Length)];
        said.Add(last);
        told.Add(last);
        var byName = last.Contains("{name}");
        var text = words.Fill(last, Call(about.Seat, words, byName), about.Role, Call(about.Other, words), about.Number);
        templates[text] = last;
        return text;

        string[] Fitting(IEnumerable<string> lines) => [.. lines.Where(line => !named || line.Contains("{seat}") || line.Contains("{name}"))];
    }

    private Phrasebook In(string? language) => language is null ? book : book.In(language);

    /// <summary>Whether a line has words in common with what was said just now, as in "who slept badly?" and "who slept badly, who too well?".</summary>
    private bool Echoes(string line)
    {
        for (var at = 0; at + Phrase <= line.Length; at++)
        {
            var words = line.Substring(at, Phrase);
            if (!words.Contains('{')
                && !words.Contains('}')
                && told.TakeLast(Memory).Any(earlier => earlier.Contains(words, StringComparison.OrdinalIgnoreCase)))
                return true;
        }

        return false;
    }

    /// <summary>Says a line to a player, as in "Newt, it isn't me", unless it names him already or calls somebody else.</summary>
    public string Address(int seat, string line, string? language)
    {
        var words = In(language);
        var name = Call(seat, words, byName: true);
        if (line.Contains(name, StringComparison.OrdinalIgnoreCase) || line.Contains(words.Number(seat), StringComparison.OrdinalIgnoreCase)
            || seats.Any(other => CallsIn(line, Plain(other.Name)) || CallsIn(line, words.Number(other.Index))))
            return line;

        // Thai has no comma there, except between two players
        var begins = seats.Any(other => line.StartsWith(Plain(other.Name), StringComparison.Ordinal));
        var comma = line.Any(Marks.IsThai) && !begins && !seats.Any(other => line.StartsWith(words.Number(other.Index), StringComparison.Ordinal)) ? "" : ",";
        var addressed = $"{name}{comma} {(begins ? line : words.Uncapital(line))}";
        templates[addressed] = templates.GetValueOrDefault(line, line);
        return addressed;
    }

    /// <summary>Whether a villager's line speaks to one other, and not to all.</summary>
    public bool SaysYou(string line) => book.SaysYou(line);

    /// <summary>Whether a line calls somebody, as "silence isn't a crime, Ezra" does.</summary>
    private static bool CallsIn(string line, string name) =>
        name.Length > 1 && Regex.IsMatch(line, $@"(?:^|, ){Regex.Escape(name)}[,.!?]", RegexOptions.IgnoreCase);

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
        var parts = Markup().Replace(name, "").Split(' ', StringSplitOptions.RemoveEmptyEntries);

        // "Lan Anh" is one name of two syllables, and "Lan" somebody else
        var isVietnamese = parts.Length == 2 && parts.All(static part => !part.All(char.IsAscii) || Syllable().IsMatch(part));
        return parts.Length < 2 || Phrasebook.Titles.Contains(parts[0]) || isVietnamese ? string.Join(' ', parts) : parts[0];
    }

    [GeneratedRegex("<[^>]*>")]
    private static partial Regex Markup();

    [GeneratedRegex("^(ngh?|[nptkcg]h|tr|gi|qu|[bcdghklmnprstvx])?[aeiouy]{1,3}(n[gh]|ch|[cmnpt])?$", RegexOptions.IgnoreCase)]
    private static partial Regex Syllable();

    /// <summary>In this language a person is asked and answered, whatever the others speak.</summary>
    private void SpeakTo(int person, string language)
    {
        if (languages.GetValueOrDefault(person, language) != language)
            turned[person] = lines;
        else if (turned.GetValueOrDefault(person, lines) != lines)
            turned.Remove(person);
        languages[person] = language;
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

    /// <summary>Whether somebody has said who he is so that it rings true. All hear the same words, so it does so for all or for nobody.</summary>
    public bool IsConvincing(int speaker) => convincing.Contains(speaker);

    /// <summary>Who has spoken last by day among those who are <paramref name="alive"/>, or among the dead.</summary>
    public int LastSpeaker(bool alive = true) => speakers.TryGetValue(alive, out var last) ? last.Seat : -1;

    /// <summary>Whether a person waits for an answer: whatever else is said now would sound like one.</summary>
    public bool OwesAnswer(bool alive) => speakers.GetValueOrDefault(alive).Asks;

    /// <summary>Whether a person has asked somebody who hasn't said a word since: what others say now could be taken for his answer.</summary>
    public bool IsAwaited => threads.Values.Any(thread => thread is { With: >= 0, HasSpoken: false, Question: not null } && lines - thread.At <= LongestThread);

    /// <summary>Whether somebody has put in a good word for this player since he was accused.</summary>
    public bool IsCleared(int accused) => topic == (accused, false);

    /// <summary>
    /// Whether the talk is still about an accusation of this player, and <paramref name="strictly"/> about nothing else since:
    /// "you're right" answers the last words.
    /// </summary>
    public bool IsAbout(int accused, bool strictly = false) => topic == (accused, true) && !(strictly && hasDigressed);

    /// <summary>Whom somebody has accused last; -1 for nobody.</summary>
    public int LastAccused(int speaker) => charges.GetValueOrDefault(speaker, -1);

    /// <summary>Who has last spoken against this player, and is still there; -1 for nobody.</summary>
    public int AccuserOf(int accused) => accusers.TryGetValue(accused, out var by) && seats[by].Alive ? by : -1;

    /// <summary>"He was good" is about whoever has just died.</summary>
    public void HearOfDeath(int seat) => latest = seat;

    /// <summary>
    /// Remembers what a line was about, and how a claim sounded. What is said by night isn't
    /// <paramref name="isOpen">heard by all</paramref>.
    /// </summary>
    public void Note(int speaker, Remark remark, bool isOpen, string line)
    {
        var isAlive = seats[speaker].Alive;
        if (isOpen || !isAlive)
            speakers[isAlive] = (speaker, remark.ByPerson && (remark.IsQuestion || remark.IsAccusation));
        else
            LastWhisperer = speaker;
        if (remark.Also.Append(remark).Any(static said => said.Topic == Topic.Claims) && chance.NextDouble() < Persuasion)
            convincing.Add(speaker);
        else if (remark.Also.Append(remark).Any(static said => said.Topic == Topic.Claims))
            convincing.Remove(speaker);
        foreach (var told in remark.Also.Append(remark)
            .Where(static said => said.Topic is Topic.Claims or Topic.Found or Topic.Recants)
            .OrderBy(static said => said.Topic != Topic.Recants))
        {
            cards[speaker] = told.Topic switch { Topic.Claims => told.Role, Topic.Found => RoleCode.Seer, _ => RoleCode.Unknown };
            if (told is { Topic: Topic.Claims, Role: RoleCode.Seer })
                seers.Add(speaker);
        }

        latest = remark.Seat >= 0 ? remark.Seat : latest;
        lines++;
        if (remark.ByPerson)
        {
            var before = threads.GetValueOrDefault(speaker);
            threads[speaker] = new Thread(
                remark.To >= 0 ? remark.To : before?.With ?? -1,
                remark.Seat >= 0 && remark.Seat != speaker ? remark.Seat : before?.Seat ?? -1,
                lines)
            {
                Question = remark.IsQuestion || (remark.Chat is not null && line.Contains('?')) ? remark : before?.Question,
            };
        }
        else
        {
            tales[speaker] = (templates.GetValueOrDefault(line, line), remark.Seat, lines);
        }

        foreach (var (person, thread) in threads.Where(thread => thread.Value.With == speaker && lines - thread.Value.At <= LongestThread).ToArray())
            threads[person] = thread with { Seat = remark.Seat >= 0 ? remark.Seat : thread.Seat, At = lines, HasSpoken = true };
        if (isOpen && isAlive)
        {
            // the living don't hear the dead
            hasDigressed = remark is not { Topic: Topic.Suspects or Topic.CallsForVote or Topic.Found or Topic.Trusts or Topic.Doubts, Seat: >= 0 }
                && !(remark is { IsQuestion: true, Seat: >= 0 });
            topic = hasDigressed ? topic : (remark.Seat, remark.IsAccusation);
        }

        if (remark is { Topic: Topic.Suspects or Topic.CallsForVote or Topic.Found or Topic.Claims, Seat: >= 0 })
            accusers[remark.Seat] = speaker;
        if (remark.IsAccusation)
            charges[speaker] = remark.Seat;
        else if (remark is { Topic: Topic.Trusts or Topic.Found, Seat: >= 0 } && LastAccused(speaker) == remark.Seat)
            charges.Remove(speaker);
    }
}
