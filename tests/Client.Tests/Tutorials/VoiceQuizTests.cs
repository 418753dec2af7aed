/*
 * Takes the quiz that unlocks games with voices, once with wrong answers and once with right ones.
 * The switch for the quiz is written into the data folder before the session settles, so that it
 * is there when the game starts. Answer then does one question at a time and returns only when
 * that question has gone.
 */
using Duskhollow.Client.Tests.Session;

namespace Duskhollow.Client.Tests.Tutorials;

/// <summary>On a server that asks newcomers some questions before they may play with voices.</summary>
public sealed class VoiceQuizTests : IDisposable
{
    private const int Questions = 5;

    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    [Fact]
    public void Who_fails_can_try_again_and_right_answers_open_the_games_with_voices()
    {
        File.WriteAllText(Platform.Current.Data.Under("remote-values.json"), """{"config_unlock_voice_question": true}""");
        session.Settle();
        SessionBed.Admin.clientSettingSystemData.setting.dictGeneralGameModeSettingByCountry["EN"][BattleType.Normal].isEnable = false;
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        Bed.Tap("_btnGameMode");

        Bed.Tap("btnVoiceMode");
        for (var i = 0; i < Questions; i++)
            Answer(right: false);
        session.See("Failed_Tag");
        Bed.Tap("_btnEndQuiz");

        Bed.Tap("btnVoiceMode");
        for (var i = 0; i < Questions; i++)
            Answer(right: true);
        session.See("Pass_Tag");
        Bed.Tap("_btnEndQuiz");
        Bed.Until(() => !Bed.Game.Shows("questionUnlockVoiceController"), "the quiz closes");
        // Passing must both take the block from the button and make the game manager accept the
        // mode.
        Assert.False(Bed.Game.Shown("btnVoiceMode")!.Named("_btnBlocked")!.Active);
        Assert.True(GameInstaller.Instance.GetManager<GameManager>().IsGameModePlayable(BattleType.Normal));
        Assert.Empty(Bed.Failures);
    }

    /// <summary>Waits for the next question, and answers it. In the text table, that is the first answer of each question.</summary>
    private void Answer(bool right)
    {
        QuestionView? view = null;
        // A view that is still fading in or out has another alpha, so only a fully shown question
        // is taken.
        Bed.Until(() => (view = Bed.Game.Root.FindAll<QuestionView>().Find(static view => view.Box.Alpha == 1)) is not null, "a question shows");
        var question = view!.Object.Named("_txtQuestion")!.Get<Text>()!.Value;
        // Finds the question's number by its text; First throws if none of the twenty keys
        // matches.
        var number = Enumerable.Range(1, 20).First(number => Utilities.GetLocalize($"VOICE_QUIZ_QUESTION_{number}") == question);
        var answer = Utilities.GetLocalize($"VOICE_QUIZ_ANSWER_{number}_1");
        // Reads as (text == answer) == right: with right false, it picks the first answer that
        // differs from the correct one.
        var chosen = view.Object.FindAll<AnswerUnlockVoiceView>().Find(shown => shown.Object.Named("_txtAnswer")!.Get<Text>()!.Value == answer == right)!.Box;
        Bed.Tap(chosen.ToScreen(new(chosen.Size.Width / 2, chosen.Size.Height / 2)));
        // Without this wait, the next call could find the same question again and answer it twice.
        Bed.Until(() => !view.Exists() || !view.Object.Active || view.Box.Alpha < 1, "the question goes");
    }
}
