using static Duskhollow.GamePlayer;

namespace Duskhollow;

/// <summary>The match with a guide. The player is a Zazovuda, bites somebody by night, and by day helps the village to hang the Seer.</summary>
public sealed partial class TutorialLesson : Component
{
    private const float TIME_DELAY_FOR_TEXT_TO_RUN = 0.4f;
    private const float TIME_DELAY_ON_SHOW_NEXT_STEP = 2;
    private const float TextSeconds = 0.25f;

    // enough to read what somebody says, however short it sounds
    private const float LeastBubbleSeconds = 4;

    // where the guide speaks: over home's buttons, below the seats, below the card with the role, above the microphones, below the victory
    private const float AboveHomesButtons = 900;
    private const float UsualPlace = 1020;
    private const float BelowCard = 1400;
    private const float AboveMicros = 1060;
    private const float BelowVictory = 1120;

    // the way out, counted from the lower edge
    private const float AboveDock = 316;
    private const float AtTheEdge = 56;

    private const int AboveGuide = 7;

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

    private Routine? saying;
    private Routine? gate;
    private Dictionary<int, Action> steps = [];
    private int _step;
    private bool isPractising;

    /// <summary>Whether the next step is one of the lesson, rather than of the way to a real match.</summary>
    public bool IsUnderWay => isPractising && steps.ContainsKey(_step);

    private TutorialFirstGame Guide => Object.Get<TutorialFirstGame>()!;

    /// <summary>Does what the present step asks for. Each step says which one follows; after the last one the guide goes on.</summary>
    public void NextStep()
    {
        if (steps.TryGetValue(_step, out var step))
            step();
        else
            Guide.NextStep();
    }

    private PlayerTutorialController Seat(int number) => tutorialGameController.GetPlayerBySead(number);

    /// <summary>Opens the stage and lets the guide speak.</summary>
    public void Begin()
    {
        isPractising = true;
        objGameUI.SetActive(false);
        _btnSkip.Object.SetActive(true);

        _tutorialWinViewer.SetupPopup();
        _tutorialSkipPopupViewer.SetupPopup(Guide.SkipTutorial);
        _btnSkip.Clicked += _tutorialSkipPopupViewer.ShowPopup;
        _zazovudaDialog.SetupDialogButtons(NextStep, OnClickHaveNotPlayed, OnClickAlreadyPlayed, OnClickStartPlay);
        btnShowRole.Clicked += OnClickOpenShowRole;
        btnShowRole.Interactable = false;
        for (var i = 0; i < lsMic.Length; i++)
        {
            lsMic[i].Setup(tutorialGameController, i, lsMic);
            lsMic[i].onMicroJoined += OnMicroJoined;
        }

        _step = 1;
        NextStep();
        ShowZazovudaDialog(AboveHomesButtons);
        // a newcomer who wants to be shown has answered the guide's question
        if (!Guide.IsReplay)
        {
            _step = LET_START_TUTORIAL_STEP;
            SetActiveBtnNextStep(true);
        }

        NextStep();
    }

    /// <summary>However it ends, home has its music again.</summary>
    public void End()
    {
        if (!isPractising)
            return;
        isPractising = false;
        StopRoutines();
        Cancel();
        _handTutorialViewer.StopHandFx();
        Sounds.PlayBgMusic();
    }

    /// <summary>Asks whether the player wants to leave; the second time takes that back. False when the lesson can't be left just now.</summary>
    public bool AskToLeave()
    {
        if (_btnSkip is not { Usable: true, Object.Active: true })
            return false;
        if (_tutorialSkipPopupViewer.Object.ActiveSelf || !_tutorialRolePopup.GoBack())
            _tutorialSkipPopupViewer.Toggle();
        return true;
    }

    protected override void OnCreate() => steps = Steps;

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

    private void OnClickStartPlay()
    {
        End();
        Guide.PlayNow();
    }

    private void TrackEvent(string eventName) => Guide.TrackEvent(eventName);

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
        LetTapsLeadOn(shown);
    }

    // "anywhere" isn't a microphone that the player has just been offered
    private void LetTapsLeadOn(bool shown)
    {
        _zazovudaDialog.SetActiveButtonTapAnywhereToContinue(shown);
        foreach (var mic in lsMic)
            mic.Box.Order = shown && mic.IsOffered ? AboveGuide : null;
    }

    /// <summary>Lets a tap lead on only after some seconds.</summary>
    private void WaitShowNextTapBtn(float seconds)
    {
        SetActiveBtnNextStep(false);
        gate = Start(async routine =>
        {
            await routine.Seconds(seconds);
            LetTapsLeadOn(true);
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
        Sounds.PlaySound(AUDIOLIST.count_down);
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

    // once everybody has seen it, the lesson goes on
    private void Kill(int seat, DeathCause cause) => Seat(seat).ShowFxAndAnimationDead(cause, () =>
    {
        if (isPractising)
            NextStep();
    });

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
