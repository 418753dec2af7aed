using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>What lines refer to, as the talk goes: who is "he", whose turn it is to answer "why?", and what "and you?" asks.</summary>
internal sealed partial class Conversation
{
    /// <summary>How many claims sound true.</summary>
    private const double Persuasion = 0.9;

    private readonly Dictionary<int, int> accusers = [];

    /// <summary>Whom each player has accused last.</summary>
    private readonly Dictionary<int, int> charges = [];

    /// <summary>Whom somebody says he has kept alive.</summary>
    private readonly HashSet<int> rescued = [];

    /// <summary>Of whom each player has spoken last for or against, and when.</summary>
    private readonly Dictionary<int, (int Seat, bool IsAgainst, int At)> verdicts = [];
    private readonly HashSet<int> seers = [];
    private readonly HashSet<int> detectives = [];
    private readonly HashSet<int> convincing = [];

    /// <summary>Who has said what he is, be it true or not.</summary>
    private readonly HashSet<int> claimants = [];

    /// <summary>Which people have said in so many words who they are, or whom they have looked at.</summary>
    private readonly HashSet<int> avowed = [];

    /// <summary>What each person has asked last, for "and you?"</summary>
    private readonly Dictionary<int, Question> asked = [];

    /// <summary>What each person wants to hear: his last question, or whether it is true what he has accused somebody of.</summary>
    private readonly Dictionary<int, (Remark Question, int At)> open = [];
    private (int Speaker, int Seat) opinion = (-1, -1);

    /// <summary>Which villager has told last what he saw, and when.</summary>
    private (int Speaker, int At) report = (-1, -LongestThread - 1);

    /// <summary>When somebody has last said something of each player, and whether it was a card that he claims.</summary>
    private readonly Dictionary<int, (int At, bool IsClaim)> spokenOf = [];

    /// <summary>Who was accused, defended or asked last: what "I think so, too" refers to.</summary>
    private (int Seat, bool IsAccused) topic = (-1, false);

    /// <summary>Whether somebody has changed the subject since.</summary>
    private bool hasDigressed;

    /// <summary>Who has spoken last among the dead, and among the living.</summary>
    private readonly Dictionary<bool, int> speakers = [];

    /// <summary>Who has spoken last behind closed doors by night; -1 for nobody.</summary>
    public int LastWhisperer { get; private set; } = -1;

    /// <summary>Whether the last words were a person's question, among the dead, and among the living.</summary>
    private readonly Dictionary<bool, bool> questions = [];

    /// <summary>Whom somebody has named last.</summary>
    private int latest = -1;

    /// <summary>Whom the village has voted out last, or else who has died last.</summary>
    private int condemned = -1;

    /// <summary>What each person talks about with whom, and when the last word of it was said.</summary>
    private readonly Dictionary<int, Thread> threads = [];

    /// <summary>Whom each person says he has looked at, as long as he hasn't told what he saw.</summary>
    private readonly Dictionary<int, (int Seat, int At)> looks = [];
    private int lines;

    /// <summary>So many say who they are when a person asks the whole village.</summary>
    private const int MostCalled = 4;

    /// <summary>Which villager has last asked each player for a name, or accused him, and when.</summary>
    private readonly Dictionary<(int Player, bool Asks), (int By, int At)> pressed = [];

    /// <summary>Which role somebody has asked for last.</summary>
    private (RoleCode Role, int At) sought = (RoleCode.Unknown, 0);

    /// <summary>After so many lines, "he" and "why?" are about what the others have said since.</summary>
    private const int LongestThread = 3;

    /// <summary>For so many lines a question still waits for its answer.</summary>
    private const int LongestWait = 8;

    /// <summary>What a person's line means to the others, and who of those that hear it owes him an answer. By night that isn't <paramref name="isOpen">everybody</paramref>.</summary>
    public Remark Understand(string line, int speaker, Ear ear, IReadOnlyList<int> computers, bool isVote = false, bool isOpen = true, TimeSpan time = default)
    {
        line = AskOfNumber(CallOnce(Wording.InPlainDigits(line)), speaker);
        if (isOpen && CountDown(line, speaker, time) is { } count)
            return count;
        line = isOpen ? VoteAlong(NameByTurn(line, speaker), speaker) : line;
        string[] names = [.. seats.Select(static seat => Plain(seat.Name))];
        line = TakeSide(line, names);
        if (ear.CalledTogether(line, names, speaker) is var (start, called, end))
        {
            // what is said to each of them may be too short to tell the language
            if (ear.LanguageOf(line, names, sure: heard.Contains(speaker)) is { } language)
                SpeaksTo(speaker, language);

            // of those who can't answer, one is spoken to all the same
            int[] hearers = [.. called.Where(computers.Contains).DefaultIfEmpty(called[0])];
            var said = Understand($"{start}{Plain(seats[hearers[0]].Name)}{end}", speaker, ear, computers, isVote, isOpen);

            // "Bram, Ada, Tib: one of you three"
            if (said is { Topic: Topic.SmallTalk, Question: Question.None } && isOpen && called.Length > 2 && OneOfThem().IsMatch(line))
                said = said with { Topic = Topic.Suspects, Seat = hearers[0] };

            // "Bram, Ada, Tib, you are wolves" accuses them all
            if (said.IsAccusation && said.Seat == hearers[0])
                said = said with { Also = [.. said.Also, .. called.Where(other => other != said.Seat).Select(other => new Remark(said.Topic, other, said.Role))] };
            return said.To < 0 || said.To == hearers[0] || (said.IsAccusation && said.To == said.Seat) ? said with { To = hearers[0], AlsoTo = hearers[1..] } : said;
        }

        if (ToTwo(line, computers) is var (first, second))
        {
            var (one, other) = (Understand(first, speaker, ear, computers, isVote, isOpen), Understand(second, speaker, ear, computers, isVote, isOpen));
            return one.To < 0 || other.To < 0 || one.To == other.To ? one with { Also = [.. one.Also, other, .. other.Also] } : one with { Next = other, Also = [.. one.Also, other, .. other.Also] };
        }

        line = CallInFull(line, ear);
        line = Ask(Complete(seats.Where(static seat => seat.Name.Contains(' ')).Aggregate(line, static (rest, seat) => rest.Replace(seat.Name, Plain(seat.Name), StringComparison.OrdinalIgnoreCase)), speaker), speaker);
        var before = threads.GetValueOrDefault(speaker);
        var saying = new Saying(line, speaker, ear, [.. seats.Select(static seat => Plain(seat.Name))], computers)
        {
            Thread = before is not null && lines - before.At <= (seats[speaker].Result == WinningStatus.Unknown ? LongestThread : 2 * LongestWait) ? before : new Thread(-1, -1, lines),
            Before = before,
            IsVote = isVote,
            IsOpen = isOpen,
        };
        saying = saying with { SaysHim = HimOrHer().IsMatch(line), Line = NameThem(saying) };
        saying = saying with { Line = line = NameHimOrHer(saying) };

        // "Bram, whom will you look at tonight?", and then "please look at Ada"
        if (saying.Thread.With >= 0 && seats[saying.Thread.With].Alive && isOpen && Waiting(speaker) is { Question: Question.Plan or Question.Power or Question.Seen or Question.OwnRole } && AsksForDeed().IsMatch(line))
            saying = saying with { Line = line = $"{names[saying.Thread.With]}, {line}" };
        if (line.StartsWith(Picture, StringComparison.Ordinal) || IsPiece(saying))
            return new Remark(Topic.SmallTalk) { ByPerson = true, Language = languages.GetValueOrDefault(speaker) };
        var remark = Hear(saying);
        remark = Continue(remark, saying);
        remark = Reread(remark, saying);
        remark = Blame(WeighBallot(remark, saying), saying);
        remark = Nod(remark, saying);
        remark = AskWhy(remark, saying);
        remark = AskForMeaning(AskForMore(ReadNumber(ReadName(remark, saying), saying), saying), saying);

        // "Bram, me too!", "Bram, haha!" is said to him, and nothing against him
        if (remark is { Topic: Topic.SmallTalk or Topic.Suspects or Topic.Moans, Question: Question.None, Seat: >= 0, Also: [] } && (remark.To < 0 || remark.To == remark.Seat) && saying.Mentions(remark.Seat) && computers.Contains(remark.Seat) && seats[remark.Seat].Alive == seats[speaker].Alive && NodsAlong().Match(saying.Nameless) is { Success: true } nod)
            remark = new Remark(nod.Groups["laughs"].Success ? Topic.Praises : Topic.SmallTalk) { To = remark.Seat, Answer = nod.Groups["laughs"].Success ? null : Occasion.IsOfOneMind, ByPerson = true, Language = remark.Language };

        // "I found a wolf." "Bram"
        if (remark is { Topic: Topic.Suspects, Seat: >= 0 } && catches.Remove(speaker, out var caught) && lines - caught <= LongestWait)
            remark = remark with { Topic = Topic.Found, Role = RoleCode.Zazovuda };
        if (remark.Seat < 0 && Catch().IsMatch(saying.Line))
            catches[speaker] = lines;

        // "do you want to know whom I looked at?", and then "Bram is the other one"
        else if (remark is { Topic: Topic.Announces, Seat: < 0 } && seers.Contains(speaker) && !Deed().IsMatch(saying.Line))
            announced[speaker] = lines;
        else if (remark is { Topic: Topic.Suspects or Topic.Trusts, Seat: >= 0, Why: null } && announced.Remove(speaker, out var news) && lines - news <= LongestWait)
            remark = remark with { Topic = Topic.Found, Role = remark.Topic == Topic.Trusts ? RoleCode.Villager : RoleCode.Zazovuda };

        // "I saved somebody last night." "It was Bram"
        if (remark is { Topic: Topic.Suspects or Topic.SmallTalk, Seat: >= 0, Why: null } && deeds.Remove(speaker, out var deed) && lines - deed <= LongestWait)
            remark = remark with { Topic = Topic.Trusts, IsRescue = true };
        if (remark.Seat < 0 && Deed().IsMatch(saying.Line))
            deeds[speaker] = lines;
        remark = ReadAura(remark, saying);
        remark = Direct(Propose(Betray(remark, saying), saying), saying);

        // "I have poisoned Ada, sorry. Vote for Bram now!" is news for Ada as well
        if (remark is { Topic: not Topic.Threatens, Next: null } && isOpen && seats[speaker] is { Alive: true, Result: WinningStatus.Unknown }
            && remark.Also.FirstOrDefault(also => also.Seat >= 0 && also.Seat != remark.To && also.Seat != remark.Seat && computers.Contains(also.Seat) && seats[also.Seat].Alive && Wording.Sentence().Split(line).Any(sentence => !sentence.Contains('?') && Poisons().IsMatch(sentence) && sentence.Contains(saying.Names[also.Seat], StringComparison.OrdinalIgnoreCase))) is { } poisoned)
            remark = remark with { Next = new Remark(Topic.Threatens, poisoned.Seat, RoleCode.Witch) { To = poisoned.Seat, ByPerson = true, Language = remark.Language } };
        // "poor Mira, she only wanted our votes! Fitz, does your dog bite?" is for Fitz in the end
        if (remark.Next is null && Wording.Sentence().Split(line) is [_, .., var ending] && ending.Contains('?') && int.TryParse(Call().Match(Marked(ending, names)).Groups["who"].Value, out var asked) && asked != remark.To && !remark.AlsoTo.Contains(asked) && computers.Contains(asked))
            remark = remark with { Next = Understand(ending, speaker, ear, computers, isVote, isOpen) with { To = asked } };
        var about = remark.Seat < 0 ? line : Wording.Sentence().Split(line).FirstOrDefault(sentence => sentence.Contains(saying.Names[remark.Seat], StringComparison.OrdinalIgnoreCase), line);
        remark = remark with { IsAboutDay = !isOpen && IsAboutDay(about, ear) && !(remark.Seat >= 0 && (Tonight().IsMatch(line) || (remark.Topic == Topic.Trusts && NotHim().IsMatch(saying.Nameless)))) };


        // "Bram, did you protect anybody?", who says he is the Seer, and "whom would you take with you?", who is the Hunter
        if (remark is { Question: Question.Power, Role: RoleCode.Unknown, To: >= 0 } && remark.Wish == default && isOpen && seats[speaker] is { Alive: true, Result: WinningStatus.Unknown } && cards.GetValueOrDefault(remark.To, RoleCode.Villager) is not RoleCode.Villager and var card && DeedOfCard().Match(line) is { Success: true } power)
            remark = card == RoleCode.Hunter && power.Groups["Hunter"].Success ? remark with { Answer = Occasion.TakesAlong }
                : power.Groups[$"{card}"].Success ? remark : remark with { Question = Question.OwnRole, Seat = remark.To, Also = [] };

        // "defend yourself, or we vote you out" is best answered with a card, too
        if ((remark.Question == Question.OwnRole || (remark.Question == Question.Guilt && !line.Contains('?'))) && OrElse().IsMatch(line))
            remark = remark with { Question = Question.OwnRole, IsThreat = true };

        // "does anybody suspect you?" is about whoever answers
        remark = remark is { Topic: Topic.Asks, OfYou: Topic.Asks, Seat: < 0 } ? remark with { Seat = remark.To } : remark;
        if (remark is { Topic: Topic.Greets or Topic.SmallTalk, Seat: >= 0 } or { Question: Question.Silence, Seat: >= 0 })
            calls[speaker] = (remark.Seat, lines);

        // "Bram, you can't be a Villager, there are already three"
        if (remark is { Topic: Topic.Suspects, Question: Question.None, Seat: >= 0 } && remark.To == remark.Seat && cards.TryGetValue(remark.Seat, out var claimed) && ear.NamesCard(line, claimed))
            remark = remark with { IsAboutWord = true };
        remark = remark with { Group = ear.GroupIn(line, saying.Names, speaker) };

        // "why Ada? Ada, what do you say?" asks her, and whoever has accused her
        if (remark is { Question: Question.Guilt, To: >= 0 } && (remark.Next ?? remark.Also.FirstOrDefault(static also => also.Question is Question.Why or Question.Meant)) is { Question: Question.Why or Question.Meant, IsAboutAsker: false } why && (why.Seat < 0 || why.Seat == remark.To) && (why.To < 0 || why.To == remark.To))
            remark = remark with { Next = AccuserOf(remark.To) is >= 0 and var by && by != speaker && computers.Contains(by) ? why with { Question = Question.Why, Seat = remark.To, To = by, ByPerson = true, Language = remark.Language } : null };
        if (remark.Next is { To: < 0 } besides)
            remark = remark with { Next = besides with { To = remark.To, Seat = besides.Question == Question.OwnRole ? remark.To : besides.Seat, ByPerson = true, Language = remark.Language } };
        if (remark.Topic == Topic.Asks)
            open[speaker] = (remark, lines);
        else if (remark.IsAccusation && remark.To == remark.Seat)
            open[speaker] = (remark with { Topic = Topic.Asks, Question = Question.Guilt, Role = RoleCode.Unknown, Also = [] }, lines);
        return remark;
    }

    /// <summary>"8, Odo, is it true?" calls one player, and not two.</summary>
    private string CallOnce(string line) => NumberAndName().Match(line) is { Success: true } call && int.TryParse(call.Groups["number"].Value, out var number) && number >= 1 && number <= seats.Count
        && seats[number - 1].Name.Split(' ').Contains(call.Groups["name"].Value, StringComparer.OrdinalIgnoreCase) ? line[call.Groups["name"].Index..] : line;

    /// <summary>"Kit, 6?" asks Kit about number 6.</summary>
    private string AskOfNumber(string line, int speaker) => CallAndNumber().Match(line) is { Success: true } call && seats.FirstOrDefault(seat => seat.Alive && seat.Index != speaker && seat.Name.Split(' ').Contains(call.Groups["who"].Value, StringComparer.OrdinalIgnoreCase)) is { } called
        ? languages.GetValueOrDefault(speaker) switch { "vi" => $"{Plain(called.Name)}, bạn nghĩ sao về số {call.Groups["number"].Value}?", "th" => $"{Plain(called.Name)} คิดยังไงกับเบอร์ {call.Groups["number"].Value}", _ => $"{Plain(called.Name)}, what do you think of {call.Groups["number"].Value}?" } : line;

    /// <summary>"Minh Khoi" is Minh Khôi. In English, so is "Minh" alone; in Vietnamese that may be a word without its marks.</summary>
    private string CallInFull(string line, Ear ear)
    {
        string[] names = [.. seats.Select(static seat => Plain(seat.Name))];
        line = names.Where(static name => name.Contains(' ') && !name.All(char.IsAscii)).Aggregate(line, static (rest, name) => Regex.Replace(rest, $@"(?<!\p{{L}}){Regex.Escape(Vocabulary.WithoutMarks(name))}(?!\p{{L}})", name, RegexOptions.IgnoreCase));
        var isVietnamese = ear.LanguageOf(line, names) == "vi";

        // "poor Odo" is Old Odo, but "theo" is also a Vietnamese word
        foreach (var name in names)
        {
            if (name.Split(' ') is [var title, var own] && Vocabulary.Titles.Contains(title))
                line = Regex.Replace(line, $@"(?<!\p{{L}}|{Regex.Escape(title)}\s+){Regex.Escape(own)}(?!\p{{L}})", name, isVietnamese ? RegexOptions.None : RegexOptions.IgnoreCase);
        }

        if (isVietnamese)
            return line;
        foreach (var name in names)
        {
            if (name.Split(' ') is [var first, var last] && !Vocabulary.Titles.Contains(first) && names.Count(other => other.Split(' ').Contains(first)) == 1)
                line = Regex.Replace(line, $@"(?<!\p{{L}}){Regex.Escape(first)}(?!\p{{L}}|\s+({Regex.Escape(last)}|{Vocabulary.WithoutMarks(last)}))", name);
        }

        return line;
    }

