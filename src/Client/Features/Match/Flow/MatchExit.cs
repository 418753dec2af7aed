namespace Duskhollow;

/// <summary>The way out of a match. Whatever the reason, <see cref="End"/> is where all ends that belongs to it.</summary>
public sealed class MatchExit : Component
{
    private const string TAG = nameof(MatchExit);
    // newcomers' first matches are counted one by one
    private const int MatchesCounted = 20;
    private const int WaitStep = 100;

    private const float SecondsToFollow = 3;

    // nobody has to look at a spinner for longer than this
    private const float LostSeconds = 8;

    /// <summary>The server needs a moment to tell the others that somebody has given up.</summary>
    private static readonly TimeSpan farewell = TimeSpan.FromMilliseconds(500);

    [FromTemplate] private SceneObject _goGameplayLoading = null!;
    [FromTemplate] private SceneObject panelLost = null!;
    [FromTemplate] private Button btnLeaveLost = null!;
    [Manager] private PWFManager _pwfManager = null!;
    [Manager] private ScreenRecordManager recorder = null!;
    [Manager] private TrackingNewUser _tracking = null!;
    [Manager] private VlmMatchmaking _vlmMatchmaking = null!;
    [Manager] private VoiceServiceManager voices = null!;

    private Routine? waitingForLink;
    private ConfirmPopup? question;
    private ConfirmPopup? errorPopup;
    private Stakes asked;
    private bool isLeaving;

    /// <summary>What the player would give up, and so what the question says.</summary>
    private enum Stakes
    {
        /// <summary>The match is over: there is only a result to see.</summary>
        Nothing,

        /// <summary>The dead may go, and so may those who only watch or play by their own rules.</summary>
        Little,

        Life,
    }

    /// <summary>Whether the player is just being told that the match can't go on.</summary>
    public bool IsTellingEnd => errorPopup.Exists();

    private static GameWorld World => GameWorld.Instance;

    private static InGameDataAdmin Ingame => World.inGameDataAdmin;

    private TechnicalSetting Setting => Admin.clientSettingSystemData.setting.technicalSetting;

    private bool IsGone => World.realTimeManagerPortal.IsHubServiceTerminated && voices.GetServiceStatus() == LoginStatus.LoggedOut;

    private Stakes AtStake =>
        Ingame.gameStage == TimeSystem.Stage.End ? Stakes.Nothing
        : Ingame.playerControllerMine is { isDead: false } && GameManager.battleType != BattleType.Custom && !_pwfManager.IsFriend() ? Stakes.Life
        : Stakes.Little;

    /// <summary>The player wants to go: asks whether they mean it, or shows the result when there is one.</summary>
    public void QuitGameClicked()
    {
        asked = AtStake;
        if (asked == Stakes.Nothing)
        {
            if (_pwfManager.IsPWF)
            {
                TrackingService.LogEvent(TrackingEventName.PWF_BTN_PLAY_AGAIN);
                _pwfManager.MemberLeaveMatch();
            }

            if (_tracking.IsShouldTrack)
                _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_SCREEN_END_MATCH, Admin.playerData.TotalMatch + 1);
            World.gameOverController.InvokeViewGameOver();
            return;
        }

