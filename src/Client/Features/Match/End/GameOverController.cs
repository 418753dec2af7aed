/*
 * Leads the player from the end of a match to the reward. ShowEndgameAnimation plays the card of
 * the winners and calls back when it is gone; ShowGameOverUI then starts the routine that fills
 * the result and shows the button that opens it. From there the player can switch between result
 * and review, read the history, report or mute others, or continue. Continuing ends the match once
 * and passes through the rank panel, where it applies, to the reward. The flags isLate,
 * isContinued and _isShowWinUI carry decisions from one step to later ones.
 */
namespace Duskhollow;

/// <summary>Ends a match for the player: who has won, the result, and the way on.</summary>
public sealed partial class GameOverController : Component
{
    private const string TAG = nameof(GameOverController);
    private const float ReviewFadeSeconds = 0.5f;
    private const float ResultDelay = 2;

    // in milliseconds: whoever was away at the end has waited long enough
    private const int LateCardStay = 1000;

    private const float HistorySeconds = 10;

    // ids of players without an account of their own
    private const int LongId = 17;

    [FromTemplate] private SceneObject _goEndgameBlockMask = null!;
    [FromTemplate] private SceneObject _goReviewMatch = null!;
    [FromTemplate] private Text _txtRoleWinReviewMatch = null!;
    [FromTemplate] private Text _txtReasonReviewMatch = null!;
    [FromTemplate] private SceneObject _goGameOver = null!;
    [FromTemplate] private Text _txtResult = null!;
    [FromTemplate] private Text _txtRoleWin = null!;
    [FromTemplate] private Image _imgRoleWin = null!;
    [FromTemplate] private Text _txtReasonEndGame = null!;
    [FromTemplate] private SceneObject _goVictory = null!;
    [FromTemplate] private SceneObject _goVictoryFx = null!;
    [FromTemplate] private SceneObject _goLoss = null!;
    [FromTemplate] private SceneObject _goMic = null!;
    [FromTemplate] private Button _btnViewGameOverBtn = null!;
    [FromTemplate] private Button _btnViewGameOverBtnNoVoiceMode = null!;
    [FromTemplate] private Button _btnMuteAll = null!;
    [FromTemplate] private Button btnOwnMicrophone = null!;
    [FromTemplate] private Button _btnShowChatWhenEndgame = null!;
    [FromTemplate] private Button _btnContinue = null!;
    [FromTemplate] private Button _btnReport = null!;
    [FromTemplate] private Button _btnReviewGame = null!;
    [FromTemplate] private Button _btnReviewGameWhenRecordDisabled = null!;
    [FromTemplate] private Button _btnShowGameHistoryLog = null!;
    [FromTemplate] private Button _btnShowGameHistoryLogWhenRecordDisabled = null!;
    [FromTemplate] private Button _btnShowScreenRecordReplayPopup = null!;
    [FromTemplate] private Box _canvasGamePlay = null!;
    [FromTemplate] private RankEndGameUI _rankEndGameUI = null!;
    [FromTemplate] private HistoryChatLogController _historyChatLogController = null!;

    [Manager] private PWFManager _pwfManager = null!;
    [Manager] private TrackingNewUser _tracking = null!;
    /// <summary>
    /// Chosen in OnFirstFrame, so HasResult, InvokeViewGameOver and the result routine need that to
    /// have run.
    /// </summary>
    private Button viewButton = null!;
    /// <summary>
    /// Set after an early win of the augur has been written, so that ShowWinner doesn't write over
    /// it later.
    /// </summary>
    private bool _isShowWinUI;
    /// <summary>
    /// Lets the match be ended once, and keeps the popup that urges the player back from appearing
    /// after that.
    /// </summary>
    private bool isContinued;
    private bool isOpen = true;
    /// <summary>
    /// Found out in ShowEndgameAnimation and used again in ShowUIGameOver, which is why the
    /// animation has to come first.
    /// </summary>
    private bool isLate;
    /// <summary>
    /// Stays null until a recording has been stopped, by the result button or by itself.
    /// </summary>
    private ScreenRecordHistory.Item? _latestRecordItem;

    /// <summary>Whether the result covers the match.</summary>
    internal bool IsResultOpen => _goGameOver.ActiveSelf;

    /// <summary>Whether the card of those who have won lies over the match, or is about to.</summary>
    internal bool IsAnnouncing => _goEndgameBlockMask.ActiveSelf;