    /// <summary>"I've poisoned Bram" threatens him more than it accuses him, "I take Ada instead" then threatens her, and "Bram was delicious, I mean... poor Bram!" gives the speaker away, as "thank you, whoever protected Bram" does.</summary>
    private Remark Betray(Remark remark, Saying saying) => !saying.IsOpen || seats[saying.Speaker] is not { Alive: true, Result: WinningStatus.Unknown } || saying.Line.Contains('?') ? remark
        : poisoners.Contains(saying.Speaker) && Instead().Match(Marked(saying.Line, saying.Names)) is { Success: true } change && int.TryParse(change.Groups["whom"].Value, out var prey) && prey != saying.Speaker && prey < seats.Count && seats[prey].Alive
            ? remark with { Topic = Topic.Threatens, Question = Question.None, Seat = prey, Role = RoleCode.Witch, To = prey }
        : remark is { Topic: Topic.Suspects or Topic.SmallTalk or Topic.Threatens, Seat: >= 0 } && seats[remark.Seat].Alive && Poisons().IsMatch(saying.Line) ? remark with { Topic = Topic.Threatens, Role = RoleCode.Witch, To = remark.Seat }
        : cards.GetValueOrDefault(saying.Speaker, RoleCode.Villager) == RoleCode.Villager && !remark.Also.Prepend(remark).Any(static said => said.IsRescue || said.Topic == Topic.Claims)
            && KnowsPrey().Match(WithNumbers(saying.Line, saying.Names)) is { Success: true } insight && int.TryParse(insight.Groups["whom"].Value, out var ward) && ward != saying.Speaker && ward < seats.Count && seats[ward].Alive && !rescued.Contains(ward)
            ? new Remark(Topic.Slips, ward) { To = saying.Computers.Contains(ward) ? ward : -1, ByPerson = true, Language = remark.Language }
        : Blurts().IsMatch(saying.Line) ? new Remark(Topic.Slips) { ByPerson = true, Language = remark.Language } : remark;

    /// <summary>"Bram has a good aura, I looked" is the word of an Aura Seer, who claims no other card by it.</summary>
    private Remark ReadAura(Remark remark, Saying saying)
    {
        var isOwner = (remark.Also.Prepend(remark).FirstOrDefault(static said => said.Topic == Topic.Claims)?.Role ?? cards.GetValueOrDefault(saying.Speaker)) == RoleCode.AuraSeer;
        if (!isOwner && !(cards.GetValueOrDefault(saying.Speaker) != RoleCode.Seer && Aura().IsMatch(saying.Line)))
            return remark;
        var read = Read(remark) with { Also = [.. remark.Also.Select(Read)] };
        return isOwner || !read.Also.Prepend(read).Any(static said => said.IsAura) ? read : read with { Also = [.. read.Also, new Remark(Topic.Claims, Role: RoleCode.AuraSeer)] };

        static Remark Read(Remark said) => said is { Topic: Topic.Found, Seat: >= 0 } or { Topic: Topic.Trusts or Topic.Suspects, Seat: >= 0, Why: null }
            ? said with { Topic = said.Topic == Topic.Trusts || (said.Topic == Topic.Found && !said.IsAlarming) ? Topic.Trusts : Topic.Suspects, Role = RoleCode.Unknown, IsAura = true } : said;
    }

    /// <summary>Whether the pack talks about the day to come; "they'll come for me tomorrow. Who now?" asks for tonight's prey.</summary>
    private static bool IsAboutDay(string line, Ear ear) =>
        ear.TellsPlans(line) && !(line.Split(['.', '!', '?'], StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries) is [.., var last] && ear.AsksWho(last) && !ear.TellsPlans(last));

    /// <summary>The two halves of a line that asks one player by name, and then another one: "Bram, who are you? And you, Ada?" asks both the same.</summary>
    private (string First, string Second)? ToTwo(string line, IReadOnlyList<int> computers)
    {
        string[] names = [.. seats.Select(static seat => Plain(seat.Name))];
        var marked = Marked(line, names);
        foreach (System.Text.RegularExpressions.Match next in Next().Matches(marked))
        {
            var (first, second) = (marked[..next.Index].Trim(), marked[(next.Index + next.Length)..]);

            // "thank you, Bram! Ada, what about you?" asks her, and is kind to him
            if (first.Contains('@') && IsKind().IsMatch(first) && !Asks().IsMatch(first) && Same().IsMatch(second) && CalledIn(second) is { } heir && !first.Contains($"@{heir}", StringComparison.Ordinal))
                return (Named(first), Named(second));
            if (CalledIn(first) is not { } one || CalledIn(second) is not { } other || one == other || OneOfTwo().IsMatch(first))
                continue;

            // "well played, Bram! Ada, forgive me!" is for both, too
            if (IsKind().IsMatch(first) && IsKind().IsMatch(second))
                return (Named(first), Named(second));
            if (!Asks().IsMatch(first) || !Asks().IsMatch(second) || (OnlyName().IsMatch(second) && !AsksOfHimself().IsMatch(first)))
                continue;

            // "Ada, are you the Seer? Bram, what do you say?" wants to hear of him whether she is
            if (OfOwnCard().IsMatch(first) && OnlyWhatThink().IsMatch(second))
                return (Named(first), Named($"@{other}, what do you think of @{one}?"));
            var question = Regex.Replace(Wording.Sentence().Split(first)[^1], $@"[\s,]*@{one}(?!\d)[\s,:!]*", " ").Trim(' ', '?');
            return (Named(first), Named(Same().Replace(second, $"@{other}, {question}?")));
        }

        return null;

        int? CalledIn(string half) => int.TryParse(Call().Match(half).Groups["who"].Value, out var seat) && computers.Contains(seat) ? seat : null;
        string Named(string half) => Regex.Replace(half, @"@(\d+)", seat => int.TryParse(seat.Groups[1].Value, out var at) && at < names.Length ? names[at] : seat.Value);
    }

    /// <summary>What somebody thinks and means he knows best: "does Bram trust me?" asks what "Bram, do you trust me?" does, as long as he can answer.</summary>
    private string AskHimself(string line, string[] names, int speaker) => OfMind().Replace(line, asked =>
    {
        var seat = Array.FindIndex(names, name => name.Equals(asked.Groups["whom"].Value, StringComparison.OrdinalIgnoreCase));
        if (seat < 0 || seat == speaker || !seats[seat].Alive || !seats[speaker].Alive)
            return asked.Value;
        var verb = asked.Groups["verb"].Value.ToLowerInvariant() switch { "does" => "do", "is" => "are", "has" => "have", var same => same };
        return $"{names[seat]}, {asked.Groups["who"].Value}{verb} you {asked.Groups["mind"].Value}";
    });

    /// <summary>What the line itself says. Whoever calls himself the Seer and names a role has looked.</summary>
    private Remark Hear(Saying saying)
    {
        var (line, speaker, ear, names, _) = saying;
        line = OffersNews().Replace(NameHolder(NameKnown(AgainstWhom(line, names), saying), saying), "");

        // "you got me!", says who stands accused, or whose claim is contested
        if (seats[speaker] is { Alive: true, Result: WinningStatus.Unknown } && saying.IsOpen && accusers.ContainsKey(speaker) && GivesIn().IsMatch(saying.Nameless))
            line = cards.ContainsKey(speaker) ? "I lied" : "I'm a Zazovuda";

        // "I'm a wolf." "lol no", and "kidding!"
        if ((confessions.TryGetValue(speaker, out var confession) && lines - confession <= LongestWait && SaysNo().IsMatch(saying.Nameless)) || OnlyJokes().IsMatch(saying.Nameless))
            line = "jk";
        var liar = Liar(line, saying);
        line = AskHimself(seats[speaker].Alive ? AsTheDeadSaid(liar < 0 ? NameHim(line, saying) : line, names) : line, names, speaker);

        // one word doesn't change the language of a talk
        if (ear.LanguageOf(line, names, sure: heard.Contains(speaker)) is { } language)
            SpeaksTo(speaker, language);
        var lookedAt = looks.TryGetValue(speaker, out var look) && lines - look.At <= LongestWait ? look.Seat : -1;
        var him = lookedAt >= 0 ? lookedAt : liar >= 0 ? liar : Subject(saying) is >= 0 and var subject ? subject : Latest(saying);

        // "I'm the Seer." "No, I am." "Vote him!" isn't about himself
        him = him != speaker ? him : accusers.GetValueOrDefault(speaker, him) is var accuser && IsPast(accuser, saying) ? -1 : accuser;
        var remark = ear.Understand(line, names, speaker, him, languages.GetValueOrDefault(speaker), lookedAt) with { ByPerson = true, Language = languages.GetValueOrDefault(speaker) };
        looks.Remove(speaker);

        // "I'm a Villager, I swear on the Mayor" claims one card
        if (remark.Topic == Topic.Claims)
            remark = remark with { Also = [.. remark.Also.Where(static said => said.Topic != Topic.Claims)] };

        // "I checked Bram", "guess what", and then "wolf"
        if (lookedAt >= 0 && remark is { Topic: Topic.Announces, Seat: < 0 })
            looks[speaker] = (lookedAt, lines);
        if ((remark is { Topic: Topic.SmallTalk, Seat: >= 0 } && ear.TellsLook(line)) || GoesOnWithLooks(remark, saying))
        {
            looks[speaker] = (remark.Seat, lines);
            remark = remark with { Topic = Topic.Announces, Question = Question.None };
        }

        // "I'm the Seer, I looked at Bram. Guess what I saw!"
        if (remark is { Topic: Topic.Claims or Topic.Announces or Topic.Greets, Seat: < 0 } && !remark.Also.Any(static said => said.Topic == Topic.Found) && ear.TellsLook(line) && seats.Where(seat => seat.Index != speaker && saying.Mentions(seat.Index)).ToArray() is [var seen])
            looks[speaker] = (seen.Index, lines);

        // "so Bram is the Bodyguard!" repeats what he has said himself
        if (remark is { Topic: Topic.Found, Seat: >= 0 } && cards.TryGetValue(remark.Seat, out var own) && own == remark.Role && !seers.Contains(speaker) && !ear.TellsLook(line))
            remark = remark with { Topic = Topic.Trusts };

        // whoever was taken for the Seer, and then says "I meant Bram" or "I'm a simple villager", has never said it
        var isMore = cards.TryGetValue(speaker, out var taken) && taken != RoleCode.Villager;
        var isPlain = isMore && remark.Also.Append(remark).Any(static said => said is { Topic: Topic.Claims, Role: RoleCode.Villager });
        if (isMore && !avowed.Contains(speaker) && remark is { Topic: Topic.Suspects or Topic.SmallTalk or Topic.Trusts or Topic.Asks } && IMean().IsMatch(line))
            remark = remark with { Topic = Topic.Corrects, Question = Question.None };
        var denies = ear.DeniesClaim(line) || remark.Topic == Topic.Corrects || isPlain;
        if (ear.TakesBack(line) || isPlain || (denies && isMore && !avowed.Contains(speaker)))
            remark = remark with { Also = [new Remark(Topic.Recants) { IsMisheard = denies && !avowed.Contains(speaker) }, .. remark.Also] };

        // "Bram was the Seer, I know. I lied because I'm the Witch!" is no news about Bram
        if (isMore && avowed.Contains(speaker) && remark.Seat >= 0 && !seats[remark.Seat].Alive && Wording.Sentence().Split(line) is [_, _, ..] sentences && Array.Find(sentences, ear.TakesBack) is { } admission)
            return Hear(saying with { Line = admission });

        // "I was wrong about Bram, I only wanted to look important" takes back more than what was said of him
        if (isMore && avowed.Contains(speaker) && OwnsUp().IsMatch(line))
            remark = new Remark(Topic.SmallTalk) { Also = [new Remark(Topic.Recants)], ByPerson = true, Language = remark.Language };
        if (remark.Also.Append(remark).Any(said => said is { Topic: Topic.Claims, Role: not RoleCode.Villager } || (said.Topic == Topic.Found && ear.TellsLook(line))))
            avowed.Add(speaker);
        var tellsLooks = remark.Also.Append(remark).Any(IsSeersClaim) && Results().IsMatch(line) && !Guesses().IsMatch(line);
        return seers.Contains(speaker) || remark.Also.Append(remark).Any(IsSeersClaim) ? Look(remark) with { Also = [.. remark.Also.Select(Look)] } : remark;

        Remark Look(Remark remark) => remark is not { Topic: Topic.Suspects or Topic.Trusts, Seat: >= 0, Why: null } ? remark
            : remark.Role != RoleCode.Unknown ? remark with { Topic = Topic.Found }

            // "I'm the Seer, Bram is clean"
            : tellsLooks ? remark with { Topic = Topic.Found, Role = remark.Topic == Topic.Trusts ? RoleCode.Villager : RoleCode.Zazovuda } : remark;
    }

