using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>What villagers tell in passing, and who comes back to it: "First my marrow goes missing!" "What marrow?"</summary>
internal sealed partial class Conversation
{
    public const int ShortAnswer = 18;

    /// <summary>The remarkable words of each villager, when he has said them last, of whom, -1 for nobody, and what he would add to it.</summary>
    private readonly Dictionary<int, Dictionary<string, (int At, int Seat, string? Sequel)>> tales = [];

    /// <summary>What each villager would add to his last small talk, when he has said that, and whether it was for or against somebody.</summary>
    private readonly Dictionary<int, (string? Text, bool Asks, int At, string Line, bool Judges)> sequels = [];

    /// <summary>How lines go on that name somebody.</summary>
    private readonly Dictionary<string, string> filled = [];

    /// <summary>What has been added already.</summary>
    private readonly HashSet<string> continued = [];

    /// <summary>What each villager has said, the latest last, whom it was about, -1 for nobody, and what he would add to it.</summary>
    private readonly Dictionary<int, List<(string Line, int About, string? Sequel, int At)>> utterances = [];

    /// <summary>For so many lines somebody can be asked about his own words.</summary>
    private const int LongestMemory = 60;

    /// <summary>Keeps what is worth a question about something that a villager says by the way, or holds for or against a <paramref name="seat"/>.</summary>
    private void Keep(int speaker, string line, int seat)
    {
        if (!tales.TryGetValue(speaker, out var words))
            tales[speaker] = words = [];
        var sequel = filled.GetValueOrDefault(line) ?? book.SequelTo(line);
        foreach (var word in book.Remarkable(line))
            words[word] = (lines, seat, sequel);
        sequels[speaker] = (sequel, AsksAround().IsMatch(line), lines, line, seat >= 0);
    }

