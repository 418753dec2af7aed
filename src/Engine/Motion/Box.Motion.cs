using SkiaSharp;

namespace Duskhollow.Engine;

// The motions that style sheet and template name. They lie over scale, alpha and turn, so they never fight with code.
public partial class Box
{
    private Moving? moving;
    private double lastChild = double.NegativeInfinity;

    /// <summary>The object was activated or deactivated: opening and idle motions begin or end.</summary>
    internal void ShowMotion(bool active)
    {
        moving?.End();
        moving = null;
        lastChild = double.NegativeInfinity;
        if (!active || Game.Current.Still)
            return;
        var (open, delay) = Named(Open);
        // the children bring the motion of a staggered element
        if (Stagger > 0)
            open = null;
        if (Outer is { Stagger: > 0 } outer)
        {
            if (open is null)
                (open, delay) = Named(outer.Open);
            delay += outer.NextChild();
        }

        if (open is not null)
        {
            moving = new Moving { Entrance = delay > 0 ? Pose.Hidden : open.At(open.Ease.At(0)) };
            moving.Entering = Play(open, delay, static (moving, pose) => moving.Entrance = pose);
        }

        var (idle, later) = Named(Idle);
        if (idle is null || Hazy || (idle.Light && !Game.Current.Platform.HasCard))
            return;
        moving ??= new Moving();
        moving.Idle = idle.At(idle.Ease.At(0));
        moving.Idling = Play(idle, later, static (moving, pose) => moving.Idle = pose);
    }

    private static (MotionStyle? Style, float Delay) Named(string? words)
    {
        if (string.IsNullOrEmpty(words))
            return default;
        var blank = words.IndexOf(' ');
        var style = Content.Current.Styles.Motions.GetValueOrDefault(blank < 0 ? words : words[..blank]);
        return (style, blank > 0 && Engine.Length.Number(words.AsSpan(blank + 1), out var delay) ? delay : 0);
    }

    // how long the next child waits: those that appear together come one after the other
    private float NextChild()
    {
        var now = Game.Current.Clock.Time;
        lastChild = Math.Max(now, lastChild + Stagger);
        return (float)(lastChild - now);
    }

    private Tween Play(MotionStyle style, float delay, Action<Moving, Pose> show)
    {
        var own = moving!;
        var tween = new Tween(this, style.Time, null, share =>
        {
            if (style.Loops && !(style.Slow ? Game.Current.DrawsScenery : Game.Current.DrawsIdle))
                return;
            show(own, style.At(style.Ease.At(share)));
            Moved();
        });
        return Tweens.Start(style.Loops ? tween.Loop(0, style.AndBack) : tween).After(delay).Ease(Ease.Linear);
    }

    /// <summary>What moves an element at the moment.</summary>
    private sealed class Moving
    {
        private const float Shades = 100;

        public Pose Entrance { get; set; } = Pose.Usual;

        public Pose Idle { get; set; } = Pose.Usual;

        public Tween? Entering { get; set; }

        public Tween? Idling { get; set; }

        // a glow needn't be drawn anew for a difference that nobody sees
        public float Alpha => Math.Clamp(Entrance.Alpha, 0, 1) * MathF.Round(Math.Clamp(Idle.Alpha, 0, 1) * Shades) / Shades;

        public SKMatrix Matrix(SKSize size, SKPoint center) => Entrance.Matrix(size, center).PreConcat(Idle.Matrix(size, center));

        public void End()
        {
            Entering?.Kill();
            Idling?.Kill();
        }
    }
}
