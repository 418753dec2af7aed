using System.Globalization;

namespace Duskhollow;

// What goes wrong in a search, the match that still runs, and the way back to the menu.
public sealed partial class VlmMatchmaking
{
    /// <summary>The match that the player has left of his own will.</summary>
    private string left = "";

    /// <summary>Nobody is asked back into a match that he has left of his own will.</summary>
    public void NoteLeft(string matchId) => left = matchId;

    /// <summary>Leaves a match once more that the player has left of his own will: the line may have been down, and the service hasn't heard of it.</summary>
    /// <returns>False when he hasn't left this one.</returns>
    public async Task<bool> LeavesAgain(string matchId)
    {
        if (matchId != left || left == "")
            return false;
        _matchId = left;
        await CancelReconnectMatch(null);
        return true;
    }

    /// <summary>Starts to follow the changes of the player's token.</summary>
    public void RegisterRefreshTokenAction()
    {
        if (Admin.playerAccessToken is { } token)
            token.OnRefreshAccessToken += OnRefreshToken;

        // it may have changed while nobody listened
        OnRefreshToken();
    }

    public void RemoveRefreshTokenAction()
    {
        if (Admin.playerAccessToken is { } token)
            token.OnRefreshAccessToken -= OnRefreshToken;
    }

    /// <summary>The match in which the player is; null when there is none.</summary>
    public async Task<GetMatchResponse?> GetMatchmaking()
    {
        OnRefreshToken();
        var mine = attempt.Current;
        var response = await Playfab.ApiService.GetMatchmaking(_vlmJwt);
        if (response.HasError || string.IsNullOrEmpty(response.result?.data?.match.matchInstance?.Id))
            return null;

        // a late answer says nothing of the next search
        if (!mine.IsOver)
            matchingStatus = MatchingStatus.MatchFound;
        return response.result.data;
    }

    /// <summary>Whether the player still has a running match. Home then offers the way back.</summary>
    public async Task<bool> CheckReconnectMatch(Action? cbCancel)
    {
        if (await FindRunning() is not { } match)
            return false;
        _coWaitForHome?.Stop();
        _coWaitForHome = Start(async routine =>
        {
            // a party can keep the player from home until the match is over, or another one
            var isAway = !Screens.IsCurrentScreen(ScreenGame.Home);
            await routine.Until(() => Screens.IsCurrentScreen(ScreenGame.Home));
            // from here on nobody may stop it: a popup without its question would stay; into a new match he goes without being asked
            if ((isAway ? await FindRunning() : match) is { } running && running.matchInstance!.Id == match.matchInstance!.Id)
                OnReconnectMessage(running, cbCancel);
        });
        return true;
    }

    /// <summary>The match that goes on without the player; null when there is none, or he has left it of his own will.</summary>
    internal async Task<MatchFoundMessage?> FindRunning()
    {
        OnRefreshToken();
        var response = await Playfab.ApiService.GetMatchmaking(_vlmJwt);
        if (response.HasError || response.result?.data?.match is not { matchInstance: { Id: not (null or "") } instance } match)
            return null;
        if (await LeavesAgain(instance.Id))
            return null;

        if ((MatchStatus)instance.matchStatus is not (MatchStatus.Terminated or MatchStatus.Finished))
            return match;
        DataManager.SetString(SaveTag.MatchIdLast, "");
        return null;
    }

    /// <summary>Tells the service that the player doesn't come back into the match.</summary>
    public async Task CancelReconnectMatch(Action? cbSuccess)
    {
        var response = await Playfab.ApiService.CancelReconnectMatch(_vlmJwt, _matchId);
        if (response.HasError)
        {
            Log.Info(TAG, "CancelReconnectMatch Failed " + response.error);
            return;
        }

        cbSuccess?.Invoke();
        matchingStatus = MatchingStatus.NotMaching;
    }

    /// <summary>The player has stopped a search, and over a weak line the service may hear of it too late: what it has found by then goes on without him.
    /// A party is in it by then, and takes him along.</summary>
    public async Task StayOut()
    {
        var mine = attempt.Current;
        var answer = await Ask();
        for (var tries = 0; answer.responseResult == ResponseResult.ConnectionError && !mine.IsOver; tries++)
        {
            await Game.Current.Main.Delay(WayBack.Pause(tries));
            answer = await Ask();
        }

        if (mine.IsOver || _pwfManager.IsPWF || answer.result?.data?.match.matchInstance?.Id is not { Length: > 0 } found || found == _matchId)
            return;
        NoteLeft(found);
        await LeavesAgain(found);

        Task<HttpResponse<ServerResponseData<GetMatchResponse>>> Ask() => Playfab.ApiService.Quietly.GetMatchmaking(_vlmJwt);
    }