    /// <summary>Whoever takes up such a word asks for the rest of the tale, as long as the line says nothing about the match; and whoever answers "Who's for cards?" is dealt in.</summary>
    private Remark AskForMore(Remark remark, Saying saying)
    {
        if (TakenUp(remark, saying) is var (source, addition))
            return Ask(source, -1, addition);

        // nobody is named in "why?"
        var called = Wonders().IsMatch(saying.Line) ? -1 : remark.To >= 0 ? remark.To : remark.Seat;

        // "and you?" "Fine", and among the dead "me!" is for whoever has spoken last
        var (isAlive, isOver) = (seats[saying.Speaker].Alive, seats[saying.Speaker].Result != WinningStatus.Unknown);

        // "one more?", when the match is over
        if (isOver && remark is { Question: Question.None or Question.Again or Question.More or Question.OtherSuspect, Seat: < 0 } && Waiting(saying.Speaker) is not { Question: Question.Joke } && OneMoreMatch().IsMatch(saying.Nameless))
            return remark with { Topic = Topic.Asks, Question = Question.Play, Also = [] };

        // whoever speaks of the dead wants no tales, and "why Bram?" is about him
        if ((isAlive && !isOver && ((remark.Seat >= 0 && !seats[remark.Seat].Alive) || (called < 0 && seats.Any(seat => !seat.Alive && saying.Mentions(seat.Index))))) || (saying.IsOpen && !isOver && WhyHim().IsMatch(saying.Nameless)))
            return remark;
        var rest = called >= 0 ? WithName(saying.Line, saying.Names[called], "").Trim() : saying.Line;

        // "it's either a cheat or a beast." "Which is it?"
        if (saying.IsOpen && WhichIsIt().IsMatch(Uncalled().Replace(saying.Nameless, "")) && SeatsIn(saying.Line).Select(static named => named.Seat).FirstOrDefault(LastSpeaker()) is var doubter && saying.Computers.Contains(doubter) && sequels.TryGetValue(doubter, out var choice) && lines - choice.At <= LongestThread
            && SaysEither().IsMatch(choice.Line) && SeatsIn(choice.Line).Select(static named => named.Seat).Distinct().Count() < 2)
            return new Remark(Topic.Asks) { Question = Question.Which, To = doubter, ByPerson = true, Language = remark.Language };
        var host = called >= 0 || (rest.Length > ShortAnswer && remark is not { Topic: Topic.Asks, Question: Question.None or Question.Meant }) ? called : !isAlive && !isOver ? LastSpeaker(alive: false) : Answered(saying);
        var isReproach = remark.Question == Question.Silence && (remark.IsAboutWord || saying.Ear.SaysYou(rest) || SaysSilent().IsMatch(rest));
        var takesUp = Wonders().IsMatch(rest) || (remark.IsVague && !isReproach && !OfMatch().IsMatch(rest) && !SpeaksOf().IsMatch(rest) && !OfHimself().IsMatch(rest) && (remark.Topic == Topic.Asks ? AsksOn().IsMatch(rest) : rest.Length <= ShortAnswer));
        string[] words = [.. book.Remarkable(saying.Nameless)];

        // "what about the fence, Fitz?", who has just asked whether he is accused because of it
        if ((called >= 0 ? called : saying.Thread.With) is >= 0 and var author && saying.Computers.Contains(author) && seats[author].Alive == isAlive && IsAboutOwnWords(remark, rest) && OwnWords(author, saying) is { } own && (remark.Seat < 0 || remark.Seat == author || remark.Seat == own.About))
            return Ask(author, own.About, own.Sequel);
        if (takesUp && saying.Computers.Contains(host) && (saying.IsOpen || !isAlive || isOver) && sequels.TryGetValue(host, out var fresh) && fresh.Text is { } next

            // "why?" wants a reason from whoever has just judged somebody
            && !(fresh.Judges && Wonders().IsMatch(rest)) && !(!(fresh.Asks && called >= 0) && remark.Topic == Topic.Asks && remark.Language is null or "en" && HasOwnMatter(rest, fresh.Line)) && (fresh.Asks || remark.Topic == Topic.Asks || Wonders().IsMatch(rest) || rest.Any(ThaiWords.IsThai)) && !continued.Contains(next) && lines - fresh.At <= (isOver ? LongestThread : LongestWait) && !(seats[host].Alive && !isOver && IsAbout(host)))
            return Ask(host, -1, words.Where(tales[host].ContainsKey).Select(word => tales[host][word]).OrderByDescending(static tale => tale.At).Select(static tale => tale.Sequel).FirstOrDefault(sequel => sequel is not null && !continued.Contains(sequel), next));
        if ((remark.IsIdle || remark.Question is Question.Name or Question.Home || (remark.Question == Question.WhoHasRole && WhichOne().IsMatch(rest))) && saying.IsOpen && remark.Question is not (Question.Guilt or Question.Seen or Question.Proof) && (called >= 0 || rest.Length <= ShortAnswer || AsksOpenly().IsMatch(rest)) && JustTold(saying, called) is >= 0 and var near && !IsAbout(near))
            return Ask(near, -1, sequels[near].Text);
        if (!remark.IsIdle)
            return remark;
        var (teller, (_, about, more)) = saying.Computers.Where(seat => (called < 0 || called == seat) && tales.ContainsKey(seat))
            .SelectMany(seat => words.Where(tales[seat].ContainsKey).Select(word => (Seat: seat, Told: tales[seat][word]))).OrderByDescending(static tale => tale.Told.At).FirstOrDefault((Seat: -1, Told: (0, -1, null)));

        // who stands accused is asked about that; and a word in passing is an echo only while the tale is fresh
        // "do you really play the accordion?" wants a yes, when there is nothing to add
        return teller < 0 || (IsAbout(teller) && !(called == teller && saying.Line.Contains('?') && more is not null && !continued.Contains(more))) || (remark.Question == Question.Tale && (more is null || continued.Contains(more))) || (remark.Topic == Topic.SmallTalk && called < 0 && saying.Thread.With != teller) ? remark : Ask(teller, about, more);

        // "I suspect Petra. Who eats cake with a fork?" "Who eats cake with a fork?"
        Remark Ask(int teller, int about, string? sequel) => new(Topic.Asks, about) { Question = about >= 0 ? Question.Opinion : Question.More, To = teller, Words = about < 0 && sequel is not null && continued.Add(sequel) ? sequel : "", ByPerson = true, Language = remark.Language };
    }

