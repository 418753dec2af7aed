/*
 * Asks within the quiz's screen whether to quit or resume, and lends its progress sentence to
 * callers that use another popup. Show writes the text, binds both buttons and makes the object
 * visible. An answer only runs its callback, so hiding the popup again is up to the caller.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Asks whether to stop the quiz, within its own screen.</summary>
public sealed class QuestionConfirmQuitPopupController : Component
{
    [FromTemplate] private Text _txtAnswerProgress = null!;
    [FromTemplate] private Button _btnQuit = null!;
    [FromTemplate] private Button _btnResume = null!;

    /// <summary>How far the player has come, in words.</summary>
    public static string Describe(int nbAnswered, int nbQuestion) =>
        Utilities.GetLocalizeWithParam(Utilities.GetLocalize("VOICE_MODE_QUESTION_CONFIRM_QUIT"), new Dictionary<string, string>
        {
            ["nbCorrectAnswerToPass"] = nbAnswered.ToString(CultureInfo.InvariantCulture),
            ["nbQuestionEachChallenge"] = nbQuestion.ToString(CultureInfo.InvariantCulture),
        });

    public void Show(int nbAnswered, int nbQuestion, Action cbQuit, Action cbResume)
    {
        _txtAnswerProgress.Value = Describe(nbAnswered, nbQuestion);
        Bind(_btnQuit, cbQuit);
        Bind(_btnResume, cbResume);
        Object.SetActive(true);
    }

    public void Hide() => Object.SetActive(false);

    // each answer counts once
    private static void Bind(Button button, Action answer)
    {
        // Drops the handler of an earlier Show, which would otherwise run along with the new one.
        button.ClearClicked();
        button.Clicked += () =>
        {
            // Cleared before the answer runs, so a callback that calls Show again keeps its new
            // handler.
            button.ClearClicked();
            answer();
        };
    }
}
