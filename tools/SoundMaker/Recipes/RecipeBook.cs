/*
 * Loads a folder of recipes and links them by name. ReadBlocks cuts each file into blocks, and the
 * constructor reads these by kind, so that instruments find their materials and sounds find their
 * instruments through Modes and Instrument while the book is still being filled. Along the way
 * Read gathers the full text behind each sound, from which Origin tells whether it has to be made
 * again.
 */
namespace Duskhollow.SoundMaker;

/// <summary>All recipes of a folder: what things are made of, the instruments, and the sounds.</summary>
public sealed class RecipeBook
{
    private readonly Dictionary<string, Mode[]> modes = [];
    private readonly Dictionary<string, List<Layer>> instruments = [];
    private readonly Dictionary<string, Sound> sounds = [];

    // all lines that a thing is made by, with those of whatever they name
    private readonly Dictionary<string, string> texts = [];

    public RecipeBook(string folder)
    {
        // Sorted because GetFiles promises no order, and made a list because the three passes
        // below must not read the files again.
        var blocks = Directory.GetFiles(folder, "*.txt").Order(StringComparer.Ordinal).SelectMany(ReadBlocks).ToList();
        foreach (var kind in new[] { "modes", "instrument", "sound" })
            foreach (var block in blocks.Where(block => block[0].Word == kind))
                Read(block);
    }

    public IReadOnlyCollection<Sound> Sounds => sounds.Values;

    /// <summary>
    /// Finds only instruments already read, so one instrument can't count on another that comes
    /// later.
    /// </summary>
    public IReadOnlyList<Layer> Instrument(string name, Statement line) =>
        instruments.GetValueOrDefault(name) ?? throw line.Wrong($"there is no instrument '{name}'");

    /// <summary>What a thing is made of, by its name or as a list such as "1:1:.5,2.7:.4:.2".</summary>
    public Mode[] Modes(string text, Statement line) =>
        modes.GetValueOrDefault(text) ?? [.. text.Split(',').Select(mode => ReadMode(mode, line))];

    private static Mode ReadMode(string text, Statement line) =>
        text.Split(':') is [var ratio, var strength, var seconds]
            ? new Mode(line.Value(ratio), line.Value(strength), line.Value(seconds))
            : throw line.Wrong($"'{text}' is neither the name of a material nor ratio:strength:seconds");

    /// <summary>
    /// A head word opens a block that takes the lines after it, up to the next head or the end of
    /// the file.
    /// </summary>
    private static List<List<Statement>> ReadBlocks(string path)
    {
        var blocks = new List<List<Statement>>();
        foreach (var line in Statement.ReadFile(path))
        {
            if (line.Word is "modes" or "instrument" or "sound")
                blocks.Add([]);
            if (blocks.Count == 0)
                throw line.Wrong($"'{line.Word}' belongs to no sound or instrument");
            blocks[^1].Add(line);
        }

        return blocks;
    }

    private void Read(List<Statement> block)
    {
        var head = block[0];
        if (head.Names.Length == 0)
            throw head.Wrong($"this {head.Word} has no name");
        var name = head.Names[0];
        var text = string.Join('\n', block.Select(line => line.Line));
        // Each distinct word that names a known thing brings in its text. One step is enough,
        // since an instrument's text already contains that of its materials. In "part flute
        // gain=2" the words looked up are part, flute, gain and 2.
        text += string.Concat(text.Split([' ', '=', '\n']).Distinct().Select(word => texts.GetValueOrDefault(word)));
        var isNew = head.Word switch
        {
            "modes" => modes.TryAdd(name, [.. head.Names.Skip(1).Select(mode => ReadMode(mode, head))]),
            "instrument" => instruments.TryAdd(name, [.. block.Skip(1).Select(ReadLayer)]),
            _ => sounds.TryAdd(name, new Sound(block, this) { Recipe = text }),
        };
        // TryAdd refuses a name already taken within its kind, while a material and an instrument
        // may share one.
        if (!isNew)
            throw head.Wrong($"there are two of '{name}'");
        // Only now have the constructors asked for the head's settings, so any earlier call would
        // reject valid ones.
        head.Finish();
        // Added to what is there, so that a material and an instrument of the same name both
        // count. Sounds are left out because nothing is built from them.
        if (head.Word != "sound")
            texts[name] = texts.GetValueOrDefault(name) + text;
    }

    /// <summary>
    /// Source.Read gives null for a word it doesn't know. In a sound such a line may be a room or
    /// music, but here it is a mistake.
    /// </summary>
    private Layer ReadLayer(Statement line) =>
        Source.Read(line, this) is { } source ? new Layer(source, line, inInstrument: true) : throw line.Wrong($"'{line.Word}' is no layer");
}
