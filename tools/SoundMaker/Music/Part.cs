namespace Duskhollow.SoundMaker;

/// <summary>One player of the band.</summary>
public sealed class Part
{
    private readonly IReadOnlyList<Layer> instrument;
    private readonly List<Play> plays = [];
    private readonly Place place;
    private readonly int octaves;
    private readonly int low;
    private readonly double strum;
    private readonly double chorus;
    private readonly double[]? echo;

    public Part(Statement line, IReadOnlyList<Layer> instrument)
    {
        this.instrument = instrument;
        place = new Place(line.Number("gain", 0), line.Number("pan", 0), line.Number("send", 1));
        octaves = (int)line.Number("oct", 0);
        if (!Pitch.TryNote(line.Text("low") ?? "G3", out low))
            throw line.Wrong("'low' wants a note");
        strum = line.Number("strum", 0);
        chorus = line.Number("chorus", 0);
        echo = line.Numbers("echo");
    }

    public void Add(Play play) => plays.Add(play);

    /// <summary>How many bars it has to play in a section.</summary>
    public int Bars(string section) => plays.Where(play => play.Covers(section)).Select(play => play.Pattern.Bars).DefaultIfEmpty().Max();

    public void Play(IReadOnlyList<Section> sections, Tempo tempo, Key key, Mix mix, Dice dice)
    {
        var strokes = new List<Stroke>();
        int[]? before = null;
        foreach (var section in sections)
        {
            var voicings = section.Harmonies.Select(harmony => before = harmony.Chord.Voice(low, before)).ToArray();
            foreach (var play in plays.Where(play => play.Covers(section.Name)))
                for (var round = 0; round < section.Bars; round += play.Pattern.Bars)
                    foreach (var token in play.Pattern.Tokens.Where(token => round + token.Start < section.Bars))
                        strokes.AddRange(Strokes(play, token, round + token.Start, section, voicings));
        }

        if (chorus == 0 && echo is null)
        {
            mix.Add(strokes, place);
            return;
        }

        var own = new Mix();
        own.Add(strokes, place);
        foreach (var track in new[] { own.Dry, own.Wet })
        {
            if (chorus > 0)
                Effects.Chorus(track, chorus);
            if (echo is [var seconds, var back])
                Effects.Echo(track, seconds, back);
        }

        mix.Add(own);

        IEnumerable<Stroke> Strokes(Play play, Token token, double bar, Section section, int[][] voicings)
        {
            var harmony = section.Harmonies.Count(harmony => harmony.Start <= bar + 0.001) - 1;
            var text = token.Text.TrimEnd('!', '?');
            var tones = play.Tones(text, key, harmony < 0 ? null : section.Harmonies[harmony].Chord, harmony < 0 ? [] : voicings[harmony], low);
            var accent = token.Text.EndsWith('!') ? 1.3 : token.Text.EndsWith('?') ? 0.65 : 1;
            var beat = (section.Start + bar) * tempo.Beats;
            var end = (section.Start + Math.Min(bar + token.Length, section.Bars)) * tempo.Beats;
            for (var i = 0; i < tones.Length; i++)
            {
                var start = tempo.At(beat) + strum * i + tempo.Loose * dice.Bell();
                var strength = tempo.Strength(beat) * accent * (tones.Length > 1 ? 0.8 : 1) * Math.Max(0.1, 1 + tempo.Feel * dice.Bell());
                var note = new Note(Pitch.Hertz(tones[i] + 12 * octaves), strength, tempo.At(end) - tempo.At(beat));
                foreach (var stroke in instrument.SelectMany(layer => layer.Strokes(note, dice)))
                    yield return stroke with { Time = Math.Max(0, start + stroke.Time), Decibels = stroke.Decibels + play.Decibels(bar / section.Bars) };
            }
        }
    }
}
