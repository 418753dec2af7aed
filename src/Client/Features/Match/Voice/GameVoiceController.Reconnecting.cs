namespace Duskhollow;

// Voices that broke off come back with fresh keys, one attempt at a time.
public sealed partial class GameVoiceController
{
    private const int Step = 1000;

    public async void OnReconnectVivox()
    {
        if (_ingame.isReconnectingVivox)
        {
            Log.Info(TAG, "Cancelled ReconnectVivox request because Already reconnecting...");
            return;
        }

        _ingame.isReconnectingVivox = true;
        GameWorld.Instance.matchEffects.OnSetUIConnectingVivox(true);
        await this.Still(Game.Current.Main.Delay(TimeSpan.FromMilliseconds(Setting.vivoxDelayBeforeReconnect)));

        // a first login that was just ending has taken the mark away
        _ingame.isReconnectingVivox = true;
        if (_voice.GetServiceStatus() == LoginStatus.LoggedIn)
            await DisconnectVivox();
        else
            StartReconnectVivoxProgress().Forget();
        await TaskTool.WaitUntil(() => !this.Exists() || !_ingame.isReconnectingVivox, Setting.vivoxConnectAllChannelAudioTimeOut, Step);
        if (this.Exists() && _ingame.isReconnectingVivox)
            HandleReconnectTimeout();
    }

    /// <summary>Nobody waits any longer. The match goes on without voices.</summary>
    private void HandleReconnectTimeout()
    {
        if (_ingame.gameStage == TimeSystem.Stage.End || _ingame.isQuitting)
            return;
        Log.Warning(TAG, "OnReconnect Timeout");
        EndReconnect();
        _events.OnConnectedVivox();
        ShowVoiceErrorPopup();
    }

    private async Task StartReconnectVivoxProgress()
    {
        // whoever leaves while the voices come back doesn't need them any more
        if (_ingame.gameStage == TimeSystem.Stage.End || _ingame.isQuitting)
        {
            EndReconnect();
            return;
        }

        GameWorld.Instance.singleMicroViewController.LeaveMic();
        MatchFoundMessage? match = null;
        try
        {
            // whoever watches has no match of his own
            match = _pwfManager.IsSpectator() ? _pwfManager.Message : (await GameInstaller.Instance.GetManager<VlmMatchmaking>().GetMatchmaking())?.match;
        }
        catch (Exception error)
        {
            Log.Error(TAG, "Reconnect Error " + error.Message);
        }

        if (!this.Exists() || _ingame.isQuitting)
            return;
        if (match?.vivoxToken is not { } token)
        {
            Log.Error(TAG, $"StartReconnectVivoxProgress: {(match is null ? "matchData" : "vivoxData")} null!");
            EndReconnect();
            ShowVoiceErrorPopup();
            return;
        }

        ConnectVivoxWithTokenData(new()
        {
            loginToken = token.loginToken,
            apiEndPoint = token.apiEndPoint,
            domain = token.domain,
            issuer = token.issuer,
            dictChannelToken = new([.. token.channelTokens, .. match.friendVivoxToken?.channelTokens ?? []]),
        });
    }

    private void EndReconnect()
    {
        _ingame.isReconnectingVivox = false;
        GameWorld.Instance.matchEffects.OnSetUIConnectingVivox(false);
    }

    private void OnVoiceServiceAutoRecoveringConnection()
    {
        // nobody hears the player meanwhile
        GameWorld.Instance.singleMicroViewController.LeaveMic();
        _ingame.isReconnectingVivox = true;
        GameWorld.Instance.matchEffects.OnSetUIConnectingVivox(true);
    }

    private void OnVoiceServiceAutoRecoverConnectionSuccess() => EndReconnect();

    private void OnVoiceServiceAutoRecoverConnectionFailed()
    {
        Log.Error(TAG, "OnVoiceServiceAutoRecoverConnectionFailed: Vivox service auto recovering connection failed");
        EndReconnect();
        ShowVoiceErrorPopup();
    }

    // who speaks when the window goes away stops speaking, and sees it
    private void OnAppPause(AppPauseSignal signal)
    {
        GameWorld.Instance.singleMicroViewController.LeaveMic();
        DisableVoicePWF();
    }
}
