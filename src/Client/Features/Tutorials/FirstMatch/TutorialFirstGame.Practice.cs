using static Duskhollow.GamePlayer;

namespace Duskhollow;

// The match with a guide: its stage, and what all of its steps do.
public sealed partial class TutorialFirstGame
{
    private const float TIME_DELAY_FOR_TEXT_TO_RUN = 0.4f;
    private const float TIME_DELAY_ON_SHOW_NEXT_STEP = 2;
    private const float TextSeconds = 0.25f;

    // enough to read what somebody says, however short it sounds
    private const float LeastBubbleSeconds = 4;

    // where the guide speaks: below the seats, below the card with the role, above the microphones, below the victory
    private const float UsualPlace = 1020;
    private const float BelowCard = 1400;
    private const float AboveMicros = 1060;
    private const float BelowVictory = 1120;

    // the way out, counted from the lower edge
    private const float AboveDock = 316;
    private const float AtTheEdge = 56;

    [FromTemplate] private Button btnPractice = null!;
    [FromTemplate] private SceneObject imageTutorialPanel = null!;
    [FromTemplate] private SceneObject bgPanelTutorial = null!;
    [FromTemplate] private TutorialGameController tutorialGameController = null!;
    [FromTemplate] private TutorialSoundManager _tutorialSoundManager = null!;
    [FromTemplate] private SceneObject objGameUI = null!;
    [FromTemplate] private Button btnShowRole = null!;
    [FromTemplate] private SceneObject panelMic = null!;
    [FromTemplate] private Box _panelMatchRole = null!;
    [FromTemplate] private MicTutorialController[] lsMic = null!;
    [FromTemplate] private Button _btnSkip = null!;
    [FromTemplate] private HandTutorialViewer _handTutorialViewer = null!;
    [FromTemplate] private DialogViewer _zazovudaDialog = null!;
    [FromTemplate] private TutorialWinViewer _tutorialWinViewer = null!;
    [FromTemplate] private TutorialSkipPopupViewer _tutorialSkipPopupViewer = null!;
    [FromTemplate] private TutorialMicroFocusViewer _tutorialMicroFocusViewer = null!;
    [FromTemplate] private TutorialRandomRoleController _tutorialRandomRoleController = null!;
    [FromTemplate] private TutorialRolePopupViewer _tutorialRolePopup = null!;
    [FromTemplate] private TutorialGameAbilityController _tutorialGameAbility = null!;

    [Manager] private PopupManager _popupManager = null!;
    private Routine? saying;
    private Routine? gate;
    private bool isPractising;

    /// <summary>Tells how far the player is in the lesson, unless it is only seen again.</summary>
    public void TrackEvent(string eventName)
    {
        if (!IsReplay)
            TrackingService.LogEvent(eventName);
    }

    private PlayerTutorialController Seat(int number) => tutorialGameController.GetPlayerBySead(number);

    private void StartPractice()
    {
        isPractising = true;
        quickPlayObj.SetActive(false);
        closeBtn!.Object.SetActive(false);
        objGameUI.SetActive(false);
        _panelTutorial.SetActive(true);
        _btnSkip.Object.SetActive(true);
        btnPractice.Object.SetActive(false);

        _tutorialWinViewer.SetupPopup();
        _tutorialSkipPopupViewer.SetupPopup(SkipTutorial);
        _btnSkip.Clicked += _tutorialSkipPopupViewer.ShowPopup;
        _zazovudaDialog.SetupDialogButtons(NextStep, OnClickHaveNotPlayed, OnClickAlreadyPlayed, OnClickStartPlay);
        btnShowRole.Clicked += OnClickOpenShowRole;
        btnShowRole.Interactable = false;
        for (var i = 0; i < lsMic.Length; i++)
        {
            lsMic[i].Setup(tutorialGameController, i, lsMic);
            lsMic[i].onMicroJoined += OnMicroJoined;
        }

        PlayerTutorialController.onDeath += OnPlayerDeath;
        _step = 1;
        NextStep();
        ShowZazovudaDialog(UsualPlace);
        // a newcomer who wants to be shown has answered the guide's question
        if (!IsReplay)
        {
            _step = LET_START_TUTORIAL_STEP;
            SetActiveBtnNextStep(true);
        }

        NextStep();
    }

    private void EndPractice()
    {
        StopRoutines();
        Cancel();
        if (!isPractising)
            return;
        isPractising = false;
        PlayerTutorialController.onDeath -= OnPlayerDeath;
        _handTutorialViewer.StopHandFx();
        _soundManager.PlayBgMusic();
    }

    private void OnClickHaveNotPlayed()
    {
        TrackEvent(TutorialTrackingEvent.NOT_YET_PLAYED_EVENT);
        NextStep();
    }

