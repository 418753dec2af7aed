/*
 * Fills a wave with random samples, coloured by simple running filters. For a wide wave it makes a
 * second, independent row and mixes the two into left and right.
 */
namespace Duskhollow.SoundMaker;

/// <summary>White, pink and brown noise: wind, cloth, breath.</summary>
public sealed class Noise : Source
{
    private readonly string color;
    private readonly double wide;

    public Noise(Statement line)
    {
        color = line.Text("color") ?? "white";
        if (color is not ("white" or "pink" or "brown"))
            throw line.Wrong($"there is no {color} noise");
        wide = line.Number("wide", 0);
    }

    public override bool HasPitch => false;

    public override Wave Play(Note note, int length, Dice dice)
    {
        var wave = new Wave(length, wide > 0);
        Fill(wave.Left, dice);
        if (!wave.IsWide)
            return wave;

        Fill(wave.Right, dice);
        // The squares of the two factors add up to 1, so each side keeps its power at any width.
        // At 1 the sides have nothing in common; at 0.5 they still agree by 0.75.
        var same = Math.Sqrt(1 - wide * wide / 2);
        var other = wide / Math.Sqrt(2);
        for (var i = 0; i < length; i++)
        {
            var (middle, side) = (wave.Left[i] * same, wave.Right[i] * other);
            wave.Left[i] = (float)(middle + side);
            wave.Right[i] = (float)(middle - side);
        }

        return wave;
    }

    private void Fill(float[] samples, Dice dice)
    {
        // The filters start empty for each side and carry their state from sample to sample.
        var (a, b, c) = (0.0, 0.0, 0.0);
        for (var i = 0; i < samples.Length; i++)
        {
            var white = dice.Side();
            switch (color)
            {
                case "pink":
                    // Three smoothings of different slowness and some plain white add up to a
                    // slope that falls gently towards the treble.
                    a = 0.99765 * a + 0.09905 * white;
                    b = 0.963 * b + 0.29652 * white;
                    c = 0.57 * c + 1.05269 * white;
                    samples[i] = (float)(a + b + c + 0.1848 * white);
                    break;
                case "brown":
                    // A running sum that leaks: without the 0.996 it would wander ever further
                    // from zero.
                    a = 0.996 * a + 0.06 * white;
                    samples[i] = (float)a;
                    break;
                default:
                    samples[i] = (float)white;
                    break;
            }
        }
    }
}