    /// <summary>After "do you trust Bram?", "and Nell?" is about Nell, but "and you, Nell?" is for her, and about Bram.</summary>
    private Remark Continue(Remark remark, Saying saying)
    {
        var (speaker, ear, thread) = (saying.Speaker, saying.Ear, saying.Thread);
        if (remark is { Topic: Topic.Announces, Seat: >= 0 })
            return remark;

        // "is Bram the Seer?", and then "and the Witch?"
        if (remark is { Topic: Topic.Claims, Also: [] } && saying.Line.TrimEnd().EndsWith('?') && ear.GoesOn(saying.Line))
            remark = remark with { Topic = Topic.Asks, Question = Question.WhoHasRole };
        if (remark.Question == Question.Again || (Waiting(speaker) is not null && YesOrNo().IsMatch(saying.Line)) || (Waiting(speaker) is { Question: Question.Voting or Question.Self or Question.Meaning } && OnlyWhere().IsMatch(saying.Line)) || (Waiting(speaker) is { Question: Question.OwnDeath or Question.WhoDied or Question.Ending or Question.Outcome } && OnlyAsks().IsMatch(saying.Line)))
            return Repeat(remark, saying);

        // "Nell, and the night before?", "and the first night, Nell?", "who was it this time, Nell?"
        if (Math.Max(remark.Seat, remark.To) is >= 0 and var seer && cards.GetValueOrDefault(seer) == RoleCode.Seer && Uncalled().Replace(saying.Nameless, "") is var rest && rest != saying.Nameless)
        {
            if (OnlyNight().Match(rest) is { Success: true } earlier)
                return remark with { Topic = Topic.Asks, Question = Question.Seen, Seat = seer, To = seer, Number = NightOf(earlier, saying), Also = [] };
            if (WhoThisTime().IsMatch(rest))
                return remark with { Topic = Topic.Asks, Question = Question.Seen, Seat = seer, To = seer, Also = [] };
        }

        // "Nell, whom did you vote for yesterday?", and then "and the day before?"
        if (Waiting(speaker) is { Question: Question.Ballot } && OnlyNight().Match(saying.Line) is { Success: true } day)
            return Repeat(remark with { Seat = -1 }, saying) with { Number = NightOf(day, saying) };

        // "Nell, what did you see?", or "I looked at Bram", and then "and the first night?"
        var isAsked = Waiting(speaker) is { Question: Question.Seen or Question.Power or Question.Checked };
        if ((isAsked || lines - report.At <= LongestThread) && OnlyNight().Match(saying.Line) is { Success: true } night)
            return (isAsked ? Repeat(remark with { Seat = -1 }, saying) : remark with { Topic = Topic.Asks, Question = Question.Seen, Seat = -1, To = report.Speaker, Also = [] })
                with { Number = NightOf(night, saying) };

        // "whom did you vote for yesterday?" "Ada." "And today?"
        if (thread.With >= 0 && Waiting(speaker) is { Question: Question.Ballot or Question.SuspectAndWhy or Question.Voters or Question.Why } && OnlyToday().IsMatch(saying.Line))
            return remark with { Topic = Topic.Asks, Question = Question.Vote, Seat = -1, To = thread.With, Also = [] };

        // "do you trust me?" "Not yet." "And now?"
        if (Waiting(speaker) is { Question: Question.Opinion } && OnlyToday().IsMatch(saying.Line))
            return Repeat(remark with { Seat = -1 }, saying);

        // "why should I trust you?" "You only have my word." "That's no reason"
        if (remark is { Question: Question.Why, Seat: < 0, IsAboutAsker: false } && Waiting(speaker) is { Question: Question.Proof, To: >= 0 } proof && proof.To == thread.With && thread.HasSpoken)
            return Repeat(remark, saying);

        // "tell me a joke", and then "haha, another one?"
        if (Waiting(speaker) is { Question: Question.Joke } && Another().IsMatch(saying.Nameless))
            return Repeat(remark with { Seat = -1 }, saying);

        // "give me a name" "Bram." "Another one"
        if (saying.IsOpen && thread is { With: >= 0, IsAnswered: true } && Waiting(speaker) is { Question: Question.Suspect or Question.Vote or Question.Killers } && Another().IsMatch(saying.Nameless))
            return remark with { Topic = Topic.Asks, Question = Question.OtherSuspect, Seat = thread.Seat, To = thread.With, Also = [] };

        // "who are you?" "I'm a Villager." "Are you sure?", and "where were you last night?" "In bed." "Can anybody confirm that?"
        if (remark is { Question: Question.Proof or Question.Why or Question.Secrecy, IsAboutAsker: false } && thread.HasSpoken && Waiting(speaker) is { Question: Question.OwnRole or Question.Seen, To: >= 0 } told && told.To == thread.With && (remark.Question == Question.Proof || AreYouSure().IsMatch(saying.Nameless) || (told.Question == Question.Seen && Doubts().IsMatch(saying.Line))))
            return remark with { Question = Question.Proof, IsAboutTrust = true, Seat = -1, To = told.To };

        // "who are you?" "I'd rather not say." "Seer or Witch?", or only "Seer?"
        if (remark is { Question: Question.Meaning or Question.WhoHasRole or Question.None, Topic: Topic.Asks or Topic.Claims } && saying.Ear.CardIn(saying.Line) is not default(RoleCode) and var asks && OnlyCards().Match(saying.Nameless) is { Success: true } guess
            && (Math.Max(remark.To, remark.Seat) is >= 0 and var guessed ? guessed : Waiting(speaker) is { Question: Question.OwnRole, To: >= 0 } secret && secret.To == thread.With ? thread.With : -1) is var holds && (holds >= 0 || guess.Groups["or"].Success))
        {
            sought = guess.Groups["or"].Success ? sought : (asks, lines);
            return remark with { Topic = Topic.Asks, Question = Question.OwnRole, Role = guess.Groups["or"].Success ? RoleCode.Unknown : asks, Seat = holds, To = holds, Also = [] };
        }

        // "who are you?" "I'd rather not say." "Come on, just a hint"
        if (remark is not { Topic: Topic.CallsForVote, Seat: >= 0 } && thread is { With: >= 0, HasSpoken: true } && Waiting(speaker) is { } kept && kept.To == thread.With && (remark.Seat < 0 || remark.Seat == kept.To) && Coaxes().IsMatch(saying.Nameless))
            return Repeat(remark with { Seat = -1 }, saying);

        // "Nell, any thoughts?", and then "about Bram"
        if (remark is { Topic: Topic.CallsForVote or Topic.SmallTalk, Seat: >= 0 } && thread.With >= 0 && thread.With != remark.Seat && Waiting(speaker) is { Question: Question.Suspect or Question.Opinion or Question.Why, IsAboutAsker: false }
            && OnlyAbout().IsMatch(WithName(saying.Line, saying.Names[remark.Seat], "")))
            return remark with { Topic = Topic.Asks, Question = Question.Opinion, To = thread.With };

        // "Nell, did you look at Bram?", and then "Nell, and Ada?"
        if (Waiting(speaker) is { Question: Question.Checked or Question.Opinion or Question.Living or Question.Card or Question.Voters or Question.Ballot, IsAboutAsker: false, Seat: >= 0, To: >= 0 } same && same.Seat != same.To && AndHim().IsMatch(saying.Nameless)
            && seats.Where(seat => saying.Mentions(seat.Index)).OrderByDescending(seat => saying.Line.LastIndexOf(saying.Names[seat.Index], StringComparison.OrdinalIgnoreCase)).Select(static seat => seat.Index).ToArray() is [var other, ..] meant && other != same.To)
            return same with { Seat = other, Other = -1, To = meant.Length > 1 ? meant[1] : same.To, Also = [], Language = remark.Language };

        // "Nell, Ada?" wants to hear what Nell thinks of her
        if (remark is { Question: Question.Suspect, Seat: >= 0, To: >= 0 } && remark.Seat != remark.To && TwoNames().IsMatch(saying.Nameless))
            return remark with { Question = Question.Opinion };

        // "I looked at Bram, he's good", and then "so who is left?"
        if (remark is { Question: Question.Living, Seat: < 0 } && saying.IsOpen && findings.TryGetValue(speaker, out var look) && lines - look <= LongestThread && WhoIsLeft().IsMatch(saying.Nameless))
            return remark with { Question = Question.Suspect, Also = [] };

        // "did you see anything?" "No, I was in bed." "I was asleep, too" asks for no trust
        if (remark is { Question: Question.Opinion, IsAboutAsker: true, IsAboutTrust: true } && !saying.Line.Contains('?') && Waiting(speaker) is { Question: Question.Seen or Question.Health } && Ear.AnsweredBy(saying.Line) is Question.Seen or Question.Health)
            return new Remark(Topic.SmallTalk) { To = thread.With, ByPerson = true, Language = remark.Language };

        // "it's Bram!", and then "Bram, anything to say?"
        if (remark is { Question: Question.Silence, Seat: >= 0 } && Waiting(speaker) is { Question: Question.Guilt } accused && accused.To == remark.Seat && HasToSay().IsMatch(saying.Line))
            return remark with { Question = Question.Guilt, To = remark.Seat, Also = [] };

        // "whom do you suspect, Bram?", and then "Nell, please"
        if (remark.Seat >= 0 && Waiting(speaker) is { Question: not Question.Guilt } plea && plea.To != remark.Seat && OnlyPlease().IsMatch(saying.Nameless))
            return Repeat(remark, saying);

        // "Nell, vote with me!", and then "Ada, please!"
        if (saying.IsVote && seats[speaker] is { Alive: true, Vote: >= 0 } && remark.Seat >= 0 && seats[speaker].Vote != remark.Seat && OnlyPlease().IsMatch(saying.Nameless))
            return new Remark(Topic.CallsForVote) { To = remark.Seat, ByPerson = true, Language = remark.Language };

        // "everybody, say whom you suspect", and then "Nell first"
        if (remark is { Topic: Topic.CallsForVote or Topic.SmallTalk or Topic.Thanks, Seat: >= 0 } or { Question: Question.Silence, Seat: >= 0 } && (Waiting(speaker) is { Question: Question.Suspect or Question.OwnRole or Question.Seen or Question.SuspectAndWhy } || (Waiting(speaker) is { Question: Question.Vote } && !saying.IsVote)) && Waiting(speaker) is { } round && (round.Seat < 0 || round.Seat == round.To)
            && InTurn().IsMatch(WithName(saying.Line, saying.Names[remark.Seat], "")))
            return Repeat(remark, saying);

        // "Nell, whom do you trust?", and then "what about Ada?" in Vietnamese or Thai
        if (remark.Seat >= 0 && thread is { With: >= 0, HasSpoken: true } && thread.With != remark.Seat && Waiting(speaker) is { Question: Question.Trust or Question.Suspect or Question.Opinion or Question.Why } && WhatAbout().IsMatch(saying.Nameless))
            return remark with { Topic = Topic.Asks, Question = Question.Opinion, To = thread.With, Also = [] };
        if (remark.Seat >= 0 && ear.AsksAgain(saying.Line, saying.Names) && ear.SaysYou(saying.Line) && (Waiting(speaker) is { Question: Question.Opinion, IsAboutAsker: true } or { Question: Question.Why, IsAboutWord: true, Seat: >= 0 }) && Waiting(speaker) is { } doubt && doubt.Seat != remark.Seat)
            return doubt with { To = remark.Seat, Also = [], Language = remark.Language };
        if (remark.Seat >= 0 && ear.AsksAgain(saying.Line, saying.Names) && (asked.TryGetValue(speaker, out var question) || ear.SaysYou(saying.Line)))
        {
            // "what about you, Bram?" out of the blue, and "fine, thanks. And you, Bram?"
            if (question == Question.None)
                return remark with { Topic = Topic.Asks, Question = IsFine().IsMatch(saying.Line) ? Question.Health : Question.Suspect, To = remark.Seat };
            return question == Question.Opinion && ear.SaysYou(saying.Line) ? remark with { Topic = Topic.Asks, Question = thread.Seat < 0 || thread.Seat == remark.Seat ? Question.Suspect : question, Seat = thread.Seat, To = remark.Seat }
                : remark with { Topic = Topic.Asks, Question = question };
        }

        // "I'm a Villager." "And you?"
        if (remark.Seat < 0 && thread.With >= 0 && ear.SaysYou(saying.Line) && ear.AsksAgain(saying.Line, saying.Names) && asked.TryGetValue(speaker, out var again))
            return remark with { Topic = Topic.Asks, Question = again, To = thread.With };

        // "Bram is the wolf." "Do you really want to vote for me?" "Yes, I do", "yes, why shouldn't I?"
        if (remark is { Topic: Topic.SmallTalk or Topic.Trusts } or { Topic: Topic.Asks, Question: Question.None or Question.Why or Question.WhyNot or Question.Meant or Question.Guilt or Question.Opinion or Question.Agreement or Question.Silence } && Waiting(speaker) is { Question: Question.Guilt, To: >= 0 } charge && charge.To == thread.With && thread.HasSpoken && Insists().IsMatch(WithName(saying.Line, saying.Names[charge.To], "")))
            return remark with { Topic = Topic.Suspects, Question = Question.None, Seat = charge.To, To = charge.To };

        // "we all vote for Bram", and then "Nell, are you in?"
        if ((remark.To >= 0 ? remark.To : remark.Seat) is >= 0 and var helper && Waiting(speaker) is { Question: Question.Guilt, To: >= 0 } call && helper != call.To && seats[helper].Alive && WithMe().IsMatch(WithName(saying.Line, saying.Names[helper], "")))
            return remark with { Topic = Topic.CallsForVote, Question = Question.None, Seat = call.To, To = helper };

        // "Nell, will you vote with us?"
        if (saying.IsOpen && seats[speaker].Alive && remark is { Topic: Topic.Asks, Question: Question.Vote or Question.Opinion or Question.Agreement or Question.Play or Question.None } && (remark.To >= 0 ? remark.To : remark.Seat) is >= 0 and var ally && seats[ally].Alive && VotesWithUs().IsMatch(saying.Line))
            return remark with { Topic = Topic.CallsForVote, Question = Question.None, Seat = remark.Also.FirstOrDefault(also => also.IsAccusation && also.Seat != ally)?.Seat ?? -1, To = ally, IsAboutAsker = false };

        // "Nell, are you in?", while all vote
        if (saying.IsVote && seats[speaker].Alive && remark is { Topic: Topic.SmallTalk } or { Question: Question.Agreement or Question.Play or Question.Opinion } && (remark.To >= 0 ? remark.To : remark.Seat) is >= 0 and var voter && JoinsIn().IsMatch(WithName(saying.Line, saying.Names[voter], "")))
            return remark with { Topic = Topic.CallsForVote, Question = Question.None, Seat = -1, To = voter, IsAboutAsker = false };

        // "Nell, are you with us?", when he has named nobody
        if (saying.IsOpen && seats[speaker] is { Alive: true, Result: WinningStatus.Unknown } && remark.Question == Question.Agreement && (remark.To >= 0 ? remark.To : remark.Seat) is >= 0 and var friend && !(verdicts.TryGetValue(speaker, out var stand) && lines - stand.At <= LongestWait) && JoinsIn().IsMatch(WithName(saying.Line, saying.Names[friend], "")))
            // but another person has: "it's Ada!", says his friend
            return verdicts.Where(word => word.Key != speaker && threads.ContainsKey(word.Key) && word.Value.IsAgainst && lines - word.Value.At <= LongestWait && word.Value.Seat != friend && word.Value.Seat != speaker && seats[word.Value.Seat].Alive).OrderBy(static word => word.Value.At).Select(static word => word.Value.Seat).LastOrDefault(-1) is >= 0 and var common
                ? remark with { Topic = Topic.CallsForVote, Question = Question.None, Seat = common, To = friend, IsAboutAsker = false } : remark with { Question = Question.Play, Seat = -1, To = friend };

        // "whom did you save?" "Bram." "You saved Bram?"
        if (remark is { Topic: Topic.Asks, Question: Question.None, Seat: >= 0 } && thread is { IsAnswered: true } && thread.Seat == remark.Seat && thread.With != remark.Seat && ear.SaysYou(saying.Line))
            return remark with { Question = Question.Tale, Seat = -1, To = thread.With };

        // "you lied!", and then "about Bram"
        if (remark is { Topic: Topic.CallsForVote or Topic.SmallTalk, Seat: >= 0 } && Waiting(speaker) is { Question: Question.Guilt, To: >= 0 } liar && liar.To == thread.With && liar.To != remark.Seat && OnlyAbout().IsMatch(WithName(saying.Line, saying.Names[remark.Seat], "")))
            return remark with { Topic = Topic.Asks, Question = Question.Why, To = liar.To, IsAboutWord = true };

        // "it's Bram", and then "Nell?"
        if (remark is { Question: Question.Suspect or Question.Silence, Seat: >= 0 } && saying.Line.Contains('?') && ear.IsBare(saying.Line, saying.Names) && saying.IsOpen && verdicts.TryGetValue(speaker, out var verdict) && verdict.IsAgainst && lines - verdict.At <= LongestWait
            && Waiting(speaker) is { Question: Question.Guilt or Question.Opinion } doubted && (doubted.Seat == verdict.Seat || doubted.To == verdict.Seat) && verdict.Seat != remark.Seat && seats[verdict.Seat].Alive)
            return remark with { Question = Question.Opinion, Seat = verdict.Seat, To = remark.Seat };

        // "Bram, are you the wolf?", and then "Nell?"
        if (remark is { Question: Question.Suspect or Question.Silence, Seat: >= 0 } && saying.Line.Contains('?') && ear.IsBare(saying.Line, saying.Names) && saying.IsOpen
            && Waiting(speaker) is { To: >= 0, Question: Question.Guilt or Question.OwnRole or Question.Seen or Question.Ballot or Question.Health } asking && asking.To != remark.Seat && asking.To == thread.With)
            return Repeat(remark, saying);

        // "Nell and Ada both claim Seer", and then "whom do you believe, Ravi?" or "who is lying?"
        if (remark is { Question: Question.Trust or Question.Suspect } && Waiting(speaker) is { Question: Question.WhichToTrust or Question.WhichToDoubt, Seat: >= 0, Other: >= 0 } rivals && (remark.Question == Question.Trust || WhoLies().IsMatch(saying.Line))
            && Math.Max(remark.To, remark.Seat) is var judge && judge != rivals.Seat && judge != rivals.Other)
            return rivals with { Question = remark.Question == Question.Trust ? Question.WhichToTrust : Question.WhichToDoubt, To = judge, Also = [], Language = remark.Language };

        // "what does the Bodyguard do?" "Can I protect myself?"
        if (remark is { Question: Question.Itself or Question.Repeats, Role: RoleCode.Unknown } && Waiting(speaker) is { Role: not RoleCode.Unknown and var card })
            remark = remark with { Role = card };

        // "what does the Witch do?" "Can she kill?"
        if (remark is { Topic: Topic.Asks or Topic.SmallTalk, Question: Question.None, Role: RoleCode.Unknown } && Waiting(speaker) is { Question: Question.Meaning, Role: not RoleCode.Unknown } rule && CanHe().IsMatch(saying.Nameless))
            return rule with { To = remark.To, Words = saying.Line, Language = remark.Language };

        // "how do I vote?" "And if I don't?"
        if (Waiting(speaker) is { Question: Question.Voting or Question.Majority or Question.Help or Question.Electors } vote && AndIfNot().IsMatch(saying.Nameless))
            return vote with { Question = Question.Voting, To = remark.To, Language = remark.Language };

        // "what does the Witch do?" "And who is she?"
        if (Waiting(speaker) is { Question: Question.Meaning or Question.Dealt or Question.Faction, Role: not (RoleCode.Unknown or RoleCode.Villager) and var sort } && WhoIsHe().IsMatch(saying.Nameless))
            return remark with { Topic = Topic.Asks, Question = RoleRule.Kills(RoleRule.Of(sort).Gang) ? Question.Suspect : Question.WhoHasRole, Role = sort, Seat = -1, Also = [] };

        // "what does the Witch do?" "Is she good?"
        if (Waiting(speaker) is { Question: Question.Meaning or Question.Dealt, Role: not RoleCode.Unknown } unknown && IsHeGood().IsMatch(saying.Nameless) && (saying.SaysHim || !saying.Nameless.Contains('@')))
            return unknown with { Question = Question.Faction, To = remark.To, Language = remark.Language };

        // "who suspects me?" "Nobody." "Ravi, do you?"
        if (remark.Topic == Topic.Asks && Waiting(speaker) is { } before && DoYou().IsMatch(saying.Nameless) && (Array.FindIndex(saying.Names, name => saying.Line.Contains(name, StringComparison.OrdinalIgnoreCase)) is >= 0 and var named ? named : thread.With) is var called)
            return before is { Question: Question.Accusers or Question.Voters or Question.Defenders, Seat: >= 0 } || (before.Question == Question.Guilt && before.Seat != called && !saying.Line.Contains("are", StringComparison.OrdinalIgnoreCase)) ? before with { Question = Question.Opinion, To = called, IsAboutAsker = before.Seat == speaker, Also = [] } : Repeat(remark with { Seat = called }, saying);

        // "I love this game." "So do I." "Do you?"
        if (remark is { Topic: Topic.Asks, Seat: < 0 } && Waiting(speaker) is null && thread.With >= 0 && DoYou().IsMatch(saying.Nameless))
            return new Remark(Topic.SmallTalk) { To = thread.With, ByPerson = true, Language = remark.Language };

        // "are you the Witch?" "I'm not telling." "Why not, if you have nothing to hide?"
        // "whom did you save?" "That stays with me." "Why not?"
        if ((Waiting(speaker) is { Question: Question.OwnRole } || (Waiting(speaker) is { Question: Question.Power } && saying.IsOpen && seats[speaker] is { Alive: true, Result: WinningStatus.Unknown })) && Waiting(speaker) is { } refused && (ThenWhyNot().IsMatch(saying.Line) || ThenWhyNot().IsMatch(Uncalled().Replace(saying.Nameless, ""))) && Math.Max(remark.To, remark.Seat) is var mum && (mum < 0 || mum == refused.To))
            return refused with { Question = Question.Secrecy, Seat = -1, Also = [] };

        // "do you trust me?" "No." "I'm innocent. Do you still think so?"
        if (remark is { Topic: Topic.Asks, Seat: < 0 } && Waiting(speaker) is { IsAboutAsker: true, Question: Question.Opinion or Question.Why } && StillThinks().IsMatch(saying.Line))
            return remark with { Question = Question.Opinion, Seat = speaker, To = thread.With, IsAboutAsker = true };

        // "whom do you trust?" "Nell." "And me?"
        if (remark is { Question: Question.Meant or Question.Why or Question.None or Question.Opinion, Topic: Topic.Asks } && Waiting(speaker) is { Question: Question.Trust or Question.Opinion or Question.Suspect or Question.Vote } && OnlyMe().IsMatch(saying.Line))
            return remark with { Question = Question.Opinion, Seat = speaker, IsAboutAsker = true };

        // "who's the Seer?" "I am!"
        if (remark is { Topic: Topic.SmallTalk, Seat: < 0 } or { Question: Question.Meant or Question.Why, Seat: < 0 } && sought.Role != RoleCode.Unknown && lines - sought.At <= LongestThread && ear.SaysThatIsMe(saying.Line))
            return remark with { Topic = Topic.Claims, Question = Question.None, Role = sought.Role };

        // "what does the Witch do?" "And the Seer?"
        if (remark.Role != RoleCode.Unknown && saying.Line.Contains('?') && ear.GoesOn(saying.Line) && Waiting(speaker) is { Question: Question.Meaning or Question.WhoHasRole or Question.Dealt } known)
            return known with { Role = remark.Role, Also = [] };

        // "are you the Seer, Petra?", and then "who is it then?"
        if (remark is { Question: Question.OtherSuspect or Question.Suspect or Question.Killers, Seat: < 0 } && sought.Role is not (RoleCode.Unknown or RoleCode.Villager) && lines - sought.At <= LongestThread && WhoThen().IsMatch(saying.Line))
            remark = remark with { Question = Question.WhoHasRole, Role = sought.Role };

        // "is the Seer still alive?", and then "Petra, is it you?"
        if (remark is { Question: Question.Guilt, Role: RoleCode.Unknown } && sought.Role is not (RoleCode.Unknown or RoleCode.Villager) && lines - sought.At <= LongestThread && IsItYou().IsMatch(saying.Line))
            remark = remark with { Question = Question.OwnRole, Role = sought.Role };

        // "Kit is the Seer. Is there another one?"
        if (remark is { Topic: Topic.Asks, Question: not Question.WhoHasRole } && AsksForSecond().IsMatch(saying.Line) && remark.Also.FirstOrDefault(static said => said is { Topic: Topic.Trusts, Role: not RoleCode.Unknown }) is { } first)
            remark = remark with { Question = Question.WhoHasRole, Role = first.Role };

        // "Kit says he's the Seer. Does anybody else?", "I believe Kit. Is there another Seer?" isn't for Kit
        if (remark is { Question: Question.WhoHasRole, Role: not RoleCode.Unknown } && (ear.AsksForOthers(Wording.Sentence().Split(saying.Line)[^1]) || AsksForSecond().IsMatch(saying.Line)) && cards.GetValueOrDefault(speaker) != remark.Role && HolderOf(remark.Role) is >= 0 and var holder)
            remark = remark with { Other = holder, Seat = -1, To = remark.To == holder && !ear.Calls(saying.Line, saying.Names[holder]) ? -1 : remark.To };
        if (remark is { Question: Question.WhoHasRole or Question.OwnRole, Role: not RoleCode.Unknown } or { Question: Question.Card, Seat: < 0, Role: not RoleCode.Unknown, IsAlarming: false })
            sought = (remark.Role, lines);

        // "who protected somebody last night?", and then "Petra, was it you?"
        if (remark is { Question: Question.Protected, Seat: < 0 })
            sought = (RoleCode.Bodyguard, lines);

        // "I'm the Witch. Is anybody else?"
        if (remark.Also.Prepend(remark).FirstOrDefault(static said => said.Topic == Topic.Claims) is { } claim)
            sought = (claim.Role, lines);

        // "are you the Seer?" "Yes, and Bram is a Zazovuda." "Anyone else?"
        if (remark is { Question: Question.OtherSuspect, Seat: < 0 } && (remark.To >= 0 ? remark.To : thread.With) is >= 0 and var finder && finder == report.Speaker && report.At >= sought.At && lines - report.At <= LongestThread && cards.GetValueOrDefault(finder) == RoleCode.Seer)
            return remark with { Question = Question.Seen, To = finder, IsForAnother = true };
        if (remark is { Question: Question.None or Question.OtherSuspect or Question.Agreement or Question.WhoHasRole or Question.OwnRole, Topic: Topic.Asks, Seat: < 0, Role: RoleCode.Unknown } && sought.Role != RoleCode.Unknown && lines - sought.At <= 2 * LongestThread && ear.AsksForOthers(saying.Line)

            // "I'm the Seer, Bram is a wolf", and then "who else could it be?"
            && !(remark.Question == Question.OtherSuspect && findings.GetValueOrDefault(speaker, -1) >= sought.At && WhoElse().IsMatch(saying.Line)))
            return remark with { Question = sought.Role == RoleCode.Villager ? Question.OwnRole : Question.WhoHasRole, Role = sought.Role };
        if (remark is { Topic: Topic.SmallTalk or Topic.Moans } or { IsAboutAsker: true } && !saying.Line.Contains('?') && Ear.AnsweredBy(saying.Line) is not Question.None and var answer)
            asked[speaker] = answer;
        else if (remark.Question is Question.Opinion or Question.Card or Question.Seen or Question.OwnRole or Question.Suspect or Question.Killers or Question.SuspectAndWhy or Question.Trust or Question.Vote or Question.Health or Question.Nature or Question.Guilt or Question.Power or Question.Ballot or Question.Life or Question.House or Question.Name)
            asked[speaker] = remark.Question == Question.Name ? Question.OwnRole : remark.Question;
        else if (remark.Question == Question.Agreement)
            asked[speaker] = Question.Opinion;
        else if (remark.Topic is Topic.Claims or Topic.Suspects)
            asked[speaker] = remark.Topic == Topic.Claims ? Question.OwnRole : Question.Suspect;
        return remark;
    }

