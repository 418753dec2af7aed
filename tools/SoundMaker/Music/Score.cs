/*
 * Reads the music lines of a sound into a timeline of sections and a list of parts, then has the
 * parts play it. The constructor goes through the lines in order, and a line sees only what stands
 * above it: an order comes before the chords and plays that use its sections, a tune before its
 * plays, a part before what it plays. Lengths and starts of sections are settled after that, since
 * they can depend on all the plays. Play hands the whole score to each part in turn.
 */
namespace Duskhollow.SoundMaker;

/// <summary>The music in a sound: its sections with their chords, and the players' parts.</summary>
public sealed class Score
{
    private readonly List<Part> parts = [];
    private readonly List<Section> sections = [];
    private readonly int bars;

    public Score(IReadOnlyList<Statement> lines, RecipeBook book)
    {
        string[] order = ["A"];
        var tunes = new Dictionary<string, Pattern>();
        var chords = new Dictionary<string, (int Bars, List<Harmony> Harmonies)>();
        // The first time line counts wherever it stands, so the loop below has nothing left to do
        // for it.
        Tempo = new Tempo(lines.FirstOrDefault(line => line.Word == "time"));
        // This key holds until a key line replaces it. Parts ask for the key only when they play,
        // so the last key line applies to the whole music.
        Key = new Key("D", "minor", lines[0]);
        foreach (var line in lines)
        {
            switch (line.Word)
            {
                case "time":
                    break;
                case "key" when line.Names is [var tonic, var mode]:
                    Key = new Key(tonic, mode, line);
                    break;
                case "order" when line.Names.Length > 0:
                    order = line.Names;
                    break;
                case "chords" when line.Pattern is { } text:
                    var pattern = new Pattern(text, line);
                    foreach (var name in SectionsOf(line))
                        chords[name] = (pattern.Bars, [.. pattern.Tokens.Select(token => new Harmony(token.Start, new Chord(token.Text, line)))]);
                    break;
                case "tune" when line is { Names: [var name], Pattern: { } text }:
                    tunes[name] = new Pattern(text, line);
                    break;
                case "part" when line.Names is [var instrument]:
                    parts.Add(new Part(line, book.Instrument(instrument, line)));
                    break;
                case "play" when line.Pattern is { } text && parts.Count > 0:
                    // The text is first looked up as the name of a tune and otherwise read as a
                    // pattern itself.
                    parts[^1].Add(new Play(line, SectionsOf(line), tunes.GetValueOrDefault(text) ?? new Pattern(text, line)));
                    break;
                default:
                    throw line.Wrong($"'{line.Word}' isn't understood here");
            }

            // Must come after the switch, where the settings are asked for; any that nobody asked
            // for is an error.
            line.Finish();
        }

        foreach (var name in order)
        {
            // Chords set the length of their section. Without them the longest pattern played
            // there does, or 0 if no part plays.
            var (length, harmonies) = chords.TryGetValue(name, out var own) ? own : (parts.Select(part => part.Bars(name)).DefaultIfEmpty().Max(), []);
            // Bars still holds the sum of the sections before. With A of 4 bars and B of 2, the
            // order A B A starts them at 0, 4 and 6 and ends with 10.
            sections.Add(new Section(name, bars, length, harmonies));
            bars += length;
        }

        // A line without names means all sections of the order as it stands at that line.
        string[] SectionsOf(Statement line) => line.Names.Except(order).FirstOrDefault() is { } unknown
            ? throw line.Wrong($"there is no section '{unknown}'")
            : line.Names.Length > 0 ? line.Names : order;
    }

    public Tempo Tempo { get; }

    public Key Key { get; }

    public IReadOnlyList<Section> Sections => sections;

    /// <summary>
    /// The even length, without swing or breath: 10 bars of 4 beats at 100 bpm last 24 seconds. A
    /// looping sound is closed at this length.
    /// </summary>
    public double Seconds => Tempo.Seconds(bars * Tempo.Beats);

    public void Play(Mix mix, Dice dice)
    {
        foreach (var part in parts)
            part.Play(this, mix, dice);
    }
}

/// <summary>A stretch of the music, in bars.</summary>
public sealed record Section(string Name, int Start, int Bars, IReadOnlyList<Harmony> Harmonies);

/// <summary>A chord and the bar of its section in which it begins.</summary>
public readonly record struct Harmony(double Start, Chord Chord);
