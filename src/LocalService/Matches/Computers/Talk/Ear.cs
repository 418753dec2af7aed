using System.Collections.Concurrent;
using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>
/// Understands what people write, well enough for a village. What a line asks is told by <see cref="Gist">examples</see>; whom
/// it names, whether it doubts or trusts and which role it claims, by single <see cref="Vocabulary">words</see>.
/// </summary>
internal sealed partial class Ear
{
    private static readonly ConcurrentDictionary<string, Lazy<Ear>> Known = [];

    private const int LongestThatIsMe = 24;

    private readonly Vocabulary marked;

    /// <summary>Understands Vietnamese that was typed without its marks, as in "ai la tien tri".</summary>
    private readonly Vocabulary unmarked;
    private readonly Spelling spelling;
    private readonly Rewordings rewordings;
    private readonly Thoughts thoughts;
    private readonly Claims claims;
    private readonly Statements statements;

    private Ear(string dataFolder)
    {
        (marked, unmarked) = (new Vocabulary(dataFolder, hasMarks: true), new Vocabulary(dataFolder, hasMarks: false));
        spelling = new Spelling(TableFile.Read(Path.Combine(dataFolder, "talk", "roles.tsv")).Select(static row => row[1]),
            new[] { "asked.en.tsv", "words.tsv", "short.en.tsv", "roles.tsv" }.SelectMany(file => TableFile.Read(Path.Combine(dataFolder, "talk", file)).Select(static row => string.Join(' ', row).ToLowerInvariant())));
        rewordings = new Rewordings(TableFile.Read(Path.Combine(dataFolder, "talk", "reworded.tsv")), marked);
        var gist = new Gist(dataFolder, marked.Kin);
        (thoughts, claims, statements) = (new Thoughts(gist), new Claims(gist), new Statements(gist, new Questions(gist)));
    }

    /// <summary>The ear that knows the words and lessons of a folder of data. All services of a process share it.</summary>
    public static Ear Of(string dataFolder) => Known.GetOrAdd(dataFolder, static folder => new Lazy<Ear>(() => new Ear(folder))).Value;

