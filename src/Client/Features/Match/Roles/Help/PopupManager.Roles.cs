namespace Duskhollow;

public partial class PopupManager
{
    /// <summary>Explains all roles.</summary>
    public void ShowViewRolePopup() => ShowPopup<ViewRolePopup>(UtilityUI.canvasOverlayTf!).InitData(Enum.GetValues<RoleCode>());
}
