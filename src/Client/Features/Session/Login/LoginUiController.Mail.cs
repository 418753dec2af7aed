/*
 * Runs the log-in by mailed code, with one panel for the address and one for the code. An address
 * goes through AskForCode to SendEmail, which turns to the code panel only if the service reports
 * no error. VerifyCodeAndLogin then lets BeginSession check the code and open the session, and
 * saves the player's choice afterwards. The steps share the address field: resending, the
 * description and the verification read it anew.
 */
namespace Duskhollow;

// Logging in with a code that comes by mail.
public sealed partial class LoginUiController
{
    /// <summary>Seconds before a code can be sent again.</summary>
    private const int DELAY_TIME_BEFORE_ALLOW_RESEND_CODE = 60;

    [FromTemplate] private SceneObject objInputEmail = null!;
    [FromTemplate] private Field inputEmail = null!;
    [FromTemplate] private Button btnSendEmail = null!;
    [FromTemplate] private Button btnCancelLoginWithEmail = null!;
    [FromTemplate] private SceneObject objInputCode = null!;
    [FromTemplate] private Field inputCode = null!;
    [FromTemplate] private Text txtDesc = null!;
    [FromTemplate] private Toggle toggleSaveLogin = null!;
    [FromTemplate] private Button btnVerifyAndLogin = null!;
    [FromTemplate] private Button btnBackToEmailPanel = null!;
    [FromTemplate] private Button btnResendCode = null!;
    [FromTemplate] private Text txtResendCode = null!;
    [FromTemplate] private Button btnChatWithAdmin = null!;

    /// <summary>
    /// Counts codes the service refused; going back or asking for a new code doesn't reset it. It
    /// is raised before it is compared: the first refusal gives 1 and hides the help button, the
    /// second gives 2 and shows it.
    /// </summary>
    private int numberTimeEnterWrongVerifyCode;

    private void BindMailPanels()
    {
        btnSendEmail.Clicked += () => AskForCode(inputEmail.Value);
        inputEmail.Submitted += AskForCode;
        btnCancelLoginWithEmail.Clicked += CancelLoginWithEmail;
        btnVerifyAndLogin.Clicked += () => VerifyCodeAndLogin(inputCode.Value, inputEmail.Value).Forget();
        inputCode.Submitted += code => VerifyCodeAndLogin(code, inputEmail.Value).Forget();
        btnBackToEmailPanel.Clicked += BackToEmailPanel;
        btnResendCode.Clicked += () =>
        {
            // Sending and countdown start side by side, so the wait runs even if the sending
            // fails.
            SendEmail(inputEmail.Value).Forget();
            Start(ResendCode);
        };
        btnChatWithAdmin.Clicked += () =>
            OutsideLink.Open(Admin.clientSettingSystemData.setting.communityLinkSetting.GetChatWithAdminLink(Utilities.Language.ToUpperInvariant()));
        // The description has the address already put into the localized text, so it is built
        // again once the language may have changed.
        panelLanguage.OnClosed += TellWhereCodeWent;
        Game.Current.Keyboard.Listen(Key.Escape, this, GoBack);
    }

    private bool GoBack()
    {
        // Escape clicks the back button of the panel that is up. If that button is missing,
        // unusable or hidden, nothing happens and the answer is false.
        var back = objInputCode.Active ? btnBackToEmailPanel : btnCancelLoginWithEmail;
        if (back is not { Usable: true, Object.Active: true })
            return false;
        back.Click();
        return true;
    }

    private void StartLoginWithEmail()
    {
        SetLoginButtonsActive(false);
        Screens.SetCurrentScene(ScreenGame.LoggingEmail);
        objInputEmail.SetActive(true);
        inputEmail.Focus();
        NoteFirstRun("q_first_input_mail_new");
    }

    private void CancelLoginWithEmail()
    {
        inputEmail.Value = "";
        objInputEmail.SetActive(false);
        SetLoginButtonsActive(true);
    }

