/*
 * Takes the player out of a match that still runs, after they have agreed to it or because they
 * are banned. QuitGameClicked shows the result of a finished match, or asks first and hands the
 * answer to HandleAgreeQuitGameClicked. That sends the request and goes on in Leave when it is
 * called back: tracking, quitting, a wait for link and voices, then the menu. The loading spinner
 * is kept here too, with a countdown that offers a way out when it lasts too long.
 */
namespace Duskhollow;

// The way out of a match that still runs.
public sealed partial class GameMiscController
{
    // newcomers' first matches are counted one by one
    private const int MatchesCounted = 20;
    private const int WaitStep = 100;

    // nobody has to look at a spinner for longer than this
    private const float LostSeconds = 8;

    [FromTemplate] private SceneObject panelLost = null!;
    [FromTemplate] private Button btnLeaveLost = null!;

    /// <summary>
    /// Countdown from spinner to panelLost, kept so that the next change of the spinner can stop
    /// it; null until the first spinner.
    /// </summary>
    private Routine? waitingForLink;
    private bool isLeaving;

    /// <summary>Ends the match for this player and leads them home.</summary>
    /// <param name="isSuicide">They leave alive, which has a price.</param>
    public void HandleAgreeQuitGameClicked(bool isSuicide, BackToMenuSceneReason backToMenuSceneReason)
    {
        // A ban may come while an agreed leave still waits. Without this the request and the
        // tracking would go out twice.
        if (isLeaving)
            return;
        isLeaving = true;
        if (Recorder.IsRecording)
            Recorder.StopRecord();
        UtilityUI.ShowLoadingWaiting(true);
        _pwfManager.MemberLeaveMatch();
        // Nothing in Leave runs until this request calls it back. Without an own player the seat
        // goes out as -1.
        _events.OnSendSuicidalRequest(Mine?.playerData.seatIdx ?? -1, Leave);

        async void Leave()
        {
            if (isSuicide)
                GameInstaller.Instance.GetManager<ReportWorld>().reportMessage.SuicideMessage();
            TrackingEndGameEvent(isSuicide);
            _events.EventPlayerWantToQuit();
            // Ends when link and voices are both down, or at the timeout, and the player goes on
            // either way. Only a link that is still up is logged afterwards.
            await TaskTool.WaitUntil(IsGone, Setting.technicalSetting.vivoxDisconnectAllChannelTimeOut, WaitStep);
            if (!World.realTimeManagerPortal.IsHubServiceTerminated)
                Log.Error(TAG, "OnHandleAgreeQuitGameClicked: HAS REWARD BUT REAL TIME IS NOT DISCONNECTED. FIND OUT WHY !!!");
            UtilityUI.ShowLoadingWaiting(false);
            if (backToMenuSceneReason == BackToMenuSceneReason.OnUserGotBanned)
                GoHome();
            else
                EndMatchAdvert.Show(GoHome);
        }

        static bool IsGone() =>
            World.realTimeManagerPortal.IsHubServiceTerminated && GameInstaller.Instance.GetManager<VoiceServiceManager>().GetServiceStatus() == LoginStatus.LoggedOut;
    }

    /// <summary>
    /// Passes true without looking whether the player lives, so a ban is tracked as "QuitAlive".
    /// </summary>
    public void HandleUserGotBanned() => HandleAgreeQuitGameClicked(true, BackToMenuSceneReason.OnUserGotBanned);

    private void OnShowLoading(ShowLoadingSignal signal)
    {
        // A repeated signal must not restart the countdown: shown at 0 s and signalled again at 5
        // s, the panel still comes at 8 s.
        if (signal.isActive == _goGameplayLoading.ActiveSelf)
            return;
        _goGameplayLoading.SetActive(signal.isActive);
        panelLost.SetActive(false);
        // Otherwise the countdown of a spinner that has gone would still open the panel.
        waitingForLink?.Stop();
        if (signal.isActive)
            waitingForLink = Start(async routine =>
            {
                await routine.RealSeconds(LostSeconds);
                panelLost.SetActive(true);
            });
    }

