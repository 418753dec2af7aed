namespace Duskhollow.Engine;

/// <summary>Names of colours that mean other colours within an element: so the same rows work on dark and on light ground.</summary>
internal sealed class Renames
{
    private readonly Dictionary<string, string> names;
    private readonly Dictionary<string, string> done = [];

    private Renames(Dictionary<string, string> names) => this.names = names;

    public static Renames? Make(Renames? around, PaintBox paints, ReadOnlySpan<IReadOnlyDictionary<string, string>> layers)
    {
        Dictionary<string, string>? names = null;
        foreach (var layer in layers)
            foreach (var (word, value) in layer)
                if (char.IsAsciiLetterUpper(word[0]) && paints.Colors.ContainsKey(word))
                    (names ??= around is null ? [] : new Dictionary<string, string>(around.names))[word] = value;
        return names is null ? around : new Renames(names);
    }

    /// <summary>Puts the new names into a paint, a border or the like.</summary>
    public string Apply(string text)
    {
        if (done.TryGetValue(text, out var result))
            return result;
        var parts = text.Split(' ');
        for (var i = 0; i < parts.Length; i++)
        {
            var end = 0;
            while (end < parts[i].Length && char.IsAsciiLetterOrDigit(parts[i][end]))
                end++;
            if (end > 0 && names.TryGetValue(parts[i][..end], out var name))
                parts[i] = name + parts[i][end..];
        }

        return done[text] = string.Join(' ', parts);
    }
}