    private void BackToEmailPanel()
    {
        objInputCode.SetActive(false);
        objInputEmail.SetActive(true);
        PutLetterAway();
    }

    /// <summary>Looks at the address, asks whether a probable slip of the pen should be put right, and sends the code.</summary>
    private void AskForCode(string email) => EmailCheck.Run(Popups, email, address =>
    {
        // The checked address may differ from the typed one, and later steps take it from the
        // field, so it is written back before sending.
        inputEmail.Value = address;
        SendEmail(address).Forget();
    });

    private async Task SendEmail(string email)
    {
        _userSupportController.SetPlayerEmail(email);
        NoteFirstRun("q_first_send_mail_new");
        var response = await this.Still(Waiting.For(Playfab.ApiService.SendMailOTP(email)));
        if (response.HasError)
            return;

        objInputEmail.SetActive(false);
        objInputCode.SetActive(true);
        inputCode.Value = "";
        inputCode.Focus();
        TellWhereCodeWent();
        NoteFirstRun("q_first_input_code_new");
    }

    private void TellWhereCodeWent() => txtDesc.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("INPUT_VERIFY_CODE_DESC"), inputEmail.Value);

    private async Task ResendCode(Routine routine)
    {
        btnResendCode.Interactable = false;
        // Zero is shown too: 60 down to 0 makes 61 waits of one second before the button comes
        // back.
        for (var left = DELAY_TIME_BEFORE_ALLOW_RESEND_CODE; left >= 0; left--)
        {
            txtResendCode.Value = Utilities.InLetters((left, "SECOND"));
            await routine.RealSeconds(1);
        }

        txtResendCode.Value = Utilities.GetLocalize("resend");
        btnResendCode.Interactable = true;
    }

    private async Task<bool> BeginSession(string code, string email)
    {
        try
        {
            var response = await Playfab.ApiService.VerifyCodeOTP(code, email);
            // The screen may have gone during the wait; then no button is touched and no session
            // begun.
            if (!this.Exists())
                return false;
            if (response.HasError)
            {
                // once is a slip, twice needs help
                btnChatWithAdmin.Object.SetActive(++numberTimeEnterWrongVerifyCode >= 2);
                return false;
            }

            // An answer without a ticket becomes an exception, so it ends in the handler below
            // like a failed session start.
            await Admin.Object.Get<LoginSystem>()!.BeginSession(response.result?.data ?? throw new FormatException("no ticket came"), LoginSystem.Data.LoginMethod.Email);
            return true;
        }
        catch (Exception error) when (this.Exists())
        {
            Log.Error(TAG, $"log-in by mail failed: {error.Message}");
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOWN"));
            return false;
        }
    }

    private async Task VerifyCodeAndLogin(string code, string email)
    {
        if (code == "")
        {
            Notices.Show("VERIFY_CODE_EMPTY");
            return;
        }

        if (!await Waiting.For(BeginSession(code, email)))
            return;

        // Saved only once the session has begun, so a wrong code changes nothing.
        // StartLoginProcess reads the flag later: true logs a mail player in unasked, false opens
        // the address panel.
        DataManager.SetBool(SaveTag.AutoLoginEmail, toggleSaveLogin.Chosen);
        DataManager.SetString(SaveTag.RegisteredEmail, email);
        goLoading.SetActive(true);
        objInputCode.SetActive(false);
        PutLetterAway();
        OnLoginCompleted();
    }

    // nobody needs the code any more
    private void PutLetterAway()
    {
        foreach (var note in Object.FindAll<NoticePopup>())
            note.UnloadSceneObject();
    }

    private void ResetLoginEmailSetting()
    {
        // Follows a refused log-in. With the flag off, StartLoginProcess asks a mail player for
        // the address instead of repeating what was refused.
        inputEmail.Value = "";
        inputCode.Value = "";
        DataManager.SetBool(SaveTag.AutoLoginEmail, false);
        DataManager.SetString(SaveTag.RegisteredEmail, "");
    }
}
