namespace Duskhollow.LocalService;

/// <summary>The manners of a match's computer players: one speaks after the other, and nobody repeats himself or what the listeners still remember.</summary>
internal sealed partial class Conversation(Phrasebook phrases, IReadOnlyList<Seat> seats, Random chance, IReadOnlySet<string> resting)
{
    private Phrasebook book = phrases;

    /// <summary>How many claims sound true.</summary>
    private const double Persuasion = 0.795;

    /// <summary>So many letters in a row make two lines sound alike, for so many lines.</summary>
    private const int Phrase = 12;
    private const int Memory = 8;

    private static readonly string[] Titles = ["Old", "Sir", "Grandma", "Captain", "Judge", "Doctor", "Brother"];

    private readonly HashSet<string> said = [];
    private readonly Queue<string> recent = [];
    private readonly Dictionary<int, int> accusers = [];
    private readonly HashSet<int> seers = [];
    private readonly HashSet<int> detectives = [];
    private readonly HashSet<int> convincing = [];
    /// <summary>What each person speaks.</summary>
    private readonly Dictionary<int, string> languages = [];

    /// <summary>What each person has asked last, for "and you?"</summary>
    private readonly Dictionary<int, Question> asked = [];
    private (int Speaker, int Seat) opinion = (-1, -1);

    /// <summary>Who was accused, defended or asked last: what "I think so, too" refers to.</summary>
    private (int Seat, bool IsAccused) topic = (-1, false);

    /// <summary>Whether somebody has changed the subject since.</summary>
    private bool hasDigressed;

    /// <summary>Who has spoken last among the dead, and among the living.</summary>
    private readonly Dictionary<bool, int> speakers = [];

    /// <summary>Whether the last words were a person's question, among the dead, and among the living.</summary>
    private readonly Dictionary<bool, bool> questions = [];

    /// <summary>Whom somebody has named last.</summary>
    private int latest = -1;

    /// <summary>What each person talks about with whom, and when the last word of it was said.</summary>
    private readonly Dictionary<int, Thread> threads = [];

    /// <summary>Whom each person says he has looked at, as long as he hasn't told what he saw.</summary>
    private readonly Dictionary<int, (int Seat, int At)> looks = [];
    private int lines;

    /// <summary>After so many lines, "he" and "why?" are about what the others have said since.</summary>
    private const int LongestThread = 3;

    private string last = "";

    /// <summary>Until when each circle is busy: those who are alive in each stage, and the dead.</summary>
    private readonly Dictionary<(Stage, int), TimeSpan> busy = [];

    /// <summary>All lines that have been said, as they stand in the book.</summary>
    public IReadOnlySet<string> Said => said;

    /// <summary>
    /// Finds words for an occasion: new ones, else such as were heard in an earlier match. Only what <paramref name="must"/>
    /// be said comes a second time; else a character who has nothing new to say gets null. What is <paramref name="named"/>
    /// tells whom it is about.
    /// </summary>
    public string? Find(Occasion occasion, Regular speaker, Remark about, bool must = false, string? language = null, bool named = false)
    {
        language ??= about.Topic == Topic.Asks ? languages.GetValueOrDefault(about.Seat) : null;
        var words = language is null ? book : book.In(language);
        string[] lines = [.. words.For(occasion, speaker).Where(line => !named || line.Contains("{seat}") || line.Contains("{name}"))];
        string[] unsaid = [.. lines.Where(line => !said.Contains(line))];
        string[] fresh = [.. unsaid.Where(line => !resting.Contains(line))];
        string[] open = fresh.Length > 0 ? fresh : unsaid.Length > 0 || !must ? unsaid : [.. lines.Where(line => line != last)];
        if (open.Length == 0)
            return null;
        last = open[chance.Next(open.Length)];
        for (var tries = 0; tries < 5 && Echoes(last); tries++)
            last = open[chance.Next(open.Length)];
        said.Add(last);
        recent.Enqueue(last);
        if (recent.Count > Memory)
            recent.Dequeue();
        return words.Fill(last, Call(about.Seat, words, last.Contains("{name}")), about.Role, Call(about.Other, words), about.Number);
    }