    /// <summary>Of whom "that" says something: whom a person has just judged himself, or else whoever was spoken of last; -1 for nobody.</summary>
    private int AccusedOrClaiming(int speaker) => verdicts.TryGetValue(speaker, out var own) && lines - own.At <= LongestThread && seats[own.Seat].Alive ? own.Seat
        : spokenOf.Where(word => seats[word.Key].Alive && lines - word.Value.At <= LongestThread).OrderBy(static word => word.Value.At).Select(static word => word.Key).LastOrDefault(-1);

    /// <summary>Who of the living is spoken of: whoever is named last in the line, or else was before it; -1 for nobody.</summary>
    private int LivingIn(Saying saying) => SeatsIn(saying.Line).Select(static named => named.Seat).LastOrDefault(seat => seats[seat].Alive, Subject(saying) is >= 0 and var subject && seats[subject].Alive ? subject : latest >= 0 && seats[latest].Alive ? latest : -1);

    /// <summary>Whom somebody wants to be spared who doesn't speak of himself: whom he names, or else who has claimed a card last, as long as others vote for that one; -1 for nobody.</summary>
    private int InDanger(Saying saying) => Mention().Matches(WithNumbers(saying.Line, saying.Names)).Select(static mention => int.Parse(mention.Groups[1].Value, System.Globalization.CultureInfo.InvariantCulture)).Where(seat => seat < seats.Count && seat != saying.Speaker && seats[seat].Alive && !saying.Ear.Calls(saying.Line, saying.Names[seat])).ToArray() is { Length: > 0 } named ? named.MaxBy(VotesFor)
        : VotesFor(saying.Speaker) > 0 ? -1 : claims.LastOrDefault(seat => seats[seat].Alive && seat != saying.Speaker && VotesFor(seat) > 0, -1);

    private int VotesFor(int seat) => seats.Count(voter => voter.Alive && voter.Vote == seat);

    /// <summary>Among whom somebody looks for one who lies: those who claim the same card, when he has counted them, or three whom he names.</summary>
    private int[] OneOf(Saying saying) =>
        CountsClaims().IsMatch(saying.Line) && !Settles().IsMatch(saying.Nameless) ? [.. cards.Where(claim => claim.Key != saying.Speaker && seats[claim.Key].Alive && saying.Ear.NamesCard(saying.Line, claim.Value)).Select(static claim => claim.Key).Order()]
        : !saying.Line.Contains('?') && OneOfThem().IsMatch(saying.Nameless) && SeatsIn(saying.Line).Select(static named => named.Seat).Distinct().Where(seat => seats[seat].Alive && seat != saying.Speaker).ToArray() is [_, _, _, ..] named ? named
        : [];

    /// <summary>Which night or day "and the first night?" means; -2 for the one before the last.</summary>
    private static int NightOf(System.Text.RegularExpressions.Match when, Saying saying) => when.Groups["before"].Success ? -2
        : saying.Ear.Understand((when.Value.Any(ThaiWords.IsThai) ? "ส่องใคร" : "whom did you look at ") + when.Value, saying.Names, saying.Speaker).Number;

    /// <summary>What somebody has asked lately; null for nothing.</summary>
    private Remark? Waiting(int speaker) => open.TryGetValue(speaker, out var last) && lines - last.At <= LongestWait ? last.Question : null;

    /// <summary>"That's no answer" and "I asked Nell, not you" ask the last question once more.</summary>
    private Remark Repeat(Remark remark, Saying saying)
    {
        if (Waiting(saying.Speaker) is not { } question)
            return DoYou().IsMatch(saying.Nameless) ? remark with { Question = Question.Tale, To = saying.Thread.With } : remark with { Question = Question.Silence };
        var to = remark.Seat >= 0 ? remark.Seat : remark.To >= 0 ? remark.To : question.To;

        // whoever had no answer has none the second time
        if (question is { Topic: Topic.Asks, Question: Question.None })
            return remark with { Topic = Topic.Asks, Question = Question.Silence, Seat = to, To = to, IsAboutWord = true, Also = [] };
        return question with { Seat = question.Seat == question.To ? to : question.Seat, To = to, Also = [], Language = remark.Language };
    }

