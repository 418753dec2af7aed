namespace Duskhollow;

// What only new players see: the way into the first match, and the questions that open the games with voices.
public sealed partial class ChooseGameModePopup
{
    [FromTemplate] private ChooseGameModeTutorialController tutorialController = null!;
    [FromTemplate] private QuestionUnlockVoiceController questionUnlockVoiceController = null!;

    /// <summary>Shows a newcomer the one game to begin with.</summary>
    public void ShowTutorial()
    {
        OpenNormal();
        tutorialController.Object.SetActive(true);
    }

    /// <summary>Looks for a match for somebody who has just had the lesson.</summary>
    public void PlayFirst()
    {
        OpenNormal();
        OnPlayClicked(ChooseGameModeTutorialController.FirstGame ?? BattleType.Text);
    }

    private void SetupNewcomers()
    {
        tutorialController.OnTutorialPlayClicked += type => OnPlayClicked(type);
        tutorialController.OnTutorialInfoClicked += OnInfoClicked;
        btnVoiceMode.OnBlockClicked += OnBlockClicked;
        questionUnlockVoiceController.SetOnCloseCallback(OnQuestionUnlockVoiceModeClose);
    }

    private async void OnBlockClicked(BattleType type, bool shouldShowQuestionUnlockVoice)
    {
        Log.Info(TAG, $"OnBlockClicked: type=${type} shouldShowQuestionUnlockVoice=${shouldShowQuestionUnlockVoice}");
        if (type != BattleType.Normal || !shouldShowQuestionUnlockVoice)
            return;
        questionUnlockVoiceController.Object.SetActive(true);
        await questionUnlockVoiceController.Reload();
    }

    // who has passed may play with friends, too
    private void OnQuestionUnlockVoiceModeClose()
    {
        btnVoiceMode.Setup("");
        objFriendBlocked.SetActive(!Admin.loginSystemData.loginData.isUnlockedVoiceMode);
    }
}
