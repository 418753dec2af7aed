/*
 * Sums waves into two arrays that grow on demand. Both public Add methods call Grow first, then
 * add sample by sample. The arrays often have spare room, so readers have to stop at Length, and
 * they have to fetch Left and Right again after growth, which replaces them.
 */
namespace Duskhollow.SoundMaker;

/// <summary>A left and a right side that grow as long as they have to be.</summary>
public sealed class Track
{
    public float[] Left { get; private set; } = [];

    public float[] Right { get; private set; } = [];

    public int Length { get; private set; }

    public void Add(Wave wave, int start, double gain)
    {
        Grow(start + wave.Length);
        Add(wave.Left, wave.Length, Left, start, (float)gain);
        Add(wave.Right, wave.Length, Right, start, (float)gain);
    }

    public void Add(Track other)
    {
        Grow(other.Length);
        Add(other.Left, other.Length, Left, 0, 1);
        Add(other.Right, other.Length, Right, 0, 1);
    }

    /// <summary>Makes it at least so long.</summary>
    public void Grow(int length)
    {
        if (length > Left.Length)
        {
            // Growing by at least half keeps many small additions from copying everything each
            // time: 100 samples asked of 90 give 135. New ones are zero.
            var room = Math.Max(length, Left.Length * 3 / 2);
            (Left, Right) = (Resized(Left, room), Resized(Right, room));
        }

        Length = Math.Max(Length, length);
    }

    private static void Add(float[] from, int length, float[] to, int start, float gain)
    {
        for (var i = 0; i < length; i++)
            to[start + i] += gain * from[i];
    }

    private static float[] Resized(float[] side, int length)
    {
        Array.Resize(ref side, length);
        return side;
    }
}