    /// <summary>Questions change their meaning with who can still answer them: who was he, what was his role? He can't say any more.</summary>
    private Remark Reread(Remark remark, Saying saying)
    {
        var isAlive = seats[saying.Speaker].Alive;
        var lives = remark.Seat >= 0 && seats[remark.Seat].Alive;

        // a Medium's guests can speak for themselves
        var isDead = remark.Seat >= 0 && !lives && !(isAlive && !saying.IsOpen && saying.Computers.Contains(remark.Seat));

        // "Gus, how are you?", and Gus is dead: nobody answers in his place, but what he was and has said is known
        if (isAlive && saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && remark is { Topic: Topic.Asks, Question: not (Question.OwnRole or Question.OwnDeath or Question.Card or Question.Seen or Question.Finding or Question.WhoDied or Question.Killers) }
            && seats.FirstOrDefault(seat => !seat.Alive && (saying.Ear.Calls(saying.Line, saying.Names[seat.Index]) || saying.Ear.Calls(saying.Line, $"{seat.Index + 1}"))) is { } silent)
            return new Remark(Laments().IsMatch(saying.Line) ? Topic.SmallTalk : Topic.Asks, silent.Index) { ByPerson = true, Language = remark.Language };
        return remark.Question switch
        {
            // "why did you vote so late?", "you voted twice, why?"
            _ when saying.IsOpen && (isAlive || seats[saying.Speaker].Result != WinningStatus.Unknown) && (saying.IsVote || OfVotes().IsMatch(saying.Line) || Switches().IsMatch(saying.Line)) && HowVoted().Match(saying.Nameless) is { Success: true } manner
                => remark with { Topic = Topic.Asks, Question = manner.Groups["turned"].Success ? Question.WhyTurned : manner.Groups["late"].Success ? Question.WhyLate : Question.WhySoon, Seat = -1, To = remark.To >= 0 ? remark.To : remark.Seat, Also = [] },

            // "three of you say Villager, so it's Ada!" has settled it
            _ when isAlive && saying.IsOpen && remark.Topic == Topic.Asks && CountsClaims().IsMatch(saying.Line) && Settles().IsMatch(saying.Nameless) && remark.Also.LastOrDefault(static said => said.IsAccusation) is { } culprit
                => culprit with { ByPerson = true, Language = remark.Language },

            // "four of you say Villager, but there are only three", "one of you three: Bram, Ada, Tib" is for all who are meant, and "one of them is good" for nobody
            _ when isAlive && saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && OneOf(saying) is [var first, _, ..] several
                => remark.Also.Any(static said => said.Topic == Topic.Trusts) ? new Remark(Topic.SmallTalk) { ByPerson = true, Language = remark.Language }
                    : new Remark(Topic.Suspects, first) { To = first, AlsoTo = [.. several[1..].Where(saying.Computers.Contains).Take(2)], Also = [.. several[1..].Select(static other => new Remark(Topic.Suspects, other))], ByPerson = true, Language = remark.Language },

            // "Bram ทำไม Ada ถึงสงสัยคุณ" she knows best
            Question.Why when remark is { Seat: >= 0, To: >= 0 } && remark.To != remark.Seat && lives && DoubtsYou().IsMatch(saying.Nameless) => remark with { Question = Question.Motive },

            // "let's do this for Bram!", and "Bram and Ada died together. Were they in love?"
            _ when isAlive && isDead && saying.IsOpen && ForHim().IsMatch(saying.Nameless) => new Remark(Topic.SmallTalk, remark.Seat) { To = remark.To >= 0 && seats[remark.To].Alive ? remark.To : -1, ByPerson = true, Language = remark.Language },
            _ when isAlive && isDead && saying.IsOpen && WereInLove().IsMatch(saying.Line) && seats.LastOrDefault(static seat => seat is { Alive: false, Cause: DeathCause.DieForLover or DeathCause.DieForCouple }) is { } lover
                => new Remark(Topic.Asks, lover.Index) { Question = Question.WhoDied, To = remark.To >= 0 && seats[remark.To].Alive ? remark.To : -1, ByPerson = true, Language = remark.Language },

            // "who is the Bodyguard? Did you protect anybody?" is for him, if anybody says he is that
            Question.Power when isAlive && saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && remark.Role == RoleCode.Unknown && remark.Also.FirstOrDefault(static also => also is { Question: Question.WhoHasRole, Role: not RoleCode.Unknown }) is { } owner
                => HolderOf(owner.Role) is >= 0 and var owns && owns != saying.Speaker ? remark with { To = owns, Also = [] } : owner with { To = remark.To, Also = [], ByPerson = true, Language = remark.Language },

            // "Bram will bring me back tonight!", "is it always this cold?", "why do they never listen?" among the dead
            _ when !isAlive && seats[saying.Speaker].Result == WinningStatus.Unknown && AmongGhosts().Match(saying.Line) is { Success: true } word
                => new Remark(Topic.SmallTalk) { To = remark.To >= 0 && !seats[remark.To].Alive ? remark.To : remark.Seat >= 0 && !seats[remark.Seat].Alive ? remark.Seat : -1, Answer = word.Groups["back"].Success ? Occasion.EnviesReturn : word.Groups["here"].Success ? Occasion.KnowsPlace : Occasion.SharesSigh, ByPerson = true, Language = remark.Language },

            // "did you choose me last night?" among the dead, and "did you poison me?", who died of something else
            _ when !isAlive && remark.Topic == Topic.Asks && Chose().Match(saying.Nameless) is { Success: true } choice
                => choice.Groups["harm"].Success && seats[saying.Speaker].Cause is not (DeathCause.WitchKill or DeathCause.GunnerKill)
                    ? remark with { Question = Question.Killers, Role = RoleCode.Witch, IsAboutAsker = true, IsAboutVictim = true }
                    : remark with { Question = Question.Power, Seat = -1, Role = RoleCode.Unknown, To = remark.To >= 0 ? remark.To : remark.Seat != saying.Speaker ? remark.Seat : -1, IsAboutAsker = choice.Groups["me"].Success, Also = [] },

            // "Bram, nice try with the Seer!" and "you fooled me, Bram", when his card lies open
            _ when (!isAlive || seats[saying.Speaker].Result != WinningStatus.Unknown) && NiceTry().IsMatch(saying.Line) && !saying.Line.Contains('?') && (remark.To >= 0 ? remark.To : remark.Seat >= 0 ? remark.Seat : SeatsIn(saying.Line).Select(static named => (int?)named.Seat).FirstOrDefault() ?? -1) is >= 0 and var pretender && pretender != saying.Speaker && saying.Computers.Contains(pretender)
                => new Remark(Topic.Praises, pretender) { To = pretender, ByPerson = true, Language = remark.Language },

            // "Bram, you sneaky wolf! I protected you twice!", who was one
            _ when !isAlive && seats[saying.Speaker].Result == WinningStatus.Unknown && (remark.To >= 0 && saying.Mentions(remark.To) ? remark.To : remark.Seat) is >= 0 and var wolf && wolf != saying.Speaker && saying.Computers.Contains(wolf) && seats[wolf] is { Alive: false, RoleBuried: false } && RoleRule.Kills(RoleRule.Of(seats[wolf].Role).Gang) && CallsWolf().IsMatch(saying.Line)
                => new Remark(Topic.Praises, wolf) { To = wolf, ByPerson = true, Language = remark.Language },

            // "Ada is the last one, isn't she?" among the dead
            _ when !isAlive && seats[saying.Speaker].Result == WinningStatus.Unknown && IsLastOne().IsMatch(saying.Line) && !saying.Ear.AsksWho(saying.Line) && LivingIn(saying) is >= 0 and var remaining
                => new Remark(Topic.Asks, remaining) { Question = Question.Opinion, To = remark.To != remaining ? remark.To : -1, ByPerson = true, Language = remark.Language },

            // "it's Ada, please believe me": the dead need no persuasion
            Question.Opinion when !isAlive && remark.IsAboutAsker && seats[saying.Speaker].Result == WinningStatus.Unknown && remark.Also.FirstOrDefault(static said => said is { IsAccusation: true, Seat: >= 0 }) is { } named && seats[named.Seat].Alive
                => named with { To = remark.To, ByPerson = true, Language = remark.Language },

            // "amazing detective work, guys", when a villager has died for it
            Question.None when isAlive && saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && remark is { Topic: Topic.Praises or Topic.SmallTalk or Topic.Enjoys, Seat: < 0, To: < 0 } && !(saying.Thread is { HasSpoken: true } && lines - saying.Thread.At <= 1) && MocksAll().IsMatch(saying.Line)
                && !saying.Thread.IsAnswered && lines - report.At > LongestThread && condemned >= 0 && !(!seats[condemned].RoleBuried && RoleRule.Kills(RoleRule.Of(seats[condemned].Role).Gang))
                => remark with { Topic = Topic.Insults, Role = RoleCode.Unknown },

            // "who would bite the Seer in the first night?" asks for no name
            _ when isAlive && saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && WhyThatOne().IsMatch(saying.Nameless) && seats.LastOrDefault(seat => seat is { Alive: false, Cause: DeathCause.ZazovudasBite } && (seat.Index == remark.Seat || saying.Mentions(seat.Index) || (!seat.RoleBuried && saying.Ear.NamesCard(saying.Line, seat.Role)))) is { } bitten
                => new Remark(Topic.Asks, bitten.Index) { Question = Question.Why, To = remark.To >= 0 && seats[remark.To].Alive ? remark.To : -1, ByPerson = true, Language = remark.Language },

            // "rest in peace, Bram", while all vote for him
            Question.None when saying.IsVote && isAlive && lives && remark.Seat != saying.Speaker && !remark.IsAccusation && Farewells().IsMatch(saying.Nameless) => new Remark(Topic.Leaves, remark.Seat) { To = remark.Seat, ByPerson = true, Language = remark.Language },

            // all names stand beside the lines: "who are you?" means the card
            Question.Name when saying.Ear.AsksWho(saying.Line) => remark with { Question = Question.OwnRole },
            // "one of them" has nothing to do with whoever has died
            Question.None when remark.Topic == Topic.SmallTalk && isAlive && isDead && !saying.Mentions(remark.Seat) && !saying.Line.Any(char.IsDigit) => remark with { Seat = -1 },

            // "why did they want to bite you?" nobody knows who is still alive
            Question.Why or Question.OwnDeath or Question.Guilt or Question.Meant when isAlive && lives && saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && remark.Seat != saying.Speaker && WhyBitten().IsMatch(saying.Nameless)
                => new Remark(Topic.Asks) { To = remark.To >= 0 ? remark.To : remark.Seat, ByPerson = true, Language = remark.Language },

            // "where am I?" and "whom did you lock up?", in a cell
            _ when isAlive && !saying.IsOpen && seats[saying.Speaker].JailedBy >= 0 && (remark.Question == Question.Afterlife || OfCell().IsMatch(saying.Line)) => new Remark(Topic.Asks) { Question = Question.Cell, ByPerson = true, Language = remark.Language },

            // nobody knows "who was with Bram last night?"
            Question.None when isAlive && isDead && saying.IsOpen && remark.Topic == Topic.Asks && saying.Ear.AsksWho(saying.Line) => remark with { Seat = -1 },

            // "so it was a mistake?" is about whom he has just accused, or else about the last vote
            _ when isAlive && saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && Rues().IsMatch(saying.Nameless) && (saying.Thread is { IsAnswered: true, Seat: >= 0 } doubted ? doubted.Seat : condemned) is >= 0 and var wronged && (remark.To >= 0 ? remark.To : remark.Seat >= 0 && saying.Mentions(remark.Seat) ? remark.Seat : saying.Thread.With) is var rueful
                => new Remark(seats[wronged].Alive ? Topic.Asks : Topic.SmallTalk, wronged) { Question = seats[wronged].Alive ? Question.Why : Question.None, To = rueful, ByPerson = true, Language = remark.Language },

            // and nothing can have been one yet
            Question.Outcome or Question.Ending when isAlive && seats[saying.Speaker].Result == WinningStatus.Unknown && Rues().IsMatch(saying.Nameless) => remark with { Topic = Topic.SmallTalk, Question = Question.None },

            // "Bram, you killed our Seer!", who was voted out, "you all hanged an innocent", and "yay, we got one!"
            _ when isAlive && saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && !saying.Line.Contains('?') && condemned >= 0 && seats[condemned] is { Alive: false, RoleBuried: false, Cause: DeathCause.VillagersHang } hanged && OfVerdict().Match(saying.Nameless) is { Success: true } verdict
                && (RoleRule.Kills(RoleRule.Of(hanged.Role).Gang) ? verdict.Groups["bad"].Success : verdict.Groups["good"].Success || saying.Ear.NamesCard(saying.Line, hanged.Role))
                => verdict.Groups["you"].Success && !verdict.Groups["all"].Success && (remark.To >= 0 ? remark.To : remark.Seat) is >= 0 and var voter && voter != condemned && seats[voter].Alive
                    ? new Remark(Topic.Suspects, voter) { Why = Occasion.ReasonVoted, Other = condemned, To = voter, ByPerson = true, Language = remark.Language }
                    : new Remark(Topic.SmallTalk, condemned) { To = remark.To, ByPerson = true, Language = remark.Language },

            // "do you regret it?"
            _ when isAlive && remark is { Topic: Topic.Asks, Seat: < 0 } && saying.Thread.Seat is >= 0 and var gone && !seats[gone].Alive && FeelsFor().IsMatch(saying.Line) => new Remark(Topic.SmallTalk, gone) { To = remark.To >= 0 ? remark.To : saying.Thread.With, ByPerson = true, Language = remark.Language },

            // "Bram was my best friend..."
            Question.Friendship when isAlive && isDead => new Remark(Topic.SmallTalk, remark.Seat) { To = remark.To, ByPerson = true, Language = remark.Language },

            // "do you feel bad about Bram?"
            _ when isAlive && isDead && remark.Topic == Topic.Asks && FeelsFor().IsMatch(saying.Line) => new Remark(Topic.SmallTalk, remark.Seat) { To = remark.To, ByPerson = true, Language = remark.Language },

            // "Bram, how did you know that Ada is one?", whose card lies open
            Question.Opinion or Question.Card or Question.None or Question.Guilt when isAlive && isDead && saying.IsOpen && remark.Topic == Topic.Asks && remark.To >= 0 && remark.To != remark.Seat && HasKnown().IsMatch(saying.Line) => remark with { Question = Question.Why, IsAboutWord = true },

            // "wait, he is the Witch! Take your votes back!" speaks up for him
            _ when saying.IsVote && isAlive && remark is { IsAccusation: false, Topic: not (Topic.Trusts or Topic.Found) } && TakesVotesBack().IsMatch(saying.Line) && InDanger(saying) is >= 0 and var spared => new Remark(Topic.Trusts, spared) { To = Array.FindIndex(saying.Names, name => saying.Ear.Calls(saying.Line, name)), ByPerson = true, Language = remark.Language },

            // "stop it, not me again", while all vote, can only ask to be spared
            Question.None when saying.IsVote && isAlive && remark is { Topic: Topic.SmallTalk, Seat: < 0, OfYou: null } && OfMyself().IsMatch(saying.Line)
                => remark with { Topic = Topic.Asks, Question = Question.Opinion, Seat = saying.Speaker, IsAboutAsker = true, IsAboutTrust = true },

            // nor does "Ada, help me!" ask for the rules then, or from somebody who stands accused
            Question.Help when isAlive && saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && (saying.IsVote || seats.Any(seat => seat.Alive && LastAccused(seat.Index) == saying.Speaker)) && HelpMe().IsMatch(Wording.Sentence().Split(saying.Nameless)[^1])
                => remark with { Question = Question.Opinion, Seat = saying.Speaker, To = remark.To >= 0 ? remark.To : remark.Seat, IsAboutAsker = true, IsAboutTrust = true },

            // "why did they vote for me?" is for whoever has spoken against him; else it has to be said who they were
            Question.Why or Question.Motive when isAlive && saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && remark.To < 0 && AccuserOf(saying.Speaker) < 0 && OfTheirVotes().IsMatch(saying.Line)
                => remark with { Question = Question.Voters, Seat = saying.Speaker, IsAboutWord = false, IsAboutVerdict = false },

            // "Ada, why did you bite Bram?" accuses her as long as nobody knows who did
            Question.Why when isAlive && saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && remark is { Seat: >= 0, To: >= 0 } && seats[remark.To].Alive && !seats[remark.Seat].Alive && YouBit().IsMatch(saying.Line)
                => remark with { Question = Question.Guilt, Seat = remark.To },

            // "did the Bodyguard save somebody?", "was it the Bodyguard?"
            Question.Power or Question.Card when isAlive && saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && remark is { Seat: < 0, Role: RoleCode.Bodyguard or RoleCode.Protector or RoleCode.Witch or RoleCode.Angel } && HasGuarded().Match(saying.Line) is { Success: true } guard
                => remark with { Question = Question.Protected, IsAboutWord = false, IsAboutVictim = guard.Groups["it"].Success },

            // "Bram is a wolf." "Ada, do you believe that?" wants to hear what she thinks of him
            Question.Guilt or Question.Opinion or Question.Agreement or Question.None when isAlive && saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && remark.Topic == Topic.Asks && (remark.To >= 0 ? remark.To : remark.Seat) is >= 0 and var juror && saying.Mentions(juror) && seats.Count(seat => saying.Mentions(seat.Index)) < 2
                && ThinksOfThat().Match(saying.Line) is { Success: true } view && !(view.Groups["say"].Success && spokenOf.TryGetValue(juror, out var charged) && lines - charged.At <= LongestWait) && AccusedOrClaiming(saying.Speaker) is >= 0 and var defendant && defendant != juror
                => remark with { Question = Question.Opinion, Seat = defendant, To = juror, IsAboutAsker = defendant == saying.Speaker, Also = [] },

            // "I slept all night." "Do you believe that?"
            Question.Opinion or Question.Guilt when isAlive && saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && remark.Seat < 0 && !remark.IsAboutAsker && ThinksOfThat().IsMatch(saying.Line) && AccusedOrClaiming(saying.Speaker) < 0 && saying.Thread.With >= 0
                => remark with { Question = Question.Opinion, Seat = saying.Speaker, To = remark.To >= 0 ? remark.To : saying.Thread.With, IsAboutAsker = true, IsAboutTrust = true },

            // "Ada says Bram is a wolf." "Bram, is that true?", but "Ada said Bram is bad, is that true?" isn't for Ada
            Question.Guilt or Question.Opinion or Question.Agreement when (remark.To >= 0 ? remark.To : remark.Seat) is >= 0 and var asked && IsTrue().IsMatch(saying.Line) && seats.Count(seat => saying.Mentions(seat.Index)) < 2 && spokenOf.TryGetValue(asked, out var word) && lines - word.At <= LongestWait && !(word.At < lines && LastSpeaker() == saying.Speaker)
                => remark with { Question = word.IsClaim ? Question.OwnRole : Question.Guilt, Seat = asked, To = asked },

            // "Ada said Bram is a wolf" is best answered by her
            Question.None when isAlive && saying.IsOpen && remark is { Topic: Topic.SmallTalk, Seat: >= 0, Other: >= 0 } && remark.Other != saying.Speaker && seats[remark.Other].Alive && seats[saying.Speaker].Result == WinningStatus.Unknown && saying.Computers.Contains(remark.Seat)
                => remark with { Topic = Topic.Asks, Question = Question.Opinion, Seat = remark.Other, Other = -1, To = remark.To >= 0 ? remark.To : remark.Seat },

            // "you're welcome, Bram"
            Question.None when remark is { Topic: Topic.SmallTalk or Topic.Soothes or Topic.Greets, Seat: >= 0 } && saying.Mentions(remark.Seat) && TakesThanks().IsMatch(saying.Nameless) => remark with { Topic = Topic.SmallTalk, Seat = -1, To = remark.Seat },

            // "Bram, I don't know either" is said to him, and not about him, as "poor Bram" is, and "because he changed his mind" says nothing new
            Question.None when isAlive && lives && remark is { Topic: Topic.SmallTalk, Other: < 0 } && (TellsOfMe().IsMatch(saying.Nameless) || (!saying.Mentions(remark.Seat) && GivesReason().IsMatch(saying.Line))) => remark with { Seat = -1, To = saying.Mentions(remark.Seat) ? remark.Seat : remark.To },
            Question.None when isAlive && lives && remark.Topic is Topic.Moans or Topic.SmallTalk && Pities().IsMatch(saying.Nameless) => remark with { Topic = Topic.Praises },

            // "you're all useless!" "Just kidding"
            Question.None when remark is { Topic: Topic.SmallTalk, Seat: < 0 } && !claimants.Contains(saying.Speaker) && remark.Also.Any(static said => said.Topic == Topic.Recants) => remark with { Topic = Topic.Apologises },

            // "clan quest done?" can wait until the match is over
            Question.Clan when ChatNamespace.OfQuests().IsMatch(saying.Line) => remark with { Question = Question.Home },

            // "we should have voted for Bram"
            Question.None when remark is { Topic: Topic.CallsForVote, Seat: >= 0 } && seats[saying.Speaker].Result != WinningStatus.Unknown && OfPastMatch().IsMatch(saying.Line) => remark with { Topic = Topic.Suspects },

            // "what happened?" asks for the end, and "sorry I bit you" for no answer but that
            Question.WhoDied when seats[saying.Speaker].Result != WinningStatus.Unknown && remark.Seat < 0 && WhatHappened().IsMatch(saying.Line) => remark with { Question = Question.Ending },
            Question.None when (!isAlive || seats[saying.Speaker].Result != WinningStatus.Unknown) && remark is { Topic: Topic.Claims, IsAlarming: true } && IsSorry().IsMatch(saying.Nameless) => remark with { Topic = Topic.Apologises, Role = RoleCode.Unknown, To = SeatsIn(saying.Line).Select(static named => (int?)named.Seat).FirstOrDefault() ?? remark.To },

            // "sorry I voted you out" is forgiven by whoever was voted out
            Question.None when seats[saying.Speaker].Result != WinningStatus.Unknown && remark.Topic == Topic.Apologises && OfVotes().IsMatch(saying.Nameless) => remark with { IsAboutVerdict = true },

            // "Bram, your chickens weren't reliable witnesses" teases him
            Question.None when seats[saying.Speaker].Result != WinningStatus.Unknown && remark is { Topic: Topic.Suspects or Topic.Asks, Seat: >= 0, IsAlarming: false } && YourThings().IsMatch(saying.Nameless) => remark with { Topic = Topic.SmallTalk },

            // "we won!" is no news to whoever was there
            Question.None when seats[saying.Speaker].Result != WinningStatus.Unknown && remark is not { Topic: Topic.Praises, Seat: >= 0 } && OfOurEnd().IsMatch(saying.Line) => new Remark(Topic.SmallTalk) { To = remark.To, ByPerson = true, Language = remark.Language },
            Question.Suspected when isAlive && seats[saying.Speaker].Result == WinningStatus.Unknown && !OfThePast().IsMatch(saying.Line) => remark with { Question = Question.Suspect },

            // Vietnamese and Thai have no tense
            Question.Vote when seats[saying.Speaker].Result != WinningStatus.Unknown && saying.Ear.AsksWho(saying.Line) => remark with { Question = Question.Ballot },
            Question.Suspect when seats[saying.Speaker].Result != WinningStatus.Unknown && ThaiForKillers().IsMatch(saying.Line) => remark with { Question = Question.Killers, Role = RoleCode.Zazovuda },

            // "who was your main suspect?"
            Question.Suspect when seats[saying.Speaker].Result != WinningStatus.Unknown && (remark.Language is "vi" or "th" || OfPastMatch().IsMatch(saying.Line)) => remark with { Question = Question.Suspected },

            // "I'm the Witch." "Really?"
            Question.Why or Question.Meant when seats[saying.Speaker].Result != WinningStatus.Unknown && Doubts().IsMatch(saying.Line) => remark with { Question = Question.Tale, Seat = -1, To = saying.Thread.With },

            // "how did you know?" accuses nobody any more
            Question.Why or Question.None or Question.Proof or Question.Guilt or Question.Opinion or Question.Seen or Question.Day when remark.Topic == Topic.Asks && (seats[saying.Speaker].Result != WinningStatus.Unknown || (!isAlive && isDead)) && HasKnown().IsMatch(saying.Line) => remark with { Question = Question.Insight, Seat = -1, To = remark.To >= 0 ? remark.To : remark.Seat },

            // "why did they vote for you?" he can only tell what befell him
            Question.Why when !isAlive && isDead && remark.Seat != saying.Speaker && OfThem().IsMatch(saying.Line) => remark with { Question = Question.OwnDeath, To = remark.Seat },

            // "Bram, you too?" among the dead
            Question.Opinion or Question.Agreement when !isAlive && isDead && YouToo().IsMatch(saying.Nameless) => remark with { Question = Question.OwnDeath, To = remark.Seat },

            // "they got me. Bram, did you know?"
            Question.Guilt when (seats[saying.Speaker].Result != WinningStatus.Unknown || (!isAlive && isDead)) && remark.Seat >= 0 && DidYouKnow().IsMatch(saying.Line) => remark with { Question = Question.Opinion, Seat = saying.Speaker, To = remark.Seat, IsAboutAsker = true },

            // "I was the wolf. Bram, did you know?"
            Question.Opinion when seats[saying.Speaker].Result != WinningStatus.Unknown && remark.Seat >= 0 && remark.Seat != saying.Speaker && DidYouKnow().IsMatch(saying.Line) => remark with { Seat = saying.Speaker, To = remark.Seat, IsAboutAsker = true },
            Question.Opinion when (remark.Seat < 0 ? seats[saying.Speaker].Result != WinningStatus.Unknown : !isAlive && isDead && remark.To < 0) && !remark.IsAboutAsker && remark.Seat != saying.Speaker && saying.Ear.SaysYou(saying.Line) && !saying.Ear.AsksWho(saying.Line) && (HasNoticed().IsMatch(saying.Line) || !saying.Line.All(char.IsAscii))
                => remark with { Seat = saying.Speaker, To = remark.Seat >= 0 ? remark.Seat : saying.Thread.With, IsAboutAsker = true },

            // "Bram, who was your partner?", who had none
            Question.Killers or Question.OtherSuspect when (isDead || seats[saying.Speaker].Result != WinningStatus.Unknown) && remark.Seat >= 0 && !seats[remark.Seat].InPack && OfPartner().IsMatch(saying.Line) => remark with { Question = Question.Guilt, To = remark.Seat },

            // nor has he one as long as he says that he is none of them
            Question.Killers or Question.OtherSuspect or Question.Suspect when isAlive && lives && saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && (remark.To < 0 || remark.To == remark.Seat) && YourPartner().IsMatch(saying.Line) => remark with { Question = Question.Guilt, To = remark.Seat },

            // "Bram is my partner" gives him away
            Question.None when !isAlive && lives && remark.Topic is Topic.SmallTalk or Topic.Trusts && seats[saying.Speaker].InPack && OfPartner().IsMatch(saying.Line) => remark with { Topic = Topic.Suspects, Role = RoleCode.Zazovuda },

            // "who else is here?"
            Question.Living or Question.Players when !isAlive && remark.Seat < 0 && Here().IsMatch(saying.Line) => remark with { Question = Question.Fallen },

            // "is Bram one of us?", "who is my partner?" among the pack
            _ when seats[saying.Speaker].InPack && isAlive && !saying.IsOpen && seats[saying.Speaker].Result == WinningStatus.Unknown && (remark.Topic == Topic.Asks || remark is { Topic: Topic.Trusts or Topic.Suspects, Seat: >= 0 }) && (remark.Seat < 0 || lives) && OfPack().Match(saying.Line) is { Success: true } pack
                => remark with { Topic = Topic.Asks, Seat = pack.Groups["all"].Success ? -1 : remark.Seat != saying.Speaker ? remark.Seat : seats.FirstOrDefault(seat => saying.Mentions(seat.Index))?.Index ?? -1, Question = Question.Card, Role = RoleCode.Zazovuda, IsAboutAsker = false },

            // "whom did you look at?" among a pack that has no Seer asks for a prey, and so does "what's for dinner?"
            Question.Seen or Question.Tea when seats[saying.Speaker] is { InPack: true, Result: WinningStatus.Unknown } && isAlive && !saying.IsOpen && (remark.Question == Question.Tea || (saying.Ear.AsksForLook(saying.Line) && !seats.Any(static seat => seat is { InPack: true, Role: RoleCode.ZazovudaSeer })))
                => remark with { Question = Question.Vote, Seat = -1 },

            // "I can't bite?"
            Question.Teeth when seats[saying.Speaker] is { InPack: true, Alive: true, Result: WinningStatus.Unknown } && !saying.IsOpen => remark with { Question = Question.Help, Seat = -1 },

            // "who joins me?"
            Question.Opinion or Question.Agreement or Question.Trust when seats[saying.Speaker] is { InPack: true, Alive: true, Result: WinningStatus.Unknown } && !saying.IsOpen && (remark.Seat < 0 || remark.Seat == saying.Speaker) && OnMySide().IsMatch(saying.Line) => remark with { Question = Question.Vote, Seat = -1, IsAboutAsker = false },

            // "bite whoever has claimed Seer", and "or Bram?"
            Question.WhoHasRole when isAlive && !saying.IsOpen && remark.Role != RoleCode.Unknown && OrdersBite().IsMatch(saying.Line) => new Remark(Topic.SmallTalk, Role: remark.Role) { To = remark.To, ByPerson = true, Language = remark.Language },
            Question.Meant when isAlive && !saying.IsOpen && lives && seats[saying.Speaker].InPack && !seats[remark.Seat].InPack => remark with { Question = Question.Opinion },

            // "Bram, you got me killed!" among the dead, and when all is over
            Question.None when remark is { Seat: >= 0, IsAlarming: false } && remark.Topic is Topic.Suspects or Topic.Insults or Topic.Thanks && remark.Seat != saying.Speaker && (seats[saying.Speaker].Result != WinningStatus.Unknown || (!isAlive && isDead)) && GotMe().IsMatch(saying.Line)
                => new Remark(Topic.Asks) { Question = Question.Why, To = remark.Seat, IsAboutAsker = true, IsAboutWord = true, ByPerson = true, Language = remark.Language },

            // "and if she's the Witch?" among the pack
            Question.None when isAlive && !saying.IsOpen && lives && remark.Topic is Topic.Suspects or Topic.Trusts && AndIf().IsMatch(saying.Line) => remark with { Topic = Topic.Asks, Question = Question.Opinion },

            // "he survived, how?" is about last night among the pack
            Question.Acquittal when isAlive && !saying.IsOpen => remark with { Question = Question.Protected, Seat = -1 },

            // "what do we do now?" among the dead
            Question.Vote when !isAlive && (remark.Seat < 0 || isDead) && !saying.Ear.AsksWho(saying.Line) => remark with { Question = Question.Help },
            Question.OwnRole when isAlive && isDead => remark with { Question = Question.Card },
            Question.Guilt when isAlive && isDead && saying.IsOpen && (remark.To < 0 || remark.To == remark.Seat) => remark with { Question = Question.Card, To = -1 },
            Question.OwnDeath when isAlive && isDead => remark with { Question = Question.WhoDied },

            // "who died?" "Bram." "How did he die?"
            Question.OwnDeath when isAlive && !saying.Ear.SaysYou(saying.Line) && !remark.IsAboutAsker && Subject(saying) is >= 0 and var lost && !seats[lost].Alive => remark with { Question = Question.WhoDied, Seat = lost },
            Question.Silence or Question.Seen when isAlive && isDead => remark with { Question = Question.Finding },
            Question.Suspect when isAlive && isDead => remark with { Seat = -1 },

            // the living don't hear the dead, who can only talk about them
            Question.OwnRole or Question.Guilt when !isAlive && lives && !saying.Computers.Contains(remark.Seat) => remark with { Question = Question.Opinion, To = -1 },
            Question.Card when lives => remark with { Question = Question.Opinion },

            // when all cards lie open, nobody is talked about any more
            Question.Agreement or Question.Opinion when remark.Seat < 0 && seats[saying.Speaker].Result != WinningStatus.Unknown => remark,

            // and out of the blue it can only be about himself
            Question.Agreement when remark.To >= 0 && IsTrue().IsMatch(saying.Line) && TalkedAbout(-1) < 0 => remark with { Question = Question.Guilt, Seat = remark.To },

            // "rest in peace, Bram, you were a terrible liar" is nothing to whoever hears it
            Question.None when isAlive && remark is { Seat: < 0, To: >= 0, Topic: Topic.Insults or Topic.Praises or Topic.Thanks or Topic.Apologises or Topic.Moans } && !seats[remark.To].Alive && !saying.Computers.Contains(remark.To) && seats[saying.Speaker].Result == WinningStatus.Unknown
                => new Remark(Topic.SmallTalk, remark.To) { ByPerson = true, Language = remark.Language },

            // "are you going to kill me?" accuses no jailer
            Question.Guilt when isAlive && !saying.IsOpen && remark.IsAboutAsker && !seats[saying.Speaker].InPack && seats[saying.Speaker].Result == WinningStatus.Unknown && WillKill().IsMatch(saying.Line) => remark with { Question = Question.Plan, Seat = -1 },

            // "go Bram, you've got it!", which he can't hear
            _ when !isAlive && seats[saying.Speaker].Result == WinningStatus.Unknown && Cheers().IsMatch(saying.Nameless) && !saying.Computers.Any(saying.Mentions) => new Remark(Topic.Asks) { Question = Question.Side, To = remark.To, ByPerson = true, Language = remark.Language },

            // nor can they tell the living anything
            _ when !isAlive && seats[saying.Speaker].Result == WinningStatus.Unknown && TellsThem().IsMatch(saying.Nameless) => remark with { Topic = Topic.Asks, Question = Question.Afterlife },

            // the dead have nobody to convince
            Question.Agreement when !isAlive && TalkedAbout(-1) < 0 => new Remark(Topic.SmallTalk) { To = remark.To, ByPerson = true, Language = remark.Language },

            // "Bram is a wolf!" "No, Ada is!" "Who is with me?" is about Bram
            Question.Agreement when isAlive && saying.IsOpen && remark.To < 0 && OnMySide().IsMatch(saying.Line) && LastAccused(saying.Speaker) is >= 0 and var charged && seats[charged].Alive => remark with { Question = Question.Opinion, Seat = charged },

            // "Ada, do you agree with me?" is about whom he votes for, or has accused
            Question.Agreement when isAlive && saying.IsOpen && remark.To >= 0 && AgreesWithMe().IsMatch(saying.Line) && (saying.IsVote && seats[saying.Speaker].Vote >= 0 ? seats[saying.Speaker].Vote : LastAccused(saying.Speaker)) is >= 0 and var mine && mine != remark.To && seats[mine].Alive => remark with { Question = Question.Opinion, Seat = mine },

            // "nice to meet you, Bram." "Are you with me?"
            Question.Agreement when isAlive && saying.Thread is { With: >= 0, HasSpoken: true } && JoinsIn().IsMatch(saying.Line) && !(verdicts.TryGetValue(saying.Speaker, out var stand) && lines - stand.At <= LongestWait)
                => remark with { Question = Question.Opinion, Seat = saying.Speaker, To = saying.Thread.With, IsAboutAsker = true },

            // "he died right after that. That says it all, doesn't it?" wants a nod, when nobody is talked about
            Question.Agreement when isAlive && !saying.Ear.SaysYou(saying.Line) && !SaysMe().IsMatch(saying.Line) && TalkedAbout(-1) < 0 => new Remark(Topic.SmallTalk) { To = remark.To, ByPerson = true, Language = remark.Language },

            // "do you agree?" is about whom all talk about, and "who is with me?" asks whether he is believed
            Question.Agreement => remark with { Question = Question.Opinion, Seat = TalkedAbout(saying.Speaker) },
            Question.Opinion when remark is { Seat: < 0, IsAboutAsker: false } => remark with { Seat = TalkedAbout(-1) },
            // "Bram, why?", who has spoken against somebody before, and "you voted for Gus, and now he's dead. Explain"
            Question.Meant when isAlive && saying.IsOpen && isDead && (remark.To >= 0 ? remark.To : saying.Thread.With) is >= 0 and var reproached && reproached != remark.Seat => remark with { Question = Question.Why, To = reproached, IsAboutWord = true },
            Question.Meant when isAlive && saying.IsOpen && (remark.To >= 0 ? remark.To : remark.Seat) is >= 0 and var judge && CallsWhy().IsMatch(saying.Nameless) && verdicts.TryGetValue(judge, out var charge) && charge.IsAgainst => remark with { Question = Question.Why, Seat = charge.Seat, To = judge, IsAboutWord = true, IsAboutAsker = charge.Seat == saying.Speaker },
            // "are you the wolf?" "I was asleep." "That makes no sense"
            Question.Meant when isAlive && saying.IsOpen && saying.Thread is { HasSpoken: true, IsAnswered: false } && Waiting(saying.Speaker) is { Question: Question.Guilt } guilt && guilt.To == saying.Thread.With && (remark.Seat < 0 || remark.Seat == guilt.To) => remark with { Question = Question.Guilt, Seat = guilt.To, To = guilt.To },
            Question.Meant when OnlyWhy().IsMatch(saying.Line) || (opinion.Speaker == LastSpeaker(isAlive) && !(isAlive && hasDigressed) && (remark.Seat < 0 || remark.Seat == opinion.Speaker)) => remark with { Question = Question.Why, Seat = -1 },
            _ => remark,
        };

        int TalkedAbout(int nobody) => new[] { remark.Seat, AboutWhom(saying.Thread), AboutWhom(saying.Before), topic.Seat == remark.To ? -1 : topic.Seat }.FirstOrDefault(seat => seat >= 0 && seat != saying.Speaker && (seats[seat].Alive || !isAlive), nobody);

        // whoever was only called isn't talked about
        int AboutWhom(Thread? talk) => talk is null || (talk.Seat == talk.With && LastAccused(saying.Speaker) != talk.Seat) ? -1 : talk.Seat;
    }

