/*
 * Shows which account is in use, links a mail address to it, logs out and deletes. Linking uses
 * one panel for two steps: AskForEmail points submitLink at the address step, and LinkEmail, once
 * the service has taken the address, points it at ConfirmLinkEmail. That one confirms the code,
 * logs in with it and loads the login scene. Both steps run inside WhileBusy, whose objLinkBusy
 * also makes Submit drop further input. LogOut, which also ends DeleteAccount, goes through Hide
 * and hands it the logout as what follows the closing.
 */
namespace Duskhollow;

// A guest's account can be linked to a mail address. It can be left, or deleted for good.
public sealed partial class SettingPopup
{
    private const string AccountTitle = "Velmora ID";
    private const int LongestEmail = 80;
    private const int CodeLength = 6;

    [FromTemplate] private Image imgAccount = null!;
    [FromTemplate] private Text txtAccountTitle = null!;
    [FromTemplate] private Text txtAccountMail = null!;
    [FromTemplate] private Button btnEmailLogout = null!;
    [FromTemplate] private Button btnLinkAccount = null!;
    [FromTemplate] private Button btnLogout = null!;
    [FromTemplate] private Button btnDeleteAccount = null!;
    [FromTemplate] private SceneObject panelLinkEmail = null!;
    [FromTemplate] private Text txtLinkDesc = null!;
    [FromTemplate] private Field inputLink = null!;
    [FromTemplate] private Button btnProcessLink = null!;
    [FromTemplate] private Button btnCloseLink = null!;
    [FromTemplate] private SceneObject objLinkBusy = null!;
    [FromTemplate] private string velmoraIdSpr = "";

    /// <summary>
    /// The address that waits for its code: LinkEmail sets it after the service has taken it,
    /// CloseLinkPanel empties it.
    /// </summary>
    private string _inputEmail = "";
    /// <summary>
    /// What a submitted text is used for at the moment, first as an address, then as a code. Ask
    /// replaces it; before the first Ask a submitted text does nothing.
    /// </summary>
    private Action<string> submitLink = static _ => { };

    private void SetUpAccount()
    {
        var login = Admin.loginSystemData;
        // a guest may have linked one, too
        var hasEmail = login is { loginMethod: LoginSystem.Data.LoginMethod.Email, loginStatus: LoginSystem.Data.LoginStatus.LoggedIn } || login.loginData.email != "";
        btnEmailLogout.Object.SetActive(hasEmail);
        btnLogout.Object.SetActive(!hasEmail);
        btnLinkAccount.Object.SetActive(!hasEmail);
        if (hasEmail)
        {
            txtAccountTitle.Value = AccountTitle;
            // A login by mail may come without an address in loginData; then the one that
            // ConfirmLinkEmail saved under RegisteredEmail is shown.
            txtAccountMail.Value = login.loginData.email is { Length: > 0 } email ? email : DataManager.GetString(SaveTag.RegisteredEmail);
            imgAccount.Sprite = velmoraIdSpr;
        }

        btnLinkAccount.Clicked += AskForEmail;
        btnCloseLink.Clicked += CloseLinkPanel;
        Game.Current.Keyboard.ListenForBack(btnCloseLink);
        btnProcessLink.Clicked += () => Submit(inputLink.Value);
        inputLink.Submitted += Submit;
        btnEmailLogout.Clicked += () => Popups.ShowPopupGenericConfirm(Utilities.GetLocalize("logout_email"), LogOut, "NOTICE");
        btnLogout.Clicked += LogOut;
        btnDeleteAccount.Clicked += AskToDeleteAccount;
    }

    private void Submit(string text)
    {
        // The button and the field both end here. While a request is under way the text is
        // dropped, not kept for later.
        if (!objLinkBusy.ActiveSelf)
            submitLink(text);
    }

    private void AskForEmail()
    {
        Ask(Utilities.GetLocalize("LINK_EMAIL_DESC"), "INPUT_EMAIL_PLACEHOLDER", FieldKind.Email, LongestEmail, email => EmailCheck.Run(Popups, email, address => LinkEmail(address).Forget()));
        Utilities.FadeInPanel(panelLinkEmail, FadeSeconds);
        inputLink.Focus();
    }

    /// <summary>One panel asks for both, one after the other.</summary>
    private void Ask(string description, string placeholder, FieldKind kind, int limit, Action<string> submit)
    {
        txtLinkDesc.Value = description;
        inputLink.Write("kind", kind.ToString());
        inputLink.Limit = limit;
        inputLink.Placeholder = placeholder;
        // The same field is used for both steps, so the address must not stay behind where the
        // code is to be typed.
        inputLink.Value = "";
        submitLink = submit;
        inputLink.Focus();
    }

