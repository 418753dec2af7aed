namespace Duskhollow;

// What has to be right before a search begins, and its beginning.
public sealed partial class ChooseGameModePopup
{
    /// <param name="onAnyLine">The player knows that the network is slow.</param>
    private async void OnPlayClicked(BattleType type, bool onAnyLine = false)
    {
        if (_isStartingGame)
        {
            Log.Warning(TAG, "User Try To Start 2 Match at once");
            return;
        }

        if (!IsModeOpen(type) || !HasRoomToRecord(type) || (!onAnyLine && !await IsLineGood(type)))
            return;
        _isStartingGame = true;
        try
        {
            await Waiting.For(Play(type));
        }
        finally
        {
            _isStartingGame = false;
        }
    }

    private async Task Play(BattleType type)
    {
        Playfab.PlayerService.UpdateUserOnlineLastTime();
        GameManager.battleType = type;
        if (type != BattleType.Text)
            await TryRequestPermissionForVoiceMode();
        GameManager.IsSeniorMode = type == BattleType.Rank && toggleSenior.Chosen;
        switch (type)
        {
            case BattleType.Rank:
                OnPlayRankMode();
                break;
            case BattleType.Normal or BattleType.Text:
                DataManager.SetString(SaveTag.LastQuickMatch, type.ToString());
                ScreenTracking.FindMatch();
                this.PostEvent(new SearchMatchSignal(type, false));
                break;
            case BattleType.Friend:
                await OnPlayWithFriend();
                break;
            case BattleType.Custom:
                OnPlayCustomMode();
                break;
        }

        // a room has closed it already
        if (!IsClosing)
            Hide();
    }

    private bool IsModeOpen(BattleType type)
    {
        var isPlayable = Screens.IsGameModePlayable(type);
        if (isPlayable && !Screens.IsGameModeInMaintainance(type))
            return true;
        Popups.ShowPopupGenericInfo(Utilities.GetLocalize(type + (isPlayable ? "_MODE_MAINTENANCE" : "_MODE_BLOCKED")));
        return false;
    }

    /// <summary>Whether the match can be recorded, if the player wants that; else he may play without it.</summary>
    private bool HasRoomToRecord(BattleType type)
    {
        var recorder = GameInstaller.Instance.GetManager<ScreenRecordManager>();
        var setting = ScreenRecordSetting.LoadFromPlayerPref();
        if (!recorder.IsFeatureEnable() || !setting.isEnableAutoRecording || recorder.HasRoomForMatch())
            return true;
        Popups.ShowPopupGenericConfirm(Utilities.GetLocalize("NOT_ENOUGH_STORAGE_SPACE"), () =>
        {
            setting.isEnableAutoRecording = false;
            setting.SaveToPlayerPref();
            OnPlayClicked(type);
        }, "NOTICE");
        return false;
    }

    /// <summary>Whether the network is quick enough for a match; else he may try all the same.</summary>
    private async Task<bool> IsLineGood(BattleType type)
    {
        var setting = _clientSetting.technicalSetting.networkLatencySetting;
        if (!setting.isEnableVerifyNetworkLatency)
            return true;
        var latency = await Waiting.For(NetworkConnectionHelper.SendPing(setting.pingHost, setting.pingServerTimeoutInSeconds));
        if (latency < setting.badLatency)
            return true;
        Popups.ShowPopupGenericConfirm(Utilities.GetLocalize("WEAK_INTERNET"), () => OnPlayClicked(type, onAnyLine: true), "NOTICE");
        return false;
    }

    /// <summary>Whoever has no microphone can still listen and write, and is told so once.</summary>
    internal static async Task TryRequestPermissionForVoiceMode()
    {
        if (await PermissionManager.RequestPermission(PermissionManager.MicrophonePermission) == PermissionStatus.Granted || DataManager.GetBool(SaveTag.ToldOfMicrophone))
            return;
        DataManager.SetBool(SaveTag.ToldOfMicrophone, true);
        Notices.Show("WARNING_PERMISSION_DECLINED", 5);
    }
}
