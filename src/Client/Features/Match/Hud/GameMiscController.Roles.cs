/*
 * Opens the two explanations of roles: the full popup, and the short menu at the helper button
 * with the state of this match's roles. Both work without an own player.
 */
namespace Duskhollow;

// What the roles of this match can do.
public sealed partial class GameMiscController
{
    /// <summary>Explains the roles, those of this match first.</summary>
    public void OnAllRoleInGameClicked()
    {
        LeaveMenu();
        _tracking.TrackNewUserRepeatEvent(TrackingEventName.Z_BTN_ROLE_POPUP, Admin.playerData.TotalMatch + 1);
        TrackingService.LogEvent(TrackingEventName.BUTTON_HELP_CLICKED_EVENT);
        _goFirst3Noti.SetActive(false);
        // Without an own player the popup gets Unknown as the own role.
        Popups.ShowPopup<ViewRolePopup>(UtilityUI.canvasOverlayTf!).InitData(_ingame.dictRoleInMatch, Mine?.playerData.roleCode ?? RoleCode.Unknown);
    }

    private void ShowRoleHelper()
    {
        var menu = Popups.ShowContextMenu<IngameRoleHelperContextMenu>(
            Constant.PATH_ROLE_HELPER_CONTEXT_MENU, _btnRoleHelper, UtilityUI.canvasMainTf!, ShowAnimationType.TopRightPivotScale);
        menu.SetData(_ingame.listRoleInMatchStatus, Mine?.playerData);
        World.gameTutorialController.OnRoleRead();
    }
}
