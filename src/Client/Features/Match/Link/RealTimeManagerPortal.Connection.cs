namespace Duskhollow;

// The life of the link to the match's server.
public sealed partial class RealTimeManagerPortal
{
    /// <summary>Whoever has heard nothing for some seconds has waited long enough for a sign.</summary>
    private const float AfterSilence = 0.5f;

    /// <summary>Whoever was away no longer than this sees the end of a match like all others.</summary>
    private const float ShortBreak = 10;

    private Routine? _coShowReconnect;
    private bool isCatchingUp;
    private double awaySince = double.NegativeInfinity;

    /// <summary>Whether there is no connection to the match's server any more, or none yet.</summary>
    public bool IsHubServiceTerminated => _realtimeServerPortal.IsHubServiceTerminated;

    /// <summary>Whether the match is catching up with what was missed.</summary>
    public bool IsProcessingReconnectPackets => _realtimeServerPortal.IsProcessingReconnectPackets;

    /// <summary>What comes now happened while the player was away: it counts, but nobody has to see or hear it happen.</summary>
    public bool IsCatchingUp
    {
        get => isCatchingUp;
        private set => isCatchingUp = Sounds.IsQuiet = Popups.IsQuiet = value;
    }

    /// <summary>Whether what comes now happened while the player was away for long.</summary>
    public bool IsLongPast => IsCatchingUp && Game.Current.Real.Time - awaySince > ShortBreak;

    /// <summary>Whether something that has happened still has to be told.</summary>
    public bool IsBehind => IsCatchingUp || _realtimeServerPortal.Waiting > 0;

    public async void ConnectToRTSession(string accessToken, string hostUrl)
    {
        try
        {
            await _realtimeServerPortal.Connect(accessToken, hostUrl, _hubManager, Setting);
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
        }
    }

    /// <param name="isEndGame">The reward is still waited for, for some seconds.</param>
    public async void DisconnectFromMultiplayerSession(bool isEndGame)
    {
        try
        {
            await _realtimeServerPortal.Disconnect(isEndGame);
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
        }
    }

    public void OnRealtimeBeginConnect() => _ingameDataAdmin.realtimeConnectionState = InGameDataAdmin.RealtimeConnectionState.ConnectIntentBegin;

    public void OnRealtimeConnected()
    {
        _ingameDataAdmin.realtimeConnectionState = InGameDataAdmin.RealtimeConnectionState.ConnectIntentCompleted;
        this.PostEvent(new ShowLoadingSignal(true));
        IsCatchingUp = true;
        _realtimeServerPortal.StartRecoverPacketProcessAfterConnectionFirstEstablish();
        _ingameEventManager.OnConnectedRealtime();
    }

    public void OnRealtimeReconnecting()
    {
        // a line that breaks again before all was told has been down since the first time
        if (!IsCatchingUp && _ingameDataAdmin.realtimeConnectionState != InGameDataAdmin.RealtimeConnectionState.Reconnecting)
            awaySince = Game.Current.Real.Time;
        _ingameDataAdmin.realtimeConnectionState = InGameDataAdmin.RealtimeConnectionState.Reconnecting;
        ShowReconnectLoadingDelay(_realtimeServerPortal.HasFallenSilent ? AfterSilence : Setting.gameplay.delayBeforeShowReconnectPanelInSecond);
    }

    public void OnRealtimeReconnected()
    {
        _ingameDataAdmin.realtimeConnectionState = InGameDataAdmin.RealtimeConnectionState.Reconnected;
        IsCatchingUp = true;
        _realtimeServerPortal.StartRecoverPacketProcessAfterReconnected();
    }

    public void OnRecoverPacketProcessCompleted()
    {
        _coShowReconnect?.Stop();
        Start(async routine =>
        {
            // the seats take notice of the last packets a frame later
            await routine.NextFrame();
            await routine.NextFrame();
            IsCatchingUp = false;
            HideReconnectLoading();
            OnCaughtUp?.Invoke();

            // what was missed tells how long a stage lasts, not how much of it is left
            if (_ingameDataAdmin.gameStage != TimeSystem.Stage.Waiting)
                ClientPingRequest();
        });
    }

    public void OnRealtimeConnectError(string error)
    {
        _ingameDataAdmin.realtimeConnectionState = InGameDataAdmin.RealtimeConnectionState.ConnectionError;
        IsCatchingUp = false;
        HideReconnectLoading();
        ShowPopupErrorConfirmAndCloseConnection(VillageTrouble.TellLost("CHECK_YOUR_CONNECTION"), error, false);
    }

    public void OnRealtimeConnectionClosing()
    {
        _ingameDataAdmin.realtimeConnectionState = InGameDataAdmin.RealtimeConnectionState.DisconnectIntentBegin;
    }

    public void OnRealtimeConnectionClosed(string? error)
    {
        var meant = _ingameDataAdmin.realtimeConnectionState is InGameDataAdmin.RealtimeConnectionState.DisconnectIntentBegin or InGameDataAdmin.RealtimeConnectionState.DisconnectIntentCompleted;
        _ingameDataAdmin.realtimeConnectionState = InGameDataAdmin.RealtimeConnectionState.DisconnectIntentCompleted;
        IsCatchingUp = false;
        HideReconnectLoading();
        if (!string.IsNullOrEmpty(error))
            Popups.ShowPopupGenericError("HUB_NULL", error);
        else if (!meant && _ingameDataAdmin.gameStage != TimeSystem.Stage.End)
            ShowPopupErrorConfirmAndCloseConnection(VillageTrouble.TellLost("CHECK_YOUR_CONNECTION"), "", false);
    }

    public void ShowPopupErrorConfirmAndCloseConnection(string description, string error, bool isRetry) =>
        GameWorld.Instance.matchExit.ShowPopupErrorConfirmAndCloseConnection(description, error, isRetry);

    // a short break of the link needs no sign
    private void ShowReconnectLoadingDelay(float seconds)
    {
        _coShowReconnect?.Stop();
        _coShowReconnect = Start(async routine =>
        {
            await routine.Seconds(seconds);
            this.PostEvent(new ShowLoadingSignal(true));
        });
    }

    private void HideReconnectLoading()
    {
        _coShowReconnect?.Stop();
        this.PostEvent(new ShowLoadingSignal(false));
    }
}

/// <summary>Shows or hides the sign that the match is catching up.</summary>
public sealed record ShowLoadingSignal(bool isActive);