    /// <summary>
    /// What a line means to the players of a match, whose names are given seat by seat. "He" is whoever was named last,
    /// in the line itself or by <paramref name="latest"/> before it, and whoever has just told that he <paramref name="lookedAt">looked at somebody</paramref> goes on with what he saw. What could be any language is taken for the speaker's.
    /// </summary>
    public Remark Understand(string line, IReadOnlyList<string> names, int speaker, int latest = -1, string? language = null, int lookedAt = -1)
    {
        (line, var words) = Plainly(line, names, speaker, language);

        // "I looked at Ada", and then "yes, a villager"
        if (lookedAt >= 0)
            line = Leading().Replace(line, "");
        var company = new Company(words, names, speaker);
        var asksCalled = company.In(line) is [{ At: 0 } knower] && AsksCalled().IsMatch(line[knower.End..]);

        // "I think it's Bram because he trusts Ada" says "I think it's Bram", and "Bram, because he's quiet" means him
        if (Wording.WithoutReason(line, company) is { } claim && Understand(claim, names, speaker, latest, language, lookedAt) is var core)
        {
            if (IsVerdict(core))
                return core;
            if (core is { Topic: Topic.SmallTalk, Seat: >= 0 } && Thoughts.IsBare(claim[(claim.LastIndexOfAny(['.', '!']) + 1)..], words, company))
                return core with { Topic = Topic.Suspects };
        }

        // "Bram, Ada, are you villagers?" asks each of them what "Bram, are you a villager?" asks him, as long as nobody else is called in it
        if (Wording.ToSeveral(line, words, company) is var (before, addressed, after) && Understand($"{before}{names[addressed[0]]}{after}", names, speaker, latest, language, lookedAt) is var forOne
            && (forOne.To == addressed[0] || (forOne.To < 0 && (before.Length == 0 || forOne.Seat == addressed[0])))
            && forOne.Topic is Topic.Asks or Topic.CallsForVote or Topic.Thanks or Topic.Apologises or Topic.Praises or Topic.Soothes or Topic.Insults or Topic.Wishes)
            return forOne with { To = addressed[0], AlsoTo = addressed[1..] };
        var (said, asked) = Hear(line, words, company, latest, lookedAt);
        if (Wording.WithoutCall(line, words, company) is { } plain)
        {
            // whoever is only called isn't judged
            var heard = Hear(plain, words, company, latest, lookedAt);
            if (heard.Said.Exists(static said => IsVerdict(said) || said.Topic == Topic.Claims) || (company.In(plain) is { Length: > 0 } meant && said.Exists(said => IsVerdict(said) && !meant.Any(named => named.Seat == said.Seat))))
                (said, asked) = heard;
        }

        // "hey Petra, who is the Seer?" asks what "who is the Seer?" does, and "ok I'm scared" says "I'm scared"
        if (said.All(thought => thought is { Topic: Topic.SmallTalk or Topic.Greets or Topic.Asks, Question: Question.None } || (IsVerdict(thought) && asksCalled)) && Wording.WithoutCall(line, words, company, evenAlone: true) is { } question && (said is not [{ Topic: Topic.Greets }] || question.Trim().Any(static letter => letter is ' ' or '?')) && Hear(question, words, company, latest, lookedAt) is { Said: [{ Question: not Question.None } or { Topic: Topic.Praises or Topic.Moans or Topic.Thanks or Topic.Apologises or Topic.Boasts or Topic.Enjoys }] } clear
            && (clear.Said[0].Topic is not (Topic.Boasts or Topic.Enjoys) || said is [{ Topic: Topic.SmallTalk }]))
        {
            // "Bram it was you" is said to Bram
            (said, asked) = clear;
            if (words.Has(question.ToLowerInvariant(), "You") && said[0] is { To: < 0, Seat: < 0 } or { To: < 0, IsAboutAsker: true } && company.In(line).FirstOrDefault(named => !company.In(question).Any(left => left.Seat == named.Seat), new Named(-1, 0, 0)) is { Seat: >= 0 } hearer)
                said[0] = said[0] with { To = hearer.Seat };
        }

        // "Ada? Why her?" asks one thing
        if (said is [{ Question: Question.Suspect, Seat: >= 0 } bare, ..] && line[..(line.IndexOf('?') + 1)] is var start && Thoughts.IsBare(start, words, company) && said.Find(other => other != bare && (other.Question is Question.Why or Question.Meant ? other.Seat < 0 || other.Seat == bare.Seat : other.Question is Question.Opinion or Question.Checked or Question.Card && other.Seat == bare.Seat)) is { } whole)
            said = [whole.Question == Question.Meant ? whole with { Question = Question.Why, Seat = bare.Seat } : whole with { Seat = bare.Seat }];

        // "you voted for nobody. Why?" and "you defended Ada. Why?" are one question each
        if (said is [.., { Question: Question.WhyNot } or { Question: Question.Why, Seat: >= 0, IsAboutWord: true }, { Question: Question.Why, Seat: < 0 }])
            said.RemoveAt(said.Count - 1);
        if (said.Count < 2)
            return ToCalled(said.FirstOrDefault(new Remark(Topic.SmallTalk)));

        // what bears a question mark is asked before what only sounds like it, "vote Bram, he wants cake" isn't about cake,
        // whoever is called a liar for it isn't asked who he is, and what is asked of somebody by name, or last, comes before the rest
        // and small talk after all that concerns the match
        var heaviest = said.MaxBy(thought => (

            // "vote Bram! Bodyguard, watch Ada tonight" is against Bram first of all
            thought is { Question: Question.Power, To: < 0, Role: not RoleCode.Unknown } && said.Exists(static other => other is { Topic: Topic.CallsForVote, Seat: >= 0 }) ? 1
            : asked.Contains(thought) ? thought.IsChatter ? 3

            // "Bram claims Seer. Anyone else? Then vote Ada"
            // "why do we talk about Bram? Ada did it"
            : thought.Question == Question.None && said.Exists(other => IsVerdict(other) && !asked.Contains(other)) ? 3

            // "Bram, look at Ada tonight, if you're the Seer. Ok?"
            : thought.Question == Question.Agreement && thought.Seat < 0 && !said.Exists(IsVerdict) && said.Count(asked.Contains) == 1 ? 0

            : thought is { Question: Question.OtherSuspect or Question.WhoHasRole or Question.Silence, To: < 0, Seat: < 0 } && said[^1] is { Topic: Topic.CallsForVote, Seat: >= 0 } && !asked.Contains(said[^1]) ? 2
            : Weight(thought) + 2
            : thought is { Topic: Topic.Asks, Question: Question.None }

            // "Bram or Ada... I go with Ada"
            || (thought.Question == Question.WhichToDoubt && said.Exists(other => other != thought && other.IsAccusation && (other.Seat == thought.Seat || other.Seat == thought.Other)))

            // "nobody talks, so I'll start: it's Bram"
            || (thought.Question == Question.Silence && said.Exists(other => IsVerdict(other) && other.Seat != thought.Seat)) || (thought.Question == Question.OwnRole && said[^1].Topic == Topic.Suspects && said[^1].Seat == thought.Seat) ? 0

            // "I'm a Villager what can I do"
            : thought.Topic == Topic.Claims && said[^1].Question == Question.Help ? 2

            // "good game! Thank you Bram"
            : thought is { Topic: Topic.Thanks or Topic.Praises or Topic.Apologises, Seat: >= 0 } ? 2

            // "trust me, vote Fitz"
            : thought is { Question: Question.Opinion, IsAboutAsker: true } && (said.Exists(static other => IsVerdict(other) || other.Topic == Topic.CallsForVote) || said[^1].IsAlarming || said[^1].Question == Question.WhichToDoubt) ? 1
            : thought.IsChatter || thought.Question == Question.WhoDied ? 2 : Weight(thought),
            thought.Topic switch { Topic.CallsForVote => 2, Topic.Greets => 0, _ => 1 }, thought.To >= 0, asked.Contains(thought) ? said.IndexOf(thought) : 0, thought is { Topic: Topic.SmallTalk, Seat: >= 0 }))!;

        // "Bram, you were so sure about Ada. What happened?"
        if (heaviest.Question is Question.WhoDied or Question.Meant && said.Find(static thought => thought is { Question: Question.Why, Seat: >= 0, IsAboutWord: true }) is { } reproof)
            heaviest = reproof;

        // "Bram, you voted with Ada. Why?", "Bram, you were so quiet. Why?"
        if (heaviest.Question is Question.Why or Question.Meant && said.Find(static thought => thought.Question is Question.VoteAlike or Question.Silence) is { } alike)
            heaviest = alike;

        // "it's either me or Bram, and it's not me"
        if (heaviest is { Question: Question.WhichToTrust or Question.WhichToDoubt, Other: >= 0 } && (heaviest.Seat == company.Speaker || heaviest.Other == company.Speaker) && !line.Contains('?') && said.Exists(static thought => thought is { Question: Question.Opinion, IsAboutAsker: true }))
            heaviest = new Remark(Topic.Suspects, heaviest.Seat == company.Speaker ? heaviest.Other : heaviest.Seat);

        // "what? I never said that!" asks for no answer
        if (heaviest.Question == Question.Meant && said.Find(static thought => thought.Topic == Topic.Corrects) is { } correction)
            heaviest = correction with { Seat = Math.Max(correction.Seat, heaviest.Seat) };

        // "it wasn't me who saved somebody, I'm the Witch" asks nothing
        if (heaviest.Question == Question.Protected && !line.Contains('?') && said.Find(static thought => thought is { Topic: Topic.Claims, Role: not RoleCode.Villager }) is { } known)
            heaviest = known;

        // "you started it with Ada, and she was a Villager!"
        if (!line.Contains('?') && said.Find(static thought => thought is { Topic: Topic.Suspects, Why: Occasion.ReasonAccused or Occasion.ReasonVoted, Other: >= 0 }) is { } reproach)
            heaviest = reproach;

        // "Ada thinks I'm a wolf. Bram, help me" asks Bram whether he believes it
        if (heaviest is { Question: Question.Help, Seat: >= 0 } && OnlyHelp().IsMatch(line) && said.Exists(thought => thought.Seat >= 0 && thought.Seat != heaviest.Seat && thought != heaviest))
            heaviest = new Remark(Topic.Asks, company.Speaker) { Question = Question.Opinion, IsAboutAsker = true, IsAboutTrust = true, To = heaviest.Seat };

        // "I'm the Witch. What do I do?"
        if (heaviest.Question == Question.Help && said.Find(static thought => thought is { Topic: Topic.Claims, Role: not RoleCode.Villager }) is { } own)
            heaviest = heaviest with { Question = Question.Meaning, Role = own.Role };

        // "is the Seer here? Did you find anything?" is for the Seer
        if (heaviest is { Question: Question.Seen, Seat: < 0, To: < 0 } && said.Find(static thought => thought is { Topic: Topic.Asks, Seat: < 0, Role: not (RoleCode.Unknown or RoleCode.Villager), IsAlarming: false }) is { } called)
            heaviest = heaviest with { Question = Question.Finding, Role = called.Role };

        // "hello! is it always snowing here?" gets a greeting, if nothing better, and "nice hat! where is it from?" thanks, but "hello! Bram, is it always snowing here?" waits for Bram's answer
        if (heaviest is { Topic: Topic.Asks, Question: Question.None } && said.Find(static thought => thought.Topic is Topic.Greets or Topic.Praises) is { } greeting && !(greeting is { Topic: Topic.Greets, Seat: < 0 } && heaviest.Seat >= 0))
            heaviest = greeting;

        // "Ada got eaten. Great job, Bram" is no praise, unless she was a killer
        if (heaviest.Topic == Topic.Praises && line.ToLowerInvariant() is var news && words.Has(news, "Perished") && !words.Has(news, "Evil") && !NobodyDied().IsMatch(news))
            heaviest = heaviest with { Topic = Topic.Insults };

        // "let's vote for Bram. Tib, are you in?" asks Tib for his vote
        if (heaviest is { Question: Question.Agreement, To: >= 0 } or { Question: Question.Opinion or Question.Trust, IsAboutAsker: true, To: >= 0 } && (heaviest.Question == Question.Agreement || WithMe().IsMatch(line)) && said.FindLast(static thought => thought is { Topic: Topic.CallsForVote, Seat: >= 0 }) is { } call)
        {
            said.Remove(call);
            heaviest = call with { To = heaviest.To };
        }

        // "Bram, you are the Mayor. Vote for Ada!" wants his vote
        if (heaviest is { Question: Question.OwnRole, Role: not RoleCode.Unknown } && !line.Contains('?') && said.FindLast(thought => thought is { Topic: Topic.CallsForVote, Seat: >= 0 } && thought.Seat != heaviest.Seat && thought.Seat != heaviest.To) is { } order)
        {
            said.Remove(order);
            heaviest = order with { To = Math.Max(heaviest.To, heaviest.Seat) };
        }

        var answered = ToCalled(Connect(heaviest, said, Wording.WithoutLead(line, words, greets: true).ToLowerInvariant(), words, company)) with { Also = [.. said.Where(thought => thought != heaviest && Weight(thought) > 1)] };

        // "Seer, we need you! Bram, you are so quiet" is for both
        if (answered is { Question: Question.Finding or Question.WhoHasRole, Seat: < 0, To: < 0 } && said.Find(static thought => thought is { Question: Question.Silence } && Math.Max(thought.To, thought.Seat) >= 0) is { } idle)
            return answered with { Next = idle with { To = Math.Max(idle.To, idle.Seat) } };

        // "who are you? And whom do you trust?"
        if (Subject(answered.Question) > 0 && asked.Contains(heaviest) && said.Find(thought => thought != heaviest && asked.Contains(thought) && IsAnotherMatter(thought)) is { } besides && (besides.To < 0 || besides.To == answered.To) && (besides.Seat < 0 || besides.IsAboutSeat || besides.Seat == (answered.To >= 0 ? answered.To : answered.Seat)))
            return answered with { Next = besides };

        // "Bram, you voted for Ada like a wolf. Why?" asks him, and accuses him of nothing yet
        if (answered is { Question: Question.Why, To: >= 0 })
            answered = answered with { Also = [.. answered.Also.Where(thought => !(thought is { Topic: Topic.Suspects, Why: not null } && thought.Seat == answered.To))] };

        // "good morning Bram, did you sleep well? I think Ada is the wolf" is for both, and so is "Ada is too quiet. Bram, say something"
        return IsVerdict(answered) && said.Find(thought => (thought.IsChatter && asked.Contains(thought)) || thought.Question == Question.Silence) is { } chatter && Math.Max(chatter.To, chatter.Seat) is >= 0 and var neighbour && neighbour != answered.Seat
            ? answered with { To = answered.To == neighbour ? -1 : answered.To, Next = chatter with { Seat = neighbour, To = neighbour } } : answered;

        // whoever is asked "who is it? What did you see?" names one by what he has seen, but "where were you? Who is it?" are two questions, and so is what he thinks of two players
        bool IsAnotherMatter(Remark thought) => Subject(thought.Question) is > 0 and var other && (other != Subject(answered.Question) || (thought.Question == Question.Opinion && answered.Question == Question.Opinion && thought.Seat != answered.Seat)
            || (answered.Question == Question.Seen && said.IndexOf(thought) > said.IndexOf(heaviest)));

        // "who votes for Ada with me?" isn't for Ada
        Remark ToCalled(Remark remark) => remark is { Topic: Topic.CallsForVote, Seat: >= 0, To: < 0 } && company.In(line).Length == 1 && words.Has(line.ToLowerInvariant(), "Who") && words.Has(line.ToLowerInvariant(), "WithMe") ? remark with { IsForAll = true }

            // "Bram, so it's Ada?" asks Bram
            : remark is { Topic: Topic.Suspects or Topic.Trusts, Seat: >= 0, Why: null, Also: [] } && line.EndsWith('?') && company.In(line) is [var first, _] && first.Seat is var hearer && (first.At == 0 || line[first.End..].TrimStart() is ['!' or '.' or ',', ..]) && hearer != remark.Seat ? new Remark(Topic.Asks, remark.Seat) { Question = Question.Opinion, To = hearer }

            // "Bram, is the Witch still alive?" isn't about Bram
            : remark is { Question: Question.Card or Question.Living, Seat: >= 0, To: < 0 } && company.In(line) is [{ At: 0 }] && LivesOn().IsMatch(line) && words.RoleIn(line.ToLowerInvariant()) is var card && card != default ? remark with { Question = Question.Card, Role = card, Seat = -1, To = remark.Seat }

            // nor is "Bram, who was voted out?", or "Bram, who is left?"
            : remark is { Question: Question.Card or Question.Living, Seat: >= 0, To: < 0 } && company.In(line).Length == 1 && Wording.Called(line, words, company) == remark.Seat && words.Has(line.ToLowerInvariant(), "Who") ? remark with { Seat = -1, To = remark.Seat }

            // "Bram, do the wolves know each other?" is about no player
            : remark is { Question: Question.Night, Seat: >= 0, To: < 0 } ? remark with { Seat = -1, To = remark.Seat }

            // "Bram, what kind of wolf are you?" accuses him
            : remark is { Topic: Topic.Asks, Question: Question.None, Seat: >= 0 } && line.ToLowerInvariant() is var text && words.Has(text, "You") && words.Has(text, "Doubt") ? remark with { Question = Question.Guilt }

            // "Bram is the Seer?" wants to hear it from him
            : remark is { Topic: Topic.Trusts, Seat: >= 0, Role: not RoleCode.Unknown, Also: [] } && line.EndsWith('?') && company.In(line).Length == 1 ? new Remark(Topic.Asks, remark.Seat, remark.Role) { Question = Question.OwnRole, To = remark.Seat }

            // "no way it's Bram, Ada" and "Ada, Bram is a wolf" speak to her
            : remark is { Topic: Topic.Trusts or Topic.Suspects, To: < 0, Also: [] } && Wording.CalledLast(line, company) is >= 0 and var told && told != remark.Seat ? remark with { To = told }
            : remark is { Topic: Topic.Trusts or Topic.Suspects or Topic.Found, Seat: >= 0, To: < 0 } && Wording.Told(line, words, company) is >= 0 and var listener && listener != remark.Seat ? remark with { To = listener }
            : remark is { Topic: Topic.Asks or Topic.Praises or Topic.Moans or Topic.Thanks or Topic.Apologises or Topic.Claims or Topic.Announces or Topic.CallsForVote, To: < 0 } && (Wording.Called(line, words, company) is >= 0 and var hailed ? hailed : remark.Topic == Topic.Asks ? (Wording.CalledLast(line, company) is >= 0 and var last ? last : remark.Seat < 0 || remark.IsAboutSeat || remark.Question is Question.Why or Question.Prey ? Wording.SpokenTo(line, words, company) : -1) : remark.Topic == Topic.CallsForVote ? Wording.Urged(line, company) : -1) is >= 0 and var called && (called != remark.Seat || remark.Question == Question.OtherSuspect) && !Wording.IsCalledLater(line, remark.Seat, words, company) ? remark with { To = called } : remark;
    }

