namespace Duskhollow;

/// <summary>Logs the player in and out: as the guest of this device, or by the ticket of an earlier log-in with a mail address.</summary>
public sealed partial class LoginSystem : Component
{
    private const float LetterSeconds = 15;

    private DataAdmin dataAdmin = null!;
    private PlayfabManager playfabManager = null!;

    private Data State => dataAdmin.loginSystemData;

    public void Setup(DataAdmin dataAdmin, PlayfabManager playfabManager)
    {
        this.dataAdmin = dataAdmin;
        this.playfabManager = playfabManager;
    }

    /// <summary>Logs in as the guest of this device, who is made if there is none yet.</summary>
    /// <param name="loadAction">Called as soon as there is an answer.</param>
    public Task LoginAsGuest(Action? cbSuccess, Action? loadAction, Action? cbError) => LogIn(async () =>
    {
        State.LastFailure = Data.LoginFailure.None;
        var answer = await playfabManager.PlayerService.LoginWithCustomID(null, result =>
            State.LastFailure = result == ResponseResult.ConnectionError ? Data.LoginFailure.Unreachable : Data.LoginFailure.None);
        loadAction?.Invoke();
        return answer;
    }, Data.LoginMethod.Guest, cbSuccess, cbError);

    /// <summary>Logs in with the ticket that a log-in by mail has left on this device.</summary>
    /// <param name="loadAction">Called when the service has let the player in.</param>
    public Task LoginWithEmail(Action? cbSuccess, Action? loadAction, Action? cbError) => LogIn(async () =>
    {
        var response = await playfabManager.ApiService.RefreshAccessTokenForEmail();
        State.LastFailure = response.responseResult == ResponseResult.ConnectionError ? Data.LoginFailure.Unreachable
            : response.responseCode is HttpSpecialCode.UNAUTHORIZED or HttpSpecialCode.CONFLICTED ? Data.LoginFailure.Refused
            : Data.LoginFailure.None;
        if (response.HasError)
            return null;
        loadAction?.Invoke();
        return response.result?.data;
    }, Data.LoginMethod.Email, cbSuccess, cbError);

    /// <summary>Shows a code that the service of this machine has for a player: it has no post office. May be called from any thread.</summary>
    public static void BringCode(string email, string code) => Game.Current.Main.Post(() =>
    {
        // an older code isn't valid any more
        var place = AsksForCode;
        foreach (var older in place?.Object.FindAll<NoticePopup>() ?? [])
            older.UnloadSceneObject();
        Popups.ShowNotice(place, Utilities.GetLocalizeParameter(Utilities.GetLocalize("CODE_LETTER"), email, code), LetterSeconds);
    });

    // the note goes with whatever asks for the code: a dialog, or the log-in screen
    private static Box? AsksForCode =>
        (GameInstaller.Instance.Object.FindAll<BasePopup>().FindLast(static popup => !popup.IsClosing)?.Object
            ?? UtilityUI.canvasMainTf?.Object.Children.LastOrDefault())?.Box;

    /// <summary>Makes a session out of a good answer to any kind of log-in.</summary>
    public async Task BeginSession(LoginResult answer, Data.LoginMethod method)
    {
        dataAdmin.playerAccessToken = new PlayfabAccessToken(answer.VlmToken, playfabManager);
        State.IsLeaving = false;
        playfabManager.SetSocketHost(answer.Host);
        State.loginData = await playfabManager.PlayerService.CreateLoginData(answer);
        State.loginMethod = method;
        State.loginStatus = Data.LoginStatus.LoggedIn;
    }

    /// <summary>Whether the service has let the player go. If not, they stay logged in.</summary>
    public async Task<bool> Logout()
    {
        State.IsLeaving = true;
        var response = await playfabManager.ApiService.Logout();
        if (response.HasError)
            return State.IsLeaving = false;
        SetStatusLogout();
        this.PostEvent(new LogoutSignal());
        return true;
    }

    /// <summary>The next start shows the ways to log in.</summary>
    public void SetStatusLogout()
    {
        State.loginMethod = Data.LoginMethod.Unknown;
        State.loginStatus = Data.LoginStatus.LoggedOut;
    }

    private async Task LogIn(Func<Task<LoginResult?>> ask, Data.LoginMethod method, Action? cbSuccess, Action? cbError)
    {
        try
        {
            if (!await Waiting.For(Begin()))
            {
                cbError?.Invoke();
                return;
            }
        }
        catch (TimeoutException error)
        {
            // the line broke right after the answer, and the player has been told
            Log.Info(nameof(LoginSystem), $"log-in failed: {error.Message}");
            State.LastFailure = Data.LoginFailure.Unreachable;
            cbError?.Invoke();
            return;
        }
        catch (Exception error)
        {
            // an answer that makes no session is as good as none
            Log.Error(nameof(LoginSystem), $"log-in failed: {error.Message}");
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOWN"));
            cbError?.Invoke();
            return;
        }

        cbSuccess?.Invoke();

        async Task<bool> Begin()
        {
            if (await ask() is not { } answer)
                return false;
            await BeginSession(answer, method);
            return true;
        }
    }
}
