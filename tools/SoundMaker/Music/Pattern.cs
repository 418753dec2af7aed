namespace Duskhollow.SoundMaker;

/// <summary>A row of notes in bars, such as "[5 #4] 5 1' - | 2' - . .": each bar's places share its time evenly, and brackets share one place again.</summary>
public sealed class Pattern
{
    private readonly List<Token> tokens = [];

    public Pattern(string text, Statement line)
    {
        foreach (var bar in text.Trim('|', ' ').Split('|'))
        {
            var words = new Queue<string>(bar.Replace("[", " [ ").Replace("]", " ] ").Split(' ', StringSplitOptions.RemoveEmptyEntries));
            Share(words, Bars++, 1, line);
            if (words.Count > 0)
                throw line.Wrong("a bracket closes that wasn't opened");
        }

        tokens.RemoveAll(token => token.Text == ".");
    }

    public int Bars { get; }

    /// <summary>What sounds, with times in bars. A hold lengthens what stands before it, a rest is left out.</summary>
    public IReadOnlyList<Token> Tokens => tokens;

    /// <summary>The same, again and again until so many bars are full.</summary>
    public IEnumerable<Token> Repeated(int bars)
    {
        for (var round = 0; round < bars; round += Bars)
            foreach (var token in tokens.Where(token => round + token.Start < bars))
                yield return token with { Start = round + token.Start, Length = Math.Min(token.Length, bars - round - token.Start) };
    }

    private void Share(Queue<string> words, double start, double length, Statement line)
    {
        var places = new List<Queue<string>>();
        while (words.Count > 0 && words.Peek() != "]")
        {
            var place = new Queue<string>();
            var depth = 0;
            do
            {
                if (!words.TryDequeue(out var word))
                    throw line.Wrong("a bracket isn't closed");
                depth += word == "[" ? 1 : word == "]" ? -1 : 0;
                place.Enqueue(word);
            }
            while (depth > 0);
            places.Add(place);
        }

        for (var i = 0; i < places.Count; i++)
            Add(places[i], start + i * length / places.Count, length / places.Count, line);
    }

    private void Add(Queue<string> place, double start, double length, Statement line)
    {
        var word = place.Dequeue();
        if (word == "[")
            Share(place, start, length, line);
        else if (word != "-")
            tokens.Add(new Token(start, length, word));
        else if (tokens.Count > 0)
            tokens[^1] = tokens[^1] with { Length = tokens[^1].Length + length };
    }
}

/// <summary>A place in a pattern: what it says, and its start and length in bars.</summary>
public readonly record struct Token(double Start, double Length, string Text)
{
    /// <summary>How much stronger or softer it is than its neighbours.</summary>
    public double Accent => Text.EndsWith('!') ? 1.3 : Text.EndsWith('?') ? 0.65 : 1;
}
