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
    public int[] Tones(string text, Key key, Chord? chord, int[] voicing, int low) => [.. text.Split('+').SelectMany(tone =>
    {
        var name = tone.TrimEnd('\'', ',');
        var octave = 12 * (octaves + tone.Count(mark => mark == '\'') - tone.Count(mark => mark == ','));
        if (name == "x")
            return [Pitch.C4];
        if (key.TryDegree(name, out var degree))
            return [degree + octave];
        if (chord is null)
            throw line.Wrong($"'{tone}' is no note here");
        return name switch
        {
            "r" => [chord.Bass(low) + octave],
            "q" => [chord.Fifth(low) + octave],
            "a" or "b" or "c" => [voicing[name[0] - 'a'] + octave],
            "d" => [(voicing.Length > 3 ? voicing[3] : voicing[0] + 12) + octave],
            "*" => voicing.Select(note => note + octave),
            _ => throw line.Wrong($"'{tone}' is no note"),
        };
    })];
}
