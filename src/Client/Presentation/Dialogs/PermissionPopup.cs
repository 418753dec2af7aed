namespace Duskhollow;

/// <summary>Tells why the game wants something of the computer, before the system asks for it.</summary>
public sealed class PermissionPopup : BasePopup
{
    [FromTemplate] private Text desTxt = null!;
    [FromTemplate] private Text titleTxt = null!;
    [FromTemplate] private Button okBtn = null!;

    private Action? callbackYes;
    private Action? callbackNo;

    /// <param name="callback_no">Runs when the popup is closed another way.</param>
    /// <param name="isShowBtnTapOut">Whether a tap beside it closes it.</param>
    public void InitData(string title, string des, string? titleYes, Action? callback_yes, Action? callback_no, bool isShowBtnTapOut)
    {
        okBtn.ClearClicked();
        okBtn.Clicked += OnOKClick;
        (titleTxt.Value, desTxt.Value) = (title, des);
        (callbackYes, callbackNo) = (callback_yes, callback_no);
        foreach (var way in new[] { closeBtn, tapOutCloseBtn })
            if (way is not null && callbackNo is not null)
                way.Clicked += callbackNo;
        tapOutCloseBtn?.Object.SetActive(isShowBtnTapOut);
        if (titleYes is not null)
            okBtn.Caption = titleYes;
    }

    private void OnOKClick()
    {
        callbackYes?.Invoke();
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        Hide();
    }
}
