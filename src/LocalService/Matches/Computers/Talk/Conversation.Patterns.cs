using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>English turns of phrase whose meaning depends on what was said before.</summary>
internal sealed partial class Conversation
{
    /// <summary>What somebody may have done by night, or will do, by the cards that can.</summary>
    [GeneratedRegex(@"(?<Hunter>\b(?:take|taking|bring) (?:\w+ ){0,2}(?:with (?:you|u)|along|down)\b|\bkéo (?:ai )?theo\b|พา(?:ใคร)?ไปด้วย|ลาก(?:ใคร)?ไปด้วย)|(?<Witch>(?<Bodyguard>(?<Protector>(?<Angel>\b(?:protect|save|guard|rescue)(?:ed)?\b|bảo vệ|\bcứu\b|คุ้มกัน|ปกป้อง|ช่วยใคร))))|(?<Witch>\b(?:potions?|poison(?:ed)?|heal(?:ed)?)\b|thuốc|bình độc|ยาพิษ|ยาถอน)|(?<Gunner>\b(?:shoot|shot|bullets?|gun)\b|\bbắn\b|ยิง)|(?<Jailer>\b(?:jail(?:ed)?|lock(?:ed)? (?:\w+ )?up|imprison(?:ed)?)\b|\bnhốt\b|ขัง)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex DeedOfCard();

    /// <summary>What the dead say to each other about coming back, their new home and those who don't hear them.</summary>
    [GeneratedRegex(@"(?<back>^[^?]*\b(?:will|'?ll|can|is going to|is gonna|could) (?:\w+ )?(?:bring me back|revive me|wake me up|get me back)\b[^?]*$|^[^?]*\b(?:sẽ|có thể) (?:hồi sinh|cứu sống|gọi) mình[^?]*$|จะชุบเรา|จะปลุกเรา(?:กลับ|ขึ้น))"
        + @"|(?<here>\bis it (?:(?:always|really) )?(?:this |so |that )?(?:cold|dark|quiet|boring|lonely|foggy|windy)\b|\bở đây (?:lúc nào cũng |có )?(?:lạnh|tối|buồn|chán|vắng)\b|(?:ที่นี่|โลกวิญญาณ)(?:หนาว|มืด|เงียบ|เหงา))"
        + @"|(?<sigh>\bhọ (?:lại |đang |toàn )*(?:vote|bỏ phiếu|treo) (?:nhầm|sai)\b|โหวตผิด(?:คน|ตัว)|\bthey(?:'?re| are| all| will)*(?: going to)? vot(?:e|ing)(?: for| out)? the wrong (?:one|person|guy|player)\b|\bwhy (?:do|don'?t|won'?t|can'?t) they\b[^?]*\b(?:listen|see|hear|understand|get)\b|\bthey (?:never|don'?t|won'?t) (?:listen|see it|hear us|understand|get it)\b|\b(?:i|we) told them\b|\bif only (?:they|(?:i|we) could tell)\b|\bthey(?:'?ll| will| are going to) never (?:find out|know|see|learn|get it|guess)\b|\bhọ (?:không|chẳng) (?:chịu )?(?:nghe|thấy|hiểu)\b|ทำไม(?:พวก)?เขาไม่(?:ฟัง|เห็น|เชื่อ)|(?:พวก)?เขาไม่ฟังเลย)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AmongGhosts();

    /// <summary>
    /// Stops at the "@", so "win this for poor @" matches with or without a number after it, but a
    /// name still in letters doesn't. Nothing is captured: whose sake it is has to be found by
    /// other means.
    /// </summary>
    [GeneratedRegex(@"\b(?:do (?:this|it)|win(?: (?:this|it))?|fight|keep going) for (?:poor )?@|\b(?:thắng|cố gắng|chơi) vì @|(?:ชนะ|สู้)เพื่อ ?@", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex ForHim();

    /// <summary>
    /// English needs were or was before the couple, so "are they in love" is left out. The
    /// Vietnamese and Thai phrases carry no tense and match at any time. [^?]* keeps subject and
    /// love within the same question.
    /// </summary>
    [GeneratedRegex(@"\b(?:were|was) (?:they|he|she|those two|both)\b[^?]*\b(?:in love|lovers|a couple)\b|\bdid they love each other\b|\byêu nhau\b|(?:รัก|เป็นแฟน)กัน", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WereInLove();

    /// <summary>What one says to somebody with whom one feels alike, or at whose joke one laughs.</summary>
    [GeneratedRegex(@"^\W*@[\s,!.:]*(?:(?:yes|oh|and|well|true|haha|lol|ha)\W+)*(?:(?:me too|same(?: here)?|so (?:do|am|did|have|was|would) i|neither (?:do|am|did) i|me neither|i (?:know (?:that|the) feeling|feel the same|agree with your \w+)|(?:your|ur) (?!vote|claim|suspicion)\w+ is (?:so )?right|my \w+ (?:says|said|does|thinks|has) the same|mình cũng vậy|mình cũng thế|เหมือนกัน(?:เลย)?|เราก็ด้วย)[^?@]*|(?<laughs>(?:(?:ha){2,}h?|a*ha+ha\w*|lol|lmao|rofl|hi(?:hi)+|he(?:he)+|5{3,}\+?|kkk+|😂|🤣)\W*)+)$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex NodsAlong();

    /// <summary>"Why does Bram suspect you?" in Vietnamese and Thai.</summary>
    [GeneratedRegex(@"\bsao @ (?:lại |cứ )?(?:nghi(?: ngờ)?|tố|vote|bầu) (?:bạn|cậu)\b|ทำไม ?@ ?(?:ถึง)?(?:สงสัย|โหวต|กล่าวหา)(?:คุณ|เธอ)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex DoubtsYou();

    /// <summary>What is said of those whom the village has voted out.</summary>
    [GeneratedRegex(@"\b(?:(?<you>you|u)(?<all> (?:all|guys|both|people|idiots|fools|lot|two))*|they|we|everybody|everyone)(?:'?ve| have)?(?: (?:just|really|finally|all|actually))* (?:got|caught|hanged|killed|murdered|found|hit|lynched|executed|voted out|voted for|sacrificed) (?:(?<bad>one|him|her|(?:an?|the|another) (?:real )?(?:wolf|zazovuda|killer|monster|bad (?:one|guy)))(?! (?:of|who|chance|try|shot|vote|day|night|guess|more|last)\b)|(?:(?:an?|the|our|another) )+(?:(?:real|poor) )?(?:(?<good>innocent|good (?:one|person|player|guy)|harmless)\b|\w+))"
        + @"|\b(?<bad>one|1) (?:(?:wolf|zazovuda|killer|monster|enemy|bad (?:one|guy)) )?(?:less|fewer|down|gone)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfVerdict();

    /// <summary>
    /// Unanchored, so "do you agree?" and "i agree with him" match alike; it doesn't tell a
    /// question from a statement. The word boundaries keep out "disagree" and "agreed".
    /// </summary>
    [GeneratedRegex(@"\bagree(?: with me)?\b|\bsee it (?:like|as) (?:me|i do)\b|\bsame opinion\b|\bđồng ý\b|เห็นด้วย", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AgreesWithMe();

    [GeneratedRegex(@"^\W*(?:(?:yes|yeah|yep|sure|ok|okay|right|agreed|definitely|exactly|of course|đúng|ừ|ใช่)\W+)+@\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SaysYesTo();

    /// <summary>"Do you believe that?"</summary>
    [GeneratedRegex(@"\b(?:do|did|can|could|would) (?:you|u) (?:(?:really|also|still|all) )*(?:believe|buy|think|agree with) (?:that|this|it|so)\b(?! (?:is|was|it'?s)\b)(?=\W*$)|\bwhat do (?:you|u) (?:think|(?<say>say)) (?:about|to|of) (?:that|this|it)(?=\W*$)|\b(?:that|this|it) convinced? (?:you|u)\b|\b(?:có )?tin (?:điều|chuyện) (?:đó|này) không|\bnghĩ sao về (?:điều|chuyện) (?:đó|này)|เชื่อเรื่อง(?:นั้น|นี้)ไหม", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex ThinksOfThat();

    /// <summary>What somebody says of his own claim.</summary>
    [GeneratedRegex(@"\bi (?:(?:only|just|really) )*(?:wanted|tried|was trying|hoped) to (?:look|seem|feel|be|sound|appear) (?:\w+ )?(?:important|special|clever|smart|useful|interesting|helpful|cool|a hero)\b|\bi (?:(?:only|just) )*(?:made (?:it|that|this|all that|everything) up|pretended)\b|(?:mình|tui|tôi|em) (?:chỉ )?(?:muốn|định) (?:ra vẻ|tỏ ra|làm ra vẻ|được chú ý)|(?:เรา|ฉัน|ผม)(?:แค่|ก็แค่)?อยาก(?:ดู|ให้ตัวเองดู|เป็นคน)?(?:สำคัญ|เด่น|เท่|ฉลาด)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OwnsUp();

    /// <summary>"Four of you say Villager, but there are only three."</summary>
    [GeneratedRegex(@"\b(?:two|three|four|five|six|seven|[2-9]|several|too many) (?:(?:of (?:you|us|them)|people|players|persons|others|villagers|different) )*(?:(?:all|now|already|have|just) )*(?:say|said|claim(?:ed|ing)?|call themselves|pretend|want to be)\b[^?]*\b(?:only|but|one|two|lies?|lying|liars?|can'?t|cannot|too many|impossible|wrong)\b"
        + @"|(?:\b(?:there (?:are|can'?t be|cannot be)|(?:we|they)(?: now)?(?:'?ve| have)(?: got)?(?: now)?)|^\W*(?:(?:so|ok|hm+|well|guys)\W+)*) ?\b(?:two|three|four|five|[2-9]) (?!wol|zazo|kill|of|more|people|players|nights?|days?|left|votes?)\w+(?: \w+)?[,.!:;]* [^?]*\b(?:lies|lying|liars?|fake)\b"
        + @"|(?:hai|ba|bốn|năm|sáu|[2-9]) (?:người|bạn)(?: (?:cùng|đều|đã|cũng))* (?:nói|nhận|khai|xưng|bảo)\b[^?]*(?:chỉ có|nói dối|nói xạo|mà|thôi)|(?:สอง|สาม|สี่|ห้า|หก|[2-9]) ?คน(?:ที่)?(?:บอก|อ้าง|เคลม|พูด)[^?]*(?:แต่|แค่|โกหก)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex CountsClaims();

    /// <summary>Where a count ends with a name, as in "so it is Ada!"</summary>
    [GeneratedRegex(@"\b(?:vote(?: for| out| cho)?|(?:it'?s|it is|it must be|it can only be|that leaves|leaves|i (?:think|say|suspect|pick|choose)(?: it'?s| it is)?|(?:vậy|chắc|thì|nên) là))(?: only)? (?:@|\d{1,2})(?=\W*(?:$|[.,!;]))|(?:โหวต|ก็คือ|ต้องเป็น|งั้น) ?@", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Settles();

    /// <summary>Asks whether a card is claimed twice.</summary>
    [GeneratedRegex(@"\b(?:is|are|isn'?t|aren'?t|do we have|have we|have we got|any) (?:(?:there|we) )?(?:(?:also|maybe|still|perhaps) )?(?:another|any other|other|a second|a different|more)\b(?! (?:suspects?|wol|zazo|kill|way|idea|question|word|plan)\w*)|\b(?:còn|có) (?:một )?[\w ]{3,20} (?:khác|thứ hai|nữa) (?:không|ko|hông|hả)\b|(?:มี|ยังมี)\S+(?:อีกคน|คนอื่น|อีก)(?:ไหม|มั้ย|หรือเปล่า|รึเปล่า|ป่าว)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AsksForSecond();

    /// <summary>Asks the others not to vote for somebody after all.</summary>
    [GeneratedRegex(@"^(?!.*\b(?:me|my|mine)\b).*\b(?:(?:take|move|change|withdraw|remove|switch|pull|undo)(?: back)? (?:(?:all|your|the|those|these) )*votes?\b|(?:stop|don'?t|do not|quit) vot(?:e|ing)\b(?= *(?:him|her|them|now|yet|guys|please|everybody|everyone|all)*\W*$| *[.,!;]))"
        + @"|\b(?:rút|đổi|lấy) (?:lại )?(?:phiếu|vote)\b(?!.*\b(?:mình|tui|tôi)\b)|\b(?:đừng|khoan|dừng) (?:vote|bỏ phiếu)(?: nữa)?(?=\W*$|[.,!])|(?:ถอน|เปลี่ยน|ย้าย|เอา)โหวต(?!.*(?:เรา|ฉัน|ผม))|(?:อย่าเพิ่ง|หยุด)โหวต", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex TakesVotesBack();

    /// <summary>"One of Bram, Ada and Tib", "Bram, Ada or Tib must be a wolf"</summary>
    [GeneratedRegex(@"\b(?:one|1) of (?:(?:you|these|them|those|the)(?: (?:two|three|four|five|[2-9]))?\b[^@]*|(?:@\W*(?:(?:and|or)\W+)?){3,})|^\W*(?:(?:it'?s|so|i think|either|maybe|it is|i say|it must be|between)\W+)*(?:@\W*(?:(?:and|or)\W+)?){3,}(?:must be|is|has to be|one of|1 of)\b|(?:một trong|1 trong)|(?:หนึ่ง|คนหนึ่ง|คนนึง|1) ?ใน", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OneOfThem();

    /// <summary>
    /// The space that ends the "i poison" and Vietnamese forms is part of the pattern: something
    /// must follow the verb, so "i have poisoned bram" matches and a line that stops at "poisoned"
    /// doesn't. Vietnamese is also taken as typed without accents. Trimming those spaces would
    /// widen the match.
    /// </summary>
    [GeneratedRegex(@"\bi(?:'?ve| have|'?ll| will| am going to|'?m going to|'?m gonna)?(?: just| already)* poison(?:ed)? |\bgets? my poison\b|\bmy poison (?:is for|goes to|takes) |(?:mình|minh|tui|tôi|toi)(?: (?:sẽ|se|đã|da|vừa|vua|mới|moi))* (?:đầu độc|dau doc|bỏ độc|bo doc) |(?:เรา|ฉัน|ผม)(?:จะ|ได้|เพิ่ง)*(?:วางยา|ใช้ยาพิษ)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Poisons();

    [GeneratedRegex(@"\bi(?:'?ll| will|'?d| would|'?m going to|'?m gonna)? (?:rather )?(?:take|pick|choose|get|kill|go (?:for|with)) @(?<whom>\d+) (?:instead|then)\b|(?:mình|tui|tôi) (?:sẽ )?(?:lấy|chọn|giết|đổi sang) @(?<whom>\d+) (?:thay|vậy)|(?:เรา|ฉัน|ผม)(?:จะ|ขอ)*(?:เอา|เลือก|ฆ่า|เปลี่ยนเป็น) ?@(?<whom>\d+) ?แทน", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Instead();

    /// <summary>
    /// "12 Bram is odd" gives number 12 and name "Bram". It knows no names: "2 wolves left" gives 2
    /// and "wolves", so the word has to be compared with the players. A number of three digits
    /// fails, as the third digit is neither space nor comma and the pattern is tied to the start.
    /// </summary>
    [GeneratedRegex(@"^\W*(?<number>\d{1,2})[\s,]+(?<name>\p{L}+)", RegexOptions.CultureInvariant)]
    private static partial Regex NumberAndName();

    /// <summary>
    /// "Bram, number 7?" gives who "Bram" and number 7. The line must end in a question mark or a
    /// tail such as "or not", so plain "Bram 7" is left alone. The greetings in front are optional,
    /// and the engine gives one back if it needs a word for who: "hey 7?" matches with who "hey".
    /// So who isn't sure to be a name.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:hey|so|ok|and|hi)\W+)*(?<who>\p{L}+)(?:[\s,:>-]+(?:number |no\.? ?|num |player |số |เบอร์ ?)?|เบอร์ ?)#?(?<number>\d{1,2})(?:,? (?:yes or no|or (?:no|not|what)|or\W*$|hả|sao|ไหม|เหรอ)\W*|\s*\?+\W*)$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex CallAndNumber();

    /// <summary>Whom the pack was after, whom somebody has kept from it: only those who were there know.</summary>
    [GeneratedRegex(@"\b(?:than(?:k|x)\w*|thx|ty|tysm|props|kudos|bless\w*|gj|respect|(?:good|great|nice) (?:job|work|save|one)|well done)\b[^@?]*\b(?:who|whoever|some(?:body|one)|bodyguard|protector|witch|healer|doctor|guard)\b[^@?]*\b(?:protect|sav|guard|heal|rescu)\w*(?: over)? @(?<whom>\d+)"
        + @"|^\W*(?:gj|(?:good|great|nice) (?:job|work)|well done)\b[^@?]*\b(?:protecting|saving|guarding|healing) @(?<whom>\d+)"
        + @"|^(?:(?!\bif\b)[^@?])*\b(?:bodyguard|protector|witch|some(?:body|one))(?: has| just| must have| probably)* (?:saved|protected|healed|guarded) @(?<whom>\d+)"
        + @"|^(?:(?!\bif\b)[^@?])*\b(?:wolf|wolves|zazovudas?|pack|they) (?:tried|wanted|went|attacked|bit|targeted|came)\b[^@?]* @(?<whom>\d+)\b[^?]*\b(?:but|fail\w*|protected|saved|surviv\w*)\b"
        + @"|^\W*(?:(?:damn|wow|so|omg|phew|ok)\W+)*@(?<whom>\d+),? (?:(?:you|u) )?(?:(?:almost|nearly) (?:died|got (?:eaten|bitten|killed))|would(?:'?ve| have| be) (?:died|dead|been (?:eaten|bitten))|(?:should|can|could|must|better) (?:really )?thank\b.*\b(?:bodyguard|protector|witch|guard|healer)|survived\b|(?:was|were|got) (?:(?:so|very|really|damn) )?(?:lucky|saved|protected|attacked|bitten|targeted))\b(?!.*\bvot)"
        + @"|\b(?:cảm|cam) (?:ơn|on) (?:ai|người|nguoi|bảo vệ|bao ve|phù thủy|phu thuy)\b[^@?]*(?:cứu|cuu|bảo vệ|bao ve|canh) @(?<whom>\d+)|^[^@?]*\b(?:bảo vệ|bao ve|ai đó|ai do|có người|co nguoi) (?:(?:đã|da|vừa) )*(?:cứu|cuu) @(?<whom>\d+)|^\W*@(?<whom>\d+) (?:(?:đêm|dem) qua )?(?:suýt|suyt|xém|xem) (?:(?:nữa|thì|bị) )*(?:chết|chet|cắn|can|ăn)\b"
        + @"|ขอบคุณ[^@?]*(?:ช่วย|คุ้มกัน|ปกป้อง|กัน|เฝ้า) ?@(?<whom>\d+)|^\W*(?:เมื่อคืน)?@(?<whom>\d+) ?(?:เมื่อคืน)?เกือบ(?:ตาย|โดน)|หมา[^@?]*กัด ?@(?<whom>\d+)[^?]*(?:ไม่ตาย|รอด|พลาด)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex KnowsPrey();

    /// <summary>When somebody has voted, or that he has done so twice.</summary>
    [GeneratedRegex(@"(?<turned>\b(?:why|how come)\b[^.!?]*\b(?:chang|switch|flip)\w*\b(?!.*\bmind (?:about|on)\b)|\b(?:why|how come)\b[^.!?]*\bvot\w* (?:twice|two times|again)\b|\b(?:why|how come)\b[^.!?]*\b(?:t[ao]ke|taken|withdr[ae]w) (?:\w+ )?votes?(?: back)?\b|\b(?:you|u) (?:(?:just|then|also|suddenly) )*(?:changed|switched|flipped)\b|^\W*(?:@\W+)?(?:so )?first (?:@|\d+)\W+(?:and |but )?(?:then|now) (?:@|\d+)\W*$|\bsao\b.*\b(?:đổi|doi) (?:phiếu|phieu|vote|ý|y)\b|(?:ทำไม.*เปลี่ยน(?:ใจ|โหวต)|เปลี่ยน(?:ใจ|โหวต)ทำไม))"
        + @"|(?<late>\b(?:why|how come)\b[^.!?]*\b(?:(?:wait|take|took)\w*(?: you)? so long|so (?:late|slow)\w*|vot\w* (?:last|late)|at the (?:very )?(?:end|last \w+))\b(?!.*\b(?:say|tell|claim|speak)\b)|\bsao\b.*\b(?:vote|phiếu|phieu)\b.*\b(?:trễ|tre|muộn|muon|chậm|cham|lâu|lau|cuối|cuoi)\b|ทำไม.*โหวต.*(?:ช้า|สุดท้าย|นาน))"
        + @"|\b(?:why|how come)\b[^.!?]*\b(?:(?:so|too) (?:fast|quick|quickly|early|soon)|vot\w* (?:first|early|right away|immediately|at once)|in (?:such )?a (?:hurry|rush))\b|\bvoted (?:right away|immediately|at once|(?:so|too) (?:fast|early|quickly))\b.*\bwhy\b|\bsao\b.*\b(?:vote|phiếu|phieu)\b.*\b(?:sớm|som|nhanh|lẹ|le|vội|voi)\b|ทำไม.*โหวต.*(?:เร็ว|ไว|คนแรก)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex HowVoted();

    /// <summary>
    /// Narrower than the turned group of HowVoted: "changed" isn't taken, and the Vietnamese verb
    /// counts only together with the word for the ballot.
    /// </summary>
    [GeneratedRegex(@"\b(?:switch|flip)\w*\b|\b(?:đổi phiếu|doi phieu)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Switches();

    /// <summary>
    /// Points at somebody by name and "you", as in "honestly, @, you." or "you, @!". After that the
    /// line must end or go on after a full stop, exclamation mark or comma, and the lookahead then
    /// refuses words such as "talk" or "answer": "you, @, answer" calls on somebody to speak rather
    /// than naming him. A question mark right after it fails too.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:honestly|well|probably|maybe|ok|i think|i say|i'?d say|definitely|easy)\W+)*(?:@\W+(?:you|u)|(?:you|u),? @)(?:[.!,](?!.*\b(?:talk|speak|say|answer|tell|turn|who|what)\b)|\s*$)|^\W*@,? (?:bạn đó|bạn chứ ai)\b|^\W*(?:bạn đó|là bạn),? @|^@ ?(?:ก็)?(?:เธอ|แก)(?:นั่นแหละ|ไง|แหละ)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex YouThere();

    /// <summary>Wonders at what the pack has done, and doesn't ask who it was.</summary>
    [GeneratedRegex(@"\b(?:who|what (?:kind|sort) of \w+) (?:would|could|can|might|bites|kills|eats|does that)\b[^.!?]*(?:bit|eat|kill|attack|hurt|murder|do that|do such|night)|\bwhy (?:(?:would|did|do|does) (?:they|the (?:wolves|pack|zazovudas)|any\w+|some\w+)|kill|bite|eat)\b(?!.* (?:me|you|u)\b)|\bhow did (?:they|the (?:wolves|pack|zazovudas)) (?:\w+ )?(?:find|know|guess|figure|spot)\b|\bwhat did .{1,20} ever do to\b|\bai (?:mà |lại |nỡ |đi )+(?:cắn|giết|hại|ăn)\b|\bsao (?:\w+ ){0,3}(?:cắn|giết) (?!bạn|mình)|\bsao (?:sói|tụi nó|bọn nó|chúng) (?:\w+ )?(?:biết|tìm)\b|ใคร(?:จะ|มัน|กัน)*(?:กัด|ฆ่า|ทำร้าย).*(?:ลง|คืนแรก)|ทำไม(?:หมาป่า|หมา|พวกมัน|มัน|ต้อง|ถึง)+(?:กัด|ฆ่า|รู้|เลือก)(?!เธอ|เรา)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhyThatOne();

    /// <summary>What is said to whoever won't be there much longer.</summary>
    [GeneratedRegex(@"\b(?:r\.?i\.?p|rest in peace|so long|farewell|(?:nice|good) (?:knowing|meeting|to have known) (?:you|u)|say (?:hi|hello) to|graveyard|(?:see|meet) (?:you|u) on the other side|(?:vĩnh|vinh) (?:biệt|biet)|(?:an|yên|yen) (?:nghỉ|nghi)|gửi lời (?:chào|hỏi thăm))\b|ไปสู่สุคติ|ไปที่ชอบ|ฝากทักทาย|ฝากสวัสดี", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Farewells();

    /// <summary>A killer's words that are taken back at once.</summary>
    [GeneratedRegex(@"\b(?:delicious|tasty|yummy|juicy|we (?:ate|bit|killed|hunted)|i (?:ate|bit|killed|hunted))\b[^?]*\b(?:i mean\w*|oops|i said nothing|poor)\b|\b(?:good|nice|great|excellent|tasty|wise) (?:choice|pick|bite|meal|dinner)\b[^?]*\bi mean\b|\b(?:ngon|tụi mình (?:ăn|cắn|giết)|tui minh (?:an|can|giet)|mình (?:ăn|cắn|giết))\b[^?]*(?:ý (?:mình )?là|y (?:minh )?la|à không|a khong|nhầm|tội nghiệp|toi nghiep)|(?:อร่อย|น่ากิน|เรา(?:กิน|กัด|ฆ่า))[^?]*(?:เอ๊ย|หมายถึง|ไม่ใช่|สงสาร)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Blurts();

    /// <summary>What calls the whole village.</summary>
    [GeneratedRegex(@"\b(?:every(?:body|one)|all of (?:you|u|us)|(?:you|u|we|let'?s) all|each of (?:you|u|us)|guys|people|mọi người|moi nguoi|cả làng|ca lang|tất cả|tat ca|từng người|tung nguoi)\b|ทุกคน|ทั้งหมู่บ้าน", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex ToAll();

    /// <summary>
    /// The first form needs "you" as the one bitten, as in "why did the wolves choose you?"; the
    /// "why" forms of WhyThatOne that speak of the pack refuse just that word, so the two share the
    /// question between them. The second form names the victim and must close with the question:
    /// "they attacked @, do you know why?"
    /// </summary>
    [GeneratedRegex(@"\bwhy (?:(?:did|do|would) )?(?:they|the (?:wolves|pack|zazovudas)|wolves|zazovudas)\b.* (?:bite|bit|eat|attack|attacked|kill|hunt|want|choose|pick|(?:come|go) for) (?:you|u)\b|\b(?:some(?:body|one)|they|the (?:wolves|pack|zazovudas?)) (?:attacked|bit|went for|(?:tried|wanted) to (?:kill|bite|eat|attack)) @[^?]*\b(?:do (?:you|u) know why|(?:any|an) idea why|why (?:you|u))\W*$|\bsao (?:lại )?(?:(?:ma |bọn |tụi |lũ )?sói|tụi nó|chúng nó|chúng) .*(?:cắn|ăn|giết) (?:bạn|cậu)\b|ทำไม(?:พวก)?(?:หมาป่า|มัน)(?:ถึง|อยาก|จะ|ต้อง)*(?:กัด|กิน|ฆ่า)(?:เธอ|คุณ)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhyBitten();

    /// <summary>
    /// Only shows that an aura is spoken of somewhere in the line; who has it and whether it is
    /// asked or told isn't looked at. "auras" fails at the closing word boundary.
    /// </summary>
    [GeneratedRegex(@"\baura\b|hào quang|ออร่า", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Aura();

    /// <summary>
    /// The whole line must be "why not" and small words before it. "Why not tell us?" fails here
    /// and belongs to ThenWhyNot, which lets a few words follow.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:but|and|so|ok|oh|mà|vậy)\W+)*(?:why not|(?:tại |vì )?sao (?:lại )?không|ทำไม(?:ถึง)?ไม่(?:ล่ะ|ละ)?)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyWhyNot();

    /// <summary>
    /// The lookahead at the start scans the whole line first and refuses it if it speaks of
    /// yesterday or last night, so "who did you lock up last night?" doesn't count, while "why did
    /// you pick me?" does. Some short forms, such as "what's this?" and "who's there?", must stand
    /// at the end of the line, because with more words after them they could ask about anything.
    /// </summary>
    [GeneratedRegex(@"^(?!.*(?:\b(?:yesterday|last night|before|hôm qua|đêm qua)\b|เมื่อวาน|เมื่อคืน)).*(?:\bwhere (?:am i|are we)\b|\bam i (?:in (?:jail|prison|a cell|your cell|trouble)|locked (?:up|in)|jailed|arrested|(?:a|your|the) prisoner)\b|\bwhom? (?:did|have) (?:you|u) (?:lock|jail|imprison|arrest|catch|caught)|\bwho(?:'s| is|s) (?:your|the) prisoner\b|\bwhy (?:did|have|do|are) (?:you|u) .*\b(?:lock|jail|arrest|imprison|prison|here|hold|keep|chose|choose|pick)|\bwhy (?:am i|me)\b|\bwhat(?:'s| is|s) (?:this(?: place)?|happening|going on)\W*$|\bwho(?:'s| is|s) (?:there|this|that)\W*$|(?:mình|tui|tôi) (?:đang )?ở đâu|\bsao (?:bạn |cậu )?(?:lại )?(?:nhốt|bắt|giam) (?:mình|tui|tôi)|\b(?:nhốt|giam) ai\b|\bsao (?:lại )?(?:là )?(?:mình|tui|tôi)\W*$|^\W*ai (?:đó|đấy|vậy|thế)\W*$|(?:เรา|ฉัน|ผม|ที่นี่)(?:อยู่)?(?:ที่)?ไหน|ทำไม(?:ถึง|ต้อง)?(?:ขัง|จับ)?(?:เป็น)?(?:เรา|ฉัน|ผม)|ขังใคร|^ใคร(?:น่ะ|อะ|อ่ะ|เนี่ย))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfCell();

    /// <summary>What may follow on the name of whoever is only called.</summary>
    private const string Alone = @"(?:\s*(?:ล่ะ|ละ|thì sao))?\s*\?*\s*$";
    private const string Questions = @"(?:(?:who|whom|what|why|how|where|which)\b[^@?]*\b(?:you|u|your|ur|yours)\b|(?:are|do|did|have|can|will) (?:you|u)\b|(?:yours|urs)\b|(?:bạn|cậu|vai|nghi|là ai)\b|(?:แล้ว)?(?:ของ)?(?:เธอ|คุณ)|(?:สงสัย|โหวต|เชื่อ|เห็น|เป็น|คิด|บท|ล่ะ))";

    /// <summary>Who is called at the beginning, as in "hey Bram, who are you?" and "Bram who are you?", or at the end, as in "who are you, Bram?"</summary>
    [GeneratedRegex($@"^\W*(?:(?:hey|hi|hello|so|ok|now)\W+)*@(?<who>\d+)(?:\s*[,:!]|\s*(?:ơi,?\s+)?(?={Questions}))|^(?=[^@?]*\b(?:you|u|your|ur|yours|bạn|cậu)\b)[^@?]*?(?:,\s*|(?<=\b(?:you|u|yours|role|card))\s+)@(?<who>\d+)(?=\s*(?:\?|$))|^@(?<who>\d+)(?={Alone})", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Call();

    /// <summary>Where a line may turn to somebody else: after a sentence, or before his name and a question.</summary>
    [GeneratedRegex($@"(?:(?<=[?!.])\s*|(?:,\s*|\s+)(?=(?:(?:and|but|còn|แล้ว|ส่วน)\s*)?@\d+,?\s*{Questions}))(?:(?:and|but|còn|แล้ว|ส่วน)(?:\s+|(?=@)))?(?=[^\s?!.])", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Next();

    /// <summary>
    /// Apology, thanks and praise are lumped together, at any place in the line; it doesn't say
    /// which of them was meant. IsSorry singles out the apology.
    /// </summary>
    [GeneratedRegex(@"\b(?:sorry|forgive|thanks?|thx|well played|well done|good (?:job|game|one)|gg|congrat\w*|apologi[sz]e|xin lỗi|cảm ơn|cám ơn|chơi (?:hay|giỏi)|tha lỗi)\b|ขอโทษ|ขอบคุณ|เก่งมาก|เล่นดี", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex IsKind();

    /// <summary>
    /// The English form needs an article or "our" after "are you", which keeps out "are you sure".
    /// Vietnamese and Thai have no article, so there the pronoun and the verb are enough.
    /// </summary>
    [GeneratedRegex(@"\b(?:are|r) (?:you|u) (?:(?:really|also) )?(?:the|a|an|our)\b|\b(?:bạn|cậu) (?:có phải )?là\b|(?:เธอ|คุณ)(?:เป็น|คือ)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfOwnCard();

    [GeneratedRegex(@"^@\d+[\s,:]*(?:what (?:do|would) (?:you|u) (?:say|think)|(?:bạn |cậu )?(?:nghĩ|thấy) sao|(?:เธอ)?(?:คิด|ว่า)(?:ยัง)?ไง)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyWhatThink();

    [GeneratedRegex($@"^@\d+{Alone}", RegexOptions.CultureInvariant)]
    private static partial Regex OnlyName();

    /// <summary>After "Bram, who are you?", "and Ada?" is for Ada; after "Bram, whom do you trust?" it may be about her.</summary>
    [GeneratedRegex(@"^(?!.*(?:\b(?:trust|suspect|think|believe|like|know|nghi|tin|nghĩ)\b|สงสัย|เชื่อ|คิด))[^@]*@\d+[^@]*(?:\b(?:you|u|your|ur|bạn|cậu)\b|เธอ|คุณ)[^@]*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AsksOfHimself();

    /// <summary>
    /// A generous test: one question mark or one question word anywhere is enough, so it also takes
    /// a question typed without its mark, and an exclamation such as "what a day".
    /// </summary>
    [GeneratedRegex(@"\?|\b(?:who|whom|what|whats|why|how|where|which|ai|gì|sao)\b|ใคร|อะไร|ไหม|ทำไม|ไง|ล่ะ", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Asks();

    /// <summary>What asks somebody the same as the one before him.</summary>
    [GeneratedRegex($@"^(?:@\d+{Alone}|(?:@\d+[\s,]*(?:and\s+)?)?(?:(?:what|how) about (?:you|u|yours)|you|u|yours|urs|(?:what|who)(?:'?s| is| are) yours|same question|(?:(?:còn|thế) )*(?:của )?(?:bạn|cậu)(?: thì sao| là gì| thì)?|(?:แล้ว)?(?:ของ)?(?:เธอ|คุณ)?(?:ล่ะ|ละ))[\s,]*(?:@\d+)?\s*(?:\?+|$))", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Same();

    /// <summary>
    /// Splits a question about another player's mind or deeds. "who does Bram trust" gives who "who
    /// ", verb "does", whom "Bram" and mind "trust"; who keeps its trailing space. The name must
    /// still be in letters, since \w can't match "@". The second word of whom is lazy, so a single
    /// name isn't stretched over the verb that follows it. Nothing may come before the question,
    /// not even "and". The second alternative adds verbs such as lying and claiming, but only after
    /// "why".
    /// </summary>
    [GeneratedRegex(@"^(?<who>(?:who|whom|what|why|how) )?(?<verb>does|did|is) (?<whom>\w+(?: \w+)??) (?<mind>(?:trust|suspect|think|mean|hate|like|believe|know|say (?:that|so|it)|have (?:something )?against|voting|vote (?:for |against )?me|name me|pick me|blame me|accus(?:e|ing)|defend(?:ing)?)\b)|^(?<who>why )(?<verb>does|did|didn't|didnt|is|has) (?<whom>\w+(?: \w+)??) (?<mind>(?:not |never |always )?(?:vot(?:e|ing|ed)|accus(?:e|ing|ed)|defend(?:ing|ed)?|claim(?:ing|ed)?|lie|lying|lied|push(?:ing|ed)?|chang(?:e|ing|ed)|protect(?:ing|ed)?)\b)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfMind();

    /// <summary>
    /// Only small words may come before "i killed", so "did i say i killed" isn't a confession,
    /// while the rest of the line is free: "ok, i ate him, so what" matches. Unlike Blurts it asks
    /// for no word that takes it back.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:yes|ok|fine|haha|lol|well|and|surprise|i (?:confess|admit)(?: it| that)?)\W+)*i (?:killed|ate|bit|murdered)\b", RegexOptions.IgnoreCase)]
    private static partial Regex Confesses();

    [GeneratedRegex(@"^\W*(?:ok |and |so )*i(?:'ve| have)? (?:just |already )?voted (?:for )?\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex HasVoted();

    /// <summary>
    /// "no, i voted for 3" and "i didn't vote for @" both match, so a match means that a ballot is
    /// spoken of, not that it was cast. A question mark after the name refuses the line.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:no|yes|yeah|nah|ok|but|and|so|well|actually|wait|sorry|hey|yesterday|first|earlier|last time|@)\W+)*i(?:'ve)? (?:(?:have|only|also|just|already) )*(?:voted|did(?:n'?t)? vote|never voted)(?: for| against)? (?:@|\d+)[^?]*$", RegexOptions.IgnoreCase)]
    private static partial Regex TellsBallot();

    /// <summary>
    /// One small word at least must come first: "and today?" matches and bare "today?" doesn't.
    /// "and now" matches InTurn as well.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:ok|and|so|but|then|what about|how about)\W+)+(?:today|now|this time|tonight)\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex OnlyToday();

    /// <summary>
    /// Begs for a hint without saying about what, so the subject has to come from the talk before.
    /// The line must end after the plea, or after "please" or a name: "come on, just a hint,
    /// please" matches, "tell me who it is" doesn't. "come on" is both a filler and a plea, and
    /// stands alone too.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:oh|aw+|come on|pls|please|just|only|but|ok|hey|not even|@)\W+)*(?:(?:give (?:me|us) )?(?:an?|one) (?:(?:little|small|tiny) )?(?:hint|clue|tip)|(?:(?:you|u) can )?tell me|i won'?t tell(?: any(?:one|body))?|come on)(?:\W+(?:please|pls|@))*\W*$|^[\W@]*(?:งั้น|แค่|ขอ)*(?:บอก)?(?:คำใบ้|ใบ้|หน่อยน่า|หน่อยเถอะ|มาเถอะ)(?:มา|ให้|หน่อย|นิดนึง|นิดเดียว|ก็ได้|ได้ไหม|สิ|ที|น่า|นะ)*\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex Coaxes();

    /// <summary>
    /// Asks for more of the same, as in "haha, good one, another!" What there should be more of
    /// isn't in the line: bare "next" matches here and in InTurn, and only the talk before can tell
    /// a joke from a turn.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:no|haha+|lo+l|lmf?ao|rofl|good|nice|great|one|ok|and|that was|funny|more|please|@)\W+)*(?:another|one more|more|again|next)(?: one| joke)?(?: please| pls)?\W*$|^\W*(?:(?:haha+|hay|hay quá|vui quá|nữa)\W+)*(?:kể |thêm )?(?:(?:một |1 )?(?:câu|chuyện|cái) (?:khác|nữa)|nữa)(?: đi| nha)*\W*$|^(?:5+|ฮ่า+|ตลกดี|ขอ|เอา)*\s*อีก(?:เรื่อง|มุก|อัน|คน|ข้อ)?(?:หนึ่ง|นึง|หน่อย|สิ|นะ)*\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex Another();

    /// <summary>
    /// A condition put as a question: "if" must follow "and", "but" or "what", and a question mark
    /// must come later in the line. AndIfNot takes the narrower case of not voting, and "what if
    /// nobody votes?" matches both.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:ok|hm+|but|and|oh|what)\W+)*(?:and|but|what) if\b.*\?", RegexOptions.IgnoreCase)]
    private static partial Regex AndIf();

    /// <summary>Whoever puts his question better still asks the same one.</summary>
    [GeneratedRegex(@"^\W*(?:(?:no|sorry|oh|ok)\W+)*(?:i (?:just |only )?mean(?:t)?|ý (?:mình|tôi|tui) là)\b|^(?:เรา|ฉัน)?หมายถึง", RegexOptions.IgnoreCase)]
    private static partial Regex IMean();

    /// <summary>What only one of them can answer: "did you look at me?", but not "did you all sleep well?"</summary>
    [GeneratedRegex(@"\b(?:did|do|are|were|have|will|would|can|could|won'?t|don'?t) (?:you|u)\b(?! (?:all|guys|two|both|people))|\b(?:you|u) (?:guess|go|start|begin|pick|choose) first\b", RegexOptions.IgnoreCase)]
    private static partial Regex AsksYou();

    /// <summary>
    /// A line that is no more than a preposition, with perhaps a bare "@" after it: "about?" and "i
    /// mean of @" match. It only makes sense as an addition to the question before.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:i mean )?(?:on|about|of)\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex OnlyAbout();

    /// <summary>
    /// The first form asks whether a card has helped anybody, as in "did the witch save someone?";
    /// the lookahead refuses "you" as the one who did it, since that asks the listener about
    /// himself. The second, "was it the witch?", sets the group it and leans on an earlier line.
    /// Its last word can be anything, "was it Ada?" included, so it has to be checked against the
    /// cards.
    /// </summary>
    [GeneratedRegex(@"\b(?:did|has) (?:the |our )?(?!you\b|u\b)\w+ (?:\w+ )?(?:save|protect|heal|guard|help)(?:d|ed)? (?:some|any)(?:one|body)\b|^\W*(?:(?:so|and|ok|maybe|but)\W+)*was (?<it>it|that) (?:the |our )?\w+\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex HasGuarded();

    /// <summary>
    /// Not tied to the end, so it takes "is that true?", where "that" points back, as well as "is
    /// it true that Ada lies?", where the matter follows in the same line.
    /// </summary>
    [GeneratedRegex(@"\bis (?:that|this|it) (?:really )?true\b", RegexOptions.IgnoreCase)]
    private static partial Regex IsTrue();

    /// <summary>
    /// Gives the turn to whoever speaks next, as "you first" or "ok, your turn" do. Any further
    /// word spoils the match, so "who voted first" isn't taken.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:and|now|you|u|its|it's|ok|okay|then|thanks|thank|thx|so|good|great)\W+)*(?:first|next|now|begin|start|your turn)\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex InTurn();

    /// <summary>
    /// Asks the previous question again for another night. The group before is set for words that
    /// count back from the night just spoken of, such as "the night before?" or "yesterday";
    /// without it the night is a fixed one, as in "night 2?", and its number has to be read from
    /// the matched text, as no group holds it. The English form may also follow a punctuation mark,
    /// as in "ok. and the first night?", but must run to the end. The Vietnamese and Thai forms
    /// must fill the line.
    /// </summary>
    [GeneratedRegex(@"(?:^|[.!?:;,)]\s*)\W*(?:and |what about |how about )*(?:on |in )?(?:the )?(?:(?:first|second|third|1st|2nd|3rd) night|night (?:one|two|\d)|n\d|(?<before>(?:night|day) before(?: that)?|before that|before|yesterday))(?:,? (?:who|whom|what|then))?\W*$|^\W*(?:(?:còn|vậy|thế|rồi) )*(?:đêm|ngày) (?:đầu(?: tiên)?|thứ (?:hai|ba)|\d|(?<before>trước(?: đó)?))(?: (?:thì|sao|nữa|ai|soi))*\W*$|^\W*(?:แล้ว)?(?:คืน|วัน)(?:แรก|ที่ ?\d|(?<before>ก่อน(?:หน้า)?(?:นั้น)?))(?:ล่ะ|ละ|อะ|ส่อง|ใคร| )*\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyNight();

    /// <summary>Whoever is called before all that is said, or after it.</summary>
    [GeneratedRegex(@"^\W*@\W+|\W+@(?=\W*$)", RegexOptions.CultureInvariant)]
    private static partial Regex Uncalled();

    /// <summary>
    /// The word of time is what makes the match: "so who is it today?" fits, while "who is it?" is
    /// left to WhoThen. It must also be the last word, so "who did you see last night, Ada?" fails
    /// while the name is in letters.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:so|and|ok|but|well)\W+)*(?:who (?:was|is) (?:it|that)|who(?: did you (?:see|get|find))?) (?:this time|last night|tonight|today|now)\W*$|^\W*(?:lần này|đêm qua|hôm nay) (?:là )?ai\W*$|^(?:แล้ว)?(?:คราวนี้|เมื่อคืน|คืนนี้)(?:เป็น|คือ)?ใคร\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhoThisTime();

    /// <summary>What the dead call out to the living whom they back.</summary>
    [GeneratedRegex(@"^\W*(?:(?:yes+|yay|ha|oh|hey|please|@)\W+)*(?:go+|come on|bravo|well done|good (?:job|one|girl|boy)|hurray|keep going|don'?t give up|(?:you|u) can do it|hold on|hang on)\W+@|\bi (?:(?:really|do|still) )*(?:hope|pray|bet|wish) @ (?:wins?|makes it|will win|can win|survives?|finds|gets|sees)|@\W+(?:(?:you|u|he|she)(?:'?ve|'?s| have| has)? )?(?:(?:has |have |nearly |almost )*got (?:it|him|her|them)|can do it|keep going|go+|don'?t give up|(?:is|are) (?:so |very )?(?:close|on to (?:it|them|him|her)))\b|(?:cố lên|giỏi lắm),? @|@ (?:ơi )?(?:cố lên|giỏi)|สู้ ?ๆ? ?@|@ ?สู้", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Cheers();

    /// <summary>
    /// Presses for an answer. The single words need their question mark, since "yes" or "no"
    /// without it would be an answer itself; "yes or no" does without.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:so |well |just |its |it's )*(?:yes or no|yes\?|no\?|well\?|so\?|and\?)\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex YesOrNo();

    /// <summary>
    /// The verb is left hanging, as in "and do you, @?", so what is asked can only be found in the
    /// line before. A bare "@" may stand before or after; any other word at the end refuses it.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:and |but )?(?:@\W+)?(?:do|did|are|would|can) (?:you|u)(?: (?:too|also))?(?:\W+@)?\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex DoYou();

    /// <summary>What somebody says who has just been accused.</summary>
    [GeneratedRegex(@"^\W*(?:(?:lol|haha|what|um|uh|ok|but|bro|omg|hey)\W+)*(?:no+|nope|nah|wrong|rude|think again|stop(?: it)?|not cool|how dare (?:you|u)|i can explain|(?:you|u)(?:'?re| are| r)? (?:so |dead )?wrong|(?:no,? )?(?:i'?m|i am) not|(?:it(?:'?s| is|'?s really)? )?not (?:me|true|fair)|(?:that'?s|that is) (?:a lie|not (?:true|fair)|unfair|wrong|mean)|(?:no,? )?(?:you|u)(?:'?re| are) not|fake|check again|leave me alone|(?:i'?m|im) new.*|nice try|no way)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Denies();

    /// <summary>What is only said to the dead because they are missed.</summary>
    [GeneratedRegex(@"\b(?:have to (?:die|go|leave)|leave (?:us|me)|miss (?:you|u)|come back|gone)\b", RegexOptions.IgnoreCase)]
    private static partial Regex Laments();

    /// <summary>
    /// Every line taken here is taken by CallsWhy too, so where the two are to be told apart, this
    /// one has to be asked first.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:ok |but |and )?why\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex OnlyWhy();

    /// <summary>
    /// The wider form of OnlyWhy, with "how come", "why him", "explain that" and the Vietnamese and
    /// Thai words. The name of whoever is asked may stand before or after as a bare "@"; what he
    /// should explain has to come from the talk before.
    /// </summary>
    [GeneratedRegex(@"^\W*@?\W*(?:(?:and|but|ok|so)\W+)*(?:why(?: is that| so| though| him| her)?|how come|explain(?: that| this| it)?|(?:tại )?sao(?: vậy| thế)?|vì sao|giải thích(?: đi| coi)?|ทำไม(?:ล่ะ|อะ)?|อธิบาย(?:มา|หน่อย)?)\W*@?\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex CallsWhy();

    /// <summary>
    /// Asks or admits that an earlier vote or deed was a mistake: "was that a mistake?", "we were
    /// all wrong". Since "that" is never spelled out, the line must contain nothing else, or "we
    /// were wrong about Ada" would lose its subject. A bare "@" is allowed at either end for the
    /// one addressed.
    /// </summary>
    [GeneratedRegex(@"^\W*@?\W*(?:(?:so|and|but|ok|then|hm+|oh|well|maybe)\W+)*(?:was (?:that|it|this) (?:really )?(?:right|wrong|smart|wise|fair|a trick|a (?:good|bad|smart) (?:idea|vote|choice|move)|(?:a|our|your) mistake)|(?:it|that|this) was (?:all )?(?:wrong|a bad (?:idea|vote|choice)|(?:a|our|your) mistake)|(?:you|we) were (?:all )?wrong|were (?:you|we) (?:all )?wrong|(?:did )?(?:you|we) (?:make|made) a mistake|(?:do )?you regret (?:it|that|this)|(?:vậy |thế |rồi )?(?:là )?(?:(?:hôm qua|tụi mình|bạn|mình) )*(?:(?:treo |vote |bỏ phiếu )?(?:sai|nhầm)(?: người)?(?: rồi)?(?: hả| à| phải không| đúng không)|nghi (?:sai|nhầm)(?: người)? rồi(?: đó| nha| kìa)?)|(?:สรุป|แล้ว|งั้น)?(?:เมื่อวาน)?(?:เรา|เธอ|คุณ)?(?:โหวต|แขวน)?(?:ผิด|พลาด)(?:คน)?(?:ไปแล้ว|ไป)?(?:เหรอ|หรอ|ใช่ไหม|ใช่มั้ย|หรือเปล่า))\W*@?\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Rues();

    /// <summary>
    /// Reminds somebody of the name he has given: "but you just said @!" There may be two or three
    /// names: a first "@" before the verb is the one called, the one right after the verb is the
    /// one he named, and a last one may call him again. So the names have to be told apart by their
    /// place. "you said @ is a wolf" fails, since little more than a word of time may follow the
    /// name.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:@\W+)?(?:(?:but|wait|hey|hm+|so|what|huh|ủa|ơ|ê|nhưng|mà|khoan)\W+)*(?:(?:you|u) (?:(?:just|already|first) )*(?:said|named)|(?:bạn|cậu) (?:(?:vừa|mới|đã|lúc nãy|hồi nãy) )+(?:nói|bảo|nghi|tố)(?: là)?|(?:เมื่อกี้|ตะกี้)?(?:เธอ|คุณ)(?:เพิ่ง)?(?:บอก|พูด)(?:ว่า)?) ?@(?: (?:mà|rồi|nha|đó|hả|before|just now|earlier)| ?(?:นี่นา|นี่|เหรอ|นะ))*\W*(?:@\W*)?$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex YouSaid();

    /// <summary>What somebody says who was thanked.</summary>
    [GeneratedRegex(@"^\W*(?:@\W+)?(?:(?:oh|aw+|haha|of course|sure|no no|hey|well)\W+)*(?:(?:you'?re|you are|ur|your|u r) (?:(?:very|most|always|so) )?welcome|no problem|no worries|np|my pleasure|any ?time|(?:please )?don'?t mention it|it was nothing|(?:i'?m )?(?:glad|happy) (?:to help|i could help|to)|không có (?:gì|chi)|đừng khách sáo|ไม่เป็นไร|ยินดี(?:เสมอ|จ้า|ครับ|ค่ะ)*|ด้วยความยินดี)(?: (?:at all|friend|neighbou?r|dear|đâu|nha|nhé))*(?:\W+@)?\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex TakesThanks();

    /// <summary>
    /// The name is only called, and what follows is about the speaker: "@, i'm fine" matches. The
    /// lookahead refuses the line if a second name or "you" comes later, because "@, i think you
    /// lie" is about the listener. "im" counts only before certain words, as it is also a
    /// Vietnamese word. The second form takes an answer such as "@ yes, you are", where "you" is
    /// allowed but another name isn't.
    /// </summary>
    [GeneratedRegex(@"^\W*@\W+(?:(?:ok|well|but|and|lol|haha|hey|yes|no|so)\W+)*(?:i(?:'m|'ll|'ve)?|we(?:'re)?|im(?= (?:so|not|just|also|still|a|the|in|on|with|fine|ok|sorry|scared|tired)\b)|it'?s|that'?s|there|let'?s|maybe|the|an?|my|our|this|these|nobody|everybody|everyone|here|now|today|tonight|tomorrow|mình|tụi mình|tui|(?=เรา|ฉัน)\w)\b(?!.*(?:@|\b(?:you|u|your|bạn|cậu|mày)\b|เธอ|คุณ))"
        + @"|^\W*@\W+(?:yes|yeah|yep|no|nope|nah|sure|of course|correct)\b(?!.*@)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex TellsOfMe();

    /// <summary>
    /// Only at the start of the line, where a reason stands as an answer to "why"; "i did it
    /// because" doesn't count. "because", "becuz" and "cause" all fit.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:be)?(?:cause|cuz|cos|coz)\b|^\W*(?:vì|tại|bởi)\b|^เพราะ", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex GivesReason();

    /// <summary>
    /// In English the pity comes before the name, in Vietnamese and Thai on either side of it. The
    /// name must already be an "@".
    /// </summary>
    [GeneratedRegex(@"\bpoor (?:little |old )?@|@ tội (?:nghiệp|quá|ghê)|\btội (?:nghiệp )?@|สงสาร ?@|@ ?น่าสงสาร", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Pities();

    /// <summary>
    /// Takes "what happened", "what's happened" and "what just happened". "What happens" asks about
    /// the rules rather than the past and fails.
    /// </summary>
    [GeneratedRegex(@"\bwhat(?:'?s| has)? (?:just )?happened\b|chuyện gì|เกิดอะไรขึ้น", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhatHappened();

    /// <summary>
    /// One word at any place, so "are you sorry?" matches as much as an apology does. IsKind takes
    /// "sorry" as well, so this one is needed where an apology is to be told from thanks.
    /// </summary>
    [GeneratedRegex(@"\bsorry\b|xin lỗi|ขอโทษ", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex IsSorry();

    /// <summary>
    /// Thai runs the question word, the verb and the noun together without spaces, so word
    /// boundaries are of no use and the phrase is spelled out as a whole.
    /// </summary>
    [GeneratedRegex("ใคร(?:เป็น|คือ)(?:หมาป่า|หมา|zazovuda)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex ThaiForKillers();

    /// <summary>
    /// Verb forms only: "vote", "voted", "voting" and the same of "accuse". The plural "votes"
    /// fails at the word boundary.
    /// </summary>
    [GeneratedRegex(@"\bvot(?:ed?|ing)\b|\baccus(?:ed?|ing)\b|bỏ phiếu|bo phieu|โหวต", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfVotes();

    /// <summary>
    /// The English question must fill the line, so "is she good at this?" isn't taken. With "he" or
    /// "it" the one meant has to be known from before; a bare "@" names him here. The Vietnamese
    /// and Thai forms are tied to the start only.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:and|so|but|ok)\W+)*is (?:he|she|it|that(?: one)?|@) (?:good|bad|evil|dangerous|with us|one of us|on our side)\W*$|^\W*(?:vậy )?(?:nó|lá đó|người đó|vai đó) (?:là )?(?:tốt|xấu|phe nào)\b|^(?:แล้ว)?(?:มัน|เขา)(?:เป็น)?(?:ฝ่าย)?(?:ดี|ร้าย|เรา)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex IsHeGood();

    /// <summary>
    /// Finds the word anywhere, so "who voted first?" and "you first" both match. It can only
    /// refine a line whose subject is already known.
    /// </summary>
    [GeneratedRegex(@"\bfirst\b|\btrước\b|\bđầu tiên\b|ก่อน|คนแรก", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex First();

    /// <summary>
    /// Wants word brought to others, as in "can we warn the others?" In English more may follow, as
    /// in "tell @ that i was right", whereas the Vietnamese line must end there.
    /// </summary>
    [GeneratedRegex(@"^\W*@?\W*(?:(?:no+|please|pls|so|then|just|go|hey|but)\W+)*(?:can (?:you|we|i) |let'?s |(?:we|i|you) (?:must|should|have to|need to|could) |how (?:can|do|could|shall) (?:we|i) )?(?:tell|warn|reach) (?:them|@|the (?:others|living|village))|^\W*@?\W*(?:nói|báo)(?: cho| với)? (?:họ|tụi nó|mọi người)(?: biết)?(?: đi)?\W*$|^(?:ไป)?(?:บอก|เตือน)พวกเขา", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex TellsThem();

    /// <summary>
    /// "so", "that" or "it" must close the line, because it then points back to something said
    /// before. "do you still believe that she lies?" brings its own matter and fails.
    /// </summary>
    [GeneratedRegex(@"\b(?:you|u) (?:really )?still (?:think|believe|say) (?:so|that|it)\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex StillThinks();

    /// <summary>
    /// The place asked for is unknown from the line alone. Together with OnlyWhy and OnlyAsks it
    /// splits up the bare question words.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:ok |but |and )?where(?: is (?:it|that)| exactly)?\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex OnlyWhere();

    /// <summary>
    /// One question word and at most one small word before it. "but who?" also matches WhoThen,
    /// which allows more words around "who".
    /// </summary>
    [GeneratedRegex(@"^\W*(?:but |and )?(?:how|who|when)\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex OnlyAsks();

    /// <summary>
    /// Stands by what was said: "yes", "i do", "why shouldn't i?" The empty alternative with the
    /// lookbehind (?&lt;=\w\W*) lets the words of assent stand alone, but demands that some word
    /// came before, so that "!!" isn't taken for a yes. After a punctuation mark a statement may
    /// follow, as in "yes, i saw it"; if it contains a question mark, as in "yes, who?", the match
    /// fails.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:lol\W+)?(?:(?:yes|yeah|yep|oh yes|of course|sure)(?:\W+|$))*(?:(?<=\w\W*)|i (?:really |still |certainly )?(?:do|am|would|will)|i'?m (?:\w+ )?sure|why (?:should i not|shouldn'?t i|wouldn'?t i|not))\W*(?:$|(?<=[.!?,]\s*)(?!unless\b|if\b|but\b)[^?]+$)", RegexOptions.IgnoreCase)]
    private static partial Regex Insists();

    /// <summary>
    /// One word may stand between "you" and the feeling, as in "did you really miss us?" Whom the
    /// feeling is for isn't captured.
    /// </summary>
    [GeneratedRegex(@"\b(?:do|did|are|were|don't|didn't|aren't) (?:you|u) (?:\w+ )?(?:happy|glad|sad|sorry|cry|miss|feel|surprised|guilty|proud|regret|ashamed|relieved|mourn)\b", RegexOptions.IgnoreCase)]
    private static partial Regex FeelsFor();

    /// <summary>
    /// Any verb fits, with or without "for" or "out", as long as the others did it to the listener:
    /// "why did they all vote for you?" OfTheirVotes asks the same about the speaker, but only of
    /// votes.
    /// </summary>
    [GeneratedRegex(@"\bwhy did (?:they|everybody|everyone|the village|the wolves|people|we) (?:all )?\w+ (?:for |out )?(?:you|u)\b", RegexOptions.IgnoreCase)]
    private static partial Regex OfThem();

    /// <summary>
    /// The vote and "me" must stand in the same sentence as the "why", which the class [^.!?] sees
    /// to: "why is everybody voting for me?" matches, "why are they here? i vote, trust me"
    /// doesn't.
    /// </summary>
    [GeneratedRegex(@"\bwhy (?:did|do|does|are|is|have|has) (?:they|everybody|everyone|all|people|the village|the others|so many)\b[^.!?]*\bvot\w+[^.!?]*\bme\b|\bsao (?:họ|mọi người|tụi nó|ai cũng|cả làng)[^.!?]*(?:vote|bỏ phiếu)[^.!?]*(?:mình|tui|tôi)|ทำไม(?:พวกเขา|เขา|ทุกคน|คนอื่น)[^?]*โหวต(?:เรา|ฉัน|ผม)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfTheirVotes();

    /// <summary>
    /// Put to the biter, where WhyBitten asks the bitten. Whom he bit isn't needed for a match. The
    /// second Vietnamese form is the first without its accents.
    /// </summary>
    [GeneratedRegex(@"\bwhy (?:did|would) (?:you|u) bite\b|\bsao (?:(?:bạn|cậu|lại|nỡ) )+cắn\b|\bsao (?:(?:ban|cau|lai|no) )+can\b|ทำไม(?:เธอ|คุณ|แก)(?:ถึง)?กัด", RegexOptions.IgnoreCase)]
    private static partial Regex YouBit();

    /// <summary>
    /// Doubts the line before, with or without a question mark. "no way" also matches Denies, so
    /// whether it is surprise or defence depends on what came before.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:oh |wait |what )?(?:really|seriously|for real|truly|honestly|are you serious|no way)\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex Doubts();

    /// <summary>
    /// "first" and "before" have other uses too: "who goes first?" matches. So it can only add the
    /// time to a question that something else has recognised.
    /// </summary>
    [GeneratedRegex(@"\b(?:yesterday|before|earlier|first|last time|day \d)\b", RegexOptions.IgnoreCase)]
    private static partial Regex OfThePast();

    /// <summary>
    /// The order counts: "else", "all", "us" or "we" must come before "here" or "dead", as in "who
    /// else is here?" "Up here" is enough by itself.
    /// </summary>
    [GeneratedRegex(@"\b(?:else|all|us|we) .*\b(?:here|dead)\b|\bup here\b", RegexOptions.IgnoreCase)]
    private static partial Regex Here();

    /// <summary>
    /// "we", "us" or "our" has to share a sentence with "pack" or "team", unless praise does the
    /// same work, as in "good team!" It doesn't tell whether the line is a claim, a question or a
    /// boast.
    /// </summary>
    [GeneratedRegex(@"\b(?:we|us|our)\b[^.!?]*\b(?:pack|team)\b|\b(?:great|good|best) (?:pack|team)\b|\b(?:bầy|phe|đội) (?:mình|ta)\b|(?:ฝูง|ทีม)(?:ของ)?เรา", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OurPack();

    /// <summary>
    /// Singular words only: "partners" fails at the word boundary. Whose partner is meant isn't
    /// looked at; YourPartner asks for "your", and takes the plural.
    /// </summary>
    [GeneratedRegex(@"\b(?:partner|teammate|mate|packmate|accomplice|buddy)\b|\bhunt(?:s|ed) with me\b|\bon my (?:team|side)\b", RegexOptions.IgnoreCase)]
    private static partial Regex OfPartner();

    /// <summary>
    /// The words allowed between "your" and the partner are a fixed list, so "your secret wolf
    /// friends" matches and "your best friend" doesn't.
    /// </summary>
    [GeneratedRegex(@"\b(?:your|ur) (?:(?:wolf|zazovuda|other|secret|evil|last|second) )*(?:partner|team-?mate|mate|packmate|accomplice|buddy|pack|friend)s?\b|\b(?:đồng bọn|đồng phạm|phe sói) của (?:bạn|cậu)\b|(?:พวก|คู่หู|เพื่อนหมาป่า)(?:ของ)?(?:เธอ|คุณ|นาย)(?:คือ|เป็น)?ใคร", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex YourPartner();

    /// <summary>
    /// Looks only for the word, not for who noticed or whether it is asked. That makes it an
    /// addition to a test that has already found the question.
    /// </summary>
    [GeneratedRegex(@"\b(?:know|knew|notice|noticed|guess|guessed|expect|suspect|suspected|see (?:it|that)|reali[sz]ed?|surprised|think so|believe it|idea)\b", RegexOptions.IgnoreCase)]
    private static partial Regex HasNoticed();

    /// <summary>
    /// Speaks of the pack as one's own. The lookbehind refuses "one of us" after verbs such as
    /// catch or suspect, since "they suspect one of us" asks for no fellow wolf, while "are you one
    /// of us?" does. The group all marks the questions about number, as in "are we only two?",
    /// which want a count and not a yes or no.
    /// </summary>
    [GeneratedRegex(@"\b(?:(?<!\b(?:catch|find|get|hang|suspect|accuse|lose|vote|out|for|against)(?:e?s)? )one of us|(?:is|are) (?:\w+ ){0,3}with us|(?:on|in) (?:our|my|the) (?:team|side|pack)|(?:is|are|who'?s) (?:my|our|the other) (?:partners?|mates?|teammates?|friends?|wolf|wolves|zazovudas?)|(?:wolf|wolves|zazovudas?) too|(?:second|third|other|last) (?:wolf|zazovuda)|(?:who|any(?:one|body)) else (?:is )?(?:an? )?(?:wolf|bad|evil|zazovuda|with)|the only (?:wolf|one|zazovuda)|(?<all>how many (?:are we|of us|wolves)|\b(?:are we|we(?:'?re| are)) (?:only |just )?(?:two|three|2|3)\b|(?:only|just) (?:us|we|the two|two|[23]))\b)|phe mình|cùng (?:phe|bầy)|đồng bọn|sói (?:thứ hai|thứ ba|kia|còn lại)|พวกเรา|ฝั่งเรา|หมา(?:ป่า)?(?:อีก|ที่เหลือ)", RegexOptions.IgnoreCase)]
    private static partial Regex OfPack();

    /// <summary>
    /// An order must begin the line, after small words at most, and in English and Vietnamese a
    /// space must follow the verb, so that something is named: "let's kill @" matches, bare "kill"
    /// and "did they kill @" don't.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:ok|so|then|please|pls|i say|maybe|we should|let'?s|lets)\W+)*(?:kill|bite|eat|get|take|cắn|giết|xử) |^(?:ไป)?(?:กัด|ฆ่า|กิน)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OrdersBite();

    /// <summary>What the dead hold against whoever has brought it about.</summary>
    [GeneratedRegex(@"\b(?:you|u)(?:'ve| have)? (?:\w+ )?(?:got|killed|hanged|hung|voted|betrayed|poisoned|shot|murdered) me\b|\b(?:because of|thanks to) (?:you|u)\b|\byour fault\b|(?:hại|giết|bỏ phiếu) (?:chết )?(?:mình|tôi|tui|tao|em)|tại (?:bạn|mày|cậu)|(?:ทำให้|ฆ่า|โหวต)(?:เรา|ฉัน|ผม|หนู|กู)|เพราะ(?:แก|นาย|เธอ|คุณ|มึง)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex GotMe();

    /// <summary>
    /// Base forms only, as they stand after "did you" or "will you"; "killed" and "bites" don't
    /// match.
    /// </summary>
    [GeneratedRegex(@"\b(?:kill|bite|eat|murder|attack|target)\b", RegexOptions.IgnoreCase)]
    private static partial Regex HasKilled();

    /// <summary>
    /// Asks how somebody was found out. "find" counts only with "me", "us" or "out", since "how did
    /// you find the game?" is about something else.
    /// </summary>
    [GeneratedRegex(@"\b(?:how|when) did (?:you|u)(?: guys| all)? (?:know|guess|notice|see|find (?:me|us|(?:\w+ )?out)|figure|reali[sz]e)\b|\bwhat gave (?:me|us|it) away\b", RegexOptions.IgnoreCase)]
    private static partial Regex HasKnown();

    /// <summary>
    /// Here knowing itself is asked, and the line must end with it. "how did you know?" also ends
    /// that way and matches HasKnown too, so the "how" has to be looked for first.
    /// </summary>
    [GeneratedRegex(@"\bdid (?:you|u) (?:know|guess|notice|see it coming)\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex DidYouKnow();

    /// <summary>
    /// "then you" and "you then" count only at the end of the line, where they accuse; in the
    /// middle they would be the start of something else, as in "then you said".
    /// </summary>
    [GeneratedRegex(@"\b(?:is|was) (?:it|that) (?:really )?(?:you|u)\b|\b(?:then (?:you|u)|(?:you|u) then)\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex IsItYou();

    /// <summary>
    /// Asks for support in three ways. The first needs its question mark: "right?" asks for
    /// agreement, while "right" alone gives it. The second is a bare "please". The third, as in
    /// "join me" or "you too, please", is an invitation with or without a mark. Words such as
    /// "today" may follow only in the first.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:ok|so|and|hey)\W+)*(?:right|agreed?|(?:are )?(?:you|u) (?:in|with (?:me|us))|with me|(?:do )?(?:you|u) agree|(?:will|can|would|could) (?:you|u) (?:join(?: me| us)?|help(?: me| us)?|come with (?:me|us)|support (?:me|us)))(?: (?:today|now|then|too|this time|on this|in this|again))*\W*\?\W*$|^\W*(?:please|pls|plz)\W*$|^\W*(?:(?:and|so|hey|please)\W+)*(?:(?:you|u) (?:should|could|must|can)(?: do (?:it|that|so))?,? too|join me|come with me|do the same|vote the same|come on|c'?mon|(?:you|u),? too,? (?:please|pls|plz|ok|then|now))\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex WithMe();

    /// <summary>
    /// Admits defeat, and the line must say nothing more: "ok, you got me!" Confesses takes the
    /// longer confessions. "you got me" matches GotMe as well, where it is a reproach, so which is
    /// meant depends on who says it.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:ok|ok ok|okay|fine|haha|lol|damn|well|yes|alright|@)\W+)*(?:(?:you|u)(?:'ve| have)? (?:got|caught) me|i (?:confess|admit it)|guilty as charged|it was me(?: all along)?|i did it)(?: @)?\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex GivesIn();

    /// <summary>Five is "ha" in Thai, and nobody's number.</summary>
    [GeneratedRegex(@"\b555+(?!\d)")]
    private static partial Regex ThaiLaughter();

    /// <summary>Whoever has just called himself a killer doesn't mean it.</summary>
    [GeneratedRegex(@"^\W*(?:(?:lo+l|lmao|xd|(?:ha)+h?|(?:he)+|ok|wait|guys|oh|im|i'?m|(?:5)+|ừ|à)\W+)*(?:no+|nah+|nope|not|not really|of course not|ofc not|không(?: phải)?(?: đâu)?|ko(?: phải)?|hông|đâu có|k phải|เปล่า+|ไม่ใช่|ไม่)(?:\W*(?:lo+l|lmao|xd|(?:ha)+h?|(?:he)+|really|guys|tho|though|5+|นะ|หรอก|ครับ|ค่ะ|nha|mà))*\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex SaysNo();

    /// <summary>
    /// Ends in spaces, full stops, exclamation marks or "@" only, so "kidding?" isn't a retraction,
    /// and "are you kidding" fails at its first word.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:(?:ha)+h?|lo+l|nah|no|ok|only)\W+)*(?:kidding|joking|teasing)[ .!@]*$", RegexOptions.IgnoreCase)]
    private static partial Regex OnlyJokes();

    /// <summary>
    /// In English the line may go on, as in "are you sure about that?"; in Vietnamese and Thai the
    /// question must fill it. A bare "@" may come first.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:@|and|but|are)\W+)*(?:you|u) (?:really |very )?sure\b|^\W*(?:có )?chắc (?:không|ko|k|chưa)\W*$|^แน่ใจ(?:เหรอ|หรอ|นะ|ไหม|มั้ย)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AreYouSure();

    /// <summary>
    /// Here a name is required on one side of the plea. WithMe takes "please" with or without a
    /// bare "@", so both match "please, @".
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:please|pls|plz)\W+@|@\W+(?:please|pls|plz))\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyPlease();

    /// <summary>
    /// Invites somebody to speak: "anything you want to add?", "what do you have to say?" The words
    /// between are optional, so "something to say" fits too, even when it isn't a question.
    /// </summary>
    [GeneratedRegex(@"\b(?:(?:any|some)thing|what (?:do|have) (?:you|u)(?: got| have)?) (?:(?:you|u) (?:want|have|would like) )?to (?:say|add|tell us|explain)\b|\bsay something\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex HasToSay();

    /// <summary>
    /// The word "left" is optional, so "who is?" and "who's now?" match too, the first of them also
    /// in WhoThen. The number of those left has to come from elsewhere.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:so|and|then|ok|now)\W+)*who(?:'?s| is| does that leave| remains| is then)(?: (?:left|still left|then|now))*\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhoIsLeft();

    /// <summary>
    /// Two names and a question mark: the first is called and the second asked about, as in "@, @?"
    /// Without the mark it is no more than a list. There are no letters in it, so case doesn't
    /// matter.
    /// </summary>
    [GeneratedRegex(@"^\W*@[,:]? @\W*\?\W*$", RegexOptions.CultureInvariant)]
    private static partial Regex TwoNames();

    /// <summary>
    /// Looks at the last word, as in "good luck, wolves!" The group pack is set for the killers; a
    /// match without it means the village. The singular "wolf" doesn't count, as it would mean one
    /// player.
    /// </summary>
    [GeneratedRegex(@"\b(?:(?<pack>wolves|zazovudas|pack|killers)|village|villagers)\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex ToTeam();

    /// <summary>
    /// Asks for a card's deed by night. The polite opening is required, so "check Bram" fails and
    /// "could you check Bram" matches. \p{L} wants a letter after the verb: the name has to be
    /// there, and not yet turned into "@".
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:ok|then|so|well|good|great|and)\W+)*(?:please|pls|can (?:you|u)|could (?:you|u)|will (?:you|u)) (?:please )?(?:look at|check|protect|guard|save|poison|shoot) \p{L}", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AsksForDeed();

    /// <summary>Who has voted for whom, as somebody reminds the others.</summary>
    [GeneratedRegex(@"@(?<who>\d+)(?:(?:, ?| and |, and | & )@(?<who>\d+))* (?:(?:both|all|also|even|had|have|has) )*voted (?:for|against|out) (?:@(?<whom>\d+)|him|her|them)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex ToldBallot();

    /// <summary>
    /// Past forms about "he" or "she" which suit only somebody who is gone: "how did she die?",
    /// "what was his card?" The pronoun isn't resolved here.
    /// </summary>
    [GeneratedRegex(@"\bhow (?:did|has) (?:he|she|they) (?:die|died)\b|\bwas (?:he|she) (?:really )?(?:an?|the|our|good|bad|evil|innocent)\b|\b(?:he|she) was (?:(?:always|really) )?(?:my|our|so|such|the best|a (?:good|great|nice|dear|true) )|\bwhat was (?:his|her) (?:role|card)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfTheDeadOnly();

    /// <summary>
    /// "with" or its counterpart is what counts: "vote for us" would be a vote against the
    /// speaker's side and doesn't match. The phrase may stand anywhere, while JoinsIn takes "vote
    /// with me" only as a whole line.
    /// </summary>
    [GeneratedRegex(@"\bvote (?:(?:together )?with (?:me|us)|(?:chung )?(?:với|cùng) (?:mình|tụi|bọn|tui))\b|โหวต(?:กับ|ตาม|พร้อม)(?:พวก)?(?:เรา|ฉัน|ผม)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex VotesWithUs();

    /// <summary>
    /// The invitations proper, without the "right?" and "agreed?" that WithMe also takes, and with
    /// no need for a question mark. "are you in?" and "join me" match both, so this test narrows
    /// down a line that WithMe has taken.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:ok|so|and|hey)\W+)*(?:(?:are )?(?:you|u) (?:in|with (?:me|us))|(?:(?:will|can|would|could) (?:you|u) )?(?:please )?(?:join(?: me| us)?|(?:just )?(?:follow|back|support|come (?:along )?with|vote with) (?:me|us))|(?:you|u),? too(?:,? (?:please|pls|plz|ok))?)(?: (?:today|now|then|too|this time|on this|in this|again))*\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex JoinsIn();

    /// <summary>
    /// Put to nobody in particular: "who", "anybody" or "everyone" must come before "with me" or
    /// "follows us". "who agrees" is enough without the "me".
    /// </summary>
    [GeneratedRegex(@"\b(?:who|any\w+|every\w+)\b.*\b(?:with|agrees?(?: with)?|joins?|joining|follows?) (?:me|us)\b|\bwho agrees\b|\bai\b.*\b(?:với|theo|cùng) mình\b|ใคร.*กับเรา", RegexOptions.IgnoreCase)]
    private static partial Regex OnMySide();

    /// <summary>
    /// Asks for one more besides those already named; who they are isn't in the words, so the last
    /// answer has to be known.
    /// </summary>
    [GeneratedRegex(@"\bwho else\b", RegexOptions.IgnoreCase)]
    private static partial Regex WhoElse();

    /// <summary>A number that names nobody when all have left their seats.</summary>
    [GeneratedRegex(@"(?<!\b(?:day|night|ngày|đêm|ngay|dem) ?)\b\d+\b", RegexOptions.IgnoreCase)]
    public static partial Regex Amount();

    /// <summary>What English says of a match that is over, and Vietnamese of the last one. "Are you sure?" and "do you like Rosa?" are about something else by then.</summary>
    [GeneratedRegex(@"\b(?:was|were|wasn'?t|weren'?t|did|didn'?t|had|has|have|been|\w{2,}ed|knew|thought|bit|ate|said|told|saw|got|won|lost|chose|made|took|caught|last)\b|\b(?:trận|ván|tran|van) (?:đấu )?(?:trước|truoc|vừa|vua|hồi nãy|hoi nay)\b", RegexOptions.IgnoreCase)]
    public static partial Regex OfPastMatch();

    /// <summary>
    /// Urges somebody who won't tell. Unlike OnlyWhyNot it lets "if", "tell", "say", "just" or
    /// "answer" follow, as in "why not tell us?", and adds the talk of having something to hide.
    /// "why not Ada?" fails, since that proposes a name.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:and|but|so|ok|well|then)\W+)*why not(?=\W*$|[?.!,]| (?:if|tell|say|just|answer)\b)|\b(?:nothing|something|anything|have|got) to hide\b|\b(?:are (?:you|u)|(?:you|u)(?:'re| are)) hiding\b|^\W*(?:sao|tại sao|vì sao) (?:lại )?không\W*$|có gì (?:phải |để |mà )?giấu|^ทำไม(?:ถึง)?ไม่(?:บอก|ได้)?ล่ะ|(?:มี|ไม่มี)อะไร(?:ต้อง|จะ)?(?:ปิดบัง|ซ่อน|ปิด)", RegexOptions.IgnoreCase)]
    private static partial Regex ThenWhyNot();

    /// <summary>"Tell us your role, or we vote you out."</summary>
    [GeneratedRegex(@"\bor else\b|\bunless (?:you|u)\b|\b(?:or|otherwise|if you (?:don'?t|won'?t|refuse))\b[^.?]*\b(?:vot(?:e|es|ing)|hang(?:ed)?|die|dead|out|neck|lynch(?:ed)?|kill|gone)\b|\b(?:không|ko|hoặc)\b[^.?]*\b(?:vote|treo|loại|bỏ phiếu)\b|ไม่(?:งั้น|อย่างนั้น|บอก|ตอบ).*(?:โหวต|แขวน|ตาย)", RegexOptions.IgnoreCase)]
    private static partial Regex OrElse();

    /// <summary>What is said of another match than this one; "is this your last game?" asks for no other.</summary>
    [GeneratedRegex(@"(?<!\bthis\b[^.!?]*)[, ]*\b(?:(?:in|of|during|from) )?(?:(?:the|our|that|your) )?(?:(?:last|previous|other|earlier) (?:match|game)|(?:match|game) before(?: this one)?)\b|[, ]*\bin (?:my|our|the) (?:(?:very )?first|second|third|fourth|fifth) (?:match|game)\b|(?<=\b(?:were|was) (?:you|u) (?:an?|the|our) [\w ]{3,20}?),? last time\b|(?<=\b(?:did (?:we|you|u|they|i) (?:win|lose|die|survive)|who won|how did we do|what was (?:your|ur|my) (?:role|card)|(?:who|what) were (?:you|u))),? last time\b|,? \blast week\b|(?<=\b(?:were|was|been) )once (?=(?:the|an?) [A-Z])|[, ]*\btrận trước\b|(?:ใน)?(?:เกม|ตา)(?:ที่แล้ว|ก่อน)", RegexOptions.IgnoreCase)]
    public static partial Regex OfEarlierMatch();

    /// <summary>After whatever was before, it asks for today, as "last game you were a wolf. And now?" does.</summary>
    [GeneratedRegex(@"[.!,;?] *(?:(?:and|but|so|well)\W+)*(?:(?:(?:what|who|which (?:card|role)) (?:are|r)|are) (?:you|u)(?: [^.!?]*)?|(?:what|how) about(?: it)?)? ?\b(?:now|this time|today|tonight|again)\W*$|\b(?:(?:ván|trận|lần) này|(?:bây )?giờ|hôm nay)(?: (?:bạn|cậu))?(?: (?:là|thì) (?:gì|sao|ai))?\W*$|(?:ตอนนี้|ตานี้|รอบนี้|เกมนี้|วันนี้)(?:เธอ|คุณ)?(?:ล่ะ|เป็นอะไร|เป็นใคร)?\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    public static partial Regex AsksOfNow();

    /// <summary>"Yesterday you were a wolf", and "you were a wolf yesterday".</summary>
    [GeneratedRegex(@"\b(?:yesterday|last time),? (?:you|u) (?:were|was) (?:an?|the|also)\b|\b(?:you|u) (?:were|was) (?:an?|the|also) [^.!?]*(?:yesterday|last time)\b", RegexOptions.IgnoreCase)]
    public static partial Regex OfEarlierEvening();

    /// <summary>
    /// English words of agreement, spliced into Nods on either side of the name. It is wrapped in a
    /// group of its own, so that its alternatives stay together there. It has no anchors: that
    /// nothing else may stand in the line is up to the pattern that uses it.
    /// </summary>
    private const string Agreement = @"(?:exactly|precisely|right|true|correct|agreed?|same(?: here)?|me too|i agree(?: with(?: you)?)?(?: too| there| on that)?|i(?:'m| am|m) with you(?: there| on that)?|(?:i )?(?:also )?think so,? too|i (?:also )?think so(?:,? too)?|(?:so|very|totally) true|that'?s (?:right|true|it)|(?:you|u)(?:'?re| are| r) (?:so |totally |absolutely |probably )?right(?: there| about that)?|my thoughts exactly|what i (?:think|thought|was thinking),? too|good point)";

    /// <summary>"Exactly, Bram!"</summary>
    [GeneratedRegex(@"(?<!\b(?:why|when|how) )\b(?:did|have|had) (?:you|u) (?:(?:ever|also|really|just) )*(?:choose|chose|chosen|pick|picked|target|targeted|visit|visited|select|selected|(?<harm>poison|poisoned|shoot|shot)) (?<me>me)\b|\b(?:was|is) it (?:you|u) (?:who|that) (?:chose|picked|targeted|visited) (?<me>me)\b|\bwhom? (?:did|have|had) (?:you|u) (?:choose|chosen|pick|picked|target|targeted|visit|visited|select)\b|\bwhat did (?:you|u) do (?:last night|by night|in the night|at night|that night)\b|(?:bạn|cậu) (?:có |đã )*chọn (?:(?<me>mình|tui|tôi)|ai)\b|เธอ(?:ได้)?เลือก(?:(?<me>เรา|ฉัน|ผม)|ใคร)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Chose();

    /// <summary>
    /// Speaks of something that belongs to the one called, as in "@, your hat is lovely". The
    /// lookahead leaves out what belongs to the match, such as vote, claim or card, since "@, your
    /// vote was wrong" needs another answer. A question mark anywhere refuses the line.
    /// </summary>
    [GeneratedRegex(@"^[^?]*@\W+your (?!(?:lies?|lying|votes?|fault|bites?|claims?|roles?|cards?|poison|shot|turn)\b)\w+(?: \w+)? (?:is|are|was|were|isn'?t|aren'?t|wasn'?t|weren'?t)\b[^?]*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex YourThings();

    /// <summary>
    /// An answer that names nobody, such as "hm, no idea". After the phrase neither "@" nor "?" may
    /// follow, because "no idea, maybe @" does name somebody. The group you marks "not you", which
    /// clears whoever asked and so says more than the rest.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:hm+|well|uh+|um+|oh|honestly|sorry|ok|er+|so far|ờ|ừm|ยัง|อืม)\W+)*(?:(?:(?:i )?(?:really )?(?:don'?t know|dunno|do not know|have no (?:idea|clue|suspect)|can'?t (?:say|tell)|haven'?t decided)|idk|no (?:idea|clue|comment|one|suspect)|nobody|noone|none of your business|i(?:'?ll)? pass|not (?:sure|telling)|let me think|i'?ll tell you later|ask me later|(?:mình |tui )?(?:chưa|không|hổng|ko) (?:biết|nghi ai|rõ)|không ai|chưa có ai)\b|ไม่รู้|ไม่แน่ใจ|ยังไม่(?:รู้|มี|สงสัย)|(?<you>(?:certainly |definitely |surely )?not you\b|không phải bạn|ไม่ใช่เธอ))[^?@]*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex HasNobody();

    /// <summary>
    /// Gives credit for a deception, whether by praise or by owning up to it: "good bluff", "you
    /// almost fooled me". "nice try" as a whole line matches Denies too, where it answers an
    /// accusation.
    /// </summary>
    [GeneratedRegex(@"\b(?:nice|good|great|clever) (?:try|attempt|bluff|lie|act|cover)\b|\bhow (?:long )?(?:did|could) (?:you|u) (?:hide|fool|trick|lie|deceive|pretend)\b|\b(?:you|u)(?:'?ve| have)? (?:(?:really|totally|completely|almost|nearly|so|all) )*(?:fooled|tricked|deceived|outwitted|outsmarted) (?:me|us|everybody|everyone)\b|\b(?:diễn|giả|lừa) (?:hay|giỏi|khéo)\b|(?:แสดง|โกหก|หลอก)(?:ได้)?(?:เก่ง|เนียน)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex NiceTry();

    /// <summary>"You sneaky wolf!", and no question.</summary>
    [GeneratedRegex(@"^[^?]*\b(?:you|u)(?:'re| are| were)? (?:(?:such |really |just |all along )*(?:the|an?) )?(?:\w+ ){0,2}(?:wolf|werewolf|zazovuda|beast|monster|liar|traitor|fox|rascal|devil|villain)\b[^?]*$|^[^?]*(?<!\w)(?:đồ|con|thằng|ra (?:là )?bạn là) (?:\w+ )?(?:sói|ma sói|nói dối)(?!\w)[^?]*$|^[^?]*(?:ไอ้|เจ้า|ที่แท้เธอ(?:ก็)?(?:เป็น|คือ))(?:หมาป่า|ตัวร้าย|คนโกหก)[^?]*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex CallsWolf();

    /// <summary>
    /// In English a noun for a player or killer, or "left", must follow "last" or "only", so "this
    /// is the last vote" doesn't match. The Vietnamese part uses (?&lt;!\w) and (?!\w) as its word
    /// edges.
    /// </summary>
    [GeneratedRegex(@"\b(?:is|'s) (?:(?:then|now|really|probably) )?the (?:last|only) (?:(?:one|wolf|werewolf|zazovuda|killer|bad one|guy)\b(?: (?:left|now|alive|remaining))?|left)|(?<!\w)là (?:con |kẻ |đứa )?(?:sói )?cuối cùng(?!\w)|(?:เป็น|คือ)(?:หมาป่า)?(?:ตัว|คน)สุดท้าย", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex IsLastOne();

    /// <summary>Praise that nobody can mean who has seen what came of it.</summary>
    [GeneratedRegex(@"^(?!.*(?:\?|\b(?:not|no|isn'?t|wasn'?t|thanks?|thx|ty|you|u|seer|if|for|was|were)\b)).*\b(?:detective work|detectives|sherlocks?|geniuse?s|(?:so|very|super|really|how) (?:helpful|useful|smart|clever)|(?:great|good|nice|amazing|brilliant|excellent|fantastic|awesome|wonderful|stellar|top|fine|superb) (?:job|work|teamwork|vote|choice|going|village)|well done|bravo|slow clap)\b|^\W*(?:wow|oh|lol|omg|haha)\b.*\b(?:all|guys) (?:are )?(?:so|very|such) (?:smart|clever|helpful|useful|genius)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex MocksAll();

    /// <summary>
    /// A name is required, before or after the agreement: "exactly, @!" and "@, good point" match,
    /// bare "exactly" doesn't. Words such as "yes" may come first but aren't enough: "yes, @" is
    /// left to SaysYesTo.
    /// </summary>
    [GeneratedRegex($@"^\W*(?:(?:yes|yeah|oh|ok|finally|well|hm+)\W+)*(?:{Agreement}\W+@|@\W+{Agreement})\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex Nods();

    /// <summary>
    /// Agrees with the line before without naming a suspect, so what is agreed to has to be looked
    /// up there. There is one alternative for each language, and each must fill the line: "i agree
    /// with you" matches, "i agree with you about Ada" doesn't. A mere "yes" isn't enough. The
    /// Vietnamese one also takes spelling without accents.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:yes|yeah|oh|ok|well)\W+)*(?:agreed|me,? (?:too|also|as well)|same(?: here| for me)?|i (?:totally |fully |also )?agree(?: with (?:you|that|this))?(?: too| there)?|i (?:also )?think so,? too|that'?s what i (?:think|thought|was thinking),? too|my thoughts exactly|that(?:'?s| is) (?:exactly )?my (?:feeling|guess|suspicion|impression|opinion|thought|suspect|choice|pick)(?:,? (?:too|as well|exactly))|i (?:also )?(?:suspect|think|say|vote(?: for)?|pick) the (?:very |exact )?same(?: one| person)?(?: too)?)\W*$"
        + @"|^\W*(?:(?:ừ|ừm|ok|vâng|à)\W+)*(?:(?:mình|minh|tớ|tui|tôi|toi) (?:(?:cũng|cung) )?(?:(?:nghĩ|thấy|thay|nghi|vote) )?(?:vậy|vay|thế|the|y chang|(?:giống|giong) (?:vậy|vay))|(?:(?:mình|minh) )?(?:(?:cũng|cung) )?(?:đồng ý|dong y|nhất trí|nhat tri))(?: (?:luôn|luon|đó|do|nha|nhé|với bạn))*\W*$"
        + @"|^(?:ใช่\s*)?(?:(?:เรา|ฉัน|ผม|หนู)(?:ก็)?(?:ด้วย|เหมือนกัน|คิดเหมือนกัน|คิดงั้น|ว่างั้น|สงสัยเหมือนกัน)|เหมือนกัน|เห็นด้วย)(?:เลย|นะ|ครับ|ค่ะ|จ้า)*\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyNods();

    /// <summary>"You said you slept and saw nothing. Now you are the Seer?"</summary>
    [GeneratedRegex(@"\b(?:you (?:said|told|claimed)|first you|earlier you|before you)\b.*\b(?:nothing|slept|asleep|sleeping|in bed|didn'?t see)\b.*\b(?:now|suddenly)\b.*\b(?:you|ur|the|a)\b", RegexOptions.IgnoreCase)]
    private static partial Regex KeptQuiet();

    /// <summary>Which card somebody may have: "Ada, Seer or Witch?"</summary>
    [GeneratedRegex(@"(?:^|[.!?]|@)\W*(?:(?:so|and|well|then|ok|maybe|are (?:you|u)|vậy|thế|(?:bạn|cậu) là|แล้ว|เธอเป็น)\W+)*(?:(?:the|an?|là) )?[^\W@]+(?: [^\W@]+)?(?:(?<or>,? (?:or|hay) | ?หรือ ?)(?:(?:the|an?|là) )?[^\W@]+(?: [^\W@]+)?)?\W*(?(or)|\?\W*)$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyCards();

    /// <summary>
    /// Asks who holds the card just spoken of: "so who has that card?", "who is she then?" "who is
    /// it?" matches WhoThen as well, so the line before decides whether a card or a suspect is
    /// meant.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:and|but|so|ok|thanks|then)\W+)*(?:who(?:'?s| is)? (?:he|she|it|that|is it|has it)|who has (?:that|this|the|it)(?: card| role)?)(?: (?:here|then|now|today|this time))*\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhoIsHe();

    /// <summary>
    /// Asks what comes of not voting, as in "what happens if we all abstain?" No question mark is
    /// needed. With one, "what if nobody votes?" matches AndIf too, so this narrower test has to
    /// come first to have any effect.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:and|but|so|ok)\W+)*(?:what (?:happens )?)?if (?:i|we|nobody|some(?:body|one))(?: all)? (?:don'?t|do not|doesn'?t|can'?t|forget|votes?|won'?t|abstain)\b(?: (?:vote|to|want to|at all|for anybody|in time))*\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AndIfNot();

    /// <summary>What somebody asks who has just said that he has looked at a card: "do you want to know the result?"</summary>
    [GeneratedRegex(@"(?<=\b(?:looked at|checked|investigated|saw|seen)\b[^?]*[.!,;]) *(?:(?:so|and|now) )*(?:do|does|would) (?:you|u|any(?:one|body))(?: all| guys)? (?:want|like|wish|care) to (?:know|hear|see)\b[^?]*\?+\s*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OffersNews();

    /// <summary>Where "whom of Ada and Tib do you believe?" would be cut in two.</summary>
    [GeneratedRegex(@"\b(?:of|between|among) @\d+$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OneOfTwo();

    /// <summary>What answers "how are you?"</summary>
    [GeneratedRegex(@"^\W*(?:(?:oh|yes|i'?m|very|quite|not|so|thanks|thank you|hi|hello|hey|@)\W+)*(?:fine|good|great|well|okay|ok|splendid|bad|alright|all right)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex IsFine();

    /// <summary>"And can she do it every night?"</summary>
    [GeneratedRegex(@"^\W*(?:(?:and|but|so|ok|wait)\W+)*(?:can|does|do|could|will|must) (?:he|she|it|they|@)\b(?! (?:lie|lying|know))|^\W*(?:(?:vậy|thế|mà) )?(?:nó|họ|cô ấy|anh ấy|bà ấy) (?:có )?(?:thể|được|giết|cứu)|^(?:แล้ว)?(?:เขา|มัน|เธอ)(?:ฆ่า|ช่วย|ทำ)[^?]*(?:ได้ไหม|ได้มั้ย|ได้หรือ)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex CanHe();

    /// <summary>Sums up the match, as "gg" and "we nearly won" do.</summary>
    [GeneratedRegex(@"^\W*(?:(?:yes+|yay|omg|haha|lol|and|so|wow|hey|yo|ok|well|bro|man|dude|gg|woo+|let'?s go+|i can'?t believe|ngl|damn)\W+)*(?:we (?:were so close|(?:just |actually |really |nearly |almost )?(?:won|did it|made it|lost))|ggs?|gg ?wp|wp|that was (?:so |really |too |very )?close|(?:so )?close one|so close)\b|^(?:yeah+ |yeee* |ủa )?(?:(?:(?:phe |tụi |bọn |chúng )?mình|phe ta) )?(?:thắng|thua) rồi|^จีจี|^(?:เย้+ ?)?(?:(?:พวก|ฝั่ง)?เรา)?(?:ชนะ|แพ้)แล้ว", RegexOptions.IgnoreCase)]
    public static partial Regex OfOurEnd();

    /// <summary>
    /// "you too" also matches JoinsIn, where it asks somebody to follow; here it greets or wonders
    /// at one who shares the speaker's lot, as "are you dead too?" does. "do you too?" has a verb
    /// of its own and goes to DoYou.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:oh |so |what |hey )*(?:are )?(?:you|u)(?: here| dead)? (?:too|as well|also)\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex YouToo();

    /// <summary>
    /// Puts the speaker in the place of whoever the last question was about: "and what about me?"
    /// The fillers include "not", so "not me" matches here and in Denies.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:and|not|what about|how about|what|ok) )*(?:(?:on|about|of|with) )?me\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex OnlyMe();

    /// <summary>Where a line of the vote speaks of its speaker as one who could be voted out.</summary>
    [GeneratedRegex(@"(?<!\b(?:with|tell|give|help|to|for|follow|join|let|excuse|ask) )\b(?:on )?me\b|\bvote (?:cho )?(?:mình|tui|tôi)\b|(?:โหวต|ลง|เท)(?:มาที่)?(?:เรา|ฉัน|ผม)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OfMyself();

    /// <summary>Nothing but a call for help, with "@" for whoever is called.</summary>
    [GeneratedRegex(@"^(?:@|\W|\b(?:please|pls|oh|hey|no|guys|can|could|will|you|u|somebody|someone|everybody)\b)*(?:help(?: me| us)?|(?:giúp|cứu) (?:mình|tui|tôi|em)|ช่วย(?:เรา|ฉัน|ผม|หนู)?)(?:@|\W|\b(?:please|pls|here|now|out|với|đi|nha)\b|ด้วย|หน่อย|ที|นะ)*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex HelpMe();

    /// <summary>
    /// Asks for a name after an announcement or an offer: "ok, who then?" Anything further, as in
    /// "who then did it", spoils the match.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:then|so|and|ok(?:ay)?|well|but|haha|lol|deal|fine|sure|alright|hm+|yes)\W+)*who(?:(?:'?s| is)(?: it| that)?)?(?: then)?\W*$", RegexOptions.IgnoreCase)]
    private static partial Regex WhoThen();

    /// <summary>
    /// Good and bad outcomes are in the same list, so a match shows only that a verdict is given,
    /// not which. "not good" matches as well.
    /// </summary>
    [GeneratedRegex(@"\b(?:clean|clear|cleared|good|innocent|safe|village|bad|evil)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Results();

    /// <summary>
    /// Words that weaken a statement. "i think she is good" matches both this and Results, which is
    /// how a guess can be told from a result that was seen.
    /// </summary>
    [GeneratedRegex(@"\b(?:trust|believe|think|thinks|guess|maybe|probably|seems|looks|sounds|if|should|could)\b", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex Guesses();

    /// <summary>
    /// Only Vietnamese and Thai; the English "what about @?" is in AndHim. The line must hold this
    /// one question and a bare "@".
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:thế|vậy|ờ|ừ)\W+)?còn @ thì sao\W*$|^\W*(?:แล้ว|ส่วน) ?@ ?ล่ะ\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WhatAbout();

    /// <summary>Where the same is asked of somebody else, by one who is called or not.</summary>
    [GeneratedRegex(@"^\W*(?:@[ ,:!]+)?(?:(?:ok|okay|hm+|so|then|well|i see)\W+)*(?:and|or|what about|how about)(?: also| then)? @\W*$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex AndHim();

    /// <summary>
    /// Names the listener, as in "probably you, lol". The lookbehind at the end refuses a last
    /// character of "?", so "maybe you" accuses and "maybe you?" doesn't.
    /// </summary>
    [GeneratedRegex(@"^\W*(?:(?:no|maybe|probably|its|it's|i think|i say)\W+)*(?:you|u)(?: (?:tbh|lol|maybe|obviously|honestly|i guess|ofc|of course))?\W*(?<!\?)$", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex OnlyYou();

    /// <summary>
    /// Asks for a decision. The Thai word at the end counts only as the last word of the line,
    /// since elsewhere it is simply "good".
    /// </summary>
    [GeneratedRegex(@"\b(?:should|shall|choose|pick|decide|which|your choice)\b|\b(?:nên|chọn)\b|เลือก|ดี(?=\W*$)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex LetsChoose();

    /// <summary>
    /// Takes "lies", "lied", "lying" and "liar", but not bare "lie". "which" is enough by itself,
    /// as in "which of them?", because it too asks to choose between two.
    /// </summary>
    [GeneratedRegex(@"\b(?:l(?:ies|ied|ying|iar)|fake|false|wrong|which(?: one| of)?)\b", RegexOptions.IgnoreCase)]
    private static partial Regex WhoLies();

    /// <summary>Asks somebody for his answer to another one.</summary>
    [GeneratedRegex(@"\bwhat (?:do|would|will|can) (?:you|u) (?:say|answer|reply) to @|\b(?:answer|reply|response) to @|\banswer @", RegexOptions.IgnoreCase)]
    private static partial Regex SaysTo();

    /// <summary>
    /// Any word for the speaker, wherever it stands; "we" isn't among them. OfMyself is stricter
    /// and leaves out "me" after words such as "with" or "tell".
    /// </summary>
    [GeneratedRegex(@"\b(?:me|us|my|i)\b|(?:mình|minh|tôi|toi|tui)\b|เรา|ฉัน|ผม|หนู", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex SaysMe();

    /// <summary>
    /// Looks ahead, where GotMe looks back: "are you going to kill me?" and "will you shoot us?"
    /// match, "you killed me" doesn't. The speaker must be the victim, so a threat to a third
    /// player isn't taken.
    /// </summary>
    [GeneratedRegex(@"\b(?:will|going to|gonna|want to|wanna|about to|plan(?:ning)? to) (?:you )?(?:kill|execute|shoot|hang|eat) (?:me|us)\b|(?:sẽ|định|muốn|tính) giết (?:mình|tôi|tui)|จะฆ่า(?:เรา|ฉัน|ผม|หนู)", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant)]
    private static partial Regex WillKill();
}