    /// <summary>Gives a search up at once: the player goes elsewhere.</summary>
    public void StopSearch()
    {
        ResetMatching().Forget();
        BackToMenuScene(BackToMenuSceneReason.OnFindMatchFailed, false);
    }

    /// <summary>Whether the player has asked for another match, and home is only on the way to it.</summary>
    public bool PlaysOn { get; private set; }

    /// <summary>Ends a search or a match.</summary>
    /// <param name="needReset">Whether the menu is loaded anew; else only the search closes.</param>
    public void BackToMenuScene(BackToMenuSceneReason reason, bool needReset)
    {
        if (reason == BackToMenuSceneReason.OnFindMatchFailed)
        {
            _pwfManager.HostCancelMatch();
            ResetProxy();
        }

        PlaysOn = needReset && reason == BackToMenuSceneReason.OnPlayAgainMatching;
        if (needReset)
            _sceneLoader.LoadScene(Constant.SCENE_MENU, () => LoadSceneCompleteAction(reason), () => InLoadingAction(reason));
        else
            OnDisableMatching?.Invoke();
    }

    /// <summary>The next search begins at the usual host again.</summary>
    public void ResetProxy()
    {
        _currentProxyIndex = -1;
        _proxyHostUrl = "";
    }

    /// <summary>Forgets the search, and whatever it still tries. The backup host stays.</summary>
    public async Task ResetMatching()
    {
        // the next search may have begun before the old socket is closed
        attempt.Next();
        _isReconnect = false;
        matchingStatus = MatchingStatus.NotMaching;
        _ticketId = "";
        _matchId = "";
        read.Clear();
        await DisconnectSocket();
    }

    private void OnRefreshToken() => _vlmJwt = Admin.playerAccessToken?.Get() ?? "";

    private async Task ShowErrorWhenGetMatchingFailed(HttpResponse<ServerResponseData<MatchmakingTicketResponse>> response, MatchMakingCode code)
    {
        if (response.result is not { } body)
        {
            // such as an account that was opened elsewhere
            if (response.HasSpecialError)
            {
                BackToMenuScene(BackToMenuSceneReason.OnFindMatchFailed, false);
                Playfab.ApiService.OnRequestErrorHandler(response);
                return;
            }

            var isLost = response.responseResult == ResponseResult.ConnectionError;
            OnShowPopupErrorFindMatch(isLost ? null : Utilities.GetLocalize(response.responseCode.ToString(CultureInfo.InvariantCulture)), isLost);
            return;
        }

        if (body.data is { remainingBannedTime: >= 1 } banned)
        {
            // a hero looks in several queues
            var queue = Enum.TryParse<MatchMakingCode>(banned.mode, out var named) ? named : code;
            Popups.ShowPopup<BannedPopup>(UtilityUI.canvasOverlayTf!).SetData(banned.remainingBannedTime, queue);
            return;
        }

        if (body.data is { keptBack: { Length: > 0 } friend })
        {
            Popups.ShowPopupGenericError(Utilities.GetLocalizeParameter(Utilities.GetLocalize("ROOM_MEMBER_CANNOT_PLAY"), PlayerText.Clean(friend)));
            BackToMenuScene(BackToMenuSceneReason.OnFindMatchFailed, false);
            return;
        }

        // a hero may be called into ranked matches, too; and between two seasons there are none
        if (body.message is "NOT_ENOUGH_GOLD" or "finished")
        {
            Popups.ShowPopupGenericInfo($"{Utilities.GetLocalize("RANKED_GAMES")}: {Utilities.GetLocalize(body.message)}");
            BackToMenuScene(BackToMenuSceneReason.OnFindMatchFailed, false);
            return;
        }

        if (body.message == "ACCOUNT_LOGGED_IN_ANOTHER_DEVICE")
        {
            Popups.ShowPopupGenericError(Utilities.GetLocalize("LOGIN_ANOTHER_DEVICE"));
            await Admin.Logout();
            return;
        }

        if (body.message == "SERVER_MAINTENANCE_INFO" && await Popups.ShowMaintainPopup(Screens.maintainData.GetMaintainUrl(DataAdmin.ServerCode) ?? ""))
            return;
        var detail = $"{Utilities.GetLocalize("UNKNOWN_ERROR")}\n[{response.requestApi}]{Utilities.GetLocalize(response.error)}";
        Log.Error($"{response.requestId} - {response.requestApi}", detail);
        OnShowPopupErrorFindMatch(detail);
    }