    /// <summary>Whether there is a button that opens the result.</summary>
    internal bool HasResult => viewButton.Object.Active;

    private static bool IsText => GameManager.battleType == BattleType.Text;

    private static GameWorld World => GameWorld.Instance;

    private static ScreenRecordManager Recorder => GameInstaller.Instance.GetManager<ScreenRecordManager>();

    private static InGameDataAdmin Ingame => World.inGameDataAdmin;

    private GameplayTechnicalSetting Setting => Admin.clientSettingSystemData.setting.technicalSetting.gameplay;

    /// <param name="animationCompletedCallback">Called once, whatever happens, unless the player leaves before.</param>
    public async void ShowEndgameAnimation(Action animationCompletedCallback)
    {
        // The mask goes up before the delay, so IsAnnouncing is already true while the card is
        // still to come.
        _goEndgameBlockMask.SetActive(true);
        isLate = World.realTimeManagerPortal.IsLongPast;
        PlayResult(Verdict.HasWon(Ingame.gangCodeWin, Ingame.playerControllerMine));
        // An unknown winner shares the card of no winner, "NoneGangWin"; for the augur the name is
        // "AugurGangWin".
        var key = (Ingame.gangCodeWin == GangCode.Unknown ? GangCode.None : Ingame.gangCodeWin) + "GangWin";
        // Nobody can catch what an async void method throws. A card that can't be loaded is
        // therefore logged, and the match goes on to its result.
        try
        {
            if (!isLate)
                await Game.Current.Main.Delay(TimeSpan.FromMilliseconds(Setting.delayBeforeShowEndgameAnimationInMs));

            // the card would come home with whoever is just leaving
            if (!this.Exists() || Ingame.isQuitting)
                return;
            var card = Assets.LoadSceneObject(key, UtilityUI.canvasOverlayTf!, isAnimationScale: false);
            // Someone who comes late sees the card for one second, after no delay at all; the
            // others get both times from the settings.
            card.Get<EndgameResultController>()!.PlayAnimation(isLate ? LateCardStay : Setting.delayAfterShowEndgameAnimationInMs, Finish);
        }
        catch (Exception error)
        {
            Log.Error(TAG, $"ShowEndgameAnimation: {key}: {error.Message}");
            Finish();
        }

        void Finish()
        {
            // The card can close after this component is gone, and then there is nothing left to
            // continue.
            if (!this.Exists())
                return;
            _goEndgameBlockMask.SetActive(false);
            animationCompletedCallback();
        }
    }

    // the card belongs to the gang that has won, the music to the player
    private static void PlayResult(bool won)
    {
        var sounds = Sounds;
        sounds.PlaySound(won ? "win" : "loss");
        sounds.PlayBgMusic(won ? "end_win" : "end_loss");
    }

    public void ShowGameOverUI() => Start(ShowUIGameOver);

    /// <summary>The augur has won before the match is over.</summary>
    public void CheckShowEndGameWithLocalize()
    {
        if (Ingame.gangCodeWin != GangCode.Augur)
            return;
        // The flag has to follow this call, since ShowWinner returns at once for the augur when it
        // is set.
        ShowWinner(GangCode.Augur);
        _isShowWinUI = true;
    }

    /// <summary>Presses the button that opens the result.</summary>
    public void InvokeViewGameOver() => viewButton.Click();

    protected override void OnCreate()
    {
        // Both are hidden because the choice between them is made only in OnFirstFrame. The chosen
        // one appears with the result.
        _btnViewGameOverBtn.Object.SetActive(false);
        _btnViewGameOverBtnNoVoiceMode.Object.SetActive(false);
        this.RegisterListener<ScreenRecordStopAutomaticallySignal>(OnRecordStopped);
        this.RegisterListener<AppPauseSignal>(_ =>
        {
            // a pause closes the microphone, and nobody should talk to himself afterwards
            if (btnOwnMicrophone.Object.ActiveSelf)
                OpenMicrophone(false);
        });
    }