    /// <summary>A line in plain words, and the vocabulary that knows them.</summary>
    private (string Line, Vocabulary Words) Plainly(string line, IReadOnlyList<string> names, int speaker, string? language)
    {
        var words = marked;

        // "actually Bram, I think it's you"
        if (Edges().Match(line) is { Index: 0, Length: > 0 } lead && Wording.Calls(names).Any(name => line.AsSpan(lead.Length).StartsWith($"{name},", StringComparison.OrdinalIgnoreCase)))
            line = line[lead.Length..];
        line = Tidy(Reword("any", Wording.InPlainDigits(line).Replace('’', '\''), names), words, names);
        line = Reword("called", line, names, new Company(words, names, speaker));
        language = LanguageOf(line, names) ?? language;
        if (language == "vi")
        {
            if (line.All(char.IsAscii))
                line = Tidy(line, words = unmarked, names);
            line = Reword(words.HasMarks ? "vi" : "vi" + Rewordings.Unmarked, line, names);
            line = words.InFullVietnamese((names.Any(static name => name.EndsWith("Theo", StringComparison.Ordinal)) ? Follows().Replace(line, "nghe") : line).ToLowerInvariant());
        }
        else if (language != "en" && line.Any(ThaiWords.IsThai))
            line = Reword("th", line, names);
        else
        {
            // "I'm the doctor" doesn't speak of Doctor Moss
            line = (names.Any(static name => name.StartsWith("Doctor", StringComparison.Ordinal)) ? Healer() : Doctor()).Replace(line, "healer");
            line = spelling.CorrectEnglish(Reword("en", line, names), names);
        }

        // where nobody plays, people speak of other things
        if (names.Count == 0)
            line = rewordings.Apply(words.HasMarks ? "home" : "home" + Rewordings.Unmarked, line);
        var company = new Company(words, names, speaker);
        line = Wording.WithAnd(Wording.ToVerdicts(Wording.WithoutGroups(Wording.WithoutOwnNumber(line, company), words, company), company), company);
        line = Wording.ToChoice(Reword(words.HasMarks ? "players" : "players" + Rewordings.Unmarked, line, names, company), company);
        return (Wording.WithoutLeader(Wording.WithoutRelative(line, words, company), company), words);
    }

    /// <summary>A line in plainer words. A rule for a whole line also holds for what is said after something else, or to somebody by name.</summary>
    private string Reword(string stage, string line, IReadOnlyList<string> names, Company? company = null)
    {
        var whole = rewordings.Apply(stage, line, company);
        if (whole != line)
            return whole;

        // "btw, why so quiet? haha"
        var core = Edges().Replace(line, "");
        if (core.Length < line.Length && Reword(stage, core, names, company) is var plainer && plainer != core)
            return plainer;
        string[] sentences = Wording.Sentence().Split(line);
        for (var first = 1; first < sentences.Length; first++)
        {
            if (Plainly(string.Join(' ', sentences[first..])) is { } end)
                return string.Join(' ', sentences[..first].Select(Each).Append(end));
        }

        return string.Join(' ', sentences.Select(Each));

        // "Ada is so quiet. Ada, who are you?": what is said of somebody only leads up to the rest
        string Each(string sentence) => company is null ? Plainly(sentence) ?? sentence : sentence;

        string? Plainly(string part)
        {
            var (call, said) = company is null ? Wording.CalledIn(part, names) : ("", part);
            if (said.Length == line.Length || (call.Length > 0 && names.Any(name => name.Length > 1 && said.Contains(name, StringComparison.OrdinalIgnoreCase))))
                return null;
            var plain = rewordings.Apply(stage, said, company);

            // "it's so quiet here. Are you afraid?" asks one thing
            return plain == said || (plain.Contains('?') && !said.Contains('?') && line.Contains('?')) ? null : call + plain;
        }
    }

