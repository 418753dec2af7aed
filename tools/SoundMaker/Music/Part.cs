/*
 * Turns the plays of one player into strokes and adds them to a mix, directly or by way of
 * effects. Strokes walks the sections, finds the chord under each token and asks the play for its
 * tones. Strike gives these their time, strength and pitch, and the instrument's layers make the
 * strokes. Both are iterators that share the dice with everything else, so a change in the order
 * of their loops also changes which note gets which throw.
 */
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

    /// <summary>
    /// Score calls Finish on the line right after this, so a setting that isn't asked for here is
    /// reported as unknown.
    /// </summary>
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

    public void Play(Score score, Mix mix, Dice dice)
    {
        if (chorus == 0 && echo is null)
        {
            mix.Add(Strokes(score, dice), place);
            return;
        }

        // The place is applied on the way into this mix, so the result is added below without one.
        // Chorus comes before echo, so the repeats carry the swaying copies too.
        var own = new Mix();
        own.Add(Strokes(score, dice), place);
        foreach (var track in new[] { own.Dry, own.Wet })
        {
            if (chorus > 0)
                Effects.Chorus(track, chorus);
            if (echo is [var seconds, var back])
                Effects.Echo(track, seconds, back);
        }

        mix.Add(own);
    }

    private IEnumerable<Stroke> Strokes(Score score, Dice dice)
    {
        int[]? before = null;
        foreach (var section in score.Sections)
        {
            // Each voicing is found from the one before it, even across sections, so ToArray is
            // needed to work them out once and in order.
            var voicings = section.Harmonies.Select(harmony => before = harmony.Chord.Voice(low, before)).ToArray();
            foreach (var play in plays.Where(play => play.Covers(section.Name)))
            {
                foreach (var token in play.Pattern.Repeated(section.Bars))
                {
                    // The index of the last chord that has begun, where 0.001 of a bar allows for
                    // rounding. With chords at 0 and 0.5, a token at 0.5 gives 2 - 1 = 1. Before
                    // the first chord it is -1, and then only degrees and "x" can be played.
                    var harmony = section.Harmonies.Count(harmony => harmony.Start <= token.Start + 0.001) - 1;
                    var tones = harmony < 0 ? play.Tones(token, score.Key) : play.Tones(token, score.Key, section.Harmonies[harmony].Chord, voicings[harmony], low);
                    var decibels = play.Decibels(token.Start / section.Bars);
                    foreach (var stroke in Strike(tones, token with { Start = section.Start + token.Start }, score.Tempo, dice))
                        yield return stroke with { Decibels = stroke.Decibels + decibels };
                }
            }
        }
    }

    private IEnumerable<Stroke> Strike(int[] tones, Token token, Tempo tempo, Dice dice)
    {
        var beat = token.Start * tempo.Beats;
        // The difference of two moments, so swing and breath at either end also change how long
        // the note is held.
        var held = tempo.At(beat + token.Length * tempo.Beats) - tempo.At(beat);
        for (var i = 0; i < tones.Length; i++)
        {
            var start = tempo.At(beat) + strum * i + tempo.Loose * dice.Bell();
            // The floor of 0.1 keeps a far throw of the dice from bringing the strength to zero or
            // below.
            var strength = tempo.Strength(beat) * token.Accent * (tones.Length > 1 ? 0.8 : 1) * Math.Max(0.1, 1 + tempo.Feel * dice.Bell());
            var note = new Note(Pitch.Hertz(tones[i] + 12 * octaves), strength, held);
            // An early throw could put a note before the start of the music, so times are kept
            // from going below 0.
            foreach (var stroke in instrument.SelectMany(layer => layer.Strokes(note, dice)))
                yield return stroke with { Time = Math.Max(0, start + stroke.Time) };
        }
    }
}
