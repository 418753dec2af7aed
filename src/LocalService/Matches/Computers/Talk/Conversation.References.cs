using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>Whom people mean when they don't name him: by his card, by his number, as "he", or through what the dead have said.</summary>
internal sealed partial class Conversation
{
    /// <summary>Which card each player says he has.</summary>
    private readonly Dictionary<int, RoleCode> cards = [];

    /// <summary>Who has claimed a card, the first one first.</summary>
    private readonly List<int> claims = [];

    /// <summary>Which card each player has by the word of others.</summary>
    private readonly Dictionary<int, RoleCode> reputed = [];

    /// <summary>Who of some players is called by his card, as in "thanks Seer" and "Seer, who did you check?"; -1 for nobody.</summary>
    private int CalledByCard(string line, Ear ear, IReadOnlyList<int> players) =>
        ear.CalledCard(line) is not { } card ? -1
        : HolderOf(card, players) is >= 0 and var holder ? holder
        : players.LastOrDefault(seat => seats[seat].Alive && (seats[seat].RoleShown ? seats[seat].Role == card : reputed.GetValueOrDefault(seat) == card), -1);

    /// <summary>Who says that he has a card; -1 for nobody.</summary>
    private int HolderOf(RoleCode card, IEnumerable<int>? players = null) => (players ?? cards.Keys).LastOrDefault(seat => seats[seat].Alive && cards.TryGetValue(seat, out var claimed) && claimed == card, -1);

    /// <summary>"Do you believe the Seer?" is about whoever says that he has that card, or about all who do.</summary>
    private string NameHolder(string line, Saying saying) => !saying.IsOpen || seats[saying.Speaker] is not { Alive: true, Result: WinningStatus.Unknown } ? line : OfHolder().Replace(line, said =>
    {
        var named = said.Groups["card"].Value;
        int[] holders = [.. cards.Where(claim => seats[claim.Key].Alive && claim.Value != RoleCode.Villager && saying.Ear.NamesCard(named, claim.Value)).Select(static claim => claim.Key).Order()];
        return holders is [var holder] ? $"{said.Groups["verb"].Value}{(holder == saying.Speaker ? "me" : saying.Names[holder])}"
            : holders is [var one, var other] && one != saying.Speaker && other != saying.Speaker && line.Contains('?') && !saying.Line.Any(ThaiWords.IsThai) ? $"{said.Groups["verb"].Value}{saying.Names[one]} {(languages.GetValueOrDefault(saying.Speaker) == "vi" ? "hay" : "or")} {saying.Names[other]}"
            : said.Value;
    });