    /// <summary>
    /// Last step with or without the advert. The menu gets OnPlayerQuitGame both times; the
    /// caller's reason only decides about the advert.
    /// </summary>
    private static void GoHome()
    {
        DataManager.SetString(SaveTag.MatchIdLast, "");
        GameInstaller.Instance.GetManager<VlmMatchmaking>().BackToMenuScene(BackToMenuSceneReason.OnPlayerQuitGame, true);
    }

    private void QuitGameClicked()
    {
        OnSettingClicked();
        if (_ingame.gameStage == TimeSystem.Stage.End)
        {
            if (_pwfManager.IsPWF)
            {
                TrackingService.LogEvent(TrackingEventName.PWF_BTN_PLAY_AGAIN);
                _pwfManager.MemberLeaveMatch();
            }

            if (_tracking.IsShouldTrack)
                _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_SCREEN_END_MATCH, _dataAdmin.playerData.TotalMatch + 1);
            World.gameOverController.InvokeViewGameOver();
            return;
        }

        // whoever only watches leaves nobody alone
        var isSuicide = Mine is { isDead: false } && GameManager.battleType != BattleType.Custom && !_pwfManager.IsFriend();
        // Case counts, and "Rank" may stand anywhere in the mode. It only changes the text for
        // those who leave alive.
        var ranked = _ingame.matchingData.mode.Contains("Rank", StringComparison.Ordinal);
        var (title, text) = !isSuicide ? ("QUIT", "QUIT_GAME_DES") : ("COMMIT_SUICIDE", ranked ? "COMMIT_SUICIDE_DES" : "COMMIT_SUICIDE_DES_NORMAL");
        _popupManager.ShowPopup<ConfirmPopup>(UtilityUI.canvasOverlayTf!).InitData(
            true, Utilities.GetLocalize(title), Utilities.GetLocalize(text), () => HandleAgreeQuitGameClicked(isSuicide, BackToMenuSceneReason.OnPlayerQuitGame), isCenterAlign: true);
    }

    private void TrackingEndGameEvent(bool isSuicide)
    {
        var player = _dataAdmin.playerData;
        if (_tracking.IsShouldTrack)
        {
            // With a TotalMatch of 0 the events carry number 1.
            var number = player.TotalMatch + 1;
            if (isSuicide)
            {
                _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_ALIVE_BTN_AGREE_QUIT_MATCH, number);
                _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_SUICIDE_MATCH.Replace("{FACTION}", TrackingEventName.GetGangAsString(Mine?.playerData.gangNow ?? GangCode.Unknown)), number);
                // Nights count from zero, so 0 is the first one; TrackEndOfMatch adds 1 for the
                // same reason.
                if (_ingame.numberNight == 0)
                    _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_SUICIDE_NIGHT_1, number);
            }
            else
            {
                _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_DIE_BTN_AGREE_QUIT_MATCH, number);
            }
        }

        TrackEndOfMatch(_dataAdmin, _ingame, isSuicide ? "QuitAlive" : "QuitDead");
    }

    /// <summary>Tells how a match has ended for the player.</summary>
    internal static void TrackEndOfMatch(DataAdmin dataAdmin, InGameDataAdmin ingame, string how)
    {
        const string screen = TrackingEventName.INGAME_END_EVENT;
        var battle = GameManager.battleType;
        TrackingService.LogEvent(screen,
        [
            .. TrackingService.BuildMatchScreenParameter(dataAdmin.playerData, ingame.numberNight + 1, ingame.numberDay, Utilities.GetGameCommunicationType(battle), Utilities.GetGameMode(battle)),
            new(TrackingParameterName.QUIT_GAME_TYPE, how),
        ]);
        // The count becomes part of the event's name: 20 still sends one ending in _20, 21 sends
        // only the general event above.
        if (dataAdmin.playerData.TotalMatch <= MatchesCounted)
            TrackingService.LogEvent($"{screen}_{dataAdmin.playerData.TotalMatch}");
    }
}
