namespace Duskhollow.SoundMaker;

/// <summary>Pseudorandom numbers (xorshift64*) that are the same at every build.</summary>
public sealed class Dice(ulong seed)
{
    private ulong state = Stir(seed + 0x9e3779b97f4a7c15) | 1;

    public Dice(string name)
        : this(name.Aggregate(0xcbf29ce484222325, (sum, letter) => (sum ^ letter) * 0x100000001b3))
    {
    }

    /// <summary>Another row of numbers, for something that may be made at the same time.</summary>
    public Dice Split() => new(Next());

    /// <summary>From 0 up to 1.</summary>
    public double Part() => (Next() >> 11) * (1.0 / (1ul << 53));

    /// <summary>From -1 up to 1.</summary>
    public double Side() => 2 * Part() - 1;

    /// <summary>Mostly near 0, hardly ever beyond 3.</summary>
    public double Bell() => Math.Sqrt(-2 * Math.Log(1 - Part())) * Math.Cos(2 * Math.PI * Part());

    private ulong Next()
    {
        state ^= state << 13;
        state ^= state >> 7;
        state ^= state << 17;
        return state * 0x2545f4914f6cdd1d;
    }

    private static ulong Stir(ulong value)
    {
        value = (value ^ value >> 30) * 0xbf58476d1ce4e5b9;
        value = (value ^ value >> 27) * 0x94d049bb133111eb;
        return value ^ value >> 31;
    }
}