    /// <summary>"Ada was the Seer, and Bram voted for her!" is held against Bram; had she been a killer, it would speak for him.</summary>
    private Remark WeighBallot(Remark remark, Saying saying)
    {
        if (!saying.IsOpen || remark.Topic == Topic.Asks || saying.Line.Contains('?') || seats[saying.Speaker] is not { Alive: true, Result: WinningStatus.Unknown })
            return remark;
        var line = WithNumbers(saying.Line, saying.Names);
        if (ToldBallot().Match(line) is not { Success: true } told)
            return remark;
        int[] voters = [.. told.Groups["who"].Captures.Select(SeatOf)];

        // nobody votes for himself: "him" is who was named before them
        var judged = told.Groups["whom"].Success && SeatOf(told.Groups["whom"]) is var named && !voters.Contains(named) ? named : Mention().Matches(line[..told.Index]).Select(static mention => SeatOf(mention.Groups[1])).LastOrDefault(seat => seat < seats.Count && !seats[seat].Alive, latest);
        if (judged < 0 || judged >= seats.Count || seats[judged] is not { Alive: false, RoleBuried: false })
            return remark;
        var isRight = RoleRule.Kills(RoleRule.Of(seats[judged].Role).Gang);
        return voters.Where(seat => seat < seats.Count && seat != saying.Speaker && seats[seat].Alive)
            .Select(seat => isRight ? new Remark(Topic.Trusts, seat) : new Remark(Topic.Suspects, seat) { Why = Occasion.ReasonVoted, Other = judged }).ToArray() is [var first, .. var others]
            ? first with { To = remark.To, Also = others, ByPerson = true, Language = remark.Language } : remark;

        static int SeatOf(Capture seat) => int.Parse(seat.Value, System.Globalization.CultureInfo.InvariantCulture);
    }

    /// <summary>Blame falls on the living: "Gus and Ada both voted for Percy" speaks against Ada when Gus is dead, and "Gus voted for Percy" against Percy.</summary>
    private Remark Blame(Remark remark, Saying saying)
    {
        if (remark is { Topic: Topic.Suspects, Seat: >= 0 } && seats[saying.Speaker].Alive && !seats[remark.Seat].Alive)
        {
            // "I ate Gus" is said by whoever did it
            if (Confesses().IsMatch(saying.Line))
                return remark with { Topic = Topic.Claims, Seat = -1, Role = RoleCode.Zazovuda };

            // "don't trust Bram", and then "he killed Gus"
            if (BeginsWithHim().IsMatch(saying.Line) && saying.Thread.Seat is >= 0 and var him && him != saying.Speaker && seats[him].Alive)
                return remark with { Seat = him };
            return remark.Also.FirstOrDefault(also => also is { Topic: Topic.Suspects or Topic.Trusts or Topic.CallsForVote, Seat: >= 0 } && seats[also.Seat].Alive) is { } living ? living with { Also = [.. remark.Also.Where(also => also != living)], ByPerson = true, Language = remark.Language }
                : seats.FirstOrDefault(seat => seat.Alive && seat.Index != saying.Speaker && saying.Mentions(seat.Index)) is { } left ? remark with { Seat = left.Index }
                : remark;
        }

        // "Gus, Bram and Ada are good" is for the living, when Gus is dead
        if (remark is { Topic: Topic.Trusts, Seat: >= 0 } && seats[saying.Speaker].Alive && !seats[remark.Seat].Alive && remark.Also.FirstOrDefault(also => also is { Topic: Topic.Trusts, Seat: >= 0 } && seats[also.Seat].Alive) is { } friend)
            return friend with { Also = [.. remark.Also.Where(also => also != friend)], ByPerson = true, Language = remark.Language };

        // "Bram and Ada are together" is news only from a detective
        if (remark.Topic is Topic.SameSide or Topic.OtherSides && !detectives.Contains(saying.Speaker) && !remark.Also.Any(IsDetectivesClaim))
            return remark.Topic == Topic.SameSide ? remark with { Topic = Topic.Suspects, Also = [.. remark.Also, new Remark(Topic.Suspects, remark.Other)] } : remark with { Topic = Topic.SmallTalk };

        // "I suspect Newt." "No!"
        if (remark is { Topic: Topic.SmallTalk or Topic.Corrects, Seat: < 0 } && Denies().IsMatch(saying.Line) && PressedBy(saying.Speaker) is >= 0 and var accuser && accuser != PressedBy(saying.Speaker, asks: true) && saying.Computers.Contains(accuser))
            return new Remark(Topic.Asks, saying.Speaker) { Question = Question.Opinion, To = accuser, IsAboutAsker = true, IsAboutTrust = true, ByPerson = true, Language = remark.Language };

        // "whom do you suspect?" "I don't know yet": then the other one names somebody, and "not you" calms him
        if (remark is { Topic: Topic.SmallTalk or Topic.Leaves, Seat: < 0 } && saying.IsOpen && PressedBy(saying.Speaker, asks: true) is >= 0 and var keen && saying.Computers.Contains(keen) && HasNobody().Match(saying.Nameless) is { Success: true } pass)
            return pass.Groups["you"].Success ? new Remark(Topic.Trusts, keen) { ByPerson = true, Language = remark.Language } : new Remark(Topic.Asks) { Question = Question.Suspect, To = keen, ByPerson = true, Language = remark.Language };

        // "whom do you suspect?" "Bram or Ada", but "Bram or Ada, choose" asks himself
        if (remark is { Question: Question.WhichToDoubt, Other: >= 0 } && PressedBy(saying.Speaker, asks: true) >= 0 && !saying.Line.Contains('?') && !LetsChoose().IsMatch(saying.Line) && remark.Other != saying.Speaker)
            return new Remark(Topic.Suspects, remark.Seat) { Also = [new Remark(Topic.Suspects, remark.Other)], ByPerson = true, Language = remark.Language };

        // "Newt, whom would you choose?" "You, Nell! You wear a mask"
        if (PressedBy(saying.Speaker, asks: true) >= 0 && YouThere().IsMatch(saying.Nameless) && (remark.To >= 0 ? remark.To : remark.Seat) is >= 0 and var chosen && seats[chosen].Alive)
            return new Remark(Topic.Suspects, chosen) { ByPerson = true, Language = remark.Language };

        // "who is it?" "Nell." "No, you"
        if (remark is { Topic: Topic.SmallTalk, Seat: < 0 } && OnlyYou().IsMatch(saying.Line))
            remark = remark with { OfYou = Topic.Suspects };

        // "you lied" is for whoever has spoken last, if they haven't talked before, and in a cell for the one who is there
        var with = PressedBy(saying.Speaker, since: saying.Thread is { HasSpoken: true } ? saying.Thread.At - 1 : -1) is >= 0 and var curious && remark.OfYou == Topic.Suspects ? curious : saying.Thread.With < 0 && remark.OfYou != Topic.Asks ? !saying.IsOpen && !seats[saying.Speaker].InPack && saying.Computers is [var inmate] ? inmate : LastSpeaker() : saying.Thread.With;
        return remark is { OfYou: { } accusation } && saying.Computers.Contains(with) ? remark with { Topic = accusation, Seat = with, To = accusation == Topic.Asks ? with : remark.To } : remark;
    }

    /// <summary>"Exactly, Bram!" says what Bram has just said of somebody, and a card that was hidden before is asked for as such.</summary>
    private Remark Nod(Remark remark, Saying saying) =>
        !saying.IsOpen || !seats[saying.Speaker].Alive ? remark
        : (remark.To >= 0 ? remark.To : remark.Seat) is >= 0 and var late && remark.Topic == Topic.Asks && cards.ContainsKey(late) && KeptQuiet().IsMatch(saying.Line) ? remark with { Question = Question.WhyClaimed, Seat = -1, To = late, IsAboutWord = true, Also = [] }
        : !saying.Line.TrimEnd().EndsWith('?') && AgreesWith(remark, saying) is >= 0 and var teller && verdicts[teller] is var (judged, isAgainst, _) && judged != saying.Speaker && seats[judged].Alive
            ? new Remark(isAgainst ? Topic.Suspects : Topic.Trusts, judged) { To = teller, Answer = Occasion.IsOfOneMind, ByPerson = true, Language = remark.Language }

        // he may have said something else before
        : remark is { Topic: Topic.SmallTalk, Also: [] } && (remark.To >= 0 ? remark.To : remark.Seat) is >= 0 and var wise && saying.Computers.Contains(wise) && Nods().IsMatch(saying.Nameless) ? new Remark(Topic.SmallTalk) { To = wise, Answer = Occasion.IsOfOneMind, ByPerson = true, Language = remark.Language }
        : remark;

