using System.Runtime.CompilerServices;

namespace Duskhollow;

/// <summary>The small motions that all screens share.</summary>
public static class PanelMotions
{
    // panels on their way out: one that is shown again meanwhile must not vanish at the end of it
    private static readonly ConditionalWeakTable<SceneObject, Tween> leaving = [];

    extension(Utilities)
    {
        /// <summary>A pressed button gives way and springs back.</summary>
        /// <param name="isSoundTap">Whether it also sounds.</param>
        public static void FxButtonPress(SoundManager? soundManager, Box button, bool isSoundTap = true) => Press(soundManager, button, isSoundTap, 0.9f, 1.05f);

        /// <summary>The same for large buttons, less of it.</summary>
        public static void FxButtonPressSmall(SoundManager? soundManager, Box button, bool isSoundTap = true) => Press(soundManager, button, isSoundTap, 0.97f, 1.02f);

        /// <summary>Lets something swell and sink for ever.</summary>
        /// <param name="seconds">For each of the two.</param>
        public static Tween SpringyButton(Box transform, Ease easing, float seconds = 0.5f) =>
            Tweens.Value(transform, 0, 2, 2 * seconds, at =>
            {
                var swell = at < 1 ? easing.At(at) : 1 - easing.At(at - 1);
                transform.Scale = new(1 + 0.05f * swell, 1 + 0.05f * swell);
            }).Ease(Ease.Linear).Loop();

        /// <summary>Has the pictures of a panel drawn before it shows: it would else open without some of them.</summary>
        public static void DrawAhead(SceneObject panel) =>
            Content.Current.Art.Preload(panel.FindAll<Image>(inactive: true).Select(static image => image.Sprite), Game.Current.Density);

        /// <summary>Shows a panel out of nothing.</summary>
        public static void FadeInPanel(SceneObject panel, float seconds, Action? callback = null)
        {
            Show(panel);
            panel.Box!.Alpha = 0;
            panel.Box.FadeTo(1, seconds).Then(() => callback?.Invoke());
        }

        /// <summary>Fades a panel away and hides it.</summary>
        public static void FadeOutPanel(SceneObject panel, float seconds, float delay = 0, Action? callback = null)
        {
            panel.Box!.Alpha = 1;
            Hide(panel, seconds, delay, callback);
        }

        /// <summary>Lets a panel pop up. The callback doesn't wait for that.</summary>
        public static void ActiveObjectScale(SceneObject panel, Action? callback = null)
        {
            Show(panel);
            panel.Box!.Scale = default;
            panel.Box.ScaleTo(1, 0.3f).Ease(Ease.OutBack);
            panel.Box.FadeTo(1, 0.2f);
            callback?.Invoke();
        }

        /// <summary>Fades a panel away quickly. The callback doesn't wait for that.</summary>
        public static void DeactivateObjectScale(SceneObject panel, Action? callback = null)
        {
            Hide(panel, 0.2f, 0, null);
            callback?.Invoke();
        }
    }

    private static void Press(SoundManager? soundManager, Box button, bool isSoundTap, float down, float up)
    {
        button.ScaleTo(down, 0.1f).Then(() => button.ScaleTo(up, 0.08f).Then(() => button.ScaleTo(1, 0.05f)));
        if (isSoundTap)
            soundManager?.PlaySound(AUDIOLIST.btn_tap);
    }

    private static void Show(SceneObject panel)
    {
        if (leaving.TryGetValue(panel, out var tween))
            tween.Complete();
        panel.SetActive(true);
    }

    private static void Hide(SceneObject panel, float seconds, float delay, Action? callback) =>
        leaving.AddOrUpdate(panel, panel.Box!.FadeTo(0, seconds).After(delay).Then(() =>
        {
            callback?.Invoke();
            Utilities.SetActive(panel, false);
        }));
}
