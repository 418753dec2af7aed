using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Everything that can be moved smoothly. A tween starts by itself from where things stand when its delay is over; of several on one property the last one wins.</summary>
public static class Tweens
{
    private static readonly List<Tween> running = [];

    /// <summary>Whether something with an end is still moving.</summary>
    internal static bool AnyEnding => running.Exists(static tween => tween is { Running: true, Adopted: false, Endless: false });

    /// <summary>Moves any value.</summary>
    public static Tween Value(Component? owner, float from, float to, float seconds, Action<float> set) =>
        Start(new Tween(owner, seconds, null, share => set(from + (to - from) * share)));

    public static Tween FadeTo(this Box box, float alpha, float seconds)
    {
        var from = 0f;
        return Start(new Tween(box, seconds, () => from = box.Alpha, share => box.Alpha = from + (alpha - from) * share) { Moves = "alpha" });
    }

    public static Tween ScaleTo(this Box box, float scale, float seconds) => box.ScaleTo(new SKPoint(scale, scale), seconds);

    public static Tween ScaleTo(this Box box, SKPoint scale, float seconds)
    {
        var from = default(SKPoint);
        return Start(new Tween(box, seconds, () => from = box.Scale, share => box.Scale = Mix(from, scale, share)) { Moves = "scale" });
    }

    /// <summary>To a position from its anchors, upwards.</summary>
    public static Tween PositionTo(this Box box, SKPoint position, float seconds)
    {
        var from = default(SKPoint);
        return Start(new Tween(box, seconds, () => from = box.Position, share => box.Position = Mix(from, position, share)) { Moves = "place" });
    }

    /// <summary>To a point of the screen, from the lower left.</summary>
    public static Tween WorldTo(this Box box, SKPoint position, float seconds)
    {
        var from = default(SKPoint);
        return Start(new Tween(box, seconds, () => from = box.WorldPosition, share => box.WorldPosition = Mix(from, position, share)) { Moves = "place" });
    }

    /// <summary>Away from its place in the layout, to the right and down.</summary>
    public static Tween ShiftTo(this Box box, SKPoint shift, float seconds)
    {
        var from = default(SKPoint);
        return Start(new Tween(box, seconds, () => from = box.Shift, share => box.Shift = Mix(from, shift, share)) { Moves = "shift" });
    }

    /// <summary>To other distances of its corners from its anchors.</summary>
    public static Tween OffsetsTo(this Box box, SKPoint min, SKPoint max, float seconds)
    {
        var start = default(Placement);
        return Start(new Tween(
            box,
            seconds,
            () => start = box.Placement,
            share => box.Placement = start with { OffsetMin = Mix(start.OffsetMin, min, share), OffsetMax = Mix(start.OffsetMax, max, share) })
        {
            Moves = "place",
        });
    }

    public static Tween SizeTo(this Box box, SKSize size, float seconds)
    {
        var from = default(SKSize);
        return Start(new Tween(
            box,
            seconds,
            () => from = box.Size,
            share => box.Size = new SKSize(
                from.Width + (size.Width - from.Width) * share,
                from.Height + (size.Height - from.Height) * share))
        {
            Moves = "size",
        });
    }

    public static Tween PivotTo(this Box box, SKPoint pivot, float seconds)
    {
        var from = default(SKPoint);
        return Start(new Tween(box, seconds, () => from = box.Pivot, share => box.Pivot = Mix(from, pivot, share)) { Moves = "pivot" });
    }

    /// <summary>To an absolute angle, which may lie beyond a full turn.</summary>
    public static Tween TurnTo(this Box box, float degrees, float seconds)
    {
        var from = 0f;
        return Start(new Tween(box, seconds, () => from = box.Turn, share => box.Turn = from + (degrees - from) * share) { Moves = "turn" });
    }

    public static Tween AmountTo(this Image image, float amount, float seconds)
    {
        var from = 0f;
        return Start(new Tween(image, seconds, () => from = image.Amount, share => image.Amount = from + (amount - from) * share) { Moves = "amount" });
    }

    public static Tween TintTo(this Image image, SKColor tint, float seconds)
    {
        var from = SKColors.White;
        return Start(new Tween(image, seconds, () => from = image.Tint ?? SKColors.White, share => image.Tint = Mix(from, tint, share)) { Moves = "tint" });
    }

    /// <summary>Trembles round its place and comes to rest.</summary>
    public static Tween Shake(this Box box, float seconds, float strength, int vibrations)
    {
        var rest = default(SKPoint);
        return Start(new Tween(box, seconds, () => rest = box.Shift, share =>
        {
            var angle = share * vibrations * MathF.PI * 2;
            var reach = strength * (1 - share);
            box.Shift = share >= 1 ? rest : new SKPoint(rest.X + MathF.Sin(angle) * reach, rest.Y + MathF.Cos(angle * 1.3f) * reach);
        })).Ease(Ease.Linear);
    }

    internal static SKPoint Mix(SKPoint from, SKPoint to, float share) => new(from.X + (to.X - from.X) * share, from.Y + (to.Y - from.Y) * share);

    internal static SKColor Mix(SKColor from, SKColor to, float share)
    {
        return new SKColor(One(from.Red, to.Red), One(from.Green, to.Green), One(from.Blue, to.Blue), One(from.Alpha, to.Alpha));

        byte One(byte a, byte b) => (byte)Math.Clamp(MathF.Round(a + (b - a) * share), 0, 255);
    }

    /// <summary>Stops everything that moves an element or component, where it is.</summary>
    public static void StopTweens(this Component owner)
    {
        // whoever waits for one of them may start another
        for (int i = 0, count = running.Count; i < count; i++)
            if (running[i].BelongsTo(owner))
                running[i].Kill();
    }

    internal static Tween Start(Tween tween)
    {
        running.Add(tween);
        return tween;
    }

    /// <summary>The tween has begun, so that all that moved the same before give way. What goes on for ever only waits until it is over.</summary>
    internal static void Overrule(Tween tween)
    {
        var root = Root(tween);
        foreach (var other in running)
            if (other is { Running: true, Adopted: false, Endless: false } && other != root)
                other.Yield(tween);

        static Tween Root(Tween tween) => tween.Parent is { } parent ? Root(parent) : tween;
    }

    internal static void Run(float game, float wall)
    {
        // what starts meanwhile moves from the next frame on
        for (int i = 0, count = running.Count; i < count; i++)
            try
            {
                running[i].Advance(game, wall);
            }
            catch (Exception error)
            {
                running[i].Kill();
                Game.Current.Report(error);
            }

        running.RemoveAll(static tween => !tween.Running || tween.Adopted);
    }

    internal static void Clear() => running.Clear();
}