    /// <summary>With whose verdict somebody agrees: that of the one whom he names, or else the last words; -1 for nobody's.</summary>
    private int AgreesWith(Remark remark, Saying saying)
    {
        var named = remark.To >= 0 ? remark.To : remark.Seat;
        return named >= 0 && Nods().IsMatch(saying.Nameless) && verdicts.TryGetValue(named, out var word) && lines - word.At <= LongestWait ? named
            : !OnlyNods().IsMatch(saying.Line) ? -1
            : saying.Thread is { With: >= 0, HasSpoken: true } talk && verdicts.TryGetValue(talk.With, out var answer) && answer.At >= talk.At ? talk.With
            : LastSpeaker() is >= 0 and var last && last != saying.Speaker && verdicts.TryGetValue(last, out var latest) && latest.At == lines ? last : -1;
    }

    /// <summary>Of whom "why?" wants to know it, when the line names only whom it is for.</summary>
    private Remark AskWhy(Remark remark, Saying saying)
    {
        // "did you vote, Petra?" "No." "Petra, why not?"
        if (remark is { Topic: Topic.Asks, IsAboutAsker: false } && OnlyWhyNot().IsMatch(saying.Nameless) && (Waiting(saying.Speaker) is { } answered ? answered.Question == Question.Ballot : remark.Seat >= 0 && !WhyHim().IsMatch(saying.Nameless)))
            return remark with { Question = Question.WhyNot, Seat = -1, To = remark.Seat >= 0 ? remark.Seat : saying.Thread.With };

        // "please vote for Bram!", and then "Petra, why not?"
        if (remark is { Topic: Topic.Asks, IsAboutAsker: false } && OnlyWhyNot().IsMatch(Uncalled().Replace(saying.Nameless, "")) && Waiting(saying.Speaker) is { Question: Question.Guilt, To: >= 0 } wanted && seats.FirstOrDefault(seat => seat.Index != wanted.To && saying.Mentions(seat.Index)) is { } holdout)
            return remark with { Question = Question.WhyNot, Seat = wanted.To, To = holdout.Index };

        // "you just said Bram?" wants to know whether he has
        if (remark.Seat >= 0 && seats[remark.Seat].Alive && YouSaid().IsMatch(saying.Nameless) && (remark.To >= 0 && remark.To != remark.Seat ? remark.To : saying.Thread.With) is >= 0 and var author && author != remark.Seat)
            return remark with { Topic = Topic.Asks, Question = Question.Accusers, To = author, IsAboutWord = true, Also = [] };

        // "why Bram first?" asks a Seer for his choice
        if (remark is { Question: Question.Why, Seat: >= 0, IsAboutAsker: false } && (remark.To >= 0 ? remark.To : saying.Thread.With) is >= 0 and var seer && seer != remark.Seat && cards.GetValueOrDefault(seer) == RoleCode.Seer && First().IsMatch(saying.Line))
            return remark with { Role = RoleCode.Seer, To = seer };

        // "Petra, what do you say to Bram?" is about what Bram has said last, most of all when it was against her
        if (remark is { Topic: Topic.Asks, Seat: >= 0, To: >= 0 } && remark.Seat != remark.To && SaysTo().IsMatch(saying.Nameless))
            return verdicts.GetValueOrDefault(remark.Seat, (remark.Seat, false, 0)) is var (judged, isAgainst, _) && judged == remark.To
                ? remark with { Question = isAgainst ? Question.Guilt : Question.Opinion, Seat = isAgainst ? judged : remark.Seat, Other = isAgainst ? remark.Seat : -1 }
                : remark with { Question = Question.Opinion, Seat = judged == saying.Speaker || !seats[judged].Alive ? remark.Seat : judged };

        // "why did Petra vote for me?" she tells herself, if she can
        if (remark is { Question: Question.Motive, To: < 0, Other: >= 0 })
            return !saying.Computers.Contains(remark.Seat) ? remark with { Question = Question.Why, Other = -1, IsAboutVerdict = false }
                : remark with { Question = Question.Why, Seat = remark.Other, To = remark.Seat, Other = -1, IsAboutWord = true, IsAboutAsker = remark.Other == saying.Speaker };

        // "Petra, who is it?", "Bram", and then "why, Petra?"
        if (remark is { Question: Question.Why, Seat: >= 0, To: < 0, IsAboutAsker: false } && remark.Seat == saying.Thread.With && saying.Thread.IsAnswered)
            return remark with { Seat = saying.Thread.Seat, To = remark.Seat };

        // "Tansy, how do you know that?" is about whom Tansy has just judged
        if (remark is { Question: Question.Why, Seat: >= 0, IsAboutAsker: false } && remark.To == remark.Seat && remark.Seat == opinion.Speaker)
            remark = remark with { Seat = opinion.Seat };

        // "Momo, you got Petra killed, and she was a villager. Why?" is about Petra, but "Petra was a villager! Momo, why did you vote for Gus?" isn't
        return remark is { Question: Question.Why, Seat: >= 0, IsAboutAsker: false } && (remark.To < 0 || remark.To == remark.Seat) && seats[saying.Speaker].Alive && seats[remark.Seat].Alive && seats.FirstOrDefault(seat => !seat.Alive && saying.Mentions(seat.Index)) is { } gone
            ? remark with { Seat = gone.Index, To = remark.Seat, IsAboutAsker = false } : remark;
    }

    /// <summary>What a name alone means: while all vote it is a vote, as a number always is, and by day it calls somebody.</summary>
    private Remark ReadName(Remark remark, Saying saying) =>
        // "I voted Bram", while all still vote
        saying.IsVote && remark is { Topic: Topic.SmallTalk, Seat: >= 0 } && HasVoted().IsMatch(WithName(saying.Line, saying.Names[remark.Seat], "")) ? remark with { Topic = Topic.CallsForVote }

        // "no, Ben, I voted for Berta" proposes nothing
        : remark is { Topic: Topic.SmallTalk or Topic.CallsForVote or Topic.Suspects, Seat: >= 0 } && !(remark is { Topic: Topic.CallsForVote, To: >= 0 } && remark.To != remark.Seat) && TellsBallot().IsMatch(saying.Nameless) ? TellBallot(remark, saying)

        // "I say it's Ada", says a friend, and then "yes, Ada"
        : saying.IsOpen && seats[saying.Speaker].Alive && remark is { Topic: Topic.SmallTalk, Seat: >= 0 } && IsAbout(remark.Seat) && LastSpeaker() != remark.Seat && SaysYesTo().IsMatch(saying.Nameless) ? remark with { Topic = Topic.Suspects, To = -1 }

        // among the pack, "because he trusts me" names no prey
        : !saying.IsOpen && remark is { Topic: Topic.SmallTalk, Seat: >= 0 } && !saying.Mentions(remark.Seat) && !saying.Line.Any(char.IsDigit) ? remark with { Seat = -1 }
        : remark is not { Topic: Topic.SmallTalk, Seat: >= 0 } || ThaiLaughter().IsMatch(saying.Line) || !saying.Ear.IsBare(saying.Line, saying.Names) ? remark
        : saying.IsVote || saying.Line.Any(char.IsDigit) ? remark with { Topic = Topic.CallsForVote }

        // "Quick, Newt, the first name that comes to mind!" "Ada"
        // "I'd vote for Bram." "No, Ada"
        : saying.IsOpen && (PressedBy(saying.Speaker, asks: true) >= 0 || saying.Ear.Objects(saying.Line)) ? remark with { Topic = Topic.Suspects }

        // "whom do you suspect?" "Nell." "Ok, Nell"
        : saying.IsOpen && saying.Thread is { IsAnswered: true } thread && thread.Seat == remark.Seat && thread.With != remark.Seat && Waiting(saying.Speaker) is { Question: Question.Suspect or Question.Vote or Question.OtherSuspect or Question.Killers } ? remark with { Topic = Topic.Suspects }

        // "whom do you suspect?" "Nell"
        : saying.IsOpen && !saying.Thread.HasSpoken && open.TryGetValue(saying.Speaker, out var last) && lines - last.At <= LongestPause && last.Question is { Question: not Question.Silence, To: >= 0 } ? Repeat(remark, saying)
        : saying.IsOpen && seats[saying.Speaker].Alive && seats[remark.Seat].Alive ? remark with { Topic = Topic.Asks, Question = Question.Silence }
        : remark;

    /// <summary>For whom somebody has voted, and to whom he says so.</summary>
    private Remark TellBallot(Remark remark, Saying saying)
    {
        int[] named = [.. seats.Select(static seat => seat.Index).Where(saying.Mentions).OrderBy(seat => saying.Line.IndexOf(saying.Names[seat], StringComparison.OrdinalIgnoreCase))];
        return remark with { Topic = Topic.SmallTalk, IsAboutVerdict = true, Seat = named.Length > 0 ? named[^1] : remark.Seat, To = named.Length > 1 ? named[0] : remark.To, Also = [] };
    }

    /// <summary>Who has just <paramref name="asks">asked</paramref> a player for a name, or accused him; -1 for nobody.</summary>
    private int PressedBy(int player, bool asks = false, int since = -1) =>
        new[] { true, asks }.Select(kind => pressed.GetValueOrDefault((player, kind), (By: -1, At: -LongestThread - 1))).MaxBy(static challenge => challenge.At) is var (by, at) && lines - at <= LongestThread && at > since ? by : -1;

    /// <summary>From whom an answer is expected.</summary>
    private Remark Direct(Remark remark, Saying saying)
    {
        var (line, speaker, ear, _, computers) = saying;
        var thread = saying.Thread;

        // of two who are asked, the one answers who can
        if (!computers.Contains(remark.To) && remark.AlsoTo.FirstOrDefault(computers.Contains, -1) is >= 0 and var other)
            remark = remark with { To = other, AlsoTo = [], Seat = remark.Seat == remark.To ? other : remark.Seat };

        // among the dead, "Petra, where is your proof?" can't be answered while she lives
        if (!seats[speaker].Alive && seats[speaker].Result == WinningStatus.Unknown && (remark.To >= 0 ? remark.To : remark.Seat) is >= 0 and var absent && absent != speaker && seats[absent].Alive && !computers.Contains(absent)
            && (remark.To >= 0 || (ear.SaysYou(line) && remark is not { Question: Question.Why, IsAboutVerdict: true }))
            && remark.Question is Question.Why or Question.Proof or Question.WhyNot or Question.WhyNotSaved or Question.WhyClaimed or Question.WhyLied or Question.WhySpared or Question.Contract or Question.Secrecy or Question.Power or Question.Seen or Question.WhenChecked or Question.Grudge)
            remark = new Remark(Topic.Asks, absent) { ByPerson = true, Language = remark.Language };
        else if (!seats[speaker].Alive && remark is { Question: Question.Guilt or Question.OwnRole, Seat: < 0, To: >= 0 } && seats[remark.To].Alive && !computers.Contains(remark.To))
            remark = remark with { Question = Question.Opinion, Seat = remark.To, To = -1 };
        if (remark is { Question: Question.Why, Seat: < 0, IsAboutAsker: false })
        {
            var before = Waiting(speaker);
            if (before is { Question: Question.OwnRole } && before.To == thread.With && seats[speaker].Alive && saying.IsOpen && computers.Contains(thread.With) && !claimants.Contains(thread.With))
                return remark with { Question = Question.Secrecy, To = thread.With };

            // "Bram, why did you vote for me?", and "why?" once more, before he could answer
            if (before is { Question: Question.Why } && before.To == thread.With && !thread.HasSpoken)
                return new Remark(Topic.SmallTalk) { ByPerson = true, Language = remark.Language };

            // "are you good?" or "you lie", and then "why?"
            if (seats[speaker].Result == WinningStatus.Unknown && thread is { HasSpoken: true } && computers.Contains(thread.With) && ((!thread.IsAnswered && asked.GetValueOrDefault(speaker) is Question.Guilt or Question.OwnRole) || (before is { Question: Question.Guilt } && before.To == thread.With)))
                return remark with { Question = Question.Guilt, To = thread.With };

            // "Bram, did you vote for Ada?" "I did." "Why?"
            if (before is { Question: Question.Voters or Question.Ballot, Seat: >= 0 } && before.Seat != speaker && before.To == thread.With && thread is { HasSpoken: true, IsAnswered: false } && computers.Contains(thread.With))
                return remark with { Seat = before.Seat, To = thread.With, IsAboutWord = true, IsAboutVerdict = true };

            // "should I tell my role?", and then "why not?", or "who are you?", "that's a secret", and then "why?"
            if (before is { Question: Question.Advice } && computers.Contains(before.To))
                return remark with { Question = Question.Secrecy, To = before.To };

            // "really?" doubts what he has just told, and who had no answer has no reason for it, either
            if (thread is { HasSpoken: true, IsAnswered: false } && computers.Contains(thread.With) && before is { Topic: Topic.Asks } && before.To == thread.With && !IsAboutGuilt(before.Question))
                return before.Question is Question.Nature or Question.Count or Question.Players or Question.Ending or Question.WhoDied or Question.Dealt ? before : remark with { Question = Question.Meant, To = thread.With };

            // "do you trust me?", "I do", or "why me?", "somebody had to be first", and then "why?"
            if (thread is { HasSpoken: true, IsAnswered: false } && computers.Contains(thread.With) && before is { Question: Question.Opinion or Question.Why, IsAboutAsker: true } && before.To == thread.With)
                return before;

            // "weird night", "I see", and then "why?"
            if (thread is { HasSpoken: true, IsAnswered: false } && before?.To != thread.With && computers.Contains(thread.With) && LastSpeaker(seats[speaker].Alive) == thread.With && opinion.Speaker != thread.With)
                return remark with { Question = Question.Meant, To = thread.With };

            // "I suspect Bram", "nobody here ever buys a lock", and then "why?"
            if (thread.With < 0 && hasDigressed && seats[speaker].Alive && saying.IsOpen && opinion.Speaker == LastSpeaker() && computers.Contains(opinion.Speaker))
                return remark with { Question = Question.Meant, To = opinion.Speaker };

            // a bare "why?" is for whoever has just given an answer, or judged somebody
            var (judge, judged) = thread is { IsAnswered: true, Seat: >= 0 } && computers.Contains(thread.With) ? (thread.With, thread.Seat) : opinion;
            if (computers.Contains(judge) && !(saying.SaysHim && judged == speaker))
                return remark with { Seat = judged, To = judge };
        }

        // "everybody, say your role!" wants to hear more than one, and "is anybody else a Villager?" whoever would say yes
        if (remark is { Question: Question.OwnRole, Seat: < 0, To: < 0 } && seats[speaker].Alive && saying.IsOpen && (remark.Role == RoleCode.Villager || ToAll().IsMatch(line))
            && computers.Where(seat => seats[seat].Alive && (remark.Role != RoleCode.Villager || seats[seat].Role == RoleCode.Villager || seats[seat].InPack)).OrderBy(_ => chance.Next()).Take(MostCalled).ToArray() is [var opener, .. var next])
            return remark with { To = opener, AlsoTo = next };

        // "who votes for Bram with me?" is for those who have wanted it before, if there are any
        if (remark is { IsForAll: true, Seat: >= 0, To: < 0 } && computers.Where(seat => seat != remark.Seat && seats[seat].Alive).OrderByDescending(seat => LastAccused(seat) == remark.Seat).ThenBy(_ => chance.Next()).Take(2).ToArray() is [var joiner, .. var more])
            return remark with { To = joiner, AlsoTo = more };

        var accuser = accusers.GetValueOrDefault(remark is { Question: Question.Why, Seat: >= 0 } ? remark.Seat : speaker, -1);
        var isAddressed = remark.Seat >= 0 && remark.Seat != speaker && remark.Question switch
        {
            _ when remark.IsAboutSeat => false,

            // "Ulf, it was you!" "When did you bite Ada?"
            Question.Prey when thread.With >= 0 && thread.With != remark.Seat && !ear.Calls(line, saying.Names[remark.Seat]) => false,
            Question.Why => accusers.GetValueOrDefault(speaker, -1) == remark.Seat && computers.Contains(remark.Seat) && opinion.Seat != remark.Seat,
            Question.Power when remark.Role != RoleCode.Unknown => ear.IsSpokenTo(line) && seats[remark.Seat].Alive == seats[speaker].Alive,
            // "hi Newt, welcome to the spirits" is for Newt, whoever else listens
            Question.None or Question.Outcome => computers.Contains(remark.Seat) || (languages.ContainsKey(remark.Seat) && (ear.IsSpokenTo(line) || Ear.IsSpokenTo(remark))),
            _ => seats[speaker].Alive && saying.IsOpen ? seats[remark.Seat].Alive : computers.Contains(remark.Seat) || languages.ContainsKey(remark.Seat),
        };

        // who talks on without a name talks to the same one as before, unless he asks what anybody could answer
        var isForSame = (remark.Topic == Topic.Asks && thread.HasSpoken && (saying.SaysHim || AsksYou().IsMatch(line) || IMean().IsMatch(line))) || ((remark.IsChatter || remark.Question == Question.Help) && ear.SaysYou(line)) || remark is { Question: Question.Opinion, IsAboutAsker: true } || (remark.Question is Question.Opinion or Question.Why && thread.IsAnswered && remark.Seat == thread.Seat && remark.Seat != thread.With) || ear.GoesOn(line) || AndHim().IsMatch(saying.Nameless) || WhoThen().IsMatch(line) || (remark.Question == Question.Opinion && remark.Seat >= 0 && remark.Seat != thread.With && thread.HasSpoken && ear.SaysYou(line)) || (remark.Topic == Topic.Trusts && remark.Seat == thread.Seat && remark.Seat != thread.With && thread.HasSpoken) || IsCalled(thread.With, speaker) || remark is { Question: Question.Why, IsAboutWord: true } && remark.Seat != thread.With || remark is { Seat: < 0, Question: Question.None or Question.OwnRole or Question.Guilt or Question.Power or Question.Ballot
            or Question.Meant or Question.Why or Question.Proof or Question.Nature or Question.Life or Question.House or Question.Silence or Question.Looks or Question.Doing or Question.Outfit or Question.Name or Question.Health or Question.Friendship or Question.Request or Question.Taste or Question.Play or Question.Joke or Question.Seen or Question.Plan or Question.Insight } or { Question: Question.Prey };

        // whoever has just been accused won't join in "vote with me, guys", and "Bram is a wolf. Trust me!" isn't for Bram
        var accused = remark is { Topic: Topic.CallsForVote, Seat: < 0 } ? thread.Seat
            : remark is { Question: Question.Opinion, IsAboutAsker: true, To: < 0 } && seats[speaker].Alive && LastAccused(speaker) == thread.With ? thread.With : -1;
        int[] others = [.. computers.Where(seat => seat != remark.Seat && seat != remark.Other && seat != accused && !ear.IsNoise(line) && !(remark is { Topic: Topic.SmallTalk, Also: [] } && ear.IsAllNoise(line)))];

        // "does anybody else say he's the Seer?" is for those who don't
        if (remark is { Question: Question.WhoHasRole, Other: >= 0 } && others.Where(seat => cards.GetValueOrDefault(seat) != remark.Role).ToArray() is { Length: > 0 } neutral)
            others = neutral;

        // "thank you!", "well played!" and "Bodyguard, protect me" aren't for whomever he has called a killer, or seen hanged
        if (remark.Topic is Topic.Thanks or Topic.Praises or Topic.Enjoys || remark is { Question: Question.Power, Role: not RoleCode.Unknown })
            others = others.Where(seat => seat != LastAccused(speaker) && seats[seat].Cause != DeathCause.VillagersHang).ToArray() is { Length: > 0 } friends ? friends : others;

        // "who did you protect?" is for somebody who could; among the dead and after the match that is no secret
        var isSecret = saying.IsOpen && seats[speaker] is { Alive: true, Result: WinningStatus.Unknown };
        int[] able = remark.Question switch
        {
            // "well played, wolves!", when all cards lie open
            _ when seats[speaker].Result != WinningStatus.Unknown && remark is { Topic: Topic.Praises or Topic.Thanks or Topic.Wishes, Seat: < 0 } && ToTeam().Match(line) is { Success: true } team => [.. computers.Where(seat => seats[seat].InPack == team.Groups["pack"].Success)],

            // "we were a great pack!"
            _ when !isSecret && seats[speaker].InPack && remark.Topic is Topic.Praises or Topic.Enjoys or Topic.Thanks && OurPack().IsMatch(line) => [.. others.Where(seat => seats[seat].InPack)],
            _ when remark is { Topic: Topic.Thanks or Topic.Praises, Role: not RoleCode.Unknown } && !isSecret => [.. others.Where(seat => seats[seat].Role == remark.Role)],
            Question.Power when !isSecret => [.. others.Where(seat => remark.Role == RoleCode.Unknown ? seats[seat] is { InPack: false, Role: not (RoleCode.Villager or RoleCode.Seer) } : seats[seat].Role == remark.Role)],
            Question.Killers or Question.OtherSuspect when !isSecret && (OfPartner().IsMatch(line) || (!seats[speaker].Alive && seats[speaker].Result == WinningStatus.Unknown && remark.Seat < 0 && !remark.IsAboutAsker)) => [.. others.Where(seat => seats[seat].InPack)],
            Question.Protected when !isSecret && (remark.IsAboutAsker || remark.Seat >= 0) => [.. others.Where(seat => seats[seat].Role is RoleCode.Bodyguard or RoleCode.Protector or RoleCode.Witch)],
            Question.Seen or Question.Finding when seats[speaker] is { InPack: true, Alive: true } && !saying.IsOpen => [.. others.Where(seat => seats[seat].Role == RoleCode.ZazovudaSeer)],
            Question.Why when !isSecret && remark is { IsAboutAsker: true, IsAboutVerdict: false } && seats[speaker].Cause == DeathCause.ZazovudasBite && HasKilled().IsMatch(line) => [.. others.Where(seat => seats[seat].InPack)],
            Question.Why when !isSecret && remark is { IsAboutAsker: true, IsAboutVerdict: false } && seats[speaker].Cause is DeathCause.WitchKill or DeathCause.GunnerKill => [.. others.Where(seat => seats[seat].Role == (seats[speaker].Cause == DeathCause.WitchKill ? RoleCode.Witch : RoleCode.Gunner))],
            Question.Contract when !isSecret => [.. others.Where(seat => seats[seat].Role == RoleCode.HeadHunter)],
            Question.Finding when !isSecret => [.. others.Where(seat => seats[seat].Role == RoleCode.Seer)],
            Question.Seen when !isSecret && ear.AsksForLook(line) => [.. others.Where(seat => seats[seat].Role == RoleCode.Seer)],
            _ => [],
        };
        others = able.Length > 0 ? able : others;

        // whoever was robbed of his voice can't answer, and somebody else says so
        if (isSecret && remark.Topic == Topic.Asks && (remark.To >= 0 ? remark.To : isAddressed ? remark.Seat : -1) is >= 0 and var mute && seats[mute] is { Alive: true, IsMute: true } && others.Length > 0)
            return new Remark(Topic.Asks, mute) { Question = Question.Silence, To = others[chance.Next(others.Length)], ByPerson = true, Language = remark.Language };

        // whoever stands accused has no ear for small talk
        int[] free = isSecret && remark is { Topic: Topic.SmallTalk, Seat: < 0 } && others.Where(seat => !IsAbout(seat)).ToArray() is { Length: > 0 } calm ? calm : others;
        return remark with
        {
            // what one person asks another one isn't for the others
            To = remark.Topic == Topic.Claims && remark.Also.FirstOrDefault(static also => also.IsRescue || also.IsGuard) is { } rescue && computers.Contains(rescue.Seat) ? rescue.Seat
                : computers.Contains(remark.To) || (remark.To != speaker && languages.ContainsKey(remark.To) && (seats[remark.To].Alive || !seats[speaker].Alive)) ? remark.To
                : isAddressed ? remark.Seat
                : CalledByCard(line, ear, others) is >= 0 and var holder ? holder

                // "I'm the Seer." "Whom did you look at?"
                : remark is { Question: Question.Seen, Seat: < 0 } && ear.AsksForLook(line) && HolderOf(RoleCode.Seer, others.OrderBy(seat => seat == thread.With)) is >= 0 and var seer ? seer

                // "I voted for Lark." "Why did you vote for Lark?"
                : remark.Question == Question.Why && able.Length == 0 && computers.Contains(accuser) && !(remark.IsAboutWord && thread.HasSpoken && ear.SaysYou(line) && others.Contains(thread.With)) && !((saying.SaysHim || thread.Seat == remark.Seat) && thread.IsAnswered && others.Contains(thread.With)) ? accuser

                // "whom do you suspect?" "I don't know yet", "I suspect Newt." "No, I'm innocent"
                : !(ear.GoesOn(line) && thread.With >= 0) && (remark.Seat < 0 || remark.IsAboutAsker) && remark.Question != Question.Power && !(remark.Topic is Topic.Thanks or Topic.Praises or Topic.Greets or Topic.Apologises) && !(remark.IsChatter || remark is { Topic: Topic.Asks, Question: Question.None }) && PressedBy(speaker, since: remark.Question is Question.Proof or Question.Meant || (remark.Question == Question.Seen && !ear.AsksForLook(line)) ? lines - 1 : saying.Before?.At ?? -1) is >= 0 and var curious && others.Contains(curious) ? curious
                : isForSame && others.Contains(thread.With) ? thread.With

                // "you can't be the Seer, explain that!", when others have spoken since
                : (isForSame || remark.Question is Question.Meant or Question.Why || (remark.Topic == Topic.Asks && AsksYou().IsMatch(line))) && ear.SaysYou(line) && saying.Before is { } late && lines - late.At <= LongestWait && others.Contains(late.With) ? late.With

                // "I suspect Bram." "Good point"
                : isForSame && thread.With < 0 && saying.IsOpen && LastSpeaker(seats[speaker].Alive) is >= 0 and var last && others.Contains(last) ? last
                : free.Length > 0 ? free[chance.Next(free.Length)]

                // who is alone with somebody asks him about himself
                : (!seats[speaker].Alive || !saying.IsOpen) && remark.Topic == Topic.Asks && computers.Contains(remark.Seat) ? remark.Seat : -1,
        };
    }