    [GeneratedRegex(@"(?<verb>\b(?:believes?|believing|trusts?|trusting|follow(?:s|ing)?|listen(?:s|ing)? to|votes? with|sides? with|agrees? with|doubts?|defends?) )(?<card>(?:the|our) (?:(?:real|supposed) )?\p{L}+)|(?<=^\W*(?:(?:guys|no|so|but|i think|maybe|hey)\W+)*)(?<card>(?:the|our) \p{L}+)(?= (?:lies|lied|is (?:lying|right|wrong|fake|a (?:fake|liar|fraud)|honest|suspicious|telling the truth)|was (?:lying|right|wrong)|tells the truth)\b)"
        + @"|(?<verb>(?<!\p{L})(?:tin|nghe theo|nghe|theo phe) )(?<card>\p{L}+ \p{L}+)|(?<verb>(?:เชื่อ|ไว้ใจ))(?<card>เซียร์|แม่มด|บอดี้การ์ด|คนส่อง)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfHolder();

    /// <summary>What somebody has thought of the living, who is dead and was no killer, is held for or against them: "Gus said Ada is bad" says "Ada is bad".</summary>
    private string AsTheDeadSaid(string line, string[] names)
    {
        if (OfTheDead().Match(line) is not { Success: true } told)
            return line;
        var dead = Array.FindIndex(names, name => name.Equals(told.Groups["who"].Value, StringComparison.OrdinalIgnoreCase));
        if (dead < 0 || seats[dead].Alive || RoleRule.Kills(RoleRule.Of(seats[dead].Role).Gang) || !Array.Exists(names, name => name.Length > 1 && told.Groups["rest"].Value.StartsWith(name, StringComparison.OrdinalIgnoreCase)))
            return line;
        var rest = told.Groups["rest"].Value;
        return told.Groups["bad"].Success ? $"{rest} is bad" : told.Groups["good"].Success ? $"{rest} is good" : rest;
    }

    /// <summary>A line with "@" and a seat for each name.</summary>
    private static string Marked(string line, string[] names)
    {
        // "Brother Jonas" is also called Jonas
        var known = names.SelectMany(static (name, seat) => new[] { name, name.Split(' ')[^1] }.Distinct().Select(word => (Word: word, Seat: seat))).ToArray();
        line = known.Where(static name => name.Word.Length > 1).Aggregate(line, static (rest, name) => Regex.Replace(rest, $@"(?<![^\W\p{{IsThai}}]){Vocabulary.NoName}{Regex.Escape(name.Word)}(?![^\W\p{{IsThai}}])", "@" + name.Seat, RegexOptions.IgnoreCase));

        // "3, use your poison" calls him as well
        return CallsNumber().Replace(line, static number => $"@{int.Parse(number.Value, System.Globalization.CultureInfo.InvariantCulture) - 1}");
    }

    /// <summary>A line with something else in the place of a name, but not in that of the "Kit" in "kitchen".</summary>
    private static string WithName(string line, string name, string other)
    {
        for (var at = line.IndexOf(name, StringComparison.OrdinalIgnoreCase); at >= 0; at = at < line.Length ? line.IndexOf(name, at, StringComparison.OrdinalIgnoreCase) : -1)
        {
            var isWhole = !(at > 0 && IsLetter(line[at - 1])) && !(at + name.Length < line.Length && IsLetter(line[at + name.Length]));
            line = isWhole ? line[..at] + other + line[(at + name.Length)..] : line;
            at += isWhole ? other.Length : name.Length;
        }

        return line;

        static bool IsLetter(char sign) => char.IsLetter(sign) && !ThaiWords.IsThai(sign);
    }

    /// <summary>The same, and for each number that is one.</summary>
    private static string WithNumbers(string line, string[] names) => PlayersNumber().Replace(Marked(line, names), static number => $"@{int.Parse(number.Value, System.Globalization.CultureInfo.InvariantCulture) - 1}");

    /// <summary>"Bram and Ada both claim Seer, one of you lies. I believe Ada" is for her, and against him.</summary>
    private static string TakeSide(string line, string[] names)
    {
        var marked = WithNumbers(line, names);
        // "Bram says it's Tib, Ada says it's Mira. I'm with Bram" is against Tib
        if (Follows().Match(marked) is { Success: true } led && led.Groups["whom"].Value is var leader && (leader == led.Groups["one"].Value ? led.Groups["his"] : leader == led.Groups["other"].Value ? led.Groups["hers"] : null) is { } named && int.TryParse(named.Value, out var suspect) && suspect < names.Length)
            return $"I vote for {names[suspect]}";
        if (TakesSide().Match(marked) is not { Success: true } side || Mention().Matches(marked).Select(static mention => int.Parse(mention.Groups[1].Value, System.Globalization.CultureInfo.InvariantCulture)).Distinct().ToArray() is not [var one, var other] || Math.Max(one, other) >= names.Length)
            return line;
        var (friend, foe) = (side.Groups["whom"].Value == $"{one}") == side.Groups["not"].Success ? (names[other], names[one]) : (names[one], names[other]);
        return side.Groups["vi"].Success ? $"mình tin {friend}, không tin {foe}" : side.Groups["th"].Success ? $"เราไว้ใจ {friend} แต่ไม่ไว้ใจ {foe}" : $"I trust {friend}, but not {foe}";
    }

    [GeneratedRegex(@"^[^?@]*@(?<one>\d+) (?:says?|said|thinks?|suspects?|accuses?|votes?|wants?)(?: (?:for|that|it'?s|it is|against))* @(?<his>\d+)[^?@]*@(?<other>\d+) (?:says?|said|thinks?|suspects?|accuses?|votes?|wants?)(?: (?:for|that|it'?s|it is|against))* @(?<hers>\d+)[^?@]*\bi(?:'?m| am|'?ll)? (?:(?:would|rather|go|going|side|agree|stand) )*(?:with|believe|trust|follow) @(?<whom>\d+)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Follows();

    [GeneratedRegex(@"^(?=[^?]*\b(?:one of (?:you|them|these|those|the (?:2|two))|both|two|2|lies|lying|liar|fake|vs|versus|either)\b)[^?]*@\d+[^?]*@\d+[^?]*?(?:[.,!;:]+ *|\b(?:and|but|so) )(?:(?:and|but|so|well|ok|personally)\W+)*i(?:'?m| am)? (?:(?:think|guess|really|still|rather|would|do|also|(?<not>don'?t|do not|can'?t)) )*(?:believe|trust|(?:(?:go|going|side|siding|stand|standing) )?(?:with|by)|team) @(?<whom>\d+)(?: (?:more|most|now|here|instead))*\W*$|^(?=[^?]*(?:\b(?:hai|2|đều|một trong|một người|1 người)\b|nói dối))[^?]*@\d+[^?]*@\d+[^?]*[.,!;]+ *(?:(?:nhưng|mà|còn) )?(?<vi>mình|tui|tôi|em) (?<not>không |chẳng )?tin @(?<whom>\d+)(?: (?:hơn|thôi))*\W*$|^(?=.*(?:สองคน|2 ?คน|ทั้งคู่|โกหก|คนหนึ่ง)).*@\d+.*@\d+.*(?<th>เรา|ฉัน|ผม)(?<not>ไม่)?(?:เชื่อ|ไว้ใจ) ?@(?<whom>\d+)(?:มากกว่า|นะ|ครับ|ค่ะ)*\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex TakesSide();

    [GeneratedRegex(@"(?<![@\w])\d{1,2}(?!\w| ?(?:seers|witches|people|players|of|wolves|votes|tiên|người|คน|ผู้))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex PlayersNumber();

    [GeneratedRegex(@"@(\d+)", RegexOptions.CultureInvariant)]
    private static partial Regex Mention();

    /// <summary>Says plainly whom a line is against: "Bram and Ada both accuse Tib, let's vote for him" means Tib, and not those with whom its speaker agrees.</summary>
    private string AgainstWhom(string line, string[] names)
    {
        var marked = Marked(line, names);

        // "Bram, if you're the Witch, use your poison on Ada" asks for her end as "Bram, vote for Ada" does, unless Bram has said that he has some;
        // "Witch, poison Ada" only suspects her
        if (AsksForPower().Match(marked) is { Success: true } wish && !(int.TryParse(wish.Groups["who"].Value, out var owner) && cards.GetValueOrDefault(owner) is RoleCode.Witch or RoleCode.Hunter or RoleCode.Gunner) && Seat(wish.Groups["whom"]) is { } prey)
            return Seat(wish.Groups["who"]) is { } helper && helper != prey ? $"{helper}, vote for {prey}" : $"maybe it's {prey}";

        // "Bram, you said we! Who is we?"
        if (SaidWe().Match(marked) is { Success: true } slip && Seat(slip.Groups["who"]) is { } slipped)
            return $"{slipped} sounds like a Zazovuda";

        // "Ada and Bram voted for Tib, and now Ada is dead!" is against Tib
        if (Silenced().Match(marked) is { Success: true } revenge && revenge.Groups["who"].Captures.Any(accuser => accuser.Value == revenge.Groups["dead"].Value) && Seat(revenge.Groups["whom"]) is { } avenger && seats[Array.IndexOf(names, avenger)].Alive)
            return Accuse(revenge, avenger);

        // "the dead one was right about Ada" says of her what the dead have said, and most speak up against somebody
        if (WasRight().Match(marked) is { Success: true } right && Seat(right.Groups["whom"]) is { } judged)
            return verdicts.Any(verdict => verdict.Value is { IsAgainst: false } said && said.Seat == Array.IndexOf(names, judged) && (right.Groups["who"].Success ? right.Groups["who"].Value == $"{verdict.Key}" : !seats[verdict.Key].Alive))
                ? $"{judged} {(right.Groups["vi"].Success ? "tốt" : right.Groups["th"].Success ? "เป็นคนดี" : "is good")}" : Accuse(right, judged);

        // "yesterday Ada said it's me, today it's Bram" is against Ada
        if (Contradicts().Match(marked) is { Success: true } tale && Seat(tale.Groups["who"]) is { } teller)
            return $"{teller} lies. {Regex.Replace(tale.Groups["rest"].Value, @"@(\d+)", name => Seat(name.Groups[1]) ?? name.Value)}".Trim();
        if (line.Contains('?'))
            return line;
        return OfOthers().Match(marked) is not { Success: true } told || Seat(told.Groups["whom"]) is not { } whom ? line : told.Groups["agrees"].Success ? $"let's vote for {whom}" : $"maybe it's {whom}";

        string? Seat(Group seat) => int.TryParse(seat.Value, out var at) && at < names.Length ? names[at] : null;
        static string Accuse(System.Text.RegularExpressions.Match told, string whom) => $"{(told.Groups["vi"].Success ? "có thể là" : told.Groups["th"].Success ? "อาจเป็น" : "maybe it's")} {whom}";
    }

    [GeneratedRegex(@"^[^@]*@(?<who>\d+)(?:(?:,? and|,| &| với| và| ?กับ| ?และ)? ?@(?<who>\d+))* ?(?:(?:both|all|just|only|also|had|đều|cùng|đã|ก็) ?)*(?:voted (?:for|against)|voted|accused|suspected|blamed|(?:was|were) (?:against|after)|(?<vi>vote(?: cho)?|bỏ phiếu(?: cho)?|nghi|tố)|(?<th>โหวต|สงสัย|กล่าวหา)) ?@(?<whom>\d+)(?!\d)[^@?]*@(?<dead>\d+) ?(?:(?:is|was|got|has been|are|đã|vừa|bị|ก็) ?)*(?:dead|killed|bitten|eaten|gone|died|chết|cắn|giết|ตาย|โดน)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Silenced();

    [GeneratedRegex(@"^(?:(?:so|but|and|ok|guys|see|look|wow|i think|maybe)\W+)*(?:the (?:dead|last) (?:one|guy|man|woman|girl|person|player|villager)|the (?:dead|victim)|@(?<who>\d+)) (?:was|were|is|had been) (?:probably |totally |so )?right about @(?<whom>\d+)(?: all along| after all| though)?[.! ]*$|^(?:(?:ok|well|yes|so|and)\W+)*i(?:'?m| am)? (?:(?:fully|totally|really|also) )?(?:agree )?with @(?<who>\d+) (?:about|on|when it comes to) @(?<whom>\d+)(?: here| there)?[.! ]*$|^(?<vi>(?:người|đứa|bạn)(?: vừa| đã| bị)* (?:chết|treo|cắn)|@(?<who>\d+)) (?:đã )?(?:nói |nghĩ )?đúng về @(?<whom>\d+)[^?]*$|^(?<th>คน(?:ที่)?ตาย(?:ไป)?(?:แล้ว)?|@(?<who>\d+)) ?(?:พูด|คิด)?ถูก(?:แล้ว)?(?:เรื่อง|เกี่ยวกับ) ?@(?<whom>\d+)[^?]*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WasRight();

    [GeneratedRegex(@"(?<=^|[.!?]\s*(?:(?:and|but|còn|แล้ว|ส่วน)\s*)?)\d{1,2}(?=,)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex CallsNumber();

    [GeneratedRegex(@"^[^@]*@(?<who>\d+)\b[^@]*\b(?:you (?:did |just )?sa(?:id|y) [""“']?we\b|who(?:'?s| is| are) [""“']?we\b|(?:what|whom?) (?:do|did) you mean (?:by|with) [""“']?we\b)[^@]*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SaidWe();

    [GeneratedRegex(@"^(?:(?:yesterday|first|before|earlier|last time|at first)\W+)?@(?<who>\d+) (?:said|says|accused|accuses|blamed|blames|claimed|claims)(?: that)?(?: it'?s| it is| it was)? (?:me|@\d+)(?:\W+(?:and |but )?(?:then|now|today)\W+(?:it'?s |it is |it was )?@\d+|\W+but (?:s?he|they)(?:'?s| is|'?re| are)? (?:lying|lies|lied|wrong|making it up))\b\W*(?<rest>.*)$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Contradicts();

    [GeneratedRegex(@"^(?!.*\b(?:i|i'?d|i'?ll|we|did|didn'?t|who|why|would|was|were|don'?t|not|never|nobody|die|gets? you)\b)(?:[^@]*@(?<who>\d+)\b(?=[^@]*\bif\b))?[^@]*\b(?:poison|shoot|(?:throw|use|put|pour|spend) (?:ur|your|the|that|it)\b(?: (?:poison|potion|gun|bullet|arrow|power|ability))? ?(?:at|on|for)?) @(?<whom>\d+)\b[^@]*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AsksForPower();

    [GeneratedRegex(@"^(?:(?:but|and|so|hey|guys|ok|look|well|if|when)\W+)*@\d+(?:(?:,| and| &) @\d+)* (?:(?:both|also|all|still) )*(?:says?|accuses?|suspects?|blames?|votes? for|is after|are after)(?: it'?s)? @(?<whom>\d+)(?: too| as well)?(?:\W+(?<agrees>(?:(?:so|and) )?(?:(?:i'?m|im|i am) with (?:you|him|her|them)|i agree|me too|so do i|same here|i'?m in|count me in|i join(?: you| them)?|i do,? too|let'?s (?:vote|go)|(?:i )?vote (?:for )?(?:him|her))\b.*))?[.! ]*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfOthers();

    /// <summary>"The one who spoke first" is whoever was the first to claim a card that somebody else claims, too, and "the last one who spoke" has done so just now.</summary>
    private string NameByTurn(string line, int speaker) => ByOrder().Replace(JustNow().Replace(line, one => LastSpeaker() is >= 0 and var last && last != speaker && seats[last].Alive ? Plain(seats[last].Name) : one.Value), one =>
    {
        int[] rivals = [.. claims.Where(seat => seats[seat].Alive && cards.TryGetValue(seat, out var card) && claims.Any(other => other != seat && seats[other].Alive && cards.GetValueOrDefault(other) == card))];
        return rivals.Length < 2 ? one.Value : Plain(seats[one.Groups["late"].Success ? rivals[^1] : rivals[0]].Name);
    });

    [GeneratedRegex(@"\bthe (?:one|guy|person|player|seer)(?: that| who)? (?:spoke|claimed|said (?:it|so|that)|came (?:out|forward)|talked|told us)(?: up| out| it| seer)? (?:first|(?<late>second|last|later|after|late))\b|\bthe (?:first|(?<late>second|last)) (?:seer|claim(?:er|ant)?)\b|\b(?:người|đứa|bạn) (?:nói|nhận|khai|lên tiếng)(?: vai)? (?:trước|đầu tiên|(?<late>sau))(?!\w)|คน(?:ที่)?(?:พูด|เคลม|อ้าง|บอก)(?:ก่อน|คนแรก|(?<late>ทีหลัง))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex ByOrder();

    [GeneratedRegex(@"\bthe (?:last (?:one|guy|person|player) (?:who|that|to)|(?:one|guy|person|player) (?:who|that) (?:just|last)) (?:spoke|talked?|speak|said (?:that|this|it|something)|wrote(?: that| this)?)(?: just now)?\b|\b(?:người|đứa) (?:vừa nói|nói cuối)(?: xong)?(?!\w)|คน(?:ที่)?(?:เพิ่งพูด|พูดล่าสุด|พูดเมื่อกี้)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex JustNow();

    /// <summary>"I vote with Ada" is a vote for whom Ada wants gone. It stays as it is while she has named nobody, or when more are against her: then "I go with Ada" names her.</summary>
    private string VoteAlong(string line, int speaker)
    {
        string[] names = [.. seats.Select(static seat => Plain(seat.Name))];
        if (seats[speaker] is not { Alive: true, Result: WinningStatus.Unknown } || Along().Match(Marked(line, names)) is not { Success: true } vote)
            return line;
        var leader = Named("who") ?? Named("number") - 1 ?? Named("called") ?? (threads.GetValueOrDefault(speaker) is { HasSpoken: true } thread && lines - thread.At <= LongestThread ? thread.With : LastSpeaker());
        if (leader < 0 || leader >= seats.Count || leader == speaker || !seats[leader].Alive || ChoiceOf(leader) is not (>= 0 and var choice) || choice == speaker || !seats[choice].Alive
            || (vote.Groups["picks"].Success && seats.Count(seat => ChoiceOf(seat.Index) == leader) >= seats.Count(seat => ChoiceOf(seat.Index) == choice)))
            return line;
        return $"{(vote.Groups["vi"].Success ? "mình vote " : vote.Groups["th"].Success ? "เราโหวต " : "I vote for ")}{names[choice]}";

        int? Named(string group) => int.TryParse(vote.Groups[group].Value, out var seat) ? seat : null;
        int ChoiceOf(int seat) => !seats[seat].Alive ? -1 : seats[seat].Vote >= 0 ? seats[seat].Vote : LastAccused(seat);
    }

    [GeneratedRegex("""
        ^(?:[^@?]*[.!]\ +)?(?:@(?<called>\d+)\b)?\W*(?:(?:ok|okay|fine|alright|yes|yeah|and|so|then|well|guys|i|we|let'?s|i'?ll|i'?m|i'?d|am|will|would|gonna|going\ to|just|also|all|should|can|must|now|probably|rather|everyone|everybody|pls|please)\W+)*
        (?:(?:vote|voting)\ (?:(?:along|together|the\ same)\ )?(?:with|like|as)|(?<picks>go|going)\ (?:along\ )?with|follow|following|copy|copying|(?:the\ )?same(?:\ (?:vote|one|name|choice))*\ (?:as|like)|(?:vote|voting)(?:\ for)?\ (?:who|whom|what)(?:ever)?)
        \ (?:@(?<who>\d+)|(?:number\ |player\ |nr\.?\ ?|\#)?(?<number>\d{1,2})|(?:you|u)(?:\W+@(?<who>\d+))?)(?:'?s)?(?:\ (?:votes?|voting|does|do|says?|said|picks?|choice|wants?)(?:\ (?:for|out))?)?(?:\ (?:on\ this(?:\ one)?|this\ time|today|then|now|here|too|again|lol|pls|please|for\ now|i\ guess|i\ think))*\W*$
        |^\W*(?:(?:ok|vậy|thôi|thế|ừ|rồi|mình|tui|tôi|t|em|ta|tụi\ mình|cả\ làng|mọi\ người|sẽ|cũng|thì|chắc|cứ)\W+)*(?<vi>(?:vote|bầu|bỏ\ phiếu|chọn)(?:\ (?:theo|giống|cùng|chung|với|như|y\ chang|y))+|(?:đi\ )?theo(?:\ phiếu)?)\ (?:@(?<who>\d+)|(?:số\ )?(?<number>\d{1,2})|bạn)(?:\ (?:nha|nhé|đi|luôn|thôi|vậy|nè|hôm\ nay|ạ))*\W*$
        |^\W*(?:(?:โอเค|งั้น|ก็|เรา|ฉัน|ผม|หนู|ขอ|จะ|ทุกคน|มา)\ ?)*(?<th>(?:โหวต|ลง|เลือก)(?:เสียง)?(?:ตาม|เหมือน|กับ|แบบ|พร้อม)|ไปกับ|ตาม)\ ?(?:@(?<who>\d+)|(?:เบอร์\ ?)?(?<number>\d{1,2})|เธอ|คุณ)\ ?(?:เลย|นะ|ละกัน|แล้วกัน|ด้วย|จ้า|จ้ะ|ครับ|ค่ะ|วันนี้|ดีกว่า)*\W*$
        """, RegexOptions.IgnoreCase | RegexOptions.CultureInvariant | RegexOptions.IgnorePatternWhitespace)]
    private static partial Regex Along();

    /// <summary>"Who is number 3?" wants to hear a name, and so does "who is that?" after somebody was called by his number.</summary>
    private Remark ReadNumber(Remark remark, Saying saying)
    {
        var seat = remark.Seat >= 0 && remark.Topic == Topic.Asks ? remark.Seat : saying.Thread is { HasSpoken: true, IsAnswered: true } ? saying.Thread.Seat : -1;
        return seat >= 0 && seat != saying.Speaker && remark.Question != Question.Card && saying.IsOpen && AsksNumber().IsMatch(WithName(saying.Line, saying.Names[seat], "@"))
            ? remark with { Topic = Topic.Asks, Question = Question.Number, Seat = seat, To = remark.To == seat ? -1 : remark.To, Also = [] } : remark;
    }

    [GeneratedRegex(@"^\W*(?:(?:ok|and|but|so|wait|sorry|hey|guys)\W+)*(?:who(?:'s|s| is) (?:that|this|(?:number |player |nr )?\d+|@)|(?:which|what) (?:number|one|seat) (?:is|has) @|(?:which|what)(?:'s|s| is) @'?s? number)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AsksNumber();

    /// <summary>Whom somebody of the pack wants to bite, wherever in his line he says it: "yes! Bram! Do it", "leave Ada for later. Bram now", and "Bram knows too much. Ready?"</summary>
    private Remark Propose(Remark remark, Saying saying)
    {
        if (saying.IsOpen || seats[saying.Speaker] is not { Alive: true, InPack: true, Result: WinningStatus.Unknown })
            return remark;

        // "Ada tonight. And tomorrow we all vote for Tib, ok?"
        Saying[] parts = [.. Parts().Split(saying.Line).Select(part => saying with { Line = part })];
        var (tonight, byDay) = (PreyIn(parts.Where(part => !saying.Ear.TellsPlans(part.Line))), PreyIn(parts.Where(part => saying.Ear.TellsPlans(part.Line))));
        if (tonight >= 0 && byDay >= 0 && tonight != byDay)
            return new Remark(Topic.CallsForVote, tonight) { Also = [new Remark(Topic.CallsForVote, byDay) { IsAboutDay = true }], To = remark.To, ByPerson = true, Language = remark.Language };

        // "OK, Ada then. What will you say by day?"
        if (Wording.Sentence().Split(saying.Line) is [_, .., var ending] && ending.Contains('?') && saying.Ear.TellsPlans(ending) && PreyIn([saying with { Line = ending }]) < 0 && PreyIn([saying with { Line = saying.Line[..^ending.Length] }]) is >= 0 and var settled && remark.Question != Question.Advice)
            return new Remark(Topic.CallsForVote, settled) { Also = [saying.Ear.Understand(ending, saying.Names, saying.Speaker, settled, languages.GetValueOrDefault(saying.Speaker)) with { Seat = -1, IsAboutDay = true }], To = remark.To == settled ? -1 : remark.To, ByPerson = true, Language = remark.Language };

        // "they suspect you", "and if he's protected?"
        if (remark is { Question: Question.Guilt, Seat: >= 0 } && seats[remark.Seat].InPack && !saying.Line.Contains('?'))
            return remark with { Topic = Topic.Suspects, Question = Question.None };
        if (FearsGuard().IsMatch(saying.Line))
            return new Remark(Topic.Asks) { Question = Question.Plan, To = remark.To >= 0 && seats[remark.To].InPack ? remark.To : -1, ByPerson = true, Language = remark.Language };
        int[] named = [.. seats.Where(seat => IsPrey(seat.Index) && saying.Mentions(seat.Index)).Select(static seat => seat.Index).OrderBy(seat => saying.Line.LastIndexOf(saying.Names[seat], StringComparison.OrdinalIgnoreCase))];

        // "is Ada the Seer?"
        if (remark is { Question: Question.Opinion, IsAboutAsker: false } && named is [var suspected] && suspected == remark.Seat && saying.Ear.CardIn(saying.Line) is not (default(RoleCode) or RoleCode.Villager) and var card && !RoleRule.Kills(RoleRule.Of(card).Gang))
            return remark with { Question = Question.WhoHasRole, Seat = -1, Role = card, Also = [] };
        return remark switch
        {
            { Topic: Topic.SmallTalk or Topic.Greets or Topic.Leaves or Topic.Moans or Topic.Announces, OfYou: null } when named is [var prey] => remark with { Topic = Topic.SmallTalk, Seat = prey },
            { Topic: Topic.Trusts } or { Question: Question.Opinion } when named is [_, .., var last] && last != remark.Seat && EndsInName().IsMatch(saying.Nameless) => remark with { Topic = Topic.CallsForVote, Question = Question.None, Seat = last, Role = RoleCode.Unknown, Also = [remark with { Also = [] }, .. remark.Also] },
            { Question: Question.Vote or Question.Suspect or Question.OtherSuspect } when remark.Also.FirstOrDefault(also => also.Topic == Topic.Trusts && also.Seat == remark.Seat && IsPrey(also.Seat)) is not null && NotHim().IsMatch(saying.Nameless) => remark with { Topic = Topic.Trusts, Question = Question.None, Also = [] },
            // "Ada it is. What should I say tomorrow?"
            { Question: Question.Advice } when named is [var wanted] => new Remark(Topic.CallsForVote, wanted) { Also = [new Remark(Topic.Asks) { Question = Question.Advice }], To = remark.To, ByPerson = true, Language = remark.Language },
            { Question: Question.Play or Question.None or Question.Skip or Question.WhichToDoubt or Question.WhoHasRole, Topic: Topic.Asks } when remark.Also.FirstOrDefault(also => also.IsAccusation && IsPrey(also.Seat)) is { } wish => remark with { Topic = wish.Topic, Question = Question.None, Seat = wish.Seat, Other = -1, Also = [] },
            { Question: Question.Guilt or Question.OwnRole or Question.Silence or Question.Seen } when IsPrey(remark.Seat) => remark with { Question = Question.Opinion },
            _ => remark,
        };

        bool IsPrey(int seat) => seat >= 0 && seats[seat] is { Alive: true, InPack: false };
        int PreyIn(IEnumerable<Saying> parts) => parts.SelectMany(part => seats.Where(seat => IsPrey(seat.Index) && part.Mentions(seat.Index))).Select(static seat => seat.Index).FirstOrDefault(-1);
    }

    [GeneratedRegex(@"[.!?,]\s*(?:(?:ok|then|rather|better|maybe|let'?s|so|tonight|i say|take|kill|bite|eat|first|but)\s+)*@(?: (?:now|then|instead|first|tonight|today|please|rather|it is|(?:is|looks|would be) (?:better|next)))*\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex EndsInName();

    [GeneratedRegex(@"(?<=[.!?,])\s+|\s+(?:and|but|then)\s+", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Parts();

    /// <summary>Whether somebody asks what becomes of a bite that is stopped.</summary>
    [GeneratedRegex(@"\b(?:what if|if|what happens (?:if|when))\b[^?]*\b(?:protect|guard|sav|heal|surviv|bodyguard|witch)\w*[^?]*\?|(?:nếu|lỡ)[^?]*(?:bảo vệ|được cứu|cứu)[^?]*\?|ถ้า[^?]*(?:ป้องกัน|คุ้มกัน|ช่วยไว้|บอดี้การ์ด)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex FearsGuard();

    [GeneratedRegex(@"\b(?:not|don'?t (?:take|kill|bite|eat|choose)) @", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex NotHim();

    /// <summary>What is said of tonight, along with plans for the day.</summary>
    [GeneratedRegex(@"\b(?:tonight|first|now)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Tonight();

    /// <summary>Of whom somebody speaks: it takes a while until he has changed the subject; -1 for nobody.</summary>
    private int Subject(Saying saying) => (saying.Thread.Seat >= 0 ? saying.Thread.Seat : saying.Before is { Seat: >= 0 } before && lines - before.At <= LongestWait ? before.Seat : -1) is var seat && IsPast(seat, saying) ? -1 : seat;

    /// <summary>Who was named last; whoever is dead can't be voted out any more, so "vote him" then means the one who has just spoken; -1 for nobody.</summary>
    private int Latest(Saying saying) => !IsPast(latest, saying) ? latest
        : LastSpeaker() is >= 0 and var teller && teller != saying.Speaker && seats[teller].Gender == (HimOrHer().Match(saying.Line).Groups["she"].Success ? "Female" : "Male") ? teller : -1;

    /// <summary>After "poor Gus", "he is lying" and "vote him" are about somebody who still can be meant.</summary>
    private bool IsPast(int seat, Saying saying) => seat >= 0 && !seats[seat].Alive && seats[saying.Speaker] is { Alive: true, Result: WinningStatus.Unknown } && saying.IsOpen && OfTheLiving().IsMatch(saying.Line);

    [GeneratedRegex(@"\b(?:he|she)(?:'?s|(?: (?:also|really|still|just|always|never|definitely|probably))* (?:is|lies|seems|looks|sounds|acts|wants|knows|has to|must|will|should|can)) (?!dead|gone|out\b|died|killed|innocent|been|a ghost|buried|voted)|\bis (?:he|she) (?!dead|gone|really dead)|\b(?:vote(?: for| out)?|hang|trust|believe|suspect|defend|against) (?:him|her)\b(?! vote| role| card)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfTheLiving();

    /// <summary>"He's lying", when somebody has just spoken of somebody else, means the one who spoke, unless that was an answer; -1 for nobody.</summary>
    private int Liar(string line, Saying saying) =>
        HeLies().IsMatch(line) && LastSpeaker() is >= 0 and var teller && teller != saying.Speaker && latest >= 0 && latest != teller && (!seats[latest].Alive || (spokenOf.TryGetValue(latest, out var spoken) && spoken.At == lines && !(saying.Thread is { HasSpoken: true } thread && thread.With == teller))) ? teller : -1;

    [GeneratedRegex(@"^\W*(?:(?:no|but|and|guys)\W+)*(?:he|she)(?:'?s| is)? (?:lying|lies|a liar|a fake|fake|not the \w+|just lying|obviously lying)\b|^\W*(?:(?:no|but|and|guys|please|everybody)\W+)*(?:(?:don'?t|do not|never) (?:believe|trust|listen to)|i (?:don'?t|do not) (?:believe|trust)) (?:him|her)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex HeLies();

    /// <summary>Who was spoken of, the latest last, by whom and when.</summary>
    private readonly List<(int Seat, int By, int At)> mentions = [];

    /// <summary>
    /// "She" is the woman and "he" the man of whom the talk was last, also where somebody else was named since: after "Ada defends
    /// Bram", "I don't trust her" says "I don't trust Ada". Where the last one fits and nobody else is named, the line stays as it is.
    /// </summary>
    private string NameHimOrHer(Saying saying) => looks.ContainsKey(saying.Speaker) ? saying.Line : HimOrHer().Replace(saying.Line, him =>
    {
        var (isShe, line) = (him.Groups["she"].Success, saying.Line);
        var all = SeatsIn(line).Concat(SeatNumber().Matches(line).Select(static number => (Seat: int.Parse(number.Value) - 1, At: number.Index)).Where(named => named.Seat >= 0 && named.Seat < seats.Count)).OrderBy(static named => named.At).ToArray();

        // "Ada, do you trust her?" isn't about Ada
        int[] called = [.. all.Where(named => line[..named.At].TrimEnd() is "" or [.., ',' or '.' or '!' or '?'] && saying.Ear.Calls(line[named.At..], saying.Names[named.Seat])).Select(static named => named.Seat)];
        if (called.Length == 0 && (saying.Ear.SaysYou(line) || line.Contains('?')))
            called = [saying.Thread.With];
        int[] before = [.. all.Where(named => named.At < him.Index && !called.Contains(named.Seat)).Select(static named => named.Seat)];

        // "Newt is a Zazovuda." "Why would he say that?" is about whoever has just said it
        if (all.Length == 0 && pressed.GetValueOrDefault((saying.Speaker, false), (By: -1, At: -1)) is (>= 0 and var accuser, var at) && lines - at <= 1 && Fits(accuser))
            return saying.Names[accuser] + (him.Groups["is"].Success ? " is" : him.Groups["own"].Success ? "'s" : "");
        var usual = before.LastOrDefault(Subject(saying) is >= 0 and var subject ? subject : latest);
        var isFollowed = before.Length == 0 && all.Any(named => named.At > him.Index);
        if (usual >= 0 && (seats[usual].Gender.Length == 0 || (Fits(usual) && !isFollowed)))
            return him.Value;

        // "he was good!" may be said of a woman who has just died
        if (all.Length == 0 && usual >= 0 && usual == latest && !seats[usual].Alive && line[(him.Index + him.Length)..].StartsWith(" was ", StringComparison.OrdinalIgnoreCase))
            return saying.Names[usual];

        // what others talk about in between doesn't matter, and in "Bram lies. I don't trust her" somebody only errs
        var earlier = before.Length == 0 ? mentions.AsEnumerable().Reverse().TakeWhile(mention => lines - mention.At < LongestWait).Where(mention => saying.Thread.With < 0 || mention.By == saying.Speaker || mention.By == saying.Thread.With).Select(static mention => mention.Seat) : [];

        // "Ada, whom did you look at?", and then "Bram, do you believe her?"
        var partner = called.Length > 0 ? saying.Thread.With : -1;
        var meant = before.Reverse().Append(usual).Append(partner).Concat(earlier).FirstOrDefault(Fits, -1);
        return meant < 0 ? him.Value : saying.Names[meant] + (him.Groups["is"].Success ? " is" : him.Groups["own"].Success ? "'s" : "");

        // "how did he die?" and "was he the Seer?" are about one who has died, whoever was spoken of since
        bool Fits(int seat) => seat >= 0 && !(seats[seat].Alive && OfTheDeadOnly().IsMatch(saying.Line)) && !IsPast(seat, saying) && seat != saying.Speaker && !called.Contains(seat) && !all.Any(named => named.Seat == seat && named.At > him.Index) && seats[seat].Gender == (isShe ? "Female" : "Male");
    });

    /// <summary>"Which of them is worse?", "do you trust them?" and "are they partners?" are about the two whom somebody has named together last.</summary>
    private string NameThem(Saying saying)
    {
        var line = saying.Line;
        if ((!WhichOfThem().IsMatch(line) && !Them().IsMatch(line) && !EitherOfThem().IsMatch(line)) || SeatsIn(line).Any(named => !saying.Ear.Calls(line, saying.Names[named.Seat])))
            return line;
        var last = mentions.Where(mention => lines - mention.At < LongestWait && (saying.Thread.With < 0 || mention.By == saying.Speaker || mention.By == saying.Thread.With))
            .GroupBy(static mention => mention.At, static mention => mention.Seat).LastOrDefault(static named => named.Distinct().Count() == 2);
        if (last is null)
            return line;
        var (one, other) = (saying.Names[last.Min()], saying.Names[last.Max()]);
        return WhichOfThem().Match(line) is { Success: true } which ? $"{WhichOfThem().Replace(line, "${which}").TrimEnd(' ', '?')}, {one} {(which.Groups["vi"].Success ? "hay" : which.Groups["th"].Success ? "หรือ" : "or")} {other}?" : EitherOfThem().IsMatch(line) ? EitherOfThem().Replace(line, $"{one} or {other}") : Them().Replace(line, $"{one} and {other}");
    }

    /// <summary>"One of them is a wolf"</summary>
    [GeneratedRegex(@"(?<=^\W*(?:(?:i think|i guess|maybe|so|and|but|guys|surely|then|probably)\W+)*)(?:at least )?one of (?:them|the two|those two|these two|you two)(?= (?:is|must|has to|lies|lied|could|might)\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex EitherOfThem();

    [GeneratedRegex(@"\b(?<which>which|who)(?: one)? of (?:them|the two|the 2|(?:those|these)(?: two)?)\b|\b(?<which>which) one\b(?! of\b)|\b(?<which>(?<vi>ai)) trong (?:hai|2) (?:người|đứa|bạn)(?: đó| này| kia)?|(?<which>(?<th>คนไหน|ใคร))ในสองคน(?:นั้น|นี้)?", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhichOfThem();

    [GeneratedRegex(@"(?<=\b(?:do (?:you|u) (?:trust|believe|suspect|like)|think (?:of|about)|what about) )them(?: both)?\b|(?<=\b(?:are|were) )(?:they|those two)(?: both)?\b(?! (?:(?:ever|still|really) )?(?:going to|gonna|voting)\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Them();

    /// <summary>Who is named in a line, one after the other, and where.</summary>
    private IEnumerable<(int Seat, int At)> SeatsIn(string line) =>
        seats.Select(seat => (seat.Index, At: IndexOfName(line, Plain(seat.Name)))).Where(static named => named.At >= 0).OrderBy(static named => named.At);

    [GeneratedRegex(@"(?<=\b(?:number|player|số|why|vote|for|of|about|is|trust|suspect|checked|check|looked at|saw|on|not|take|protected|saved) ?|เบอร์ ?|^)\d{1,2}(?!\d)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SeatNumber();

    /// <summary>Where a line names a player; "I poisoned him" doesn't name Ned. -1 for nowhere.</summary>
    private static int IndexOfName(string line, string name) => name.Length > 1 && line.IndexOf(name, StringComparison.OrdinalIgnoreCase) is >= 0 and var at
        && !(at > 0 && char.IsAsciiLetter(line[at - 1])) && !(at + name.Length < line.Length && char.IsAsciiLetter(line[at + name.Length])) ? at : -1;

    [GeneratedRegex(@"\b(?:(?<she>she|(?<own>her)(?= (?:vote|role|card|story|claim|reason|name|house|friend|partner)s?\b)|her(?! (?:poison|potions?|powers?|bullets?|gun)\b)|cô ấy|chị ấy|bà ấy)|he|him|(?<own>his)(?! (?:poison|potions?|powers?|bullets?|gun)\b)|anh ấy|ông ấy)(?<is>'s)?\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex HimOrHer();

    /// <summary>"Bram is the wolf", and then "he voted for Gus": that is Bram.</summary>
    private string NameHim(string line, Saying saying) =>
        Subject(saying) is >= 0 and var him && him != saying.Speaker && !looks.ContainsKey(saying.Speaker) ? SeatsIn(line).ToArray() is [{ At: 0 } called] && called.Seat != him && VoteThatOne().Match(line, saying.Names[called.Seat].Length) is { Success: true } vote ? $"{line[..vote.Groups["him"].Index]}{saying.Names[him]}{line[(vote.Index + vote.Length)..]}"
            : HeDid().Replace(VoteHim().Replace(WhoDidHe().Replace(line, saying.Names[him]), saying.Names[him]), he => $"{he.Groups["lead"].Value}{saying.Names[him]}{(he.Groups["is"].Success ? " is" : "")}") : line;

    /// <summary>"Ada is the other wolf", and then "Bram, did you know?"</summary>
    private string NameKnown(string line, Saying saying) =>
        Subject(saying) is >= 0 and var him && him != saying.Speaker ? KnewIt().Replace(line, $"what do you think of {saying.Names[him]}") : line;

    [GeneratedRegex(@"\bdid (?:you|u) know(?: that| it| about (?:him|her|it|that))?(?=\W*$)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex KnewIt();

    /// <summary>"Who did he vote for?", "you said he was good", "is he the Seer?", "who killed him?"</summary>
    [GeneratedRegex(@"(?<=\b(?:who|whom) did )(?:he|she)(?= (?:vote|accuse|suspect|defend|look|check|protect)\b)|(?<=\byou (?:just )?(?:said|thought|claimed|swore|told us)(?: that)? )(?:he|she)(?= (?:is|was)\b)|(?<=^\W*(?:(?:and|but|so|ok)\W+)*(?:is|was) )(?:he|she)(?= (?:(?:really|also|maybe) )?(?:an?|the|our) )|(?<=\bwho (?:killed|bit|ate|murdered|hanged) )(?:him|her)(?=\W*$)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhoDidHe();

    /// <summary>"Ada, then we vote for that one", where somebody is only called before</summary>
    [GeneratedRegex(@"\G[,:!]? (?:(?:then|so|ok|okay|well|and|now)[, ]+)*(?:(?:let'?s|we|shall we|should we|can we|you|please|i say|just) (?:(?:all|should|could|can|will|both|just) )*)?(?:vote|hang)(?: for| out)? (?<him>him|her|(?:that|this) (?:one|guy|person))\b|\G[,:!]? (?:(?:vậy|thế|thì|mình|ta|cùng|hãy|chúng ta|tụi mình) )*(?:vote|treo|bỏ phiếu)(?: cho)? (?<him>(?:người|bạn|đứa) (?:đó|này|ấy|kia)|nó)(?!\w)|\G[,:!]? ?(?:งั้น|เรา|มา|ก็)*โหวต(?<him>คนนั้น|คนนี้|มัน)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex VoteThatOne();

    /// <summary>"Ada, vote him with me?"</summary>
    [GeneratedRegex(@"(?<=\bvote (?:for )?)(?:him|her)(?= (?:with (?:me|us)|too)\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex VoteHim();

    [GeneratedRegex(@"^(?<lead>\W*(?:(?:and|because|cause|but|also)\W+)?)(?:he|she)(?:(?<is>'s)|(?= (?:is|was|voted|votes|didn'?t|doesn'?t|hasn'?t|never|only|always|killed|accused|defended|lied|lies|said|says|wants|changed)\b))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex HeDid();

    [GeneratedRegex(@"^\W*(?:(?:and|because|cause)\W+)?(?:he|she|they)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex BeginsWithHim();

    [GeneratedRegex(@"^(?:(?:but|and|remember|look|so|hey|guys)\W+)*(?<who>\w+(?: \w+)?) (?:was (?:the|our) \w+(?: \w+)??,? and (?:(?:he|she) )?)?(?:(?:said|says|told us|thought|knew|warned us|claimed)(?: that)?|(?<bad>(?:accused|suspected|was against|didn't trust|didnt trust))|(?<good>(?:trusted|believed|defended|vouched for))) (?<rest>[^?]+?)(?: (?:yesterday|before|all day))?(?:,? (?:did|was|does|is)n'?t (?:he|she))?[.! ]*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfTheDead();
}
