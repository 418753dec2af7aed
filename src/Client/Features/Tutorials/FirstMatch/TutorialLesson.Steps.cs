/*
 * Runs the guided match as a chain of steps. NextStep looks up _step in the table below and calls
 * that method, which first writes the number of its successor into _step and then sets the scene.
 * What triggers the next call differs from step to step: a tap, a vote, a joined microphone, the
 * end of an animation or a timer. A step that waits for something other than a tap therefore has
 * to switch taps off, and a later one has to switch them on again. Effects started in one step,
 * such as focus, hand and paused microphone, are ended by a later one.
 */
using static Duskhollow.GamePlayer;

namespace Duskhollow;

// What happens, step by step.
public sealed partial class TutorialLesson
{
    /// <summary>
    /// These numbers are keys into Steps, not a running order. The order lies in what each method
    /// assigns to _step: 2, 205, 3, 4, 505, 6 and so on.
    /// </summary>
    private const int UP_COMING_ROLE_NEXT_MATCH_STEP = 4;
    private const int START_ROLL_RANDOM_STEP = 6;
    private const int START_BASIC_TUTORIAL_STEP = 8;
    private const int INTRODUCE_USE_MICRO_IN_GAME_STEP = 12;
    private const int BASIC_MICRO_TUTORIAL_STEP = 14;
    private const int END_BASIC_TUTORIAL_STEP = 18;
    private const int MICRO_DEBATE_TUTORIAL_STEP = 19;
    private const int START_DEBATE_TUTORIAL_STEP = 20;
    private const int ZAZOVUDA_INSIST_HE_IS_THE_REAL_SEER_STEP = 21;
    private const int ZAZOVUDA_NUMBER6_CALL_EVERYONE_TO_VOTE_NUMBER1_STEP = 24;
    private const int REAL_SEER_INSIST_HE_IS_THE_REAL_SEER_STEP = 25;
    private const int START_VOTING_SEER = 26;
    private const int CONGRATULATION_KILL_SEER_STEP = 27;
    private const int ENCOURAGE_TO_PLAY_QUICKMATCH_STEP = 30;
    private const int LEARN_OTHER_ROLE_STEP = 115;
    private const int PLAYER_KNOW_HOW_TO_PLAY_STEP = 201;
    private const int LET_START_TUTORIAL_STEP = 205;
    private const int PLAYER_VOTE_SEER_TO_DEATH_STEP = 265;
    private const int GET_READY_TO_ROLL_STEP = 505;

    // the way to a real match; the lesson has no such step
    private const int START_MANDATORY_TUTORIAL_STEP = 1000;

    /// <summary>
    /// Seat numbers as Seat() takes them. Microphones are counted separately, from 0, as indexes
    /// into lsMic.
    /// </summary>
    private const int Seer = 1;
    private const int Victim = 4;
    private const int Ally = 6;

    /// <summary>
    /// Builds a new table on each read, so OnCreate reads it once and keeps the result in steps. A
    /// number entered twice raises no error: the later entry silently replaces the earlier one, so
    /// a new constant must not repeat a literal key.
    /// </summary>
    private Dictionary<int, Action> Steps => new()
    {
        [1] = BeginTutorialStep,
        [2] = AskForTutorialStep,
        [PLAYER_KNOW_HOW_TO_PLAY_STEP] = OnPlayerKnowHowToPlayStep,
        [LET_START_TUTORIAL_STEP] = LetGetToTutorialStep,
        [3] = Step3,
        [UP_COMING_ROLE_NEXT_MATCH_STEP] = ShowUpComingRolesStep,
        [GET_READY_TO_ROLL_STEP] = GetReadyToRollRoleStep,
        [START_ROLL_RANDOM_STEP] = StartRollRandomRoleStep,
        [7] = Step7,
        [START_BASIC_TUTORIAL_STEP] = OnStartBasicTutorialStep,
        [9] = Step9,
        [10] = Step10,
        [LEARN_OTHER_ROLE_STEP] = LearnAboutOtherRoleStep,
        [11] = StartIntroduceMicroStep,
        [INTRODUCE_USE_MICRO_IN_GAME_STEP] = IntroduceUseMicroInGameStep,
        [13] = Step13,
        [BASIC_MICRO_TUTORIAL_STEP] = OnBasicMicroTutorialStep,
        [15] = Step15,
        [16] = Step16,
        [17] = Step17,
        [END_BASIC_TUTORIAL_STEP] = OnEndBasicTutorialStep,
        [MICRO_DEBATE_TUTORIAL_STEP] = OnMicroDebateTutorialStep,
        [START_DEBATE_TUTORIAL_STEP] = StartDebateTutorialStep,
        [ZAZOVUDA_INSIST_HE_IS_THE_REAL_SEER_STEP] = ZazovudaInsistHeIsTheRealSeerStep,
        [22] = Step22,
        [23] = Step23,
        [ZAZOVUDA_NUMBER6_CALL_EVERYONE_TO_VOTE_NUMBER1_STEP] = ZazovudaNumber6CallEveyoneToVoteNumber1Step,
        [REAL_SEER_INSIST_HE_IS_THE_REAL_SEER_STEP] = RealSeerInsistHeTheRealSeerStep,
        [START_VOTING_SEER] = OnStartVotingSeerStep,
        [PLAYER_VOTE_SEER_TO_DEATH_STEP] = OnPlayerVoteSeerToDeathStep,
        [CONGRATULATION_KILL_SEER_STEP] = OnCongratulationKillSeerStep,
        [28] = Step28,
        [ENCOURAGE_TO_PLAY_QUICKMATCH_STEP] = ShowEncourageToPlayQuickMatch,
    };