    /// <summary>What only leads up to a line, or follows it, and says nothing itself.</summary>
    [GeneratedRegex(@"^\W*(?:(?:btw|by the way|wait|hey|hi|so|and|but|ok|okay|well|honestly|actually|seriously|hm+|um+|uh|oh|ah|haha+|lol|anyway|sorry(?=.*\?))\b[ ,.!:]+|(?:listen|look|guys|every(?:one|body)|all|people|folks) *[,.!:]+ *)+(?=\w)|(?:(?<=[.!?])|(?<=\w)[ ,]*)(?: *\b(?:haha+|hehe+|lol|xd|btw|guys|tho(?:ugh)?)\b)+\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Edges();

    /// <summary>A line without slips of the pen, and without numbers that name nobody.</summary>
    private string Tidy(string line, Vocabulary words, IReadOnlyList<string> names) =>
        spelling.Correct(ThaiWords.WithWolves(words.WithoutCounts(Row().Replace(line, static row => CountsDown(row.Value) ? "" : row.Value))), names);

    /// <summary>Whether numbers name nobody, as in "3 2 1 vote!" and "on three: 1, 2, 3".</summary>
    private static bool CountsDown(string row)
    {
        int[] numbers = [.. Regex.Matches(row, @"\d+").Select(static number => int.Parse(number.Value, CultureInfo.InvariantCulture))];
        return numbers.Zip(numbers.Skip(1)).All(pair => pair.First == pair.Second + (numbers[0] == 1 ? -1 : 1));
    }

    [GeneratedRegex(@"^\W*(?:(?:yes|yeah|yep|yup|sure|well|ok|so|hm+|sadly|luckily|sorry|dạ|vâng|rồi)[ ,.!:]+)+(?=\w)", RegexOptions.IgnoreCase)]
    private static partial Regex Leading();

    /// <summary>Whether it speaks for or against somebody.</summary>
    private static bool IsVerdict(Remark remark) => remark is { Topic: Topic.Suspects or Topic.Trusts or Topic.CallsForVote or Topic.Found, Seat: >= 0 };

    /// <summary>Everything that a line says, each in the light of what comes before it, and which of it bears a question mark.</summary>
    private (List<Remark> Said, HashSet<Remark> Asked) Hear(string line, Vocabulary words, Company company, int latest, int lookedAt)
    {
        var hasLooked = lookedAt >= 0;
        var (said, asked, conditions, hints, asides) = (new List<Remark>(), new HashSet<Remark>(), new List<Remark>(), new List<Remark>(), new List<Remark>());
        var (hearer, before) = (Math.Max(Wording.Called(line, words, company), Wording.SpokenTo(line, words, company)), "");
        foreach (var part in thoughts.Split(line, words, company))
        {
            var (text, first) = (part.ToLowerInvariant(), said.Count);

            // "lol. Ok vote Bram"
            if (first > 0 && !words.Begins(text.TrimStart(), "But") && Wording.WithoutLead(text, words) is var core && core.Trim().Contains(' '))
                text = core;

            // "Gus, I suspect Ada. What do you think?" is for Gus, and against Ada
            var isCalled = first == 0 && hearer >= 0 && !part.Contains('?') && company.In(part).Length > 1 && Wording.WithoutCall(part, words, company) is { } uncalled && (text = uncalled.ToLowerInvariant()).Length > 0;

            // "Gus, who is it? Did you look at Bram or Ada?" asks Gus twice
            if (first > 0 && hearer >= 0 && DidYouLook().IsMatch(text))
                text = $"{company.NameOf(hearer)}, {text.TrimStart()}";

            // "we lost because of Bram. Why did he vote for Ada?"
            if (latest >= 0 && latest != company.Speaker && !company.In(text).Any(found => found.Seat == latest))
                text = WhyDidHe().Replace(text, company.NameOf(latest));

            // "it can't be Bram, he's too nice" isn't against him
            if (TooNice().IsMatch(text) && said.LastOrDefault() is { } judgement && IsVerdict(judgement))
                continue;

            // "vote Bram, he lied about Ada" only gives a reason, and "Bram? He lied about Ada" goes on about Bram
            if (latest >= 0 && latest != company.Speaker && !part.Contains('?') && company.In(text) is [var other] && other.Seat != latest && HeDid().Match(text) is { Success: true } he)
            {
                if (said.LastOrDefault() is { } verdict && IsVerdict(verdict))
                    continue;
                text = $"{company.NameOf(latest)} {text[(he.Index + he.Length)..]}";
            }

            var isHearsay = Wording.LookOfAnother(text, words, company) is not null;
            foreach (var thought in Understand(text))
            {
                // "Bram is a wolf, Gus saw it"
                var told = isHearsay && thought.Topic == Topic.Found ? thought with { Topic = thought.IsAlarming ? Topic.Suspects : Topic.Trusts }

                    // "I checked Percy. He is a Zazovuda"
                    : hasLooked && thought is { Topic: Topic.Suspects or Topic.Trusts, Role: not RoleCode.Unknown } ? thought with { Topic = Topic.Found }
                    // "wait, Bram is the Bodyguard?!" tells of no look
                    : thought is { Topic: Topic.Found, Seat: >= 0 } && part.Contains('?') && !hasLooked && !words.Has(text, "Looked") ? new Remark(Topic.Asks, thought.Seat) { Question = Question.Opinion }

                    // "a Killer is in the deck today" asks nothing
                    : thought.Question == Question.Dealt && !part.Contains('?') && TellsDeck().IsMatch(text) ? new Remark(Topic.SmallTalk)
                    : thought is { Topic: Topic.Trusts, Seat: >= 0 } && thought.Seat == lookedAt ? thought with { Topic = Topic.Found, Role = RoleCode.Villager }

                    // "Bram, you said you're a Villager. You lied!"
                    // and "sorry Bram but it has to be you"
                    // "Bram, first you heard noises, then you slept. I vote you"
                    : thought is { OfYou: Topic.CallsForVote } && said.Find(static earlier => earlier is { Topic: Topic.SmallTalk, Seat: >= 0 }) is { } addressed ? thought with { Topic = Topic.CallsForVote, Seat = addressed.Seat, OfYou = null }
                    : thought is { OfYou: { } verdict } && said.LastOrDefault() is { Seat: >= 0 } answerer && (answerer.Question == Question.OwnRole || (answerer.Topic is Topic.Apologises or Topic.Praises or Topic.Trusts or Topic.SmallTalk && words.Begins(text, "But"))) ? thought with { Topic = verdict, Seat = answerer.Seat }

                    // "Bram, what's up? You look guilty. I vote you"
                    : thought is { OfYou: { } blame, Seat: < 0 } && said.Count > 0 && hearer >= 0 ? thought with { Topic = blame, Seat = hearer, OfYou = null }

                    // "I'm a Villager. And you, Bram?"
                    : thought is { Question: Question.Suspect or Question.Opinion or Question.None } && said.LastOrDefault()?.Topic == Topic.Claims && words.Has(text, "Again") && text.Contains('?') ? thought with { Topic = Topic.Asks, Question = Question.OwnRole }

                    // "Bram seems nice, but suspicious", "Bram is protecting Ada. Suspicious!"
                    : thought is { Topic: Topic.SmallTalk or Topic.Suspects, Seat: < 0 } or { Question: Question.Suspect, Seat: < 0 } && !part.Contains('?') && said.FindLast(static earlier => earlier.Seat >= 0) is { Topic: Topic.Trusts or Topic.SmallTalk or Topic.Praises } liked && (words.Begins(text.TrimStart(), "But") || words.HasOnly(text, "Doubt", "Filler")) && words.Has(text, "Doubt") && !words.Has(text, "Who") && !words.Has(text, "Not") ? thought with { Topic = Topic.Suspects, Question = Question.None, Seat = liked.Seat, OfYou = null }

                    // "Bram claims Seer, but the Seer is dead"
                    : thought is { Topic: Topic.SmallTalk, Seat: < 0 } && said.LastOrDefault() is { Topic: Topic.SmallTalk, Seat: >= 0 } pretender && words.Begins(text.TrimStart(), "But") && words.Has(text, "Perished") && words.RoleIn(text) != default ? thought with { Topic = Topic.Suspects, Seat = pretender.Seat }
                    : Summoned(thought, part) is { } summoned ? summoned
                    : said.LastOrDefault() is { Seat: >= 0 } named && Thoughts.IsBare(part, words, company) && !(words.Has(text, "Not") && words.Has(before, "Not")) ? Contrast(named, thought, words.Has(text, "Not"))
                    : thought;

                if (isCalled && IsVerdict(told) && told.To < 0)
                    told = told with { To = hearer };

                // "Ada, you're right about Bram. Vote him!"
                latest = IsSpokenTo(told) && company.In(text) is [_, .., var occasion] ? occasion.Seat : told.Seat >= 0 ? told.Seat : latest;

                // without its marks, the Vietnamese word for looking is the one for a wolf
                if (told is { Topic: Topic.Found, IsAlarming: false })
                    said.RemoveAll(before => before.Topic == Topic.Suspects && before.Seat == told.Seat);
                said.Add(told);
                if (part.Contains('?'))
                    asked.Add(told);
                else if ((told.Topic == Topic.Asks || IsVerdict(told)) && words.Begins(text.TrimStart(), "If"))
                    conditions.Add(told);
                else if (told.Question is Question.Vote or Question.Suspect or Question.Help && !words.Has(text, "Who") && !words.Begins(text.TrimStart(), "Begins") && !AsksOpenly().IsMatch(text))
                    hints.Add(told);
                if (told is { Topic: Topic.Asks, To: < 0 } && (told.Seat < 0 || told.IsAboutAsker) && !part.Contains('?') && !words.Has(text, "Who") && !words.Begins(text.TrimStart(), "Begins") && !Requests().IsMatch(text))
                    asides.Add(told);
            }

            // "Bram is clean, I checked him"; a Thai Seer is called "the one who looks"
            var looks = !part.Contains('?') && !isHearsay && words.Has(words.WithSomeCard(text), "Looked");
            for (var at = 0; looks && words.Has(text, "IHave") && at < said.Count; at++)
            {
                // "Bram is the wolf, I saw him howl" tells of no look
                if (said[at] is { Topic: Topic.Trusts or Topic.Suspects, Seat: >= 0 } judged && (judged.Seat == latest || at >= first)
                    && (judged.Topic == Topic.Trusts || (words.HasOnly(text, "Looked", "IHave", "Pronoun", "Subject", "Filler") && !words.Has(text, "Vote"))))
                    said[at] = judged with { Topic = Topic.Found, Role = judged.Role != RoleCode.Unknown ? judged.Role : judged.Topic == Topic.Trusts ? RoleCode.Villager : RoleCode.Zazovuda };
            }

            before = text;
            lookedAt = looks ? latest : lookedAt;
            hasLooked |= looks;
        }

        // "I have no clue, but my best guess is Bram", "I saw that Bram is a wolf, please vote with me"
        if (said.Exists(static thought => IsVerdict(thought) && thought.Topic != Topic.Trusts))
            said.RemoveAll(hints.Contains);

        // "it's so quiet here. Do you drink coffee?" asks only one thing, and so does "there are two wolves left. Are you afraid?"
        if (asked.Any(static thought => thought.Question != Question.None))
            said.RemoveAll(asides.Contains);

        // "if there is a Witch, please poison Bram" asks for no card, and "if Bram is good, Ada is bad" is only against Ada
        if (said.Exists(thought => !conditions.Contains(thought) && thought.Question != Question.Agreement && (thought.Seat >= 0 || Weight(thought) > 0)))
            said.RemoveAll(thought => conditions.Contains(thought) && (thought.Topic == Topic.Asks || said.Exists(other => !conditions.Contains(other) && IsVerdict(other) && other.Seat != thought.Seat)));

        // "Wen said she's the Witch, but Magnus was the Witch"
        if (said is [{ Topic: Topic.Trusts or Topic.SmallTalk or Topic.Suspects, Seat: >= 0 } claimant, { Topic: Topic.Trusts, Role: not (RoleCode.Unknown or RoleCode.Villager) } holder, ..] && claimant.Seat != holder.Seat && words.CountRole(line.ToLowerInvariant(), holder.Role) > 1)
            said[0] = claimant with { Topic = Topic.Suspects, Role = RoleCode.Unknown };
        return (said, asked);

        // who is named at the end answers to what was said before
        Remark? Summoned(Remark thought, string part)
        {
            var text = part.ToLowerInvariant();

            // "Bram, you?" out of the blue
            if (said.Count == 0 && OnlyYou().IsMatch(company.Without(text)) && company.In(text) is [var only])
                return new Remark(Topic.Asks, only.Seat) { Question = Question.Suspect };

            // "I trust Ada. Bram, you?"
            if (OnlyYou().IsMatch(company.Without(text)) && company.In(text) is [var next] && said.LastOrDefault() is { } before && before.Seat != next.Seat)
                return before.Topic == Topic.Claims ? new Remark(Topic.Asks, next.Seat) { Question = Question.OwnRole, To = next.Seat }
                    : IsVerdict(before) ? new Remark(Topic.Asks, before.Seat) { Question = Question.Opinion, To = next.Seat }
                    : HasSeen().IsMatch(line) ? new Remark(Topic.Asks, next.Seat) { Question = Question.Seen, To = next.Seat }
                    : before.Topic == Topic.Asks ? null
                    : AnsweredBy(line) is not Question.None and var told ? new Remark(Topic.Asks, next.Seat) { Question = told, To = next.Seat, IsAboutWord = Says().Match(line).Groups["sleep"].Success }

                    // "I like storms. And you, Bram?"
                    : new Remark(Topic.Asks) { To = next.Seat, Answer = Likes().IsMatch(line) ? Occasion.Likes : Occasion.IsOfOneMind };
            if (!(thought.Question == Question.Suspect && Thoughts.IsBare(part, words, company)) && !Summons().IsMatch(company.Without(text)))
                return null;
            if (company.In(text) is not [var (seat, _, _)])
                return company.In(text).Length > 0 || said.LastOrDefault() is not { Question: not Question.Why } question ? null

                    // "Bram, Ada says you snore. Anything to say?" asks him what he thinks of her
                    : question is { Topic: Topic.Asks or Topic.SmallTalk, Question: Question.None, Seat: >= 0 } && hearer >= 0 && hearer != question.Seat ? question with { Topic = Topic.Asks, Question = Question.Opinion, To = hearer }
                    : question.Question != Question.None ? question : null;

            // "Ada accused Bram, and now she's dead. Bram?"
            // but in "I'd vote Ada if Bram does. Bram?" he shall say what he thinks of her
            if (IfHeDoes().IsMatch(line) && said.FindLast(IsVerdict) is { } proposed && proposed.Seat != seat)
                return new Remark(Topic.Asks, proposed.Seat) { Question = Question.Opinion, To = seat };
            // "everybody on Ada. Bram?"
            if (part.Contains('?') && Thoughts.IsBare(part, words, company) && said.LastOrDefault() is { Topic: Topic.CallsForVote, Seat: >= 0 } call && call.Seat != seat)
                return new Remark(Topic.Asks) { Question = Question.Agreement, To = seat };

            // "one more round? Bram?"
            if (part.Contains('?') && Thoughts.IsBare(part, words, company) && said.LastOrDefault() is { IsChatter: true } chat)
                return chat with { Seat = seat, To = seat };
            if (IsSpokenOf(seat, line[..line.LastIndexOf(part, StringComparison.Ordinal)]))
                return new Remark(Topic.Asks, seat) { Question = Question.Guilt, To = seat };

            // "Ada is good. What do you say, Bram?"
            return thought.Question == Question.Suspect && (words.Has(text, "You") || WhatThink().IsMatch(text)) && said.FindLast(IsVerdict) is { } verdict && verdict.Seat != seat
                ? new Remark(Topic.Asks, verdict.Seat) { Question = Question.Opinion, To = seat } : null;
        }

        bool IsSpokenOf(int seat, string before) => company.In(before).Any(found => found.Seat == seat && !(found.At == 0 && before[found.End..].StartsWith(',')));

        IEnumerable<Remark> Understand(string text)
        {
            // "Gus was the Seer and saw that Bram is a wolf" says who Gus was, and who Bram is
            if (Wording.LookOfAnother(text, words, company) is { } look && text[look.End..] is var seen && company.In(seen).Length > 0 && (words.Has(seen, "Evil") || words.Has(seen, "Trust") || words.RoleIn(seen) != default))
                return words.FindRoles(text[..look.At]).Select(static card => (Word?)card.Name).FirstOrDefault() is { } card && company.In(text[..look.At]).Length > 0 ? UnderstandOne(text[..card.End]).Concat(UnderstandOne(seen)) : UnderstandOne(seen);
            if (Wording.OfOne(text, words, company) is not var (one, others) || UnderstandOne(one).ToArray() is not [var verdict] || !IsVerdict(verdict))
                return UnderstandOne(text);
            return others.Select(other => verdict with { Seat = other.Seat }).Prepend(verdict);
        }

        IEnumerable<Remark> UnderstandOne(string text)
        {
            var isAboutLatest = lookedAt >= 0 && lookedAt == latest;
            var (claim, rest) = claims.Hear(text, words, company, latest);
            if (claim is not null)
                yield return claim;
            if (rest is not null)
                yield return statements.Understand(new Clause(rest, words, company), latest, isAboutLatest);
        }
    }

    /// <summary>"I trust Bram, but not Ada", "Not Bram. Ada.", and "I'm not the wolf, Ada is".</summary>
    private static Remark Contrast(Remark before, Remark thought, bool isDenied) => (before.Topic, isDenied) switch
    {
        (Topic.Asks, false) when before is { Question: Question.Opinion, IsAboutAsker: true } && thought.Topic == Topic.SmallTalk => thought with { Topic = Topic.Suspects },
        (Topic.Trusts, _) => thought with { Topic = Topic.Suspects },
        (Topic.Suspects or Topic.CallsForVote, true) => thought with { Topic = Topic.Trusts },
        _ => thought,
    };

    /// <summary>What a question is about that is answered also beside another one: who he is, whom he suspects, also by what he has seen, whom he trusts, or how he has voted; 0 for the rest.</summary>
    private static int Subject(Question question) => question switch
    {
        Question.OwnRole or Question.Guilt => 1,
        Question.Suspect or Question.Vote or Question.Killers or Question.SuspectAndWhy or Question.Seen or Question.Checked => 2,
        Question.Trust or Question.Opinion => 3,
        Question.Ballot or Question.Why => 4,
        _ => 0,
    };

    /// <summary>What a line is answered for, when it says several things.</summary>
    private static int Weight(Remark remark) => remark switch
    {
        { Question: Question.Help } => 3,
        { Question: Question.Silence } => 5,
        { Topic: Topic.Found } or { Question: Question.Health } => 5,
        { Topic: Topic.Asks, Question: Question.None or Question.Suspect or Question.Self } => 6,
        { Topic: Topic.Asks } => 7,
        { Topic: Topic.Suspects or Topic.CallsForVote or Topic.Threatens or Topic.SameSide or Topic.OtherSides } => 4,
        { Topic: Topic.Claims or Topic.Trusts } => 3,
        { Topic: Topic.SmallTalk } => 0,
        _ => 1,
    };

    /// <summary>Takes whom a question is for and about from the rest of its line.</summary>
    private static Remark Connect(Remark question, List<Remark> said, string text, Vocabulary words, Company company)
    {
        var called = company.In(text).FirstOrDefault(new Named(-1, -1, 0));

        // "Bram, Ada is dead because somebody lied. Who are you?"
        if (question is { Question: Question.OwnRole or Question.Guilt, Seat: < 0 } && called.At == 0 && text[called.End..].StartsWith(','))
            return question with { Seat = called.Seat, To = called.Seat };

        // "I'm not making it up, Bram! Why don't you trust me?" is for Bram, and about the asker
        if (question is { Question: Question.Why, IsAboutAsker: true, Seat: < 0 } && (question.To >= 0 || said.FindLast(thought => thought.To >= 0 || (thought.Seat >= 0 && thought.Seat != company.Speaker)) is { } hailed && !IsVerdict(hailed)))
            return question.To >= 0 ? question : question with { To = said.FindLast(thought => thought.To >= 0 || (thought.Seat >= 0 && thought.Seat != company.Speaker)) is { To: >= 0 and var to } ? to : said.FindLast(thought => thought.Seat >= 0 && thought.Seat != company.Speaker)!.Seat };

        // "poor Bram! Did anybody see anything last night?" is about the night
        if (question is { Question: Question.Seen, Seat: < 0, To: < 0 } && HasAnybodySeen().IsMatch(text))
            return question;

        // "poor Bram. Seer, did you see anybody?" is for the Seer, and not about Bram
        if (question is { Question: Question.Finding or Question.Power or Question.WhoHasRole, Seat: < 0, Role: not RoleCode.Unknown } && (question.Question != Question.WhoHasRole || said.Exists(static thought => thought.Question == Question.Silence)) && said.TrueForAll(thought => thought == question || thought is { Topic: Topic.SmallTalk or Topic.Moans } or { Topic: Topic.Greets, Seat: < 0 } or { Topic: Topic.Asks, Seat: < 0 } or { Question: Question.Silence }))
            return question;

        // "Bram voted for Ada, who was good. Seer, what did you see?" doesn't take Bram for the Seer
        if (question is { Question: Question.Finding, Seat: < 0, Role: not RoleCode.Unknown } && Wording.Sentence().Split(text)[^1] is var call && words.FindRoles(call).Any(role => role.Role == question.Role && role.Name.At == 0 && call[role.Name.End..].StartsWith(',')))
            return question;

        // "I think it's Bram. He voted for Ada, who was good. Do you agree?" is about Bram
        if (question is { Topic: Topic.Asks, Seat: < 0 } && ((question.Question == Question.Agreement ? said.FindLast(thought => thought.IsAccusation && thought.Seat != company.Speaker) : null) ?? said.FindLast(thought => thought.Seat >= 0 && thought.Seat != company.Speaker)) is { } named)
        {
            // whoever is named before the question is asked, unless it is about what was said of him, as "did you see that?" is
            var isCalled = called.At == 0 && called.Length < text.Length && text[called.Length] == ',';

            // "Bram, any news? I don't trust Ada"
            if (question.Question == Question.Seen && isCalled)
                return question with { Seat = called.Seat, To = called.Seat };

            // "Bram, welcome back! What did you see, Seer?"
            if (question.Question == Question.Finding && called.Seat == named.Seat && !named.IsAccusation && words.Has(text, "You"))
                return question with { Question = Question.Seen, Seat = named.Seat, To = named.Seat };

            // "Bram is bad. Thoughts?" isn't for Bram
            if ((named.IsAccusation || (named is { Topic: Topic.Trusts, Role: RoleCode.Unknown } && !words.Has(text[..Math.Max(0, text.TrimEnd('?', ' ').LastIndexOfAny(['.', '!', '?', ',']))], "You"))) && !(isCalled && called.Seat == named.Seat) && question is { Question: Question.Suspect, To: < 0 } && WhatThink().IsMatch(text))
                return question with { Seat = named.Seat, To = isCalled ? called.Seat : said.Find(IsSpokenTo)?.Seat ?? -1, Question = Question.Opinion };

            // "Bram, sorry. Who bit whom?" isn't about Bram, and neither is "Bram is clean. So who is left?"
            question = question with { Seat = question.Question == Question.Living || (question.Question is Question.Killers or Question.WhoDied && IsSpokenTo(named)) ? -1 : named.Seat, To = Math.Max(question.To, IsSpokenTo(named) ? named.Seat : named.To), Question = named.IsAccusation && !isCalled && question.Question is Question.Seen or Question.Agreement ? Question.Opinion : question.Question };

            // "Bram, you accused me. Why?", "hi Bram! Why are you staring at me?"
            if (question.Question is Question.Why or Question.Meant && called.Seat >= 0 && (called.At == 0 || named.Topic == Topic.Greets) && (named.Topic == Topic.Greets || words.Has(text[called.End..].TrimStart(' ', '.', '!', '?').Split('.', '!', '?')[0], "You")))
            {
                // and in "Bram, you voted for Ada. Why?" he is asked about her
                var other = company.In(text).Select(static found => found.Seat).FirstOrDefault(seat => seat != called.Seat, called.Seat);
                question = question with { Question = Question.Why, Seat = other, To = called.Seat, IsAboutAsker = other == called.Seat && words.Has(text, "Me"), IsAboutWord = true };
            }
        }

        // "yes or no, Bram, are you the Witch?"
        if (question is { Topic: Topic.Asks, To: < 0, Seat: < 0 } && said.Find(static thought => thought.To >= 0) is { To: var hearer })
            return question with { To = hearer, Seat = question.Question is Question.OwnRole or Question.Guilt ? hearer : question.Seat };

        // "Bram is innocent? Ada, what do you think of him?" is for Ada
        if (question is { Topic: Topic.Asks, To: < 0, Seat: >= 0 } && said.FindLast(thought => thought != question && thought is { Topic: Topic.Asks, To: >= 0 } or { Question: Question.Suspect, Seat: >= 0 }) is { } next
            && (next.To >= 0 ? next.To : next.Seat) is var asked && asked != question.Seat)
            return question with { To = asked };

        // and "thanks, Bram! Do you trust Ada?" for Bram
        if (question is { Topic: Topic.Asks, To: < 0, Seat: >= 0 } && (question.IsAboutSeat || question.Question == Question.Why || company.In(text).Any(named => named.Seat == question.Seat && WhoKilled().IsMatch(text[..named.At]))) && said.Find(IsSpokenTo) is { } greeted && greeted.Seat != question.Seat)
            return question with { To = greeted.Seat };

        // in "Hob, you look nervous. Did you bite Olive?" it's still he who is asked
        return question is { Topic: Topic.Asks, To: < 0, Seat: >= 0 } && called.At == 0 && called.Seat != question.Seat && !Wording.IsCalledLater(text, question.Seat, words, company) && words.Has(text[called.End..].Split('.', '!', '?')[0], "You")
            ? question with { To = called.Seat, Seat = question.Question == Question.Guilt ? called.Seat : question.Seat }

            // and "Hob, I have watched you. You are nice" is still said to him
            : question is { To: < 0, Seat: < 0 } && called.Seat >= 0 && (called.At == 0 || text[called.End..].StartsWith(',')) ? question with { To = called.Seat } : question;
    }

    /// <summary>Whether somebody is greeted, thanked or the like, which only he answers.</summary>
    public static bool IsSpokenTo(Remark remark) => remark is { Topic: Topic.Greets or Topic.Thanks or Topic.Praises or Topic.Apologises or Topic.Soothes or Topic.Scolds or Topic.Wishes or Topic.Insults, Seat: >= 0 };

    /// <summary>Whether somebody is named and nothing is said about him.</summary>
    public bool IsBare(string text, IReadOnlyList<string> names) =>
        Thoughts.IsBare(text, marked, new Company(marked, names, speaker: -1)) || Thoughts.IsBare(text, unmarked, new Company(unmarked, names, speaker: -1));

    /// <summary>Who of many is named first in a line that is said outside of matches, whether it speaks to him, and what else it says; null for nobody.</summary>
    public (int Index, bool IsCalled, string Said)? Named(string line, IReadOnlyList<string> names)
    {
        line = line.ToLowerInvariant();
        var (first, called) = names.Index().Select(name => (marked.FindName(line, name.Item)?.At ?? int.MaxValue, name.Index)).Order().FirstOrDefault((int.MaxValue, -1));
        if (first == int.MaxValue)
            return null;
        var said = marked.WithoutName(line, names[called]);

        // "welcome, Theo and Matilde!" calls them both
        while (names.Select(name => marked.FindName(said, name)).FirstOrDefault(mate => mate is { } also && JoinsNames().IsMatch(said[..also.At]) && EndsCall().IsMatch(said[(also.At + also.Text.Length)..])) is { } other)
            said = JoinsNames().Replace(said[..other.At], "") + said[(other.At + other.Text.Length)..];
        said = said.Trim(' ', ',', '.', '!', '?', ':');
        return (called, !SpeaksOf().IsMatch(line[..first]), said.Length > 0 && line.EndsWith('?') ? said + "?" : said);
    }

    [GeneratedRegex(@"(?:^\s*,|[\s,]*(?:\b(?:and|và)\b|&|และ|กับ|,\s*,))\s*$", RegexOptions.CultureInvariant)]
    private static partial Regex JoinsNames();

    [GeneratedRegex(@"^\s*(?:[,.!?:]|$)", RegexOptions.CultureInvariant)]
    private static partial Regex EndsCall();

    /// <summary>Whom a line calls by his card, as "thanks Seer" and "Seer, who did you check?" do; null for nobody.</summary>
    public RoleCode? CalledCard(string line)
    {
        var text = WithoutEdges(line);
        return marked.FindRoles(text).OrderByDescending(static role => role.Name.Text.Length).Where(role => IsCall(text, role.Name)).Select(static role => (RoleCode?)role.Role).FirstOrDefault();
    }

    /// <summary>What a line about its speaker would answer, as "I was asleep" and "I have no idea" do; so "and you?" asks the same.</summary>
    public static Question AnsweredBy(string line) => HasSeen().IsMatch(line) ? Question.Seen
        : Says().Match(line) is { Success: true } said ? Enum.Parse<Question>(Says().GetGroupNames().First(name => char.IsUpper(name[0]) && said.Groups[name].Success)) : Question.None;

    /// <summary>Whether a line calls somebody by his name, or his number.</summary>
    public bool Calls(string line, string name) => (name.Length > 1 || name.All(char.IsDigit)) && WithoutEdges(line) is var text && marked.FindName(text, name) is { } found && IsCall(text, found);

    private static bool IsCall(string text, Word name) => (name.At == 0 && AfterCall().IsMatch(text[name.End..])) || (name.End == text.Length && BeforeCall().IsMatch(text[..name.At]));

    private string WithoutEdges(string line)
    {
        var text = line.ToLowerInvariant().Trim(' ', '.', '!', '?', ',');
        return text[marked.Opening(text, "Lead")..].TrimStart(' ', ',');
    }

    [GeneratedRegex(@"^(?:$|\s*[,!:]|\s+(?:who|whom|what|why|when|where|how|which|did you|do you|are you|can you|could you|will you|please|pls|speak|talk|tell|say|you|u|your|if (?:you|u)|any|come|show|help|wake|let me see|smile|swear)\b)", RegexOptions.CultureInvariant)]
    private static partial Regex AfterCall();

    [GeneratedRegex(@"(?:\b(?:thanks|thank you|thx|ty|hello|hi|hey|sorry|ok|okay|please|you|now|then|good \w+|nice \w+|great \w+|well done|bravo|why did (?:you|u) (?:lie|do (?:it|that|this)))|,)\s*$", RegexOptions.CultureInvariant)]
    private static partial Regex BeforeCall();

    /// <summary>Whether a line takes back what its speaker has said about himself, as "I lied" and "I'm not the Seer" do.</summary>
    public bool TakesBack(string line) => Claims.TakesBack(line.ToLowerInvariant(), marked);

    public bool DeniesClaim(string line) => Claims.Denies(line.ToLowerInvariant(), marked);

    /// <summary>Whether somebody asks what only a Seer has done, as in "who did you check last night?"</summary>
    public bool AsksForLook(string line) => line.ToLowerInvariant() is var text && marked.Has(text, "Who") && marked.Has(text, "Looked");

    /// <summary>Whether a line speaks to somebody, and not only about him.</summary>
    public bool IsSpokenTo(string line) => marked.Has(line.ToLowerInvariant(), "You");

    /// <summary>"I am!", "no really, that's me": whoever was asked for.</summary>
    public bool SaysThatIsMe(string line) => line.Length <= LongestThatIsMe && line.ToLowerInvariant().TrimEnd(' ', '.', '!') is var said && (said is "me" or "mình" or "เรา" || marked.Ends(said, "ThatIsMe"));

    /// <summary>Whether the pack talks about the day to come, as in "shall we vote for Bram tomorrow?"</summary>
    public bool TellsPlans(string line) => marked.Has(line.ToLowerInvariant(), "Tomorrow");

    /// <summary>Whether somebody asks for others of a kind, as in "anyone else?".</summary>
    public bool AsksForOthers(string line) => line.ToLowerInvariant() is var text && marked.Has(text, "Else") && !marked.Has(text, "Doubt") && !marked.Has(text, "Trust") && !marked.Has(text, "Vote");

    /// <summary>Which card a line names; the default for none.</summary>
    public RoleCode CardIn(string line) => marked.RoleIn(line.ToLowerInvariant());

    public bool NamesCard(string line, RoleCode card) => marked.CountRole(line.ToLowerInvariant(), card) > 0;

    /// <summary>Whether a line begins with a "no" that stands for itself.</summary>
    public bool Objects(string line) => line.IndexOf(',') is > 0 and var comma && marked.HasOnly(line[..comma].ToLowerInvariant(), "Not");

    public bool AsksWho(string line) => marked.Has(line.ToLowerInvariant(), "Who");

    public bool SaysYou(string line) => SaysYou(line.ToLowerInvariant(), marked) || SaysYou(line.ToLowerInvariant(), unmarked);

    private static bool SaysYou(string text, Vocabulary words) => words.Has(words.InFullVietnamese(text), "You");

    /// <summary>Whether a line goes on with what was said before, as "and what is Nell?" does.</summary>
    public bool GoesOn(string line) => marked.Begins(line.TrimStart().ToLowerInvariant(), "Onwards");

    /// <summary>Whether a line only passes the last question on, as "and you, Nell?" and "and Nell?" do.</summary>
    public bool AsksAgain(string line, IReadOnlyList<string> names)
    {
        line = Wording.ToOne().Replace(Acknowledges().Replace(line, ""), "").Replace('’', '\'').Replace("'s ", " is ");
        if (line.Trim().ToLowerInvariant() is "you?" or "u?")
            return true;
        string[] called = [.. names, .. names.Select(static name => name.Split(' ')[^1])];
        return Asks(marked) || Asks(unmarked);

        bool Asks(Vocabulary words)
        {
            var text = words.InFullVietnamese(new Company(words, called, speaker: -1).Without(line.ToLowerInvariant()));
            return text.Replace(" ", "").Replace(",", "") is "and?" or "you?" or "u?" or "andyou?" or "andu?" or "andyouand?" || (words.Has(text, "Again") && words.HasOnly(text, "Again"));
        }
    }

    /// <summary>What somebody says to an answer before he asks on.</summary>
    [GeneratedRegex(@"^\W*(?:(?:h+m+|ok+|okay|i see|right|fine|alright|lol|haha|sure|thanks|thank you(?: (?:so|very) much| all| both| everybody| everyone)*|thx|good|great|nice|interesting)\b[ .,!]*)+(?=\w)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Acknowledges();

    /// <summary>Who of several is called together, and what stands before and behind their names; null when nobody is.</summary>
    public (string Before, int[] Called, string After)? CalledTogether(string line, IReadOnlyList<string> names, int speaker)
    {
        var company = new Company(marked, names, speaker);
        return Wording.ToSeveral(rewordings.Apply("together", line, company), marked, company);
    }

    /// <summary>Among whom a line tells how many killers there are; null when it doesn't.</summary>
    public (int Killers, int[] Seats)? GroupIn(string line, IReadOnlyList<string> names, int speaker) => Wording.GroupIn(line, new Company(marked, names, speaker));

    /// <summary>Whether somebody says that he has looked at a card.</summary>
    public bool TellsLook(string line) => !line.Contains('?') && !Wording.HasSeenDeed().IsMatch(line) && marked.Has(line.ToLowerInvariant(), "Looked") && marked.Has(line.ToLowerInvariant(), "IHave");

    /// <summary>Whether a line is only a noise, such as "ok" or "haha", to which nobody answers.</summary>
    public bool IsNoise(string line) => !line.Any(char.IsLetterOrDigit) || marked.Opening(line.Trim().ToLowerInvariant(), "Noise") is > 0 and var noise && noise >= line.Trim(' ', '.', '!').Length;

    /// <summary>Whether a line is nothing but such noises, as "haha ok" is.</summary>
    public bool IsAllNoise(string line) => !line.Any(static letter => letter == '?' || char.IsDigit(letter)) && marked.HasOnly(line.ToLowerInvariant(), "Noise");

    /// <summary>
    /// The language of a line; null when it could be any, as "can so 3" could: Vietnamese is often written without its marks. Names
    /// tell nothing, however they are spelled. To be <paramref name="sure"/> of it takes more than one word.
    /// </summary>
    public string? LanguageOf(string line, IReadOnlyList<string> names, bool sure = false)
    {
        string[] called = [.. names.SelectMany(static name => name.Split(' ')).Select(Vocabulary.WithoutMarks)];
        line = Capitalised().Replace(line, word => Vocabulary.WithoutMarks(word.Value) is var written && called.Any(name => name == written || (name.Length > 2 && Spelling.IsSlip(written, name))) ? " " : word.Value);

        // the "t" of "isn't" is no Vietnamese word
        var written = new Company(marked, names, speaker: -1).Without(line.ToLowerInvariant());
        var text = Contraction().Replace(written, "");

        // "vote Bram" is what everybody writes
        var english = marked.FindAll(text, "English").Any(word => !marked.Has(word.Text, "Borrowed")) ? marked.Count(text, "English") : 0;
        english += text.Length < written.Length ? 1 : 0;
        if (text.Count(ThaiWords.IsThai) > 3 * english)
            return "th";

        // a word with marks is Vietnamese, known or not
        var withMarks = WithMarks().Count(text);
        var vietnamese = withMarks + marked.Count(WithMarks().Replace(text, " "), "Vietnamese");

        // "so its Bram vs Ada" isn't
        var isPlain = withMarks > 0 || vietnamese > AlsoEnglish().Count(text);
        var least = sure ? 2 : 1;
        return isPlain && vietnamese > english && vietnamese >= (withMarks > 0 || OnlyVietnamese().IsMatch(text) ? least : 2) ? "vi"
            : english > vietnamese && english >= least ? "en"
            : null;
    }

    [GeneratedRegex(@"(?<!\w)\p{Lu}\w*", RegexOptions.CultureInvariant)]
    private static partial Regex Capitalised();

    [GeneratedRegex(@"[a-z]*[à-ýăđĩũơư\u1EA0-\u1EF9]\w*", RegexOptions.CultureInvariant)]
    private static partial Regex WithMarks();

    [GeneratedRegex(@"\b(?:so|do|vs|can|t|v|k|ban|im|con|ma|si|tin|dan|lo|sang|hay|nay|doc|dang|van)\b", RegexOptions.CultureInvariant)]
    private static partial Regex AlsoEnglish();

    /// <summary>Without its marks, such a word can't be English.</summary>
    [GeneratedRegex(@"\b(?:ai|sao|vay|nghi|soi|khong|hok|roi|nhe|thoi)\b", RegexOptions.CultureInvariant)]
    private static partial Regex OnlyVietnamese();

    [GeneratedRegex(@"(?<=[a-z])['’](?:t|s|m|d|re|ll|ve)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Contraction();

    /// <summary>In Vietnamese, "theo" means "to follow". Judge Theo is only meant where he is written as a name.</summary>
    [GeneratedRegex(@"(?<![Jj]udge )\btheo\b")]
    private static partial Regex Follows();

    [GeneratedRegex(@"(?<=\b(?:i'm|im|i am|is|was|be|claims?|who's) (?:(?:the|a) )?)doctor\b(?! \w)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Healer();

    /// <summary>What is asked of somebody by name, and not said of him.</summary>
    [GeneratedRegex(@"^[\s,]*(?:(?:do|how|what|when|where) (?!you\b|u\b|about\b)|can (?:the|a|we|i|they|wolves|zazovudas) )", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AsksCalled();

    [GeneratedRegex(@"\b(?:nobody|no one|noone|none|not one|no deaths?)\b", RegexOptions.CultureInvariant)]
    private static partial Regex NobodyDied();

    [GeneratedRegex(@"\b(?:what|how|why|where|which|you|u)\b", RegexOptions.CultureInvariant)]
    private static partial Regex AsksOpenly();

    /// <summary>What asks for something without a question mark, as "tell me who you are" does.</summary>
    [GeneratedRegex(@"\b(?:what|how|why|where|which|you|u|your|please|pls|tell|say|speak|talk|show|explain|help|give|let me|name|need|want|answer|protect|save|vote|check|look|guard|nói|kể|khai|cho|trả lời|hỏi|ai|gì|sao|nào|đâu|mấy|bạn|cậu|hãy|giúp|cứu|soi|bảo vệ|đi)\b|[ก-๙]", RegexOptions.CultureInvariant)]
    private static partial Regex Requests();

    [GeneratedRegex(@"\b(?:doctor|medic)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Doctor();

    [GeneratedRegex(@"(?<!\d)\d{1,2}(?:[\s,.]+\d{1,2}){2,}(?!\d)", RegexOptions.CultureInvariant)]
    private static partial Regex Row();

    [GeneratedRegex(@"\b(?:did|has|have) (?:any|some)(?:one|body)\b|\bwho (?:saw|has seen|heard|noticed)\b|\bai (?:có )?(?:thấy|nghe|biết|để ý)\b|ใคร(?:ได้)?(?:เห็น|ยิน|รู้|สังเกต)", RegexOptions.CultureInvariant)]
    private static partial Regex HasAnybodySeen();

    /// <summary>After what a name is spoken of, and not called: "what do you think of", "where is".</summary>
    [GeneratedRegex(@"\b(?:of|about|know|knows|seen|see|saw|like|likes|with|for|to|from|than|met|meet|trust|ask|beat|is|was|are|does|did|has|can|will|where's|who's|my|your|the|an?|và|với|về|biết|thấy)\s+$|(?:กับ|ถึง|เรื่อง|รู้จัก|ชอบ|เห็น|เจอ|ของ)\s*$", RegexOptions.CultureInvariant)]
    private static partial Regex SpeaksOf();

    /// <summary>Where somebody is to answer to what was said of him.</summary>
    [GeneratedRegex(@"^\W*(?:(?:so|well|now|and|ok|please|can you|could you|care to)\W+)*(?:so|well|explain(?: yourself| that| this| it)?|what do you (?:say|have to say|think)(?: to that| about that| now)?|what have you got to say.*|(?:what(?:'s| is) )?your (?:turn|answer|reply|response|word|side|defen[cs]e)|how do you (?:answer|respond|react|defend yourself)|reply|respond|is it(?: you)?|are you|(?:(?:bạn|mày|cậu) )?(?:nói|nghĩ|thấy) sao(?: về chuyện đó)?|(?:คิด)?ว่าไง|(?:คิด|ว่า)ยังไง|speak up|speak|(?:(?:do you have|have you got|got) )?any(?:thing|thing else|thing you want)? to (?:say|add|answer|reply)(?: to (?:that|this|it)| about (?:that|this|it))?|(?:(?:bạn|cậu) )?(?:có|muốn) (?:gì|nói gì)(?: (?:để|muốn))?(?: nói)?(?: không)?|(?:เธอ)?มีอะไรจะ(?:พูด|บอก|แก้ตัว)(?:ไหม|มั้ย)?|answer(?: me| that| us)?|defend yourself|say something|tell us|is that true|is it true|(?:any )?comments?)\W*$", RegexOptions.CultureInvariant)]
    private static partial Regex Summons();

    [GeneratedRegex(@"^(?:and |but |what about |how about )?(?:you|u)\s*\?+$", RegexOptions.CultureInvariant)]
    private static partial Regex OnlyYou();

    [GeneratedRegex(@"\b(?:thoughts|opinions?|ideas|what about (?:you|u)|what do (?:you|u|we) make of (?:it|that|this|him|her)|what do (?:you|u|we)(?: all| guys| others)? (?:think|say)|what(?:'?s| is) (?:your|ur) (?:view|take|feeling|impression|verdict)(?: on (?:that|this|it))?|(?:nghĩ|thấy) sao)\W*$|(?:คิดว่าไง|คิดยังไง|ว่าไง)\W*$", RegexOptions.CultureInvariant)]
    private static partial Regex WhatThink();

    [GeneratedRegex(@"^\W*(?:(?:because|cause|but|and|also)\s+)?(?:he|she) (?=(?:voted|lied|accused|blamed|defended|killed|bit|copied|follows|followed|protected|attacked|suspects|keeps|always|never|only|just|tried|(?:was|is|seems|seemed) (?:so|too|very|really|suspiciously)) )|^\W*(?:(?:vì|tại|mà) )?(?:hôm qua )?(?:nó|hắn|anh ấy|cô ấy|ổng|bả) (?:hôm qua )?(?:(?:đã|cũng|toàn) )?(?=(?:vote|tố|nghi|đổ) )|^\W*(?:เพราะ)?(?:เมื่อวาน)?(?:เขา|มัน)(?:ก็)?(?=โหวต|โทษ|กล่าวหา|ใส่ร้าย)", RegexOptions.CultureInvariant)]
    private static partial Regex HeDid();

    [GeneratedRegex(@"^\W*(?:and |so |but )?(?:did|have) (?:you|u) (?:look(?:ed)? at|check(?:ed)?|investigated?|scan(?:ned)?) (?!me\b|any|some)|^\W*(?:(?:và|vậy|mà|thế) )?(?:bạn|cậu|mày) (?:(?:có|đã) )*soi (?!mình\b|tui\b|tôi\b|ai\b)", RegexOptions.CultureInvariant)]
    private static partial Regex DidYouLook();

    [GeneratedRegex(@"(?<=\bwhy (?:did|does|would|is|was) )(?:he|she)(?= (?:vote|voting|accuse|accusing|defend|defending|trust|suspect|attack|protect)\b)", RegexOptions.CultureInvariant)]
    private static partial Regex WhyDidHe();

    [GeneratedRegex(@"\bwho\b[^.!?]*\b(?:killed|bit|ate|murdered|attacked|poisoned|shot) $|\bai (?:đã )?(?:giết|cắn|ăn thịt) $|ใคร(?:ฆ่า|กัด|กิน) ?$", RegexOptions.CultureInvariant)]
    private static partial Regex WhoKilled();

    [GeneratedRegex(@"^\W*(?:he|she)(?:'?s| is) (?:way |far |much )?too \w+\W*$", RegexOptions.CultureInvariant)]
    private static partial Regex TooNice();

    [GeneratedRegex(@"\b(?:with (?:me|us)|count on (?:you|u)|help (?:me|us))\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WithMe();

    [GeneratedRegex(@"\bif \w+(?: \w+)? (?:does|votes|agrees|joins|comes|is in|will|says)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex IfHeDoes();

    [GeneratedRegex(@"\bi (?:saw|heard|have seen|have heard|did ?n'?t (?:see|hear))\b|\bi (?:was|stayed|lay|went|had been|have been)\b[^.!?]*\b(?:home|bed|asleep|sleeping|night|house|baby)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex HasSeen();

    [GeneratedRegex(@"^\W*(?:(?:oh|ok|so|wow|hey|look|careful|and|i see)\W+)*(?:there(?:'?s| is| are)|we(?:'ve| have)(?: got)?|an?|the|one|two|three) (?!.*\b(?:who|what|any|or)\b)", RegexOptions.CultureInvariant)]
    private static partial Regex TellsDeck();

    /// <summary>What somebody says of himself before he asks the same of another one, by the question that it answers.</summary>
    [GeneratedRegex(@"(?<Health>\bi (?:(?:really|also|hardly|barely|only) )*(?<sleep>slept|didn'?t sleep)\b|\b(?:i'?m|i am|i feel|doing) (?:(?:so|very|quite|a bit|a little|really|also|pretty|just|doing) )*(?:fine|good|ok|okay|well|great|tired|sleepy|cold|hungry|sick|happy|sad|better|alright|all right)\b)|(?<Ballot>\bi (?:\w+ )?(?:voted|didn'?t vote)\b)|(?<Suspect>\b(?:i (?:really )?(?:don'?t know|have no (?:idea|clue|suspect))|no idea|idk|i(?:'?m| am) not sure|i can'?t decide)\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Says();

    /// <summary>Where a call for help asks for no rules.</summary>
    [GeneratedRegex(@"\b(?:help|support|back|save) (?:me|us)(?: (?:please|pls|here|now|out))*\W*$|\bhelp\W*$|\b(?:giúp|cứu) (?:mình|tui|tôi|em|với)\b[^?]*$|ช่วย(?:เรา|ฉัน|ผม|หนู|ด้วย|หน่อย|ที)*\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyHelp();

    [GeneratedRegex(@"\bi (?:(?:really|also|just|do) )*(?:like|love|enjoy|hate|prefer)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Likes();

    [GeneratedRegex(@"\b(?:alive|dead|gone|around|with us|died|còn sống|chết)\b|ยังอยู่|ตาย", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex LivesOn();
}
