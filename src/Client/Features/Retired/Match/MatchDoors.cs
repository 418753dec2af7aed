namespace Duskhollow;

/// <summary>The ways for developers to screens of the match to which none leads in the game.</summary>
internal static class MatchDoors
{
    [DeveloperDoor("Match: who is at the microphone")]
    public static void Microphone() =>
        GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<PlayerMicPopup>(UtilityUI.canvasOverlayTf!).InitData(4, "Garrick", Nothing, Nothing, Nothing);

    private static void Nothing()
    {
    }
}
