/*
 * Runs the quiz from fetching its questions to posting the answers. Reload starts a round and
 * shows the first question; each choice returns to OnAnswered, which records it and shows the next
 * question or, after the last, posts the list and plays the ending. Reload and Close both move the
 * shared round on, so a late reply can't change the screen of another round. The back button,
 * Escape once confirmed, and the ending's button lead to End, which logs the outcome and then
 * closes. OnCreate must have run before Reload, since it makes the pool and fetches the service.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The quiz that opens the games with voices. The service judges the answers.</summary>
public sealed partial class QuestionUnlockVoiceController : Component
{
    private const string TAG = nameof(QuestionUnlockVoiceController);
    private const string NUMBER_OF_QUIZ_TRY = "nb_quiz_try";
    private const float SHOW_HIDE_ANIM_DURATION = 0.5f;
    private const float SlideWay = 1000;

    [FromTemplate] private Button _btnBack = null!;
    [FromTemplate] private Pattern<QuestionView> _questionView = null!;
    [FromTemplate] private Box _rtfQuestionViewContainer = null!;
    [FromTemplate] private Text _txtPlayerName = null!;
    [FromTemplate] private Text _txtPlayerLevel = null!;
    [FromTemplate] private Bar _sliderAnswerProgress = null!;
    [FromTemplate] private Text _txtAnswerProgress = null!;

    private Pool<QuestionView> pool = null!;
    private PlayfabApiService _apiService = null!;
    [Manager] private LoadAsyncController _loadAsyncController = null!;
    private List<QuestionUnlockVoiceMode>? _lsQuestion;
    private List<AnswerUnlockVoiceMode> _lsAnswer = [];
    private Action? _cbClose;
    private int _nbQuizTry = 1;

    // answers of the service that come after the quiz was left are for nobody
    private readonly Latest round = new();

    public void SetOnCloseCallback(Action cbClose) => _cbClose = cbClose;

    /// <summary>Starts the quiz with new questions.</summary>
    public async Task Reload()
    {
        var mine = round.Next();
        ResetEnding();
        // Takes back the views of the round before, so a question left unanswered doesn't stay on
        // screen beside the new one.
        foreach (var view in _rtfQuestionViewContainer.Object.FindAll<QuestionView>(inactive: true))
            pool.Unuse(view);
        // Null means not loaded yet, unlike an empty list: ShowQuestion and OnAnswered stop at it,
        // and AskToQuit counts it as 0 questions.
        _lsQuestion = null;
        _lsAnswer = [];
        var response = await _loadAsyncController.StartLoading(_apiService.GetListQuestionUnlockVoiceMode());
        if (mine.IsOver || response.HasError)
            return;
        // A player without a stored number is on try 1.
        _nbQuizTry = DataManager.GetInt(NUMBER_OF_QUIZ_TRY, 1);
        _lsQuestion = response.result?.data?.lsQuestion ?? [];
        _sliderAnswerProgress.SetRange(0, _lsQuestion.Count);
        _sliderAnswerProgress.Value = 0;
        ShowQuestion(0);
        TrackingService.LogEvent(TrackingUnlockVoiceQuizEventName.QUIZ_START, [new("d_times_answer", _nbQuizTry)]);
    }

    /// <summary>Leaves the quiz, which counts as one try.</summary>
    public void Close()
    {
        round.Next();
        // Stores the number of the next try: leaving the first one saves 2. End has logged the
        // present number before this raises it.
        DataManager.SetInt(NUMBER_OF_QUIZ_TRY, ++_nbQuizTry);
        _cbClose?.Invoke();
        Object.SetActive(false);
    }

    protected override void OnCreate()
    {
        var installer = GameInstaller.Instance;
        _apiService = Playfab.ApiService;
        pool = new(() => _questionView.Copy(_rtfQuestionViewContainer));
        _txtPlayerName.Value = PlayerText.Clean(Admin.playerData.displayName);
        _txtPlayerLevel.Value = string.Create(CultureInfo.InvariantCulture, $"Lv. {Admin.playerData.levelData.level}");
        _btnBack.Clicked += AskToQuit;
        SetupEnding();
        Game.Current.Keyboard.Listen(Key.Escape, this, () =>
        {
            AskToQuit();
            return true;
        });
    }

    private void AskToQuit()
    {
        var text = QuestionConfirmQuitPopupController.Describe(_lsAnswer.Count, _lsQuestion?.Count ?? 0);
        // The flag is set as soon as a passed result arrives, so leaving during the ending
        // animation is still told as "pass" and not as "out".
        Popups.ShowPopupGenericConfirm(text, () => End(Admin.loginSystemData.loginData.isUnlockedVoiceMode ? QuizEndType.PASSED : QuizEndType.QUIT), "NOTICE");
    }

    private void End(string type)
    {
        TrackingService.LogEvent(TrackingUnlockVoiceQuizEventName.QUIZ_END,
            [new("d_times_answer", _nbQuizTry), new("d_type_end", type)]);
        Close();
    }

    private void ShowQuestion(int questionIndex)
    {
        if (_lsQuestion is null)
        {
            Log.Error(TAG, "ShowQuestion: _lsQuestion null");
            return;
        }

        if (questionIndex < 0 || questionIndex >= _lsQuestion.Count)
        {
            Log.Error(TAG, $"ShowQuestion: questionIndex={questionIndex} out of bound");
            return;
        }

        var view = pool.Reuse();
        view.Object.SetParent(_rtfQuestionViewContainer.Object);
        // The callback keeps its view and index, so OnAnswered knows which view to slide away and
        // which question was meant.
        view.SetData(_lsQuestion[questionIndex], answer => OnAnswered(view, questionIndex, answer));
        Slide(view.Box, SlideWay, 0, 0, 1);
        ShowProgress();
    }

    private void ShowProgress()
    {
        // The ending fades this text to 0, so a new round has to bring it back.
        _txtAnswerProgress.Alpha = 1;
        // Counts the question on show, which has no answer yet: after 2 of 5 answers it reads 3/5.
        _txtAnswerProgress.Value = $"{Utilities.GetLocalize("QUIZ_ANSWER_PROGRESS")} {_lsAnswer.Count + 1}/{_lsQuestion!.Count}";
    }

    private async void OnAnswered(QuestionView view, int questionIndex, int answer)
    {
        if (_lsQuestion is not { } questions)
            return;
        var question = questions[questionIndex];
        _lsAnswer.Add(new() { questionId = question.questionId, optionIndex = answer });
        TrackingService.LogEvent(TrackingUnlockVoiceQuizEventName.QUIZ_ANSWER_QUESTION,
            [new("d_question", question.question), new("d_answer", question.options[answer])]);
        // The view goes back to the pool only after its slide, so ShowQuestion below gets a
        // different one while this is still moving out.
        Slide(view.Box, 0, -SlideWay, 1, 0).Then(() => pool.Unuse(view));
        _sliderAnswerProgress.Value = _lsAnswer.Count;
        if (questionIndex < questions.Count - 1)
        {
            ShowQuestion(questionIndex + 1);
            return;
        }

        // Takes the running round without starting a new one, so only Close or Reload can make
        // this reply late.
        var mine = round.Current;
        var response = await _loadAsyncController.StartLoading(_apiService.PostListAnswerUnlockVoice(_lsAnswer));
        if (response.HasError || response.result?.data is not { } result)
            return;

        // also for whoever doesn't wait for the stamp
        Admin.loginSystemData.loginData.isUnlockedVoiceMode |= result.isPassed;
        if (!mine.IsOver)
            PlayEndingQuizAnimation(result);
    }

    private static Tween Slide(Box view, float from, float to, float alphaFrom, float alphaTo)
    {
        // A reused view may still be moving, and an old tween would pull against the new values.
        view.StopTweens();
        view.Shift = new(from, 0);
        view.Alpha = alphaFrom;
        view.FadeTo(alphaTo, SHOW_HIDE_ANIM_DURATION);
        // Only the shift is returned, but the fade takes just as long, so waiting for one covers
        // both.
        return view.ShiftTo(new(to, 0), SHOW_HIDE_ANIM_DURATION);
    }
}

/// <summary>How a quiz ended, as it is told.</summary>
public static class QuizEndType
{
    public const string QUIT = "out";
    public const string FAILED = "fail";
    public const string PASSED = "pass";
}