        var ranked = Ingame.matchingData.mode.Contains("Rank", StringComparison.Ordinal);
        var isSentAway = Ingame.playerControllerMine?.playerData.winningStatus == WinningStatus.Root;
        var (title, text) = asked == Stakes.Little
            ? ("QUIT", _pwfManager.IsFriend() ? "QUIT_WATCHING" : isSentAway ? "QUIT_GAME_SENT_AWAY" : "QUIT_GAME_DES")
            : ("COMMIT_SUICIDE", ranked ? "COMMIT_SUICIDE_DES" : "COMMIT_SUICIDE_DES_NORMAL");
        var price = Utilities.GetLocalize(text);
        if (_pwfManager.IsWatched)
            price += "\n" + Utilities.GetLocalize("QUIT_WATCHED");
        question = Popups.ShowPopup<ConfirmPopup>(UtilityUI.canvasOverlayTf!);
        question.InitData(
            true, Utilities.GetLocalize(title), price, () => HandleAgreeQuitGameClicked(asked == Stakes.Life, BackToMenuSceneReason.OnPlayerQuitGame), isCenterAlign: true);
    }

    /// <summary>Leaves a match that still runs.</summary>
    /// <param name="isSuicide">The player leaves alive, which has a price.</param>
    public async void HandleAgreeQuitGameClicked(bool isSuicide, BackToMenuSceneReason reason)
    {
        if (isLeaving)
            return;
        isLeaving = true;
        _vlmMatchmaking.NoteLeft(Ingame.matchingData.matchId);

        // whatever fails here, the player gets out
        await Waiting.During(TAG, async () =>
        {
            _pwfManager.MemberLeaveMatch();
            InGameEventManager.Instance.GiveUp();

            // when the link is down, the service learns it by the other way
            if (!Ingame.IsRealtimeConnectionEstablished())
                _vlmMatchmaking.CancelReconnectMatch(null).Forget();
            await Game.Current.Main.Delay(farewell);
            if (isSuicide)
                GameInstaller.Instance.GetManager<ReportWorld>().reportMessage.SuicideMessage();
            TrackingEndGameEvent(isSuicide);
            End(false);
            await TaskTool.WaitUntil(() => IsGone, Setting.vivoxDisconnectAllChannelTimeOut, WaitStep);
            if (!World.realTimeManagerPortal.IsHubServiceTerminated)
                Log.Error(TAG, "OnHandleAgreeQuitGameClicked: HAS REWARD BUT REAL TIME IS NOT DISCONNECTED. FIND OUT WHY !!!");
        });
        if (reason == BackToMenuSceneReason.OnUserGotBanned)
            GoHome();
        else
            EndMatchAdvert.Show(GoHome);
    }

    /// <summary>Whoever is banned leaves the match at once.</summary>
    public void HandleUserGotBanned() => HandleAgreeQuitGameClicked(true, BackToMenuSceneReason.OnUserGotBanned);

    /// <summary>Tells the player that the match can't go on. The only way from there leads to the menu.</summary>
    /// <param name="shouldCheckAndShowPopupReconnectInHome">The menu offers the match again.</param>
    public void ShowPopupErrorConfirmAndCloseConnection(string description, string error, bool shouldCheckAndShowPopupReconnectInHome)
    {
        // several things may find out at once that the link is lost
        if (IsTellingEnd)
            return;

        // nobody needs its voices any more
        PopupManager.StopTelling(Utilities.GetLocalize("FAILED_TO_CONNECT_VIVOX_1"));
        var reason = shouldCheckAndShowPopupReconnectInHome ? BackToMenuSceneReason.OnConnectToRTSessionTimeOut : BackToMenuSceneReason.OnGameFinished;
        errorPopup = Popups.ShowPopup<ConfirmPopup>(UtilityUI.canvasOverlayTf!);
        errorPopup.InitData(
            false, Utilities.GetLocalize("NOTICE"), description, () => WaitGameConnectionCleanUpAndBackToHome(reason),
            titleYes: "OK", isHideCloseBtn: true, isAllowTapOutBtn: false, contentError: error);
        OnShowLoading(new ShowLoadingSignal(false));
    }

    /// <summary>Goes to the menu from a match that can't go on.</summary>
    public async void WaitGameConnectionCleanUpAndBackToHome(BackToMenuSceneReason reason)
    {
        if (isLeaving || !Screens.IsSceneGame())
            return;
        isLeaving = true;
        await Waiting.During(TAG, async () =>
        {
            End(false);
            await TaskTool.WaitUntil(() => IsGone, Setting.timeoutWaitGameResult * 1000);
        });
        _vlmMatchmaking.BackToMenuScene(reason, true);
    }

    /// <summary>The party plays again while the player still reads the result: he goes after it, over the room.</summary>
    public void FollowParty()
    {
        Notices.Show("PARTY_GOES_ON", SecondsToFollow);
        Later(() =>
        {
            if (!_pwfManager.HasWaitingMatch)
                return;
            TakeRewards();
            WaitGameConnectionCleanUpAndBackToHome(BackToMenuSceneReason.OnGameFinished);
        }, SecondsToFollow);
    }

    // they are the player's, whether the screen with them was read or not
    private async void TakeRewards()
    {
        var gold = Screens.GetMatchResult(Admin.currentMatchId)?.gold ?? 0;
        try
        {
            await Playfab.PlayerService.LoadDataAdmin();
            Admin.playerData.goldBattleToday.received += gold;
        }
        catch (InvalidOperationException error)
        {
            Log.Warning(TAG, error.Message);
        }
    }

    /// <summary>Ends what belongs to the match: its dialogs, the recording, the microphone, the voices and the link. Whoever has asked for it waits for the last two.</summary>
    /// <param name="isEndGame">The reward is still waited for, for some seconds.</param>
    public void End(bool isEndGame)
    {
        if (Ingame.isQuitting)
            return;
        Ingame.isQuitting = true;
        foreach (var popup in UtilityUI.canvasOverlayTf!.Object.FindAll<ConfirmPopup>())
            popup.Hide();
        if (recorder.IsRecording)
            recorder.StopRecord();
        World.singleMicroViewController.LeaveMic();
        Notices.Hide("EVERYBODY_TALKS");
        if (!World.realTimeManagerPortal.IsHubServiceTerminated)
            World.realTimeManagerPortal.DisconnectFromMultiplayerSession(isEndGame);
        World.gameVoiceController.Leave();
    }

    protected override void OnCreate() => this.RegisterListener<ShowLoadingSignal>(OnShowLoading);

    protected override void OnFirstFrame() => btnLeaveLost.Clicked += () => WaitGameConnectionCleanUpAndBackToHome(BackToMenuSceneReason.OnConnectToRTSessionTimeOut);

    protected override void Tick()
    {
        if (_goGameplayLoading.ActiveSelf && Ingame.gameStage == TimeSystem.Stage.End)
            OnShowLoading(new ShowLoadingSignal(false));

        // the match goes on behind the question
        if (question.Exists() && AtStake != asked)
            question.Hide();
    }

    private void OnShowLoading(ShowLoadingSignal signal)
    {
        // nobody waits any more for a match that is over, or can't go on
        var isActive = signal.isActive && Ingame.gameStage != TimeSystem.Stage.End && !Ingame.isQuitting && !IsTellingEnd;
        if (isActive == _goGameplayLoading.ActiveSelf)
            return;
        _goGameplayLoading.SetActive(isActive);
        panelLost.SetActive(false);
        waitingForLink?.Stop();
        if (isActive)
            waitingForLink = Start(async routine =>
            {
                await routine.RealSeconds(LostSeconds);
                panelLost.SetActive(true);
            });
    }

    private void GoHome()
    {
        DataManager.SetString(SaveTag.MatchIdLast, "");
        _vlmMatchmaking.BackToMenuScene(BackToMenuSceneReason.OnPlayerQuitGame, true);
    }

    private void TrackingEndGameEvent(bool isSuicide)
    {
        var player = Admin.playerData;
        if (_tracking.IsShouldTrack)
        {
            var number = player.TotalMatch + 1;
            if (isSuicide)
            {
                _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_ALIVE_BTN_AGREE_QUIT_MATCH, number);
                _tracking.TrackNewUserRepeatEvent(
                    TrackingEventName.Z_SUICIDE_MATCH.Replace(
                        "{FACTION}", TrackingEventName.GetGangAsString(Ingame.playerControllerMine?.playerData.gangNow ?? GangCode.Unknown)),
                    number);
                if (Ingame.numberNight == 0)
                    _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_SUICIDE_NIGHT_1, number);
            }
            else
            {
                _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_DIE_BTN_AGREE_QUIT_MATCH, number);
            }
        }

        TrackEndOfMatch(Admin, Ingame, isSuicide ? "QuitAlive" : "QuitDead");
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
        if (dataAdmin.playerData.TotalMatch <= MatchesCounted)
            TrackingService.LogEvent($"{screen}_{dataAdmin.playerData.TotalMatch}");
    }
}
