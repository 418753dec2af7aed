using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>Says the same in fewer words, so that whoever is only called, or named along with somebody, doesn't get in the way.</summary>
internal static partial class Wording
{
    private const string Marks = " ,!:.";

    /// <summary>Thai keyboards have digits of their own.</summary>
    public static string InPlainDigits(string line) => Digit().Replace(line, static digit => $"{CharUnicodeInfo.GetDecimalDigitValue(digit.Value[0])}");

    [GeneratedRegex(@"[\d-[0-9]]")]
    private static partial Regex Digit();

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
        var lead = Led().Match(line);
        var own = line[(lead.Index + lead.Length)..];
        if (!lead.Success || company.In(lead.Value) is not [var led, ..] || company.In(own.Split('.', '!')[0]) is not [var suspect, ..] || suspect.Seat == led.Seat)
            return line;

        // "Petra knows something. Bram it is"
        return line[..lead.Index] + (IsHe().IsMatch(own[suspect.End..]) || OnlyThen().IsMatch(own[..suspect.At]) ? $"I vote for {own[suspect.At..suspect.End]}" : own);
    }

    [GeneratedRegex(@"^ (?:it is|then)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex IsHe();

    [GeneratedRegex(@"^(?:(?:fine|ok|okay|alright|so|then)\W+)+$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyThen();

    /// <summary>That somebody else is sure, or whom he names, before the own vote.</summary>
    [GeneratedRegex(@"(?<=^|[.!] )(?:(?:because|since|as|if|ok|so|well|but|and|now|the)\W+)*(?:\w+(?: \w+)??, (?:you|u)|(?!(?:i|i'm|im|we|you|u|nobody|no|did|do|does|is|are|was|who|why|what|how)\b)\w+(?: (?!i\b|you\b|did\b)\w+){0,3}?) (?:(?:is|are|was|were|sounds?|seems?|looks?)(?: (?:so|very|pretty|quite|really|absolutely|too|\w+ly))* (?:sure|certain|convinced|positive|confident|convincing)|convinced (?:me|us)|(?:says?|said|thinks?|thought|believes?|told (?:me|us)|suspects?|accuses?|accused|wants?|agrees?|(?:seems? to )?knows?|vote[sd]?)\b)(?:(?!\bi(?:'?m)?\b)[^.!?])*?(?:[,.!]+|,? (?:and|so|therefore|then|that'?s why)\b|(?= (?:i|let'?s|we) vote\b))+(?: (?:and|so|therefore|then|that'?s why)\b)* (?=(?:(?:i|i'?ll|i'?d|we|let'?s|lets|i'?m|so) )*(?:(?:also|will|all|should|have to|must|now|too) )*(?:vot(?:e|ing)|go(?:ing)? with|say|hang|suspect|pick|choose)\b|(?:(?:fine|ok|okay|alright|so|then)\W+)+\w+(?: \w+)?\W*$|\w+(?: \w+)?? (?:it is|then)\W*$)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Led();

    [GeneratedRegex(@",? (?:because|bc|cuz|coz|becuz|for (?:being|lying|voting|acting)|(?:just )?look how (?:he|she|they))\b|(?<=\b(?:it'?s|it (?:is|was)|suspect|blame|vote(?: for)?) [\w']+(?: [\w']+)?),? (?:just )?look at (?:that|those|this|his|her|their) \w+\b(?! tonight)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Reason();

    [GeneratedRegex(@"\b(?:who|whom|what|why|how|is it|do you|did you|are you)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Asked();

    /// <summary>"I saw him howl" tells of no card.</summary>
    [GeneratedRegex(@"\bi (?:just |also |clearly )?(?:saw|noticed|heard|watched) (?:him|her|them|it) (?:\w{2,}ing|howl|wink|smile|laugh|lie|sneak|run|leave|eat|bite|kill|whisper|hide|go|come|vote|change|shake|sweat|cry|follow)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    public static partial Regex HasSeenDeed();

    [GeneratedRegex(@" (?:both |each )?(?:claim|say|claimed|said)(?: to be| that they are| they'?re| they are)?(?: the| a)? \w+(?: \w+)?[.!]*$| (?:đều|cùng) (?:tự )?(?:nhận|xưng|nói|bảo)\b[^?]*$|(?:(?:บอก|อ้าง|เคลม)[^?]*ทั้งคู่|ทั้งคู่(?:บอก|อ้าง|เคลม))[^?]*$", RegexOptions.CultureInvariant)]
    public static partial Regex BothClaim();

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

    /// <summary>Who is called at the beginning, as in "hi Petra! Do you trust me?" and "welcome to our village, Petra! Who is it?"; -1 for nobody.</summary>
    public static int Called(string line, Vocabulary words, Company company) =>
        company.In(line) is [var called, ..] && line[called.End..].TrimStart() is [',' or '!' or ':', ..] and [var mark, ..] && (words.HasOnly(line[..called.At].ToLowerInvariant(), "Lead", "Hello") || (mark == '!' && line[..called.At].TrimEnd().EndsWith(','))) ? called.Seat : -1;

    /// <summary>Who is told something about another one, as in "Petra, Bram is a wolf"; -1 for nobody, as in "Petra, Bram and Wen are wolves".</summary>
    public static int Told(string line, Vocabulary words, Company company) =>
        Called(line, words, company) is >= 0 and var called && company.In(line) is [var first, var second, ..] && (line[first.End..second.At].Any(char.IsLetter) || IsOne().IsMatch(line[second.End..])) ? called : -1;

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

    /// <summary>Where a text tells that somebody else has looked, as "Gus was the Seer and saw that Bram is a wolf" and "Bram is a wolf, Gus saw it" do; null when it was the speaker.</summary>
    public static Word? LookOfAnother(string text, Vocabulary words, Company company)
    {
        if (Wonders().IsMatch(text) || words.FindAll(text, "Looked").Where(static look => !Bids().IsMatch(look.Text)).Select(static look => (Word?)look).FirstOrDefault() is not { } look)
            return null;
        var (before, after) = (text[..look.At], text[look.End..]);
        var subject = company.Mentions(before).Select(static named => named.End).Concat(words.FindAll(before, "Pronoun").Select(static he => he.End))
            .Concat(words.Has(before, "IHave") ? [] : words.FindRoles(before).Select(static card => card.Name.End)).DefaultIfEmpty(-1).Max();

        // "Bram, checked Ada" and "Ada I checked" tell of an own look, and so does "Ada soi rồi", who was looked at herself
        return subject >= 0 && !before[subject..].Contains(',') && !words.Has(before[subject..], "IHave") && !words.Has(before[subject..], "You") && (company.In(after).Length > 0 || It().IsMatch(after)) ? look : null;
    }

    [GeneratedRegex(@"\?|\bchưa\b|ไหม|มั้ย", RegexOptions.CultureInvariant)]
    private static partial Regex Wonders();

    [GeneratedRegex("^(?:check|look at)$", RegexOptions.CultureInvariant)]
    private static partial Regex Bids();

    [GeneratedRegex(@"^ (?:at )?(?:it|that|this|him|her|them|you|u|me|us|mình|bạn)\b", RegexOptions.CultureInvariant)]
    private static partial Regex It();

    /// <summary>"Bram (2)" and "Bram, 2" name one player once.</summary>
    public static string WithoutOwnNumber(string line, Company company) => company.In(line).Reverse().Aggregate(line, static (rest, named) =>
        OwnNumber().Match(rest, named.End) is { Success: true } number && number.Groups["seat"].Value == $"{named.Seat + 1}" ? rest.Remove(number.Index, number.Length) : rest);

    [GeneratedRegex(@"\G(?: ?\((?<seat>\d+)\)|,? (?<seat>\d+)(?=\W*$))", RegexOptions.CultureInvariant)]
    private static partial Regex OwnNumber();

    [GeneratedRegex(@"^(?:\W|\band\b)*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyAnd();

    [GeneratedRegex(@"^,? (?:please |pls |now |just |can you |could you |will you |would you |lets |let's |shall we |should we |we should )*(?:vote|switch (?:your vote )?to|change (?:your vote )?to)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Urges();

    /// <summary>Who is called at the end, as in "you said Ada is good, Bram"; -1 for nobody.</summary>
    public static int CalledLast(string line, Company company) =>
        company.In(line) is [.., var last] && !line[last.End..].Any(char.IsLetterOrDigit) && line[..last.At].TrimEnd() is [.., ','] before && before.Contains(' ') ? last.Seat : -1;

    /// <summary>
    /// Who of several is called together, and what stands before and behind their names: "Bram, Ada and Tib: vote for Mira" says to
    /// each of them "Bram, vote for Mira". Null when nobody is, as in "Bram, Ada and Tib are wolves".
    /// </summary>
    public static (string Before, int[] Called, string After)? ToSeveral(string line, Vocabulary words, Company company)
    {
        line = WithoutOwnNumber(line, company);
        var named = company.In(line);
        for (int first = 0, last; first < named.Length; first = last + 1)
        {
            // in "Bram, Ada and Tib, Mira lies" the last one stands apart
            last = first;
            while (last + 1 < named.Length && Between(last) is var join && (join is "" or "," || (join == "!" && line[named[last + 1].End..].StartsWith('!')) || IsAnd(join, words)) && !(join == "," && last > first && IsAnd(Between(last - 1), words)))
                last++;
            var start = line[..named[first].At].LastIndexOfAny(['.', '!', '?']) + 1;
            var (before, after) = (line[start..named[first].At].Trim(), line[named[last].End..]);

            // "shall we vote for Mira, Bram, Ada and Tib?" is about one of them
            if (last - first > 2 && Between(first) == "," && VotesFor().IsMatch(before) && !after.Any(char.IsLetter))
                return (line[..named[first].End] + ", ", Seats(first + 1, last), after);
            if (words.HasOnly(before.ToLowerInvariant(), "Lead", "Hello", "Everybody"))
            {
                // and so does "Bram, Ada, Tib, Mira is a wolf"
                var isApart = Between(last - 1) == "," && IsOne().IsMatch(after);
                var end = isApart ? last - 1 : last;
                var said = isApart ? line[named[last].At..] : CallsOut().Replace(after, "").TrimStart();
                if (end - first > 0 && (isApart || CallsOut().IsMatch(after) || SpeaksToAll().IsMatch(after)) && IsSaidTo(said.Split('.', ',', '!', ';')[0])

                    // "Petra, Wen: one of you lies. Bram, who is it?" asks Bram
                    && !Sentence().Split(said).Skip(1).Any(sentence => Called(sentence, words, company) >= 0))
                    return (line[..named[first].At], Seats(first, end), ", " + ToOne().Replace(said, ""));
            }
            else if (last - first > 0 && !after.Split('.', '!', '?')[0].Any(char.IsLetter) && words.Has(before.ToLowerInvariant(), "You") is var saysYou
                && (before.EndsWith(',') ? saysYou || !Enumerates().IsMatch(before) : saysYou && words.Ends(before.ToLowerInvariant(), "Before")) && IsSaidTo(before))
                return (line[..named[first].At].TrimEnd(' ', ',') + ", ", Seats(first, last), after);
        }

        return null;

        string Between(int at) => at < 0 ? "" : line[named[at].End..named[at + 1].At].Trim();
        int[] Seats(int from, int to) => [.. named[from..(to + 1)].Select(static called => called.Seat)];

        // "Bram, Ada, Tib: all wolves" only judges them
        bool IsSaidTo(string said) => said.ToLowerInvariant() is var text && text.Any(char.IsLetter) && (words.Has(text, "You")
            || (!Them().IsMatch(text) && (company.In(text).Length > 0 || words.Has(text, "Me") || words.Has(text, "Who") || words.Begins(text, "Hello") || !(text.Contains("wolves") || words.Has(text, "Evil") || words.Has(text, "Doubt") || words.Has(text, "Trust")))));
    }

    /// <summary>Behind the names of those who are called.</summary>
    [GeneratedRegex(@"^\s*(?:(?:ơi|oi|à|nè)(?!\w)\W*|[,:!]+|-+ |\?+ (?=[^.!?]*\b(?:you|u)\b))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex CallsOut();

    /// <summary>What is said to several, and not of them, also without a mark between.</summary>
    [GeneratedRegex(@"^\s*(?:(?:please|pls|can|could|will|would|do|did|are|were|have) (?:you|u|we)\b|(?:shall|should) we\b|let'?s\b|(?:you|u)(?:'?re| are| r)? (?:two|both|guys|all)\b|(?:your|ur|any|thoughts)\b|i(?:'?m)?\b(?! lặng)|we\b|(?:please|pls|listen|help|tell)\b|(?:who|whom|what|why|how|where|which)\b|vote (?!for me\b|against\b)(?![^.!?]*\b(?:hôm qua|hôm trước|yesterday|every|always)\b)|(?:các )?(?:bạn|cậu)\b|(?:hãy|cùng(?! phe| bọn| hội| team| nhóm| đội)|đừng)\b|(?:nghĩ|thấy) sao|(?:nghi|tin) ai(?! hơn)|โหวต(?![^.!?]*เมื่อ)|มา|บอกมา|ช่วย|อย่า|คิด|ว่าไง|ว่ายังไง|สงสัยใคร|เชื่อ(?!ใคร)|พวกเธอ|เรา|ฉัน|ผม)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SpeaksToAll();

    [GeneratedRegex(@"^ (?:is|was|isn'?t|wasn'?t|has|lies|looks|seems|sounds|must be|says)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex IsOne();

    [GeneratedRegex(@"(?<!\b(?:not|n'?t|never|đừng|không) (?:\w+ )?)\b(?:(?:vote|hang)(?: for| on| out| cho)?|(?:bỏ phiếu|treo)(?: cho)?)$|(?<!อย่า|ไม่)โหวต$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex VotesFor();

    /// <summary>"They", who were named just before.</summary>
    [GeneratedRegex(@"\b(?:they|them|they're|theyre|those|these|all (?:three|four|3|4)|đều|tụi nó|bọn nó|chúng nó)\b|พวกเขา|พวกมัน|ทั้งหมด|ทุกตัว", RegexOptions.CultureInvariant)]
    private static partial Regex Them();

    /// <summary>Before the names of those whom somebody counts up: "it must be, I think, Bram, Ada or Tib".</summary>
    [GeneratedRegex(@"\b(?:is|are|be|think|guess|say|suspect|trust|là|nghĩ|nghi|tin),$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Enumerates();

    /// <summary>Before the names of those whom somebody trusts, or doesn't.</summary>
    [GeneratedRegex(@"(?:\b(?:trust|believe|like|suspect|doubt|tin|nghi)|เชื่อ|ไว้ใจ|สงสัย) ?$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Minds();

    /// <summary>Three or more who are only counted up belong together: "I trust Bram, Ada, Tib" says "I trust Bram and Ada and Tib".</summary>
    public static string WithAnd(string line, Company company)
    {
        var named = company.In(line);
        for (int first = 0, last; first < named.Length; first = last + 1)
        {
            last = first;
            while (last + 1 < named.Length && (line[named[last].End..named[last + 1].At].Trim() is "" or ","
                // "I trust Bram, Ada and Tib", but not "Bram, Ada and Tib are good", which is said to Bram
                || (last > first && line[named[last].End..named[last + 1].At].Trim(' ', ',') is "and" or "&" or "và" or "กับ" && Minds().IsMatch(line[..named[first].At]))))
                last++;
            if (last - first > 1 && !IsOne().IsMatch(line[named[last].End..]))
                return $"{line[..named[first].At]}{string.Join(" and ", named[first..(last + 1)].Select(one => line[one.At..one.End]))}{line[named[last].End..]}";
        }

        return line;
    }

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
            // and "Bram, Ada says she looked at you. But Tib is the Seer. Who is lying?" which of the two others he believes
            : (named is [{ At: 0 } hailed, _, _] && line[hailed.End..].StartsWith(',') ? named[1..] : named) is [var one, var other]
            ? $"{line.TrimEnd('?', ' ')}, {line[one.At..one.End]} or {line[other.At..other.End]}?" : line;
    }

    [GeneratedRegex(@"^,? (?:you|u)(?:'re| are| were|'ve| haven't| have)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex YouAre();

    [GeneratedRegex(@"(?<=[.!?] )(?:who|whom|which one) (?:would|do|should) (?:you|u|we|i) (?:pick|choose|take|prefer|vote(?: for)?)\?*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhoToPick();

    /// <summary>By which names players are called: Brother Jonas is also Jonas.</summary>
    public static IEnumerable<string> Calls(IReadOnlyList<string> names) => names.SelectMany(static name => name.Split(' ') is [_, .., { Length: > 2 } last] ? [name, last] : new[] { name }).Where(static name => name.Length > 1);

    /// <summary>Whom a sentence calls at its beginning or its end, as a call at the beginning, and what it says.</summary>
    public static (string Call, string Said) CalledIn(string sentence, IReadOnlyList<string> names)
    {
        foreach (var name in Calls(names))
        {
            if (sentence.StartsWith(name, StringComparison.OrdinalIgnoreCase) && sentence.AsSpan(name.Length) is [',' or ':' or '!', ' ', _, ..])
                return (sentence[..(name.Length + 2)], sentence[(name.Length + 2)..]);
            var end = sentence.TrimEnd('.', '!', '?', ' ');
            if (end.EndsWith($", {name}", StringComparison.OrdinalIgnoreCase))
                return ($"{end[^name.Length..]}, ", end[..^(name.Length + 2)] + sentence[end.Length..]);
        }

        return ("", sentence);
    }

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
    private static Named[] Group(string text, Vocabulary words, Company company)
    {
        var named = company.In(text);
        for (var first = 0; first < named.Length; first++)
        {
            var last = first;
            while (last + 1 < named.Length && text[named[last].End..named[last + 1].At].Trim() is var between && (between == "," || IsAnd(between, words)))
                last++;

            // in "Petra and Wen, Bram lies" the third one stands apart
            while (last > first && !IsAnd(text[named[last - 1].End..named[last].At].Trim(), words))
                last--;
            if (last > first)
                return named[first..(last + 1)];
            if (last == first && text[named[first].End..].TrimStart() is var after && words.Opening(after.ToLowerInvariant(), "And") is > 0 and var and && MeAre().IsMatch(after[and..]))
                return [named[first]];
        }

        return [];
    }

    private static bool IsAnd(string between, Vocabulary words) => between == "+" || (between.TrimStart(',', ' ').ToLowerInvariant() is { Length: > 0 } word && words.Opening(word, "And") == word.Length);

    /// <summary>The same without an "oh, wait" or a greeting before it.</summary>
    public static string WithoutLead(string line, Vocabulary words, bool greets = false)
    {
        while (line.ToLowerInvariant() is var text && Math.Max(Math.Max(words.Opening(text, "Lead"), words.Opening(text, "Everybody")), greets ? words.Opening(text, "Hello") : 0) is > 0 and var lead && lead < line.Length)
            line = line[lead..].TrimStart(Marks.ToCharArray());
        return line;
    }

    /// <summary>What only fits several: "you two", "both of you", "villagers".</summary>
    [GeneratedRegex(@"(?<=\b(?:you|u)(?:'?re| are)?) (?:two|three|four|[2-4]|both|guys|all)\b|\b(?:both|each|all|either|one|any) of (?=you\b(?! (?:is|was|must|has|lie[sd]?)\b))|(?<=\byou\b.*\b(?:villager|killer|liar|monster|zazovuda))s\b|\b(?:hai|2|ba|các|mấy) (?=(?:bạn|cậu)\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    public static partial Regex ToOne();

    [GeneratedRegex(@"\b(?:neither|both) (?<names>.{2,60}? nor .{2,30}?) (?<verb>is|are|was|were|has|have|did)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Neither();

    [GeneratedRegex(@"\b(?:are|aren't|arent|were|wolves|both|all|(?:villager|killer|liar|monster|zazovuda|friend)s)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Plural();

    [GeneratedRegex(@"^ (?:i|me) (?:are|am|were|aren't|arent)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex MeAre();
}
