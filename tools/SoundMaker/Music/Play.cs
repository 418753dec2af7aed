namespace Duskhollow.SoundMaker;

/// <summary>What a player does in some sections.</summary>
public sealed class Play
{
    private readonly Statement line;
    private readonly string[] sections;
    private readonly double[] gain;
    private readonly int octaves;

    public Play(Statement line, string[] sections, Pattern pattern)
    {
        this.line = line;
        this.sections = sections;
        Pattern = pattern;
        gain = [.. (line.Text("gain") ?? "0").Split("..").Select(text => line.Value(text))];
        octaves = (int)line.Number("oct", 0);
    }

    public Pattern Pattern { get; }

    public bool Covers(string section) => sections.Contains(section);

    /// <summary>How loud it is at a place of its section, from 0 to 1.</summary>
    public double Decibels(double place) => double.Lerp(gain[0], gain[^1], place);

    /// <summary>The tones of a token: degrees, a drum, the bass or fifth of a chord, or some of the chord's own tones.</summary>
    public int[] Tones(Token token, Key key, Chord? chord = null, int[]? voicing = null, int low = 0) =>
        [.. token.Text.TrimEnd('!', '?').Split('+').SelectMany(tone => Tones(tone, key, chord, voicing, low))];

    private IEnumerable<int> Tones(string text, Key key, Chord? chord, int[]? voicing, int low)
    {
        var name = text.TrimEnd('\'', ',');
        var octave = 12 * (octaves + text.Count(mark => mark == '\'') - text.Count(mark => mark == ','));
        if (name == "x")
            return [Pitch.C4];
        if (key.TryDegree(name, out var degree))
            return [degree + octave];
        return (name, chord, voicing) switch
        {
            ("r", { }, _) => [chord.Bass(low) + octave],
            ("q", { }, _) => [chord.Fifth(low) + octave],
            ("a" or "b" or "c", _, { }) => [voicing[name[0] - 'a'] + octave],
            ("d", _, { }) => [(voicing.Length > 3 ? voicing[3] : voicing[0] + 12) + octave],
            ("*", _, { }) => voicing.Select(note => note + octave),
            _ => throw line.Wrong($"'{text}' is no note here"),
        };
    }
}