    /// <summary>Whether a line has words in common with what was said just now, as in "who slept badly?" and "who slept badly, who too well?".</summary>
    private bool Echoes(string line)
    {
        for (var at = 0; at + Phrase <= line.Length; at++)
        {
            var words = line.Substring(at, Phrase);
            if (!words.Contains('{') && !words.Contains('}') && recent.Any(earlier => earlier.Contains(words, StringComparison.OrdinalIgnoreCase)))
                return true;
        }

        return false;
    }

    /// <summary>Says a line to a player, as in "Newt, it isn't me", unless it names him already.</summary>
    public string Address(int seat, string line, string? language)
    {
        var words = language is null ? book : book.In(language);
        var name = Call(seat, words, byName: true);
        return line.Contains(name, StringComparison.OrdinalIgnoreCase) ? line
            : $"{name}, {(seats.Any(other => line.StartsWith(Plain(other.Name), StringComparison.Ordinal)) ? line : words.Uncapital(line))}";
    }

    /// <summary>How the village calls a player: mostly by the first name, always <paramref name="byName"/>.</summary>
    private string Call(int seat, Phrasebook words, bool byName = false)
    {
        if (seat < 0)
            return "";
        var name = Plain(seats[seat].Name);
        return name.Length is 0 or > 16 || (!byName && chance.Next(5) == 0) ? words.Number(seat) : name;
    }