    protected override void OnFirstFrame()
    {
        viewButton = IsText ? _btnViewGameOverBtnNoVoiceMode : _btnViewGameOverBtn;
        viewButton.Clicked += ViewGameOverClicked;
        _btnContinue.Clicked += ContinueEndGameClicked;
        Game.Current.Keyboard.ListenForBack(_btnContinue);
        _btnReport.Clicked += BtnReport_OnClicked;
        btnAllPlayers.Clicked += ShowEverybody;
        _btnMuteAll.Clicked += MuteAllClicked;
        btnOwnMicrophone.Clicked += () => OpenMicrophone(!isOpen);
        // The own microphone button stays out of use until everybody may talk. Its first tap
        // closes the microphone, since isOpen starts as true.
        World.gameVoiceController.OnEverybodyTalks += () =>
        {
            btnOwnMicrophone.Object.SetActive(true);
            Notices.Show("EVERYBODY_TALKS", 5);
        };
        _btnShowChatWhenEndgame.Clicked += _historyChatLogController.ShowFullChatLog;
        // A missing configuration counts as recording switched off.
        var records = GlobalData.Get<ScreenRecordConfig>()?.isFeatureEnable == true;
        Pair(_btnReviewGame, _btnReviewGameWhenRecordDisabled, records, ReviewMatchClicked);
        // The history may not be there yet, so the tap starts a routine that waits for it.
        Pair(_btnShowGameHistoryLog, _btnShowGameHistoryLogWhenRecordDisabled, records, () => Start(routine => Waiting.For(WaitForHistory(routine))));
        _btnShowScreenRecordReplayPopup.Object.SetActive(records);
        _btnShowScreenRecordReplayPopup.Clicked += BtnShowScreenRecordReplayPopup_Clicked;
    }

    /// <summary>
    /// The template has two buttons for the same action, one for each layout. Both get the handler,
    /// and exactly one of them is shown.
    /// </summary>
    private static void Pair(Button withRecords, Button without, bool records, Action clicked)
    {
        withRecords.Object.SetActive(records);
        without.Object.SetActive(!records);
        withRecords.Clicked += clicked;
        without.Clicked += clicked;
    }

    private async Task ShowUIGameOver(Routine routine)
    {
        var won = Verdict.HasWon(Ingame.gangCodeWin, Ingame.playerControllerMine);
        Track(won);
        // This has to stand before ShowWinner, which replaces it with the word for a draw when no
        // gang has won.
        _txtResult.Value = Utilities.GetLocalize(won ? "VICTORY" : "LOSS");
        ShowWinner(Ingame.gangCodeWin);
        // Reads the texts that ShowWinner has just written, so it can't go before it.
        TellVerdict();
        ShowTeam();
        _goMic.SetActive(false);
        // Whoever comes late gets the button at once instead of after two seconds.
        if (!isLate)
            await routine.Seconds(ResultDelay);
        viewButton.Object.SetActive(true);
        // A text match has neither the review panel nor these voice and chat buttons; its review
        // opens the chat log instead.
        if (!IsText)
        {
            Utilities.FadeInPanel(_goReviewMatch, ReviewFadeSeconds);
            _btnMuteAll.Object.SetActive(true);
            _btnShowChatWhenEndgame.Object.SetActive(true);
        }

        _goVictoryFx.SetActive(won);
        _goVictory.SetActive(won);
        _goLoss.SetActive(!won);
        _txtResult.SetState("lost", !won);
        if (Ingame.LsDeadSentGiftData.Count > 0)
            ShowGifts();
        // Counts down from 2 with each finished match until the player has rated: the first one
        // stores 1, the second 0, and it goes on below zero.
        if (!DataManager.GetBool(Constant.IS_RATING))
            DataManager.SetInt(Constant.COUNTDOWN_MATCH_RATING, DataManager.GetInt(Constant.COUNTDOWN_MATCH_RATING, 2) - 1);
        // The player has this long to continue. The popup that comes then leads to the same method
        // as the button.
        await routine.Seconds(Setting.delayBeforeShowForceBackToMenuPopup);
        if (!isContinued)
            Popups.ShowPopup<ForceBackToMenuPopup>(UtilityUI.canvasOverlayTf!).SetData(ContinueEndGameClicked);
    }

    private void TellVerdict()
    {
        InGameEventManager.Instance.ShowLogChatInfo?.Invoke(_txtRoleWinReviewMatch.Value, InGameLogChatType.system);
        InGameEventManager.Instance.ShowLogChatInfo?.Invoke(_txtReasonReviewMatch.Value, InGameLogChatType.system);
    }

    private void ShowGifts()
    {
        // A popup of gifts that fails is only logged, so the rating count and the way back to the
        // menu still follow.
        try
        {
            Popups.ShowPopup<DeadGiftPopup>(_canvasGamePlay).SetData(Ingame.LsDeadSentGiftData);
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
        }
    }