    /// <summary>Whose remark a question comes back to, and what he adds to it: "what did Ned's mother howl about?" is for whoever has spoken of her, whatever else it sounds like.</summary>
    private (int Author, string? Sequel)? TakenUp(Remark remark, Saying saying)
    {
        var asks = remark.Topic == Topic.Asks || saying.Line.Contains('?') || (saying.Line.Any(ThaiWords.IsThai) && AsksOpenly().IsMatch(saying.Line));
        if (!(asks || remark is { Topic: Topic.SmallTalk, Also: [], OfYou: null, Answer: null }) || remark.Role != RoleCode.Unknown || remark.Also.Any(static said => said.Topic is Topic.Claims or Topic.Found or Topic.CallsForVote) || OfMatch().IsMatch(saying.Nameless) || IsGrave().IsMatch(saying.Nameless))
            return null;
        int[] called = [.. seats.Where(seat => saying.Ear.Calls(saying.Line, saying.Names[seat.Index]) || saying.Ear.Calls(saying.Line, $"{seat.Index + 1}") || (saying.Line.Any(ThaiWords.IsThai) && saying.Names[seat.Index].Length > 1 && saying.Line.StartsWith(saying.Names[seat.Index], StringComparison.OrdinalIgnoreCase))).Select(static seat => seat.Index)];

        // "who wants cake?" asks for more than the cake of which somebody has spoken, unless he has done so just now
        string[] fresh = [.. book.Remarkable(saying.Nameless, between: book.Language == "en").Where(static word => !IsCommon().IsMatch(word))];
        string[] things = !asks ? [] : [.. Thing().Matches(saying.Nameless).Where(thing => called.Length > 0 || thing.Groups["this"].Success).SelectMany(static thing => thing.Groups["thing"].Captures)
            .SelectMany(thing => book.Remarkable(thing.Value, between: true)).Concat(called.Length > 0 ? book.Remarkable(saying.Nameless) : []).Where(static word => !IsCommon().IsMatch(word)).Distinct()];
        var (wantsMeaning, phrase) = (WhatDoYouMean().IsMatch(saying.Line), TwoWords().Match(saying.Nameless).Groups["words"].Value);
        if (things.Length == 0 && fresh.Length == 0 && phrase.Length == 0 && !wantsMeaning)
            return null;

        // who has nothing more to say about it says so
        var (author, told, _) = saying.Computers.Where(seat => called.Length == 0 || called.Contains(seat)).SelectMany(seat => Recall(seat).Select(own => (Author: seat, Told: own, Shared: SharedWith(own.Line, lines - own.At <= 1 ? fresh : things) + (wantsMeaning && own.About < 0 && lines - own.At <= LongestThread ? 1 : 0))))
            .Where(own => own.Shared > 0 && own.Told.Sequel is { } sequel && (asks || !continued.Contains(sequel)) && lines - own.Told.At <= (called.Length > 0 ? LongestMemory : LongestWait)

                // whoever was accused since has other things to explain, unless he is asked by name
                && !(called.Length == 0 && IsAbout(own.Author) && spokenOf.GetValueOrDefault(own.Author).At > own.Told.At))
            .OrderBy(own => continued.Contains(own.Told.Sequel!)).ThenByDescending(static own => own.Shared).ThenByDescending(static own => own.Told.At).FirstOrDefault((-1, default, 0));
        return author < 0 ? null : (author, told.Sequel);

        int SharedWith(string line, string[] taken) => (phrase.Length > 0 && line.Contains(phrase, StringComparison.OrdinalIgnoreCase) ? 1 : 0)
            + (taken.Length > 0 && book.Remarkable(line, between: true).ToArray() is var words ? taken.Count(thing => words.Any(word => AreAlike(thing, word))) : 0);
    }