    /// <summary>A name without markup and surname.</summary>
    public static string Plain(string name)
    {
        var parts = System.Text.RegularExpressions.Regex.Replace(name, "<[^>]*>", "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // "Lan Anh" is one name of two syllables, and "Lan" somebody else
        var isVietnamese = parts.Length == 2 && parts.All(static part => !part.All(char.IsAscii) || Syllable().IsMatch(part));
        return parts.Length < 2 || Titles.Contains(parts[0]) || isVietnamese ? string.Join(' ', parts) : parts[0];
    }

    [System.Text.RegularExpressions.GeneratedRegex("^(ngh?|[nptkcg]h|tr|gi|qu|[bcdghklmnprstvx])?[aeiouy]{1,3}(n[gh]|ch|[cmnpt])?$", System.Text.RegularExpressions.RegexOptions.IgnoreCase)]
    private static partial System.Text.RegularExpressions.Regex Syllable();

    /// <summary>What a person's line means to the others, and who of those that hear it owes him an answer. By night that isn't <paramref name="isOpen">everybody</paramref>.</summary>
    public Remark Understand(string line, int speaker, Ear ear, IReadOnlyList<int> computers, bool isVote = false, bool isOpen = true)
    {
        var thread = threads.TryGetValue(speaker, out var own) && lines - own.At <= LongestThread ? own : new Thread(-1, -1, lines);
        string[] names = [.. seats.Select(seat => Plain(seat.Name))];

        // whoever names a Vietnamese needn't speak Vietnamese
        if (ear.LanguageOf(line, [.. names, .. seats.SelectMany(static seat => seat.Name.Split(' ')).Where(static word => !word.All(char.IsAscii))]) is { } language)
            SpeaksTo(speaker, language);
        var lookedAt = looks.TryGetValue(speaker, out var look) && lines - look.At <= LongestThread ? look.Seat : -1;
        var remark = ear.Understand(line, names, speaker, lookedAt >= 0 ? lookedAt : thread.Seat >= 0 ? thread.Seat : latest, languages.GetValueOrDefault(speaker), lookedAt) with { ByPerson = true, Language = languages.GetValueOrDefault(speaker) };
        looks.Remove(speaker);
        if (remark is { Topic: Topic.SmallTalk, Seat: >= 0 } && ear.TellsLook(line))
            looks[speaker] = (remark.Seat, lines);
        if (ear.TakesBack(line))
            remark = remark with { Also = [new Remark(Topic.Recants), .. remark.Also] };
        if (seers.Contains(speaker) || remark.Also.Append(remark).Any(IsSeersClaim))
        {
            // who calls himself the Seer and names a role has looked
            remark = Look(remark) with { Also = [.. remark.Also.Select(Look)] };
        }

        // after "do you trust Bram?", "and Nell?" is about Nell, but "and you, Nell?" is for her, and about Bram
        if (remark.Seat >= 0 && asked.TryGetValue(speaker, out var question) && ear.AsksAgain(line, names))
            remark = question == Question.Opinion && ear.SaysYou(line) ? remark with { Topic = Topic.Asks, Question = thread.Seat < 0 || thread.Seat == remark.Seat ? Question.Suspect : question, Seat = thread.Seat, To = remark.Seat }
                : remark with { Topic = Topic.Asks, Question = question };
        else if (remark.Question is Question.Opinion or Question.Seen or Question.OwnRole or Question.Suspect or Question.Killers or Question.SuspectAndWhy or Question.Trust or Question.Vote or Question.Health or Question.Nature or Question.Guilt or Question.Power or Question.Life or Question.Name)
            asked[speaker] = remark.Question == Question.Name ? Question.OwnRole : remark.Question;

        // who was he, what was his role? he can't say any more; and "do you agree?" is about whom all talk about
        remark = remark switch
        {
            // all names stand beside the lines: "who are you?" means the card
            { Question: Question.Name } when ear.AsksWho(line) => remark with { Question = Question.OwnRole },
            { Question: Question.OwnRole, Seat: >= 0 } when seats[speaker].Alive && !seats[remark.Seat].Alive => remark with { Question = Question.Card },
            { Question: Question.Silence, Seat: >= 0 } when seats[speaker].Alive && !seats[remark.Seat].Alive => remark with { Question = Question.Finding },

            // the living don't hear the dead, who can only talk about them
            { Question: Question.OwnRole or Question.Guilt, Seat: >= 0 } when !seats[speaker].Alive && seats[remark.Seat].Alive && !computers.Contains(remark.Seat) => remark with { Question = Question.Opinion, To = -1 },
            { Question: Question.Suspect, Seat: >= 0 } when seats[speaker].Alive && !seats[remark.Seat].Alive => remark with { Seat = -1 },
            { Question: Question.Card, Seat: >= 0 } when seats[remark.Seat].Alive => remark with { Question = Question.Opinion },
            { Question: Question.Agreement } when new[] { remark.Seat, thread.Seat, own?.Seat ?? -1, topic.Seat }.FirstOrDefault(seat => seat >= 0 && seat != speaker, -1) is >= 0 and var about => remark with { Question = Question.Opinion, Seat = about },

            // "who is with me?" asks whether he is believed
            { Question: Question.Agreement } => remark with { Question = Question.Opinion, Seat = speaker },
            { Question: Question.Meant } when opinion.Speaker == LastSpeaker(seats[speaker].Alive) && (remark.Seat < 0 || remark.Seat == opinion.Speaker) => remark with { Question = Question.Why, Seat = -1 },
            _ => remark,
        };

        // "Gus and Ada both voted for Percy" speaks against Ada when Gus is dead, and "Gus voted for Percy" against Percy
        if (remark is { Topic: Topic.Suspects, Seat: >= 0 } && seats[speaker].Alive && !seats[remark.Seat].Alive && remark.Also.FirstOrDefault(also => also is { Topic: Topic.Suspects, Seat: >= 0 } && seats[also.Seat].Alive) is { } living)
            remark = living with { Also = [.. remark.Also.Where(also => also != living)], ByPerson = true, Language = remark.Language };
        else if (remark is { Topic: Topic.Suspects, Seat: >= 0 } && seats[speaker].Alive && !seats[remark.Seat].Alive && seats.FirstOrDefault(seat => seat.Alive && seat.Index != speaker && names[seat.Index].Length > 1 && line.Contains(names[seat.Index], StringComparison.OrdinalIgnoreCase)) is { } left)
            remark = remark with { Seat = left.Index };

        // "Tansy, how do you know that?" is about whom Tansy has just judged
        if (remark is { Question: Question.Why, Seat: >= 0, IsAboutAsker: false } && remark.To == remark.Seat && remark.Seat == opinion.Speaker)
            remark = remark with { Seat = opinion.Seat };

        // "Momo, you got Petra killed, and she was a villager. Why?" is about Petra
        if (remark is { Question: Question.Why, Seat: >= 0 } && seats[speaker].Alive && seats[remark.Seat].Alive && seats.FirstOrDefault(seat => !seat.Alive && names[seat.Index].Length > 1 && line.Contains(names[seat.Index], StringComparison.OrdinalIgnoreCase)) is { } gone)
            remark = remark with { Seat = gone.Index, To = remark.Seat, IsAboutAsker = false };

        // "Bram and Ada are together" is news only from a detective
        if (remark.Topic is Topic.SameSide or Topic.OtherSides && !detectives.Contains(speaker) && !remark.Also.Any(IsDetectivesClaim))
            remark = remark.Topic == Topic.SameSide ? remark with { Topic = Topic.Suspects, Also = [.. remark.Also, new Remark(Topic.Suspects, remark.Other)] } : remark with { Topic = Topic.SmallTalk };

        if (remark is { OfYou: { } accusation } && computers.Contains(thread.With))
            remark = remark with { Topic = accusation, Seat = thread.With };

        // while all vote, a name is enough, and a number always
        if ((isVote || line.Any(char.IsDigit)) && remark is { Topic: Topic.SmallTalk, Seat: >= 0 } && ear.IsBare(line, names))
            remark = remark with { Topic = Topic.CallsForVote };

        // by day, a name alone calls somebody
        else if (isOpen && remark is { Topic: Topic.SmallTalk, Seat: >= 0 } && seats[speaker].Alive && seats[remark.Seat].Alive && ear.IsBare(line, names))
            remark = remark with { Topic = Topic.Asks, Question = Question.Silence };

        // "are you good?" and then "prove it"
        var partner = thread.HasSpoken && computers.Contains(thread.With) ? thread.With : -1;
        if (remark is { Question: Question.Why, Seat: < 0, IsAboutAsker: false } && partner >= 0 && !thread.IsAnswered && asked.GetValueOrDefault(speaker) is Question.Guilt or Question.OwnRole)
            return remark with { Question = Question.Guilt, To = partner };

        // a bare "why?" is for whoever has just given an answer, or judged somebody
        var (judge, judged) = thread is { IsAnswered: true, Seat: >= 0 } && computers.Contains(thread.With) ? (thread.With, thread.Seat) : opinion;
        if (remark is { Question: Question.Why, Seat: < 0, IsAboutAsker: false } && computers.Contains(judge))
            return remark with { Seat = judged, To = judge };

        var accuser = accusers.GetValueOrDefault(remark is { Question: Question.Why, Seat: >= 0 } ? remark.Seat : speaker, -1);
        var isAddressed = remark.Seat >= 0 && remark.Question switch
        {
            _ when remark.IsAboutSeat => false,
            Question.Why => accusers.GetValueOrDefault(speaker, -1) == remark.Seat && computers.Contains(remark.Seat) && opinion.Seat != remark.Seat,
            Question.None or Question.Outcome => computers.Contains(remark.Seat) || (languages.ContainsKey(remark.Seat) && ear.IsSpokenTo(line)),
            _ => seats[speaker].Alive && isOpen ? seats[remark.Seat].Alive : computers.Contains(remark.Seat) || languages.ContainsKey(remark.Seat),
        };

        // who talks on without a name talks to the same one as before, unless he asks what anybody could answer
        var isForSame = remark is { Question: Question.Opinion, IsAboutAsker: true } || ear.GoesOn(line) || remark is { Seat: < 0, Question: Question.None or Question.OwnRole or Question.Guilt or Question.Power or Question.Ballot
            or Question.Meant or Question.Why or Question.Nature or Question.Life or Question.Silence or Question.Looks or Question.Name or Question.Health or Question.Friendship or Question.Taste or Question.Play or Question.Joke or Question.Seen };
        int[] others = [.. computers.Where(seat => seat != remark.Seat && seat != remark.Other && !ear.IsNoise(line))];
        return remark with
        {
            // what one person asks another one isn't for the others
            To = computers.Contains(remark.To) || (remark.To != speaker && languages.ContainsKey(remark.To) && (seats[remark.To].Alive || !seats[speaker].Alive)) ? remark.To
                : isAddressed ? remark.Seat
                : remark.Question == Question.Why && computers.Contains(accuser) ? accuser
                : isForSame && others.Contains(thread.With) ? thread.With
                : others.Length > 0 ? others[chance.Next(others.Length)] : -1,
        };

        static Remark Look(Remark remark) => remark is { Topic: Topic.Suspects or Topic.Trusts, Seat: >= 0, Role: not RoleCode.Unknown } ? remark with { Topic = Topic.Found } : remark;
    }

    private static bool IsDetectivesClaim(Remark remark) => remark is { Topic: Topic.Claims, Role: RoleCode.Detective };

    private static bool IsSeersClaim(Remark remark) => remark is { Topic: Topic.Claims, Role: RoleCode.Seer } or { Topic: Topic.Found };

    /// <summary>In this language a person is asked and answered, whatever the others speak.</summary>
    public void SpeaksTo(int person, string language) => languages[person] = language;

    /// <summary>The village speaks a language as soon as all people at the table do.</summary>
    public void Follow(string language)
    {
        if (languages.Values.All(spoken => spoken == language))
            book = book.In(language);
    }

    /// <summary>Whether somebody has said who he is so that it rings true. All hear the same words, so it does so for all or for nobody.</summary>
    public bool IsConvincing(int speaker) => convincing.Contains(speaker);

    /// <summary>Who has spoken last by day among those who are <paramref name="alive"/>, or among the dead.</summary>
    public int LastSpeaker(bool alive = true) => speakers.GetValueOrDefault(alive, -1);

    /// <summary>Whether a person waits for an answer: whatever else is said now would sound like one.</summary>
    public bool OwesAnswer(bool alive) => questions.GetValueOrDefault(alive);

    /// <summary>Whether somebody has put in a good word for this player since he was accused.</summary>
    public bool IsCleared(int accused) => topic == (accused, false);

    /// <summary>Whether the talk is still about an accusation of this player, and <paramref name="strictly"/> about nothing else since: "you're right" answers the last words.</summary>
    public bool IsAbout(int accused, bool strictly = false) => topic == (accused, true) && !(strictly && hasDigressed);

    /// <summary>Remembers who accused whom last, for the question why, and how a claim sounded. What is said by night isn't <paramref name="isOpen">heard by all</paramref>.</summary>
    public void Note(int speaker, Remark remark, bool isOpen)
    {
        var isAlive = seats[speaker].Alive;
        if (isOpen || !isAlive)
            (speakers[isAlive], questions[isAlive]) = (speaker, remark is { ByPerson: true, Topic: Topic.Asks });
        if (remark.Also.Append(remark).Any(said => said.Topic == Topic.Claims))
        {
            if (chance.NextDouble() < Persuasion)
                convincing.Add(speaker);
            else
                convincing.Remove(speaker);
        }

        if (remark.Also.Any(static said => said.Topic == Topic.Recants))
            seers.Remove(speaker);
        if (remark.Also.Append(remark).Any(IsSeersClaim))
            seers.Add(speaker);
        if (remark.Also.Append(remark).Any(IsDetectivesClaim))
            detectives.Add(speaker);
        latest = remark.Seat >= 0 ? remark.Seat : latest;
        lines++;
        if (remark.ByPerson)
        {
            var before = threads.GetValueOrDefault(speaker);
            threads[speaker] = new Thread(remark.To, remark.Seat >= 0 ? remark.Seat : before?.Seat ?? -1, lines) { IsAnswered = before is { IsAnswered: true } && before.With == remark.To, HasSpoken = before is { HasSpoken: true } && before.With == remark.To };
        }

        foreach (var (person, thread) in threads.Where(thread => thread.Value.With == speaker && lines - thread.Value.At <= LongestThread).ToArray())
            threads[person] = remark.Seat >= 0 ? thread with { Seat = remark.Seat, At = lines, IsAnswered = true, HasSpoken = true } : thread with { HasSpoken = true };
        if (isOpen && isAlive)
        {
            // the living don't hear the dead
            hasDigressed = remark is not { Topic: Topic.Suspects or Topic.CallsForVote or Topic.Found or Topic.Trusts or Topic.Doubts or Topic.Asks, Seat: >= 0 };
            topic = hasDigressed ? topic : (remark.Seat, remark.IsAccusation);
        }

        if (remark is { Topic: Topic.Suspects or Topic.CallsForVote or Topic.Found, Seat: >= 0 })
            accusers[remark.Seat] = speaker;
        if (remark is { Topic: Topic.Suspects or Topic.CallsForVote or Topic.Found or Topic.Trusts, Seat: >= 0, ByPerson: false })
            opinion = (speaker, remark.Seat);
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

    /// <summary>What a person talks about with somebody.</summary>
    private sealed record Thread(int With, int Seat, int At)
    {
        /// <summary>The other has spoken since.</summary>
        public bool HasSpoken { get; init; }

        /// <summary>The other has named somebody since.</summary>
        public bool IsAnswered { get; init; }
    }
}