    private void ShowWinner(GangCode gang)
    {
        // After an early win of the augur, codes from Augur upwards leave the texts as they are,
        // while lower codes still write over them.
        if (_isShowWinUI && gang >= GangCode.Augur)
            return;
        // A gang without a reason means that nobody has won, and everything in this block belongs
        // to a draw.
        if (Verdict.ReasonOf(gang) is not { } reason)
        {
            // The history can be null or hold no draw. Then the general reason is used; otherwise
            // the values of the first such event fill the message.
            var draw = Ingame.LsHistory?.SelectMany(static stage => stage.lsStageEvent).FirstOrDefault(static happened => happened.localizeKey == "HISTORY_DRAW");
            Write(
                Utilities.GetLocalize("NO_TEAM_WIN"),
                draw is null ? "REASON_END_GAME_5"
                    : new StageEvent { localizeKey = "REASON_DRAW", dictLocalizeKeyValue = draw.dictLocalizeKeyValue }.GetLocalizeMessage());
            _txtResult.Value = Utilities.GetLocalize("DRAW");
            _imgRoleWin.Sprite = "draw";
            return;
        }

        // The name in capitals serves twice: Augur gives the text key "AUGUR" and the icon
        // "AUGUR_WIN".
        var name = gang.ToString().ToUpperInvariant();
        Write(Utilities.GetLocalizeParameter(Utilities.GetLocalize("VICTORY_OF"), Utilities.GetLocalize(name)), reason);
        _imgRoleWin.Sprite = Assets.GetIcon(name + "_WIN");
    }

    private void Write(string winner, string reason)
    {
        _txtRoleWin.Value = _txtRoleWinReviewMatch.Value = winner;
        // The review panel gets the plain reason, and so does the chat log, which is fed from it.
        // Only the result has the extra line about leaving early.
        _txtReasonEndGame.Value = _txtReasonReviewMatch.Value = Utilities.GetLocalize(reason);

        // the own side may have won without him
        if (Ingame.playerControllerMine?.playerData.winningStatus is WinningStatus.Root or WinningStatus.Suicidal)
            _txtReasonEndGame.Value += "\n" + Utilities.GetLocalize("GONE_BEFORE_END");
    }