    /// <param name="error">What the service has answered, if it has.</param>
    /// <param name="isLost">The queue can't be reached any more.</param>
    private void OnShowPopupErrorFindMatch(string? error, bool isLost = false)
    {
        if (Screens.IsSceneGame())
            return;
        Popups.ShowPopup<ConfirmPopup>(UtilityUI.canvasOverlayTf!).InitData(
            false, Utilities.GetLocalize("NOTICE"), Utilities.GetLocalize(isLost ? "CHECK_YOUR_CONNECTION" : "ERROR_FROM_SERVER"), () => BackToMenuScene(BackToMenuSceneReason.OnFindMatchFailed, true),
            titleYes: "OK", isHideCloseBtn: true, isAllowTapOutBtn: false, contentError: error);
    }

    /// <summary>Whether the player is being asked back into a running match.</summary>
    public bool AsksBack => _returnOffer.Exists() && _returnOffer.Object.Active;

    /// <summary>Whether the player will be asked as soon as he is at home.</summary>
    public bool IsGoingToAsk => _coWaitForHome is { Running: true };

    private void OnReconnectMessage(MatchFoundMessage match, Action? cbCancel)
    {
        if (AsksBack || Screens.IsSceneGame() || Screens.IsCurrentScreen(ScreenGame.Matching) || PWFManager.HasSavedParty)
            return;
        var instance = match.matchInstance!;
        _matchId = instance.Id;
        match.isReconnect = true;
        _returnOffer = Popups.ShowPopup<ConfirmPopup>(UtilityUI.canvasOverlayTf!);
        _returnOffer.InitData(
            true, Utilities.GetLocalize("NOTICE"), Utilities.GetLocalize("RECONNECTING_POPUP"), Enter, Decline,
            Utilities.GetLocalize("YES"), Utilities.GetLocalize("NO"), isHideCloseBtn: true, isAllowTapOutBtn: false, isCenterAlign: true);

        async void Enter()
        {
            _isReconnect = true;
            await HandleMatchFoundMessage(match);
        }

        async void Decline()
        {
            cbCancel?.Invoke();
            OnCancelReconnect?.Invoke();
            if (!instance.mode.Contains("Custom", StringComparison.Ordinal))
                await CancelReconnectMatch(null);
            DataManager.SetString(SaveTag.MatchIdLast, "");
        }
    }

    /// <summary>While the cover hides the change.</summary>
    private async void InLoadingAction(BackToMenuSceneReason reason)
    {
        if (reason is BackToMenuSceneReason.OnConnectToRTSessionTimeOut or BackToMenuSceneReason.OnUserGotBanned || !Enum.IsDefined(reason))
            return;
        await ResetMatching();
        if (reason == BackToMenuSceneReason.OnNotEnoughOnlinePlayerToContinuePlaying)
            Popups.ShowPopupGenericError(Utilities.GetLocalize("MATCH_ERROR"));
    }

    private async void LoadSceneCompleteAction(BackToMenuSceneReason reason)
    {
        switch (reason)
        {
            case BackToMenuSceneReason.OnConnectToRTSessionTimeOut:
                await CheckReconnectMatch(null);
                break;
            case BackToMenuSceneReason.OnPlayAgainMatching:
                Popups.ShowPopup<ChooseGameModePopup>(UtilityUI.canvasOverlayTf!).PlayAgain();
                PlaysOn = false;
                break;
            case BackToMenuSceneReason.OnUserGotBanned:
                await Admin.Logout();
                break;
            case > BackToMenuSceneReason.OnPlayerQuitGame or < BackToMenuSceneReason.OnFindMatchFailed:
                Log.Error(TAG, $"LoadSceneCompleteAction Unhandled reason={reason}");
                break;
        }
    }
}
