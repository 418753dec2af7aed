using System.Globalization;

namespace Duskhollow.SoundMaker;

/// <summary>One line of a recipe: a word, names, settings and perhaps a pattern. It remembers what was asked for, so that a misspelt setting doesn't go unnoticed.</summary>
public sealed class Statement
{
    private readonly string place;
    private readonly Dictionary<string, string> settings = [];
    private readonly HashSet<string> known = [];

    private Statement(string place, string text)
    {
        this.place = place;
        Line = text;
        var halves = text.Split(" : ", 2);
        Pattern = halves.Length == 2 ? halves[1].Trim() : null;
        var words = halves[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        Word = words[0];
        Names = [.. words.Skip(1).Where(word => !word.Contains('='))];
        foreach (var word in words.Skip(1).Where(word => word.Contains('=')))
        {
            var at = word.IndexOf('=');
            if (!settings.TryAdd(word[..at], word[(at + 1)..]))
                throw Wrong($"'{word[..at]}' stands here twice");
        }
    }

    /// <summary>The whole of it, without comments.</summary>
    public string Line { get; }

    public string Word { get; }

    public string[] Names { get; }

    public string? Pattern { get; }

    public static IEnumerable<Statement> ReadFile(string path)
    {
        var (text, start, number) = ("", 0, 0);
        foreach (var whole in File.ReadLines(path))
        {
            number++;
            var line = whole.Split("//")[0].Trim();
            if (line.StartsWith('|'))
            {
                text += " " + line;
                continue;
            }

            if (text != "")
                yield return new Statement($"{path}({start})", text);
            (text, start) = (line, number);
        }

        if (text != "")
            yield return new Statement($"{path}({start})", text);
    }

    public RecipeException Wrong(string what) => new($"{place}: error: {what}");

    public string? Text(string key)
    {
        known.Add(key);
        return settings.GetValueOrDefault(key);
    }

    public double Number(string key, double missing) => Text(key) is { } text ? Value(text) : missing;

    public double? Number(string key) => Text(key) is { } text ? Value(text) : null;

    /// <summary>Numbers with colons between them, such as a vibrato's rate, depth and delay.</summary>
    public double[]? Numbers(string key) => Text(key)?.Split(':').Select(text => Value(text)).ToArray();

    public Curve? Curve(string key, bool pitched = false) => Text(key) is { } text ? new Curve(text, pitched, this) : null;

    /// <summary>Reads "0.5", "2.5k" or a note such as "F#5".</summary>
    public double Value(string text)
    {
        if (Pitch.TryNote(text, out var note))
            return Pitch.Hertz(note);
        var thousands = text.EndsWith('k');
        if (double.TryParse(thousands ? text[..^1] : text, NumberStyles.Float, CultureInfo.InvariantCulture, out var number))
            return thousands ? number * 1000 : number;
        throw Wrong($"'{text}' is no number");
    }

    /// <summary>To be called when all settings have been asked for: whatever is left over is a mistake.</summary>
    public void Finish()
    {
        if (settings.Keys.Except(known).FirstOrDefault() is { } unknown)
            throw Wrong($"'{Word}' has no setting '{unknown}'");
    }
}
