namespace Duskhollow;

/// <summary>Opens dialogs of the settings and of the device for which there is no occasion on a desktop.</summary>
internal static class SessionDoors
{
    [DeveloperDoor("Settings: gift code")]
    private static void GiftCode() => Open<GiftCodePopup>();

    [DeveloperDoor("Settings: what the game may use")]
    private static void Permission() => Open<PermissionPopup>();

    [DeveloperDoor("Dialogs: as large as their text")]
    private static void Flexible() => Popups.ShowPopupFlexibleInfo(Utilities.GetLocalize("HUNTER_RULE_DETAIL"));

    [DeveloperDoor("Dialogs: come back in an hour")]
    private static void Waiting() => Popups.ShowPopupWaiting(3600);

    private static void Open<T>()
        where T : BasePopup => Popups.ShowPopup<T>(UtilityUI.canvasOverlayTf!);
}
