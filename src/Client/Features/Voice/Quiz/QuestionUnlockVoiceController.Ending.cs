/*
 * Plays the end of the quiz once the service has judged the answers. SetupEnding wires the
 * handlers, ResetEnding blanks the stage for a new round, and PlayEndingQuizAnimation counts down,
 * fades the texts and works out a score of up to ten. From there each step starts the next by
 * callback: score, comment, ShowEndGame, and at last the finished stamp, which reveals the button
 * that ends the quiz.
 */
using System.Globalization;

namespace Duskhollow;

// The end of the quiz: the answers are looked through, then score, comment, figure and stamp.
public sealed partial class QuestionUnlockVoiceController
{
    private const int ReviewSeconds = 5;
    private const int BestScore = 10;

    /// <summary>The least score for each comment.</summary>
    private static readonly (int Score, string Key)[] comments =
        [(BestScore, "QUESTION_QUIZ_EXCELLENT"), (7, "QUESTION_QUIZ_GOOD"), (4, "QUESTION_QUIZ_BAD"), (int.MinValue, "QUESTION_QUIZ_TERRIBLE")];

    [FromTemplate] private Text _txtEndQuiz = null!;
    [FromTemplate] private TextWriter _writerScore = null!;
    [FromTemplate] private TextWriter _writerComment = null!;
    [FromTemplate] private SpineAnimationController _characterAnimController = null!;
    [FromTemplate] private string _quizPassedCharacterSkinName = "Villager";
    [FromTemplate] private string _quizFailedCharacterSkinName = "Seer";
    [FromTemplate] private SpineAnimationController _resultAnimController = null!;
    [FromTemplate] private string _quizPassedResultSkinName = "Pass_Tag";
    [FromTemplate] private string _quizFailedResultSkinName = "Failed_Tag";
    [FromTemplate] private Button _btnEndQuiz = null!;

    private SpineAnimationController[] Figures => [_characterAnimController, _resultAnimController];

    /// <summary>
    /// Takes the first entry whose score is reached, so the list must run from the highest down. A
    /// score of 8 misses 10 but reaches 7, which is "good"; the int.MinValue entry catches the
    /// rest.
    /// </summary>
    private static string GetComment(int score) => Utilities.GetLocalize(Array.Find(comments, comment => score >= comment.Score).Key);

    private void SetupEnding()
    {
        _resultAnimController.OnAnimationComplete += _ => _btnEndQuiz.Object.SetActive(true);
        // The flag is read at the click and not when this is wired, so it includes the result that
        // has just come in.
        _btnEndQuiz.Clicked += () => End(Admin.loginSystemData.loginData.isUnlockedVoiceMode ? QuizEndType.PASSED : QuizEndType.FAILED);
    }

    private void ResetEnding()
    {
        _writerScore.AddText(" ");
        _writerComment.AddText(" ");
        _txtEndQuiz.Value = "";
        foreach (var figure in Figures)
            figure.Object.SetActive(false);
        _btnEndQuiz.Object.SetActive(false);
    }

    private void PlayEndingQuizAnimation(PostListAnswerUnlockVoice result) => Start(async routine =>
    {
        // The fade of an earlier ending left this at 0.
        _txtEndQuiz.Alpha = 1;
        _txtAnswerProgress.Value = Utilities.GetLocalize("QUIZ_NO_MORE_QUESTIONS");
        for (var left = ReviewSeconds; left > 0; left--)
        {
            _txtEndQuiz.Value = string.Create(CultureInfo.InvariantCulture, $"{Utilities.GetLocalize("QUIZ_ANSWER_REVIEWING")} {left}");
            await routine.Seconds(1);
        }

        await routine.For(_txtEndQuiz.FadeTo(0, SHOW_HIDE_ANIM_DURATION));
        await routine.For(_txtAnswerProgress.FadeTo(0, SHOW_HIDE_ANIM_DURATION));
        // The float keeps the division from dropping to 0 for anything short of a full score, and
        // the cast cuts off the rest: 7 of 9 gives 7.78, so 7. Without questions the score is 0
        // and nothing is divided.
        var score = result.nbQuestion == 0 ? 0 : (int)((float)result.nbCorrectAnswer / result.nbQuestion * BestScore);
        Sounds.PlaySound("pen_writing_2");
        _writerScore.AddText(score.ToString(CultureInfo.InvariantCulture), () => _writerComment.AddText(GetComment(score), () => ShowEndGame(result.isPassed)));
    });

    private void ShowEndGame(bool isPassed)
    {
        foreach (var figure in Figures)
            figure.Object.SetActive(true);
        // The service's verdict picks the skins, while the comment follows from the score.
        _resultAnimController.SetSkinName(isPassed ? _quizPassedResultSkinName : _quizFailedResultSkinName);
        _characterAnimController.SetSkinName(isPassed ? _quizPassedCharacterSkinName : _quizFailedCharacterSkinName);
        foreach (var figure in Figures)
            figure.PlayAnimation("animation", false);
    }
}
