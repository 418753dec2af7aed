namespace Duskhollow;

/// <summary>Tells the player something, or asks and waits for an answer.</summary>
public sealed class ConfirmPopup : BasePopup
{
    [FromTemplate(Optional = true)] private Text? desTxt;
    [FromTemplate] private Text titleTxt = null!;
    [FromTemplate(Optional = true)] private Text? _txtMessage;
    [FromTemplate] private Toggle _tgDontShowAgain = null!;
    [FromTemplate] private Button okBtn = null!;
    [FromTemplate] private Button cancelBtn = null!;
    [FromTemplate(Optional = true)] private Text? _txtOkBtn;

    private Action? callbackYes;
    private Action? callbackNo;
    private Action? _cbOnDestroyWithToggleCheck;

    /// <summary>A question without cross wants an answer.</summary>
    public override bool Holds => closeBtn is not { Object.ActiveSelf: true } && tapOutCloseBtn is not { Object.ActiveSelf: true };

    /// <summary>What it says, without the line for the makers.</summary>
    public string Description { get; private set; } = "";

    public void SetTitle(string title) => titleTxt.Value = title;

    /// <param name="contentError">A smaller line for the makers; null for none.</param>
    public void SetDescription(string description, string? contentError = null, bool isAlignCenter = false)
    {
        Description = description;
        var text = description + "\n" + (string.IsNullOrEmpty(contentError) ? "" : $"<color=#ABABAB><i>{Utilities.GetLocalize("code_error")} {contentError}</i></color>");
        foreach (var field in Messages())
        {
            field.Value = text.TrimEnd('\n');
            if (isAlignCenter)
                field.Write("textAlign", "center");
        }
    }

    public void SetAlignmentLeftDes()
    {
        foreach (var field in Messages())
            field.Write("textAlign", "left");
    }

    /// <summary>OK also runs this. Each call adds to what it does.</summary>
    /// <param name="isHide">Whether it closes the popup.</param>
    public void EnableOkButton(Action? callback, bool isHide = true) => okBtn.Clicked += () =>
    {
        callback?.Invoke();
        if (isHide)
            Hide();
        Sounds.PlaySound(AUDIOLIST.btn_tap);
    };

    /// <summary>Cancel also runs this, and closes the popup.</summary>
    public void EnableCancelButton(Action? callback) => cancelBtn.Clicked += () =>
    {
        callback?.Invoke();
        Hide();
        Sounds.PlaySound(AUDIOLIST.btn_close);
    };

    public void DisableOkButton() => Disable(okBtn);

    public void DisableCancelButton() => Disable(cancelBtn);

    public void DisableCloseButton() => Disable(closeBtn);

    public void DisableTapOutCloseButton() => Disable(tapOutCloseBtn);

    /// <summary>The cross also runs this, after closing.</summary>
    public void SetEventCloseButton(Action callback)
    {
        if (closeBtn is not null)
            closeBtn.Clicked += callback;
    }

    public void SetOkButtonText(string text)
    {
        if (_txtOkBtn is not null)
            _txtOkBtn.Value = text;
    }

    public void SetCancelButtonText(string text) => cancelBtn.Caption = text;

    /// <summary>Shows or hides the question whether to ask again.</summary>
    public void SetIsTogglePopup(bool show) => _tgDontShowAgain.Object.SetActive(show);

    /// <summary>Runs when the popup is gone, if the player doesn't want to be asked again.</summary>
    public void SetCallbackOnDestroyWithToggleCheck(Action action) => _cbOnDestroyWithToggleCheck = action;

    /// <summary>Sets everything up in one call.</summary>
    /// <param name="isNotConfirm">Whether there are two buttons.</param>
    /// <param name="linkBtnYes">OK only opens this address, and the popup stays.</param>
    /// <param name="isAllowClosePopup">Whether the buttons close it.</param>
    public void InitData(
        bool isNotConfirm, string title, string des, Action? callback_yes = null, Action? callback_no = null, string? titleYes = null, string? titleNo = null,
        bool isHideCloseBtn = false, bool isAllowTapOutBtn = true, string linkBtnYes = "", string? contentError = null, bool isCenterAlign = false, bool isAllowClosePopup = true)
    {
        if (isAllowClosePopup)
        {
            okBtn.Clicked += OnOKClick;
            cancelBtn.Clicked += OnCancelClick;
        }

        SetTitle(title);
        SetDescription(des, contentError, isCenterAlign);
        callbackYes = callback_yes ?? callbackYes;
        callbackNo = callback_no ?? callbackNo;
        cancelBtn.Object.SetActive(isNotConfirm);
        if (!isNotConfirm && callback_yes is not null)
        {
            SetEventCloseButton(callback_yes);
            if (tapOutCloseBtn is not null)
                tapOutCloseBtn.Clicked += callback_yes;
        }

        if (isHideCloseBtn)
            closeBtn?.Object.SetActive(false);
        if (!isAllowTapOutBtn)
            tapOutCloseBtn?.Object.SetActive(false);
        if (titleYes is not null)
            SetOkButtonText(titleYes);
        if (titleNo is not null)
            cancelBtn.Caption = titleNo;
        if (linkBtnYes == "")
            return;
        okBtn.ClearClicked();
        okBtn.Clicked += () => OutsideLink.Open(linkBtnYes);
    }

    /// <summary>One button, no callbacks.</summary>
    public void InitData(string title, string desc, bool isAllowClosePopup) =>
        InitData(false, title, desc, isHideCloseBtn: isAllowClosePopup, isAllowTapOutBtn: !isAllowClosePopup, isAllowClosePopup: isAllowClosePopup);

    protected override void OnCreate()
    {
        base.OnCreate();
        this.RegisterListener<OnHomeDestroySignal>(_ => Hide());
        // also from a match, where no home can go
        this.RegisterListener<LogoutSignal>(_ => Hide());
        if (_txtMessage is not null)
            _txtMessage.LinkClicked += link => OutsideLink.Open(link);
    }

    protected override void OnDestroyed()
    {
        if (_tgDontShowAgain is { Chosen: true, Object.ActiveSelf: true })
            _cbOnDestroyWithToggleCheck?.Invoke();
    }

    private void OnOKClick()
    {
        callbackYes?.Invoke();
        Hide();
        Sounds.PlaySound(AUDIOLIST.btn_tap);
    }

    private void OnCancelClick()
    {
        callbackNo?.Invoke();
        Hide();
        Sounds.PlaySound(AUDIOLIST.btn_close);
    }

    private static void Disable(Button? button)
    {
        button?.ClearClicked();
        button?.Object.SetActive(false);
    }

    private IEnumerable<Text> Messages()
    {
        if (desTxt is not null)
            yield return desTxt;
        if (_txtMessage is not null)
            yield return _txtMessage;
    }
}
