/*
 * Asks a question through texts and buttons that the caller sets up one by one after creation.
 * Both buttons end in Answer, which runs the callback, closes the popup if wanted and plays the
 * sound. The wish not to be asked again is looked at only on destruction, whichever button was
 * pressed.
 */
namespace Duskhollow;

/// <summary>A question whose answer costs gems: the price stands on the button.</summary>
public sealed class ConfirmGemPopup : BasePopup
{
    [FromTemplate] private Text desTxt = null!;
    [FromTemplate] private Text titleTxt = null!;
    [FromTemplate] private Text txtOk = null!;
    [FromTemplate] private Toggle _tgDontShowAgain = null!;
    [FromTemplate] private Button okBtn = null!;
    [FromTemplate] private Button cancelBtn = null!;

    private Action? _cbOnDestroyWithToggleCheck;

    public void SetTitle(string title) => titleTxt.Value = title;

    public void SetDescription(string description) => desTxt.Value = description;

    /// <summary>The price.</summary>
    public void SetTextOk(string text) => txtOk.Value = text;

    /// <summary>
    /// Adds a handler with each call, so two calls run both callbacks on one tap. With isHide false
    /// the popup stays open after the callback.
    /// </summary>
    public void EnableOkButton(Action? callback, bool isHide = true) => okBtn.Clicked += () => Answer(callback, isHide, AUDIOLIST.btn_tap);

    public void EnableCancelButton(Action? callback) => cancelBtn.Clicked += () => Answer(callback, true, AUDIOLIST.btn_close);

    public void DisableCancelButton()
    {
        cancelBtn.ClearClicked();
        cancelBtn.Object.SetActive(false);
    }

    public void SetIsTogglePopup(bool show) => _tgDontShowAgain.Object.SetActive(show);

    /// <summary>Runs when the popup is gone, if the player doesn't want to be asked again.</summary>
    public void SetCallbackOnDestroyWithToggleCheck(Action action) => _cbOnDestroyWithToggleCheck = action;

    protected override void OnDestroyed()
    {
        // A hidden toggle doesn't count even when it is chosen, so SetIsTogglePopup(false) also
        // keeps this callback from running.
        if (_tgDontShowAgain is { Chosen: true, Object.ActiveSelf: true })
            _cbOnDestroyWithToggleCheck?.Invoke();
    }

    private void Answer(Action? callback, bool isHide, AUDIOLIST sound)
    {
        callback?.Invoke();
        if (isHide)
            Hide();
        Sounds.PlaySound(sound);
    }
}