    /// <summary>
    /// Begin runs this before the guide appears and then calls NextStep itself. A replay goes on to
    /// step 2 and its question; for a newcomer Begin overwrites _step with 205, and the question is
    /// left out.
    /// </summary>
    private void BeginTutorialStep()
    {
        _step = 2;
        _zazovudaDialog.ShowPlayTutorialOption(false);
        Sounds.PlaySound(AUDIOLIST.wolf_howl);
    }

    private void AskForTutorialStep()
    {
        // This is the way for the answer "not played yet". OnClickAlreadyPlayed puts 201 into
        // _step before it calls NextStep, and so leaves the lesson.
        _step = LET_START_TUTORIAL_STEP;
        Say(TutorialLocalizer.askPlayerUsedToPlayZazovudaDialog);
        TrackEvent(TutorialTrackingEvent.ASK_QUESTION_EVENT);
        _zazovudaDialog.ShowPlayTutorialOption(true);
    }

    private void OnPlayerKnowHowToPlayStep()
    {
        // The tap enabled below finds no lesson step any more and reaches the guide.
        _step = START_MANDATORY_TUTORIAL_STEP;
        Say(TutorialLocalizer.testPlayerDialog);
        SetActiveBtnNextStep(true);
    }

    private void LetGetToTutorialStep()
    {
        _step = 3;
        TrackEvent(TutorialTrackingEvent.START_TUTORIAL_EVENT);
        Say(TutorialLocalizer.letGetToTutorialDialog);
    }

    private void Step3()
    {
        _step = UP_COMING_ROLE_NEXT_MATCH_STEP;
        imageTutorialPanel.SetActive(true);
        SetActiveBtnNextStep(true);
        Sounds.StopBgMusic();
        Say(TutorialLocalizer.introduceBasicTeamInZazovudaDialog);
    }

    private void ShowUpComingRolesStep()
    {
        _step = GET_READY_TO_ROLL_STEP;
        // Taps stay off until the popup's callback enables them, because the next step hides the
        // same panel and would otherwise cut into its appearance.
        SetActiveBtnNextStep(false);
        _panelMatchRole.Object.SetActive(true);
        TutorialEffectManager.ShowPopupFx(_panelMatchRole, 0.5f, Ease.OutElastic, () => SetActiveBtnNextStep(true));
        Say(TutorialLocalizer.introduceRoleInZazovudaDialog);
    }

    private void GetReadyToRollRoleStep()
    {
        _step = START_ROLL_RANDOM_STEP;
        // The panel is switched off only in the callback; doing it at once would leave nothing to
        // see of the hiding effect.
        TutorialEffectManager.HidePopupFx(_panelMatchRole, 0.2f, Ease.InElastic, () => _panelMatchRole.Object.SetActive(false));
        Say(TutorialLocalizer.itIsTimeToRollRole);
    }

