using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>The motions that style sheet and template name for an element. They lie over its scale, alpha and turn, so they never fight with code.</summary>
internal sealed class Moving(Box box)
{
    private const float Shades = 100;

    private Pose entrance = Pose.Usual;
    private Pose idle = Pose.Usual;
    private Tween? entering;
    private Tween? idling;
    private double lastChild = double.NegativeInfinity;

    // a glow needn't be drawn anew for a difference that nobody sees
    public float Alpha => Math.Clamp(entrance.Alpha, 0, 1) * MathF.Round(Math.Clamp(idle.Alpha, 0, 1) * Shades) / Shades;

    public SKMatrix Matrix => entrance.Matrix(box.Frame.Size, box.Center).PreConcat(idle.Matrix(box.Frame.Size, box.Center));

    /// <summary>The element appears: its opening and idle motions begin.</summary>
    public static Moving? Begin(Box box)
    {
        var (open, delay) = Named(box.Open);
        // the children bring the motion of a staggered element
        if (box.Stagger > 0)
            open = null;
        if (box.Outer is { Stagger: > 0 } outer)
        {
            if (open is null)
                (open, delay) = Named(outer.Open);
            delay += (outer.Moving ??= new Moving(outer)).NextChild(outer.Stagger);
        }

        var (idle, later) = box.Hazy ? default : Named(box.Idle);
        if (idle is { Light: true } && !Game.Current.Platform.HasCard)
            idle = null;
        if (open is null && idle is null)
            return null;
        var moving = new Moving(box);
        if (open is not null)
        {
            moving.entrance = delay > 0 ? Pose.Hidden : open.At(open.Ease.At(0));
            moving.entering = moving.Play(open, delay, static (moving, pose) => moving.entrance = pose);
        }

        if (idle is not null)
        {
            moving.idle = idle.At(idle.Ease.At(0));
            moving.idling = moving.Play(idle, later, static (moving, pose) => moving.idle = pose);
        }

        return moving;
    }

    public void End()
    {
        entering?.Kill();
        idling?.Kill();
    }

    private static (MotionStyle? Style, float Delay) Named(string? words)
    {
        if (string.IsNullOrEmpty(words))
            return default;
        var blank = words.IndexOf(' ');
        var style = Content.Current.Styles.Motions.GetValueOrDefault(blank < 0 ? words : words[..blank]);
        return (style, blank > 0 && Length.Number(words.AsSpan(blank + 1), out var delay) ? delay : 0);
    }

    // how long the next child waits: those that appear together come one after the other
    private float NextChild(float stagger)
    {
        var now = Game.Current.Clock.Time;
        lastChild = Math.Max(now, lastChild + stagger);
        return (float)(lastChild - now);
    }

    private Tween Play(MotionStyle style, float delay, Action<Moving, Pose> show)
    {
        var tween = new Tween(box, style.Time, null, share =>
        {
            if (style.Loops && !(style.Slow ? Game.Current.DrawsScenery : Game.Current.DrawsIdle))
                return;
            show(this, style.At(style.Ease.At(share)));
            box.Moved();
        });
        return Tweens.Start(style.Loops ? tween.Loop(0, style.AndBack) : tween).After(delay).Ease(Ease.Linear);
    }
}
