/*
 * Turns one recipe line into a row of strokes, made one by one as the caller enumerates them and
 * changed by their place in the row and by draws from the dice.
 */
namespace Duskhollow.SoundMaker;

/// <summary>When a layer is heard: once, or many times with changes, as coins fall or dice roll.</summary>
public sealed class Repeats(Statement line)
{
    private readonly double at = line.Number("at", 0);
    private readonly int times = (int)line.Number("times", 1);
    private readonly Curve every = line.Curve("every") ?? new Curve("0.1", false, line);
    private readonly double climb = line.Number("climb", 0);
    private readonly double fade = line.Number("fade", 0);
    private readonly double scatter = line.Number("scatter", 0);
    private readonly double loose = line.Number("loose", 0);

    public IEnumerable<Stroke> Of(Layer layer, Note note, Dice dice)
    {
        var time = 0.0;
        for (var i = 0; i < times; i++)
        {
            // Runs from 0 at the first stroke to 1 at the last: with 5 strokes and a climb of 200,
            // the second is 50 cents up. A single stroke would divide 0 by 0.
            var way = times == 1 ? 0 : (double)i / (times - 1);
            var (cents, decibels, aside) = (climb * way, fade * way, 0.0);
            if (scatter > 0)
            {
                cents += scatter * dice.Side();
                decibels -= 3 * dice.Part();
                aside = 0.35 * dice.Side();
            }

            // Looseness moves this stroke only and stays out of the running time, so the shifts
            // don't pile up.
            var start = Math.Max(0, at + time + loose * dice.Side());
            yield return new Stroke(layer, note with { Shift = Pitch.Cents(cents) }, start, decibels, aside, dice.Split());
            time += every.At(time);
        }
    }
}

/// <summary>One time that a layer is heard.</summary>
public sealed record Stroke(Layer Layer, Note Note, double Time, double Decibels, double Aside, Dice Dice);
