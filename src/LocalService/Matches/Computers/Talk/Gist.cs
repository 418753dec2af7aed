using System.Text.RegularExpressions;

namespace Duskhollow.LocalService;

/// <summary>Tells by the examples of "talk/asked.*.tsv" what a text asks or says, whoever and whichever card it names.</summary>
internal sealed partial class Gist
{
    /// <summary>From this share on, examples know better than single words.</summary>
    public const float Sure = 0.85f;

    private readonly ThaiWords thaiWords;
    private readonly Examples examples;

    /// <summary>Thai shares no letters with the others, and is learned apart.</summary>
    private readonly Examples thaiExamples;

    public Gist(string dataFolder, ILookup<string, string> kin)
    {
        thaiWords = new ThaiWords(TableFile.Read(Path.Combine(dataFolder, "talk", "thai.tsv")));
        using var lessons = new BinaryReader(File.OpenRead(Path.Combine(dataFolder, "talk", "lessons")));
        (examples, thaiExamples) = (new Examples(new Lesson(lessons), kin), new Examples(new Lesson(lessons), kin));
    }

    /// <summary>
    /// What a thought is, and how clear that is. Where it isn't, a name that only calls somebody is left out, as in "why did we
    /// lose, Bram?", and so is a little word before a question, as in "wait what happened last night".
    /// </summary>
    public (Remark Kind, float Share) Of(Clause clause)
    {
        var (text, words) = (clause.Text, clause.Words);
        var nameless = clause.Seats.OrderByDescending(static seat => seat.At).Aggregate(text, static (marked, seat) => marked[..seat.At] + Vocabulary.Somebody + marked[seat.End..]);
        var line = words.Signs(words.HasMarks ? words.InFullEnglish(nameless) : nameless, thaiWords);
        var known = clause.IsThai ? thaiExamples : examples;
        var guess = known.Guess(line, Begins(line));

        // "ok who are you lol" is "who are you"
        if (guess.Share < 1 && !clause.IsThai && WithoutPadding(line) is var core && core != line)
        {
            line = core;
            guess = known.Guess(line, Begins(line));
        }

        // "but Bram is surely good" says no less than "Bram is surely good"
        if (guess.Share < 1 && !clause.IsThai && Joint().Replace(line, "") is var apart && apart != line && known.Guess(apart, Begins(apart)) is { Kind.Topic: not (Topic.SmallTalk or Topic.Asks), Share: > Sure } clearer)
            (line, guess) = (apart, clearer);

        // "Bram stop it" says "stop it" to Bram
        if (guess.Share < 1 && clause.Seats.Length == 1 && line.Trim() is ['@', ..] or [.., '@'] && line.Replace("@", "").Trim(' ', ',') is var alone
            && !words.Has(alone, "Trust") && !words.Has(alone, "Doubt") && !words.Has(alone, "Vote") && known.Guess(alone) is { Share: 1, Kind.Topic: not Topic.Asks } whole)
            return whole;

        // "how did you die Bram" is as clear as "how did you die"
        if (guess.Share == 0 && line.TrimEnd(' ', '?', '!') is [.., '@'] && words.Has(line, "You") && known.Guess(line.Replace("@", "")) is { Share: 1, Kind.Topic: Topic.Asks } clear)
            return clear;
        if (guess.Share < 1 && Call().Replace(line, "$1") is var uncalled && uncalled != line && known.Guess(uncalled, Begins(line)) is var said && (said.Share == 1 || (guess.Share == 0 && line.Contains(','))))
            return said;

        // "whom do you vote for then Bram" calls him, and doesn't speak of him
        if (guess.Kind.Topic != Topic.Asks && clause.Seats is [.., var last] && !text[last.End..].Any(char.IsLetter) && clause.EndsInCall(last)
            && known.Guess(line.Remove(line.LastIndexOf('@'), 1)) is { Kind: { Topic: Topic.Asks, Question: not Question.None }, Share: > Sure } question)
            return question;
        if (guess.Kind.Topic == Topic.SmallTalk && words.Opening(line.TrimStart(), "Lead") is > 0 and var lead && line.TrimStart()[lead..].Trim() is var rest && rest.Contains(' ')
            && known.Guess(rest, Begins(rest)) is { Kind.Topic: Topic.Asks, Share: > 0 } asked)
            return asked;

        // "I will find out who it is", "oh dear": what isn't known, has no mark and doesn't ask with any word is no question
        return guess is { Kind.Topic: Topic.Asks, Share: 0 } && !line.Contains('?') && !(clause.IsThai ? words.Has(line, "Asks") : Begins(line) || Asks().IsMatch(text)) ? (new Remark(Topic.SmallTalk), 0) : guess;

        // "Bram should we trust Ada" and "Bram, is there a Witch" do, but "Bram is bad" doesn't
        bool Begins(string part) => words.Begins(part.TrimStart(), "Begins")
            || (part.TrimStart().StartsWith('@') && words.Find(part.TrimStart(' ', '@', ','), "Begins") is { At: 0 } called && (called.Text.Contains(' ') || part.TrimStart(' ', '@').StartsWith(',')));
    }

    /// <summary>The same without the little words before and after it that change nothing.</summary>
    private static string WithoutPadding(string line) => Padding().Replace(line, "");

    [GeneratedRegex(@"^\s*(?:(?:ok|okay|so|hey|well|um|uh|hm+|lol|haha|oh|ah|guys|btw|alright|wait|omg|bruh|bro|dude|man|yo|nah|though|tho|for real|no cap|i mean|honestly|tbh|ngl|lowkey|highkey|listen|look|please|pls|(?:friends|villagers|neighbou?rs|every(?:one|body)|people|folks|village)(?=,))\b[ ,.]*)+(?=\S+ )|(?<=\S \S+)(?:[ ,]+(?:lol|lmao|haha|xd|pls|plz|please|bro|bruh|man|dude|tho|though|for real|no cap|btw|tbh|ngl|imo|guys|honestly|then))+(?=\W*$)", RegexOptions.CultureInvariant)]
    private static partial Regex Padding();

    /// <summary>What asks wherever it stands in a line.</summary>
    [GeneratedRegex(@"\b(?:(?<!\b(?:find|finds|found|figure) out |\b(?:i|i'll|you'll) (?:know|see|saw|remember|forgot) |\bknow )(?:who|whom|whose|what|why|how|when|where|which)|any(?:one|body)|right|huh|or not|(?:do|did|are|can|could|will|would|have) (?:you|u|i|we|they)|(?:should|shall) (?:i|we)|is (?:there|it|that|he|she)|are there"
        + @"|ai|gì|gi|sao|nào|nao|đâu|dau|mấy|may|bao|không|khong|ko|k|hông|hong|hok|hả|ha|hở|chưa|chua|nhỉ|nhi|chứ|chu|à)\b", RegexOptions.CultureInvariant)]
    private static partial Regex Asks();

    [GeneratedRegex(@"^\s*(?:but|and)\s+(?=\S+ )", RegexOptions.CultureInvariant)]
    private static partial Regex Joint();

    /// <summary>A name that is set apart at the beginning or the end.</summary>
    [GeneratedRegex(@"^\s*@\s*(?:[,:]|(?=(?:who|whom|whos|what|whats|why|how|hows|when|where|wheres|which|did|do|does|are|can|could|should|shall|will|any|(?:is|was) (?:there|it|that|this|any\w+|every\w+|he|she))\b))|,\s*@\s*([?!.]*)\s*$", RegexOptions.CultureInvariant)]
    private static partial Regex Call();
}
