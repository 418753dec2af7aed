/*
 * Puts a pulsing frame around one, two or all three microphones and pops callouts in and out
 * beside them. The Show methods for frames go through ShowFocus, which clears every frame, pops up
 * the new border and, once that is done, starts a looping sequence on the frame's copy. That
 * sequence is kept in _dictSequence under the copy, so HideFocus can find and kill it. Callouts
 * are simpler: they are switched on before they grow and switched off after they have shrunk.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>Draws the eye to the microphones of the practice match, and names the channel of the moment.</summary>
public sealed class TutorialMicroFocusViewer : Component
{
    private const float PopSeconds = 1;
    private const float BlinkSeconds = 0.5f;

    [FromTemplate] private Image _focusAllThreeMicros = null!;
    [FromTemplate] private Image _focusAllThreeMicrosFxObject = null!;
    [FromTemplate] private Image _focusFirstTwoMicros = null!;
    [FromTemplate] private Image _focusFirstTwoMicrosFxObject = null!;
    [FromTemplate] private Image _focusLastTwoMicros = null!;
    [FromTemplate] private Image _focusLastTwoMicrosFxObject = null!;
    /// <summary>
    /// Runs parallel to _lsFocusFxObject: the same index gives a border and its copy, so both need
    /// the same length and order.
    /// </summary>
    [FromTemplate] private Image[] _lsFocusEachMicro = null!;
    [FromTemplate] private Image[] _lsFocusFxObject = null!;
    [FromTemplate] private Box _microOn = null!;
    [FromTemplate] private Box _microAvailable = null!;
    [FromTemplate] private Box _channelMic = null!;
    [FromTemplate] private Text _txtChannelMic = null!;
    /// <summary>
    /// The copy swells by 5 % in width and 10 % in height while it fades out.
    /// </summary>
    [FromTemplate] private SKPoint _scaleFx = new(1.05f, 1.1f);
    [FromTemplate] private float _focusFxDuration = 1.5f;

    private readonly Dictionary<Image, Sequence> _dictSequence = [];

    public void ShowFocusAllThreeMicros() => ShowFocus(_focusAllThreeMicros, _focusAllThreeMicrosFxObject);

    public void ShowFocusFirstTwoMicros() => ShowFocus(_focusFirstTwoMicros, _focusFirstTwoMicrosFxObject);

    public void ShowFocusLastTwoMicros() => ShowFocus(_focusLastTwoMicros, _focusLastTwoMicrosFxObject);

    /// <summary>
    /// The index counts from zero. One out of range throws before ShowFocus is entered, so the
    /// frame shown until then stays.
    /// </summary>
    public void ShowFocusMicro(int index) => ShowFocus(_lsFocusEachMicro[index], _lsFocusFxObject[index]);

    /// <summary>Takes all frames away.</summary>
    public void HideFocus()
    {
        HideFocus(_focusAllThreeMicros, _focusAllThreeMicrosFxObject);
        HideFocus(_focusFirstTwoMicros, _focusFirstTwoMicrosFxObject);
        HideFocus(_focusLastTwoMicros, _focusLastTwoMicrosFxObject);
        for (var i = 0; i < _lsFocusEachMicro.Length; i++)
            HideFocus(_lsFocusEachMicro[i], _lsFocusFxObject[i]);
    }

    public void ShowMicroOnFx()
    {
        // it takes the channel's place, which would still be on its way out
        _channelMic.StopTweens();
        // Switched off directly, since HidePopupFx does so only at the end of its second of
        // shrinking.
        _channelMic.Object.SetActive(false);
        ShowPopupFx(_microOn);
    }

    public void HideMicroOnFx() => HidePopupFx(_microOn);

    public void ShowMicroAvailableFx() => ShowPopupFx(_microAvailable);

    public void HideMicroAvailableFx() => HidePopupFx(_microAvailable);

    public void ShowChannelMic() => ShowPopupFx(_channelMic);

    public void HideChannelMic() => HidePopupFx(_channelMic);

    public void SetZazovudaChannelMic() => _txtChannelMic.Value = Utilities.GetLocalize("MIC_ZAZOVUDA_NIGHT");

    /// <summary>
    /// The channel's name is translated first and then put into the translated greeting. Its key is
    /// the enum member's own name, so renaming Public would change the key too.
    /// </summary>
    public void SetVillagerChannelMic() =>
        _txtChannelMic.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("welcome_chat_channel"), Utilities.GetLocalize(nameof(VoiceChannel.Type.Public)));

    private static void ShowPopupFx(Box callout)
    {
        callout.Object.SetActive(true);
        TutorialEffectManager.ShowPopupFx(callout, PopSeconds, Ease.OutElastic);
    }

    private static void HidePopupFx(Box callout)
    {
        // A callout that is already off is left alone; otherwise it would be set to full size and
        // shrunk for nothing.
        if (callout.Object.ActiveSelf)
            TutorialEffectManager.HidePopupFx(callout, PopSeconds, Ease.InElastic, () => callout.Object.SetActive(false));
    }

    // only one frame at a time
    private void ShowFocus(Image border, Image copy)
    {
        HideFocus();
        border.Object.SetActive(true);
        Sounds.PlaySound(AUDIOLIST.popup_show);
        TutorialEffectManager.ShowPopupFx(border, PopSeconds, Ease.OutElastic, () =>
        {
            // Created only after the border's pop-up, so during that first second there is no
            // entry for this copy.
            var sequence = _dictSequence[copy] = new Sequence(copy);
            TutorialEffectManager.FocusLoopingFx(sequence, copy, _focusFxDuration, _scaleFx);
            sequence.Insert(0, border.FadeTo(0.4f, BlinkSeconds));
        });
    }

    private void HideFocus(Image border, Image copy)
    {
        // No entry means that the loop never started or was already ended, which makes hiding a
        // frame twice harmless.
        if (_dictSequence.Remove(copy, out var running))
            running.Kill();
        border.StopTweens();
        border.Object.SetActive(false);
        // The loop leaves the border as faint as 0.4 and the copy anywhere down to 0, so both are
        // made opaque for the next showing.
        border.Alpha = copy.Alpha = 1;
        copy.Scale = new(1, 1);
    }
}
