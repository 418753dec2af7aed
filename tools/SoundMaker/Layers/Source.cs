namespace Duskhollow.SoundMaker;

/// <summary>What a layer is made of before it is filtered and shaped.</summary>
public abstract class Source
{
    /// <summary>Whether it dies away by itself, as a bell or a string does.</summary>
    public virtual bool Rings => false;

    /// <summary>Whether it has a pitch. If not, its filters carry the tune.</summary>
    public virtual bool HasPitch => true;

    public static Source? Read(Statement line, RecipeBook book) => line.Word switch
    {
        "sine" or "tri" or "saw" or "square" or "fm" => new Oscillator(line),
        "noise" => new Noise(line),
        "dust" => new Dust(line),
        "pluck" => new Pluck(line),
        "ring" => new Ring(line, book),
        "voice" => new Voice(line),
        _ => null,
    };

    /// <summary>Seconds until a note can't be heard any more.</summary>
    public virtual double Lasts(Note note) => double.PositiveInfinity;

    public abstract Wave Play(Note note, int length, Dice dice);
}

/// <summary>What a layer has to play: a pitch in hertz, how hard it is struck, and for how many seconds it is held.</summary>
public readonly record struct Note(double Pitch, double Strength, double Held)
{
    /// <summary>The note of a layer that stands in a sound and not in an instrument.</summary>
    public static readonly Note Alone = new(Middle, 1, double.PositiveInfinity);

    private const double Middle = 261.6256;

    /// <summary>Moves all pitches of the layer.</summary>
    public double Shift { get; init; } = 1;

    /// <summary>A louder note is a brighter one.</summary>
    public double Brightness => Math.Pow(Strength, 0.7);

    /// <summary>Low notes ring longer than high ones.</summary>
    public double Ringing => Math.Sqrt(Middle / Pitch);
}
