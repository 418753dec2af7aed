using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>A motion of the style sheet: what changes, from where to where. What it doesn't name stays as it is.</summary>
public sealed class MotionStyle
{
    private (float From, float To) x = (0, 0);
    private (float From, float To) y = (0, 0);
    private (float From, float To) scale = (1, 1);
    private (float From, float To) alpha = (1, 1);
    private (float From, float To) turn = (0, 0);
    private SKPoint? pivot;
    private Ease? named;
    private int steps;

    public required string Name { get; init; }

    /// <summary>Seconds of one round.</summary>
    public float Time { get; private set; } = 0.3f;

    /// <summary>By default it comes to rest softly; what goes round and round runs evenly.</summary>
    public Ease Ease => named ?? (Loops && !AndBack ? Ease.Linear : Ease.OutCubic);

    /// <summary>Whether it goes on for ever.</summary>
    public bool Loops { get; private set; }

    /// <summary>Whether every second round runs backwards.</summary>
    public bool AndBack { get; private set; }

    /// <summary>Whether it changes so little that few pictures a second will do.</summary>
    public bool Slow { get; private set; }

    /// <summary>Whether it only turns large rays behind something. The CPU would draw those as long as all the rest, so they rest.</summary>
    public bool Light { get; private set; }

    /// <summary>Takes over a word of the style sheet; false when it can't be read.</summary>
    internal bool Read(string word, string value)
    {
        switch (word)
        {
            case "name":
                return value.Length > 0;
            case "time" when Length.Number(value, out var seconds):
                Time = seconds;
                return true;
            case "steps" when Length.Number(value, out var number):
                steps = (int)number;
                return true;
            case "ease" when Enum.TryParse<Ease>(value, true, out var ease):
                named = ease;
                return true;
            case "loop":
                Loops = value is "true" or "back";
                AndBack = value == "back";
                return Loops || value == "false";
            case "slow":
                Slow = value == "true";
                return Slow || value == "false";
            case "light":
                Light = value == "true";
                return Light || value == "false";
            case "pivot" when Two(value, out var at):
                pivot = new SKPoint(at.From, at.To);
                return true;
            case "x":
                return Two(value, out x);
            case "y":
                return Two(value, out y);
            case "scale":
                return Two(value, out scale);
            case "alpha":
                return Two(value, out alpha);
            case "turn":
                return Two(value, out turn);
            default:
                return false;
        }
    }

    /// <summary>What it shows at an eased share of its way.</summary>
    internal Pose At(float share)
    {
        if (steps > 0)
            share = MathF.Floor(share * steps) / steps;
        return new Pose(Between(x, share), Between(y, share), Between(scale, share), Between(alpha, share), Between(turn, share), pivot);
    }

    private static float Between((float From, float To) way, float share) => way.From + (way.To - way.From) * share;

    private static bool Two(string text, out (float From, float To) pair)
    {
        pair = default;
        var blank = text.IndexOf(' ');
        return blank > 0 && Length.Number(text.AsSpan(0, blank), out pair.From) && Length.Number(text.AsSpan(blank + 1), out pair.To);
    }
}

/// <summary>How far an element is away from its usual look: moved, grown, faded or turned.</summary>
/// <param name="Pivot">Point around which it grows and turns, as a share from the upper left; null is that of the element.</param>
internal readonly record struct Pose(float X, float Y, float Scale, float Alpha, float Turn, SKPoint? Pivot)
{
    public static readonly Pose Usual = new(0, 0, 1, 1, 0, null);

    public static readonly Pose Hidden = Usual with { Alpha = 0 };

    /// <summary>Puts it between an element and what is around it.</summary>
    public SKMatrix Matrix(SKSize size, SKPoint center)
    {
        var place = SKMatrix.CreateTranslation(X, Y);
        if (Scale == 1 && Turn == 0)
            return place;
        var at = Pivot ?? center;
        float px = size.Width * at.X, py = size.Height * at.Y;
        return place
            .PreConcat(SKMatrix.CreateTranslation(px, py))
            .PreConcat(SKMatrix.CreateRotationDegrees(Turn))
            .PreConcat(SKMatrix.CreateScale(Scale, Scale))
            .PreConcat(SKMatrix.CreateTranslation(-px, -py));
    }
}
