using SkiaSharp;

namespace Duskhollow;

/// <summary>The motions that everything in the lesson shares.</summary>
public static class TutorialEffectManager
{
    private const float ShakeSeconds = 1;
    private const float ShakeReach = 10;
    private const int ShakeVibrations = 30;

    /// <summary>Lets something pop up out of nothing.</summary>
    /// <param name="most">How large it may get when it swings.</param>
    public static Tween ShowPopupFx(Box transform, float duration, Ease easing, Action? onCompleted = null, float scale = 1, float most = float.MaxValue)
    {
        transform.StopTweens();
        transform.Scale = default;
        return Tweens.Value(transform, 0, scale, duration, now => transform.Scale = new(Math.Min(now, most), Math.Min(now, most))).Ease(easing).Then(() => onCompleted?.Invoke());
    }

    /// <summary>Lets something shrink away.</summary>
    public static Tween HidePopupFx(Box transform, float duration, Ease easing, Action? onCompleted = null, SKPoint scale = default)
    {
        transform.StopTweens();
        transform.Scale = new(1, 1);
        return transform.ScaleTo(scale, duration).Ease(easing).Then(() => onCompleted?.Invoke());
    }

    /// <summary>Lets something tremble.</summary>
    public static Tween Textshake(Box transform) => transform.Shake(ShakeSeconds, ShakeReach, ShakeVibrations);

    /// <summary>Writes a text letter by letter. What isn't written yet keeps its room.</summary>
    /// <param name="text">Empty for the one that is there.</param>
    public static void RunningTextFx(Text label, float duration, string text = "")
    {
        text = text == "" ? label.Value : text;
        label.StopTweens();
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
}