    /// <summary>"Bram, really?" wonders at what Bram has said last, and at nothing else: why he has judged somebody, or what he means.</summary>
    private Remark AskForMeaning(Remark remark, Saying saying)
    {
        if (remark is not ({ Topic: Topic.SmallTalk } or { Topic: Topic.Asks, Question: Question.None or Question.Opinion or Question.Why or Question.Guilt, IsAboutAsker: false })
            || SeatsIn(saying.Line).Select(static named => named.Seat).Distinct().ToArray() is not [var author] || !saying.Computers.Contains(author) || !Wonders().IsMatch(WithName(saying.Line, saying.Names[author], "").Trim())
            || Recall(author) is not [.., var last] || lines - last.At > LongestWait || (remark.Question == Question.Why && remark.Seat >= 0 && remark.Seat != author))
            return remark;
        var judged = verdicts.TryGetValue(author, out var verdict) && verdict.At > last.At ? verdict.Seat : -1;
        return judged >= 0 && judged != author ? new Remark(Topic.Asks, judged) { Question = Question.Why, To = author, IsAboutAsker = judged == saying.Speaker, ByPerson = true, Language = remark.Language }
            : new Remark(Topic.Asks, author) { Question = last.About == author ? Question.Guilt : Question.Meant, To = author, ByPerson = true, Language = remark.Language } is var wonders
                && last is { About: < 0, Sequel: { } more } && continued.Add(more) ? wonders with { Seat = -1, Question = Question.More, Words = more } : wonders;
    }

    /// <summary>Whether two words are one, as "howl" and "howled", or "share" and "sharing".</summary>
    private static bool AreAlike(string word, string other)
    {
        var (plain, ending) = word.Length <= other.Length ? (word, other) : (other, word);
        return ending.StartsWith(plain, StringComparison.Ordinal) ? Inflection().IsMatch(ending[plain.Length..]) : plain.EndsWith('e') && ending == plain[..^1] + "ing";
    }

