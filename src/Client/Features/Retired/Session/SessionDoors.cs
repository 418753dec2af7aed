namespace Duskhollow;

/// <summary>Opens dialogs of the settings and of the device for which there is no occasion on a desktop.</summary>
internal static class SessionDoors
{
    [DeveloperDoor("Settings: gift code")]
    private static void GiftCode() => Open<GiftCodePopup>();

    [DeveloperDoor("Settings: what the game may use")]
    private static void Permission() => Open<PermissionPopup>();

    private static void Open<T>()
        where T : BasePopup => GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<T>(UtilityUI.canvasOverlayTf!);
}
