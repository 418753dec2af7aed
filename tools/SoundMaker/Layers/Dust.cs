/*
 * Rolls the dice at each sample and sets a click of random strength where the roll falls below the
 * chance.
 */
namespace Duskhollow.SoundMaker;

/// <summary>Single clicks at random times: crackling fire, gravel, a pen on paper.</summary>
public sealed class Dust(Statement line) : Source
{
    private readonly Curve rate = line.Curve("rate") ?? new Curve("100", false, line);
    private readonly double wide = line.Number("wide", 0);

    public override bool HasPitch => false;

    public override Wave Play(Note note, int length, Dice dice)
    {
        var wave = new Wave(length, wide > 0);
        var chance = 0.0;
        for (var i = 0; i < length; i++)
        {
            // The rate is in clicks a second: 100 at 48000 samples a second is a chance of 1 in
            // 480 for each sample.
            if (i % Wave.Step == 0)
                chance = rate.At((double)i / Wave.Rate) / Wave.Rate;
            if (dice.Part() >= chance)
                continue;
            var strength = dice.Side();
            // The place is rolled for a narrow wave too, so the same dice give the same click
            // times whatever "wide" says.
            var (left, right) = Layer.Sides(wide * dice.Side());
            wave.Left[i] = (float)(strength * (wave.IsWide ? left : 1));
            if (wave.IsWide)
                wave.Right[i] = (float)(strength * right);
        }

        return wave;
    }
}
