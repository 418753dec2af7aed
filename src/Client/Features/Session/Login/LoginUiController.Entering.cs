/*
 * Leads a player who has just logged in to the loading screen. Enter asks the service for its
 * settings first, and stops when they can't be read, when the village is closed or when the game
 * is too old. After that a player with a complete profile goes straight on, while a new one is
 * shown the form for name and gender, and OnNewPlayerReady takes over when that form reports back.
 * Since the screen can vanish during a wait, its existence is checked again before its parts are
 * used.
 */
namespace Duskhollow;

// From the log-in to the loading screen: is the village open, is this game new enough, has the player a name?
public sealed partial class LoginUiController
{
    /// <summary>
    /// Set when the player must not go on although the settings were read. GetTitleSetting still
    /// returns true then, so its caller has to look at both.
    /// </summary>
    private bool isStopByServer;

    private async void OnLoginCompleted()
    {
        try
        {
            await Enter();
        }
        catch (Exception error) when (this.Exists())
        {
            Log.Error(TAG, $"the way into the village ended: {error.Message}");
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOWN"));
            OnLoginFailed();
        }
    }

    private async Task Enter()
    {
        Screens.SetCurrentScene(ScreenGame.LoginCompleted);
        var playerId = _loginData.loginData.playerId;
        var reports = Platform.Current.CrashReports;
        reports.UserId = playerId;
        reports.Note("Dev Test");
        PostLoginCompletedEvent();

        var known = await GetTitleSetting();
        if (!this.Exists())
            return;
        // Two different stops share one way back: the settings are unknown, or they are known and
        // shut this player out.
        if (!known || isStopByServer)
        {
            // the player has been told why; they can try again
            OnLoginFailed();
            return;
        }

        Log.Info(TAG, "Login Completed");
        Platform.Current.Analytics.UserId = playerId;
        IAPManager.Instance.Init();
        GameInstaller.Instance.GetManager<VoiceServiceManager>().Initialize().Forget();
        await ContinueToLoadingScene();
        if (this.Exists())
            goLoading.SetActive(false);
    }

    private void PostLoginCompletedEvent() =>
        this.PostEvent(new OnLoginCompletedSignal(_loginData.loginData.playerId, DataManager.GetString(SaveTag.RegisteredEmail)));

    /// <summary>Reads whether the village is open for this player and this game. False when that can't be read.</summary>
    private async Task<bool> GetTitleSetting()
    {
        // Each log-in asks anew, so a stop from an earlier try mustn't outlive it.
        isStopByServer = false;
        var response = await Playfab.ApiService.GetTitleData(["RemoteControl", "meta.ServerSetting", Constant.REMOTE_ASSET_VERSION_APP]);
        // Only a lost connection is noted as unreachable. Other errors leave None here, though
        // they end the method just below.
        _loginData.LastFailure = response.responseResult == ResponseResult.ConnectionError ? LoginSystem.Data.LoginFailure.Unreachable : LoginSystem.Data.LoginFailure.None;
        // An answer without entries counts as a failure too.
        if (response.HasError || response.result?.data is not { Count: > 0 } answer)
        {
            Log.Error(TAG, "GetTitleData");
            return false;
        }

        if (answer.TryGetValue(Constant.REMOTE_ASSET_VERSION_APP, out var versions))
            GameInstaller.Instance.GetManager<AddressableDownloadManager>().UpdateAssetsVersionIfNeeded(versions);
        // No entry means no restriction, unlike an entry that can't be read, which stops the
        // player below.
        if (answer.GetValueOrDefault("meta.ServerSetting") is not { } told)
            return true;
        if (Utilities.DeserializeObject<ServerSetingSystem>(told) is not { } setting)
        {
            // it may say that the village is closed
            Log.Error(TAG, "meta.ServerSetting can't be read");
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOWN"));
            return false;
        }

        if (!this.Exists())
            return false;
        // A missing list works in opposite ways in the two branches. During maintenance it lets
        // nobody in, as null is not true; for the versions it asks nobody to update, as null is
        // not false. The version isn't checked during maintenance, not even for the listed players
        // who may enter.
        if (setting.IsServerMaintaining)
        {
            if (setting.ListMainancePlayerId?.Contains(_loginData.loginData.playerId) != true)
                await StopForMaintenance(setting);
        }
        else if (setting.ListServerVersionCode?.Contains(ServerSetingSystem.BuildCode) == false)
        {
            Log.Info(TAG, "isClientNeedUpdate");
            Popups.ShowPopupClientUpdate(setting.GetLinkToStore(DeviceInfo.BundleId, "android"));
            // The method goes on after this, so the texts and word lists are still renewed for a
            // player who is stopped.
            isStopByServer = true;
        }

        // nobody waits for them: the texts of the last time will do until they are there
        if (setting.LocalizeSetting is { } texts)
            LocalizeManager.ProcessNewLocalizeSettingFromServer(texts).Forget();
        if (setting.BadWordSetting is { } words)
            BadWordFilterManager.ProcessNewBadwordSettingFromServer(words).Forget();
        RegexFileManager.ProcessNewRegexFileSettingFromServer(setting.RegexFileSetting).Forget();
        return true;
    }

