using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>Says the same in fewer words, so that whoever is only called, or named along with somebody, doesn't get in the way.</summary>
internal static partial class Wording
{
    private const string Marks = " ,!:.";

    /// <summary>What is said to somebody about others: "Petra, listen, I suspect Bram" says "I suspect Bram". Null when it stays as it is.</summary>
    /// <param name="evenAlone">Also when nobody else is named, or it speaks to her: what is asked stays the same.</param>
    public static string? WithoutCall(string line, Vocabulary words, Company company, bool evenAlone = false)
    {
        var rest = WithoutLead(line, words, evenAlone);
        if (company.In(rest) is [{ At: 0 } called, ..] named && (evenAlone || named.Length > 1 || words.Begins(rest[called.End..].TrimStart(Marks.ToCharArray()).ToLowerInvariant(), "Me")))
        {
            // "Petra, Bram and Ada are good" names three, and "Petra killed Bram" speaks of her; but "Petra and Bram, we vote Ada" calls two
            var group = Group(rest, words, company);
            var end = group is [{ At: 0 }, .., var last] ? last.End : called.End;
            var isSetApart = rest[end..].TrimStart() is [',' or '!' or ':', ..];
            var said = WithoutLead(rest[end..].TrimStart(Marks.ToCharArray()), words);
            if (said.Any(char.IsLetter) && (isSetApart || (end == called.End && (company.In(said) is [{ At: 0 }, ..] || words.Begins(said.ToLowerInvariant(), "Subject")))))
                rest = said;
        }

        return rest == line || ((!evenAlone || company.In(rest).Length > 0) && words.Has(rest.ToLowerInvariant(), "You")) ? null : rest;
    }

    /// <summary>What somebody says before he gives his reason; null when he gives none, or names nobody before it.</summary>
    public static string? WithoutReason(string line, Company company) =>
        Reason().Match(line) is { Success: true } reason && !line.Contains('?') && line[..reason.Index] is var claim && company.In(claim).Length > 0 && !Asked().IsMatch(claim) ? claim : null;

    /// <summary>The same without a reason after which he goes on to something else.</summary>
    public static string WithoutEarlierReason(string line, Company company) =>
        EarlierReason().Match(line) is { Success: true } reason && line[..reason.Index] is var claim && company.In(claim).Length > 0 && !Asked().IsMatch(claim) ? line.Remove(reason.Index, reason.Length) : line;

    /// <summary>"So among 1, 5 and 7 are two Zazovudas" accuses none of them alone.</summary>
    public static string WithoutGroups(string line, Vocabulary words, Company company) =>
        Group().Replace(line, group => company.In(group.Value).Length + (Regex.IsMatch(group.Value, $@"\b(?:{company.Speaker + 1}|me|myself|mình|tui)\b|เรา") ? 1 : 0) > 2 && !group.Value.EndsWith('?') && group.Value.ToLowerInvariant() is var text && (words.Has(text, "Evil") || words.Has(text, "Many")) ? "" : group.Value);

    /// <summary>How many killers somebody has found among several, as in "two of 1, 3 and 6 are Zazovudas"; null when he hasn't, or only guesses.</summary>
    public static (int Killers, int[] Seats)? GroupIn(string line, Company company)
    {
        if (Group().Match(line) is not { Success: true } group || group.Value.EndsWith('?') || KillersAmong().Match(group.Value) is not { Success: true } count)
            return null;
        int[] seats = [.. company.In(group.Value.Remove(count.Index, count.Length)).Select(static named => named.Seat)];
        var killers = count.Value.ToLowerInvariant() switch { "one" or "1" => 1, "two" or "2" => 2, _ => 3 };
        return seats.Length > 1 && killers <= seats.Length ? (killers, seats) : null;
    }

