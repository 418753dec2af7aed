using System.Globalization;

namespace Duskhollow;

/// <summary>What the player is told when a call fails.</summary>
public static class ApiFailures
{
    extension(PlayfabApiService api)
    {
        /// <summary>The dialog for every failure that the caller doesn't handle itself.</summary>
        public void OnRequestErrorHandler<T>(HttpResponse<ServerResponseData<T>> response)
        {
            // what was still under way when the player left
            if (response.responseCode is HttpSpecialCode.CONFLICTED or HttpSpecialCode.UNAUTHORIZED && api.Player.loginSystemData.IsLeaving)
                return;
            if (response.HasSpecialError)
            {
                api.SpecialCallback((int)response.responseCode, "");
                return;
            }

            var reason = Utilities.GetLocalize(response.error);
            var details = response.result?.dictLocalizedError;
            var message = details is { Count: > 0 } ? Utilities.GetLocalizeWithParam(reason, details) : reason;
            switch (response.error)
            {
                case HttpSpecialErrorString.BANNED:
                    api.ShowLockUserPopup(HttpSpecialCode.BANNED, message, details, null);
                    break;
                case HttpSpecialErrorString.ACCOUNT_MARKED_FOR_DELETION:
                    api.ShowLockUserPopup(HttpSpecialCode.ACCOUNT_MARKED_FOR_DELETION, message, details, null);
                    break;
                default:
                    // a refusal that has words of its own is an answer, not a breakdown
                    var isAnswer = response.result?.message is { Length: > 0 } && reason != response.error;
                    var report = $"OnRequestErrorHandler: api={response.requestApi} error={response.error}";
                    if (isAnswer)
                        Log.Warning(nameof(PlayfabApiService), report);
                    else
                        Log.Error(nameof(PlayfabApiService), report);

                    // when the service is away, many calls fail at once; and the loading screen tells of its own
                    if (api.Popups.IsTellingFailure || Screens.IsLoadingGame())
                        break;
                    if (isAnswer)
                        api.Popups.ShowPopupGenericError(message);
                    else
                    {
                        // a full disk isn't the internet
                        var trouble = response.responseResult == ResponseResult.ConnectionError ? VillageTrouble.Now : null;
                        api.Popups.ShowPopupGenericError($"{Utilities.GetLocalize("UNKNOWN_ERROR")}\n[{response.requestApi}]{trouble?.ToString() ?? message} ({response.error})");
                    }

                    break;
            }
        }

        public void SpecialCallback(int errorCode, string errorMsg)
        {
            Log.Info("ApiService", "SpecialCodeCallback " + errorMsg);
            api.ShowLockUserPopup(errorCode, errorMsg, null, null);
        }

        /// <summary>The dialogs for players who can't go on for a while: bans, deleted accounts, other devices, updates, repairs.</summary>
        public void ShowLockUserPopup(int errorCode, string errorMsg, IReadOnlyDictionary<string, string>? dictLocalizedParam, Action? callback)
        {
            if (dictLocalizedParam is { Count: > 0 })
                switch (errorCode)
                {
                    case HttpSpecialCode.BANNED:
                        api.Popups.ShowPopupBanInfo(dictLocalizedParam);
                        return;
                    case HttpSpecialCode.ACCOUNT_MARKED_FOR_DELETION:
                        AskToRestore(api, dictLocalizedParam, callback);
                        return;
                }

            // this window's session is over: all that is left to do here is to log in again
            if (errorCode == HttpSpecialCode.CONFLICTED && api.Player.loginSystemData.loginStatus == LoginSystem.Data.LoginStatus.LoggedIn)
                callback ??= () => Waiting.During("ApiService", api.Player.Logout).Forget();
            var (text, hasLink) = errorCode switch
            {
                HttpSpecialCode.BANNED => ("BANNED_FOREVER", true),
                HttpSpecialCode.CONFLICTED => ("multiple_login", false),
                HttpSpecialCode.FORCE_UPDATE => ("force_update", false),
                HttpSpecialCode.MAINTAINING => ("maintaining", true),
                HttpSpecialCode.RATE_LIMIT_REACHED => ("rate_limit_reached", false),
                _ => ("", false),
            };
            api.Popups.ShowLocalPopupGenericError(errorMsg != "" ? errorMsg : Utilities.GetLocalize(text), hasLink ? Utilities.GetFanpageLink() : "", callback);
        }

        /// <summary>Keeps an account that was about to be deleted.</summary>
        public async Task RequestRestoreAccount(string playerId, Action? callback)
        {
            var response = await api.RestoreAccount(playerId);
            if (response.HasError)
                return;
            api.Popups.ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize("RESTORE_ACCOUNT_SUCCESS"), 2);
            callback?.Invoke();
        }
    }

    private static void AskToRestore(PlayfabApiService api, IReadOnlyDictionary<string, string> details, Action? callback)
    {
        if (!details.TryGetValue("user_id", out var playerId)
            || !long.TryParse(details.GetValueOrDefault("ts_deletion_schedule"), CultureInfo.InvariantCulture, out var end))
            return;
        var left = Utilities.GetAcronymTimeFormat(end - Utilities.GetServerEstimateDateTimeAsTimestamp());
        var text = Utilities.GetLocalize(HttpSpecialErrorString.ACCOUNT_MARKED_FOR_DELETION)
            .Replace("{player_id}", playerId)
            .Replace("{ts_deletion_schedule}", left);
        if (PopupManager.IsTelling(text))
            return;
        api.Popups.ShowPopupGenericConfirm(text, () => api.RequestRestoreAccount(playerId, callback).Forget(), "NOTICE", callback);
    }
}
