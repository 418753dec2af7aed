namespace Duskhollow.SoundMaker;

/// <summary>The recipe of one sound: layers, music and a room.</summary>
public sealed class Sound
{
    private readonly List<Layer> layers = [];
    private readonly Score? score;
    private readonly Room? room;
    private readonly double level;
    private readonly double? length;
    private readonly double take;

    public Sound(List<Statement> block, RecipeBook book)
    {
        var head = block[0];
        Name = head.Names[0];
        level = head.Number("level") ?? throw head.Wrong("a sound needs its level");
        length = head.Number("length");
        take = head.Number("take", 1);
        Loops = head.Text("loop") == "yes";

        var music = new List<Statement>();
        foreach (var line in block.Skip(1))
        {
            if (Source.Read(line, book) is { } source)
                layers.Add(new Layer(source, line, inInstrument: false));
            else if (line.Word == "room")
                room = new Room(line);
            else
                music.Add(line);
        }

        if (music.Count > 0)
            score = new Score(music, book);
        if (Loops && score is null)
            throw head.Wrong("only music can loop");
    }

    public string Name { get; }

    public bool Loops { get; }

    /// <summary>All lines that it is made by, those of its instruments and materials too.</summary>
    public required string Recipe { get; init; }

    /// <summary>Plays everything that the recipe asks for, on all cores. The same take is the same each time.</summary>
    public Mix Play()
    {
        var dice = new Dice($"{Name} {take}");
        var mix = new Mix();
        mix.Add(layers.SelectMany(layer => layer.Strokes(Note.Alone, dice)), Place.Middle);
        score?.Play(mix, dice);
        return mix;
    }

    /// <summary>Puts what was played into its room, cuts it and brings it to its loudness.</summary>
    public Wave Master(Mix mix)
    {
        room?.Answer(mix);
        var wave = Loops ? Finish.Close(mix.Dry, score!.Seconds) : Finish.Cut(mix.Dry, length);
        Finish.Level(wave, level, Loops);
        return wave;
    }
}