    private Task LinkEmail(string email) => WhileBusy(async () =>
    {
        var response = await Playfab.ApiService.LinkEmail(email);
        // After an error submitLink is unchanged, so the player can submit an address again. The
        // popup may also have gone while the answer was on its way, and then its controls must be
        // left alone.
        if (response.HasError || !this.Exists())
            return;
        _inputEmail = email;
        Ask(
            Utilities.GetLocalizeParameter(Utilities.GetLocalize("INPUT_VERIFY_CODE_DESC"), email),
            "INPUT_VERIFY_CODE_PLACEHOLDER",
            FieldKind.Number,
            CodeLength,
            code => ConfirmLinkEmail(code).Forget());
    });

    private Task ConfirmLinkEmail(string code) => WhileBusy(async () =>
    {
        if (code == "")
        {
            Notices.Show("VERIFY_CODE_EMPTY");
            return;
        }

        // Copied before the first await, because CloseLinkPanel empties _inputEmail and can run
        // while the requests are under way.
        var email = _inputEmail;
        var response = await Playfab.ApiService.ConfirmLinkEmail(email, code);
        // The order counts: the login with the same code is tried only after the service has
        // confirmed the link, and nothing is saved on this device unless both have worked.
        if (response.HasError || !await LogInWithCode(code, email) || !this.Exists())
            return;
        DataManager.SetBool(SaveTag.AutoLoginEmail, true);
        DataManager.SetString(SaveTag.RegisteredEmail, email);

        // from now on the player comes in by this address, beginning with this moment
        Log.Info(TAG, "Logout LogoutAfterAutoLogin");
        Admin.SetStatusLogout();
        Hide();
        Admin.loginSystemData.loginMethod = LoginSystem.Data.LoginMethod.Email;
        Admin.loginSystemData.HasNewEmail = true;
        _gameInstaller.GetManager<SceneLoaderAsync>().LoadScene(Constant.SCENE_LOGIN);
    });

    private async Task<bool> LogInWithCode(string code, string email)
    {
        var response = await Playfab.ApiService.VerifyCodeOTP(code, email);
        if (response.HasError)
        {
            // Shown even where SetUpLinks has hidden it by the settings; its click is bound there
            // in either case.
            btnChatWithAdmin.Object.SetActive(true);
            return false;
        }

        // without a ticket the guest would be locked out
        var answer = response.result?.data is { VlmToken: { Length: > 0 } } good ? good : throw new FormatException("no ticket came");
        Admin.playerAccessToken = new PlayfabAccessToken(answer.VlmToken, Playfab);
        Playfab.SetSocketHost(answer.Host);
        return true;
    }

    private void CloseLinkPanel()
    {
        _inputEmail = "";
        Utilities.FadeOutPanel(panelLinkEmail, FadeSeconds);
    }

    // once the service knows what has been changed here
    private void LogOut() => Hide(() => Waiting.During(TAG, Admin.Logout).Forget());

    private void AskToDeleteAccount()
    {
        var popup = Assets.LoadSceneObject(Constant.PATH_CONFIRM_DELETE_ACC_POPUP, UtilityUI.canvasOverlayTf!);
        popup.Get<ConfirmDeleteAccountPopup>()!.InitData(() => DeleteAccount().Forget());
    }

    private async Task DeleteAccount()
    {
        var response = await Waiting.For(Playfab.ApiService.DeleteAccount(Admin.playerData.playerId));
        if (response.HasError)
            return;
        // nobody is left to whom the choice matters
        objPrivateInfo.SetActive(false);
        // With objPrivateInfo inactive, SendPrivateInfoSetting returns before its request, so the
        // closing that begins here writes nothing for the deleted account.
        LogOut();
    }

    /// <summary>
    /// Runs one step of the linking with objLinkBusy shown. Whatever the step throws ends here as a
    /// log entry and a general error, such as the FormatException of LogInWithCode. An early return
    /// of the step also passes the finally block, so the panel can be used again.
    /// </summary>
    private async Task WhileBusy(Func<Task> work)
    {
        objLinkBusy.SetActive(true);
        try
        {
            await work();
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"the address can't be linked: {error.Message}");
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOWN"));
        }
        finally
        {
            if (this.Exists())
                objLinkBusy.SetActive(false);
        }
    }
}
