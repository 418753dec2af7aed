/*
 * Drives the log-in screen from activation until a way in succeeds or the player has to choose
 * one. StartLoginProcess picks the path from the log-in method in the shared _loginData: an
 * automatic log-in, the mail panel or the buttons. A failed Admin.Login comes back through
 * OnLoginFailed to IEOnLoginFailed, which either waits and starts the process again or falls back
 * to the buttons. OnCreate has to fetch _loginData and bind the buttons before any of this can
 * run.
 */
namespace Duskhollow;

/// <summary>The log-in screen: lets a known player in by itself, and shows everybody else the ways in.</summary>
public sealed partial class LoginUiController : Component
{
    private const string TAG = nameof(LoginUiController);
    /// <summary>
    /// Serves both as the pause before each try and as its time limit, so one round of WatchLine
    /// takes from 3 to about 6 seconds.
    /// </summary>
    private const float KnockSeconds = 3;
    private const string CLIENT_GAME_TAG = "DKO_VN";

    [FromTemplate(Optional = true)] private string termOfUsageUrl = "";
    [FromTemplate(Optional = true)] private string privacyPolicyUrl = "";
    [FromTemplate] private Image goBigTitle = null!;
    [FromTemplate] private Box goLoadingProgress = null!;
    [FromTemplate] private Text txtProgressInfo = null!;
    [FromTemplate] private SceneObject animConnecting = null!;
    [FromTemplate] private SceneObject imgConnected = null!;
    [FromTemplate] private SceneObject goLoading = null!;
    [FromTemplate] private Box goLoginButtons = null!;
    [FromTemplate] private Button btnLoginGuest = null!;
    [FromTemplate] private Button btnLoginEmail = null!;
    [FromTemplate] private Button btnLanguage = null!;
    [FromTemplate] private Text txtLanguage = null!;
    [FromTemplate] private Button btnSendSupport = null!;
    [FromTemplate] private LanguageSettingPopup panelLanguage = null!;
    [FromTemplate] private Button termBtn = null!;
    [FromTemplate] private Button policyBtn = null!;
    [FromTemplate] private NewUserInfoViewController newUserInfoViewController = null!;

    /// <summary>
    /// Filled by NoteFirstRun from both the start of this screen and the mail steps, in the order
    /// they happen.
    /// </summary>
    private readonly List<string> lsEventFirstNewUser = [];
    [Manager] private SceneLoaderAsync _sceneLoaderAsync = null!;
    [Manager] private UserSupportController _userSupportController = null!;
    private LoginSystem.Data _loginData = null!;

    private static bool IsNewUser
    {
        get => DataManager.GetBool(SaveTag.IsNewUser);
        set => DataManager.SetBool(SaveTag.IsNewUser, value);
    }

    /// <summary>Logs in as the guest of this device.</summary>
    public void GuestLogin()
    {
        Screens.SetCurrentScene(ScreenGame.LoggingGuest);
        Admin.Login(LoginSystem.Data.LoginMethod.Guest, OnLoginCompleted, null, OnLoginFailed).Forget();
    }

    protected override void OnCreate()
    {
        // Must come before ShowLanguage below, which reads the log-in method from it.
        _loginData = Admin.loginSystemData;

        btnLoginGuest.Clicked += () =>
        {
            // GuestLogin doesn't show the loading sign itself. If the log-in fails,
            // IEOnLoginFailed hides it again.
            goLoading.SetActive(true);
            GuestLogin();
        };
        btnLoginEmail.Clicked += StartLoginWithEmail;
        termBtn.Clicked += () => OutsideLink.Open(termOfUsageUrl);
        policyBtn.Clicked += () => OutsideLink.Open(privacyPolicyUrl);
        newUserInfoViewController.OnCompleteCallback = OnNewPlayerReady;
        _userSupportController.Use(btnSendSupport);
        btnLanguage.Clicked += () => Utilities.FadeInPanel(panelLanguage.Object, 0.2f);
        panelLanguage.OnClosed += ShowLanguage;
        ShowLanguage();
        BindMailPanels();
        DataManager.SetString(SaveTag.ClientGameTag, CLIENT_GAME_TAG);
    }

    protected override void OnActivated()
    {
        Screens.SetCurrentScene(ScreenGame.LoginStart);
        Sounds.PlayBgMusic("title");
        StartLoginProcess();
    }

    protected override void OnFirstFrame()
    {
        NoteFirstRun("q_first_screen_login_new");
        TrackingService.LogEvent(TrackingEventName.LOGIN_EVENT);
    }

