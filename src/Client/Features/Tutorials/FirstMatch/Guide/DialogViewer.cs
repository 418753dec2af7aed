/*
 * Runs the speech box of the lesson's guide, with its line of text, a tap-to-continue button, a
 * two-answer question and a play-now offer. SetupDialogButtons ties each button to its own
 * feedback and then to the caller's action, so the box reacts before the lesson moves on.
 * Questions and offers share ShowPlayTutorialOption, which first clears the tap button and both
 * answers. The answers appear one after the other, and a token from options keeps a delayed one
 * from turning up after its question has ended.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>The guide of the lesson speaks: a line to read on with a tap, or a question with its answers.</summary>
public sealed class DialogViewer : Component
{
    private const float ENABLE_DIALOG_FX_DURATION = 1;
    private const float PLAY_TUTORIAL_OPTION_FX_DURATION = 0.5f;
    /// <summary>
    /// Half of the first answer's pop-up time, so the second starts at 0.25 s while the first is
    /// still growing until 0.5 s.
    /// </summary>
    private const float SecondOptionDelay = 0.25f;
    private const float PulseScale = 1.2f;

    [FromTemplate] private Text _txtDialog = null!;
    [FromTemplate] private Text _txtTapAnywhereToContinue = null!;
    [FromTemplate] private Button _btnTapAnywhereToContinue = null!;
    [FromTemplate] private Button _btnNotPlayed = null!;
    [FromTemplate] private Button _btnPlayed = null!;
    [FromTemplate] private Button _btnPlayNow = null!;
    [FromTemplate] private Image _imgDialogWolf = null!;

    private readonly Latest options = new();

    /// <summary>Binds what the player can answer.</summary>
    public void SetupDialogButtons(Action onTap, Action onNotPlayed, Action onPlayed, Action onPlayNow)
    {
        Bind(_btnTapAnywhereToContinue, () => Sounds.PlaySound(AUDIOLIST.btn_tap), onTap);
        Bind(_btnNotPlayed, () =>
        {
            // This has to come before the tap button is shown, because ending the question
            // switches that button off.
            EndQuestion(AUDIOLIST.btn_close);
            SetActiveButtonTapAnywhereToContinue(true);
        }, onNotPlayed);
        Bind(_btnPlayed, () => EndQuestion(AUDIOLIST.btn_tap), onPlayed);
        Bind(_btnPlayNow, HideAskPlayNow, onPlayNow);
    }

    public void SetDialogText(string text) => _txtDialog.Value = text;

    /// <summary>
    /// Passes no text of its own, so the line already in the label is written out; call
    /// SetDialogText first.
    /// </summary>
    public void RunningTextFx(float duration) => TutorialEffectManager.RunningTextFx(_txtDialog, duration);

    /// <summary>Moves the dialog, counted from the top of the page.</summary>
    public void SetDialogPosition(float top) => Box.Write("top", FormattableString.Invariant($"{top}"));

    /// <summary>Lets the player go on with a tap anywhere, or not.</summary>
    public void SetActiveButtonTapAnywhereToContinue(bool shown, bool instant = false)
    {
        var label = _txtTapAnywhereToContinue;
        // Ends a pulse still running from an earlier call; the scale is then reset, as the pulse
        // may have left it anywhere up to 1.2.
        label.StopTweens();
        label.Scale = new(1, 1);
        _btnTapAnywhereToContinue.Object.SetActive(shown);
        if (shown && !instant)
            TutorialEffectManager.ShowPopupFx(label, PLAY_TUTORIAL_OPTION_FX_DURATION, Ease.InQuint, () =>
                label.ScaleTo(PulseScale, PLAY_TUTORIAL_OPTION_FX_DURATION).Ease(Ease.Linear).Loop(andBack: true));
    }

    public void ShowDialogFx(Action? onShown = null)
    {
        Object.SetActive(true);
        TutorialEffectManager.ShowPopupFx(Box, ENABLE_DIALOG_FX_DURATION, Ease.OutElastic, onShown);
    }

    /// <summary>
    /// The box stays active until it has shrunk to a fifth of its width and no height; only then is
    /// it switched off and onHidden called.
    /// </summary>
    public void HideDialogFx(Action? onHidden, float duration) => TutorialEffectManager.HidePopupFx(Box, duration, Ease.InElastic, () =>
    {
        Object.SetActive(false);
        onHidden?.Invoke();
    }, new SKPoint(0.2f, 0));

    /// <summary>The guide can hardly sit still.</summary>
    public void WolfGetExcitedFx()
    {
        // Shrinks to 0.8 within 0.1 s, then grows back for 0.9 s, so the figure is at full size at
        // 1 s, just when the shaking beside it ends.
        new Sequence(_imgDialogWolf)
            .Append(_imgDialogWolf.ScaleTo(0.8f, 0.1f).Ease(Ease.OutElastic))
            .Join(TutorialEffectManager.Textshake(_imgDialogWolf))
            .Insert(0.1f, _imgDialogWolf.ScaleTo(1, 0.9f).Ease(Ease.InElastic));
        TutorialEffectManager.Textshake(_txtDialog);
    }

    /// <summary>Asks whether the player knows such games, or ends the question.</summary>
    public void ShowPlayTutorialOption(bool shown)
    {
        var mine = options.Next();
        SetActiveButtonTapAnywhereToContinue(false, instant: true);
        foreach (var button in (Button[])[_btnNotPlayed, _btnPlayed])
        {
            // Hidden even when the question is being asked, since Pop switches each answer on at
            // its own moment.
            button.Object.SetActive(false);
            button.Interactable = shown;
        }

        if (!shown)
            return;
        Pop(_btnNotPlayed, Ease.OutBack);
        Later(() =>
        {
            // Another call within the 0.25 s, such as the one from EndQuestion, takes a new token,
            // and this answer then stays hidden.
            if (!mine.IsOver)
                Pop(_btnPlayed, Ease.OutBack);
        }, SecondOptionDelay);
    }

    /// <summary>Offers a real match.</summary>
    public void ShowAskPlayNow()
    {
        ShowPlayTutorialOption(false);
        Pop(_btnPlayNow, Ease.InBack);
    }

    public void HideAskPlayNow()
    {
        _btnPlayNow.Object.SetActive(false);
        Sounds.PlaySound(AUDIOLIST.btn_tap);
    }

    private static void Bind(Button button, Action feedback, Action then)
    {
        // Drops earlier handlers, so binding again replaces the actions instead of adding to them.
        button.ClearClicked();
        button.Clicked += feedback;
        button.Clicked += then;
    }

    private static void Pop(Button button, Ease easing)
    {
        button.Object.SetActive(true);
        TutorialEffectManager.ShowPopupFx(button, PLAY_TUTORIAL_OPTION_FX_DURATION, easing);
    }

    private void EndQuestion(AUDIOLIST sound)
    {
        ShowPlayTutorialOption(false);
        Sounds.PlaySound(sound);
    }
}