    [GeneratedRegex(@"(?<!\b(?:think|guess|maybe|probably|bet|if)\b.*)\b(?:one|two|three|[1-3])\b(?=(?: out)? of\b.*\b(?:zazovuda|wolf|wolves|killer)| (?:zazovuda|wolf|wolves|killer))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex KillersAmong();

    [GeneratedRegex(@"(?:(?<=^|[.!?,])|\bso\b)[^.!?,]*?(?:\b(?:among|amongst|(?:one|two|three|four|[1-4])(?: of)? of)\b|\btrong(?: số| đám| nhóm| mấy đứa)? (?=\d|\p{Lu})|ใน(?:กลุ่ม)?\s*(?=\d|[A-Z]))[^.!?]*[.!?]?", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Group();

    /// <summary>A list judges all who stand in it: "good: Petra, Bram" says "Petra and Bram are good".</summary>
    public static string ToVerdicts(string line, Company company) => List().Replace(line, list =>
    {
        var names = list.Groups["names"].Value;
        var listed = company.In(names);
        if (listed.Length == 0 || !OnlyJoins().IsMatch(listed.OrderByDescending(static named => named.At).Aggregate(names, static (rest, named) => rest.Remove(named.At, named.Length))))
            return list.Value;
        string[] called = [.. listed.Select(named => names[named.At..named.End])];
        return $"{(list.Index > 0 ? ". " : "")}{string.Join(", ", called[..^1])}{(called.Length > 1 ? " and " : "")}{called[^1]} {(called.Length > 1 ? "are" : "is")} {(list.Groups["wolf"].Success ? called.Length > 1 ? "wolves" : "a wolf" : list.Groups["bad"].Success ? "suspicious" : "good")}";
    });

    [GeneratedRegex(@"(?:^|[.!;,]+ *|,? *\b(?:and|but) )(?:i(?:'?ve| have)? ?(?:found|got|have|caught|see|think|guess|say|bet)? )?(?:(?:my|the|so far|here are|both|all|two|three|[23]) )*(?:(?<wolf>wolf|wolves|werewolves|zazovudas?|killers?|evil)|(?<bad>suspects?|sus|suspicious|bad|shady|list)|good|innocents?|clean|clear(?:ed)?|safe|trusted|villagers?|town)(?: (?:ones?|guys?|people|players|list|so far|for me))*(?: *[:=]| are) *(?<names>[^.!?;:=]+?)(?=\W*$|[.!;]|,? +(?:(?:and|but|the|my|both) )*(?:wolf|wolves|zazovudas?|bad|sus\w*|evil|good|clean|clear|innocent|trusted|safe|villagers?) *[:=])", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex List();

    [GeneratedRegex(@"^(?:[\s,&/+]|\band\b)*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyJoins();

    /// <summary>Whom somebody follows he doesn't accuse: "Petra is sure, so I vote Bram", "Petra says it's Bram, let's vote for him" and "I follow Petra: Bram" say "I vote Bram".</summary>
    public static string WithoutLeader(string line, Company company)
    {
        if (Follows().Match(line) is { Success: true } follower && company.In(line[follower.Index..]) is [var leader, var next, ..] && OnlyAs().IsMatch(line[(follower.Index + leader.End)..(follower.Index + next.At)]))
            return $"{line[..follower.Index]}I vote for {line[(follower.Index + next.At)..]}";
        if (WithYou().Match(line) is { Success: true } ally && company.In(line[(ally.Index + ally.Length)..]) is [{ At: 0 }])
            return $"{line[..ally.Index]}I vote for {line[(ally.Index + ally.Length)..]}";
        var lead = Led().Match(line);
        var own = line[(lead.Index + lead.Length)..];
        if (!lead.Success || company.In(lead.Value) is not [var led, ..] || company.In(own.Split('.', '!')[0]) is not [var suspect, ..] || suspect.Seat == led.Seat)
            return line;

        // "Petra knows something. Bram it is"
        return line[..lead.Index] + (IsHe().IsMatch(own[suspect.End..]) || OnlyThen().IsMatch(own[..suspect.At]) ? $"I vote for {own[suspect.At..suspect.End]}" : own);
    }

    [GeneratedRegex(@"(?<=^|[.!] )(?:(?:ok|so|well|today|then|alright|fine)\W+)*(?:i(?:'?ll| will|'?m| am)? )?(?:(?:just|also|simply) )*(?:follow(?:ing)?|go(?:ing)? with|with|sid(?:e|ing) with|agree with|vot(?:e|ing) (?:with|like)|do(?:ing)? (?:what|as)|same as|like) (?=\w)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Follows();

    [GeneratedRegex(@"^(?: (?:says?|said|does|did))?(?:[:,.]+| and)+ *(?:(?:so|it'?s|i say|i vote(?: for)?|vote(?: for)?|let'?s vote(?: for)?) )*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyAs();

    [GeneratedRegex(@"\bi(?:'?m| am) with (?:you|u) *[:,.!]+ *(?:(?:so|it'?s|i say) )*", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WithYou();

    [GeneratedRegex(@"^ (?:it is|then)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex IsHe();

    [GeneratedRegex(@"^(?:(?:fine|ok|okay|alright|so|then)\W+)+$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyThen();

    /// <summary>That somebody else is sure, or whom he names, before the own vote.</summary>
    [GeneratedRegex(@"(?<=^|[.!] )(?:(?:because|since|as|if|ok|so|well|but|and|now|the)\W+)*(?:\w+(?: \w+)??, (?:you|u)|(?!(?:i|i'm|im|we|you|u|nobody|no|did|do|does|is|are|was|who|why|what|how)\b)\w+(?: (?!i\b|you\b|did\b)\w+){0,3}?) (?:(?:is|are|was|were|sounds?|seems?|looks?)(?: (?:so|very|pretty|quite|really|absolutely|too|\w+ly))* (?:sure|certain|convinced|positive|confident|convincing)|convinced (?:me|us)|(?:says?|said|thinks?|thought|believes?|told (?:me|us)|suspects?|accuses?|accused|wants?|agrees?|(?:seems? to )?knows?|vote[sd]?)\b)(?:(?!\bi(?:'?m)?\b)[^.!?])*?(?:[,.!]+|,? (?:and|so|therefore|then|that'?s why)\b|(?= (?:i|let'?s|we) vote\b))+(?: (?:and|so|therefore|then|that'?s why)\b)* (?=(?:(?:i|i'?ll|i'?d|we|let'?s|lets|i'?m|so) )*(?:(?:also|will|all|should|have to|must|now|too) )*(?:vot(?:e|ing)|go(?:ing)? with|say|hang|suspect|pick|choose)\b|(?:(?:fine|ok|okay|alright|so|then)\W+)+\w+(?: \w+)?\W*$|\w+(?: \w+)?? (?:it is|then)\W*$)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Led();

    [GeneratedRegex(@"(?<card>\b(?:the|our) \w+(?: \w+)??)?(?:'s (?:result|check|look)(?: says| said| is|:)*(?: that)?|(?: (?:says|said|told us|knows)(?: that)? (?:he|she))?(?: (?:has|have|had|just|also|already|really|actually|should|must|will|can|could))* (?:check(?:ed)?|look(?:ed)? at|saw|seen|found(?: out)?|investigated?|inspect(?:ed)?|scanned|peeked at)(?: that)?) $", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex HasLooked();

    [GeneratedRegex(@"^(?:(?:,? (?:and|so|but))?,? (?:(?:he|she|they)(?:'?s| is| was)|is|was|as|to be) (?=\w)|(?:,|:| =)? (?=(?:an? )?(?:good|innocent|clean|clear|safe|harmless|guilty|bad|evil|wolf|zazovuda)\b))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhatHeIs();

    [GeneratedRegex(@",? (?:because|bc|cuz|coz|becuz)\b[^.!?]*(?=[.!]+ +\w)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex EarlierReason();

    [GeneratedRegex(@",? (?:because|bc|cuz|coz|becuz|for (?:being|lying|voting|acting)|(?:just )?look how (?:he|she|they))\b|(?<=\b(?:it'?s|it (?:is|was)|suspect|blame|vote(?: for)?) [\w']+(?: [\w']+)?),? (?:just )?look at (?:that|those|this|his|her|their) \w+\b(?! tonight)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Reason();

    [GeneratedRegex(@"\b(?:who|whom|what|why|how|is it|do you|did you|are you)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Asked();

    /// <summary>What others have seen is no look of the speaker's own: "Petra checked Bram, he's good" and "the Seer looked at Bram, so he's good" say "Bram is good".</summary>
    public static string WithoutSeer(string line, Company company)
    {
        var seer = default(Named);
        foreach (var seen in company.In(line))
        {
            if (WhatHeIs().Match(line[seen.End..]) is { Success: true } verdict && HasLooked().Match(line[..seen.At]) is { Success: true } look
                && (look.Groups["card"].Success ? look.Index : seer.Length > 0 && look.Index == seer.End ? seer.At : -1) is >= 0 and var start)
                return $"{line[..start]}{line[seen.At..seen.End]} is {line[(seen.End + verdict.Length)..]}";
            seer = seen;
        }

        return line;
    }

    /// <summary>What somebody wants to be told, as the question that he means: "tell me if you are the wolf" asks "are you the wolf?", and "Bram do you know who the Seer is" asks Bram who it is.</summary>
    public static string Directly(string line) => Asking().Match(line) is not { Success: true } asking ? line
        : (asking.Groups["call"].Success ? asking.Groups["call"].Value + ", " : "") + ToQuestion(line[asking.Length..]);

    /// <summary>"Who you trust" asks "who do you trust?"</summary>
    private static string ToQuestion(string said) => Statement().Replace(said, static told => (told.Groups["who"].Success ? told.Groups["who"].Value + " " : "") + told.Groups["be"].Value.ToLowerInvariant() switch
    {
        "" => "do you",
        "did" => "did you do",
        var verb => verb + " you",
    }).TrimEnd('?', '.', '!') + "?";

    /// <summary>Two questions in one sentence, one after the other: "where were you and who do you suspect" asks "where were you? Who do you suspect?", and "tell us your role and who you trust" asks "who are you? Who do you trust?"</summary>
    public static string Twofold(string line) => RoleAndMore().Replace(AndAsks().Replace(ForWhatReason().Replace(line, " and why?"), "? ${next}?"), static both =>
        both.Groups["next"].Success ? "who are you? " + ToQuestion(both.Groups["next"].Value)
        : both.Groups["vi"].Success ? $"vai của bạn là gì? {both.Groups["vi"].Value.TrimEnd('?')}?"
        : $"เธอบทอะไร? เธอ{both.Groups["th"].Value}ใคร?");

    [GeneratedRegex(@"(?<=\b(?:who|whom|what|where|how)\b[^.!?]*\b(?:you|u|your|ur)\b[^.!?]*?),? and (?<next>(?:(?:who|whom|what|where|how) )?(?:did|do|are|were) (?:you|u)\b[^.!?]*|what(?:'?s| is) (?:your|ur) (?:role|card)|who not)\?*$|(?<=\b(?:gì|ai|đâu)\b[^.!?]*?),? (?:và|rồi) (?<next>[^.!?]*\b(?:gì|ai|đâu)\b[^.!?]*)\?*$|(?<=(?:อะไร|ใคร|ไหน)[^.!?]*?) *(?:แล้วก็|แล้ว|และ) *(?<next>[^.!?]*(?:อะไร|ใคร|ไหน)[^.!?]*)\?*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AndAsks();

    /// <summary>"Who do you vote for? Why him?" asks "who do you vote for and why?"</summary>
    [GeneratedRegex(@"(?<=\bwho(?:m)? (?:do|will|would|are) (?:you|u) [^.!?]*)[?,]+ (?:and )?why(?: (?:him|her|them))?\?*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex ForWhatReason();

    /// <summary>"What do you think of Bram and Ada?" asks twice, and so does "do you trust Bram and Ada?"</summary>
    public static string OfEach(string line, Company company) =>
        company.In(line) is [.., var one, var other] && line[one.End..other.At].Trim() is "and" or "&" or "và" or "กับ" or "และ" && !line[other.End..].Any(char.IsLetterOrDigit) && OfWhom().Match(line[..one.At]) is { Success: true } question
            ? $"{line[..one.End]}? {question.Value}{line[other.At..other.End]}?" : line;

    [GeneratedRegex(@"\b(?:what do (?:you|u) think (?:of|about)|do (?:you|u) (?:trust|believe|suspect)|what about|bạn (?:nghĩ gì về|có tin|tin)) $|(?:คิดยังไงกับ|เชื่อ) ?$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfWhom();

    /// <summary>"Why Bram and not Ada?" asks about Bram.</summary>
    public static string WithoutOther(string line, Company company) =>
        company.In(line) is [.., var meant, var other] && NotOther().IsMatch(line[meant.End..other.At]) && !line[other.End..].Any(char.IsLetterOrDigit) && WhyHim().IsMatch(line[..meant.At]) ? line[..meant.End] + "?" : line;

    [GeneratedRegex(@"^(?:,? (?:(?:and|but) )?(?:not|instead of|rather than)|,? (?:mà )?(?:không phải|chứ không)|,? ?(?:แต่)?ไม่ใช่) ?$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex NotOther();

    [GeneratedRegex(@"\b(?:why|sao)\b|ทำไม", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhyHim();

    /// <summary>"Bram lies, Ada do you believe him?" speaks to her in a sentence of its own.</summary>
    public static string CallsNext(string line, Company company) => company.In(line).Reverse().Aggregate(line, (rest, called) =>
        rest[..called.At].TrimEnd() is [.., var last] before && (last == ',' || ThaiWords.IsThai(last)) && company.Without(Sentence().Split(before)[^1].ToLowerInvariant()).Any(char.IsLetter) && AsksNext().IsMatch(rest[called.End..]) ? $"{before.TrimEnd(',')}. {rest[called.At..called.End]}, {rest[called.End..].TrimStart(' ', ',')}" : rest);

    [GeneratedRegex(@"^ ?(?:คิดว่าไง|คิดยังไง|ว่าไง|เห็นด้วยไหม|เชื่อไหม|สงสัยใคร|โหวตใคร)|^,? (?:(?:what|who|whom|why|how|where)\b[^.!?]*\b(?:you|u)\b|(?:do|did|are|were|can|will) (?:you|u)\b|(?:bạn )?(?:có tin|nghĩ sao|thấy sao|nghi ai|tin ai))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AsksNext();

    /// <summary>"You and Ada both voted for Tib. Why?" asks "why did you vote for Tib?", whoever else has.</summary>
    public static string WithoutFellow(string line) => WithFellow().Replace(line, static voted =>
        voted.Groups["vi"].Success ? $"sao bạn vote {voted.Groups["vi"].Value}?" : voted.Groups["th"].Success ? $"ทำไมเธอโหวต {voted.Groups["th"].Value}" : $"why did you vote for {voted.Groups["whom"].Value}?");

    [GeneratedRegex(@"\b(?:you|u) and (?!i\b|me\b)\w+(?: \w+)??,? (?:(?:both|all|just|also) )*voted(?: for| against)? (?<whom>(?!with\b|together\b)\w+(?: \w+)??)(?: yesterday| again)?[.,!? ]+(?:but |so )?why\W*$|\bbạn (?:với|và) [^,.!?]+? (?:(?:cùng|đều|cũng) )*(?:vote|bỏ phiếu cho) (?<vi>[^,.!?]+?)[,.!? ]+(?:tại )?sao\b.*$|เธอ(?:กับ|และ) ?\S+ ?(?:ก็)?โหวต ?(?<th>\S+?) ?(?:เหมือนกัน|ด้วยกัน|ทั้งคู่)?[, ]*ทำไม.*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WithFellow();

    [GeneratedRegex(@"\b(?:(?:tell (?:me|us)|say|share|give (?:me|us)|name|state|what'?s|what is) (?:your|ur) (?:role|card|claim)|(?:tell (?:me|us) )?who (?:you are|are (?:you|u)|r u))(?:,? and|,| &|,? then)(?: (?:also|then|tell (?:me|us)|say))* (?<next>(?:who|whom|what|why|where|how)\b.*)$|\b(?:nói|khai|cho biết) vai(?: của)?(?: bạn| mình)? (?:và|với|rồi) (?<vi>.*\bai\b.*)$|บอกบท(?:ของ)?(?:เธอ|มา|หน่อย)* ?(?:กับ|และ|แล้วก็) ?(?:คนที่)?(?:เธอ|แก)?(?<th>เชื่อ|สงสัย).*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex RoleAndMore();

    [GeneratedRegex(@"^(?:(?<call>\w+(?: \w+)??),? )??(?:(?:so|ok|please|just|hey|now|and|but)\W+)*(?:(?:do|does) (?:you|u|any(?:one|body)|some(?:one|body)) (?:even |actually )?(?:know|remember)|(?:have you |have u |got )?any (?:idea|clue)|(?:can|could|would|will) (?:you|u|someone|anyone|somebody|anybody)(?: please)? (?:tell (?:me|us)|explain(?: to (?:me|us))?)|tell (?:me|us)|i(?:'d| would)? (?:want|need|like|love|have) to know|i wonder|the (?:real |big |only |main )?question is)(?: please)? (?=(?:who|whom|what|why|where|how|which|if|whether)\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Asking();

    [GeneratedRegex(@"^(?:if|whether|(?<who>who|whom|what|why|where|how)) (?:you|u)(?: (?<be>are|were|have|did|can|will)\b|(?= (?:suspect|trust|think|believe|vote|want|know|like|see)\b))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Statement();

    /// <summary>The same without what only stands beside it, and in one sentence.</summary>
    public static string Plainly(string line)
    {
        // "from what I saw, Bram is bad" and "I saw Bram wink, he's bad" tell of no look
        line = Glimpse().Replace(SoFar().Replace(line, ""), static seen => seen.Groups["whom"].Success ? seen.Groups["whom"].Value + " voted" : "");

        // "I looked at Bram and Ada, one is bad" leaves it open who
        line = OneOfTwo().Replace(line, "it's either ${one} or ${other}");

        line = EitherOfTwo().Replace(line, "it's either ${one} or ${other}");

        // "I checked Bram on night one and Ada on night two, both good" and "results: Bram good, Ada bad" tell what was seen
        line = Heading().Replace(OnNight().Replace(line, ""), static heading => heading.Index == 0 ? "" : ". ");

        // "I admit it, I'm one of them" and "my card says Zazovuda" say "I'm a Zazovuda"
        line = OnMyCard().Replace(OneOfThem().Replace(Admits().Replace(line, ""), "I'm a Zazovuda"), "I'm the ");

        // "my poison takes Bram, so vote for Ada" says two things
        line = OwnPrey().Replace(MyPoison().Replace(line, "I will poison ${whom} tonight"), "${deed}. ");

        // "Bram, with me?" asks "Bram, are you with me?"
        line = OnlyWithMe().Replace(line, "${who}, are you with me?");

        // "Bram, will you vote for Ada with me?" asks for his vote
        line = AsksForVote().Replace(line, static asked => $"{(asked.Groups["who"].Success ? asked.Groups["who"].Value + ", " : "")}vote for {asked.Groups["whom"].Value} with me");

        // "who is the Seer, do you know?" asks "who is the Seer?"
        line = DoYouKnow().Replace(line, "?");

        // "Bram says he's the Seer, but Ada says so, too, who do we believe" asks at its end
        line = AsksAtEnd().Replace(line, static end => $". {end.Groups["question"].Value}?");

        // "if Bram is good, who is bad?" asks for another one
        line = WhoIf().Replace(line, "who do you suspect besides ${whom}?");

        // "stop voting Bram" speaks for him
        line = StopVoting().Replace(line, "don't vote for ");

        // "Bram today, Ada tomorrow" is about Bram
        line = Tomorrow().Replace(line, "");

        // "you asked me whom I suspect. It's Bram" names Bram
        line = Question().Replace(line, "");

        // "which of us do you believe?" asks "do you believe me?"
        line = OfUs().Replace(line, "${ask} me");

        // "it's Bram, the Seer told me" accuses Bram, and "who of you two is it?" asks "who is it?"
        line = OfYou().Replace(Source().Replace(line, ""), "");

        // "Bram? Nah" speaks for him
        line = Shrug().Replace(line, "${whom} is innocent");

        // "you know what? It's Bram", "anybody else? No? Then vote Bram" and "why would I lie? Bram lies" ask nothing
        line = Rhetorical().Replace(line, static asked => asked.Groups["me"].Success ? "trust me. " : "");

        // "they should vote Bram. No?" wants to hear that it's right
        line = IsNot().Replace(line, " right?");

        // "I don't vote for you, and you don't vote for me" offers a deal
        line = Truce().Replace(line, "let's make a deal");

        // "easy: Bram" and "90% Bram" name him
        line = Simple().Replace(line, "it's ");

        // "my vote is between Bram and Ada" leaves it open
        line = Between().Replace(line, "${one} or ${other}");

        // "Bram, yes or no: is Ada a wolf?" asks about Ada alone
        line = YesOrNo().Replace(line, ", ");

        // and "Bram? No, Ada" names Ada instead
        line = Instead().Replace(line, "not ${whom}. ");

        // "Bram is that true?" speaks to him
        line = IsThatTrue().Replace(line, static call => call.Value.TrimEnd() + ", ");

        // "are you going to vote for Bram or not?" lets nobody choose
        line = OrNot().Replace(line, "");

        // "I'll eat my hat" bites nobody
        line = Meal().Replace(line, static meal => meal.Value.ToLowerInvariant() switch { "ate" => "had", "bit" => "hurt", _ => "have" });

        // "you said Ada, but then you voted for Bram. Why?" and "Petra kept voting for Bram, explain" ask for the vote
        line = Turned().Replace(line, static turned => $"{(turned.Groups["who"].Success ? turned.Groups["who"].Value + ", " : "")}why did you vote for {turned.Groups["whom"].Value}?");

        // "Petra and Bram both voted for Ada, together with a wolf. Why?" asks both
        line = TheyVoted().Replace(line, "${one} and ${two}, why did you vote for ${whom}?");

        // "Petra and Bram both voted for Ada! Petra, why?" asks Petra for her vote
        line = BothVoted().Replace(line, static voted => $"{voted.Groups["who"].Value}, why did you vote {(voted.Groups["whom"].Success ? "for " + voted.Groups["whom"].Value : "like that")}?");

        // "you said Ada, and now you say Bram?" asks why it's Bram
        line = SaysNow().Replace(line, "why do you suspect ${whom}?");

        // "Bram switched his vote, why?" asks him
        line = Switched().Replace(line, "${who}, why did you change your vote?");

        // "who convinced you to vote for Bram?" wants to hear why
        line = Convinced().Replace(line, "why did you vote for ");

        // "what can I do to convince you?" asks why he isn't convinced
        line = Convinces().Replace(line, "why don't you trust me");

        // "let's look at the facts" tells of no look
        line = LooksOver().Replace(line, "over");

        // "why me, and not Bram?"
        line = RatherThan().Replace(line, "");

        // "if I die tonight, check Bram" is against him
        line = LastWill().Replace(line, "it's ");

        // "let's hear everybody. Bram first" asks Bram
        line = Begins().Replace(line, "${who}, whom do you suspect?");

        // "Ada keeps quiet. Bram did you notice?" asks Bram what he thinks of it
        line = HasNoticed().Replace(line, "${who}, what do you think?");

        // "Ada voted with you. Coincidence?"
        line = OddlyEnough().Replace(line, "?");

        // "it must be somebody who voted for Bram" isn't against Bram
        line = AmongVoters().Replace(line, "who voted for ${whom}?");

        // "Bram, admit it" asks him whether he is the wolf
        line = AdmitIt().Replace(line, "are you the wolf?");

        // "Ada, you said you trust Bram. Still?"
        line = StillSo().Replace(line, "do you still trust ${whom}?");

        // "yesterday Bram said he was the Witch, and today he's the Seer"
        line = NewStory().Replace(line, "${who} changed his story");

        // "Ada, you survived again. Why?"
        line = Survived().Replace(line, static lives => lives.Groups["who"].Value.ToLowerInvariant() is "you" or "u" ? "why haven't they bitten you yet?" : $"why is {lives.Groups["who"].Value} still alive?");

        // "between Ada and Bram I take Bram" has chosen
        line = Chosen().Replace(line, "it's ");

        // "Ada says you are the wolf. True?"
        line = IsItTrue().Replace(line, "is that true?");

        // "am I right that you're the Witch?" asks "you're the Witch?"
        line = AmIRight().Replace(line, "");

        // "I saw you in my ball" tells of a look
        line = InBall().Replace(line, static look => $"looked at {look.Groups["whom"].Value}{(look.Groups["you"].Success ? ", you are" : "")}");

        // "Bram says he's the Seer, and Ada says so, too" says "both claim Seer"
        line = SaysSoToo().Replace(line, "${one} and ${other} both claim ${role}");

        // "Bram and Ada both claim Seer, one of them lies" lets choose between the two
        line = OneLies().Replace(line, "");

        // "Bram isn't the Witch, because I am" claims it
        line = BecauseIAm().Replace(line, ", ");

        // "I stood at Bram's door and saw nothing" tells of no look
        line = SawNothing().Replace(line, "");

        // "Petra or Wen, who are you?" asks both
        line = OrBoth().Replace(line, " and ");

        // "and you, Petra? What are you?" asks her one thing
        line = AndYou().Replace(line, "${who}, ");

        // "Ada, join me, vote Bram" asks her what "Ada, vote Bram" does, and "you never attacked me. Why not?" is one question
        return NeverBitten().Replace(JoinMe().Replace(line, ", vote "), "why didn't you bite me");
    }

    [GeneratedRegex(@"\b(?:you|u) (?:(?:said|told us) (?:that )?(?:you|u) )?(?:trust(?:ed)?|believed?|suspect(?:ed)?) (?<whom>\w+(?: \w+)??)(?: yesterday| before| earlier)?[,.!]+ *(?:do you )?still(?: do| so| true)?\W*\?$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex StillSo();

    [GeneratedRegex(@"(?:\b(?<who>you|u)(?:'?ve| have| always| keep)? (?:survived?|surviving|(?:are |r )?still alive)\b[^.,!?]*|\b(?:the )?(?:wolves|zazovudas|they) (?:never|don'?t|didn'?t|won'?t) (?:touch|bite|attack|kill|eat) (?<who>\w+(?: \w+)??))[,.!]+ *(?:but |and )?(?:why|how)(?: is that| come)?\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Survived();

    [GeneratedRegex(@"\b(?:yesterday|first|before|earlier),? (?<who>\w+(?: \w+)??) (?:said|says|claimed|told us) (?:that )?(?:he|she|they)(?:'?s| is| was| were)[^.!?]*?\b(?:today|now|then),? (?:(?:he|she|they|it)\b)[^.!?]*", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex NewStory();

    [GeneratedRegex(@"^(?:(?:i think|i say|maybe|so|ok|the (?:wolf|wolves|killer|zazovuda)s?|it|one|is|are|has to be|must be|can only be|it'?s|among|of) )*(?:some(?:one|body)|every(?:one|body)|any(?:one|body)|those|all|people) who (?:have |has )?voted(?: for| against| out)? (?<whom>(?!me\b|us\b|for\b)\w+(?: \w+)??)(?: yesterday| out)?(?: (?:is|are|looks?|seems?) (?:\w+ )?\w+)?[.!]*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AmongVoters();

    [GeneratedRegex(@"(?<=^\w+(?: \w+)??,? (?:(?:come on|just|please|now),? )*)(?:admit|confess) (?:it|that (?:it was|it'?s) you)(?: already| now| finally)*\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AdmitIt();

    [GeneratedRegex(@"(?<=^|[.!,] )(?<one>\w+(?: \w+)??) (?:says|said|claims|claimed) (?:to be|(?:that )?(?:he|she)(?:'?s| is| was)) (?:the |an? )?(?<role>\w+(?: \w+)??),? (?:and|but) (?<other>\w+(?: \w+)??) (?:says?|said|claims?|claimed) (?:it|so|that|the same)(?:,? (?:too|as well|also))*(?=\W*$)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SaysSoToo();

    [GeneratedRegex(@"^between \w+(?: \w+)?? and \w+(?: \w+)??,? i(?:'?d|'?ll| would| will)? (?:take|pick|choose|go (?:for|with)|say) (?=\w)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Chosen();

    [GeneratedRegex(@"\b(?:(?:from|judging by|going by|by|as far as|based on) )(?:(?:what|all|everything)(?: that)? )?i(?:'?ve| have)? (?:saw|seen|see|heard|hear|noticed|read|know|can (?:see|tell|say))(?: it)?(?: (?:so far|until now|yesterday|today|here))?,? (?=\w+ \w)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SoFar();

    [GeneratedRegex(@"\bi (?:just |also |clearly )?(?:saw|noticed|watched) (?:how |that |it when )?(?:(?<whom>(?!him\b|her\b|you\b|u\b)\w+(?: \w+)??) vote\b|(?=(?!him\b|her\b|them\b|you\b|u\b|the\b|my\b)\w+(?: \w+)?? (?:\w{2,}ing|voted|acts?|acted|smiled?|wink(?:ed)?|laugh(?:ed)?|lie[ds]?|changed?|runs?|ran|sneak|leave|left|eat|whisper(?:ed)?|look(?:ed)? (?!at)|be|go|went|hide|hid|talk(?:ed)?|accused?|defend(?:ed)?|blush(?:ed)?|cry|cried|shake|sweat|follow(?:ed)?|react(?:ed)?)\b))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Glimpse();

    [GeneratedRegex(@"\bi(?:'?ve| have)? (?:looked at|checked|saw|compared|know that) (?:either )?(?<one>\w+(?: \w+)??) (?:and|or) (?<other>\w+(?: \w+)??)[,.:]* (?:and |that )?(?:one|1)(?: of (?:them|the two|those))? (?:is|was|must be|has to be) (?:an? |the )?(?:bad|evil|wolf|killer|zazovuda|guilty|lying)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OneOfTwo();

    [GeneratedRegex(@"(?<=^|[.!] )(?!(?:why|who|what|how|when|where|really|me|ok|so|and)\b)(?<one>\w+(?: \w+)??)(?:\?|,| or)+ (?<other>\w+(?: \w+)??)[?,.]+ (?:it'?s )?one of (?:them|(?:those|these|the) two)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex EitherOfTwo();

    [GeneratedRegex(@"(?<=\bi (?:\w+ )?(?:looked at|checked|saw|protected|saved) [^?]*) (?:on |in )?(?:(?:the )?(?:first|second|third|1st|2nd|3rd) night|night (?:one|two|three|\d))(?=[^?]*$)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnNight();

    [GeneratedRegex(@"(?:^|[.!,] *)(?:(?:check|read|see) )?(?:my |the )?(?:results?|checks|looks|findings|notes|last will)(?: so far)?(?: are| is)?: *(?=\w+ \w)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Heading();

    /// <summary>"I saw him howl" tells of no card.</summary>
    [GeneratedRegex(@"\bi (?:just |also |clearly )?(?:saw|noticed|heard|watched) (?:him|her|them|it) (?:\w{2,}ing|howl|wink|smile|laugh|lie|sneak|run|leave|eat|bite|kill|whisper|hide|go|come|vote|change|shake|sweat|cry|follow)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    public static partial Regex HasSeenDeed();

    [GeneratedRegex(@"^\W*(?:(?:ok(?:ay)?|fine|alright|well|yes|yeah|so|haha)\W+)*i (?:confess|admit|must (?:confess|admit)|have to (?:admit|confess))(?: it| this| everything)?[ ,:.!]+(?:that )?(?=(?:i|i'm|im|it|its|it's|my)\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Admits();

    [GeneratedRegex(@"(?<=^|[.!,:] *|\b(?:ok|fine|yes|yeah|so|and|but|well|because|cause) )i(?:'?m| am) (?:(?:really|actually|also|just|indeed|truly) )*(?:one of (?:them|the (?:wolves|zazovudas|killers|monsters|bad (?:guys|ones)|evil (?:guys|ones)))|the (?:bad|evil) (?:guy|one)|(?:evil|guilty)(?=\W*$|[.!,])|(?:on|in) the (?:wolf|wolves'?|evil|bad|zazovuda)(?:'s)? (?:side|team|pack))\b(?![^.!]*\?)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OneOfThem();

    [GeneratedRegex(@"(?<=^|[.!,:] *|\b(?:ok|yes|so|and|but|well) )my (?:card|role) (?:says|is|reads|shows)(?: that i'?m)?:? (?:an? |the )?(?!not\b|a secret\b|secret\b|\w+ing\b)(?=\w+(?: \w+)?(?:\W*$|[.!,]))(?![^.!]*\?)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnMyCard();

    [GeneratedRegex(@"\bmy (?:poison|potion|bullet|gun|arrow|shot) (?:takes|gets|kills|hits|will (?:take|get|kill|hit)|is for|goes (?:to|on)) (?<whom>\w+(?: \w+)??)(?: tonight)?(?=\W*$|[,.!]| (?:so|and|but|then)\b)|(?<=^|[.!,] )(?:leave (?<whom>\w+(?: \w+)??) to me|(?<whom>\w+(?: \w+)??) (?:is mine tonight|dies tonight by my (?:poison|potion)))\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex MyPoison();

    [GeneratedRegex(@"(?<deed>\bi(?:'?ll| will|'?m going to|'?m gonna| am going to)? (?:poison|shoot|take (?:care of|out)|deal with) \w+(?: (?!if\b|unless\b|when\b)\w+)??(?: tonight| myself| later)*)(?:,? (?:so|and|but|then))*,? (?=(?:(?:you|we|please|today|now|everybody|everyone|all|should|can) )*(?:let'?s )?(?:all )?(?:vote|hang|lynch)\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OwnPrey();

    [GeneratedRegex(@"(?<=^|[.!] )(?!(?:who|are|is|and|so|ok|but)\b)(?<who>\w+(?: \w+)??),? (?:with (?:me|us)|in|deal|agreed)\?+$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyWithMe();

    [GeneratedRegex(@"^(?:(?<who>\w+(?: \w+)??),? )?(?:will|would|can|could|do|wanna) (?:you|u) (?:(?:please|all|guys|also|want to|wanna) )*vote(?: for)? (?<whom>(?!me\b|with\b|for\b)\w+(?: \w+)??)(?:,? (?:too|as well|also|today|with (?:me|us)|together))+\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AsksForVote();

    [GeneratedRegex(@"(?<=\b(?:who|whom|what|why|where|how|which|when)\b.*\w)(?:,? (?:do|does) (?:you|u|any(?:one|body)) (?:know|remember)|, (?:please )?(?:tell (?:me|us)|spill it|come on)(?: already| now| please)?)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex DoYouKnow();

    [GeneratedRegex(@"(?<=\w (?:says|said|claims|claimed|accuses|accused) .*),\s+(?:(?:so|then|and) )?(?<question>(?:who|whom|which(?: one)?) (?:(?:do|should|shall|would|can|will) (?:we|you|i|u) [^.,!?]+|is (?:right|lying|wrong|the liar)))\??$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AsksAtEnd();

    [GeneratedRegex(@"\bif (?:it(?:'?s| is| isn'?t| wasn'?t) (?:not )?)?(?<whom>(?!it\b|its\b|he\b|she\b|they\b|i\b|we\b|you\b|u\b|the\b|some\w*\b|any\w*\b|no\w*\b)\w+(?: \w+)??)(?: (?:is|was|turns out|ends up|flips)(?: to be)?(?: (?:really|actually|not|a|the|an))* (?:good|innocent|clean|village|villager|town|safe|clear|wolf|killer|bad))?,? (?:then )?who(?: else)? (?:is|was|do you|would you|could|should)\b(?![^?]*\b(?:kill|bite|protect|save|vote)\b)[^.?]*\??", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhoIf();

    [GeneratedRegex(@"\b(?:stop (?:voting|pushing|accusing|blaming|attacking)|(?:can|could|should) (?:we|you)(?: all)?(?: please| maybe)? not (?:kill|hang|vote|lynch|accuse)) (?:for |out )?(?!me\b|us\b|and\b|now\b)(?=\w)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex StopVoting();

    /// <summary>"Bram was a wolf, and who defended him? Ada!" is against Ada, but "who killed Bram? Speak!" asks for a name.</summary>
    public static string ToAnswer(string line, Company company) =>
        WhoButHim().Replace(line, him => company.In(him.Groups["whom"].Value).Length > 0 ? $"{him.Groups["whom"].Value} is suspicious" : him.Value);

    [GeneratedRegex(@"\b(?:and |but |so )?(?:guess )?who (?:defended|protected|helped|followed|accused|killed|vot(?:ed|es) (?:for|with|against)|spoke (?:up )?for|stood by|was with|hanged|trusted)\b[^?.!]*\?+ (?:(?:yes|right|exactly|it was|of course)\W+)*(?<whom>\w+(?: \w+)??)[!.]*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhoButHim();

    [GeneratedRegex(@"(?<=\btoday)(?:,| and| then)+ (?:if [^,.!?]*?\b(?:good|innocent|clean|wrong|villager),? )?(?:then )?\w+(?: \w+)?? tomorrow\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Tomorrow();

    [GeneratedRegex(@"(?<=\S \S.*),? or (?:not|what|no)(?=\W*$)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OrNot();

    [GeneratedRegex(@"\b(?:why did )?(?:you|u) (?:just )?(?:said|say|wanted|suspected|accused|told|lean(?:ed)?)\b[^.!?]*?,? (?:but|and)(?: then)?(?: you| u)? (?:just )?voted?(?: for)? (?<whom>\w+(?: \w+)?)(?:[.,!? ]+(?:but |so )?why)?\W*$|^(?<who>\w+(?: \w+)??) (?:kept|keeps|always|only|still) vot(?:ing|ed|es)(?: for)? (?<whom>\w+)\b[^.!?]*[.!?,]+ *(?:so |but |please )?(?:explain|why)(?: \w+)?\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Turned();

    [GeneratedRegex(@"(?<=^|[.!?] )(?<one>(?!i\b|you\b|u\b|we\b)\w+(?: \w+)??) and (?<two>(?!i\b|you\b|u\b|we\b)\w+(?: \w+)??),? (?:(?:both|also|all|just) )*voted (?:for |against )?(?<whom>(?!him\b|her\b|me\b|together\b|with\b)\w+)\b[^.!?]*[.!?,]+ *(?:(?:so|but|and|now) )?(?:why(?: is that| did they)?|how come|explain)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex TheyVoted();

    [GeneratedRegex(@"(?<=^|[.!?] )(?![^.!?]*\b(?:i|we|you|u) (?:\w+ )?voted\b)[^.!?]*\bvoted (?:for |against )?(?:(?:him|her|them|it)\b|(?<whom>\w+(?: \w+)?))(?: too| as well| yesterday| today| again)?[.!,]+ (?:(?:so|but|and|hey) )?(?!(?:that|thats|this|so|tell|explain|wonder|guess|who|i|you|u)\b)(?:(?<who>\w+(?: \w+)?),? why|why,? (?<who>\w+(?: \w+)?))\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex BothVoted();

    [GeneratedRegex(@"^(?!(?:who|i|you|u|we|they|he|she|somebody|someone|anyone)\b)(?<who>\w+(?: \w+)??),? (?:(?:you|u|he|she|just|also|then) )*(?:flipped|switched|changed|moved) (?:(?:his|her|their|your|ur|the) )?votes?\b[^.,!?]*[.,!? ]+(?:but |so )?(?:why|how come|explain)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Switched();

    [GeneratedRegex(@"\b(?:you|u) (?:first )?(?:said|say) (?!(?:you|u|i|we|it|that)\b)\w+(?: (?!yesterday|before)\w+)?,? (?:but |and )?now (?:(?:you|u) (?:say|want|suspect|accuse|(?:vote|voted)(?: for)?) |you're on |it's |its )?(?<whom>\w+(?: \w+)?)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SaysNow();

    [GeneratedRegex(@"(?<=\b(?:let'?s|let us|we (?:should|need to|have to|must|can|could)|you should|just|please|if (?:you|we)) (?:all |now |just )?look )at(?= (?:the (?!wol|kill|zazo)|all|what|our|this|that|it|who|how|every)\w*)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex LooksOver();

    [GeneratedRegex(@"(?<=\bwhy\b[^.!?]*\b(?:me|us)),? (?:(?:and |but )?not|instead of|rather than) (?:for )?\w+(?: \w+)?(?=\W*$)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex RatherThan();

    [GeneratedRegex(@"\bif i(?:'m| am| get| should)? (?:die|dead|killed|gone|bitten|eaten)(?: tonight| tomorrow)?,? (?:then )?(?:please )?(?:check|look at|investigate|watch|vote(?: for)?|hang|blame|remember) ", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex LastWill();

    [GeneratedRegex(@"\b(?:who|what) (?:convinced|told|made|got|persuaded|moved) (?:you|u) (?:to )?vote (?:for |against )?(?!me\b|like\b|that\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Convinced();

    [GeneratedRegex(@"\b(?:what|how) (?:can|could|should|do|must) i (?:\w+ )?(?:to |have to )?(?:do to )?(?:convince|prove (?:it|that|this|myself) to) (?:you|u)(?: all| guys)?\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Convinces();

    [GeneratedRegex(@"\b(?:let'?s|lets|i want to|i'd like to|we should) hear (?:from )?(?:every(?:one|body)|(?:you )?all|each)[^.!,:]*[.!,:]+ (?:and )?(?<who>\w+(?: \w+)?) (?:first|begins?|starts?|goes first)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Begins();

    [GeneratedRegex(@"(?<=\w[.!]+ )(?!(?:so|and|but|ok|hey|guys|wait)\b)(?<who>\w+(?: \w+)?),? did (?:you|u) (?:notice|see|hear)(?: that| it| this)?\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex HasNoticed();

    [GeneratedRegex(@"(?<=\w)[.!,]+ (?:(?:a |just a |is that a )?coincidence|(?:funny|strange|weird|odd|interesting)(?:,? (?:huh|eh|no|right|isn'?t it))?)\?+$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OddlyEnough();

    [GeneratedRegex(@"(?<=[.!?,] )(?:(?:so|and|ok)[ ,]+)?(?:true|correct|is he right|is she right)\?+$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex IsItTrue();

    [GeneratedRegex(@"\bam i (?:right|correct|wrong) (?:that|(?:in|to be) (?:thinking|assuming|saying)(?: that)?|(?:to|if i) (?:think|assume|say)(?: that)?) ", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AmIRight();

    [GeneratedRegex(@" (?:both |each )?(?:claim|say|claimed|said)(?: to be| that they are| they'?re| they are)?(?: the| a)? \w+(?: \w+)?[.!]*$| (?:đều|cùng) (?:tự )?(?:nhận|xưng|nói|bảo)\b[^?]*$|(?:(?:บอก|อ้าง|เคลม)[^?]*ทั้งคู่|ทั้งคู่(?:บอก|อ้าง|เคลม))[^?]*$", RegexOptions.CultureInvariant)]
    public static partial Regex BothClaim();

    [GeneratedRegex(@",? (?:because|since|cause|cuz) (?=(?:i am|i'm it|it'?s me|that'?s me)\W*$)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex BecauseIAm();

    [GeneratedRegex(@"(?<=\bi (?:was|stood|stayed|sat|hid|waited)\b[^.!?]*),? (?:and|but) (?:i )?saw (?:nothing|nobody|no one)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SawNothing();

    [GeneratedRegex(@"(?<=\bboth (?:claim|say|said|are)\b[^.!?]*)[,.]? (?:and |so )?(?:one|either) of (?:them|the two) (?:lies|lied|is (?:lying|fake|a liar|a wolf|bad|evil|the wolf)|must be lying|has to be lying)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OneLies();

    [GeneratedRegex(@"(?<=^(?:(?:so|ok|hey|well|now)\W+)*\w+(?: \w+)?) or (?=\w+(?: \w+)?, (?:(?:what are|what's|whats) your\b|(?:who|what) are you\b|(?:where|what) (?:were|did) you\b|(?:can|could|will|would|did|do|has|have|is|are) (?:one of |either of |any of )you\b))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OrBoth();

    [GeneratedRegex(@"\b(?:saw|see|seen) (?<whom>\w+(?: \w+)?) in (?:my|the) (?:crystal )?ball\b:?(?<you>,? (?:you're|youre|ur|u r)\b)?", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex InBall();

    [GeneratedRegex(@"^(?:(?:and|so|ok|but),? )?(?:what about |how about )?(?:you|u),? (?<who>\w+(?: \w+)?)\?+ (?=(?:what|who|whom|where|why|how|are|do|did|is|can)\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AndYou();

    [GeneratedRegex(@"\b(?:eat|eating|eaten|bite|bit|swallow|hang|hanging|ate)(?= (?:(?:my|your|ur|his|her|their) (?!friend|neighbou?r|partner|buddy|people|family)|some |too much|(?:(?:an?|the|all|two|three|\d+) )?(?:\w+ ){0,2}(?:cakes?|cookies?|biscuits?|bread|pizzas?|sandwich(?:es)?|burgers?|soups?|apples?|bananas?|breakfast|lunch|dinner|supper|pancakes?|fish|meat|eggs?|cheese|chocolate|cand(?:y|ies)|sweets|pies?|noodles|rice|fries|salad|snacks?|food)\b)\w*)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Meal();

    [GeneratedRegex(@"(?<=\S \S.*|\bits \S.*),? (?:because |as |since |cause |cuz )?(?:the|our|a) \w+(?: \w+)? (?:(?:just )?(?:told|said)(?: it)? (?:to )?(?:me|us)|(?:said|says|told me|told us) so)(?: so)?(?=\W*$)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Source();

    [GeneratedRegex(@"\b(?:which(?: one)?|who|whom) of us(?: two| both| 2)? (?<ask>(?:do|would) (?:you|u) (?:believe|trust))(?: more)?\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfUs();

    [GeneratedRegex(@"(?:\b(?:you|u) (?:asked|wanted to know)\b|\w+(?: \w+)? (?:asked|asks) me (?:who|whom|what|if|why)\b)[^.,!?]*[.,!]+\s+(?=\w+ \w)(?!why|so why)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Question();

    [GeneratedRegex(@"^(?!(?:why|who|what|how|when|where|really|me|you|u|ok|so|and|but)\b)(?<whom>\w+(?: \w+)?)\?+ (?:nah|no|nope|never|no way|naa?h+)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Shrug();

    [GeneratedRegex(@"(?<=\S \S+ \S.*[.,]) no\?+$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex IsNot();

    [GeneratedRegex(@"^(?:(?:ok|so|well|lol|haha)\W+)*(?:(?:easy|simple|obvious|obviously)[:,.]+|\d+ ?%(?: sure)?:?) (?:it'?s )?(?=\w+(?: \w+)?(?:\W*$|[.!,]))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Simple();

    [GeneratedRegex(@"(?:let'?s make a deal\W+)?\bi (?:don'?t|won'?t|will not|do not) (?:vote for|accuse|kill|touch) (?:you|u)(?:,? and|,? if|,)? (?:you|u) (?:don'?t|won'?t|do not|will not) (?:vote for|accuse|kill|touch) me\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Truce();

    [GeneratedRegex(@"\b(?:my vote is|i'?m (?:torn|stuck|undecided)) between (?<one>\w+(?: \w+)?) and (?<other>\w+(?: \w+)?)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Between();

    [GeneratedRegex(@"(?<=^\w+(?: \w+)?),? (?:just )?yes or no\W+(?=\w)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex YesOrNo();

    [GeneratedRegex(@"(?<=^|[.!?] )(?:(?:so |hey |ok )?(?:(?:you|u) know what|know what|guess what|(?:can|may) i ask (?:you |u )?(?:something|sth|a question)|(?:quick |one |last )?question|what are (?:you|u|we)(?: all| guys)? waiting for|no|nobody|no one|nothing|seriously|really)|(?<me>why (?:would|should) i (?:lie|do (?:that|this|it))))[?:]+ (?=\w)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Rhetorical();

    [GeneratedRegex(@"(?<=^|[.!] )(?!(?:why|who|what|how|when|where|really|me|you|u|ok|so|and|but)\b)(?<whom>\w+(?: \w+)?)\?+ (?:hm+ )?(?:nah|no|nope),? (?=\w)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Instead();

    [GeneratedRegex(@"(?<=^(?:\W|\b(?:so|ok|and|but|then|well|now)\b)*(?:who|which(?: one)?)) of (?:you|u)(?: (?:two|three|four|both|all|guys|2|3|4))?(?= (?:is|was|did|has|'s)\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfYou();

    [GeneratedRegex(@"^(?!(?:so|but|and|ok|okay|wait|hey|what|how|why|well|guys|lol|oh|hm+)\b)\w+(?: \w+)? (?=(?:is|was) (?:that|this|it) (?:really )?true\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex IsThatTrue();

    [GeneratedRegex(@",? (?:please )?(?:join|help|follow) (?:me|us)(?: please| today| now)?(?:(?:\W+| and | in | to )(?:let's |lets |we )?(?:vote|voting)(?: out| for| on)?| on| against) (?=\w)(?!with\b|for\b|together\b|now\b|today\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex JoinMe();

    [GeneratedRegex(@"\b(?:you|u) (?:never|didn't|didnt|did not) (?:even )?(?:bite|bit|attack(?:ed)?|kill(?:ed)?|eat|ate|hunt(?:ed)?|target(?:ed)?) me[.,!? ]+(?:but )?why(?: not)?\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex NeverBitten();

    /// <summary>The same without what only tells who somebody is, as in "Ada suspects Bram, who found a wolf".</summary>
    public static string WithoutRelative(string line, Vocabulary words, Company company)
    {
        foreach (var named in company.In(line).Reverse())
            if (Relative().Match(line, named.End, line.Length - named.End) is { Success: true } relative && line[(line[..named.At].LastIndexOfAny(['.', '!', '?']) + 1)..named.At].TrimStart() is var before && !before.EndsWith(", ", StringComparison.Ordinal) && !words.HasOnly(before.ToLowerInvariant(), "Lead", "Hello", "Filler"))
                line = line.Remove(relative.Index, relative.Length);
        return line;
    }

    [GeneratedRegex(@"\G,? who (?:(?:has|had|\w+ly|just|also) )*(?:(?:found|saw|saved|looked|checked|defended|protected|never|always|only|keeps)\b[^.,!?]*(?=[.,!]|$)|(?:is|was|voted|accused|said|says|claims|claimed|killed|died|lied)\b[^.,!?]*(?=[.,!]+ \w))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Relative();

    /// <summary>Players call a killer whom a look has shown red, and the others green, and leave "is" out where they sum up: "Bram good, Ada bad".</summary>
    public static string WithoutColours(string line, Company company)
    {
        var named = company.In(line);
        foreach (var seen in named.Reverse())
            line = line[..seen.End] + Colour().Replace(named.Length > 1 ? Briefly().Replace(line[seen.End..], " is ") : line[seen.End..], static colour => colour.Groups["red"].Success ? " is a wolf" : " is innocent");
        return line;
    }

    [GeneratedRegex(@"^(?: ?[:=-])? (?=(?:good|bad|evil|innocent|clean|clear|safe|sus|suspicious|harmless|guilty|wolf)(?:\W*$|[,.!;] ))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Briefly();

    [GeneratedRegex(@"^(?: is| was| came(?: up| back)?| turned|:| =)? (?:(?<red>red)|green)(?=\W*$|[,.!]| vote\b| so\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Colour();

    /// <summary>"Bram Ada Tib are bad" names three, as "Bram and Ada and Tib are bad" does.</summary>
    public static string ToList(string line, Company company)
    {
        var named = company.In(line);
        var isList = named.Length > 1 && AreAll().IsMatch(line[named[^1].End..]);
        for (var at = named.Length - 1; isList && at > 0 && string.IsNullOrWhiteSpace(line[named[at - 1].End..named[at].At]); at--)
            line = $"{line[..named[at - 1].End]} and {line[named[at].At..]}";
        return line;
    }

    [GeneratedRegex(@"^ (?:are|were|both|all)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AreAll();

    /// <summary>"I believe Bram, Ada lies" and "not Bram, Ada" are one sentence about each.</summary>
    public static string Apart(string line, Company company)
    {
        Named[] named = company.In(line);
        for (var at = named.Length - 1; at > 0; at--)
            if (line[named[at - 1].End..named[at].At].Trim() == "," && (OnlyNot().IsMatch(line[..named[at - 1].At]) || (Believes().IsMatch(line[..named[at - 1].At]) && Verdict().IsMatch(line[named[at].End..]))))
                line = $"{line[..named[at - 1].End]}. {line[named[at].At..]}";
        return line;
    }

    [GeneratedRegex(@"\bi (?:do |really )?(?:believe|trust) (?:in )?$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Believes();

    [GeneratedRegex(@"^\W*(?:(?:no|nah|wait|ok|hm+|maybe|but|well|actually)\W+)*not $", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyNot();

    [GeneratedRegex(@"^ (?:lie[sd]?|is|was|isn't|did|has|looks?|sounds?|seems)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Verdict();

    /// <summary>"Ask Bram where he was last night" asks him: "Bram, where were you last night?"</summary>
    public static string ToAsked(string line, Company company)
    {
        if (company.In(line) is not [var asked, ..] || !AskHim().IsMatch(line[..asked.At]) || !AskWhat().IsMatch(line[asked.End..]))
            return line;
        var question = About().Replace(line[asked.End..].Trim(Marks.ToCharArray()), "what do you think of ");
        question = If().Replace(HeIs().Replace(question, static he => he.Groups["verb"].Value.ToLowerInvariant() switch
        {
            "is" or "are" or "s" => "are you",
            "was" or "were" => "were you",
            "did" => "did you",
            _ => "you",
        }), "");
        return question.Length > 0 ? $"{line[asked.At..asked.End]}, {question.TrimEnd('?')}?" : $"{line[asked.At..asked.End]}?";
    }

    /// <summary>"Bram, use your poison on Ada now!" asks him what "Bram, will you poison Ada tonight?" does.</summary>
    public static string ToWish(string line, Company company) =>
        company.In(line) is [var called, var other, ..] && line[..called.At].Trim().Length == 0 && Orders().Match(line[called.End..other.At]) is { Success: true } order
            ? $"{line[called.At..called.End]}, will you {(order.Groups["verb"].Success ? order.Groups["verb"].Value : "poison")} {line[other.At..other.End]} tonight?{AfterOrder().Replace(line[other.End..], "")}" : line;

    [GeneratedRegex(@"^[ ,!:]+(?:(?:please|pls|now|then|just|go and|so|ok|you (?:should|must|have to|could)|come on)[ ,]+)*(?:(?:use|throw|spend|waste) (?:the|your|that)(?: last)? poison (?:on|at|against|for)|give (?:the|your) poison to|(?<verb>poison|protect|guard)) $", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Orders();

    /// <summary>What only says again whom he shall choose, or when.</summary>
    [GeneratedRegex(@"^(?:[ ,]*(?:\d+|now|tonight|today|this evening|at once|please|pls|then))*\W*", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AfterOrder();

    [GeneratedRegex(@"^\W*(?:(?:ok|so|hey|guys|please|just|maybe|lets|let's|someone|somebody|anyone|everyone|can|could|should|you|we|i'd|i would)\W+)*ask $", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AskHim();

    [GeneratedRegex(@"^\W*(?:$|(?:who|whom|what|where|why|how|when|which|if|whether|about)\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AskWhat();

    [GeneratedRegex(@"^about (?=\w)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex About();

    [GeneratedRegex(@"^(?:if|whether) ", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex If();

    [GeneratedRegex(@"\b(?:he|she|they)(?:'?(?<verb>s)\b| (?<verb>is|are|was|were|did)\b|\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex HeIs();

    /// <summary>Who is called at the beginning, as in "hi Petra! Do you trust me?" and "welcome to our village, Petra! Who is it?"; -1 for nobody.</summary>
    public static int Called(string line, Vocabulary words, Company company) =>
        company.In(line) is [var called, ..] && line[called.End..].TrimStart() is [',' or '!' or ':', ..] and [var mark, ..] && (words.HasOnly(line[..called.At].ToLowerInvariant(), "Lead", "Hello") || (mark == '!' && line[..called.At].TrimEnd().EndsWith(','))) ? called.Seat : -1;

    /// <summary>To whom a line speaks at its beginning, as in "Petra you look happy. Do you trust Bram?" and "ok Petra let's do it, but who is next?"; -1 for nobody.</summary>
    public static int SpokenTo(string line, Vocabulary words, Company company) =>
        company.In(line) is [var called, ..] && words.HasOnly(YesNo().Replace(line[..called.At].ToLowerInvariant(), ""), "Lead", "Hello") && SpeaksOn().IsMatch(line[called.End..]) ? called.Seat : -1;

    [GeneratedRegex(@"^\W*(?:no|yes|yeah|yep|nah|sure|true|right)\b", RegexOptions.CultureInvariant)]
    private static partial Regex YesNo();

    [GeneratedRegex(@"^ (?:(?:are|did|do|can|could|will|would|have) (?:you|u)|what|what's|whats|who|why|how|where|you|u|your|ur|i|i'm|im|we|let's|lets|please|pls|be|just|tell|talk|speak|say|answer|explain|admit|help|go|keep|thanks|thank|thx|ty|sorry|nice|good|great|well|haha|lol|ok|okay|come on|don't|dont|stop|relax|calm|listen|look|hurry|wake|wait|yes|no|hi|hey|hello)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SpeaksOn();

    /// <summary>Whether somebody is called after another one, as in "Bram, vote with me? Petra, who are you?"</summary>
    public static bool IsCalledLater(string line, int seat, Vocabulary words, Company company) => seat >= 0 && Sentence().Split(line).Skip(1).Any(sentence => Called(sentence, words, company) == seat);

    /// <summary>Who shall vote for somebody, as in "Petra vote Bram with me" and "Wen and Petra, vote for Bram"; -1 for nobody in particular.</summary>
    public static int Urged(string line, Company company) =>
        company.In(line) is [{ At: 0 }, _, ..] named && named[..^1].FirstOrDefault(called => Urges().IsMatch(line[called.End..]) && OnlyAnd().IsMatch(company.Without(line[..called.At])), new Named(-1, 0, 0)) is { Seat: >= 0 } urged ? urged.Seat : -1;

    /// <summary>"Bram (2)" and "Bram, 2" name one player once.</summary>
    public static string WithoutOwnNumber(string line, Company company) => company.In(line).Reverse().Aggregate(line, static (rest, named) =>
        OwnNumber().Match(rest, named.End) is { Success: true } number && number.Groups["seat"].Value == $"{named.Seat + 1}" ? rest.Remove(number.Index, number.Length) : rest);

    [GeneratedRegex(@"\G(?: ?\((?<seat>\d+)\)|,? (?<seat>\d+)(?=\W*$))", RegexOptions.CultureInvariant)]
    private static partial Regex OwnNumber();

    /// <summary>"Bram voted against Ada and Petra, so it's probably not them" speaks for Ada and Petra.</summary>
    public static string ToCleared(string line, Company company) => NotThem().Replace(line, cleared =>
        new[] { cleared.Groups["whom"].Value, cleared.Groups["who"].Value }.FirstOrDefault(group => company.In(group).Length > 1) is { } them ? $"{them} are innocent" : cleared.Value);

    [GeneratedRegex(@"(?<=^|[.!?] )(?<who>[^.!?,]+?) (?:voted(?: for| against)?|accused|suspected|attacked|blamed|went after) (?<whom>[^.!?]+?),? (?:and )?so (?:i (?:think|guess) )?(?:it(?:'?s| is)|they(?:'?re| are))(?: probably| maybe| surely| likely| certainly)? (?:not (?:them|those two|either of them)|good|innocent|clean|fine)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex NotThem();

    /// <summary>"Yes, Bram. Ada, Petra, please join us" asks both of them to vote for Bram.</summary>
    public static string ToJoined(string line, Company company) =>
        Joining().Match(line) is { Success: true } join && company.In(join.Groups["called"].Value).Length > 0 && OnlyAnd().IsMatch(company.Without(join.Groups["called"].Value.ToLowerInvariant()))
            && company.In(line[..join.Index]) is [var target] && OnlyYes().IsMatch(company.Without(line[..join.Index].ToLowerInvariant())) ? $"{join.Groups["called"].Value}, vote for {line[target.At..target.End]}" : line;

    [GeneratedRegex(@"(?<=[.!:] )(?<called>[^.!?:]+?),? (?:(?:please|pls|now|come|and|you|can|will|could) )*join (?:me|us)\b[^.!?]{0,10}\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Joining();

    [GeneratedRegex(@"^(?:\W|\b(?:\d+|yes|yeah|yep|ok|okay|right|exactly|so|then|on|for|now|today|it'?s)\b)*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyYes();

    /// <summary>"Who is the Medium? Ada or Petra?" asks both of them for their cards.</summary>
    public static string ToHolders(string line, Vocabulary words, Company company) =>
        WhoHolds().Match(line) is { Success: true } holder && Clause.IsOfVillage(words.RoleIn(holder.Groups["card"].Value.ToLowerInvariant())) && company.In(holder.Groups["whom"].Value) is [{ At: 0 } one, var other]
            && holder.Groups["whom"].Value[one.End..other.At].Trim(' ', ',') == "or" && other.End == holder.Groups["whom"].Length
            ? $"{line[..holder.Index]}{holder.Groups["whom"].Value[..one.End]}, {holder.Groups["whom"].Value[other.At..]}, are you the {holder.Groups["card"].Value}?" : line;

    [GeneratedRegex(@"\bwho(?:'?s| is) (?:the |our )?(?<card>\w+(?: \w+)?)\?+ (?:is it |maybe )?(?<whom>[^.!?]+)\?+\s*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhoHolds();

    /// <summary>"Vote for Bram with me and Petra" is against Bram, and not about Petra.</summary>
    public static string WithoutAllies(string line, Company company)
    {
        var named = company.In(line);
        var first = Array.FindIndex(named, ally => AndWithMe().IsMatch(line[..ally.At]));
        if (first < 0)
            return line;
        var last = first;
        while (last + 1 < named.Length && OnlyAnd().IsMatch(line[named[last].End..named[last + 1].At]))
            last++;
        return AndWithMe().Replace(line[..named[first].At], "") + line[named[last].End..];
    }

    /// <summary>"Bram, Ada: all on Tib now" speaks to the first two, and only of Tib. "Bram, Ada: vote Tib" wants to hear from the last one whether he will.</summary>
    public static string WithoutSummoned(string line, Company company) => Summons().Replace(line, summons =>
        !OnlyAnd().IsMatch(company.Without(summons.Groups["whom"].Value.ToLowerInvariant())) || company.In(line[(summons.Index + summons.Length)..]) is not [{ At: 0 }, ..] ? summons.Value
        : summons.Groups["call"].Value is var call && call.StartsWith("vote", StringComparison.OrdinalIgnoreCase) && company.In(summons.Groups["whom"].Value) is [.., var last] ? $"{company.NameOf(last.Seat)}, {call}" : call);

    [GeneratedRegex(@"(?<=^|[.!?] )(?<whom>[^.!?:]+): *(?<call>(?:(?:please|pls|now|today|ok|so|you|we|should|must|all|both|everybody|everyone|let'?s) )*(?:(?:votes?|go|stay|switch|hang|lynch|get)(?: (?:for|on|with|to|out))?|on|against) )", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Summons();

    [GeneratedRegex(@"(?<=\bvot(?:e|ing)\b.* with (?:me|us)),? (?:and|&) $", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AndWithMe();

    [GeneratedRegex(@"^(?:\W|\band\b)*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyAnd();

    [GeneratedRegex(@"^,? (?:please |pls |now |just |can you |could you |will you |would you |lets |let's |shall we |should we |we should )*(?:vote|switch (?:your vote )?to|change (?:your vote )?to)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Urges();

    /// <summary>Who is called at the end, as in "you said Ada is good, Bram"; -1 for nobody.</summary>
    public static int CalledLast(string line, Company company) =>
        company.In(line) is [.., var last] && !line[last.End..].Any(char.IsLetterOrDigit) && line[..last.At].TrimEnd() is [.., ','] before && before.Contains(' ') ? last.Seat : -1;

    /// <summary>"Bram, Ada, are you two villagers?" asks each of them what "Bram, are you a villager?" asks him; null when there aren't two who are called.</summary>
    public static (string Text, int First, int Second, bool IsAsked)? ToTwo(string line, Vocabulary words, Company company)
    {
        if (Group(line, words, company, evenWithoutAnd: true) is not [var first, var second, ..] group)
            return null;
        var start = line[..first.At].LastIndexOfAny(['.', '!', '?']) + 1;
        var (before, after) = (line[start..first.At].Trim(), line[group[^1].End..].TrimStart());
        var name = $"{line[..start]} {line[first.At..first.End]}".TrimStart();

        // "why are you so quiet, Bram and Ada?", "what is your role Bram and Ada?"
        if ((before.EndsWith(',') || words.Ends(before.ToLowerInvariant(), "Before")) && after is ['?', ..] && !company.IsNamedIn(before) && words.Has(before.ToLowerInvariant(), "You"))
            return ($"{name}, {ToOne().Replace(before.TrimEnd(','), "")}?", first.Seat, second.Seat, true);
        if (!words.HasOnly(before.ToLowerInvariant(), "Lead", "Hello"))
            return null;
        var isSetApart = after is [',' or '!' or ':', ..];
        var rest = after.TrimStart(Marks.ToCharArray());

        // "Petra, Wen: one of you lies. Bram, who is it?" asks Bram
        if (Sentence().Split(rest).Any(sentence => Called(sentence, words, company) >= 0))
            return null;
        var isAsked = words.Has(rest.ToLowerInvariant(), "You") && (AsksYou().IsMatch(rest) || (isSetApart && rest.Contains('?')));

        // "Petra, Wen, vote for Bram!"
        isAsked |= isSetApart && VoteFor().IsMatch(rest);
        return isAsked || (isSetApart && rest.Any(char.IsLetter) && company.In(rest).Length == 0) ? ($"{name}, {ToOne().Replace(rest, "")}", first.Seat, second.Seat, isAsked) : null;
    }

    [GeneratedRegex(@"^(?:please )?vote for \w", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex VoteFor();

    /// <summary>"Bram and Ada both claim Seer. Petra, who do you believe?" lets her choose one of the two.</summary>
    public static string ToChoice(string line, Company company)
    {
        // "Bram or Ada. Who would you pick?"
        if (WhoToPick().Match(line) is { Success: true } pick && company.In(line[..pick.Index]) is [var first, var second] && line[first.End..second.At].Trim() == "or")
            return $"{pick.Value.TrimEnd('?', ' ')}, {line[first.At..first.End]} or {line[second.At..second.End]}?";
        if (Sentence().Split(line) is not [_, .., var question] || !WhoOfThem().IsMatch(question) || company.In(question).Length > 1)
            return line;
        var asked = company.In(question).FirstOrDefault(new Named(-1, 0, 0)).Seat;

        Named[] named = [.. company.In(line[..^question.Length]).Where(named => named.Seat != asked)];

        // "Bram, don't fall for Ada. Who do you believe?" is asked of Bram
        // and "Bram and Ada, you are so quiet. Who do you believe?" of both
        return named is [{ At: 0 } called, var next] && ((line[called.End..].StartsWith(',') && line[called.End..next.At].Any(char.IsLetter)) || YouAre().IsMatch(line[next.End..])) ? line
            : named is [var one, var other]
            ? $"{line.TrimEnd('?', ' ')}, {line[one.At..one.End]} or {line[other.At..other.End]}?" : line;
    }

    [GeneratedRegex(@"^,? (?:you|u)(?:'re| are| were|'ve| haven't| have)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex YouAre();

    [GeneratedRegex(@"(?<=[.!?] )(?:who|whom|which one) (?:would|do|should) (?:you|u|we|i) (?:pick|choose|take|prefer|vote(?: for)?)\?*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhoToPick();

    [GeneratedRegex(@"(?<=[.!?])\s+")]
    public static partial Regex Sentence();

    [GeneratedRegex(@"\b(?:who|whom|which(?: one| of them)?) (?:(?:do|would|should|shall|can) (?:you|u|we|i) (?:believe|trust)|is (?:lying|right|real|fake|the (?:liar|real one|fake one|fake)|telling the truth)|lies|lied)(?: more| now| then)?\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhoOfThem();

    /// <summary>"Bram and Ada are not wolves" says of both what "Bram is not wolf" says of him; null when nobody is named along with another one.</summary>
    public static (string Text, Named[] Others)? OfOne(string text, Vocabulary words, Company company)
    {
        if (text.Contains('?') || BothClaim().IsMatch(text) || words.Has(text, "SameSide") || words.Has(text, "OtherSides") || words.Has(text, "EachOther"))
            return null;
        text = Neither().Replace(text, static neither => $"{neither.Groups["names"].Value.Replace(" nor ", " and ")} {neither.Groups["verb"].Value} not");
        var group = Group(text, words, company);
        if (group.Length == 0)
            return null;

        // "Petra and I are villagers"
        var end = group[^1].End;
        if (group.Length == 1)
            end = text.IndexOf(' ', text.IndexOf(' ', end + 1) + 1) is > 0 and var blank ? blank : text.Length;
        return (text[..group[0].End] + Plural().Replace(text[end..], static word => word.Value switch
        {
            "are" => "is",
            "were" => "was",
            "wolves" => "wolf",
            "both" or "all" => "",
            ['a', 'r', 'e', .. var not] => "is" + not,
            _ => word.Value[..^1],
        }), group[1..]);
    }

    /// <summary>Players who are named together; one alone when he is named together with the speaker.</summary>
    private static Named[] Group(string text, Vocabulary words, Company company, bool evenWithoutAnd = false)
    {
        var named = company.In(text);
        for (var first = 0; first < named.Length; first++)
        {
            var last = first;
            while (last + 1 < named.Length && text[named[last].End..named[last + 1].At].Trim() is var between && (between == "," || (evenWithoutAnd && between.Length == 0) || IsAnd(between)))
                last++;

            // in "Petra and Wen, Bram lies" the third one stands apart
            while (last > first && !evenWithoutAnd && !IsAnd(text[named[last - 1].End..named[last].At].Trim()))
                last--;
            if (last > first)
                return named[first..(last + 1)];
            if (last == first && text[named[first].End..].TrimStart() is var after && words.Opening(after.ToLowerInvariant(), "And") is > 0 and var and && MeAre().IsMatch(after[and..]))
                return [named[first]];
        }

        return [];

        bool IsAnd(string between) => between == "+" || (between.TrimStart(',', ' ').ToLowerInvariant() is { Length: > 0 } word && words.Opening(word, "And") == word.Length);
    }

    /// <summary>The same without an "oh, wait" or a greeting before it.</summary>
    public static string WithoutLead(string line, Vocabulary words, bool greets = false)
    {
        while (line.ToLowerInvariant() is var text && Math.Max(Math.Max(words.Opening(text, "Lead"), words.Opening(text, "Everybody")), greets ? words.Opening(text, "Hello") : 0) is > 0 and var lead && lead < line.Length)
            line = line[lead..].TrimStart(Marks.ToCharArray());
        return line;
    }

    [GeneratedRegex(@"^(?:(?:so|and|ok|but),? )?(?:(?:why|what|where|who|whom|how|when|which)|(?:are|were|did|do|have|can|could|will|would) (?:you|u|both)|(?:please |pls )?tell (?:me|us) (?:your|ur|who|what))\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AsksYou();

    /// <summary>What only fits several: "you two", "both of you", "villagers".</summary>
    [GeneratedRegex(@"(?<=\b(?:you|u)) (?:two|2|both|guys|all)\b|\b(?:both|each|all|either|one|any) of (?=you\b)|(?<=\byou\b.*\b(?:villager|killer|liar|monster|zazovuda))s\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    public static partial Regex ToOne();

    [GeneratedRegex(@"\b(?:neither|both) (?<names>.{2,60}? nor .{2,30}?) (?<verb>is|are|was|were|has|have|did)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Neither();

    [GeneratedRegex(@"\b(?:are|aren't|arent|were|wolves|both|all|(?:villager|killer|liar|monster|zazovuda|friend)s)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Plural();

    [GeneratedRegex(@"^ (?:i|me) (?:are|am|were|aren't|arent)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex MeAre();
}