    /// <summary>Known players are let in at once, as far as that is possible without them.</summary>
    private void StartLoginProcess()
    {
        txtProgressInfo.Value = "Connected";
        imgConnected.SetActive(true);
        // Runs beside the log-in, which doesn't wait for these two seconds.
        Start(routine => IEHideConnectingAnimAfter(routine, 2));
        SetLoadingUIActive(false);
        switch (_loginData.loginMethod)
        {
            // Has to stand before the next case, which takes mail players too. Mail with the flag
            // off opens the address panel; mail with it on falls through to the automatic log-in,
            // as a guest does.
            case LoginSystem.Data.LoginMethod.Email when !DataManager.GetBool(SaveTag.AutoLoginEmail):
                StartLoginWithEmail();
                break;
            case LoginSystem.Data.LoginMethod.Guest or LoginSystem.Data.LoginMethod.Email:
                goLoading.SetActive(true);
                Admin.Login(_loginData.loginMethod, OnLoginCompleted, null, OnLoginFailed).Forget();
                break;
            default:
                // also for ways in that only other editions know
                SetLoginButtonsActive(true);
                break;
        }
    }

    /// <summary>A newcomer also wants to meet people who speak that language. Whoever has an account finds their server there.</summary>
    private void ShowLanguage()
    {
        var code = Utilities.Language.ToUpperInvariant();
        txtLanguage.Value = "LANGUAGE_SERVER_" + code;
        // Keeps the call from OnCreate, made while the panel is closed, from saving a server. When
        // the panel closes, saving depends on OnClosed being raised while its object is still
        // active. A player with a known log-in method only gets the new label.
        if (_loginData.loginMethod == LoginSystem.Data.LoginMethod.Unknown && panelLanguage.Object.ActiveSelf)
            SaveServer(code);
    }

    private void OnLoginFailed()
    {
        // The answer may come when the screen is gone or hidden; a routine is started only on a
        // live one.
        if (this.Exists() && Object.Active)
            Start(IEOnLoginFailed);
    }

    private async Task IEOnLoginFailed(Routine routine)
    {
        // After this frame, a failure message put up right after the callback is already seen by
        // the loops below.
        await routine.NextFrame();
        goLoading.SetActive(false);
        if (_loginData is { LastFailure: LoginSystem.Data.LoginFailure.Unreachable, loginMethod: not LoginSystem.Data.LoginMethod.Unknown })
        {
            // nobody has refused them: it is tried again when they have read what is wrong, or when the line is back
            Start(WatchLine);
            // Ends in two ways: the player closes the message, or WatchLine takes it away because
            // the host answers. Either way the whole process starts again.
            while (Popups.IsTellingFailure)
                await routine.NextFrame();
            StartLoginProcess();
            return;
        }

        // Only a refusal clears the saved mail log-in; after other failures it stays for the next
        // try.
        if (_loginData.LastFailure == LoginSystem.Data.LoginFailure.Refused)
            ResetLoginEmailSetting();
        SetLoginButtonsActive(true);
    }

    private async Task WatchLine(Routine routine)
    {
        while (Popups.IsTellingFailure)
        {
            await routine.Seconds(KnockSeconds);
            var knock = HttpTransport.Reaches(Playfab.apiGatewaySetting.host, TimeSpan.FromSeconds(KnockSeconds));
            // The result is read only after this wait, so reading it doesn't hold up the frame.
            await routine.For(knock);
            if (knock.Result)
                Popups.StopTellingFailure();
        }
    }

    private async Task IEHideConnectingAnimAfter(Routine routine, float delay)
    {
        await routine.Seconds(delay);
        animConnecting.SetActive(false);
    }

    private void SetLoadingUIActive(bool active)
    {
        goLoadingProgress.Object.SetActive(active);
        if (!active)
            ChangeBigTitleToSmallTitle();
    }

    private void SetLoginButtonsActive(bool active)
    {
        // Read before the object is switched on, so the entrance plays only when the buttons go
        // from hidden to shown. A second call with true leaves them as they are.
        var appears = active && !goLoginButtons.Object.ActiveSelf;
        goLoginButtons.Object.SetActive(active);
        if (appears)
            ShowPanelLoginButtons();
    }

    private void ChangeBigTitleToSmallTitle()
    {
        // Move and shrink share the same delay and length, so the title settles one second after
        // the call.
        goBigTitle.PositionTo(new(0, 156), 0.5f).After(0.5f).Ease(Ease.InOutBack);
        goBigTitle.ScaleTo(0.7f, 0.5f).After(0.5f).Ease(Ease.InOutBack);
    }

    private void ShowPanelLoginButtons()
    {
        // Without this the buttons would be visible during the 0.7 seconds before the fade begins.
        goLoginButtons.Alpha = 0;
        goLoginButtons.FadeTo(1, 0.3f).After(0.7f);
        // The resting place is fixed before the tween, and each step is counted from it: 220 puts
        // the box at place.Y + 220, 0 back at place.Y. Adding to the current shift instead would
        // pile the steps up.
        var place = goLoginButtons.Shift;
        Tweens.Value(goLoginButtons, 220, 0, 0.3f, below => goLoginButtons.Shift = new(place.X, place.Y + below)).After(0.7f).Ease(Ease.InOutBack);
    }

    /// <summary>Steps of somebody's very first start; they are told together once the account is there.</summary>
    private void NoteFirstRun(string step)
    {
        // Steps are kept only while the saved flag is false; once it is true, calls do nothing.
        if (!IsNewUser)
            lsEventFirstNewUser.Add(step);
    }
}