    private void StartRollRandomRoleStep()
    {
        _step = 7;
        // From here the random role controller leads on, through the NextStep handed to it. A tap
        // in between would start step 7 early, and the controller's call would then skip a step.
        SetActiveBtnNextStep(false);
        TrackEvent(TutorialTrackingEvent.SHOW_ROLE_EVENT);
        _zazovudaDialog.HideDialogFx(null, 0.4f);
        _tutorialRandomRoleController.StartShowRandomRole(RoleCode.Zazovuda, NextStep);
        PlaceSkip(AtTheEdge);
        // The guide comes back below the card after 1.5 seconds. Say adds its own 0.4, so the text
        // starts at about 1.9 seconds.
        After(1.5f, () =>
        {
            ShowZazovudaDialog(BelowCard);
            Say(TutorialLocalizer.explainRandomRoleInGameDialog);
        });
    }

    private void Step7()
    {
        _step = START_BASIC_TUTORIAL_STEP;
        _zazovudaDialog.WolfGetExcitedFx();
        // The text starts after 0.4 seconds and runs for 1.5, which ends at 1.9; the tap allowed
        // at 2.5 comes after it.
        Say(TutorialLocalizer.congratulateZazovudaRoleDialog, 1.5f);
        WaitShowNextTapBtn(2.5f);
    }

    private void OnStartBasicTutorialStep()
    {
        _step = 9;
        _tutorialRandomRoleController.Object.SetActive(false);
        _zazovudaDialog.SetDialogPosition(UsualPlace);
        bgPanelTutorial.SetActive(true);
        objGameUI.SetActive(true);
        // in a wide window the guide now speaks beside the seats
        Box.SetState("playing");
        // The players are seated before anything below asks for a seat or changes how one looks.
        tutorialGameController.SeatEverybody();
        PlaceSkip(AboveDock);
        WaitShowNextTapBtn(2.5f);
        Say(TutorialLocalizer.introduceGameplaySceneDialog);
        TrackEvent(TutorialTrackingEvent.GAME_NIGHT_EVENT);
        _tutorialGameAbility.LoadIconButton(RoleCode.Zazovuda);
        _tutorialGameAbility.UpdateMatchState(TimeSystem.Stage.Night);
        _tutorialGameAbility.SetReady(false);
        tutorialGameController.OnNightStageUI();
        tutorialGameController.SetActiveMine();
        tutorialGameController.SetActiveRoleTeam();
        Seat(TutorialGameController.MineSeat).ShowFocusFx();
    }

    private void Step9()
    {
        _step = 10;
        Say(TutorialLocalizer.introduceZazovudaAllyDialog);
        // The focus moves from the player's seat to the ally's. Each step that lights a seat
        // relies on the next one to put it out, here and in Step10.
        Seat(TutorialGameController.MineSeat).StopFocusFx();
        Seat(Ally).ShowFocusFx();
        tutorialGameController.SetActiveTeam();
    }

    private void Step10()
    {
        _step = LEARN_OTHER_ROLE_STEP;
        // Only the role button leads on from here. Begin had disabled it, and OnClickOpenShowRole
        // recognises this moment by _step being 115.
        SetActiveBtnNextStep(false);
        Seat(Ally).StopFocusFx();
        btnShowRole.Interactable = true;
        Say(TutorialLocalizer.tutorialIntroduceOtherRoleDialog);
        _handTutorialViewer.SetHandPosition(btnShowRole);
    }

    // the first time it is a step of the lesson, later the player just reads
    private void OnClickOpenShowRole()
    {
        // Outside that one step the popup gets no callbacks, so looking up roles later can't move
        // the lesson.
        if (_step != LEARN_OTHER_ROLE_STEP)
        {
            _tutorialRolePopup.ShowPopup(null, null);
            return;
        }

        TrackEvent(TutorialTrackingEvent.VIEW_INFO_EVENT);
        // Two calls of NextStep are at work. The direct one below runs step 115 at once and leaves
        // _step at 11; the one handed to the popup runs step 11 when the popup calls it. The popup
        // opens first because step 115 points the hand at its roles.
        _tutorialRolePopup.ShowPopup(OnPickRoleSelected, NextStep);
        NextStep();
    }

    private void LearnAboutOtherRoleStep()
    {
        _step = 11;
        // The guide makes room for the popup; StartIntroduceMicroStep brings it back.
        _zazovudaDialog.HideDialogFx(null, 1);
        _handTutorialViewer.HandMoveLoopingToPosition(Box, _tutorialRolePopup.Roles);
    }

    /// <summary>
    /// Only moves the hand on to the close button. _step stays at 11, so picking a role doesn't
    /// advance the lesson.
    /// </summary>
    private void OnPickRoleSelected()
    {
        TrackEvent(TutorialTrackingEvent.CLOSE_INFO_EVENT);
        _handTutorialViewer.SetHandPosition(_tutorialRolePopup.CloseButton);
    }

