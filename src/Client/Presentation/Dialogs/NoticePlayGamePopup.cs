/*
 * Shows a title, a text and one or two buttons, all set by InitData. The buttons get their
 * handlers on the first frame and look up the callbacks only when tapped, so a later InitData can
 * still change what they do.
 */
namespace Duskhollow;

/// <summary>Invites a new player to the first match.</summary>
public sealed class NoticePlayGamePopup : BasePopup
{
    [FromTemplate] private Text desTxt = null!;
    [FromTemplate] private Text titleTxt = null!;
    [FromTemplate] private Button okBtn = null!;
    [FromTemplate] private Button cancelBtn = null!;

    private Action? callbackYes;
    private Action? callbackNo;

    /// <inheritdoc cref="ConfirmPopup.InitData(bool, string, string, Action?, Action?, string?, string?, bool, bool, string, string?, bool, bool)"/>
    public void InitData(
        bool isConfirm, string title, string des, Action? callback_yes = null, Action? callback_no = null, string? titleYes = null, string? titleNo = null,
        bool isHideCloseBtn = false, bool isAllowTapOutBtn = true)
    {
        titleTxt.Value = title;
        desTxt.Value = des;
        // Null keeps the callback of an earlier call.
        callbackYes = callback_yes ?? callbackYes;
        callbackNo = callback_no ?? callbackNo;
        cancelBtn.Object.SetActive(isConfirm);
        // With a single button, the cross and a tap outside count as a yes, too. They run the
        // callback of this call directly, without Answer, and each such call adds another handler
        // to them.
        if (!isConfirm && callback_yes is not null)
            foreach (var way in new[] { closeBtn, tapOutCloseBtn })
                if (way is not null)
                    way.Clicked += callback_yes;
        // Only hides: a later call with false doesn't bring the cross back.
        if (isHideCloseBtn)
            closeBtn?.Object.SetActive(false);
        if (!isAllowTapOutBtn)
            tapOutCloseBtn?.Object.SetActive(false);
        if (titleYes is not null)
            okBtn.Caption = titleYes;
        if (titleNo is not null)
            cancelBtn.Caption = titleNo;
    }

    protected override void OnFirstFrame()
    {
        okBtn.Clicked += () => Answer(callbackYes, AUDIOLIST.btn_tap);
        cancelBtn.Clicked += () => Answer(callbackNo, AUDIOLIST.btn_close);
    }

    private void Answer(Action? callback, AUDIOLIST sound)
    {
        callback?.Invoke();
        Hide();
        Sounds.PlaySound(sound);
    }
}
