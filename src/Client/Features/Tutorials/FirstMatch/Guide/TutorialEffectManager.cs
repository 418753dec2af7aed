using SkiaSharp;

namespace Duskhollow;

/// <summary>The motions that everything in the lesson shares.</summary>
public static class TutorialEffectManager
{
    private const float ShakeSeconds = 1;
    private const float ShakeReach = 10;
    private const int ShakeVibrations = 30;
    private const float PageWidth = 1080;

    /// <summary>Lets something pop up out of nothing.</summary>
    public static Tween ShowPopupFx(Box transform, float duration, Ease easing, Action? onCompleted = null, float scale = 1) =>
        ScaleFx(transform, default, new(scale, scale), duration, easing, onCompleted);

    /// <summary>Lets something shrink away.</summary>
    public static Tween HidePopupFx(Box transform, float duration, Ease easing, Action? onCompleted = null, SKPoint scale = default) =>
        ScaleFx(transform, new(1, 1), scale, duration, easing, onCompleted);

    /// <summary>Lets something tremble.</summary>
    public static Tween Textshake(Box transform) => transform.Shake(ShakeSeconds, ShakeReach, ShakeVibrations);

    /// <summary>Writes a text letter by letter. What isn't written yet keeps its room.</summary>
    /// <param name="text">Empty for the one that is there.</param>
    public static void RunningTextFx(Text label, float duration, string text = "")
    {
        text = text == "" ? label.Value : text;
        label.Rich = true;
        Tweens.Value(label, 0, text.Length, duration, written =>
                label.Value = $"{text[..(int)written]}<color=#00000000>{text[(int)written..]}</color>")
            .Ease(Ease.Linear)
            .Then(() => label.Value = text);
    }

    /// <summary>Lets something swell and fade again and again.</summary>
    public static void FocusLoopingFx(Sequence sequence, Box thing, float duration, SKPoint scale)
    {
        thing.Scale = new(1, 1);
        thing.Alpha = 1;
        sequence.Append(thing.ScaleTo(scale, duration)).Join(thing.FadeTo(0, duration).Ease(Ease.InQuint)).Loop();
    }

    // what is as wide as the page swings only so far, else it leaves the window
    private static Tween ScaleFx(Box transform, SKPoint from, SKPoint to, float duration, Ease easing, Action? onCompleted)
    {
        transform.StopTweens();
        transform.Scale = from;
        return Tweens.Value(transform, 0, 1, duration, share =>
        {
            var most = PageWidth / Math.Max(1, transform.Width);
            transform.Scale = new(Math.Min(from.X + (to.X - from.X) * share, most), Math.Min(from.Y + (to.Y - from.Y) * share, most));
        }).Ease(easing).Then(() => onCompleted?.Invoke());
    }
}