    [GeneratedRegex(@"^\W*(?:(?:ok|so|and|gg|wow|haha|guys|@)\W+)*(?:(?:one|1) more|another|again)(?: (?:one|game|match|round|time))?(?: (?:guys|please|pls|all))*\W*$|^\W*(?:chơi )?(?:(?:một |1 )?ván nữa|nữa)(?: không| nhé| nha| đi)*\W*$|^(?:เล่น)?(?:อีก(?:ตา|เกม|รอบ))(?:ไหม|มั้ย|กัน|นะ|ๆ)*\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OneMoreMatch();

    [GeneratedRegex("^(?:e?s|e?d|[bdgklmnprt]?(?:ed|ing))?$", RegexOptions.CultureInvariant)]
    private static partial Regex Inflection();

    /// <summary>What stands behind an article, or the like, as things do; "this" one is known already.</summary>
    [GeneratedRegex(@"(?:\b(?:(?<this>the|your|ur|his|her|their|that|this|those|these|which|what)|an?|my|our|its|some|any|no|of|about|with|at|in|on|like|for|behind|under)|(?<this>@'s))(?:\s+(?<thing>[a-z]+)){1,3}", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Thing();

    /// <summary>"What was the right question?" repeats more than one word.</summary>
    [GeneratedRegex(@"\b(?:the|your) (?<words>[a-z]{4,} [a-z]{4,})\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex TwoWords();

    /// <summary>What people speak of in every match.</summary>
    [GeneratedRegex(@"^(?:idea|opinion|plan|name|choice|choose|guess|turn|view|mind|answer|question|reason|list|help|friend|neighbour|people|person|player|team|game|match|rematch|day|night|morning|evening|yesterday|today|tonight|tomorrow|time|life|side|way|thing|lot|bit|rest|end|start|part|place|villager|village|monster|open|second|speak|talk|share|play|read|shout|notice|happen|about|else|going|done|much|many|still|even|ever|here|there|last|next|first|other|real|right|whole|will|would|could|(?:some|any|every|no)(?:body|one|thing)?|close|top|win|come|coming|bite|big|between|stop|hide)s?(?:ed|ing)?$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex IsCommon();

    [GeneratedRegex(@"\bwhat (?:do|did) (?:you|u) mean\W*(?:\?|$)|\bý (?:bạn |cậu )?là (?:sao|gì)\b|\bnghĩa là (?:sao|gì)\b|หมายความว่า(?:ยัง)?ไง|หมายถึงอะไร", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhatDoYouMean();

    /// <summary>What nobody answers with a tale.</summary>
    [GeneratedRegex(@"\b(?:roles?|cards?|pro(?:of|ve)|evidence|kill\w*|murder\w*|die[ds]?|dead|bitten|protect\w*|alive|claim\w*|check\w*|power|potion|poison\w*|l(?:ie[ds]?|ying|iar)|where were (?:you|u)|who (?:are|r) (?:you|u))\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex IsGrave();

    private List<(string Line, int About, string? Sequel, int At)> Recall(int speaker) => utterances.TryGetValue(speaker, out var said) ? said : utterances[speaker] = [];

    /// <summary>Whether a question may be about what somebody has said himself, whatever else it sounds like.</summary>
    private static bool IsAboutOwnWords(Remark remark, string rest) => AsksOpenly().IsMatch(rest) && !OfMatch().IsMatch(rest) && !remark.IsAboutAsker && (remark.Role == RoleCode.Unknown || YouTold().IsMatch(rest))
        && remark.Question is Question.None or Question.Why or Question.Motive or Question.Meant or Question.Seen or Question.Suspect or Question.SuspectAndWhy or Question.OwnRole or Question.Name or Question.Help or Question.Living or Question.Killers or Question.Guilt or Question.Tale or Question.Proof or Question.WhoDied or Question.Ending or Question.Outcome or Question.Home or Question.Opinion;

    /// <summary>The latest words of somebody that have something uncommon in common with a line; null for none.</summary>
    private (string Line, int About, string? Sequel, int At)? OwnWords(int author, Saying saying)
    {
        // common words are short in Vietnamese and Thai, and say little
        var isEnglish = saying.Nameless.All(char.IsAscii);
        string[] words = [.. book.Remarkable(saying.Nameless, fresh: isEnglish)];
        return words.Length == 0 || !utterances.TryGetValue(author, out var said) ? null
            : said.Where(own => lines - own.At <= LongestMemory && book.Remarkable(own.Line, fresh: isEnglish).Intersect(words).Any()).Select(static own => ((string, int, string?, int)?)own).LastOrDefault();
    }

    /// <summary>"You told us that you were once the Fool"</summary>
    [GeneratedRegex(@"\b(?:you|u) (?:(?:just|once|also|have) )*(?:told|said|mentioned|wrote)\b|\b(?:bạn|cậu) (?:(?:vừa|có|mới) )*(?:kể|nói|bảo)\b|(?:เธอ|คุณ|นาย|พี่)(?:เคย|เพิ่ง)?(?:บอก|เล่า|พูด)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex YouTold();

    [GeneratedRegex(@"\b(?:what|which|why|how|who|whom|whose|where|when|about)\b|^\W*(?!(?:do|does|did|are|is|can|will|have|has|was|were|would|could|should)\b)[^?]{3,25}\? \w|\b(?:gì|nào|sao|ai|đâu|về)\b|อะไร|ไหน|ทำไม|ไง|ใคร|เรื่อง|เหรอ", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AsksOpenly();

    /// <summary>Whose tale or offer a line without a name takes up: "really?", "what for?" and "yes, please!" are for whoever has spoken last; -1 for nobody.</summary>
    private int Answered(Saying saying) =>
        saying.Thread is { HasSpoken: true } thread && sequels.GetValueOrDefault(thread.With).Asks ? thread.With
        : saying.Thread.With >= 0 || saying.Ear.IsNoise(saying.Line) ? -1
        : JustTold(saying, called: -1) is >= 0 and var near ? near
        : LastSpeaker() is var last && sequels.TryGetValue(last, out var told) && lines - told.At == 1 && !(told.Asks && Declines().IsMatch(saying.Line)) ? last : -1;

    /// <summary>Who has spoken a moment ago of what this line is about, even if it is something common like a cat, or whose very words it repeats; -1 for nobody.</summary>
    private int JustTold(Saying saying, int called)
    {
        string[] words = [.. book.Remarkable(saying.Nameless, fresh: true)];
        return saying.Computers.Where(seat => (called < 0 || called == seat) && sequels.TryGetValue(seat, out var told) && told.Text is { } next && !continued.Contains(next) && lines - told.At <= LongestThread && (book.Remarkable(told.Line, fresh: true).Intersect(words).Any() || Shares(told.Line, saying.Nameless)))
            .OrderByDescending(seat => sequels[seat].At).FirstOrDefault(-1);
    }

    /// <summary>"Who has killed before?" is about no cat of which somebody has just told; "who?", "which cat?" and "what does she eat?" are.</summary>
    private static bool HasOwnMatter(string question, string told) => !PointsBack().IsMatch(question) && Matter().Matches(question).Select(static word => word.Value).ToArray() is { Length: > 0 } words
        && !words.Any(word => Regex.IsMatch(told, $@"\b{Regex.Escape(word.TrimEnd('s'))}", RegexOptions.IgnoreCase));

    [GeneratedRegex(@"\b(?<!\bwhose \w+ (?:is|are|was|were) )(?:it|its|it's|that(?! (?:nobody|no one|every(?:body|one)|an?|your|real|really an?)\b)|that's|thats|this|they|they're|them|their|those|these|he|he's|him|his|she|she's|her|(?<!\b(?:is|are|was|were|will|be|if) )there|else|next(?! to\b)|happen\w*|mean\w*|tell(?! (?:me|us) (?:one|an?|something|your)\b)|more|then)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex PointsBack();

    [GeneratedRegex(@"\b(?!(?:who|whom|whose|what|which|when|where|why|how|many|much|long|often|old|big|did|does|are|was|were|can|could|will|would|should|has|have|had|you|your|the|and|but|for|with|from|not|yes|wait|lol|haha+|hmm+|wow|omg|really|even|ever|still|also|too|just|now|out|about|one|ones|some|any|all|get|got|find|found|say|said|come|came|make|made|who's|what's|where's|how's|please|pls)\b)[a-z']{3,}", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Matter();

    /// <summary>Whether two lines have a whole phrase in common.</summary>
    private static bool Shares(string line, string other) => Enumerable.Range(0, Math.Max(0, other.Length - Phrase + 1)).Any(at => line.Contains(other.Substring(at, Phrase), StringComparison.OrdinalIgnoreCase));

    [GeneratedRegex(@"^\W*(?:(?:so|and|ok|well|but|hm+|haha|lol)\W+)*(?:which|what)(?: one| of (?:the two|them|those|both))? (?:is|was) it(?: now| then| really)?\W*$|^\W*(?:(?:vậy|thế|rồi) )*(?:là )?cái nào(?: mới đúng| vậy| đây)?\W*$|^(?:ตกลง|แล้ว|สรุป)*(?:อันไหน|อย่างไหน)(?:กันแน่|ล่ะ|อะ)*\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhichIsIt();

    [GeneratedRegex(@"\b(?:either|or)\b|\b(?:hoặc|hay|không thì)\b|หรือ|ไม่ก็", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SaysEither();

    [GeneratedRegex(@"\?|[^\x00-\x7F]|(?:^|[.!,])\W*(?:(?:and|but|so|ok|oh|wait|haha|lol|wow|hm+|then)\W+)*(?:who|whom|what|where|when|why|how|which|whose|did|does|do|is|are|was|were|can|could|will|would|has|have|tell|show|go on)\b|\b(?:gi|sao|ai|dau|nao)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AsksOn();

    /// <summary>"Meow!" is about no tale, and "do you bark?" about none that he has told.</summary>
    [GeneratedRegex(@"^\W*(?:m+e+o+w+|w+oo+f+|a+w+o{2,}|b+o{2,}|gr{2,}|ba{2,}|mo{2,}|quack|ouch|atchoo|gâu|meo|โฮ่ง|เมี้ยว)\b|\b(?:do|can|could|will|would) (?:you|u)\b(?!.*\b(?:it|that|this|them|these|those|him|her|there|one|mean|show|tell)\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfHimself();

    [GeneratedRegex(@"^\W*(?:(?:which|what) \w+|\w+ nào)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhichOne();

    [GeneratedRegex(@"^\W*(?:(?:but|and|so|ok|wait|hm+)\W+)*why(?: not)? @\W*$|^\W*(?:(?:mà|ủa|vậy) )*(?:tại |vì )?sao (?:lại )?(?:là )?@\W*$|^\W*(?:แล้ว)?ทำไม(?:ต้อง|ถึง)?(?:เป็น)? ?@\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhyHim();

    /// <summary>What is asked of everybody. Thai does without question marks.</summary>
    [GeneratedRegex(@"\?|ไหม|หรือยัง|หรือเปล่า|ใคร.*บ้าง", RegexOptions.CultureInvariant)]
    internal static partial Regex AsksAround();

    [GeneratedRegex(@"^\W*(?:(?:no|nah|nope|not|không|ko)\b|ไม่)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Declines();

    /// <summary>"Bram, why so quiet?" wants a name, and no tale.</summary>
    [GeneratedRegex(@"\b(?:quiet|silent|say (?:something|anything)|speak|talk|im (?:re|lặng|ru)|lặng|nói gì|lên tiếng)\b|เงียบ|พูด", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SaysSilent();

    /// <summary>"Can we agree not to vote today?" asks for no tale, either.</summary>
    [GeneratedRegex(@"\b(?:vot(?:e|es|ed|ing)|hang|hanged|lynch|wolf|wolves|zazovudas?|suspect\w*|innocent|guilty|seer|witch|bodyguard|trust\w*|accus\w*|my turn|bỏ phiếu|treo cổ|sói|nghi|tiên tri|cứu mình|bảo vệ mình|phải nói|cần nói)\b|โหวต|หมาป่า|สงสัย|เซียร์|(?:กัน|ช่วย|ปกป้อง)เรา|ต้องพูด", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfMatch();

    /// <summary>Beside a name: what is said of somebody, and not to him, as in "Petra is creepy" and "rip Petra".</summary>
    [GeneratedRegex(@"^(?:is|was|has|had|looks?|seems?|does|did|died|got)\b|\b(?:its|it's|it is|rip|poor|about|of|with|and|for)\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex SpeaksOf();

    [GeneratedRegex(@"^\W*(?:(?:oh|wait|haha|lol|but|and|what|omg)\W+)*(?:really|(?:are you )?(?:serious(?:ly)?|sure)(?: about that)?|for real|no way|why(?: not| is that| do you (?:say|think) (?:that|so))?|what|huh|how(?: so| come| do you know(?: that)?)?|what do you mean|what makes you (?:say|think) (?:that|so)|says who|since when|and|(?:please )?(?:tell (?:me|us) more|go on))\W*$|^\W*(?:(?:ủa|ơ|khoan)\W+)*(?:(?:thật|thiệt) (?:hả|à|á|sao|không)|(?:tại |vì )?sao(?: vậy| thế| lại thế)?|rồi sao(?: nữa)?|gì (?:cơ|vậy|thế))\W*$|^\W*(?:(?:เอ้า|อ้าว|เดี๋ยวนะ|เดี๋ยว|โห|5+)\W*)*(?:จริง(?:ดิ|เหรอ|หรอ|ป่ะ|ปะ|อ่ะ|อะ)|ทำไม|ยังไง|แล้วไง|(?:แล้ว)?มันว่าไง|(?:มัน|น้อง|กบ|นก|แมว)ชื่ออะไร|อะไรนะ|(?:ที่|ตัว|อัน|หมู่บ้าน)ไหน|ห๊ะ|หา)(?:บ้าง|ต่อ|ล่ะ|ละ|อ่ะ|อะ|นะ|เหรอ|หรอ|ครับ|ค่ะ|คะ|เนี่ย|5|\W)*$", RegexOptions.IgnoreCase)]
    private static partial Regex Wonders();
}
