using Duskhollow.LocalService;

// learns from the examples of a data folder, and writes down what they have taught
if (args.Length != 2)
{
    Console.Error.WriteLine("Teacher DATA LESSONS");
    return 2;
}

var talk = Path.Combine(args[0], "talk");
var (words, unmarked) = (new Vocabulary(args[0], hasMarks: true), new Vocabulary(args[0], hasMarks: false));
var thaiWords = new ThaiWords(TableFile.Read(Path.Combine(talk, "thai.tsv")));
(string Kind, string Language, string Line)[] lines = [.. new[] { "en", "vi", "th" }.SelectMany(language => TableFile.Read(Path.Combine(talk, $"asked.{language}.tsv")).Select(row => (row[0], language, row[1].ToLowerInvariant())))];

// Thai shares no letters with the others, and is learned beside them
var lessons = await Task.WhenAll(new[] { false, true }.Select(isThai => Task.Run(() => Teaching.Learn(
    [.. lines.Where(line => line.Line.Any(ThaiWords.IsThai) == isThai).AsParallel().AsOrdered().Select(line => (line.Kind, Example(line.Line, line.Language)))], words.Kin))));

// a build that breaks off leaves no half of it
var half = args[1] + ".half";
using (var writer = new BinaryWriter(File.Create(half)))
    foreach (var lesson in lessons)
        lesson.Write(writer);
File.Move(half, args[1], overwrite: true);
return 0;

// {a}, {b} and {n} stand for players, and {role} for a card
string Example(string line, string language)
{
    // what is written without Vietnamese marks was typed so
    var known = line.All(char.IsAscii) ? unmarked : words;
    var text = ThaiWords.WithWolves(line).Replace("{a}", Vocabulary.Somebody).Replace("{b}", Vocabulary.Somebody).Replace("{n}", Vocabulary.Somebody).Replace("{role}", Vocabulary.SomeCard);

    // in English, a card may stand by its name as well as by {role}; in Vietnamese only where it is written short
    return language == "vi" && known.InFullVietnamese(text) is var full && full != text ? known.Signs(full, thaiWords)
        : language == "en" ? known.Signs(known.InFullEnglish(text), thaiWords)
        : thaiWords.Split(Vocabulary.WithoutMarks(text));
}
