using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>How players and roles are put into a line, so that its words still join as they should.</summary>
internal sealed partial class Phrasebook
{
    /// <summary>Puts a role into a line that is said outside of matches, where nobody has a seat.</summary>
    public string Fill(string line, RoleCode role, RoleCode second = RoleCode.Unknown, string asked = "") => line.Contains('{') ? Fill(line, "", role, second: second, asked: asked) : line;

    /// <summary>Puts players and a role into a line. What the card of a role says is told of a <paramref name="second"/> one, too, and as it was <paramref name="asked"/> for.</summary>
    public string Fill(string line, string seat, RoleCode role, string other = "", int number = 0, RoleCode second = RoleCode.Unknown, string asked = "")
    {
        if (second != RoleCode.Unknown && line.Contains("{deed}"))
            return $"{Fill(line, seat, role, asked: asked)} {roles[second]}: \"{Deed(second, asked)}\"";
        if (asked.Split('/') is [var one, var another])
            line = line.Replace("{one}", one).Replace("{another}", another);
        line = line.Replace("{name}", "{seat}").Replace("{n}", number.ToString(System.Globalization.CultureInfo.InvariantCulture));
        if (role != RoleCode.Unknown)
        {
            var article = language != "en" || role == RoleCode.SantaClaus ? "" : role is RoleCode.Zazovuda or RoleCode.Villager ? "a " : "the ";
            line = line.Replace("{a role}", article + Mark(roles[role])).Replace("{role}", Mark(roles[role])).Replace("{deed}", line.Contains("{deed}") ? Deed(role, asked) : "");
        }

        line = SentenceStart().Replace(line, start => Capital(start.Value == "{seat}" ? seat : other)).Replace("{seat}", Mark(seat)).Replace("{other}", Mark(other));
        return Capital(Foreign().Replace(ThaiEnding().Replace(ThaiJoint().Replace(line, ""), "").Replace(Thai, "").Replace(ThaiEnd, ""), " "));
    }

    private const string Thai = "\u0002";
    private const string ThaiEnd = "\u0003";

    private static string Mark(string word) => word.Length == 0 ? "" : (ThaiWords.IsThai(word[0]) ? Thai : "") + word + (ThaiWords.IsThai(word[^1]) ? ThaiEnd : "");

    /// <summary>
    /// Thai has blanks only between thoughts. The lines set names apart, as those are foreign; a number or a role in Thai
    /// joins the word to which it belongs.
    /// </summary>
    [GeneratedRegex("(?<=กับ|แต่|ถ้า|โหวต|ลง|เป็น|เรื่อง|งั้น|ว่า|คือ|ใช่|บ้าน|ชี้|ส่อง|ของ|กล่าวหา|และ|สงสาร|ถึง|ชื่อ|ใกล้|สงสัย|ที่|เหมือน|ข้าง|ฟัง|หรือ|ให้|เสีย|ปกป้อง|ทาง|เห็น|มอง|ตาม|เดา|กลัว|เชื่อ|ดู|ตัด|เก็บ|เลือก|กด|ไป|มี|เพราะ|ระหว่าง|เจอ|แบบ|ใส่|แทน|หา|เรียก|บอก|ไล่|ถาม|เสียง|ภาพ|เอา|เล็ง|ทำ|วันนี้|คืนนี้|ทำไม|ต้อง|หมอน|หน้า|มือ|เท้า|ตา|จมูก|คอ|ท้อง|หอม|รอบ|อยากได้|ได้ยิน|กิน|ปล่อย|ไว้ใจ|ขอ|จาก|หนี|หนี้|ระวัง|เสนอ|เทียบ|อย่าง|เพื่อ|รับรอง|ประกัน|ฟ้อง|พยาน|ถึงคิว|ขอโทษ|จิ้ม|ยิง|วาง|เช็ก|บอกลา|คำพูด|ทั้ง|ท้า|รุม|นับ|ขาด|คดี|ดูแล|ฝาก|ไหล่|ใน|ตรวจ|ก็|เหลือ|เวลา|แค่|น่าจะ|ทาย|โกรธ|สมบัติ|รัก|ชอบ|เสียดาย|โอกาส|ส่วน|เดี๋ยว|เชิญ|ขอคืน|เข้าใจ|อ่าน|วัดตัว|รอบตัว|ลืม|ยกเว้น|ป่านนี้|เมื่อกี้|ตอนนี้|คราวนี้|ตอนนั้น|ก่อนหน้านี้|โดน|จี้|ทำร้าย|แล้วค่อย|แตะ|ขอบคุณ|บางที|จ้อง|ใส่ร้าย|อย่าเพิ่ง|ไว้ก่อน|กัด|ฆ่า|ว่าร้าย|หลงกล|สังเกต|ใส่ความ|ถอน|ข้างๆ|ตอน|เมื่อคืน| ได้| แล้ว) (?=\u0002)")]
    private static partial Regex ThaiJoint();

    /// <summary>So do the little words after a role.</summary>
    [GeneratedRegex("(?<=\u0003) (?=นะ|เอง|เหรอ|เฉย|เชียว|ไป|หน้าตา|ชัด|จริง|มาก(?!ับ)|แน่นอน|ครับ|ค่ะ|จ้า|จ้ะ|ไง|นี่นา|พอดี)")]
    private static partial Regex ThaiEnding();

    /// <summary>A foreign word stands apart, also where a line is made for a Thai one.</summary>
    [GeneratedRegex("(?<=[\u0E00-\u0E7F])(?=[A-Za-z])|(?<=[A-Za-z])(?=[\u0E00-\u0E7F])")]
    private static partial Regex Foreign();

    /// <summary>A line as it goes on after other words. "I" keeps its capital, and so do names and titles.</summary>
    public string Uncapital(string line) => line.Length == 0 || FirstWord().Match(line).Value is var word && (capitals.Value.Contains(word) || Vocabulary.Titles.Contains(word) || roles.Values.Any(role => line.StartsWith(role, StringComparison.Ordinal))) ? line : char.ToLowerInvariant(line[0]) + line[1..];

    /// <summary>Any word, but not the one in "number 4".</summary>
    [GeneratedRegex(@"(?<![\p{L}\p{M}'{])(?!number [\d{])[\p{L}\p{M}]{3,}(?![\p{L}\p{M}'}])")]
    private static partial Regex Word();

    [GeneratedRegex(@"(?<=[.!?]) ")]
    private static partial Regex Sentence();

    [GeneratedRegex(@"^[\p{L}\p{M}]+")]
    private static partial Regex FirstWord();

    [GeneratedRegex(@"(?<=[\p{Ll}\p{M},] )\p{L}[\p{L}\p{M}]*")]
    private static partial Regex InnerWord();

    private static string Capital(string text) => text.Length > 0 ? char.ToUpperInvariant(text[0]) + text[1..] : text;

    /// <summary>A player who is named first in a later sentence.</summary>
    [GeneratedRegex(@"(?<=[^.][.!?] )\{(seat|other)\}")]
    private static partial Regex SentenceStart();
}
