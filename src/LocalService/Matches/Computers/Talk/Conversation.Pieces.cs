using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>What people send in pieces, as they type: "Bram is", and then "the wolf".</summary>
internal sealed partial class Conversation
{
    /// <summary>After so many lines of others, nobody goes on with what he has begun.</summary>
    private const int LongestPause = 2;

    /// <summary>So begins what is only a little picture, which nobody has to answer.</summary>
    private const string Picture = "emoji:";

    /// <summary>What each person has begun to say, and when.</summary>
    private readonly Dictionary<int, (string Text, int At)> begun = [];

    /// <summary>Whom each person has called, and when.</summary>
    private readonly Dictionary<int, (int Seat, int At)> calls = [];

    /// <summary>When each person has said that he has found a killer, but not whom.</summary>
    private readonly Dictionary<int, int> catches = [];

    /// <summary>When a Seer has said that he has something to tell.</summary>
    private readonly Dictionary<int, int> announced = [];

    /// <summary>When each person has said that he has kept somebody alive, but not whom.</summary>
    private readonly Dictionary<int, int> deeds = [];

    /// <summary>When each person has called himself a killer.</summary>
    private readonly Dictionary<int, int> confessions = [];

    /// <summary>Who has said whom he poisons.</summary>
    private readonly HashSet<int> poisoners = [];

    /// <summary>When each person has last told what he saw.</summary>
    private readonly Dictionary<int, int> findings = [];

    /// <summary>Who sends the next lower number within this time counts down, and hasn't changed his mind.</summary>
    private static readonly TimeSpan LongestCount = TimeSpan.FromSeconds(3);

    /// <summary>The number that each person has just sent alone, whether it goes on counting, and when.</summary>
    private readonly Dictionary<int, (int Number, bool IsCounted, TimeSpan At)> numbers = [];

    /// <summary>"3", and at once "2" and "1", only counts down: nobody is named, nor was he by the first number. Null for anything else.</summary>
    private Remark? CountDown(string line, int speaker, TimeSpan time)
    {
        var isNumber = int.TryParse(line.Trim(' ', '.', '!'), out var number);
        var isCounted = isNumber & numbers.Remove(speaker, out var before) && before.Number == number + 1 && (before.IsCounted || time - before.At <= LongestCount);
        if (isNumber)
            numbers[speaker] = (number, isCounted, time);
        if (!isCounted)
            return null;
        var named = before.IsCounted || charges.GetValueOrDefault(speaker, -1) != before.Number - 1 ? -1 : before.Number - 1;
        if (named >= 0)
        {
            charges.Remove(speaker);
            verdicts.Remove(speaker);
            topic = topic.Seat == named ? (-1, false) : topic;
        }

        return new Remark(Topic.SmallTalk) { Also = named >= 0 ? [new Remark(Topic.CountsDown, named)] : [], ByPerson = true, Language = languages.GetValueOrDefault(speaker) };
    }

    /// <summary>A line, along with what its speaker has begun just before.</summary>
    private string Complete(string line, int speaker) => begun.Remove(speaker, out var piece) && lines - piece.At <= LongestPause ? $"{piece.Text} {line}" : line;

    /// <summary>"And Bram" goes on with a question, also where nobody has set the mark.</summary>
    private string Ask(string line, int speaker) => Waiting(speaker) is { Question: not Question.Guilt } && Adds().IsMatch(line) ? line + "?" : line;

    [GeneratedRegex(@"^(?:ok |so )?and \w+(?: (?!(?:is|was|looks?|seems?)\b)\w+){0,2}$", RegexOptions.IgnoreCase)]
    private static partial Regex Adds();

    /// <summary>"I checked Petra." "Good." "And Bram": what comes next tells what he is.</summary>
    private bool GoesOnWithLooks(Remark remark, Saying saying) => remark.Seat >= 0 && remark.Seat != saying.Speaker && findings.TryGetValue(saying.Speaker, out var last) && lines - last <= LongestThread && !saying.Line.Contains('?') && Adds().IsMatch(saying.Line);

    [GeneratedRegex(@"^\W*(?:(?:ok|guys|hey|so|everyone|listen|and)\W+)*i(?:'ve| have)? (?:have|has|got|found|caught|saw|seen|checked) (?:a|one|the) (?:wolf|killer|zazovuda|zazo|bad one)\b[^?]*$", RegexOptions.IgnoreCase)]
    private static partial Regex Catch();

    [GeneratedRegex(@"\bi(?:'ve| have)? (?:just |also )?(?:saved|protected|guarded|healed|rescued) (?:some(?:one|body)|one of (?:you|us|u))\b[^?]*$|\b(?:mình|tôi|tui) (?:đã |vừa )?(?:cứu|bảo vệ) (?:được )?(?:một|1|ai đó)|(?:เรา|ฉัน|ผม|หนู)(?:ได้)?(?:ช่วย|กัน|ปกป้อง)(?:คนนึง|คนหนึ่ง|ใครบางคน)", RegexOptions.IgnoreCase)]
    private static partial Regex Deed();

    /// <summary>Whether somebody will go on in his next line. Nobody answers half a sentence.</summary>
    private bool IsPiece(Saying saying)
    {
        if (!Piece().IsMatch(saying.Nameless.Trim()) || (sought.Role != RoleCode.Unknown && lines - sought.At <= LongestThread && saying.Ear.SaysThatIsMe(saying.Line)))
            return false;
        begun[saying.Speaker] = (saying.Line.Trim(), lines);
        return true;
    }

    /// <summary>Whether this player was called by somebody who goes on now, as in "Petra", and then "who is it?"</summary>
    private bool IsCalled(int seat, int speaker) => calls.TryGetValue(speaker, out var call) && call.Seat == seat && lines - call.At <= LongestPause;

    [GeneratedRegex(@"^(?:@ (?:is|was|and)|the \w+ is|(?:i think )?it'?s|i'?m(?: so)?|i (?:was|think|say|guess|trust|suspect|checked)|they think|(?:i )?vote(?: for)?|and|but|because|if|between|my vote is|who is the|are you the|is @ the)$", RegexOptions.IgnoreCase)]
    private static partial Regex Piece();
}