    /// <summary>Whether a question is answered with somebody whom one trusts or suspects.</summary>
    private static bool IsAboutGuilt(Question question) => question is Question.Suspect or Question.Trust or Question.Opinion or Question.Agreement or Question.Vote or Question.SuspectAndWhy or Question.OtherSuspect or Question.Killers
        or Question.WhichToTrust or Question.WhichToDoubt or Question.Why or Question.Proof or Question.Guilt or Question.OwnRole or Question.Ballot or Question.Voters or Question.Meant or Question.Silence;

    private static bool IsDetectivesClaim(Remark remark) => remark is { Topic: Topic.Claims, Role: RoleCode.Detective };

    private static bool IsSeersClaim(Remark remark) => remark is { Topic: Topic.Claims, Role: RoleCode.Seer } or { Topic: Topic.Found };

    /// <summary>Whether somebody has said who he is so that it rings true. All hear the same words, so it does so for all or for nobody.</summary>
    public bool IsConvincing(int speaker) => convincing.Contains(speaker);

    /// <summary>Who has spoken last by day among those who are <paramref name="alive"/>, or among the dead.</summary>
    public int LastSpeaker(bool alive = true) => speakers.GetValueOrDefault(alive, -1);

    /// <summary>Whether a person waits for an answer: whatever else is said now would sound like one.</summary>
    public bool OwesAnswer(bool alive) => questions.GetValueOrDefault(alive);

    /// <summary>Whether a person has asked somebody who hasn't said a word since: what others say now could be taken for his answer.</summary>
    public bool IsAwaited => threads.Any(thread => thread.Value is { With: >= 0, HasSpoken: false } talk && lines - talk.At <= LongestThread && open.TryGetValue(thread.Key, out var question) && talk.At - question.At <= 1);

    /// <summary>Whether somebody has put in a good word for this player since he was accused.</summary>
    public bool IsCleared(int accused) => topic == (accused, false);

    /// <summary>Whether the talk is still about an accusation of this player, and <paramref name="strictly"/> about nothing else since: "you're right" answers the last words.</summary>
    public bool IsAbout(int accused, bool strictly = false) => topic == (accused, true) && !(strictly && hasDigressed);

    /// <summary>Whom somebody has accused last; -1 for nobody.</summary>
    public int LastAccused(int speaker) => charges.GetValueOrDefault(speaker, -1);

    /// <summary>Who has last spoken against this player, and is still there; -1 for nobody.</summary>
    public int AccuserOf(int accused) => accusers.TryGetValue(accused, out var by) && seats[by].Alive ? by : -1;

    /// <summary>Remembers who accused whom last, for the question why, and how a claim sounded. What is said by night isn't <paramref name="isOpen">heard by all</paramref>.</summary>
    public void Note(int speaker, Remark remark, bool isOpen, string line = "")
    {
        if (remark is { ByPerson: false, Topic: not (Topic.Claims or Topic.Found) } && line.Length > 0)
            Recall(speaker).Add((line, remark.Topic == Topic.SmallTalk ? -1 : remark.Seat, filled.GetValueOrDefault(line) ?? book.SequelTo(line), lines));
        if (remark is { ByPerson: false, Topic: Topic.SmallTalk or Topic.Suspects or Topic.Trusts or Topic.CallsForVote })
            Keep(speaker, line, remark.Topic == Topic.SmallTalk ? -1 : remark.Seat);
        var isAlive = seats[speaker].Alive;
        if (isOpen || !isAlive)
            (speakers[isAlive], questions[isAlive]) = (speaker, remark.ByPerson && (remark.Topic == Topic.Asks || remark.IsAccusation));
        else
            LastWhisperer = speaker;
        rescued.UnionWith(remark.Also.Append(remark).Where(static said => said.IsRescue).Select(static said => said.Seat));
        if (remark.Also.Append(remark).Any(said => said.Topic == Topic.Claims))
        {
            claimants.Add(speaker);
            if (chance.NextDouble() < Persuasion)
                convincing.Add(speaker);
            else
                convincing.Remove(speaker);
        }

        if (remark.Also.Any(static said => said.Topic == Topic.Recants))
        {
            seers.Remove(speaker);
            cards.Remove(speaker);
        }

        foreach (var said in remark.Also.Append(remark))
            if (said.Topic == Topic.Claims || IsSeersClaim(said))
            {
                var card = said.Topic == Topic.Claims ? said.Role : RoleCode.Seer;
                if (cards.GetValueOrDefault(speaker) != card)
                {
                    claims.Remove(speaker);
                    claims.Add(speaker);
                }

                cards[speaker] = card;
            }

        foreach (var said in remark.Also.Append(remark).Where(static said => said is { Topic: Topic.Trusts or Topic.Found, Seat: >= 0, Role: not (RoleCode.Unknown or RoleCode.Villager) }))
            reputed[said.Seat] = said.Role;
        if (remark.Also.Append(remark).Any(static said => said is { Topic: Topic.Claims, IsAlarming: true }))
            confessions[speaker] = lines;
        if (remark.Also.Append(remark).Any(static said => said is { Topic: Topic.Threatens, Role: RoleCode.Witch }))
            poisoners.Add(speaker);
        if (remark.Also.Append(remark).Any(IsSeersClaim))
            seers.Add(speaker);
        if (remark.Also.Append(remark).Any(IsDetectivesClaim))
            detectives.Add(speaker);
        latest = remark.Seat >= 0 ? remark.Seat : latest;
        lines++;

        // in "Bram, I like Ada" nothing is said of Bram
        mentions.AddRange(SeatsIn(line).Where(named => named.At > 0 || !line[Plain(seats[named.Seat].Name).Length..].StartsWith(',')).Select(static named => named.Seat).Prepend(remark.Seat).Where(seat => seat >= 0 && (seat != remark.To || seat == remark.Seat)).Select(seat => (seat, speaker, lines)));

        if (remark is { Topic: Topic.Suspects or Topic.CallsForVote or Topic.Found or Topic.Trusts or Topic.SmallTalk, Seat: >= 0 } or { Question: Question.Opinion, Seat: >= 0, To: >= 0, IsAboutAsker: false } && (remark.Topic != Topic.SmallTalk || remark.ByPerson))
            spokenOf[remark is { Topic: Topic.SmallTalk, Other: >= 0 } ? remark.Other : remark.Seat] = (lines, remark is { Topic: Topic.SmallTalk, Other: < 0 } or { Topic: Topic.Trusts, Role: not RoleCode.Unknown });
        if (remark.Topic == Topic.Claims)
            spokenOf[speaker] = (lines, true);
        if (remark is { ByPerson: false, Seat: >= 0 } && (remark.Topic is Topic.Asks or Topic.Claims || remark.IsAccusation))
            pressed[(remark.Seat, remark.Topic == Topic.Asks)] = (speaker, lines);
        if (remark is { ByPerson: true, Topic: Topic.Found })
            findings[speaker] = lines;
        else if (remark.Topic == Topic.Found)
            report = (speaker, lines);
        if (remark.ByPerson)
        {
            var before = threads.GetValueOrDefault(speaker);
            var with = remark.To >= 0 ? remark.To : before?.With ?? -1;
            threads[speaker] = new Thread(with, remark.Seat >= 0 && remark.Seat != speaker ? remark.Seat : before?.Seat ?? -1, lines) { IsAnswered = before is { IsAnswered: true } && before.With == with, HasSpoken = before is { HasSpoken: true } && before.With == with };
        }

        foreach (var (person, thread) in threads.Where(thread => thread.Value.With == speaker && lines - thread.Value.At <= LongestThread).ToArray())
            // after "I suspect you" and "poor Ada", "why?" is about the suspicion
            threads[person] = remark.Seat >= 0 && !(thread.IsAnswered && remark.Topic is Topic.SmallTalk or Topic.Asks) ? thread with { Seat = remark.Seat, At = lines, IsAnswered = true, HasSpoken = true } : thread with { HasSpoken = true, At = lines };
        if (isOpen && isAlive)
        {
            // the living don't hear the dead
            hasDigressed = remark is not { Topic: Topic.Suspects or Topic.CallsForVote or Topic.Found or Topic.Trusts or Topic.Doubts or Topic.Asks, Seat: >= 0 };
            topic = hasDigressed ? topic : (remark.Seat, remark.IsAccusation);
        }

        if (remark is { Topic: Topic.Suspects or Topic.CallsForVote or Topic.Found or Topic.Claims, Seat: >= 0 })
            accusers[remark.Seat] = speaker;
        if (remark.IsAccusation)
            charges[speaker] = remark.Seat;
        else if (remark is { Topic: Topic.Trusts or Topic.Found, Seat: >= 0 } && LastAccused(speaker) == remark.Seat)
            charges.Remove(speaker);
        if (isOpen && isAlive && (remark.IsAccusation || remark is { Topic: Topic.Trusts or Topic.Found or Topic.Doubts, Seat: >= 0 }))
            verdicts[speaker] = (remark.Seat, remark.IsAccusation, lines);
        if (remark is { Topic: Topic.Suspects or Topic.CallsForVote or Topic.Found or Topic.Trusts, Seat: >= 0, ByPerson: false })
            opinion = (speaker, remark.Seat);
    }

    /// <summary>"He was good" is about whoever has just died.</summary>
    public void HearOfDeath(int seat)
    {
        latest = seat;
        condemned = seats[seat].Cause == DeathCause.VillagersHang || condemned < 0 || seats[condemned].Cause != DeathCause.VillagersHang ? seat : condemned;
    }

    /// <summary>A person's line, and what it was said into.</summary>
    private sealed record Saying(string Line, int Speaker, Ear Ear, string[] Names, IReadOnlyList<int> Computers)
    {
        /// <summary>What he has been talking about until now.</summary>
        public required Thread Thread { get; init; }

        /// <summary>The same, however long ago.</summary>
        public Thread? Before { get; init; }
        public bool IsVote { get; init; }

        /// <summary>It says "he" or "she", also where a name has taken its place.</summary>
        public bool SaysHim { get; init; }
        public bool IsOpen { get; init; }

        /// <summary>The line with "@" for each player.</summary>
        public string Nameless => Names.Where(static name => name.Length > 1).Aggregate(Line, static (rest, name) => WithName(rest, name, "@"));

        public bool Mentions(int seat) => IndexOfName(Line, Names[seat]) >= 0;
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