    private void StartIntroduceMicroStep()
    {
        _step = INTRODUCE_USE_MICRO_IN_GAME_STEP;
        panelMic.SetActive(true);
        _handTutorialViewer.StopHandFx();
        ShowZazovudaDialog(AboveMicros);
        Say(TutorialLocalizer.introduceMicroDialog);
        _tutorialMicroFocusViewer.SetZazovudaChannelMic();
        _tutorialMicroFocusViewer.ShowChannelMic();
        TrackEvent(TutorialTrackingEvent.SHOW_VOICE_BTN_1_EVENT);
        // Taps have been off since Step10 and return here, together with the focus on the
        // microphones.
        After(0.5f, () =>
        {
            _tutorialMicroFocusViewer.ShowFocusAllThreeMicros();
            SetActiveBtnNextStep(true);
        });
    }

    private void IntroduceUseMicroInGameStep()
    {
        _step = 13;
        SetActiveBtnNextStep(false);
        panelMic.SetActive(false);
        Say(TutorialLocalizer.introduceZazovudaCanUseMicroAtNightDialog);
        _tutorialMicroFocusViewer.ShowFocusMicro(0);
        Talk(Ally, 0, _tutorialSoundManager.PlayZazovudaCallToKillVoice, TutorialLocalizer.zazovudaNumber6CallKillNumber4Dialog);
        // Goes on after a fixed 4 seconds, whatever length Talk returns for the voice. Microphone
        // 0 stays paused until Step15 releases it.
        After(4, () =>
        {
            lsMic[0].IsPause = true;
            NextStep();
        });
    }

    private void Step13()
    {
        _step = BASIC_MICRO_TUTORIAL_STEP;
        WaitShowNextTapBtn(3);
        _tutorialMicroFocusViewer.HideChannelMic();
        _tutorialMicroFocusViewer.ShowMicroOnFx();
        Say(TutorialLocalizer.tutorialIntroduceToUseMicroDialog);
    }

    private void OnBasicMicroTutorialStep()
    {
        _step = 15;
        // The player has 15 seconds to try a microphone before a tap leads on as well. Joining one
        // is quicker: OnMicroJoined remembers _step, here 15, and calls NextStep 2 seconds later
        // if it is still 15. If a tap came first, _step is already 16 and the timer does nothing.
        WaitShowNextTapBtn(15);
        _tutorialMicroFocusViewer.HideMicroOnFx();
        _tutorialMicroFocusViewer.ShowMicroAvailableFx();
        _tutorialMicroFocusViewer.ShowFocusLastTwoMicros();
        Say(TutorialLocalizer.tutorialUseAvailableMicroDialog);
        // Starts at index 1, since the ally has just spoken on microphone 0.
        EnableMicros(true, first: 1);
        _handTutorialViewer.HandMoveLoopingToPosition(lsMic[1].Box, lsMic[1].Box, lsMic[2].Box);
    }

    private void Step15()
    {
        _step = 16;
        TrackEvent(TutorialTrackingEvent.CLICKED_VOICE_BTN_1_EVENT);
        WaitShowNextTapBtn(2);
        // Hand and focus may already be gone if the player joined a microphone, but not if a tap
        // led here, so they are stopped in both cases.
        _handTutorialViewer.StopHandFx();
        _tutorialMicroFocusViewer.HideMicroAvailableFx();
        _tutorialMicroFocusViewer.HideFocus();
        lsMic[0].IsPause = false;
        EnableMicros(false);
        Say(TutorialLocalizer.tutorialIntroduceZazovudaRoleDialog);
    }

    private void Step16()
    {
        _step = 17;
        SetActiveBtnNextStep(false);
        // The voted seat comes first, then the voter: seat 6 votes for seat 4.
        BotAtSeatVotingOtherBot(Victim, Ally);
        _tutorialGameAbility.SetReady(true);
        Say(TutorialLocalizer.tutorialGuessingRoleDialog);
        TrackEvent(TutorialTrackingEvent.VOTE_NIGHT_EVENT);
        // Taps are off, so only the vote leads on. MineVoting unsubscribes itself before it calls
        // NextStep, so one request takes one vote.
        AskForVote(Victim);
    }

