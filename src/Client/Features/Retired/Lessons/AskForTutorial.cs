namespace Duskhollow;

/// <summary>Asks a new player whether he wants the lesson in the chat.</summary>
public sealed class AskForTutorial : BasePopup
{
    [FromTemplate] private Button playTutorial = null!;
    [FromTemplate] private Button skipTutorial = null!;

    /// <summary>Goes on to the first match, and remembers that the player has come so far.</summary>
    public static async void OpenTutorialChooseServer()
    {
        var installer = GameInstaller.Instance;
        Assets.LoadSceneObject(Constant.PATH_TUTORIAL_FIRST_GAME_POPUP, UtilityUI.LowPopupContainerTf!, isAnimationScale: false);
        Admin.clientSettingSystemData.setting.isTutorialQuickPlayComplete = true;
        await Remember(PlayFabEquipmentKey.TutorialChoose);
    }

    protected override void OnFirstFrame()
    {
        playTutorial.Clicked += PlayTutorial;
        skipTutorial.Clicked += SkipTutorial;
    }

    private static Task Remember(string key) =>
        Playfab.PlayerService.UpdateUserPublishData(new() { [key] = "True" }, UserDataPermission.Public);

    private void PlayTutorial()
    {
        Remember(PlayFabEquipmentKey.Tutorial).Forget();
        Assets.LoadSceneObject(Constant.PATH_TUTORIAL_POPUP, UtilityUI.canvasOverlayTf!);
        Hide();
    }

    private void SkipTutorial()
    {
        OpenTutorialChooseServer();
        Hide();
    }
}