    private void OnClickAlreadyPlayed()
    {
        _step = PLAYER_KNOW_HOW_TO_PLAY_STEP;
        TrackEvent(TutorialTrackingEvent.ALREADY_PLAYED_EVENT);
        NextStep();
    }

    // whoever has had the lesson needn't be shown the way to it
    private void OnClickStartPlay()
    {
        EndPractice();
        if (!IsReplay)
            SetTutorialComplete();
        _popupManager.ShowPopup<ChooseGameModePopup>(UtilityUI.canvasOverlayTf!).PlayFirst();
        Hide();
    }

    private void OnPlayerDeath() => NextStep();

    /// <summary>Lets the guide appear at a place, without a word yet.</summary>
    private void ShowZazovudaDialog(float place)
    {
        _zazovudaDialog.SetDialogPosition(place);
        _zazovudaDialog.SetDialogText("");
        _zazovudaDialog.ShowDialogFx();
    }

    private void PlaceSkip(float bottom) => _btnSkip.Write("bottom", FormattableString.Invariant($"{bottom}"));

    /// <summary>Lets the guide say something.</summary>
    private void Say(string text, float seconds = TextSeconds)
    {
        saying?.Stop();
        saying = Start(async routine =>
        {
            await routine.Seconds(TIME_DELAY_FOR_TEXT_TO_RUN);
            _zazovudaDialog.SetDialogText(text);
            _zazovudaDialog.RunningTextFx(seconds);
        });
    }

    /// <summary>Whether a tap leads on.</summary>
    private void SetActiveBtnNextStep(bool shown)
    {
        gate?.Stop();
        _zazovudaDialog.SetActiveButtonTapAnywhereToContinue(shown);
    }

    /// <summary>Lets a tap lead on only after some seconds.</summary>
    private void WaitShowNextTapBtn(float seconds)
    {
        SetActiveBtnNextStep(false);
        gate = Start(async routine =>
        {
            await routine.Seconds(seconds);
            _zazovudaDialog.SetActiveButtonTapAnywhereToContinue(true);
        });
    }

    private void After(float seconds, Action then) => Start(async routine =>
    {
        await routine.Seconds(seconds);
        then();
    });

    /// <summary>Lets a bot speak, and returns the seconds of its voice.</summary>
    private float Talk(int seat, int microphone, Func<float> voice, string text)
    {
        lsMic[microphone].JoinMicInvoke(seat);
        _soundManager.PlaySound(AUDIOLIST.count_down);
        var seconds = voice();
        var bubble = Math.Max(seconds, LeastBubbleSeconds);
        Seat(seat).ShowChat(text, bubble);
        Seat(seat).Talk(microphone, bubble);
        return seconds;
    }

    /// <summary>Lets a bot speak after a moment, and goes on when its voice would have ended.</summary>
    private void TalkAndGoOn(int seat, int microphone, Func<float> voice, string text) => After(TIME_DELAY_ON_SHOW_NEXT_STEP, () =>
    {
        var seconds = Talk(seat, microphone, voice, text);
        After(Math.Max(0, seconds - TIME_DELAY_ON_SHOW_NEXT_STEP), NextStep);
    });

    private void BotAtSeatVotingOtherBot(int voted, int voter)
    {
        Seat(voter).ShowSeatIndexVoting(voted);
        Seat(voted).BotVote();
    }

    /// <summary>Asks the player to vote for a seat; the vote leads on.</summary>
    private void AskForVote(int seat)
    {
        Seat(seat).ShowHandVotingFx();
        Seat(seat).ActiveButtonVotingOtherPlayer(true);
        Seat(seat).OnMineClickVote += MineVoting;
    }

    private void MineVoting(int seat)
    {
        Seat(seat).OnMineClickVote -= MineVoting;
        Seat(seat).HideHandVotingFx();
        tutorialGameController.ShowOffHint();
        Seat(TutorialGameController.MineSeat).ShowSeatIndexVoting(seat);
        NextStep();
    }

    private void Kill(int seat, DeathCause cause) => Seat(seat).ShowFxAndAnimationDead(cause);

    private void ClearVotes()
    {
        foreach (var seat in tutorialGameController.Seats)
            seat.ClearVotes();
    }

    private void EnableMicros(bool enable, int first = 0)
    {
        for (var i = first; i < lsMic.Length; i++)
            lsMic[i].SetEnableMicro(enable);
    }

    // whoever has taken a microphone has understood, and needn't wait for the tap
    private void OnMicroJoined()
    {
        var now = _step;
        _tutorialMicroFocusViewer.HideFocus();
        _handTutorialViewer.StopHandFx();
        After(TIME_DELAY_ON_SHOW_NEXT_STEP, () =>
        {
            if (_step == now)
                NextStep();
        });
    }
}