    private void Step17()
    {
        _step = END_BASIC_TUTORIAL_STEP;
        Say(TutorialLocalizer.zazovudaKillDialog);
        TrackEvent(TutorialTrackingEvent.VOTE_NIGHT_CLICKED_EVENT);
        // No tap is needed: the callback of the death animation calls NextStep, unless the lesson
        // has ended meanwhile.
        Kill(Victim, DeathCause.ZazovudasBite);
    }

    private void OnEndBasicTutorialStep()
    {
        _step = MICRO_DEBATE_TUTORIAL_STEP;
        _tutorialGameAbility.UpdateMatchState(TimeSystem.Stage.Day);
        tutorialGameController.OnDayStageUI();
        TrackEvent(TutorialTrackingEvent.GAME_DAY_EVENT);
        foreach (var seat in tutorialGameController.Seats)
            seat.ResetAtDay();
        // Taps were off since Step16, through the vote and the death; the morning needs one again.
        SetActiveBtnNextStep(true);
        Say(TutorialLocalizer.morningDialog);
    }

    private void OnMicroDebateTutorialStep()
    {
        _step = START_DEBATE_TUTORIAL_STEP;
        WaitShowNextTapBtn(5);
        Say(TutorialLocalizer.usingMicroInMorningDialog);
        // By day all the microphones are offered, the first included. As at night, joining one
        // leads on after 2 seconds, and otherwise a tap does so after 5.
        EnableMicros(true);
        _tutorialMicroFocusViewer.SetVillagerChannelMic();
        _tutorialMicroFocusViewer.ShowChannelMic();
        _tutorialMicroFocusViewer.ShowFocusAllThreeMicros();
        _handTutorialViewer.HandMoveLoopingToPosition(lsMic[0].Box, lsMic[0].Box, lsMic[1].Box, lsMic[2].Box);
        TrackEvent(TutorialTrackingEvent.SHOW_VOICE_BTN_2_EVENT);
    }

    private void StartDebateTutorialStep()
    {
        _step = ZAZOVUDA_INSIST_HE_IS_THE_REAL_SEER_STEP;
        SetActiveBtnNextStep(false);
        _handTutorialViewer.StopHandFx();
        EnableMicros(false);
        TrackEvent(TutorialTrackingEvent.CLICKED_VOICE_BTN_2_EVENT);
        _tutorialMicroFocusViewer.HideFocus();
        Say(TutorialLocalizer.listenToNumber1SayingDialog);
        // TalkAndGoOn overlaps the steps by 2 seconds. With a voice of 6 seconds, it starts at 2
        // and NextStep follows at 6; the next step waits 2 seconds before its own voice, which
        // thus begins at 8, just as this one ends. A voice under 2 seconds leads on at once.
        TalkAndGoOn(Seer, 0, _tutorialSoundManager.PlayRealSeerRevealWolfVoice, TutorialLocalizer.realSeerRevealNumber6ZazovudaDialog);
    }

    private void ZazovudaInsistHeIsTheRealSeerStep()
    {
        _step = 22;
        Say(TutorialLocalizer.realSeerRevealZazovudaRoleDialog);
        TalkAndGoOn(Ally, 1, _tutorialSoundManager.PlayZazovudaInsistHeIsTheRealSeerVoice, TutorialLocalizer.zazovudaInsistHeIsTheRealSeerDialog);
    }

    private void Step22()
    {
        _step = 23;
        // TalkAndGoOn got here 2 seconds before the ally's voice ends, so with a voice of at least
        // that length the tap is allowed as it falls silent.
        WaitShowNextTapBtn(2);
        Say(TutorialLocalizer.zazovudaFakingSeerRoleDialog);
    }

    /// <summary>
    /// Sets no gate of its own: the tap that Step22 allowed goes on serving, and a joined
    /// microphone leads on too.
    /// </summary>
    private void Step23()
    {
        _step = ZAZOVUDA_NUMBER6_CALL_EVERYONE_TO_VOTE_NUMBER1_STEP;
        Say(TutorialLocalizer.tutorialProtectAllyDialog);
        EnableMicros(true);
    }

    private void ZazovudaNumber6CallEveyoneToVoteNumber1Step()
    {
        _step = REAL_SEER_INSIST_HE_IS_THE_REAL_SEER_STEP;
        SetActiveBtnNextStep(false);
        EnableMicros(false);
        Say(TutorialLocalizer.tutorialVoteDialog);
        // Talk returns the length of the voice, and that becomes the wait for the tap. With a
        // voice of 5 seconds, the tap is allowed 7 seconds after the step began.
        After(TIME_DELAY_ON_SHOW_NEXT_STEP, () =>
            WaitShowNextTapBtn(Talk(Ally, 0, _tutorialSoundManager.PlayZazovudaCallEveryoneToVoteRealSeerVoice, TutorialLocalizer.zazovudaCallEveryoneToVote)));
    }