    private async Task StopForMaintenance(ServerSetingSystem setting)
    {
        Log.Info(TAG, "isServerMaintaining=true");
        isStopByServer = true;
        // Filled before the link is asked for, because GetMaintainUrl is called on this same
        // object.
        Screens.maintainData.dictLinkGroupFB = setting.DictLinkGroupFBWithCountry;
        var link = Screens.maintainData.GetMaintainUrl(DataAdmin.ServerCode) ?? "";
        // The plain popup is the fallback for when the first one reports false.
        if (!await Popups.ShowMaintainPopup(link))
            Popups.ShowPopupMaintaining(link);
    }

    private async Task ContinueToLoadingScene()
    {
        // A complete profile leads to the loading screen at once. The other way ends with the form
        // on display, and the change of scene comes later, from OnNewPlayerReady.
        if (_loginData.loginData.isCompleteProfile)
        {
            Log.Info(TAG, "Profile Completed");
            SaveCountryCodeFromLoginData();
            // Only an empty name is replaced, so a chosen one stays as it is.
            if (Admin.playerData.displayName == "")
                await Admin.UpdateDisplayNameIfEmpty(await PlayerName.Free(Utilities.RandomName()));
            GoToLoadingScene();
            return;
        }

        Log.Info(TAG, "Profile not Completed");
        SetLoadingUIActive(false);
        goLoginButtons.Object.SetActive(false);
        await Waiting.For(SetCountryCode());

        if (!this.Exists())
            return;
        newUserInfoViewController.Object.SetActive(true);
        TrackingService.LogEvent(TrackingEventName.CHOOSE_GENDER_EVENT);
        // The steps collected so far are sent once. When the form opens again after a failed try,
        // the flag keeps them from being sent a second time.
        if (IsNewUser)
            return;
        foreach (var step in lsEventFirstNewUser)
            TrackingService.LogEvent(step);
        lsEventFirstNewUser.Clear();
        IsNewUser = true;
    }

    private async void OnNewPlayerReady(bool isSuccess)
    {
        // The profile wasn't taken, so the form gives way to the log-in buttons and the player can
        // start over.
        if (!isSuccess)
        {
            SetLoadingUIActive(false);
            SetLoginButtonsActive(true);
            newUserInfoViewController.Object.SetActive(false);
            return;
        }

        var steps = GameInstaller.Instance.GetManager<TrackingNewUser>();
        foreach (var step in (string[])[TrackingEventName.Z_ENTER_SCREEN_GENDER, TrackingEventName.Z_FINISH_INPUT_INFO, TrackingEventName.Z_ENTER_LOADING])
            steps.TrackNewUserEvent(step);
        await UpdateLuckyCharmIfNeeded();
        GoToLoadingScene();
    }

    private void GoToLoadingScene()
    {
        // Callers arrive here after waits, so the check stands here once for all of them.
        if (!this.Exists())
            return;
        _userSupportController.Hide();
        _sceneLoaderAsync.LoadScene(Constant.SCENE_LOADING);
    }

    /// <summary>The service learns which server a new player wants to play on.</summary>
    private async Task SetCountryCode()
    {
        var player = Admin.playerData;
        var code = DataAdmin.ServerCode;
        Log.Info(TAG, $"Server default Country Code: {player.CountryCode} / Device Country Code: {code}");
        // Equal codes need no request, and the saved server is left untouched.
        if (code == player.CountryCode)
        {
            Log.Info(TAG, "Dont need to set new Country Code");
            return;
        }

        Log.Info(TAG, "Set new Country code for new user");
        var response = await Playfab.ApiService.UpdateUserCountryCode(code);
        // The player goes on with the old code. Nothing is saved, so the two codes still differ
        // and a later call tries again.
        if (response.HasError)
            return;
        // Saved only after the service has agreed, so that this machine and the service name the
        // same server.
        SaveServer(code);
        player.CountryCode = code;
        if (Admin.playerAccessToken is { } token)
            await token.RefreshToken();
    }

    /// <summary>Players meet the same people again, whatever machine they play on.</summary>
    private void SaveCountryCodeFromLoginData() => SaveServer(Admin.playerData.CountryCode);

    private static void SaveServer(string code)
    {
        DataManager.SetString(SaveTag.SERVER_CODE_MATCHING, code);
        DataManager.SetString(SaveTag.SERVER_NAME_MATCHING, Utilities.GetServerName(code));
    }

    private Task UpdateLuckyCharmIfNeeded()
    {
        var charm = GameInstaller.Instance.GetManager<RemoteConfigManager>().GetValue<bool>(RemoteConfigName.ENABLE_LUCKY_CHARM_FEATURE);
        // The switch is sent as the text "True" or "False", and with public permission.
        return ApiCaller.Unasked(() => Playfab.PlayerService.UpdateUserPublishData(new() { ["life_charm"] = charm ? "True" : "False" }, UserDataPermission.Public));
    }
}
