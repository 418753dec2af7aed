/*
 * Shows a question and runs the given callback only on ok; both buttons then hide the popup and
 * play their own sound. SetData adds its click handlers to those already there, so it is meant to
 * be called once for each popup.
 */
namespace Duskhollow;

/// <summary>Asks before tickets are spent.</summary>
public sealed class UseTickedBattlePassPopup : BasePopup
{
    [FromTemplate] private Text _txtMessage = null!;
    [FromTemplate] private Button okBtn = null!;
    [FromTemplate] private Button cancelBtn = null!;

    public void SetData(string question, Action callbackYes)
    {
        _txtMessage.Value = question;
        EnableButton(okBtn, AUDIOLIST.btn_tap, callbackYes);
        EnableButton(cancelBtn, AUDIOLIST.btn_close, null);
    }

    private void EnableButton(Button button, AUDIOLIST audioClip, Action? onClickCallback) => button.Clicked += () =>
    {
        onClickCallback?.Invoke();
        Hide();
        Sounds.PlaySound(audioClip);
    };
}