    private void RealSeerInsistHeTheRealSeerStep()
    {
        _step = START_VOTING_SEER;
        SetActiveBtnNextStep(false);
        Start(async routine =>
        {
            // The waits add up: the votes against the Seer fall at 0.5, 1.2 and 2.0 seconds. The
            // cast gives the list a type, which foreach can't infer by itself.
            foreach (var (voter, wait) in ((int, float)[])[(3, 0.5f), (5, 0.7f), (Ally, 0.8f)])
            {
                await routine.Seconds(wait);
                BotAtSeatVotingOtherBot(Seer, voter);
            }

            Say(TutorialLocalizer.tutorialDebateSuccessDialog);
            _zazovudaDialog.WolfGetExcitedFx();
            await routine.Seconds(TIME_DELAY_ON_SHOW_NEXT_STEP);
            var seconds = Talk(Seer, 0, _tutorialSoundManager.PlayRealSeerInsistHeIsTheRealSeerVoice, TutorialLocalizer.realSeerInsistHeIsTheRealSeerDialog);
            BotAtSeatVotingOtherBot(Ally, Seer);
            // Here the whole voice is awaited, without the overlap of TalkAndGoOn, and the routine
            // rather than a tap leads on.
            await routine.Seconds(seconds);
            NextStep();
        });
    }

    private void OnStartVotingSeerStep()
    {
        _step = PLAYER_VOTE_SEER_TO_DEATH_STEP;
        TrackEvent(TutorialTrackingEvent.VOTE_DAY_EVENT);
        _zazovudaDialog.WolfGetExcitedFx();
        Say(TutorialLocalizer.canNotWaitToVoteSeerDialog);
        // Taps are still off from the step before, so the lesson rests until the player votes for
        // the Seer.
        AskForVote(Seer);
    }

    private void OnPlayerVoteSeerToDeathStep()
    {
        _step = CONGRATULATION_KILL_SEER_STEP;
        // As in Step17, the end of the death animation leads on, here to the congratulation.
        Kill(Seer, DeathCause.VillagersHang);
        TrackEvent(TutorialTrackingEvent.VOTE_DAY_CLICKED_EVENT);
        _tutorialGameAbility.UpdateMatchState(TimeSystem.Stage.EndVoting);
    }

    private void OnCongratulationKillSeerStep()
    {
        _step = 28;
        Say(TutorialLocalizer.congratulateOnKillSeerDialog);
        ClearVotes();
        WaitShowNextTapBtn(2);
    }

    private void Step28()
    {
        _step = ENCOURAGE_TO_PLAY_QUICKMATCH_STEP;
        SetActiveBtnNextStep(false);
        _zazovudaDialog.WolfGetExcitedFx();
        Seat(3).ActiveRole();
        Seat(5).ActiveRole();
        Say(TutorialLocalizer.tutorialToWinAsZazovudaDialog);
        // AskToLeave needs this button to be active, so from here on it returns false and the
        // lesson can't be left that way.
        _btnSkip.Object.SetActive(false);

        // what it opens would lie behind the card of the victory
        btnShowRole.Interactable = false;
        _tutorialMicroFocusViewer.HideChannelMic();
        // The stages are nested so that they follow each other: 4 seconds to read, then the guide
        // hides, then the victory shows with its sound, and 2 seconds later the guide returns
        // below it.
        After(4, () => _zazovudaDialog.HideDialogFx(() =>
        {
            _tutorialWinViewer.Show();
            Sounds.PlaySound("win");
            After(TIME_DELAY_ON_SHOW_NEXT_STEP, NextStep);
        }, 1));
    }

    private void ShowEncourageToPlayQuickMatch()
    {
        // The lesson no longer counts as under way, although isPractising stays true until End.
        // The play button that the guide now offers runs OnClickStartPlay, which calls End and
        // then starts a match.
        _step = START_MANDATORY_TUTORIAL_STEP;
        ShowZazovudaDialog(BelowVictory);
        Say(TutorialLocalizer.winDialog);
        _zazovudaDialog.ShowAskPlayNow();
    }
}