    private void Track(bool won)
    {
        // Only these events are limited to players who are tracked as new; the end of the match
        // below is reported for everyone.
        if (_tracking.IsShouldTrack)
        {
            var number = Admin.playerData.TotalMatch + 1;
            _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_ON_END_MATCH, number);
            _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_COMPLETE_MATCH, number);
            // Somebody without a seat of their own is counted under the unknown gang.
            var gang = TrackingEventName.GetGangAsString(Ingame.playerControllerMine?.playerData.gangNow ?? GangCode.Unknown);
            _tracking.TrackNewUserRepeatEvent((won ? TrackingEventName.Z_WIN_WITH_FACTION : TrackingEventName.Z_LOSE_WITH_FACTION).Replace("{FACTION}", gang), number);
        }

        MatchExit.TrackEndOfMatch(Admin, Ingame, won ? "EndWin" : "EndLose");
    }

    private void ReviewMatchClicked()
    {
        _goGameOver.SetActive(false);
        // In a text match the panel stays hidden and the chat log opens below instead.
        _goReviewMatch.SetActive(!IsText);
        _goMic.SetActive(false);
        viewButton.Object.SetActive(true);
        if (IsText)
            World.inGameChatLogController.SetChatLogVisible(true);
    }

    private void ViewGameOverClicked()
    {
        // Opening the result ends a running recording. The item comes through a callback, so the
        // replay button may find nothing until it has been called.
        if (Recorder.IsRecording)
            Recorder.StopRecord(item => _latestRecordItem = item);
        // Undoes what ReviewMatchClicked has shown in a text match: the button goes away and the
        // chat log closes.
        if (IsText)
        {
            viewButton.Object.SetActive(false);
            World.inGameChatLogController.SetChatLogVisible(false);
        }

        _goGameOver.SetActive(true);
        _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_SCREEN_RESULT_MATCH, Admin.playerData.TotalMatch + 1);
    }

    private void ContinueEndGameClicked()
    {
        // The button, the back key and the popup all lead here, and only the first may end the
        // match.
        if (isContinued)
            return;
        isContinued = true;
        _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_BTN_CONTINUE_END, Admin.playerData.TotalMatch + 1);
        World.matchExit.End(true);
        DataManager.SetString(SaveTag.MatchIdLast, "");
        ShowPanelReward();
    }

    private void ShowPanelReward()
    {
        _goGameOver.SetActive(false);
        if (_pwfManager.IsPWF)
            _pwfManager.DestroyPWFInGame();
        // The rank panel comes first only in a ranked match, while the season still runs and not
        // among friends. It gets the reward as its callback, so the return below keeps the reward
        // from opening twice.
        if (GameManager.battleType == BattleType.Rank && Utilities.GetServerDateTime() <= Admin.playerRank.season_data.end_time && !_pwfManager.IsFriend())
        {
            _rankEndGameUI.Object.SetActive(true);
            _rankEndGameUI.SetUp(ShowClaimRewardPopup);
            return;
        }

        ShowClaimRewardPopup();
    }

    private void ShowClaimRewardPopup()
    {
        // Without the reward popup the player would have no way on from here, so a failure leads
        // straight back to the menu.
        try
        {
            Popups.ShowPopup<ClaimReward>(Constant.PATH_CLAIM_REWARD_POPUP, _canvasGamePlay);
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
            GameInstaller.Instance.GetManager<VlmMatchmaking>().BackToMenuScene(BackToMenuSceneReason.OnGameFinished, true);
        }
    }

    // nobody has to be heard who doesn't know it
    private void OpenMicrophone(bool open)
    {
        // The flag, the icon and the voice change together here; the button computes its next
        // state from the flag alone.
        isOpen = open;
        btnOwnMicrophone.Icon = open ? "g_mic" : "mic_off";
        if (open)
            World.gameVoiceController.EnableVoice();
        else
            World.gameVoiceController.DisableMic();
    }

    private void MuteAllClicked()
    {
        // Empty seats are dropped. An id of 17 or more characters that starts with X is passed
        // over, while a shorter one with X is muted. The length is tested first, so an empty id is
        // never indexed.
        foreach (var id in Ingame.lsPlayerController.Select(static seat => seat?.playerData.id).OfType<string>())
            if (id.Length < LongId || id[0] != 'X')
                World.gameVoiceController.MuteParticipant(id, true, null, null);
        // Muting works once; the button isn't enabled again here.
        _btnMuteAll.Interactable = false;
        Notices.Show("ALL_MUTED");
    }

    private void BtnReport_OnClicked()
    {
        // In such a match only the owner gets the report popup; any other player gets a notice.
        if (_pwfManager.IsPWF && _pwfManager.GetOwnerId() != Admin.playerData.playerId)
        {
            Popups.ShowPopupGenericConfirm(Utilities.GetLocalize("PWF_MEMBER_REPORT"), null, "NOTICE");
            return;
        }

        World.reportPlayerPopup.Object.SetActive(true);
        World.reportPlayerPopup.SetData(Ingame.matchingData.lsParticipants);
    }

    private void OnRecordStopped(ScreenRecordStopAutomaticallySignal signal) => _latestRecordItem = signal.recordHistoryItem;

    private void BtnShowScreenRecordReplayPopup_Clicked()
    {
        if (_latestRecordItem is null)
        {
            // The notice depends on the setting: with automatic recording on, a missing item
            // counts as an error, otherwise the player learns that it is off.
            var text = ScreenRecordSetting.LoadFromPlayerPref().isEnableAutoRecording ? "SCREEN_RECORD_UNEXPECTED_ERROR" : "AUTO_SCREEN_RECORD_NOT_ENABLED";
            Notices.Show(text);
            return;
        }

        Popups.ShowPopup<ScreenRecordHistoryItemReplayPopup>(UtilityUI.canvasOverlayTf!).SetData(_latestRecordItem, null);
    }

    private async Task WaitForHistory(Routine routine)
    {
        TrackingService.LogEvent(Constant.btn_history_end_game);
        // The limit is ten seconds of real time from the tap.
        var end = Game.Current.Real.Time + HistorySeconds;
        await routine.Until(() => Ingame.LsHistory is not null || Game.Current.Real.Time > end);
        // The history is looked at again after the wait, so one that arrives just at the limit is
        // still shown. Only without it does the error appear.
        if (Ingame.LsHistory is { } history)
            Popups.ShowPopup<HistoryInGamePopup>(UtilityUI.canvasOverlayTf!).SetData(history, Ingame.NameOfSeat);
        else
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOWN"));
    }
}
